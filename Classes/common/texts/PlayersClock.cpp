#include "Classes/common/texts/PlayersClock.h"

#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/state/CGlobalData.h"

#include <cmath>

TimeOfDay onPlayersClock(TimeOfDay gameTime) {
    constexpr int minutesADay = 24 * 60;
    // Time zones are whole quarters of an hour apart. What is left over is a clock that isn't set well.
    constexpr int quarter = 15;
    int64_t playersTime = Clock::fromUtcTime(Clock::localTime(Clock::secondsShown()));
    auto secondsAhead = static_cast<double>(epochSeconds(game().GetGameTime()) - playersTime);
    long quartersAhead = std::lround(secondsAhead / (quarter * 60));
    auto minutesAhead = static_cast<int>(quartersAhead % (minutesADay / quarter)) * quarter;
    int minutes = (gameTime.hour % 24 * 60 + gameTime.minute % 60 - minutesAhead) % minutesADay;
    if (minutes < 0) minutes += minutesADay;
    return {minutes / 60, minutes % 60};
}
