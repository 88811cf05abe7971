/*
 * Finds whom a unit strikes, heals, rushes at or walks towards, and starts the matching action.
 * The searches that may attack store their choice in target and answer whether the unit is
 * occupied: true covers waiting for the next blow as well as striking. Most searches for enemies
 * run through forEnemiesAhead, which sifts the scene's compact spots before touching the units;
 * the gate is left out there and comes in through gateWithin as a last choice. FindNearUnit,
 * FindRangeType and FindUnitType look around without changing the unit.
 */
#include "Classes/battle/units/CBattleUnit.h"

#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/HeroStyles.h"
#include "Classes/common/drawing/Place.h"
#include "engine/base/Random.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>
#include <cmath>

namespace {

/// No figure's picture reaches further beyond its body than this.
constexpr float overhang = 400;

// Any also takes units marked untargetable. Dead ones are left out either way.
enum class Pick { Any, Targetable };

/// The living enemies, but for the gate, whose body begins within `reach` ahead of a point, each with the distance
/// to its middle. Most are passed over by their spots alone.
template <class Visit>
void forEnemiesAhead(const CBattleUnit& unit, float fromX, float reach, Pick pick, Visit visit) {
    const UnitList& units = unit.scene->units;
    const Side side = unit.side;
    const auto forward = static_cast<float>(forwardOf(side));
    std::span<const UnitSpot> spots = units.spots();
    for (const UnitSpot& spot : spots) {
        // Positive means ahead for either side: a player's unit at 500 and an enemy at 620 each
        // see the other at 120.
        float distance = (spot.x - fromX) * forward;
        // One branch for all three, which is nearly always taken.
        if (int{distance < 0} | int{distance > reach + spot.halfWidth} | int{spot.side == side}) continue;
        // A spot's index is also its unit's index. The two lists must stay in step, so a visitor
        // must not add or remove units.
        CBattleUnit& other = *units[static_cast<int>(&spot - spots.data())];
        if (spot.kind == UnitKind::Gate || !other.alive || (pick == Pick::Targetable && other.untargetable)) continue;
        visit(other, distance);
    }
}

/// Of those that are offered; the first of equals.
struct Nearest {
    CBattleUnit* unit = nullptr;
    float distance = 0;

    void operator()(CBattleUnit& other, float otherDistance) {
        // The test for null lets the first one in; otherwise the initial distance of 0 would beat
        // everybody.
        if (!unit || otherDistance < distance) *this = {&other, otherDistance};
    }
};

CBattleUnit* nearestAhead(const CBattleUnit& unit, float fromX, float reach) {
    Nearest nearest;
    // The visitor is taken by value. Without std::ref a copy would be filled, and this one would
    // stay empty.
    forEnemiesAhead(unit, fromX, reach, Pick::Targetable, std::ref(nearest));
    return nearest.unit;
}

template <class Suits>
CBattleUnit* randomAhead(const CBattleUnit& unit, float reach, Suits suits) {
    // Shared by all calls with the same type of suits, so suits must not start such a search
    // itself.
    static std::vector<CBattleUnit*> candidates;  // keeps its room
    candidates.clear();
    forEnemiesAhead(unit, unit.position().x, reach, Pick::Targetable, [&](CBattleUnit& other, float) {
        if (suits(other)) candidates.push_back(&other);
    });
    return candidates.empty() ? nullptr : Random::pick(candidates);
}

bool anybody(const CBattleUnit&) { return true; }

float halfPicture(const CBattleUnit& unit) { return unit.skeleton ? unit.skeleton->boundingBox().width / 2 : 0; }

/// The enemy's gate, for whoever has come near enough to that end of the field.
CBattleUnit* gateWithin(const CBattleUnit& unit, float x, Pick pick) {
    // A gate that is missing or dead gives null. The point x is tested against the end of the
    // field, not against the gate's own position.
    CBattleUnit* gate = unit.scene->gateOf(otherSide(unit.side));
    if (!gate || !gate->alive || (pick == Pick::Targetable && gate->untargetable)) return nullptr;
    return unit.scene->isNearEnemyEnd(unit.side, x) ? gate : nullptr;
}

/// Measured to the edges of the enemies' pictures; else the gate.
CBattleUnit* nearestPicture(const CBattleUnit& unit, float reach, Pick pick,
                            bool (*suits)(const CBattleUnit&) = anybody) {
    Nearest nearest;
    // The first sieve measures bodies, so it is widened by the overhang. With reach 100, an enemy
    // 300 away with a body 100 wide would fail it, yet a picture 440 wide leaves a gap of 80 and
    // qualifies.
    forEnemiesAhead(unit, unit.position().x, reach + overhang, pick, [&](CBattleUnit& other, float distance) {
        if (!suits(other)) return;
        if (float gap = distance - halfPicture(other); gap <= reach) nearest(other, gap);
    });
    return nearest.unit ? nearest.unit : gateWithin(unit, unit.position().x, pick);
}

int heroStepAgainst(const CBattleUnit& hero, const CBattleUnit& target) {
    float targetX = target.position().x;
    // A gate is measured from a point moved towards the field by the margin.
    if (target.kind == UnitKind::Gate) targetX += static_cast<float>(Field::margin * forwardOf(target.side));
    bool nearRound = std::abs(targetX - hero.position().x) < 200;
    // Two heroes don't go by distance alone: 3 follows its secondAction, and 8 with an enchanted
    // weapon doesn't count as near.
    if (hero.id == 3) nearRound = hero.secondAction;
    if (hero.id == 8 && hero.conditions[ConditionType::EnchantedWeapon] >= 1) nearRound = false;
    return styleOfHero(hero.id).stepIn(nearRound, hero.attackStep);
}

}  // namespace

// ---- Searches that may start an attack

/// Those who can't get past their friends reach over them.
float CBattleUnit::crowdReach() const { return separationCount_ >= 2 ? 25 * static_cast<float>(separationCount_) : 0; }

bool CBattleUnit::FindAttack() {
    if (untargetable) return false;
    // Answers true without choosing a target: a shackled unit that isn't melee stays occupied but
    // doesn't strike.
    if (shackled && armyType != ArmyType::Melee) return true;
    if (!isReadyToStrike()) {
        SetActions(ActionCode::Stand);
        return true;
    }
    CBattleUnit* found = chooseTarget();
    target = found;
    if (!found) return false;
    // Counts repeats: 0 for the first blow at a target, 1 for the second in a row, and 0 again
    // after a change.
    sameTargetCount_ = found == lastTarget_ ? sameTargetCount_ + 1 : 0;
    lastTarget_ = found;

    if (kind == UnitKind::Hero) {
        attackStep = heroStepAgainst(*this, *found);
    } else {
        // Left from the last blow, these would otherwise pass into this one when no skill is
        // rolled.
        chosenSkill = nullptr;
        chainedSkillSlot_ = 0;
        triggeredSkills.clear();
        // A roll that answers true has settled what the unit does, so the plain attack is skipped.
        // Units that are neither elite nor noble roll nothing.
        if (armyClass == SoldierClass::Elite ? rollEliteSkills() : isNoble() && rollNobleSkills()) return true;
    }
    SetActions(ActionCode::Attack);
    return true;
}

CBattleUnit* CBattleUnit::chooseTarget() const {
    float x = position().x;
    float reach = bodySize.width / 2 + attackRange + crowdReach();
    // Long reach takes the nearest, short reach anyone. A body 80 wide with range 150 reaches 190
    // and picks at random; held up by two friends it gets 50 more, reaches 240 and picks the
    // nearest.
    if (CBattleUnit* found = reach > 200 ? nearestAhead(*this, x, reach) : randomAhead(*this, reach, anybody))
        return found;
    if (scene->battleMode == BattleMode::DefenceStage) return nullptr;

    // At the enemy's end it can go no further: it strikes whoever is left there, and then the gate.
    bool isMelee = kind == UnitKind::Army && armyType == ArmyType::Melee;
    // A melee unit must itself have come to the enemy's end; for others it is enough that their
    // reach gets there.
    float strikesAt = x + (isMelee ? 0 : std::trunc(reach)) * static_cast<float>(forwardOf(side));
    if (!scene->isNearEnemyEnd(side, strikesAt)) return nullptr;
    auto width = static_cast<float>(scene->mapWidth);
    // Reach no longer matters here: anyone ahead who stands between the margins will do.
    CBattleUnit* found = randomAhead(*this, width, [=](const CBattleUnit& other) {
        return other.position().x > Field::margin && other.position().x < width - Field::margin;
    });
    return found ? found : gateWithin(*this, strikesAt, Pick::Targetable);
}

bool CBattleUnit::FindHealUnit() {
    if (!isReadyToStrike()) {
        SetActions(ActionCode::Stand);
        return true;
    }
    const auto forward = static_cast<float>(forwardOf(side));
    int reach = whole(attackRange * 2 + bodySize.width / 2) + whole(crowdReach());
    // Starts below zero so that an ally at distance 0 can still be taken.
    int farthest = -1, beyondRange = 0;
    CBattleUnit* patient = nullptr;
    const UnitList& units = scene->units;
    for (int i = 0; i < units.size(); ++i) {
        const UnitSpot& spot = units.spots()[i];
        float ahead = (spot.x - position().x) * forward;
        if (ahead < 0 || spot.side != side || spot.kind == UnitKind::Block) continue;
        CBattleUnit* ally = units[i];
        if (ally == this || !ally->alive || ally->untargetable || ally->behaviour == Behaviour::Healer) continue;
        int distance = whole(std::abs(ahead - spot.halfWidth));
        // Taken before hit points are looked at, so healthy allies count as well: the healer keeps
        // up with the farthest ally ahead.
        beyondRange = std::max(beyondRange, whole(static_cast<float>(distance) - attackRange));
        if (distance <= farthest || distance > reach || ally->hp >= ally->maxHp) continue;
        farthest = distance;
        if (static_cast<float>(distance) <= attackRange) patient = ally;
    }
    if (!patient) {
        // With range 200 and the farthest ally 500 ahead, it marches 300 on. If nobody is beyond
        // its range, it marches to where it already stands.
        if (!untargetable) marchPoint.x = position().x + static_cast<float>(beyondRange) * forward;
        return false;
    }
    target = patient;
    for (const SkillSlot& skill : skills) choose(skill);
    SetActions(ActionCode::Attack);
    return true;
}

bool CBattleUnit::FindRushAttack() {
    if (untargetable) return false;
    // Soldiers are passed over, which leaves heroes, blocks and, failing those, the gate.
    target = nearestPicture(*this, bodySize.width / 2 + attackRange + crowdReach(), Pick::Targetable,
                            [](const CBattleUnit& other) { return other.kind != UnitKind::Army; });
    // With a target but the interval not yet over, it answers true and waits without starting an
    // action.
    if (!target || attackTimer <= attackInterval) return target != nullptr;
    for (const SkillSlot& skill : skills) choose(skill);
    SetActions(ActionCode::Attack);
    return true;
}

bool CBattleUnit::FindSiegeAttack() {
    if (untargetable) return false;
    // It can't hit what stands in the nearer half of its range.
    float aimX = position().x + attackRange / 2 * static_cast<float>(forwardOf(side));
    // A player's unit at 1000 with range 600 aims from 1300 and reaches to 1600.
    CBattleUnit* found = nearestAhead(*this, aimX, attackRange / 2);
    target = found ? found : gateWithin(*this, aimX, Pick::Targetable);
    if (!target || attackTimer <= attackInterval) return target != nullptr;
    // The place is noted now, so the shot has an aim even if the target moves on.
    siegeAim = target->position();
    SetActions(ActionCode::Attack);
    return true;
}

bool CBattleUnit::FindWallAttack() {
    if (untargetable) return false;
    // Covers the nearer half of the range, the part that FindSiegeAttack leaves out.
    CBattleUnit* found = nearestAhead(*this, position().x, attackRange / 2);
    if (!found) return false;
    target = found;
    if (attackTimer <= attackInterval) return true;
    // Fires without changing the action, so the timer is reset right here.
    attackTimer = 0;
    siegeAim = found->position();
    AddFire();
    return true;
}

// ---- Looking around

CBattleUnit* CBattleUnit::FindNearUnit(int sight) const {
    // A sight below 1 stands for the attack range. Half of the unit's own picture is added, so the
    // gap runs from edge to edge.
    float reach = (sight >= 1 ? static_cast<float>(sight) : attackRange) + halfPicture(*this) + crowdReach();
    return nearestPicture(*this, reach, Pick::Any);
}

bool CBattleUnit::FindMove(int sight) {
    target = nearestPicture(*this, static_cast<float>(sight) + crowdReach(), Pick::Targetable);
    if (target) SetActions(ActionCode::WalkToTarget);
    return target != nullptr;
}

/// Its neighbours leave their posts with it.
void CBattleUnit::FindAroundMoveUnit() {
    // A strip MidX / 2 wide with the unit in its middle, so the unit itself is sent off along with
    // the others.
    Rect around{position().x - MidX / 4, 0, MidX / 2, Height};
    for (CBattleUnit* other : scene->units)
        if (other->alive && other->side == side && around.contains(other->position())) other->marchPoint.x = -50;
}

Rect CBattleUnit::FindRangeType(SkillRange type, int rangeWidth, int sight) const {
    auto strip = [](float from, float width) { return Rect{from, 0, width, Height}; };
    auto field = static_cast<float>(scene->mapWidth), span = static_cast<float>(rangeWidth);
    // Halved as a whole number: a width of 75 starts 37 before the middle and still spans 75.
    auto halfSpan = static_cast<float>(rangeWidth / 2);
    float x = position().x;
    bool isPlayers = side == Side::Player;
    switch (type) {
        case SkillRange::AllAhead:
        case SkillRange::AllBehind:
            // One comparison serves four cases: ahead for the player and behind for the enemy run
            // to the right of x, the other two from 0 up to x.
            return isPlayers == (type == SkillRange::AllAhead) ? strip(x, field) : strip(0, x);
        case SkillRange::Screen:
            // The field node is shifted as the view scrolls, so the size of its offset is the left
            // edge of what is on screen.
            return strip(std::abs(scene->fieldNode()->position().x), Width);
        case SkillRange::Ahead:
            return strip(isPlayers ? x : x - span, span);
        case SkillRange::Around:
        case SkillRange::AroundSelf:
            return strip(x - halfSpan, span);
        case SkillRange::AroundTarget: {
            const CBattleUnit* middle = target ? target.get() : FindNearUnit(sight);
            // With neither a target nor anyone near, the rectangle is empty and holds nobody.
            return middle ? strip(middle->position().x - halfSpan, span) : Rect{};
        }
        default:
            // Depends on the order of the enumerators: those after AroundSelf give nothing, the
            // remaining ones the whole field. Moving an enumerator changes its range.
            return type > SkillRange::AroundSelf ? Rect{} : strip(0, field);
    }
}

std::vector<CBattleUnit*> CBattleUnit::FindUnitType(SkillTarget type) {
    using enum SkillTarget;
    using Suits = bool (*)(const CBattleUnit&);
    // Each row serves two target types with one test, once for the unit's own side and once for
    // the other. The elite row takes every class ranked above Common, so it too relies on
    // enumerator order.
    static constexpr struct {
        SkillTarget own, other;
        Suits suits;
    } groups[] = {
        {OwnHeroes, OtherHeroes, [](const CBattleUnit& unit) { return unit.kind == UnitKind::Hero; }},
        {OwnArmies, OtherArmies, [](const CBattleUnit& unit) { return unit.kind == UnitKind::Army; }},
        {OwnCommon, OtherCommon, [](const CBattleUnit& unit) { return unit.armyClass == SoldierClass::Common; }},
        {OwnElite, OtherElite, [](const CBattleUnit& unit) { return unit.armyClass > SoldierClass::Common; }},
        {OwnSide, OtherSide, anybody},
        {OwnSideButGates, OtherSideButGates, [](const CBattleUnit& unit) { return unit.kind != UnitKind::Gate; }},
    };

    std::vector<CBattleUnit*> found;
    if ((type == Self || type == SelfAndTarget) && alive) found.push_back(this);
    // A unit that targets itself is already in the list and must not be entered twice.
    if (type == SelfAndTarget && target && target->alive && target != this) found.push_back(target);
    for (const auto& group : groups) {
        if (type != group.own && type != group.other) continue;
        Side wanted = type == group.own ? side : otherSide(side);
        // The whole list is the upper limit, so the vector doesn't have to grow while it is
        // filled.
        found.reserve(scene->units.size());
        for (CBattleUnit* unit : scene->units)
            if (unit->side == wanted && unit->alive && group.suits(*unit)) found.push_back(unit);
    }
    return found;
}
