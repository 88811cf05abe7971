#pragma once

#include "engine/scene/Node.h"

class CGuildRaidData;

namespace GuildLayer {

/// The raid's panel: what is left of the boss and of his time, and the player's damage. It doesn't count down.
class CGuildRaidInfoNode : public Node {
public:
    static RefPtr<CGuildRaidInfoNode> create() { return make<CGuildRaidInfoNode>(); }
    CGuildRaidInfoNode();

    /// Without a raid it says that the boss is not there.
    void updateViewState(const CGuildRaidData* raid);

private:
    void showGauge(std::string_view bar, double percent, std::string_view label, std::string_view text);
    void drawTip(std::string_view key);

    RefPtr<Node> root_;
    RefPtr<Node> tip_;
};

}  // namespace GuildLayer
