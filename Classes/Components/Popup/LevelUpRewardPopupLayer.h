#pragma once

#include "Classes/Components/Popup/QuestPopupLayer.h"

/// The rewards for the player's levels.
class LevelUpRewardPopupLayer : public QuestPopupLayer {
public:
    static RefPtr<LevelUpRewardPopupLayer> create();
};
