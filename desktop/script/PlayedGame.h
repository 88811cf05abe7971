#pragma once

#include "engine/draw/Window.h"
#include "engine/scene/Application.h"
#include "engine/scene/Director.h"

#include <atomic>
#include <cstdint>
#include <functional>
#include <string>

/// A game whose time a script can pass. While it exists, it also is the device's clock: so make it before anything that
/// asks for the time from another thread.
class PlayedGame {
public:
    explicit PlayedGame(Application& game);
    virtual ~PlayedGame();
    PlayedGame(const PlayedGame&) = delete;
    PlayedGame& operator=(const PlayedGame&) = delete;

    /// False when the game couldn't be launched.
    virtual bool start() = 0;
    /// Runs one frame and answers its seconds.
    virtual float frame() = 0;
    virtual bool hasEnded() const = 0;
    /// What its time has cost, in a line for the log; "" when it was real time.
    virtual std::string pace() const { return ""; }
    /// Frames a second from now on, unless the game runs in real time.
    virtual void setFrameRate(float) {}
    /// Puts the game into the background and brings it back so many seconds later, which take no time here.
    void goAway(float seconds);
    /// Waits for servers and workers, unless the game runs in real time.
    virtual void awaitAnswers() {}

    /// How many answers will only come when more of the game's time has passed, or never: nobody waits for those.
    std::function<int()> heldBack = [] { return 0; };

protected:
    virtual int64_t microseconds() const = 0;

    Application& game_;
    /// That the clock is ahead.
    std::atomic<int64_t> skipped_ = 0;
};

/// In a window, in real time.
class WindowGame : public PlayedGame {
public:
    explicit WindowGame(Application& game) : PlayedGame(game), loop_(game) {}

    bool start() override { return loop_.start(); }
    float frame() override { return loop_.turn(); }
    bool hasEnded() const override { return loop_.hasEnded(); }

private:
    int64_t microseconds() const override;

    GameLoop loop_;
};

/// Without a window, as fast as servers and workers answer: what a frame has asked of them is there for the next one,
/// so each run is like the other. Frames are only drawn when somebody asks for a picture.
class FastGame : public PlayedGame {
public:
    /// The clock begins at so many seconds since the start of 1970.
    FastGame(Application& game, int64_t start);

    bool start() override { return game_.launched(); }
    float frame() override;
    bool hasEnded() const override;

    std::string pace() const override;
    void setFrameRate(float rate) override;
    void awaitAnswers() override;
    /// How long the game has run, in its own time.
    double seconds() const { return static_cast<double>(played_) / 1e6; }

    /// A benchmark puts its stopwatch around it.
    std::function<void(float seconds)> step = Director::step;

private:
    int64_t microseconds() const override { return started_ + played_; }

    const int64_t started_;
    std::atomic<int64_t> played_ = 0;
    double patience_;
    int frameRate_ = 60;

    // What the game's own work has taken in real seconds, without the waiting for others.
    double worked_ = 0;
    double longestFrame_ = 0;
    double longestFrameAt_ = 0;
};
