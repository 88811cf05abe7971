/*
 * Supplies the guild lists and detail panels with shared pieces: the sorted ranking, rows in
 * reusable cells, and the filling of a panel. A panel is prepared once, which creates its emblem,
 * and can then be filled for one guild after another.
 */
#include "Classes/Components/Guild/ranking/GuildLists.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/emblem/GuildEmblemNode.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/ui/Layout.h"
#include "engine/ui/TableView.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

namespace GuildLayer {

GuildList rankedGuilds() {
    GuildList ranked;
    for (CGuildData* guild : game().guilds)
        if (guild->rank > 0) ranked.push_back(guild);
    // Guilds ranked 2, 1 and 3 come out as 3, 2, 1; those of equal rank keep the order they had.
    std::ranges::stable_sort(ranked, std::greater(), &CGuildData::rank);
    return ranked;
}

// The view state counts only for a new row. A used one keeps the state it was made with, so one
// table should stay with one state.
GuildCell guildCell(TableView* table, CGuildData* guild, CGuildRankingWidget::EViewState viewState) {
    RefPtr<TableCell> cell = table->usedCell();
    if (cell) {
        guildRowOf(cell)->resetState(guild);
    } else {
        cell = TableCell::create();
        cell->addChild(CGuildRankingWidget::create(guild, viewState));
    }
    return {cell, guildRowOf(cell)};
}

// Relies on the name that initWithGuild gives the row.
CGuildRankingWidget* guildRowOf(TableCell* cell) { return cell->findBelow<CGuildRankingWidget>("GuildRankingWidget"); }

void showGuildDetails(Node* panel, GuildEmblemNode* emblem, const CGuildData& guild) {
    showText(panel, "NameText", guild.name);
    showNotice(panel, guild);
    showText(panel, "LevelText", formatted("Lv.%d", guild.level));
    Layouts::part<Sprite>(panel, "FreeJoinSprite")->setVisible(guild.openJoin);
    showEmblem(emblem, guild);
}

GuildEmblemNode* prepareGuildDetails(Node* panel, float emblemHeight) {
    for (const char* typed : {"NameText", "ContentText"}) applySystemFont(Layouts::part<TextWidget>(panel, typed));
    auto* level = Layouts::part<TextWidget>(panel, "LevelText");
    RefPtr<GuildEmblemNode> emblem = GuildEmblemNode::create();
    emblem->setPosition(level->position() + Vec2{0, emblemHeight});
    if (panel) panel->addChild(emblem, 2);
    // The panel holds the emblem as its child, so the plain pointer is good for as long as it
    // stays there.
    return emblem;
}

}  // namespace GuildLayer
