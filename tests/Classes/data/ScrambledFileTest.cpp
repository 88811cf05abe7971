/*
 * Masks table text with a repeating key, takes the mask off again and yields nothing for input
 * that is too short. Most checks work on strings in memory; readTable() goes through the file
 * helper.
 */
#include "Classes/data/tables/ScrambledFile.h"
#include "tests/support/NoMoreFiles.h"
#include "tests/support/game/GameFiles.h"

#include <gtest/gtest.h>

class ScrambledFileTest : public testing::Test {
protected:
    GameFiles files;
};

TEST_F(ScrambledFileTest, TablesComeBackFromTheirScrambledForm) {
    std::string text = "a text that is longer than the key";
    EXPECT_EQ(ScrambledFile::unscrambledTable(ScrambledFile::scrambledTable(text)), text);
    EXPECT_EQ(ScrambledFile::masked(ScrambledFile::masked(text)), text);
}

TEST_F(ScrambledFileTest, ReadsBackToFrontWithoutTheLastFourBytes) {
    // The last four bytes are cut off; 0x2F against the key's n (0x6E) then gives 0x41, an A.
    EXPECT_EQ(ScrambledFile::unscrambledTable("\x2F????"), "A") << "the key begins with n";
    // The tenth byte of the key is 0, then it begins again.
    EXPECT_EQ(ScrambledFile::masked(std::string(11, '\0')), std::string("ninechars\0n", 11));
    // Equal bytes look the same in either direction, so this shows the mask and the cut, not the
    // order. The length is passed because the literal contains a zero.
    EXPECT_EQ(ScrambledFile::unscrambledTable(std::string("ninechars\0n????", 15)), std::string(11, '\0'));
}

TEST_F(ScrambledFileTest, ATableThatCannotBeReadForAMomentIsNotLost) {
    files.write("HEROES.DAT", ScrambledFile::scrambledTable("heroes"));
    std::string text;
    NoMoreFiles::atFirst([&] { text = ScrambledFile::readTable("HEROES.DAT"); });
    EXPECT_EQ(text, "heroes");
}

TEST_F(ScrambledFileTest, WhatIsTooShortIsNoTable) {
    EXPECT_EQ(ScrambledFile::unscrambledTable(""), "");
    // Four bytes are all tail, so nothing is left to unmask.
    EXPECT_EQ(ScrambledFile::unscrambledTable("abcd"), "");
    EXPECT_EQ(ScrambledFile::readTable("nowhere.DAT"), "");
}
