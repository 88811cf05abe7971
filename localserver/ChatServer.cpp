/*
 * The handler of each connection runs talk, which keeps a Player on its stack, lists it in
 * players_ where the others find it, and hands what it receives to hear until the line ends. hear
 * keeps the player's channel and guild up to date and passes chat lines to hearLine, which acts on
 * the orders and lets tell send the outcome to those concerned, the sender among them. One mutex
 * guards the list and the players in it; hear holds it while it acts on a packet, so hearLine and
 * tell must not take it again.
 */
#include "localserver/ChatServer.h"

#include "engine/data/Documents.h"
#include "engine/data/Format.h"

namespace {

/// What a packet is about, as its "Type".
enum PacketType : int {
    KeepAlive = 0,
    Login = 2,
    LoggedIn = 3,
    ChangeChannel = 4,
    ChannelChat = 5,
    GuildChat = 6,
    OperatorNotice = 7,
    DrawNotice = 8,
    ThrownOut = 11,
    PleaseLogIn = 12,
};

constexpr int firstChannel = 1;
constexpr std::string_view neighbour = "Rosalind";

/// What a packet says is itself JSON, as text.
Value packetOf(PacketType type, const Value& message) {
    // The message becomes JSON text here and is written once more with the whole packet when that
    // goes out, so its quotes arrive escaped.
    return Value::map({{"Type", static_cast<int>(type)}, {"Message", writeJson(message)}});
}

Value neighboursLine(PacketType type, std::string_view text) {
    return packetOf(type, Value::map({{"Name", neighbour}, {"Message", text}}));
}

/// What goes out for a player's line: the line itself, unless it is an order.
Value answerTo(const Value& packet, std::string_view line) {
    const std::string_view order = line.substr(0, line.find(' '));
    // The min keeps an order without a text in range: "/say hello" gives "hello" from position 5,
    // while "/say" alone has 4 characters and gives an empty text from position 4.
    const std::string_view text = line.substr(std::min(order.size() + 1, line.size()));
    if (order == "/say") return neighboursLine(static_cast<PacketType>(packet["Type"].toInt()), text);
    if (order == "/notice") return packetOf(OperatorNotice, Value::map({{"title", "Notice"}, {"message", text}}));
    if (order == "/draw")
        return packetOf(DrawNotice,
                        Value::map({{"Name", neighbour}, {"eLotteryNoticeType", 0}, {"itemID", 2}, {"grade", 5}}));
    return packet;
}

}  // namespace

struct ChatServer::Player {
    WebServer::Chat& line;
    int channel = 0;  // none before the login
    int guild = 0;
    bool isHeard = true;  // his keep-alives
    bool isCutOff = false;

    void post(const Value& packet) { line.post(writeJson(packet)); }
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
    while (auto text = player.isCutOff ? std::nullopt : line.receive()) hear(player, readJson(*text, "a chat packet"));
    // The entry points into this stack frame, so it has to go before talk returns, or tell would
    // reach a player who no longer exists.
    std::lock_guard lock(mutex_);
    std::erase(players_, &player);
}

void ChatServer::hear(Player& player, const Value& packet) {
    Value message = readJson(packet["Message"].text(), "a chat message");
    std::lock_guard lock(mutex_);
    switch (packet["Type"].toInt()) {
        case KeepAlive:
            if (player.isHeard) player.post(Value::map({{"Type", static_cast<int>(KeepAlive)}, {"Message", "0"}}));
            break;
        case Login:
            player.channel = firstChannel;
            player.guild = message["GuildName"].toInt();
            player.post(packetOf(LoggedIn, Value::map({{"channel", player.channel}})));
            break;
        case ChangeChannel:
            player.channel = message["newChannel"].toInt();
            player.post(neighboursLine(ChannelChat, formatted("Welcome to channel %d!", player.channel)));
            break;
        case GuildChat:
            // Whoever joins or leaves a guild doesn't log in again.
            player.guild = message["guildName"].toInt();
            [[fallthrough]];
        case ChannelChat:
            hearLine(player, packet, message);
            break;
        default:
            break;
    }
}

void ChatServer::hearLine(Player& player, const Value& packet, const Value& message) {
    const std::string& line = message["Message"].text();
    if (line == "/kick") return player.post(packetOf(ThrownOut, Value::map()));
    if (line == "/deaf") player.isHeard = false;
    // Ends the loop in talk before it waits for another packet; the other players don't see the
    // order.
    player.isCutOff = line == "/drop";
    if (player.isCutOff) return;

    const bool isForGuild = packet["Type"].toInt() == GuildChat;
    tell(answerTo(packet, line), [&](const Player& other) {
        // Guild 0 is no guild, so a guild line from there reaches nobody, not even its sender.
        // Channels have no such exception: players still on channel 0 hear each other.
        return isForGuild ? player.guild != 0 && other.guild == player.guild : other.channel == player.channel;
    });
}

void ChatServer::tell(const Value& packet, const std::function<bool(const Player&)>& concerns) {
    std::string text = writeJson(packet);
    for (Player* player : players_)
        if (concerns(*player)) player->line.post(text);
}
