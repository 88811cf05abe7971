#pragma once

#include "Classes/common/drawing/Place.h"
#include "engine/ui/Menu.h"

#include <string_view>

class Node;

// Buttons from pictures, and the framed pop-ups that most screens stand in.

/// What a button does while it is held.
enum class Press : int {
    Grow = 0,
    Light = 1,
    GrowAndLight = 2,
    UpsideDown = 3,  // both looks, and lighter
    Nothing = 4,
};

/// Where a button stands, and how it answers the finger.
struct ButtonPlace {
    /// Scripts press it by this: "SellButton". No button is without one.
    std::string_view name;
    Coordinate x = center;
    Coordinate y = center;
    int z = 0;  // `frontZ` on a panel with other parts
    int tag = 0;
    Press press = Press::Light;
};

/// A button's face, and the picture of its words: `{"ui_buy_btn02.png", "popup-txt-yes.png"}`.
struct ButtonPicture {
    template <class Text>
    requires std::is_convertible_v<const Text&, std::string_view> ButtonPicture(const Text& face,
                                                                                std::string_view words = {})
        : face(face), words(words) {}

    std::string_view face;
    std::string_view words;
};

/// A button is one item in a menu of its own, which has the place and the z; both carry the tag. The answer is the
/// item, an empty one when the picture is missing.
///
///     SetButton(frame, "ui_buy_btn.png", {this, &SalePopup::didTouchSellButton}, {.name = "SellButton", .y = 71});
MenuItemSprite* SetButton(Node* parent, const ButtonPicture& picture, MenuItem::Function function,
                          const ButtonPlace& place);
/// From faces of one's own. (0, 0) is the middle of the parent too.
MenuItemSprite* SetButton(Node* parent, Node* normal, Node* selected, Node* disabled, MenuItem::Function function,
                          const ButtonPlace& place);
/// From an item of one's own.
MenuItemSprite* addButton(Node* parent, const RefPtr<MenuItemSprite>& item, const ButtonPlace& place);
/// An item that grows while it is held, to be put into a menu.
RefPtr<MenuItemSprite> GetButtonImage(std::string_view picture, MenuItem::Function function, std::string_view name);
void changeButtonImage(MenuItemSprite* item, std::string_view picture);
/// Disables it and makes it grey.
void drawDisableBtn(MenuItemSprite* item);
/// Disables it and darkens it: a button of a menu or of a layout.
void disable(auto* button, Color3 tint = {64, 64, 64}) {
    button->setEnabled(false);
    button->setColor(tint);
}
/// A shade that sweeps away from a button as the seconds remaining, out of so many, run out, and what follows then. It
/// goes by the clock, because actions rest while the game is in the background.
void drawCooldown(Node* button, std::string_view picture, std::string_view name, int seconds, int (*remaining)(),
                  Callback<void()> over = {});

// ---- Pop-ups

inline constexpr int popupZ = 5005;
inline constexpr int popupTag = 5003;

/// The parts of a frame are found by these tags.
namespace PopupPart {
enum : int { Plate = 111, Title = 112, Frame = 113, Panel = 114, Tab = 115 };
}

/// A darkened layer that pops in, and keeps touches from what lies below.
Node* drawPopupLayer(Node* parent, int tag, uint8_t dim);
/// The same with a frame around the middle of the screen. Without a function to close it there is no close button.
Node* getMakePopup(Node* parent, int width, int height, std::string_view title, int tag, int offsetX, int offsetY,
                   MenuItem::Function close, uint8_t dim);
enum class Panel { No, Yes };
/// The frame alone, around the middle of the screen. Answers the inner box.
Node* drawMakePopup(Node* layer, int width, int height, std::string_view title, int offsetX, int offsetY,
                    MenuItem::Function close, int closeTag, Panel panel);
/// The same around the middle of the parent.
Node* drawMakeBox2(Node* parent, int width, int height, std::string_view title, int offsetX, int offsetY,
                   MenuItem::Function close, int closeTag, Panel panel);
/// Three plain panels; answers the innermost.
Node* drawMakeBox(Node* parent, float width, float height, float x, float y);

/// What stands out at a frame's upper right corner, and the "CloseButton" there.
void drawPopupTabs(Node* frame);
MenuItemSprite* drawPopupClose(Node* frame, MenuItem::Function close, int tag, float distance = 43);

/// A message with an "OKButton" and perhaps a "CancelButton", in place of the one that is open.
void drawPopup(Node* parent, MenuItem::Function ok, MenuItem::Function cancel, std::string_view message);
void closePopup(Node* parent);
