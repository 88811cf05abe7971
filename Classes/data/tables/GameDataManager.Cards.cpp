/*
 * Answers questions about heroes, armies and the prices around their equipment from the shared
 * tables. Record getters build a text key from a number, and its shape differs by table: hero 7 is
 * "ID_007", hero skill 7 is "07", army grade 5 is "5". The price lists are read by position
 * instead. The references lead into the tables, so they should not be kept across a load or
 * localising.
 */
#include "Classes/data/tables/GameDataTables.h"

#include <algorithm>

const Value& GameDataManager::getHeroData(int id) const { return tables->heroes[RecordKey("ID_%03d", id)]; }
// Counts records, so it equals the highest id only while ids run from 1 without gaps.
int GameDataManager::getMaxHeroData() const { return tables->heroes.shown.size(); }
const Value& GameDataManager::getHeroEnchantData() const { return tables->heroEnchants.shown; }
const Value& GameDataManager::getHeroSkillData(int number) const {
    return tables->heroSkills[RecordKey("%02d", number)];
}
const Value& GameDataManager::getHeroDefenseInfoData() const { return tables->heroDefense.shown; }

const Value& GameDataManager::getArmyData(int id) const { return tables->armies[RecordKey("ID_%03d", id)]; }
int GameDataManager::getMaxArmyData() const { return tables->armies.shown.size(); }
const Value& GameDataManager::getArmyAllData() const { return tables->armies.shown; }
const Value& GameDataManager::getArmyEnchantData(int grade) const {
    return tables->armyEnchants[RecordKey("%d", grade)];
}
const Value& GameDataManager::getArmySkillData(int id) const { return tables->armySkills[RecordKey("%03d", id)]; }

const Value& GameDataManager::getArmyOptionTierData(int civil) const {
    constexpr const char* keys[] = {"NB", "AS", "EU", "AM"};
    // Civil 0 and anything outside 1 to 3 read "NB", which also keeps the index inside the array.
    return tables->armyOptionTierCosts[keys[civil >= 1 && civil <= 3 ? civil : 0]];
}

int GameDataManager::getArmyTranscendenceLimitLevel() const { return tables->transcendence["LimitLevel"].toInt(); }
const Value& GameDataManager::getArmyTranscendenceCostDataList() const { return tables->transcendence["CostList"]; }
const Value& GameDataManager::getArmyTranscendenceCostData(int step) const {
    return getArmyTranscendenceCostDataList()[step];
}

TranscendenceCost GameDataManager::getArmyTranscendenceCost(int from, int to) const {
    TranscendenceCost cost;
    const Value& steps = getArmyTranscendenceCostDataList();
    // Both ends are included and cut to the list, so an empty list runs no step. With the default
    // costs, 1 to 3 adds 200,000 + 300,000 + 400,000 gold and 20 + 30 + 40 crests.
    for (int step = std::max(from, 0); step <= std::min(to, steps.size() - 1); ++step) {
        cost.gold += steps[step]["Gold"].toInt();
        cost.crests += steps[step]["Crest"].toInt();
    }
    return cost;
}

const Value& GameDataManager::getArmyRankSelectPriceData() const { return tables->rankSelectCosts.shown; }

std::pair<int, int> GameDataManager::getArmyRankSelectPrice(int grade, int first, int second) const {
    // Grades start at 1, the list at 0. An argument of -1 makes its own half free: with the
    // default prices, grade 3 with (4, -1) gives {300, 0}.
    int price = getArmyRankSelectPriceData()[grade - 1].toInt();
    return {first == -1 ? 0 : price, second == -1 ? 0 : price};
}

const Value& GameDataManager::getArmyEquipReleasePirceData() const { return tables->equipReleasePrices.shown; }
int GameDataManager::getArmyEquipReleasePrice(int index) const { return getArmyEquipReleasePirceData()[index].toInt(); }
const Value& GameDataManager::getArmyEquipSlotUnlockPirceData() const { return tables->equipSlotUnlockPrices.shown; }
int GameDataManager::getArmyEquipSlotUnlockPrice(int index) const {
    return getArmyEquipSlotUnlockPirceData()[index].toInt();
}

const Value& GameDataManager::getArmyEquipPlusValueData() const { return tables->equipPlusValues.shown; }

float GameDataManager::getArmyEquipPlusValue(ArmyClass wearer, int location) const {
    constexpr const char* stats[] = {"AP", "DP", "HP"};
    // Locations 0, 1 and 2 stand for the three stats in this order; others add nothing.
    return location >= 0 && location <= 2 ? getArmyEquipPlusValue(wearer, stats[location]) : 0;
}

float GameDataManager::getArmyEquipPlusValue(ArmyClass wearer, std::string_view stat) const {
    // Classes other than Noble share the "Normal" factors.
    return getArmyEquipPlusValueData()[wearer == ArmyClass::Noble ? "Nobless" : "Normal"][stat].toFloat();
}
