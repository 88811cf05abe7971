#pragma once

#include "Classes/data/records/GuildRecords.h"
#include "engine/base/Callback.h"

class Asking;

// The player's place in his guild, and changes to it.
namespace GuildLayer {

CGuildMemberData::EType playerMemberType();
void setPlayerMemberType(CGuildMemberData::EType type);

/// For a request that changes the guild. When the server agrees, `book` changes the game state, whatever has become of
/// the screen, and `show` follows. Without a `refused` of its own, a refusal gets the usual alert.
Asking askForChange(Callback<void()> book, Callback<void()> show = {}, Callback<void(int result)> refused = {});

/// The player is in no guild any more. Its members and the armies that they lend go with it, and his own come back.
void forgetGuild();
/// He has left it or broken it up himself: the office closes too.
void partWithGuild();
/// The number beside the guild hall's name is the guild's level.
void showGuildLevelOnHall();

}  // namespace GuildLayer
