/*
 * create() hands on what notBuiltYet gives for a RefPtr of this layer.
 */
#include "Classes/Components/Guild/CGuildCommunityLayer.h"

#include "Classes/common/Later.h"

using GuildLayer::CGuildCommunityLayer;

RefPtr<CGuildCommunityLayer> CGuildCommunityLayer::create() { return notBuiltYet<RefPtr<CGuildCommunityLayer>>(); }
