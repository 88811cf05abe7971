/*
 * Surrounds a card with light by hanging endless actions on sprites below the parent, so nothing
 * has to be updated or stopped by the caller. The grade picks the tints; then come overlapping
 * aura layers, a pulsing glow and a steady light. Sparks renew themselves: each call of
 * `drawAuraEffect` schedules the next on the aura's own node, and they end when that node goes.
 */
#include "Classes/office/detail/CardEffect.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

#include <algorithm>

namespace DetailLayer {

namespace {

constexpr int firstShiningGrade = 3;
constexpr float auraScale = 1.86792f, auraFade = 1.5f, auraPause = 7.5f;

struct Tints {
    Color3 aura;
    Color3 sparks;
};
// The first entry is for grade 3, the second for grade 4, the last for grade 5 and above.
constexpr Tints tintsByGrade[] = {
    {{200, 95, 255}, {200, 95, 255}}, {{255, 95, 95}, {255, 95, 95}}, {{255, 210, 0}, {253, 255, 95}}};

Sprite* drawUnlit(Node* parent, std::string_view picture, const Place& place, Color3 tint) {
    Sprite* light = drawSprite(parent, picture, place);
    light->setColor(tint);
    // Starts invisible; the actions given to it afterwards bring it up.
    light->setOpacity(0);
    return light;
}

// The pause follows the second value, so one round lasts twice `seconds` plus `pause`.
void doFadeRepeat(Node* node, uint8_t first, uint8_t second, float seconds, float pause) {
    node->run(
        act::forever(act::sequence({act::fadeTo(seconds, first), act::fadeTo(seconds, second), act::wait(pause)})));
}

void doScaleRepeat(Node* node, float first, float second, float seconds) {
    node->run(act::forever(act::sequence({act::scaleTo(seconds, first), act::scaleTo(seconds, second)})));
}

// From `least` tenths upwards in ten steps: `tenths(5)` gives 0.5 to 1.4.
float tenths(int least) { return static_cast<float>(Random::below(10) + least) / 10; }

/// One spark, and soon the next.
void drawAuraEffect(Node* aura, Color3 tint) {
    Sprite* spark = drawSprite(aura, "gacha_light_round.png", {.x = 80 + Random::below(87), .y = 265, .scale = 0});
    spark->setColor(tint);
    spark->setBlend(Blend::additive());
    float growth = tenths(1), size = tenths(1);
    auto rise = static_cast<float>(30 + Random::below(80));
    // With a growth of 0.4 and 0.8 added, `flight` is 1.2 and `end` 0.8. The second sequence waits
    // 0.4 and fades for 0.8, removing the spark at 1.2 seconds, while the first would run until
    // 1.6. So the spark is gone before it has risen the full way.
    float flight = growth + tenths(5), end = flight * 2 / 3;
    spark->run(act::sequence({act::scaleTo(growth, 2 * size, size), act::moveBy(flight, {0, rise})}));
    spark->run(act::sequence(
        {act::wait(flight / 3), act::together({act::scaleBy(end, 0.1f, 5), act::fadeOut(end)}), act::removeSelf()}));
    // The next spark follows after 0.02 to 0.2 seconds, while earlier ones are still flying.
    aura->run(act::sequence({act::wait(tenths(1) / 5), act::call(aura, [=] { drawAuraEffect(aura, tint); })}));
}

struct AuraLayer {
    Sprite* plain;
    Sprite* light;
};

AuraLayer drawAuraLayer(Node* parent, int frame, const Place& place, Color3 tint, float delay) {
    std::string picture = formatted("gacha_card_aura%d.png", frame);
    Sprite* plain = drawUnlit(parent, picture, place, tint);
    // A child of the plain picture at its own origin, so it takes over place and scale and lies
    // exactly on it.
    Sprite* light = drawUnlit(plain, picture, {}, tint);
    light->setBlend(Blend::additive());
    for (Sprite* layer : {plain, light})
        layer->run(act::sequence(
            {act::wait(delay), act::call([](Node* node) { doFadeRepeat(node, 255, 0, auraFade, auraPause); })}));
    return {plain, light};
}

}  // namespace

void drawCardEffect(Node* parent, Vec2 middle, int z, int grade) {
    if (grade < firstShiningGrade) return;
    addPlistCache("gacha_imgs.plist");
    // The early return above keeps the difference from going negative, which would turn into a
    // huge index.
    Tints tints = tintsByGrade[std::min<size_t>(grade - firstShiningGrade, std::size(tintsByGrade) - 1)];
    Place place{.x = middle.x - 2, .y = middle.y - 1, .z = z, .scale = auraScale};

    AuraLayer first = drawAuraLayer(parent, 1, place, tints.aura, 0);
    drawAuraEffect(first.light, tints.sparks);
    float delay = 0;
    // Delays are 1.5, 3, 4.5, 6 and 7.5 seconds, so each layer brightens as the one before it
    // fades. A round lasts 1.5 + 1.5 + 7.5 = 10.5 seconds: the last layer goes dark just when the
    // first starts again. They hang on the first picture, which already carries the place and
    // scale.
    for (int frame : {1, 2, 3, 4, 2}) drawAuraLayer(first.plain, frame, {}, tints.aura, delay += auraFade);

    Sprite* glow = drawUnlit(parent, "gacha_rare_light.png", place, tints.aura);
    // Replaces the scale from `place`, so that the pulse between 0.72 and 1.2 starts at its upper
    // end.
    glow->setScale(1.2f);
    doFadeRepeat(glow, 200, 255, 0.8f, 0);
    doScaleRepeat(glow, 0.72f, 1.2f, 1.5f);

    drawUnlit(parent, "gacha_card_light_white.png", place, tints.aura)->run(act::fadeIn(0.8f));
}

}  // namespace DetailLayer
