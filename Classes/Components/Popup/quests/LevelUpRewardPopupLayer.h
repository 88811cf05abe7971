#pragma once

#include "Classes/Components/Popup/quests/QuestPopupLayer.h"

/// The rewards for the player's levels, in one list.
class LevelUpRewardPopupLayer : public QuestPopupLayer {
public:
    static RefPtr<LevelUpRewardPopupLayer> create();

private:
    void createTabButton() override;
};
