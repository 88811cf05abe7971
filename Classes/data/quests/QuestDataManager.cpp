/*
 * Turns what happens in the game into progress of the player's missions. Events arrive as a quest
 * type with an amount, and count finds the matching quests in the tables and then their missions.
 * setProgressValueWithMissionData changes the progress, completes a mission that has met its goal
 * and leaves the upload to updateMission. The missions live in the game state, where the claiming
 * code works on the same objects. Building levels can also be read from the village, which brings
 * a mission up to date without an event.
 */
#include "Classes/data/quests/QuestDataManager.h"

#include "Classes/common/Singleton.h"
#include "Classes/common/popups/CToastManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/common/texts/GameText.h"
#include "Classes/common/texts/PlayersClock.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/RecordKey.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "device/ActivityCalls.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/Events.h"
#include "engine/services/Settings.h"

#include <algorithm>

namespace {

KeyedList<CMissionData>& missions() { return game().missions; }

// ---- Levels of buildings

struct BuildingLevel {
    int objectId;
    QUEST_TYPE type;
    // Empty for buildings that aren't logged.
    const char* logged = "";
};
// Read in both directions: setObjectLevel goes from building to quest type, and valueInVillage
// from quest type to building.
constexpr BuildingLevel buildingLevels[] = {
    {Building::Temple, QUEST_TYPE::TempleLevel, "ENCHANT_TEMPLE"},
    {Building::HeroOffice, QUEST_TYPE::HeroOfficeLevel, "ENCHANT_HERO_MANAGEMENT"},
    {Building::WorkerHouse, QUEST_TYPE::WorkerHouseLevel, "ENCHANT_WORKER_HOUSE"},
    {Building::ArmyOffice, QUEST_TYPE::ArmyOfficeLevel, "ENCHANT_ARMY_MANAGEMENT"},
    {Building::GoldProduction, QUEST_TYPE::GoldProductionLevel},
    {Building::GoldStorage, QUEST_TYPE::GoldStorageLevel},
};

int levelOfBuilding(int objectId) {
    const auto& buildings = game().buildings;
    // The first building with this id counts; without one the level is 0.
    auto found = std::ranges::find(buildings, objectId, &CObjectManager::objectId);
    return found == buildings.end() ? 0 : (*found)->getOBJ_Level();
}

/// What the village has already of what a mission counts.
int valueInVillage(const CMissionData& mission) {
    if (mission.questType == QUEST_TYPE::CastleGateLevel) {
        logLine("ENCHANT_CASTLE_GATE");
        return game().GetWallLevel();
    }
    // Being in a guild counts as 1, otherwise 0.
    if (mission.questType == QUEST_TYPE::GuildJoined) return game().m_hGuildID != 0;
    // Other quests want a new one.
    if (mission.questType == QUEST_TYPE::MysteryBuilt)
        return mission.periodType == PERIOD_TYPE::Lord && !game().eventBuildings.empty() ? 1 : 0;
    auto building = std::ranges::find(buildingLevels, mission.questType, &BuildingLevel::type);
    // A type that has no lasting value in the village gives 0, which leaves the mission's progress
    // untouched in checkObjectQuestProgressValue.
    if (building == std::end(buildingLevels)) return 0;
    if (*building->logged) logLine("%s", building->logged);
    return levelOfBuilding(building->objectId);
}

// ---- What others hear of it

void reportCompletion(const CMissionData& mission) {
    if (mission.periodType == PERIOD_TYPE::Lord)
        game().ga_send_event("QUEST", "LORD_CLEAR", formatted("LORD_%d", mission.questId));
    if (mission.periodType == PERIOD_TYPE::Daily)
        game().ga_send_event("QUEST", "DAILY_CLEAR", formatted("DAILY_%d", mission.questId));
}

void unlockGoldAchievements(int gold) {
    static constexpr int steps[] = {10'000, 100'000, 1'000'000};
    constexpr int firstAchievement = 13;
    constexpr const char* setting = "achieveGoldStep";  // how many of them the player has
    int unlocked = Settings::getInt(setting);
    // One call can unlock several: with none unlocked yet, 150,000 gold passes the first two
    // steps, unlocks achievements 13 and 14 and saves 2.
    for (int step = 0; step < static_cast<int>(std::size(steps)); ++step) {
        // The gold has to exceed a step: exactly 10,000 unlocks nothing, 10,001 unlocks the first.
        // Steps below the saved number aren't unlocked again.
        if (step < unlocked || gold <= steps[step]) continue;
        GP_unLockAchievement_count(firstAchievement + step);
        Settings::save(setting, step + 1);
    }
}

void unlockAchievements(const CMissionData& mission) {
    struct Achievement {
        QUEST_TYPE type;
        int progress;
        int number;
    };
    // Each row holds a quest type, the progress that unlocks and the achievement's number. A type
    // with several stages has a row for each.
    static constexpr Achievement achievements[] = {
        {QUEST_TYPE::PlayerAttacked, 5, 4},        {QUEST_TYPE::PlayerAttacked, 30, 5},
        {QUEST_TYPE::PlayerAttacked, 100, 6},      {QUEST_TYPE::ArmyGained, 10, 7},
        {QUEST_TYPE::ArmyGained, 30, 8},           {QUEST_TYPE::ArmyGained, 100, 9},
        {QUEST_TYPE::Chapter1StageCleared, 1, 10}, {QUEST_TYPE::Chapter2StageCleared, 1, 11},
        {QUEST_TYPE::Chapter3StageCleared, 1, 12},
    };
    for (const Achievement& each : achievements)
        if (each.type == mission.questType && each.progress == mission.progress)
            GP_unLockAchievement_count(each.number);
    if (mission.questType == QUEST_TYPE::GoldGained) unlockGoldAchievements(mission.progress);
}

// Goes from the type to its quest ids and from each id to the missions that have it, so one event
// can move several missions on.
void count(QuestDataManager& quests, QUEST_TYPE type, int64_t amount, QuestDataManager::Progress how, int subKind) {
    CMissionData* lastPermanent = nullptr;
    for (const Value& id : tables().getQuestTypeData(static_cast<int>(type)).items()) {
        int questId = id.toInt();
        // The sub-kind has to match exactly; the amount doesn't count for quests of another
        // sub-kind.
        if (tables().getQuestData(questId)["SubType"].toInt() != subKind) continue;
        for (CMissionData* mission : missions()) {
            if (mission->questId != questId) continue;
            quests.setProgressValueWithMissionData(mission, amount, how);
            if (mission->periodType == PERIOD_TYPE::Permanent) lastPermanent = mission;
        }
    }
    // Tested once for each call, after all missions have counted, and with the progress of the
    // last permanent mission found.
    if (lastPermanent) unlockAchievements(*lastPermanent);
}

}  // namespace

QuestDataManager* QuestDataManager::getInstance() {
    // existing is asked before get creates the object, so the missions are filled in once, right
    // after creation.
    if (!Singleton<QuestDataManager>::existing()) Singleton<QuestDataManager>::get()->setDatas();
    return Singleton<QuestDataManager>::get();
}

void QuestDataManager::destroyInstance() { Singleton<QuestDataManager>::destroy(); }

// May be called again at any time, as onReward does: a quest that already has a mission is skipped
// and keeps its progress.
void QuestDataManager::setDatas() {
    for (const auto& [key, quest] : tables().getQuestData().entries()) {
        if (quest.empty()) {
            logLine("setDatas : Invalid Key!!! : %s", key);
            continue;
        }
        int questId = RecordKey::numberOf(key);
        // Only permanent quests get their missions here; those of other periods have to come into
        // the list another way.
        if (quest["PeriodType"].toInt() != static_cast<int>(PERIOD_TYPE::Permanent) || missions().find(questId))
            continue;
        // A new mission starts as running with a progress of 0, from the defaults of the record.
        auto mission = make<CMissionData>();
        mission->questId = questId;
        mission->questType = static_cast<QUEST_TYPE>(quest["Type"].toInt());
        mission->index = quest["Index"].toInt();
        missions().push_back(mission);
    }
    // Sorted again after adding, so lists taken from the missions come out in order of quest id.
    missions().sort([](const CMissionData& a, const CMissionData& b) { return a.questId < b.questId; });
}

// A total that went from 800 to 500 gives -300, which counts as 0 and so takes no progress away.
void QuestDataManager::addProgressValue(QUEST_TYPE type, int64_t amount, int subKind) {
    // Amounts are often the difference of two totals, and another total may have come in between.
    setProgressValueWithType(type, std::max<int64_t>(amount, 0), Progress::Add, subKind);
}

void QuestDataManager::setProgressValueWithType(QUEST_TYPE type, int64_t value, Progress how, int subKind) {
    count(*this, type, value, how, subKind);
}

// A level replaces the progress instead of adding to it: a temple that reaches level 7 sets 7.
void QuestDataManager::setObjectLevel(int objectId, int level) {
    for (const BuildingLevel& building : buildingLevels)
        if (building.objectId == objectId) setProgressValueWithType(building.type, level, Progress::Set);
}

void QuestDataManager::buildObject(int objectId) {
    struct Range {
        int first, last;
        QUEST_TYPE type;
    };
    static constexpr Range ranges[] = {
        {2001, 3000, QUEST_TYPE::MysteryBuilt},     {4001, 4010, QUEST_TYPE::DecorationBuilt1},
        {4011, 4036, QUEST_TYPE::DecorationBuilt2}, {4061, 4065, QUEST_TYPE::DecorationBuilt3},
        {4075, 4110, QUEST_TYPE::DecorationBuilt4},
    };
    // Both ends belong to a range, and the ranges don't overlap, so an object counts for one type
    // at most: 4010 for DecorationBuilt1, 4011 for DecorationBuilt2, 4037 for none.
    for (const Range& range : ranges)
        if (objectId >= range.first && objectId <= range.last) addProgressValue(range.type, 1);
}

void QuestDataManager::exploreStageClear(int chapter, int stage) {
    static constexpr QUEST_TYPE chapters[] = {
        QUEST_TYPE::Chapter1StageCleared, QUEST_TYPE::Chapter2StageCleared, QUEST_TYPE::Chapter3StageCleared,
        QUEST_TYPE::Chapter4StageCleared, QUEST_TYPE::Chapter5StageCleared, QUEST_TYPE::Chapter6StageCleared,
        QUEST_TYPE::Chapter7StageCleared, QUEST_TYPE::Chapter8StageCleared,
    };
    logLine("Chapter: %d, Stage: %d", chapter, stage);
    addProgressValue(QUEST_TYPE::StageCleared, 1);
    // Chapters count from 1 and the array from 0. A chapter beyond the eighth still counts as a
    // cleared stage, but for no chapter quest.
    if (chapter >= 1 && chapter <= static_cast<int>(std::size(chapters))) addProgressValue(chapters[chapter - 1], 1);

    // These quests name their chapter in SecondValue and their stage in ThirdValue. count compares
    // only the sub-kind, so they are matched here.
    for (const Value& id : tables().getQuestTypeData(static_cast<int>(QUEST_TYPE::GivenStageCleared)).items()) {
        const Value& wanted = tables().getQuestData(id.toInt(), 0);
        if (wanted["SecondValue"].toInt() != chapter || wanted["ThirdValue"].toInt() != stage) continue;
        for (CMissionData* mission : missions())
            if (mission->questId == id.toInt()) setProgressValueWithMissionData(mission, 1, Progress::Add);
    }
}

// ---- Single missions

const Value& QuestDataManager::currentStep(const CMissionData* mission) {
    // If the step has a list of rewards, its first entry supplies goal and reward; otherwise the
    // quest's own entry for that step does.
    const Value& rewards = tables().getQuestDataList(mission->questId, mission->step);
    return rewards.empty() ? tables().getQuestData(mission->questId, mission->step) : rewards[0];
}

void QuestDataManager::setProgressValueWithMissionData(CMissionData* mission, int64_t amount, Progress how) {
    const auto& bought = game().levelUpPackageBought;
    // Quests of a level-up package don't move until that package has been bought.
    if (mission->periodType == PERIOD_TYPE::LevelUpPackage1 && !bought[0]) return;
    if (mission->periodType == PERIOD_TYPE::LevelUpPackage2 && !bought[1]) return;

    int value = saturated(amount);
    // The sum is formed in 64 bits, so two large numbers can't overflow before saturated brings
    // the result back to an int.
    mission->progress = how == Progress::Add ? saturated(static_cast<int64_t>(mission->progress) + value) : value;
    if (isComplete(mission)) questComplete(mission);
    // Called whether or not the goal was met; updateMission itself drops missions that are already
    // claimed.
    mission->updateMission();
}

std::string QuestDataManager::goalText(const CMissionData* mission) {
    using Utility::CStringFormatter::getCommaString;
    const Value& description = tables().getQuestData(mission->questId)["Text"]["Description"];
    // Numbers go in as text with separators, so the placeholders for numbers have to become
    // placeholders for text first.
    std::string text = StringReplace(localizable(description.text()), "%d", "%s");
    int numbers = 0;
    // The search goes on two characters later, behind the placeholder just found.
    for (size_t at = text.find("%s"); at != std::string::npos; at = text.find("%s", at + 2)) ++numbers;

    const Value& goal = currentStep(mission);
    // With one number the text shows the current step's goal, so it changes from step to step.
    if (numbers == 1) return formatted(text, getCommaString(goal["Value"].toInt()));
    if (numbers != 2 || !goal.has("SecondValue") || !goal.has("ThirdValue")) return text;
    int second = goal["SecondValue"].toInt();
    int third = goal["ThirdValue"].toInt();
    // The text has no minutes. Where clocks are half an hour apart, it names the full hours between.
    if (mission->questType == QUEST_TYPE::VillageAtHour1 || mission->questType == QUEST_TYPE::VillageAtHour2)
        return formatted(text, onPlayersClock({second, 59}).hour, onPlayersClock({third}).hour);
    return formatted(text, getCommaString(second), getCommaString(third));
}

bool QuestDataManager::isComplete(int questId) const {
    return std::ranges::any_of(
        missions(), [&](const CMissionData* mission) { return mission->questId == questId && isComplete(mission); });
}

bool QuestDataManager::isComplete(const CMissionData* mission) const {
    // Looks at the progress alone, so a mission whose reward was claimed can still count as
    // complete.
    return mission->progress >= currentStep(mission)["Value"].toInt();
}

void QuestDataManager::questComplete(CMissionData* mission) {
    // Only a running mission can be completed. Progress beyond the goal therefore brings no second
    // toast, report or event.
    if (mission->rewardStep != RewardStep::Running) return;
    reportCompletion(*mission);
    // Set before the events go out, so that whoever reacts to them finds the reward claimable.
    mission->rewardStep = RewardStep::Claimable;
    mission->newlyCompleted = true;
    CCompleteToastManager::getInstance()->showMessage(localizable("CQuestDataManager_004"), goalText(mission));
    Events::send("NotificationCenter_UpdateQuestInfo");
    Events::send("NotificationCenter_UpdateLordQuestNoticeIcon");
}

void QuestDataManager::nextSetQuestData(CMissionData* mission, Callback<void()> then) {
    // Has to come first, because questComplete ignores a mission that isn't running.
    mission->rewardStep = RewardStep::Running;
    if (isComplete(mission)) questComplete(mission);
    // The counted reference keeps the mission alive until this runs, even if it leaves the game
    // state before. The callback follows the call that sends the mission and doesn't wait for a
    // reply.
    Director::runLater(this, [mission = RefPtr(mission), then = std::move(then)] {
        CWebClient::getInstance()->UpdateMission(mission);
        then();
    });
}

int QuestDataManager::checkObjectQuestProgressValue(CMissionData* mission) {
    int value = valueInVillage(*mission);
    // Progress only goes up here: 3 with a village value of 5 becomes 5, but with a value of 2 it
    // stays 3 and nothing is sent.
    if (mission->progress >= value) return mission->progress;
    mission->progress = value;
    // Makes the reward claimable quietly, without the toast, report and events of questComplete.
    if (mission->rewardStep == RewardStep::Running && isComplete(mission)) mission->rewardStep = RewardStep::Claimable;
    // Sent at once, not after the short wait of updateMission.
    CWebClient::getInstance()->UpdateMission(mission);
    return value;
}

void QuestDataManager::checkEnchantObject() {
    // Covers building levels only; guild and event building quests are left to callers that check
    // a single mission.
    for (CMissionData* mission : missions())
        if (isBuildingLevel(mission->questType)) checkObjectQuestProgressValue(mission);
}

// ---- Lists and badges

std::vector<CMissionData*> QuestDataManager::getQuestListWithPeriodType(PERIOD_TYPE period) const {
    std::vector<CMissionData*> found;
    // Quests with several rewards at their first step are left out, and so they don't light a
    // badge through hasReward either.
    for (CMissionData* mission : missions())
        if (mission->periodType == period && !tables().isMultiRewardQuest(mission->questId, 0))
            found.push_back(mission);
    return found;
}

bool QuestDataManager::hasReward(PERIOD_TYPE period) const {
    return std::ranges::count(getQuestListWithPeriodType(period), RewardStep::Claimable, &CMissionData::rewardStep) > 0;
}

bool QuestDataManager::isValidRewardWithBaseQuest() const {
    using enum PERIOD_TYPE;
    // Lord quests and the level-up quests aren't part of this badge.
    return hasReward(Permanent) || hasReward(Daily) || hasReward(Weekly) || hasReward(Monthly);
}
bool QuestDataManager::isValidRewardWithDevelopmentQuest() const {
    // One claimable reward in either package is enough.
    return hasReward(PERIOD_TYPE::LevelUpPackage1) || hasReward(PERIOD_TYPE::LevelUpPackage2);
}
bool QuestDataManager::isValidRewardWithLevelUpRewardQuest() const { return hasReward(PERIOD_TYPE::LevelUpReward); }
