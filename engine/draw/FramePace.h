#pragma once

#include <chrono>

/// Begins 60 frames a second, beside a display that has its own moments to show them.
class FramePace {
public:
    using Time = std::chrono::steady_clock;

    /// When the next frame begins, if it could begin now.
    Time::time_point next(Time::time_point now) {
        // Who sleeps up to the display's very moment, and always wakes a little late, misses one in the end.
        constexpr std::chrono::milliseconds early{2};
        if (now < due_ - early)
            now = due_ - early;
        else
            due_ = now;
        due_ += std::chrono::duration_cast<Time::duration>(std::chrono::duration<double>(1.0 / 60));
        return now;
    }

private:
    Time::time_point due_;
};
