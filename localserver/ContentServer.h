#pragma once

#include "localserver/WebServer.h"

/// Offers the resource packs and the lists that lead to them, from a folder that the resource builder has made.
class ContentServer {
public:
    /// The lists name this game server, whose address ends with a slash.
    ContentServer(std::string_view folder, std::string_view gameServer, uint16_t port = 0);

    /// What a client gets; none when there is no such file.
    std::optional<std::string> file(std::string_view path) const;

private:
    std::string find(std::string path) const;

    const std::string folder_;
    const std::string gameServer_;

public:
    /// To answer otherwise: with a list that announces maintenance, or not at all.
    WebServer web;
};
