#pragma once

#include "engine/scene/Events.h"

// What the screens of a guild tell each other.
namespace GuildLayer {

inline constexpr std::string_view guildStateEvent = "UpdateGuildState";
/// It carries "0" or "1": whether the side menu takes touches.
inline constexpr std::string_view guildMenuStateEvent = "UpdateGuildMenuLayerState";

/// The guild's values have changed in the game state.
inline void announceGuildState() { Events::send(guildStateEvent); }
/// While a tab loads.
inline void lockGuildMenu() { Events::send(guildMenuStateEvent, "0"); }
inline void unlockGuildMenu() { Events::send(guildMenuStateEvent, "1"); }

}  // namespace GuildLayer
