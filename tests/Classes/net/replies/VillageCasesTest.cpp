/*
 * Answers the commands of the village with JSON or packed records and checks buildings, villagers,
 * production, exchanges, tutorial presents and friends. The fixture is `ReplyTest` itself, so a
 * test starts with 1,000 gold and 100 cash, and the expected gains and costs are differences from
 * these. A test normally goes through `reply`, which sends and answers at once. Where the client
 * sends the requests by itself, as for finished production or a visit, the test only answers them
 * through `requests`.
 */
#include "Classes/app/GameStatus.h"
#include "Classes/data/records/cards/CMakeItemData.h"
#include "Classes/data/state/CUserGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/data/Documents.h"
#include "engine/scene/Events.h"
#include "tests/Classes/net/replies/ReplyTest.h"

using enum Command;
using VillageCasesTest = ReplyTest;

static std::string describe(const CObjectManager* building) {
    // The order of these fields is that of the expected strings below. Fields that a reply leaves
    // out show their defaults, such as the year 1999 for a missing start time.
    const OBJECT_INFO& r = building->record;
    return words(r.objectKey, r.objectId, r.recordType, r.level, r.state, r.runTime, r.itemCount, r.workerKey, r.x, r.y,
                 r.direction, r.startTime.year);
}

TEST_F(VillageCasesTest, BuildingsComeFromArraysAndFromObjects) {
    // For a basic building `EnchantLevel` 3 wins over `Level` 1 and `status` 2 over `State` 1. The
    // run time of 1.5 becomes 90, the count of -4 becomes 0, and the keys need more than 32 bits.
    reply(GetBasicObjectList, 0, R"({"objectList": {"dicList": [{"Value": {"seqKey": 5000000000, "ID": 5001, "Type": 1,
        "Level": 1, "EnchantLevel": 3, "status": 2, "State": 1, "RunTime": 1.5, "WorkerID": 6000000000, "ItemCount": -4,
        "x_coordinate": 20, "y_coordinate": 21, "direction": 1, "StartTime": "2024-05-04 11:00:00"}}]}})");
    // For production it is the other way round: `State` 3 is taken and `status` 1 is not. The list
    // is an object here instead of an array, and the building lies directly in it, without a
    // `Value` around it.
    reply(GetProductionBuilding, 0,
          R"({"list": {"productionList": {"1": {"seqKey": 1, "ID": 1001, "Type": 2, "State": 3,
        "status": 1, "ItemCount": 40}}}})");
    // Has the same key 1 as the production building but another type, so it must be added beside
    // it and not replace it.
    reply(GetStorage, 0, R"({"list": {"storageList": [{"Value": {"seqKey": 1, "ID": 1003, "Type": 3, "Level": 2}}]}})");
    reply(GetMistery, 0, R"({"list": {"misteryList": [{"Value": {"seqKey": 2, "ID": 2001, "Type": 4}}]}})");
    // A reply without its list and one whose list is null leave the buildings as they are. Their
    // handlers still run, hence six results for four buildings.
    reply(GetMistery, 0);
    reply(GetBasicObjectList, 0, R"({"objectList": {"dicList": null}})");

    ASSERT_EQ(game->buildings.size(), 4u);
    EXPECT_EQ(describe(game->buildings[0]), "5000000000 5001 1 3 2 90 0 6000000000 20 21 1 2024");
    EXPECT_EQ(describe(game->buildings[1]), "1 1001 2 1 3 0 40 0 0 0 0 1999");
    EXPECT_EQ(describe(game->buildings[2]), "1 1003 3 2 0 0 0 0 0 0 0 1999");
    EXPECT_EQ(heardResults.size(), 6u);

    // Decorations use short field names. The layer index 1 leads to record type 11, and `Type` has
    // no say in it: it is 3 here and 2 in the visit below, with the same outcome. The run time of
    // 2 becomes 120.
    SetTileData(
        *game,
        readJson(
            R"({"sk": 9, "ID": 3001, "li": 1, "elv": 2, "rt": 2, "wID": 4, "x": 5, "y": 6, "dir": 1, "Type": 3})"));
    EXPECT_EQ(describe(game->decorations.back()), "9 3001 11 2 0 120 0 4 5 6 1 1999");
}

TEST_F(VillageCasesTest, TheGateTakesOnlySkillsThatItKnows) {
    // The only skill known to the gate is 2, so the skill 9 in the reply is passed over and not
    // added.
    game->gateData->gateSkills = {make<CGateSkill>()};
    game->gateData->gateSkills[0]->skillId = 2;
    reply(GetCastleGate, 0,
          R"({"gate": {"enchantLevel": 4, "skills": [{"ID": 2, "Level": 3, "Count": 5, "useFlag": 1}, {"ID": 9}]}})");
    // A refusal must leave the level and the skill from the reply before it untouched.
    reply(GetCastleGate, 3);
    ASSERT_EQ(game->gateData->gateSkills.size(), 1u);
    const CGateSkill& skill = *game->gateData->gateSkills[0];
    EXPECT_EQ(words(game->GetWallLevel(), skill.skillLevel, skill.skillCount, skill.useFlag), "4 3 5 1");
}

TEST_F(VillageCasesTest, OnlyAGrantedHouseBringsAVillager) {
    game->SetObjectInfo({.objectId = Building::WorkerHouse, .objectKey = 1, .level = 3}, true);
    game->buildings[0]->setOBJ_Level(3);
    // `objectIndex` is the key of the villager's house and doesn't fit 32 bits.
    reply(GetWorkerList, 0,
          R"({"workerList": [{"Value": {"workerIndex": 1, "objectIndex": 5000000000, "exploreIndex": 2}}]})");
    EXPECT_EQ(words(game->villagers[0]->record.buildingKey, game->villagers[0]->record.exploreIndex), "5000000000 2");

    // The refused reply names a worker too, but only a result of 0 may add him. The quest reads 3,
    // which is the level of the house and not the number of houses.
    reply(BuyWorkerHouse, 3, R"({"worker": {"workerIndex": 2}})");
    EXPECT_EQ(words(game->villagers.size(), counted(QUEST_TYPE::WorkerHouseLevel)), "1 3");
    reply(BuyWorkerHouse, 0, R"({"worker": {"workerIndex": 2}})");
    EXPECT_TRUE(game->villagers.find(2));
}

TEST_F(VillageCasesTest, AFarmGivesFoodAndOnlyGoldCountsAsGoldGained) {
    // The storage shares key 2 with the farm, so finished production has to be looked up by record
    // type as well as by key.
    game->SetObjectInfo({.objectId = Building::GoldStorage, .objectKey = 2, .recordType = 3}, true);
    game->SetObjectInfo({.objectId = Building::GoldProduction, .objectKey = 1, .recordType = 2}, true);
    game->SetObjectInfo({.objectId = Building::FoodProduction, .objectKey = 2, .recordType = 2}, true);
    game->SetObjectInfo({.objectId = Building::GoldProduction, .objectKey = 3, .recordType = 2}, true);
    constexpr int none = 0, unknown = 24, products[] = {none, Resource::Gold, Resource::Food, unknown};
    // Products go to the buildings in the order in which they were added: none to the storage,
    // gold to key 1, food to key 2 and the unknown product to key 3.
    for (int position = 0; int product : products) game->buildings[position++]->product = product;
    for (auto [key, amount] : {std::pair{1, 250}, {2, 30}, {3, 70}}) {
        // The client sends this request itself, with the building's key. The record below is given
        // only an amount and the gold total, so the building has to be known from the request.
        CWebClient::getInstance()->ReqProductionComplete(key);
        requests.answerRecord(ProductionComplete, 0, Packed(22).i32(0, amount).i64(8, 1250).bytes);
    }
    // Gold is set to the total of 1,250 and not added up over the three replies. Only the 250 from
    // key 1 counts as gold gained: the 30 went to food, and the 70 of the unknown product count
    // for nothing.
    EXPECT_EQ(words(game->GetGold(), game->GetFood(), counted(QUEST_TYPE::GoldGained)), "1250 30 250");
}

TEST_F(VillageCasesTest, AnExchangeBooksWhatTheReplyNames) {
    // A null leaves the gold at 1,000. Cash falls from 100 to 80, so 20 are booked as spent.
    reply(ExchangeGold, 0, R"({"gold": null, "cash": 80})");
    EXPECT_EQ(words(game->GetGold(), game->GetCash(), counted(QUEST_TYPE::CashSpent)), "1000 80 20");
    // Gold rises by 500, which is both counted and kept as pending. Cash rises from 80 to 500, and
    // since a rise isn't spending, the count stays at 20.
    reply(ExchangeGold, 0, R"({"gold": 1500, "cash": 500})");
    EXPECT_EQ(words(game->GetGold(), game->pendingGoldGain, counted(QUEST_TYPE::GoldGained)), "1500 500 500");
    EXPECT_EQ(words(game->GetCash(), counted(QUEST_TYPE::CashSpent)), "500 20");
}

TEST_F(VillageCasesTest, ARitualWithoutAnyGainIsNotCounted) {
    // Gold goes from 1,000 to 1,100 while the second value stays at the 100 that the account has,
    // and the ritual isn't counted. With 101 in the next reply it is.
    reply(CompleteMisteryRitual, 0, Packed(40).i64(6, 1100).i64(14, 100));
    EXPECT_EQ(words(game->GetGold(), counted(QUEST_TYPE::RitualPerformed)), "1100 0");
    reply(CompleteMisteryRitual, 0, Packed(40).i64(14, 101));
    EXPECT_EQ(counted(QUEST_TYPE::RitualPerformed), 1);
}

TEST_F(VillageCasesTest, ExplorationsMarkTheirHeroAndTheWorkshopKnowsItsSlots) {
    // The reply's `heroKey` 1 matches the hero's id, not his key, which is 11 in the fixture.
    // Nobody owns hero 6, so the second exploration marks no one.
    reply(GetExploreList, 0, R"({"explore": [{"civil": 2, "heroKey": 1, "workerKey": 5000000000, "status": 1,
        "startTime": "2024-05-03 10:00:00"}, {"civil": 3, "heroKey": 6}]})");
    const CExploreData& first = *game->exploreData.at(0);
    EXPECT_EQ(words(first.workerKey, first.status, first.startTime.day, game->currentHero->isExploring,
                    game->currentHero->exploreCivil),
              "5000000000 1 3 1 2");

    // The slot has to exist before the reply comes, which finds it by its type 2. The reply's run
    // time of 6 ends up as the slot's count.
    game->makeItems = {make<CMakeItemData>()};
    game->makeItems[0]->init(2);
    reply(GetMakeItemList, 0,
          R"({"data": {"itemList": [{"Value": {"type": 2, "runTime": 6, "startTime": "2024-05-03 10:00:00"}}]}})");
    EXPECT_EQ(words(game->makeItems[0]->count, game->makeItems[0]->startTime.day), "6 3");
}

TEST_F(VillageCasesTest, TheTutorialsPresentsReplaceThePlaceholders) {
    game->SetInitArmy({.armyId = 3, .attackSlot = 1}, {});
    // The list finds armies by key, so the key is changed inside `changeKey` to keep the list in
    // step with it.
    game->armyList.changeKey([&] { game->armyList.back()->armyKey = CArmyData::placeholderKey; });
    game->AddEquipItem(21, CGlobalData::Quests::Ignore, CEquipItem::placeholderKey);

    // Neither the unreadable army nor the entry of type 1 changes anything: the placeholder is
    // still there and the gold stays at 1,000.
    reply(UpdateTutorialStep, 0,
          R"({"Reward": [{"rewardType": 2, "jsonReward": "broken"}, {"rewardType": 1, "rewardGold": 9}]})");
    EXPECT_EQ(words(game->armyList.size(), game->GetGold()), "2 1000");

    // Presents lie as JSON text inside the JSON, so they are parsed a second time. The army and
    // the item take the places of their placeholders, which keeps both lists at two. Slot `si` 1
    // is index 0, as the reply counts from 1. The count of 3 replaces the 10 crests and isn't
    // added to them.
    reply(UpdateTutorialStep, 0, R"({"Reward": [{"rewardType": 0, "rewardGold": 200},
        {"rewardType": 2, "jsonReward": "{\"aID\": 3, \"sk\": 32, \"si\": 1, \"opt\": {\"4\": {\"ot\": 6}}}"},
        {"rewardType": 3, "jsonReward": "{\"ID\": 21, \"ik\": 42}"},
        {"rewardType": 4, "jsonReward": "{\"itemID\": 4, \"count\": 3}"}]})");
    EXPECT_EQ(words(game->GetGold(), game->stageRewardInfo->gold, game->GetResource(4)), "1200 200 3");
    EXPECT_EQ(words(game->armyList.size(), game->attackArmySlots[0]->armyKey,
                    game->attackArmySlots[0]->options.at(4).optionType),
              "2 32 6");
    EXPECT_EQ(words(game->equipItems.size(), game->equipItems.back()->itemKey), "2 42");
    // Of the presents, only the gold is noted for the reward display, and the army doesn't count
    // as gained for the quest.
    EXPECT_EQ(words(game->stageRewardInfo->armies.size(), game->stageRewardInfo->items.size(),
                    counted(QUEST_TYPE::ArmyGained)),
              "0 0 0");
}

// ---- Friends

TEST_F(VillageCasesTest, FriendsAreListedOnceAndOnlyTheServerRemovesThem) {
    // Counts how often the badge is told to update. By the check below only the successful list
    // has done so, not the two refusals.
    int badges = 0;
    Events::listen("NotificationCenter_UpdateLordFriendNoticeIcon", {game, [&] { ++badges; }});
    // The first account comes twice. It keeps its first place, and the fields of the later entry
    // are the ones that stay.
    reply(GetFriendList, 0,
          R"({"friendList": {"friendInfo": [{"Value": {"AccountID": 5000000000}}, {"Value": {"AccountID": 2}},
        {"Value": {"AccountID": 5000000000, "NickName": "Ada", "FriendType": 2, "lastConnectionTime": "2024-05-03 10:00:00",
        "DBindex": 3, "giveFlag": 4, "takeFlag": 5, "userLevel": 6, "civil": 7, "ProfileID": 8, "cardLevel": 9,
        "AttackPower": 10, "DefencePower": 11}}]}})");
    reply(GetFriendList, 1);
    // Names a friend who is in the list, but a result other than 0 must not remove him.
    reply(DeleteFriend, 1, R"({"friendID": 2})");
    const auto& friends = game->friendInfo->friends;
    ASSERT_EQ(friends.size(), 2u);
    const FriendData& f = *friends[0];
    EXPECT_EQ(words(f.nickName, f.friendType, f.lastConnectionTime.day, f.dbIndex, f.giveFlag, f.takeFlag, f.userLevel,
                    f.civil, f.profileId, f.cardLevel, f.attackPower, f.defencePower),
              "Ada 2 3 3 4 5 6 7 8 9 10 11");
    EXPECT_EQ(badges, 1);
    EXPECT_EQ(CWebClient::getInstance()->friendListTime, now);

    // `friends` is a reference and sees the removal, whereas `f` must not be used from here on,
    // since its friend has left the list.
    reply(DeleteFriend, 0, R"({"friendID": 5000000000})");
    EXPECT_EQ(words(friends.size(), friends[0]->accountId), "1 2");
}

TEST_F(VillageCasesTest, RecommendationsStayUntilNewOnesComeButASearchBeginsAnew) {
    reply(GetRecommandFriend, 0, R"({"recommandFriend": {"friendInfo": {"a": {"AccountID": 3}}}})");
    // A null list isn't an empty one: the recommendation from before stays.
    reply(GetRecommandFriend, 0, R"({"recommandFriend": null})");
    EXPECT_EQ(game->friendInfo->recommended.size(), 1u);

    reply(SearchUser, 0, R"({"serchUser": {"AccountID": 4}})");
    // The size is compared because an empty notice would leave a trailing blank in `words`.
    EXPECT_EQ(words(game->friendInfo->found.at(0)->accountId, notice().size()), "4 0");
    // Result 206 empties what the last search found and shows the text that the fixture set for
    // `CWebClient_014`.
    reply(SearchUser, 206);
    EXPECT_EQ(words(game->friendInfo->found.size(), notice()), "0 Nobody");
}

TEST_F(VillageCasesTest, AVisitFillsTheFriendsStateAndLeavesThePlayersAlone) {
    CUserGlobalData* other = CUserGlobalData::getInstance();
    // Starts the visit and sends its requests, which is why the answers below go straight to
    // `requests` and not through `reply`, which would send each command again.
    other->getVisitFriendDatas(78);
    auto answer = [&](Command command, std::string_view json) { requests.answer(command, 0, readJson(json)); };
    answer(GetFriendCardInfo,
           R"({"armys": {"armyCardList": [{"Value": {"aID": 7, "sk": 1, "si": 2}}]}, "card": {"cID": 2, "lv": 4}})");
    answer(GetFriendObject, R"({"friendObject": {"gate": {"enchantLevel": 6},
        "objectList": {"dicList": [{"Value": {"seqKey": 1, "ID": 5001, "status": 2}}]}}})");
    answer(GetFriendProductionList,
           R"({"friendObject": {"productionList": [{"Value": {"seqKey": 2, "ID": 1001, "State": 3}}]}})");
    answer(GetFriendStorageList, R"({"friendObject": {"storageList": [{"Value": {"seqKey": 3, "ID": 1003}}]}})");
    answer(GetFriendMisteryList, R"({"friendObject": {"misteryList": [{"Value": {"seqKey": 4, "ID": 2001}}]}})");
    answer(GetFriendTileList,
           R"({"friendObject": [{"seqKey": 5, "ID": 3001, "LayerIndex": 1, "Type": 2, "status": 1}]})");
    answer(GetFriendUserInfo, R"({"userInfo": {"AccountID": 78, "NickName": "Pal", "Level": 30}})");
    // Sent for the player during the visit, so the mail must reach his box and not the friend's.
    reply(GetMailList, 0, packedList({packedMail(1)}));

    ASSERT_EQ(other->buildings.size(), 4u);
    EXPECT_EQ(words(other->buildings[0]->record.state, other->buildings[1]->record.state), "2 3");
    EXPECT_EQ(describe(other->decorations.back()), "5 3001 11 1 0 0 0 0 0 0 0 1999");
    // Slot `si` 2 of the reply is index 1, as in the player's own lists.
    EXPECT_EQ(words(other->attackArmySlots[1]->armyId, other->heroList.at(0)->level, other->GetWallLevel(),
                    other->postList.size()),
              "7 4 6 0");
    // The player still has no buildings and only his own army and hero, so nothing of the friend's
    // has leaked into his state.
    EXPECT_EQ(words(game->buildings.size(), game->armyList.size(), game->heroList.size(), game->GetWallLevel(),
                    game->GetLevel(), game->postList.size()),
              "0 1 1 1 1 1");
    EXPECT_EQ(GameStatus, G_STATUS_LOADING);
}
