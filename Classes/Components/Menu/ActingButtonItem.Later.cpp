/*
 * Gives four of the button's methods bodies that do nothing but call notBuiltYet().
 */
#include "Classes/Components/Menu/ActingButtonItem.h"

#include "Classes/common/Later.h"

void ActingButtonItem::setHeroId(int) { notBuiltYet(); }
void ActingButtonItem::drawActingInfo() { notBuiltYet(); }
void ActingButtonItem::onTimer() { notBuiltYet(); }
void ActingButtonItem::offTimer() { notBuiltYet(); }
