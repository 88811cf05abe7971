/*
 * Keeps a sorted list of guild members and feeds it to a table as rows. Loading first starts an
 * empty listing, which resets the title and the drop-down, and the reply then fills it through
 * `showList`. Each new list or choice in the drop-down sorts `members_` and reloads the table,
 * whose cells read from that vector by index. Virtual methods let a derived list change the rows,
 * their buttons and the text around them.
 */
#include "Classes/Components/Guild/members/CGuildMemberLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/home/GuildEvents.h"
#include "Classes/Components/Guild/members/CArmyInfoPopupLayer.h"
#include "Classes/Components/Guild/members/CSortOrderNode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace Office;

namespace GuildLayer {

// The sign of the difference is dropped, and the division cuts off the rest: 119 and 61 both give
// 1, so such members count as equal when sorted.
static int minutesAway(const CGuildMemberData& member) {
    return static_cast<int>(std::abs(game().GetCurrentGTime(member.player->lastConnectionTime)) / 60);
}

RefPtr<CGuildMemberLayer> CGuildMemberLayer::create() {
    return makeWith<CGuildMemberLayer>(&CGuildMemberLayer::initWithLayout, "GuildMemberLayer");
}

CGuildMemberLayer::CGuildMemberLayer() = default;
CGuildMemberLayer::~CGuildMemberLayer() = default;

bool CGuildMemberLayer::initWithLayout(std::string_view layout) {
    setName(layout);
    addLayout(this, layout);
    applySystemFont(Layouts::part<TextWidget>(this, "ContentText"));

    // The table and the drop-down must both exist before `beginListing`, which uses them
    // unchecked.
    table_ = addTable(this, "MemberScrollView", this);

    sortOrder_ = CSortOrderNode::create();
    sortOrder_->callback = {this, &CGuildMemberLayer::didReceiveSortCallback};
    sortOrder_->setPosition(Layouts::part<Node>(this, "SortOrderPlace")->position());
    // The high order keeps the opened drop-down above the table.
    addChild(sortOrder_, 20);
    return true;
}

void CGuildMemberLayer::onEnter() {
    Layer::onEnter();
    // `exchange` gives back the old value: false the first time, which goes on to load, and true
    // on each later entry, which stops here.
    if (std::exchange(hasEntered_, true)) return;
    // Locked before asking; the handler for the answer unlocks it again.
    lockGuildMenu();
    loadGuildMemberDataFromServer();
}

// ---- The list

void CGuildMemberLayer::loadGuildMemberDataFromServer() {
    knowsAllMembers_ = false;
    beginListing({.title = "09_a_list_title01.png",
                  .key = [](const CGuildMemberData& member) { return member.score; },
                  .keyPicture = "09_a_list_btn_txt02.png",
                  .timePicture = "09_a_list_btn_txt01.png"});
    CWebClient::ask(this, &CGuildMemberLayer::didLoadMembers)
        .whenAnswered([] {
            announceGuildState();
            unlockGuildMenu();
        })
        ->requestGuildMemberList(game().m_hGuildID);
}

void CGuildMemberLayer::didLoadMembers(int result) {
    knowsAllMembers_ = result == 0;
    // After a refusal the list stays empty, as `beginListing` left it.
    if (knowsAllMembers_) showList({game().guildMembers.begin(), game().guildMembers.end()});
}

void CGuildMemberLayer::beginListing(const Listing& listing) {
    listing_ = listing;
    // Resetting the drop-down doesn't call back, so the sort type has to be set to the first entry
    // here as well.
    sortType_ = 0;
    // The pictures go in pairs, matching the entries: 0 and 1 sort by the key, 2 and 3 by the
    // time.
    sortOrder_->resetState({listing.keyPicture, listing.keyPicture, listing.timePicture, listing.timePicture});
    auto* title = Layouts::part<Sprite>(this, "ListTitleSprite");
    title->setFrame(GetPicture(listing.title));
    placeBehind(Layouts::part<TextWidget>(this, "PageText"), title, 0);
    showList({});
}

void CGuildMemberLayer::showList(std::vector<RefPtr<CGuildMemberData>> members) {
    members_ = std::move(members);
    sortGuildMemberDataList();
    updateViewState();
}

void CGuildMemberLayer::removeGuildMemberNode(const CGuildMemberData* member) {
    // Compares pointers, so it must be given the very record that is listed; another one removes
    // nothing. The rest keep their order and need no sorting.
    std::erase(members_, member);
    table_->reload(TableView::Scroll::Stay);
    updateViewState();
}

void CGuildMemberLayer::didReceiveSortCallback(int entry) {
    sortType_ = entry;
    sortGuildMemberDataList();
}

void CGuildMemberLayer::sortGuildMemberDataList() {
    // Entry 0 sorts by the key upwards, 1 by the key downwards, 2 by the minutes upwards and 3 by
    // the minutes downwards. With entry 1, scores of 10, 30 and 20 become 30, 20, 10.
    auto key = sortType_ < 2 ? listing_.key : minutesAway;
    bool descends = sortType_ % 2 == 1;
    // Being stable, it leaves members with equal keys in the order of the sort before.
    std::ranges::stable_sort(members_, [=](const CGuildMemberData* a, const CGuildMemberData* b) {
        return descends ? key(*a) > key(*b) : key(*a) < key(*b);
    });
    table_->reload();
}

void CGuildMemberLayer::updateViewState() {
    const CGuildData* guild = game().GetPlayerGuildData();
    // Without a guild record the notice and the count keep their old text.
    if (!guild) return;
    showNotice(this, *guild);
    showText(this, "PageText", formatted("(%ld/%d)", members_.size(), guild->maxMemberCount));
}

// ---- Rows

RefPtr<TableCell> CGuildMemberLayer::cellAt(TableView* table, int index) {
    constexpr float margin = 10;
    RefPtr<TableCell> cell = table->usedCell();
    if (!cell) cell = TableCell::create();
    // A row keeps the looks of the list that it was made for.
    int tag = static_cast<int>(rowState());
    // A used cell may hold a row made for another row state. Its tag then differs, and the row is
    // built anew, since a row's layout is fixed when it is created.
    if (!cell->childByTag(tag)) {
        cell->removeAllChildren();
        RefPtr<CGuildMemberNode> row = createGuildMemberNode();
        // Leaves the margin at both sides: a table 800 wide gets rows of 780.
        row->widenTo(table->width() - 2 * margin);
        drawSprite(cell, row, {.x = margin, .y = rowHeight - 2.5f, .tag = tag, .anchor = Anchor::topLeft});
    }
    auto* row = cell->child<CGuildMemberNode>(tag);
    // Must come before `resetState`, which is what passes the active state on to the buttons.
    row->setActive(isActive(*members_[index]));
    row->resetState(members_[index]);
    return cell;
}

RefPtr<CGuildMemberNode> CGuildMemberLayer::createGuildMemberNode() {
    // Created without a member; `cellAt` fills it in.
    RefPtr<CGuildMemberNode> row = CGuildMemberNode::create(nullptr, rowState());
    row->armyInfoCallback = [](CGuildMemberNode* touched) {
        // The member is read from the row at the touch, because by then the row may have been
        // reused for someone else.
        CArmyInfoPopupLayer::show(touched->getGuildMemberData(), CArmyInfoPopupLayer::EViewState::Player);
    };
    return row;
}

bool CGuildMemberLayer::isActive(const CGuildMemberData& member) const {
    // Compares addresses, not ids: the player's own row is inactive only while the list holds the
    // same object as the game state.
    return &member != game().GetPlayerGuildMemberData();
}

}  // namespace GuildLayer
