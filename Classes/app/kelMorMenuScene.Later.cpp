#include "Classes/app/kelMorMenuScene.h"

#include "Classes/common/Later.h"

void kelMorMenuScene::checkLoginMode() { notBuiltYet(); }
