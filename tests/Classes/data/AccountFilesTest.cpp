/*
 * Builds the bytes of an account by hand, stores them masked, and checks what the game makes of
 * them, whole or cut off. It then changes the account, saves it and reads the saved bytes field by
 * field. The layout has no names or markers, so order and widths must agree exactly: a header of
 * 181 bytes with the counts of the lists, then the lists themselves. Tiles have a file of their
 * own for each account.
 */
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/tables/ScrambledFile.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/data/Bytes.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"
#include "tests/support/game/GameStateTest.h"

// The view points into the writer's buffer, so it must not outlive the writer or be kept across
// further writes.
static std::string_view textOf(const ByteWriter& writer) {
    return {reinterpret_cast<const char*>(writer.data().data()), writer.size()};
}

class AccountFilesTest : public GameStateTest {
protected:
    AccountFilesTest() {
        // Describes item 21, which the village below contains.
        load(TableKind::Equipment, {{"EquipID", Value::map({{"ID_0021", Value::map({{"Levelup", 15}})}})}});
    }

    /// Two buildings, a decoration, two villagers, a hero, two armies, an item and a battle.
    static std::string starterVillage() {
        ByteWriter file;
        auto zeros = [&file](size_t count) { file.bytes(std::vector<uint8_t>(count)); };
        // The text takes 25 bytes whatever its length, so the fields behind it stay in place.
        file.text("Newcomer", 25);
        zeros(12);
        file.write<uint8_t>(2);  // age
        file.write<uint8_t>(3);  // civilisation
        file.write<int32_t>(4);  // level
        file.write<int64_t>(450);
        file.write<int32_t>(7);
        file.write<uint8_t>(255);  // wall
        file.write<int64_t>(9000);
        file.write<int64_t>(400);
        file.write<int64_t>(9000);
        zeros(12);
        file.write(true);
        file.write<int32_t>(501);
        for (int progress : {3, 4, 5}) file.write<int32_t>(progress);
        zeros(56);
        // The lengths of the lists that follow, in their order. A record added below needs its
        // count raised here, or the reader takes its bytes for something else.
        for (int count : {2, 1, 0, 2, 1, 2, 1, 1}) file.write(static_cast<int16_t>(count));

        for (int building : {1001, 1003}) {
            file.write<int32_t>(building);
            file.write<int32_t>(building + 1);  // key
            file.write<uint8_t>(0);
            file.write<uint8_t>(3);  // producing
            file.write<uint8_t>(6);  // level
            // The gaps bring each building to 57 bytes, on which the lengths in the test of cut
            // files rely.
            zeros(4 + 11 + 8);
            file.write<int16_t>(20);
            file.write<int16_t>(21);
            zeros(2 + 4 + 11);
            file.write<uint8_t>(11);
            file.write(true);
        }
        file.write<int32_t>(4001);
        file.write<int64_t>(50);
        // 12 bytes of the decoration are written so far. The layer belongs at byte 43, and the
        // record ends at 57 like a building.
        zeros(43 - 12);
        file.write<uint8_t>(1);  // layer
        zeros(57 - 44);
        zeros(2 * 12);
        for (int value : {2, 0}) file.write(static_cast<uint16_t>(value));
        file.write<uint8_t>(1);
        // The number serves as slot and as grade. With its five options of three numbers an army
        // takes 78 bytes.
        for (int grade : {2, 6}) {
            file.write<int16_t>(7);
            file.write<uint8_t>(50);
            file.write(static_cast<uint8_t>(grade));  // attack slot
            file.write(static_cast<int16_t>(grade));
            zeros(12);
            for (int i = 0; i < 5; ++i)
                for (int value : {i + 1, i, 10 * i}) file.write<int32_t>(value);
        }
        EQUIPMENT_ITEM item;
        item.itemId = 21;
        item.level = 3;
        item.write(file);
        _stBATTLE_LOG{1, "Rival", 800, 2, {}}.write(file);
        // A copy is needed, since the writer ends with this function.
        return std::string(textOf(file));
    }
};

TEST_F(AccountFilesTest, TheStarterVillageReplacesTheAccount) {
    files.write("tutorial.dat", ScrambledFile::masked(starterVillage()));
    game->SetTutorialArmy(1, 0, 0);
    game->loadTutorialDat();

    EXPECT_EQ(game->age, 2);
    EXPECT_EQ(game->civil, 3);
    EXPECT_EQ(game->GetLevel(), 4);
    EXPECT_EQ(game->GetExp(), 450);
    // The file says 9000 for gold and for cash, but the account gets 2000 and 500. The 400 food is
    // taken as it is.
    EXPECT_EQ(game->GetGold(), 2000);
    EXPECT_EQ(game->GetFood(), 400);
    EXPECT_EQ(game->GetCash(), 500);
    EXPECT_EQ(game->GetBattlePoint(), 500);
    EXPECT_EQ(game->stageInfo->clearedStageCount, 3);
    EXPECT_EQ(game->stageInfo->lastClearedChapter, 5);

    ASSERT_EQ(game->buildings.size(), 2u);
    // Objects are found by their key, here 1003 + 1, and not by the object's own number.
    const CObjectManager* store = game->GetFindObjectToKey(1004);
    ASSERT_TRUE(store);
    EXPECT_EQ(store->objectId(), 1003);
    EXPECT_EQ(store->getOBJ_Level(), 6);
    EXPECT_EQ(store->mapCell, (Vec2{20, 21}));
    EXPECT_EQ(store->record.recordType, 11);
    EXPECT_TRUE(store->isServerData);
    EXPECT_EQ(game->decorations.size(), 1u);
    EXPECT_EQ(game->villagers.size(), 1u);
    EXPECT_EQ(game->heroList.at(0)->level, 60);

    ASSERT_EQ(game->armyList.size(), 2u);
    EXPECT_EQ(game->armyList[0]->level, 1);
    EXPECT_EQ(game->armyList[1]->level, 30);
    // Slots count from 1 in the file, so slot 6 is index 5.
    EXPECT_EQ(game->attackArmySlots[5], game->armyList[1]);
    // The last option has i = 4, so its value is 10 * 4.
    EXPECT_EQ(game->armyList[1]->options.at(4).optionValue, 40);
    EXPECT_EQ(game->equipItems.front()->level, 3);
    EXPECT_EQ(game->battleLogs.at(0)->attackerName, "Rival");

    // The player's name must not get into the log.
    for (const std::string& line : files.log.lines) EXPECT_EQ(line.find("Newcomer"), std::string::npos);
}

TEST_F(AccountFilesTest, ACutFileGivesWhatIsThere) {
    std::string village = starterVillage();
    // The account is loaded again and again without clearing, so each load also has to replace
    // what the last one left.
    for (size_t length = 0; length < village.size(); length += 13) {
        files.write("tutorial.dat", ScrambledFile::masked(village.substr(0, length)));
        game->loadTutorialDat();
        // A building counts once all its bytes are there: none below 238, one below 295, then
        // both. The battle is last in the file and is cut in each round, so it never appears.
        size_t buildings = length < 181 + 57 ? 0 : length < 181 + 2 * 57 ? 1 : 2;
        ASSERT_EQ(game->buildings.size(), buildings) << length;
        ASSERT_TRUE(game->battleLogs.empty()) << length;
    }
}

TEST_F(AccountFilesTest, TheAccountIsWritten) {
    files.write("tutorial.dat", ScrambledFile::masked(starterVillage()));
    game->loadTutorialDat();
    game->nickname = "A nickname with more than 25 letters";
    game->isQuiet = true;
    // While the game is quiet, saving must not write a file.
    game->SaveCache();
    EXPECT_FALSE(Files::exists("cache.dat"));

    game->isQuiet = false;
    game->SetGold(1234);
    game->SetCash(77);
    game->SaveCache();
    EXPECT_TRUE(Settings::getBool("RVX_LOADCACHE"));
    // Masking twice gives the original, so the same function serves for writing and reading.
    std::string content = ScrambledFile::masked(Files::read("cache.dat"));
    // Both buildings and the decoration take 65 bytes here, not the 57 they had in the village
    // file.
    ASSERT_EQ(content.size(), 181u + 3 * 65 + 24 + 5 + 2 * 78 + 31 + 280);
    ByteReader reader(content);
    // 24 letters and the closing zero fill the 25 bytes.
    EXPECT_EQ(reader.text(25), "A nickname with more tha") << "a text always ends";
    reader.skip(12);
    EXPECT_EQ(reader.read<uint8_t>(), 2);
    reader.skip(1 + 4 + 8 + 4 + 1);
    EXPECT_EQ(reader.read<int64_t>(), 1234) << "gold";
    EXPECT_EQ(reader.read<int64_t>(), 400) << "food";
    EXPECT_EQ(reader.read<int64_t>(), 77) << "cash";
    // 80 bytes are read so far: 25 + 12 + 1 + 18 + 3 * 8. The skip covers the rest of the header
    // and the lists before the hero.
    reader.skip(181 - 80 + 3 * 65 + 24);
    EXPECT_EQ(reader.read<uint16_t>(), 2) << "the hero";
    // The 3 bytes left of the hero, then the army's first two fields.
    reader.skip(3 + 3);
    EXPECT_EQ(reader.read<uint8_t>(), 2) << "the first army's attack slot";
}

TEST_F(AccountFilesTest, TilesComeBack) {
    CWebClient::getInstance()->accountId = 5;
    OBJECT_INFO tile;
    tile.objectId = 4101;
    tile.objectKey = 8;
    tile.recordType = OBJECT_INFO::tileRecord;
    tile.x = -3;
    game->SetObjectInfo(tile, true);
    // The same object again with another record type. Just the tile is expected back.
    tile.recordType = 8;
    game->SetObjectInfo(tile, true);
    game->saveDecoObject();

    game->buildings.clear();
    EXPECT_EQ(game->loadDecoObject(), 1);
    ASSERT_EQ(game->buildings.size(), 1u);
    EXPECT_EQ(game->buildings[0]->record.x, -3);

    // A damaged file counts as having no tiles.
    files.write("km_deco_40.qvt", "\xff\xff\xff\xff\x0fgarbage");
    EXPECT_EQ(game->loadDecoObject(), 0);
    // Another account must not get the tiles of account 5.
    CWebClient::getInstance()->accountId = 6;
    EXPECT_EQ(game->loadDecoObject(), 0);
}
