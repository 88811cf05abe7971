/*
 * Runs a TCP socket against a local test server and against addresses that cannot be reached,
 * polling its state because the outcome of connect() comes later.
 */
#include "engine/services/TcpSocket.h"

#include "tests/support/Soon.h"
#include "tests/support/TestServer.h"

#include <gtest/gtest.h>

TEST(TcpSocketTest, BytesGoBothWaysUntilTheOtherSideCloses) {
    TestServer server;
    server.plain([](TestServer::Line& line) { line.send("re: " + line.receive()); });
    TcpSocket socket;
    EXPECT_EQ(socket.send("x"), -1);
    EXPECT_EQ(socket.receive(), "");

    socket.connect("localhost", server.port());
    EXPECT_TRUE(soon([&] { return socket.state() == TcpSocket::State::Open; }));
    EXPECT_EQ(socket.send("hello"), 5);
    std::string heard;
    EXPECT_TRUE(soon([&] {
        // The reply may arrive in pieces, so it is gathered until the server, done after one
        // answer, closes.
        heard += socket.receive();
        return socket.state() == TcpSocket::State::Closed;
    }));
    EXPECT_EQ(heard, "re: hello");
    EXPECT_EQ(socket.send("x"), -1);
}

TEST(TcpSocketTest, AFailedAttemptEndsClosed) {
    TcpSocket socket;
    socket.connect("127.0.0.1", 1);
    EXPECT_TRUE(soon([&] { return socket.state() == TcpSocket::State::Closed; }));
    // Names under .invalid never resolve, so this attempt fails at the lookup.
    socket.connect("no-such-host.invalid", 80);
    EXPECT_TRUE(soon([&] { return socket.state() == TcpSocket::State::Closed; }));
}
