/*
 * Draws one picture repeatedly by swapping its shader program between calls of the normal sprite
 * drawing. Extra effects wait in a list sorted by order, which `draw` splits at 0 into those
 * behind and those in front.
 */
#include "Classes/common/effects/EffectSprite.h"

#include "Classes/common/sound/Sounds.h"
#include "engine/base/Log.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/services/Files.h"

#include <algorithm>

// ---- Effect

RefPtr<EffectSprite::Effect> EffectSprite::Effect::create(std::string_view fragmentFile) {
    return makeWith<Effect>(&Effect::initGLProgramState, fragmentFile);
}

EffectSprite::Effect::Effect() = default;
EffectSprite::Effect::~Effect() = default;

bool EffectSprite::Effect::initGLProgramState(std::string_view fragmentFile) {
    std::string source = Files::read(fragmentFile);
    // An empty file is treated like a missing one.
    if (source.empty()) {
        reportMissing("shader", fragmentFile);
        return false;
    }
    program_ = ShaderProgram::fromFragment(source);
    return true;
}

// ---- The sprite

RefPtr<EffectSprite> EffectSprite::create(std::string_view file) {
    return makeWith<EffectSprite>(&EffectSprite::initFromFile, file);
}
RefPtr<EffectSprite> EffectSprite::createWithSpriteFrame(SpriteFrame* frame) {
    return makeWith<EffectSprite>(&EffectSprite::initWithFrame, frame);
}

EffectSprite::EffectSprite() = default;
EffectSprite::~EffectSprite() = default;

void EffectSprite::setEffect(Effect* effect) {
    // Setting the same effect again is skipped, so its `setTarget` isn't called a second time.
    if (!effect || effect == effect_) return;
    effect->setTarget(this);
    effect_ = effect;
    setProgram(effect->program());
}

void EffectSprite::addEffect(Effect* effect, int order) {
    if (!effect) return;
    effect->setTarget(this);
    // Inserts behind passes of equal order, so those are drawn in the order they were added.
    passes_.insert(std::ranges::upper_bound(passes_, order, {}, &Pass::order), {order, effect});
}

void EffectSprite::draw(Renderer& renderer, const Transform& world) {
    // Holds a reference, since the swapping below takes the program off the sprite for a while.
    RefPtr<ShaderProgram> own = program();
    // The first pass with an order of 0 or more: of -2, -1, 0 and 3, two are drawn behind and two
    // in front.
    auto front = std::ranges::lower_bound(passes_, 0, {}, &Pass::order);
    auto drawThrough = [&](auto first, auto last) {
        for (; first != last; ++first) {
            setProgram(first->effect->program());
            Sprite::draw(renderer, world);
        }
        // Put back after each group, so the picture itself and later frames use its own program.
        setProgram(own);
    };
    drawThrough(passes_.begin(), front);
    Sprite::draw(renderer, world);
    drawThrough(front, passes_.end());
}
