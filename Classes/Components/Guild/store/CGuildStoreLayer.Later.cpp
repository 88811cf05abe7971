/*
 * Defines the store tab's create() by passing its return type to notBuiltYet.
 */
#include "Classes/Components/Guild/store/CGuildStoreLayer.h"

#include "Classes/common/Later.h"

using GuildLayer::CGuildStoreLayer;

RefPtr<CGuildStoreLayer> CGuildStoreLayer::create() { return notBuiltYet<RefPtr<CGuildStoreLayer>>(); }
