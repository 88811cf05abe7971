/*
 * Plays a countdown through game time: each test moves `now` forward or picks the start time, runs
 * frames, and compares one string that gathers the ticks and the finish in the order they came.
 */
#include "Classes/Components/Menu/CLeadTimer.h"
#include "tests/support/game/GameStateTest.h"

class LeadTimerTest : public GameStateTest {
protected:
    CLeadTimer* start(int leadTime, _GAME_TIME since) {
        auto timer = CLeadTimer::createWithLeadTimeSec(leadTime);
        timer->tickCallback = {scene, [this](int left) { heard += formatted("%d ", left); }};
        timer->finishCallback = {scene, [this] { heard += "finished"; }};
        scene->addChild(timer);
        timer->startTimer(since);
        return timer;
    }
    std::string heard;
};

TEST_F(LeadTimerTest, FollowsTheGamesClockAndFinishesASecondAfterTheEnd) {
    // The passes add up to 0, 0, 99, 100, 101 and 102 seconds, so 100, 100, 1, 0 and -1 are left,
    // and -2 is not heard.
    start(100, game->GetGameTime());
    for (int passes : {0, 0, 99, 1, 1, 1}) {
        now += passes;
        frames(1);
    }
    EXPECT_EQ(heard, "100 100 1 0 -1 finished");
}

TEST_F(LeadTimerTest, AJobFromLongAgoFinishesAtOnce) {
    // The seconds since 1900 do not fit an int, so what is left has to stop at INT_MIN and not
    // wrap round to a positive time.
    start(100, {1900, 1, 1});
    frames(2);
    EXPECT_EQ(heard, formatted("%d finished", INT_MIN));
}

TEST_F(LeadTimerTest, IsSilentWhenStoppedOrWithoutALeadTime) {
    start(0, game->GetGameTime());
    start(100, game->GetGameTime())->stopTimer();
    frames(2);
    EXPECT_EQ(heard, "");
}
