#pragma once

#include "Classes/office/kelMorOfficeLayer.h"

enum class BackCode : int;

// The panels at the lower edge of the office, on which armies and items are sold and improved.

namespace Office {

inline constexpr float lowPanelHeight = 188;
/// Lets a frame rise from the lower edge, and answers it.
Node* raiseFromBottom(Node* frame);
/// A new one that does, as the office's pop-up.
Node* openBottomPanel(float height = lowPanelHeight);
/// None while no panel is open.
Node* bottomPanel();
/// The pop-up's back button, and its code for the back key. Over a manager's list it can also close the office.
void addWaysOut(BackCode code, OfficeButton back);

/// Until the panel closes. The title stays bright.
void dimResourceBar();

struct PanelActions {
    MenuItem::Function confirm;
    MenuItem::Function cancel;
};

/// As an action of a panel. Its own button stays enabled, for a player who thinks again.
template <OfficeButton Button>
void pressing() {
    office().press(Button);
}

// ---- What stands on them

inline constexpr int panelRowY = 70;

/// Behind the button that pays, at the right end.
Node* drawPayBox(Node* content, int y = panelRowY);
Node* drawGoldBox(Node* parent, Vec2 place, float width, int64_t gold, const Place& icon);

struct SaleButtonLook {
    std::string_view cancelPicture = "ui_btn_common_pop_bg03.png";
    std::string_view sellPicture = "ui_btn_common_pop_bg04.png";
    float cancelX = 0;
    float sellX = 0;
};
/// A "CancelButton" and a "SellButton", which is the answer.
MenuItemSprite* drawSaleButtons(Node* parent, const SaleButtonLook& look, const PanelActions& actions);
/// The total of several things and both buttons. Nothing is sold for nothing.
void drawSaleRow(Node* content, int64_t total, const PanelActions& actions);

}  // namespace Office
