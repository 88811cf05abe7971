#pragma once

#include "engine/base/Callback.h"

namespace Office {

/// Sends the defence as it stands: team, hero, settings and summon order. It counts as saved once the server has
/// accepted it. False, after a notice, for an empty team, or when the player's cards were refused.
bool saveDefence(Callback<void(bool accepted)> answered);

}  // namespace Office
