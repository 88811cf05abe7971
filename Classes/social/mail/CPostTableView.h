#pragma once

#include "Classes/common/drawing/CMyTableView.h"

class Label;

/// The rows of the mail box. It follows the game state's mails by itself, and drops those that have expired.
class CPostTableView : public CMyTableView {
public:
    static RefPtr<CPostTableView> create();
    CPostTableView();
    ~CPostTableView() override;

    RefPtr<TableCell> cellAt(TableView* table, int index) override;

private:
    bool init() override;
    /// It stays where it is scrolled to.
    void refresh();

    RefPtr<Label> count_;
    RefPtr<Label> emptyNote_;
};
