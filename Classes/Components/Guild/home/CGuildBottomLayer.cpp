#include "Classes/Components/Guild/home/CGuildBottomLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/ranking/CGuildRankingPopupLayer.h"
#include "Classes/Components/Guild/rewards/CGuildRewardAlertLayer.h"
#include "engine/ui/Layout.h"

namespace GuildLayer {

RefPtr<CGuildBottomLayer> CGuildBottomLayer::create() { return makeWith<CGuildBottomLayer>(&CGuildBottomLayer::init); }

bool CGuildBottomLayer::init() {
    RefPtr<Node> root = Layouts::load("GuildBottomLayer");
    if (root) addChild(root);
    bindButton(root, "RewardButton", &CGuildRewardAlertLayer::show);
    bindButton(root, "RankingButton", &CGuildRankingPopupLayer::show);
    bindButton(root, "WarButton", {this, [this] { warCallback(); }});
    return true;
}

}  // namespace GuildLayer
