#include "Classes/Components/Guild/joining/CGuildJoinLayer.h"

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
    return true;
}

void CGuildJoinLayer::loadGuildListFromServer() {
    CWebClient::ask(this, &CGuildJoinLayer::didLoadGuildList)->requestGetRecommendGuildList();
}

GuildList CGuildJoinLayer::getGuildDataList() const {
    using enum Order;
    GuildList guilds = CGlobalData::getInstance()->recommendedGuilds;
    auto key = order_ == HighScoreFirst || order_ == LowScoreFirst ? &CGuildData::score : &CGuildData::level;
    if (order_ == HighScoreFirst || order_ == HighLevelFirst)
        std::ranges::stable_sort(guilds, std::less(), key);
    else
        std::ranges::stable_sort(guilds, std::greater(), key);
    return guilds;
}

void CGuildJoinLayer::didReceiveSortCallback(int entry) {
    order_ = static_cast<Order>(entry);
    clearSelection();
    updateState();
}

}  // namespace GuildLayer
