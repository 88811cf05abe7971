#pragma once

#include "engine/base/Geometry.h"

#include <cstdint>
#include <string>
#include <string_view>

class CGuildData;
class CArmyData;
class FriendData;
class GuildEmblemNode;
class Node;
class Sprite;
class TableSource;
class TableView;
class TextWidget;

// What the screens of guilds and rankings do alike to the parts of their layouts.
namespace GuildLayer {

/// The picture of the guild hall, which fades in behind a screen.
void addHall(Node* screen);
/// A list in the place of a layout's scroll view.
TableView* addTable(Node* root, std::string_view scrollView, TableSource* source);
/// Where the thing of an index stands, by a layout's "NAME_01" and "NAME_02".
Vec2 placeInRow(Node* root, std::string_view name, int index);
/// For what players have typed, which the game's own font may not be able to write.
void applySystemFont(TextWidget* text);
/// The hero that a player has chosen as his picture.
void showPortrait(Sprite* icon, const FriendData& player);
void showEmblem(GuildEmblemNode* emblem, const CGuildData& guild);
/// What the guild says in the "ContentText" of a layout, or that it says nothing yet.
void showNotice(Node* root, const CGuildData& guild);
/// A medal for the first three, a text for the others, and neither for 0.
void showRank(Sprite* medal, TextWidget* text, int rank);
/// In place of the card that the slot has shown; none empties it.
void showCard(Node* slot, const CArmyData* army);
/// "12,000", with its digits close together.
void showPrice(TextWidget* text, int64_t price);
/// "x12,000", with its letters close together.
void showAmount(TextWidget* text, int64_t amount);
/// So that it begins a gap behind the other one. Both are anchored at their left end.
void placeBehind(Node* node, const Node* before, float gap);
/// "No. 4", or "No. 4 to 10".
std::string rankText(int64_t first, int64_t last);
inline std::string rankText(int64_t rank) { return rankText(rank, rank); }
/// What stands before a score of the time crevice.
std::string creviceScoreTitle();

}  // namespace GuildLayer
