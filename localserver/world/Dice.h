#pragma once

#include <cstdint>
#include <iterator>

namespace Server {

/// The server's own random numbers: the game's draws don't disturb them. The same state gives the same numbers.
class Dice {
public:
    /// Works on a number that is kept elsewhere, so that it lasts as long as that does.
    explicit Dice(int64_t& state) : state_(state) {}

    /// 0 to count - 1; 0 when count is below 1.
    int below(int count) {
        uint64_t mixed = static_cast<uint64_t>(state_) + 0x9e3779b97f4a7c15;
        state_ = static_cast<int64_t>(mixed);
        mixed = (mixed ^ mixed >> 30) * 0xbf58476d1ce4e5b9;
        mixed = (mixed ^ mixed >> 27) * 0x94d049bb133111eb;
        return count < 1 ? 0 : static_cast<int>((mixed >> 33) % count);
    }
    /// Both ends included.
    int between(int lowest, int highest) { return lowest + below(highest - lowest + 1); }
    bool chance(int percent) { return below(100) < percent; }
    /// The list must not be empty.
    const auto& pick(const auto& list) { return list[below(static_cast<int>(std::size(list)))]; }

private:
    int64_t& state_;
};

}  // namespace Server
