#pragma once

#include "Classes/common/drawing/CMyTableView.h"

/// The merchant's slots, one a row. They are called "Slot_0" and so on, their buttons "BuyButton_00".
class CSecretTableView : public CMyTableView {
public:
    static RefPtr<CSecretTableView> create() { return make<CSecretTableView>(); }

    Callback<void(int slot)> buyCallback;
    /// A slot was touched that is open, or the next to be opened.
    Callback<void(int slot)> talkCallback;
    /// With as many rows as he has now.
    void refresh();

private:
    RefPtr<TableCell> cellAt(TableView* table, int slot) override;
    void cellTouched(TableView* table, TableCell* cell) override;
    void ButtonCB(Node* button);
};
