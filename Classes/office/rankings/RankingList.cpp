#include "Classes/office/rankings/RankingList.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/members/CArmyInfoPopupLayer.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/net/CWebClient.h"
#include "engine/ui/Layout.h"

#include <algorithm>

using GuildLayer::CArmyInfoPopupLayer;
using GuildLayer::CGuildMemberNode;

namespace {

constexpr int rowTag = 2;

bool isPlayer(const RankingList::Entry& entry) {
    return entry.member->player->accountId == CWebClient::getInstance()->accountId;
}

}  // namespace

RankingList::RankingList() = default;
RankingList::~RankingList() = default;

RankingList* RankingList::addTo(Node* root, Kind kind, int z) {
    auto list = make<RankingList>();
    list->kind_ = kind;
    Node* place = Layouts::part<Node>(root, "ScrollView");
    list->table_ = TableView::create(list.get(), place->contentSize());
    list->table_->setOrder(TableView::Order::TopDown);
    list->addChild(list->table_);
    list->setPosition(place->position() - Vec2{0, place->height()});
    root->addChild(list, z, "RankingList");
    GuildLayer::bindButton(root, "ShowBestRankingButton", {list, [list = list.get()] { list->adjustFocus(0); }});
    return list;
}

void RankingList::setEntries(std::vector<Entry> entries) {
    entries_ = std::move(entries);
    std::ranges::stable_sort(entries_, {}, &Entry::rank);
    table_->reload();
}

RefPtr<TableCell> RankingList::cellAt(TableView* table, int index) {
    const Entry& entry = entries_[index];
    RefPtr<TableCell> cell = table->usedCell();
    if (!cell) {
        cell = TableCell::create();
        auto row = CGuildMemberNode::create(nullptr, kind_);
        row->armyInfoCallback = {this, [this](CGuildMemberNode* touched) {
                                     using enum CArmyInfoPopupLayer::EViewState;
                                     CArmyInfoPopupLayer::show(touched->getGuildMemberData(),
                                                               kind_ == Kind::CreviceRanking ? CreviceRun : Player);
                                 }};
        drawSprite(cell, row, {.x = 2.5f, .y = rowHeight - 2.5f, .tag = rowTag, .anchor = Anchor::topLeft});
    }
    auto* row = cell->child<CGuildMemberNode>(rowTag);
    row->setActive(!isPlayer(entry));
    row->setRanking(static_cast<int>(entry.rank));
    row->resetState(entry.member);
    return cell;
}

void RankingList::adjustFocus(int row) {
    float content = table_->innerSize().height, view = table_->height();
    if (content <= view) return;
    float below = content - (static_cast<float>(row) + 0.5f) * rowHeight - view / 2;
    table_->stopScrolling();
    table_->animateOffset({table_->offset().x, -std::clamp(below, 0.f, content - view)}, 0.15f);
}

void RankingList::focusOnPlayer() {
    auto own = std::ranges::find_if(entries_, isPlayer);
    adjustFocus(own == entries_.end() ? 0 : static_cast<int>(own - entries_.begin()));
}
