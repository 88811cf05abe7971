/*
 * Answers three methods of the map with notBuiltYet; setTouch ignores its argument.
 */
#include "Classes/village/map/kelMorWorldLayer.h"

#include "Classes/common/Later.h"

bool kelMorWorldLayer::getTouch() const { return notBuiltYet<bool>(); }
void kelMorWorldLayer::setTouch(bool) { notBuiltYet(); }
void kelMorWorldLayer::drawGateTitle() { notBuiltYet(); }
