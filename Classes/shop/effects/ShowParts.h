#pragma once

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/PriceTags.h"

class CArmyData;
class CEquipItem;
class Sprite;

// What several effects have in common.

inline constexpr Vec2 screenMiddle{MidX, MidY};

/// Sound effects.
namespace ShowSound {
enum : int {
    Merging = 20,
    Result = 21,
    CardTurnsGold = 26,
    Impact = 27,
    Noble = 31,
    CardGlows = 36,
    CardCracks = 37,
    SingleDraw = 45,
    ManyDraws = 46,
    CardOpens = 47,
};
}
void playSound(int effect);

/// For a layer that stands at (0, 0), or will from now on. It replaces the shake that is going on.
void shakeScene(Node* stage, float strength, float seconds);
/// In degrees, clockwise from the top, as `from` is seen from `to`.
float getAngleToTarget(Vec2 from, Vec2 to);

/// Says "Yes"; at the lower right unless it is placed.
MenuItemSprite* drawYesButton(Node* parent, std::string_view name, MenuItem::Function function, float x = 1150,
                              float scale = 0.7f);
/// The price of doing it again, on a button of its own.
MenuItemSprite* drawRetryButton(Node* parent, std::string_view name, MenuItem::Function function, float x, int price,
                                Currency currency, int salePercent = 0);

enum class Side { Left, Right };
/// Shows what is on it only in one half of the screen, from a height upwards: things can sink into the seam.
Node* drawHalfPanel(Node* stage, Side side, float bottom);

/// An item as a large card, in the middle of the parent.
Sprite* drawItemCard(Node* parent, std::string_view frame, const CEquipItem* item);
/// Stamps the rank onto a large army card, and lets it gleam.
void showArmyClass(Node* card, const CArmyData* army);
