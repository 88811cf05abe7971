#pragma once

#include "Classes/common/drawing/CMyTableView.h"

#include <string>
#include <vector>

/// The column of packages in the package pop-up: the chosen one in its colours, the others dark. Give it its pictures
/// before `setTableView`. The rows are called "Package_0" and so on.
class BmPackageTableView : public CMyTableView {
public:
    static RefPtr<BmPackageTableView> create() { return make<BmPackageTableView>(); }

    std::vector<std::string> pictures;
    int selectedIndex = 0;
    /// Called when the player has chosen another row.
    void setSelectCallback(Callback<void(BmPackageTableView*)> selected) { selected_ = std::move(selected); }
    /// It stays where it was scrolled to.
    void refresh();

private:
    RefPtr<TableCell> cellAt(TableView* table, int index) override;
    void cellTouched(TableView* table, TableCell* cell) override;

    Callback<void(BmPackageTableView*)> selected_;
};
