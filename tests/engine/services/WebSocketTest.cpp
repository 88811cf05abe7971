/*
 * Drives a WebSocket client against local test servers and checks which callbacks come, and in
 * which order. The fixture's handlers append to one log, and the tests step the engine until the
 * log is long enough or until Director::settle() finds nothing more to wait for. Comparing the
 * whole log catches missing, repeated and misplaced callbacks alike. One socket object is reopened
 * several times within a test, so no state of an earlier line may leak into the next.
 */
#include "engine/services/WebSocket.h"

#include "engine/scene/Director.h"
#include "tests/support/TestServer.h"

#include <gtest/gtest.h>
#include <atomic>
#include <chrono>
#include <thread>

namespace {

using Chat = TestServer::Chat;
using Log = std::vector<std::string>;

class WebSocketTest : public testing::Test {
protected:
    static void SetUpTestSuite() { TestServer::trustSecureServers(); }

    WebSocketTest() { listen(); }
    ~WebSocketTest() override {
        // The handlers point at this fixture, so the socket goes before the log they write to is
        // destroyed.
        socket = nullptr;
        Ref::releaseUnowned();
    }

    // The handlers are installed once and stay across reopening. They also check that the state
    // has already changed when they are called, which is what lets onClose open the socket again.
    void listen() {
        socket->onOpen = unowned([this] { log.push_back("open"); });
        socket->onMessage = unowned([this](const std::string& text) {
            EXPECT_EQ(socket->state(), WebSocket::State::Open);
            log.push_back(text);
        });
        socket->onError = unowned([this] { log.push_back("error"); });
        socket->onClose = unowned([this] {
            EXPECT_EQ(socket->state(), WebSocket::State::Closed);
            log.push_back("close");
        });
    }

    /// Steps the engine until so much has happened, or a few seconds have gone.
    const Log& logOf(size_t entries) {
        // A missing callback ends the wait after five seconds and then shows as a wrong log
        // instead of a hanging test.
        auto end = std::chrono::steady_clock::now() + std::chrono::seconds(5);
        while (log.size() < entries && std::chrono::steady_clock::now() < end) {
            Director::step(0);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return log;
    }

    TestServer server;
    RefPtr<WebSocket> socket = WebSocket::create();
    Log log;
};

// Answers until receive() comes back empty, which ends the server's side of the line.
void echo(Chat& chat) {
    while (auto text = chat.receive()) chat.send("re: " + *text);
}

}  // namespace

TEST_F(WebSocketTest, MessagesGoBothWaysWhileTheLineIsOpen) {
    server.chat("/chat", echo);
    socket->send("too early");
    socket->open(server.chatAddress("/chat"));
    EXPECT_EQ(socket->state(), WebSocket::State::Connecting);
    // Text sent before the line is open is dropped, not queued: neither early message is echoed
    // below.
    socket->send("too early");
    EXPECT_EQ(logOf(1), Log{"open"});

    for (int i = 0; i < 3; ++i) socket->send("안녕 " + std::to_string(i));
    EXPECT_EQ(logOf(4), (Log{"open", "re: 안녕 0", "re: 안녕 1", "re: 안녕 2"}));

    socket->close();
    EXPECT_EQ(socket->state(), WebSocket::State::Closing);
    EXPECT_TRUE(Director::settle());
    EXPECT_EQ(log.back(), "close");
    EXPECT_EQ(log.size(), 5);
    // Closing or sending on a closed line adds nothing, so the log stays at open, three echoes and
    // close.
    socket->close();
    socket->send("too late");
    EXPECT_TRUE(Director::settle());
    EXPECT_EQ(log.size(), 5);
}

// The eight addresses fail at different stages, from a plain page instead of a handshake to an
// empty address, yet each must give exactly one error and one close.
TEST_F(WebSocketTest, AFailedAttemptReportsItsErrorThenTheClose) {
    server.reply("/page", {.body = "no chat here"});
    server.misbehave("/cut", [](const TestServer::Request&, TestServer::Line&) {});
    TestServer secure(TestServer::Kind::FalselySecure);
    secure.chat("*", echo);
    for (const std::string& address :
         {server.chatAddress("/page"), server.chatAddress("/cut"), std::string("ws://127.0.0.1:1"),
          secure.chatAddress(), std::string("ws://no-such-host.invalid:80/"), std::string("http://127.0.0.1/"),
          std::string("ws://"), std::string()}) {
        SCOPED_TRACE(address);
        log.clear();
        socket->open(address);
        EXPECT_TRUE(Director::settle());
        EXPECT_EQ(log, (Log{"error", "close"}));
        EXPECT_EQ(socket->state(), WebSocket::State::Closed);
    }
    // The line must break off before the request goes out, so the falsely secure server has seen
    // none.
    EXPECT_TRUE(secure.requests().empty());
}

TEST_F(WebSocketTest, WhatWasSentBeforeTheCloseStillArrives) {
    std::atomic<int> heard = 0;
    server.chat("*", [&](Chat& chat) {
        while (chat.receive()) ++heard;
    });
    socket->open(server.chatAddress());
    logOf(1);
    for (int i = 0; i < 100; ++i) socket->send(std::string(10000, 'x'));
    // Called with up to 1,000,000 bytes still waiting, so closing has to let the queue drain
    // first.
    socket->close();
    EXPECT_TRUE(Director::settle());
    EXPECT_EQ(log, (Log{"open", "close"}));
    EXPECT_EQ(heard, 100);
}

TEST_F(WebSocketTest, TheServerMayEndTheLine) {
    server.chat("/goodbye", [](Chat& chat) {
        chat.send("bye");
        chat.close();
    });
    // Returns without a proper close, which the client reports as an error before the close; the
    // handler above closes properly and causes none.
    server.chat("/breaks", [](Chat& chat) { chat.send("bye"); });
    server.chat("/shouts", [](Chat& chat) {
        // A message of 2,097,152 bytes is refused: the log shows an error in place of the text.
        chat.send(std::string(2 << 20, 'x'));
        chat.receive();
    });
    socket->open(server.chatAddress("/goodbye"));
    EXPECT_EQ(logOf(3), (Log{"open", "bye", "close"}));
    log.clear();
    socket->open(server.chatAddress("/breaks"));
    EXPECT_EQ(logOf(4), (Log{"open", "bye", "error", "close"}));
    log.clear();
    socket->open(server.chatAddress("/shouts"));
    EXPECT_EQ(logOf(3), (Log{"open", "error", "close"}));
}

TEST_F(WebSocketTest, SecureLinesWorkWithATrustedServer) {
    TestServer secure(TestServer::Kind::Secure);
    secure.chat("*", echo);
    socket->open(secure.chatAddress());
    logOf(1);
    socket->send("hello");
    EXPECT_EQ(logOf(2), (Log{"open", "re: hello"}));
    socket->close();
    EXPECT_EQ(logOf(3).back(), "close");
}

TEST_F(WebSocketTest, NothingIsHeardFromALineThatWasReplacedOrDropped) {
    // Keeps sending about once a millisecond, so messages are likely under way when the line is
    // replaced or dropped.
    server.chat("/first", [](Chat& chat) {
        while (chat.send("first") && chat.wait(0.001f)) continue;
    });
    server.chat("/second", echo);
    socket->open(server.chatAddress("/first"));
    logOf(3);
    socket->open(server.chatAddress("/second"));
    // Cleared after the second open, so a late "first" or "close" from the old line would show up
    // in the log.
    log.clear();
    EXPECT_EQ(logOf(1), Log{"open"});
    EXPECT_TRUE(Director::settle());
    EXPECT_EQ(log, Log{"open"});

    socket->open(server.chatAddress("/first"));
    logOf(3);
    socket = nullptr;
    Ref::releaseUnowned();
    log.clear();
    EXPECT_TRUE(Director::settle());
    EXPECT_TRUE(log.empty());
}

TEST_F(WebSocketTest, AClosedLineMayBeOpenedAgainFromItsOwnCallback) {
    server.chat("*", echo);
    int attempts = 0;
    socket->onClose = unowned([&] {
        log.push_back("close");
        // The first close retries the bad address, the second opens the good one, which gives
        // error, close, error, close, open.
        if (++attempts < 3) socket->open(attempts == 2 ? server.chatAddress() : "ws://127.0.0.1:1/");
    });
    socket->open("ws://127.0.0.1:1/");
    EXPECT_EQ(logOf(5), (Log{"error", "close", "error", "close", "open"}));
}

TEST_F(WebSocketTest, SettlingWaitsAMomentForAnAnswer) {
    server.chat("/chat", [](Chat& chat) {
        while (auto text = chat.receive())
            if (*text == "question" && chat.wait(0.05f)) chat.send("answer");
    });
    socket->open(server.chatAddress("/chat"));
    ASSERT_TRUE(Director::settle());
    socket->send("question");
    EXPECT_TRUE(Director::settle());
    EXPECT_EQ(log, (Log{"open", "answer"}));
    // Gets no answer, so settling must also give up waiting and still succeed.
    socket->send("remark");
    EXPECT_TRUE(Director::settle());
}
