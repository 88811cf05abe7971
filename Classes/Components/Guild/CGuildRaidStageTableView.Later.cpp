/*
 * cellAt() ignores its arguments and hands on notBuiltYet's result.
 */
#include "Classes/Components/Guild/CGuildRaidStageTableView.h"

#include "Classes/common/Later.h"

RefPtr<TableCell> CGuildRaidStageTableView::cellAt(TableView*, int) { return notBuiltYet<RefPtr<TableCell>>(); }
