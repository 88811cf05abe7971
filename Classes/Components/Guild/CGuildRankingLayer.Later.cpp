/*
 * create() hands on what notBuiltYet gives for a RefPtr of this layer.
 */
#include "Classes/Components/Guild/CGuildRankingLayer.h"

#include "Classes/common/Later.h"

using GuildLayer::CGuildRankingLayer;

RefPtr<CGuildRankingLayer> CGuildRankingLayer::create() { return notBuiltYet<RefPtr<CGuildRankingLayer>>(); }
