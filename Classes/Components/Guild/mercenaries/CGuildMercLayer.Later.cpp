/*
 * Defines the layer's create() by passing on what notBuiltYet returns for its pointer type.
 */
#include "Classes/Components/Guild/mercenaries/CGuildMercLayer.h"

#include "Classes/common/Later.h"

using GuildLayer::CGuildMercLayer;

RefPtr<CGuildMercLayer> CGuildMercLayer::create() { return notBuiltYet<RefPtr<CGuildMercLayer>>(); }
