/*
 * Covers the buildings and villagers of the village: adding them from records, their keys, levels
 * and pictures, the pairing of workers with buildings, and rebuilding everything from the records.
 * Lists hold the objects, and two kinds of reference lead to them: positions such as workerIndex,
 * which depend on the order of the list, and keys in the records, which survive a rebuild.
 */
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/people/CUnitManager.h"
#include "tests/support/game/GameStateTest.h"

#include <set>

class VillageTest : public GameStateTest {
protected:
    static OBJECT_INFO objectRecord(int objectId, int64_t key) {
        OBJECT_INFO record;
        record.objectId = objectId;
        record.objectKey = key;
        return record;
    }
    CObjectManager* addBuilding(int objectId, int64_t key) {
        game->SetObjectInfo(objectRecord(objectId, key), true);
        return game->buildings.back();
    }
    // A key that is already known adds nobody, so the villager moved and returned is then simply
    // the last one in the list.
    CUnitManager* addVillager(int64_t key, Vec2 place = {}) {
        POPULATION_INFO record;
        record.villagerKey = key;
        game->SetUnitInfo(record);
        game->villagers.back()->setPosition(place);
        return game->villagers.back();
    }
};

TEST_F(VillageTest, AnObjectIsAddedOnce) {
    game->SetObjectInfo(objectRecord(1001, 7), false);
    EXPECT_FALSE(game->buildings[0]->isServerData);
    // The same key again adds nothing but marks the existing building as known to the server.
    game->SetObjectInfo(objectRecord(1001, 7), false);
    ASSERT_EQ(game->buildings.size(), 1u);
    EXPECT_TRUE(game->buildings[0]->isServerData);

    OBJECT_INFO tile = objectRecord(4101, 7);
    tile.recordType = OBJECT_INFO::tileRecord;
    for (int time = 0; time < 2; ++time) game->SetObjectInfo(tile, false);
    ASSERT_EQ(game->buildings.size(), 2u) << "tiles have keys of their own";
    EXPECT_TRUE(game->buildings[1]->isServerData);

    OBJECT_INFO fence = objectRecord(4001, 7);
    // Layer 1 sends the fence to the decorations, although a building already has key 7. The
    // record with object id 0 that follows is not added at all.
    fence.layerIndex = 1;
    game->SetObjectInfo(fence, true);
    game->SetObjectInfo(objectRecord(0, 8), true);
    EXPECT_EQ(game->buildings.size(), 2u);
    EXPECT_EQ(game->decorations.size(), 1u);

    addVillager(3);
    addVillager(3);
    EXPECT_EQ(game->villagers.size(), 1u);
}

TEST_F(VillageTest, ABuildingMadeHereGetsAFreeKey) {
    // Nearly all low keys belong to removed buildings and must not be used again. Ten records with
    // key -1 ask for new ones, which have to differ from each other and lie above 31,990.
    for (int key = 1; key <= 31'990; ++key) game->removedBuildingKeys.push_back(key);
    for (int i = 0; i < 10; ++i) game->SetObjectInfo(objectRecord(1001, -1), false);
    std::set<int64_t> keys;
    for (const auto& building : game->buildings) keys.insert(building->record.objectKey);
    EXPECT_EQ(keys.size(), 10u);
    EXPECT_GT(*keys.begin(), 31'990);
}

TEST_F(VillageTest, ABuildingShowsItsOldLevelWhileItRises) {
    CObjectManager* office = addBuilding(Building::ArmyOffice, 1);
    EXPECT_EQ(game->getObjArmyLevel(), 9) << "the map hasn't found the office yet";
    game->armyOffice = office;
    office->setOBJ_Level(3);
    EXPECT_EQ(game->getObjArmyLevel(), 3);
    // The stored level of 3 is the one being built, so until the work ends the office counts as
    // level 2.
    office->objState = ObjectState::Upgrading;
    EXPECT_EQ(game->getObjArmyLevel(), 2);

    // Without a cost list the price is 50. With one, the argument is a position in it, and 9 is
    // beyond the end and gets the last entry, 70.
    EXPECT_EQ(office->getOBJ_ArmyCost(1), 50);
    office->staticData.set("CostLevel", Value::list({60, 70}));
    EXPECT_EQ(office->getOBJ_ArmyCost(0), 60);
    EXPECT_EQ(office->getOBJ_ArmyCost(9), 70);
}

TEST_F(VillageTest, EveryObjectHasItsPicture) {
    struct Case {
        int id, level, civil, age;
        const char* picture;
    };
    // The expected names show when level, civilisation and age count. Object 3002 gets 01_01 at
    // age 1 even for civilisation 3, and 03_02 at age 2; 5002 changes its prefix with the age
    // although the civilisation is the same.
    for (const Case& each : {
             Case{1002, 0, 1, 1, "obj_1002_01.png"},
             Case{5004, 7, 1, 3, "obj_5004_07.png"},
             Case{2005, 1, 1, 1, "mys_2005.png"},
             Case{3002, 1, 3, 1, "sta_01_01_3002.png"},
             Case{3002, 1, 3, 2, "sta_03_02_3002.png"},
             Case{4009, 1, 1, 1, "dec_4009.png"},
             Case{5001, 4, 2, 2, "obj_01_5001_04_0.png"},
             Case{5002, 3, 1, 2, "obj_02_5002_03.png"},
             Case{5002, 3, 1, 1, "obj_01_5002_03.png"},
             Case{5003, 9, 3, 3, "obj_03_5003_04.png"},
             Case{5003, 9, 0, 2, "obj_01_5003_02.png"},
             Case{5007, 5, 3, 3, "obj_01_5007_01.png"},
         }) {
        game->civil = each.civil;
        game->age = each.age;
        EXPECT_EQ(game->GetObjectName(each.id, each.level), each.picture);
    }
    // The mirrored look replaces the object's own id in the name, filled up to four digits.
    EXPECT_EQ(game->GetObjectName(4009, 1, CGlobalData::MirroredLook{7}), "dec_0007.png");
}

TEST_F(VillageTest, TheNearestIdleVillagerWorks) {
    EXPECT_EQ(game->GetFindWorker({0, 0}), -1);
    addVillager(11, {500, 0});
    CUnitManager* near = addVillager(12, {100, 0});
    // The result is a position in game->villagers, not a key: villager 12 is nearer and stands at
    // position 1. With nobody there it is -1.
    EXPECT_EQ(game->GetFindWorker({0, 0}), 1);

    CObjectManager* mine = addBuilding(Building::GoldProduction, 5);
    // Set before the assignment, since workerIndex is expected to be this position. The records
    // hold the keys 12 and 5 instead.
    game->selectedUnit = 1;
    game->SetObjToWorker(mine, near, CGlobalData::Work::Assign);
    EXPECT_EQ(game->GetFindWorker({0, 0}), 0);
    EXPECT_EQ(mine->workerIndex, 1);
    EXPECT_EQ(mine->record.workerKey, 12);
    EXPECT_EQ(near->record.buildingKey, 5);

    // Both sides must be released together. A building that kept its workerIndex would still count
    // as having a worker.
    game->SetObjToWorker(mine, near, CGlobalData::Work::NothingToDo);
    EXPECT_FALSE(near->isWorking());
    EXPECT_EQ(mine->workerIndex, -1);
    EXPECT_EQ(near->record.buildingKey, 0);
    EXPECT_EQ(near->record.workState, 2);
}

TEST_F(VillageTest, FindsWorkThatCashCanFinish) {
    CObjectManager* building = addBuilding(Building::GoldProduction, 1);
    CObjectManager* ritual = addBuilding(2001, 2);
    for (CObjectManager* each : {building, ritual}) each->record.startTime = game->GetGameTime();
    EXPECT_EQ(game->GetFindObjectWorker(), nullptr);
    // A worker and unfinished work are both needed; before this neither object had a worker, so
    // nothing was found.
    building->workerIndex = 0;
    building->objState = ObjectState::Constructing;
    building->record.runTime = 600;
    EXPECT_EQ(game->GetFindObjectWorker(), building);
    ritual->workerIndex = 1;
    // A ritual takes its duration from the static data, not from the record like the building.
    // Both now qualify, and the later one in the list is returned.
    ritual->staticData.set("PlayTime", 60);
    EXPECT_EQ(game->GetFindObjectWorker(), ritual) << "the last one counts";
}

TEST_F(VillageTest, IsMadeAnewAsItStands) {
    addBuilding(Building::GoldProduction, 4);
    CObjectManager* store = addBuilding(Building::GoldStorage, 5);
    store->setOBJ_Level(3);
    store->objState = ObjectState::Upgrading;
    CUnitManager* villager = addVillager(11);
    villager->cell = {20, 31};
    villager->SetWork(store);

    // All objects are created again, so pointers from before the call, such as store, must not be
    // followed any more. Key 5 still leads to the new building.
    game->resetGameArray();
    ASSERT_EQ(game->buildings.size(), 2u);
    EXPECT_NE(game->buildings[1], store);
    EXPECT_EQ(game->GetFindObjectToKey(5), game->buildings[1]);
    // The upgrade to 3 was not finished, so the new building comes back with level 2.
    EXPECT_EQ(game->buildings[1]->getOBJ_Level(), 2);
    ASSERT_EQ(game->villagers.size(), 1u);
    // The villager's job is kept through the building's key, and his cell is carried over.
    EXPECT_EQ(game->villagers[0]->record.buildingKey, 5);
    EXPECT_EQ(game->villagers[0]->cell, (Vec2{20, 31}));
}

TEST_F(VillageTest, TheWallIsAsHighAsTheGateAllows) {
    EXPECT_EQ(game->GetWallLevel(), 0) << "without a gate";
    // Without a gate there is no list of pictures, so the level comes back unchanged.
    EXPECT_EQ(game->GetWallLevelToImage(4), 4);
    auto gate = Value::map({{"MaxUpgradeLv", 20}, {"ImageUpgade", Value::list({1, 1, 2})}});
    load(TableKind::Objects, {{"dwIDs", Value::map({{"id_5004", gate}})}});
    // The gate allows at most 20, so 25 is cut to 20. Both 0 and 255 count as level 1, so 255 is
    // not simply cut to the maximum.
    for (auto [stored, level] : {std::pair{0, 1}, {25, 20}, {7, 7}, {255, 1}}) {
        game->SetWallLevel(stored);
        EXPECT_EQ(game->GetWallLevel(), level);
    }
    EXPECT_EQ(game->GetWallLevelToImage(0), 1);
    // Here a level beyond the list does get its last entry, 2, unlike the stored 255 above.
    EXPECT_EQ(game->GetWallLevelToImage(255), 2);
}
