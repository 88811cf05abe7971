#pragma once

#include "engine/base/Callback.h"

#include <string_view>

class SPopupLayer;

namespace Office {

/// Asks in the brown frame, with a "CancelButton" and an "OKButton". Both close it, as the back key does.
SPopupLayer* showBrownQuestion(std::string_view title, std::string_view message, Callback<void()> yes);

}  // namespace Office
