#pragma once

#include "engine/scene/Layer.h"

namespace GuildLayer {

class StoreShelf;

/// The store's tab of the guild's home: skills or draws, below the skills that the player has running.
class CGuildStoreLayer : public Layer {
public:
    static RefPtr<CGuildStoreLayer> create();
    CGuildStoreLayer();
    ~CGuildStoreLayer() override;

    /// Follows the clock and the player's coins.
    void updateState();
    void onEnter() override;

private:
    RefPtr<Node> root_;
    std::vector<RefPtr<Node>> infoPanels_;
    RefPtr<StoreShelf> skills_;
    RefPtr<StoreShelf> draws_;
};

}  // namespace GuildLayer
