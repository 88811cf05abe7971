#pragma once

#include "Classes/Components/Guild/GuildPopup.h"
#include "engine/ui/TableView.h"

class CGuildData;

namespace GuildLayer {

/// The best guilds, as the member of one sees them.
class CGuildRankingPopupLayer : public GuildPopup, public TableSource {
public:
    /// On the war office.
    static void show();
    CGuildRankingPopupLayer();
    ~CGuildRankingPopupLayer() override;
    bool init();

    void onEnter() override;

private:
    void didLoadRanking(int result);

    int numberOfCells(TableView*) override;
    Size cellSize(TableView*, int) override;
    RefPtr<TableCell> cellAt(TableView* table, int index) override;

    std::vector<RefPtr<CGuildData>> guilds_;
    RefPtr<TableView> table_;
};

}  // namespace GuildLayer
