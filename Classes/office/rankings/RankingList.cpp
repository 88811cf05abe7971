/*
 * Shows ranked players in a table whose rows are reused while scrolling. setEntries sorts the
 * entries and reloads, after which cellAt fills a row from the entry at its index. The kind is
 * fixed for the list's life, so a reused row always suits it.
 */
#include "Classes/office/rankings/RankingList.h"

#include "Classes/Components/Guild/members/CArmyInfoPopupLayer.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/net/CWebClient.h"

#include <algorithm>

using GuildLayer::CArmyInfoPopupLayer;
using GuildLayer::CGuildMemberNode;

RankingList::RankingList(Kind kind) : kind_(kind) {}
RankingList::~RankingList() = default;

// The root owns the list as its child, so the returned pointer is good only while the list hangs
// there.
RankingList* RankingList::addTo(Node* root, Kind kind, int z) {
    auto list = make<RankingList>(kind);
    list->addTableOver(root, "ScrollView");
    root->addChild(list, z, "RankingList");
    bindButton(root, "ShowBestRankingButton", {list, &RankingList::adjustFocusOnTop});
    return list;
}

// Replaces all former entries. The reload is needed because the cells are filled by index.
void RankingList::setEntries(std::vector<Entry> entries) {
    entries_ = std::move(entries);
    std::ranges::stable_sort(entries_, {}, &Entry::rank);
    reload();
}

RefPtr<TableCell> RankingList::cellAt(TableView* table, int index) {
    constexpr int rowTag = 2;
    const Entry& entry = entries_[index];
    RefPtr<TableCell> cell = table->usedCell();
    if (!cell) {
        cell = TableCell::create();
        auto row = CGuildMemberNode::create(nullptr, kind_);
        // Asks the touched row for its member instead of capturing one, since the row later serves
        // other entries.
        row->armyInfoCallback = {this, [this](CGuildMemberNode* touched) {
                                     using enum CArmyInfoPopupLayer::EViewState;
                                     CArmyInfoPopupLayer::show(touched->getGuildMemberData(),
                                                               kind_ == Kind::CreviceRanking ? CreviceRun : Player);
                                 }};
        drawSprite(cell, row, {.x = 2.5f, .y = rowHeight - 2.5f, .tag = rowTag, .anchor = Anchor::topLeft});
    }
    auto* row = cell->child<CGuildMemberNode>(rowTag);
    row->setActive(!isOwnRow(index));
    row->setGuildMemberRaidData(entry.raid);
    row->setRanking(static_cast<int>(entry.rank));
    row->resetState(entry.member);
    return cell;
}

// Needs an entry with both member and player set.
bool RankingList::isOwnRow(int index) const {
    return entries_[index].member->player->accountId == CWebClient::getInstance()->accountId;
}
