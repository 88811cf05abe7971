/*
 * Sends packed lists of quests, mails and events and checks what they leave in the player's state.
 * The fixture first empties the missions that `ReplyTest` prepared, so the lists hold just what a
 * test's own replies bring in. `replyQuests` delivers the quests and `missions` turns the result
 * into one string of ids and values, which shows order, number and content in a single comparison.
 */
#include "Classes/net/cases/Loaders.h"
#include "engine/data/Documents.h"
#include "engine/scene/Events.h"
#include "tests/Classes/net/replies/ReplyTest.h"

using enum Command;

struct RewardCasesTest : ReplyTest {
    // With the prepared missions gone, `counted` has nothing to find in these tests.
    RewardCasesTest() { game->missions.clear(); }

    void replyQuests(Command command, std::initializer_list<Packed> quests) {
        reply(command, 0, Packed(1).append(packedList(quests)));
    }
    std::string missions(auto field) const {
        std::string text;
        // An empty text leaves the stream at its start, so `words` puts no blank before the first
        // id.
        for (const CMissionData* mission : game->missions) text = words(text, mission->questId, mission->*field);
        return text;
    }
};

TEST_F(RewardCasesTest, AQuestsIdHoldsItsStepUnlessItIsALordQuest) {
    replyQuests(GetQuest, {packedQuest(1000, 1, 0, 0), packedQuest(3016, 1, 0, 0), packedQuest(2'003'017, 1, 0, 0),
                           packedQuest(3'000'002, 1, 0, 0)});
    reply(GetQuestReward, 0, Packed(5));
    // 3017 is quest 3000 at step 17, so this finds the mission that came as 3016 and updates it
    // instead of adding a fifth. 2,003,017 keeps its whole id and step 0, while 3,000,002 is split
    // into 3,000,000 and 2.
    SetMissionData(*game, readJson(R"({"ID": 3017, "ProgressValue": 4, "Status": 1, "periodType": 2})"));
    EXPECT_EQ(missions(&CMissionData::step), "1000 0 3000 17 2003017 0 3000000 2");
    const CMissionData& merged = *game->missions[1];
    EXPECT_EQ(words(merged.progress, merged.rewardStep, merged.periodType), "4 1 2");
}

TEST_F(RewardCasesTest, EarlierChaptersOfTheLordQuestsShowAsFinished) {
    // A running quest of chapter 1,001 adds the end of the chapter before it, 1,000,017, with
    // reward step 3. Quest 1,002,000 adds both 1,000,017 and 1,001,023 but isn't listed itself.
    // From 1,003,000 on nothing is added.
    for (auto [running, expected] : {std::pair{1'000'003, "1000003 0"},
                                     {1'001'003, "1001003 0 1000017 3"},
                                     {1'002'000, "1000017 3 1001023 3"},
                                     {1'003'000, "1003000 0"},
                                     {1'012'000, "1012000 0"}}) {
        game->missions.clear();
        replyQuests(GetLordQuest, {packedQuest(running, 4, 0, 0)});
        EXPECT_EQ(missions(&CMissionData::rewardStep), expected);
    }
    game->missions.clear();
    // Here the list itself names a quest of the earlier chapter, so none is added and two remain.
    replyQuests(GetLordQuest, {packedQuest(1'001'003, 4, 0, 0), packedQuest(1'000'003, 4, 0, 0)});
    EXPECT_EQ(game->missions.size(), 2u);
}

TEST_F(RewardCasesTest, TheLastListOfQuestsSettlesWhatCanBeClaimedEvenWhenRefused) {
    for (int id : {2000, 3000, 4000, 5000}) addQuest(id, QUEST_TYPE::HeroBought, PERIOD_TYPE::Daily, 10);
    // With a goal of 10, a progress of 9 gives reward step 0 and 10 gives 1. A third argument of 1
    // gives 3, whether the progress is 10 or 2.
    replyQuests(GetQuest, {packedQuest(2000, 1, 0, 9), packedQuest(3017, 1, 0, 10), packedQuest(4000, 1, 1, 10),
                           packedQuest(5000, 1, 1, 2)});
    EXPECT_EQ(words(game->missions[0]->questType, game->missions[0]->index), "8 9");
    reply(GetLordQuest, 5);
    EXPECT_EQ(missions(&CMissionData::rewardStep), "2000 0 3000 1 4000 3 5000 3");
}

TEST_F(RewardCasesTest, RewardsForLevelsGetTheirPlacesAndThenTheirClaims) {
    using enum PERIOD_TYPE;
    // The two periods alternate, which shows that places are numbered within each period: 61 and
    // 81 get 0, 62 and 82 get 1.
    for (auto [id, period] :
         {std::pair{61, LevelUpPackage1}, {81, LevelUpReward}, {62, LevelUpPackage1}, {82, LevelUpReward}})
        addQuest(id, QUEST_TYPE::PlayerLevel, period, 5);
    // The second, equal reply must not add the four missions again.
    for (int times = 0; times < 2; ++times) replyQuests(GetLordQuest, {});
    EXPECT_EQ(missions(&CMissionData::index), "61 0 81 0 62 1 82 1");

    game->SetLevel(7);
    game->levelUpPackageBought[0] = true;
    // Level 7 is past the goal of 5, so what isn't claimed shows 1. The 4 marks place 1 of the
    // packages, quest 62, and the 2 marks place 0 of the rewards, quest 81; both show 3.
    reply(GetLevelupPackageInfo, 0, Packed(16).u8(0, 4));
    reply(SelectLevelupRewardAr, 0, Packed(8).u8(0, 2));
    EXPECT_EQ(missions(&CMissionData::rewardStep), "61 1 81 3 62 3 82 1");
}

TEST_F(RewardCasesTest, TheMailListReplacesTheBoxAndAMileageRewardGoesFirst) {
    const Packed expired = packedMail(9).u8(350, 0);
    std::string sizes;
    // Notes the size of the box at each event, so the final string proves both that the four
    // changes were announced and that the box was already up to date then.
    Events::listen("NotificationCenter_UpdatePostNoticeIcon",
                   {game, [&] { sizes = words(sizes, game->postList.size()); }});
    reply(GetMailList, 0, packedList({packedMail(1), expired}));
    // Goes before mail 1, while mail 3 below is put at the end, which gives the order 2, 1, 3.
    reply(UseLotteryMileagePoint, 0, Packed(2).append(packedMail(2)));
    SetPostData(*game, readJson(R"({"MailKey": 3})"));
    EXPECT_EQ(words(game->postList.at(0)->mailKey, game->postList.at(2)->mailKey), "2 3");
    reply(GetMailList, 0, packedList({}));
    EXPECT_EQ(sizes, "1 2 3 0");
}

TEST_F(RewardCasesTest, ARefusedListOfEventsEndsThemAll) {
    reply(GetHotTimeEventList, 0, packedList({Packed(17).date(5, 3).date(11, 5)}));
    EXPECT_TRUE(game->isBurningTime());
    // The clock hasn't moved, so it is the refusal and not the end date that stops the event.
    reply(GetHotTimeEventList, 5);
    EXPECT_FALSE(game->isBurningTime());
}
