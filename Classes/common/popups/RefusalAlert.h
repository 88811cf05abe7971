#pragma once

#include "engine/base/Callback.h"

namespace GuildLayer {

/// Where alerts about refusals stand: above all pop-ups.
inline constexpr int refusalZ = 100'000'000;

/// Tells the player why the server has refused.
void showServerErrorCodeMessage(int resultCode, Callback<void()> onClosed = {});

}  // namespace GuildLayer
