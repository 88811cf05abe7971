/*
 * Sets up the heroes' skills and casts them for both sides. A cast by the player goes through
 * `retHeroSkill` and `doActHeroSK`, which freezes the field for a short pose; when the timer ends,
 * `doEndHeroSK` thaws the field and the hero performs. The enemy's ordinary skills are performed
 * at once, without a freeze. Special skills are performed during the freeze instead, by a hero who
 * is exempt from it. The timers of all these freezes share one tag, by which `breakOffSkill` finds
 * them.
 */
#include "Classes/battle/heroes/BattleHeroes.h"

#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/heroes/Fever.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/base/Random.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

namespace {

using Freeze = kelMorBattleScene::Freeze;

constexpr int freezeActionTag = 1;
constexpr float poseSeconds = 0.3f;
constexpr int feverForASkill = 10;

void readRules(CSkillDat& skill, const Value& row) {
    skill.applyType = row["Sk_ApplyType"].toInt();
    skill.condition = HeroSkillKind{row["Sk_Condition"].toInt()};
    skill.durationTime = row["Sk_DurationTime"].toFloat();
    skill.desireTime = row["Sk_DesireTime"].toFloat();
    skill.rangeType = SkillRange{row["Sk_RangeType"].toInt()};
    skill.rangeValue = row["Sk_RangeValue"].toInt();
    skill.target = SkillTarget{row["Sk_Target"].toInt()};
    skill.godTime = row["Sk_GodTime"].toFloat();
    skill.bObject = SkillForm{row["Sk_bObject"].toInt()};
    skill.maxRangeValue = row["Sk_MaxRangeValue"].toInt();
}

// Each matching purchase is reckoned from the time that the earlier ones have left, and from its
// whole part only: 12.5 counts as 12.
float shortenedByGuild(float coolTime) {
    for (const CGuildStoreSkillData* bought : game().guildStoreSkills)
        if (StoreSkill{bought->skillType} == StoreSkill::HeroCoolDown)
            coolTime -= _sectionf(static_cast<int64_t>(coolTime), 10);
    return coolTime;
}

/// When the enemy's hero finds a skill worth casting. Those not listed always are.
struct Occasion {
    int heroId;
    int index;
    int withinReach = INT_MAX;  // of his target, if he has one
    bool inCompany = false;     // with more than three on his side,
    bool orWounded = false;
};
constexpr Occasion occasions[] = {
    {.heroId = 1, .index = 0, .inCompany = true},
    {.heroId = 3, .index = 1, .withinReach = 400},
    {.heroId = 4, .index = 0, .inCompany = true, .orWounded = true},
    {.heroId = 4, .index = 1, .withinReach = 150},
    {.heroId = 5, .index = 0, .withinReach = 300},
    {.heroId = 6, .index = 1, .withinReach = 300},
    {.heroId = 9, .index = 1, .withinReach = 300},
};

// The first condition that applies decides. Hero 4's skill 0 is cast when `_percenti64` gives 90
// or less, and otherwise only with at least four on his side. A rule with `inCompany` never gets
// as far as the reach.
bool isWorthCasting(const CBattleUnit& hero, int index) {
    const Occasion* rule = std::ranges::find_if(
        occasions, [&](const Occasion& each) { return each.heroId == hero.id && each.index == index; });
    if (rule == std::end(occasions)) return true;
    if (rule->orWounded && _percenti64(hero.maxHp, hero.hp) <= 90) return true;
    if (rule->inCompany) return hero.scene->enemyArmyCount > 3;
    // For a hero at 1200 and a target at 900 the difference is 300, which meets a reach of 300 but
    // not one of 150. Without a target the skill may be cast.
    return !hero.target || static_cast<int>(hero.position().x - hero.target->position().x) <= rule->withinReach;
}

}  // namespace

void BattleHeroes::initSkillData(const _WAR_HERO_INFO& card, Side side) {
    for (const HeroSkill& entry : card.skills) {
        auto skill = make<CSkillDat>();
        skill->id = entry.id;
        skill->slot = entry.slot;
        skill->value = entry.upgrade;
        // Starts at the card's whole cool-down instead of 0, so that the first cast needn't wait
        // for it.
        skill->sinceUse = entry.coolTime;
        skill->coolTime = side == Side::Player ? shortenedByGuild(entry.coolTime) : entry.coolTime;
        readRules(*skill, tables().getHeroSkillData(entry.id));
        // The place in this list is the index that `retHeroSkill` takes, so the order of the
        // card's skills matters.
        heroSkills[side].push_back(skill);
    }
}

// ---- Casting

bool BattleHeroes::retHeroSkill(int index, Side side) {
    if (index < 0 || index >= std::ssize(heroSkills[side])) return false;
    CSkillDat* skill = heroSkills[side][index];
    const CBattleUnit* hero = scene->heroOf(side);
    if (!skill->isReady() || !hero || !hero->alive) return false;
    // The cool-down restarts only after every check has passed; a refused cast costs nothing.
    skill->sinceUse = 0;
    if (side == Side::Player) {
        scene->hud->doBattleUI();
        // They stay locked until `doEndHeroSK` unlocks them.
        scene->hud->setPlayingButtons(false);
    }
    doActHeroSK(index, skill, side);
    return true;
}

void BattleHeroes::doActHeroSK(int index, CSkillDat* skill, Side side) {
    CBattleUnit* hero = scene->heroOf(side);
    if (!hero) return;
    if (side == Side::Enemy) return castForEnemy(index, skill);
    hero->action = ActionCode::Skill;
    scene->setPauseUnits(true, Freeze::WithFlash);
    drawHeroBeginEffect(*hero);
    // The cast comes later, so the skill is kept alive by its own reference and the hero is looked
    // up anew, as he may be gone by then. The thaw comes first, so that the skill starts on a
    // moving field.
    afterFreeze(poseSeconds, {this, [this, index, pending = RefPtr<CSkillDat>(skill)] {
                                  doEndHeroSK();
                                  if (scene->myHero) scene->myHero->doActHeroSK(index, pending);
                              }});
    scene->fever->doActionFeverPoint(feverForASkill);
}

void BattleHeroes::castForEnemy(int index, CSkillDat* skill) {
    // `doActHeroSK` has already made sure that there is a hero.
    CBattleUnit& hero = *scene->enemyHero;
    hero.doActHeroSK(index, skill);
    drawHeroBeginEffect(hero);
    // His own animation has to run even if a pause has frozen it.
    if (hero.skeleton) hero.skeleton->setFrozen(false);
}

void BattleHeroes::checkEnemyHeroSK(CBattleUnit& hero) {
    if (scene->battleMode == BattleMode::PlayerWithoutReport) return;
    // At level 100 the chance is 40, and rolls from 0 to 40 pass.
    int chance = 30 + game().matchData->heroLevel / 10;
    if (Random::below(100) > chance || !hero.alive || heroSkills.enemy.empty()) return;
    // One skill is drawn per call. If it is the special one or not worth casting, no other is
    // tried.
    int index = Random::below(static_cast<int>(heroSkills.enemy.size()));
    if (heroSkills.enemy[index]->slot != CSkillDat::specialSlot && isWorthCasting(hero, index))
        retHeroSkill(index, Side::Enemy);
}

// ---- While the battle stands still

void BattleHeroes::doActSpecialSkill(float seconds) {
    // The caller must make sure that the hero is there and has skills; the last in the list is
    // performed.
    performFrozen(*scene->myHero, heroSkills.player.back());
    afterFreeze(seconds, {this, &BattleHeroes::doEndHeroSK});
}

void BattleHeroes::doActEnemyHero() {
    CBattleUnit* hero = scene->enemyHero;
    const auto& skills = heroSkills.enemy;
    if (!hero || !hero->alive || skills.empty()) return;
    // Looks for the special slot and falls back on the last skill if none has it.
    auto special = std::ranges::find(skills, CSkillDat::specialSlot, [](const CSkillDat* each) { return each->slot; });
    performFrozen(*hero, special != skills.end() ? *special : skills.back());
    // Read after the performance has begun, so that it measures that animation. A length of 2
    // freezes the field for 2.5, or 2.1 for hero 5; without a length it is 3.
    float length = hero->skeleton->playingLength();
    afterFreeze(length > 0 ? length + (hero->id == 5 ? 0.1f : 0.5f) : 3, {this, &BattleHeroes::doEndHeroSK});
}

void BattleHeroes::performFrozen(CBattleUnit& hero, CSkillDat* skill) {
    scene->setPauseUnits(true, Freeze::Quietly);
    // Must follow the general pause, which would otherwise stop the hero as well.
    _pauseActions(&hero, false);
    hero.doActHeroSK(CSkillDat::specialIndex, skill);
}

/// Timed on the HUD, because all on the field rests.
void BattleHeroes::afterFreeze(float seconds, Callback<void(Node*)> then) {
    callAfter(seconds, scene->hudLayer, std::move(then))->setTag(freezeActionTag);
}

void BattleHeroes::doEndHeroSK() {
    scene->touches->setTouch(true);
    scene->setPauseUnits(false, Freeze::Quietly);
    scene->hud->setPlayingButtons(true);
}

void BattleHeroes::breakOffSkill() {
    // Without a pending timer the pause isn't one of these freezes and is left alone.
    if (!scene->hudLayer->actionByTag(freezeActionTag)) return;
    // Stopping the timer also drops a cast that was waiting for the pose to end, though its
    // cool-down has already restarted.
    scene->hudLayer->stopActionsByTag(freezeActionTag);
    doEndHeroSK();
}
