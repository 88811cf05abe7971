#pragma once

#include "engine/data/Value.h"
#include "localserver/WebServer.h"

#include <mutex>

/// Passes chat lines on between the players who are connected.
class ChatServer {
public:
    explicit ChatServer(uint16_t port = 0);

    std::string address() const { return web.chatAddress(); }

private:
    struct Player;

    void talk(WebServer::Chat& line);
    void hear(Player& player, const Value& packet);
    /// To everybody for whom the answer is true.
    void tell(const Value& packet, const std::function<bool(const Player&)>& concerns);

    std::mutex mutex_;
    std::vector<Player*> players_;

public:
    WebServer web;
};
