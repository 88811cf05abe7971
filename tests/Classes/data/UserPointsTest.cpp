/*
 * Checks how attack points come back with time and are spent, and which hour index young players
 * get for their playing time.
 */
#include "Classes/data/records/CUserPointData.h"
#include "tests/support/game/GameStateTest.h"

using UserPointsTest = GameStateTest;

TEST_F(UserPointsTest, AnAttackCostsOneOfAllPoints) {
    CUserPointData& points = *game->userPoint;
    points.attackActPoint = 3;
    // Two periods of 1800 seconds have passed, so 3 and 2 points less the one spent leave 4.
    points.attackActChargeTime = game->AddGameTimeSec(game->GetGameTime(), -2 * 1800);
    points.useAttackActPointCount();
    EXPECT_EQ(game->getValidAttackActCount(), 4) << "two had come back";

    points.attackActPoint = 0;
    // 1000 seconds are too few for a point, so nothing is spent. The charge time must stay, or the
    // waiting so far would be lost.
    points.attackActChargeTime = game->AddGameTimeSec(game->GetGameTime(), -1000);
    _GAME_TIME before = points.attackActChargeTime;
    points.useAttackActPointCount();
    EXPECT_EQ(points.attackActPoint, 0);
    EXPECT_EQ(points.attackActChargeTime, before);
}

TEST_F(UserPointsTest, YoungPlayersHearOfEveryHour) {
    CUserPointData& points = *game->userPoint;
    // 3601 and 7200 both give index 0, while one second more gives 1.
    for (auto [seconds, index] : {std::pair{7200, 0}, {7201, 1}, {100, 1}, {99'999, 4}, {3601, 0}}) {
        points.setTeenAge(true, seconds);
        EXPECT_EQ(points.playHourIndex(), index) << seconds;
    }
}
