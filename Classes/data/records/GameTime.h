#pragma once

#include <compare>
#include <cstdint>

/// A date and time of day on the game's clock. Texts and durations: Classes/common/texts/GameClockText.h.
struct _GAME_TIME {
    uint16_t year = 0;
    uint8_t month = 0;  // 1 to 12
    uint8_t day = 0;
    uint8_t hour = 0;
    uint8_t minute = 0;
    uint8_t second = 0;
    uint32_t microseconds = 0;

    auto operator<=>(const _GAME_TIME&) const = default;
};

/// How long ago something was. All three are 0 or less while it lies ahead.
struct TimeSpan {
    int hours = 0;
    int minutes = 0;
    int seconds = 0;
};

/// A date and time of day in six bytes, as the server's packed records carry it.
struct CDateTime {
    uint8_t year = 0;  // since 2000
    uint8_t month = 0;
    uint8_t day = 0;
    uint8_t hour = 0;
    uint8_t minute = 0;
    uint8_t second = 0;
};
