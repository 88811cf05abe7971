/*
 * Works out what a running counter shows next, how long the battle season still lasts, and the
 * text for the burning times that are on.
 */
#include "Classes/village/hud/HudRules.h"

#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/PlayersClock.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Format.h"

#include <algorithm>
#include <limits>

namespace {

constexpr int64_t hour = 60 * 60, hoursADay = 24, week = 7 * hoursADay * hour;

/// Never negative.
int64_t wrapped(int64_t value, int64_t period) { return (value % period + period) % period; }

}  // namespace

int HudRules::countTowards(int shown, int64_t real) {
    real = std::min<int64_t>(real, std::numeric_limits<int>::max());
    if (real == shown) return shown;
    int64_t distance = std::abs(real - shown);
    // No step is longer than the distance, so the count can't overshoot: from 0 towards 25000 it
    // goes to 2500, then to 4750, and the last 20 go one by one.
    int64_t step = distance > 10'000 ? distance / 10 : distance > 500 ? 100 : distance > 20 ? 10 : 1;
    return static_cast<int>(real > shown ? shown + step : shown - step);
}

std::string HudRules::getBattleClearTime(const CGlobalData& game) {
    int64_t left = game.getPvPSeaonTime();
    // A negative time is wrapped into a week: -3600 becomes 167 hours, shown as 6 days and 24
    // hours. The hour under way counts as whole, so hours run from 1 to 24.
    int64_t hours = (left < 0 ? wrapped(left, week) : left) / hour;
    return formatted(localizable("kelMorUILayer_011"), hours / hoursADay, hours % hoursADay + 1);
}

std::string HudRules::burningTimeText(CGlobalData& game) {
    std::string text;
    for (size_t kind = 0; kind < game.burningTimes.size(); ++kind) {
        if (!game.isBurningTime(static_cast<EBurningTimeType>(kind))) continue;
        const BurningTime& time = game.burningTimes[kind];
        TimeOfDay start = onPlayersClock({time.start.hour, time.start.minute});
        TimeOfDay end = onPlayersClock({time.end.hour, time.end.minute});
        text += formatted(localizable(formatted("BURNING_TIME_%02d", kind + 1)), start.hour, start.minute, end.hour,
                          end.minute, time.percent);
    }
    if (text.ends_with('\n')) text.pop_back();
    return text;
}
