#pragma once

#include "Classes/common/popups/CAlertPopupLayer.h"

class RichText;

// What the alerts of a member's screens say.
namespace GuildLayer {

inline constexpr Color4 messageColor{209, 158, 98};

/// Marked-up words around a place. Names in them go through `RichText::literal`.
RichText* putMessage(Node* popup, Vec2 place, std::string_view markup, int fontSize, Size area);
/// Large ones where an alert has its message.
RichText* addLargeMessage(Utility::CAlertPopupLayer* alert, std::string_view markup);

}  // namespace GuildLayer
