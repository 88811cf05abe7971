#pragma once

#include "Classes/Components/Guild/members/CGuildMemberNode.h"
#include "engine/ui/TableView.h"

/// The ranked players of the plunder or the time crevice, the best at the top. Each row but the player's own leads to
/// that player's armies.
class RankingList : public Node, public TableSource {
public:
    using Kind = GuildLayer::CGuildMemberNode::EViewState;
    /// Over a layout's "ScrollView", which hangs from its upper left corner. Its "ShowBestRankingButton" leads to the
    /// top.
    static RankingList* addTo(Node* root, Kind kind, int z);
    RankingList();
    ~RankingList() override;

    struct Entry {
        int64_t rank;
        RefPtr<CGuildMemberData> member;
    };
    /// Equal ranks keep their order.
    void setEntries(std::vector<Entry> entries);

    /// Brings a row, counted from the top, as near to the middle as it can get.
    void adjustFocus(int row);
    /// To the top when he is not listed.
    void focusOnPlayer();

    int numberOfCells(TableView*) override { return static_cast<int>(entries_.size()); }
    Size cellSize(TableView*, int) override { return {0, rowHeight}; }
    RefPtr<TableCell> cellAt(TableView* table, int index) override;

private:
    static constexpr float rowHeight = 110;

    Kind kind_ = Kind::PvpRanking;
    std::vector<Entry> entries_;
    RefPtr<TableView> table_;
};
