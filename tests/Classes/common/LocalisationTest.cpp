#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/common/texts/ErrorMessages.h"
#include "engine/base/Log.h"
#include "engine/services/Settings.h"
#include "engine/ui/Widgets.h"
#include "tests/support/game/GameFiles.h"

#include <gtest/gtest.h>

class LocalisationTest : public testing::Test {
protected:
    GameFiles files;
};

TEST_F(LocalisationTest, ReadsTextsByKey) {
    files.setTexts(
        "\n"
        "// a comment\n"
        "\"A_001\" = \"two\\nlines, isn\\'t it\";\n"
        "\"A_001\" = \"second\";\n"
        "\"A_002\"=\"a = \"b\" \\\"c\";\";\r\n"
        "\"A_003\" = \"\";\n"
        "bare=text\n"
        "\"A_004\" = \"not closed\n"
        "\"last\" = \"line\";");
    std::pair<const char*, const char*> texts[] = {
        {"A_001", "two\nlines, isn't it"},
        {"A_002", "a = \"b\" \\\"c"},
        {"A_003", ""},
        {"bare", "text"},
        {"A_004", " \"not closed"},
        {"last", "line"},
        {"unknown", "unknown"},
    };
    for (auto [key, text] : texts) EXPECT_EQ(localizable(key), text) << key;
}

TEST_F(LocalisationTest, TellsLackingKeysFromNames) {
    files.setTexts("\"EmptyList_Mail\" = \"No mail\";");
    forgetFaults();
    for (const char* name : {"EmptyList_Friends", "ShopLayer_012", "Ann", "Sir_Bob", "_12", "EmptyList_a.png"})
        EXPECT_EQ(localizable(name), name);
    EXPECT_EQ(faults(), (std::vector<std::string>{"missing text: EmptyList_Friends", "missing text: ShopLayer_012"}));
    forgetFaults();
}

TEST_F(LocalisationTest, StopsAtALineThatCannotBeOne) {
    auto file = [](size_t lineLength) {
        std::string line = "\"long\" = \"";
        return line + std::string(lineLength - line.size() - 2, 'x') + "\";\n\"next\" = \"found\";\n";
    };
    files.setTexts(file(10'239));
    EXPECT_EQ(localizable("next"), "found");
    files.setTexts("\"first\" = \"found\";\n" + file(10'240));
    EXPECT_EQ(localizable("first"), "found");
    EXPECT_EQ(localizable("long"), "long");
    EXPECT_EQ(localizable("next"), "next");
}

TEST_F(LocalisationTest, TheStoredFormHasItsLineBreaksAfterTheFirstUse) {
    files.setTexts("\"A\" = \"a\\nb\";");
    EXPECT_EQ(CLocalizable::getLocalizable("A"), "a\\nb");
    localizable("A");
    EXPECT_EQ(CLocalizable::getLocalizable("A"), "a\nb");
    EXPECT_EQ(CLocalizable::getLocalizable("B"), "B");
}

TEST_F(LocalisationTest, IsEnglishWhateverTheSettingsSay) {
    files.setTexts("\"A\" = \"English\";");
    files.write("JA.txt", "\"A\" = \"Japanese\";");
    EXPECT_EQ(Settings::getText("Language"), "ko");
    Settings::set("Language", "ja");
    CLocalizable* texts = CLocalizable::getInstance();
    texts->reset();
    EXPECT_EQ(texts->language(), Language::English);
    EXPECT_EQ(texts->font(), "RixHeadGulimEB.ttf");
    EXPECT_EQ(localizable("A"), "English");

    texts->setLanguage(Language::Japanese);
    EXPECT_EQ(texts->font(), "NotoSansCJKsc-Bold.otf");
    EXPECT_EQ(localizable("A"), "Japanese");
}

TEST_F(LocalisationTest, RefusesNamesWithForbiddenWords) {
    files.write("Eng_Character.txt", ",Bad,,욕설, mid,");
    CLocalizable* texts = CLocalizable::getInstance();
    for (const char* name : {"BADger", "a욕설b", "a mid", "", "   "}) EXPECT_TRUE(texts->findNotWord(name)) << name;
    for (const char* name : {"good", "amid", "욕", " a "}) EXPECT_FALSE(texts->findNotWord(name)) << name;

    for (const std::string& line : files.log.lines)
        for (const char* name : {"BADger", "badger"}) EXPECT_EQ(line.find(name), line.npos) << "names are private";
}

TEST_F(LocalisationTest, MasksForbiddenWordsInChat) {
    files.write("Eng_Chat.txt", "bad,aba,욕설,Capital");
    CLocalizable* texts = CLocalizable::getInstance();
    EXPECT_EQ(texts->replaceNotWord("A Bad, BAD day"), "A ***, *** day");
    EXPECT_EQ(texts->replaceNotWord("xababax"), "x*****x");
    EXPECT_EQ(texts->replaceNotWord("욕설!"), "******!");
    EXPECT_EQ(texts->replaceNotWord("capital Capital"), "capital Capital");
}

TEST_F(LocalisationTest, PutsTextsIntoLayouts) {
    files.setTexts("\"A_1\" = \"found\";");
    auto root = TextWidget::create("A_1");
    auto box = Node::create();
    auto known = TextWidget::create("A_1");
    auto unknown = TextWidget::create("averyverylongwordwithoutblanks");
    unknown->setCustomProperty("1");
    unknown->setArea({100, 400});
    root->addChild(box);
    box->addChild(known);
    known->addChild(unknown);

    Utility::CStringFormatter::applyLocalize(root);
    EXPECT_EQ(root->text(), "A_1") << "only what lies below the root";
    EXPECT_EQ(known->text(), "found");
    EXPECT_EQ(known->label()->font(), "RixHeadGulimEB.ttf");
    EXPECT_EQ(unknown->text(), "averyverylongwordwithoutblanks");
    EXPECT_GT(unknown->label()->lineCount(), 1);
}

TEST_F(LocalisationTest, PutsTextsIntoTables) {
    files.setTexts("\"A\" = \"one\\two\";");
    Value table = Value::map({{"key", "A"}, {"number", 7}, {"list", Value::list({"A", Value::map({{"key", "A"}})})}});
    Utility::CStringFormatter::applyXMLLocalizeForMap(table);
    EXPECT_EQ(table, Value::map({{"key", "one\ntwo"},
                                 {"number", 7},
                                 {"list", Value::list({"one\\two", Value::map({{"key", "one\ntwo"}})})}}));
}

TEST_F(LocalisationTest, EveryErrorOfTheServerHasAText) {
    files.setTexts("\"KGuildLayerDefine_042\" = \"Failed. \";");
    std::pair<int, const char*> texts[] = {
        {5, "CGlobalData_004"},
        {6, "KGuildLayerDefine_001"},
        {303, "KGuildLayerDefine_002"},
        {700, "KGuildLayerDefine_003"},
        {738, "KGuildLayerDefine_041"},
        {739, "Failed. "},
        {740, "Failed. [ErrorCode : 740]"},
        {-1, "Failed. [ErrorCode : -1]"},
        {0, "Failed. [ErrorCode : 0]"},
    };
    for (auto [code, text] : texts) EXPECT_EQ(getErrorCodeMsg(code), text);
    EXPECT_EQ(convertErrorCodeToString(12, true), "\n\n[12]");
    EXPECT_EQ(convertErrorCodeToString(12, false), "");
}
