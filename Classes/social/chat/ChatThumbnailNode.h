#pragma once

#include "engine/scene/Node.h"

struct ChatPacket;

/// The newest line of the chat, for a while, on the village's overlay. A tap on it opens the chat.
class ChatThumbnailNode : public Node {
public:
    static RefPtr<ChatThumbnailNode> create();
    void cleanup() override;

private:
    bool init();
    void didHear(const ChatPacket& packet);

    RefPtr<Node> strip_;  // comes and goes with the lines; the overlay fades the whole node
    RefPtr<Node> clip_;
    int listenerKey_ = -1;
};
