/*
 * Draws the glow behind a rare card: pulsing rays, a ring of aura pictures that light up in turn
 * with sparks rising from the first, or a plain light that fades in. The grade picks the colours
 * through colorsOf, and the struct's middle, and mostly its scale, place the result on the parent.
 * After drawing, everything runs by actions on the nodes themselves, so the struct may be a
 * temporary.
 */
#include "Classes/common/effects/RareCardLights.h"

#include "Classes/common/effects/Lights.h"
#include "engine/data/Format.h"

#include <algorithm>

namespace {

struct Colors {
    Color3 light;
    Color3 sparks;
};

// Any grade other than 3 and 4, lower ones included, gets the yellow pair.
Colors colorsOf(int grade) {
    constexpr Color3 purple{200, 95, 255}, red{255, 95, 95};
    if (grade == 3) return {purple, purple};
    if (grade == 4) return {red, red};
    return {{255, 210, 0}, {253, 255, 95}};
}

/// One spark, and after a moment the next.
void drawAuraEffect(Node* glow, Color3 color, float height) {
    Sprite* spark = drawLight(glow, "gacha_light_round.png",
                              {.at = {randomFrom(80, 87), height},
                               .z = INT_MAX,
                               .scale = 0,
                               .opacity = 255,
                               .color = color,
                               .additive = true});

    // randomFrom returns a float, so the divisions here keep their fractions: growing lies between
    // 0.1 and 1.
    float growing = randomFrom(1, 10) / 10;
    float size = randomFrom(1, 10) / 10;
    float life = growing + randomFrom(5, 10) / 10;
    float rise = randomFrom(30, 80);
    // Fading starts at a third of the life and takes the other two thirds, so the spark is removed
    // exactly when its life ends. With growing 0.4 and life 1.2 it fades from 0.4 to 1.2 seconds.
    // Its rise starts at 0.4 and would last until 1.6, so it gets two thirds of the way.
    float fading = life * 2 / 3;
    spark->run(act::scaleTo(growing, 2 * size, size));
    runAfter(growing, spark, {act::moveBy(life, {0, rise})});
    runAfter(life / 3, spark,
             {act::together({act::scaleBy(fading, 0.1f, 5), act::fadeOut(fading)}), act::removeSelf()});

    // Books the next spark 0.02 to 0.2 seconds later. A spark lives at least 0.6 seconds, so
    // several are in the air at once.
    callAfter(randomFrom(1, 10) / 50, glow, [=] { drawAuraEffect(glow, color, height); });
}

}  // namespace

void RareCardLights::drawRareLight(Node* parent, float largest) const {
    Sprite* light = drawLight(parent, "gacha_rare_light.png",
                              {.at = middle, .z = z, .scale = largest, .color = colorsOf(grade).light});
    light->run(doFadeRepeat(200, 255, 0.8f));
    light->run(doScaleRepeat(largest * 3 / 5, largest, 1.5f));
}

Sprite* RareCardLights::drawAura(Node* parent, const std::vector<int>& pictures, float sparkHeight) const {
    // One round of a picture is a beat to light up, a beat to fade and the pause: 1.5 + 1.5 + 7.5
    // = 10.5 seconds, which is seven beats. A list of another length needs another pause to keep
    // the turns even.
    constexpr float beat = 1.5f, pause = 5 * beat;  // until all seven have had their turn
    Colors colors = colorsOf(grade);

    Sprite* first = nullptr;
    float delay = 0;
    for (int number : pictures) {
        std::string picture = formatted("gacha_card_aura%d.png", number);
        // The later pictures are children of the first and take its place and scale from it, so
        // they are not given the scale again.
        Sprite* aura = first
                           ? drawLight(first, picture, {.z = z, .color = colors.light})
                           : drawLight(parent, picture, {.at = middle, .z = z, .scale = scale, .color = colors.light});
        Sprite* glow = drawLight(aura, picture, {.color = colors.light, .additive = true});
        for (Sprite* each : {aura, glow}) runAfter(delay, each, {doFadeRepeat(255, 0, beat, pause)});
        delay += beat;
        if (first) continue;
        first = aura;
        drawAuraEffect(glow, colors.sparks, sparkHeight);
    }
    // Null when the list of pictures is empty.
    return first;
}

Sprite* RareCardLights::drawCardLight(Node* parent) const {
    Sprite* light = drawLight(parent, "gacha_card_light_white.png",
                              {.at = middle, .z = z, .scale = scale, .color = colorsOf(grade).light});
    light->run(act::fadeIn(0.8f));
    return light;
}

std::vector<int> auraPictures(int first) {
    std::vector<int> numbers{0, 1, 2, 3, 4, 2, 1};
    // Starting at 2 gives 2, 3, 4, 2, 1, 0, 1, and 7 gives the same as 0. The number must not be
    // negative, as the remainder would then point before the beginning.
    std::ranges::rotate(numbers, numbers.begin() + first % std::ssize(numbers));
    return numbers;
}
