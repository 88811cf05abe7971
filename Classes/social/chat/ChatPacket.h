#pragma once

#include "engine/data/Value.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>

/// What a packet of the chat is about. Numbers 1 and 10 mean nothing to the game.
enum class PROTOCOL_ID : int {
    KEEP_ALIVE = 0,
    LOGIN = 2,
    LOGIN_RESPONE = 3,
    CHANGE_CHANNEL = 4,
    NORMAL_CHAT = 5,
    GUILD_CHAT = 6,
    GM_NOTICE = 7,
    LOTTERY_NOTICE = 8,
    DISCONNECT = 9,
    FORCE_LOGOUT = 11,
    LOGIN_REQUEST = 12,
};

/// One frame from the chat server, or something that the client has to say of its line.
///
///     {"Type":5,"Message":"{\"Name\":\"Ann\",\"Message\":\"Hello\"}"}
struct ChatPacket {
    PROTOCOL_ID type;
    /// The inner object, for the types that carry one; otherwise as it came.
    Value message = 0;

    /// None for a frame that is no packet of a known type, or whose inner object is broken.
    static std::optional<ChatPacket> read(std::string_view frame);

    using Member = std::pair<std::string_view, Value>;
    /// The frame with an inner object of these members, in their order.
    static std::string write(PROTOCOL_ID type, std::span<const Member> members);
};
