#include "Classes/Components/Guild/joining/CGuildMainLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "engine/ui/Layout.h"

namespace GuildLayer {

RefPtr<CGuildMainLayer> CGuildMainLayer::create() { return makeWith<CGuildMainLayer>(&CGuildMainLayer::init); }

bool CGuildMainLayer::init() {
    RefPtr<Node> root = Layouts::load("GuildMainLayer");
    if (!root) return false;
    addHall(this);
    addChild(root, 1);
    bindButton(root, "JoinButton", {this, [this] { joinCallback(); }});
    bindButton(root, "RankingButton", {this, [this] { rankingCallback(); }});
    bindButton(root, "MakeButton", {this, [this] { setupCallback(); }});
    return true;
}

}  // namespace GuildLayer
