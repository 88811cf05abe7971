#pragma once

#include "Classes/Components/Guild/ranking/RankingTable.h"

class CGuildData;

namespace GuildLayer {

/// The guilds by their scores in the war. Each row but that of the player's guild leads to its members.
class CAllRankingLayer : public RankingTable {
public:
    static RefPtr<CAllRankingLayer> create();
    CAllRankingLayer();
    ~CAllRankingLayer() override;

    /// It shows those that have a war rank, and numbers them anew.
    void setGuildDataList(std::vector<RefPtr<CGuildData>> guilds);

    int numberOfCells(TableView*) override { return static_cast<int>(guilds_.size()); }
    RefPtr<TableCell> cellAt(TableView* table, int index) override;

private:
    bool isOwnRow(int index) const override;

    std::vector<RefPtr<CGuildData>> guilds_;
};

}  // namespace GuildLayer
