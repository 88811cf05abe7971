/*
 * Keeps a list of guilds, shows it in a table, and gives details of the selected one. The first
 * `onEnter` asks the server, and the answer, like a search result, goes through `showGuilds` to
 * `updateState`, which sorts, reloads the table and refreshes the details. Subclasses change the
 * source and the order through virtual methods. The selection is a row index into `shown_`, so it
 * must be checked against the list's size before use.
 */
#include "Classes/Components/Guild/joining/CGuildRankingLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/emblem/GuildEmblemNode.h"
#include "Classes/Components/Guild/joining/Joining.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

RefPtr<CGuildRankingLayer> CGuildRankingLayer::create() {
    return makeWith<CGuildRankingLayer>(&CGuildRankingLayer::init);
}

CGuildRankingLayer::CGuildRankingLayer() = default;
CGuildRankingLayer::~CGuildRankingLayer() = default;

RefPtr<Node> CGuildRankingLayer::createRootNode() const { return Layouts::load("GuildRankingLayer"); }

bool CGuildRankingLayer::init() {
    // Called from here and not from the constructor, where a subclass's override would not be
    // reached yet.
    root_ = createRootNode();
    if (!root_) return false;
    addHall(this);
    addChild(root_, 1);
    details_ = Layouts::part<Node>(root_, "DetailsNode");
    emblem_ = prepareGuildDetails(details_, 140);
    table_ = addTable(root_, "GuildScrollView", this);
    table_->setDelegate(this);
    prepareSearchBox();
    // Nothing is selected yet, so this hides the details and shows the hint.
    updateGuildInfo();
    return true;
}

void CGuildRankingLayer::onEnter() {
    Layer::onEnter();
    // The screen can be entered again, but the list is requested only the first time.
    if (!std::exchange(isStarted_, true)) loadGuildListFromServer();
}

// ---- The list

void CGuildRankingLayer::loadGuildListFromServer() {
    CWebClient::ask(this, &CGuildRankingLayer::didLoadGuildList)->requestGetGuildRanking();
}

void CGuildRankingLayer::didLoadGuildList(int result) {
    // After a refusal the rows stay as they were.
    if (result == 0) showGuilds(getGuildDataList());
}

void CGuildRankingLayer::showGuilds(GuildList guilds) {
    shown_ = std::move(guilds);
    updateState();
}

void CGuildRankingLayer::updateState() {
    // Sorted before the reload, because `cellAt` takes the guild from `shown_` by row number.
    sortGuildDataList(shown_);
    table_->reload();
    Layouts::part<TextWidget>(root_, "EmptyText")->setVisible(shown_.empty());
    updateGuildInfo();
}

int CGuildRankingLayer::numberOfCells(TableView*) { return static_cast<int>(shown_.size()); }
Size CGuildRankingLayer::cellSize(TableView*, int) { return CGuildRankingWidget::size; }

RefPtr<TableCell> CGuildRankingLayer::cellAt(TableView* table, int index) {
    auto [cell, row] = guildCell(table, shown_[index], rowViewState());
    // Set for unselected rows too, so that a row's look always follows `selected_`.
    row->setSelect(index == selected_);
    row->joinCallback = {this, &CGuildRankingLayer::didTouchJoinButton};
    return cell;
}

void CGuildRankingLayer::cellTouched(TableView* table, TableCell* touched) {
    // There may be no cell for the old selection, as when nothing was selected. The old row is
    // cleared first, so touching the selected row again leaves it selected.
    if (TableCell* before = table->cell(selected_)) guildRowOf(before)->setSelect(false);
    guildRowOf(touched)->setSelect(true);
    selected_ = touched->index();
    updateGuildInfo();
}

void CGuildRankingLayer::updateGuildInfo() {
    // An index left from a longer list counts as no selection: with row 4 selected and one guild
    // found, 4 < 1 fails, and the hint shows in place of the details.
    bool isShown = selected_ != nothing && selected_ < std::ssize(shown_);
    details_->setVisible(isShown);
    Layouts::part<TextWidget>(root_, "HintText")->setVisible(!isShown);
    if (!isShown) return;
    const CGuildData& guild = *shown_[selected_];
    showGuildDetails(details_, emblem_, guild);
    showText(details_, "PageText",
             formatted(localizable("CGuildRankingLayer_003"), guild.memberCount, guild.maxMemberCount));
}

void CGuildRankingLayer::didTouchJoinButton(CGuildRankingWidget* row) {
    // The guild comes from the touched row, not from the selection, so joining needs no selected
    // row.
    askToJoin(row->getGuildData(), {this, [] { Office::office().showView(OfficeView::GuildCommunity); }});
}

// ---- The search

void CGuildRankingLayer::prepareSearchBox() {
    constexpr Color4 sand{231, 182, 125};
    EditBox* box = Layouts::part<TextField>(root_, "SearchTextField")->box();
    box->setFont("", 24);
    box->setTextColor(sand);
    box->setPlaceholder(localizable("CGuildRankingLayer_000"), "RixHeadGulimEB.ttf", 18, sand);
    box->setReturnKey(EditBox::ReturnKey::Search);
    box->returned = {this, &CGuildRankingLayer::didEndEditing};
}

void CGuildRankingLayer::didEndEditing(EditBox* box, EditBox::End how) {
    if (how == EditBox::End::ByCode) return;  // the back key, or the screen is closing
    // An empty search brings back the usual list from the game state, without a new request.
    if (box->text().empty()) return showGuilds(getGuildDataList());
    CWebClient::ask(this, &CGuildRankingLayer::didFindGuild)->requestGetGuildInfo(box->text());
}

void CGuildRankingLayer::didFindGuild(int result, const Value& document) {
    // A refusal, or an answer without a guild in it, gives an empty list, and so the "empty" text.
    // A find becomes a list of one.
    bool isFound = result == 0 && document["info"].isMap();
    showGuilds(isFound ? GuildList{make<CGuildData>(document["info"])} : GuildList());
}

}  // namespace GuildLayer
