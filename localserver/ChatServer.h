#pragma once

#include "engine/data/Value.h"
#include "localserver/WebServer.h"

#include <mutex>

/// Passes chat lines on between the players who are connected. A neighbour greets whoever changes the channel, and
/// some lines are orders that make the rest happen:
///
///     /say TEXT      the neighbour says it, where the order was given
///     /notice TEXT   a notice of the operator
///     /draw          the neighbour draws a rare army
///     /kick          the player is thrown out
///     /deaf          keep-alives go unanswered from now on
///     /drop          the line is cut
///
/// Nobody speaks unasked, and nothing gets more than one answer: so a script plays the same every time.
class ChatServer {
public:
    explicit ChatServer(uint16_t port = 0);

    std::string address() const { return web.chatAddress(); }

private:
    struct Player;

    void talk(WebServer::Chat& line);
    void hear(Player& player, const Value& packet);
    void hearLine(Player& player, const Value& packet, const Value& message);
    /// To everybody for whom the answer is true.
    void tell(const Value& packet, const std::function<bool(const Player&)>& concerns);

    std::mutex mutex_;
    std::vector<Player*> players_;

public:
    WebServer web;
};
