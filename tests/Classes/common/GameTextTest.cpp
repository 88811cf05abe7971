#include "Classes/common/texts/GameText.h"

#include <gtest/gtest.h>

using Texts = std::vector<std::string>;

TEST(GameTextTest, SplitsAtAnyOfTheSeparators) {
    EXPECT_EQ(StringSplit(",a,,b,", ","), (Texts{"a", "b"}));
    EXPECT_EQ(StringSplit("a-b:c", "-:"), (Texts{"a", "b", "c"}));
    EXPECT_EQ(StringSplit("abc", ""), (Texts{"abc"}));
    EXPECT_EQ(StringSplit("", ","), Texts{});
}

TEST(GameTextTest, ReplacesWhatWasThereOnly) {
    EXPECT_EQ(StringReplace("aaa", "a", "aa"), "aaaaaa");
    EXPECT_EQ(StringReplace("a%sb%s", "%s", ""), "ab");
    EXPECT_EQ(StringReplace("abc", "", "x"), "abc");
}

TEST(GameTextTest, ReadsANumberFromAllDigits) {
    EXPECT_EQ(getStringToNumber("1.2.3 beta"), 123);
    EXPECT_EQ(getStringToNumber("-5"), 5);
    EXPECT_EQ(getStringToNumber("abc"), 0);
    EXPECT_EQ(getStringToNumber(std::string(300, '9')), INT64_MAX);
}

TEST(GameTextTest, LettersOutsideAsciiTakeTwoColumns) {
    EXPECT_EQ(UTF8Len("abc"), 3);
    EXPECT_EQ(UTF8Len("가나"), 4);
    EXPECT_EQ(UTF8Len("a😀b"), 4);
    EXPECT_EQ(UTF8Len("a\x80"
                      "b"),
              1);
    EXPECT_EQ(UTF8Len("a\xEA"), 3);
}

TEST(GameTextTest, NamesHoldNoSymbolsAndNoPartsOfSyllables) {
    for (const char* name : {"", "abc 12", "가나다", "é😀"}) EXPECT_TRUE(checkUseHangle(name)) << name;
    for (const char* name : {"name!", "a_b", "a@b", "a`", "{", "→", "가\u3131", "\u1100", "\u1161", "\u11A8"})
        EXPECT_FALSE(checkUseHangle(name)) << name;
}
