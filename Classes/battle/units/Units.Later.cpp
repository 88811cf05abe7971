/*
 * Defines members of `CBattleUnit` and `UnitGauge`, and some free functions on a unit, whose
 * bodies do nothing but call `notBuiltYet`. No body reads its arguments or touches the unit's
 * state, so the parameters have no names.
 */
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/battle/units/UnitGauge.h"
#include "Classes/common/Later.h"

void CBattleUnit::initArmyUnit(const _WAR_UNIT_INFO&, Side, int) { notBuiltYet(); }
void CBattleUnit::initHeroUnit(const _WAR_HERO_INFO&, Side) { notBuiltYet(); }
void CBattleUnit::initMission(int, Side, int) { notBuiltYet(); }
void CBattleUnit::initBlockObject(const _WAR_UNIT_INFO&, Vec2) { notBuiltYet(); }
void CBattleUnit::SetActions(ActionCode, int) { notBuiltYet(); }
void CBattleUnit::SetActionMove() { notBuiltYet(); }
void CBattleUnit::interrupt() { notBuiltYet(); }
void CBattleUnit::giveGodTime(float) { notBuiltYet(); }
void CBattleUnit::pose(std::string_view, bool) { notBuiltYet(); }
void CBattleUnit::SetUnitAppear(Entrance, Vec2) { notBuiltYet(); }
void CBattleUnit::AI(float) { notBuiltYet(); }
void CBattleUnit::doMoveUnit(float) { notBuiltYet(); }
// A template can't deduce its type from a `return`, so functions with a result name theirs in the
// call. It has to follow any change of the declared return type, and `const` has to match the
// class as well.
CBattleUnit* CBattleUnit::FindNearUnit(int) const { return notBuiltYet<CBattleUnit*>(); }
Rect CBattleUnit::FindRangeType(SkillRange, int, int) const { return notBuiltYet<Rect>(); }
std::vector<CBattleUnit*> CBattleUnit::FindUnitType(SkillTarget) { return notBuiltYet<std::vector<CBattleUnit*>>(); }
void CBattleUnit::SetAttackDamage() { notBuiltYet(); }
void CBattleUnit::AddDamage(int, HitLook, int) { notBuiltYet(); }
void CBattleUnit::SetAttackMultiDamage(Splash, int) { notBuiltYet(); }
int64_t CBattleUnit::GetDamagePoint(int) const { return notBuiltYet<int64_t>(); }
int64_t CBattleUnit::AddFireDamage(int64_t, int) { return notBuiltYet<int64_t>(); }
void CBattleUnit::SetDamage(int64_t, Hp) { notBuiltYet(); }
void CBattleUnit::doActionHpUp(int64_t) { notBuiltYet(); }
void CBattleUnit::SetDeadAction() { notBuiltYet(); }
void CBattleUnit::doActionDamageWall() { notBuiltYet(); }
void CBattleUnit::SetKnockBack(int, int) { notBuiltYet(); }
void CBattleUnit::warp(CBattleUnit&) { notBuiltYet(); }
void CBattleUnit::doCondition(float) { notBuiltYet(); }
void CBattleUnit::clearConditions() { notBuiltYet(); }
bool CBattleUnit::canBeStunned() const { return notBuiltYet<bool>(); }
void CBattleUnit::stun(float) { notBuiltYet(); }
void CBattleUnit::setNormalCondition() { notBuiltYet(); }
void CBattleUnit::setNoblessCondition() { notBuiltYet(); }

void UnitGauge::setHpGage() { notBuiltYet(); }

// From here on these are free functions. A member whose parameters differ from its class doesn't
// compile, but a free function with other parameters quietly becomes a new overload, and callers
// of the declared one fail only at link time.
void ActionWhite(CBattleUnit&) { notBuiltYet(); }
void ActBright(CBattleUnit&, float, float) { notBuiltYet(); }
void setNormalEffect(CBattleUnit&) { notBuiltYet(); }
void setBrokenWall(CBattleUnit&) { notBuiltYet(); }
void onDelaySound(CBattleUnit&, float, int) { notBuiltYet(); }
