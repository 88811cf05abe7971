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
/// Large marked-up words where an alert has its message. Names in them go through `RichText::literal`.
RichText* addLargeMessage(Utility::CAlertPopupLayer* alert, std::string_view markup);

}  // namespace GuildLayer
