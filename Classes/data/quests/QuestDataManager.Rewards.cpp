/*
 * Claims quest rewards from the server and shows what was won. A claim looks up its mission,
 * prepares an answer and sends the request through CWebClient::ask; in the answer, 0 means
 * success. The last step of a quest closes the mission, while an earlier step reopens it for the
 * next goal through nextSetQuestData. Lord quests and the army collection have answers of their
 * own, which report errors by the server's code.
 */
#include "Classes/data/quests/QuestDataManager.h"

#include "Classes/Components/Popup/lord/LordQuestRewardPopupLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/scene/Events.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>

namespace {

// Steps count from 0: of three steps, step 2 is the last, as 2 + 1 reaches 3.
bool isLastStep(const CMissionData& mission) { return mission.step + 1 >= tables().getQuestLevelSize(mission.questId); }

// Marks count from 1, so index 0 sets mark 1, the same number that the level-up requests send.
// Missions of other periods leave no mark.
void rememberClaim(const CMissionData& mission) {
    if (mission.periodType == PERIOD_TYPE::LevelUpPackage1) game().levelUpPackageClaims[0].mark(mission.index + 1);
    if (mission.periodType == PERIOD_TYPE::LevelUpPackage2) game().levelUpPackageClaims[1].mark(mission.index + 1);
    if (mission.periodType == PERIOD_TYPE::LevelUpReward) game().levelUpRewardClaims.mark(mission.index + 1);
}

/// The next goal begins with what the player has beyond this one.
void carryProgressOver(CMissionData& mission) {
    // A building's level isn't used up by a goal, so it is compared with the village again instead
    // of being reduced.
    if (isBuildingLevel(mission.questType)) {
        QuestDataManager::getInstance()->checkObjectQuestProgressValue(&mission);
        return;
    }
    // The steps of a day's victories all count from the first.
    if (mission.questType == QUEST_TYPE::PlayerAttacked && tables().getQuestData(mission.questId).has("SubType") &&
        tables().isMultiRewardQuest(mission.questId, mission.step))
        return;
    // The step hasn't moved on yet, so this is the goal being claimed: 12 against a goal of 10
    // leaves 2.
    int goal = QuestDataManager::currentStep(&mission)["Value"].toInt();
    mission.progress = std::max(mission.progress - goal, 0);
}

// Until the reply comes, a claim holds the mission, which may have left the game state, and a copy of it: the reward to
// show is the one that was claimed, even if the server has moved the mission on.

void refuse(CMissionData& mission, RewardStep end, const Callback<void()>& done) {
    mission.rewardStep = end;  // so that it isn't offered again
    Events::send("NotificationCenter_UpdateQuestInfo");
    // Also runs on a refusal, so the caller hears of the end either way.
    done();
    notice("KGuildLayerDefine_012");
}

// Expects the copy made before the request, because the notice finds the reward by the mission's
// step.
void receive(CMissionData& claimed) {
    QuestDataManager::getInstance()->showGetRewardNoticeAlert(&claimed);
    game().setNewPost(true);
}

// Returns the asking object with the answer attached, and the caller chooses the request on it.
// Mission, level-up and package rewards can so share one ending.
Asking claimLastStep(RefPtr<CMissionData> mission, Callback<void()> done) {
    auto answered = [mission, claimed = make<CMissionData>(*mission), done = std::move(done)](int result) {
        if (result != 0) return refuse(*mission, RewardStep::Finished, done);
        receive(*claimed);
        // Marked only after success, so a refused claim leaves no mark.
        rememberClaim(*mission);
        mission->rewardStep = RewardStep::Claimed;
        Events::send("NotificationCenter_UpdateQuestInfo");
        done();
    };
    return CWebClient::ask(QuestDataManager::getInstance(), answered);
}

Asking claimStep(RefPtr<CMissionData> mission, Callback<void()> next, Callback<void()> refused) {
    // Has to be copied before the progress is carried over, because a refusal restores the
    // progress from it.
    auto claimed = make<CMissionData>(*mission);
    // Done before the reply, so progress that is counted while waiting adds to what is left for
    // the next goal.
    carryProgressOver(*mission);
    auto answered = [mission, claimed, next = std::move(next), refused = std::move(refused)](int result) {
        if (result != 0) {
            mission->progress = claimed->progress;
            return refuse(*mission, RewardStep::Claimed, refused);
        }
        receive(*claimed);
        // Opens the mission again and tests the carried progress at once, so a large surplus can
        // make the next reward claimable right away.
        QuestDataManager::getInstance()->nextSetQuestData(mission, next);
        Events::send("NotificationCenter_UpdateQuestInfo");
    };
    return CWebClient::ask(QuestDataManager::getInstance(), answered);
}

}  // namespace

/// The pop-up, with the reward's kind, sub-kind, item, rank and count.
static void presentReward(std::string_view titleKey, int reward, int subType, int itemId, int itemRank, int count) {
    auto popup = LordQuestRewardPopupLayer::createWithRewardInfo(localizable(titleKey), reward, subType, itemId,
                                                                 itemRank, count);
    // If no pop-up could be made, the claim stands and nothing is shown.
    if (!popup) return;
    popup->setName("rewardPop");
    popup->show(BackCode::Reward);
}

void QuestDataManager::showGetRewardNoticeAlert(CMissionData* mission) {
    // A step with several rewards has no single one to present, so a general notice takes its
    // place.
    if (tables().isMultiRewardQuest(mission->questId, mission->step)) return notice("CGuildBottomLayer_001");
    const Value& step = currentStep(mission);
    presentReward("QuestPopupLayer_000", step["Reward"].toInt(), step["RewardSubType"].toInt(),
                  step["RewardItemID"].toInt(), step["RewardItemRank"].toInt(), step["RewardCount"].toInt());
}

// The collection has no mission behind it, so the reward's values come straight from the record.
void QuestDataManager::showGetCollectionRewardNoticeAlert(const _stRewardInfo& reward) {
    presentReward("kelMorOfficeLayer_138", reward.reward, reward.rewardSubType, reward.rewardItemId,
                  reward.rewardItemRank, reward.rewardCount);
}

void QuestDataManager::onReward(int questId, Callback<void()> next, Callback<void()> done) {
    // Adds permanent missions that the game state lacks, so that the search below can find them.
    setDatas();
    CMissionData* mission = game().missions.find(questId);
    if (!mission) return;
    // The server knows a step by quest id plus step: quest 100 at step 2 is claimed as 102.
    int step = questId + mission->step;
    if (isLastStep(*mission)) {
        claimLastStep(mission, std::move(done))->GetMissionReward(step);
        return;
    }
    // Here the second callback runs only on a refusal, and the first one runs after a success.
    claimStep(mission, std::move(next), std::move(done))->GetMissionReward(step);
}

void QuestDataManager::onLevelUpReward(int questId, Callback<void()> done) {
    CMissionData* mission = game().missions.find(questId);
    // If the mission is gone or has steps left, nothing is sent and the callback doesn't run.
    if (mission && isLastStep(*mission))
        claimLastStep(mission, std::move(done))->requestLevelUpReward(mission->index + 1);
}

void QuestDataManager::onDevelopmentQuestReward(int questId, Callback<void()> done) {
    CMissionData* mission = game().missions.find(questId);
    if (!mission || !isLastStep(*mission)) return;
    // Any period other than the first package is claimed as the second, so callers must pass a
    // package quest.
    auto package =
        mission->periodType == PERIOD_TYPE::LevelUpPackage1 ? ELevelupPackageType::First : ELevelupPackageType::Second;
    claimLastStep(mission, std::move(done))->requestLevelUpPackageReward(package, mission->index + 1);
}

// Works by quest id rather than by mission, so the request goes out even if no mission has that
// id.
void QuestDataManager::onLordQuestReward(LordQuest quest, Callback<void(bool lastOfChapter)> done) {
    int questId = tables().getLordQuestID(quest.chapter, quest.index);
    // The index counts from 1: in a chapter of five quests, index 5 is the last.
    bool isLast = quest.index == tables().getLordQuestSizeWithChapter(quest.chapter);
    auto answered = [questId, isLast, done = std::move(done)](int result) {
        // An error shows its message and leaves the mission as it was; the callback isn't called.
        if (result != 0) return GuildLayer::showServerErrorCodeMessage(result);
        game().setNewPost(true);
        // Searched when the reply arrives, so a mission that has left the list meanwhile does no
        // harm.
        for (CMissionData* mission : game().missions)
            if (mission->questId == questId) mission->rewardStep = RewardStep::Claimed;
        Events::send("NotificationCenter_UpdateLordQuestNoticeIcon");
        done(isLast);
    };
    CWebClient::ask(this, answered)->GetMissionReward(questId);
}

void QuestDataManager::onRewardCollect(const _stRewardInfo& reward, Callback<void()> refused) {
    auto answered = [this, reward, refused = std::move(refused)](int result) {
        if (result == 0) {
            // Remembers the claim under the reward's quest id, after success only.
            game().collectionRewardBits.mark(reward.questId);
            game().setNewPost(true);
            showGetCollectionRewardNoticeAlert(reward);
        } else {
            GuildLayer::showServerErrorCodeMessage(result);
            refused();
        }
        // Redrawn after success and error alike, but only while the office is open.
        if (game().officeLayer) Office::redrawArmyCollection();
    };
    CWebClient::ask(this, answered)->GetArmyCollectionReward(reward.questId);
}
