#pragma once

#include "engine/draw/Sprite.h"

/// A picture that turns along its own way, like a shooting star. It turns around a point near its right end; without
/// an offset its left end leads.
class FrontRotateSprite : public Sprite {
public:
    /// The offset is in degrees. None when the picture is missing.
    static RefPtr<FrontRotateSprite> create(std::string_view frameName, float angleOffset);
    virtual bool initWithSpriteFrameName(std::string_view frameName, float angleOffset);

    /// Turns it too, unless it comes from (0, 0), where it stands until it is first placed.
    void setPosition(Vec2 position) override;
    using Sprite::setPosition;
    /// Only turns it.
    void setTargetPosition(Vec2 target);

private:
    float angleOffset_ = 0;
};
