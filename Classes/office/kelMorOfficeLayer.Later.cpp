#include "Classes/office/kelMorOfficeLayer.h"

#include "Classes/common/Later.h"

void kelMorOfficeLayer::ButtonCB(Node*) { notBuiltYet(); }
void kelMorOfficeLayer::stopSchedule() { notBuiltYet(); }
void kelMorOfficeLayer::drawCollection_armyList(Node*, int) { notBuiltYet(); }
