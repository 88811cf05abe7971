#pragma once

#include "engine/scene/Node.h"

/// The connection to the chat server.
class ChatManager : public Node {
public:
    static ChatManager* getInstance();

    /// Works out the chat server's address from the game server's.
    void setChatIP();
};
