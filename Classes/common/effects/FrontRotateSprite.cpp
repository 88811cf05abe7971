/*
 * Turns a sprite along its path by comparing each new position with the last.
 */
#include "Classes/common/effects/FrontRotateSprite.h"

RefPtr<FrontRotateSprite> FrontRotateSprite::create(std::string_view frameName, float angleOffset) {
    return makeWith<FrontRotateSprite>(&FrontRotateSprite::initWithSpriteFrameName, frameName, angleOffset);
}

bool FrontRotateSprite::initWithSpriteFrameName(std::string_view frameName, float angleOffset) {
    setAnchor({0.84f, 0.5f});
    angleOffset_ = angleOffset;
    return initFromFrame(frameName);
}

void FrontRotateSprite::setPosition(Vec2 next) {
    // Must come before the move, since the angle is measured from the old position.
    if (position() != Vec2{}) setTargetPosition(next);
    Sprite::setPosition(next);
}

void FrontRotateSprite::setTargetPosition(Vec2 target) {
    // The difference points backwards: a move to the right gives 180 degrees.
    setRotation(angleOffset_ - degrees((position() - target).angle()));
}
