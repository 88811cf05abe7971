/*
 * Meets the calls that other code makes to the emblem editor with `notBuiltYet` and nothing else.
 */
#include "Classes/Components/Guild/emblem/GuildEmblemLayer.h"

#include "Classes/common/Later.h"

RefPtr<GuildEmblemLayer> GuildEmblemLayer::create() { return notBuiltYet<RefPtr<GuildEmblemLayer>>(); }
void GuildEmblemLayer::setViewState(ViewState) { notBuiltYet(); }
void GuildEmblemLayer::setEmblemWithData(int, int, int) { notBuiltYet(); }
