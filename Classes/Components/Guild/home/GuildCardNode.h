#pragma once

#include "engine/scene/Node.h"

class CGuildData;

namespace GuildLayer {

/// The panel at the left of a member's screens: his guild's emblem, level, name, rank and score, and room for buttons.
class GuildCardNode : public Node {
public:
    /// Behind all else on the screen.
    static GuildCardNode* addTo(Node* screen);

    void show(const CGuildData& guild);
};

}  // namespace GuildLayer
