#pragma once

#include "Classes/common/drawing/CMyTableView.h"

/// The list of hunts. Scripts press its rows as "Hunt3".
class CStageTableView : public CMyTableView {
public:
    static RefPtr<CStageTableView> create() { return make<CStageTableView>(); }
    /// What opens a hunt, as its row says while it is closed.
    static std::string conditionOf(const Value& hunt);
    /// Another hunt is the chosen one of the stage record. It is told where the list stands.
    void setSelectCallback(Callback<void(Vec2 offset)> callback) { selectCallback_ = std::move(callback); }

    RefPtr<TableCell> cellAt(TableView* table, int index) override;
    void cellTouched(TableView* table, TableCell* cell) override;

private:
    Callback<void(Vec2)> selectCallback_;
};
