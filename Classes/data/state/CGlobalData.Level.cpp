/*
 * Turns gained experience into levels and tells the rest of the game about each new one.
 * AddExpPoint adds the points and, if they suffice, starts SetLevelUp, which climbs one level per
 * round, sets the next threshold and informs the device, the quests, the tutorial and the village.
 * hasEnoughExp decides both whether to start and whether to go on. GetActiveData stands apart: it
 * reads from the wonder table what a level unlocks.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "device/ActivityCalls.h"
#include "engine/services/Settings.h"

#include <algorithm>
#include <limits>

// ---- Experience

float CGlobalData::getExpPercent() const {
    // The table holds running totals, so what the earlier levels took is subtracted: at level 3
    // that is the entry of level 2. Level 1 has no entry before it and starts from 0.
    int before = level_ == 1 ? 0 : tables().getNextExpValue(level_ - 1);
    return static_cast<float>(_percent(levelExp_, exp_ - before));
}

// Has to follow a change of level_, because getExpPercent measures the progress against levelExp_.
void CGlobalData::SetNextExp(int level) {
    nextExp_ = tables().getNextExpValue(level);
    levelExp_ = tables().getNextIntervalExpValue(level);
}

static constexpr int highestLevel = 60;

/// The experience table answers its last entry for all levels above it. So nobody rises from a level whose end it
/// doesn't know.
static bool hasEnoughExp(const CGlobalData& game) {
    // A table that ends at level 40 gives 41 here: level 40 can still be completed, level 41
    // can't. A longer table is cut off at 60.
    int last = std::min(highestLevel, tables().getMaxExpLevel() + 1);
    return game.GetLevel() < last && game.GetExp() >= game.GetNextExp();
}

void CGlobalData::AddExpPoint(int amount) {
    if (level_ >= highestLevel) return;
    // The old total is lowered before the addition, so the sum stops at the largest int instead of
    // overflowing.
    if (amount > 0) exp_ = std::min(exp_, std::numeric_limits<int>::max() - amount) + amount;
    if (hasEnoughExp(*this)) SetLevelUp(level_ + 1);
}

// ---- Levelling up

static void reportLevel(int level) {
    dasquin_SetLevelUp(level);
    constexpr int levelAfterTutorial = 5;
    if (level == levelAfterTutorial) {
        std::string account = std::to_string(CWebClient::getInstance()->accountId);
        dasquin_AddTutorialCompletion(account, SnsLoginLayer::getServerCode());
    }
    // Levels 10, 20 and 30 become the achievements 1, 2 and 3.
    if (level == 10 || level == 20 || level == 30) GP_unLockAchievement_count(level / 10);
    QuestDataManager::getInstance()->setProgressValueWithType(QUEST_TYPE::PlayerLevel, level,
                                                              QuestDataManager::Progress::Set);
}

/// A guide that is running ends first.
static void explainLevel(int level, kelMorUILayer* buttons) {
    static constexpr std::pair<int, ETutorial> guides[] = {
        {8, ETutorial::Level8},   {9, ETutorial::Level9},   {10, ETutorial::Level10},
        {15, ETutorial::Level15}, {20, ETutorial::Level20},
    };
    if (level == CGlobalData::firstBattleLevel && buttons) buttons->openAttackBtn();
    for (const auto& [unlocking, guide] : guides)
        if (unlocking == level) CTutorialManager::getInstance()->addTutorial(guide);
}

static void remember(std::string_view setting) {
    if (Settings::getBool(setting)) return;
    Settings::save(setting, true);
}

static void celebrateLevel(CGlobalData& game) {
    if (game.popViewLayer) game.popViewLayer->riseFrom(game.GetLevel() - 1);
    game.PushStatus(VillageStatus::LevelUp);
    if (game.GetLevel() == 7) remember("RVX_FIRST_PAGE5");
    game.SetTutorialAction();
}

void CGlobalData::SetLevelUp(int level) {
    for (;; ++level) {
        SetLevel(level);
        SetNextExp(level);
        reportLevel(level);
        explainLevel(level, uiLayer);
        if (!isQuiet) celebrateLevel(*this);
        // SetLevel and SetNextExp must have run by now, or the test would use the old threshold.
        // With enough points for two levels, a player at level 3 passes through 4 and then 5, so
        // no level's report or guide is skipped.
        if (!hasEnoughExp(*this)) break;
    }
    const auto& armies = tables().getArmyAllData().entries();
    auto isNew = [this](const Value::Entry& army) { return army.value["ActiveLevel"].toInt() == level_; };
    if (std::ranges::any_of(armies, isNew)) remember("RVX_SHOP_NEWITEM");
}

// ---- What a level allows

RefPtr<CActiveObject> CGlobalData::GetActiveData(int level) const {
    // An empty table still yields an object with its default values, never null.
    auto active = make<CActiveObject>();
    const Value& wonder = tables().getWonderData();
    if (wonder.empty()) return active;

    // The table's lists count from 0, so level 5 reads entry 4. The list of new objects has one
    // more entry at its front and is read at index + 1.
    int index = std::max(level - 1, 0);
    active->wonderLevel = wonder["ActiveWonder"][index].toInt();
    active->goldBuildingLevel = wonder["ActiveGoldbuildingLv"][index].toInt();
    active->foodBuildingLevel = wonder["ActiveFoodbuildingLv"][index].toInt();
    active->goldStoreLevel = wonder["ActiveGoldStoreHouseLv"][index].toInt();
    active->foodStoreLevel = wonder["ActiveFoodStoreHouseLv"][index].toInt();
    active->heroLevel = wonder["ActiveHeroLv"][index].toInt();
    active->soldierLevel = wonder["ActiveSoldierLv"][index].toInt();
    active->wallLevel = wonder["ActiveWall"][index].toInt();
    for (const Value& step : wonder["ActiveEvolution"].items()) active->evolution |= step.toInt() == index;
    for (const Value& opening : wonder["ActiveUnitSlot"].items()) active->unitSlots.push_back(opening.toInt());

    // These lists begin with what a player has from the start.
    for (const Value& object : wonder["ActiveNewObject"][Civil::keyOf(civil)][index + 1].items())
        active->newObjects.push_back(object.toInt());
    return active;
}
