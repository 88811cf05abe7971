/*
 * Fills records from the server's JSON or from a table and checks the fields, above all where the
 * input is missing, null or of the wrong type. Such fields fall back to off, zero or an empty text
 * instead of failing. The keys in the JSON must keep their exact spelling, since the records look
 * them up by it.
 */
#include "Classes/data/records/AccountRecords.h"

#include "Classes/data/records/CSecretShopInfo.h"
#include "Classes/data/records/PlainRecords.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "engine/data/Documents.h"
#include "tests/support/CaughtCalls.h"
#include "tests/support/game/GameStateTest.h"

using AccountRecordsTest = GameStateTest;

TEST_F(AccountRecordsTest, MissingSettingsAreOffAndNoticesFollowTheirs) {
    CaughtCalls phone;
    CSettingInfo settings;
    // It is on beforehand, so the missing key must actively switch it off.
    settings.vibration = true;
    settings.setOptions(readJson(R"({"NoticePush": 1, "AttackPush": 0, "MakeCompletePush": 5})"));
    EXPECT_TRUE(settings.noticePush);
    // A number other than 0 means on, here 5.
    EXPECT_TRUE(settings.makeCompletePush);
    EXPECT_FALSE(settings.attackPush);
    EXPECT_FALSE(settings.vibration);
    settings.setOptions({});
    // The phone hears of notices alone, first on and then off through the empty options. The other
    // settings cause no call.
    EXPECT_EQ(phone.calls, (std::vector<std::string>{"adbrix_pushOn", "adbrix_pushOff"}));
}

TEST_F(AccountRecordsTest, BattlesAreLoggedAsFarAsTheyAreKnown) {
    CBattleLogData log(readJson(R"({"SeqID": 5000000000, "battleStatus": 1, "BattleTime": "2016-05-04 13:20:00",
        "AttackerInfo": {"NickName": "Ada", "AccountID": 9}, "Message": {"emoticonID": 3}, "PlundereValue": 70})"));
    // The number does not fit into 32 bits, so the key must be kept in 64.
    EXPECT_EQ(log.logKey, 5000000000);
    EXPECT_EQ(log.attackerName, "Ada");
    EXPECT_EQ(log.emoticonId, 3);
    EXPECT_EQ(log.plunderValue, 70);
    EXPECT_EQ(log.battleTime, stringToGAME_TIME("2016-05-04 13:20:00"));
    EXPECT_EQ(log.helperName, "");

    CRevengeRequestData request(
        readJson(R"({"SeqID": 4, "RevengeID": 9, "RevengeName": 12, "RevengeLevel": null, "Stauts": 3})"));
    EXPECT_EQ(request.targetId, 9);
    EXPECT_EQ(request.targetName, "");
    EXPECT_EQ(request.targetLevel, 0);
    EXPECT_EQ(request.state, 3);

    game->SetInitBattleLog({.state = 1, .name = "Bo", .amount = 40, .emoticonId = 2, .time = {2016, 5, 4}});
    ASSERT_EQ(game->battleLogs.size(), 1u);
    EXPECT_EQ(game->battleLogs[0]->attackerName, "Bo");
    EXPECT_EQ(game->battleLogs[0]->plunderValue, 40);
}

TEST_F(AccountRecordsTest, TheMerchantOpensThreeSlotsAndThoseBought) {
    load(TableKind::SecretShop, {{"IDs", Value::map({{"id_007", Value::map({{"cost_type", 2}})}})}});
    CSecretShopInfo& shop = *game->secretShop;
    for (int item = 0; item < 6; ++item) shop.addSecretItem(7, 1, 10);
    shop.slotOpenCount = 2;
    shop.setSecretItemInfo();
    // Three slots and the two bought make five, so index 4 is the last open one.
    EXPECT_FALSE(shop.items[4]->locked);
    EXPECT_TRUE(shop.items[5]->locked);
    EXPECT_EQ(shop.items[0]->costType, 2);

    // Slots count from 1, so this sells out index 1.
    shop.updateSecretItem(2, 7, 0);
    // With six items, 0 and 7 name no slot and must be ignored.
    for (int slot : {0, 7}) shop.updateSecretItem(slot, 7, 0);
    // The slot exists but holds item 7, not 8, so its stock stays 1.
    shop.updateSecretItem(1, 8, 0);
    EXPECT_EQ(shop.items[1]->stock, 0);
    EXPECT_EQ(shop.items[0]->stock, 1);
}
