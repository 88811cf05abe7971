#pragma once

#include "engine/base/Callback.h"

#include <string_view>

class SPopupLayer;

namespace Office {

/// Asks in the brown frame, with a "CancelButton" and an "OKButton". Both close it, as the back key does. A warning
/// stands in red below the message.
SPopupLayer* showBrownQuestion(std::string_view title, std::string_view message, Callback<void()> yes,
                               std::string_view warning = {});

}  // namespace Office
