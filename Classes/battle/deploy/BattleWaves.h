#pragma once

#include "Classes/battle/BattlePart.h"
#include "engine/data/Value.h"

#include <deque>

/// Enemies who come at their time.
struct CWaveDat {
    int EIndex = 0;  // in the enemy's deck
    int Time = 0;    // seconds after the start of its wave set
    int Turn = 0;    // how many
};

/// What the tables say of this battle's enemies: its sectors or wave sets, and who comes when.
class BattleWaves : public BattlePart {
public:
    using BattlePart::BattlePart;

    /// Looks up the battle's entry and loads its first enemies.
    void load();
    Value stageEntry;
    /// A stage's sectors count from 0; the wave sets of a defence and of the time crevice from 1.
    int waveSetNo = 0;
    int waveSetCount = 0;
    /// Seconds since the wave set began. Modes without wave sets count their own periods with it.
    float waveSetTime = 0;

    /// The next wave set; in the time crevice it appends its cards to the enemy's deck.
    void setWaveData(int number);
    /// The bosses of a stage's present sector, and the field's width in it.
    void setSectorData();

    /// Every played frame: sends those whose time has come.
    void update();
    bool hasBoss() const { return !bossPatterns_.empty(); }
    /// Sends the next group of bosses.
    void callBoss();
    /// Some have been called and are not on the field yet.
    bool isSpawning() const { return !spawnQueue_.empty(); }

private:
    void addWave(const Value& entry);
    void addCreviceCards(int set);
    void callDueWave();
    void announceWaveSet();

    std::deque<CWaveDat> waves_;
    std::deque<Value> bossPatterns_;  // lists of deck indices
    std::deque<int> spawnQueue_;
    float spawnTimer_ = 0;
    bool newWaveSet_ = false;
};
