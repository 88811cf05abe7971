/*
 * Keeps two actions as patterns and runs copies of them, so the same pair serves for any number of
 * starts and stops.
 */
#include "Classes/common/effects/ActionSprite.h"

RefPtr<ActionSprite> ActionSprite::createWithSpriteFrameName(std::string_view frameName, TimedAction* loop,
                                                             Action* end) {
    return makeWith<ActionSprite>(&ActionSprite::initWithSpriteFrameName, frameName, loop, end);
}

RefPtr<ActionSprite> ActionSprite::createWithSpriteFrame(SpriteFrame* frame, TimedAction* loop, Action* end) {
    return makeWith<ActionSprite>(&ActionSprite::initWithSpriteFrame, frame, loop, end);
}

bool ActionSprite::initWithSpriteFrameName(std::string_view frameName, TimedAction* loop, Action* end) {
    return initWithSpriteFrame(Pictures::picture(frameName), loop, end);
}

bool ActionSprite::initWithSpriteFrame(SpriteFrame* frame, TimedAction* loop, Action* end) {
    loop_ = loop;
    end_ = end;
    return initWithFrame(frame);
}

// Doesn't end a loop that is already running; call `stopAction` before starting again.
void ActionSprite::startAction() {
    if (loop_) run(act::forever(loop_->copy()));
}

void ActionSprite::stopAction() {
    // Has to come before the end action, which would otherwise be stopped too.
    stopAllActions();
    resetAction();
}

void ActionSprite::resetAction() {
    if (end_) run(end_->copy());
}
