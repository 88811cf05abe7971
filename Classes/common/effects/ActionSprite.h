#pragma once

#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

/// A picture that can be switched on and off, like a blinking lamp: it has an action to repeat and one to end with.
/// Either may be none.
class ActionSprite : public Sprite {
public:
    /// None when the picture is missing.
    static RefPtr<ActionSprite> createWithSpriteFrameName(std::string_view frameName, TimedAction* loop, Action* end);
    static RefPtr<ActionSprite> createWithSpriteFrame(SpriteFrame* frame, TimedAction* loop, Action* end);
    virtual bool initWithSpriteFrameName(std::string_view frameName, TimedAction* loop, Action* end);
    virtual bool initWithSpriteFrame(SpriteFrame* frame, TimedAction* loop, Action* end);

    void startAction();
    /// Stops all its actions and plays the end.
    void stopAction();
    using Sprite::stopAction;
    /// Plays the end beside whatever runs.
    void resetAction();

private:
    RefPtr<TimedAction> loop_;
    RefPtr<Action> end_;
};
