/*
 * Drives quest progress through the quest manager and through game actions, and checks what
 * follows when a goal is reached. Quests are written into a table by the fixture's addQuest, which
 * also gives the player a mission and returns it, so that the tests can read progress and reward
 * step directly. Details added to the table afterwards count once loadQuests has run again. Goals
 * of 50 or 500 are mostly there to keep a quest from completing while its counting is examined.
 */
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/scene/Events.h"
#include "tests/Classes/data/QuestTest.h"
#include "tests/support/CaughtCalls.h"

#include <algorithm>
#include <limits>

using enum PERIOD_TYPE;
using QuestProgressTest = QuestTest;

TEST_F(QuestProgressTest, EveryPermanentQuestIsThereOnce) {
    RefPtr<CMissionData> known = addQuest(2000, QUEST_TYPE::HeroBought, Permanent);
    addQuest(3000, QUEST_TYPE::HeroBought, Daily);
    addQuest(1000, QUEST_TYPE::GoldGained, Permanent);
    quests.set({"Quests", "id_1000", "Index"}, 7);
    // An empty record has no type or period and must not become a mission.
    quests.set({"Quests", "id_004"}, Value::map());
    loadQuests();
    // addQuest gave the player all three missions. Here the list is cut down to the one for 2000,
    // so that setDatas has to create 1000, keep the known object and leave the daily quest out.
    game->missions.clear();
    game->missions.push_back(known);

    // The second pass shows that setDatas can be repeated without doubling a mission. The result
    // is ordered by id, although 2000 was in the list first.
    for (int times = 0; times < 2; ++times) {
        manager().setDatas();
        ASSERT_EQ(game->missions.size(), 2u);
        EXPECT_EQ(game->missions[0]->questId, 1000);
        EXPECT_EQ(game->missions[0]->questType, QUEST_TYPE::GoldGained);
        EXPECT_EQ(game->missions[0]->index, 7);
        EXPECT_EQ(game->missions[1], known);
    }
}

TEST_F(QuestProgressTest, EventsCountForTheirKindOfQuest) {
    CMissionData* attacks = addQuest(1000, QUEST_TYPE::PlayerAttacked, Daily, {50});
    CMissionData* victories = addQuest(2000, QUEST_TYPE::PlayerAttacked, Daily, {50});
    CMissionData* level = addQuest(3000, QUEST_TYPE::PlayerLevel, Permanent, {50});
    quests.set({"Quests", "id_2000", "SubType"}, 1);
    loadQuests();

    // Without a third argument the event belongs to the quest that has no SubType, which gets 3 +
    // 4 = 7. The 2 sent with sub type 1 goes to the other quest alone.
    manager().addProgressValue(QUEST_TYPE::PlayerAttacked, 3);
    manager().addProgressValue(QUEST_TYPE::PlayerAttacked, 2, 1);
    manager().addProgressValue(QUEST_TYPE::PlayerAttacked, 4);
    manager().setProgressValueWithType(QUEST_TYPE::PlayerLevel, 9, QuestDataManager::Progress::Set);
    // Set replaces the value even when the new one is lower, so 9 becomes 8.
    manager().setProgressValueWithType(QUEST_TYPE::PlayerLevel, 8, QuestDataManager::Progress::Set);
    // No quest has this type, so the event has to pass without effect.
    manager().addProgressValue(QUEST_TYPE::WeaponMade, 1);
    EXPECT_EQ(attacks->progress, 7);
    EXPECT_EQ(victories->progress, 2);
    EXPECT_EQ(level->progress, 8);
}

TEST_F(QuestProgressTest, WhatThePlayerSpendsCounts) {
    CMissionData* cash = addQuest(1000, QUEST_TYPE::CashSpent, Daily, {500});
    CMissionData* points = addQuest(2000, QUEST_TYPE::ActionPointsSpent, Daily, {500});
    auto hero = make<CHeroData>();
    hero->actingPoints = 10;
    game->heroList = {hero};
    game->currentHero = hero;
    game->SetCash(100);
    game->UseCash(30);
    game->useCurrentHeroActingCount(4);
    // After the first action 6 of 10 points are left, too few for 7, so the action is refused and
    // the progress stays at 4.
    game->useCurrentHeroActingCount(7);
    EXPECT_EQ(cash->progress, 30);
    EXPECT_EQ(points->progress, 4) << "a refused action costs nothing";
}

TEST_F(QuestProgressTest, AReachedGoalIsAnnouncedOnce) {
    CaughtCalls phone;
    CMissionData* quest = addQuest(1000, QUEST_TYPE::HeroBought, Daily, {3});
    int announced = 0;
    Events::listen("NotificationCenter_UpdateQuestInfo", {game, [&] { ++announced; }});

    manager().addProgressValue(QUEST_TYPE::HeroBought, 2);
    EXPECT_EQ(quest->rewardStep, RewardStep::Running);
    EXPECT_FALSE(manager().isValidRewardWithBaseQuest());
    // The goal is 3: this step takes the progress from 2 to 3 and makes the reward claimable. The
    // next one raises it to 4 but must not announce it again.
    manager().addProgressValue(QUEST_TYPE::HeroBought, 1);
    manager().addProgressValue(QUEST_TYPE::HeroBought, 1);
    EXPECT_EQ(quest->progress, 4);
    EXPECT_EQ(quest->rewardStep, RewardStep::Claimable);
    EXPECT_TRUE(quest->newlyCompleted);
    EXPECT_EQ(announced, 1);
    EXPECT_EQ(std::ranges::count(phone.calls, "sendEvent QUEST DAILY_CLEAR DAILY_1000"), 1);

    EXPECT_TRUE(manager().isValidRewardWithBaseQuest());
    EXPECT_FALSE(manager().isValidRewardWithDevelopmentQuest());
    EXPECT_FALSE(manager().isValidRewardWithLevelUpRewardQuest());
}

TEST_F(QuestProgressTest, LargeAmountsStayWithinTheProgress) {
    constexpr int most = std::numeric_limits<int>::max();
    CMissionData* gold = addQuest(1000, QUEST_TYPE::GoldGained, Weekly, {most});
    // The sum would pass the largest int by 95, so progress stops at that limit instead of
    // wrapping around. An amount of 64 bits has to be handled the same way, and a negative one
    // takes nothing away.
    manager().addProgressValue(QUEST_TYPE::GoldGained, most - 5);
    manager().addProgressValue(QUEST_TYPE::GoldGained, 100);
    EXPECT_EQ(gold->progress, most);
    manager().addProgressValue(QUEST_TYPE::GoldGained, std::numeric_limits<int64_t>::max());
    EXPECT_EQ(gold->progress, most);
    manager().addProgressValue(QUEST_TYPE::GoldGained, -10);
    EXPECT_EQ(gold->progress, most);
}

TEST_F(QuestProgressTest, GoalsAreToldWithTheirNumbers) {
    struct Case {
        QUEST_TYPE type;
        const char* text;
        const char* shown;
        double hoursAhead = 0;
    };
    // GoldGained shows Value, while GivenStageCleared shows the second and third values. Numbers
    // are grouped by thousands, whether the text has %d or %s.
    Value goal = Value::map({{"Value", 5000}, {"SecondValue", 12}, {"ThirdValue", 1400}});
    // The second and third values are the first and last hour on the server's clock, and the text
    // shows them on the player's clock. With the server 9 hours behind, 12 to 14 becomes 21 to 23.
    // With 13 hours it passes midnight: 25 and 27 become 1 and 3. With 5.5 hours it is 17:30 to
    // 19:30, which is narrowed to the whole hours 18 to 19.
    Value hours = Value::map({{"Value", 1}, {"SecondValue", 12}, {"ThirdValue", 14}});
    for (const Case& each : {
             Case{QUEST_TYPE::GoldGained, "Gather %d gold", "Gather 5,000 gold"},
             Case{QUEST_TYPE::GivenStageCleared, "Clear %d-%s", "Clear 12-1,400"},
             Case{QUEST_TYPE::VillageAtHour1, "From %d to %d", "From 21 to 23", -9},
             Case{QUEST_TYPE::VillageAtHour2, "From %d to %d", "From 1 to 3", -13},
             Case{QUEST_TYPE::VillageAtHour2, "From %d to %d", "From 18 to 19", -5.5},
             Case{QUEST_TYPE::GoldGained, "100% done", "100% done"},
             Case{QUEST_TYPE::GoldGained, "%d%d%d%n", "%s%s%s%n"},
             Case{QUEST_TYPE::GoldGained, "%d of %f", "%s of %f"},
         }) {
        // The last three cases hold texts that can't be filled in. To printf, "% d" would be a
        // conversion, yet "100% done" stays as it is. Texts with too many placeholders or with
        // another kind keep them, with %d shown as %s.
        bool isHour = each.type == QUEST_TYPE::VillageAtHour1 || each.type == QUEST_TYPE::VillageAtHour2;
        RefPtr<CMissionData> quest = addQuest(1000, each.type, Daily, {isHour ? hours : goal});
        quests.set({"Quests", "id_1000", "Text", "Description"}, each.text);
        // addQuest has loaded the table before the description was in it, so it is loaded once
        // more.
        loadQuests();
        // The two seconds put the hour bounds slightly off the full hour, for example 20:59:58
        // instead of 21:00. The rounding has to absorb that and still show 21 to 23.
        constexpr int slow = 2;  // no device has the very second
        game->SetStartServerTime(game->AddGameTimeSec(game->GetIsTime(), each.hoursAhead * 3600 + slow));
        EXPECT_EQ(QuestDataManager::goalText(quest), each.shown);
    }
}

TEST_F(QuestProgressTest, BuildingLevelsReplaceEachOtherButAreNeverLoweredByALook) {
    CMissionData* temple = addQuest(1000, QUEST_TYPE::TempleLevel, Permanent, {5});
    CMissionData* storage = addQuest(2000, QUEST_TYPE::GoldStorageLevel, Permanent, {2});
    CMissionData* wall = addQuest(3000, QUEST_TYPE::CastleGateLevel, Permanent, {9});
    manager().setObjectLevel(5001, 4);
    // A reported level replaces the former one, even downwards: 4 becomes 3.
    manager().setObjectLevel(5001, 3);
    EXPECT_EQ(temple->progress, 3);

    load(TableKind::Objects, {{"dwIDs", Value::map({{"id_5004", Value::map({{"MaxUpgradeLv", 20}})}})}});
    game->SetWallLevel(7);
    game->buildings.push_back(make<CObjectManager>(OBJECT_INFO{.objectId = 5001, .objectKey = 1, .level = 2}));
    game->buildings.push_back(make<CObjectManager>(OBJECT_INFO{.objectId = 1003, .objectKey = 2, .level = 3}));
    // This looks at the buildings that stand there. The temple's level 2 is below the recorded 3
    // and changes nothing, the storage's level 3 passes its goal of 2, and the gate's progress
    // comes from the wall level.
    manager().checkEnchantObject();
    EXPECT_EQ(temple->progress, 3);
    EXPECT_EQ(storage->progress, 3);
    EXPECT_EQ(storage->rewardStep, RewardStep::Claimable);
    EXPECT_EQ(wall->progress, 7);
}

TEST_F(QuestProgressTest, NewBuildingsCountByTheirKind) {
    CMissionData* mysteries = addQuest(1000, QUEST_TYPE::MysteryBuilt, Daily, {50});
    CMissionData* trees = addQuest(2000, QUEST_TYPE::DecorationBuilt2, Daily, {50});
    // Eight buildings are reported and both quests end at 2, so ids of other kinds, some of them
    // direct neighbours, must not count.
    for (int id : {2000, 2001, 3000, 3001, 4010, 4011, 4036, 4037}) manager().buildObject(id);
    EXPECT_EQ(mysteries->progress, 2);
    EXPECT_EQ(trees->progress, 2);
}

TEST_F(QuestProgressTest, AClearedStageCountsForItsChapterAndForItself) {
    CMissionData* any = addQuest(1000, QUEST_TYPE::StageCleared, Daily, {50});
    CMissionData* chapter1 = addQuest(2000, QUEST_TYPE::Chapter1StageCleared, Daily, {50});
    CMissionData* chapter8 = addQuest(3000, QUEST_TYPE::Chapter8StageCleared, Daily, {50});
    Value stage = Value::map({{"Value", 50}, {"SecondValue", 8}, {"ThirdValue", 3}});
    CMissionData* given = addQuest(4000, QUEST_TYPE::GivenStageCleared, Daily, {stage});
    // Five clears count for the general quest. Two are in chapter 8, but the given stage is 8-3,
    // so neither 8-4 nor 1-3 counts for it. Chapters 9 and 0 add to the general quest without
    // reaching either chapter quest.
    for (auto [chapter, number] : {std::pair{8, 3}, {8, 4}, {1, 3}, {9, 1}, {0, 1}})
        manager().exploreStageClear(chapter, number);
    EXPECT_EQ(any->progress, 5);
    EXPECT_EQ(chapter1->progress, 1);
    EXPECT_EQ(chapter8->progress, 2);
    EXPECT_EQ(given->progress, 1);
}

TEST_F(QuestProgressTest, PermanentQuestsUnlockAchievements) {
    CaughtCalls phone;
    addQuest(1000, QUEST_TYPE::GoldGained, Permanent, {50});
    addQuest(2000, QUEST_TYPE::ArmyGained, Permanent, {50});
    addQuest(3000, QUEST_TYPE::HeroBought, Daily, {50});
    // Reports an amount and returns the numbers of the achievements it unlocked, each with a space
    // before it. The calls are cleared first, so that an earlier unlock isn't seen again.
    auto unlocked = [&](QUEST_TYPE type, int amount) {
        phone.calls.clear();
        manager().addProgressValue(type, amount);
        std::string all;
        for (const std::string& call : phone.calls)
            if (call.starts_with("unLock")) all += call.substr(call.find(' '));
        return all;
    };
    EXPECT_EQ(unlocked(QUEST_TYPE::GoldGained, 10'000), "");
    // A total of 10,000 unlocks nothing, 10,001 does. The next amount passes two thresholds at
    // once, and both must be reported, but later gains must not repeat them.
    EXPECT_EQ(unlocked(QUEST_TYPE::GoldGained, 1), " 13");
    EXPECT_EQ(unlocked(QUEST_TYPE::GoldGained, 2'000'000), " 14 15");
    EXPECT_EQ(unlocked(QUEST_TYPE::GoldGained, 1), "");
    EXPECT_EQ(unlocked(QUEST_TYPE::ArmyGained, 10), " 7");
    EXPECT_EQ(unlocked(QUEST_TYPE::ArmyGained, 1), "");
}

TEST_F(QuestProgressTest, ChangesInARowAreSentTogether) {
    CMissionData* quest = addQuest(1000, QUEST_TYPE::VillageAtHour1, Daily, {50});
    quest->updateMission();
    Director::step(0.06f);
    quest->updateMission();
    Director::step(0.06f);
    // By now 0.12 seconds have passed since the first change but only 0.06 since the second, and
    // nothing has been sent. Both changes then go out in one request.
    EXPECT_EQ(requests.count(Command::UpdateMission), 0);
    Director::step(0.06f);
    Director::step(1);
    EXPECT_EQ(requests.count(Command::UpdateMission), 1);

    quest->rewardStep = RewardStep::Claimed;
    // A claimed quest is no longer sent, so the count stays at 1.
    quest->updateMission();
    Director::step(1);
    EXPECT_EQ(requests.count(Command::UpdateMission), 1);
}
