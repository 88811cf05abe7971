#pragma once

#include "Classes/common/drawing/Place.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

// What effects are made of: a picture that waits unseen, and what it does when its time has come.
//
//     Sprite* flash = drawLight(card, "levelUp_card_white.png", {.z = 1, .additive = true});
//     runAfter(0.5f, flash, {act::setOpacity(255), act::fadeOut(0.15f), act::removeSelf()});

/// How a light begins. Unless told otherwise it is transparent, in the middle of its parent.
struct Light {
    Vec2 at = {center, center};
    int z = 0;
    float scale = 1;
    float rotation = 0;
    uint8_t opacity = 0;
    Color3 color = {255, 255, 255};
    bool additive = false;
};
Sprite* drawLight(Node* parent, std::string_view picture, const Light& light = {});
/// There is always a node: for a missing file one that emits nothing.
Particles* drawParticles(Node* parent, std::string_view file, Vec2 place, int z);

/// A streak that crosses a battle button now and then.
void drawShine(Node* button, float delay, int z = 0);

// ---- Endless actions. The seconds are those of one way, or of one round.

act::ActionPtr doFadeRepeat(uint8_t first, uint8_t second, float seconds, float pause = 0);
act::ActionPtr doScaleRepeat(float first, float second, float seconds);
enum class Spin { Clockwise, CounterClockwise };
act::ActionPtr doRotationRepeat(float seconds, Spin spin = Spin::Clockwise);

/// One of `count` whole numbers from `least` on.
float randomFrom(int least, int count);
