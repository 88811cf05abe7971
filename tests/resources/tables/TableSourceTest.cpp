/*
 * Turns a small table source into JSON through the builder's own steps and compares the result, or
 * the error message, with what is expected. A test hands its source and its list of keys to the
 * fixture, which writes both into a temporary folder, reads the table and checks it against the
 * keys. Texts found on the way are kept in the fixture, so a test can look at them after the call.
 */
#include "engine/data/Documents.h"
#include "resources/builder/Build.h"
#include "resources/builder/TableKeys.h"
#include "tests/support/TestFolder.h"

#include <gtest/gtest.h>

/// Small sources of the test's own.
class TableSourceTest : public testing::Test {
protected:
    TableSourceTest() { setSourceFolder(folder.path()); }

    /// The table as JSON, or what is wrong with it.
    std::string built(std::string_view source, std::string_view keys) {
        folder.write("tables/SHOP.table", source);
        // The keys stand indented below the name of the table they belong to, so the sources'
        // lists begin with two spaces.
        folder.write("tables/keys.txt", "SHOP.DAT\n" + std::string(keys));
        // A test may build several times; texts left from the call before would mix with the new
        // ones.
        texts.clear();
        try {
            std::vector<std::string> sources = {"tables/SHOP.table"};
            TableItem content = readTableSources(sources).at("SHOP");
            return writeJson(TableKeys("tables/keys.txt").checked("SHOP.DAT", content, sources, texts));
        } catch (const SourceError& error) {
            return error.what();
        }
    }

    TestFolder folder;
    TableKeys::Texts texts;
};

// With price 2 the levels give 2, 5.66 and 10.39, rounded to 2, 6 and 10. The 3 at the end counts
// the whole basket, plum included, though the plum's price of 1 keeps it out of the records. Both
// basket and fruit are used above their definitions.
TEST_F(TableSourceTest, RowsAndFormulasBecomeRecords) {
    EXPECT_EQ(built("for fruit if price > 1\n"
                    "    id_{id:3}\n"
                    "        Prices [for level in 1..3: round(price * level ^ 1.5)] + [count(basket)]\n"
                    "        if id == 12\n"
                    "            Best yes\n"
                    "let basket = [for fruit: name]\n"
                    "table fruit: id price name\n"
                    "    7 1 'plum'\n"
                    "    8 2 'pear'\n"
                    "    12 (5 / 2) 'fig'\n",
                    "  id_%03d\n    Prices [int]\n    Best? bool\n"),
              R"({"id_008":{"Prices":[2,6,10,3]},"id_012":{"Best":true,"Prices":[3,7,13,3]}})");
}

TEST_F(TableSourceTest, ReadableTextsBecomeKeysOfTheLanguageFiles) {
    EXPECT_EQ(
        built("Wares\n    - {Name \"Pear\", Picture 'pear.png'}\n    - {Name \"Fig\", Picture 'fig.png'}\n"
              "    - {Name \"Pear\", Picture 'pear2.png'}\n",
              "  Wares []\n    Name text\n    Picture name\n"),
        R"({"Wares":[{"Name":"SHOP_Wares_Name","Picture":"pear.png"},{"Name":"SHOP_Wares_Name_2","Picture":"fig.png"},)"
        R"({"Name":"SHOP_Wares_Name","Picture":"pear2.png"}]})");
    // Two different texts under one path are told apart by a number, while the second "Pear"
    // shares the key of the first.
    EXPECT_EQ(texts, (TableKeys::Texts{{"SHOP_Wares_Name", "Pear"}, {"SHOP_Wares_Name_2", "Fig"}}));
}

TEST_F(TableSourceTest, MistakesAreReportedWithTheirLine) {
    const char* keys = "  Name text\n  Price int\n  Sale? [int]\n";
    const std::pair<const char*, const char*> cases[] = {
        {"Name \"Pear\"\n", "1: 'Price' is missing"},
        {"Name \"Pear\"\nPrice 3\nPrise 4\n", "3: nobody reads 'Prise' here"},
        {"Name \"Pear\"\nPrice \"much\"\n", "2: 'Price' needs a number"},
        {"Name 'Pear'\nPrice 3\n", "1: 'Name' needs a text: \"...\""},
        {"Name \"Pear\"\nPrice 3\nSale 5\n", "3: 'Sale' needs a list"},
        {"Name \"Pear\"\nPrice 3\nPrice 4\n", "3: 'Price' is there already"},
        {"Name \"Pear\"\nPrice 2 * cost\n", "2: nothing is called 'cost'"},
        {"Name \"Pear\"\nPrice [1, 2][2]\n", "2: there is no item 2 in a list of 2"},
        {"Name \"Pear\"\nPrice 1 / 0\n", "2: this divides by zero"},
        {"Name \"Pear\nPrice 1\n", "1: a quotation mark is missing"},
        {"let a = b\nlet b = a\nName \"Pear\"\nPrice a\n", "2: 'a' depends on itself"},
        {"Name \"Pear\"\n   Price 1\n", "2: this belongs to nothing"},
    };
    for (auto [source, message] : cases) EXPECT_EQ(built(source, keys), std::string("tables/SHOP.table:") + message);
}
