/*
 * Checks how replies about heroes, armies, items, crests and shops change the player's
 * possessions, and which popups, notices, follow-up requests and phone calls they cause. Replies
 * come as packed records or as JSON, and many tests send the same one twice or with a nonzero
 * result to show what is replaced, added or ignored. The state already holds one hero, one army
 * and item 41, so sizes and indexes count from there. Keys such as 5000000000 don't fit into 32
 * bits and would show up any narrowing on the way.
 */
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/data/records/CSecretShopInfo.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/village/VillageStatus.h"
#include "engine/data/Documents.h"
#include "engine/services/Settings.h"
#include "engine/text/RichText.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/net/replies/ReplyTest.h"
#include "tests/support/CaughtCalls.h"

#include <algorithm>

using enum Command;
using CardCasesTest = ReplyTest;

// Looks at direct children only and keeps the last one of type T, or null if there is none.
// Several popups can hang on the scene in one test, and the last match is the newest.
template <class T>
static T* lastChild(Node* parent) {
    T* last = nullptr;
    for (Node* child : parent->children())
        if (auto* found = dynamic_cast<T*>(child)) last = found;
    return last;
}

// ---- Heroes and armies

TEST_F(CardCasesTest, TheTutorialsHeroIsRestedAndOfLevelTwo) {
    // The step must be set before the list arrives, because the tutorial's adjustment happens
    // while the heroes are read.
    game->tutorialStep = 514;
    reply(GetHero, 0, packedList({packedHero(12, 2)}));
    EXPECT_EQ(words(game->heroList.back()->level, game->heroList.back()->actingPoints), "2 28");
}

TEST_F(CardCasesTest, ABoughtHeroWearsWhatEitherFormOfListSays) {
    // A reply without a body adds no hero. The two below bring the list from one to three, which
    // puts them at indexes 1 and 2.
    reply(BuyCard, 0);
    // Equipment comes here as an object from slot to item key, and in the next reply as a list of
    // Key and Value pairs. "sd" marks the defence hero and "sf" the current one. The maximum of 22
    // points isn't sent but worked out.
    reply(BuyCard, 0,
          R"({"newCard": {"cID": 2, "lv": 3, "ap": 15, "sk": 5000000000, "sd": 1, "cd": "2024-05-03 10:00:00",
        "ei": {"2": 6000000000}}})");
    reply(BuyCard, 0, R"({"newCard": {"cID": 3, "sf": 1, "ei": [{"Key": 4, "Value": 77}]}})");
    ASSERT_EQ(game->heroList.size(), 3u);
    const CHeroData& a = *game->heroList[1];
    const CHeroData& b = *game->heroList[2];
    EXPECT_EQ(words(a.heroKey, a.actingPoints, a.maxActingPoints, a.isCurrent, a.isDefenseHero, a.lastActingTime.day,
                    a.equipSlotRecords.at(0).slot, a.equipSlotRecords[0].itemKey),
              "5000000000 15 22 0 1 3 2 6000000000");
    EXPECT_EQ(words(b.isCurrent, b.equipSlotRecords.at(0).slot, b.equipSlotRecords[0].itemKey), "1 4 77");
}

TEST_F(CardCasesTest, ChargedActionPointsKeepTheirTimeUnlessOneIsSent) {
    reply(ChargeCardAP, 0, R"({"ap": 70, "cd": "2024-05-03 10:00:00"})");
    // Without "cd" the points change to 90 and the time stays on day 3; the refusal after it
    // changes neither.
    reply(ChargeCardAP, 0, R"({"ap": 90})");
    reply(ChargeCardAP, 2);
    EXPECT_EQ(words(game->currentHero->actingPoints, game->currentHero->lastActingTime.day), "90 3");
}

TEST_F(CardCasesTest, ANobleArmyIsNewAndCounted) {
    constexpr auto noble = R"({"newArmy": {"aID": 7, "Grade": 6, "lv": 2, "Exp": 5, "sk": 5000000000, "si": 11, "lo": 1,
        "HireAlliance": 1, "opt": [{"Value": {"ot": 3, "si": 1, "value": 40}}]}})";
    // The same body with a nonzero result must add nothing; the one army is the one that was there
    // from the start.
    reply(MakeNoblesseArmy, 9, noble);
    EXPECT_EQ(game->armyList.size(), 1u);
    reply(MakeNoblesseArmy, 0, noble);
    ASSERT_TRUE(game->lastNobleArmy);
    const CArmyData& army = *game->lastNobleArmy;
    EXPECT_EQ(words(army.level, army.exp, army.locked, army.guildLent, army.options.at(0).optionType,
                    army.options[0].slotIndex, army.options[0].optionValue, game->newsInfo->newArmyKeys.at(0),
                    counted(QUEST_TYPE::NobleArmyGained)),
              "2 5 1 1 3 1 40 5000000000 1");

    // The noble army is remembered only for a while: a title award clears it.
    reply(ArmyAwardOfTitle, 0, Packed(56).i64(0, 999));
    EXPECT_FALSE(game->lastNobleArmy);
}

TEST_F(CardCasesTest, AnOpenGradeUpIsOfferedAgain) {
    // Bytes 38 and 77 choose the popup. With both set it is a notice and OK leaves 3 as the
    // pending compound; with only byte 38 it is a question; with neither, OK leaves 2.
    reply(GetArmyGradeUpRetryInfo, 0, Packed(78).u8(38, 1).u8(77, 1));
    auto* alert = lastChild<Utility::CAlertPopupLayer>(scene);
    ASSERT_TRUE(alert);
    EXPECT_EQ(alert->type(), Utility::EAlertType::Notice);
    EXPECT_EQ(lastChild<RichText>(alert)->text(), "Yours");
    alert->didTouchOKButton();
    EXPECT_EQ(game->pendingArmyCompound, 3);
    EXPECT_EQ(game->popStatus(), VillageStatus::ArmyManager);

    reply(GetArmyGradeUpRetryInfo, 0, Packed(78).u8(38, 1));
    // Fetches the popup anew, since the pointer still refers to the one answered above.
    alert = lastChild<Utility::CAlertPopupLayer>(scene);
    EXPECT_EQ(lastChild<RichText>(alert)->text(), "Take it?");
    alert->didTouchCancelButton();
    // Cancelling asks the server to settle the offer, with a record of a single zero byte.
    EXPECT_EQ(requests.last().command, ChooseArmyGradeUpRetryInfo);
    EXPECT_EQ(requests.last().record, std::string(1, '\0'));
    // The answer holds one byte and then the army. It joins the player's list, making two, but
    // isn't shown as a grade-up result.
    requests.answerRecord(ChooseArmyGradeUpRetryInfo, 0, Packed(1).append(packedArmy(8)).bytes);
    EXPECT_EQ(words(game->gradeUpResults.size(), game->armyList.size()), "0 2");

    reply(GetArmyGradeUpRetryInfo, 0, Packed(78));
    lastChild<Utility::CAlertPopupLayer>(scene)->didTouchOKButton();
    EXPECT_EQ(game->pendingArmyCompound, 2);
}

TEST_F(CardCasesTest, ARefusedGradeUpSaysSo) {
    reply(ArmyGradeUp, 7);
    EXPECT_EQ(notice(), "Failed");
}

// ---- Equipment and crests

TEST_F(CardCasesTest, TheLastPageOfItemsLinksThemToTheirWearersEvenWhenRefused) {
    // Hero and army name their items by key, 42 and 43, before those items are known. The keys are
    // kept until the item list is complete.
    reply(GetHero, 0, packedList({packedHero(12, 2).i64(30, 42)}));
    reply(GetArmyCard, 0, packedList({packedArmy(32).i64(70, 43)}));
    reply(GetItemList1, 0, Packed(1).append(packedList({packedItem(42), packedItem(43)})));
    // After the first page nobody wears the item yet: linking waits for the last page.
    EXPECT_FALSE(game->equipItems.find(42)->isWorn());
    // The last page is refused, and linking must run all the same, or the items already received
    // would stay without wearers.
    reply(GetItemList3, 5);
    EXPECT_EQ(words(game->equipItems.find(42)->wearerHeroId, game->equipItems.find(42)->wearerSlot), "2 2");
    EXPECT_EQ(game->armyList.find(32)->wornItems[2].get(), game->equipItems.find(43));
}

TEST_F(CardCasesTest, AMadeItemIsOwnedButNotMarkedAsNew) {
    reply(MakeEquipmentItem, 0,
          R"({"makeItem": {"ID": 21, "Grade": 2, "ec": 3, "Value": 40, "ik": 5000000000, "efv": 5, "lo": 1,
        "Opt": [{"Type": 6, "index": 1, "maxValue": 9, "minValue": 7}]}})");
    // The refused item must not be added, so back() below is still the first one.
    reply(MakeEquipmentItem, 5, R"({"makeItem": {"ID": 21, "ik": 43}})");
    const CEquipItem& item = *game->equipItems.back();
    const _stItem_option& option = item.options.at(0);
    EXPECT_EQ(words(item.itemKey, item.grade, item.level, item.baseValue, item.effectValue, item.locked,
                    option.optionType, option.index, option.maxValue, option.minValue,
                    game->newsInfo->newItemKeys.size(), game->equipCollectionBits.has(3)),
              "5000000000 2 3 40 5 1 6 1 9 7 0 1");
}

// The item keeps its place but changes its key, so a search for 41 must fail and one for the new
// key must succeed.
TEST_F(CardCasesTest, TheTutorialsItemIsFoundByItsNewKey) {
    ASSERT_TRUE(game->equipItems.find(41));
    reply(UpdateTutorialEquipmentItem, 0, R"({"item": {"ID": 21, "ik": 5000000000, "Value": 12}})");
    EXPECT_FALSE(game->equipItems.find(41));
    ASSERT_TRUE(game->equipItems.find(bigKey));
    EXPECT_EQ(game->equipItems.find(bigKey)->baseValue, 12);
}

TEST_F(CardCasesTest, AnUnluckyUpgradeCostsGoldAndOtherRefusalsEndTheSession) {
    // Result 353 is an ordinary bad outcome: its record brings the new gold total of 800, and the
    // same result without a body leaves that alone.
    reply(EnchantItem, 353, Packed(25).i64(17, 800));
    reply(EnchantItem, 353);
    EXPECT_EQ(words(game->GetGold(), game->networkErrorFlag), "800 0");
    // Result 354 counts as an error. The 600 gold is ignored, the error flag is set, and the popup
    // shows the code below the message.
    reply(ItemTranscendence, 354, Packed(25).i64(17, 600));
    EXPECT_EQ(words(game->GetGold(), game->networkErrorFlag), "800 1");
    EXPECT_EQ(lastChild<Utility::CAlertPopupLayer>(scene)->getMessageText()->text(), "Lost\n\n[ErrorCode : 354]");
}

TEST_F(CardCasesTest, TheWorkshopsProductsAreNotLostWithoutTheOffice) {
    constexpr auto made = R"({"makeItem": {"itemList": [{"Value": {"itemID": 4, "count": 3, "itemType": 1}}]}})";
    // Two deliveries of 3 raise resource 4 from 10 to 16. The received list holds only the latest
    // delivery, and the quest counts deliveries, not pieces.
    reply(CompleteMakeUserItem, 0, made);
    reply(CompleteMakeUserItem, 0, made);
    EXPECT_EQ(words(game->receivedResourceItems.size(), game->GetResource(4), game->GetResource(5),
                    counted(QUEST_TYPE::ResourceItemsProduced)),
              "1 16 10 2");
    reply(CompleteMakeUserItem, 2, made);
    EXPECT_EQ(words(game->GetResource(4), notice()), "16 Failed");
}

TEST_F(CardCasesTest, CrestsFromJsonTouchOnlyThoseThatAreListed) {
    // A gain is added, 10 + 3 = 13, whereas SetCrestCount replaces the total and prefers "Count"
    // to "count". Number 20 isn't a crest, so it stays at 0.
    SetResourceData(*game, readJson(R"({"itemID": 4, "count": 3})"), Counted::AsGain);
    SetCrestCount(*game, readJson(R"({"itemID": 5, "Count": 2, "count": 9})"));
    SetCrestCount(*game, readJson(R"({"itemID": 20, "Count": 2})"));
    EXPECT_EQ(words(game->GetResource(4), game->GetResource(5), game->GetResource(20)), "13 2 0");

    // Only resource 1 is in the table, so the ritual for 20 changes nothing and isn't counted.
    load(TableKind::ResourceItems, {{"ResourceID", readJson(R"({"id_001": {"name": "Oak"}})")}});
    SetMisteryRitual(*game, readJson(R"({"itemID": 1, "value": 5})"));
    SetMisteryRitual(*game, readJson(R"({"itemID": 20, "value": 5})"));
    EXPECT_EQ(words(game->GetResource(1), counted(QUEST_TYPE::RitualPerformed)), "5 1");

    // The stock adds up, 2 + 2 = 4, while the reward list is started anew with each reply and
    // keeps one entry.
    for (int times = 0; times < 2; ++times) reply(GetBattleReward, 0, R"({"rewardItem": {"itemID": 20, "count": 2}})");
    EXPECT_EQ(words(game->GetResource(20), game->stageRewardInfo->resources.size()), "4 1");
}

// ---- Shops

TEST_F(CardCasesTest, OnlyPremiumDailyDrawsCountAndBringMileage) {
    CaughtCalls phone;
    // Byte 0 is the kind of draw. Kind 0 brings an army but no mileage, kind 4 comes without an
    // army, and only kind 2 credits the 15 mileage sent in all three.
    reply(DailyFreeLottery, 0, Packed(3).u8(0, 0).i16(1, 15).append(packedArmy(8)));
    reply(DailyFreeLottery, 0, Packed(3).u8(0, 4).i16(1, 15));
    EXPECT_EQ(words(game->mileage, game->userPoint->highArmyLotteryCount, counted(QUEST_TYPE::ArmyDrawn)), "0 0 1");
    reply(DailyFreeLottery, 0, Packed(3).u8(0, 2).i16(1, 15).append(packedArmy(9)));
    EXPECT_EQ(words(game->mileage, game->userPoint->highArmyLotteryCount), "15 1");
    // Only the two draws that brought an army are reported.
    EXPECT_EQ(std::ranges::count_if(phone.calls, [](auto& call) { return call.ends_with("SHOP GACHA FREE_ARMY"); }), 2);
}

TEST_F(CardCasesTest, ADrawInAnotherCurrencyLeavesGoldAndCash) {
    // With 2 as the currency the unset total in the record must not overwrite gold or cash; only
    // the 5 mileage is taken.
    reply(ShopLotteryArmy, 0, Packed(13).u8(1, 2).i16(10, 5));
    EXPECT_EQ(words(game->GetGold(), game->GetCash(), game->mileage, game->userPoint->drawSaleEndTimes[0].year),
              "1000 100 5 0");
}

TEST_F(CardCasesTest, TheMerchantSellsOutASlotAndOpensAnother) {
    Packed offer = Packed(25).u8(23, 4);
    // Four goods of eight bytes, each with its number at 0 and a stock of 1 at 4.
    for (int id = 11; id <= 14; ++id) offer.append(Packed(8).i32(0, id).i16(4, 1));
    // Sent twice because the list must be replaced: appending would give eight goods.
    for (int times = 0; times < 2; ++times) reply(GetSecretShopGoodsList, 0, offer);
    // Held by reference, so the checks further down see what the later replies change.
    const auto& goods = game->secretShop->items;
    ASSERT_EQ(goods.size(), 4u);
    EXPECT_EQ(words(game->GetGold(), goods[3]->locked), "1000 1");

    // Number 12 is the second of the goods, so only goods[1] sells out, and cash becomes 90. The
    // expansion then unlocks the fourth slot without touching that total.
    reply(BuySecretShopGoods, 0, Packed(14).u8(0, 2).i32(1, 12).u8(5, 1).i64(6, 90));
    reply(SecretShopSlotExpansion, 0, Packed(10).u8(0, 1).u8(1, 2));
    EXPECT_EQ(words(goods[0]->stock, goods[1]->stock, goods[3]->locked, game->GetCash()), "1 0 0 90");
}

TEST_F(CardCasesTest, AStoreWithoutKeysStillMarksItsPurchase) {
    game->remainNotice.isPurchasing = true;
    // Even a reply without a body has to clear the flag, or the purchase would seem to be still
    // running.
    reply(BeforeUCPurchaseVerify, 0);
    EXPECT_FALSE(game->remainNotice.isPurchasing);
    EXPECT_EQ(Settings::getText("OTP"), "OTP");
}
