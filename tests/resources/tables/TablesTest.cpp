/*
 * Checks that the tables and texts built from the resource sources fit the code that reads them.
 * The suite builds them once into a temporary folder, points the file search there and loads the
 * game's data singletons, which the tests then share and read. Some tests follow references from
 * one table into another, some hold prices, times and strengths against limits, and some compare
 * the tables with what the local server draws. The last ones look at the tutorial's binary village
 * and at the texts that are filled in by code.
 */
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/ScrambledFile.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/office/armies/ArmyRules.h"
#include "engine/base/Log.h"
#include "engine/data/Bytes.h"
#include "engine/data/Format.h"
#include "engine/services/Files.h"
#include "localserver/world/Lottery.h"
#include "localserver/world/World.h"
#include "resources/builder/Build.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/TestFolder.h"

#include <gtest/gtest.h>

/// The tables and texts of the pack, built once and read like the game does.
class TablesTest : public testing::Test {
protected:
    // Runs once before the first test of the suite, because building all tables anew for each test
    // would be a waste. The folder must exist and the build be finished before the search folders
    // are set and the data is loaded.
    static void SetUpTestSuite() {
        folder = new TestFolder();
        setSourceFolder(RESOURCE_SOURCES);
        // The place is ignored, so all the output lands in one folder. A local class can't use the
        // local variables around it, but it can reach the static folder.
        class InFolder : public Output {
            void write(Place, std::string_view file, std::string_view content) override {
                folder->write(std::string(file), content);
            }
        } output;
        for (auto kind : {tableTasks, textTasks})
            for (const Task& task : kind()) task.build(output);

        // From here on files are found in the fresh folder alone. Remembered lookups and living
        // singletons could still hold data from elsewhere, so they go first, and the list of
        // missing resources is emptied before the loading that may fill it.
        Files::setSearchFolders({folder->path()});
        Files::forgetLookups();
        CLocalizable::destroyInstance();
        GameDataManager::destroyInstance();
        forgetMissingResources();
        CaughtLog log;
        GameDataManager::getInstance()->loadTables();
        GameDataManager::getInstance()->applyXMLLocalize();
    }
    // The singletons are process-wide: a later suite has to start without these tables. The folder
    // is deleted last, when the search no longer points to it.
    static void TearDownTestSuite() {
        Files::setSearchFolders({});
        GameDataManager::destroyInstance();
        CLocalizable::destroyInstance();
        delete folder;
    }

    // Static because the suite's set-up and tear-down have no fixture object. It is valid between
    // those two and owned by the suite.
    static inline TestFolder* folder;
};

TEST_F(TablesTest, TheGameReadsAllOfThem) {
    // Comparing with an empty list, instead of asking whether it is empty, makes a failure print
    // the names that are missing.
    EXPECT_EQ(missingResources(), std::vector<std::string>());
    const GameDataManager& data = tables();
    for (const Value* table : {&data.getWonderData(),           &data.getHeroEnchantData(),
                               &data.getArmyAllData(),          &data.getAllItemData(),
                               &data.getArmyOptionTierData(0),  &data.getItemOptionTierData(2),
                               &data.getMakeResourceData(3),    &data.getPvpData(),
                               &data.getAttributeData(),        &data.getWeaponOptionData(),
                               &data.getCustomizeWeaponData(),  &data.getResourceGuideData(),
                               &data.getCollectionData(),       &data.getQuestRewardData(),
                               &data.getPackageInfo(),          &data.getSecretItemPriceData(),
                               &data.getRouletteData(),         &data.getAttendanceRewardData(),
                               &data.getGuildPriceData(),       &data.getGuildWarRewardData(),
                               &data.getGuildEmblemData(),      &data.getGuildDailyDungeonData(),
                               &data.getGuildRaidStageData(),   &data.getGuildSkillData(),
                               &data.getGuildStoreSkillData(),  &data.getGuildGachaItemData(),
                               &data.getTutorialVectorData(501)})
        EXPECT_FALSE(table->empty());
    // A hero's name is a single text, a card's name a list of texts, here read at index 5.
    EXPECT_EQ(data.getHeroData(2)["Name"].text(), "Sir Rowan");
    EXPECT_EQ(data.getArmyData(2)["Name"][5].text(), "Samurai");
    for (int page : {0, 1, 3, 5, 6, 10, 11, 12, 13, 14, 20, 21, 23, 24, 30, 31, 32, 33})
        EXPECT_GT(data.GameDataMaxList(page), 0) << "page " << page;
}

/// Cards, items and buildings that the game names by number.
TEST_F(TablesTest, WhatTheRulesNameIsThere) {
    const GameDataManager& data = tables();
    for (int army :
         {2,  4,  5,  6,  10,  15,  23,  24,  34,  35,  36,  38,  40,  42,  49,  50,  52,  61,  72,   75,   76,
          77, 78, 79, 97, 102, 106, 107, 108, 400, 405, 406, 410, 413, 450, 451, 501, 504, 512, 1505, 2000, 2001})
        EXPECT_FALSE(data.getArmyData(army).empty()) << army;
    for (int item : {11006, 12006, 13006, 11032, 11036, 12030, 13020, 13026})
        EXPECT_FALSE(data.getItemData(item).empty()) << item;
    for (int building : {1001, 1002, 1003, 1004, 5001, 5002, 5003, 5004, 5005, 5006, 5007, 5008})
        EXPECT_FALSE(data.GameDataByName(building).empty()) << building;
}

TEST_F(TablesTest, RecordsReferToOthersThatExist) {
    const GameDataManager& data = tables();
    // The type of a stage reward picks the table for its ID: 0 is a resource, 1 an item, and
    // whatever else a card. A reward with Type 1 and ID 11006 is thus looked up among the items.
    // The merchant's bargains further down use other numbers for the same kinds.
    auto expectReward = [&](const Value& reward) {
        int id = reward["ID"].toInt();
        int type = reward["Type"].toInt();
        const Value& thing = type == 0   ? data.getResourceData(id)
                             : type == 1 ? data.getItemData(id)
                                         : data.getArmyData(id);
        EXPECT_FALSE(thing.empty()) << type << " " << id;
    };
    // Chapters of stages count from 0, the stages within them from 1.
    for (int chapter = 0; chapter < data.getChapterDestoryCount(); ++chapter) {
        for (int number = 1; number <= data.getStageDestoryCount(chapter); ++number) {
            const Value& stage = data.getStageDestory(chapter, number);
            for (const Value& enemy : stage["Enemy"].items())
                EXPECT_FALSE(data.getArmyData(enemy["ID"].toInt()).empty()) << chapter << "-" << number;
            for (const Value& reward : stage["Reward"]["Rewards"].items()) expectReward(reward);
            // A unit of a wave doesn't name its card but gives an index into a list of its own
            // stage: Object for type 2, Enemy otherwise. With three enemies the largest EIndex
            // allowed is 2.
            for (const Value& sector : stage["Sector"].items())
                for (const Value& unit : sector["Wave"].items())
                    EXPECT_LT(unit["EIndex"].toInt(), stage[unit["Type"].toInt() == 2 ? "Object" : "Enemy"].size());
        }
    }
    for (const auto& [key, army] : data.getArmyAllData().entries())
        for (const Value& skill : army["SkInfo"].items())
            EXPECT_FALSE(data.getArmySkillData(skill["ID"].toInt()).empty()) << key;
    // The weapons lie two levels deep, so both keys are walked before a list of items is reached.
    for (const auto& [key, hero] : data.getCustomizeWeaponData().entries())
        for (const auto& [people, weapons] : hero.entries())
            for (const Value& weapon : weapons.items())
                EXPECT_FALSE(data.getItemData(weapon["ID"].toInt()).empty()) << key;
    // Bargains are numbered from 1 without a gap, since the first empty record ends the loop. One
    // behind a gap would not be looked at.
    for (int number = 1; !data.getSecretItemData(number).empty(); ++number) {
        const Value& bargain = data.getSecretItemData(number);
        int type = bargain["item_type"].toInt(), id = bargain["item_id"].toInt();
        // Type 4 is a card, 5 an item, and the rest are resources. A card takes the first of its
        // names, and a resource spells its field in lower case.
        const Value& name = type == 4   ? data.getArmyData(id)["Name"][0]
                            : type == 5 ? data.getItemData(id)["Name"]
                                        : data.getResourceData(id)["name"];
        // A bargain without a positive item_id points to no record, so there is no name to
        // compare.
        if (id > 0) {
            // The bargain holds the key of a text, which is looked up here; the name of the thing
            // is taken as it stands in the loaded tables.
            EXPECT_EQ(localizable(bargain["name"].text()), name.text());
        }
    }
    // The list of a type and the quest's own record state the same fact twice. A quest listed
    // under type 7 must itself say 7.
    for (int type = 1; type < 60; ++type)
        for (const Value& quest : data.getQuestTypeData(type).items())
            EXPECT_EQ(data.getQuestData(quest.toInt())["Type"].toInt(), type) << quest.toInt();
    // Unlike the chapters of stages, these count from 1, so the last one equals the size.
    for (int chapter = 1; chapter <= data.getLordQuestData().size(); ++chapter)
        for (int number = 1; number <= data.getLordQuestSizeWithChapter(chapter); ++number)
            EXPECT_FALSE(data.getQuestData(data.getLordQuestID(chapter, number)).empty()) << chapter << "-" << number;
}

/// The game marks a card by its index and asks by its place, and finds a set's reward by the three places of its cards.
TEST_F(TablesTest, CollectionsAndTheirRowsAgree) {
    const auto& rows = tables().getArmyCollectionRows();
    const auto& rewards = tables().getArmyCollectRewardRows();
    // Index and place have to be the same number: the row at place 5 carries index 5. Inserting or
    // removing a row in the middle means renumbering those behind it.
    for (size_t place = 0; place < rows.size(); ++place) EXPECT_EQ(rows[place].index, static_cast<int>(place));
    EXPECT_LT(rows.size(), 808U);
    for (const auto& [key, set] : tables().getCollectionData().entries()) {
        // QuestID serves as an index into the rewards. The cast turns a negative one into a huge
        // number, which the next check refuses along with one that is too large; it is an ASSERT
        // because the indexing below must not be reached then.
        size_t reward = static_cast<size_t>(set["QuestID"].toInt());
        ASSERT_LT(reward, rewards.size()) << key;
        for (int i = 0; i < 3; ++i) {
            // A reward stores the places of its three cards. For a place outside the rows at()
            // throws, which fails the test instead of reading past the end.
            const stArmyCollectionTable& row =
                rows.at(static_cast<size_t>(rewards[reward].rows[static_cast<size_t>(i)]));
            // The order counts too: the first place of the reward must lead to the first card of
            // the set, at the same grade.
            EXPECT_EQ(row.armyId, set["Unit"][i]["ID"].toInt()) << key;
            EXPECT_EQ(row.grade, set["Unit"][i]["Grade"].toInt()) << key;
        }
    }
}

// Finds out what can be drawn by drawing, on a server world with the sample tables, so the set
// holds the cards that 3000 draws have brought. Lowering the number makes it likelier that a rare
// card is not among them.
static std::set<int> drawnArmies() {
    Server::World world({}, Server::Tables::sample(), {});
    std::set<int> ids;
    for (int draw = 0; draw < 3000; ++draw) ids.insert(Server::drawArmy(world, 0).id);
    return ids;
}

/// One that isn't listed can't be sold, used or taken apart, and fills the barracks.
TEST_F(TablesTest, EveryCardThatAPlayerCanWinIsListed) {
    // A card is type 2 among the rewards of stages but type 4 in gifts. Mixing up the two would
    // collect the numbers of other things as cards.
    constexpr int cardReward = 2, cardByMail = 4;
    std::set<int> cards = drawnArmies();
    for (int chapter = 0; chapter < tables().getChapterDestoryCount(); ++chapter)
        for (const auto& [key, stage] : tables().getChapterStageDestorys(chapter).entries())
            for (const Value& reward : stage["Reward"]["Rewards"].items())
                if (reward["Type"].toInt() == cardReward) cards.insert(reward["ID"].toInt());
    // The sources of gifts name their fields differently, so the names are passed in. A gift of
    // another type leaves the set as it is.
    auto take = [&cards](const Value& gift, std::string_view type, std::string_view id) {
        if (gift[type].toInt() == cardByMail) cards.insert(gift[id].toInt());
    };
    for (int number = 1; !tables().getSecretItemData(number).empty(); ++number)
        take(tables().getSecretItemData(number), "item_type", "item_id");
    for (const Value& prize : tables().getRouletteData()["ItemList"].items()) take(prize, "mail_gift_type", "item_id");
    for (const auto& [key, set] : tables().getCollectionData().entries())
        take(set["RewardInfo"], "Reward", "RewardItemID");
    for (const auto& [key, quest] : tables().getQuestData().entries())
        for (const auto& [number, step] : quest["Items"].entries()) {
            // A step holds either a list of rewards or a single one, which is wrapped into a list
            // of one so that the same loop serves both. The list is kept in a variable because the
            // loop runs over its items.
            const Value rewards = step.isList() ? step : Value::list({step});
            for (const Value& reward : rewards.items()) take(reward, "Reward", "RewardItemID");
        }
    for (int id : cards) {
        // Nothing but the number is filled in, so the answer must not depend on a grade or level
        // that the player's card would have.
        CArmyData card;
        card.armyId = id;
        EXPECT_TRUE(Office::isListed(card, ArmySelectMode::None, nullptr)) << id;
    }
}

TEST_F(TablesTest, EverySetThatTheCollectionShowsCanBeCompleted) {
    constexpr int noTab = 0, nobles = 4;
    // Draws are the sole source that counts here. A card that can be won from a stage or a quest
    // but isn't drawn fails the test, unless its set is on one of the two tabs that are passed
    // over.
    const std::set<int> armies = drawnArmies();
    for (const auto& [key, set] : tables().getCollectionData().entries()) {
        int tab = set["ActiveCivil"].toInt();
        if (tab == noTab || tab == nobles) continue;
        for (const Value& card : set["Unit"].items()) EXPECT_TRUE(armies.contains(card["ID"].toInt())) << key;
    }
}

/// The server's list of cards counts them in one byte. Those in the team or lent to the guild take no room.
TEST_F(TablesTest, AsManyCardsAsCanBeBoughtRoomForFitTheirList) {
    // The team's size comes from the type itself and follows when that changes. With 100 and 2
    // fixed, the room bought and the team may come to 153 together, as one byte counts up to 255.
    constexpr int firstRoom = 100, team = std::tuple_size_v<CGlobalData::Team>, lent = 2;
    const int bought = tables().getMaxSlotBuyTimes() * tables().getPlusSlotCount();
    // If the tables gave no room to buy, the limit below would be met without saying anything.
    EXPECT_GT(bought, 0);
    EXPECT_LE(firstRoom + bought + team + lent, 255);
}

/// At every level of the wonder, what may be built can also be saved up for, and is done within a day.
TEST_F(TablesTest, UpgradesCanBePaidAndAwaited) {
    const GameDataManager& data = tables();
    const Value& limits = data.getWonderData();
    // For each level of the treasury, the gold it can hold.
    const Value& treasury = data.GameDataByName(1003)["MaxProduceSave"];
    const std::pair<int, const char*> buildings[] = {{1001, "ActiveGoldbuildingLv"},   {1002, "ActiveFoodbuildingLv"},
                                                     {1003, "ActiveGoldStoreHouseLv"}, {1004, "ActiveFoodStoreHouseLv"},
                                                     {5002, "ActiveHeroLv"},           {5006, "ActiveSoldierLv"}};
    // The wonder's level counts from 0 here because it is the index into the lists of limits.
    for (int wonder = 0; wonder < 10; ++wonder) {
        // Savings are 3000 plus what the treasury holds at the highest level this wonder allows.
        // Levels start at 1 and the list at 0: a limit of 4 reads entry 3, and if that says 9000,
        // savings are 12000.
        int savings = 3000 + treasury[limits["ActiveGoldStoreHouseLv"][wonder].toInt() - 1].toInt();
        EXPECT_LE(data.GameDataByName(5001)["UpgradeResCost"][wonder].toInt(), savings) << wonder;
        for (auto [id, limit] : buildings) {
            const Value& building = data.GameDataByName(id);
            // Entry level - 1 is the step from this level to the next, so the loop stops below the
            // limit. A limit of 3 checks entries 0 and 1; a limit of 1 leaves nothing to upgrade.
            for (int level = 1; level < limits[limit][wonder].toInt(); ++level) {
                int price = building["UpgradeResCost"][level - 1].toInt();
                // The tutorial takes the first step of its two buildings, for nothing.
                bool isLesson = id > 5000 && level == 1;
                // A price of 0 is required for the lesson and forbidden elsewhere, so a forgotten
                // price doesn't pass as a gift. Of the buildings above, 5002 and 5006 have such a
                // lesson.
                EXPECT_TRUE(isLesson ? price == 0 : price > 0) << id << " at level " << level;
                EXPECT_LE(price, savings) << id << " at level " << level;
                int minutes = building["Upgrade_time"][level - 1].toInt();
                EXPECT_TRUE(minutes >= 1 && minutes <= 24 * 60) << id << " at level " << level;
            }
        }
    }
    for (int level = 2; level <= 60; ++level) EXPECT_GT(data.getNextIntervalExpValue(level), 0) << level;
}

TEST_F(TablesTest, TheLargestTreasuryHoldsEveryPrice) {
    const GameDataManager& data = tables();
    const Value& treasury = data.GameDataByName(1003)["MaxProduceSave"];
    // Here the last entry counts, whatever the wonder's level: these prices need to be payable at
    // some time, not right away.
    const int savings = 3000 + treasury[treasury.size() - 1].toInt();
    auto expectPayable = [savings](const Value& prices, std::string_view what) {
        // An absent field would give an empty list and the loop would check nothing, so emptiness
        // is a failure of its own.
        EXPECT_FALSE(prices.empty()) << what;
        for (const Value& price : prices.items()) EXPECT_LE(price.toInt(), savings) << what;
    };
    expectPayable(data.getSecretItemPriceData()["slotPrice"], "the merchant's places");
    expectPayable(data.GameDataByName(5004)["UpgradeCost"], "the gate");
    for (const auto& [key, skill] : data.GameDataByName(5004)["SKInfo"].entries())
        expectPayable(skill["SkUpCost"], "a skill of the gate");
    expectPayable(data.getHeroEnchantData()["ExpCost"], "a hero's training");
}

/// The first soldiers of the tutorial, at their grades, against the first five stages: half a minute of blows is
/// enough.
TEST_F(TablesTest, ANewcomerIsStrongEnough) {
    // Compares the damage three soldiers do per second with the life of a stage's first sector.
    // Walking and the enemy's blows are left out, so this is a rough bound and not a battle.
    const GameDataManager& data = tables();
    double blows = 0;
    // The first pair spells out its type because the bare braces after it can't be deduced from.
    // An attack of 30 at an AttSpeed of 1.5 adds 20 to the sum; the doubles keep the fraction.
    for (auto [id, grade] : {std::pair(76, 1), {77, 0}, {78, 1}})
        blows +=
            data.getArmyData(id)["Status"][grade]["Attack"].toDouble() / data.getArmyData(id)["AttSpeed"].toDouble();
    for (int number = 1; number <= 5; ++number) {
        const Value& stage = data.getStageDestory(0, number);
        double life = 0;
        for (const Value& unit : stage["Sector"][0]["Wave"].items()) {
            const Value& enemy = stage["Enemy"][unit["EIndex"].toInt()];
            const Value& army = data.getArmyData(enemy["ID"].toInt());
            int rank = enemy["Rank"].toInt();
            // Level 1 has the plain Hp of its rank and each level above adds one Levelup. With 100
            // Hp, 10 per level and LV 4 that makes 130.
            life +=
                army["Status"][rank]["Hp"].toInt() + army["Levelup"][rank]["Hp"].toInt() * (enemy["LV"].toInt() - 1);
        }
        EXPECT_LT(life / blows, 30) << "stage " << number;
    }
}

TEST_F(TablesTest, TheFirstVillageHasItsBuildings) {
    // The file lies masked in the folder; its fields can be read after this call has taken the
    // mask off.
    const std::string village = ScrambledFile::masked(Files::read("tutorial.dat"));
    ByteReader reader(village);
    EXPECT_EQ(reader.text(25), "Newcomer");
    // The reader has passed the 25 bytes of the name, so the rest of the way to offset 165 is
    // skipped, where the number of buildings stands.
    reader.skip(165 - 25);
    int buildings = reader.read<uint16_t>();
    reader.skip(4);
    int villagers = reader.read<uint16_t>();
    constexpr int firstSoldier = 78;
    // The whole length is accounted for: a head of 181 bytes, 57 for a building, 12 for a villager
    // and 78 for the soldier. Ten buildings and five villagers would make 181 + 570 + 60 + 78 =
    // 889. A changed record size must be changed here and in the skips below.
    EXPECT_EQ(std::ssize(village), 181 + 57 * buildings + 12 * villagers + firstSoldier);
    // Ends the head: 165 + 2 + 4 + 2 + 8 = 181, where the first building begins.
    reader.skip(8);
    for (int i = 0; i < buildings; ++i) {
        EXPECT_FALSE(tables().GameDataByName(reader.read<int32_t>()).empty());
        reader.skip(30);
        // Both coordinates of the building must lie within cells 13 to 36, the ends included.
        for (int axis = 0; axis < 2; ++axis) {
            int cell = reader.read<int16_t>();
            EXPECT_TRUE(cell >= 13 && cell <= 36) << cell;
        }
        // Completes the record, 4 + 30 + 2 * 2 + 19 = 57 bytes. A wrong skip would make the next
        // building's number come from the middle of a record.
        reader.skip(19);
    }
}

TEST_F(TablesTest, AMessageArrivesInTheWordsThatWerePicked) {
    for (int message = 1; message <= 6; ++message) {
        // Message 1 belongs to text 016 and message 6 to 021.
        std::string picked = localizable(formatted("kelMorBattleScene_%03d", 15 + message));
        // The quotation marks are part of the search, so the words must be the whole quotation and
        // not a piece of a longer one.
        EXPECT_NE(getEmotionMsg(message).find('"' + picked + '"'), std::string::npos) << picked;
    }
}

TEST_F(TablesTest, DurationsReadAsTheyAre) {
    // Parts that are zero are left out, so 86400 is "1 d" without hours, and 90000 = 86400 + 3600
    // is "1 d 1 h". Zero itself still gives "0 s" and not an empty text.
    const std::pair<int, const char*> durations[] = {
        {90'000, "1 d 1 h"}, {86'400, "1 d"}, {3'660, "1 h 1 min"}, {7'200, "2 h"},
        {65, "1 min 5 s"},   {120, "2 min"},  {59, "59 s"},         {0, "0 s"},
    };
    for (auto [seconds, text] : durations) EXPECT_EQ(getTimeToString(seconds), text);
}

/// Fills in a 7 for each d and a "seven" for each s.
static std::string filledWith(std::string_view kinds, std::string_view text) {
    // Letters other than d count as s.
    auto argument = [kinds](size_t i) { return kinds[i] == 'd' ? FormatArgument(7) : FormatArgument("seven"); };
    // The arguments are written as a braced list, whose length is fixed in the source, so each
    // count needs its own case. The last one reads five letters: kinds must have one to five, and
    // a longer filling needs a new case.
    switch (kinds.size()) {
        case 1:
            return formatArguments(text, {argument(0)});
        case 2:
            return formatArguments(text, {argument(0), argument(1)});
        case 3:
            return formatArguments(text, {argument(0), argument(1), argument(2)});
        case 4:
            return formatArguments(text, {argument(0), argument(1), argument(2), argument(3)});
        default:
            return formatArguments(text, {argument(0), argument(1), argument(2), argument(3), argument(4)});
    }
}

/// What the code fills into texts: d a whole number, s a text.
TEST_F(TablesTest, TextsTakeWhatTheCodeFillsIn) {
    // The letters follow the order in which the arguments are passed: "sds" fills in "seven", 7,
    // "seven". When code passes other arguments to a text, its line here has to change as well.
    const std::pair<const char*, const char*> fillings[] = {
        {"ARMY_EQUIP_POPUP_07", "d"},
        {"Add_season_endtime", "ddd"},
        {"Add_you_fired", "s"},
        {"Auto_mode_004", "d"},
        {"Auto_mode_007", "s"},
        {"BURNING_TIME_01", "ddddd"},
        {"BURNING_TIME_04", "ddddd"},
        {"CAttributeUseLayer_004", "ssss"},
        {"CAttributeAlertLayer_000", "ss"},
        {"AttributeAlertLayer_001", "s"},
        {"CDN_pop_000", "dd"},
        {"CDefenseWarAlertLayer_001", "s"},
        {"CEntrustAlertPopupLayer_001", "s"},
        {"CFriendTableView_006", "s"},
        {"CGameUtil_052", "s"},
        {"CGlobalData_005", "dd"},
        {"CGlobalData_015", "d"},
        {"CGlobalData_030", "d"},
        {"CGlobalData_034", "ss"},
        {"CGuildEmblemPartsTableView_000", "d"},
        {"CGuildLevelUpAlertPopupLayer_000", "s"},
        {"CGuildManagerLayer_005", "s"},
        {"CGuildMemberNode_000", "d"},
        {"CGuildMemberNode_001", "d"},
        {"CGuildRaidAwardNode_000", "dddd"},
        {"CGuildRaidAwardNode_001", "ddd"},
        {"CGuildRaidAwardNode_002", "ddd"},
        {"CGuildRaidInfoNode_000", "ddd"},
        {"CGuildRaidInfoNode_001", "ddd"},
        {"CGuildRaidReadyLayer_001", "s"},
        {"CGuildRaidReadyLayer_005", "d"},
        {"CGuildRaidReadyLayer_006", "dd"},
        {"CGuildRaidStageNode_000", "ddd"},
        {"CGuildRaidStageNode_001", "ddd"},
        {"CGuildRaidStageNode_002", "s"},
        {"CGuildRaidStageNode_003", "d"},
        {"CGuildRankingLayer_003", "dd"},
        {"CGuildRankingLayer_009", "s"},
        {"CGuildWarReadyLayer_003", "d"},
        {"CGuildWarReadyLayer_004", "d"},
        {"CGuildWarRewardLayer_001", "dd"},
        {"CLimitBreakLayer_001", "s"},
        {"CMercRegisterNode_000", "ddd"},
        {"CObjectManager_000", "d"},
        {"CPostTableView_000", "dd"},
        {"CPostTableView_005", "sd"},
        {"CSkillStoreLayer_000", "d"},
        {"CStoreSkillNode_000", "d"},
        {"CStoreSkillNode_002", "d"},
        {"CWebClient_000", "ss"},
        {"ChatManager_004", "d"},
        {"ChatManager_015", "sss"},
        {"ChatManager_016", "sss"},
        {"Equip_INFO_546", "s"},
        {"Event_Pop_014", "d"},
        {"GuildDailyDungeonReadyInfoNodeCS_000", "dd"},
        {"GuildDailyDungeonStageChoiceLayer_000", "ddd"},
        {"InventoryVolumeWarningPopupLayer_002", "s"},
        {"InventoryVolumeWarningPopupLayer_003", "s"},
        {"PLUNDER_DAILY_QUEST_01", "d"},
        {"PLUNDER_DAILY_QUEST_04", "s"},
        {"POST_TABLE_VIEW_001", "s"},
        {"REMAIN_NOTICE", "s"},
        {"ResourceItemProductionNode_001", "d"},
        {"ResourceItemProductionNode_002", "dd"},
        {"ResourceItemProductionNode_004", "s"},
        {"ResourceItemProductionNode_005", "d"},
        {"SHOPDAT_049", "s"},
        {"SHOPDAT_052", "d"},
        {"TERMSUP_006", "d"},
        {"TREASURE_SHOP_DAT_010", "d"},
        {"TREASURE_SHOP_DAT_011", "d"},
        {"TREASURE_SHOP_DAT_012", "ds"},
        {"TREASURE_SHOP_DAT_014", "s"},
        {"WAR_OFFICE_HUNTING_000", "d"},
        {"WAR_OFFICE_HUNTING_002", "dd"},
        {"kelMorBattleScene_023", "dd"},
        {"kelMorGameScene_000", "ss"},
        {"kelMorInfoLayer_030", "s"},
        {"kelMorInfoLayer_031", "s"},
        {"kelMorInfoLayer_040", "s"},
        {"kelMorInfoLayer_044", "d"},
        {"kelMorInfoLayer_051", "d"},
        {"kelMorOfficeLayer_005", "d"},
        {"kelMorOfficeLayer_008", "d"},
        {"kelMorOfficeLayer_011", "d"},
        {"kelMorOfficeLayer_060", "s"},
        {"kelMorOfficeLayer_135", "ss"},
        {"kelMorOfficeLayer_137", "dd"},
        {"kelMorOfficeLayer_216", "d"},
        {"kelMorOfficeLayer_226", "d"},
        {"kelMorPopViewLayer_008", "s"},
        {"kelMorPopViewLayer_062", "dsd"},
        {"kelMorPopViewLayer_063", "dd"},
        {"kelMorPopViewLayer_282", "d"},
        {"kelMorPopViewLayer_284", "d"},
        {"kelMorPopViewLayer_287", "ds"},
        {"kelMorPopViewLayer_293", "d"},
        {"kelMorPopViewLayer_295", "s"},
        {"kelMorPopViewLayer_306", "d"},
        {"kelMorPopViewLayer_307", "dddd"},
        {"kelMorPopViewLayer_311", "dd"},
        {"kelMorStoreLayer_022", "sds"},
        {"kelMorStoreLayer_028", "s"},
        {"kelMorStoreLayer_029", "ss"},
        {"kelMorStoreLayer_047", "d"},
        {"kelMorStoreLayer_056", "d"},
        {"kelMorStoreLayer_060", "s"},
        {"kelMorStoreLayer_081", "s"},
        {"kelMorStoreLayer_102", "sdd"},
        {"kelMorUILayer_005", "dd"},
        {"kelMorUILayer_011", "dd"},
        {"kelMorWorldLayer_003", "sd"},
        {"kelMormedalStoreLayer_021", "sds"},
        {"sweep_text_01", "d"},
    };
    for (auto [key, kinds] : fillings) {
        std::string text = localizable(key);
        // A text that equals its own key counts as missing from the language file.
        EXPECT_NE(text, key);
        // A text without a place for an argument would come back unchanged, and the value meant
        // for it would not be shown.
        EXPECT_NE(filledWith(kinds, text), text) << key;
    }
}
