/*
 * Gives removeImageList a body that only calls notBuiltYet.
 */
#include "Classes/village/kelMorGameScene.h"

#include "Classes/common/Later.h"

void kelMorGameScene::removeImageList() { notBuiltYet(); }
