/*
 * Wires the three buttons of the loaded layout: reward and ranking go straight to their own
 * layers, while war goes through `warCallback`, which is read when the button is touched, so the
 * owner may set it after `create`.
 */
#include "Classes/Components/Guild/home/CGuildBottomLayer.h"

#include "Classes/Components/Guild/ranking/CGuildRankingPopupLayer.h"
#include "Classes/Components/Guild/rewards/CGuildRewardAlertLayer.h"
#include "Classes/common/drawing/LayoutParts.h"

namespace GuildLayer {

RefPtr<CGuildBottomLayer> CGuildBottomLayer::create() { return makeWith<CGuildBottomLayer>(&CGuildBottomLayer::init); }

bool CGuildBottomLayer::init() {
    Node* root = addLayout(this, "GuildBottomLayer");
    bindButton(root, "RewardButton", &CGuildRewardAlertLayer::show);
    bindButton(root, "RankingButton", &CGuildRankingPopupLayer::show);
    bindButton(root, "WarButton", {this, [this] { warCallback(); }});
    return true;
}

}  // namespace GuildLayer
