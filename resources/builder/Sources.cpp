/*
 * Finds and reads the builder's source files below one folder, which has to be set before the
 * first read if it isn't "resources".
 */
#include "resources/builder/Build.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>

namespace fs = std::filesystem;

static std::string& sourceFolder() {
    static std::string folder = "resources";
    return folder;
}

void setSourceFolder(std::string_view folder) { sourceFolder() = folder; }

std::string readFile(const std::string& path) {
    std::ifstream in(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
}

std::string readSource(std::string_view file) {
    const fs::path path = fs::path(sourceFolder()) / file;
    // Opened here only as a test: readFile gives an empty string for a missing file, which would
    // look like an empty source.
    if (!std::ifstream(path)) throw SourceError(file, 1, "the file can't be read");
    return readFile(path);
}

std::vector<std::string> sourcesIn(std::string_view folder, std::string_view ending) {
    std::vector<std::string> files;
    fs::path root = fs::path(sourceFolder()) / folder;
    if (!fs::is_directory(root)) return files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(root)) {
        std::string name = entry.path().lexically_relative(sourceFolder()).generic_string();
        if (entry.is_regular_file() && name.ends_with(ending)) files.push_back(std::move(name));
    }
    // A directory is listed in no certain order; sorting gives the same list on each machine.
    std::ranges::sort(files);
    return files;
}
