/*
 * Plays skeleton figures and numbered pictures for the battle's effects, turned to the side they
 * belong to. `playAt` goes through the overload with a side, which turns what the common drawing
 * function returns; the other helpers chain animations, carry a looping second figure on a unit,
 * or build resource names.
 */
#include "Classes/battle/effects/FigureEffect.h"

#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Drawing.h"
#include "engine/data/Format.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

Skeleton* drawSkeletonAction(Node* parent, Vec2 place, Side side, const FigureEffect& effect) {
    Skeleton* figure = drawSkeletonAction(parent, place, effect);
    faceRight(figure, side == Side::Player);
    return figure;
}

Skeleton* playAt(const CBattleUnit& unit, const FigureEffect& effect) {
    return drawSkeletonAction(unit.scene->fieldNode(), unit.position(), unit.side, effect);
}

void loopThenEnd(Skeleton* effect, std::string_view loop, std::string_view end, float endAfter) {
    if (!effect) return;
    // Queued and not played, so that the animation already running finishes first. Without an
    // `end` the loop goes on until something else stops the effect.
    effect->queue(0, loop, true);
    if (!end.empty()) drawNextAction(effect, endAfter, end);
}

void loopAddOn(CBattleUnit& unit, const FigureEffect& effect, Restart restart) {
    if (!unit.skeleton) return;
    Skeleton* addOn = unit.skeleton->child<Skeleton>(EffectTag::AddOn);
    if (!addOn) {
        // The caller's loop, tag and `done` are overridden: the next call finds the add-on by this
        // tag, and from then on only the animation is changed, not the figure.
        FigureEffect looping = effect;
        looping.loop = Loop::Yes;
        looping.tag = EffectTag::AddOn;
        looping.done = {};
        drawSkeletonAction(unit.skeleton, {center, 0}, looping);
    } else if (restart == Restart::Always || addOn->playing() != effect.animation) {
        addOn->play(0, effect.animation, true);
    }
}

Sprite* Flash::draw(Node* parent, const Place& place) const {
    return drawSprite(parent, formatted("%s01.png", prefix), place);
}

// The end is exclusive: with `last` = 8 it passes 9, and eight pictures of 0.06 s take 0.48 s.
RefPtr<TimedAction> Flash::frames() const { return getAnimateFile(prefix, 1, last + 1, 0.06f); }

Sprite* Flash::play(Node* parent, const Place& place) const {
    Sprite* sprite = draw(parent, place);
    sprite->run(act::sequence({frames(), act::removeSelf()}));
    return sprite;
}

std::string armyFigure(int armyId, std::string_view layer) { return formatted("WarUnit%03d_%s", armyId, layer); }
std::string heroFigure(int heroId, std::string_view layer) { return formatted("HeroUnit%02d_%s", heroId, layer); }
std::string skillAnimation(int skillNumber) { return formatted("sk%02d", skillNumber); }

Size figureSize(const CBattleUnit& unit) { return unit.skeleton ? unit.skeleton->boundingBox().size() : Size{}; }

void shakeMap(const kelMorBattleScene& scene, const Quake& quake) {
    scene.mapLayer->setAfterWave(quake.strengthX, quake.strengthY, quake.seconds, quake.delay);
}
