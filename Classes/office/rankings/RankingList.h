#pragma once

#include "Classes/Components/Guild/members/CGuildMemberNode.h"
#include "Classes/Components/Guild/ranking/RankingTable.h"

/// Ranked players: of the plunder, the time crevice, or a guild's war or raid. Each row but the player's own leads to
/// that player's armies.
class RankingList : public GuildLayer::RankingTable {
public:
    using Kind = GuildLayer::CGuildMemberNode::EViewState;
    /// Over a layout's "ScrollView", which hangs from its upper left corner. Its "ShowBestRankingButton" leads to the
    /// top.
    static RankingList* addTo(Node* root, Kind kind, int z);
    explicit RankingList(Kind kind);
    ~RankingList() override;

    struct Entry {
        int64_t rank;
        RefPtr<CGuildMemberData> member;
        RefPtr<CGuildMemberRaidData> raid = {};
    };
    /// Equal ranks keep their order.
    void setEntries(std::vector<Entry> entries);

    int numberOfCells(TableView*) override { return static_cast<int>(entries_.size()); }
    RefPtr<TableCell> cellAt(TableView* table, int index) override;

private:
    bool isOwnRow(int index) const override;

    const Kind kind_;
    std::vector<Entry> entries_;
};
