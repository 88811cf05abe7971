#pragma once

#include "engine/ui/Menu.h"

#include <string_view>

// The frames of the war office's pop-ups, which the shop and the reward effects use too.

enum class PopupStyle : int {
    Plain = 0,
    Ornamented = 1,
    Office = 2,  // these two have no close button
    Lined = 3,
};

/// Around the middle of a layer as large as the screen. Answers the node to put things on.
Node* drawPopupFrame(Node* layer, PopupStyle style, Size size, MenuItem::Function close = {}, int closeTag = 0);

/// Gives a frame a new content node (`OfficeTag::PopupContent`) with a title and a "Description", and a "CloseButton"
/// when there is a function for it. Answers the frame.
Node* setBottomPopupContent(Node* frame, std::string_view titlePicture, std::string_view description,
                            MenuItem::Function close = {}, int closeTag = 0);

/// The ornamented box behind a list. Its upper left ornament stands at the place, and is the answer.
Node* drawDecoBox(Node* parent, Vec2 corner, Size size);
