/*
 * Puts a node at a new random offset from a middle point at each step and restores its first place
 * on stopping. The two classes differ in that middle: the origin, or the place at the start.
 */
#include "Classes/Shake/Shake.h"

#include "Classes/common/effects/RandomRanges.h"
#include "engine/scene/Node.h"

RefPtr<Shake> Shake::actionWithDuration(float seconds, float strength) {
    return actionWithDuration(seconds, strength, strength);
}

RefPtr<Shake> Shake::actionWithDuration(float seconds, float strengthX, float strengthY) {
    return make<Shake>(seconds, Vec2{strengthX, strengthY});
}

void Shake::start(Node* target) {
    TimedAction::start(target);
    start_ = target->position();
}

void Shake::progress(float) {
    if (!target()) return;
    Vec2 jolt{fgRangeRand(-strength_.x, strength_.x), fgRangeRand(-strength_.y, strength_.y)};
    // Counted from the middle and not from the last place, so jolts don't add up and the strength
    // stays the limit.
    target()->setPosition(middle() + jolt);
}

void Shake::stop() {
    if (target()) target()->setPosition(start_);
    TimedAction::stop();
}

RefPtr<Action> Shake::copy() const { return make<Shake>(duration_, strength_); }

RefPtr<TargetPositionShake> TargetPositionShake::actionWithDuration(float seconds, float strength) {
    return make<TargetPositionShake>(seconds, Vec2{strength, strength});
}

RefPtr<Action> TargetPositionShake::copy() const { return make<TargetPositionShake>(duration_, strength_); }
