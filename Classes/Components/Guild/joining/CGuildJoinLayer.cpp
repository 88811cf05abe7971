/*
 * Fills the ranking screen with recommended guilds by overriding its hooks: another layout,
 * another request, another list, and a real sort. The base class calls the sort each time it
 * updates, so a change of order needs no new request.
 */
#include "Classes/Components/Guild/joining/CGuildJoinLayer.h"

#include "Classes/Components/Guild/members/CSortOrderNode.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "engine/ui/Layout.h"

#include <algorithm>

namespace GuildLayer {

RefPtr<CGuildJoinLayer> CGuildJoinLayer::create() { return makeWith<CGuildJoinLayer>(&CGuildJoinLayer::init); }

RefPtr<Node> CGuildJoinLayer::createRootNode() const { return Layouts::load("GuildJoinLayer"); }

CGuildRankingWidget::EViewState CGuildJoinLayer::rowViewState() const {
    return CGuildRankingWidget::EViewState::Recommended;
}

bool CGuildJoinLayer::init() {
    if (!CGuildRankingLayer::init()) return false;
    constexpr char score[] = "09_a_list_btn_txt02.png", level[] = "09_a_list_btn_txt07.png";
    RefPtr<CSortOrderNode> dropDown = CSortOrderNode::create();
    // The four entries match `Order` by index: 0 and 1 sort by score, 2 and 3 by level.
    dropDown->resetState({score, score, level, level});
    dropDown->callback = {this, &CGuildJoinLayer::didReceiveSortCallback};
    dropDown->setPosition(Layouts::part<Node>(getRootNode(), "OrderNode")->position());
    addChild(dropDown, 1);
    return true;
}

void CGuildJoinLayer::loadGuildListFromServer() {
    CWebClient::ask(this, &CGuildJoinLayer::didLoadGuildList)->requestGetRecommendGuildList();
}

GuildList CGuildJoinLayer::getGuildDataList() const { return game().recommendedGuilds; }

// Rows count from the bottom, so "high first" sorts upwards: scores 10, 30, 20 become 10, 20, 30,
// and 30 stands at the top. Guilds with equal keys keep their order.
void CGuildJoinLayer::sortGuildDataList(GuildList& guilds) const {
    using enum Order;
    auto key = order_ == HighScoreFirst || order_ == LowScoreFirst ? &CGuildData::score : &CGuildData::level;
    if (order_ == HighScoreFirst || order_ == HighLevelFirst)
        std::ranges::stable_sort(guilds, std::less(), key);
    else
        std::ranges::stable_sort(guilds, std::greater(), key);
}

void CGuildJoinLayer::didReceiveSortCallback(int entry) {
    order_ = static_cast<Order>(entry);
    // The selection is a row number, which would mean another guild after sorting.
    clearSelection();
    updateState();
}

}  // namespace GuildLayer
