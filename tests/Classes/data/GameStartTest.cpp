/*
 * Checks the player state across starts and visits to friends. The first three tests run the start
 * of the game: hints marked once through Settings, a store package found in external storage, and
 * a full load that clears what an earlier account left behind. The last test follows the web
 * client, whose account id and login key outlive the state that is lent to a friend's village. The
 * tests share singletons, Settings and environment variables, so each sets up its own values
 * before it calls the game.
 */
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/FormationRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/records/cards/CMakeItemData.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/CUserGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"
#include "tests/support/ZipOf.h"
#include "tests/support/game/GameStateTest.h"
#include "tests/support/game/Requests.h"

class GameStartTest : public GameStateTest {};

TEST_F(GameStartTest, TheFirstStartMarksNeedlessHintsAsSeen) {
    game->initFirstData();
    EXPECT_TRUE(Settings::getBool("Tutorial_620"));
    EXPECT_TRUE(Settings::getBool("Tutorial_908"));
    // The neighbours 619 and 909 stay without an entry, so only chosen numbers are marked and not
    // a whole range.
    EXPECT_FALSE(Settings::has("Tutorial_619"));
    EXPECT_FALSE(Settings::has("Tutorial_909"));

    // Taking one mark away and starting again shows that the marking happens once. A second start
    // must not write it anew, or hints that were reset later would vanish.
    Settings::remove("Tutorial_620");
    game->initFirstData();
    EXPECT_FALSE(Settings::has("Tutorial_620"));
}

TEST_F(GameStartTest, FindsWhatTheStoreDeliversBesideTheApp) {
    Deployment::override("packageName", "a.game");
    // The folder and the end of the file name both carry the package name set above, and the
    // archive is looked for below EXTERNAL_STORAGE.
    files.write("Android/obb/a.game/main.2.a.game.obb", zipOf({{"intro.png", "picture"}}));
    setenv("EXTERNAL_STORAGE", files.folder.path().c_str(), 1);
    game->initFirstData();
    // Unset before the check, so that a failing expectation cannot leave the variable to later
    // tests.
    unsetenv("EXTERNAL_STORAGE");
    EXPECT_EQ(Files::read("intro.png"), "picture");
}

TEST_F(GameStartTest, AnAccountStartsWithNothingOfTheOneBefore) {
    Value items;
    // Ids run against the types: types 0 to 3 become id_009, id_008, id_007 and id_006. The
    // resource items expected below, 7 and then 8, are therefore types 2 and 1, which shows that
    // they are ordered by id and not by type.
    for (int type = 0; type < 4; ++type) items.set(formatted("id_%03d", 9 - type), Value::map({{"itemType", type}}));
    files.writeTable("ITEM_INFO.DAT", Value::map({{"ResourceID", items}}));
    Settings::set("PRODUCT_GOLD_TIME", "2024-05-01 10:00:00");

    // The army and the building are put into several places of the state at once. The local
    // handles stay, so that the end of the test can ask whether any other owner is left.
    auto army = make<CArmyData>();
    auto building = make<CObjectManager>(OBJECT_INFO{});
    game->armyList.push_back(army);
    game->attackArmySlots[0] = army;
    game->savedDefenseArmySlots[9] = army;
    game->attackSlotOpen[7] = game->defenseSlotOpen[0] = true;
    game->heroFormation->heroId = 3;
    game->gradeUpResults = {army};
    game->pendingArmyCompound = 2;
    game->collectionRewardChecked = true;
    game->summonFormation->summonSequence[0] = 9;
    game->exploreData.push_back(make<CExploreData>());
    game->buildings.push_back(building);
    game->storageBuildings.push_back(building);
    game->explorersCamp = building;
    game->battleInfo->revengeLog = make<CBattleLogData>();
    game->matchData->accountId = 7;
    game->PushStatus(VillageStatus::AgeUp);
    game->SetServerTime("2024-05-04 13:00:00");
    game->userPoint->guildCoins = game->mileage = game->battleRecord->attackRecord.wins = 9;
    game->armyCollectionBits.mark(5);
    game->friendInfo->friends.push_back(make<FriendData>());
    game->newsInfo->newArmyKeys = {7};

    // The second round must give the same counts as the first. A load that appended without
    // clearing would find 8 make items instead of 4.
    for (int start = 0; start < 2; ++start) {
        game->loadImageList(CGlobalData::Load::Everything);
        ASSERT_EQ(game->makeItems.size(), 4);
        EXPECT_EQ(game->makeItems[3]->slot, 4);
        ASSERT_EQ(game->resourceItems.size(), 2);
        EXPECT_EQ(game->resourceItems[0]->resourceId, 7);
        EXPECT_EQ(game->resourceItems[1]->resourceId, 8);
        EXPECT_EQ(game->gateData->gateSkills.size(), 3);
    }
    // Not shared means that the local handle is the last owner. One forgotten list or slot among
    // those filled above would fail here, even if it has no expectation of its own.
    EXPECT_FALSE(army->isShared());
    EXPECT_FALSE(building->isShared());
    EXPECT_EQ(game->attackArmySlots[0].get(), nullptr);
    EXPECT_EQ(game->savedDefenseArmySlots[9].get(), nullptr);
    EXPECT_EQ(game->explorersCamp.get(), nullptr);
    EXPECT_EQ(game->battleInfo->revengeLog.get(), nullptr);
    EXPECT_EQ(game->matchData->accountId, 0) << "nobody waits to be attacked";
    // Attack slots go back to the first three open, not to none, while slot 7 closes again.
    // Defense slots start with none open.
    EXPECT_EQ(game->attackSlotOpen, (CGlobalData::OpenSlots{true, true, true}));
    EXPECT_EQ(game->defenseSlotOpen, CGlobalData::OpenSlots{});
    EXPECT_EQ(game->heroFormation->heroId, 0);
    EXPECT_EQ(game->pendingArmyCompound, 0) << "there is no result to show";
    EXPECT_FALSE(game->collectionRewardChecked);
    EXPECT_EQ(game->summonFormation->findSummonSequenceIndex(), 0);
    EXPECT_TRUE(game->exploreData.empty()) << "all explorers are home";
    EXPECT_EQ(game->userPoint->guildCoins + game->mileage + game->battleRecord->attackRecord.wins, 0);
    EXPECT_FALSE(game->armyCollectionBits.has(5));
    EXPECT_TRUE(game->friendInfo->friends.empty());
    EXPECT_TRUE(game->newsInfo->newArmyKeys.empty());
    EXPECT_EQ(game->popStatus(), VillageStatus::Nothing);
    EXPECT_EQ(game->GetGameTime(), game->GetIsTime());
    // The production time comes back from Settings, so it is the one value set above that has to
    // survive the load.
    EXPECT_EQ(game->userPoint->goldProductionTime, stringToGAME_TIME("2024-05-01 10:00:00"));
}

TEST_F(GameStartTest, AVisitBorrowsTheClientAndGivesItBack) {
    CWebClient& client = *CWebClient::getInstance();
    // The id does not fit into 32 bits, so a narrowing on the way would change it.
    client.accountId = 5'000'000'000;
    client.loginKey = 17;
    CUserGlobalData::destroyInstance();
    EXPECT_EQ(client.accountId, 5'000'000'000);

    // Held weakly, so that this test does not keep the visited state alive and can see it go at
    // the end.
    WeakPtr<CUserGlobalData> visited = CUserGlobalData::getInstance();
    visited->getVisitFriendDatas(6'000'000'000);
    // The vectors are compared in order, so this fixes the sequence of the seven requests as well
    // as their number.
    EXPECT_EQ(requests.commands(),
              (std::vector{Command::GetFriendCardInfo, Command::GetFriendObject, Command::GetFriendProductionList,
                           Command::GetFriendStorageList, Command::GetFriendMisteryList, Command::GetFriendTileList,
                           Command::GetFriendUserInfo}));
    EXPECT_EQ(client.visitedState(), visited.get());
    EXPECT_EQ(requests.last().document["friendID"].toInt64(), 6'000'000'000);
    EXPECT_EQ(client.accountId, 5'000'000'000) << "the player stays who he is";

    bool replied = false, hidden = false;
    // Two callbacks hang on one request that is still open when the visit ends. The reply handler
    // must be dropped, but the one for whenAnswered must run all the same, or whatever waits for
    // the answer would wait forever.
    CWebClient::ask(game, [&] { replied = true; }).whenAnswered({game, [&] { hidden = true; }})->GetFriendUserInfo(6);
    CUserGlobalData::destroyInstance();
    EXPECT_EQ(client.visitedState(), nullptr);
    EXPECT_EQ(client.accountId, 5'000'000'000);
    EXPECT_EQ(client.loginKey, 17);
    EXPECT_FALSE(replied) << "what was still due belonged to the visit";
    EXPECT_TRUE(hidden);
    // The state is looked for only after a step of the Director, so a release that is put off
    // until then still counts.
    Director::step(0);
    EXPECT_EQ(visited.get(), nullptr);
}
