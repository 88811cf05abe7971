#pragma once

#include "engine/scene/Node.h"

/// The newest line of the chat, on the village's overlay.
class ChatThumbnailNode : public Node {
public:
    static RefPtr<ChatThumbnailNode> create();
};
