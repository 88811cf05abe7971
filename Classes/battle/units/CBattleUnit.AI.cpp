/*
 * Decides on each tick what a living unit does next. Timers and conditions advance first, then the
 * branch for the unit's kind seeks a target or sets it walking, and last an elapsed actionTimer
 * frees units that were hit or dropped. The second half rolls which skill goes with an attack or
 * replaces it; the result stays in chosenSkill, which the strike code reads when the animation
 * reaches its hit event. Both noble paths end in castNobleSkill, which restarts the slot's clock.
 */
#include "Classes/battle/units/CBattleUnit.h"

#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/Percentages.h"
#include "Classes/common/drawing/Place.h"

#include <algorithm>
#include <cmath>

void CBattleUnit::AI(float seconds) {
    if (!alive || action == ActionCode::Stopped) return;
    attackTimer += seconds;
    actionTimer -= seconds;
    soundGain = gainAt(position().x);
    doPassiveSkill(seconds);
    doCondition(seconds);

    if (kind == UnitKind::Army)
        doArmyAI(seconds);
    else if (kind == UnitKind::Hero && regenerate(seconds))
        doHeroAI();
    else if (kind == UnitKind::Gate && scene->battleMode == BattleMode::Player)
        FindWallAttack();

    // SetActionMove refuses to act while the timer is above 0 and only sets resumeDue_; this is
    // where that postponed resume is made good.
    if (actionTimer >= 0) return;
    if (action == ActionCode::Dropped)
        SetActions(ActionCode::StandUp);
    else if (action == ActionCode::Hit)
        SetActions(ActionCode::Stand);
    else if (resumeDue_)
        SetActionMove();
}

/// False for the tick in which he finds nothing to heal: he lets that one pass.
bool CBattleUnit::regenerate(float seconds) {
    constexpr float regenerationInterval = 3;
    // Any other action resets the count, so it takes more than 3 unbroken seconds of standing to
    // heal.
    regenerationTimer_ = action == ActionCode::Stand ? regenerationTimer_ + seconds : 0;
    if (regenerationTimer_ <= regenerationInterval) return true;
    regenerationTimer_ = 0;
    if (hp == maxHp) return false;
    heal(*this, _sectioni64(maxHp, 1));
    return true;
}

void CBattleUnit::doHeroAI() {
    BattleMode mode = scene->battleMode;
    // In PlayerWithoutReport the heroes of both sides count as steered. They attack from a
    // standstill but do not start walking by themselves, except in the tutorial preview, which
    // goes on to the code below.
    bool isSteered = side == Side::Player || mode == BattleMode::PlayerWithoutReport;
    if (isSteered && action == ActionCode::Stand) FindAttack();
    if (isSteered && mode != BattleMode::TutorialPreview) return;

    if (action != ActionCode::Stand && action != ActionCode::Walk) return;
    if (!FindAttack())
        SetActions(ActionCode::Walk);
    else if (side == Side::Enemy)
        scene->heroes->checkEnemyHeroSK(*this);
}

void CBattleUnit::doArmyAI(float seconds) {
    // The clocks run before the test of the action, so skills also cool down while the unit
    // strikes or reels.
    for (SkillSlot& skill : skills) skill.clock.elapsed += seconds;
    if (action == ActionCode::Stand && holds && marchPoint.x == holdPoint.x && FindMove(MidX)) marchPoint.x = -50;
    if (action != ActionCode::Stand && action != ActionCode::Walk && action != ActionCode::WalkToTarget) return;

    // startAttack zeroes attackTimer, so fighters, guards and siege units wait out a full interval
    // after a blow before they walk on. Rushers and walkers do not wait.
    bool mayWalk = attackTimer > attackInterval;
    switch (behaviour) {
        case Behaviour::Fighter:
        case Behaviour::Guard:
            if (FindAttack()) return;
            break;
        case Behaviour::Siege:
            if (FindSiegeAttack()) return;
            break;
        case Behaviour::Healer:
            if (FindHealUnit()) return;
            return SetActions(std::abs(position().x - marchPoint.x) >= 1 ? ActionCode::Walk : ActionCode::Stand);
        case Behaviour::Rusher:
            if (FindRushAttack()) return;
            [[fallthrough]];
        case Behaviour::Walker:
            mayWalk = true;
            break;
    }
    if (mayWalk && std::abs(position().x - marchPoint.x) >= 10) SetActions(ActionCode::Walk);
}

float CBattleUnit::attackSpeedPercent() const {
    return static_cast<float>(conditions[ConditionType::AttackSpeedUp]) + ability(Ability::AttackSpeed) -
           static_cast<float>(conditions[ConditionType::AttackSpeedDown]);
}

bool CBattleUnit::isReadyToStrike() const {
    // The bonus counts by half: at +60 percent an interval of 2 seconds shrinks to 1.4. The clamp
    // keeps the wait between half and one and a half times the interval.
    double saved = std::clamp(attackSpeedPercent(), -100.0f, 100.0f) * 0.5 * 0.01;
    return attackTimer > attackInterval - static_cast<float>(attackInterval * saved);
}

// ---- Which skill fires

void CBattleUnit::choose(const SkillSlot& skill) {
    // This points at the slot's data, not at a copy, so value holds the strength of whichever slot
    // was chosen last.
    chosenSkill = skill.data;
    chosenSkill->value = skill.value;
}

/// True when a skill has taken the place of the attack.
bool CBattleUnit::rollEliteSkills() {
    for (const SkillSlot& skill : skills) {
        if (skill.passive >= 1) continue;
        SkillTrigger trigger = skill.data->trigger;
        // Such a skill does not take the place of the attack: it is queued in triggeredSkills and
        // the loop goes on.
        if (trigger == SkillTrigger::WithSkill && rolls(skill.activeChance)) {
            skill.data->value = skill.value;
            triggeredSkills.push_back(skill.data);
        }
        bool fires = trigger == SkillTrigger::OnAttack && rolls(skill.activeChance);
        // Here activeChance is a count: with 4, the skill fires on the fourth pass that gets this
        // far. One counter serves all slots of the unit.
        if (trigger == SkillTrigger::EveryNthAttack && ++countSkillCounter_ >= skill.activeChance) {
            countSkillCounter_ = 0;
            fires = true;
        }
        if (!fires) continue;
        choose(skill);
        // When this answers false, the later slots still get their chance.
        if (doActSpecialArmySK()) return true;
    }
    return false;
}

bool CBattleUnit::rollNobleSkills() {
    int chosenSlot = 0;
    // The loop does not stop at a success: the last slot that fires wins, and later counters and
    // chains still advance.
    for (int slot = 1; slot <= std::ssize(skills); ++slot) {
        const SkillSlot& skill = skills[slot - 1];
        if (skill.passive >= 1 || !skill.isCooledDown()) continue;
        bool fires = false;
        switch (skill.data->trigger) {
            case SkillTrigger::OnAttack:
                fires = rolls(skill.activeChance);
                break;
            case SkillTrigger::EveryNthAttack:
                fires = ++countSkillCounter_ > skill.activeChance;
                if (fires) countSkillCounter_ = 0;
                break;
            case SkillTrigger::OnNearAttack:
                // Reads target untested, so the caller must have one.
                fires = rolls(skill.activeChance) && std::abs(target->position().x - position().x) < 200;
                break;
            case SkillTrigger::AfterSkill:
                // The follow-up is only noted here; SetActionMove casts it once the present action
                // has ended. chosenSkill may have been set by an earlier slot of this same loop.
                if (chosenSkill && skill.data->precede == chosenSkill->id && rolls(skill.activeChance))
                    chainedSkillSlot_ = slot;
                break;
            default:
                break;
        }
        if (!fires) continue;
        choose(skill);
        chosenSlot = slot;
    }
    return castNobleSkill(chosenSlot);
}

/// A noble who is being hit may answer with a skill; then the hit is lost.
bool CBattleUnit::FindArmySK() {
    constexpr int archerSaint = 508;
    // Relies on the order of ActionCode: only codes from Stand up to Attack may be broken off for
    // an answer.
    if (action < ActionCode::Stand || action > ActionCode::Attack || chosenSkill) return false;
    if (scene->battleMode == BattleMode::GuildWar && id == archerSaint) return false;
    int chosenSlot = 0;
    for (int slot = 1; slot <= std::ssize(skills); ++slot) {
        const SkillSlot& skill = skills[slot - 1];
        if (skill.passive >= 1 || !skill.isCooledDown() || skill.data->trigger != SkillTrigger::WhenHit) continue;
        if (rolls(skill.activeChance)) chosenSlot = slot;
    }
    return castNobleSkill(chosenSlot);
}

/// Slots count from 1; false for 0.
bool CBattleUnit::castNobleSkill(int slot) {
    // The cooldown is not tested again; a chained slot passed that test when rollNobleSkills noted
    // it.
    if (slot < 1 || slot > std::ssize(skills)) return false;
    choose(skills[slot - 1]);
    skills[slot - 1].clock.elapsed = 0;
    doActArmySK(slot);
    return true;
}
