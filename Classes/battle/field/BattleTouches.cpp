#include "Classes/battle/field/BattleTouches.h"

#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Place.h"
#include "Classes/common/texts/GameNumbers.h"

#include <algorithm>

namespace {

constexpr float fieldBottom = 120;
constexpr float fieldTop = Height - 80;

bool isOnField(Vec2 point) { return point.y >= fieldBottom && point.y <= fieldTop; }

}  // namespace

BattleTouches::BattleTouches(kelMorBattleScene* owner)
    : BattlePart(owner), touchListener_(owner->addAllTouchesListener()) {
    touchListener_->began = {this, &BattleTouches::onTouchesBegan};
    touchListener_->moved = {this, &BattleTouches::onTouchesMoved};
    touchListener_->ended = {this, &BattleTouches::onTouchesEnded};
    touchListener_->cancelled = {this, &BattleTouches::initBattleTouch};
    setTouch(false);
}

void BattleTouches::aboutToBeDestroyed() {
    if (scene && touchListener_) scene->removeTouchListener(touchListener_);
}

void BattleTouches::setTouch(bool on) {
    if (touchListener_) touchListener_->enabled = on;
    // A finger that is lifted meanwhile would stay down for ever.
    if (!on) initBattleTouch();
}

void BattleTouches::initBattleTouch() {
    fingers_.clear();
    heroMove_ = dragged_ = false;
}

BattleTouches::Steering BattleTouches::steering() const {
    if (!heroMove_ || lastPoint_.y <= fieldBottom) return Steering::None;
    return rightHalf_ ? Steering::Right : Steering::Left;
}

void BattleTouches::steer(Steering way) {
    heroMove_ = way != Steering::None;
    rightHalf_ = way == Steering::Right;
    lastPoint_ = {MidX, MidY};
}

void BattleTouches::onTouchesBegan(const std::vector<Touch*>& touches) {
    for (const Touch* touch : touches)
        if (fingers_.size() < 2) fingers_.push_back({touch->id(), touch->position()});
    if (fingers_.empty()) return;
    lastPoint_ = fingers_.back().place;
    if (fingers_.size() > 1) return;
    lastStep_ = {};
    scene->mapLayer->stopMapLayer();
    rightHalf_ = lastPoint_.x > MidX;
    heroMove_ = isOnField(lastPoint_);
}

void BattleTouches::onTouchesMoved(const std::vector<Touch*>& touches) {
    for (const Touch* touch : touches) {
        auto finger = std::ranges::find(fingers_, touch->id(), &Finger::id);
        if (finger == fingers_.end()) continue;
        finger->place = touch->position();
        if (fingers_.size() == 1) drag(finger->place);
    }
}

void BattleTouches::drag(Vec2 to) {
    bool steersHero = scene->heroes->controlled.player && scene->myHero && scene->myHero->alive;
    if (steersHero || !isOnField(lastPoint_)) return;
    dragged_ = true;
    sinceDrag_ = 0;
    lastStep_ = to - std::exchange(lastPoint_, to);
    scene->mapLayer->doMoveMapLayer(-lastStep_);
}

void BattleTouches::onTouchesEnded(const std::vector<Touch*>& touches) {
    for (const Touch* touch : touches) {
        bool wasHeld = std::erase_if(fingers_, [=](const Finger& finger) { return finger.id == touch->id(); }) > 0;
        if (wasHeld && fingers_.empty() && dragged_) RevisionMapLayer();
    }
    if (fingers_.empty())
        heroMove_ = false;
    else if (fingers_.size() == 1)
        lastPoint_ = fingers_.front().place;
    dragged_ = false;
}

void BattleTouches::RevisionMapLayer() {
    Vec2 target = scene->fieldNode()->position();
    bool isFlick = sinceDrag_ < 0.1f;
    if (isFlick) target.x += static_cast<float>(_section(MidX, static_cast<int>(lastStep_.x)));
    scene->mapLayer->setMapFocus(target, std::clamp(-target.x / 100, 0.3f, 1.5f));
}
