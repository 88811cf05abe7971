/*
 * Changes the size of a sprite's texture rectangle evenly from what it is at the start to the
 * given one.
 */
#include "Classes/Shake/ClipTo.h"

#include "engine/draw/Sprite.h"

#include <cmath>

RefPtr<ClipTo> ClipTo::create(float seconds, float width, float height) {
    return make<ClipTo>(seconds, Size{width, height});
}

void ClipTo::start(Node* target) {
    TimedAction::start(target);
    if (auto* sprite = dynamic_cast<Sprite*>(target)) start_ = sprite->textureRect().size();
}

void ClipTo::progress(float part) {
    auto* sprite = dynamic_cast<Sprite*>(target());
    if (!sprite) return;
    Size shown{std::lerp(start_.width, end_.width, part), std::lerp(start_.height, end_.height, part)};
    // The origin stays, so going from 100 wide to 50, the leftmost 75 show halfway.
    sprite->setTextureRect({sprite->textureRect().origin(), shown});
}

RefPtr<Action> ClipTo::copy() const { return make<ClipTo>(duration_, end_); }
