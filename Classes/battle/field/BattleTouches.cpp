/*
 * Turns touches on the field into steering for the hero or dragging of the map. Accepted fingers
 * are kept with the half of the screen they came down on, and onTouchesMoved decides at each move
 * whether a lone finger drags. Lifted and cancelled fingers both leave through onTouchesCancelled,
 * but only a lifted one that ends a drag lets the map settle through RevisionMapLayer.
 */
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
    touchListener_->cancelled = {this, &BattleTouches::onTouchesCancelled};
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
    steering_ = Steering::None;
    dragged_ = false;
}

void BattleTouches::onTouchesBegan(const std::vector<Touch*>& touches) {
    for (const Touch* touch : touches) {
        if (fingers_.empty()) scene->mapLayer->stopMapLayer();
        // A touch passed over here never enters fingers_, so its later moves do not drag the map,
        // even if it slides onto the field.
        if (fingers_.size() == 2 || !isOnField(touch->position())) continue;
        steering_ = touch->position().x > MidX ? Steering::Right : Steering::Left;
        fingers_.push_back({touch->id(), steering_});
    }
}

void BattleTouches::onTouchesMoved(const std::vector<Touch*>& touches) {
    bool steersHero = scene->heroes->controlled.player && scene->myHero && scene->myHero->alive;
    for (const Touch* touch : touches) {
        bool drags = !steersHero && fingers_.size() == 1 && fingers_[0].id == touch->id();
        // The previous point is tested, so a step that starts on the field and leaves it still
        // counts.
        if (!drags || !isOnField(touch->previous())) continue;
        dragged_ = true;
        sinceDrag_ = 0;
        lastStep_ = touch->moved();
        scene->mapLayer->doMoveMapLayer(-lastStep_);
    }
}

void BattleTouches::onTouchesEnded(const std::vector<Touch*>& touches) {
    // Saved first, because onTouchesCancelled clears dragged_ when the last finger goes.
    bool wasDragged = dragged_;
    onTouchesCancelled(touches);
    if (wasDragged && fingers_.empty()) RevisionMapLayer();
}

void BattleTouches::onTouchesCancelled(const std::vector<Touch*>& touches) {
    for (const Touch* touch : touches)
        std::erase_if(fingers_, [=](const Finger& finger) { return finger.id == touch->id(); });
    if (fingers_.empty()) return initBattleTouch();
    // With one finger down on the left and then one on the right, lifting the right one steers
    // left again.
    steering_ = fingers_.back().way;
}

void BattleTouches::RevisionMapLayer() {
    Vec2 target = scene->fieldNode()->position();
    bool isFlick = sinceDrag_ < 0.1f;
    if (isFlick) target.x += static_cast<float>(_section(MidX, static_cast<int>(lastStep_.x)));
    // A target x of -80 gives 0.8, while -500 gives 5 and is cut to 1.5.
    scene->mapLayer->setMapFocus(target, std::clamp(-target.x / 100, 0.3f, 1.5f));
}
