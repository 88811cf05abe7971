/*
 * Runs the local content, game and chat servers inside the test process and talks to them through
 * the engine's own HTTP and WebSocket classes. The first fixture lays out a small content folder
 * and makes each request a blocking call: it is sent, the Director runs until it has settled, and
 * the answer is returned. Orders given through `disturb` stay with the servers and change later
 * answers. The chat fixture's players collect the packets they receive, and its test counts them
 * to tell who got a line and who didn't.
 */
#include "localserver/LocalServers.h"

#include "engine/data/Documents.h"
#include "engine/scene/Director.h"
#include "engine/services/Http.h"
#include "engine/services/WebSocket.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/TestFolder.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

namespace {

// The order of the members matters: the servers take their paths from the folder, so it is built
// before them and destroyed after them. The constructor's body writes the files when the servers
// already exist, so these must find content when it is asked for, not when they start.
class LocalServersTest : public testing::Test {
protected:
    LocalServersTest() {
        folder.write("content/V1/list.json", R"({"server_addr": "GAME_SERVER"})");
        folder.write("content/V1/LOCAL/EN/res.zip", "the pack");
        folder.write("secret", "no");
    }

    HttpResponse ask(const std::string& address, HttpRequest::Method method = HttpRequest::Method::Get,
                     std::string_view body = "") {
        auto request = HttpRequest::create(method, address);
        request->body = body;
        request->totalSeconds = 1;
        HttpResponse answer;
        // The callback writes into a local variable, so `settle` has to finish the request before
        // this method returns.
        request->always = [&](const HttpResponse& response) { answer = response; };
        request->send();
        EXPECT_TRUE(Director::settle());
        return answer;
    }
    HttpResponse content(std::string_view path) { return ask(servers.content.web.address(path)); }
    HttpResponse command(std::string_view name, std::string_view body) {
        return ask(servers.game.address() + std::string(name), HttpRequest::Method::Post, body);
    }

    TestFolder folder;
    CaughtLog log;
    LocalServers servers{{.content = folder / "content", .account = folder / "account.json"}};
};

// Three bytes in base64.
constexpr std::string_view version = R"({"MSG":"AwEA"})";

TEST_F(LocalServersTest, TheContentServerNamesTheRealGameServer) {
    EXPECT_EQ(readJson(content("/V1/list.json").body)["server_addr"], Value(servers.game.address()));
}

// Only the EN pack is on disk. The KR path and the longer JA path must both end at that same file.
TEST_F(LocalServersTest, AllLanguagesAndTheirAddressesLeadToTheOnePack) {
    for (std::string_view path :
         {"/V1/LOCAL/EN/res.zip", "/V1/LOCAL/KR/res.zip", "/km_down/PLQ_CDN/V1/LOCAL/JA/res.zip"})
        EXPECT_EQ(content(path).body, "the pack") << path;
}

TEST_F(LocalServersTest, ListsCanBeChanged) {
    // The file lies directly in the content folder, yet it is asked for below /V1 and still found.
    folder.write("content/check.json", R"({"check": [{"checkOn": false, "s": 1}, {"checkOn": false}], "s": 2})");
    // A change reaches each field of that name at any depth, and the second order adds to the
    // first. It doesn't create fields: the entry without "s" stays without it.
    EXPECT_TRUE(servers.disturb("check.json checkOn=true"));
    EXPECT_TRUE(servers.disturb("check.json s=900"));
    EXPECT_EQ(readJson(content("/V1/check.json").body),
              readJson(R"({"check": [{"checkOn": true, "s": 900}, {"checkOn": true}], "s": 900})"));
}

TEST_F(LocalServersTest, NothingOutsideItsFolderIsOffered) {
    EXPECT_EQ(content("/V1/list2.json").status, 404);
    // The file `secret` exists beside the content folder, so an empty result here means that the
    // path was refused, not that nothing was there.
    for (std::string_view path : {"/../secret", "/V1/../../secret", "//../secret"})
        EXPECT_FALSE(servers.content.file(path)) << path;
}

TEST_F(LocalServersTest, PackedCommandsGetAPackedAnswer) {
    EXPECT_EQ(readJson(command("Login/kelmoor/VersionCheck", version).body),
              readJson(R"({"rc": 0, "NEW": 125, "MSG": ""})"));
}

TEST_F(LocalServersTest, WhatBreaksTheProtocolIsRefusedWithAReason) {
    EXPECT_EQ(command("Game/kelmoor/VersionCheck", version).status, 404);
    EXPECT_EQ(ask(servers.game.address() + "Login/kelmoor/VersionCheck").status, 404);
    // `len` counts the characters of `message`: "AgR7fQ==" has 8, so 7 is refused. In the last two
    // bodies the length is right and the message itself is at fault.
    for (std::string_view body :
         {"", "[]", R"({"AccountID":-1,"len":7,"message":"AgR7fQ==","cryptoKey":"k"})",
          R"({"AccountID":-1,"len":8,"message":"AgR7fQ=="})", R"({"len":8,"message":"AgR7fQ==","cryptoKey":"k"})",
          R"({"AccountID":-1,"len":8,"message":"AAAAAAAA","cryptoKey":"k"})",
          R"({"AccountID":-1,"len":3,"message":"???","cryptoKey":"k"})"}) {
        HttpResponse answer = command("Game/kelmoor/GetServerTime", body);
        EXPECT_EQ(answer.status, 400) << body;
        EXPECT_FALSE(answer.body.empty());
    }
}

TEST_F(LocalServersTest, AnswersCanBeSpoiled) {
    auto code = [&] { return readJson(command("Login/kelmoor/VersionCheck", version).body)["rc"].toInt(); };
    // `x1` limits the trouble to one answer, so the second call gets 0 again.
    EXPECT_TRUE(servers.disturb("VersionCheck result=10 x1"));
    EXPECT_EQ(code(), 10);
    EXPECT_EQ(code(), 0);

    struct Case {
        const char* how;
        int status;
        // Null means that the body isn't compared, as for an answer that breaks off partway.
        const char* body;
    };
    // Nothing ends a trouble between two rounds, so a new order for the same files must take the
    // place of the earlier one. The request to list.json shows that files outside the pattern are
    // left alone.
    for (const Case& each : {Case{"refuse", 0, ""},
                             {"close", 0, ""},
                             {"silence", 0, ""},
                             {"status=503", 503, ""},
                             {"cut", 0, nullptr},
                             {"break=0.000004", 0, nullptr},
                             {"delay=0.05", 200, "the pack"},
                             {"garble", 200, ".2?z*;91"}}) {
        SCOPED_TRACE(each.how);
        EXPECT_TRUE(servers.disturb(std::string("res*.zip ") + each.how));
        HttpResponse answer = content("/V1/LOCAL/EN/res.zip");
        EXPECT_EQ(answer.status, each.status);
        if (each.body) {
            EXPECT_EQ(answer.body, each.body);
        }
        EXPECT_EQ(content("/V1/list.json").status, 200);
    }
    servers.content.web.endTroubles();
    EXPECT_EQ(content("/V1/LOCAL/EN/res.zip").body, "the pack");

    // Refused are orders without a file or a trouble, unknown troubles, missing, needless or
    // unreadable values, and a count that lacks its `x` or comes twice.
    for (const char* nonsense : {"", "list.json", "list.json explode", "list.json delay", "list.json cut=1",
                                 "list.json result", "list.json status=x", "list.json cut 3", "list.json cut x1 x2"})
        EXPECT_FALSE(servers.disturb(nonsense)) << nonsense;
}

class ChatServerTest : public testing::Test {
protected:
    struct Player {
        explicit Player(const ChatServer& server) {
            // The handler is set before the socket opens, so the greeting can't be missed. It
            // captures `this`, so a Player must stay where it was built; the destructor closes the
            // socket before `heard` goes.
            socket->onMessage = unowned([this](const std::string& text) { heard.push_back(readJson(text)); });
            socket->open(server.address());
            hears(1);
        }
        ~Player() { socket->close(); }
        void say(int type, std::string_view message) {
            socket->send(writeJson(Value::map({{"Type", type}, {"Message", message}})));
        }
        /// Waits until so many packets have come; the last one.
        Value hears(size_t count) {
            // `count` is the total since the connection was opened, greeting included. The wait
            // ends after 2000 rounds of at least a millisecond each, and a packet too many fails
            // the test just as a missing one does.
            for (int i = 0; i < 2000 && heard.size() < count; ++i) {
                Director::step(0);
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            }
            EXPECT_EQ(heard.size(), count);
            return heard.empty() ? Value() : heard.back();
        }

        RefPtr<WebSocket> socket = WebSocket::create();
        std::vector<Value> heard;
    };

    ChatServer server;
};

TEST_F(ChatServerTest, LinesReachWhoeverSharesTheChannelOrGuild) {
    Player ann(server);
    EXPECT_EQ(ann.heard[0]["Type"].toInt(), 12);
    Player bob(server);
    Player eve(server);
    ann.say(2, R"({"AccountID":1,"Name":"Ann","GuildName":7,"languageType":0})");
    bob.say(2, R"({"AccountID":2,"Name":"Bob","GuildName":7,"languageType":0})");
    eve.say(2, R"({"AccountID":3,"Name":"Eve","GuildName":0,"languageType":0})");
    EXPECT_EQ(ann.hears(2), readJson(R"({"Type": 3, "Message": "{\"channel\":1}"})"));
    bob.hears(2);
    eve.hears(2);

    ann.say(5, R"({"Name":"Ann","Message":"hello"})");
    for (Player* player : {&ann, &bob, &eve}) {
        Value line = player->hears(3);
        EXPECT_EQ(line["Type"].toInt(), 5);
        EXPECT_EQ(readJson(line["Message"].text())["Message"], Value("hello"));
    }
    bob.say(4, R"({"AccountID":2,"newChannel":2})");
    EXPECT_EQ(readJson(bob.hears(4)["Message"].text())["Message"], Value("Welcome to channel 2!"));
    bob.say(6, R"({"Name":"Bob","guildName":7,"Message":"for the guild"})");
    EXPECT_EQ(ann.hears(4)["Type"].toInt(), 6);
    bob.hears(5);
    // Bob is on channel 2 by now. Eve's fourth packet is this line, so she didn't get the guild's;
    // Bob's sixth is the answer to his own type 0, so he didn't get this one.
    eve.say(5, R"({"Name":"Eve","Message":"anybody?"})");
    ann.hears(5);
    eve.hears(4);
    bob.say(0, R"({"AccountID":2})");
    EXPECT_EQ(bob.hears(6), readJson(R"({"Type": 0, "Message": "0"})"));

    // Eve logged in with guild 0. Naming guild 7 in the line is enough for her to be heard there
    // and to get the line herself.
    eve.say(6, R"({"Name":"Eve","guildName":7,"Message":"I have joined"})");
    EXPECT_EQ(eve.hears(5), ann.hears(6));
}

}  // namespace
