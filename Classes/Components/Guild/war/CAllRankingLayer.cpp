/*
 * Lists the guilds by war score, best first, as the rows of a table. A list handed to
 * setGuildDataList is filtered, sorted and renumbered before the reload, so that cellAt and
 * isOwnRow can index guilds_ by row.
 */
#include "Classes/Components/Guild/war/CAllRankingLayer.h"

#include "Classes/Components/Guild/ranking/CGuildInfoPopupLayer.h"
#include "Classes/Components/Guild/ranking/GuildLists.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"

#include <algorithm>

namespace GuildLayer {

RefPtr<CAllRankingLayer> CAllRankingLayer::create() { return make<CAllRankingLayer>(); }
CAllRankingLayer::CAllRankingLayer() { loadLayout("AllRankingLayer"); }
CAllRankingLayer::~CAllRankingLayer() = default;

void CAllRankingLayer::setGuildDataList(std::vector<RefPtr<CGuildData>> guilds) {
    guilds_ = std::move(guilds);
    std::erase_if(guilds_, [](const CGuildData* guild) { return guild->siegeRank <= 0; });
    // Of two with the same score, the later one stands above.
    std::ranges::stable_sort(guilds_, {}, &CGuildData::siegeScore);
    std::ranges::reverse(guilds_);
    // The new numbers go into the shared records themselves, in place of the ranks they came with.
    // Scores 50, 80, 50 of guilds A, B, C become B 1, C 2, A 3.
    for (int rank = 0; CGuildData * guild : guilds_) guild->siegeRank = ++rank;
    reload();
}

RefPtr<TableCell> CAllRankingLayer::cellAt(TableView* table, int index) {
    auto [cell, row] = guildCell(table, guilds_[index], CGuildRankingWidget::EViewState::WarRanking);
    row->infoCallback = [](CGuildRankingWidget* touched) { CGuildInfoPopupLayer::show(touched->getGuildData()); };
    row->setActive(!isOwnRow(index));
    return cell;
}

bool CAllRankingLayer::isOwnRow(int index) const { return guilds_[index]->guildId == game().m_hGuildID; }

}  // namespace GuildLayer
