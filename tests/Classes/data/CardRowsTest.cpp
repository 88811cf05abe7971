/*
 * Loads small tables through GameDataManager and checks the typed rows built from them: which
 * entry a grade gets, how texts are filled in and what an unknown id returns. The tables are
 * written out as property lists and read back, so the parser takes part as well. Texts are set
 * before the tables are loaded. Rows are fetched again after a reload, because they have to follow
 * the new table.
 */
#include "Classes/data/tables/ArmyRows.h"
#include "Classes/data/tables/EquipRows.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/data/Documents.h"
#include "tests/support/game/GameFiles.h"

#include <gtest/gtest.h>

TEST(CardRowsTest, HoldAnArmyByGradeWithItsTexts) {
    GameFiles files;
    files.setTexts("\"N1\" = \"Archer\";\n\"S\" = \"Volley\";");
    auto* tables = GameDataManager::getInstance();
    // The cost is a text with a fraction on purpose: the row reads it as the whole number 30, cut
    // off and not rounded.
    auto status = [](int attack) { return Value::map({{"Attack", attack}, {"SummonCost", "30.9"}}); };
    // The lists differ in length to show what happens where one ends. Grade 1 has its own status
    // but no Levelup entry and so grows by 0, while grade 7 has neither and takes both from the
    // first entry, 10 and 3. "N0" has no text and stays as it is.
    auto army = Value::map({{"Name", Value::list({"N0", "N1"})},
                            {"Status", Value::list({status(10), status(20)})},
                            {"Levelup", Value::list({Value::map({{"Attack", 3}})})},
                            {"SkInfo", Value::list({Value::map(), Value::map({{"ID", 4}, {"Sk_Name", "S"}})})},
                            {"UnitSize", Value::list({80, 90})},
                            {"Disassemble", Value::map({{"id_005", Value::map({{"ID", 6}, {"Value", 7}})}})}});
    // Grades are looked up by the plain number "5", unlike armies, whose keys are padded to three
    // digits.
    auto enchant = Value::map({{"MaxLevel", 40}, {"Exp", Value::list({5, 9})}});
    tables->addDataWithBuf(writePropertyList(Value::map({{"SoldierID", Value::map({{"ID_012", army}})},
                                                         {"Enchant", Value::map({{"5", enchant}})}})),
                           TableKind::Armies);

    const ArmyRow* row = tables->armyRows()->army(12);
    ASSERT_TRUE(row);
    EXPECT_EQ(row->nameOf(1), "Archer");
    EXPECT_EQ(row->nameOf(2), "N0") << "grades without an entry have the first";
    EXPECT_EQ(row->statusOf(1).attack, 20);
    EXPECT_EQ(row->statusOf(1).perLevel.attack, 0);
    EXPECT_EQ(row->statusOf(7).attack, 10);
    EXPECT_EQ(row->statusOf(7).perLevel.attack, 3);
    EXPECT_EQ(row->statusOf(1).summonCost, 30);
    // The empty first entry is left out, yet the remaining skill reports position 1, its place in
    // the table and not in the shortened list.
    ASSERT_EQ(row->skills.size(), 1u);
    EXPECT_EQ(row->skills[0].position, 1);
    EXPECT_EQ(row->skills[0].name, "Volley");
    EXPECT_EQ(row->unitHeight, 90);
    EXPECT_EQ(row->disassemblyOf(5).count, 7);
    EXPECT_EQ(row->disassemblyOf(4).item, 0);
    EXPECT_EQ(tables->armyRows()->army(13), nullptr);
    EXPECT_EQ(tables->armyRows()->enchant(5)->exp[1], 9);
    EXPECT_EQ(tables->armyRows()->enchant(4), nullptr);

    // A row without names has no first entry to fall back on and returns an empty text.
    EXPECT_EQ(ArmyRow().nameOf(3), "");
}

// Item names behave differently from the army names above: loading keeps the key "N", and
// applyXMLLocalize puts the text in. The second load changes the type of the same item from 1 to
// 2, which a row remembered from the first load would miss.
TEST(CardRowsTest, FollowTheTables) {
    GameFiles files;
    files.setTexts("\"N\" = \"Sword\";");
    auto* tables = GameDataManager::getInstance();
    auto load = [tables](int type) {
        auto item = Value::map({{"Name", "N"}, {"Type", type}});
        tables->addDataWithBuf(writePropertyList(Value::map({{"EquipID", Value::map({{"ID_0007", item}})}})),
                               TableKind::Equipment);
    };
    load(1);
    EXPECT_EQ(tables->equipRows().item(7)->name, "N");
    tables->applyXMLLocalize();
    EXPECT_EQ(tables->equipRows().item(7)->name, "Sword");
    load(2);
    EXPECT_EQ(tables->equipRows().item(7)->type, 2);
}
