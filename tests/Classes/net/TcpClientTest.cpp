/*
 * A local server checks the game's binary frames byte by byte in both directions: what is sent,
 * what is held back, and how arriving pieces are joined.
 */
#include "Classes/common/Singleton.h"
#include "Classes/net/CTcpClient.h"
#include "engine/services/TcpSocket.h"
#include "tests/support/Soon.h"
#include "tests/support/TestServer.h"

#include <gtest/gtest.h>
#include <future>

using namespace std::string_literals;

namespace {

class TcpClientTest : public testing::Test {
protected:
    // The client is a singleton, so without this a connection would pass into the next test.
    ~TcpClientTest() override { Singletons::resetAll(); }

    void connect() {
        auto socket = std::make_unique<TcpSocket>();
        socket->connect("localhost", server.port());
        ASSERT_TRUE(soon([&] { return socket->state() == TcpSocket::State::Open; }));
        client.use(std::move(socket), 0x10203);
    }

    std::promise<std::string> heard;
    TestServer server;
    CTcpClient& client = *CTcpClient::getInstance();
};

}  // namespace

TEST_F(TcpClientTest, OnlyWhatFitsAFrameIsSentAndOnlyWhileConnected) {
    // A frame starts with type, whole length and the low half of 0x10203, each two bytes with the
    // low one first. The hero's move has 6 bytes behind the 6 of the header, so its length is 12,
    // and -2 becomes fe ff. The room's text is cut to 143, since 143 + 6 = 0x95. The first skill
    // and the 2043 bytes are missing because they must not leave.
    const std::string frames = "\x66\0\x0c\0\3\2\3\1\xfe\xff\0\0"s + "\x67\0\x08\0\3\2\7\0"s +
                               "\x68\0\x08\0\3\2\x09\0"s + "\x66\0\x95\0\3\2"s + std::string(143, 'm') +
                               "\1\0\6\0\3\2"s;
    server.plain([this, size = frames.size()](TestServer::Line& line) {
        std::string bytes;
        for (std::string more; bytes.size() < size && !(more = line.receive()).empty();) bytes += more;
        heard.set_value(bytes);
    });
    client.sendHeroSkill(1);
    EXPECT_EQ(client.recvPacket(), 0);

    connect();
    client.sendPacket(5, std::string(2043, 'x'));
    client.sendHeroMove(3, 1, -2);
    client.sendHeroSkill(7);
    client.sendSummonUnit(9);
    client.sendMakeRoom(std::string(200, 'm'));
    client.sendKeepAlive();
    EXPECT_EQ(heard.get_future().get(), frames);
}

TEST_F(TcpClientTest, FramesArriveInPiecesUntilOneHasAnImpossibleLength) {
    server.plain([](TestServer::Line& line) {
        line.receive();
        // One whole frame and 7 of the 8 bytes of the next. The "b" completes it, and the last
        // length, 5, is shorter than the header and ends the connection.
        line.send("\1\0\6\0\0\0"s + "\2\0\x08\0\0\0a"s);
        line.receive();
        line.send("b");
        line.receive();
        line.send("\1\0\5\0\0\0"s);
        line.receive();
    });
    connect();
    for (int piece = 0; piece < 2; ++piece) {
        client.sendKeepAlive();
        EXPECT_TRUE(soon([&] { return client.recvPacket() == 1; }));
        EXPECT_TRUE(client.isConnected());
    }
    client.sendKeepAlive();
    EXPECT_TRUE(soon([&] { return client.recvPacket() == 0 && !client.isConnected(); }));
}
