/*
 * Requests go into the client's queue and are answered by hand, so the tests can look at each
 * stage: waiting, under way, answered or dropped. Handlers tied on with ask() write into one
 * shared list, whose order is part of what is checked, next to the messages shown and the count of
 * busy indicators. A request leaves when a frame runs or when the test answers it. One test uses a
 * real connection instead.
 */
#include "Classes/net/replies/RewardReplies.h"
#include "Classes/net/wire/RequestQueue.h"
#include "engine/base/Log.h"
#include "tests/Classes/net/ClientTest.h"
#include "tests/support/TestServer.h"

class RequestQueueTest : public ClientTest {
protected:
    Asking ask(std::string name) {
        return CWebClient::ask(scene,
                               [this, name](int result) { heard.push_back(name + ' ' + std::to_string(result)); });
    }
    // Copies the command out of the queue's request, with nullopt while nothing is under way,
    // which is also the state before the first frame.
    static std::optional<Command> underWay() {
        const RequestQueue::Request* request = client().queue().underWay();
        return request ? std::optional(request->command) : std::nullopt;
    }

    Texts heard;
};

TEST_F(RequestQueueTest, OneLeavesAtATimeEachWithItsOwnHandler) {
    ask("first")->SendKeepAlive();
    client().reqInterLockCode();
    ask("third")->GetServerTime();
    EXPECT_FALSE(underWay());
    EXPECT_EQ(busyCount(), 2);
    frames(5);
    EXPECT_EQ(underWay(), Command::KeepAlive);
    requests.answer(Command::KeepAlive, 7);
    frames(1);
    EXPECT_EQ(underWay(), Command::RequestAuthInterLock);
    requests.answer(Command::RequestAuthInterLock, 0);
    // Although 7 is answered, the handler hears 0, and the time in the reply still sets the clock
    // offset to 3600.
    requests.answer(Command::GetServerTime, 7, Value::map({{"ServerTime", "2024-05-04 13:00:00"}}));
    EXPECT_EQ(heard, (Texts{"first 7", "third 0"}));
    EXPECT_EQ(game->clockOffset(), 3600);
    EXPECT_EQ(busyCount(), 0);
}

TEST_F(RequestQueueTest, AWaitEndsAtOnceWhenNothingIsSent) {
    backKey().aborted = true;
    // The aborted back key keeps this request from being sent. Its wait ends on the spot, the
    // handler of ask() stays silent, and the later answer to the keep-alive must not end the wait
    // a second time.
    ask("gated").whenAnswered({scene, [&] { heard.push_back("ended"); }})->GetServerTime();
    EXPECT_EQ(heard, Texts{"ended"});
    client().SendKeepAlive();
    client().AuthLogOut();
    EXPECT_EQ(requests.commands(), (std::vector{Command::KeepAlive, Command::AuthLogout}));
    requests.answer(Command::KeepAlive, 0);
    EXPECT_EQ(heard, Texts{"ended"});
}

TEST_F(RequestQueueTest, AClosedScreenHearsNothingAndLeavesNoIndicator) {
    RefPtr<Node> screen = Node::create();
    CWebClient::ask(screen, [&] { heard.push_back("screen"); })->SendKeepAlive();
    // Gives up the test's reference to the owner while the request still waits, so the reply finds
    // no screen to report to.
    screen = nullptr;
    frames(1);
    requests.answer(Command::KeepAlive, 0);
    EXPECT_EQ(heard, Texts{});
    EXPECT_EQ(busyCount(), 0);
}

TEST_F(RequestQueueTest, EachRequestHasItsThirtySeconds) {
    client().GetServerTime();
    ask("second")->SendKeepAlive();
    // At 60 frames a second the second request waits 29 seconds behind the first and then runs for
    // 29 of its own. These 58 seconds raise no message, because its time counts from when it
    // leaves; two more make 31 and end it.
    frames(29 * 60);
    requests.answer(Command::GetServerTime, 0);
    frames(29 * 60);
    EXPECT_EQ(messages(), Texts{});
    frames(2 * 60);
    EXPECT_EQ(messages(), Texts{"CWebClient_026"});
    EXPECT_EQ(heard, Texts{});
    EXPECT_EQ(busyCount(), 0);
}

TEST_F(RequestQueueTest, AMomentWithoutANetworkCostsNothing) {
    // Nothing listens here at first. The server below opens on the same port, so the request that
    // was kept can reach it without being asked again.
    ClosedPort port;
    client().SetIpAddres(port.address());
    requests.useNetwork();
    ask("time")->GetServerTime();
    ask("alive")->SendKeepAlive();
    frames(1);
    EXPECT_FALSE(Director::settle(0.3));
    frames(1);
    EXPECT_EQ(messages(), Texts{});

    WebServer server(port);
    server.reply("*", {.body = R"({"rc":0,"ServerTime":"2024-05-04 13:00:00"})"});
    for (int answers = 0; answers < 2; ++answers) {
        EXPECT_TRUE(Director::settle(10));
        frames(1);
    }
    EXPECT_EQ(heard, (Texts{"time 0", "alive 0"}));
    EXPECT_EQ(messages(), Texts{});
    EXPECT_EQ(server.requests().size(), 2u);
}

TEST_F(RequestQueueTest, WhatEndsTheSessionShowsOneMessageAndDropsAllLaterReplies) {
    struct Case {
        int status;
        std::string body;
        std::string message = "CWebClient_026";
    };
    // A bare rc of 0 is among the failures because the reward's handler needs a record with it.
    // Codes 4 and 11 are added to the message with two digits, as "04 code" and "11 code", while
    // 104 has a text of its own.
    for (const Case& c : {Case{500, R"({"rc":0})"},
                          {200, ""},
                          {200, "<html>"},
                          {200, R"({"rc":0,"z":1,"msg":"AAAA!"})"},
                          {200, R"({"rc":0,"NEW":125,"MSG":"*"})"},
                          {200, R"({"rc":0,"NEW":125,"MSG":"AQ=="})"},
                          {200, R"({"rc":0})"},
                          {200, R"({"rc":4})", "CWebClient_026\n04 code"},
                          {200, R"({"rc":11,"z":1,"msg":"AgR7fQ=="})", "CWebClient_026\n11 code"},
                          {200, R"({"rc":104})", "Add_login_device1"}}) {
        SCOPED_TRACE(c.body);
        beginAgain();
        CWebClient::ask(scene, [&](int, const AttendanceRewardReply&) {
            heard.push_back("reward");
        })->requestAttendanceReward();
        ask("time")->GetServerTime();
        requests.answerAsIs(Command::AttendanceReward, c.status, c.body);
        // A good reply for the request behind the failed one. Were it still taken, "time 0" would
        // be heard and the clock offset would move.
        requests.answer(Command::GetServerTime, 0, Value::map({{"ServerTime", "2024-05-04 13:00:00"}}));
        EXPECT_EQ(messages(), Texts{c.message});
        EXPECT_EQ(heard, Texts{});
        EXPECT_EQ(game->clockOffset(), 0);
        EXPECT_EQ(busyCount(), 0);
    }
}

TEST_F(RequestQueueTest, AHandlerGetsItsOwnReplyAndNoOther) {
    auto handler = [&](int result, const AttendanceRewardReply& reply) {
        heard.push_back(formatted("%d %d", result, reply.attendanceReward));
    };
    CWebClient::ask(scene, handler)->requestAttendanceReward();
    // Byte 1 holds the reward, hence "0 1". The refusal below brings no record, so the handler
    // gets a reply with 0 in it.
    requests.answerRecord(Command::AttendanceReward, 0, Fields(2).byte(1, 1));
    CWebClient::ask(scene, handler)->requestAttendanceReward();
    requests.answer(Command::AttendanceReward, 9);
    EXPECT_EQ(heard, (Texts{"0 1", "9 0"}));

    forgetFaults();
    // Here the handler wants a record that this command does not answer with, and the next one
    // wants a document instead of a record. Each mismatch is one fault and leaves its handler
    // uncalled.
    CWebClient::ask(scene, handler)->SendKeepAlive();
    requests.answerRecord(Command::KeepAlive, 0, Fields(2));
    CWebClient::ask(scene, [&](int, const Value&) { heard.push_back("document"); })->requestAttendanceReward();
    requests.answerRecord(Command::AttendanceReward, 0, Fields(2));
    EXPECT_EQ(heard.size(), 2u);
    EXPECT_EQ(faults().size(), 2u);
}

TEST_F(RequestQueueTest, NothingAtAllIsEnoughOfAnAnswerWhereNobodyReadsIt) {
    ask("alive")->SendKeepAlive();
    requests.answerAsIs(Command::KeepAlive, 200, "");
    EXPECT_EQ(heard, Texts{"alive 0"});
    ask("time")->GetServerTime();
    requests.answerAsIs(Command::GetServerTime, 200, "");
    EXPECT_EQ(messages(), Texts{"CWebClient_026"});
    EXPECT_EQ(heard.size(), 1u);
}

TEST_F(RequestQueueTest, MemberListsAreCompleteWithThePlayersOwnRecordInTheirOrder) {
    ask("first")->requestGuildMemberList(5);
    ask("second")->requestGuildMemberList(5);
    // The answer to a list leads to a second request for the player's own record. The handler
    // waits for that one and hears its result, 701 or 702.
    requests.answer(Command::GetAllianceMemberList, 0);
    requests.answer(Command::GetAllianceMemberList, 0);
    frames(1);
    EXPECT_EQ(heard, Texts{});
    requests.answer(Command::GetAllianceUserInfo, 701);
    requests.answer(Command::GetAllianceUserInfo, 702);
    EXPECT_EQ(heard, (Texts{"first 701", "second 702"}));
    EXPECT_EQ(busyCount(), 0);
}

TEST_F(RequestQueueTest, AMemberListIsCompleteWithoutThatRecordWhereAMessageHoldsItBack) {
    ask("members")->requestGuildMemberList(5);
    backKey().aborted = true;
    requests.answer(Command::GetAllianceMemberList, 0);
    EXPECT_EQ(heard, Texts{"members 0"});
}

TEST_F(RequestQueueTest, OnlyTheLogoutOutlivesASessionAndItsAnswerEndsNoOther) {
    ask("under way")->SendKeepAlive();
    frames(1);
    ask("waiting")->GetServerTime();
    client().AuthLogOut();
    client().forgetSession();
    EXPECT_EQ(busyCount(), 0);
    frames(1);
    EXPECT_EQ(underWay(), Command::AuthLogout);
    EXPECT_EQ(requests.last().document["AccountID"].toInt64(), account);
    // Elsewhere result 4 ends the session with a message. The 31 seconds after it show that the
    // dropped requests do not run into their time limit either.
    requests.answer(Command::AuthLogout, 4);
    frames(31 * 60);
    EXPECT_EQ(messages(), Texts{});
    EXPECT_EQ(heard, Texts{});
}

TEST_F(RequestQueueTest, TheLogoutLeavesInTheLastFrameAheadOfEverything) {
    std::vector<std::string> left;
    RequestQueue::setTransport([&](HttpRequest& request) { left.push_back(request.tag); });
    client().SendKeepAlive();
    client().GetServerTime();
    frames(1);
    // Logout and end fall into one frame. The logout has to overtake the unanswered keep-alive and
    // the waiting server time, which never leaves.
    Director::runLater([] {
        client().AuthLogOut();
        Director::end();
    });
    frames(1);
    EXPECT_EQ(left, (Texts{"9999", "6006"}));
}
