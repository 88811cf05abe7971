/*
 * Follows a purchase that was begun but never confirmed until it is delivered or given up. The
 * game asks the server for the list of paid products, has each of them verified, and books the
 * cash and items that come back. Empty lists are asked for again, six in all, before the purchase
 * counts as never paid. The fixture plays the server, and the tests check the open-purchase mark,
 * the busy sign and whether the login goes on, also after refusals, failed lists and a logout
 * midway.
 */
#include "Classes/app/GameStatus.h"
#include "Classes/app/purchases/PurchaseRecovery.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/wire/RequestRecord.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "engine/services/Settings.h"
#include "tests/support/CaughtCalls.h"
#include "tests/support/game/GameStateTest.h"

namespace {

constexpr Command list = Command::GetDasQuinPurchaseInfoList;
constexpr Command verify = Command::GetDasQuinPurchaseVerify;

class PurchaseRecoveryTest : public GameStateTest {
protected:
    // The check needs all of this: the products known, a session, the mark of an open purchase,
    // and the login status that the end of the check moves on from.
    PurchaseRecoveryTest() {
        game->setIapInfoList();
        CWebClient::getInstance()->isLoggedIn = true;
        Settings::set("isPurchasingDasQuin", true);
        GameStatus = G_STATUS_LOGIN;
    }

    /// Their keys count from 1.
    void listPaid(std::initializer_list<std::string_view> products, int result = 0) {
        // The wire format is a count in one byte, then for each product its key and its name in a
        // field of 128.
        RequestRecord record = RequestRecord().u8(std::ssize(products));
        for (int key = 0; std::string_view product : products) record.i64(++key).text16(product, 128);
        requests.answerRecord(list, result, record.bytes());
    }
    void deliver(int64_t cash, int primaryKey, int count) {
        // The cash is the new balance, not an amount to add: two deliveries of 1500 leave 1500.
        requests.answerRecord(verify, 0, RequestRecord().i64(0).i64(cash).u8(primaryKey).i32(count).bytes());
    }
    void listNothingSixTimes(int firstResult = 0) {
        for (int attempt = 0; attempt < 6; ++attempt) {
            // The given result applies to the first list alone; the other five succeed and are
            // empty.
            listPaid({}, attempt == 0 ? firstResult : 0);
            // After 55 frames the next request must not have gone out yet; the 10 frames below
            // carry it past the second. The sixth list ends the check, so the count stays at 6.
            frames(55);
            EXPECT_EQ(requests.count(list), attempt + 1) << "a second lies between two";
            EXPECT_EQ(busy(), attempt < 5);
            frames(10);
        }
        EXPECT_EQ(requests.count(list), 6);
    }
    static bool busy() { return CPlatform::getInstance()->referenceCount() > 0; }

    CaughtCalls phone;
};

}  // namespace

TEST_F(PurchaseRecoveryTest, TheLoginDeliversAllThatIsPaidAndGoesOnAfterTheLast) {
    ASSERT_TRUE(game->checkRemain());
    listPaid({"qdrv_gold_2", "qdrv_gold_9"});
    deliver(1500, 2, 4);
    // One delivery is still outstanding, so the login has to wait.
    EXPECT_EQ(GameStatus, G_STATUS_LOGIN);
    deliver(1500, 9, 1);

    EXPECT_EQ(requests.commands(),
              (std::vector{list, verify, verify, Command::GetLevelupPackageInfo, Command::GetMailList}));
    EXPECT_EQ(game->GetCash(), 1500);
    EXPECT_EQ(game->getCashItemCount(2), 4);
    EXPECT_EQ(game->getCashItemCount(9), 1);
    EXPECT_EQ(std::ranges::count(phone.calls, "sendEvent SHOP BUY_CASH qdrv_gold_2"), 1);
    EXPECT_EQ(std::ranges::count(phone.calls, "sendEvent SHOP BUY_PKG qdrv_gold_9"), 1);
    EXPECT_TRUE(game->remainNotice.isDue);
    // The notice names the product delivered last.
    EXPECT_EQ(game->remainNotice.productNumber, 9);
    EXPECT_FALSE(hasOpenPurchase());
    EXPECT_FALSE(busy());
    EXPECT_EQ(GameStatus, G_STATUS_LOADING);
}

TEST_F(PurchaseRecoveryTest, OneRefusalKeepsThePurchaseOpen) {
    game->checkRemain();
    listPaid({"qdrv_gold_2", "qdrv_gold_3"});
    // The refused product is not booked, but the next is still delivered and the login goes on.
    // The mark stays, so the refused one can be tried again.
    requests.answer(verify, 7);
    deliver(1000, 3, 1);
    EXPECT_EQ(game->GetCash(), 1000);
    EXPECT_EQ(game->getCashItemCount(2), 0);
    EXPECT_TRUE(hasOpenPurchase());
    EXPECT_FALSE(game->remainNotice.isDue);
    EXPECT_EQ(GameStatus, G_STATUS_LOADING);
}

TEST_F(PurchaseRecoveryTest, SixEmptyListsCloseAPurchaseThatWasNeverPaid) {
    game->checkRemain();
    listNothingSixTimes();
    EXPECT_FALSE(hasOpenPurchase());
    EXPECT_EQ(GameStatus, G_STATUS_LOADING);
}

TEST_F(PurchaseRecoveryTest, AListThatFailedMightHaveHeldIt) {
    game->checkRemain();
    // One failure among the six is enough to keep the mark, because the empty lists no longer
    // prove that nothing was paid.
    listNothingSixTimes(7);
    EXPECT_TRUE(hasOpenPurchase());
}

TEST_F(PurchaseRecoveryTest, TheCheckEndsWithItsSession) {
    // Ways to lose the session at different points of the check. An answer that arrives after the
    // logout must not start another list or open the village.
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"before the list has come", [&] { CWebClient::getInstance()->forgetSession(); }},
        {"after a list",
         [&] {
             CWebClient::getInstance()->AuthLogOut();
             listPaid({"qdrv_gold_2"});
         }},
        {"between two lists",
         [&] {
             listPaid({});
             CWebClient::getInstance()->AuthLogOut();
         }},
        {"after the last delivery",
         [&] {
             listPaid({"qdrv_gold_2"});
             CWebClient::getInstance()->AuthLogOut();
             deliver(500, 2, 1);
         }},
    };
    for (const auto& [when, end] : ends) {
        SCOPED_TRACE(when);
        requests.clear();
        CWebClient::getInstance()->isLoggedIn = true;
        game->checkRemain();
        frames(1);
        EXPECT_TRUE(busy());
        end();
        // Long enough for six lists a second apart, so a check that was still running would show
        // up in the count.
        frames(400);
        EXPECT_FALSE(busy());
        EXPECT_EQ(requests.count(list), 1);
        EXPECT_EQ(GameStatus, G_STATUS_LOGIN) << "no village opens";
    }
}

TEST_F(PurchaseRecoveryTest, OneStoreNeedsNoCheck) {
    CWebClient::getInstance()->marketType = MarketType::CcStore;
    EXPECT_FALSE(game->checkRemain());
    EXPECT_EQ(requests.count(list), 0);
}

TEST_F(PurchaseRecoveryTest, TheVillagesButtonShowsFromAFailureUntilTheRecovery) {
    auto hud = make<kelMorUILayer>();
    auto button = Node::create();
    // The button is found by its tag, 531, and starts hidden so that the failure has to show it.
    hud->addChild(button, 0, 531);
    button->setVisible(false);
    game->uiLayer = hud;

    SnsLoginLayer::afterDasquinIapBuy();
    listNothingSixTimes(7);
    EXPECT_TRUE(button->isVisible());
    EXPECT_TRUE(CPopupManager::getInstance()->isShowPopup());
    CPopupManager::getInstance()->closePopup();

    std::optional<bool> delivered;
    // The recovery first asks the player, so no new list is requested until OK is pressed. The
    // callback then hears whether the purchase was delivered.
    tryHandleIncompletedPurchase({game, [&](bool answer) { delivered = answer; }});
    EXPECT_EQ(requests.count(list), 6) << "not before the player's OK";
    scene->child<Utility::CAlertPopupLayer>("GenericPopupLayer")->didTouchOKButton();
    listPaid({"qdrv_gold_2"});
    deliver(500, 2, 1);
    EXPECT_EQ(delivered, true);
    EXPECT_FALSE(button->isVisible());
    EXPECT_TRUE(scene->childByName("RemainPopup"));
}

TEST_F(PurchaseRecoveryTest, APaymentThatComesLateIsToldByItsName) {
    // The check that follows a purchase needs no login in between; its delivery sets the notice as
    // well.
    SnsLoginLayer::afterDasquinIapBuy();
    listPaid({"qdrv_gold_2"});
    deliver(500, 2, 1);
    EXPECT_TRUE(game->remainNotice.isDue);
    EXPECT_EQ(game->remainNotice.productNumber, 2);
}
