/*
 * Shows one guild's details at once and its members when they are at hand. Setting up draws the
 * guild and an empty table; entering the scene then fetches the members, from the game's own list
 * for the player's guild or by a request for another. Both ways end in showMembers, which keeps
 * its own list and reloads the table, whose cells read from it by index.
 */
#include "Classes/Components/Guild/ranking/CGuildInfoPopupLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/emblem/GuildEmblemNode.h"
#include "Classes/Components/Guild/members/CGuildMemberNode.h"
#include "Classes/Components/Guild/ranking/GuildLists.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

void CGuildInfoPopupLayer::show(CGuildData* guild) {
    // Without a guild or its layout, initWithGuild fails and no popup opens.
    auto popup = makeWith<CGuildInfoPopupLayer>(&CGuildInfoPopupLayer::initWithGuild, guild);
    if (!popup) return;
    popup->showOnOffice(BackCode::GuildInfo);
}

// Defined here, where the guild and member records are complete types; the header only declares
// them.
CGuildInfoPopupLayer::CGuildInfoPopupLayer() = default;
CGuildInfoPopupLayer::~CGuildInfoPopupLayer() = default;

bool CGuildInfoPopupLayer::initWithGuild(CGuildData* guild) {
    if (!guild || !initWithLayout("GuildInfoPopupLayer")) return false;
    guild_ = guild;
    table_ = addTable(getRootNode(), "MemberScrollView", this);
    drawGuild();
    return true;
}

void CGuildInfoPopupLayer::drawGuild() {
    // The emblem has to exist before the details are shown, since showGuildDetails draws into it.
    // The panel owns it, 130 points above the level text.
    GuildEmblemNode* emblem = prepareGuildDetails(getRootNode(), 130);
    emblem->setScale(0.8f);
    showGuildDetails(getRootNode(), emblem, *guild_);
    showNumber(this, "RankingText", guild_->rank);
    showNumber(this, "ScoreText", guild_->score);
}

void CGuildInfoPopupLayer::onEnter() {
    CPopupLayer::onEnter();
    loadGuildMemberListFromServer();
}

// ---- Members

void CGuildInfoPopupLayer::loadGuildMemberListFromServer() {
    // The player's own members are already in the game's state, so no request is made and the
    // table fills right away.
    if (guild_->guildId == game().m_hGuildID)
        return showMembers({game().guildMembers.begin(), game().guildMembers.end()});
    CWebClient::ask(this, [this] {
        showMembers(game().otherGuildMembers);
    })->requestOtherGuildMemberList(guild_->guildId);
}

void CGuildInfoPopupLayer::showMembers(std::vector<RefPtr<CGuildMemberData>> members) {
    // The list must be replaced before the reload, because the table asks numberOfCells and cellAt
    // for the new rows.
    members_ = std::move(members);
    table_->reload();
}

int CGuildInfoPopupLayer::numberOfCells(TableView*) { return static_cast<int>(members_.size()); }
Size CGuildInfoPopupLayer::cellSize(TableView*, int) { return {0, 110}; }

RefPtr<TableCell> CGuildInfoPopupLayer::cellAt(TableView* table, int index) {
    if (RefPtr<TableCell> cell = table->usedCell()) {
        // The name must match the one given to the row below, or a used cell's row is not found.
        cell->findBelow<CGuildMemberNode>("InfoRow")->resetState(members_[index]);
        return cell;
    }
    RefPtr<TableCell> cell = TableCell::create();
    drawSprite(cell, CGuildMemberNode::create(members_[index], CGuildMemberNode::EViewState::GuildInfo),
               {.name = "InfoRow", .x = 6, .y = 107.5f, .anchor = Anchor::topLeft});
    return cell;
}

}  // namespace GuildLayer
