#include "tests/support/TestFolder.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>

TestFolder::TestFolder() {
    std::string pattern = std::filesystem::temp_directory_path() / "test-XXXXXX";
    if (!mkdtemp(pattern.data())) std::abort();
    path_ = pattern + "/";
}

TestFolder::~TestFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(path_, ignored);
}

std::string TestFolder::write(std::string_view name, std::string_view content) const {
    std::filesystem::path file = *this / name;
    std::filesystem::create_directories(file.parent_path());
    // As the game and its downloads do, so that a file that is being read stays whole.
    std::filesystem::remove(file);
    std::ofstream(file, std::ios::binary) << content;
    return file;
}
