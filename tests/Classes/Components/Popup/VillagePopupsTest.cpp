/*
 * Plays the village's popups in the running game. A test enters with a prepared account, changes
 * the game's state directly to reach a rare situation, and then runs short scripts that press,
 * wait and expect by name. What the scripts cannot see, such as logs, counters and positions, is
 * compared afterwards. Two tests at the top need no game and check the arithmetic of a snapping
 * list and of the roulette reel.
 */
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/host/PopupParts.h"
#include "Classes/Components/Popup/host/SnappingList.h"
#include "Classes/Components/Popup/offers/RouletteReel.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "desktop/script/Screen.h"
#include "tests/support/game/PlayedTest.h"

#include <set>

namespace {

TEST(SnappingList, ComesToRestOnAWholeRow) {
    struct Case {
        int y;
        std::vector<int> moves;
        int rows, restsAt, seconds;
    };
    // Rows are 125 high. From 130, no move or a positive one rests at 125, and a negative one at
    // 250, the next row. From 30, a move of -100 goes one row on and -101 two; such strong moves
    // take one second instead of two. Positions outside the list come back inside: -200 rests at
    // 0.
    const Case cases[] = {
        {130, {}, 5, 125, 2},    {130, {-3}, 5, 250, 2}, {130, {3}, 5, 125, 2},  {30, {-100}, 5, 125, 1},
        {30, {-101}, 5, 250, 1}, {900, {-3}, 5, 500, 2}, {900, {-3}, 2, 250, 2}, {-200, {3}, 5, 0, 2},
    };
    for (const Case& each : cases) {
        Glide glide = SnappingList::RevisionViewLayer(each.y, each.moves, each.rows, 125);
        // The difference of the addresses is the index of the case, which is printed when it
        // fails.
        EXPECT_EQ(glide.target, each.restsAt) << &each - cases;
        EXPECT_EQ(glide.seconds, each.seconds) << &each - cases;
    }
}

TEST(RouletteReel, StopsOnItsPrizeAtAnyFrameRate) {
    for (int framesASecond : {1, 10, 60, 240})
        for (int prize = 0; prize < RouletteReel::prizeCount; ++prize) {
            RouletteReel reel;
            reel.spinTo(prize);
            int frames = 0;
            // The limit of 20 seconds keeps a reel that does not arrive from hanging the test. The
            // frame that arrives is not counted in the loop, hence the + 1 below: a spin lasts at
            // least 5 seconds.
            while (reel.advance(1.0f / static_cast<float>(framesASecond)) != RouletteReel::Frame::Arrives)
                ASSERT_LT(++frames, 20 * framesASecond);
            EXPECT_GE(frames + 1, 5 * framesASecond);
            reel.stop();
            // The prize must stand in the second place, and no picture may be shown twice.
            EXPECT_EQ(reel.shown()[1], prize);
            EXPECT_EQ(std::set(reel.shown().begin(), reel.shown().end()).size(), reel.shown().size());
        }
}

class VillagePopups : public PlayedTest {
protected:
    void enter(const char* account) {
        launch({.account = account});
        ASSERT_TRUE(play("include ToTheVillage.play"));
    }
    // The level alone opens nothing here; the pushed status asks for the popup.
    static void riseTo(int level) {
        game().SetLevel(level);
        game().PushStatus(VillageStatus::LevelUp);
    }
};

TEST_F(VillagePopups, ALevelUpAnnouncesItsBuildingAndLeadsThere) {
    enter("Beginner");
    // The level comes from the tables, so the test still unlocks the workshop if its level is
    // changed there.
    riseTo(tables().GameDataByName(Building::Workshop)["ActiveLevel"].toInt());
    EXPECT_TRUE(play("wait 1.5\nshot level_up.png\npress LevelUpOKButton\nwait 1\nshot unlocked.png"));
    EXPECT_TRUE(play("press ConfirmButton\ngone GoButton"));

    // What else is new waits until the player comes back.
    game().popViewLayer->newlyActiveIds = {Building::HeroOffice, Building::GuildHall};
    // GoButton leads to the first of the two. The second may be announced only after the office
    // has been closed, so the button has to be gone until then.
    EXPECT_TRUE(play("open 96\npress GoButton\nview 1\nwait 1\ngone GoButton\npress OfficeCloseButton\nview -1"));
    EXPECT_TRUE(play("press ConfirmButton\ngone GoButton"));

    game().popViewLayer->newlyActiveIds = {Building::GoldStorage};
    EXPECT_TRUE(play("open 96\nexpect GoButton\nback\ngone GoButton"));
    // The list is filled again because the popup before it has already dealt with its entry.
    game().popViewLayer->newlyActiveIds = {Building::GoldStorage};
    EXPECT_TRUE(play("open 96\npress GoButton\nexpect Can be kept here"));
}

/// The guide of that level waits for it.
TEST_F(VillagePopups, ALevelWonInABattleLeadsToItsBuildingToo) {
    enter("Beginner");
    ASSERT_TRUE(play("battle stage 1 1\nstatus play"));
    // The level rises while the battle is still running, so its announcement has to wait for the
    // return to the village.
    game().SetLevelUp(tables().GameDataByName(Building::GuildHall)["ActiveLevel"].toInt());
    EXPECT_TRUE(play("rout\npress LeaveButton\npress LevelUpOKButton\npress GoButton\ngone GoButton\nshot hall.png"));
}

TEST_F(VillagePopups, OtherScreensWaitForALevelUpWhichIsShownOnce) {
    enter("Veteran");
    // The same level is pushed twice on purpose: after one `back` no second level-up may follow,
    // and the friends' screen that waited behind it opens.
    riseTo(59);
    riseTo(59);
    game().PushStatus(VillageStatus::Friends);
    EXPECT_TRUE(play("wait 1\ngone GiveAllButton\nback\ngone LevelUpOKButton\npress GiveAllButton"));
}

/// Improvements and gifts come to the village at any time, also while something is open.
TEST_F(VillagePopups, WhatAppearsBelowThemTakesNoTouch) {
    using enum VillageStatus;
    enter("Veteran");
    for (VillageStatus status : {LevelUp, BattleBook, Ranking, Mail, Friends, ActionPointShop, Guide, Settings,
                                 AttackReport, Packages, Roulette, BuildingDetail, BuildingUpgrade, CastleGate}) {
        SCOPED_TRACE(static_cast<int>(status));
        game().selectedObject = 0;
        game().PushStatus(status);
        ASSERT_TRUE(play("wait 1.5"));
        int heard = 0;
        // The listener is added to the world after the popup has opened, as a late arrival would
        // be. It returns false, so it only counts touches and claims none.
        auto below = Node::create();
        game().worldLayer->addChild(below);
        below->addTouchListener()->began = {below, [&heard] { return ++heard, false; }};
        // These are points close to two opposite corners of the screen, where a popup that covers
        // only its own window would let the touch through.
        EXPECT_TRUE(play("tap 3 3\ntap 1277 717"));
        EXPECT_EQ(heard, 0);
        below->removeFromParent();
        // The guide is closed with its button, the others with `back`. Each has to be gone before
        // the next status is pushed.
        ASSERT_TRUE(play(status == Guide ? "press CloseButton\nwait 1" : "back\nwait 1"));
    }
}

TEST_F(VillagePopups, GoingToABuildingThatIsMissingOpensNothing) {
    enter("Beginner");
    // Every gold storage is turned into a food storage, so the id that is announced belongs to no
    // building in the village.
    for (CObjectManager* building : game().buildings)
        if (building->objectId() == Building::GoldStorage) building->record.objectId = Building::FoodStorage;
    game().selectedObject = 0;
    game().popViewLayer->newlyActiveIds = {Building::GoldStorage};
    EXPECT_TRUE(play("open 96\npress GoButton\nwait 1\ngone CloseButton"));
}

TEST_F(VillagePopups, TheGuideEndsWithTwoNobles) {
    enter("Beginner");
    size_t before = game().armyList.size();
    game().guidePage = 7;
    EXPECT_TRUE(play("open 198\npress CloseButton\nexpect guide_t102.png\npress CloseButton\ngone guide_t102.png"));
    // The two nobles join only once the second of the two pages has been closed.
    EXPECT_EQ(game().armyList.size(), before + 2);
}

TEST_F(VillagePopups, ThePackagesOfAPageStandOnSteps) {
    enter("Shopper");
    ASSERT_TRUE(play("press PackageButton\nwait 0.5\npress Package_2\nexpect BuyButton[2]"));
    std::vector<Screen::Item> buttons = Screen::find("BuyButton");
    ASSERT_EQ(buttons.size(), 2u);
    // The topmost is the last one that was drawn.
    EXPECT_EQ(buttons[0].box.y - buttons[1].box.y, 51);
}

TEST_F(VillagePopups, TheGuidesPagesOnDefenceEachLeaveAnAttackInTheLog) {
    enter("Beginner");
    // Page 4 must leave a log with state 1 and page 5 one with state 0. The count is taken anew in
    // each round, and the new log is expected at the front.
    for (auto [page, state] : {std::pair{4, 1}, {5, 0}}) {
        size_t before = game().battleLogs.size();
        game().guidePage = page;
        ASSERT_TRUE(play("open 198\npress CloseButton\ngone CloseButton\nwait 1"));
        ASSERT_EQ(game().battleLogs.size(), before + 1);
        EXPECT_EQ(game().battleLogs.front()->state, state);
    }
    EXPECT_TRUE(play("press RecoveryButton\nexpect RevengeButton\nwait 0.5\nback\npress WarBookButton"));
}

TEST_F(VillagePopups, LimitsAreMetWithoutAskingTheServer) {
    enter("Veteran");
    // With the day's count at its maximum the popup has to say so instead of offering another
    // purchase.
    game().userPoint->chargeCount = game().userPoint->maxChargeCount();
    EXPECT_TRUE(play("open 95\nwait 0.5\nshot limit.png\nexpect *enough for today\nback\ngone OKButton"));

    game().userPoint->friendCheerups = 11;
    auto& friends = game().friendInfo->friends;
    // The friend is copied into a RefPtr of its own, as `insert` may not be given a reference into
    // the vector it is growing. All 44 entries point to the same friend; only their number
    // matters.
    friends.insert(friends.end(), 44, RefPtr(friends.front()));
    EXPECT_TRUE(play("open 90\nwait 0.5\npress DeleteButton\nexpect *enough friends*\nasked DeleteFriend 0"));
    // Accepting is stopped by the full list before a request goes out. Refusing needs no room and
    // must still work, which the account shows.
    EXPECT_TRUE(play("press AddingTab\npress AcceptButton\nexpect *list is full*\nasked AddFriend 0"));
    EXPECT_TRUE(play("press RefuseButton\naccount friends.id=2007 none"));
}

TEST_F(VillagePopups, TooLittleCashForActionPointsLeadsToTheShop) {
    enter("Veteran");
    // One less than the price for a count of 0, so the purchase fails by the smallest possible
    // amount and no request may be sent.
    game().SetCash(tables().getActingNeedCash(0) - 1);
    EXPECT_TRUE(play("open 95\nwait 0.5\npress BuyButton\nwait 0.5\nasked ChargeCardAP 0\npress OtherButton"));
    EXPECT_TRUE(play("gone Bought today: *\nwait 1.5\nback\nwait 1.5\npress FriendButton\nexpect GiveAllButton"));
}

TEST_F(VillagePopups, WhoWasAskedIsNotRecommendedAgain) {
    enter("Veteran");
    const char* toRecommended = "open 90\nwait 0.5\npress AddingTab\npress RecommendedTab";
    ASSERT_TRUE(play(toRecommended));
    ASSERT_TRUE(play("expect AskButton"));
    // A copy by value, since the restart below replaces the game's lists.
    const FriendData asked = *game().friendInfo->recommended.front();
    ASSERT_TRUE(play("press AskAllButton\ngone AskButton\nwait 1\nrestart\ninclude ToTheVillage.play"));
    // The same person is put back as the only recommendation. The button for asking must stay
    // away, so the request has to be remembered across the restart.
    game().friendInfo->recommended = {make<FriendData>(asked)};
    EXPECT_TRUE(play(toRecommended));
    EXPECT_TRUE(play("expect AskAllButton\ngone AskButton"));
}

TEST_F(VillagePopups, HelpIsNotAskedOfTheAttackerAndCountsOnlyWhenItWasSent) {
    enter("Veteran");
    RefPtr<CBattleLogData> lost = game().battleLogs[2];
    // The attacker is made one of the player's own friends, and the lost battle becomes the only
    // log, so HelpButton can mean no other.
    lost->attackerId = game().friendInfo->friends.front()->accountId;
    game().battleLogs = {lost};
    EXPECT_TRUE(play("open 81\nwait 0.5\npress HelpButton\nexpect 5/50\nwait 0.5"));
    // The request goes out once and is answered with a failure. It must not use up one of the
    // log's help requests, and the log has to stay.
    EXPECT_TRUE(play("trouble SendHelpRevenge result=-5 x1\npress AskHelpButton\nasked SendHelpRevenge 1\nwait 1"));
    EXPECT_EQ(lost->helpRequestCount, 0);
    EXPECT_EQ(game().battleLogs.size(), 1u);
}

TEST_F(VillagePopups, WhatSnapsFollowsTheFingerThatCameLast) {
    enter("SecondAge");
    auto dragWithTwoFingers = [&](const char* part, Vec2 from, Vec2 way) {
        // The part is looked up afresh each time, so the position is that of the node on the
        // screen at that moment.
        auto place = [&] { return Screen::find(part).at(0).node->worldBox().origin(); };
        const Vec2 before = place();
        for (int finger : {8, 9}) Input::touchBegan(finger, from);
        for (int finger : {8, 9}) Input::touchMoved(finger, from + way);
        // The finger that came first is lifted while the other stays down. The part must have
        // moved by `way` once, not twice, and must not snap to a row before the second finger
        // leaves too.
        Input::touchEnded(8, from + way);
        ASSERT_TRUE(play("wait 0.3"));
        EXPECT_EQ(place() - before, way) << part;
        Input::touchEnded(9, from + way);
    };
    ASSERT_TRUE(play("press WarBookButton\nwait 0.5"));
    // One list moves up and down and the other sideways, so the rule is tried along both axes.
    dragWithTwoFingers("RewardButton", {400, 200}, {0, 50});
    ASSERT_TRUE(play("back\nwait 1\nbuilding 5001\npress DetailButton\npress WonderUpgradeButton\nwait 2.5"));
    dragWithTwoFingers("Max Lv:10", {950, 300}, {-50, 0});
}

}  // namespace
