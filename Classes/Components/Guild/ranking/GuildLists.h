#pragma once

#include "Classes/Components/Guild/ranking/CGuildRankingWidget.h"

#include <vector>

class GuildEmblemNode;
class TableCell;
class TableView;

// What the lists of guilds have in common. They fill from the bottom, so the best guild comes last.
namespace GuildLayer {

using GuildList = std::vector<RefPtr<CGuildData>>;

/// The known guilds that have a rank.
GuildList rankedGuilds();

struct GuildCell {
    RefPtr<TableCell> cell;
    RefPtr<CGuildRankingWidget> row;
};
/// A used cell of the table or a new one, whose row shows this guild.
GuildCell guildCell(TableView* table, CGuildData* guild, CGuildRankingWidget::EViewState viewState);
CGuildRankingWidget* guildRowOf(TableCell* cell);

/// Writes a guild's name, notice and level into the panel of a layout, and shows its emblem and whether it is free.
void showGuildDetails(Node* panel, GuildEmblemNode* emblem, const CGuildData& guild);
/// Makes such a panel ready. Answers its emblem, which stands so far above the level.
GuildEmblemNode* prepareGuildDetails(Node* panel, float emblemHeight);

}  // namespace GuildLayer
