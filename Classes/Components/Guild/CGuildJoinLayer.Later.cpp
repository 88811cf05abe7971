/*
 * create() hands on what notBuiltYet gives for this layer.
 */
#include "Classes/Components/Guild/CGuildJoinLayer.h"

#include "Classes/common/Later.h"

using GuildLayer::CGuildJoinLayer;

RefPtr<CGuildJoinLayer> CGuildJoinLayer::create() { return notBuiltYet<RefPtr<CGuildJoinLayer>>(); }
