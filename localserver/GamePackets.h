#pragma once

#include "engine/data/Value.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// How commands and their answers travel between the game and its server. This is the server's own reading of the
/// protocol; it shares no code with the game's, so that the two check each other.

/// How the game wraps a command.
enum class Wrapping : uint8_t {
    Document,    // a JSON document
    Record,      // a packed record behind a header that names the player
    BareRecord,  // a packed record without it, for what comes before the login
};

/// A command as the server understands it.
struct Question {
    int64_t accountId = 0;
    int32_t loginKey = 0;
    Value document;
    std::string record;
};

struct Answer {
    /// 0 is success.
    int result = 0;
    Value document = {};
    /// In place of the document.
    std::optional<std::vector<uint8_t>> record = {};
};

/// None, and what is wrong with it, when the game doesn't keep to the protocol.
std::optional<Question> readQuestion(std::string_view body, Wrapping wrapping, bool needsKey, std::string& complaint);
std::string writeAnswer(const Answer& answer);
