/*
 * Claims quest rewards and plays the server's part by answering the latest request by hand. A
 * claim sends a request and holds a reference count on the platform object until the reply, which
 * then moves the mission's reward step and runs one of the callbacks. The tests follow this for
 * ordinary quests, level rewards, lord quests and collections, with result 0 as success and 7 as
 * refusal. The fixture's string collects what the callbacks said, so it shows their order as well
 * as their number.
 */
#include "Classes/common/popups/CPlatform.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/net/CWebClient.h"
#include "engine/scene/Events.h"
#include "tests/Classes/data/QuestTest.h"

using enum PERIOD_TYPE;

class QuestRewardsTest : public QuestTest {
protected:
    // The platform object is shared by all tests, so a count left over from an earlier one would
    // spoil the checks for 0 and 1.
    QuestRewardsTest() { CPlatform::getInstance()->removeAllreferenceCount(); }

    /// Writes down which callback ran.
    Callback<void()> say(const char* what) {
        return unowned([this, what] { said += what; });
    }
    /// With a record that names no next quest.
    void answer(int result) { requests.answerRecord(requests.last().command, result, std::string(5, '\0')); }

    std::string said;
};

TEST_F(QuestRewardsTest, TheNextGoalBeginsWithWhatIsLeft) {
    CMissionData* quest = addQuest(1000, QUEST_TYPE::HeroBought, Permanent, {10, 12, 30});
    quest->progress = 25;
    quest->rewardStep = RewardStep::Claimable;
    manager().onReward(1000, say("next"), say("done"));
    EXPECT_EQ(requests.count(Command::GetQuestReward), 1);
    // The first goal of 10 is taken off when the claim is sent, before any reply: 25 - 10 = 15.
    EXPECT_EQ(quest->progress, 15);
    EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 1);

    // The step has to be set before the answer, because the reply compares the 15 that are left
    // with the goal of the new step, which is 12.
    quest->step = 1;  // the reply has brought this
    answer(0);
    EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 0);
    EXPECT_EQ(quest->rewardStep, RewardStep::Claimable) << "15 are enough for the second goal too";
    EXPECT_TRUE(game->getNewPost());
    EXPECT_EQ(said, "");
    // The callback for a next goal waits for the following frame, while the one for a finished
    // quest runs within the reply, as the end of this test shows.
    Director::step(0);
    EXPECT_EQ(said, "next");

    // Step 2 is the last of the three, so no goal follows and the quest ends as claimed.
    quest->step = 2;
    manager().onReward(1000, say("next"), say(" done"));
    answer(0);
    EXPECT_EQ(quest->rewardStep, RewardStep::Claimed);
    EXPECT_EQ(said, "next done");
}

TEST_F(QuestRewardsTest, ARefusedClaimIsNotOfferedAgain) {
    std::string badges;
    Events::listen("NotificationCenter_UpdateQuestInfo",
                   unowned([&] { badges += manager().isValidRewardWithBaseQuest() ? "shown " : "hidden "; }));
    CMissionData* steps = addQuest(1000, QUEST_TYPE::HeroBought, Permanent, {1, 2});
    CMissionData* single = addQuest(2000, QUEST_TYPE::HeroBought, Daily, {1});
    // A refusal ends the permanent quest as Claimed and the daily one as Finished. Both run the
    // second callback, so that the waiting screen can go on, but no new post is flagged.
    for (auto [quest, end] : {std::pair{steps, RewardStep::Claimed}, {single, RewardStep::Finished}}) {
        quest->rewardStep = RewardStep::Claimable;
        manager().onReward(quest->questId, say("next"), say("done "));
        answer(7);
        EXPECT_EQ(quest->rewardStep, end);
    }
    EXPECT_EQ(said, "done done ");
    EXPECT_EQ(badges, "hidden hidden ");
    EXPECT_FALSE(game->getNewPost());
    EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 0);

    manager().onReward(3000, say("next"), say("done"));
    EXPECT_EQ(requests.count(Command::GetQuestReward), 2) << "the player has no such quest";
}

TEST_F(QuestRewardsTest, AllStepsOfTheDaysVictoriesCountFromTheFirst) {
    // Both steps are lists of rewards with a goal in the entries, not a single record with one
    // goal.
    Value rewards = Value::list({Value::map({{"Value", 1}, {"Reward", 2}}), Value::map({{"Value", 1}, {"Reward", 3}})});
    CMissionData* quest = addQuest(1000, QUEST_TYPE::PlayerAttacked, Daily, {rewards, rewards});
    quests.set({"Quests", "id_1000", "SubType"}, 1);
    loadQuests();
    manager().addProgressValue(QUEST_TYPE::PlayerAttacked, 4, 1);
    EXPECT_EQ(quest->rewardStep, RewardStep::Claimable);
    EXPECT_TRUE(manager().getQuestListWithPeriodType(Daily).empty());
    EXPECT_FALSE(manager().isValidRewardWithBaseQuest()) << "it is claimed where attacks begin";
    manager().onReward(1000, {}, {});
    // Unlike the quest with goals of 10, 12 and 30, nothing is taken off here: all steps are
    // measured against the same total, so the 4 must remain.
    EXPECT_EQ(quest->progress, 4);
}

TEST_F(QuestRewardsTest, TheReplyMayComeWhenTheGameHasBegunAnew) {
    addQuest(1000, QUEST_TYPE::HeroBought, Daily);
    manager().onReward(1000, say("next"), say("done"));
    // The mission is gone when the reply arrives. The reply must cope with that and still run the
    // closing callback.
    game->missions.clear();
    Director::step(0);
    answer(0);
    EXPECT_EQ(said, "done");

    addQuest(1000, QUEST_TYPE::HeroBought, Daily);
    manager().onReward(1000, say("next"), say("done"));
    // Starting the global data anew also drops the waiting callbacks, so the late reply adds
    // nothing to the text. The reference count must come back to 0 all the same.
    game->initGlobalData();
    Director::step(0);
    answer(0);
    EXPECT_EQ(said, "done") << "nobody waits for it any more";
    EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 0);
}

TEST_F(QuestRewardsTest, LevelRewardsFollowTheLevelAndTheClaims) {
    CMissionData* first = addQuest(6000, QUEST_TYPE::PlayerLevel, LevelUpPackage1, {30});
    CMissionData* second = addQuest(7000, QUEST_TYPE::PlayerLevel, LevelUpPackage2, {30});
    CMissionData* reward = addQuest(8000, QUEST_TYPE::PlayerLevel, LevelUpReward, {30});
    // The index leads to the claim bit: index 4 is recorded as bit 5.
    for (CMissionData* mission : {first, second, reward}) mission->index = 4;
    game->levelUpPackageBought[0] = true;
    // The level has to be set first, since both conversions derive the missions' progress from it
    // and their reward step from the claims.
    auto report = [&](int level) {
        game->SetLevel(level);
        game->convertLevelUpPackageInfoToMissionData();
        game->convertLevelUpRewardInfoToMissionData();
    };
    report(29);
    EXPECT_EQ(first->progress, 29);
    EXPECT_EQ(first->rewardStep, RewardStep::Running);
    int announced = 0;
    Events::listen("NotificationCenter_UpdateQuestInfo", unowned([&] { ++announced; }));
    report(30);
    EXPECT_GT(announced, 0);
    // The same level reported again must leave the claimable state as it is.
    manager().setProgressValueWithType(QUEST_TYPE::PlayerLevel, 30, QuestDataManager::Progress::Set);
    EXPECT_EQ(first->rewardStep, RewardStep::Claimable);
    EXPECT_EQ(reward->rewardStep, RewardStep::Claimable);
    EXPECT_EQ(second->progress, 0) << "the player hasn't bought it";
    EXPECT_TRUE(manager().isValidRewardWithDevelopmentQuest());
    EXPECT_TRUE(manager().isValidRewardWithLevelUpRewardQuest());

    manager().onDevelopmentQuestReward(6000, say("package "));
    answer(0);
    manager().onLevelUpReward(8000, say("reward"));
    answer(0);
    EXPECT_EQ(said, "package reward");
    EXPECT_EQ(requests.count(Command::GetLevelupPackageReward), 1);
    EXPECT_EQ(requests.count(Command::LevelupReward), 1);
    EXPECT_TRUE(game->levelUpPackageClaims[0].has(5));
    EXPECT_FALSE(game->levelUpPackageClaims[1].has(5));
    EXPECT_TRUE(game->levelUpRewardClaims.has(5));
    // The missions turn to Finished because the conversions find bit 5 set, although the level
    // itself has risen further.
    report(31);
    EXPECT_EQ(first->rewardStep, RewardStep::Finished);
    EXPECT_EQ(reward->rewardStep, RewardStep::Finished);
}

TEST_F(QuestRewardsTest, LordQuestsLeadFromChapterToChapter) {
    // Puts chapter and index into one number, so chapter 1, index 2 reads as 102.
    auto place = [&] {
        auto [chapter, index] = manager().getLordQuestHighChapterAndIndex();
        return chapter * 100 + index;
    };
    EXPECT_EQ(place(), 101);
    CMissionData* last = addQuest(1'000'001, QUEST_TYPE::HeroBought, Lord);
    // Chapter 1 has two quests and chapter 2 has one. The player holds the second of chapter 1,
    // which moves the place from 101 to 102.
    quests.set(
        "LordQuests",
        Value::map({{"id_001", Value::map({{"Quests", Value::map({{"id_001", 1'000'000}, {"id_002", 1'000'001}})}})},
                    {"id_002", Value::map({{"Quests", Value::map({{"id_001", 1'001'000}})}})}}));
    loadQuests();
    EXPECT_EQ(place(), 102);
    EXPECT_EQ(manager().createNextLordQuest({2, 1}), nullptr) << "the server hasn't sent it";

    auto claim = [&](int index, int result) {
        manager().onLordQuestReward({1, index}, unowned([this](bool isLast) { said += isLast ? "last " : "more "; }));
        answer(result);
    };
    // A refused lord quest keeps its reward step and runs no callback, unlike the ordinary quests
    // above.
    claim(2, 7);
    EXPECT_EQ(said, "");
    EXPECT_EQ(last->rewardStep, RewardStep::Running);
    // The player has no mission for index 1, yet the claim goes through and reports that the
    // chapter has more.
    claim(1, 0);
    RewardStep heard{};
    // Listening starts after the first claim, so the value heard comes from the claim of the
    // chapter's last quest.
    Events::listen("NotificationCenter_UpdateLordQuestNoticeIcon", {game, [&] { heard = last->rewardStep; }});
    claim(2, 0);
    EXPECT_EQ(said, "more last ");
    EXPECT_EQ(heard, RewardStep::Claimed) << "the icon sees that nothing is left to claim";

    CMissionData* next = addQuest(1'001'000, QUEST_TYPE::GoldStorageLevel, Lord);
    next->progress = 3;
    next->newlyCompleted = true;
    EXPECT_EQ(place(), 201);
    // Beginning the quest returns the player's existing mission and clears its progress and
    // completion mark, so what was counted before doesn't carry over.
    EXPECT_EQ(manager().createNextLordQuest({2, 1}), next);
    EXPECT_EQ(next->progress, 0);
    EXPECT_FALSE(next->newlyCompleted);
}

TEST_F(QuestRewardsTest, ACollectionsRewardIsClaimedOnce) {
    // The callback runs on refusal alone, and the bit is set on success alone. The bit here is the
    // quest id itself, without the shift by one that level rewards have.
    manager().onRewardCollect({.questId = 9}, say("refused"));
    answer(7);
    EXPECT_EQ(said, "refused");
    EXPECT_FALSE(game->collectionRewardBits.has(9));
    manager().onRewardCollect({.questId = 9}, say("refused"));
    answer(0);
    EXPECT_EQ(said, "refused");
    EXPECT_TRUE(game->collectionRewardBits.has(9));
    EXPECT_TRUE(game->getNewPost());
}
