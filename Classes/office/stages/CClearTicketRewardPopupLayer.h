#pragma once

#include "Classes/common/popups/CPopupLayer.h"
#include "engine/ui/TableView.h"

class CStageRewardInfo;
class Sprite;

namespace WarLayer {

/// What the sweeps of a stage have brought, a row for each. Without sweeps it is an empty frame for others to fill.
class CClearTicketRewardPopupLayer : public Utility::CPopupLayer, public TableSource {
public:
    static RefPtr<CClearTicketRewardPopupLayer> create(int sweeps);
    CClearTicketRewardPopupLayer();
    ~CClearTicketRewardPopupLayer() override;
    /// On the running scene.
    void show();
    /// Fills the next row.
    void addRewardNode(CStageRewardInfo* reward);

    Node* getContainer() const;
    Sprite* getTitleImage() const;
    void didTouchCancelButton() override { close(); }  // silently

private:
    bool initWithSweeps(int sweeps);
    void drawRows();

    int numberOfCells(TableView*) override { return sweepCount_; }
    Size cellSize(TableView* table, int) override { return {table->width(), 310}; }
    RefPtr<TableCell> cellAt(TableView* table, int index) override;

    int sweepCount_ = 0;
    std::vector<RefPtr<CStageRewardInfo>> rewards_;
    RefPtr<TableView> tableView_;
};

}  // namespace WarLayer
