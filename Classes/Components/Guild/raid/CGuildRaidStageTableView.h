#pragma once

#include "Classes/common/drawing/CMyTableView.h"

/// The list of the guild's raids in the hunting view.
class CGuildRaidStageTableView : public CMyTableView {
public:
    static RefPtr<CGuildRaidStageTableView> create() { return make<CGuildRaidStageTableView>(); }
    void setSelectedIndex(int index) { selectedIndex_ = index; }
    /// Another raid is the chosen one. It is told where the list stands.
    void setSelectCallback(Callback<void(Vec2 offset)> callback) { selectCallback_ = std::move(callback); }

    RefPtr<TableCell> cellAt(TableView* table, int index) override;
    void cellTouched(TableView* table, TableCell* cell) override;

private:
    int selectedIndex_ = 0;
    Callback<void(Vec2)> selectCallback_;
};
