#pragma once

#include "Classes/common/drawing/CMyTableView.h"

/// The grid of a chapter's quests, three in a row.
class LordQuestTableView : public CMyTableView {
public:
    static RefPtr<LordQuestTableView> create() { return make<LordQuestTableView>(); }

    /// Shows a chapter with this quest marked and in view. Both count from 1.
    void refresh(int chapter, int index);

    Size cellSize(TableView* table, int row) override;
    RefPtr<TableCell> cellAt(TableView* table, int row) override;

private:
    int chapter_ = 0;
    int currentIndex_ = 0;
    int questCount_ = 0;
};

/// The strip of numbered chapters.
class LordQuestChapterTableView : public CMyTableView {
public:
    static RefPtr<LordQuestChapterTableView> create() { return make<LordQuestChapterTableView>(); }

    void selectChapter(int chapter);
    Callback<void(int chapter)> touchedCallback;

    RefPtr<TableCell> cellAt(TableView* table, int index) override;
    void cellTouched(TableView*, TableCell* cell) override { touchedCallback(cell->index() + 1); }

private:
    int selectedChapter_ = 0;
};
