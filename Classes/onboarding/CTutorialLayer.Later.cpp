/*
 * Defines setPreView so that it calls notBuiltYet and ignores its arguments.
 */
#include "Classes/onboarding/CTutorialLayer.h"

#include "Classes/common/Later.h"

void CTutorialLayer::setPreView(int, int, Callback<void()>) { notBuiltYet(); }
