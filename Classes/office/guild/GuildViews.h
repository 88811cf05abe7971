#pragma once

#include "engine/base/Callback.h"

namespace Office {

/// While a screen loads, the office's buttons rest. The answer gives them back, for `Asking::whenAnswered`.
[[nodiscard]] Callback<void()> restOfficeButtons();

/// For a player who wants to fight without a guild: the office begins anew where he can join one.
void goToGuildEntrance();

}  // namespace Office
