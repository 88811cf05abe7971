#pragma once

#include "engine/data/Value.h"
#include "localserver/WebServer.h"

#include <mutex>

/// Plays the game server for one player. It invents no rules beyond what the game needs to go on.
class GameServer {
public:
    /// Keeps the account in a file, or only in memory when none is given.
    explicit GameServer(std::string_view accountFile = "", uint16_t port = 0);

    /// As the game wants it, with a slash at its end.
    std::string address() const { return web.address(); }
    /// A copy of the account as it is now.
    Value account() const;
    void setAccount(const Value& account);

    /// Has a command answer with a result code and do nothing, so many times; 0 is always.
    void refuse(std::string_view command, int result, int times = 0);

private:
    struct Refusal {
        std::string command;
        int result;
        int times;
    };

    WebServer::Reply answer(const WebServer::Request& request);
    std::optional<int> refusalOf(std::string_view command);
    void store(const Value& account);

    const std::string accountFile_;
    mutable std::mutex mutex_;
    Value account_;
    std::vector<Refusal> refusals_;

public:
    WebServer web;
};
