#pragma once

#include "Classes/common/drawing/CMyTableView.h"

/// A list of the winners' emoticons, each above its taunt.
class CBattleEmoticonTableView : public CMyTableView {
public:
    RefPtr<TableCell> cellAt(TableView* table, int index) override;
    void cellTouched(TableView*, TableCell* cell) override;

private:
    static void draw_Item(Node* cell, int index);
};
