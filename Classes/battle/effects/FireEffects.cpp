/*
 * Draws what is seen of battle fires: a petal storm, a healing aura, a snare and falling arrows.
 * Each drawer reads place, side, duration or range from the fire and puts its figure on the field.
 * Storm, aura and arrows end by time, while the snare is handed back to the caller, to be ended
 * with `springSnare`.
 */
#include "Classes/battle/effects/FireEffects.h"

#include "Classes/battle/effects/FigureEffect.h"
#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/skills/BattleFires.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/GameNumbers.h"
#include "engine/base/Random.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>
#include <cmath>
#include <numbers>

void drawTornado(Node* field, const CFireDat& fire) {
    RefPtr<Particles> petals = Particles::fromFile("blossom_tornado.plist");
    if (!petals) return;
    petals->blend = Blend::additive();
    // In the middle of what is seen, wherever the field has been scrolled to.
    drawSprite(field, petals,
               {.x = field->fromWorld({MidX + 50, MidY}).x, .y = MidY, .z = BattleZ::Effect - 1, .scale = 2});
    petals->run(act::sequence({act::wait(fire.duration), act::removeSelf()}));
}

void drawHealAura(Node* field, const CFireDat& fire) {
    drawSkeletonAction(field, fire.pos, fire.side,
                       {.figure = "HeroUnit07_super_loop",
                        .animation = "super_loop",
                        .seconds = fire.duration,
                        .loop = Loop::Yes,
                        .tag = EffectTag::ofSide(EffectTag::HeroAura, fire.side)});
}

Skeleton* drawSnare(Node* field, const CFireDat& fire) {
    // It outlasts its fire, which counts played time alone and removes it.
    constexpr float forEver = 99999;
    Skeleton* trap = drawSkeletonAction(field, fire.pos, fire.side,
                                        {.figure = "HeroUnit06_trap",
                                         .animation = "start",
                                         .seconds = forEver,
                                         .z = BattleZ::Ground,
                                         .tag = EffectTag::ofSide(EffectTag::Trap, fire.side)});
    // Queued behind "start" with no end animation, so the trap stays in its stand until
    // `springSnare` plays over it.
    loopThenEnd(trap, "sk02_stand");
    return trap;
}

void springSnare(Skeleton* trap) {
    if (!trap) return;
    // Playing on track 0 replaces the endless stand; the figure then has one second to show its
    // end before it is removed.
    trap->play(0, "dead", false);
    trap->removeAfter(1);
}

void drawFallingArrow(Node* field, const CFireDat& fire) {
    constexpr double degree = std::numbers::pi / 180;
    constexpr double way = MidX + Width, slope = 25 * degree;
    auto cut = [](double x, double y) {
        return Vec2{std::trunc(static_cast<float>(x)), std::trunc(static_cast<float>(y))};
    };

    int distance = Random::below(fire.range);
    double angle = Random::below(360) * degree;
    // The arrows land in a flat ellipse, a tenth as high as it is wide: with a range of 200 they
    // fall up to 199 to either side but less than 20 up or down.
    Vec2 landing = cut(fire.pos.x + distance * std::sin(angle), fire.pos.y + distance * 0.1 * std::cos(angle));
    Vec2 start = cut(landing.x + way * std::cos(slope), landing.y + way * std::sin(slope));
    // The smaller it begins, the sooner it lands.
    float size = static_cast<float>(Random::below(5) + 1) * 0.1f;
    float lastAngle = std::max(185.0f, getAngle(start, landing) - 25 - static_cast<float>(Random::below(15)));

    Sprite* arrow =
        drawSprite(field, "w_ui_arrow.png",
                   {.x = start.x, .y = start.y, .z = BattleZ::Effect, .scale = size, .anchor = Anchor::top});
    arrow->setRotation(270);
    auto flight = act::curveTo(size + 0.6f, {(start.x + landing.x) / 2, start.y}, landing, landing);
    arrow->run(act::sequence({act::ease(Ease::SineIn, flight), act::wait(0.2f), act::removeSelf()}));
    // Runs beside the flight and ends 0.2 s before the landing. The flight's sequence removes the
    // arrow, so it has to stay the longer of the two.
    arrow->run(act::together({act::rotateTo(size + 0.4f, lastAngle), act::scaleTo(size + 0.4f, 0.75f)}));
}
