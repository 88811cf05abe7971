/*
 * Moves a strip of prize numbers leftwards, frame by frame, until the wanted one reaches the
 * winning place. spinTo sets the prize and the clock, advance moves the strip and reports what
 * happened, and stop jumps to the end.
 */
#include "Classes/Components/Popup/offers/RouletteReel.h"

#include "engine/base/Random.h"

#include <algorithm>

namespace {

constexpr float spinSeconds = 5;
constexpr int leavingX = 216;

int stepOf(float secondsLeft, float frame) {
    float pace = secondsLeft >= 3 ? 2000 : secondsLeft >= 1 ? 1000 : 800;
    // With 3 seconds left, a frame of 0.02 seconds moves 120. The clamp keeps the strip moving
    // near the end and lets one prize at most pass in a frame.
    float step = secondsLeft < 0 ? 100 * frame : secondsLeft * frame * pace;
    return std::clamp(static_cast<int>(step), 4, RouletteReel::pitch);
}

}  // namespace

RouletteReel::RouletteReel() {
    while (shown_.size() < 4) shown_.push_back(pickBlank());
}

void RouletteReel::spinTo(int prize) {
    prize_ = prize;
    secondsLeft_ = spinSeconds;
}

RouletteReel::Frame RouletteReel::advance(float seconds) {
    secondsLeft_ -= seconds;
    firstX_ -= stepOf(secondsLeft_, seconds);
    int place = static_cast<int>(std::ranges::find(shown_, prize_) - shown_.begin());
    if (secondsLeft_ < 0 && shows(prize_) && firstX_ + place * pitch <= winningX) return Frame::Arrives;
    if (firstX_ > leavingX) return Frame::Runs;

    shown_.push_back(secondsLeft_ < 1 && !shows(prize_) ? prize_ : pickBlank());
    shown_.erase(shown_.begin());
    firstX_ += pitch;
    return Frame::PassesOne;
}

void RouletteReel::stop() {
    // The prize goes second, so with the first at 567 - 200 = 367 it stands at winningX.
    if (shows(prize_))
        std::swap(*std::ranges::find(shown_, prize_), shown_[1]);
    else
        shown_.insert(shown_.begin() + 1, prize_);
    firstX_ = winningX - pitch;
}

bool RouletteReel::shows(int prize) const { return std::ranges::count(shown_, prize) > 0; }

int RouletteReel::pickBlank() const {
    int blank = Random::below(prizeCount);
    while (blank == prize_ || shows(blank)) blank = Random::below(prizeCount);
    return blank;
}
