/*
 * Keeps the player's progress and prepares the stage to play. Progress is a pair: the last chapter
 * finished, and the stages cleared in the one after it. setStage copies a table entry into the
 * record but leaves chapter and stageNumber to the caller; winStage later reads these two to
 * decide whether progress moves on.
 */
#include "Classes/data/records/battles/CStageInfo.h"

#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/base/Log.h"

#include <algorithm>

// ---- Progress

void CStageInfo::setClearedStage(const Value& json) {
    enum { ordinary = 0, defence = 1 };
    int type = json["stageType"].toInt();
    int stage = json["stageID"].toInt();
    if (type == defence && stage > clearedDefenceStages) clearedDefenceStages = stage - 1;

    int itsChapter = json["chapter"].toInt();
    if (type != ordinary || itsChapter <= lastClearedChapter) return;
    // An entry for chapter 2, stage 3 implies that chapter 1 is finished. On a fresh record it
    // sets clearedStageCount to 3 and lastClearedChapter to 1. A later entry for stage 1 of
    // chapter 2 leaves the 3, so the entries of one chapter can come in any order.
    bool isFurther = itsChapter > lastClearedChapter + 1;
    clearedStageCount = isFurther ? stage : std::max(clearedStageCount, stage);
    lastClearedChapter = itsChapter - 1;
}

void CStageInfo::winStage() {
    int lastStage = tables().getStageDestoryCount(chapter);
    int lastChapter = tables().getChapterDestoryCount() - 1;
    bool isNew = chapter == lastClearedChapter + 1 && stageNumber > clearedStageCount && stageNumber <= lastStage;
    if (!isNew) return;

    if (stageNumber < lastStage) {
        clearedStageCount = stageNumber;
    } else if (chapter == lastChapter) {
        // No chapter follows that could be opened, so lastClearedChapter stays. With the count at
        // 20, stages up to that number no longer pass as new.
        constexpr int everything = 20;
        clearedStageCount = everything;
    } else {
        // The count belongs to the chapter after the last cleared one, so it starts again at 0
        // when that moves.
        lastClearedChapter = chapter;
        clearedStageCount = 0;
        chapterCleared = true;
    }
}

void CStageInfo::winDefenceStage() {
    // The larger number stays, so winning an earlier stage again takes nothing back.
    if (stageNumber < tables().getStageDefenceCount())
        clearedDefenceStages = std::max(clearedDefenceStages, stageNumber);
}

// ---- The stage to play

static std::vector<_WAR_UNIT_INFO> unitsOf(const Value& list) {
    std::vector<_WAR_UNIT_INFO> units;
    for (const Value& entry : list.items()) {
        _WAR_UNIT_INFO& unit = units.emplace_back();
        unit.armyId = entry["ID"].toInt();
        unit.level = entry["LV"].toInt();
        unit.grade = entry["Rank"].toInt();
        logLine("starmy = %d %d %d ", unit.armyId, unit.grade, unit.level);
        // Has to come after id, level and grade, since the rest is filled in for the card they
        // name.
        game().SetArmyBattleInfo(unit);
    }
    return units;
}

int CStageInfo::actionPointCost(const Value& stage) {
    int price = stage["NeedActivePoint"].toInt();
    float discount = game().getBurningTimeValue(EBurningTimeType::ActionPointDiscount);
    auto points = static_cast<float>(price);
    // The fraction is cut off: 10 points at a discount of 0.25 give 7.5, so 7. A discount above 1
    // gives 0, not a negative price.
    return discount > 0 ? std::max(static_cast<int>(points - discount * points), 0) : price;
}

void CStageInfo::setStage(const Value& stage) {
    // A stage of several sectors begins with the first one.
    mapSize = (stage.has("Sector") ? stage["Sector"][0] : stage)["MapSize"].toInt();
    mapNumber = stage["MapNumber"].toInt();
    timeAttack = stage["TimeAtk"].toInt();
    castleHp = stage["CastleHp"].toInt();
    needActivePoint = actionPointCost(stage);

    const Value& reward = stage["Reward"];
    rewardGold = reward["Gold"].toInt();
    rewardFood = reward["Food"].toInt();
    winExp = reward["winXP"].toInt();
    loseExp = reward["loseXP"].toInt();

    enemyUnits = unitsOf(stage["Enemy"]);
    // These raise the values that unitsOf has already filled in, for enemies but not for objects.
    // A negative raise counts as 0.
    int moreHp = std::max(stage["difficulty_hp"].toInt(), 0);
    int moreAttack = std::max(stage["difficulty_att"].toInt(), 0);
    for (_WAR_UNIT_INFO& enemy : enemyUnits) {
        enemy.hp += _section(enemy.hp, moreHp);
        enemy.attack += _section(enemy.attack, moreAttack);
    }
    objectUnits = unitsOf(stage["Object"]);
}
