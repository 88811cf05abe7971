/*
 * Gives bodies to methods of the scene, the HUD, the heroes, the fever, the dropped items, the
 * events and the sectors, and to the free functions for banners. They hand over to `notBuiltYet`,
 * and only two of them, `initUI` and `doBattleUI`, do work of their own first, on the unit
 * buttons. The frame loop of the scene calls into several of them, so they are reached during an
 * ordinary battle.
 */
#include "Classes/battle/deploy/UnitButtons.h"
#include "Classes/battle/events/BattleEvents.h"
#include "Classes/battle/events/Sectors.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/heroes/DropItems.h"
#include "Classes/battle/heroes/Fever.h"
#include "Classes/battle/hud/Banners.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/common/Later.h"

void kelMorBattleScene::PauseButtonCB(Node*) { notBuiltYet(); }
// The result type has to be named, since nothing in the call itself tells the template what to
// return.
bool kelMorBattleScene::pauseForQuestion() { return notBuiltYet<bool>(); }
void kelMorBattleScene::continueBattle() { notBuiltYet(); }
void kelMorBattleScene::giveUp() { notBuiltYet(); }
void kelMorBattleScene::doBackKey() { notBuiltYet(); }

// The comma runs its left side first, so the unit buttons are set up before `notBuiltYet` is
// called.
void BattleHud::initUI() { scene->unitButtons->initUnitButtons(), notBuiltYet(); }
// Called once as the battle gets ready and again in each frame of `doPlay`, so `refresh` has to be
// cheap when nothing has changed.
void BattleHud::doBattleUI() { scene->unitButtons->refresh(), notBuiltYet(); }
void BattleHud::setPlayingButtons(bool) { notBuiltYet(); }
void BattleHud::slideIn() { notBuiltYet(); }
void BattleHud::showControls() { notBuiltYet(); }
void BattleHud::slideOut() { notBuiltYet(); }
void BattleHud::playByItself() { notBuiltYet(); }
void BattleHud::enableSpeedButton(bool) { notBuiltYet(); }
void BattleHud::hideTopButtons() { notBuiltYet(); }
void BattleHud::hideAutoHuntingButton() { notBuiltYet(); }
void BattleHud::drawDefenceGauge(int) { notBuiltYet(); }
void BattleHud::showHeroControls() { notBuiltYet(); }
void BattleHud::ViewHeroButton(bool) { notBuiltYet(); }
void BattleHud::doActHideSkill() { notBuiltYet(); }

void doActionWave(Node*, int, int) { notBuiltYet(); }
void doActionBoss(Node*) { notBuiltYet(); }
void doActionWarning(Node*) { notBuiltYet(); }
void doActionHitWall(kelMorBattleScene&) { notBuiltYet(); }

void BattleHeroes::initSkillData(const _WAR_HERO_INFO&, Side) { notBuiltYet(); }
void BattleHeroes::doActHeroSK(int, CSkillDat*, Side) { notBuiltYet(); }
void BattleHeroes::doEndHeroSK() { notBuiltYet(); }
void BattleHeroes::checkEnemyHeroSK(CBattleUnit&) { notBuiltYet(); }
void BattleHeroes::doMoveHero() { notBuiltYet(); }
void BattleHeroes::doMoveEnmyHero() { notBuiltYet(); }

void Fever::doActionFeverPoint(int) { notBuiltYet(); }
void Fever::doStartFever() { notBuiltYet(); }

void DropItems::doCollisionItem() { notBuiltYet(); }

void BattleEvents::start(EventKind, int) { notBuiltYet(); }
void BattleEvents::doEvent() { notBuiltYet(); }
void BattleEvents::finishEvent() { notBuiltYet(); }
void BattleEvents::throwBack(Side, const Shockwave&) { notBuiltYet(); }

void Sectors::doNextSector() { notBuiltYet(); }
