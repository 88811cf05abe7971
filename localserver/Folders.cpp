/*
 * Builds folder paths from PROJECT_FOLDER, which must be a string literal, and reads files whole.
 */
#include "localserver/Folders.h"

#include <filesystem>
#include <fstream>
#include <sstream>

namespace Server {

std::string samplePackFolder() { return PROJECT_FOLDER "/build/pack"; }
std::string sampleAccountFolder() { return PROJECT_FOLDER "/localserver/accounts"; }

std::optional<std::string> readWholeFile(const std::string& path) {
    std::error_code error;
    std::ifstream file(path, std::ios::binary);
    // Some systems open a folder as a stream too, hence the second test.
    if (!file || !std::filesystem::is_regular_file(path, error)) return std::nullopt;
    std::ostringstream content;
    content << file.rdbuf();
    return std::move(content).str();
}

}  // namespace Server
