#pragma once

#include "engine/draw/Sprite.h"

/// A picture whose look can be changed at any time: greyed, brightened, under water.
///
/// All sprites of one look share its program, so its brightness and its waves are the same for all of them.
class EffSprite : public Sprite {
public:
    /// From a file, or from the frame of a loaded sheet; none when it is missing.
    static RefPtr<EffSprite> create(std::string_view file);
    static RefPtr<EffSprite> createWithSpriteFrame(SpriteFrame* frame);
    static RefPtr<EffSprite> createWithSpriteFrameName(std::string_view frameName);

    void setNormal();
    void setGray();
    void setBright();
    /// 0 is the usual look, 1 all white.
    void setBrightTo(float brightness);
    /// Tells the program how transparent this sprite is.
    void updateBright();
    /// Waves that run on by themselves.
    void setFlap();
    void setGlow();
    void setSSTest();
    void setLighting();
    /// Any other look, by the file of its fragment shader.
    void initLoadGlProgram(std::string_view fragmentFile);

    void update(float seconds) override;

private:
    float lensTime_ = 0;
};
