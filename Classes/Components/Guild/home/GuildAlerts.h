#pragma once

#include "Classes/common/popups/CAlertPopupLayer.h"

class RichText;

// The alerts of a member's screens. They stand on the war office.
namespace GuildLayer {

inline constexpr Color4 messageColor{209, 158, 98};

/// With only OK.
Utility::CAlertPopupLayer* tellOnOffice(std::string_view messageKey);
/// With OK and Cancel.
Utility::CAlertPopupLayer* askOnOffice(std::string_view message, Callback<void()> onOK);
/// Marked-up words around a place. Names in them go through `RichText::literal`.
RichText* putMessage(Node* popup, Vec2 place, std::string_view markup, int fontSize, Size area);
/// Large ones where an alert has its message.
RichText* addLargeMessage(Utility::CAlertPopupLayer* alert, std::string_view markup);

}  // namespace GuildLayer
