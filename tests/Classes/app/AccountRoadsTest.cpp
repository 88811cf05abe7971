/*
 * Follows an account through the whole game against the local server: guest and member logins,
 * transfer codes, purchases with a pretended store, idling and visits to friends. The fixture
 * launches the Veteran account with a chosen behaviour of the store, and the tests then mix played
 * steps with direct calls to the web client and to ActivityReports, through which the store's
 * reports reach the game. Client and server are compared afterwards, above all their cash, the
 * count of bought items and whether a purchase is still open.
 */
#include "Classes/app/CTopmostLayer.h"
#include "Classes/app/purchases/PurchaseRecovery.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/state/CUserGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "device/ActivityReports.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"
#include "localserver/world/World.h"
#include "tests/support/game/PlayedTest.h"

namespace {

/// The whole game against the local server, with the calls that the village's screens make.
class AccountRoadsTest : public PlayedTest {
protected:
    // The store's behaviour is a launch setting: "works" completes a purchase, "forgets" leaves it
    // open without a report, and "cancels" ends it unpaid.
    void launchVeteran(const std::string& store = "works") {
        launch({.account = "Veteran", .settings = {{"pretendStore", store}}});
    }
    // Returns void, as ASSERT_TRUE demands of the function it stands in. A failed assertion ends
    // this helper, not the test that called it.
    void enter(std::string_view steps = "include LogIn.play") {
        ASSERT_TRUE(play(steps));
        ASSERT_TRUE(play("phase 100\n wait 1"));
    }
    /// Long waits pass faster without the village.
    void emptyTheScene() {
        auto village = Scene::create();
        // A bare node under the name of the village's scene, with the topmost layer beside it, is
        // enough for the waits of several minutes and the message at their end.
        village->addChild(Node::create(), 0, "kelMorGameScene");
        Utility::CTopmostLayer::addTo(village);
        Director::replaceScene(village);
        ASSERT_TRUE(play("wait 1"));
    }
    void enterAsGuest() {
        launchVeteran();
        // Without a platform id the server's account belongs to no member yet, so a guest can play
        // it and link it later.
        session->servers().game.changeAccount([](Server::World& world) { world.account.platformId.clear(); });
        client()->platformType = Channel::GooglePlay;
        // Leaves the selector once by the back key and the guest question once by CancelButton
        // before accepting it, so both ways back are tried each time a guest enters.
        enter(R"(include ToTheTitle.play
                 press SelectorButton
                 expect GuestButton
                 shot selector.png
                 back
                 gone loginSelector
                 press SelectorButton
                 press GuestButton
                 press CancelButton
                 press SelectorButton
                 press GuestButton
                 shot guest.png
                 press OKButton
                 press LoginButton
                 patience 20
                 phase 40)");
    }
    void buy(int product) {
        // Called directly, requestOTP has no screen in front of it that would show the busy sign,
        // so it is raised here; tests then check that the purchase takes it down.
        CPlatform::getInstance()->viewIndicate();
        client()->requestOTP(product);
    }
    int64_t serversCash() { return session->servers().game.accountData().cash; }
    // Sends one request and gives its result, or -1 if no answer comes within the second that is
    // played. The callback writes to the local variable, which outlives that wait. The call
    // through operator-> hands the request a plain pointer, as the member functions and lambdas
    // passed in expect.
    int resultOf(const std::function<void(CWebClient*)>& request) {
        int result = -1;
        request(CWebClient::ask(game(), [&](int answer) { result = answer; }).operator->());
        EXPECT_TRUE(play("wait 1"));
        return result;
    }

    static CWebClient* client() { return CWebClient::getInstance(); }
    // Hides the game() that the other played tests take from the same base class. This one returns
    // a pointer, hence the arrows in this file.
    static CGlobalData* game() { return CGlobalData::getInstance(); }
};

}  // namespace

// ---- Guests and members

TEST_F(AccountRoadsTest, AGuestLinksHisVillageAndSignsOut) {
    enterAsGuest();
    ASSERT_TRUE(play("asked GuestLogin 1\n asked AuthLogin 0"));
    EXPECT_TRUE(Settings::getBool("isGuestMode"));

    ASSERT_TRUE(play("press PlatformLoginButton\n asked ChangeGuest2RegularMember 1\n gone PlatformLoginButton"));
    EXPECT_FALSE(Settings::getBool("isGuestMode"));
    EXPECT_NE(Settings::getText("KM_KA_ID"), "");
    EXPECT_EQ(session->servers().game.accountData().platformId, Settings::getText("KM_KA_ID"));

    SnsLoginLayer::logout();
    ASSERT_TRUE(play("expect IntroScene"));
    EXPECT_EQ(Settings::getText("KM_KA_ID"), "");
    EXPECT_FALSE(Settings::getBool("isFirstLoginCheck"));
    EXPECT_FALSE(Settings::getBool("Agreed_UserDefaultKey"));
}

TEST_F(AccountRoadsTest, ANewPlayerOnTheSameDeviceHasNothingOfTheOneBefore) {
    launchVeteran();
    session->servers().game.changeAccount([](Server::World& world) { world.account.guildCoins = 7; });
    enter();
    ASSERT_EQ(game()->userPoint->guildCoins, 7);
    ASSERT_TRUE(play("press SettingsButton\n press LogoutButton\n press OKButton\n expect IntroScene"));
    session->servers().game.changeAccount([](Server::World& world) {
        // The assignment goes through the base class AccountData, so that part of the account is
        // replaced and its unnamed fields fall back to their defaults. The game isn't restarted in
        // between: the 7 guild coins still in the client's memory would show up if the login
        // didn't clear them.
        static_cast<Server::AccountData&>(world.account) = {.session = {.accountId = 700'002}};
    });
    ASSERT_TRUE(play(R"(include ToTheTitle.play
                        press LoginButton
                        include SkipThePrologue.play
                        wait 0.5
                        press NicknameField
                        type Arthur
                        enter
                        press OKButton
                        phase 40)"));
    EXPECT_EQ(game()->userPoint->guildCoins, 0);
    EXPECT_TRUE(game()->friendInfo->friends.empty());
    EXPECT_TRUE(game()->boughtCashItems.empty());
}

TEST_F(AccountRoadsTest, AGuestSignsInFromTheLinksFirstPage) {
    enterAsGuest();
    ASSERT_TRUE(play(R"(press SettingsButton
                        press AccountLinkButton
                        press SignInButton
                        asked ChangeGuest2RegularMember 1
                        gone PlatformLoginButton
                        press SettingsButton
                        press AccountLinkButton
                        expect LeftChoiceButton)"));
    EXPECT_FALSE(Settings::getBool("isGuestMode"));
}

TEST_F(AccountRoadsTest, AGuestWhoseChannelHasAVillageStaysAGuest) {
    enterAsGuest();
    ASSERT_TRUE(play("trouble ChangeGuest2RegularMember result=103"));
    ASSERT_TRUE(play("press PlatformLoginButton\n expect OKButton\n press OKButton\n wait 2\n gone IntroScene"));
    EXPECT_FALSE(SnsLoginLayer::getLoginState());
    EXPECT_TRUE(Settings::getBool("isGuestMode"));
}

TEST_F(AccountRoadsTest, ATransferCodeWorksForFiveMinutesAndLeavingEndsInTheIntro) {
    enterAsGuest();
    emptyTheScene();
    auto newCode = [&] {
        EXPECT_EQ(resultOf(&CWebClient::reqInterLockCode), 0);
        return session->servers().game.accountData().transferCode;
    };
    auto use = [&](const std::string& code) { return resultOf([&](CWebClient* c) { c->interLockLogin(code); }); };
    std::string code = newCode();
    EXPECT_EQ(use("WRONG"), 113);
    // One second more than the five minutes. An unknown code gives 113 and an expired one 114,
    // while a newly issued one works, so the expiry belongs to the code and not to the account.
    ASSERT_TRUE(play("wait 301"));
    EXPECT_EQ(use(code), 114);
    EXPECT_EQ(use(newCode()), 0);

    client()->AuthLeave();
    EXPECT_TRUE(play("expect IntroScene\n account leaving true"));
}

// ---- Purchases

TEST_F(AccountRoadsTest, APurchaseIsCreditedOnce) {
    launchVeteran();
    enter();
    EXPECT_EQ(game()->getIapInfo_price_primaryKey(2), "$4.99");
    int64_t before = game()->GetCash();
    buy(2);
    ASSERT_TRUE(play("asked GetDasQuinPurchaseVerify 1\n asked GetMailList 2\n gone BusyIndicator"));
    EXPECT_GT(game()->GetCash(), before);
    EXPECT_EQ(game()->GetCash(), serversCash());
    EXPECT_EQ(game()->getCashItemCount(2), 1);
    EXPECT_FALSE(hasOpenPurchase());

    // The second login must not verify the purchase again: the count of requests stays at 1 and no
    // notice is due.
    enter("restart\n include LogIn.play");
    EXPECT_TRUE(play("asked GetDasQuinPurchaseVerify 1"));
    EXPECT_FALSE(game()->remainNotice.isDue);
}

TEST_F(AccountRoadsTest, WhatWasPaidBeforeTheGameEndedComesWithTheNextLogin) {
    launchVeteran("forgets");
    enter();
    int64_t before = game()->GetCash();
    buy(2);
    // The store was asked but reported nothing, so the purchase stays open and the server's cash
    // unchanged. The next login finds it, has it credited once and tells the player.
    ASSERT_TRUE(play("asked BeforeGetOneStorePurchaseVerify 1"));
    EXPECT_TRUE(hasOpenPurchase());
    EXPECT_EQ(serversCash(), before);

    enter("restart\n include LogIn.play");
    EXPECT_GT(game()->GetCash(), before);
    EXPECT_EQ(game()->GetCash(), serversCash());
    EXPECT_EQ(game()->getCashItemCount(2), 1);
    EXPECT_FALSE(hasOpenPurchase());
    EXPECT_TRUE(play("expect *has arrived*500 Rubies\n shot arrived.png"));
}

TEST_F(AccountRoadsTest, WhoPaysForTooLongCanBeginAnewAndHasHisGoods) {
    launchVeteran("forgets");
    enter();
    const int64_t before = game()->GetCash();
    buy(2);
    // Away for 400 seconds, past the limit of 300, the player gets the message to begin anew. The
    // store's report arrives while that message is still up, and the goods must be announced in
    // the intro all the same.
    ASSERT_TRUE(play("asked BeforeGetOneStorePurchaseVerify 1\n away 400\n expect OKButton"));
    ActivityReports::current().afterDasQuinIAPBuy();
    ASSERT_TRUE(play("wait 1\n press OKButton\n expect IntroScene\n expect *has arrived*500 Rubies"));
    EXPECT_GT(game()->GetCash(), before);
}

TEST_F(AccountRoadsTest, APackageThatWasPaidAndComesLateIsNotOfferedAgain) {
    launchVeteran("forgets");
    enter();
    struct Offer {
        const char *way, *buy, *bought;
    };
    constexpr Offer offers[] = {
        {"press DevelopmentQuestButton\npress SecondPackageTab", "press PurchaseButton", "expect SoldOutSprite"},
        {"press PackageButton\nexpect Bought (0/1)", "press BuyButton", "expect Bought (1/1)"}};
    for (const auto& [way, buy, bought] : offers) {
        ASSERT_TRUE(play(way));
        ASSERT_TRUE(play(buy));
        ASSERT_TRUE(play("wait 2"));
        // With no report coming, the busy sign would stay up and block the second press. That
        // press settles the open purchase instead of starting another: two presses for each of the
        // two offers, and yet BeforeGetOneStorePurchaseVerify is asked twice in all.
        CPlatform::getInstance()->hideForAll();  // the store has gone without a word
        ASSERT_TRUE(play(buy));
        ASSERT_TRUE(play("press OKButton\nexpect *has arrived*\npress OKButton"));
        EXPECT_TRUE(play(bought));
        EXPECT_TRUE(play("wait 0.5\nback\nwait 1"));
    }
    EXPECT_TRUE(play("asked BeforeGetOneStorePurchaseVerify 2"));
}

TEST_F(AccountRoadsTest, ACancelledPurchaseCostsNothingAndBlocksNoOther) {
    launchVeteran("cancels");
    enter();
    int64_t before = game()->GetCash();
    buy(2);
    ASSERT_TRUE(play("asked BeforeGetOneStorePurchaseVerify 1\n gone BusyIndicator"));
    // A cancelled purchase still counts as open until the player agrees to have it looked up. The
    // answer is that nothing was paid, so it is closed without a single GetDasQuinPurchaseVerify.
    ASSERT_TRUE(hasOpenPurchase());

    tryHandleIncompletedPurchase();
    ASSERT_TRUE(
        play("expect *look for a purchase*\n shot looking.png\n press OKButton\n"
             "expect No payment*\n press OKButton\n asked GetDasQuinPurchaseVerify 0"));
    EXPECT_FALSE(hasOpenPurchase());
    EXPECT_EQ(serversCash(), before);
}

TEST_F(AccountRoadsTest, TheOtherStoresReceiptsAndCouponsCountOnce) {
    launchVeteran();
    enter();
    // One receipt for each kind of store, all for the same product but numbered 1 to 4, so the
    // count of bought items must rise by one with each.
    const std::function<void(CWebClient*)> receipts[] = {
        [](auto* c) { c->requestReceiptConfirm_onestore("qdrv_gold_2", "app", "signed", "1"); },
        [](auto* c) { c->requestReceiptConfirm_google("key", "message", "signed", "qdrv_gold_2", "2"); },
        [](auto* c) { c->requestReceiptConfirm_apple("qdrv_gold_2", "signed", "3"); },
        [](auto* c) { c->requestReceiptConfirm_cc("qdrv_gold_2", "4"); },
    };
    for (int bought = 0; const auto& receipt : receipts) {
        EXPECT_EQ(resultOf(receipt), 0);
        EXPECT_EQ(game()->getCashItemCount(2), ++bought);
        EXPECT_EQ(game()->GetCash(), serversCash());
    }
    for (auto [coupon, text] :
         {std::pair{"WELCOME", "The present is*"}, {"WELCOME", "*used already."}, {"X", "*doesn't work."}}) {
        client()->sendCouponNumber(coupon);
        ASSERT_TRUE(play(formatted("expect %s\n press OKButton", text)));
    }
}

TEST_F(AccountRoadsTest, WhatTheStoreReportsAtTheLaunchWaitsForTheVillage) {
    launchVeteran();
    ASSERT_TRUE(play("include ToTheTitle.play"));
    // Four reports, three requests: the one without a signature is refused, the signed one brings
    // 500 Rubies, its repetition sends nothing, and qdrv_gold_3 brings 1,000. All are kept until
    // phase 100, where the count must still be 0.
    for (const char* signature : {"", "signed", "signed"})  // the server refuses the first one
        ActivityReports::current().reqIapAuth("key", "message", signature, "qdrv_gold_2", "1");
    ActivityReports::current().reqIapAuth("key", "message", "signed", "qdrv_gold_3", "2");
    ActivityReports::current().afterDasQuinIAPBuy();
    enter(R"(press LoginButton
             patience 20
             phase 100
             asked GetAOSPurchaseVerify 0
             expect *has arrived*500 Rubies
             shot left-over.png
             press OKButton
             expect *has arrived*1,000 Rubies
             press OKButton
             asked GetAOSPurchaseVerify 3
             agree)");
}

TEST_F(AccountRoadsTest, AMessageOfTheStoreHoldsUpNoLogin) {
    launchVeteran();
    ASSERT_TRUE(play("include TouchTheTitle.play\n asked GetUserInfo 1"));
    ActivityReports::current().remainPopup();
    ASSERT_TRUE(play("expect Your purchase couldn't*\n wait 1"));
    // The message is left unanswered on purpose: loading has to reach phase 100 behind it.
    EXPECT_TRUE(play("phase 100\n agree"));
}

TEST_F(AccountRoadsTest, TheShopSellsOnAfterTheStoreHasFailed) {
    launchVeteran("forgets");
    enter("include LogIn.play");
    ASSERT_TRUE(play("open 300"));
    auto buy = [&](auto report) {
        // This store reports nothing by itself, so the test clears the flag of a running purchase
        // before the press and then makes the report itself.
        Settings::set("isPurchasingDasQuin", false);
        ASSERT_TRUE(play("press BuyButton_01\n wait 1"));
        report(ActivityReports::current());
    };
    buy([](ActivityReports& store) { store.iapFail(); });
    ASSERT_TRUE(play("expect The store couldn't*\n press OKButton"));
    buy([](ActivityReports& store) { store.remainPopup(); });
    ASSERT_TRUE(play("expect Your purchase couldn't*\n press OKButton"));
    // The same receipt twice: the first is thanked for, the second is recognised as delivered.
    for (const char* answer : {"Thank you*", "*delivered already."}) {
        buy([](ActivityReports& store) { store.reqIapAuth("key", "message", "signed", "qdrv_gold_1", "1"); });
        ASSERT_TRUE(play(formatted("expect %s\n press OKButton", answer)));
    }
    EXPECT_TRUE(play("press SubTabButton_1\n expect Bag of Gold\n agree"));
}

// ---- Away, and abroad

TEST_F(AccountRoadsTest, AnIdlePlayerIsLoggedOutAndCanComeBack) {
    launchVeteran();
    ASSERT_TRUE(play("include LogIn.play"));
    emptyTheScene();
    // 29 KeepAlive requests in 1790 seconds fit one a minute. Ten seconds later the half hour is
    // full and the notice appears; from then on the count stays at 29, and within 130 seconds the
    // logout follows. AuthLogin stands at 2 after the player has come back.
    ASSERT_TRUE(play(R"(wait 1790
                        asked KeepAlive 29
                        asked AuthLogout 0
                        wait 10
                        expect ui_waiting_info_text_01.png
                        shot idle.png
                        wait 130
                        asked KeepAlive 29
                        asked AuthLogout 1
                        press OKButton
                        expect IntroScene
                        patience 30
                        phase 40
                        asked AuthLogin 2)"));
}

TEST_F(AccountRoadsTest, AVisitFillsTheFriendsStateAndLeavesThePlayersAlone) {
    launchVeteran();
    enter();
    auto summary = [](const CGlobalData& state) {
        // The tuple holds copies, so the summary taken before the visit doesn't change along with
        // the state it describes.
        return std::tuple(state.nickname, state.GetLevel(), state.GetCash(), state.buildings.size(),
                          state.heroList.size(), state.postList.size());
    };
    auto own = summary(*game());
    CUserGlobalData* visited = CUserGlobalData::getInstance();
    visited->getVisitFriendDatas(2001);
    // The second played inside resultOf also gives the visit's own answer time to arrive before
    // the friend's state is checked. The mail asked for here belongs to the player, so the
    // friend's list must stay empty.
    ASSERT_EQ(resultOf(&CWebClient::GetPostList), 0) << "the server knows him by his own id";

    EXPECT_NE(visited->nickname, "");
    EXPECT_NE(visited->nickname, game()->nickname);
    EXPECT_GT(visited->buildings.size(), 5u);
    EXPECT_FALSE(visited->heroList.empty());
    EXPECT_TRUE(visited->postList.empty());
    EXPECT_EQ(summary(*game()), own);
    // The friend's state is a single shared object and would otherwise last into the next test.
    CUserGlobalData::destroyInstance();
}
