/*
 * create() hands on what notBuiltYet gives for a RefPtr of this layer.
 */
#include "Classes/Components/Guild/CGuildRaidReadyLayer.h"

#include "Classes/common/Later.h"

using GuildLayer::CGuildRaidReadyLayer;

RefPtr<CGuildRaidReadyLayer> CGuildRaidReadyLayer::create() { return notBuiltYet<RefPtr<CGuildRaidReadyLayer>>(); }
