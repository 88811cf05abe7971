#pragma once

#include "Classes/common/popups/CPopupLayer.h"
#include "engine/ui/TableView.h"

class CGuildData;

namespace GuildLayer {

/// The best guilds, as the member of one sees them.
class CGuildRankingPopupLayer : public Utility::CPopupLayer, public TableSource {
public:
    /// On the war office.
    static void show();
    CGuildRankingPopupLayer();
    ~CGuildRankingPopupLayer() override;
    bool init() override;

    void onEnter() override;
    void didTouchCloseButton();
    void didTouchCancelButton() override { didTouchCloseButton(); }

private:
    RefPtr<Node> createRootNode() const override;
    void didLoadRanking(int result);

    int numberOfCells(TableView*) override;
    Size cellSize(TableView*, int) override;
    RefPtr<TableCell> cellAt(TableView* table, int index) override;

    std::vector<RefPtr<CGuildData>> guilds_;
    RefPtr<TableView> table_;
};

}  // namespace GuildLayer
