#pragma once

#include "engine/data/Value.h"
#include "localserver/WebServer.h"

#include <mutex>

/// Offers the resource packs and the lists that lead to them, from a folder that the resource builder has made.
class ContentServer {
public:
    /// The lists name this game server, whose address ends with a slash.
    ContentServer(std::string_view folder, std::string_view gameServer, uint16_t port = 0);

    /// What a client gets; none when there is no such file.
    std::optional<std::string> file(std::string_view path) const;

    /// From now on a list says this under a key, wherever it has that key.
    void change(std::string_view list, std::string_view key, Value value);

private:
    struct Change {
        std::string list;
        std::string key;
        Value value;
    };

    std::string find(std::string path) const;
    std::string changed(std::string_view path, std::string content) const;

    const std::string folder_;
    const std::string gameServer_;
    mutable std::mutex mutex_;
    std::vector<Change> changes_;

public:
    /// To answer otherwise: with a list that announces maintenance, or not at all.
    WebServer web;
};
