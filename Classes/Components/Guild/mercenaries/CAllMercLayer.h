#pragma once

#include "engine/scene/Layer.h"

namespace GuildLayer {

/// What the other members lend, and behind it the player's own cards. It is empty until they have been loaded.
class CAllMercLayer : public Layer {
public:
    CAllMercLayer();

    /// Unlocks the guild's menu at its end.
    void loadGuildArmyDataFromServer();

private:
    struct Offer;
    void didLoadGuildArmies(int result);
    void resetState(const std::vector<Offer>& offers);

    RefPtr<Node> root_;
};

}  // namespace GuildLayer
