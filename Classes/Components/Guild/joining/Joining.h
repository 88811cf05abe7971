#pragma once

#include "engine/base/Callback.h"

class CGuildData;

namespace GuildLayer {

/// Asks the player, and then the server. A guild that is free takes him at once, and `onJoined` is called when all
/// about it has been loaded; any other only gets his request.
void askToJoin(CGuildData* guild, Callback<void()> onJoined);

}  // namespace GuildLayer
