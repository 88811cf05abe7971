#include "Classes/app/kelMorMenuScene.h"

#include "Classes/common/Later.h"

RefPtr<Scene> kelMorMenuScene::createScene() { return notBuiltYet<RefPtr<Scene>>(); }
void kelMorMenuScene::checkLoginMode() { notBuiltYet(); }
