#include "localserver/ChatServer.h"

#include "engine/data/Documents.h"

namespace {

/// What a packet is about, as its "Type".
enum PacketType : int {
    KeepAlive = 0,
    Login = 2,
    LoggedIn = 3,
    ChangeChannel = 4,
    ChannelChat = 5,
    GuildChat = 6,
    PleaseLogIn = 12,
};

constexpr int firstChannel = 1;

/// What a packet says is itself JSON, as text.
Value packetOf(PacketType type, const Value& message) {
    return Value::map({{"Type", static_cast<int>(type)}, {"Message", writeJson(message)}});
}

}  // namespace

struct ChatServer::Player {
    WebServer::Chat& line;
    int channel = 0;  // none before the login
    int guild = 0;
};

ChatServer::ChatServer(uint16_t port) : web(port) {
    web.chat("*", [this](WebServer::Chat& line) { talk(line); });
}

void ChatServer::talk(WebServer::Chat& line) {
    Player player{line};
    {
        std::lock_guard lock(mutex_);
        players_.push_back(&player);
    }
    line.send(writeJson(packetOf(PleaseLogIn, Value::map())));
    while (auto text = line.receive()) hear(player, readJson(*text, "a chat packet"));
    std::lock_guard lock(mutex_);
    std::erase(players_, &player);
}

void ChatServer::hear(Player& player, const Value& packet) {
    Value message = readJson(packet["Message"].text(), "a chat message");
    std::lock_guard lock(mutex_);
    switch (packet["Type"].toInt()) {
        case KeepAlive:
            player.line.post(writeJson(Value::map({{"Type", static_cast<int>(KeepAlive)}, {"Message", "0"}})));
            break;
        case Login:
            player.channel = firstChannel;
            player.guild = message["GuildName"].toInt();
            player.line.post(writeJson(packetOf(LoggedIn, Value::map({{"channel", player.channel}}))));
            break;
        case ChangeChannel:
            player.channel = message["newChannel"].toInt();
            break;
        case ChannelChat:
            tell(packet, [&](const Player& other) { return other.channel == player.channel; });
            break;
        case GuildChat:
            tell(packet, [&](const Player& other) { return player.guild != 0 && other.guild == player.guild; });
            break;
        default:
            break;
    }
}

void ChatServer::tell(const Value& packet, const std::function<bool(const Player&)>& concerns) {
    std::string text = writeJson(packet);
    for (Player* player : players_)
        if (concerns(*player)) player->line.post(text);
}
