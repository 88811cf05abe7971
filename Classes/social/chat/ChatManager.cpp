/*
 * Keeps one WebSocket to the chat server and passes on what comes through it. After connectAnew
 * the server asks for a login, login answers, and didLogin takes the channel; from then on
 * keepAlive tests the line. onMessage handles this exchange itself and gives the other packets to
 * dispatch, while announce reports the client's own events through channelCallback; both write to
 * the same history. A closed line is retried by a timer until a failure flag is set or
 * closeForGood drops the socket.
 */
#include "Classes/social/chat/ChatManager.h"

#include "Classes/app/GameStatus.h"
#include "Classes/common/Singleton.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/popups/CToastManager.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameText.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/social/chat/ChatAddress.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"
#include "engine/services/WebSocket.h"

namespace {

using enum PROTOCOL_ID;

// The key names the timer for schedule, unschedule and isScheduled, so two timers of the manager
// must not share one.
struct Timer {
    std::string_view key;
    float seconds;
};
constexpr Timer keepAliveTimer{"keepAlive", 30};
constexpr Timer reconnectTimer{"reconnect", 1};
constexpr Timer burstTimer{"burst", 5};
constexpr Timer blockTimer{"block", 15};

constexpr int mostPendingKeepAlives = 3;
constexpr int linesOfAFlood = 5;

/// The chat server knows a guild by the lower half of its id.
int32_t guildNumber() { return static_cast<int32_t>(game().m_hGuildID); }

/// What the client itself has announced.
bool isAboutTheLine(const ChatPacket& packet) {
    return packet.type == LOGIN || packet.type == CHANGE_CHANNEL || packet.type == DISCONNECT;
}

}  // namespace

ChatManager* ChatManager::getInstance() { return Singleton<ChatManager>::get(); }

void ChatManager::destroy() {
    if (ChatManager* chat = Singleton<ChatManager>::existing()) {
        chat->closeForGood();
        // closeForGood leaves the burst and block timers running, and their callbacks hold this,
        // so they have to go before the object does.
        Director::unscheduleAll(chat);
    }
    Singleton<ChatManager>::destroy();
}

ChatManager::ChatManager() = default;
ChatManager::~ChatManager() = default;

// ---- The line

void ChatManager::setChatIP() {
    // This only stores the address; an open line stays where it is until connect reads the new
    // one.
    address_ = Deployment::text("chatServer");
    if (address_.empty()) address_ = chatAddressOf(CWebClient::getInstance()->baseAddress());
    quickLines_ = 0;
    // A running block timer is itself the block, so stopping it lets the player talk at once.
    Director::unschedule(this, blockTimer.key);
}

void ChatManager::connectAnew() {
    closeForGood();
    setChatIP();
    socket_ = WebSocket::create();
    socket_->onOpen = {this, [this] {
                           logLine("WebSocket connection opened: %s", address_);
                           startKeepAlive();
                       }};
    socket_->onMessage = {this, &ChatManager::onMessage};
    socket_->onClose = {this, &ChatManager::onClose};
    // Comes last, when the address and all three handlers are in place.
    connect();
}

void ChatManager::connect() { socket_->open(address_); }

void ChatManager::closeForGood() {
    forgetLogin();
    // A waiting retry has to go as well: connect uses socket_ without testing it, and the socket
    // is dropped below.
    Director::unschedule(this, reconnectTimer.key);
    if (!socket_) return;
    // It hangs up when it ends, with the frame.
    socket_->onOpen = {};
    socket_->onMessage = {};
    socket_->onClose = {};
    socket_ = nullptr;
}

/// Unless something has gone wrong for good, the line is then opened again.
void ChatManager::close() {
    forgetLogin();
    // The handlers stay, unlike in closeForGood, so that onClose can run and plan the next
    // attempt.
    if (socket_) socket_->close();
}

void ChatManager::forgetLogin() {
    Director::unschedule(this, keepAliveTimer.key);
    pendingKeepAlives_ = 0;
    // channel_ is left alone, so channel() goes on answering the last one while the line is down.
    loggedIn_ = false;
}

void ChatManager::onClose() {
    forgetLogin();
    // Stands before the early return, so that a failed attempt is followed by another even though
    // its cut isn't announced.
    Director::scheduleOnce(this, reconnectTimer.key, reconnectTimer.seconds, &ChatManager::reconnect);
    // A server that cuts every line would soon have pushed all that was said out of the history. So it keeps only the
    // last cut, and attempts that fail don't count.
    if (!history_.empty() && history_.back().type == DISCONNECT) return;
    // From the earlier cut on, the client's own events go and what was said stays: DISCONNECT,
    // LOGIN, CHANGE_CHANNEL, NORMAL_CHAT becomes NORMAL_CHAT, followed by the new DISCONNECT.
    // Without an earlier cut, find gives end() and nothing is erased.
    const auto lastCut = std::ranges::find(history_, DISCONNECT, &ChatPacket::type);
    history_.erase(std::remove_if(lastCut, history_.end(), isAboutTheLine), history_.end());
    announce({DISCONNECT});
}

void ChatManager::reconnect() {
    // With either flag set the retries end here, since only onClose plans another.
    if (!game().networkErrorFlag && !game().getChattingServerError()) connect();
}

void ChatManager::send(PROTOCOL_ID type, std::initializer_list<ChatPacket::Member> members) {
    if (!socket_) return;
    std::vector<ChatPacket::Member> all{{"AccountID", CWebClient::getInstance()->accountId}};
    all.insert(all.end(), members);
    socket_->send(ChatPacket::write(type, all));
}

void ChatManager::onMessage(const std::string& frame) {
    const std::optional<ChatPacket> packet = ChatPacket::read(frame);
    if (!packet) return;
    const Value& message = packet->message;
    switch (packet->type) {
        case KEEP_ALIVE:
            return didKeepAlive(message.text());
        case LOGIN_REQUEST:
            return login();
        case LOGIN_RESPONE:
            return didLogin(message["channel"].toInt());
        case FORCE_LOGOUT:
            // Only sets the flag; checkSession tells the player.
            return game().setForceLogout(true);
        case GM_NOTICE:
            // The toast gets spaces for the line breaks. The packet then falls through to
            // dispatch, so the history and the listeners have it too.
            CGMNoticeToastManager::getInstance()->showMessage(message["title"].text(),
                                                              StringReplace(message["message"].text(), "\\n", " "));
            [[fallthrough]];
        default:
            return dispatch(*packet);
    }
}

// ---- Logging in and staying so

void ChatManager::login() {
    if (CWebClient::getInstance()->accountId < 0) return close();
    announce({LOGIN});
    // Stops the timer that ran since the line opened and starts a full interval, so the server has
    // 30 seconds to answer before keepAlive hangs up.
    forgetLogin();
    startKeepAlive();
    send(LOGIN, {{"Name", game().nickname},
                 {"GuildName", guildNumber()},
                 {"languageType", static_cast<int>(CLocalizable::getInstance()->language())}});
}

void ChatManager::didLogin(int channel) {
    // Channels count from 1; an answer that names none is a failed login.
    if (channel < 1) return chatServerError("LOGIN_RESPONE login error!!!");
    setChannel(channel);
    loggedIn_ = true;
}

void ChatManager::startKeepAlive() {
    Director::schedule(this, keepAliveTimer.key, keepAliveTimer.seconds, &ChatManager::keepAlive);
}

void ChatManager::keepAlive() {
    // Before the login only the server speaks. One that has forgotten to ask for it may do so on a new line.
    if (!loggedIn_) return close();
    // Three may be unanswered: the calls that find 0, 1 and 2 pending send another, and the one
    // that finds 3, 30 seconds later, gives up.
    if (pendingKeepAlives_++ >= mostPendingKeepAlives) return chatServerError("send Keep Alive error!!!");
    send(KEEP_ALIVE, {});
}

void ChatManager::didKeepAlive(const std::string& answer) {
    // Any answer shows that the line is alive, but only the text "0" means that all is well.
    pendingKeepAlives_ = 0;
    if (answer != "0") chatServerError("KEEP ALIVE RECV error!!!");
}

void ChatManager::chatServerError(std::string_view reason) {
    logLine("chatServerError !! %s", reason);
    close();
    // The village looks at this flag in every frame; a battle doesn't.
    if (GameStatus != G_STATUS_BATTLE && GameStatus != G_STATUS_GO_BATTLE) return game().setChattingServerError(true);
    // In a battle the flag stays unset, so it doesn't hold back reconnect.
    CPopupManager::getInstance()->showRestartPopup(localizable("ChatManager_017"));
}

void ChatManager::checkSession() {
    if (game().networkErrorFlag) return;  // the player is being told
    CPopupManager* popups = CPopupManager::getInstance();
    // A forced logout is looked at first, so a blocked player is told of that even if the chat
    // server has failed too.
    if (!game().getForceLogout()) {
        if (game().getChattingServerError()) popups->showRestartPopup(localizable("ChatManager_017"));
    } else if (CLocalizable::getInstance()->language() == Language::Korean) {
        popups->showForceExitPopup("당신의 계정은 사용이 정지되었습니다.\n자세한 사항은 운영자에게 문의하세요.");
    } else {
        popups->showForceExitPopup(
            "Your Account has been blocked.\nFor more information,\nplease contact to operator.");
    }
}

// ---- Talking

void ChatManager::setChannel(int channel) {
    // didLogin comes through here as well, so the sound is also heard when the server assigns a
    // channel.
    game().PlayEffect(Effect::Button);
    // Set before the announcement, because the channel box reads channel() from within the
    // callback.
    channel_ = channel;
    announce({CHANGE_CHANNEL, channel});
}

void ChatManager::sendChangeChannelMessage(int channel) {
    setChannel(channel);
    send(CHANGE_CHANNEL, {{"newChannel", channel}});
}

void ChatManager::sendNormalChatMessage(std::string_view text) {
    send(NORMAL_CHAT, {{"Name", game().nickname}, {"Channel", channel_}, {"Message", text}});
}

void ChatManager::sendGuildChatMessage(std::string_view text) {
    send(GUILD_CHAT, {{"Name", game().nickname}, {"guildName", guildNumber()}, {"Message", text}});
}

void ChatManager::checkBlockChatCount() {
    Director::unschedule(this, burstTimer.key);
    // Each line starts the wait afresh. Four lines less than 5 seconds apart bring the count to 4
    // and keep the burst timer going; the fifth starts the block timer instead, for 15 seconds.
    // Whichever runs out sets the count to 0.
    const Timer& timer = ++quickLines_ < linesOfAFlood ? burstTimer : blockTimer;
    Director::scheduleOnce(this, timer.key, timer.seconds, [this] { quickLines_ = 0; });
}

bool ChatManager::isBlocked() { return Director::isScheduled(this, blockTimer.key); }

// ---- Listening

int ChatManager::pushOnMessageCallback(Listener listener) {
    // Across restarts too: the screens of the old game give their keys back to the new client.
    static int nextKey = 0;
    listeners_[nextKey] = std::move(listener);
    return nextKey++;
}

void ChatManager::announce(const ChatPacket& event) {
    remember(event);
    channelCallback(event);
}

void ChatManager::dispatch(const ChatPacket& packet) {
    remember(packet);
    // A listener may remove itself or others.
    for (auto next = listeners_.begin(); next != listeners_.end();) {
        // Copies the listener, which must outlive its own entry if it removes itself during the
        // call.
        const auto [key, listener] = *next;
        listener(packet);
        // The entry at next may be gone, so the following one is found by key. A listener added
        // meanwhile has a higher key and hears this packet too.
        next = listeners_.upper_bound(key);
    }
}

void ChatManager::remember(const ChatPacket& packet) {
    history_.push_back(packet);
    if (history_.size() > historyLength) history_.pop_front();
}
