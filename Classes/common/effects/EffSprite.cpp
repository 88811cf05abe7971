/*
 * Switches a sprite's look by swapping its shader program and feeding it values. The setters for
 * brightness and opacity write to whichever program is set at that moment, so choose the look
 * first.
 */
#include "Classes/common/effects/EffSprite.h"

#include "engine/draw/ShaderProgram.h"

RefPtr<EffSprite> EffSprite::create(std::string_view file) {
    return makeWith<EffSprite>(&EffSprite::initFromFile, file);
}
RefPtr<EffSprite> EffSprite::createWithSpriteFrame(SpriteFrame* frame) {
    return makeWith<EffSprite>(&EffSprite::initWithFrame, frame);
}
RefPtr<EffSprite> EffSprite::createWithSpriteFrameName(std::string_view frameName) {
    return makeWith<EffSprite>(&EffSprite::initFromFrame, frameName);
}

void EffSprite::initLoadGlProgram(std::string_view fragmentFile) { setProgram(ShaderProgram::named(fragmentFile)); }

void EffSprite::setNormal() { setProgram(nullptr); }
void EffSprite::setGray() { initLoadGlProgram("CSGray.fsh"); }
void EffSprite::setBright() { initLoadGlProgram("CSBrightness.fsh"); }
void EffSprite::setGlow() { initLoadGlProgram("CSGlow.fsh"); }
void EffSprite::setSSTest() { initLoadGlProgram("CSGrass.fsh"); }

void EffSprite::setBrightTo(float brightness) {
    // Without a program, as after `setNormal`, nothing happens.
    if (program()) program()->set("u_brightness", brightness);
}

void EffSprite::updateBright() {
    // Brings the opacity from 0 to 255 into the range 0 to 1: 51 becomes 0.2.
    if (program()) program()->set("u_opacity", static_cast<float>(opacity()) / 255);
}

void EffSprite::setLighting() {
    RefPtr<ShaderProgram> lightning = ShaderProgram::fromFiles("lightningBolt.vsh", "lightningBolt.fsh");
    lightning->set("u_opacity", 1.0f);
    setProgram(lightning);
}

void EffSprite::setFlap() {
    initLoadGlProgram("CSLens.fsh");
    lensTime_ = 0;
    scheduleUpdate();
}

void EffSprite::update(float seconds) {
    lensTime_ += seconds;
    // Looks the program up by name instead of using the sprite's current one. When several sprites
    // flap, the last to update sets the time for all.
    ShaderProgram::named("CSLens.fsh")->set("u_time", lensTime_);
}
