/*
 * Reports either way of showing the pop-up and adds nothing.
 */
#include "Classes/common/SPopupLayer.h"

#include "Classes/common/Later.h"

void SPopupLayer::show(Entrance) { notBuiltYet(); }
void SPopupLayer::show(Node*, int, Entrance) { notBuiltYet(); }
