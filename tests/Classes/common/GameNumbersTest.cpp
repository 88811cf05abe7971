/*
 * Checks the plain arithmetic behind percentages, prices, battle points, trophies, dice and
 * directions. The functions are called directly, mostly from tables whose rows sit on both sides
 * of a limit. Many of these numbers decide what a player pays or wins, so a changed row means
 * changed game balance and not just another rounding.
 */
#include "Classes/common/texts/GameNumbers.h"

#include "engine/base/Random.h"

#include <gtest/gtest.h>

#include <climits>
#include <cmath>
#include <set>

TEST(GameNumbersTest, PercentagesAreCutNotRounded) {
    EXPECT_EQ(_percent(200, 50), 25);
    EXPECT_EQ(_percent(3, 2), 66);
    // The result stays between 0 and 100, and a total of 0 gives 0 instead of a division by zero.
    EXPECT_EQ(_percent(50, 80), 100);
    EXPECT_EQ(_percent(0, 0), 0);
    EXPECT_EQ(_percent(100, -5), 0);
    EXPECT_FLOAT_EQ(_percentf(8, 1), 12.5f);

    EXPECT_EQ(_section(1'000, 15), 150);
    EXPECT_EQ(_section(7, 33), 2);
    EXPECT_EQ(_section(50'000'000, 50), 25'000'000) << "the product has more than 32 bits";
    EXPECT_EQ(_section(INT_MAX, 200), INT_MAX);
    // This one rounds: 12,345,678.9 becomes 12,345,679, while _section above cuts 2.31 to 2.
    EXPECT_EQ(_sectioni64(123'456'789, 10), 12'345'679);
    EXPECT_FLOAT_EQ(_sectionf(1, 55), 1.55f);
    EXPECT_FLOAT_EQ(_sectionf(1, 45), 0.45f);
    EXPECT_FLOAT_EQ(_sectionf(3, 50), 1.5f);
}

TEST(GameNumbersTest, GroupsDigits) {
    EXPECT_EQ(CommaNumber(0), "0");
    EXPECT_EQ(CommaNumber(999), "999");
    EXPECT_EQ(CommaNumber(1'000, "+"), "+1,000");
    EXPECT_EQ(CommaNumber(1'234'567), "1,234,567");
    EXPECT_EQ(CommaNumber(INT64_MAX), "9,223,372,036,854,775,807");
    // Six digits and a sign: no comma may slip in between the sign and the first digit.
    EXPECT_EQ(CommaNumber(-100'000), "-100,000");
    EXPECT_EQ(CommaNumber(-1'000), "-1,000");
}

TEST(GameNumbersTest, PricesFollowTheirCurves) {
    // Beyond 2,470,000 the price is put together from full portions and a rest: one more unit adds
    // 1 to 3,396, and twice the amount costs exactly twice as much.
    std::pair<int, int> resources[] = {{0, 0},
                                       {1, 1},
                                       {100, 1},
                                       {325, 2},
                                       {1'000, 5},
                                       {10'000, 35},
                                       {100'000, 245},
                                       {1'000'000, 1'715},
                                       {1'000'874, 1'716},
                                       {2'470'000, 3'396},
                                       {2'470'001, 3'397},
                                       {4'940'000, 6'792}};
    for (auto [amount, price] : resources) EXPECT_EQ(doCalcResToSsen(amount), price) << amount;

    // The sections don't meet exactly: a second more than an hour or a day is slightly cheaper.
    // From 1,000,000 seconds on the price is in portions too, so one second more adds the smallest
    // price of 10.
    std::pair<int, int> times[] = {
        {0, 0},          {1, 10},         {60, 10},        {85, 11},           {3'600, 151},       {3'601, 150},
        {86'400, 1'806}, {86'401, 1'800}, {86'515, 1'801}, {1'000'000, 9'744}, {1'000'001, 9'754}, {2'000'000, 19'488}};
    for (auto [seconds, price] : times) EXPECT_EQ(doTimeToSsen(seconds), price) << seconds;

    // The last three seconds are free, and a fourth costs the smallest price.
    EXPECT_EQ(calTimeToSSEN(600, 597), 0);
    EXPECT_EQ(calTimeToSSEN(600, 596), 10);
    // The largest amount must not overflow into a small or negative price.
    EXPECT_GT(doCalcResToSsen(INT_MAX), 2'000'000);
}

TEST(GameNumbersTest, BattlesAgainstStrongerPlayersAreWorthMore) {
    struct Case {
        int64_t own, opponent;
        int won, lost;
    } cases[] = {{1'500, 1'000, 15, 21}, {1'000, 1'500, 55, 15},  {2'500, 3'500, 71, 15},
                 {3'000, 4'000, 47, 15}, {1'000, 3'000, 100, 15}, {5'000, 1'000, 7, 42}};
    for (const Case& each : cases) {
        BattlePoints points = getBattlePoint(each.own, each.opponent);
        EXPECT_EQ(points.won, each.won) << each.own << " against " << each.opponent;
        EXPECT_EQ(points.lost, each.lost) << each.own << " against " << each.opponent;
    }
}

TEST(GameNumbersTest, TrophiesGoByTheBestPlaces) {
    // The fraction is the place among all players, so small is good. Each limit still belongs to
    // the better tier, and zero, negative or undefined fractions earn nothing.
    std::pair<double, int> tiers[] = {{0, 0},   {-1, 0},  {0.01, 5}, {0.1, 5},  {0.100001, 4}, {0.2, 4},
                                      {0.4, 3}, {0.6, 2}, {0.8, 1},  {0.81, 0}, {1, 0},        {NAN, 0}};
    for (auto [fraction, tier] : tiers) EXPECT_EQ(getRankTropy(fraction), tier) << fraction;

    std::pair<int, int> walls[] = {{0, 0}, {4, 0}, {5, 1}, {14, 2}, {40, 3}, {-9, 0}};
    for (auto [level, slots] : walls) EXPECT_EQ(getWallSlotCount(level), slots) << level;
}

TEST(GameNumbersTest, RollsFromOneToAHundred) {
    Random::seed(1);
    std::set<int> rolls;
    // With a fixed seed the run is the same every time, and 5,000 rolls are plenty to meet each of
    // the 100 numbers.
    for (int i = 0; i < 5'000; ++i) rolls.insert(getRand(100, 0));
    EXPECT_EQ(rolls.size(), 100u);
    EXPECT_EQ(*rolls.begin(), 1);
    // An empty or reversed range gives 0, which a roll from 1 to 100 can't give.
    EXPECT_EQ(getRand(5, 5), 0);
    EXPECT_EQ(getRand(1, 5), 0);

    for (int i = 0; i < 100; ++i)
        EXPECT_NEAR(getRandPoint({10, 20}, 40).distance({10, 40}), 10, 1e-4) << "on a circle above the point";
}

TEST(GameNumbersTest, DirectionsTurnClockwiseFromUp) {
    EXPECT_EQ(getAngle({0, 0}, {0, 10}), 0);
    EXPECT_EQ(getAngle({0, 0}, {0, -0.5f}), 0) << "less than a point is no way at all";
    // A little more than 90, as a pi cut to 3.1415 would give.
    EXPECT_NEAR(getAngle({0, 0}, {10, 0}), 90.003, 0.001);
    EXPECT_NEAR(getAngle({0, 0}, {0, -10}), 180.005, 0.001);
    // The 0.9 upwards is less than a point and is ignored, so this is straight left: 360 - 90.003.
    EXPECT_NEAR(getAngle({5, 5}, {-5, 5.9f}), 269.997, 0.001);
}
