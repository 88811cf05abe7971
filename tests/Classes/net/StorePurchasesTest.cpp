/*
 * Purchases are played through from the pressed price to the closed order, with the phone's calls
 * caught and the server's answers given by hand. requestOTP() gets a key and opens the store, the
 * store reports through GameReports, and the receipt goes to the server, whose result decides
 * whether iap_consume closes the order. A receipt that no purchase is waiting for stays in
 * ReceiptQueue until sendNext(). That queue, the settings and the busy indicator are shared state,
 * so the tests check what each ending leaves in them. One test drives all this at random against a
 * small model of store and server.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/GameReports.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/purchases/ReceiptQueue.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/Singleton.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/data/records/ShopRecords.h"
#include "Classes/net/requests/Sending.h"
#include "Classes/net/wire/RequestQueue.h"
#include "engine/services/Settings.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/data/QuestTest.h"
#include "tests/support/CaughtCalls.h"

#include <deque>
#include <random>

namespace {

class StorePurchasesTest : public QuestTest {
protected:
    StorePurchasesTest() {
        reports.initIapPrice();
        // The purchase report further down carries this price as 1100, without the currency sign
        // and the comma.
        reports.setIapPrice("qdrv_gold_2", "₩1,100");
        GameStatus = G_STATUS_VILLAGE;
    }

    /// The player presses a product's button.
    void buy(int product) {
        // The indicator goes up before the key is asked for, so whatever ends the purchase has to
        // bring the count back to 0.
        CPlatform::getInstance()->viewIndicate();
        client->requestOTP(product);
    }
    /// As the village does when nothing covers it.
    static void sendNextReceipt() { ReceiptQueue::getInstance()->sendNext(); }

    // Compares the whole call with its arguments, so "iap_consume " matches only a call with an
    // empty product.
    bool called(std::string_view call) const { return std::ranges::count(phone.calls, call) > 0; }
    /// The key of its text; the alert goes.
    std::string takeAlert() {
        for (Node* child : scene->children())
            if (auto* alert = dynamic_cast<Utility::CAlertPopupLayer*>(child)) {
                std::string text(alert->getMessageText()->text());
                // Returns right after closing, so that the loop does not go on over a list of
                // children that the alert may have left. Without an alert the text is empty.
                alert->close();
                return text;
            }
        return "";
    }

    GameReports reports;
    CaughtCalls phone;
    CWebClient* client = CWebClient::getInstance();
};

/// A store that sells nothing of which a purchase is open, and closes whatever is, if it has reported it in this run.
/// It reports what is paid late and more than once, also when it was closed long since. The server refuses some
/// receipts for a while, and loses answers.
class MeanStoreTest : public StorePurchasesTest {
protected:
    // What the store and the server know of one payment. Open lasts until the game closes it,
    // delivered is set by the server's result 0, and reported holds for the current run only.
    struct Order {
        std::string product, number;
        bool isOpen = true;
        bool isDelivered = false;
        bool isReported = false;
    };

    // Draws from the seeded generator, so a seed repeats its whole run. Adding, removing or
    // reordering calls changes what each seed plays.
    bool oneIn(int count) { return random() % count == 0; }
    bool isBusy() const { return CPlatform::getInstance()->referenceCount() > 0; }
    // The first match is enough, because sell() adds no order for a product while one of it is
    // open.
    Order* openOrder(std::string_view product) {
        auto found = std::ranges::find_if(orders, [&](Order& each) { return each.isOpen && each.product == product; });
        return found == orders.end() ? nullptr : &*found;
    }

    void report(Order& order) {
        order.isReported = true;
        reports.reqIapAuth("key", "message", "signature", order.product, order.number);
    }
    void sell(int key) {
        buy(key);
        requests.answer(Command::BeforeGetOneStorePurchaseVerify, 0, Value::map({{"tid", "T1"}}));
        const std::string product = "qdrv_gold_" + std::to_string(key);
        // A product with an open order cannot be sold again, so the store answers the purchase
        // with the old one. Otherwise one in four is cancelled, and half of the paid ones are
        // reported only later.
        if (Order* leftOver = openOrder(product)) return report(*leftOver);
        if (oneIn(4)) return reports.payProduct(ActivityReports::cancelled);
        // The number is the order's index, taken before it is added: the first is "0".
        // answerReceipt() finds the order by it again.
        orders.push_back({product, std::to_string(orders.size())});
        if (oneIn(2)) report(orders.back());
    }
    void closeWhatIsSettled() {
        // Takes the calls out first, so no closing is counted twice. The prefix has 12 characters,
        // which leaves "qdrv_gold_2" of "iap_consume qdrv_gold_2".
        for (const std::string& call : std::exchange(phone.calls, {}))
            if (call.starts_with("iap_consume "))
                if (Order* order = openOrder(call.substr(12)); order && order->isReported) {
                    // Closing ends the store's reports of this order at the next launch, so one
                    // that is closed before its delivery would never be made good.
                    EXPECT_TRUE(order->isDelivered) << "order " << order->number << " is paid and lost";
                    order->isOpen = false;
                }
    }

    void answerReceipt(bool isSound) {
        if (requests.count(Command::GetAOSPurchaseVerify) == 0) return;
        Order& order = orders[requests.last().document["marketOrderID"].toInt()];
        // An order that was delivered before gets 60000. Otherwise it is 0, or 902 now and then
        // while the server is not sound.
        int result = order.isDelivered ? 60000 : 0;
        if (!isSound && result == 0 && oneIn(4)) result = 902;
        // Must come before the answer can get lost in the next line: the server has delivered, the
        // game does not know it, and the next try is answered with 60000.
        order.isDelivered |= result == 0;
        if (!isSound && oneIn(4)) return beginAnew();
        requests.answer(Command::GetAOSPurchaseVerify, result);
        // Also removes requests that followed the answer, so the next call does not take an
        // answered receipt for an open one.
        requests.clear();
        takeAlert();
    }
    // Ends the session within the same run: the receipt queue keeps what it holds, and the store
    // reports nothing anew.
    void beginAnew() {
        client->forgetSession();
        requests.clear();
        CPlatform::getInstance()->hideForAll();
    }
    void launchAgain() {
        beginAnew();
        // A new run starts with an empty queue and learns of unsettled orders from the store
        // alone, which reports the open ones once more.
        Singleton<ReceiptQueue>::destroy();
        for (Order& order : orders) {
            order.isReported = false;
            if (order.isOpen) report(order);
        }
    }

    std::deque<Order> orders;
    std::mt19937 random;
};

}  // namespace

TEST_F(StorePurchasesTest, EachStoreOpensWithItsKindOfKey) {
    client->requestOTP(2);
    requests.answer(Command::BeforeGetOneStorePurchaseVerify, 0, Value::map({{"tid", "T7"}}));
    EXPECT_TRUE(called("dasquin_StartPurchase T7 qdrv_gold_2 1 qdrv1"));
    EXPECT_EQ(Settings::getText("OTP"), "T7");
    EXPECT_EQ(Settings::getText("OTP_TIME"), "20240504");

    // This store gets its key from the server too, but is opened by iap_buy. Google Play below
    // needs no key: it is opened with the fixed word TID, and the count of requests stays at 2.
    client->platformType = Channel::GooglePlay;
    client->marketType = MarketType::CcStore;
    client->requestOTP(3);
    requests.answer(Command::BeforeGetOneStorePurchaseVerify, 0, Value::map({{"tid", "T8"}}));
    EXPECT_TRUE(called("iap_buy T8 qdrv_gold_3"));

    client->marketType = MarketType::GooglePlay;
    client->requestOTP(4);
    EXPECT_TRUE(called("iap_buy TID qdrv_gold_4"));
    EXPECT_EQ(Settings::getText("OTP"), "OTP");
    EXPECT_EQ(requests.all().size(), 2u);

    CPlatform::getInstance()->viewIndicate();
    // An empty product name means that the player has cancelled. The saved key goes and no receipt
    // is sent.
    reports.afterBuy("", "", "", "");
    frames(1);
    EXPECT_EQ(Settings::getText("OTP"), "") << "the player has cancelled";
    EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 0);
    EXPECT_EQ(requests.all().size(), 2u);
}

TEST_F(StorePurchasesTest, AKeyOpensTheStoreForNoOtherProduct) {
    buy(2);
    frames(1);
    // The key request for product 2 is still unanswered here and has to leave the queue. If it
    // stayed, the answer below would go to it, and the request for product 3 would be left
    // waiting.
    reports.payProduct(ActivityReports::cancelled);  // once more, for an earlier purchase
    buy(3);
    requests.answer(Command::BeforeGetOneStorePurchaseVerify, 0, Value::map({{"tid", "T3"}}));
    EXPECT_TRUE(called("dasquin_StartPurchase T3 qdrv_gold_3 1 qdrv1"));
    EXPECT_TRUE(client->queue().waiting().empty()) << "that was the key of the first one";
}

TEST_F(StorePurchasesTest, NothingIsSoldBeforeTheStoreHasNamedItsProducts) {
    game->products.clear();
    buy(2);
    EXPECT_EQ(requests.commands(), std::vector<Command>());
    EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 0);
    EXPECT_EQ(takeAlert(), "kelMorPopViewLayer_158");
}

TEST_F(StorePurchasesTest, ARefusedKeyOpensNoStore) {
    client->requestOTP(2);
    requests.answer(Command::BeforeGetOneStorePurchaseVerify, 7);
    EXPECT_EQ(takeAlert(), "CWebClient_003");
    EXPECT_FALSE(Settings::has("OTP"));
}

TEST_F(StorePurchasesTest, AGoodReceiptIsBookedOnceAndNeverLogged) {
    CMissionData* quest = addQuest(1, QUEST_TYPE::CashBought, PERIOD_TYPE::Permanent, {5000});
    // The reply names the new total of 1200, so the quest for bought cash moves on by 1200 - 1000
    // = 200.
    game->SetCash(1000);
    buy(2);
    // No key has been answered in this test, so one is put in by hand to show that booking the
    // receipt clears it.
    Settings::set("OTP", "OTP");
    reports.reqIapAuth("key", "secret message", "secret signature", "qdrv_gold_2", "order");
    requests.answer(Command::GetAOSPurchaseVerify, 0,
                    Value::map({{"list", 1}, {"primaryKey", 2}, {"buyCount", 3}, {"updatedCash", 1200}}));
    frames(1);

    EXPECT_EQ(game->GetCash(), 1200);
    EXPECT_EQ(quest->progress, 200);
    EXPECT_EQ(game->getCashItemCount(2), 3);
    EXPECT_EQ(requests.count(Command::GetMailList), 1);
    EXPECT_TRUE(called("iap_consume qdrv_gold_2"));
    EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 0);
    EXPECT_TRUE(called("adbrix_purchase  Ruby_500 1100"));
    EXPECT_TRUE(called("sendEvent SHOP BUY_CASH Ruby_500"));
    EXPECT_EQ(Settings::getText("OTP"), "");
    EXPECT_TRUE(game->remainNotice.isDue) << "no shop is open";
    EXPECT_EQ(game->remainNotice.productNumber, 2);
    for (const std::string& line : files.log.lines) EXPECT_EQ(line.find("secret"), line.npos) << line;
}

TEST_F(StorePurchasesTest, ThePackagePopupThanksAtOnce) {
    // With the package popup open the thanks appear at once as an alert. In the test before, with
    // no shop open, a notice was left due instead.
    backKey().pushSubSeq(BackCode::Package);
    client->marketType = MarketType::CcStore;
    buy(7);
    reports.afterBuy("qdrv_gold_7", "", "", "N1");
    requests.answer(Command::GetCCPlayPurchaseVerify, 0);
    EXPECT_EQ(takeAlert(), "kelMorStoreLayer_041");
    EXPECT_TRUE(called("sendEvent SHOP BUY_PKG Pkg_001"));
    EXPECT_TRUE(game->firstPackageBought);
    EXPECT_FALSE(game->remainNotice.isDue);
}

TEST_F(StorePurchasesTest, OnlyAFinalRefusalGivesThePurchaseUp) {
    struct Case {
        int result;
        // A final result clears the saved key, while 7 keeps it for another try. Of the final
        // ones, 60000 leaves no notice, for those goods have been delivered before.
        bool isFinal;
        const char* text;
        bool isNoted;
    };
    for (Case each : {Case{7, false, "CWebClient_015", false},
                      {60000, true, "CWebClient_027", false},
                      {60001, true, "CWebClient_015", true},
                      {902, true, "CWebClient_015", true}}) {
        SCOPED_TRACE(each.result);
        phone.calls.clear();
        game->remainNotice = {};
        backKey().reset();
        Settings::set("OTP", "T1");
        client->ReqOneStorePurchaseVerifyRemainTran();
        requests.answer(Command::GetOneStorePurchaseVerifyRemainTran, each.result);
        frames(1);
        EXPECT_EQ(Settings::getText("OTP").empty(), each.isFinal);
        EXPECT_EQ(game->remainNotice.isDue, each.isNoted);

        // The same results again, now for a receipt that a purchase is waiting for. The 99 in the
        // refusal must not be booked, so the cash stays at 0.
        buy(2);
        reports.afterBuy("qdrv_gold_2", "app", "sign", "N1");
        requests.answer(Command::GetOneStorePurchaseVerify, each.result, Value::map({{"updatedCash", 99}}));
        EXPECT_EQ(called("iap_consume qdrv_gold_2"), each.result == 60000) << "all else is paid back or reported again";
        EXPECT_EQ(takeAlert(), each.text);
        // Puts the village back for the next case while reading what this one has set.
        EXPECT_EQ(std::exchange(GameStatus, G_STATUS_VILLAGE) == G_STATUS_NETWORK_ERROR, !each.isFinal);
        EXPECT_EQ(game->GetCash(), 0);
    }
}

TEST_F(StorePurchasesTest, WhatAnEarlierRunHasLeftOverIsBookedOneByOne) {
    // Both receipts have the number "aaaa" but differ in product and signature, so they count as
    // two. Reporting them a second time adds nothing, and the third sendNextReceipt() finds the
    // queue empty.
    for (int report = 0; report < 2; ++report) {
        reports.reqIapAuth("key", "message", "signature 2", "qdrv_gold_2", "aaaa");
        reports.reqIapAuth("key", "message", "signature 3", "qdrv_gold_3", "aaaa");
    }
    EXPECT_EQ(requests.commands(), std::vector<Command>()) << "he may not even be logged in";

    sendNextReceipt();
    requests.answer(Command::GetAOSPurchaseVerify, 0);
    EXPECT_EQ(game->getCashItemCount(2), 1);
    EXPECT_EQ(game->remainNotice.productNumber, 2);
    EXPECT_FALSE(called("iap_consume qdrv_gold_3"));
    sendNextReceipt();
    requests.answer(Command::GetAOSPurchaseVerify, 0);
    EXPECT_EQ(game->getCashItemCount(3), 1);
    EXPECT_EQ(game->remainNotice.productNumber, 3);
    EXPECT_TRUE(called("iap_consume qdrv_gold_3"));
    sendNextReceipt();
    EXPECT_EQ(requests.count(Command::GetAOSPurchaseVerify), 2);
}

TEST_F(StorePurchasesTest, WhatWasLeftOverMayAnswerANewPurchaseOfItsProduct) {
    auto report = [&] { reports.reqIapAuth("key", "message", "signature", "qdrv_gold_2", "order"); };
    report();
    buy(2);
    // The purchase takes the receipt that was waiting already, and the repeats must not send it
    // again.
    for (int repeated = 0; repeated < 2; ++repeated) report();  // the store sells none before that one is settled
    requests.answer(Command::GetAOSPurchaseVerify, 0);
    EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 0);
    sendNextReceipt();
    EXPECT_EQ(requests.count(Command::GetAOSPurchaseVerify), 1);
}

TEST_F(StorePurchasesTest, AReceiptThatIsReportedOnceMoreClosesNoNewerPurchase) {
    auto report = [&](const char* order) { reports.reqIapAuth("key", "message", "signature", "qdrv_gold_2", order); };
    auto closings = [&] { return std::ranges::count(phone.calls, "iap_consume qdrv_gold_2"); };
    buy(2);
    report("first");
    requests.answer(Command::GetAOSPurchaseVerify, 0);
    EXPECT_EQ(closings(), 1);

    buy(2);
    report("first");
    // As a rule 60000 closes the order, but this one was closed above. iap_consume names only the
    // product, so a second call would hit the newer order.
    requests.answer(Command::GetAOSPurchaseVerify, 60000);
    EXPECT_EQ(closings(), 1) << "the store would close the second one, which it has not reported yet";
    report("second");
    sendNextReceipt();
    requests.answer(Command::GetAOSPurchaseVerify, 0);
    EXPECT_EQ(closings(), 2);
}

TEST_F(MeanStoreTest, DeliversEveryPaymentInTheEnd) {
    for (uint32_t seed = 0; seed < 40; ++seed) {
        SCOPED_TRACE(seed);
        random.seed(seed);
        orders.clear();
        launchAgain();
        for (int step = 0; step < 200; ++step) {
            if (!isBusy() && oneIn(3)) sell(2 + random() % 2);
            if (!orders.empty() && oneIn(3)) report(orders[random() % orders.size()]);
            if (!isBusy() && oneIn(2)) sendNextReceipt();
            answerReceipt(false);
            closeWhatIsSettled();
            if (oneIn(40)) oneIn(2) ? launchAgain() : beginAnew();
        }
        // The last part has no refusals and no lost answers. Each pass settles at most one
        // receipt, so as many passes as there are orders have to be enough.
        launchAgain();
        for (size_t left = 0; left < orders.size(); ++left) {
            sendNextReceipt();
            answerReceipt(true);
            closeWhatIsSettled();
        }
        for (const Order& order : orders) EXPECT_TRUE(order.isDelivered && !order.isOpen) << order.number;
        EXPECT_FALSE(isBusy());
        // Stops at the first seed that fails, which SCOPED_TRACE names.
        if (HasFailure()) break;
    }
}

TEST_F(StorePurchasesTest, TheStoreMayCallTheProductByAnyName) {
    Deployment::override("storeNumber_99", "0900000001");
    Deployment::override("storeNumber_01", "0900000001");
    // Called once more because the fixture did so before the overrides were set.
    reports.initIapPrice();
    client->platformType = Channel::GooglePlay;
    client->marketType = MarketType::OneStore;
    int bought = 0;
    for (const char* name : {"Ruby_300", "qdrv_gold_1", "0900000001", "a name of its own"}) {
        SCOPED_TRACE(name);
        buy(1);
        // The name serves as the order number too, so each round brings a new receipt. It is
        // reported before the key is answered, and its request waits behind that for the key.
        reports.afterBuy(name, "app", "sign", name);
        requests.answer(Command::BeforeGetOneStorePurchaseVerify, 0, Value::map({{"tid", "T1"}}));
        EXPECT_TRUE(called("iap_buy T1 0900000001"));
        requests.answer(Command::GetOneStorePurchaseVerify, 0);
        EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 0);
        EXPECT_EQ(game->getCashItemCount(1), ++bought);
    }
}

TEST_F(StorePurchasesTest, AReceiptWaitsForTheAccountThatHasPaid) {
    auto report = [&](const char* order) { reports.reqIapAuth("key", "message", "sign", "qdrv_gold_2", order); };
    auto sentOrder = [&] { return requests.last().document["marketOrderID"].toText(); };
    client->accountId = 1;
    // Belongs to account 1, which is signed in now. The two that come after forgetSession() have
    // no account yet and go to the next one that signs in.
    report("the first player's");
    client->forgetSession();
    report("the next player's");  // on the title, before his login
    report("another of his");

    client->accountId = 2;
    sendNextReceipt();
    EXPECT_EQ(sentOrder(), "the next player's");
    client->forgetSession();  // before an answer has come

    client->accountId = 1;
    // However often account 1 comes back, the receipts of account 2 are not sent in its name.
    for (int visit = 0; visit < 3; ++visit) {
        sendNextReceipt();
        EXPECT_EQ(sentOrder(), "the first player's");
    }
    client->forgetSession();

    client->accountId = 2;
    buy(2);
    // A receipt that answers a purchase is sent for whoever is buying, even if it was kept for
    // another account.
    report("the first player's");
    EXPECT_EQ(sentOrder(), "the first player's") << "or he would wait for ever";
}

TEST_F(StorePurchasesTest, WhatIsReportedOnTheTitleWaitsForWhoeverIsSignedInThen) {
    auto report = [&](const char* order) { reports.reqIapAuth("key", "message", "sign", "qdrv_gold_2", order); };
    auto logIn = [&](int64_t account, const char* name) {
        client->forgetSession();
        requests.clear();
        // On the title there is no account to keep a receipt for, so the name from getSnsID
        // decides. With "second" signed in nothing is sent; with "first" it leaves.
        phone.answers.set("getSnsID", name);
        client->accountId = account;
        sendNextReceipt();
    };
    phone.answers.set("getSnsID", "first");
    report("the first player's");

    logIn(2, "second");  // he has left the game to another one
    EXPECT_EQ(requests.commands(), std::vector<Command>());
    logIn(1, "first");
    EXPECT_EQ(requests.last().document["marketOrderID"].toText(), "the first player's");
}

TEST_F(StorePurchasesTest, EachOrderWithoutANumberIsToldApartByItsOwnReceipt) {
    client->marketType = MarketType::CcStore;
    for (auto [receipt, product] : {std::pair{"first receipt", "qdrv_gold_2"}, {"other receipt", "qdrv_gold_3"}}) {
        // Has to be set before afterBuy(). Both orders come with the number "aaaa", so the
        // beginning of the receipt is added: "first receipt" gives "aaaafirst".
        reports.setReceiptData(receipt);
        reports.afterBuy(product, "", "", "aaaa");
    }
    for (const char* order : {"aaaafirst", "aaaaother"}) {
        sendNextReceipt();
        EXPECT_EQ(requests.last().document["marketOrderID"].toText(), order);
        requests.answer(Command::GetCCPlayPurchaseVerify, 0);
    }
}

TEST_F(StorePurchasesTest, ARefusalOfWhatWasLeftOverDisturbsNobody) {
    for (auto [result, isDelivered] : {std::pair{60000, true}, {7, false}, {60001, false}, {902, false}}) {
        SCOPED_TRACE(result);
        phone.calls.clear();
        requests.clear();
        // The result doubles as the order number, so no case repeats the receipt of another.
        reports.afterBuy("qdrv_gold_2", "app", "sign", std::to_string(result));
        sendNextReceipt();
        // Nobody waits for this receipt, so its refusal must leave this indicator, the alerts and
        // the game's status alone.
        CPlatform::getInstance()->viewIndicate();  // somebody else's
        requests.answer(Command::GetOneStorePurchaseVerify, result);
        EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 1);
        CPlatform::getInstance()->hideIndicate();
        EXPECT_EQ(called("iap_consume qdrv_gold_2"), isDelivered);
        EXPECT_EQ(takeAlert(), "");
        EXPECT_EQ(GameStatus, G_STATUS_VILLAGE);
        sendNextReceipt();
        EXPECT_EQ(requests.count(Command::GetOneStorePurchaseVerify), 1) << "the next try is the store's";
    }
}

TEST_F(StorePurchasesTest, AReceiptOutlivesItsSession) {
    auto loginKeyOfReceipt = [&] { return requests.last().document["LoginKey"].toInt(); };
    client->loginKey = 17;
    buy(2);
    client->AuthLogOut();  // he was at his bank for too long
    requests.clear();
    reports.reqIapAuth("key", "message", "signature", "qdrv_gold_2", "order");
    EXPECT_EQ(requests.commands(), std::vector<Command>());
    client->forgetSession();

    client->loginKey = 18;
    // The receipt takes the login key of the session that sends it, 18 and not the 17 it was
    // bought under. After two sessions without an answer it is not sent a third time.
    sendNextReceipt();
    EXPECT_EQ(loginKeyOfReceipt(), 18);
    client->forgetSession();  // before an answer has come
    client->loginKey = 19;
    sendNextReceipt();
    EXPECT_EQ(loginKeyOfReceipt(), 19);
    client->forgetSession();
    requests.clear();
    sendNextReceipt();
    EXPECT_EQ(requests.commands(), std::vector<Command>()) << "it may be what the server breaks down at";
}

TEST_F(StorePurchasesTest, APriceThatIsPressedAsTheSessionEndsBeginsNothing) {
    game->networkErrorFlag = true;
    buy(2);
    EXPECT_EQ(requests.commands(), std::vector<Command>());
    EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 0) << "the message about it lies below the busy indicator";
}

TEST_F(StorePurchasesTest, ASignOutInTheStoreEndsThePurchase) {
    buy(2);
    requests.clear();
    client->forgetSession();
    EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 0);
    // The purchase has ended with the session, so this receipt has to wait and nothing is sent.
    reports.reqIapAuth("key", "message", "signature", "qdrv_gold_2", "order");
    EXPECT_EQ(requests.commands(), std::vector<Command>());
}

TEST_F(StorePurchasesTest, TheStoresOwnServiceIsAnsweredWithoutStallingTheQueue) {
    const std::tuple<int, const char*, const char*> answers[] = {
        {200, R"({"status":0,"product":[{"product_id":"a"},{"product_id":"b"}]})", ""},
        {200, R"({"status":0,"product":[]})", ""},
        {500, "", "CWebClient_017"},
        {200, "<html>", "CWebClient_018"},
        {200, R"({"status":9})", "CWebClient_019"}};
    for (auto [status, body, text] : answers) {
        backKey().reset();
        // Goes out in each round, which needs the answer before it to have freed the queue.
        // Failures show an alert of their own here, and a list without products must not close one
        // with an empty name.
        SendJsonPacket(Command::OneStoreReceiptService, RequestDocument());
        requests.answerAsIs(Command::OneStoreReceiptService, status, body);
        EXPECT_EQ(takeAlert(), text);
    }
    EXPECT_TRUE(called("iap_consume b"));
    EXPECT_FALSE(called("iap_consume "));
}

TEST_F(StorePurchasesTest, ACouponsResultIsShownAndClosesByTheBackKey) {
    for (auto [result, text] : {std::pair{0, "kelMorPopViewLayer_152"},
                                {60101, "kelMorPopViewLayer_285"},
                                {60102, "kelMorPopViewLayer_153"}}) {
        client->sendCouponNumber("AB");
        requests.answer(Command::RewardCoupon, result);
        // The notice is on the back key's stack and does not ignore the key, so the player can
        // close it that way.
        EXPECT_EQ(backKey().checkSubSeq(), BackCode::Notice);
        EXPECT_FALSE(backKey().ignoresKey());
        EXPECT_EQ(takeAlert(), text);
    }
}
