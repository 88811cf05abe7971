/*
 * Fills a stage record from its table entry. unitsOf turns a list of the table into units and
 * hands each one to the game state for its battle values, and setStage then raises the enemies by
 * the stage's difficulty.
 */
#include "Classes/data/CStageInfo.h"

#include "Classes/common/GameNumbers.h"
#include "Classes/data/CGlobalData.h"
#include "engine/base/Log.h"

#include <algorithm>

static std::vector<_WAR_UNIT_INFO> unitsOf(const Value& list) {
    std::vector<_WAR_UNIT_INFO> units;
    for (const Value& entry : list.items()) {
        _WAR_UNIT_INFO& unit = units.emplace_back();
        unit.armyId = entry["ID"].toInt();
        unit.level = entry["LV"].toInt();
        unit.grade = entry["Rank"].toInt();
        logLine("starmy = %d %d %d ", unit.armyId, unit.grade, unit.level);
        // Has to follow the three assignments, because the unit is passed on with its id, level
        // and grade.
        CGlobalData::getInstance()->SetArmyBattleInfo(unit);
    }
    return units;
}

/// With the discount that the server gives for a while.
static int actionPoints(int price) {
    float discount = CGlobalData::getInstance()->getBurningTimeValue(EBurningTimeType::ActionPointDiscount);
    auto points = static_cast<float>(price);
    // The discount is a fraction: 0.25 off a price of 10 gives 7.5, which is cut to 7. The lower
    // limit of 0 matters for a discount above 1.
    return discount > 0 ? std::max(static_cast<int>(points - discount * points), 0) : price;
}

void CStageInfo::setStage(const Value& stage) {
    // A stage of several sectors begins with the first one.
    mapSize = (stage.has("Sector") ? stage["Sector"][0] : stage)["MapSize"].toInt();
    mapNumber = stage["MapNumber"].toInt();
    timeAttack = stage["TimeAtk"].toInt();
    castleHp = stage["CastleHp"].toInt();
    needActivePoint = actionPoints(stage["NeedActivePoint"].toInt());

    // Without a reward entry the four reward fields keep their former values.
    if (const Value& reward = stage["Reward"]; !reward.empty()) {
        rewardGold = reward["Gold"].toInt();
        rewardFood = reward["Food"].toInt();
        winExp = reward["winXP"].toInt();
        loseExp = reward["loseXP"].toInt();
    }

    enemyUnits = unitsOf(stage["Enemy"]);
    // Negative values count as 0, so difficulty can't weaken an enemy.
    int moreHp = std::max(stage["difficulty_hp"].toInt(), 0);
    int moreAttack = std::max(stage["difficulty_att"].toInt(), 0);
    for (_WAR_UNIT_INFO& enemy : enemyUnits) {
        enemy.hp += _section(enemy.hp, moreHp);
        enemy.attack += _section(enemy.attack, moreAttack);
    }
    // Objects get no difficulty bonus.
    objectUnits = unitsOf(stage["Object"]);
}
