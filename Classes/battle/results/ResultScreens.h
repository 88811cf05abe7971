#pragma once

#include "Classes/battle/results/BattleGains.h"
#include "engine/base/Callback.h"

class Node;
class kelMorBattleScene;
enum class VillageStatus : int;

/// Draws how a battle has ended, in one call; from then on the picture moves by itself.
struct ResultScreen {
    Node* layer;
    kelMorBattleScene* battle;
    BattleGains gains;

    void drawWinAction() const;
    /// `goTo` is for the buttons of the advice.
    void drawLoseAction(const Callback<void(VillageStatus)>& goTo) const;
    /// Gone after two seconds.
    void drawTimeOverAction() const;
    void drawGuildBattleResult() const;

private:
    void drawVictory() const;
    void actionExp(Node* panel) const;
    void drawExpGauge(Node* panel, float y) const;
    void actionScore(Node* panel) const;
    void actionGold(Node* panel) const;
    void drawRewards() const;
    void drawPoints() const;
    void drawGuildResultData() const;
};
