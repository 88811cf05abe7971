#pragma once

#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/drawing/TextStyle.h"
#include "engine/ui/Menu.h"

#include <string_view>

class CObjectManager;

// What the buildings' pop-ups have in common.

inline constexpr uint8_t panelDim = 192;
inline constexpr Color3 brownBox{106, 85, 38};

/// An unseen box for the building's picture.
Node* drawPictureHolder(Node* parent, Vec2 position);

/// One look of a building of the tables, with what moves on it at rest.
Sprite* drawObjectPicture(Node* parent, int objectId, const Value& row, int look, const Place& place);
/// The building as it stands in the village.
Sprite* drawBuildObject(Node* panel, const CObjectManager& building);
/// The same before an upgrade or a ritual, above the time that this takes. Answers the plate with the time.
Node* drawBuildObjectWithTime(Node* panel, const CObjectManager& building);

struct Offer {
    std::string_view buttonName;
    std::string_view caption;  // its key
    int captionSize = 28;
    Currency currency = Currency::Gold;
    int price = 0;
    CanBuy canBuy = CanBuy::Yes;
    int margin = 18;  // to the panel's right edge
};
/// The button that pays, in a box at the right end of a pop-up's lower panel.
void drawOffer(Node* panel, const Offer& offer, MenuItem::Function accept);
