/*
 * Answers a request for the founding screen with `notBuiltYet` alone.
 */
#include "Classes/Components/Guild/founding/GuildFoundLayer.h"

#include "Classes/common/Later.h"

RefPtr<GuildFoundLayer> GuildFoundLayer::create() { return notBuiltYet<RefPtr<GuildFoundLayer>>(); }
