#pragma once

#include "Classes/battle/BattlePart.h"
#include "Classes/battle/results/BattleGains.h"
#include "engine/base/Callback.h"

#include <string_view>

class MenuItemSprite;
class Node;
enum class VillageStatus : int;

/// All that follows a battle's last moment: the report to the server, the result, and the way out or into a retry.
class BattleEnding : public BattlePart {
public:
    using BattlePart::BattlePart;

    /// Reports the scene's `battleOutcome`. The frame function rests until the result needs it.
    void drawBattleResult();
    /// One frame of the wait before the result's buttons.
    void drawDrawPoint();

    /// Asks, during a battle, whether the automatic hunting shall end.
    void changeAutoHuntingCB();

private:
    // ---- The report (BattleEnding.Report.cpp). What it earns is booked when the server has taken it.
    void reportAttack();
    void bookRevenge();
    void didReportAttack(int result);
    void finishTutorialStage();
    void reportStage();
    void didReportStage(int result);
    void reportGuildBattle();
    void didReportGuildBattle(int result);
    void didReportCrevice(int result);
    void takeGold();
    void bookProgress();
    bool isWon() const;

    // ---- The result (BattleEnding.cpp)
    void showResultSoon();
    void recvResult();
    void showDefeat();
    void doActionPoint();
    void doBattleResultEnd();
    bool leadsTutorialOn();
    void drawAttackButtons();
    void drawStageButtons();
    struct ResultButton {
        std::string_view name;
        std::string_view caption;
        int fromMiddle = 0;
        bool standsOut = false;
    };
    MenuItemSprite* addButton(const ResultButton& look, Callback<void()> action);
    MenuItemSprite* addShortcut(const ResultButton& look, VillageStatus screen);
    void addLeaveButton(int fromMiddle);
    void leave();
    void addStatisticsButton(int fromMiddle);

    // ---- What comes next (BattleEnding.Retry.cpp)
    static int retryCost();  // in action points
    void huntOn(bool canRetry);
    void retryStage();
    void startStage();
    void restartBattle();
    void doShotCut(VillageStatus screen);
    void RestartGame();

    BattleGains gains_;
    WeakPtr<Node> resultLayer_;
    WeakPtr<Node> countdown_;
    float countTimer_ = 0;
    int messageIndex_ = 0;
};
