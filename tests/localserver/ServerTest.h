#pragma once

#include "engine/base/Log.h"
#include "localserver/GameServer.h"
#include "localserver/wire/Answer.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/PrintValue.h"

#include <gtest/gtest.h>

using namespace Server;

/// Talks to a game server as the game would, without the game and without the network. The clock stands still, and a
/// fault that a test hasn't taken fails it.
class ServerTest : public testing::Test {
protected:
    struct Reply {
        int status = 0;
        Result result = Result::NotAllowed;
        Value document;
        std::string record;

        template <class Number>
        Number at(size_t offset) const {
            ByteReader reader(record);
            reader.skip(offset);
            return reader.read<Number>();
        }
    };

    ServerTest();
    ~ServerTest() override;

    /// Logs in with a sample account.
    void play(const std::string& sample);
    /// `fields` are those behind "AccountID" and "LoginKey": R"("cost":5)".
    Reply ask(std::string_view command, std::string_view fields = "");
    Reply ask(std::string_view command, const Packed& record);
    /// The same at any address, and with nothing put before them.
    Reply postDocument(std::string_view path, std::string_view document);
    Reply postRecord(std::string_view path, const Packed& record);
    Packed header(const Packed& record) const;

    /// What the account has at a path: see `valueAt`.
    int64_t number(std::string_view path) const;
    std::vector<std::string> takeFaults();

    /// A Wednesday, at noon.
    Time now = *Time::read("2026-03-04 12:00:00");
    CaughtLog log;
    GameServer server;
    Stored::Session session;

private:
    Reply post(std::string_view path, const Value& envelope);
};
