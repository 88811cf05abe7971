#pragma once

#include "localserver/GamePackets.h"

/// One command that the game server knows.
struct Command {
    /// Of the account, or of the game itself: the first part of its address.
    enum class Family : uint8_t { Login, Game };

    Family family;
    std::string_view name;
    Wrapping wrapping;
    /// Reads and changes the account, a map that is kept from one start to the next.
    Answer (*answer)(const Question& question, Value& account);
};

/// By its address, "/Login/kelmoor/VersionCheck"; none when there is no such command.
const Command* findCommand(std::string_view path);
