/*
 * Gives three functions of `IntroScene` bodies that only call `notBuiltYet`.
 */
#include "Classes/app/IntroScene.h"

#include "Classes/common/Later.h"

RefPtr<Scene> IntroScene::createScene() { return notBuiltYet<RefPtr<Scene>>(); }
IntroScene* IntroScene::running() { return notBuiltYet<IntroScene*>(); }
void IntroScene::initRestart() { notBuiltYet(); }
