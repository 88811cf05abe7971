/*
 * Starts a hero's skill and plans the rest of it in time. doActHeroSK finds the row for the hero
 * and skill index in heroCasts, which gives the pose, sounds, hits, shakes and any extra step.
 * Each hit calls collision_skills, at once or after a delay, and that method reads heroSkill when
 * it runs, so heroSkill has to stay the same until the last hit.
 */
#include "Classes/battle/effects/FigureEffect.h"
#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/skills/Casting.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

namespace {

// ---- What single skills do besides their hits

RefPtr<TimedAction> leapBack(const CBattleUnit& hero, int distance, float seconds) {
    // The goal is fixed when the action is built, not when a wait before it ends. It is kept on
    // the map: with forwardOf at 1, a hero at x 200 who leaps 300 lands at 0.
    float x = hero.position().x - static_cast<float>(distance * forwardOf(hero.side));
    return act::moveTo(seconds, {std::clamp(x, 0.0f, static_cast<float>(hero.scene->mapWidth)), hero.position().y});
}

// The wait outlasts the hit at 0.2 seconds in the table, so the hero strikes from the old place
// and then leaps.
void partingShot(CBattleUnit& hero) { hero.run(act::sequence({act::wait(0.234f), leapBack(hero, 300, 0.5f)})); }

void piercingArrow(CBattleUnit& hero) {
    hero.run(act::sequence({act::wait(0.67f), leapBack(hero, 150, 0.2f)}));
    // Added at the start of the cast, so the hit at 0.67 seconds already has the bonus.
    hero.conditions.add({.type = ConditionType::AttackUp, .remaining = 5, .value = 30});
}

void leaveTrap(CBattleUnit& hero) {
    hero.run(act::sequence({act::wait(0.2f), act::ease(Ease::SineInOut, leapBack(hero, 500, 0.4f))}));
}

void healTenth(CBattleUnit& hero) { hero.doActionHpUp(_sectioni64(hero.maxHp, 10)); }

void guardWhileCutting(CBattleUnit& hero) {
    hero.attackStep = 0;
    // Put on when the cast starts rather than by a hit, so it can cover the cuts from 0.2 to 1.75
    // seconds, as far as durationTime reaches.
    hero.conditions.add({.type = ConditionType::DamageReduction,
                         .remaining = hero.heroSkill->durationTime,
                         .value = 50,
                         .sourceKey = hero.heroSkill->id});
}

// The row for this skill lists no hits because the collision is called here, together with the
// drawing. A time in the row would make the skill land twice.
void strikeFromAfar(CBattleUnit& caster) {
    afterWindUp(caster, 1.5f, [](CBattleUnit& hero) {
        Vec2 ahead{static_cast<float>(hero.heroSkill->rangeValue / 2 * forwardOf(hero.side)), 0};
        drawSkeletonAction(hero.scene->fieldNode(), hero.position() + ahead,
                           {.figure = "HeroUnit07_sk02_hit", .animation = "animation", .z = BattleZ::Ground});
        hero.collision_skills();
    });
}

// ---- The skills

enum class Pose { First, Second, Special, Intro, Change };
// Compared for equality in doActHeroSK: what is listed with it happens during the call instead of
// being scheduled.
constexpr float now = 0;
constexpr int special = CSkillDat::specialIndex;

/// Times are seconds from the start.
struct HeroCast {
    int heroId;
    int index;
    Pose pose;
    std::vector<std::pair<int, float>> sounds;
    std::vector<float> hits;
    std::vector<Quake> quakes{};
    void (*more)(CBattleUnit&) = nullptr;
    AnimationVariant variant = AnimationVariant::Plain;  // from now on; the plain one changes nothing
};

using enum Pose;
// clang-format off
const HeroCast heroCasts[] = {
    {1, 0, First, {{161, now}}, {0.1f}},
    {1, 1, First, {{162, now}, {163, 1.5f}}, {0.5f}},
    {1, special, Special, {{191, now}}, {2.5f}},
    {2, 0, First, {{164, 0.5f}}, {1}, {{10, 10, 1}}},
    {2, 1, Second, {{165, now}}, {now}, {}, healTenth},
    {2, special, Intro, {{192, now}}, {0.9f}, {}, nullptr, AnimationVariant::Super},
    {3, 0, Change, {}, {now}},
    {3, 1, First, {{167, now}}, {0.2f, 0.5f, 0.8f, 1.1f, 1.4f, 1.75f},
     {{5, 5, 0.1f, 0.2f}, {5, 5, 0.1f, 0.5f}, {5, 5, 0.1f, 0.8f}, {5, 5, 0.1f, 1.1f}, {5, 5, 0.1f, 1.4f},
      {10, 10, 0.5f, 1.75f}}, guardWhileCutting},
    {3, 2, Second, {{168, now}}, {0.7f}},
    {3, special, Special, {{193, now}}, {0.2f}},
    {4, 0, First, {{172, now}}, {1.3f}},
    {4, 1, Second, {{173, now}}, {1}},
    {4, special, Special, {{194, now}}, {7}},
    {5, 0, First, {{175, now}}, {0.2f}, {{0, 10, 0.1f}}, partingShot},
    {5, 1, Second, {{176, now}}, {0.67f}, {{20, 0, 1, 0.67f}}, piercingArrow},
    {5, special, Special, {{195, now}, {177, 7.9f}}, {7.9f}, {{20, 20, 1, 7.9f}}},
    {6, 0, First, {{179, now}}, {0.3f}},
    {6, 1, Second, {{180, now}}, {now}, {}, leaveTrap},
    {6, special, Intro, {{196, now}}, {1}, {}, nullptr, AnimationVariant::SuperWithAura},
    {7, 0, First, {{182, now}}, {1.5f}},
    {7, 1, Second, {{183, now}}, {}, {}, strikeFromAfar},
    {7, special, Special, {{197, now}}, {2}},
    {8, 0, First, {{185, now}}, {0.9f}},
    {8, 1, Second, {{186, now}}, {1.5f}},
    {8, special, Special, {{198, now}}, {3}, {}, nullptr, AnimationVariant::Enchanted},
    {9, 0, First, {{188, now}}, {0.9f}},
    {9, 1, Second, {{189, now}}, {0.9f}},
    {9, special, Special, {{199, now}}, {2.5f}, {}, nullptr, AnimationVariant::Enchanted},
};
// clang-format on

void strikePose(CBattleUnit& hero, Pose pose) {
    if (pose == Change) return hero.SetActions(ActionCode::Change);
    if (pose == Special) return hero.SetActions(ActionCode::SpecialSkill);
    if (pose != Intro) return hero.SetActions(ActionCode::Skill, pose == First ? 1 : 2);
    // The intro bypasses SetActions, so the action, the tracks and the return to walking are
    // handled here. It plays once, and its own length decides when the hero moves on.
    hero.action = ActionCode::SpecialSkill;
    hero.skeleton->clearTracks();
    hero.skeleton->play(0, "super_intro", false);
    afterWindUp(hero, hero.skeleton->length("super_intro"), &CBattleUnit::SetActionMove);
}

}  // namespace

void CBattleUnit::doActHeroSK(int index, CSkillDat* skill) {
    if (!alive || !skill) return;
    // Comes before heroSkill is replaced; otherwise hits still waiting from the last skill would
    // land with the new skill's data.
    interrupt();
    action = ActionCode::Skill;
    heroSkill = skill;
    giveGodTime(skill->godTime);
    drawHeroTalk(*this, index);
    const HeroCast* cast =
        std::ranges::find_if(heroCasts, [&](const HeroCast& row) { return row.heroId == id && row.index == index; });
    // Without a row the hero just stands, though the god time and the talk have already been
    // given.
    if (cast == std::end(heroCasts)) return SetActions(ActionCode::Stand);

    for (auto [sound, time] : cast->sounds) time == now ? game().PlayEffect(sound) : onDelaySound(*this, time, sound);
    strikePose(*this, cast->pose);
    // Set before the hits, so a hero who turns SuperWithAura can already strike doubled blows with
    // this skill's own hit.
    if (cast->variant != AnimationVariant::Plain) variant = cast->variant;
    if (cast->more) cast->more(*this);
    for (float time : cast->hits)
        time == now ? collision_skills() : afterWindUp(*this, time, &CBattleUnit::collision_skills);
    for (const Quake& quake : cast->quakes) shakeMap(*scene, quake);
    if (index == special) drawHeroSpScreen(*this);
    // Ordinary skills are counted from 1 here, so index 0 is drawn as 1, while the special one
    // keeps its index.
    drawHeroSkillEffect(*this, index == special ? special : index + 1);
}
