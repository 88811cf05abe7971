#include "Classes/data/ScrambledFile.h"

#include "engine/base/Log.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"

#include <algorithm>

// A table file is its text back to front, masked, and followed by four bytes that mean nothing.
static constexpr size_t trailerBytes = 4;

std::string ScrambledFile::readTable(std::string_view name) {
    if (!Files::exists(name)) {
        reportMissing("table", name);
        return "";
    }
    return unscrambledTable(Files::read(name));
}

std::string ScrambledFile::unscrambledTable(std::string_view file) {
    if (file.size() <= trailerBytes) return "";
    std::string text = masked(file.substr(0, file.size() - trailerBytes));
    std::ranges::reverse(text);
    return text;
}

std::string ScrambledFile::scrambledTable(std::string_view text) {
    return masked(std::string(text.rbegin(), text.rend()) + std::string(trailerBytes, '\0'));
}

std::string ScrambledFile::masked(std::string_view content) {
    // The key's closing zero belongs to it.
    std::string key = Deployment::text("tableKey") + '\0';
    std::string result(content);
    for (size_t start = 0; start < result.size(); start += key.size()) {
        size_t length = std::min(key.size(), result.size() - start);
        for (size_t i = 0; i < length; ++i) result[start + i] ^= key[i];
    }
    return result;
}
