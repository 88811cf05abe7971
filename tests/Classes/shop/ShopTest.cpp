/*
 * Drives the shop, the merchant and two widgets used outside the shop through scripted play, and
 * compares the client's view with the requests sent and the account on the server. A test first
 * shapes the server's account through enter, which applies the change before the village is
 * reached so that the game loads it. It then opens a page and presses buttons by script, or sets
 * the shop's selection fields and calls the method behind the button directly. Client values such
 * as gold, draw counts or end times are changed in the game data after entering. Many scripts end
 * by counting requests, since a refusal must also send nothing.
 */
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CSecretShopInfo.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/shop/market/CShopLayer.h"
#include "Classes/shop/market/Draws.h"
#include "Classes/shop/market/Goods.h"
#include "Classes/shop/merchant/Bargains.h"
#include "Classes/shop/mileage/CMileageRewardNode.h"
#include "Classes/shop/packages/BmPackageTableView.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/data/Format.h"
#include "engine/services/Settings.h"
#include "localserver/world/World.h"
#include "tests/support/game/PlayedTest.h"

using namespace Shop;

class ShopTest : public PlayedTest {
protected:
    // The change runs after the launch and before the village is entered. Made later, it would
    // leave the client with the values it had already loaded, so tests that need both sides
    // changed afterwards do so themselves.
    void enter(const std::string& account, const std::function<void(Server::Account&)>& change = {}) {
        launch({.account = account});
        if (change) session->servers().game.changeAccount([&](Server::World& world) { change(world.account); });
        ASSERT_TRUE(play("include ToTheVillage.play"));
    }
    // The extra second lets the page finish sliding in before anything is pressed or measured.
    void open(VillageStatus page) { ASSERT_TRUE(play(formatted("open %d\nwait 1", page))); }

    static CShopLayer& shop() { return *game().shopLayer; }
    // The row's offset: 0 at its beginning and negative once it is moved to the left. It needs an
    // open page, as the clipping layer is looked up by name.
    static float listX() { return shop().childByName("ShopClippingLayer")->position().x; }
    // A moment relative to the game's own clock; a negative number gives one in the past.
    static _GAME_TIME in(double seconds) { return game().AddGameTimeSec(game().GetGameTime(), seconds); }
};

// ---- The frame

TEST_F(ShopTest, TheRowRestsAtAGoodAndWithinItsEnds) {
    enter("Veteran");
    open(VillageStatus::ShopEvents);
    // A drag of 6 is too short to leave the first good, so the row returns to 0. The next one, of
    // 40, is enough to carry it to the following good, 300 further.
    ASSERT_TRUE(play("drag 600 330 594 330 0.2\nwait 2"));
    EXPECT_EQ(listX(), 0);
    ASSERT_TRUE(play("drag 600 330 560 330 0.3\nwait 2.1"));
    EXPECT_EQ(listX(), -300);
    // Dragging to the right past the beginning must spring back to 0 and not rest at a positive
    // offset.
    ASSERT_TRUE(play("drag 200 330 1200 330 0.2\nwait 2.1"));
    EXPECT_EQ(listX(), 0);
    for (int fling = 0; fling < 5; ++fling) ASSERT_TRUE(play("drag 1200 330 100 330 0.2\nwait 1"));
    // The goods are 300 wide and the last one ends at 1090 on the screen. With 10 goods, for
    // example, the row ends at 1090 - 3000 = -1910.
    float end = 1090 - 300 * static_cast<float>(shop().getIconBoxCount());
    ASSERT_TRUE(play("wait 2\ntap 600 330\nwait 2"));
    EXPECT_EQ(listX(), end);
    // The tabs are pressed 0.2 seconds apart, while the change of page may still be moving. The
    // row must come back to the same resting place.
    ASSERT_TRUE(play("press TabButton_4\nwait 0.2\npress TabButton_5\nwait 0.2"));
    EXPECT_EQ(listX(), end);
}

TEST_F(ShopTest, TheRowFollowsTheFingerThatCameLast) {
    enter("Veteran");
    open(VillageStatus::ShopEvents);
    constexpr int first = 8;
    constexpr int second = 9;
    // Touches are sent directly because two fingers have to be down at once, in a chosen order.
    Input::touchBegan(first, {200, 330});
    Input::touchBegan(second, {1000, 330});
    Input::touchMoved(second, {600, 330});
    // The older finger moves by 1 and must not count: the offset stays at the second finger's 600
    // - 1000 = -400.
    Input::touchMoved(first, {201, 330});
    ASSERT_TRUE(play("wait 0.1"));
    EXPECT_EQ(listX(), -400);
    // Lifting the finger that isn't leading must not let the row snap, so it stays at -400,
    // between two goods, while the second is still down.
    Input::touchEnded(first, {201, 330});
    ASSERT_TRUE(play("wait 0.5"));
    EXPECT_EQ(listX(), -400);

    // A new touch takes the lead and its end lets the row settle. From -400 the nearest multiple
    // of 300 is -300.
    ASSERT_TRUE(play("tap 300 330\nwait 2.1"));
    EXPECT_EQ(listX(), -300) << "where the second had brought it";
    // The input state outlives the test, so the finger still held has to be lifted.
    Input::touchEnded(second, {600, 330});
}

TEST_F(ShopTest, BackReturnsToTheOfficeAndCloseToTheVillage) {
    enter("Veteran");
    for (std::string way : {"back\nview 2", "press ShopCloseButton\nwait 2\nview -1"}) {
        open(VillageStatus::ShopTab3);
        // Set after the page is open and again in each round. It tells the back key where the shop
        // was entered from; the close button has to ignore it and go to the village.
        backKey().returnStatus = VillageStatus::ArmyManager;
        ASSERT_TRUE(play(way));
        if (way.starts_with("back")) {
            ASSERT_TRUE(play("press OfficeCloseButton\nview -1\nwait 1"));
        }
    }
}

TEST_F(ShopTest, ClosingWhileItSlidesInLeavesNoBusyIndicator) {
    enter("Veteran");
    // Closes the shop a tenth of a second after opening, before the slide is over. The busy
    // indicator must not be left showing, since the shop that would have taken it down is closed.
    ASSERT_TRUE(play("open 304\nwait 0.1"));
    shop().closeAction();
    ASSERT_TRUE(play("wait 2"));
    EXPECT_FALSE(shop().isOpen);
    EXPECT_FALSE(CPlatform::getInstance()->isShowing());
}

// ---- Objects

TEST_F(ShopTest, TheObjectThatWasPressedIsPlacedAlsoBehindOneOfALaterAge) {
    enter("SecondAge");
    open(VillageStatus::ShopTab2);
    // Before the call selectedBox is the place in the list; afterwards it holds the id of the
    // object. Place 4 has to be resolved through the goods actually listed: 4079 is left out, so
    // counting ids upwards would pick the wrong object.
    shop().selectedBox = 4;
    shop().SetSelectItem();
    ASSERT_TRUE(play("expect PlaceOKButton"));
    EXPECT_EQ(shop().selectedBox, 4080) << "the fountain, 4079, is not listed";
}

TEST_F(ShopTest, ObjectsThatAreRefusedLeaveTheShopOpen) {
    enter("SecondAge", [](Server::Account& account) { account.villagers = {101}; });
    open(VillageStatus::ShopTab1);
    // Does what pressing a good does: choose its place, then select it.
    auto buy = [](int index) {
        shop().selectedBox = index;
        shop().SetSelectItem();
    };
    buy(2);  // of a higher level
    buy(0);
    ASSERT_TRUE(play("expect You have one already*\ngone OtherButton"));

    // The comma expression sets selectedUnit to 0 before the body of SetObjToWorker runs and
    // passes Work::Assign as the third argument.
    game().SetObjToWorker(game().workerHouse, game().villagers[0],
                          (game().selectedUnit = 0, CGlobalData::Work::Assign));
    ASSERT_TRUE(game().villagers[0]->isWorking());
    buy(1);
    ASSERT_TRUE(play("wait 0.5\ngone OtherButton")) << "the first time, a lone villager is busy without a word";
    // Only the second attempt brings the message, so the first call above is part of the setup and
    // not a repetition.
    buy(1);
    ASSERT_TRUE(play("expect Everybody is busy"));
    EXPECT_TRUE(shop().isOpen);
}

// ---- For cash and for real money

TEST_F(ShopTest, GoldIsOfferedWhileItFitsAndNeverAtASale) {
    enter("Veteran");
    int most = game().getMaxGold();
    struct Case {
        int percent, room, amount;
        bool canBuy;
    };
    // A percentage below 100 is taken of the whole capacity and must fit entirely. With room for
    // 1000, a tenth is 100: it can be bought with 100 free, but not with 99, where the amount is
    // still shown. At 100 percent the amount is the room that is left, 7 for 7, and with no room
    // there is nothing to buy.
    for (Case each : {Case{10, most, most / 10, true},
                      {10, most / 10, most / 10, true},
                      {10, most / 10 - 1, most / 10, false},
                      {100, 7, 7, true},
                      {100, 0, 0, false}}) {
        game().SetGold(most - each.room);
        // The row carries a sale of 50, which must not reach the price of gold.
        Supply gold = supplyOf(Value::map({{"itemType", 1}, {"itemCount", each.percent}, {"sail", 50}}));
        EXPECT_EQ(gold.amount, each.amount);
        EXPECT_EQ(gold.canBuy, each.canBuy) << each.room;
        EXPECT_EQ(gold.price.salePercent, 0);
    }
}

TEST_F(ShopTest, GoldIsAskedForAnewWhenTheTreasuryHasGrownMeanwhile) {
    enter("Veteran", [](Server::Account& account) {
        using Server::Stored::Building;
        // The treasury is dereferenced straight away, so the account must have one. Its upgrade
        // starts now and runs for 60 seconds with worker 101, which lets it finish while the
        // question is open.
        Building& treasury = *Server::findId(account.buildings, Building::Treasury);
        treasury.state = Building::Upgrading;
        treasury.start = Server::Time::now();
        treasury.seconds = 60;
        treasury.worker = 101;
    });
    // Works out the offer afresh on each call from the present capacity, so calls before and after
    // the upgrade give different prices.
    auto tenth = [] { return supplyOf(rowOf(goodsOf(Page::Gold)[0])); };
    open(VillageStatus::ShopGold);
    Supply asked = tenth();
    // The question is opened at the old price and left standing until the upgrade is over.
    ASSERT_TRUE(play("press BuyButton_00\nwait 60"));
    Supply grown = tenth();
    ASSERT_GT(grown.price.toPay(), asked.price.toPay());
    // The first press on the open question must send nothing, hence the count of 0, and bring up a
    // new question. The next press confirms that one.
    ASSERT_TRUE(
        play("press BuyButton\nwait 0.5\nshot again.png\nasked ExchangeGold 0\npress BuyButton\npress OKButton"));
    // The price of the grown treasury is what the server takes: if it were 30, 20,000 would become
    // 19,970.
    EXPECT_TRUE(play(formatted("account cash %d\nagree", 20'000 - grown.price.toPay())));
}

TEST_F(ShopTest, TooLittleCashSendsNothingAndLeadsToThePacks) {
    enter("Veteran", [](Server::Account& account) { account.cash = 40; });
    open(VillageStatus::ShopActionPoints);
    // Two refusals in one session. The first is closed by hand; the second is followed to the page
    // with the packs. The counts at the end show that the client turned down both purchases by
    // itself.
    EXPECT_TRUE(play(R"(press BuyButton_00
                        press BuyButton
                        press CloseButton
                        press TabButton_3
                        press BuyButton_01
                        press YesButton
                        press OtherButton
                        expect 100 Rubies
                        asked BuyRubyShop 0
                        asked ShopLotteryArmy 0)"));
}

TEST_F(ShopTest, AFirstShieldBeginsNowAndTheNextOneAddsToIt) {
    enter("Veteran", [](Server::Account& account) { account.shield = {}; });
    open(VillageStatus::ShopCashPage3);
    // The second purchase adds its 24 hours to the first, giving 48. The start is compared with
    // the present and given 30 seconds of tolerance, as the presses take time.
    for (int hours : {24, 48}) {
        ASSERT_TRUE(play("press BuyButton_00\npress BuyButton\npress OKButton\nagree"));
        EXPECT_EQ(game().shield->shieldPeriod, hours);
        EXPECT_LT(game().GetCurrentGTime(game().shield->startTime), 30);
    }
}

TEST_F(ShopTest, ThePretendStoreAsksForTheTablesPrices) {
    constexpr int unsold = 7117;
    enter("Veteran");
    // One good has no price in the store and must give an empty text; the others show the table's
    // price with a dollar sign before it. The id is printed so a failure names its good.
    for (int page : {5, 6, 10})
        for (int id : goodsOf(page))
            EXPECT_EQ(storePrice(rowOf(id)), id == unsold ? "" : "$" + tablePrice(rowOf(id))) << id;
}

TEST_F(ShopTest, AnUndeliveredPurchaseIsLookedIntoInPlaceOfANewOne) {
    enter("Veteran");
    open(VillageStatus::ShopCash);
    // Marks a purchase as still open. Buying must then check on that one, so no request for a new
    // purchase goes out, and the shop has to be usable again afterwards.
    Settings::set("isPurchasingDasQuin", true);
    EXPECT_TRUE(play(R"(press BuyButton_00
                        press OKButton
                        wait 8
                        press OKButton
                        asked BeforeGetOneStorePurchaseVerify 0
                        press SubTabButton_1
                        expect Bag of Gold)"));
}

// ---- Draws

TEST_F(ShopTest, FreeDrawsAreTenMinutesApartAndFiveADay) {
    enter("Veteran");
    struct Case {
        int used, secondsAgo;
        bool isFree;
    };
    // Ten minutes are 600 seconds, so 598 is too early and 601 is enough. With none used yet the
    // time does not matter. The fifth draw is still free, but after five even 9000 seconds do not
    // help.
    for (Case each : {Case{0, 0, true}, {1, 598, false}, {1, 601, true}, {4, 601, true}, {5, 9000, false}}) {
        game().userPoint->freeItemLotteryCount = each.used;
        game().userPoint->lastItemLotteryTime = in(-each.secondsAgo);
        EXPECT_EQ(isDrawFree(Draw::FreeItem), each.isFree) << each.used << " " << each.secondsAgo;
    }
    open(VillageStatus::ShopTab3);
    // The last case of the loop still stands, with five draws used. The draw is asked for
    // directly, past the button, and must still send nothing.
    shop().drawKind = Draw::FreeItem;
    shop().BuyItemRoot();
    EXPECT_TRUE(play("wait 1\nasked DailyFreeLottery 0"));
}

TEST_F(ShopTest, ASaleThatEndsTakesItsQuestionAway) {
    enter("Veteran");
    // The sale runs for 6 seconds, long enough to open the question at 2,400 but not to leave it
    // open. After the notice the same good costs 3,000, so the sale took off a fifth.
    game().userPoint->drawSaleEndTimes[Draw::ElevenArmies] = in(6);
    open(VillageStatus::ShopTab3);
    EXPECT_TRUE(play(R"(press BuyButton_01
                        expect *Price: 2,400 rubies
                        expect This offer has just ended.
                        gone YesButton
                        press OKButton
                        gone 2,400
                        press BuyButton_01
                        expect *Price: 3,000 rubies)"));
}

TEST_F(ShopTest, ElevenCardsNeedElevenPlaces) {
    enter("Veteran");
    // Leaves exactly ten free places, one too few. The extra slots are subtracted because they
    // count on top of the maximum: with 30 cards and 5 extra slots it is set to 35, which makes 40
    // places in all.
    game().SetMaxArmySlot(game().getUseArmyInventoryCount() + 10 - game().GetExtraArmySlotCount());
    open(VillageStatus::ShopTab3);
    EXPECT_TRUE(play(R"(press BuyButton_01
                        press YesButton
                        expect OKButton
                        wait 0.5
                        back
                        gone OKButton
                        asked ShopLotteryArmy 0
                        press TabButton_4
                        expect 100 Rubies)"));
    // Closing the notice with the back key must leave nothing registered with it, or a later press
    // would go to a popup that is gone.
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::None);
}

TEST_F(ShopTest, TheTutorialDrawsWithoutTheServerAndWithoutCash) {
    enter("Veteran", [](Server::Account& account) { account.cash = 0; });
    open(VillageStatus::ShopTab3);
    // The tutorial state is set by hand, after the page is open. With no cash and no request sent,
    // the item can only come from the client itself.
    game().tutorialInfo->isRunning = true;
    game().tutorialInfo->step = 514;
    shop().drawKind = Draw::Item;
    shop().BuyItemRoot();
    ASSERT_TRUE(play("expect OKButton\nasked DailyFreeLottery 0\nasked ShopLotteryItem 0"));
    // The draw is fixed in this lesson: the new item is put at the end of the list, with a set id
    // and base value.
    EXPECT_EQ(game().equipItems.back()->itemId, 11006);
    EXPECT_EQ(game().equipItems.back()->baseValue, 135);
}

TEST_F(ShopTest, AnotherNumberOfItemsThanOneOrElevenEndsTheSession) {
    enter("Veteran");
    open(VillageStatus::ShopTab3);
    // Calls the show directly with a count that the normal draws do not produce. It must stop with
    // an error that names the count and raise the network error flag, not show a wrong number of
    // cards.
    shop().drawGachaEquipEffect(3);
    EXPECT_TRUE(play("expect *03 count"));
    EXPECT_TRUE(game().networkErrorFlag);
}

// ---- The merchant

TEST_F(ShopTest, TheFreeRefreshComesOnTimeAndClosesTheQuestion) {
    // The 28 seconds have to cover the way to the merchant and the opening of a question, and
    // still run out within the script's patience of 20.
    enter("Shopper", [](Server::Account& account) { account.merchant.nextRefresh = Server::Time::now() + 28; });
    // The second request is the refresh itself. The open question has to go, as the good it asks
    // about may no longer be offered, and the countdown starts again just below six hours.
    EXPECT_TRUE(play(R"(press TreasureStoreButton
                        press BuyButton_00
                        expect BuyButton
                        asked GetSecretShopGoodsList 1
                        patience 20
                        gone BuyButton
                        asked GetSecretShopGoodsList 2
                        expect 05:59:5*)"));
}

TEST_F(ShopTest, AFailedRefreshIsTriedAgainAfterAPauseAndTheListFollows) {
    // With a single good on the account, Slot_2 can appear only after a refresh has filled the
    // list, which makes it the sign of success below.
    enter("Shopper", [](Server::Account& account) { account.merchant.goods.resize(1); });
    // The client and the server both have to regard the refresh as due, so both times are moved
    // after the village has loaded.
    game().secretShop->refreshTime = in(-1);
    session->servers().game.changeAccount([](Server::World& world) { world.account.merchant.nextRefresh = {}; });
    // One request is made to fail. After 5 seconds two have been sent and the list is still short;
    // the third fills it. The pause keeps a failing server from being asked without end.
    EXPECT_TRUE(play(R"(trouble GetSecretShopGoodsList result=1 x1
                        press TreasureStoreButton
                        wait 5
                        asked GetSecretShopGoodsList 2
                        gone Slot_2
                        expect Slot_2
                        asked GetSecretShopGoodsList 3)"));
}

TEST_F(ShopTest, TheMerchantsPricesStayAtTheLastOfTheirLists) {
    enter("Shopper");
    // Both counts lie beyond the price lists, so the lookup has to stop at the last entry and not
    // read past it.
    game().secretShop->slotOpenCount = game().secretShop->refreshCount = 40;
    EXPECT_EQ(slotPrice().toPay(), 800'000);
    EXPECT_EQ(refreshPrice().toPay(), 200);
}

// ---- What other screens borrow

TEST_F(ShopTest, TheRoulettesMileageIsSpentWithoutTheShop) {
    using ShopLayer::CMileageRewardNode;
    enter("Veteran");
    auto bar = CMileageRewardNode::create(CMileageRewardNode::EViewState::WithButton, ShopLayer::Mileage::Roulette);
    bar->setPosition(640, 360);
    // The bar is put above the village without opening the shop, so everything it needs has to
    // work without a shop page.
    game().popViewLayer->addChild(bar);
    EXPECT_TRUE(play(R"(press ShowRewardButton
                        back
                        gone HomeButton
                        press ShowRewardButton
                        press 20
                        press OKButton
                        account rouletteMileage 5
                        account mileage 260
                        gone Images/ShopLayer/mileage_bar_star_1.png
                        press HomeButton
                        gone HomeButton)"));
    // The borrowed bar must not leave the closed shop marked as acting.
    EXPECT_FALSE(shop().isActing());
}

TEST_F(ShopTest, AnotherPackageLightsUpAndTheListStaysWhereItIs) {
    enter("Veteran");
    auto list = BmPackageTableView::create();
    // One picture for each of the six cells of the table made on the next line.
    list->pictures.assign(6, "bm_btn_1.png");
    list->setTableView({187, 537}, {113, 75}, {187, 170}, 6, 1, ScrollDirection::Vertical);
    std::vector<int> chosen;
    // Holds a reference to the local vector, which outlives the presses made in this test.
    list->setSelectCallback(unowned([&](BmPackageTableView* view) { chosen.push_back(view->selectedIndex); }));
    game().popViewLayer->addChild(list);

    // Package_0 is chosen from the start, so pressing it reports nothing. The slow drag then moves
    // the list away from its resting place, so a jump back would show.
    ASSERT_TRUE(play("press Package_0\ndrag 200 300 200 400 1\nwait 2"));
    Rect before = list->findBelow("Package_2")->worldBox();
    // Pressed twice but reported once: only a change of the chosen package calls back. Its cell
    // must also stay at the same height, and the default colour marks it as the chosen one.
    ASSERT_TRUE(play("press Package_2\npress Package_2"));
    EXPECT_EQ(chosen, std::vector{2});
    EXPECT_EQ(list->findBelow("Package_2")->worldBox().y, before.y);
    EXPECT_EQ(list->findBelow("Package_2")->color(), Color3{});
    EXPECT_NE(list->findBelow("Package_1")->color(), Color3{});
}
