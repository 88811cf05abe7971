/*
 * Defines create through notBuiltYet, without using the formation; CHeroFormationLayer.cpp defines
 * the same function, so a program can link just one of the two.
 */
#include "Classes/office/defence/CHeroFormationLayer.h"

#include "Classes/common/Later.h"

using FormationLayer::CHeroFormationLayer;

RefPtr<CHeroFormationLayer> CHeroFormationLayer::create(CHeroFormationInfo*) {
    return notBuiltYet<RefPtr<CHeroFormationLayer>>();
}
