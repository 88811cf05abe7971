/*
 * Translates between the text frames of the chat server and ChatPacket. For most types Message is
 * itself a JSON object written as a string, so read parses twice and write serializes twice. A
 * frame that can't be used gives an empty optional.
 */
#include "Classes/social/chat/ChatPacket.h"

#include "engine/data/Documents.h"
#include "engine/data/Format.h"

namespace {

/// A map would sort them.
std::string objectText(std::span<const ChatPacket::Member> members) {
    std::string text;
    for (const auto& [key, value] : members)
        text += formatted("%s\"%s\":%s", text.empty() ? "" : ",", key, writeJson(value));
    return "{" + text + "}";
}

}  // namespace

std::optional<ChatPacket> ChatPacket::read(std::string_view frame) {
    // Whatever follows the first zero byte is cut off before parsing.
    const Value outer = readJson(frame.substr(0, frame.find('\0')), "a chat packet");
    if (!outer["Type"].isNumber()) return {};

    using enum PROTOCOL_ID;
    // The conversion takes any number, listed or not; 1 or 10 matches no case and reaches the
    // empty answer at the end.
    const PROTOCOL_ID type{outer["Type"].toInt()};
    switch (type) {
        case KEEP_ALIVE:
        case LOGIN:
        case CHANGE_CHANNEL:
        case DISCONNECT:
        case FORCE_LOGOUT:
        case LOGIN_REQUEST:
            return ChatPacket{type, outer["Message"]};
        case LOGIN_RESPONE:
        case NORMAL_CHAT:
        case GUILD_CHAT:
        case GM_NOTICE:
        case LOTTERY_NOTICE: {
            Value inner = readJson(outer["Message"].text(), "a chat message");
            // A login that names no channel has failed, and that must be heard.
            if (!inner.isMap() && type != LOGIN_RESPONE) return {};
            return ChatPacket{type, std::move(inner)};
        }
    }
    return {};
}

std::string ChatPacket::write(PROTOCOL_ID type, std::span<const Member> members) {
    // The inner object goes in as text, so writing the outer one quotes and escapes it.
    const Member outer[] = {{"Type", static_cast<int>(type)}, {"Message", objectText(members)}};
    return objectText(outer);
}
