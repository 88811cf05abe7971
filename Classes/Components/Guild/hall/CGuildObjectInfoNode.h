#pragma once

#include "engine/scene/Node.h"

/// Above the guild hall: the name and emblem of the player's guild, and the skills that it has bought.
class CGuildObjectInfoNode : public Node {
public:
    static RefPtr<CGuildObjectInfoNode> create() { return make<CGuildObjectInfoNode>(); }
    /// In every frame.
    void updateState();
};
