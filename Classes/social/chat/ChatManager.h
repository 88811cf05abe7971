#pragma once

#include "Classes/social/chat/ChatPacket.h"
#include "engine/base/Callback.h"

#include <deque>
#include <map>

class WebSocket;

/// Which chat a view shows. The strip on the village's overlay shows that of the channel.
enum class ChatLayerType : int { Channel = 0, Guild = 1 };

/// A packet in words. Both are empty when there is nothing to show.
struct ChatLine {
    std::string plain;
    /// For a `RichText`.
    std::string marked;
};

/// The line to the chat server: it logs in when asked to, keeps the line alive, opens it again when it breaks, and
/// remembers what was said.
class ChatManager : public Ref {
public:
    static ChatManager* getInstance();
    static void destroy();

    // ---- The line

    /// Takes the chat server of the deployment or, when that names none, the one that belongs to the game server.
    void setChatIP();
    /// For a new login: closes what is open, and connects to the chat of the present game server.
    void connectAnew();
    /// It doesn't connect again by itself.
    void closeForGood();
    /// The device has a network again. Nothing needs doing: a broken line is tried every second anyway.
    void reconnectChat(int /*reason*/) {}
    bool isLoggedIn() const { return loggedIn_; }
    /// Ends the session when the chat server has blocked the player, or has failed.
    static void checkSession();

    // ---- Talking. What is said while the line is down is lost.

    /// -1 before the first login.
    int channel() const { return channel_; }
    void sendChangeChannelMessage(int channel);
    void sendNormalChatMessage(std::string_view text);
    void sendGuildChatMessage(std::string_view text);

    /// Counts a line that the player has typed. The fifth in quick succession blocks him for a while.
    void checkBlockChatCount();
    bool isBlocked();

    // ---- Listening

    using Listener = Callback<void(const ChatPacket&)>;
    /// Hears the lines and notices from the server, after those who came before. Answers its key.
    int pushOnMessageCallback(Listener listener);
    void eraseOnMessageCallback(int key) { listeners_.erase(key); }
    /// Hears what the client itself has to say: a login is under way, the channel is set, the line has broken.
    Listener channelCallback;
    void removeChangeChannelCallback() { channelCallback = {}; }

    /// What both have heard last, oldest first.
    const std::deque<ChatPacket>& history() const { return history_; }
    static constexpr size_t historyLength = 150;
    static ChatLine convertToMessage(const ChatPacket& packet, ChatLayerType view);

    /// A frame from the server.
    void onMessage(const std::string& frame);

private:
    template <class>
    friend class Singleton;
    ChatManager();
    ~ChatManager() override;

    void connect();
    void close();
    void forgetLogin();
    void onClose();
    void reconnect();
    void send(PROTOCOL_ID type, std::initializer_list<ChatPacket::Member> members);

    void login();
    void didLogin(int channel);
    void startKeepAlive();
    void keepAlive();
    void didKeepAlive(const std::string& answer);
    void chatServerError(std::string_view reason);

    void setChannel(int channel);
    void announce(const ChatPacket& event);
    void dispatch(const ChatPacket& packet);
    void remember(const ChatPacket& packet);

    std::string address_;
    RefPtr<WebSocket> socket_;  // none while the chat is stopped
    std::map<int, Listener> listeners_;
    std::deque<ChatPacket> history_;
    int channel_ = -1;
    bool loggedIn_ = false;
    int pendingKeepAlives_ = 0;
    int quickLines_ = 0;
};
