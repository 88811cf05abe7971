#include "Classes/Components/Guild/ranking/CGuildInfoPopupLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/emblem/GuildEmblemNode.h"
#include "Classes/Components/Guild/members/CGuildMemberNode.h"
#include "Classes/Components/Guild/ranking/GuildLists.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

void CGuildInfoPopupLayer::show(CGuildData* guild) {
    auto popup = makeWith<CGuildInfoPopupLayer>(&CGuildInfoPopupLayer::initWithGuild, guild);
    if (!popup) return;
    office().addChild(popup, OfficeZ::Alert, "GuildInfoPopupLayer");
    backKey().pushPopup(popup, BackCode::GuildInfo);
}

CGuildInfoPopupLayer::CGuildInfoPopupLayer() = default;
CGuildInfoPopupLayer::~CGuildInfoPopupLayer() = default;

RefPtr<Node> CGuildInfoPopupLayer::createRootNode() const { return Layouts::load("GuildInfoPopupLayer"); }

bool CGuildInfoPopupLayer::initWithGuild(CGuildData* guild) {
    if (!guild || !init()) return false;
    guild_ = guild;
    table_ = addTable(getRootNode(), "MemberScrollView", this);
    Layouts::part<Button>(getRootNode(), "CloseButton")
        ->setClickHandler({this, &CGuildInfoPopupLayer::didTouchCloseButton});
    drawGuild();
    return true;
}

void CGuildInfoPopupLayer::drawGuild() {
    using Utility::CStringFormatter::getCommaString;
    Node* root = getRootNode();
    GuildEmblemNode* emblem = prepareGuildDetails(root, 130);
    emblem->setScale(0.8f);
    showGuildDetails(root, emblem, *guild_);
    Layouts::part<TextWidget>(root, "RankingText")->setText(getCommaString(guild_->rank));
    Layouts::part<TextWidget>(root, "ScoreText")->setText(getCommaString(guild_->score));
}

void CGuildInfoPopupLayer::onEnter() {
    CPopupLayer::onEnter();
    loadGuildMemberListFromServer();
}

void CGuildInfoPopupLayer::didTouchCloseButton() {
    game().PlayEffect(Effect::Close);
    close();
}

// ---- Members

void CGuildInfoPopupLayer::loadGuildMemberListFromServer() {
    if (guild_->guildId == game().m_hGuildID)
        return showMembers({game().guildMembers.begin(), game().guildMembers.end()});
    CWebClient::ask(this, [this] {
        showMembers(game().otherGuildMembers);
    })->requestOtherGuildMemberList(guild_->guildId);
}

void CGuildInfoPopupLayer::showMembers(std::vector<RefPtr<CGuildMemberData>> members) {
    members_ = std::move(members);
    table_->reload();
}

int CGuildInfoPopupLayer::numberOfCells(TableView*) { return static_cast<int>(members_.size()); }
Size CGuildInfoPopupLayer::cellSize(TableView*, int) { return {0, 110}; }

RefPtr<TableCell> CGuildInfoPopupLayer::cellAt(TableView* table, int index) {
    if (RefPtr<TableCell> cell = table->usedCell()) {
        cell->findBelow<CGuildMemberNode>("InfoRow")->resetState(members_[index]);
        return cell;
    }
    RefPtr<TableCell> cell = TableCell::create();
    drawSprite(cell, CGuildMemberNode::create(members_[index], CGuildMemberNode::EViewState::GuildInfo),
               {.name = "InfoRow", .x = 6, .y = 107.5f, .anchor = Anchor::topLeft});
    return cell;
}

}  // namespace GuildLayer
