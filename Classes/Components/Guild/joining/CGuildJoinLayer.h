#pragma once

#include "Classes/Components/Guild/joining/CGuildRankingLayer.h"

namespace GuildLayer {

/// The same screen with the guilds that the server recommends, in an order that the player chooses.
class CGuildJoinLayer : public CGuildRankingLayer {
public:
    static RefPtr<CGuildJoinLayer> create();
    bool init() override;

private:
    /// The entries of its drop-down.
    enum class Order : int { HighScoreFirst, LowScoreFirst, HighLevelFirst, LowLevelFirst };

    RefPtr<Node> createRootNode() const override;
    CGuildRankingWidget::EViewState rowViewState() const override;
    void loadGuildListFromServer() override;
    GuildList getGuildDataList() const override;
    void sortGuildDataList(GuildList& guilds) const override;
    void didReceiveSortCallback(int entry);

    Order order_ = Order::HighScoreFirst;
};

}  // namespace GuildLayer
