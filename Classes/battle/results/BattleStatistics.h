#pragma once

#include "Classes/common/popups/AlertPopupLayer.h"

class kelMorBattleScene;

/// What each of the player's cards has done in a battle.
class BattleStatistics : public AlertPopupLayer {
public:
    /// Opens it on the running scene.
    static void drawMetaData(kelMorBattleScene* battle);

private:
    bool initWithBattle(kelMorBattleScene* battle);
    void drawMetaInfo();
    void drawTab(int heading);
    void drawCard(int slot, int64_t total);
    int64_t valueOf(int deckIndex) const;

    WeakPtr<kelMorBattleScene> battle_;
    WeakPtr<Node> box_;
};
