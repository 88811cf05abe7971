/*
 * Turns skills into timed records on the field and runs them frame by frame until they expire. The
 * AddFire overloads translate skill data into a CFireDat, place it and store it in fires_.
 * doFireCheck then ages the records and passes each to advance, which chooses the behaviour by
 * kind, or to end, which takes back what the fire gave. Opponents are hurt through checkDamageZone
 * or healAndHurt. A behaviour that has finished early sets duration to 0, and the next check ends
 * the fire, so nothing is erased while the list is being walked.
 */
#include "Classes/battle/skills/BattleFires.h"

#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/effects/FigureEffect.h"
#include "Classes/battle/effects/FireEffects.h"
#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/field/Placement.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>
#include <cmath>

// ---- Making them

namespace {

/// Of a skill without a duration.
constexpr float untilItEnds = 99;

// Callers pass a plain distance for either side; forwardOf gives it the sign.
void moveAhead(CFireDat& fire, int points) { fire.pos.x += static_cast<float>(points * forwardOf(fire.side)); }

// Range types not named here leave the fire where it is. Among the methods below, sweep alone
// reads dest, so the far edge matters just to fires that travel.
void aim(CFireDat& fire, SkillRange rangeType, int mapWidth) {
    if (rangeType == SkillRange::Screen) moveAhead(fire, Width);
    // The right edge of the map lies ahead of the player but behind the enemy, so the same goal
    // goes by a different range type for each side.
    if (rangeType == (fire.side == Side::Player ? SkillRange::AllAhead : SkillRange::AllBehind))
        fire.dest.x = static_cast<float>(mapWidth);
}

_WAR_UNIT_INFO helperCard(int armyId) {
    _WAR_UNIT_INFO card;
    card.armyId = armyId;
    card.level = 1;
    game().SetArmyBattleInfo(card);
    return card;
}

}  // namespace

// The shifts add up, first by range type and then by kind: a player's DistantZone of range 200 and
// type Ahead moves 100, then 200, and ends 300 in front of the given position. ownerIndex is kept
// so that checkDamageZone can credit the caster.
void BattleFires::AddFire(Side side, int ownerIndex, const CArmySkillData& skill, int64_t damage, Vec2 position) {
    CFireDat fire{.kind = skill.id,
                  .side = side,
                  .ownerIndex = ownerIndex,
                  .duration = skill.durationTime == 0 ? untilItEnds : skill.durationTime,
                  .interval = skill.desireTime,
                  .pos = position,
                  .range = skill.rangeValue,
                  .value = damage};
    aim(fire, skill.rangeType, scene->mapWidth);
    // A fire reaches its range to both sides of its centre. With range 200 the centre moves 100,
    // so the zone covers from 100 behind the given position to 300 ahead of it.
    if (skill.rangeType == SkillRange::Ahead) moveAhead(fire, fire.range / 2);
    if (skill.rangeType == SkillRange::Around) moveAhead(fire, 300);

    if (fire.kind == FireKind::DistantZone || fire.kind == FireKind::AdvancingZone) moveAhead(fire, fire.range);
    // Measured from the shifted position, so this has to follow the line above. At 100 points a
    // tick the zone strikes at 0, 100, 200 and 300, then reaches 400 and is over, unless its
    // duration runs out first.
    if (fire.kind == FireKind::AdvancingZone) fire.dest.x = fire.pos.x + static_cast<float>(400 * forwardOf(side));
    // Travels left whichever side cast it; neither this goal nor its step of -150 asks forwardOf.
    // The 600 points take four ticks.
    if (fire.kind == FireKind::LeftwardZone) {
        fire.pos.x -= static_cast<float>(fire.range / 2);
        fire.dest.x = fire.pos.x - 600;
    }
    add(fire);
}

// ownerIndex stays noDeckIndex here. value starts as the computed damage and value2 as the skill's
// own number, because some auras need both.
void BattleFires::AddFire(Side side, const CSkillDat& skill, int64_t damage, Vec2 position) {
    CFireDat fire{.kind = skill.id,
                  .side = side,
                  .duration = skill.durationTime,
                  .interval = skill.desireTime,
                  .pos = position,
                  .range = skill.rangeValue,
                  .value = damage,
                  .value2 = skill.value};
    // A skill with a duration stays at the given position; one without is aimed by its range type
    // and gets the long default life.
    if (fire.duration == 0) {
        aim(fire, skill.rangeType, scene->mapWidth);
        fire.duration = untilItEnds;
    }
    switch (skill.id) {
        case FireKind::HeroDouble:
            // Makes a unit and no fire, hence the return before add. The damage is passed on as a
            // percentage of the hero's own values.
            return addHeroDouble(side, fire.range, damage);
        case FireKind::Tornado:
            drawTornado(scene->fieldNode(), fire);
            break;
        case FireKind::HeroAuraSkill:
            // advance and end know the aura by this kind; under the skill's id it would just age
            // and give nothing.
            fire.kind = FireKind::HeroAura;
            fire.range /= 2;
            // end sets the variant back to Plain if the hero is still alive by then.
            if (CBattleUnit* hero = scene->heroOf(side)) hero->variant = AnimationVariant::HeroAura;
            break;
        case FireKind::TrapSkill:
            fire.kind = FireKind::Trap;
            fire.range /= 2;
            // Kept so that lurk can hand the snare on when it springs, or end can remove it if
            // nobody stepped in.
            fire.attachedNode = drawSnare(scene->fieldNode(), fire);
            break;
        case FireKind::HealAura:
            drawHealAura(scene->fieldNode(), fire);
            break;
        // Keeps both numbers: inspire gives value2, while checkDamageZone deals value.
        case FireKind::BuffAura:
            break;
        default:
            // Other kinds drop the computed damage for the skill's own number. For a HalvingAura
            // that is the percentage which protect writes into halvingPercent.
            fire.value = skill.value;
    }
    add(fire);
}

// x loses its fraction before the distance is added: from 512.6 a player's wave aims at 1212. The
// range given here is replaced at the first advance, which derives it from the frame time.
void BattleFires::addStraightWave(Side side, int64_t damage, Vec2 position) {
    add({.kind = FireKind::StraightWave,
         .side = side,
         .duration = 3,
         .pos = position,
         .dest = {std::trunc(position.x) + static_cast<float>(700 * forwardOf(side)), position.y},
         .range = 250,
         .value = damage});
}

void BattleFires::addHeroDouble(Side side, int distance, int64_t percent) {
    const CBattleUnit* hero = scene->heroOf(side);
    if (!hero) return;
    constexpr float beforeTheGate = Field::gateFront;
    auto width = static_cast<float>(scene->mapWidth);
    float margin = scene->battleMode == BattleMode::Player ? beforeTheGate : 0;
    // The lower bound is applied last, so on a map narrower than two margins the place is the
    // margin itself; std::clamp would be undefined with its bounds crossed.
    Vec2 place{std::max(margin, std::min(hero->position().x + static_cast<float>(distance), width - margin)),
               std::clamp<float>(hero->position().y, Lane::lowest, Lane::highest)};
    Vec2 goal{side == Side::Player ? width + beforeTheGate : beforeTheGate, Lane::middle};
    CBattleUnit* twin =
        scene->placement->addArmy(helperCard(ArmyId::HeroDouble), side, noDeckIndex, {place, goal, ActionCode::Stand});

    // The unit was made from a level 1 card, so its values are replaced after addArmy. hp and
    // maxHp get the same share, which lets the double start at full health whatever the hero has
    // left.
    int share = saturated(percent);
    twin->armyClass = SoldierClass::HeroDouble;
    twin->hp = twin->maxHp = _sectioni64(hero->maxHp, share);
    twin->attack = _sectioni64(hero->attack, share);
    twin->defence = _section(hero->defence, share);
    setHeroSkin(twin->skeleton, hero->level);
}

// Enemies, whichever side the fire belongs to. They stand 120 apart: for x = 1000 at 1050, 930 and
// 810, and all head for a point beyond the left edge.
void BattleFires::addBombers(float x) {
    constexpr float lane = Lane::lowest + 1;
    _WAR_UNIT_INFO card = helperCard(ArmyId::Bomber);
    for (float offset : {50.0f, -70.0f, -190.0f})
        scene->placement->addArmy(card, Side::Enemy, noDeckIndex, {{x + offset, lane}, {-Field::margin, lane}});
}

// ---- Their lives

namespace {

/// What a totem gives.
constexpr ConditionType inspiration[] = {ConditionType::AttackUp, ConditionType::AttackSpeedUp};

void takeInspiration(CBattleUnit& unit) {
    for (ConditionType type : inspiration) unit.conditions.remove(type);
}

/// Those that stay where they are and hurt at every tick.
constexpr int standingZones[] = {FireKind::Tornado, 13, 24, FireKind::DistantZone, 40, 46, FireKind::AimedZone};

}  // namespace

// Ended fires are marked in the loop and erased after it. For the same reason nothing called from
// the loop may add to fires_: a growing vector can move its elements and leave the references here
// dangling.
void BattleFires::doFireCheck() {
    for (CFireDat& fire : fires_) {
        fire.elapsed += scene->frameStep;
        fire.elapsed > fire.duration ? end(fire) : advance(fire);
    }
    std::erase_if(fires_, [](const CFireDat& fire) { return fire.ended; });
}

// Each fire goes through end before the list is emptied; otherwise halved damage, inspiration, the
// hero's look and unsprung snares would outlast the sector.
void BattleFires::clear() {
    for (CFireDat& fire : fires_) end(fire);
    fires_.clear();
}

void BattleFires::advance(CFireDat& fire) {
    switch (fire.kind) {
        case FireKind::HalvingAura:
            return protect(fire);
        case FireKind::BuffAura:
            // The gift is renewed in every frame, the damage comes at ticks.
            inspire(fire);
            if (ticks(fire)) checkDamageZone(fire);
            return;
        case FireKind::HealAura:
        case FireKind::HeroAura:
            return healAndHurt(fire);
        case FireKind::AdvancingZone:
            if (ticks(fire)) sweep(fire, 100 * forwardOf(fire.side));
            return;
        case FireKind::LeftwardZone:
            if (ticks(fire)) sweep(fire, -150);
            return;
        case FireKind::StraightWave:
            // Range and step both follow the frame time, so the strikes of successive frames
            // overlap and nobody is skipped. With frames of 0.02 s both are about 200, and the
            // wave covers its 700 points in four frames.
            fire.range = whole(scene->frameStep * 10000);
            return sweep(fire, fire.range * forwardOf(fire.side));
        case FireKind::Reinforcements:
            // Makes it act once. The bombers come after the damage, when the walk over the units
            // is finished.
            fire.duration = 0;
            checkDamageZone(fire);
            return addBombers(fire.pos.x);
        case FireKind::Trap:
            return lurk(fire);
        case FireKind::ArrowRain:
            return rain(fire);
        default:
            // The list is asked before ticks, so the timer of a kind that does nothing stays
            // untouched.
            if (std::ranges::count(standingZones, fire.kind) > 0 && ticks(fire)) checkDamageZone(fire);
    }
}

void BattleFires::end(CFireDat& fire) {
    fire.ended = true;
    // Empty once lurk has sprung the snare, which then belongs to springSnare's animation.
    if (fire.kind == FireKind::Trap && fire.attachedNode) fire.attachedNode->removeFromParent();
    if (CBattleUnit* hero = scene->heroOf(fire.side); fire.kind == FireKind::HeroAura && hero && hero->alive) {
        hero->variant = AnimationVariant::Plain;
        hero->skeleton->removeChildByTag(EffectTag::AddOn);
    }
    // Takes back from the whole side, in range or not. Where another aura of the same kind still
    // lasts, it gives again the next time it is advanced.
    for (CBattleUnit* unit : scene->units) {
        if (unit->side != fire.side) continue;
        if (fire.kind == FireKind::HalvingAura) unit->halvesDamage = false;
        if (fire.kind == FireKind::BuffAura) takeInspiration(*unit);
    }
}

// Moves the timer, so a fire may ask at most once per frame. The first tick comes after a full
// interval, and an interval of 0 ticks in every frame. What exceeds the interval is dropped: with
// 0.5 s and frames of 0.2 s it ticks every 0.6 s.
bool BattleFires::ticks(CFireDat& fire) const {
    fire.tickTimer += scene->frameStep;
    if (fire.tickTimer < fire.interval) return false;
    fire.tickTimer = 0;
    return true;
}

// ---- Auras

namespace {

// The comparison is strict: a unit exactly at the reach is outside, and a reach of 0 holds nobody,
// not even at the centre.
bool isWithin(const CBattleUnit& unit, const CFireDat& fire, int reach) {
    return std::abs(unit.position().x - fire.pos.x) < static_cast<float>(reach);
}

bool isTouched(const CBattleUnit& unit, const CFireDat& fire, int reach) {
    return isWithin(unit, fire, reach) && unit.alive && !unit.godTime;
}

}  // namespace

// If the hero is dead or missing, the position stays the last one known and the aura remains there
// until it ends.
void BattleFires::followHero(CFireDat& fire) {
    if (const CBattleUnit* hero = scene->heroOf(fire.side); hero && hero->alive) fire.pos = hero->position();
    // The hero may draw his aura after he has made its fire.
    if (!fire.attachedNode)
        fire.attachedNode = scene->fieldNode()->child<Skeleton>(EffectTag::ofSide(EffectTag::HeroAura, fire.side));
    if (fire.attachedNode) fire.attachedNode->setPosition(fire.pos);
}

// The flag is written anew for the whole side in every frame, so a unit that walks out loses the
// protection at once.
void BattleFires::protect(CFireDat& fire) {
    followHero(fire);
    for (CBattleUnit* unit : scene->units) {
        if (unit->side != fire.side) continue;
        unit->halvesDamage = isWithin(*unit, fire, fire.range);
        if (unit->halvesDamage) unit->halvingPercent = static_cast<int>(fire.value);
    }
}

// Takes the gift from all living units of the side before giving it to those in range, so a
// renewed condition does not meet last frame's.
void BattleFires::inspire(const CFireDat& fire) {
    for (CBattleUnit* unit : scene->units) {
        if (unit->side != fire.side || !unit->alive) continue;
        unit->halvesDamage = false;
        takeInspiration(*unit);
        if (!isWithin(*unit, fire, fire.range)) continue;
        for (ConditionType type : inspiration)
            unit->conditions.add({.type = type, .remaining = 1, .value = static_cast<float>(fire.value2)});
    }
}

// Moves with the hero in every frame but acts at ticks. Opponents are hurt even without a hero;
// healing needs one, since its amount comes from his values. Unlike checkDamageZone, this credits
// no statistics.
void BattleFires::healAndHurt(CFireDat& fire) {
    followHero(fire);
    if (!ticks(fire)) return;
    const CBattleUnit* hero = scene->heroOf(fire.side);
    for (CBattleUnit* unit : scene->units) {
        if (!isTouched(*unit, fire, fire.range)) continue;
        if (unit->side != fire.side)
            unit->AddFireDamage(fire.value, fire.kind);
        else if (hero)
            unit->doActionHpUp(fire.kind == FireKind::HealAura ? _sectioni64(hero->attack, fire.value2)
                                                               : hero->GetDamagePoint(30));
    }
}

// ---- Zones that hurt

void BattleFires::sweep(CFireDat& fire, int step) {
    // Strikes before it steps, so the starting spot is hit too. The sign of the step tells from
    // which side dest is approached.
    checkDamageZone(fire);
    fire.pos.x += static_cast<float>(step);
    if (step > 0 ? fire.pos.x >= fire.dest.x : fire.pos.x <= fire.dest.x) fire.duration = 0;
}

// An opponent within 100 sets it off, but the blow then reaches all opponents within the fire's
// own range.
void BattleFires::lurk(CFireDat& fire) {
    if (fire.duration <= 1 || !checkFireZone(fire, 100)) return;
    checkDamageZone(fire);
    fire.duration = 0;
    // The exchange empties the field, or end would remove the node in the next frame while the
    // snare is still springing.
    springSnare(std::exchange(fire.attachedNode, nullptr));
}

void BattleFires::rain(CFireDat& fire) {
    constexpr float flight = 0.8f;
    constexpr int arrowsPerFrame = 5;
    // Arrows start one flight ahead of the damage and stop one flight before the end. With a delay
    // of 1 and a duration of 5 they fall from 0.2 to 4.2 s, and damage can begin after 1 s.
    if (fire.elapsed > fire.delay - flight && fire.elapsed < fire.duration - flight)
        for (int i = 0; i < arrowsPerFrame; ++i) drawFallingArrow(scene->fieldNode(), fire);
    if (fire.elapsed <= fire.delay) return;
    if (!std::exchange(fire.effectPlayed, true)) game().PlayEffect(BattleSound::ArrowRainLands);
    // Not asked during the delay, so the first tick comes one interval after it.
    if (ticks(fire)) checkDamageZone(fire);
}

bool BattleFires::checkFireZone(const CFireDat& fire, int reach) const {
    return std::ranges::any_of(scene->units, [&](const CBattleUnit* unit) {
        return unit->side != fire.side && isTouched(*unit, fire, reach);
    });
}

namespace {

// A running skill is not cut short, and the raid boss is not moved. A frozen skeleton is released
// before the knock back begins.
void throwBack(CBattleUnit& unit) {
    if (!unit.isFighter() || unit.action == ActionCode::Skill || unit.id == ArmyId::RaidBoss) return;
    unit.skeleton->setFrozen(false);
    unit.actionTimer = 1;
    unit.SetKnockBack(300, 350);
}

void catchInTrap(CBattleUnit& unit) {
    // Shared by the condition and its mark, so that the shackle is shown for as long as it holds.
    constexpr float seconds = 3;
    unit.conditions.add({.type = ConditionType::MoveSpeedDown, .remaining = seconds, .value = 100});
    drawMark(unit, "WarObject5007_noscreen", "shackle", 35, seconds);
    game().PlayEffect(BattleSound::Shackle);
}

}  // namespace

// stats may be null; the damage is then dealt but counted for nobody. What is counted is the
// amount that AddFireDamage returns, not the fire's value.
void BattleFires::checkDamageZone(const CFireDat& fire) {
    _META_INFO* stats = scene->statsOf(fire.side, fire.ownerIndex);
    bool hit = false;
    for (CBattleUnit* unit : scene->units) {
        if (unit->side == fire.side || !isTouched(*unit, fire, fire.range)) continue;
        hit = true;
        int64_t damage = unit->AddFireDamage(fire.value, fire.kind);
        if (stats) stats->dealtDamage += damage;
        if (fire.kind == FireKind::Reinforcements) throwBack(*unit);
        if (fire.kind == FireKind::Trap) catchInTrap(*unit);
    }
    // hit is gathered over all units so that one strike shakes the map once, however many it
    // reaches, and not at all when it reaches none.
    if (!hit || fire.kind == FireKind::Reinforcements) return;
    shakeMap(*scene, fire.kind == FireKind::Tornado ? Quake{10, 10, 0.3f}
                     : fire.kind == FireKind::Trap  ? Quake{10, 2, 0.1f}
                                                    : Quake{5, 5, 0.1f});
}
