#pragma once

#include <vector>

/// The prizes that run past the roulette's window, from the right to the left, and slow down until the right one stands
/// in its middle.
class RouletteReel {
public:
    static constexpr int prizeCount = 16;
    static constexpr int pitch = 200;
    static constexpr int winningX = 567;

    /// At rest, with four prizes picked at random.
    RouletteReel();

    /// Prizes count from 0.
    void spinTo(int prize);
    enum class Frame { Runs, PassesOne, Arrives };
    Frame advance(float seconds);
    /// On its prize, at once.
    void stop();

    int prize() const { return prize_; }
    /// From the left, each a pitch behind the one before.
    const std::vector<int>& shown() const { return shown_; }
    int firstX() const { return firstX_; }

private:
    bool shows(int prize) const;
    int pickBlank() const;

    std::vector<int> shown_;
    int firstX_ = 397;
    int prize_ = -1;
    float secondsLeft_ = 0;
};
