/*
 * Puts an account into the state that a tutorial step expects. The table starts holds one row for
 * each point where a player can resume; checkTutorialStep picks the row for tutorialStep, and
 * prepare applies its buildings, cards, progress, item and crests. Both ways of starting a new
 * account go through startTutorial, and initStartTutData then runs checkTutorialStep as well.
 * Steps without a row fall back to the nearest earlier one, so the table must stay sorted and
 * begin with firstStep.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/TutorialProgress.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"

#include <algorithm>
#include <iterator>
#include <span>

// ---- A new account

static constexpr int firstStep = 501;

// Wipes what an earlier game left in memory. Of stageInfo only the cleared stage count is reset
// here; the callers reset the fields they need.
static void startTutorial(CGlobalData& game) {
    game.age = 1;
    game.tutorialInfo->isRunning = true;
    game.tutorialInfo->step = firstStep;
    game.tutorialInfo->stepPhase = 1;
    game.stageInfo->clearedStageCount = 0;

    game.SetLevel(1);
    game.SetExp(0);
    game.SetFood(0);
    game.SetGold(0);
    game.SetCash(0);
    game.resourceItems.clear();
    // Cleared together with heroList, so that it does not go on naming a hero who is no longer in
    // the list.
    game.currentHero = nullptr;
    game.heroList.clear();
    game.attackArmySlots = {};
    game.armyList.clear();
    game.equipItems.clear();
}

void CGlobalData::initStartData() {
    startTutorial(*this);
    stageInfo->enemyUnits.clear();
    stageInfo->objectUnits.clear();
}

void CGlobalData::initStartTutData() {
    startTutorial(*this);
    stageInfo->timeAttack = 0;
    stageInfo->lastClearedChapter = -1;
    SetGold(3000);
    SetCash(1000);
    for (int crestOrEssence : {4, 5, 6, 8, 9, 10, 12, 13, 14}) SetResource(crestOrEssence, 1000);

    auto starter = make<CArmyData>();
    starter->initData(75);
    AddArmyCard(starter);
    attackArmySlots[0] = starter;

    // checkTutorialStep reads tutorialStep, so it is set first. The row for 501 adds no cards and
    // clears none, which leaves the starter card in its slot.
    tutorialStep = firstStep;
    checkTutorialStep();
}

// ---- What the player must have at each step

namespace {

struct TutorialArmy {
    int armyId;
    int grade;
    int place;  // in the attack team, -1 for none
};

constexpr TutorialArmy firstArmy[] = {{77, 0, -1}};
constexpr TutorialArmy firstTeam[] = {{77, 0, 1}};
constexpr TutorialArmy teamAndRecruits[] = {{77, 0, 1}, {10, 0, -1}, {4, 0, -1}, {5, 0, -1}};
constexpr TutorialArmy threeCards[] = {{76, 1, 0}, {77, 0, 1}, {78, 1, 2}};
constexpr TutorialArmy threeCardsAndRecruit[] = {{76, 1, 0}, {77, 0, 1}, {78, 1, 2}, {79, 2, -1}};
constexpr TutorialArmy fourCards[] = {{76, 1, 0}, {77, 0, 1}, {78, 1, 2}, {79, 2, 3}};

// Replace empties armyList before the cards of the row are added. It does not empty
// attackArmySlots, where only the places named in the row are overwritten.
enum class Armies { Add, Replace };

/// What a step starts with. Whoever left the game between two of these goes on at the earlier one.
struct TutorialStart {
    int step;
    int level;  // 0 leaves it, the experience and the stages as they are
    int exp;
    int clearedStages;
    Armies how;
    std::span<const TutorialArmy> armies;
    int upgradedBuildings;
    int64_t starterItem;  // its key; 0 for none
    int heroLevel;        // 0 leaves it
    int crests;
};

constexpr int templeStep = 514;  // heroes are rested from here on
constexpr int lastStep = 523;
constexpr int64_t unwornItem = CEquipItem::placeholderKey;
constexpr int64_t wornItem = 1;

// startOf searches this by halves, so the steps must rise. A row with cleared stages also needs a
// level, because catchUpWithTutorial passes it to setProgress without looking at the level.
constexpr TutorialStart starts[] = {
    {501, 0, 0, 0, Armies::Add, {}, 0, 0, 0, 0},
    {502, 0, 0, 0, Armies::Add, firstArmy, 0, 0, 0, 0},
    {503, 0, 0, 0, Armies::Add, firstTeam, 0, 0, 0, 0},
    {506, 2, 60, 1, Armies::Add, teamAndRecruits, 0, 0, 0, 0},
    {508, 2, 60, 1, Armies::Replace, threeCards, 0, 0, 0, 0},
    {510, 3, 320, 2, Armies::Replace, threeCardsAndRecruit, 0, 0, 0, 0},
    {511, 3, 320, 2, Armies::Replace, fourCards, 1, 0, 0, 0},
    {513, 5, 680, 3, Armies::Replace, fourCards, 1, 0, 0, 0},
    {templeStep, 5, 680, 3, Armies::Replace, fourCards, 2, 0, 0, 0},
    {515, 5, 680, 3, Armies::Replace, fourCards, 2, unwornItem, 0, 0},
    {516, 5, 680, 3, Armies::Replace, fourCards, 2, wornItem, 0, 0},
    {518, 6, 1000, 4, Armies::Replace, fourCards, 2, wornItem, 0, 0},
    {519, 6, 1000, 4, Armies::Replace, fourCards, 2, wornItem, 0, 10},
    {520, 6, 1000, 4, Armies::Replace, fourCards, 2, wornItem, 2, 9},
    {521, 6, 1000, 4, Armies::Replace, fourCards, 3, wornItem, 2, 9},
    {lastStep, 0, 0, 0, Armies::Add, {}, 0, 0, 0, 0},
};

/// In the order in which the tutorial has them upgraded.
constexpr int upgradedBuildings[] = {Building::ArmyOffice, Building::Temple, Building::HeroOffice};

}  // namespace

// The hero's id picks the item, counted from 1: hero 3 reads index 2 and gets 11006. Without a
// hero, or with an id outside 1 to 6, nothing is given.
static void giveStarterItem(CGlobalData& game, int64_t key) {
    static constexpr int itemsOfHeroes[] = {13006, 11006, 11006, 13006, 12006, 12006};
    CHeroData* hero = game.currentHero;
    if (!hero || hero->heroId < 1 || hero->heroId > static_cast<int>(std::size(itemsOfHeroes))) return;

    CEquipItem* item = game.AddEquipItem(itemsOfHeroes[hero->heroId - 1], CGlobalData::Quests::Count, key);
    if (!item) return;
    item->grade = 1;
    item->baseValue = 135;
    // Only the worn item is also entered in the hero's slot; the unworn one just lies among the
    // items.
    if (key == wornItem) hero->equipSlotRecords.push_back({1, key});
}

static const TutorialStart& startOf(int step) {
    // upper_bound finds the first row after the step, and the one before it applies: 504 finds 506
    // and goes back to 503. A step below 501 would have no row before it, so callers must not pass
    // one.
    return *std::prev(std::ranges::upper_bound(starts, step, {}, &TutorialStart::step));
}

static void setProgress(CGlobalData& game, const TutorialStart& start) {
    game.SetLevel(start.level);
    game.SetNextExp(start.level);
    game.SetExp(start.exp);
    game.stageInfo->clearedStageCount = start.clearedStages;
}

// Raises progress and never lowers the stage count. At step 512 the row for 511 applies, so an
// account with 1 cleared stage gets level 3, 320 experience and 2 stages, while one with 2 keeps
// what it has.
void catchUpWithTutorial(CGlobalData& game, int step) {
    if (game.stageInfo->clearedStageCount < startOf(step).clearedStages) setProgress(game, startOf(step));
}

static void prepare(CGlobalData& game, const TutorialStart& start) {
    for (const auto& building : game.buildings) {
        auto upgraded = std::span(upgradedBuildings).first(start.upgradedBuildings);
        if (std::ranges::find(upgraded, building->objectId()) == upgraded.end()) continue;
        if (start.step == templeStep) building->enchantLevel = 2;
        building->setOBJ_Level(2);
    }
    // This must come before the cards of the row are added below, or they would be cleared too.
    if (start.how == Armies::Replace) game.armyList.clear();
    if (start.level > 0) setProgress(game, start);
    if (start.step >= templeStep && start.step < lastStep) game.SetTutorialAction();
    for (const TutorialArmy& army : start.armies) game.SetTutorialArmy(army.armyId, army.grade, army.place);
    if (start.starterItem != 0) giveStarterItem(game, start.starterItem);

    // Without a crest for the civilisation, the Asian one is given.
    int crest = Resource::crestOf(game.civil);
    game.AddResource(crest ? crest : Resource::AsianCrest, start.crests);
    if (start.heroLevel > 0 && game.currentHero) game.currentHero->level = start.heroLevel;
}

void CGlobalData::checkTutorialStep() {
    logText("checkTutorialStep !!!!");
    tutorialInfo->isRunning = false;
    tutorialInfo->stepCount = 0;
    tutorialInfo->stepPhase = 1;

    // An account with no step stored begins at 501.
    int step = tutorialStep == 0 ? firstStep : tutorialStep;
    if (step < firstStep || step > lastStep) return;
    const TutorialStart& start = startOf(step);
    tutorialInfo->isRunning = true;
    // The step of the row is taken, not the stored one: 512 resumes as 511. The stored
    // tutorialStep itself stays unchanged.
    tutorialInfo->step = start.step;
    prepare(*this, start);

    if (start.step == 513) age = 1;
    if (start.step == templeStep && !currentHero) {  // he still has to choose one
        age = 1;
        tutorialInfo->isRunning = false;
        // AgeUp only joins the queue, so it waits until popStatus finds no window in its way.
        PushStatus(VillageStatus::AgeUp);
    }
}

// Choosing the hero counts as part of the lesson although isRunning is off by then; popStatus
// relies on this to drop shop events.
bool CGlobalData::isInLesson() const {
    constexpr int wonderStep = 513;
    const int step = tutorialInfo->step;
    return tutorialInfo->isRunning || ((step == wonderStep || step == templeStep) && !currentHero);
}

void CGlobalData::SetTutorialArmy(int armyId, int grade, int place) {
    auto army = make<CArmyData>();
    army->initData(armyId, grade);
    // Every card made here carries the same placeholder key, so the key cannot tell them apart.
    army->armyKey = CArmyData::placeholderKey;
    AddArmyCard(army);
    // A place of -1, or one beyond the team, leaves the card in the list only.
    if (place >= 0 && place < static_cast<int>(attackArmySlots.size())) attackArmySlots[place] = army;
}

void CGlobalData::SetTutorialAction() {
    // Points are filled up but never cut: 12 points with a maximum of 10 stay 12.
    for (const auto& hero : heroList)
        if (hero->updateMaxActingPoints()) hero->actingPoints = std::max(hero->actingPoints, hero->maxActingPoints);
    updateActing();
}

// ---- Samples for the guide

void CGlobalData::debug_AddBattleLog(int state) {
    auto log = make<CBattleLogData>();
    log->state = state;
    // Half the food is shown as plundered, so 5001 gives 2500. Below 2 the half would be 0, and a
    // fixed amount stands in.
    if (state == 0) log->plunderValue = food_ < 2 ? 20'000 : static_cast<int>(food_ / 2);
    log->attackerName = formatted("name_%02d", Random::below(16) + 1);
    log->emoticonId = Random::below(3) + 1;
    log->battleTime = GetGameTime();
    log->logKey = Random::below(1000);
    // Put at the front, ahead of the logs already there.
    battleLogs.insert(battleLogs.begin(), log);
}
