#pragma once

#include "Classes/battle/BattlePart.h"
#include "Classes/battle/BattleTypes.h"

#include <deque>
#include <vector>

/// A skill of the enemy's gate, and its time.
struct CEventTime {
    int skillId = 0;
    int time = 0;
    int value = 0;
};

/// A battle skill that the player has bought for this attack. Its id is the event that performs it.
struct CMercDat {
    int id = 0;
    bool used = false;
};

/// The battle's clock: it refills gauges and cards, and plays the enemy's cards, and the player's if he wishes.
class Deployer : public BattlePart {
public:
    using BattlePart::BattlePart;

    /// Builds both decks and gauges from the battle record.
    void load();
    /// Every played frame.
    void doAttackTime();
    /// A new sector of the time crevice: the clock, the player's gauge and his cards are as at the start.
    void startSectorAfresh();

    /// Paid for, cooled down and with room on the field.
    bool canDeploy(int deckIndex, Side side) const;
    /// Pays for a card and sends it, if it can be deployed.
    bool retUnitButton(int deckIndex, Side side);

    std::vector<CMercDat> mercs;
    /// Once, and only during play.
    bool useMerc(int index);

    void setAutoBattle(bool on);
    bool isAutoBattle() const { return autoBattle_; }
    /// The place in the team whose card the automatic battle plays next.
    int autoSlot() const { return autoSlot_; }

    /// The team's ten places are shown on two pages.
    static constexpr int slotsOnAPage = 5;
    /// The deck index of the card at a place of the team, from 0.
    static constexpr int blankSlot = -99;
    static constexpr int lockedSlot = -100;
    int deckIndexAt(int slot) const;

    /// An enemy has got through the player's defence.
    void AddDefencePoint();

private:
    void loadDecks();
    int applyCombineBonus(Side side, int civil);
    void setEventData();
    void refill();
    void growBoss();
    void callCreviceBoss();
    bool attackGate();
    void startGateSkill();
    bool startFinalPhase(int gatePercent);
    void playEnemyDeck();
    void spawnPeriodically();
    void playMyDeck();
    void setNextAutoFocus(bool restart);

    int refillTime_ = 10;
    float startCost_ = 0;
    std::deque<CEventTime> eventTimes_;
    bool finalPhase_ = false;
    bool wallBroken_ = false;
    int64_t defencePoints_ = 0;

    float enemyDelay_ = 1;
    float enemyDelayReload_ = 1;
    int enemyTurn_ = 0;  // in his deck, or in his summon order
    float enemySpawnTimer_ = 0;

    bool autoBattle_ = false;
    int autoSlot_ = 0;
    float autoDelay_ = 1;
};
