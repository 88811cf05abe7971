#pragma once

#include "Classes/data/quests/QuestTypes.h"
#include "engine/base/Clock.h"
#include "engine/scene/Events.h"

#include <cstdint>

struct AttendanceRewardReply;
struct PackageRewardReply;

/// Starts the day anew at the server's reset hour, and with it the week on Mondays and the month on its first day. The
/// server keeps the real state; this keeps the screens right without a new login.
class CInitManager : public Ref {
public:
    static CInitManager* getInstance();
    static void destroyInstance();

    /// From now on it looks at the game clock after each frame. Call it again when that clock was set: a day that has
    /// begun since the last look then still counts.
    void init();
    /// Plans the next reset: half a minute after the server has done its own.
    void resetInitTime();
    bool isInitEnable() const;
    CalendarTime getCurrentTimeStruct() const;

    void resetQuest(PERIOD_TYPE period);
    void resetGuildArmy();
    void resetDefenseBattle();
    void resetGuildWar();
    void resetTimeCrevice();
    void resetFreeLottery();
    void resetFriendCheerup();
    void resetPackageAndAttendanceReward();

private:
    void checkTime();
    void startDay();
    int64_t today() const;
    void fetchCounters();
    void receiveCounters(int result);
    void receivePackageReward(int result, const PackageRewardReply& reply);
    void receiveAttendanceReward(int packageResult, int result, const AttendanceRewardReply& reply);

    int64_t day_ = 0;        // the one that has begun last, counted from the start of 1970
    int64_t nextReset_ = 0;  // device time in microseconds, so that a frame costs one comparison
    Events::Handle listener_ = 0;
};
