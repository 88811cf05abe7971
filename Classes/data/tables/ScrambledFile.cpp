#include "Classes/data/tables/ScrambledFile.h"

#include "engine/base/Log.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"

#include <algorithm>
#include <cstdint>
#include <cstring>

// A table file is its text back to front, masked, and followed by four bytes that mean nothing.
static constexpr size_t trailerBytes = 4;

std::string ScrambledFile::readTable(std::string_view name) {
    if (!Files::exists(name)) {
        reportMissing("table", name);
        return "";
    }
    // Tries again when it can't be read for a moment: a damaged table brings all packs anew.
    return unscrambledTable(Files::tryToRead(Files::resolve(name)).value_or(""));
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
    // The key's closing zero belongs to it. Eight keys in a row are a whole number of words, whatever the key's length,
    // so the bulk goes word by word.
    std::string key = Deployment::text("tableKey") + '\0';
    std::string keys;
    for (int i = 0; i < 8; ++i) keys += key;

    std::string result(content);
    size_t at = 0;
    for (uint64_t word, mask; at + sizeof word <= result.size(); at += sizeof word) {
        std::memcpy(&word, &result[at], sizeof word);
        std::memcpy(&mask, &keys[at % keys.size()], sizeof mask);
        word ^= mask;
        std::memcpy(&result[at], &word, sizeof word);
    }
    for (; at < result.size(); ++at) result[at] ^= key[at % key.size()];
    return result;
}
