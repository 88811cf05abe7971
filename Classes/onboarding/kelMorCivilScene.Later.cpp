/*
 * Hands the request for a scene straight on to notBuiltYet.
 */
#include "Classes/onboarding/kelMorCivilScene.h"

#include "Classes/common/Later.h"

RefPtr<Scene> kelMorCivilScene::createScene() { return notBuiltYet<RefPtr<Scene>>(); }
