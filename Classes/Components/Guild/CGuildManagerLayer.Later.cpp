/*
 * create() hands on what notBuiltYet gives for a RefPtr of this layer.
 */
#include "Classes/Components/Guild/CGuildManagerLayer.h"

#include "Classes/common/Later.h"

using GuildLayer::CGuildManagerLayer;

RefPtr<CGuildManagerLayer> CGuildManagerLayer::create() { return notBuiltYet<RefPtr<CGuildManagerLayer>>(); }
