#include "Classes/common/texts/GameStrings.h"
#include "tests/support/game/GameFiles.h"

#include <gtest/gtest.h>

// Without a text file, every text is its key.

TEST(GameStringsTest, NumbersHaveNames) {
    GameFiles files;
    struct {
        std::string (*name)(int);
        int number;
        const char* expected;
    } cases[] = {
        {getCivilString, 0, ""},
        {getCivilString, 2, "CGameUtil_000"},
        {getCivilString, 4, ""},
        {getAgeString, 4, "CGameUtil_005"},
        {getAgeNumber, 4, "IIII"},
        {getAgeNumber, 5, ""},
        {getArmsString, 3, "CGameUtil_008"},
        {getArmsString, 99, "CGameUtil_006"},
        {getItemWearString, -1, ""},
        {getItemWearString, 8, "CGameUtil_041"},
        {getItemWearString, 9, ""},
        {getItemWearTypeString, 4, "CGachaArmyInfoLayer_010"},
        {getHeroString, 0, "CGameUtil_009"},
        {getHeroString, 9, "CUSTOMIZE_WEAPON_INFO_008"},
        {getHeroString, 10, ""},
    };
    for (const auto& each : cases) EXPECT_EQ(each.name(each.number), each.expected) << each.number;

    EXPECT_EQ(getRankTropyString(0.1), "CGameUtil_014");
    EXPECT_EQ(getRankTropyString(0.100001), "CGameUtil_013");
    EXPECT_EQ(getRankTropyString(0.81), "CGameUtil_009");
}
