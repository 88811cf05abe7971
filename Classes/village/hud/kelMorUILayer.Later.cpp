/*
 * Gives each of these overlay methods a body that ignores its arguments and calls notBuiltYet. The
 * two that return a number pass on what notBuiltYet<int> gives, so it says nothing about the
 * player's gold or food.
 */
#include "Classes/village/hud/kelMorUILayer.h"

#include "Classes/common/Later.h"

void kelMorUILayer::setUIView(UIView) { notBuiltYet(); }
void kelMorUILayer::drawMyInfo() { notBuiltYet(); }
void kelMorUILayer::drawMyResource() { notBuiltYet(); }
void kelMorUILayer::drawMyRankInfo() { notBuiltYet(); }
int kelMorUILayer::GetViewGold() { return notBuiltYet<int>(); }
int kelMorUILayer::GetViewFood() { return notBuiltYet<int>(); }
void kelMorUILayer::setCountersVisible(bool) { notBuiltYet(); }
void kelMorUILayer::drawFrame(Flip) { notBuiltYet(); }
void kelMorUILayer::doSlotOpenAction(int) { notBuiltYet(); }
void kelMorUILayer::openAttackBtn() { notBuiltYet(); }
void kelMorUILayer::drawGoogleBtn(Vec2) { notBuiltYet(); }
void kelMorUILayer::drawPlatformLoginBtn() { notBuiltYet(); }
void kelMorUILayer::doActViewRank() { notBuiltYet(); }
