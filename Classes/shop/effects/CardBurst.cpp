/*
 * Plays the parts of a burst on a stage node that the caller passes in, and keeps nothing between
 * calls. Sprites are created at once and woken by delayed actions, so the functions return
 * immediately and their times have to agree: `drawCracks` answers the moment for the burst, and
 * the pieces appear when the flash is fully white. The bubbles keep themselves going, as each call
 * schedules the next.
 */
#include "Classes/shop/effects/CardBurst.h"

#include "Classes/shop/effects/ShowParts.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "engine/draw/Shapes.h"

using namespace act;

namespace CardBurst {

float drawCracks(Node* stage, const Cracks& places, Color3 color, float start) {
    struct Beam {
        int picture;
        float rotation, scale, delay;
    };
    constexpr Beam beams[] = {{3, 61.05f, 3.5793f, 0},
                              {2, -35.63f, 3.5225f, 0.8f},
                              {4, 0, 4.2676f, 1.4f},
                              {5, -90, 3, 1.7f},
                              {6, 27.2f, 3.9985f, 1.9f}};
    constexpr int z = 5;
    auto drawBeam = [&](const Beam& beam, Vec2 place) {
        runAfter(start + beam.delay,
                 drawLight(stage, formatted("%sbeam0%d.png", places.picturePrefix, beam.picture),
                           {.at = place, .z = z, .scale = beam.scale, .rotation = beam.rotation}),
                 {setOpacity(255)});
    };
    // One index ties beam, crack and places together, though the picture numbers differ: crack01
    // opens with beam03 at `start`, and crack05 with beam06 1.9 seconds later.
    for (size_t k = 0; k < std::size(beams); ++k) {
        drawBeam(beams[k], places.beams[k]);
        runAfter(start + beams[k].delay,
                 drawLight(stage, formatted("%scrack0%d.png", places.picturePrefix, k + 1),
                           {.at = places.cracks[k], .z = z, .color = color}),
                 {setOpacity(255), call(stage, [stage] { shakeScene(stage, 10, 0.3f); })});
    }
    // Shares the third crack's delay of 1.4 seconds, and brings no shake of its own.
    drawBeam({1, 0, 4.5873f, beams[2].delay}, places.furtherBeam);
    // Half a second after the last crack: a start of 1 gives 1 + 1.9 + 0.5 = 3.4.
    return start + beams[4].delay + 0.5f;
}

void drawFlash(Node* stage, Callback<void(Node*)> atItsHeight) {
    // The stage is still shaking.
    constexpr float margin = 30;
    auto flash = ColorLayer::create({255, 255, 255, 0}, {Width + 2 * margin, Height + 2 * margin});
    flash->setPosition(-margin, -margin);
    stage->addChild(flash, 6);
    // Fully white after 0.25 seconds, and gone after 1.05.
    runAfter(0.2f, flash, {fadeIn(0.05f), call(std::move(atItsHeight)), fadeOut(0.8f), removeSelf()});
}

void drawPieces(Node* stage, std::string_view picturePrefix, Color3 color) {
    constexpr Vec2 targets[] = {{1150, 0}, {1500, 1520}, {-500, 100}, {-700, 820}};
    int number = 0;
    for (Vec2 target : targets) {
        Sprite* piece = drawLight(stage, formatted("%scard_piece0%d.png", picturePrefix, ++number),
                                  {.at = middle, .z = 7, .color = color, .additive = true});
        // The delay equals the time the flash needs to turn white, and z 7 puts the pieces above
        // its 6.
        runAfter(0.25f, piece,
                 {setOpacity(255),
                  together({scaleTo(0.5f, 6), ease(Ease::In, moveTo(0.5f, target), 5),
                            rotateBy(0.5f, target.x > middle.x ? 359 : -359)}),
                  removeSelf()});
    }
}

Sprite* drawGrowingLight(Node* stage, std::string_view picture, Vec2 place, float scale, Color3 color) {
    Sprite* light = drawLight(stage, picture, {.at = place, .scale = 0, .opacity = 255, .color = color});
    light->run(scaleTo(0.3f, scale));
    return light;
}

void drawSpotlights(Node* stage, std::string_view picture, float x, float scale) {
    for (int i = 0; i < 2; ++i)
        drawLight(stage, picture, {.at = {x, groundY}, .z = 4, .scale = scale, .opacity = 180, .additive = true});
}

ActionPtr floating() {
    // The two moves are relative and cancel out, so a node swings below the place it was given and
    // does not wander off.
    return forever(sequence({ease(Ease::SineInOut, moveBy(1, {0, -20})), ease(Ease::SineInOut, moveBy(1, {0, 20}))}));
}

void drawPongPong(Node* stage, const Bubbles& bubbles) {
    float x = bubbles.x + randomFrom(-130, 260);
    float rise = randomFrom(50, 250);
    float life = randomFrom(10, 5) / 2.5f;
    float pause = randomFrom(1, 2) / 5;
    float drift = randomFrom(0, 125);
    if (Random::below(2) == 0) drift = -drift;
    float scale = bubbles.extraScale + randomFrom(1, 5) / 5;
    int z = Random::below(2) == 0 ? bubbles.otherZ : 6;

    Sprite* bubble = drawLight(stage, bubbles.picture, {.at = {x, groundY}, .z = z, .scale = scale, .additive = true});
    bubble->run(sequence({moveBy(life, {drift, rise}), removeSelf()}));
    // Runs beside the rise and lasts as long: a life of 4 gives 0.5 seconds in, 3 of waiting and
    // 0.5 out, so the bubble has faded when it is removed.
    bubble->run(sequence({fadeIn(life / 8), wait(life * 6 / 8), fadeOut(life / 8)}));
    // The copy of `bubbles` outlives the caller's, but its `picture` is only a view, so the text
    // behind it must last as long as the bubbles do.
    callAfter(pause, stage, [stage, bubbles] { drawPongPong(stage, bubbles); });
}

}  // namespace CardBurst
