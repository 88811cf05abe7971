#pragma once

#include <optional>
#include <string>

namespace Server {

/// The files of the project that the servers work with. They are read past the engine's search folders, which belong to
/// the game and its thread.

/// What `tools/pack` has built.
std::string samplePackFolder();
std::string sampleAccountFolder();

std::optional<std::string> readWholeFile(const std::string& path);

}  // namespace Server
