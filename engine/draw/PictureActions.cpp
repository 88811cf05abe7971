/*
 * Changes what a node shows over time: one action steps a Sprite through a list of frames, the
 * other moves a ProgressPicture's percentage evenly between two values. Both work from the part of
 * the duration that has passed and check the target's class at each step. Callers reach them
 * through the functions in act.
 */
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

#include <algorithm>

// The actions that need a picture to act on. On any other node they pass without an effect.

namespace {

class Frames : public TimedAction {
public:
    Frames(float secondsEach, std::vector<RefPtr<SpriteFrame>> frames)
        : TimedAction(secondsEach * static_cast<float>(frames.size())), frames_(std::move(frames)) {}

    void start(Node* target) override {
        TimedAction::start(target);
        // Makes a repeated run set its first picture again, even if it is the one shown last.
        shown_ = -1;
    }
    void progress(float part) override {
        if (frames_.empty()) return;
        int count = static_cast<int>(frames_.size());
        // Of 4 frames, part 0.5 picks number 2; part 1 would give 4 and is held at 3.
        int due = std::clamp(static_cast<int>(part * static_cast<float>(count)), 0, count - 1);
        if (due == shown_) return;
        shown_ = due;
        if (auto* sprite = dynamic_cast<Sprite*>(target())) sprite->setFrame(frames_[static_cast<size_t>(due)]);
    }
    RefPtr<Action> copy() const override { return sameLength(frames_); }
    RefPtr<Action> reversed() const override { return sameLength({frames_.rbegin(), frames_.rend()}); }

private:
    RefPtr<Action> sameLength(std::vector<RefPtr<SpriteFrame>> frames) const {
        auto action = make<Frames>(0.0f, std::move(frames));
        // The constructor derives the length from the frame count, so the present duration is put
        // in afterwards.
        action->setDuration(duration_);
        return action;
    }

    std::vector<RefPtr<SpriteFrame>> frames_;
    int shown_ = -1;
};

class Fill : public TimedAction {
public:
    Fill(float seconds, float from, float to) : TimedAction(seconds), from_(from), to_(to) {}

    void progress(float part) override {
        if (auto* picture = dynamic_cast<ProgressPicture*>(target())) picture->setPercent(from_ + (to_ - from_) * part);
    }
    RefPtr<Action> copy() const override { return make<Fill>(duration_, from_, to_); }
    RefPtr<Action> reversed() const override { return make<Fill>(duration_, to_, from_); }

private:
    float from_;
    float to_;
};

}  // namespace

namespace act {

TimedPtr frames(float secondsEach, std::vector<RefPtr<SpriteFrame>> frames) {
    // Done before the frames are counted: one missing of five at 0.1 seconds each leaves a run of
    // 0.4.
    std::erase(frames, nullptr);
    return make<Frames>(secondsEach, std::move(frames));
}

TimedPtr progressFromTo(float seconds, float from, float to) { return make<Fill>(seconds, from, to); }

}  // namespace act
