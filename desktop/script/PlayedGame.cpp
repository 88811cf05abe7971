#include "desktop/script/PlayedGame.h"

#include "engine/base/Background.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"

#include <algorithm>
#include <chrono>
#include <thread>

namespace {

using Time = std::chrono::steady_clock;

/// For an answer, in real seconds. What takes longer isn't meant to come soon, and the game's time goes on beside it.
constexpr double patience = 60;

/// A player notices it.
constexpr double slowFrame = 0.05;

double secondsSince(Time::time_point start) { return std::chrono::duration<double>(Time::now() - start).count(); }

}  // namespace

PlayedGame::PlayedGame(Application& game) : game_(game) {
    Clock::setSource([this] { return microseconds() + skipped_; });
}

PlayedGame::~PlayedGame() { Clock::setSource({}); }

void PlayedGame::goAway(float seconds) {
    game_.enteredBackground();
    skipped_ += static_cast<int64_t>(seconds * 1e6);
    game_.returnedToForeground();
}

int64_t WindowGame::microseconds() const { return Clock::deviceMicroseconds(); }

FastGame::FastGame(Application& game, int64_t start)
    : PlayedGame(game), started_(start * 1'000'000), patience_(patience) {}

bool FastGame::hasEnded() const { return Director::hasEnded(); }

// A window's frames are never longer than a tenth of a second.
void FastGame::setFrameRate(float rate) { frameRate_ = static_cast<int>(std::clamp(rate, 10.0f, 240.0f)); }

float FastGame::frame() {
    const float seconds = 1.0f / static_cast<float>(frameRate_);
    awaitAnswers();  // typing sends between frames
    Time::time_point start = Time::now();
    step(seconds);
    double work = secondsSince(start);
    worked_ += work;
    if (work > slowFrame) logLine("that frame took %.0f ms", work * 1000);
    if (work > longestFrame_) {
        longestFrame_ = work;
        longestFrameAt_ = this->seconds();
    }
    awaitAnswers();  // the servers read this clock on threads of their own
    played_ += 1'000'000 / frameRate_;
    awaitAnswers();  // those whose delay is over now
    return seconds;
}

void FastGame::awaitAnswers() {
    auto isAnswerDue = [this] {
        const int pending = Background::pendingCount();
        return pending > 0 && pending > heldBack();
    };
    for (Time::time_point start = Time::now(); isAnswerDue();
         std::this_thread::sleep_for(std::chrono::microseconds(200))) {
        if (secondsSince(start) < patience_) continue;
        patience_ = 1.0 / frameRate_;
        return;
    }
    patience_ = patience;
}

std::string FastGame::pace() const {
    return formatted(
        "%.1f seconds of the game were worked out in %.2f; the longest frame took %.0f ms, after %.1f seconds",
        seconds(), worked_, longestFrame_ * 1000, longestFrameAt_);
}
