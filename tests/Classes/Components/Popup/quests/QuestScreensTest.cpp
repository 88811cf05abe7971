/*
 * Plays the quest list, the lord's quest book and the attendance calendars in a running game
 * against a local server. A test launches an account, changes the server's copy where needed and
 * lets a script walk to the village; what the client reads at its login has to be changed before
 * that script. Further scripts then press buttons and check texts, views and request counts, while
 * direct calls set the client's state or open a shortcut or calendar.
 */
#include "Classes/Components/Popup/attendance/CAttendanceRewardNode.h"
#include "Classes/Components/Popup/attendance/CAttendanceRewardPopupLayer.h"
#include "Classes/Components/Popup/lord/LordQuestPopupLayer.h"
#include "Classes/Components/Popup/quests/CQuestTableView.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/data/Format.h"
#include "localserver/world/World.h"
#include "tests/support/game/PlayedTest.h"

namespace {

class QuestScreensTest : public PlayedTest {
protected:
    // Tests that start here reach the village with yesterday's state and see the new day after 70
    // to 75 seconds more. A later value could let the day turn on the way in.
    static constexpr int64_t justBeforeTheDay = 1'714'784'370;

    void enter(const std::function<void(Server::World&)>& change = {}, const char* account = "Veteran") {
        launch({.account = account});
        if (change) session->servers().game.changeAccount(change);
        ASSERT_TRUE(play("include ToTheVillage.play"));
    }
    // The popup must be in the scene before it can be looked up, so the button opens it first. The
    // shortcut is then called directly, whatever quest the book shows. The 1 and 5 go along with
    // any type; for type 8 they return as the *1-5* on its screen.
    void followShortcut(int type) {
        ASSERT_TRUE(play("press LordQuestButton\nwait 0.4"));
        game()
            .gameScene->child<LordQuestPopupLayer>("SPopupLayer")
            ->shortcut(LordQuestPopupLayer::ShortcutType{type}, 1, 5);
    }
};

TEST_F(QuestScreensTest, RewardsComeFirstAndWhatIsDoneLast) {
    enter();
    game().missions.find(1000)->rewardStep = RewardStep::Finished;
    game().missions.find(2000)->rewardStep = RewardStep::Claimed;
    game().missions.find(6000)->progress = 2;  // its goal, and not yet marked
    std::vector<int> order;
    // Quest 6 has a reward to claim, 3, 4, 5 and 7 are still open, 2 is claimed and 1 finished,
    // hence 6, 3, 4, 5, 7, 2, 1, with equal states in the order of their ids. Nobody sets the step
    // of 6000: the list itself turns its reached goal into Claimable.
    auto list = CQuestTableView::createWithPeriodType(PERIOD_TYPE::Daily);
    for (const CMissionData* mission : list->missions())
        if (mission->questId < 8000) order.push_back(mission->questId / 1000);
    EXPECT_EQ(order, (std::vector{6, 3, 4, 5, 7, 2, 1}));
    EXPECT_EQ(game().missions.find(6000)->rewardStep, RewardStep::Claimable);
}

TEST_F(QuestScreensTest, AnOpenListBeginsAnewWithTheDay) {
    launch({.account = "Veteran", .time = justBeforeTheDay});
    EXPECT_TRUE(play("include ToTheVillage.play\npress QuestButton\nexpect 12/30\npatience 70\nexpect 0/30\nagree"));
}

TEST_F(QuestScreensTest, ANewDayForgetsTheBadgeStepsAndGiftsOfYesterday) {
    constexpr int victories = 90'000;
    launch({.account = "Beginner", .time = justBeforeTheDay});
    session->servers().game.changeAccount([](Server::World& world) {
        world.account.quest(1000).progress = 30;
        world.account.quest(victories).step = 2;
    });
    ASSERT_TRUE(play("include ToTheVillage.play"));
    const Node* badge = game().uiLayer->findBelow("QuestButton")->findBelow("Badge");
    EXPECT_TRUE(badge->isVisible());
    EXPECT_EQ(game().missions.find(victories)->step, 2);
    ASSERT_TRUE(play("wait 75"));
    EXPECT_FALSE(badge->isVisible());
    EXPECT_EQ(game().missions.find(victories)->step, 0);
    // The new day alone doesn't ask for the friend list again, so the count still stands at 1.
    // Pressing FriendButton does, because yesterday's answer no longer tells who has had a gift.
    EXPECT_TRUE(play("asked GetFriendList 1\npress FriendButton\nexpect GiveAllButton\nasked GetFriendList 2"));
}

TEST_F(QuestScreensTest, ABadgeGoesWithItsLastRewardAlsoWhenThatIsRefused) {
    enter([](Server::World& world) { world.account.quest(10000).progress = 40; });
    // The trouble step has to come before the press whose request it spoils. The claim is answered
    // with result 1, yet the button goes, and with it the last reason for the tab's badge.
    ASSERT_TRUE(
        play("press QuestButton\nwait 0.4\npress WeeklyTab\nexpect WeeklyTabBadge\n"
             "trouble GetQuestReward result=1\npress ClaimButton10000\ngone ClaimButton10000"));
    EXPECT_FALSE(game().gameScene->findBelow("WeeklyTabBadge")->isVisible());
}

TEST_F(QuestScreensTest, ARefusedRewardTakesNothingOffTheCount) {
    enter([](Server::World& world) { world.account.quest(17000).progress = 130; });
    EXPECT_TRUE(
        play("press QuestButton\nwait 0.4\npress PermanentTab\ntrouble GetQuestReward result=1\n"
             "press ClaimButton17000\ngone ClaimButton17000\nagree"));
}

TEST_F(QuestScreensTest, TheFirstChapterEndsWithItsFarewellAndCanBeOpenedLater) {
    enter([](Server::World& world) { world.account.lordQuest = 1'000'017; });
    // Claiming 1000017 ends chapter 1. After the restart the book opens on the next chapter, so
    // ChapterButton1 is needed to see the farewell again, and ChapterButton2 to get back to a
    // quest whose GoButton opens view 21.
    EXPECT_TRUE(play(R"(press LordQuestButton
        wait 0.4
        press ClaimButton
        wait 0.5
        press OKButton
        expect Chapter 1 finished
        press CloseButton
        restart
        include ToTheVillage.play
        press LordQuestButton
        wait 0.4
        expect Clear stage 1-5. (0/1)
        press ChapterButton1
        expect Chapter 1 finished
        shot finished.png
        press ChapterButton2
        press GoButton
        view 21)"));
}

TEST_F(QuestScreensTest, WhoIsInAGuildNeedsToJoinNone) {
    enter([](Server::World& world) { world.account.quest(1'000'015).progress = 5; }, "GuildMaster");
    // Claiming 1000015 brings up the guild quest, already at 1/1 for this account. Claiming that
    // too, without any joining, moves the server's lordQuest on to 1000017.
    EXPECT_TRUE(
        play("press LordQuestButton\nwait 0.4\npress ClaimButton\nwait 0.5\npress OKButton\n"
             "expect Join a guild. (1/1)\nwait 0.4\npress ClaimButton\naccount lordQuest 1000017\nagree"));
}

TEST_F(QuestScreensTest, AShortcutToAMissingOrLockedPlaceOpensNothing) {
    enter();
    // Pairs of a shortcut type and the level that opens its place, tried one level too low: type
    // 23 at level 17 must name level 18 and open no view, where the table below expects view 36.
    for (auto [type, firstLevel] : {std::pair(23, 18), std::pair(12, 10), std::pair(11, 15)}) {
        game().SetLevel(firstLevel - 1);
        followShortcut(type);
        EXPECT_TRUE(play(formatted("expect Opens at level %d.\ngone GoButton\nwait 0.5\nview -1", firstLevel)));
    }

    game().selectedObject = 0;
    game().buildings.remove(game().GetFindObjectToKey(6));  // the treasury
    followShortcut(17);
    // A missing building differs from a locked place: the message comes while the book stays open,
    // as GoButton shows.
    EXPECT_TRUE(play("expect The treasury isn't open yet.\nexpect GoButton"));
}

TEST_F(QuestScreensTest, AShortcutToAFinishedBuildingLeavesTheVillageUsable) {
    enter();
    followShortcut(21);
    EXPECT_TRUE(play("wait 1\npress QuestButton\nexpect DailyTab"));
}

TEST_F(QuestScreensTest, TheSpecialCalendarsStampTheirOwnDay) {
    using Calendar = RewardLayer::CAttendanceRewardPopupLayer;
    enter();
    CWebClient::getInstance()->setLoginCount(3, EAttendanceType::Attendance);
    for (auto view : {Calendar::ViewState::NewUser, Calendar::ViewState::Comeback}) {
        bool closed = false;
        auto calendar = Calendar::create(Calendar::AcceptToday::Yes, view);
        calendar->setCloseCallback(unowned([&] { closed = true; }));
        calendar->show(game().gameScene);
        // The calendar closes by itself. After 8.3 seconds it must still be open, so that its
        // stamped cards can be counted, and 0.4 seconds later its callback must have run.
        ASSERT_TRUE(play("wait 8.3\nshot special.png"));
        int accepted = 0;
        for (Node* child : calendar->children())
            if (auto* card = dynamic_cast<RewardLayer::CAttendanceRewardNode*>(child)) accepted += card->isAccepted();
        EXPECT_EQ(accepted, 3);
        EXPECT_FALSE(closed);
        ASSERT_TRUE(play("wait 0.4"));
        EXPECT_TRUE(closed);
        EXPECT_EQ(backKey().checkSubSeq(), BackCode::None);
    }
}

TEST_F(QuestScreensTest, ASecondCalendarFollowsTheFirstThenAGuideAndThenAnOpenRankUp) {
    using Calendar = RewardLayer::CAttendanceRewardPopupLayer;
    enter();
    ASSERT_TRUE(play("asked GetArmyGradeUpRetryInfo 1"));
    CWebClient& client = *CWebClient::getInstance();
    client.setLoginCount(2, EAttendanceType::Attendance);
    client.setAttendanceType(static_cast<int>(Calendar::ViewState::NewUser));
    client.setAttendanceRewardEnable(true);
    client.setLoginRewardEnable(true);
    CTutorialManager::getInstance()->addTutorial(ETutorial::Level8);
    game().gameScene->greetOnArrival();
    EXPECT_TRUE(play("expect 28 d\nback\ngone 28 d\nexpect AttendencePopup\nwait 0.4\nback\ngone AttendencePopup"));
    // The count of 1 dates from the arrival in the village and must not grow while the guide is
    // up. The rank-up waits for endTutorial, and then the count goes to 2.
    EXPECT_TRUE(play("wait 1\ngone AttendencePopup\nexpect TutorialLayer\nasked GetArmyGradeUpRetryInfo 1"));
    CTutorialManager::getInstance()->endTutorial();
    EXPECT_TRUE(play("asked GetArmyGradeUpRetryInfo 2"));
}

TEST_F(QuestScreensTest, TheBookLeadsToWhereItsQuestCanBeDone) {
    // With a place of mystery, the last of these quests would be done already.
    enter([](Server::World& world) {
        std::erase_if(world.account.buildings, [](const auto& building) { return building.id == 2005; });
    });
    const std::pair<int, const char*> quests[] = {
        {1'000'003, "FreeDrawBadge"}, {1'000'005, "FreeDrawBadge"}, {1'000'006, "Wizard's Tower"}};
    for (auto [quest, place] : quests) {
        session->servers().game.changeAccount([quest](Server::World& world) { world.account.lordQuest = quest; });
        EXPECT_TRUE(play(
            formatted("restart\ninclude ToTheVillage.play\npress LordQuestButton\npress GoButton\nexpect %s", place)));
    }
}

// One row of the table: the type to follow, the steps that must succeed on arrival, and the
// building that must be selected, where 0 means that none is checked.
struct Shortcut {
    int type;
    const char* arrives;
    int building = 0;
};
class ShortcutTest : public QuestScreensTest, public testing::WithParamInterface<Shortcut> {};

TEST_P(ShortcutTest, LeadsToItsScreen) {
    // At its highest level the army office has no upgrade to show.
    enter([](Server::World& world) { Server::findId(world.account.buildings, 5006)->level = 9; });
    followShortcut(GetParam().type);
    // ChapterButton1 belongs to the book, so its absence shows that the shortcut closed it. Rows
    // with a building bring no steps of their own; for them the wait gives the game time to select
    // it.
    EXPECT_TRUE(play(formatted("gone ChapterButton1\n%s\nwait 1.5", GetParam().arrives)));
    if (GetParam().building) {
        EXPECT_EQ(game().GetSelectedObject(game().selectedObject)->objectId(), GetParam().building);
        EXPECT_EQ(backKey().checkSubSeq(), BackCode::BuildingUpgrade);
    }
}

constexpr Shortcut shortcuts[] = {
    {0, "view 2"},
    {1, "view 1"},
    {2, "view 5"},
    {3, "view 2"},
    {4, "view 1"},
    {5, "view 1"},
    {6, "view 8"},
    {7, "view 4"},
    {8, "view 21\nwait 2\nexpect *1-5*"},
    {9, "view 18\nexpect ButtonEnter"},
    {10, "press QuestButton"},
    {11, "view 10"},
    {12, "view 9"},
    {13, "expect Wizard's Tower"},
    {14, "expect Wooden Bench"},
    {15, "expect FreeDrawBadge"},
    {16, "expect Rubies"},
    {20, "expect CloseButton"},
    {17, "", 1003},
    {18, "", 1001},
    {19, "", 5001},
    {21, "", 5006},
    {22, "", 5002},
    {23, "view 36"},
};
// GoogleTest numbers the cases by their place in the array and not by type: case 18 is the row of
// type 17. Moving or inserting a row shifts these names.
INSTANTIATE_TEST_SUITE_P(LordQuests, ShortcutTest, testing::ValuesIn(shortcuts));

}  // namespace
