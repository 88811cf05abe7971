/*
 * Shows the hall with three buttons and passes each touch on to a callback of its owner. The
 * callbacks are read at the touch, so they may be set after `create`.
 */
#include "Classes/Components/Guild/joining/CGuildMainLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/common/drawing/LayoutParts.h"

namespace GuildLayer {

RefPtr<CGuildMainLayer> CGuildMainLayer::create() { return makeWith<CGuildMainLayer>(&CGuildMainLayer::init); }

bool CGuildMainLayer::init() {
    addHall(this);
    Node* root = addLayout(this, "GuildMainLayer");
    bindButton(root, "JoinButton", {this, [this] { joinCallback(); }});
    bindButton(root, "RankingButton", {this, [this] { rankingCallback(); }});
    bindButton(root, "MakeButton", {this, [this] { setupCallback(); }});
    return true;
}

}  // namespace GuildLayer
