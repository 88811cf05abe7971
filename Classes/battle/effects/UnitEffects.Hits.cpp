/*
 * Draws the mark a blow leaves on its victim, with one entry point for each kind of attacker. Each
 * picks a random point near the victim, finds the look by the attacker's id, and plays a figure
 * or, for most armies, a simple flash. Gates are treated apart, since their position is at the
 * edge of the field. Some hits hang on the victim and use its coordinates, others on the field and
 * use the field's, so point and parent have to be changed together.
 */
#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/effects/FigureEffect.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/GameNumbers.h"
#include "engine/scene/Actions.h"

#include <algorithm>

namespace {

// Stands for every attack type in a row, so rows for a certain type must come before it: hero 6
// with type 99 gets the falcon's hit, with another type the ordinary one.
constexpr int anyAttack = -1;

struct HeroHit {
    enum class Look { Glows, GlowsBackwards, GlowsOnBody, PlainBackwards };

    int heroId;
    int attackType;
    std::string_view layer;
    std::string_view animation;
    Look look = Look::Glows;
};

/// The first row that fits holds.
constexpr HeroHit heroHits[] = {
    {1, 2, "sk02_hit", "sk02_hit", HeroHit::Look::GlowsBackwards},
    {1, 1, "sk02_fire", "sk02_fire", HeroHit::Look::GlowsOnBody},
    {1, anyAttack, "hit", "animation"},
    {2, anyAttack, "hit", "hit"},
    {3, anyAttack, "hit", "animation"},
    {4, anyAttack, "hit", "hit"},
    {5, anyAttack, "hit", "animation"},
    {6, 99, "hit", "hit_falcon", HeroHit::Look::PlainBackwards},
    {6, anyAttack, "hit", "hit", HeroHit::Look::PlainBackwards},
    {7, anyAttack, "hit", "hit"},
    {8, anyAttack, "hit", "hit"},
    {9, anyAttack, "hit", "hit"},
};

constexpr ArmyIds sharingOneHit{3101, 3102, 3103, 3105, 3106, 3108};
constexpr int ownerOfSharedHit = 3107;
constexpr ArmyIds noblesWithGlowingHit{501, 503, 505, 506, 507, 509, 1505, 1508, 1510};
constexpr ArmyIds noblesWithPlainHit{502, 504, 510, 511, 601, 603, 1503, 1506, 1507, 1509, 1511, 1515};

/// A gate stands at the very end of the field: its hits are drawn so far inside.
Vec2 inwards(const CBattleUnit& unit, float points) {
    // Anything but a gate gets no shift. A gate whose forward is -1 turns 100 points into an x of
    // -100.
    return {unit.kind == UnitKind::Gate ? points * static_cast<float>(forwardOf(unit.side)) : 0, 0};
}

void drawHitFlash(const CBattleUnit& victim, Vec2 point) {
    const char* picture = ArmyType{victim.hitEffect} == ArmyType::Magic    ? "eff_hit_03.png"
                          : ArmyType{victim.hitEffect} == ArmyType::Ranged ? "eff_hit_02.png"
                                                                           : "eff_hit_01.png";
    Sprite* flash = drawSprite(victim.scene->fieldNode(), picture,
                               {.x = whole(point.x), .y = whole(point.y), .z = victim.zOrder()});
    flash->setBlend(Blend::additive());
    // Grows for 0.1 seconds, fades for 0.2 and removes itself. Heroes and gates get a larger flash
    // than armies.
    flash->run(act::sequence(
        {act::scaleTo(0.1f, victim.kind == UnitKind::Army ? 3 : 4), act::fadeOut(0.2f), act::removeSelf()}));
}

}  // namespace

void drawHitEffect_Hero(CBattleUnit& victim, int heroId, int attackType) {
    // This is written to the gate itself, so the 120 stays after the call. It limits how far the
    // hits scatter.
    if (victim.kind == UnitKind::Gate) victim.bodySize.height = 120;
    Vec2 point = getRandPoint(victim.position() + inwards(victim, 100), whole(victim.bodySize.height));
    const HeroHit* hit = std::ranges::find_if(heroHits, [=](const HeroHit& row) {
        return row.heroId == heroId && (row.attackType == attackType || row.attackType == anyAttack);
    });
    if (hit == std::end(heroHits)) return;

    using enum HeroHit::Look;
    // This look sits at the middle of the body, so the random point is dropped.
    if (hit->look == GlowsOnBody) point = victim.position() + Vec2{0, victim.bodySize.height / 2};
    bool backwards = hit->look == GlowsBackwards || hit->look == PlainBackwards;
    // Backwards means facing against the victim's own side. Other looks use the enemy's side,
    // whoever is hit.
    drawSkeletonAction(victim.scene->fieldNode(), point, backwards ? otherSide(victim.side) : Side::Enemy,
                       {.figure = heroFigure(heroId, hit->layer),
                        .animation = hit->animation,
                        .blend = hit->look == PlainBackwards ? Blend::normal() : Blend::additive(),
                        .z = victim.zOrder()});
}

void drawHitEffect_Army(CBattleUnit& victim, int armyId) {
    int size = whole(victim.bodySize.width);
    Vec2 point = getRandPoint(victim.position(), size) + inwards(victim, 80);
    // A gate is hit at the height of the one it is fighting. Without a target, it is a sixth of
    // its figure up: 100 for a height of 600.
    if (victim.kind == UnitKind::Gate)
        point.y = victim.target ? victim.target->position().y : victim.position().y + figureSize(victim).height / 6;

    // The flash is on the field and can be drawn for the dead as well; the shared hit is a child
    // of the victim and needs it alive.
    if (!sharingOneHit.has(armyId)) return drawHitFlash(victim, point);
    if (!victim.alive) return;
    drawSkeletonAction(&victim, getRandPoint({victim.width(), victim.height()}, size), victim.side,
                       {.figure = armyFigure(ownerOfSharedHit, "hit"), .animation = "hit", .z = BattleZ::Front});
}

void drawHitEffect_Noble(CBattleUnit& victim, int armyId) {
    // The point is in the victim's own coordinates, so it starts from zero and not from its
    // position. A gate's hit is moved inside by the gate's width.
    Vec2 point = getRandPoint({}, whole(victim.bodySize.width)) + inwards(victim, victim.bodySize.width);
    bool glows = noblesWithGlowingHit.has(armyId);
    // A noble in neither list leaves no mark.
    if (!glows && !noblesWithPlainHit.has(armyId)) return;
    drawSkeletonAction(&victim, point, otherSide(victim.side),
                       {.figure = armyFigure(armyId, "hit"),
                        .animation = "hit",
                        .blend = glows ? Blend::additive() : Blend::normal(),
                        .z = BattleZ::Topmost});
}

void drawHitEffect_God(CBattleUnit& victim) {
    drawSkeletonAction(victim.scene->fieldNode(), getRandPoint(victim.position(), whole(victim.bodySize.width)),
                       {"HeroUnit01_super_hit", "animation", Blend::additive()});
}
