#pragma once

#include "Classes/battle/BattleTypes.h"

#include <string_view>

class CBattleUnit;

// What is drawn beside a unit when it strikes, is struck or casts. Nothing here changes the fight.

/// Effects that others look for.
namespace EffectTag {
enum : int {
    HeroFlash = 2002,    // on the map
    Trap = 2004,         // on the field; the enemy's is one more
    HeroAura = 2200,     // likewise
    AddOn = 2400,        // on a unit's skeleton
    HeroAttack = 2500,   // on the field; a second layer is one more
    ArmyFront = 46000,   // on the field; the enemy's are 1500 times their id more
    ArmyScreen = 56000,  // likewise
};
constexpr int ofSide(int tag, Side side) { return tag + static_cast<int>(side); }
}  // namespace EffectTag

// ---- On the one who is hit
void drawHitEffect_Army(CBattleUnit& victim, int armyId);
void drawHitEffect_Hero(CBattleUnit& victim, int heroId, int attackType);
void drawHitEffect_Noble(CBattleUnit& victim, int armyId);
void drawHitEffect_God(CBattleUnit& victim);

// ---- Armies and nobles
void drawArmyActionAttk(CBattleUnit& unit, std::string_view animation);
void drawNobleActionAttk(CBattleUnit& unit, std::string_view animation);
void drawArmyAdditionEffect(CBattleUnit& unit, std::string_view animation);
void drawArmyActionEffect(CBattleUnit& unit);
/// Shows how far its passive skill reaches, unless it has a ring already.
void drawAuraRing(CBattleUnit& unit, int width);
void drawNobleActionSkillEffect(CBattleUnit& unit, int skillNumber);
void drawNobleTalk(CBattleUnit& unit, int skillNumber);
/// When it dies.
void hideAttackLayers(CBattleUnit& noble);

// ---- Heroes
void drawHeroBeginEffect(CBattleUnit& hero);
void drawHeroTalk(CBattleUnit& hero, int skillIndex);
void drawHeroSkillEffect(CBattleUnit& hero, int effectNumber);
void drawHeroSpScreen(CBattleUnit& hero);
/// What his present skill shows on one whom it has reached.
void drawHeroSkillMark(const CBattleUnit& hero, CBattleUnit& target, float conditionSeconds);
void drawHeroEffectSkeleton(CBattleUnit& hero, std::string_view animation);
void drawHeroActionEffect(CBattleUnit& hero, std::string_view animation);
/// On the target of the first hero's stunning blow.
void drawExtEffect(CBattleUnit& hero);
