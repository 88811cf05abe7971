/*
 * Checks the banners that the phone is asked to show later, when an upgrade, a gold mine, the
 * workshop or a hero's rest is done. Each test sets up game records, calls a handler with banners
 * switched on or off, and compares the messages caught on their way to the device. A banner
 * carries a name, a title, a text and the seconds left; work that is already over leads to a
 * removal instead. The last test follows an answer from the device back to the one who asked.
 */
#include "Classes/app/LocalNotifications.h"

#include "Classes/app/CPlatformMessageSender.h"
#include "Classes/app/GameReports.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/records/cards/CMakeItemData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "tests/support/CaughtCalls.h"
#include "tests/support/game/GameStateTest.h"

class LocalNotificationsTest : public GameStateTest {
protected:
    LocalNotificationsTest() {
        files.setTexts(
            "\"CGameUtil_052\" = \"%s is ready\";\n\"CGameUtil_053\" = \"Built\";\n"
            "\"CGameUtil_054\" = \"Gold\";\n\"CGameUtil_059\" = \"Full\";\n"
            "\"CGameUtil_055\" = \"Made\";\n\"CGameUtil_056\" = \"Workshop\";\n"
            "\"CGameUtil_057\" = \"Rested\";\n\"CGameUtil_058\" = \"Hero\";\n\"HALL\" = \"The hall\";\n");
    }

    /// Began a minute ago.
    CObjectManager* build(int objectId, ObjectState state, double runTime = 0) {
        OBJECT_INFO record;
        record.objectId = objectId;
        record.objectKey = ++lastKey;
        record.state = state;
        // Remaining times in the tests follow from this start: a run time of 100 seconds leaves
        // 40.
        record.startTime = game->AddGameTimeSec(game->GetGameTime(), -60);
        record.runTime = runTime;
        game->SetObjectInfo(record, true);
        return game->buildings.back();
    }

    std::vector<std::string> messagesOf(void (*handle)(bool), bool enabled) {
        // Earlier messages are dropped first, so the result holds those of this one call.
        phone.messages.clear();
        handle(enabled);
        return phone.messages;
    }
    using Messages = std::vector<std::string>;

    CaughtCalls phone;
    int64_t lastKey = 0;
};

TEST_F(LocalNotificationsTest, UpgradesAreAnnouncedForTheirEnd) {
    // The hall has 40 of its 100 seconds left and gets a banner. The gold storage has used up its
    // 60, so its banner is removed, and the food storage is left out because it is under
    // construction, not upgrading.
    build(Building::GuildHall, ObjectState::Upgrading, 100)->staticData = Value::map({{"name", "HALL"}});
    build(Building::GoldStorage, ObjectState::Upgrading, 60);
    build(Building::FoodStorage, ObjectState::Constructing, 100);
    EXPECT_EQ(messagesOf(&handleEnchantNotificationEvent, true),
              (Messages{"requestRemoveBannerNotification Enc_1003",
                        R"(requestAddBannerNotificationList [["Enc_5008","Built","The hall is ready","40"]])"}));
    EXPECT_EQ(messagesOf(&handleEnchantNotificationEvent, false),
              Messages{R"(requestRemoveBannerNotificationList ["Enc_5008","Enc_1003"])"});
    // Without buildings the removal is still sent, with an empty list.
    game->buildings.clear();
    EXPECT_EQ(messagesOf(&handleEnchantNotificationEvent, true), Messages{"requestRemoveBannerNotificationList []"});
}

TEST_F(LocalNotificationsTest, AGoldMineIsAnnouncedWhenItIsFull) {
    CObjectManager* mine = build(Building::GoldProduction, ObjectState::Producing);
    mine->staticData =
        Value::map({{"MakeProduceSpeed", Value::list({50, 90})}, {"MaxProduceSave", Value::list({500, 900})}});
    // The first entries of the lists count here: 500 - 380 leaves room for 120, which at 50 a
    // minute takes 2.4 minutes, rounded up to 3.
    mine->record.itemCount = 380;
    // Three whole minutes from its start, of which one is over.
    EXPECT_EQ(messagesOf(&handleProduceNotificationEvent, true),
              Messages{R"(requestAddBannerNotificationList [["Prod_10010","Gold","Full","120"]])"});
    mine->record.itemCount = 500;
    EXPECT_EQ(messagesOf(&handleProduceNotificationEvent, true),
              (Messages{"requestRemoveBannerNotification Prod_10010", "requestRemoveBannerNotificationList []"}));
    // Without a speed and a limit no time can be worked out, so the mine must be treated like a
    // full one and not divide by zero.
    mine->staticData = {};
    mine->record.itemCount = 0;
    EXPECT_EQ(messagesOf(&handleProduceNotificationEvent, true).size(), 2u) << "it never fills";
}

TEST_F(LocalNotificationsTest, TheWorkshopAnnouncesWhatItMakes) {
    load(TableKind::ResourceItems, {{"MakeResourceID", Value::map({{"id_02", Value::map({{"maketime", 10}})}})}});
    game->makeItems = {make<CMakeItemData>()};
    game->makeItems[0]->slot = 2;
    // Ten minutes of making are 600 seconds, of which 90 have passed, so 510 remain. The 5 does
    // not lengthen the time.
    game->setMakeItem(2, game->AddGameTimeSec(game->GetGameTime(), -90), 5);
    EXPECT_EQ(messagesOf(&handleMakeNotificationEvent, true),
              Messages{R"(requestAddBannerNotificationList [["Make_2","Workshop","Made","510"]])"});
    EXPECT_EQ(messagesOf(&handleMakeNotificationEvent, false),
              Messages{R"(requestRemoveBannerNotificationList ["Make_2"])"});
}

TEST_F(LocalNotificationsTest, AHeroIsRestedWhenHisPointsAreBack) {
    // With no hero chosen, the removal goes out under number 1.
    EXPECT_EQ(messagesOf(&handleActingNotificationEvent, true),
              Messages{R"(requestRemoveBannerNotificationList ["Act_1"])"});
    auto hero = make<CHeroData>();
    hero->heroId = 4;
    hero->maxActingPoints = 10;
    // Three of ten points are missing and the banner is due in 900 seconds, so a point takes 300
    // seconds to return.
    hero->actingPoints = 7;
    hero->lastActingTime = game->GetGameTime();
    game->heroList = {hero};
    game->currentHero = hero;
    EXPECT_EQ(messagesOf(&handleActingNotificationEvent, true),
              Messages{R"(requestAddBannerNotificationList [["Act_4","Hero","Rested","900"]])"});
    // The stored points are still 7; the time that has passed is what makes the hero count as
    // rested.
    now += 900;
    EXPECT_EQ(messagesOf(&handleActingNotificationEvent, true),
              Messages{R"(requestRemoveBannerNotificationList ["Act_4"])"});
}

TEST_F(LocalNotificationsTest, TheLatestRequestHearsTheAnswer) {
    auto* device = Utility::CPlatformMessageSender::getInstance();
    Messages heard;
    device->requestDeviceInformation("model", unowned([&](const std::string& answer) { heard.push_back(answer); }));
    EXPECT_EQ(phone.messages, Messages{"requestDeviceInformation model"});
    GameReports reports;
    reports.sendDeviceMessage("phone");
    // The second request takes the place of the first, so the answer that follows no longer
    // reaches the first listener.
    device->requestVibrate();
    reports.sendDeviceMessage("done");
    EXPECT_EQ(heard, Messages{"phone"});
}
