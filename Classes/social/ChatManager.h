#pragma once

#include "engine/scene/Node.h"

/// The connection to the chat server.
class ChatManager : public Node {
public:
    static ChatManager* getInstance();
    static void destroy();

    /// Works out the chat server's address from the game server's.
    void setChatIP();
    /// For a new login: closes what is open, and connects to the chat of the present game server.
    void connectAnew();
    /// It doesn't connect again by itself.
    void closeForGood();
};
