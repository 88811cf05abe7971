/*
 * Performs the skills of army units: what is drawn and heard, and when the blows fall. doActArmySK
 * finds a row of casts by unit id and slot and plays it from that data, while doActSpecialArmySK
 * calls a function from specialAttacks for units whose skill is a changed attack. Both interrupt
 * the current action before setting the new one. The blows themselves come from
 * collision_army_skills or AddFire, which are called by timers, by animation events or at once.
 */
#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/effects/FigureEffect.h"
#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/skills/Casting.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>
#include <optional>

namespace {

/// In place of the blow that the event would land.
void onEveryEvent(CBattleUnit& unit, std::function<void(CBattleUnit&)> step) {
    // The listener outlives this call, so it owns its step; the unit is held by reference and must
    // still exist whenever an event fires.
    unit.skeleton->setEventListener({&unit, [&unit, step = std::move(step)] { step(unit); }});
}

// ---- Nobles and bosses

constexpr int anySlot = 0;
constexpr int impactSound = BattleSound::SkillImpact;

/// How a skill is staged. Times are seconds from its start.
struct Cast {
    enum class Look {
        Layers,       // those of the noble
        FirstLayers,  // and the first skill's animation, whatever the slot
        SlotFigure,   // its second layer alone
        Figures,
    };

    int armyId;
    // A row with anySlot fits every slot, so it must stand below the rows of its army that name
    // one. Army 508 in slot 1 gets the row that hits at 1.5 s, in slot 2 the next, which hits at
    // 0.5 s.
    int slot = anySlot;
    std::vector<int> sounds{};
    // One blow for each time: army 504 strikes five times in slot 2, from 0.5 to 1.8 s.
    std::vector<float> hits{};  // none: one with every event of the animation
    Look look = Look::Layers;
    // Where a row has hit times, its quakes are all handed over once at the start, independent of
    // the blows.
    std::vector<Quake> quakes{};  // with every hit where those follow the events
    // Sound first, then its time: {204, 0.7f} plays sound 204 after 0.7 s.
    std::vector<std::pair<int, float>> laterSounds{};
    // Drawn whatever the look is; the look Figures means that nothing else is.
    std::vector<FigureEffect> figures{};
    std::optional<CCondition> onCaster{};
    // Given when the skill starts, not when it hits, and just to a target present then. The 3.5 s
    // of army 1513 have 0.3 s left when its blow falls at 3.2 s.
    std::optional<CCondition> onTarget{};
};

using enum Cast::Look;
// clang-format off
/// The first row that fits holds.
const Cast casts[] = {
    {501, anySlot, {}, {1.1f}, FirstLayers, {{10, 10, 0.5f, 0.8f}}, {{impactSound, 0.8f}}},
    {502, anySlot, {202}, {0.7f}},
    {503, anySlot, {}, {0.7f}, Layers, {{10, 10, 0.5f, 0.7f}}, {{204, 0.7f}, {impactSound, 0.7f}}},
    {504, 1, {206}, {1}, SlotFigure},
    {504, 2, {206}, {0.5f, 0.7f, 1, 1.4f, 1.8f}, SlotFigure},
    {505, 1, {208, 209}, {1.2f, 2.1f}, SlotFigure},
    {505, 2, {209}, {1.2f}, SlotFigure},
    {506, 1, {210}, {0.3f}, Layers, {{10, 10, 0.3f, 1}}},
    {506, 2, {211}, {0.1f}, Layers, {{10, 10, 0.5f, 0.3f}}},
    {507, 1, {}, {1.5f}, Layers, {{10, 10, 0.5f, 0.7f}}, {{212, 1.5f}}},
    {507, 2, {213}, {1.4f}, Layers, {{10, 10, 1, 0.7f}}},
    {508, 1, {214}, {1.5f}},
    {508, anySlot, {215}, {0.5f}},
    {509, 1, {216}, {2}},
    {509, anySlot, {217}, {0.5f}},
    {510, 1, {218}, {0.7f}, Layers, {{10, 10, 0.5f, 0.7f}}},
    {510, anySlot, {218}, {0.7f}},
    {511, 1, {220}, {1.5f}},
    {511, anySlot, {220}, {1.1f}},
    {512, 1, {222}, {1}},
    {512, anySlot, {222}, {1.2f}},
    {601, anySlot, {}, {}, FirstLayers, {{10, 10, 0.1f}}},
    {602, anySlot, {}, {1.1f}, FirstLayers, {{10, 10, 0.5f, 0.8f}}, {{impactSound, 0.8f}}},
    {603, anySlot, {}, {}, FirstLayers},
    {1501, anySlot, {202}, {1}, Figures, {{10, 10, 0.3f, 1}}},
    {1502, anySlot, {202}, {0.6f}, Figures, {{10, 10, 0.3f, 0.6f}}, {}, {{"wolf2_explosion", "effect"}}},
    {1503, anySlot, {204}, {1.6f}, Figures, {{0, 10, 0.5f, 1.6f}}, {}, {{"WarUnit1503_noscreen", "sk01"}}},
    {1505, anySlot, {202}, {5.2f}, Figures, {{5, 5, 2.6f, 3.2f}, {20, 20, 3.2f, 5.2f}, {0, 10, 0.2f, 10.1f}}, {},
     {{"WarUnit1505_noscreen", "sk01"}}},
    {1506, anySlot, {204}, {1.8f}, Figures, {{0, 10, 0.5f, 1.8f}}, {}, {{"WarUnit1506_noscreen", "sk01"}}},
    {1507, anySlot, {202}, {1}, Figures, {{20, 20, 0.5f, 1}}, {},
     {{"WarUnit1507_effect", "sk01"}, {"WarUnit1507_noscreen", "sk01"}}},
    {1508, anySlot, {202}, {1.2f}, Figures, {{20, 20, 1, 1.2f}}, {}, {{"WarUnit1508_noscreen", "sk01"}}},
    {1509, anySlot, {202}, {1.9f}, Figures, {{20, 20, 1, 1.9f}}, {}, {{"WarUnit1509_noscreen", "sk01"}}},
    {1510, anySlot, {202}, {1.5f}, Figures, {{20, 20, 1, 1.5f}}, {}, {{"WarUnit1510_noscreen", "sk01"}},
     CCondition{ConditionType::DefenceUp, 4, 50000}},
    {1511, anySlot, {202}, {1, 1.5f, 2}, Figures, {{20, 20, 0.5f, 1}, {20, 20, 0.5f, 1.5f}, {20, 20, 0.5f, 2}}, {},
     {{"WarUnit1507_noscreen", "sk01"}}},
    {1513, anySlot, {204}, {3.2f}, Figures, {{0, 10, 0.5f, 1.8f}}, {}, {{"WarUnit1513_noscreen", "sk01"}},
     std::nullopt, CCondition{ConditionType::DamageReduction, 3.5f, 75}},
    {1514, anySlot, {204}, {2.4f}, Figures, {{0, 10, 0.5f, 1.8f}}, {}, {{"WarUnit1514_noscreen", "sk01"}}},
    {1515, anySlot, {204}, {1.8f}, Figures, {{0, 10, 0.5f, 1.8f}}, {}, {{"WarUnit1515_noscreen", "sk01"}}},
};
// clang-format on

void shake(const CBattleUnit& caster, const Cast& cast) {
    for (const Quake& quake : cast.quakes) shakeMap(*caster.scene, quake);
}

void scheduleHits(CBattleUnit& caster, const Cast& cast) {
    // The listener keeps a reference to the row. That holds because rows live in the constant
    // table; a temporary Cast would be gone before the first event.
    if (cast.hits.empty())
        return onEveryEvent(caster, [&cast](CBattleUnit& unit) {
            unit.collision_army_skills();
            shake(unit, cast);
            game().PlayEffectGain(impactSound, unit.soundGain);
        });
    for (float time : cast.hits) afterWindUp(caster, time, &CBattleUnit::collision_army_skills);
    // Once for the whole skill, which is why army 1511 lists three quakes for its three blows.
    shake(caster, cast);
}

// Expects the slot that doActArmySK has settled on, so that the drawn layers match the animation
// already set.
void stage(CBattleUnit& caster, const Cast& cast, int slot) {
    for (int sound : cast.sounds) game().PlayEffectGain(sound, caster.soundGain);
    for (auto [sound, time] : cast.laterSounds) onDelaySound(caster, time, sound);
    if (cast.look == Layers || cast.look == FirstLayers) drawNobleActionSkillEffect(caster, slot);
    if (cast.look == SlotFigure) playAt(caster, {armyFigure(caster.id, "noscreen"), skillAnimation(slot)});
    for (const FigureEffect& figure : cast.figures) playAt(caster, figure);
}

// ---- Elites, whose skill is an attack of another kind

void transform(CBattleUnit& unit, AnimationVariant variant) {
    // Reads chosenSkill unchecked, so it may be reached only by way of doActSpecialArmySK, which
    // turns back when there is none.
    unit.variant = variant;
    unit.conditions.add({.type = ConditionType::Super, .remaining = unit.chosenSkill->durationTime});
}

// The listener is set last, so that eachBlow replaces any that starting the attack has set.
void swing(CBattleUnit& unit, std::function<void(CBattleUnit&)> eachBlow) {
    unit.SetActions(ActionCode::Skill, 1);
    drawArmyActionAttk(unit, "sk01");
    onEveryEvent(unit, std::move(eachBlow));
}

// Drawn in the field at the target's present position; it does not follow the target.
void drawOnTarget(const CBattleUnit& unit, const FigureEffect& effect) {
    if (unit.target) drawSkeletonAction(unit.scene->fieldNode(), unit.target->position(), effect);
}

// The blow falls at once, without waiting for an event.
void rage(CBattleUnit& unit) {
    transform(unit, AnimationVariant::Transformed);
    unit.SetActions(ActionCode::Stand);
    unit.collision_army_skills();
}

void shootVolley(CBattleUnit& unit) {
    transform(unit, AnimationVariant::SkillShot);
    swing(unit, &CBattleUnit::AddFire);
}

// The target is looked up at every event, so the figure appears on whomever the unit aims at by
// then.
void callPhoenix(CBattleUnit& caller) {
    swing(caller, [](CBattleUnit& unit) {
        drawOnTarget(unit, {"WarUnit102_hit", "hit_sk01"});
        unit.collision_army_skills();
    });
}

void flurry(CBattleUnit& unit) { swing(unit, &CBattleUnit::collision_army_skills); }

void fireCannon(CBattleUnit& unit) {
    unit.SetActions(ActionCode::Attack);
    drawOnTarget(unit, {"WarUnit112_shoot", "shoot02"});
    onEveryEvent(unit, &CBattleUnit::collision_army_skills);
}

void callMeteor(CBattleUnit& unit) {
    unit.SetActions(ActionCode::Attack);
    // Events of the attack must land nothing, as the one blow is struck below. Without a target
    // the attack is still played, but no blow falls.
    unit.skeleton->setEventListener({});
    if (!unit.target) return;
    // Keeps the spot where the target stood at the cast, even if it moves on.
    unit.holdPoint = unit.target->position();
    drawOnTarget(unit, {"WarUnit118_shoot", "shoot"});
    unit.collision_army_skills();
}

// The blow comes first, while the unit still lives. Then it takes its whole hp as damage and is
// hidden, so that the explosion is seen in place of a falling body.
void blowUp(CBattleUnit& unit) {
    unit.collision_army_skills();
    drawSkeletonAction(unit.scene->fieldNode(), unit.position(), {"WarUnit450_hit", "hit"});
    shakeMap(*unit.scene, {0, 10, 1, 0.1f});
    unit.pendingDamage = unit.hp;
    unit.setOpacity(0);
    unit.skeleton->setOpacity(0);
    unit.SetDeadAction();
}

// Entries may rely on skeleton and chosenSkill, both checked before the table is searched.
constexpr std::pair<int, void (*)(CBattleUnit&)> specialAttacks[] = {
    {49, rage},    {51, rage},        {52, shootVolley}, {102, callPhoenix},      {103, flurry},
    {104, flurry}, {112, fireCannon}, {118, callMeteor}, {ArmyId::Bomber, blowUp}};
/// Its usual blow lands the skill; only the look is another.
constexpr int armyWithSkillLook = 34;

}  // namespace

void CBattleUnit::doActArmySK(int slot) {
    if (!skeleton) return;
    interrupt();
    action = ActionCode::Skill;
    drawNobleTalk(*this, slot);
    const Cast* cast = std::ranges::find_if(
        casts, [&](const Cast& row) { return row.armyId == id && (row.slot == slot || row.slot == anySlot); });
    // A unit without a row stands still instead of being left in a skill that nothing would
    // finish.
    if (cast == std::end(casts)) return SetActions(ActionCode::Stand);

    // Changed after the search, since the row has to be found by the slot asked for. Army 601
    // asked for slot 2 still plays the animation of slot 1.
    if (cast->look == FirstLayers) slot = 1;
    SetActions(ActionCode::Skill, slot);
    // Comes after SetActions, so that a listener for the blows is set on the skill's animation and
    // not on the one before.
    scheduleHits(*this, *cast);
    stage(*this, *cast, slot);
    if (cast->onCaster) conditions.add(*cast->onCaster);
    if (cast->onTarget && target) target->conditions.add(*cast->onTarget);
}

// True means that the skill has been taken care of. False leaves the blow to the caller, though
// past the first check the old action is already interrupted and the action is Skill.
bool CBattleUnit::doActSpecialArmySK() {
    if (!skeleton || !chosenSkill) return false;
    interrupt();
    action = ActionCode::Skill;
    for (auto [armyId, perform] : specialAttacks) {
        if (armyId != id) continue;
        perform(*this);
        return true;
    }
    if (id == armyWithSkillLook) drawArmyActionAttk(*this, "sk01");
    return false;
}
