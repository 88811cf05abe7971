/*
 * Sends a unit's shot across the field and settles what it does on arrival. AddFire gets a picture
 * for the shot, ActionFire flies it straight or in an arc, and EndFire strikes at the point
 * reached; a unit without a picture strikes at once. EndFire reads chosenSkill and target when the
 * shot arrives, so a change during the flight decides who is hit.
 */
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/battle/effects/FigureEffect.h"
#include "Classes/battle/effects/Projectiles.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/Percentages.h"
#include "engine/scene/Actions.h"

#include <algorithm>
#include <cmath>

namespace {

// ---- Flight

/// Degrees clockwise from straight up, kept within 10 of level.
float flatAngle(Vec2 from, Vec2 to) {
    float angle = getAngle(from, to);
    // 45 becomes 80 and 120 becomes 100 on one side; 200 becomes 260 on the other, while 270
    // stays.
    return angle < 180 ? std::clamp(angle, 80.0f, 100.0f) : std::clamp(angle, 260.0f, 280.0f);
}

RefPtr<TimedAction> flyStraight(const CBattleUnit& shooter, Node& shot) {
    const CBattleUnit& target = *shooter.target;
    auto forward = static_cast<float>(forwardOf(shooter.side));
    // A figure tells where its shot leaves as it was drawn, looking to the left.
    Vec2 muzzle{-std::trunc(shooter.eventOffset.x), std::trunc(shooter.eventOffset.y)};
    // An offset that truncates to zero counts as none, and the shot leaves at 70 percent of the
    // figure's width and half its height.
    if (muzzle == Vec2{}) {
        Size size = figureSize(shooter);
        muzzle = {std::trunc(size.width * 0.7f), std::trunc(size.height * 0.5f)};
    }
    Vec2 start = shooter.position() + Vec2{muzzle.x * forward, muzzle.y};
    Vec2 end = target.position();
    end.x += static_cast<float>(Random::below(50) - 25);
    end.y += figureSize(target).height * 0.8f + static_cast<float>(Random::below(50));
    // A gate is shot at level, which drops the scatter in height added above.
    if (target.kind == UnitKind::Gate) end.y = start.y;

    shot.setPosition(start);
    if (dynamic_cast<Sprite*>(&shot)) shot.setRotation(flatAngle(start, end));
    shooter.parent()->addChild(&shot, target.zOrder() + 1);
    constexpr int millisecondsAtFullRange = 200;
    // Flight time grows with distance: 300 of an attackRange of 400 is 75 percent, so the shot
    // takes 0.15 seconds. The scatter of the end point isn't counted.
    int percentOfRange = _percent(whole(shooter.attackRange), whole(std::abs(target.position().x - start.x)));
    return act::moveTo(static_cast<float>(_section(millisecondsAtFullRange, percentOfRange)) / 1000, end);
}

struct Arc {
    Vec2 start;    // in sizes of the shooter's figure: ahead, and up
    float height;  // in lengths of the throw
    float easing;
};
constexpr Arc usualArc{{0.15f, 0.32f}, 0.6f, 0.7f};
constexpr Arc catapultArc{{-0.15f, 0.4f}, 0.5f, 0.9f};

RefPtr<TimedAction> flyInArc(const CBattleUnit& shooter, Node& shot) {
    bool isGate = shooter.kind == UnitKind::Gate;
    const Arc& arc = isGate || shooter.id == ArmyId::GateCatapult ? catapultArc : usualArc;
    auto forward = static_cast<float>(forwardOf(shooter.side));
    Size size = figureSize(shooter);
    // A gate's shot starts half its attackRange behind it.
    float behindTheGate = isGate ? shooter.attackRange / 2 : 0;
    Vec2 start =
        shooter.position() + Vec2{(size.width * arc.start.x - behindTheGate) * forward, size.height * arc.start.y};
    Vec2 end = shooter.siegeAim;

    shot.setPosition(start);
    shot.setRotation(-45 * forward);
    shooter.parent()->addChild(&shot, shooter.zOrder() + 1);
    constexpr float seconds = 1;
    // The arc grows with the throw: 500 across at a height of 0.6 puts both control points 300 up.
    float rise = std::trunc(std::abs(start.x - end.x) * arc.height);
    auto path = act::curveTo(seconds, start + Vec2{rise / 2, rise}, end + Vec2{-rise / 2, rise}, end);
    // Turning by 95 from the -45 set above leaves the shot at 50 degrees when it lands, mirrored
    // for the other side.
    return act::ease(Ease::InOut, act::together({path, act::rotateBy(seconds, 95 * forward)}), arc.easing);
}

// ---- Arrival

void EndFire(CBattleUnit& shooter, Vec2 point) {
    drawShotHit(shooter, point);
    // A chosen skill replaces the ordinary blow entirely, including the distance check below.
    if (shooter.chosenSkill) return shooter.collision_army_skills();
    const CBattleUnit* target = shooter.target;
    // The target may have moved on: with a figure 60 wide, a shot that lands 120 or more away
    // misses.
    if (!target || !target->alive || std::abs(point.x - target->position().x) >= 2 * figureSize(*target).width) return;

    bool always = shooter.conditions[ConditionType::AlwaysSplash] > 0;
    bool splashes = always || rolls(shooter.conditions[ConditionType::SplashChance]);
    if (splashes) shooter.siegeAim = target->position();
    // A gate takes the single blow even when the shot splashes.
    if (splashes && target->kind != UnitKind::Gate)
        shooter.SetAttackMultiDamage(always ? CBattleUnit::Splash::AroundLesser : CBattleUnit::Splash::Around,
                                     shooter.multiHitRange);
    else
        shooter.AddDamage(shooter.damagePercent, CBattleUnit::HitLook::Own, shooter.hitSource);
    if (!always && shooter.kind == UnitKind::Hero) shakeMap(*shooter.scene, {5, 0, 0.06f});
}

void ActionFire(CBattleUnit& shooter, Node& shot) {
    if (auto* picture = dynamic_cast<Sprite*>(&shot)) picture->setFlipX(shooter.side == Side::Enemy);
    bool isThrown = shooter.behaviour == Behaviour::Siege || shooter.kind == UnitKind::Gate;
    auto arrive = [&shooter](Node* arrived) {
        // One that has been taken off the field hurts nobody.
        if (shooter.parent()) EndFire(shooter, arrived->position());
    };
    // The shot is removed last, because arrive still reads its position.
    shot.run(act::sequence({isThrown ? flyInArc(shooter, shot) : flyStraight(shooter, shot),
                            act::call(&shooter, arrive), act::removeSelf()}));
}

}  // namespace

void CBattleUnit::AddFire() {
    // Just having a target is enough to shoot; whether it lives is checked on arrival.
    if (!alive || !target) return;
    if (RefPtr<Node> shot = makeProjectile(*this))
        ActionFire(*this, *shot);
    else
        EndFire(*this, target->position());
}
