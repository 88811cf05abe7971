/*
 * Checks when a new game day begins and what it resets, fetches and announces. Tests log in at a
 * chosen server time, move the shared clock and run the Director, whose steps notice that the
 * reset hour has passed. Two listeners count the events raised, and quest progress that falls from
 * 7 to 0 shows which periods began again. The later tests follow the counters, the server's
 * answers and the chain of reward requests.
 */
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/net/CWebClient.h"
#include "engine/scene/Events.h"
#include "tests/support/DeviceZone.h"
#include "tests/support/game/GameStateTest.h"

class DailyResetTest : public GameStateTest {
protected:
    void SetUp() override {
        GameStateTest::SetUp();
        game->resetHour = 5;
        for (PERIOD_TYPE period :
             {PERIOD_TYPE::Permanent, PERIOD_TYPE::Daily, PERIOD_TYPE::Weekly, PERIOD_TYPE::Monthly}) {
            auto mission = make<CMissionData>();
            mission->questId = static_cast<int>(period) + 1;
            mission->periodType = period;
            game->missions.push_back(mission);
        }
        Events::listen("InitTimeCrevice", unowned([this] { ++days; }));
        Events::listen("InitQuest", unowned([this] { ++questEvents; }));
    }

    /// The player logs in. From then on the server's time only corrects the clock.
    void logIn(std::string_view time) {
        now = secondsOf(time);
        // The time has to be set while the player counts as logged out: that makes it a fresh
        // start, with no day begun. The same call after login is a correction and can begin a day.
        CWebClient::getInstance()->isLoggedIn = false;
        game->SetServerTime(time);
        CWebClient::getInstance()->isLoggedIn = true;
        for (CMissionData* mission : game->missions) mission->progress = 7;
    }
    void stepAt(std::string_view time) {
        now = secondsOf(time);
        // A step of zero seconds leaves the clock as the sole reason for anything to happen.
        Director::step(0);
    }
    /// Which quests begin again: 'D'aily, 'W'eekly, 'M'onthly or 'P'ermanent.
    std::string begunAnew() const {
        // Progress stays 0 until the next logIn sets it to 7, so letters add up over several
        // steps. The index into "PDWM" relies on the order in which SetUp adds the missions.
        std::string all;
        for (size_t i = 0; i < game->missions.size(); ++i)
            if (game->missions[i]->progress == 0) all += "PDWM"[i];
        return all;
    }

    int days = 0;
    int questEvents = 0;
};

TEST_F(DailyResetTest, ADayStartsOnceHalfAMinuteAfterTheServers) {
    logIn("2024-05-08 04:59:50");  // a Wednesday
    stepAt("2024-05-08 05:00:29");
    EXPECT_EQ(days, 0);
    stepAt("2024-05-08 05:00:30");
    frames(3);
    EXPECT_EQ(days, 1);
    EXPECT_EQ(begunAnew(), "D");
    stepAt("2024-05-09 05:00:29");
    EXPECT_EQ(days, 1);
    stepAt("2024-05-09 05:00:30");
    EXPECT_EQ(days, 2);
    stepAt("2024-05-14 12:00:00");
    frames(3);
    EXPECT_EQ(days, 3) << "once, however long the player was away";
}

TEST_F(DailyResetTest, ADayIsAsLongAsTheServersWhenThePlayersClockChanges) {
    DeviceZone zone(DeviceZone::centralEurope);
    logIn("2024-03-30 12:00:00");
    // From 12:00:00 to 05:00:30 the next morning are 17 hours and 30 seconds of server time, so
    // this stops one second short. The zone's clock skips an hour that night; a day reckoned by
    // local time would begin at another moment.
    now += 17 * 60 * 60 + 29;
    frames(1);
    EXPECT_EQ(days, 0);
    ++now;
    frames(1);
    EXPECT_EQ(days, 1);
}

TEST_F(DailyResetTest, ALoginBringsWhatTheDayBegan) {
    // The reset hour has passed but its half minute has not. The login already belongs to the new
    // day, so 05:00:30 must not begin it a second time.
    logIn("2024-05-08 05:00:10");
    stepAt("2024-05-08 05:00:30");
    EXPECT_EQ(days, 0);
    stepAt("2024-05-09 05:00:30");
    EXPECT_EQ(days, 1);

    logIn("2024-05-12 12:00:00");  // again, from the title
    Director::step(0);
    EXPECT_EQ(days, 1);
}

TEST_F(DailyResetTest, WeeksAndMonthsStartWithTheirFirstDay) {
    logIn("2024-05-06 12:00:00");  // a Monday
    stepAt("2024-05-12 12:00:00");
    EXPECT_EQ(begunAnew(), "D");
    questEvents = 0;
    // Monday begins a day and a week at once, which raises InitQuest twice.
    stepAt("2024-05-13 05:00:30");
    EXPECT_EQ(begunAnew(), "DW");
    EXPECT_EQ(questEvents, 2);

    logIn("2024-05-30 12:00:00");
    stepAt("2024-05-31 12:00:00");
    EXPECT_EQ(begunAnew(), "D");
    stepAt("2024-06-01 12:00:00");
    EXPECT_EQ(begunAnew(), "DM");

    logIn("2024-06-28 12:00:00");
    // Monday 1 July lies between the two times, so week and month are both due although Tuesday is
    // neither's first day.
    stepAt("2024-07-02 12:00:00");
    EXPECT_EQ(begunAnew(), "DWM") << "the first day itself was missed";
}

TEST_F(DailyResetTest, ADayThatBeganInTheBackgroundCounts) {
    logIn("2024-05-08 04:00:00");
    now = secondsOf("2024-05-08 06:00:00");
    // No frame has run since 04:00, so the correction itself jumps over the reset hour. It must
    // not swallow the day.
    game->SetServerTime("2024-05-08 06:00:00");
    frames(3);
    EXPECT_EQ(days, 1);
}

TEST_F(DailyResetTest, AClockThatRanAheadIsSetRightByTheServer) {
    logIn("2024-05-08 12:00:00");
    stepAt("2024-05-20 12:00:00");  // somebody has set the device's clock
    EXPECT_EQ(days, 1);
    // The next reset has to be worked out again from the corrected time. Otherwise the day after,
    // 9 May by the server, would pass unnoticed until the clock reached 21 May.
    game->SetServerTime("2024-05-08 12:00:10");
    frames(3);
    EXPECT_EQ(days, 1);
    now += 24 * 60 * 60;
    frames(3);
    EXPECT_EQ(days, 2);

    // The correction of nearly twelve days still applies, so the game's clock now reads 26 April.
    stepAt("2024-05-08 12:00:00");
    EXPECT_EQ(days, 2) << "nothing happens while it is behind";
}

TEST_F(DailyResetTest, EntriesAndFreeDrawsComeBack) {
    CWebClient::getInstance()->accountId = 42;
    auto member = make<CGuildMemberData>();
    member->player = make<FriendData>();
    // The same account number makes this guild member the player himself.
    member->player->accountId = 42;
    member->siegeScore = 1;
    member->siegePlayCount = 2;
    game->guildMembers.push_back(member);
    auto mercenary = make<CGuildArmyData>();
    mercenary->hireTime = "2024-05-07 10:00:00";
    game->guildArmyList.push_back(mercenary);
    game->userPoint->freeArmyLotteryCount = 1;
    game->userPoint->friendCheerups = 3;
    game->userPoint->chargeCount = 5;
    game->userPoint->rouletteUsed = true;
    CWebClient::getInstance()->friendListTime = now;
    game->timeCrevicePlayCount = 1;
    game->timeCreviceRewardReceived = true;

    logIn("2024-05-07 12:00:00");
    stepAt("2024-05-08 12:00:00");
    EXPECT_EQ(game->userPoint->stagePoint, 5);
    EXPECT_EQ(game->userPoint->freeArmyLotteryCount, 0);
    EXPECT_EQ(game->userPoint->friendCheerups, 0);
    EXPECT_EQ(game->userPoint->chargeCount, 0) << "action points can be bought again";
    EXPECT_FALSE(game->userPoint->rouletteUsed);
    EXPECT_EQ(CWebClient::getInstance()->friendListTime, 0) << "the list comes anew: points can be given again";
    EXPECT_EQ(game->timeCrevicePlayCount, 0);
    EXPECT_TRUE(game->timeCreviceRewardReceived) << "nothing to claim without a score";
    EXPECT_EQ(mercenary->hireTime, "");
    EXPECT_EQ(member->siegePoint, 3);
    EXPECT_EQ(member->siegePlayCount, 0);
    EXPECT_TRUE(member->siegeReward);
}

TEST_F(DailyResetTest, WhatIsUsedAlreadyComesFromTheServer) {
    std::string counters(98, '\0');
    counters[88] = 1;  // the wheel's free spin
    // Result 0 takes over what the server counted; result 3 leaves the values that the new day has
    // just reset, without a network error. The second round's new day first clears what the first
    // round set.
    for (int result : {0, 3}) {
        logIn("2024-05-07 12:00:00");
        stepAt("2024-05-08 12:00:00");
        EXPECT_FALSE(game->userPoint->rouletteUsed);
        requests.answerRecord(Command::GetCrackOfTimeInfo, result, std::string(8, '\1'));
        requests.answerRecord(Command::GetUserPointInfo, result, counters);
        EXPECT_EQ(game->timeCrevicePlayCount, result == 0);
        EXPECT_EQ(game->userPoint->rouletteUsed, result == 0);
        EXPECT_FALSE(game->networkErrorFlag);
    }
}

TEST_F(DailyResetTest, AsksForTheDaysRewards) {
    CWebClient& client = *CWebClient::getInstance();
    // Plays one day's chain and tells whether it ended in a request for the mail. The attendance
    // reward is asked for after the package answer has arrived and another step has run, so the
    // order of answers and steps matters.
    auto startDay = [&](int packageResult, int attendanceResult) {
        requests.clear();
        now += 24 * 60 * 60;
        Director::step(0);
        EXPECT_EQ(requests.count(Command::PackageReward), 1);
        requests.answerRecord(Command::PackageReward, packageResult, "\1");
        Director::step(0);
        EXPECT_EQ(requests.count(Command::AttendanceReward), 1);
        // The length is given because the second byte is zero. The first byte raises the login
        // count, the second leaves the attendance count at 0.
        requests.answerRecord(Command::AttendanceReward, attendanceResult, std::string_view("\1\0", 2));
        return requests.count(Command::GetMailList) == 1;
    };
    game->dailyPackages[1].isOwned = true;
    logIn("2024-05-07 12:00:00");

    EXPECT_TRUE(startDay(0, 0));
    EXPECT_EQ(game->dailyPackages[0].daysReceived, 0);
    EXPECT_EQ(game->dailyPackages[1].daysReceived, 1);
    EXPECT_EQ(client.getLoginCount(EAttendanceType::Login), 1);
    EXPECT_EQ(client.getLoginCount(EAttendanceType::Attendance), 0);

    // One success of the two is enough to fetch the mail. The failed package answer leaves
    // daysReceived at 1.
    EXPECT_TRUE(startDay(1, 0));
    EXPECT_EQ(game->dailyPackages[1].daysReceived, 1);
    EXPECT_TRUE(startDay(0, 1));
    EXPECT_EQ(client.getLoginCount(EAttendanceType::Login), 2);
    EXPECT_FALSE(startDay(1, 1));
}
