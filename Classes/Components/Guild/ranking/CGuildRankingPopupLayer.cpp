/*
 * Lists the ranked guilds in a popup and opens a guild's details from its row. Each time the popup
 * enters the scene it asks the server for the ranking; a successful answer makes it take the
 * ranked guilds from the game's state and reload the table. The rows come from guildCell, which
 * reuses cells, so cellAt sets again whatever depends on the guild.
 */
#include "Classes/Components/Guild/ranking/CGuildRankingPopupLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/ranking/CGuildInfoPopupLayer.h"
#include "Classes/Components/Guild/ranking/GuildLists.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

void CGuildRankingPopupLayer::show() {
    auto popup = makeWith<CGuildRankingPopupLayer>(&CGuildRankingPopupLayer::init);
    popup->showOnOffice();
}

CGuildRankingPopupLayer::CGuildRankingPopupLayer() = default;
CGuildRankingPopupLayer::~CGuildRankingPopupLayer() = default;

bool CGuildRankingPopupLayer::init() {
    if (!initWithLayout("GuildRankingPopupLayer")) return false;
    table_ = addTable(getRootNode(), "RankingScrollView", this);
    Node* background = addFrame("GuildRankingBackgroundLayer", localizable("CGuildRankingPopupLayer_000"));
    // Without tabs there is room for a higher box, which the layout brings.
    Layouts::part<ImageView>(background, "InnerBoxImageView")->setVisible(false);
    return true;
}

void CGuildRankingPopupLayer::onEnter() {
    CPopupLayer::onEnter();
    CWebClient::ask(this, &CGuildRankingPopupLayer::didLoadRanking)->requestGetGuildRanking();
}

void CGuildRankingPopupLayer::didLoadRanking(int result) {
    // After a failed request the list stays as it was.
    if (result != 0) return;
    // Sorted with the greatest rank number first, which puts the best guild last, as this table
    // fills from the bottom.
    guilds_ = rankedGuilds();
    table_->reload();
}

int CGuildRankingPopupLayer::numberOfCells(TableView*) { return static_cast<int>(guilds_.size()); }
Size CGuildRankingPopupLayer::cellSize(TableView*, int) { return CGuildRankingWidget::size; }

RefPtr<TableCell> CGuildRankingPopupLayer::cellAt(TableView* table, int index) {
    auto [cell, row] = guildCell(table, guilds_[index], CGuildRankingWidget::EViewState::RankingPopup);
    // Set for every row, not just the player's own: a used cell may have been grey for his guild
    // before it shows another.
    row->setActive(guilds_[index]->guildId != game().m_hGuildID);
    // The guild is read from the row at the moment of the touch, so the callback stays right after
    // the cell has been given another guild.
    row->infoCallback = [](CGuildRankingWidget* touched) { CGuildInfoPopupLayer::show(touched->getGuildData()); };
    return cell;
}

}  // namespace GuildLayer
