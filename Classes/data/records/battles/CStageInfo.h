#pragma once

#include "Classes/data/records/Record.h"
#include "Classes/data/records/battles/WarCards.h"

#include <string>
#include <vector>

class Value;

/// How far the player has come, and the stage that he plays. Chapters count from 0, stages from 1.
class CStageInfo : public Record {
public:
    void init() { *this = CStageInfo(); }
    /// Takes over what the tables say of a stage to play, its enemies ready for battle.
    void setStage(const Value& stage);
    /// With the discount that the server gives for a while.
    static int actionPointCost(const Value& stage);

    // ---- Progress
    int lastClearedChapter = -1;  // -1 for none; the next one is open
    int clearedStageCount = 0;    // in that next chapter
    int clearedDefenceStages = 0;
    bool chapterCleared = false;  // just now: the stage map moves on

    /// One that the player has cleared some day, as the server's JSON says it.
    void setClearedStage(const Value& json);
    /// The stage that is being played is won. Only the first one that was not cleared yet leads on.
    void winStage();
    void winDefenceStage();
    /// The stage that is being played is the first that was not cleared yet.
    bool isNextStage() const { return chapter == lastClearedChapter + 1 && stageNumber == clearedStageCount + 1; }

    // ---- The stage to play
    int chapter = 0;
    int stageNumber = 1;
    int defenceStageId = 0;
    int timeAttackStageId = 0;
    std::string stageKey;  // what the server calls this attempt

    // ---- What the tables say of it
    int needActivePoint = 0;
    int timeAttack = 0;  // the time limit in seconds
    int mapSize = 0;
    int mapNumber = 0;
    int castleHp = 0;
    int rewardGold = 0;
    int rewardFood = 0;
    int winExp = 0;
    int loseExp = 0;
    std::vector<_WAR_UNIT_INFO> enemyUnits;
    std::vector<_WAR_UNIT_INFO> objectUnits;
};
