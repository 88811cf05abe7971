/*
 * Checks the manager that holds the game's static tables and answers questions about goods,
 * armies, items, stages, quests, guilds and shops. Tests load a table from a file or through load,
 * then ask for single values, often for numbers just outside the range as well. Several loads of
 * one kind stand for several files, and the tests fix what a later file replaces, adds to or
 * leaves alone. Missing, damaged or wrongly typed data must lead to defaults or to what was loaded
 * before.
 */
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/tables/ArmyRows.h"
#include "Classes/data/tables/EquipRows.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/RecordKey.h"
#include "engine/data/Documents.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"
#include "tests/support/game/GameFiles.h"

#include <gtest/gtest.h>

class GameDataManagerTest : public testing::Test {
protected:
    // The table is written out as a property list and parsed again, so tests take the same way in
    // as a buffer with a file's content.
    void load(TableKind kind, const Value& table) { tables->addDataWithBuf(writePropertyList(table), kind); }
    // Reads a store's list one position at a time, which shows its order as well as its content.
    std::vector<int> listed(int storeType) {
        std::vector<int> ids;
        for (int i = 0; i < tables->GameDataMaxList(storeType); ++i) ids.push_back(tables->GetKeyByIndex(storeType, i));
        return ids;
    }
    static Value object(int storeType, int sort, int price = 0) {
        return Value::map({{"storetype", storeType}, {"sort", sort}, {"price", price}});
    }

    GameFiles files;
    // Declared after files, so the test's files are set up before the manager is fetched.
    GameDataManager* tables = GameDataManager::getInstance();
};

TEST(RecordKeyTest, FormatsNumbersLikeThePattern) {
    // The width is a minimum: 1234 under %03d keeps its four digits. A minus sign takes up one
    // place of it, so -5 becomes "-05", and INT32_MIN has no positive counterpart that the
    // formatting could use.
    struct Case {
        const char* pattern;
        int number;
        const char* key;
    } cases[] = {
        {"id_%03d", 7, "id_007"}, {"id_%03d", 1234, "id_1234"}, {"ID_%04d", 12345, "ID_12345"},        {"%d", 12, "12"},
        {"%02d", 0, "00"},        {"%03d", -5, "-05"},          {"Lv%02d", INT32_MIN, "Lv-2147483648"}};
    for (const Case& each : cases) EXPECT_EQ(std::string_view(RecordKey(each.pattern, each.number)), each.key);
    // Leading zeros do not make the number octal, which would give 10.
    EXPECT_EQ(RecordKey::numberOf("id_012"), 12);
}

TEST_F(GameDataManagerTest, LoadsItsFilesAndBearsWhatIsMissingOrDamaged) {
    files.writeTable("HERO_INFO.DAT",
                     Value::map({{"heroID", Value::map({{"ID_012", Value::map({{"HeroType", "3"}})}})}}));
    files.writeTable("QUEST_INFO.DAT", Value::map({{"Quests", Value::map({{"id_001", Value::map({{"a", 1}})}})}}));
    tables->loadTables();
    EXPECT_EQ(tables->getHeroData(12)["HeroType"].toInt(), 3);
    EXPECT_EQ(tables->getMaxHeroData(), 1);
    EXPECT_EQ(tables->getQuestSize(), 1);
    // There is no army file at all; its table just stays empty.
    EXPECT_EQ(tables->getMaxArmyData(), 0);

    // Cut short, and scrambled with another key: what was loaded before stays.
    std::string whole = Files::read("HERO_INFO.DAT");
    files.write("HERO_INFO.DAT", whole.substr(whole.size() / 2));
    // The quest file is still whole. It fails because of the key alone, while the hero file is
    // also cut in half.
    Deployment::override("tableKey", "otherkey9");
    tables->loadTables();
    EXPECT_EQ(tables->getMaxHeroData(), 1);
    EXPECT_EQ(tables->getQuestSize(), 1);

    files.write("HERO_INFO.plist",
                writePropertyList(Value::map({{"heroID", Value::map({{"ID_001", 1}, {"ID_002", 1}})}})));
    tables->addDataWithFile("HERO_INFO.plist", TableKind::Heroes);
    EXPECT_EQ(tables->getMaxHeroData(), 2) << "other names are not scrambled";
}

TEST_F(GameDataManagerTest, BearsValuesOfTheWrongKind) {
    const char* keys[] = {"dwIDs",   "Acting",     "events",   "Exptable",     "heroID",     "Skills",
                          "Enchant", "SoldierID",  "CostList", "EquipID",      "Quests",     "ResourceID",
                          "Items",   "LordQuests", "PVP_DATA", "DESTORY_DATA", "STAGE_DATA", "TranscendenceCost"};
    // The last of the wrong values is a map as expected, but its records are a number, a text and
    // a list. This reaches code that checks the table and trusts the record.
    const Value record = Value::map({{"id_001", 7}, {"ID_001", "text"}, {"ID_0001", Value::list({1})}});
    for (const Value& wrong : {Value("text"), Value(-7), Value::list({"text", 7}), record}) {
        Value root = Value::map();
        for (const char* key : keys) root.set(key, wrong);
        // Runs through the kinds by number up to Roulette; one added behind it would not be
        // covered.
        for (int kind = 0; kind <= static_cast<int>(TableKind::Roulette); ++kind)
            load(static_cast<TableKind>(kind), root);
        tables->applyXMLLocalize();
        EXPECT_FALSE(tables->armyRows()->army(2));
        EXPECT_EQ(tables->getGuildRaidKeepingTime(0), 0);
        EXPECT_EQ(tables->getArmyTranscendenceCost(0, 5), TranscendenceCost{});
        EXPECT_EQ(tables->getQuestValue(1, 1) + tables->getLordQuestID(1, 1) + tables->getActingNeedCash(0), 0);
        EXPECT_TRUE(tables->getStageDestory(1, 1).empty());
        // Nothing to compare: building the rows from such tables just has to come to an end.
        tables->equipRows();
    }
}

TEST_F(GameDataManagerTest, ListsGoodsByStoreType) {
    // Store 5 goes by sort, and equal values keep the order of their numbers: 2, then 1 and 3. In
    // store 4, 11 comes before 12 although its sort value is higher. Object 21 has no store but
    // can be found by its number.
    auto first = Value::map({{"dwIDs", Value::map({{"id_001", object(5, 2)},
                                                   {"id_002", object(5, 1)},
                                                   {"id_003", object(5, 2, 10)},
                                                   {"id_012", object(4, 9)},
                                                   {"id_011", object(4, 10)},
                                                   {"id_020", object(35, 1)},
                                                   {"id_021", Value::map({{"price", 4}})}})}});
    // Object 3 moves to store 7 here, yet stays in the list of store 5 as well. The key id_0001
    // has four digits and still means number 1.
    auto second = Value::map({{"dwIDs", Value::map({{"id_003", object(7, 1, 20)}, {"id_0001", object(4, 1)}})}});
    load(TableKind::Objects, first);
    load(TableKind::Objects, second);

    EXPECT_EQ(listed(5), (std::vector{2, 1, 3}));
    EXPECT_EQ(listed(4), (std::vector{11, 12, 1})) << "those of the next file follow";
    // The index comes first and the store second here, the other way round than in GetKeyByIndex.
    EXPECT_EQ(tables->GameDataByIndex(0, 7)["price"].toInt(), 20) << "the later record counts";
    EXPECT_EQ(tables->GameDataByName(21)["price"].toInt(), 4);
    EXPECT_TRUE(tables->GameDataByName(99).empty());
    EXPECT_TRUE(tables->GameDataByIndex(3, 4).empty());
    // Store 35 has an object in the first file but no list, and neither has -1.
    EXPECT_EQ(tables->GameDataMaxList(35) + tables->GameDataMaxList(-1), 0);

    tables->loadTables();
    EXPECT_EQ(listed(5), std::vector<int>{}) << "a new load lists afresh";
}

TEST_F(GameDataManagerTest, PutsTextsInAlwaysFromTheTablesAsLoaded) {
    files.setTexts("\"N\" = \"Castle\";");
    files.write("KO.txt", "\"N\" = \"성\";");
    load(TableKind::Objects, Value::map({{"dwIDs", Value::map({{"id_001", Value::map({{"name", "N"}})}})},
                                         {"Mileage", Value::map({{"title", "N"}})}}));
    auto name = [this](int id) { return tables->GameDataByName(id)["name"].toText(); };
    // Loading alone puts no texts in; the name is still the key.
    EXPECT_EQ(name(1), "N");
    CLocalizable::getInstance()->setLanguage(Language::Korean);
    tables->applyXMLLocalize();
    EXPECT_EQ(name(1), "성");
    CLocalizable::getInstance()->setLanguage(Language::English);
    // The Korean text has taken the place of "N" by now, so this works only from the tables as
    // they were loaded. Looking up "성" would find nothing.
    tables->applyXMLLocalize();
    EXPECT_EQ(name(1), "Castle");
    EXPECT_EQ(tables->getMileageRewardData()["title"].toText(), "N") << "this table has no texts";

    // A patch between two logins counts.
    load(TableKind::Objects, Value::map({{"dwIDs", Value::map({{"id_001", Value::map({{"name", "new"}})},
                                                               {"id_002", Value::map({{"name", "N"}})}})}}));
    tables->applyXMLLocalize();
    // "new" is no key of a text and stays as it is.
    EXPECT_EQ(name(1), "new");
    EXPECT_EQ(name(2), "Castle");
}

TEST_F(GameDataManagerTest, FindsProductsByTheirNumber) {
    load(TableKind::Objects,
         Value::map({{"dwIDs",
                      Value::map({{"id_001", Value::map({{"NeedRes", Value::map({{"1", 55}})}})},
                                  {"id_002", Value::map({{"primary_key", 0}, {"NeedRes", Value::map({{"1", "12"}})}})},
                                  {"id_003", Value::map({{"primary_key", 8}, {"NeedRes", Value::map()}})}})}}));
    // 0 is a real product number. Object 1 has no primary_key and must not be taken for product 0,
    // which would give 55. The price may also be written as text.
    EXPECT_EQ(tables->getInAppProductPriceFromPlist(0), 12);
    // Product 8 exists without a price and product 9 does not exist; both give 0.
    EXPECT_EQ(tables->getInAppProductPriceFromPlist(8), 0);
    EXPECT_EQ(tables->getInAppProductPriceFromPlist(9), 0);
}

TEST_F(GameDataManagerTest, SuppliesWhatAnArmyFileLacks) {
    load(
        TableKind::Armies,
        Value::map({{"SoldierID", Value::map({{"ID_001", Value::map({{"a", 1}})},
                                              {"ID_002", Value::map({{"Transcendence", Value::map({{"Gold", 5}})}})}})},
                    {"OptionTierCost", Value::map({{"EU", Value::list({1})}, {"NB", Value::list({1, 2})}})},
                    {"EquipReleasePrice", Value::list({7})}}));
    // Army 1 has no Transcendence and gets the whole default record. Army 2 brings its own, which
    // is used as it is, without filling in the missing AdvenCrest.
    EXPECT_EQ(tables->getArmyData(1)["Transcendence"]["AdvenCrest"].toInt(), 12);
    EXPECT_FALSE(tables->getArmyData(2)["Transcendence"].has("AdvenCrest"));

    EXPECT_EQ(tables->getArmyTranscendenceLimitLevel(), 60);
    EXPECT_EQ(tables->getArmyTranscendenceCost(0, 4), (TranscendenceCost{1'500'000, 150}));
    EXPECT_EQ(tables->getArmyTranscendenceCost(3, 7), (TranscendenceCost{900'000, 90}));
    // Outside the known costs the answer is an empty cost, not the nearest one.
    EXPECT_EQ(tables->getArmyTranscendenceCost(4, 3), TranscendenceCost{});

    EXPECT_EQ(tables->getArmyRankSelectPrice(2, 5, -1), std::pair(200, 0));
    EXPECT_EQ(tables->getArmyRankSelectPrice(9, 5, 5), std::pair(0, 0));
    EXPECT_EQ(tables->getArmyEquipReleasePrice(0), 7) << "the file's own";
    // Slot 7 still has a price; 8 and -1 lie outside and cost 0.
    EXPECT_EQ(tables->getArmyEquipSlotUnlockPrice(7), 800);
    EXPECT_EQ(tables->getArmyEquipSlotUnlockPrice(8) + tables->getArmyEquipSlotUnlockPrice(-1), 0);

    // Kind 2 reads the EU list with its one tier, while 0 and 4 read the NB list with two.
    EXPECT_EQ(tables->getArmyOptionTierData(2).size(), 1);
    EXPECT_EQ(tables->getArmyOptionTierData(0).size(), 2);
    EXPECT_EQ(tables->getArmyOptionTierData(4).size(), 2);

    EXPECT_EQ(tables->getArmyEquipPlusValue(armyClassOfCard(6), 1), 1.0f);
    EXPECT_EQ(tables->getArmyEquipPlusValue(armyClassOfCard(5), 1), 0.5f);
    // The value can be asked for by name as well as by number.
    EXPECT_EQ(tables->getArmyEquipPlusValue(armyClassOfUnit(3), "Option"), 1.0f);
    EXPECT_EQ(tables->getArmyEquipPlusValue(ArmyClass::Noble, 3), 0.0f);

    // Even an empty hero table supplies the limits for the defense.
    load(TableKind::Heroes, Value::map());
    EXPECT_EQ(tables->getHeroDefenseInfoData()["WallHP"]["Max"].toInt(), 100);
}

TEST_F(GameDataManagerTest, AnswersForItems) {
    load(TableKind::ResourceItems,
         Value::map({{"ResourceID", Value::map({{"id_001", Value::map({{"itemType", 3}})},
                                                {"id_002", Value::map({{"itemType", "4"}})},
                                                {"id_009", Value::map({{"itemType", 5}})}})}}));
    // The type is compared as a number, so the text "4" of item 2 counts in the next call.
    EXPECT_EQ(tables->getResourceItemIdsWithItemType(3), (std::vector{1}));
    EXPECT_EQ(tables->getResourceItemIdsWithItemType(3, 4), (std::vector{1, 2}));
    EXPECT_EQ(tables->getResourceItemWithItemType(5),
              (std::vector<std::pair<int, Value>>{{9, Value::map({{"itemType", 5}})}}));
    EXPECT_FALSE(tables->getResourceData(2).empty());
    // Three items are loaded, so 9 is above their count. The search by type still finds it, since
    // that goes through the records themselves.
    EXPECT_TRUE(tables->getResourceData(9).empty()) << "beyond the number of items";
    EXPECT_TRUE(tables->getResourceData(0).empty());

    load(TableKind::Equipment, Value::map({{"OptionTierCost", Value::map({{"jewel", Value::list({1})}})}}));
    // Kind 1 reads the jewel list.
    EXPECT_EQ(tables->getItemOptionTierData(1).size(), 1);
    EXPECT_TRUE(tables->getItemOptionTierData(5).empty());
}

TEST_F(GameDataManagerTest, AnswersForStagesAndLevels) {
    auto stages =
        Value::map({{"DESTORY_DATA", Value::map({{"ID_002", Value::map({{"ID_005", Value::map({{"Boss", 9}})}})}})},
                    {"PRICE_DATA", Value::map({{"StagePointPrice", 3}})}});
    Value withTimeAttack = stages;
    withTimeAttack.set({"TIMEATTACK_DATA", "ID_001"}, Value::map({{"a", 1}}));
    load(TableKind::Stages, withTimeAttack);
    // The order matters: the file without time attack stages comes second, to show that it does
    // not clear those of the first.
    load(TableKind::Stages, stages);
    EXPECT_EQ(tables->getStageDestory(2, 5)["Boss"].toInt(), 9);
    EXPECT_EQ(tables->getStageDestoryCount(2), 1);
    EXPECT_EQ(tables->getStageDestoryCount(1), 0);
    EXPECT_EQ(tables->getPrice("StagePointPrice"), 3);
    EXPECT_EQ(tables->getPrice("Other"), 0);
    EXPECT_FALSE(tables->getTimeAttackStage(1).empty()) << "kept when a later file has none";

    // No experience table is loaded yet.
    EXPECT_EQ(tables->getNextExpValue(3), 0);
    EXPECT_EQ(tables->getNextIntervalExpValue(3), 0);
    load(TableKind::Objects, Value::map({{"Exptable", Value::list({100, 300, 600})},
                                         {"Acting", Value::map({{"NeedCache", Value::list({10, 20})}})}}));
    // The list holds total experience, and levels are held between 1 and its length. Level 3 needs
    // 600 in all and 600 - 300 = 300 from the level before; level 1 has none before it, so both
    // values are 100. INT32_MIN has to be held to the range before 1 is taken off, or the
    // subtraction would overflow.
    struct Case {
        int level, next, interval;
    } cases[] = {{0, 100, 100}, {1, 100, 100}, {2, 300, 200}, {3, 600, 300}, {10, 600, 300}, {INT32_MIN, 100, 100}};
    for (const Case& each : cases) {
        EXPECT_EQ(tables->getNextExpValue(each.level), each.next) << each.level;
        EXPECT_EQ(tables->getNextIntervalExpValue(each.level), each.interval) << each.level;
    }
    EXPECT_EQ(tables->getMaxExpLevel(), 3);
    // Counts from 0, unlike the levels above.
    EXPECT_EQ(tables->getActingNeedCash(1), 20);
}

TEST_F(GameDataManagerTest, AnswersForQuests) {
    auto reward = Value::map({{"Value", 30}});
    load(
        TableKind::Quests,
        Value::map({{"Quests",
                     Value::map({{"id_012",
                                  Value::map({{"PeriodType", 0},
                                              {"Items", Value::map({{"step_003", reward},
                                                                    {"step_004", Value::list({reward, reward})}})}})},
                                 {"id_013", Value::map({{"a", 1}})}})},
                    {"QuestTypes", Value::map({{"type_007", Value::list({12})}})},
                    {"LordQuests", Value::map({{"id_002", Value::map({{"Quests", Value::map({{"id_005", 77}})}})}})}}));
    // Step 3 holds a single reward and step 4 a list. Each getter answers for its own form and
    // gives an empty result for the other, so callers ask isMultiRewardQuest which one applies.
    EXPECT_EQ(tables->getQuestData(12, 3), reward);
    EXPECT_EQ(tables->getQuestValue(12, 3), 30);
    EXPECT_TRUE(tables->getQuestDataList(12, 3).empty());
    EXPECT_TRUE(tables->isMultiRewardQuest(12, 4));
    EXPECT_EQ(tables->getQuestDataList(12, 4).size(), 2);
    EXPECT_TRUE(tables->getQuestData(12, 4).empty());
    // Counts the steps, not the rewards: the two in step 4 are one level.
    EXPECT_EQ(tables->getQuestLevelSize(12), 2);
    EXPECT_EQ(tables->getQuestSizeWithPeriodType(0), 1) << "a quest without a period has none, not 0";
    EXPECT_EQ(tables->getQuestTypeData(7).size(), 1);
    EXPECT_EQ(tables->getLordQuestID(2, 5), 77);
    EXPECT_EQ(tables->getLordQuestID(3, 5), 0);
}

TEST_F(GameDataManagerTest, AnswersForGuilds) {
    load(TableKind::Guild,
         Value::map({{"LEVELUP_DATA", Value::map({{"NeedPrices", Value::list({1, 10, 20, 30, 40})}})}}));
    // The level is the position in the list, so level 1 costs 10 and level 4 costs 40. The entry
    // for level 0 is never given out: 0, like levels outside the list, gives -1.
    std::pair<int, int> prices[] = {{-1, -1}, {0, -1}, {1, 10}, {4, 40}, {5, -1}};
    for (auto [level, price] : prices) EXPECT_EQ(tables->getGuildLevelPrice(level), price) << level;

    load(TableKind::GuildRaid,
         Value::map({{"STAGE_DATA", Value::map({{"StageInfos", Value::list({Value::map({{"KeepingTime", "02:30:15"}}),
                                                                            Value::map({{"KeepingTime", "72"}}),
                                                                            Value::map({{"KeepingTime", ""}})})}})}}));
    // Hours, minutes and seconds: 2 * 3600 + 30 * 60 + 15. A number by itself means hours, so "72"
    // is 72 * 3600, and an empty text gives 0.
    EXPECT_EQ(tables->getGuildRaidKeepingTime(0), 9'015);
    EXPECT_EQ(tables->getGuildRaidKeepingTime(1), 259'200);
    EXPECT_EQ(tables->getGuildRaidKeepingTime(2), 0);

    load(TableKind::GuildEmblem,
         Value::map(
             {{"Mark", Value::map({{"id_03", Value::map({{"NeedLevel", 4}})}, {"id_04", Value::map({{"a", 1}})}})}}));
    EXPECT_EQ(tables->getGuildEmblemNeedLevel("Mark", 3), 4);
    // 0 means an emblem without a required level, -1 one that does not exist.
    EXPECT_EQ(tables->getGuildEmblemNeedLevel("Mark", 4), 0);
    EXPECT_EQ(tables->getGuildEmblemNeedLevel("Mark", 5), -1);
    EXPECT_EQ(tables->getGuildEmblemDataSize("Mark"), 2);
}

TEST_F(GameDataManagerTest, AnswersForShops) {
    EXPECT_EQ(tables->getShopEventTab(5), 0);
    load(TableKind::Objects,
         Value::map({{"events", Value::map({{"eventTab", Value::list({2, "5"})}})},
                     {"ExtraSlotPrice", Value::map({{"Prices", Value::list({100, 200, 300})}})},
                     {"RouletteMileage",
                      Value::map({{"MilesageRewards", Value::list({Value::map({{"MileageValue", 9}})})}})}}));
    load(TableKind::Objects, Value::map({{"dwIDs", Value::map()}}));
    EXPECT_EQ(tables->getShopEventTab(5), 1) << "the next file of objects has no events and takes none away";
    // Store 5 stands at position 1 of eventTab. A store that is missing gives 0, the same answer
    // as the store at position 0.
    EXPECT_EQ(tables->getShopEventTab(3), 0);
    // Positions count from 0, so 2 is the third and last price.
    EXPECT_EQ(tables->getExtraSlotPrice(2), 300);
    EXPECT_EQ(tables->getExtraSlotPrice(3) + tables->getExtraSlotPrice(-1), 0);
    EXPECT_EQ(tables->getMaxSlotBuyTimes(), 3);
    EXPECT_EQ(tables->getRouletteMileageValueByRank(0), 9);
    EXPECT_EQ(tables->getMileageRewardDataCount(), 0);
}

TEST_F(GameDataManagerTest, ReadsTheWholeRowsOfTheArmyCollection) {
    // Two rows of nine bytes and three bytes of another. The army's number is read with its low
    // byte first: 2 + 1 * 256 = 258.
    files.write("ArmyCollectionTable.sfc", std::string("\1\0\0\0\2\1\0\0\5"
                                                       "\7\0\0\0\3\0\0\0\6"
                                                       "\1\1\1",
                                                       21));
    // The first four bytes are passed over; the three numbers behind them are the reward's rows.
    files.write("ArmyCollectionRewardTable.sfc", std::string("xxxx\1\0\0\0\2\0\0\0\3\0\0\0", 16));
    tables->loadTables();
    tables->loadTables();
    ASSERT_EQ(tables->getArmyCollectionRows().size(), 2u) << "a row cut short is none, and loading again adds none";
    EXPECT_EQ(tables->getArmyCollectionRows()[0].armyId, 258);
    EXPECT_EQ(tables->getArmyCollectionRows()[1].grade, 6);
    // The answer is the row's position in the table, not the 7 it begins with. The grade must
    // match as well as the army, so grade 5 finds nothing.
    EXPECT_EQ(tables->getArmyCollectionRow(3, 6), 1);
    EXPECT_EQ(tables->getArmyCollectionRow(3, 5), -1);
    ASSERT_EQ(tables->getArmyCollectRewardRows().size(), 1u);
    EXPECT_EQ(tables->getArmyCollectRewardRows()[0].rows, (std::array{1, 2, 3}));
}
