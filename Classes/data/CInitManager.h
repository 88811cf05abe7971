#pragma once

#include "Classes/data/GameTime.h"
#include "Classes/data/QuestTypes.h"
#include "engine/base/Clock.h"
#include "engine/base/Ref.h"

#include <cstdint>

/// Starts the day anew at the server's reset hour, and with it the week on Mondays and the month on its first day. The
/// server keeps the real state; this keeps the screens right without a new login.
class CInitManager : public Ref {
public:
    static CInitManager* getInstance();
    static void destroyInstance();

    /// From now on it looks at the game clock after each frame.
    void init();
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

    int64_t nextReset_ = 0;  // device time in microseconds, so that a frame costs one comparison
    _GAME_TIME lastCheck_;
};
