/*
 * Plays a village and checks the bar of a chosen building and the popups it leads to: collecting,
 * upgrading, finishing, cancelling, moving and selling. Scripts press the buttons and compare the
 * server's account, while the tests change the client's records directly to reach rare states.
 * Many cases turn on timing, such as work that ends while a question about it is open. Where a
 * test ends by checking getTouch, the map must answer to fingers again, which shows that the
 * closed windows have given it back.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/requests/Choices.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/panels/BuildingFigures.h"
#include "Classes/village/panels/kelMorInfoLayer.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"
#include "localserver/world/World.h"
#include "tests/Classes/village/PlayedVillageTest.h"

class PanelsTest : public PlayedVillageTest {
protected:
    static kelMorInfoLayer& panel() { return *game().infoLayer.get(); }
    static bool isEnabled(std::string_view button) { return panel().findBelow<MenuItem>(button)->isEnabled(); }

    /// Its next upgrade takes a minute.
    void enterWithSmallMine(int cash = 20'000) {
        // The level is lowered in the server's world before the client loads it, so both sides
        // agree on the upgrade's length and price.
        enter("Veteran", [&](Server::World& world) {
            world.account.cash = cash;
            for (auto& each : world.account.buildings)
                if (each.id == Building::GoldProduction) each.level = 1;
        });
    }
    /// The mine's upgrade has begun, and its bar is open.
    void upgradeTheMine() {
        // A failed ASSERT in here leaves just this function; the test that called it goes on.
        ASSERT_TRUE(
            play("building 1001\npress UpgradeButton\npress StartUpgradeButton\ngone CloseButton\n"
                 "expect Gauge1001\nbuilding 1001\nexpect FinishButton\nwait 0.4"));
    }
    /// Until so many seconds of it are left.
    void letTheMineWork(int secondsLeft) {
        const OBJECT_INFO& mine = building(Building::GoldProduction)->record;
        // Waits for what is left of the work, less the seconds asked for. With 60 seconds to run,
        // 5 gone and 3 to be left, that is 52.
        wait(static_cast<float>(mine.runTime - game().GetCurrentGTime(mine.startTime) - secondsLeft));
    }
};

TEST_F(PanelsTest, StoragesShowWhatThePlayerCanReallyKeep) {
    enter();
    // The capacity given for one store must be the limit that applies to the whole account.
    EXPECT_EQ(storageCapacity(*building(Building::GoldStorage), 16), game().getMaxGold());
    EXPECT_EQ(storageCapacity(*building(Building::FoodStorage), 10), game().getMaxFood());
}

TEST_F(PanelsTest, TheCollectButtonsOfAllProducersRestForAMinute) {
    enter();
    ASSERT_TRUE(play("building 1001\npress CollectButton\naccount gold >300000\nexpect 0/43000\nagree"));
    EXPECT_FALSE(isEnabled("CollectButton"));
    // The rest began at the mine but also holds the second producer's button. After 20 and 37
    // seconds it is still off, and 3 more complete the minute.
    ASSERT_TRUE(play("wait 20\nbuilding 1002\nexpect btn-icon-food.png\nexpect CollectionRest\nwait 37"));
    EXPECT_FALSE(isEnabled("CollectButton"));
    ASSERT_TRUE(play("wait 3\ngone CollectionRest\npress CollectButton\naccount food >60000\nagree"));
}

TEST_F(PanelsTest, ACollectionThatMovesNothingSaysWhy) {
    enter();
    // With the storage full, collecting offers to improve the treasury instead.
    game().SetGold(game().getMaxGold());
    ASSERT_TRUE(
        play("building 1001\npress CollectButton\npress OtherButton\nexpect Improve: Treasury\nwait 0.5\n"
             "press CloseButton\ngone CloseButton"));
    building(Building::FoodProduction)->record.itemCount = 0;
    // An empty store whose production starts now has nothing to give. Neither attempt in this test
    // may reach the server.
    building(Building::FoodProduction)->record.startTime = game().GetGameTime();
    EXPECT_TRUE(play("building 1002\npress CollectButton\nexpect *nothing to collect*\nasked ProductionComplete 0"));
}

TEST_F(PanelsTest, BuyingTheMissingGoldStartsTheUpgrade) {
    enter("Veteran", [](Server::World& world) { world.account.gold = 100; });
    // The first purchase of gold is refused, and no upgrade may be asked for after it. The second
    // goes through and has to start the upgrade without another press.
    EXPECT_TRUE(
        play("building 1001\npress UpgradeButton\npress StartUpgradeButton\ntrouble ExchangeGold result=1 x1\n"
             "press BuyButton\nexpect *ErrorCode*\npress StartUpgradeButton\nasked EnchantObject 0\n"
             "press BuyButton\naccount buildings.id=1001.level 9\naccount gold 18000\ngone CloseButton\nagree"));
}

TEST_F(PanelsTest, TheHighestLevelAndARunningUpgradeHaveANoticeInsteadOfThePopup) {
    enter();
    // Status 16 asks for the upgrade of the selected building, here one at its highest level. It
    // must end in a notice, without the popup that would keep the map from being touched.
    ASSERT_TRUE(
        play("building 5006\npress HighestLevelButton\nwait 0.5\nexpect ArmyOfficeButton\n"
             "open 16\nexpect *can't get any better*\nwait 0.5\ngone StartUpgradeButton"));
    EXPECT_TRUE(map().getTouch());
    upgradeTheMine();
    EXPECT_TRUE(play("open 16\nexpect *improved already*\nwait 0.5\ngone StartUpgradeButton"));
    EXPECT_TRUE(map().getTouch());
}

TEST_F(PanelsTest, TheWondersLastLevelOffersNoOther) {
    enter("Elder");
    ASSERT_TRUE(play("building 5001\npress DetailButton\nexpect WonderUpgradeButton"));
    EXPECT_FALSE(isEnabled("WonderUpgradeButton"));
}

TEST_F(PanelsTest, FinishingTakesThePriceThatWasShown) {
    enter();
    upgradeTheMine();
    // Read before the question is opened: the question must name this price, and the cash must
    // fall by exactly as much.
    const int price = building(Building::GoldProduction)->getFinishPrice();
    ASSERT_GT(price, 0);
    ASSERT_TRUE(play("press FinishButton\nexpect *" + std::to_string(price) + "*\npress FinishNowButton\nagree"));
    EXPECT_EQ(game().GetCash(), 20'000 - price);
    EXPECT_EQ(building(Building::GoldProduction)->getOBJ_Level(), 9);
}

TEST_F(PanelsTest, TooLittleCashFinishesNothingButTheLastSecondsAreFree) {
    enterWithSmallMine(0);
    upgradeTheMine();
    ASSERT_TRUE(
        play("press FinishButton\npress FinishNowButton\nexpect OtherButton\nwait 0.4\nback\ngone OtherButton\n"
             "asked CompleteEnchantObject 0"));
    // With three seconds left the work can be finished without cash, of which this account has
    // none.
    letTheMineWork(3);
    panel().upGradeComplete();
    EXPECT_TRUE(play("patience 1\naccount buildings.id=1001.state 0\nagree"));
}

TEST_F(PanelsTest, TheBarGivesWayToTheShopForGood) {
    enterWithSmallMine(0);
    upgradeTheMine();
    // Leads from the question by way of the missing cash into the shop. The map stays untouchable
    // while the shop is open, and the bar must not come back when it closes.
    ASSERT_TRUE(play("press FinishButton\npress FinishNowButton\npress OtherButton\nexpect ShopCloseButton\nwait 1"));
    EXPECT_FALSE(map().getTouch());
    EXPECT_TRUE(play("back\ngone ShopCloseButton\nbuilding 1001\nexpect FinishButton"));
}

TEST_F(PanelsTest, ANewAgeDoesNotWaitForTheBarAndLeavesNoneBehind) {
    enter("SecondAge");
    // The new age is announced although the bar is open. The bar must be gone both during the
    // announcement and after it, yet open normally when asked for.
    EXPECT_TRUE(
        play("building 1001\nexpect CollectButton\nopen 50\ngone CollectButton\nexpect NewAgeTitle\n"
             "gone NewAgeTitle\nexpect ShopButton\ngone CollectButton\nbuilding 1001\nexpect CollectButton"));
}

TEST_F(PanelsTest, ANewAgeWaitsUntilTheChatIsClosed) {
    enter("SecondAge");
    // An open chat, unlike the bar, holds the announcement back until it is closed.
    EXPECT_TRUE(
        play("press ChatButton\nexpect MessageBox\nopen 50\nwait 1\ngone NewAgeTitle\npress CloseButton\n"
             "expect NewAgeTitle"));
}

TEST_F(PanelsTest, TheBarClosesWhenTheWorkEndsByItself) {
    enterWithSmallMine();
    upgradeTheMine();
    // Nobody presses anything: the bar has to notice the end of the work and give the map back.
    letTheMineWork(0);
    EXPECT_TRUE(play("account buildings.id=1001.state 0\ngone FinishButton\nwait 0.5\nagree"));
    EXPECT_TRUE(map().getTouch());
}

/// A question about the mine's work, and the button that agrees.
class WorkQuestionTest : public PanelsTest, public testing::WithParamInterface<std::pair<std::string, std::string>> {
protected:
    // Leaves the question open on top of the bar, with most of the minute's work still to run.
    void ask() {
        enterWithSmallMine();
        upgradeTheMine();
        ASSERT_TRUE(play("press " + GetParam().first + "\nexpect " + GetParam().second + "\nwait 1"));
    }
};

TEST_P(WorkQuestionTest, ClosesWhenTheWorkEndsByItself) {
    ask();
    letTheMineWork(0);
    EXPECT_TRUE(play("gone " + GetParam().second + "\ngone FinishButton\nwait 0.5\nagree"));
    EXPECT_EQ(building(Building::GoldProduction)->getOBJ_Level(), 2);
    EXPECT_TRUE(map().getTouch());
}

TEST_P(WorkQuestionTest, AnsweredTooLateChangesNothing) {
    ask();
    letTheMineWork(1);
    // Ends the work by hand and presses the button right after it, before a frame has passed in
    // which the question could close. The late answer must not send a second request or raise the
    // level twice.
    building(Building::GoldProduction)->EndBuild(Completion::TimeUp);
    Director::runningScene()->findBelow<MenuItem>(GetParam().second)->activate();
    EXPECT_TRUE(play("wait 0.5\ngone FinishButton\nasked CompleteEnchantObject 1\nagree"));
    EXPECT_EQ(building(Building::GoldProduction)->getOBJ_Level(), 2);
    EXPECT_TRUE(map().getTouch());
}

// The button on the bar that opens the question, and the one in the question that agrees.
INSTANTIATE_TEST_SUITE_P(Both, WorkQuestionTest,
                         testing::Values(std::pair{"FinishButton", "FinishNowButton"},
                                         std::pair{"CancelWorkButton", "CancelYesButton"}));

TEST_F(PanelsTest, ARefundThatWouldBeLostIsAskedForUntilTheWorkEnds) {
    enterWithSmallMine();
    upgradeTheMine();
    // The server's gold and the client's are both filled, so that the refund finds no room and the
    // two sides still match at the end.
    session->servers().game.changeAccount(
        [](Server::World& world) { world.account.gold = world.account.capacity(Server::Currency::Gold); });
    game().SetGold(game().getMaxGold());
    ASSERT_TRUE(play("press CancelWorkButton\npress CancelYesButton\nexpect Gold: there's only room for 0 more*"));
    letTheMineWork(0);
    EXPECT_TRUE(play("gone CancelYesButton\ngone OKButton\ngone FinishButton\nwait 0.5\nagree"));
    EXPECT_EQ(building(Building::GoldProduction)->getOBJ_Level(), 2);
    EXPECT_TRUE(map().getTouch());
}

TEST_F(PanelsTest, ARefundOfFoodNeedsRoomForFood) {
    enter();
    // Makes this building's upgrade cost food, so its refund is food as well.
    building(Building::HeroOffice)->staticData.set("upgradeResID", Resource::Food);
    game().SetFood(game().getMaxFood());
    ASSERT_TRUE(play("building 5002\npress UpgradeButton\npress StartUpgradeButton\nexpect Gauge5002"));
    // The full gold must not matter here. Food lacks 7 to its limit, so the warning names 7, and
    // agreeing fills the store and loses the rest.
    game().SetGold(game().getMaxGold());
    game().SetFood(game().getMaxFood() - 7);
    EXPECT_TRUE(
        play("building 5002\npress CancelWorkButton\npress CancelYesButton\n"
             "expect Food: there's only room for 7 more*\npress OKButton\ngone Gauge5002"));
    EXPECT_EQ(game().GetFood(), game().getMaxFood());
}

TEST_F(PanelsTest, ACeremonyThatHasEndedCantBeCancelled) {
    enter();
    // Runs once with a prompt server and once with its time answer delayed by three seconds, which
    // leaves a longer gap between the end and its confirmation.
    for (const char* serverTime : {"calm", "trouble GetServerTime delay=3 x1"}) {
        SCOPED_TRACE(serverTime);
        ASSERT_TRUE(
            play("building 2005\npress RitualButton\npress StartRitualButton\nexpect Gauge2005\n"
                 "building 2005\npress CancelWorkButton\nexpect CancelYesButton\nwait 0.4"));
        ASSERT_TRUE(play(serverTime));
        // Takes the ceremony past its end while the question about cancelling it is still open.
        skipTime(building(2005), 3600);
        wait(0.5f);
        // It is over, but the server's time has yet to confirm it.
        if (auto* yes = Director::runningScene()->findBelow<MenuItem>("CancelYesButton")) yes->activate();
        ASSERT_TRUE(play("gone CancelYesButton\npress RewardBalloon2005\npress OKButton\nwait 0.5\nagree"));
    }
    // Two ceremonies at 300 each were paid from 300,000, and nothing came back for the late
    // cancelling.
    EXPECT_TRUE(play("account gold 299400"));
}

TEST_F(PanelsTest, AQuestionGoesWhenASecondFingerChoosesAnotherBuilding) {
    enter();
    ASSERT_TRUE(play("building 2005\npress RitualButton\npress StartRitualButton\nexpect Gauge2005"));
    upgradeTheMine();
    Vec2 other = middleOf(building(2005));
    Vec2 finish = middleOf(panel().findBelow<MenuItem>("FinishButton"));
    // Presses the other building and the mine's finish button together. A question about the mine
    // must not remain once the bar belongs to the other building.
    ASSERT_TRUE(play(formatted("both %d %d %d %d\nwait 0.5", static_cast<int>(other.x), static_cast<int>(other.y),
                               static_cast<int>(finish.x), static_cast<int>(finish.y))));
    EXPECT_TRUE(play("gone FinishNowButton\nagree"));
}

TEST_F(PanelsTest, ARitualNeedsItsWholePrice) {
    // One coin short of the price of 300. No ritual may be asked for until the missing coin is
    // bought, and paying then leaves exactly 0.
    enter("Veteran", [](Server::World& world) { world.account.gold = 299; });
    EXPECT_TRUE(
        play("building 2005\npress RitualButton\npress StartRitualButton\nasked MisteryRitual 0\n"
             "press BuyButton\nexpect Gauge2005\naccount gold 0\nagree"));
}

TEST_F(PanelsTest, TheVillageComesBackWhenABuildingCannotBeLifted) {
    enter();
    ASSERT_TRUE(play("building 2005\nexpect MoveButton\nwait 0.4"));
    // Changed after the bar has opened, so its move button is still there for a building that can
    // no longer be lifted.
    building(2005)->objState = ObjectState::Constructing;
    panel().findBelow<MenuItem>("MoveButton")->activate();
    EXPECT_EQ(game().currentStatus, VillageStatus::BackToVillage);
}

TEST_F(PanelsTest, MovingAndSellingHandTheBuildingToTheMap) {
    enter();
    EXPECT_TRUE(
        play("building 3003\npress MoveButton\ngone MoveButton\npress PlaceCancelButton\nwait 0.6\n"
             "building 3003\npress SellButton\npress SellYesButton\naccount buildings.id=3003 none\nagree"));
}

TEST_F(PanelsTest, ABuildingThatIsNotFinishedCantBeImproved) {
    enter();
    CObjectManager* treasury = building(Building::GoldStorage);
    treasury->objState = ObjectState::Constructing;
    treasury->record.startTime = game().GetGameTime();
    treasury->record.runTime = 3600;
    // The popup works on the selected building, which is set by hand because no tap has chosen it.
    game().selectedObject = game().buildings.positionOf(treasury);
    EXPECT_TRUE(play("open 16\nexpect It's being improved already.\ngone StartUpgradeButton"));
    // Calls the upgrade without its popup; this way too, the request must not reach the server.
    panel().actUpgrade();
    EXPECT_TRUE(play("asked EnchantObject 0"));
}

TEST_F(PanelsTest, OpeningTheBarThatIsOpenKeepsIt) {
    enter();
    EXPECT_TRUE(
        play("building 5001\nexpect DetailButton\nopen 11\nwait 0.5\nexpect DetailButton\nback\n"
             "gone DetailButton"));
}

TEST_F(PanelsTest, AScreenThatOpensWhileTheBarLeavesKeepsItsBackKey) {
    enter();
    ASSERT_TRUE(play("building 5006\nexpect DetailButton"));
    panel().closeAction();
    // Another screen registers for the back key while the bar is still on its way out. When the
    // bar has gone, it must not have taken that screen's code away.
    backKey().pushSubSeq(BackCode::WarOffice);
    wait(0.5f);
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::WarOffice);
}

TEST_F(PanelsTest, OfficesOpenTheirOwnScreens) {
    enter();
    const struct {
        int objectId;
        const char* button;
        VillageStatus screen;
    } offices[] = {
        {Building::HeroOffice, "HeroOfficeButton", VillageStatus::HeroManager},
        {Building::ArmyOffice, "ArmyOfficeButton", VillageStatus::ArmyManager},
        {Building::Workshop, "WorkshopButton", VillageStatus::ResourceItemManager},
        {Building::ExplorersCamp, "ExplorersCampButton", VillageStatus::Exploration},
        {Building::GuildHall, "GuildHallButton", VillageStatus::Guild},
    };
    for (const auto& office : offices) {
        ASSERT_TRUE(play("building " + std::to_string(office.objectId) + "\nexpect " + office.button));
        // Pressed directly and read at once, before the scene can take the request out of the
        // queue. The bar must count as closed at the same moment.
        panel().findBelow<MenuItem>(office.button)->activate();
        EXPECT_EQ(game().popStatus(), office.screen);
        EXPECT_EQ(panel().shownBuilding(), -1);
    }
}
