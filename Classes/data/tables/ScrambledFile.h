#pragma once

#include <string>
#include <string_view>

/// The scrambled form of the game's tables and local account files. It only keeps curious eyes out: whoever has the
/// game has the key, so nothing secret belongs into such a file, and what comes out of one is read like any outside
/// input.
namespace ScrambledFile {

/// The plain text of a table file; "" when it is missing or too short to be one.
std::string readTable(std::string_view name);
std::string unscrambledTable(std::string_view file);
/// What to store so that the game reads this text again.
std::string scrambledTable(std::string_view text);

/// Local account files are only masked with the key. Doing it twice gives the content back.
std::string masked(std::string_view content);

}  // namespace ScrambledFile
