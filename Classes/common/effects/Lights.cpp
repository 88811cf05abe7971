#include "Classes/common/effects/Lights.h"

#include "Classes/common/drawing/Drawing.h"
#include "engine/base/Random.h"

Sprite* drawLight(Node* parent, std::string_view picture, const Light& light) {
    Sprite* sprite =
        drawSprite(parent, picture, {.x = light.at.x, .y = light.at.y, .z = light.z, .scale = light.scale});
    sprite->setRotation(light.rotation);
    sprite->setOpacity(light.opacity);
    sprite->setColor(light.color);
    if (light.additive) sprite->setBlend(Blend::additive());
    return sprite;
}

Particles* drawParticles(Node* parent, std::string_view file, Vec2 place, int z) {
    RefPtr<Particles> particles = Particles::fromFile(file);
    if (!particles) particles = Particles::withTotal(0);
    particles->setPosition(place);
    parent->addChild(particles, z);
    return particles;
}

act::ActionPtr doFadeRepeat(uint8_t first, uint8_t second, float seconds, float pause) {
    return act::forever(act::sequence({act::fadeTo(seconds, first), act::fadeTo(seconds, second), act::wait(pause)}));
}

act::ActionPtr doScaleRepeat(float first, float second, float seconds) {
    return act::forever(act::sequence({act::scaleTo(seconds, first), act::scaleTo(seconds, second)}));
}

act::ActionPtr doRotationRepeat(float seconds, Spin spin) {
    return act::forever(act::rotateBy(seconds, spin == Spin::Clockwise ? 359 : -359));
}

float randomFrom(int least, int count) { return static_cast<float>(least + Random::below(count)); }
