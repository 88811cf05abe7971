/*
 * Answers four methods of the village scene with notBuiltYet, which createScene calls for its own
 * result type.
 */
#include "Classes/village/scene/kelMorGameScene.h"

#include "Classes/common/Later.h"

RefPtr<Scene> kelMorGameScene::createScene() { return notBuiltYet<RefPtr<Scene>>(); }
void kelMorGameScene::removeImageList() { notBuiltYet(); }
void kelMorGameScene::drawLoadingTip() { notBuiltYet(); }
void kelMorGameScene::checkTimingQuest() { notBuiltYet(); }
