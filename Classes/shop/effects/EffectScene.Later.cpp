/*
 * Holds bodies for the two factories, the two queueing methods and five of the effects. All they
 * do is call `notBuiltYet`; the factories name their return type so that the call yields a value
 * of it.
 */
#include "Classes/shop/effects/EffectScene.h"

#include "Classes/common/Later.h"

RefPtr<Scene> EffectScene::createScene() { return notBuiltYet<RefPtr<Scene>>(); }
RefPtr<EffectScene> EffectScene::create() { return notBuiltYet<RefPtr<EffectScene>>(); }
void EffectScene::setArmyData(CArmyData*, Origin) { notBuiltYet(); }
void EffectScene::setEquipData(CEquipItem*) { notBuiltYet(); }
void EffectScene::drawGachaArmyEffect(int) { notBuiltYet(); }
void EffectScene::drawArmyLevelUpEffect() { notBuiltYet(); }
void EffectScene::drawItemUpgradeEffect(bool, CEquipItem*, CEquipItem*) { notBuiltYet(); }
void EffectScene::drawArmyCompound() { notBuiltYet(); }
void EffectScene::drawMakeNoblesEffect(CArmyData*) { notBuiltYet(); }
