#pragma once

#include "Classes/common/drawing/Buttons.h"

class Sprite;

// What all shops are drawn with.

namespace Shop {

/// A place in the row of goods. What is drawn on it counts from its x, and from the middle of the screen's height.
Node* addPlace(Node* list, int x);
/// A good whose picture is as high as the list. None, and a line in the log, when that is missing.
Sprite* drawTallPicture(Node* place, std::string_view picture);
inline constexpr int tallStep = 300, firstTallX = 182, tallButtonY = -268;

/// "BuyButton_03" for the fourth good.
MenuItemSprite* drawBuyButton(Node* place, int index, int y, MenuItem::Function buy, Press press = Press::Light);
/// Whether it can be pressed, also after all buttons of the screen have been switched on.
void setUsable(MenuItem* button, bool usable);

/// In the middle of a pop-up's light box, or of what lies right of `left`. The text may have colours of its own.
void writeInBox(Node* box, std::string_view text, int fontSize, float left = 0, float rise = 0);

}  // namespace Shop
