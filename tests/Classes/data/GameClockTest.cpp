/*
 * Checks the game's clock, which is the device's clock plus an offset learnt from the server, and
 * the sums done with its times. Tests move now by hand and set the server's time, starting from
 * 12:00:00 on 4 May 2024. The last tests change the device's time zone, which may alter the hours
 * shown but not how long something took.
 */
#include "Classes/common/texts/PlayersClock.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "tests/support/DeviceZone.h"
#include "tests/support/game/GameStateTest.h"

#include <tuple>

class GameClockTest : public GameStateTest {
protected:
    static std::string text(const _GAME_TIME& time) {
        return GAME_TIMEToString(time) + formatted(".%06d", static_cast<int>(time.microseconds));
    }
};

TEST_F(GameClockTest, FollowsTheServer) {
    EXPECT_EQ(game->GetGameTime(), game->GetIsTime());
    game->SetServerTime("2024-05-04 13:00:00");
    EXPECT_EQ(game->clockOffset(), 3600);
    now += 5;
    EXPECT_EQ(text(game->GetGameTime()), "2024-05-04 13:00:05.000000");
    EXPECT_EQ(text(game->GetIsTime()), "2024-05-04 12:00:05.000000");
}

TEST_F(GameClockTest, StaysWhereItIsWhenTheServersTimeIsNoTime) {
    game->SetServerTime("2024-05-04 13:00:00");
    // Besides text that is no date, this holds month 13, 30 February, minute 60 and a year before
    // 1970. Each leaves the offset of 3600 alone.
    for (const char* time : {"", "soon", "0000-00-00 00:00:00", "2024-13-04 12:00:00", "2024-02-30 12:00:00",
                             "1900-01-01 00:00:00", "2024-05-04 12:60:00"}) {
        game->SetServerTime(time);
        EXPECT_EQ(game->clockOffset(), 3600) << time;
    }
}

TEST_F(GameClockTest, TellsHowLongAgoSomethingWas) {
    const _GAME_TIME time = game->GetGameTime();
    now += 3725;
    EXPECT_EQ(game->GetCurrentGTime(time), 3725);
    TimeSpan ago = game->GetDeltaGameTime(time);
    EXPECT_EQ(std::tuple(ago.hours, ago.minutes, ago.seconds), std::tuple(1, 2, 5));
    // Now 65 seconds before the time; every part carries the minus sign, not just the first.
    now -= 3725 + 65;
    ago = game->GetDeltaGameTime(time);
    EXPECT_EQ(std::tuple(ago.hours, ago.minutes, ago.seconds), std::tuple(0, -1, -5));

    // In milliseconds this is 2,592,000,000, more than 32 bits with a sign can hold.
    constexpr int64_t month = 30 * 24 * 60 * 60;
    now += 65 + month;
    EXPECT_EQ(game->GetGTimeToI64(time), month * 1000);
    EXPECT_EQ(game->GetCurrentGTime({}), 9'999'999);
    EXPECT_EQ(game->GetGTimeToI64({}), -1);
}

TEST_F(GameClockTest, AddsToTimes) {
    _GAME_TIME time = stringToGAME_TIME("2024-02-28 23:59:59");
    time.microseconds = 600'000;
    // The seconds added lose their fraction, 1.9 counting as 1, while the time keeps its own .6.
    // AddGameTime below takes milliseconds and carries them over: 59.6 + 1.5 gives 1.1 in the next
    // minute.
    EXPECT_EQ(text(game->AddGameTimeSec(time, 1.9)), "2024-02-29 00:00:00.600000");
    EXPECT_EQ(text(game->AddGameTimeSec(time, -60)), "2024-02-28 23:58:59.600000");
    EXPECT_EQ(text(game->AddGameTime(time, 1500)), "2024-02-29 00:00:01.100000");
}

TEST_F(GameClockTest, ASeasonIsFollowedByAnotherWeek) {
    auto secondsLeft = [&](int untilEnd) {
        game->battleRecord->seasonEndTime = game->AddGameTimeSec(game->GetGameTime(), untilEnd);
        return game->getPvPSeaonTime();
    };
    EXPECT_EQ(secondsLeft(10), 10);
    // Ten seconds into the week that follows: 604,800 - 10.
    EXPECT_EQ(secondsLeft(-10), 604'790);
}

// ---- Where the player lives

TEST_F(GameClockTest, ANightInWhichHisClockChangesIsNoShorterOrLonger) {
    DeviceZone zone(DeviceZone::centralEurope);
    for (const std::string night : {"2024-10-27", "2024-03-31"}) {
        game->SetServerTime(night + " 01:30:00");
        const _GAME_TIME improvementBegan = game->GetGameTime();
        // Both nights have their clock change between 01:30 and 03:10. Read as local times, these
        // would lie 160 minutes apart in October and 40 in March.
        now += 100 * 60;
        game->SetServerTime(night + " 03:10:00");  // the next login
        EXPECT_EQ(game->GetCurrentGTime(improvementBegan), 100 * 60) << night;
    }
}

TEST_F(GameClockTest, HoursAreToldByThePlayersClockAlsoAfterAJourney) {
    game->SetServerTime("2024-05-04 12:00:02");
    // In these rules a minus sign means east of Greenwich, so KST-9 is nine hours ahead. The zone
    // changes without a new server time, and the two seconds the server is ahead must not turn
    // 19:05 into 19:04.
    for (auto [rule, shown] : {std::pair{"UTC", "19:05"}, {"KST-9", "04:05"}, {"IST-5:30", "00:35"}, {"EST5", "14:05"}}) {
        DeviceZone zone(rule);
        TimeOfDay time = onPlayersClock({19, 5});
        EXPECT_EQ(formatted("%02d:%02d", time.hour, time.minute), shown) << rule;
    }
}
