/*
 * Answers questions about army cards from their own fields, the data tables and the game state.
 * The list filter decides which cards a mode offers, and the other functions work out prices,
 * levels, steps and yields for the cards picked from it. Most go through the enchant row or the
 * data row for the card's id, grade and level, so an answer holds only until one of these changes.
 */
#include "Classes/office/armies/ArmyRules.h"

#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/teams/Teams.h"
#include "Classes/village/buildings/CObjectManager.h"

#include <algorithm>

namespace Office {

namespace {

_AMRY_DATA_INFO infoOf(const CArmyData& card) { return game().GetArmyInfo(card.armyId, card.grade, card.level); }

bool isNeverListed(int armyId) { return (armyId >= 410 && armyId <= 413) || (armyId >= 110 && armyId <= 118); }

/// The tutorial's cards are handed out as defenders too.
bool isSpare(const CArmyData& card) {
    return !card.guildLent && !card.locked && (card.defenseSlot < 1 || game().tutorialInfo->isRunning);
}

// The material must be at its full level and of the target's grade. Grades above the last normal
// one count as that one, so two such cards match even when their real grades differ.
bool raisesGradeOf(const CArmyData& card, const CArmyData& target) {
    return card.level >= card.maxLevel &&
           std::min(card.grade, lastNormalGrade) == std::min(target.grade, lastNormalGrade);
}

}  // namespace

_ARMY_ENCHANT_INFO enchantInfoOf(const CArmyData& card) {
    return game().GetArmyEnchantInfo(card.armyId, card.grade, card.level);
}

// 0 while there is no army office.
int armyCostCapacity() {
    const CObjectManager* armyOffice = game().armyOffice;
    return armyOffice ? armyOffice->getOBJ_ArmyCost(armyOffice->getOBJ_Level()) : 0;
}

bool isEquipped(const CArmyData* card) {
    return card && std::ranges::any_of(card->wornItems, [](const auto& item) { return static_cast<bool>(item); });
}

bool isHighGrade(const CArmyData* card) { return card && (card->grade > 3 || card->level > 1); }

// The tests go from general to special. Cards of the attack team are left out in every mode, even
// in None, which skips only the test for spare cards. Sale and disassembly return before the
// target is looked at; the remaining modes refuse everything without one, and never offer the
// target as its own material.
bool isListed(const CArmyData& card, ArmySelectMode mode, const CArmyData* target) {
    using enum ArmySelectMode;
    if (isNeverListed(card.armyId) || isFindArmySlot(&card, TeamKind::Attack)) return false;
    if (mode == None) return true;
    if (!isSpare(card)) return false;
    if (mode == Sale || mode == Disassembly) return true;
    if (!target || &card == target) return false;
    if (mode == Transcendence) return card.armyId == target->armyId && card.grade == target->grade;
    return mode == LevelUp || raisesGradeOf(card, *target);
}

// ---- Level-up

LevelPreview getArmyListExpPoint(const CArmyData& target, const Armies& materials) {
    // Summed in 64 bits, as many materials can add up to far more than one level needs.
    int64_t exp = target.exp;
    for (const CArmyData* material : materials) exp += enchantInfoOf(*material).expPoint;

    int level = target.level;
    _ARMY_ENCHANT_INFO row = enchantInfoOf(target);
    // Each level is paid from the sum before the next row is read. With 260 points and needs of
    // 100, 150 and 200, two levels are gained and 10 points stay.
    while (level < row.maxLevel && exp >= row.exp) {
        exp -= row.exp;
        row = game().GetArmyEnchantInfo(target.armyId, target.grade, ++level);
    }
    // Below the top level the rest is smaller than the row's need, so it fits an int. At the top
    // level the surplus is dropped.
    return {row.exp, level < row.maxLevel ? static_cast<int>(exp) : 0, level};
}

// The target's level sets the price per material; what the materials are makes no difference.
int64_t levelUpPrice(const CArmyData& target, const Armies& materials) {
    return std::ssize(materials) * enchantInfoOf(target).expCost;
}

bool Transcendence::isDue(const CArmyData& card) {
    return card.grade == lastNormalGrade && card.level >= card.maxLevel;
}

Transcendence::Transcendence(const CArmyData& card)
    : crestId_(tables().getArmyData(card.armyId)["Transcendence"]["AdvenCrest"].toInt()) {
    int count = tables().getArmyTranscendenceCostDataList().size();
    int levels = tables().getArmyTranscendenceLimitLevel() - card.maxLevel;
    // Leaves all counts at 0, so no steps are left. It also keeps levelsEach_ from becoming 0, by
    // which the code below divides.
    if (count < 1 || levels < count) return;
    stepCount_ = count;
    levelsEach_ = levels / count;
    // With a full level of 30, a limit of 50 and 5 steps, each step is worth 4 levels, and a card
    // at level 38 has done 2.
    stepsDone_ = std::clamp((card.level - card.maxLevel) / levelsEach_, 0, count);
}

TranscendenceCost Transcendence::costOf(int steps) const {
    // Both ends count: 3 steps after 2 done ones cost the entries 2 to 4.
    return tables().getArmyTranscendenceCost(stepsDone_, stepsDone_ + steps - 1);
}

// ---- Rank-up and nobles

int GetNeedResourceIDForArmyRankUp(const CArmyData& target) {
    int own = infoOf(target).activeCivil;
    // A card without a civilisation of its own uses the player's.
    return getCrestRankToType(own != 0 ? own : game().civil, enchantInfoOf(target).advenCrestRank);
}

int rankSelectPrice(int grade, int civil, int soldierType) {
    auto [forCivil, forType] = tables().getArmyRankSelectPrice(grade, civil, soldierType);
    return forCivil + forType;
}

int rankUpRetryPrice(int grade, int civil, int soldierType) {
    // The grade is that of the result, while the row belongs to the grade below. Half the choice
    // price is added, rounded down.
    const ArmyEnchantRow* row = tables().armyRows()->enchant(grade - 1);
    return row ? row->againAdvenCost + rankSelectPrice(grade, civil, soldierType) / 2 : -1;
}

std::vector<int> nobleCandidates(const CArmyData* target) {
    if (!target || target->grade == lastNormalGrade) return {501, 502, 503};
    if (target->grade == titleGrade) return {target->armyId};
    if (target->grade != firstNobleGrade || target->armyId < 501 || target->armyId > 503) return {};
    // Each of the three first nobles leads to three ids of its own: 502 gives 507, 508 and 509.
    int first = 504 + 3 * (target->armyId - 501);
    return {first, first + 1, first + 2};
}

// One at the last normal grade, two at the next, three from there on.
int nobleMaterialCount(const CArmyData& target) { return std::clamp(target.grade - lastNormalGrade + 1, 1, 3); }

int noblePrice(const CArmyData& target) { return target.grade == lastNormalGrade ? 500'000 : 700'000; }

// ---- Sale and disassembly

int salePrice(const Armies& cards) {
    int sum = 0;
    for (const CArmyData* card : cards) sum += enchantInfoOf(*card).sellCost;
    return sum;
}

int yieldIdOf(const CArmyData& card) { return infoOf(card).disassemblyItem; }

std::vector<RefPtr<CResourceItem>> yieldOf(const Armies& cards) {
    std::vector<RefPtr<CResourceItem>> yield;
    for (const CArmyData* card : cards) {
        _AMRY_DATA_INFO info = infoOf(*card);
        // A kind that is already in the list only grows: two cards that give 2 and 3 of one item
        // leave a single entry of 5.
        auto same = std::ranges::find(yield, info.disassemblyItem, &CResourceItem::resourceId);
        if (same != yield.end())
            (*same)->resourceCount += info.disassemblyCount;
        else
            yield.emplace_back(make<CResourceItem>())->init(info.disassemblyItem, info.disassemblyCount);
    }
    return yield;
}

}  // namespace Office
