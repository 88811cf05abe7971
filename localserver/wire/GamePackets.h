#pragma once

#include "localserver/wire/Answer.h"

namespace Server {

/// How commands and their answers travel between the game and its server. This is the server's own reading of the
/// protocol; it shares no code with the game's, so that the two check each other.

/// How the game wraps a command.
enum class Wrapping : uint8_t {
    Document,      // JSON that begins with "AccountID" and "LoginKey"
    BareDocument,  // JSON with no other keys than those of its shape
    Record,        // a packed record behind a header that names the player
    BareRecord,    // a packed record without it, for what comes before the login
};
constexpr bool isDocument(Wrapping wrapping) { return wrapping <= Wrapping::BareDocument; }

/// A request out of its envelope: the text of its document or the bytes of its record, and what it says of its sender.
struct Packet {
    std::string content = {};
    std::optional<int64_t> accountId = {};
    std::optional<int64_t> loginKey = {};
    std::optional<int> headerByte = {};
    std::optional<std::string> cryptoKey = {};
};

/// None, and what is wrong with it, when the game doesn't keep to the protocol.
std::optional<Packet> unwrap(const Value& envelope, Wrapping wrapping, std::string& complaint);
std::string wrap(const Answer& answer);

}  // namespace Server
