/*
 * Turns what the player has bought, claimed and owned into mission steps and collection bits. The
 * level rewards are shown as missions, so their claim bits and the player's level are copied into
 * the mission records before the screens are notified. Armies and equipment mark bits by
 * collection index, and checkArmyCollectionReward compares the army bits with the reward tables.
 * Its outcome is cached by isCollectionRewardReady until checkAddArmyCollection runs again.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "engine/scene/Events.h"

#include <algorithm>

// ---- Rewards for the player's level

static void takeLevelAndClaims(PERIOD_TYPE period, int level, const MarkBits<64>& claims) {
    const QuestDataManager& quests = *QuestDataManager::getInstance();
    for (CMissionData* mission : quests.getQuestListWithPeriodType(period)) {
        mission->progress = level;
        // Claim bits count from 1, so the mission with index 0 looks at bit 1. A claimed mission
        // is finished whatever step it was at; otherwise a step changes only from Running to
        // Claimable.
        if (claims.has(mission->index + 1))
            mission->rewardStep = RewardStep::Finished;
        else if (mission->rewardStep == RewardStep::Running && quests.isComplete(mission))
            mission->rewardStep = RewardStep::Claimable;
    }
    Events::send("NotificationCenter_UpdateQuestInfo");
}

void CGlobalData::convertLevelUpPackageInfoToMissionData() {
    constexpr PERIOD_TYPE packages[] = {PERIOD_TYPE::LevelUpPackage1, PERIOD_TYPE::LevelUpPackage2};
    // The package, its bought flag and its claims share one index, so the three lists must keep
    // the same order.
    for (int i = 0; i < 2; ++i)
        if (levelUpPackageBought[i]) takeLevelAndClaims(packages[i], level_, levelUpPackageClaims[i]);
}

void CGlobalData::convertLevelUpRewardInfoToMissionData() {
    takeLevelAndClaims(PERIOD_TYPE::LevelUpReward, level_, levelUpRewardClaims);
}

// ---- Collections

void CGlobalData::checkAddArmyCollection() {
    const auto& rows = tables().getArmyCollectionRows();
    for (const CArmyData* army : armyList) {
        int position = tables().getArmyCollectionRow(army->armyId, army->grade);
        // An army without a row gets index 0, which the range check below turns away.
        int index = position < 0 ? 0 : rows[position].index;
        if (index >= 1 && index < static_cast<int>(rows.size())) armyCollectionBits.mark(index);
    }
    // Makes the next isCollectionRewardReady search again, as the new bits may have completed a
    // set.
    collectionRewardChecked = false;
}

void CGlobalData::checkAddEquipCollection() {
    if (!CWebClient::getInstance()->isLoggedIn) return;
    constexpr int end = 600;
    for (const CEquipItem* item : equipItems) {
        int index = tables().getItemData(item->itemId)["collect"].toInt();
        // Items without a collection index, or with one outside 1 to 599, are passed over.
        if (index >= 1 && index < end) equipCollectionBits.mark(index);
    }
}

/// The collection's rows of the armies that the player has had.
static std::vector<int> ownedRows(const Value& armies, const MarkBits<808>& owned) {
    std::vector<int> rows;
    for (const Value& army : armies.items()) {
        int row = tables().getArmyCollectionRow(army["ID"].toInt(), army["Grade"].toInt());
        // Rows keep the order of the set's units, which isClaimed relies on.
        if (owned.has(row)) rows.push_back(row);
    }
    return rows;
}

static bool isClaimed(const std::vector<int>& armies, const MarkBits<168>& claims) {
    const auto& rewards = tables().getArmyCollectRewardRows();
    // A claim counts if its reward lists the same rows in the same order; the same rows in another
    // order don't match.
    for (int row = 0; row < static_cast<int>(rewards.size()); ++row)
        if (claims.has(row) && std::ranges::equal(rewards[row].rows, armies)) return true;
    return false;
}

bool CGlobalData::checkArmyCollectionReward(int forCivil) const {
    constexpr int firstNobleCivil = 6;
    constexpr int noble = 4;
    constexpr int armiesPerReward = 3;
    for (const auto& [key, set] : tables().getCollectionData().entries()) {
        if (set["ActiveCivil"].toInt() != forCivil || set["Unit"].size() != armiesPerReward) continue;
        // From civil 6 on, sets of other soldier types are left out. isCollectionRewardReady asks
        // for civils 1 to 5, which this doesn't touch.
        if (forCivil >= firstNobleCivil && set["SoldierType"].toInt() != noble) continue;
        std::vector<int> armies = ownedRows(set["Unit"], armyCollectionBits);
        if (armies.size() == armiesPerReward && !isClaimed(armies, collectionRewardBits)) return true;
    }
    return false;
}

bool CGlobalData::isCollectionRewardReady() {
    // The exchange sets the flag and returns its old value, so the tables are searched once and
    // later calls get the stored result.
    if (!std::exchange(collectionRewardChecked, true))
        collectionRewardReady = std::ranges::any_of(std::array{1, 2, 3, 4, 5},
                                                    [this](int civil) { return checkArmyCollectionReward(civil); });
    return collectionRewardReady;
}
