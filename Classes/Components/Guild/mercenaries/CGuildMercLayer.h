#pragma once

#include "engine/scene/Layer.h"

namespace GuildLayer {

/// The mercenaries' tab of the guild's home: the cards that the player lends, or those of the whole guild.
class CGuildMercLayer : public Layer {
public:
    static RefPtr<CGuildMercLayer> create();
    CGuildMercLayer();

    void onEnter() override;

private:
    void updateSummaries();

    RefPtr<Node> root_;
};

}  // namespace GuildLayer
