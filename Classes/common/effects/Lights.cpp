/*
 * Builds the pieces that effects are put together from: lights and particles hung on a parent, and
 * actions that repeat without end. A light starts with the opacity in its description, transparent
 * by default, so it stays unseen until an action raises it. The parent keeps the new nodes;
 * drawLight and drawParticles hand back plain pointers to them.
 */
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

// Window and streak run separate loops that stay in step because both last delay + 0.5 + (5 -
// delay) = 5.5 seconds. With a delay of 2 that is 2 + 0.5 + 3. The delay must not exceed 5, or the
// last wait would be negative.
void drawShine(Node* button, float delay, int z) {
    constexpr float crossing = 0.5f, rest = 5;
    Node* window = drawWindow(button, "ui_main_btn_battle_img05.png", {.z = z});
    // Its stencil costs draw calls.
    window->setVisible(false);
    window->run(act::forever(
        act::sequence({act::wait(delay), act::show(), act::wait(crossing), act::hide(), act::wait(rest - delay)})));

    Sprite* streak = drawSprite(window, "ui_main_btn_battle_img04.png", {.x = -180, .y = 0});
    streak->setRotation(65);
    // The position is read while the action is being built, so the streak returns to its starting
    // place, just as the window is hidden.
    streak->run(act::forever(act::sequence(
        {act::wait(delay), act::moveBy(crossing, {500, 0}), act::place(streak->position()), act::wait(rest - delay)})));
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
