#pragma once

#include <chrono>
#include <thread>

/// Looks again and again until something holds, as a game does frame by frame.
template <class Condition>
bool soon(Condition condition) {
    for (int i = 0; i < 5000; ++i) {
        if (condition()) return true;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
}
