/*
 * Fills two tables of the quest pop-up: a grid with the quests of one chapter and a strip of
 * chapter numbers. refresh() and selectChapter() store what is current and then reload, and the
 * cells are built from those stored values. Building a grid cell also marks its mission as seen.
 */
#include "Classes/Components/Popup/lord/LordQuestTableView.h"

#include "Classes/Components/Popup/lord/LordQuestCell.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/data/Format.h"

#include <algorithm>

// ---- The grid

void LordQuestTableView::refresh(int chapter, int index) {
    constexpr int firstThatScrolls = 9;
    // Rounds up, so a started row counts: 7 quests at three in a row need 3 rows.
    auto rowsOf = [this](int quests) { return (quests + itemsPerRow() - 1) / itemsPerRow(); };
    chapter_ = chapter;
    currentIndex_ = index;
    questCount_ = tables().getLordQuestSizeWithChapter(chapter);
    setMaxSell(rowsOf(questCount_));
    TableView* table = tableView();
    // The reload comes before the scrolling, which needs the container's height for the new
    // chapter.
    table->reload();
    if (index < firstThatScrolls) return;
    // The height is taken from row 1 because row 0 is 5 higher. Quest 10 stands in the fourth row:
    // with rows of 118 that is 472, and a container of 595 gives an offset of -123. minOffset()
    // keeps it from going beyond the table's end.
    float above = cellSize(table, 1).height * static_cast<float>(rowsOf(index));
    table->setOffset({0, std::max(above - table->container()->height(), table->minOffset().y)});
}

Size LordQuestTableView::cellSize(TableView* table, int row) {
    Size size = CMyTableView::cellSize(table, row);
    return {size.width, size.height + (row == 0 ? 5 : 0)};
}

RefPtr<TableCell> LordQuestTableView::cellAt(TableView* table, int row) {
    using Type = LordQuestCell::Type;
    // The base size leaves out the extra 5 of the first row, so its cell is built like the others.
    Size size = CMyTableView::cellSize(table, row);
    auto cell = TableCell::create(size);
    for (int column = 0; column < itemsPerRow(); ++column) {
        // Quests count from 1 across the rows: row 2, column 1 gives 8. The last row ends early
        // when the quests run out.
        int number = itemsPerRow() * row + column + 1;
        if (number > questCount_) break;
        int id = tables().getLordQuestID(chapter_, number);
        CMissionData* mission = game().missions.find(id);
        if (mission) mission->newlyCompleted = false;
        // Quests before the current one count as done even without a mission. A claimed current
        // quest is done too, not current.
        bool isDone = number < currentIndex_ || (mission && mission->rewardStep >= RewardStep::Claimed);
        Type type = isDone ? Type::Done : number == currentIndex_ ? Type::Current : Type::Locked;
        auto quest = LordQuestCell::createWithType(type, number, tables().getQuestData(id, 0),
                                                   localizable(tables().getQuestData(id)["Text"]["Name"].text()));
        // Centres the quest in its column: at a width of 116 the middles are 58, 174 and 290.
        drawSprite(cell, quest, {.x = size.width * (static_cast<float>(column) + 0.5f)});
    }
    return cell;
}

// ---- The strip

void LordQuestChapterTableView::selectChapter(int chapter) {
    selectedChapter_ = chapter;
    // The strip keeps its scroll position, so a touched chapter doesn't move away under the
    // finger.
    tableView()->reload(TableView::Scroll::Stay);
}

RefPtr<TableCell> LordQuestChapterTableView::cellAt(TableView* table, int index) {
    auto cell = TableCell::create(cellSize(table, index));
    int chapter = index + 1;
    // An index past the last chapter still gets a cell, but an empty one.
    if (chapter > tables().getLordQuestData().size()) return cell;
    Node* button = drawSprite(cell, "00_b_step_pagebtn.png", {.name = formatted("ChapterButton%d", chapter)});
    _putStr(button, center, center, formatted("%d", chapter),
            {.size = 20, .color = chapter == selectedChapter_ ? Color4{251, 249, 145} : Color4{42, 3, 3}});
    return cell;
}
