/*
 * create() hands on what notBuiltYet gives for a RefPtr of this layer.
 */
#include "Classes/Components/Guild/GuildDailyDungeonStageChoiceLayer.h"

#include "Classes/common/Later.h"

RefPtr<GuildDailyDungeonStageChoiceLayer> GuildDailyDungeonStageChoiceLayer::create() {
    return notBuiltYet<RefPtr<GuildDailyDungeonStageChoiceLayer>>();
}
