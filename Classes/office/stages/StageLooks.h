#pragma once

#include "Classes/common/drawing/TextStyle.h"

#include <string_view>
#include <vector>

class Node;
class Value;

// What the panel of a stage and that of a hunt have in common.

namespace Office {

inline constexpr Color4 stageTitleGold{255, 201, 37};
/// Of choosing a stage, and of setting out for it.
inline constexpr int stageSound = 53;

/// Fills a node, with ornaments along its top and one side.
void drawStagePanel(Node* panel, std::string_view picture);
enum class Side { Left, Right };
void drawOrnaments(Node* panel, Side side);
/// A window onto the picture of a battlefield, for others to stand in.
Node* drawBattlefield(Node* panel, int picture, Rect window);
/// Its upper edge lies at this height.
void drawRewardTitle(Node* panel, float width, float top);

struct ShownEnemy {
    int id;
    int rank;
    auto operator<=>(const ShownEnemy&) const = default;
};
/// In the order of a stage's entry.
std::vector<ShownEnemy> enemiesOf(const Value& stage);
inline constexpr size_t enemiesShown = 4;
inline constexpr float tallestEnemy = 177;
/// Side by side, from the right end of a stretch to the left.
void drawEnemies(Node* battlefield, const std::vector<ShownEnemy>& enemies, float right, float stretch,
                 float tallest = tallestEnemy);

}  // namespace Office
