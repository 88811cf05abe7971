/*
 * Checks the chat from the packet text up to the window in the played game. The first tests need
 * no game: they write packets and feed in text that must be turned away. The rest log in through
 * the fixture and then either hand frames straight to the manager, type into the window, or put a
 * misbehaving server at the other end. Most of them judge the result by the chat history, which
 * the manager keeps across reconnects and closed windows, so they note its size first and compare
 * the growth.
 */
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/social/chat/ChatAddress.h"
#include "Classes/social/chat/ChatManager.h"
#include "Classes/social/chat/ChattingInnerNode.h"
#include "engine/data/Documents.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"
#include "tests/support/game/PlayedTest.h"

namespace {

using enum PROTOCOL_ID;

// The message travels as a string inside the outer JSON, not as a nested object, so its own quotes
// end up escaped.
std::string frame(int type, std::string_view message) {
    return writeJson(Value::map({{"Type", type}, {"Message", message}}));
}

TEST(ChatPacketTest, MembersAreWrittenInTheirOrder) {
    // 1 << 40 doesn't fit into 32 bits and must come out whole as 1099511627776. The quote in the
    // name is escaped once for the inner JSON and again for the outer string.
    const ChatPacket::Member members[] = {{"AccountID", int64_t{1} << 40}, {"Name", "A\"n"}, {"Channel", 3}};
    EXPECT_EQ(ChatPacket::write(NORMAL_CHAT, members),
              R"({"Type":5,"Message":"{\"AccountID\":1099511627776,\"Name\":\"A\\\"n\",\"Channel\":3}"})");
}

TEST(ChatPacketTest, WhatIsNoPacketIsIgnored) {
    // Four types that are refused even with a well-formed message, then known types whose message
    // is broken or no object, then text that lacks the outer form altogether.
    for (const std::string& text : {frame(1, "{}"), frame(10, "{}"), frame(13, "{}"), frame(-1, "{}"), frame(5, "{"),
                                    frame(8, "[]"), std::string("{}"), std::string("[0]"), std::string("hello")})
        EXPECT_FALSE(ChatPacket::read(text)) << text;
}

class ChatTest : public PlayedTest {
protected:
    void SetUp() override {
        launch({.account = "Veteran"});
        ASSERT_TRUE(play("include ToTheVillage.play"));
        ASSERT_TRUE(chat().isLoggedIn());
    }
    static ChatManager& chat() { return *ChatManager::getInstance(); }
    // The text must be a readable packet, as the result of read is unwrapped without a check.
    static ChatLine lineOf(int type, std::string_view message, ChatLayerType view = ChatLayerType::Channel) {
        return ChatManager::convertToMessage(ChatPacket::read(frame(type, message)).value(), view);
    }
    static ChatLine draw(int type, int id, int grade) {
        return lineOf(8,
                      formatted(R"({"Name":"<u>","eLotteryNoticeType":%d,"itemID":%d,"grade":%d})", type, id, grade));
    }
    // The gap is waited out before each line, the first one included, so it also separates this
    // call from the lines of the one before.
    void say(int lines, double gap) {
        for (int i = 0; i < lines; ++i) ASSERT_TRUE(play(formatted("wait %f\npress MessageBox\ntype Hi\nenter", gap)));
    }
};

TEST_F(ChatTest, TheAddressFollowsFromTheGameServers) {
    // Without a port, the leading game of the host name turns into chat. With a port, the host
    // stays as it is and the port decides the new one, as 82 gives 21002 and 30000 gives 15500. An
    // https address leads to wss.
    const std::pair<const char*, const char*> cases[] = {
        {"http://game.live-balancer.test/", "ws://chat.live-balancer.test:21000"},
        {"http://game.review-balancer.test/", "ws://chat.review-balancer.test:21000"},
        {"http://game.live-balancer.test:82/", "ws://game.live-balancer.test:21002/"},
        {"http://a.test:30000/", "ws://a.test:15500/"},
        {"http://10.0.80.180:80/", "ws://10.0.80.180:21000/"},
        {"http://a.test:8080/", "ws://a.test:21000"},
        {"https://a.test:62000/", "wss://a.test:10000/"},
    };
    for (auto [gameServer, chatServer] : cases) EXPECT_EQ(chatAddressOf(gameServer), chatServer);
}

TEST_F(ChatTest, LinesAreWordedByWhoSpeaksAndWhere) {
    // A name or message may contain markup. In the marked form its opening bracket is doubled
    // inside the literal part, so it is shown and not obeyed; the plain form keeps it single.
    const char* other = R"({"Name":"Ann","Message":"<img=\"x\">"})";
    EXPECT_EQ(lineOf(5, other).marked, "[All] <literal>Ann: <<img=\"x\"></literal>");
    // A line for everyone has no wording in the guild view, and the empty text says so.
    EXPECT_EQ(lineOf(5, other, ChatLayerType::Guild).plain, "");
    EXPECT_EQ(lineOf(6, other, ChatLayerType::Guild).plain, "[Guild] Ann: <img=\"x\">");
    // The player's own line gets a different wording, and a %s typed by the player must survive
    // the formatting unchanged.
    EXPECT_EQ(lineOf(6, R"({"Name":"Veteran","Message":"%s"})").marked,
              localizable("ChatManager_003") + "<literal>Veteran: %s</literal></color>");
    // The JSON decodes to a backslash followed by the letter n, which is then turned into a real
    // line break.
    EXPECT_EQ(lineOf(7, R"({"title":"T","message":"a\\nb"})", ChatLayerType::Guild).plain, "[T] a\nb");
}

TEST_F(ChatTest, DrawsNameTheirPrizeAndRareOnesShine) {
    const Value& names = tables().getArmyData(2)["Name"];
    EXPECT_EQ(draw(0, 2, 4).marked, "<literal><<u></literal> has a new treasure: <color=0xfc0d1bff>" +
                                        names[4].text() + "</color> (Army draw)!");
    EXPECT_NE(draw(0, 2, 5).marked.find("0xfbf320ff"), std::string::npos);
    EXPECT_TRUE(draw(2, 501, 7).plain.starts_with("<u> has a new treasure: High Noble "));
    // Grades and ids without a table entry leave the prize name empty, hence the two spaces, but
    // the line is still made. INT_MIN also covers arithmetic on the grade that could overflow. An
    // unknown kind of draw, below, gives no line at all.
    for (auto [id, grade] : {std::pair{501, 5}, {501, 9}, {501, INT_MIN}, {2, -1}, {2, 99}, {-7, 1}})
        EXPECT_EQ(draw(0, id, grade).plain, "<u> has a new treasure:  (Army draw)!") << id << " " << grade;
    for (int type : {-1, 13}) EXPECT_EQ(draw(type, 2, 1).plain, "");
}

TEST_F(ChatTest, ListenersHearInOrderAndTheHistoryStaysShort) {
    std::string heard;
    int second = 0;
    const int first = chat().pushOnMessageCallback(unowned([&] {
        heard += "1";
        // Removes a later listener while the message is still being handed round: the second must
        // no longer be called, and the third must not be skipped.
        chat().eraseOnMessageCallback(second);
    }));
    second = chat().pushOnMessageCallback(unowned([&] { heard += "2"; }));
    const int third = chat().pushOnMessageCallback(unowned([&] { heard += "3"; }));
    chat().onMessage(frame(5, R"({"Name":"Ann","Message":"Hi"})"));
    // These frames reach no listener, since the heard text stays at 13, but they push the history
    // to its limit of 150 lines.
    for (int i = 0; i < 200; ++i) chat().onMessage(frame(3, R"({"channel":4})"));
    EXPECT_EQ(heard, "13");
    EXPECT_EQ(chat().history().size(), 150u);
    // The callbacks refer to local variables and must be gone before those are.
    for (int key : {first, third}) chat().eraseOnMessageCallback(key);
}

TEST_F(ChatTest, FiveQuickLinesBlockEvenOverClosingTheWindow) {
    ASSERT_TRUE(play("press ChatButton"));
    // Gaps of 5.1 seconds are slow enough that five lines don't block. With gaps of 4.5 seconds
    // below, four lines still pass and the fifth blocks.
    say(5, 5.1);
    EXPECT_FALSE(chat().isBlocked());
    say(3, 1);
    ASSERT_TRUE(play("press CloseButton\nwait 6\npress ChatButton"));
    say(4, 4.5);
    EXPECT_FALSE(chat().isBlocked()) << "the lines before the pause don't count";
    say(1, 4.5);

    // Reopening the window must not lift the block. It still holds after 13 seconds and has ended
    // 2.2 seconds later.
    ASSERT_TRUE(play("press CloseButton\npress ChatButton\nwait 13\nshot blocked.png"));
    EditBox* box = Director::runningScene()->findBelow<EditBox>("MessageBox");
    EXPECT_FALSE(box->isEnabled());
    ASSERT_TRUE(play("wait 2.2"));
    EXPECT_TRUE(box->isEnabled());
}

TEST_F(ChatTest, ClosingTheWindowSendsNoHalfLine) {
    const size_t before = chat().history().size();
    ASSERT_TRUE(play("press ChatButton\nwait 0.4\npress MessageBox\ntype Half a"));
    // Closes the keyboard without Enter, which must not count as sending what was typed.
    Director::runningScene()->findBelow<EditBox>("MessageBox")->closeKeyboard();
    ASSERT_TRUE(play("back\nwait 1"));
    EXPECT_EQ(chat().history().size(), before);
}

TEST_F(ChatTest, AServerThatRefusesIsTriedOnceASecondUntilTheChatIsStopped) {
    WebServer& web = session->servers().chat.web;
    web.disturb("*", {.kind = WebServer::Trouble::Kind::Refuse});
    const int before = web.timesAsked("*");
    const size_t remembered = chat().history().size();
    chat().sendNormalChatMessage("/drop");
    // One attempt a second makes five within 5.5 seconds, yet the history grows by a single line
    // and not by one for each attempt.
    ASSERT_TRUE(play("wait 5.5"));
    EXPECT_EQ(web.timesAsked("*") - before, 5);
    EXPECT_EQ(chat().history().size(), remembered + 1);
    chat().closeForGood();
    ASSERT_TRUE(play("wait 3"));
    EXPECT_EQ(web.timesAsked("*") - before, 5);
}

TEST_F(ChatTest, ALineWithoutALoginIsOpenedAnewAfterHalfAMinute) {
    WebServer silent;
    silent.chat("*", [&](WebServer::Chat& line) {
        // The first connection never hears anything, and the second is asked to log in but gets no
        // answer to it. Both must be given up after the same time.
        const bool asksForLogin = silent.timesAsked("*") == 2;
        if (asksForLogin) line.send(frame(12, "{}"));
        while (line.receive()) continue;
    });
    Deployment::override("chatServer", silent.chatAddress());
    chat().connectAnew();
    for (int calls : {1, 2}) {
        ASSERT_TRUE(play("wait 29"));
        EXPECT_EQ(silent.timesAsked("*"), calls);
        ASSERT_TRUE(play("wait 2.5"));
        EXPECT_EQ(silent.timesAsked("*"), calls + 1);
    }
}

// Each round adds a line of talk, but the notices about cut and login are kept for the last round
// alone: three rounds leave 3 + 3 lines more.
TEST_F(ChatTest, AServerThatCutsEachLineLeavesTheTalkInTheHistory) {
    const size_t before = chat().history().size();
    for (int cuts = 0; cuts < 3; ++cuts) {
        chat().onMessage(frame(5, R"({"Name":"Ann","Message":"Hi"})"));
        chat().sendNormalChatMessage("/drop");
        ASSERT_TRUE(play("wait 2"));
        ASSERT_TRUE(chat().isLoggedIn());
    }
    constexpr size_t talk = 3, lastCutAndLogin = 3;
    EXPECT_EQ(chat().history().size(), before + talk + lastCutAndLogin);
}

TEST_F(ChatTest, ARefusedLoginEndsInTheRestart) {
    // Channel 0 in the login answer means refusal, unlike the channel 4 used above.
    chat().onMessage(frame(3, R"({"channel":0})"));
    EXPECT_TRUE(play("expect The chat has lost its voice*"));
}

TEST_F(ChatTest, ABadKeepAliveInterruptsABattle) {
    ASSERT_TRUE(play("battle stage 1 1\nstatus play"));
    chat().onMessage(frame(0, "1"));
    EXPECT_TRUE(game().networkErrorFlag);
    EXPECT_TRUE(play("expect The chat has lost its voice*"));
}

TEST_F(ChatTest, ATranslationIsSaidInThePlayersName) {
    WebServer service;
    // The text after the closing brace must not keep the answer from being read.
    service.reply("*", {.body = R"({"data":{"translations":[{"translatedText":"Good day"}]}} and more)"});
    Deployment::override("translationServer", service.address(""));
    Deployment::override("translationKey", "K");
    ASSERT_TRUE(play("press ChatButton\nexpect MessageBox"));
    dynamic_cast<ChattingInnerNode&>(*Director::runningScene()->findBelow("ChannelBox")->parent())
        .SendTranslation("Tag & ä");
    EXPECT_TRUE(play("expect [All] Veteran: Good day"));
    // The blank, the ampersand and the two UTF-8 bytes of the umlaut are percent-encoded; a bare
    // ampersand would end the q parameter early.
    EXPECT_EQ(service.requests().at(0).path, "/language/translate/v2?key=K&target=en&q=Tag%20%26%20%C3%A4");
}

}  // namespace
