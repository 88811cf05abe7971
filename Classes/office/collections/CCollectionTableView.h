#pragma once

#include "Classes/common/drawing/CMyTableView.h"
#include "Classes/office/collections/Collections.h"

/// The list of a collection: army sets, two in a row, or rows of items. What the player has never owned is dark.
class CCollectionTableView : public CMyTableView {
public:
    static RefPtr<CCollectionTableView> create(Size view, std::vector<Office::ArmySet> sets);
    static RefPtr<CCollectionTableView> create(Size view, std::vector<Office::ItemRow> rows);

    /// Opens the card or item at a point of the screen, if there is one.
    void openDetailAt(Vec2 point) const;

    RefPtr<TableCell> cellAt(TableView* table, int row) override;

private:
    std::vector<Office::ArmySet> sets_;
    std::vector<Office::ItemRow> itemRows_;
};
