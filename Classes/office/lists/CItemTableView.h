#pragma once

#include "Classes/common/drawing/CMyTableView.h"
#include "Classes/office/equipment/ItemRules.h"

/// The office's `itemList` in rows of four. Each box tells what wearing its item would gain or lose: for the office's
/// hero, or for an army card. It only draws, and follows the items' locks by itself.
class CItemTableView : public CMyTableView {
public:
    static constexpr int columns = 4;
    static constexpr Size boxSize{152, 214};
    /// An event: something about the items has changed, but not which ones are listed.
    static constexpr std::string_view itemsChanged = "UpdateItemTableViewState";

    /// With empty boxes up to the size of the inventory. Without an army it compares with what the hero wears.
    static RefPtr<CItemTableView> create(Rect view, int inventorySize, CArmyData* army = nullptr, float scale = 1);
    CItemTableView(CArmyData* army, float scale);
    ~CItemTableView() override;

    /// Draws the rows anew, and stays where it is.
    void refresh();

    RefPtr<TableCell> cellAt(TableView* table, int row) override;

private:
    void draw_Item(Node* row, const CEquipItem& item, const Office::WornItems& worn, Vec2 place) const;
    void drawArrows(Node* box, const CEquipItem& item, const Office::WornItems& worn) const;
    bool isDimmed(const CEquipItem& item) const;

    RefPtr<CArmyData> armyData_;
    float equipItemScale_;
};
