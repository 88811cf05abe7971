#pragma once

#include "Classes/common/drawing/TextStyle.h"

#include <optional>
#include <string_view>

class Node;
enum class BackCode : int;

// What the pop-ups that raise a hero and the castle gate have in common.

namespace Office {

/// The office's pop-up with a title and two rules: a picture goes left of the upright one, a note below the other.
/// Answers the frame.
Node* drawUpgradeFrame(std::string_view titlePicture, int titleFromTop, BackCode code);

/// A value on a gauge that begins at the place and is full at `top`. One with a gain is that of the next level.
void drawUpgradeGauge(Node* frame, Vec2 place, int value, int top, std::optional<int> gain = {});

/// Hangs below the frame, with a box at its right end for the button.
Node* drawPricePanel(Node* frame, float boxWidth);

}  // namespace Office
