/*
 * create() hands on what notBuiltYet gives for this layer.
 */
#include "Classes/Components/Guild/CGuildMainLayer.h"

#include "Classes/common/Later.h"

using GuildLayer::CGuildMainLayer;

RefPtr<CGuildMainLayer> CGuildMainLayer::create() { return notBuiltYet<RefPtr<CGuildMainLayer>>(); }
