/*
 * Moves a walking unit by one step per call of `doMoveUnit`. The pull towards `marchPoint` and,
 * for armies, the push away from neighbours are added and cut to the length that the speed allows.
 * The step then has to pass the enemies in front, the lanes and the ends of the field.
 * `marchPoint` is changed on the way, so the next step builds on this one.
 */
#include "Classes/battle/units/CBattleUnit.h"

#include "Classes/battle/deploy/Deployer.h"
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/common/drawing/Place.h"
#include "Classes/common/texts/GameNumbers.h"
#include "engine/base/Log.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>
#include <cmath>

namespace {

// Both percentages count from the base speed: 100 with 30 faster and 50 slower gives 80. The
// result never falls below 0.
float speedOf(const CBattleUnit& unit) {
    if (unit.conditions[ConditionType::Shackled] >= 1) return 0;
    float speed = unit.moveSpeed;
    int faster = unit.conditions[ConditionType::MoveSpeedUp], slower = unit.conditions[ConditionType::MoveSpeedDown];
    if (faster >= 1) speed += static_cast<float>(_section(whole(unit.moveSpeed), faster));
    if (slower >= 1) speed -= static_cast<float>(_section(whole(unit.moveSpeed), slower));
    return std::max(speed, 0.0f);
}

}  // namespace

bool CBattleUnit::hasReached(float x) const {
    return std::abs(position().x - x) < (kind == UnitKind::Hero ? 10 : 5);
}

void CBattleUnit::doMoveUnit(float seconds) {
    if (!alive || !isFighter()) return;
    if (hasReached(marchPoint.x)) {
        // A hero stops where he is, within 10 points; an army is set exactly on its goal.
        if (kind == UnitKind::Hero) return SetActions(ActionCode::Stand);
        setPosition(marchPoint.x, position().y);
        return SetActions(id == ArmyId::Knight ? ActionCode::Defend : ActionCode::Stand);
    }

    float maxStep = speedOf(*this) * seconds;
    Vec2 steer = doSeeking(maxStep);
    if (kind == UnitKind::Army) {
        steer += separate(maxStep);
        // Whoever is steered to a higher y also goes a full step sideways. With a step of 4, a y
        // of 3 makes (4, 3), cut below to (3.2, 2.4).
        if (steer.y > 0) steer.x = steer.x < 0 ? -maxStep : maxStep;
    }
    if (float length = steer.length(); length > maxStep) steer = steer * (maxStep / length);
    Vec2 next = position() + steer;

    bool goesRight = next.x <= marchPoint.x;
    setFlipX(goesRight);
    faceRight(skeleton, goesRight);
    // Enemies stop only a unit that walks forward. It may still change its y and so slip past.
    if (goesRight == (side == Side::Player) && isBlockedAt(next.x)) next.x = position().x;
    // The goal takes over the new y, or the next step would pull the unit back to its old lane.
    marchPoint.y = next.y = std::clamp<float>(next.y, Lane::lowest, Lane::highest);
    setPosition(keepOnField(next.x), next.y);

    if (side == Side::Enemy && scene->battleMode == BattleMode::DefenceStage && next.x <= 100) {
        logLine("tartet !!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!");
        scene->deployment->AddDefencePoint();
        alive = false;
        doDeadUnit();
    }
}

Vec2 CBattleUnit::doSeeking(float maxStep) const {
    Vec2 way = marchPoint - position();
    float distance = way.length();
    // The last step is just as long as the way left, so the unit doesn't overshoot.
    return distance > maxStep ? way * (maxStep / distance) : way;
}

/// Away from those on whose toes it stands.
Vec2 CBattleUnit::separate(float maxStep) {
    constexpr float elbowRoom = 10;
    const UnitList& units = scene->units;
    const Vec2 here = position();
    std::span<const UnitSpot> spots = units.spots();
    Vec2 push;
    separationCount_ = 0;
    for (const UnitSpot& spot : spots) {
        Vec2 away{here.x - spot.x, here.y - spot.y};
        float square = away.x * away.x + away.y * away.y;
        if (square >= elbowRoom * elbowRoom) continue;
        // A distance of 0 is the unit itself, or one on the very same spot, which gives no
        // direction.
        if (square == 0 || spot.kind == UnitKind::Hero || spot.kind == UnitKind::Block) continue;
        // Spots and units share their order, so the position in one is the index in the other.
        const CBattleUnit& other = *units[static_cast<int>(&spot - spots.data())];
        if (!other.alive || (other.action == ActionCode::Attack && other.id != id)) continue;
        // Neighbours at the same height are also moved apart in y: 4 beside gives 2 down.
        push += {away.x, away.y != 0 ? away.y : away.x * -0.5f};
        separationCount_ += side == Side::Player && away.x < 0;
    }
    return push.normalized() * maxStep;
}

bool CBattleUnit::isBlockedAt(float x) const {
    if (untargetable || behaviour == Behaviour::Walker) return false;
    float halfWidth = bodySize.width / 2;
    // Mostly nobody is that near, and their spots say so sooner than a search.
    bool isTouched = false;
    // The extra point allows for the truncation below: with a half width of 30, an enemy 30.9 away
    // may still count as 30.
    for (const UnitSpot& spot : scene->units.spots())
        isTouched |= int{std::abs(x - spot.x) <= halfWidth + 1} & int{spot.side != side};
    const CBattleUnit* near = isTouched ? FindNearUnit() : nullptr;
    if (!near || near->untargetable) return false;
    // Those who attack the player's defence run in at his gate.
    if (side == Side::Enemy && near->kind == UnitKind::Gate && scene->battleMode == BattleMode::DefenceStage)
        return false;
    return std::abs(x - std::trunc(near->position().x)) <= halfWidth;
}

/// Where there is no gate to stop it, an army that leaves the field comes in again at its own end.
float CBattleUnit::keepOnField(float x) {
    auto width = static_cast<float>(scene->mapWidth);
    BattleMode mode = scene->battleMode;
    bool isPlayers = side == Side::Player;
    if (isPlayers ? x > Field::margin : x < width - Field::margin) untargetable = false;

    if (!isStage(mode) && !isGuildBattle(mode))
        return isPlayers ? std::min(x, width - Field::gateFront) : std::max<float>(x, Field::gateFront);
    if (kind == UnitKind::Hero) return x;
    // On a field 2000 wide, a player's army at 1990 starts again at 0. Defence stages never bring
    // enemies round.
    if (isPlayers ? x < width - 10 : x >= 0 || mode == BattleMode::DefenceStage) return x;
    marchPoint.x = holdPoint.x;
    return isPlayers ? 0 : width;
}
