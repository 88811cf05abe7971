#include "Classes/social/chat/ChatPacket.h"

#include "engine/base/Log.h"
#include "engine/data/Utf.h"

#include <cstdlib>

// Frames from the chat server: a line that is handed out has its inner object. And whatever a player types arrives as
// it was, and stays inside its member.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    setLogSink([](std::string_view) {});
    std::string_view text(reinterpret_cast<const char*>(data), size);
    using enum PROTOCOL_ID;

    if (auto packet = ChatPacket::read(text))
        if (packet->type >= NORMAL_CHAT && packet->type <= LOTTERY_NOTICE && !packet->message.isMap()) std::abort();

    const std::string typed = Utf::fromUtf16(Utf::toUtf16(text));
    const ChatPacket::Member members[] = {{"Name", "Ann"}, {"Message", typed}};
    auto echo = ChatPacket::read(ChatPacket::write(NORMAL_CHAT, members));
    if (!echo || echo->message.size() != 2 || echo->message["Message"].text() != typed) std::abort();
    return 0;
}
