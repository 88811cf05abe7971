/*
 * Gives a set of CBattleUnit and BattleFires methods and battle drawing functions bodies that just
 * call notBuiltYet, so code that calls them can be linked. The parameters are unnamed because
 * nothing reads them. A program may hold only one definition of each function, so a body here
 * can't be linked together with another definition of the same function.
 */
#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/skills/BattleFires.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/Later.h"

void CBattleUnit::doPassiveSkill(float) { notBuiltYet(); }
void CBattleUnit::doActArmySK(int) { notBuiltYet(); }
// The one function here with a result, so it needs the form of notBuiltYet that returns a bool.
bool CBattleUnit::doActSpecialArmySK() { return notBuiltYet<bool>(); }
void CBattleUnit::collision_army_skills() { notBuiltYet(); }
void CBattleUnit::doActHeroSK(int, CSkillDat*) { notBuiltYet(); }
void CBattleUnit::collision_skills() { notBuiltYet(); }
void CBattleUnit::AddFire() { notBuiltYet(); }

// Army skills come with the caster's deckIndex and hero skills without one, which is what tells
// the two overloads apart.
void BattleFires::AddFire(Side, int, const CArmySkillData&, int64_t, Vec2) { notBuiltYet(); }
void BattleFires::AddFire(Side, const CSkillDat&, int64_t, Vec2) { notBuiltYet(); }
void BattleFires::addStraightWave(Side, int64_t, Vec2) { notBuiltYet(); }
void BattleFires::doFireCheck() { notBuiltYet(); }
void BattleFires::clear() { notBuiltYet(); }

void drawHitEffect_Army(CBattleUnit&, int) { notBuiltYet(); }
void drawHitEffect_Hero(CBattleUnit&, int, int) { notBuiltYet(); }
void drawHitEffect_Noble(CBattleUnit&, int) { notBuiltYet(); }
void drawHitEffect_God(CBattleUnit&) { notBuiltYet(); }
void drawArmyActionAttk(CBattleUnit&, std::string_view) { notBuiltYet(); }
void drawNobleActionAttk(CBattleUnit&, std::string_view) { notBuiltYet(); }
void drawArmyAdditionEffect(CBattleUnit&, std::string_view) { notBuiltYet(); }
void drawArmyActionEffect(CBattleUnit&) { notBuiltYet(); }
void drawNobleActionSkillEffect(CBattleUnit&, int) { notBuiltYet(); }
void drawNobleTalk(CBattleUnit&, int) { notBuiltYet(); }
void hideAttackLayers(CBattleUnit&) { notBuiltYet(); }
void drawHeroBeginEffect(CBattleUnit&) { notBuiltYet(); }
void drawHeroTalk(CBattleUnit&, int) { notBuiltYet(); }
void drawHeroSkillEffect(CBattleUnit&, int) { notBuiltYet(); }
void drawHeroSpScreen(CBattleUnit&) { notBuiltYet(); }
void drawHeroEffectSkeleton(CBattleUnit&, std::string_view) { notBuiltYet(); }
void drawHeroActionEffect(CBattleUnit&, std::string_view) { notBuiltYet(); }
void drawExtEffect(CBattleUnit&) { notBuiltYet(); }
