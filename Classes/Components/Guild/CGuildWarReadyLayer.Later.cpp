/*
 * create() hands on what notBuiltYet gives for a RefPtr of this layer.
 */
#include "Classes/Components/Guild/CGuildWarReadyLayer.h"

#include "Classes/common/Later.h"

using GuildLayer::CGuildWarReadyLayer;

RefPtr<CGuildWarReadyLayer> CGuildWarReadyLayer::create() { return notBuiltYet<RefPtr<CGuildWarReadyLayer>>(); }
