/*
 * Gives openAttackBtn a body that only calls notBuiltYet.
 */
#include "Classes/village/kelMorUILayer.h"

#include "Classes/common/Later.h"

void kelMorUILayer::openAttackBtn() { notBuiltYet(); }
