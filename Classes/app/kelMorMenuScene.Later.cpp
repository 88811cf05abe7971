/*
 * Routes the title's login steps, from choosing the mode to connecting, to one shared call,
 * notBuiltYet, without touching any state.
 */
#include "Classes/app/kelMorMenuScene.h"

#include "Classes/common/Later.h"

void kelMorMenuScene::checkLoginMode() { notBuiltYet(); }
void kelMorMenuScene::drawLoginSelectorButton() { notBuiltYet(); }
void kelMorMenuScene::drawLoginButton() { notBuiltYet(); }
void kelMorMenuScene::drawGuestLoginPopup() { notBuiltYet(); }
void kelMorMenuScene::connectServer() { notBuiltYet(); }
