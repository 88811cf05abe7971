/*
 * Checks how requests to the village wait in a queue and which conditions hold them back.
 * PushStatus() adds a status, and popStatus() hands out the next one or Nothing. The other tests
 * cover the shop notice that ends up in this queue, the events that update badges, and the
 * advertising popup.
 */
#include "Classes/app/BackManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/VillageStatus.h"
#include "engine/scene/Events.h"
#include "tests/support/CaughtCalls.h"
#include "tests/support/game/GameStateTest.h"

#include <algorithm>

class VillageRequestsTest : public GameStateTest {};

TEST_F(VillageRequestsTest, WaitInOrderUnlessTheyAreForAtOnce) {
    game->PushStatus(VillageStatus::AgeUp);
    game->PushStatus(VillageStatus::Ritual);
    // First puts the shop ahead of the two already waiting, but the back key's level remains that
    // of Ritual.
    game->PushStatus(VillageStatus::ShopCash, CGlobalData::InQueue::First);
    EXPECT_EQ(backKey().level, VillageStatus::Ritual);
    EXPECT_EQ(game->currentStatus, VillageStatus::Nothing);

    // BackToVillage takes effect at once and never enters the queue, so it is absent from the list
    // below. LevelUp does both.
    game->PushStatus(VillageStatus::BackToVillage);
    EXPECT_EQ(game->currentStatus, VillageStatus::BackToVillage);
    game->PushStatus(VillageStatus::LevelUp);
    EXPECT_EQ(game->currentStatus, VillageStatus::LevelUp) << "and it waits too";

    for (VillageStatus expected : {VillageStatus::ShopCash, VillageStatus::AgeUp, VillageStatus::Ritual,
                                   VillageStatus::LevelUp, VillageStatus::Nothing, VillageStatus::Nothing})
        EXPECT_EQ(game->popStatus(), expected);
}

TEST_F(VillageRequestsTest, AnAdvertisedShopOpensOnceTheVillageIsThere) {
    game->noticePopupAction("something_else");
    game->noticePopupAction("shop_event");
    EXPECT_TRUE(game->shopNoticePending);
    EXPECT_EQ(game->popStatus(), VillageStatus::Nothing);
    // While notices are deferred the wish is only remembered in shopNoticePending. Afterwards the
    // same action queues the shop directly.
    game->noticeDeferred = false;
    game->noticePopupAction("shop_event");
    EXPECT_EQ(game->popStatus(), VillageStatus::ShopEvents);

    game->noticePopupAction("shop_event");
    game->tutorialInfo->isRunning = true;
    // A running tutorial drops the waiting shop instead of keeping it for later, so the queue is
    // empty afterwards.
    EXPECT_EQ(game->popStatus(), VillageStatus::Nothing) << "the lesson would go on below it";
    EXPECT_FALSE(game->hasStatus());
}

TEST_F(VillageRequestsTest, BadgesHearOfMailAndChat) {
    std::string heard;
    auto badge = Node::create();
    // The listener reads the flag while it is being called, so the flag has to be changed before
    // the event is sent.
    Events::listen("NotificationCenter_UpdatePostNoticeIcon",
                   {badge, [&] { heard += game->getNewPost() ? "mail " : "none "; }});
    Events::listen("NotificationCenter_UpdateChatNoticeIcon",
                   {badge, [&] { heard += game->getNewChat() ? "chat" : "quiet"; }});
    game->setNewPost(true);
    game->setNewPost(false);
    game->setNewChat(true);
    EXPECT_EQ(heard, "mail none chat");
}

TEST_F(VillageRequestsTest, AdvertisingKeepsOutOfTheTutorial) {
    CaughtCalls phone;
    auto shown = [&] { return std::ranges::count(phone.calls, "adbrix_showPopup"); };
    // Each of the first three calls misses one condition: permission, then a late enough step,
    // then the right package type. Only the fourth meets them all.
    game->showNoticePopup();
    game->noticeAllowed = true;
    game->tutorialInfo->step = 502;
    game->showNoticePopup();
    game->tutorialInfo->step = 515;
    CWebClient::getInstance()->appPackageType = 7;
    game->showNoticePopup();
    EXPECT_EQ(shown(), 0);
    CWebClient::getInstance()->appPackageType = 12;
    game->showNoticePopup();
    EXPECT_EQ(shown(), 1);
}
