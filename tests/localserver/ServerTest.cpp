/*
 * Plays the client's side of the game protocol in memory, handing requests straight to the
 * server's `answer`. A test calls `play` first, which loads an account and keeps the session that
 * later requests are signed with. Both forms of `ask` add the session's fields, pack the command
 * as a document or a binary record, and end in `post`, which unpacks whichever kind of answer
 * comes back.
 */
#include "tests/localserver/ServerTest.h"

#include "engine/base/Clock.h"
#include "engine/data/Documents.h"
#include "localserver/account/AccountText.h"

#include <openssl/evp.h>
#include <snappy.h>

namespace {

const uint8_t* bytesOf(std::string_view text) { return reinterpret_cast<const uint8_t*>(text.data()); }

std::string encoded(std::span<const uint8_t> bytes) {
    // EVP_EncodeBlock writes 4 characters for every 3 bytes begun, and a zero at the end. One byte
    // needs 5 places and gets 7.
    std::vector<uint8_t> text(2 * bytes.size() + 5);
    return {text.begin(), text.begin() + EVP_EncodeBlock(text.data(), bytes.data(), static_cast<int>(bytes.size()))};
}

std::string decoded(std::string_view text) {
    std::vector<uint8_t> bytes(text.size() + 1);
    int length = EVP_DecodeBlock(bytes.data(), bytesOf(text), static_cast<int>(text.size()));
    // EVP_DecodeBlock counts padding as bytes: 8 characters ending in "==" give 6, of which 4 are
    // real.
    return {bytes.begin(), bytes.begin() + length - std::ranges::count(text, '=')};
}

}  // namespace

ServerTest::ServerTest() {
    forgetFaults();
    // The source reads `now` at each call, so a test moves the clock by assigning to it. The
    // lambda holds `this`, which is why the destructor must take it out again.
    Clock::setSource([this] { return now.seconds * 1'000'000; });
}

ServerTest::~ServerTest() {
    Clock::setSource({});
    EXPECT_EQ(takeFaults(), std::vector<std::string>());
}

void ServerTest::play(const std::string& sample) {
    EXPECT_TRUE(server.loadSample(sample));
    session = server.logIn();
}

ServerTest::Reply ServerTest::ask(std::string_view command, std::string_view fields) {
    return postDocument(formatted("/Game/kelmoor/%s", command),
                        formatted(R"({"AccountID":%d,"LoginKey":%d%s%s})", session.accountId, session.loginKey,
                                  fields.empty() ? "" : ",", fields));
}

ServerTest::Reply ServerTest::ask(std::string_view command, const Packed& record) {
    return postRecord(formatted("/Game/kelmoor/%s", command), header(record));
}

// The 15 is the header's own size, 8 + 4 + 2 + 1 bytes, so a record of one byte announces 16.
Packed ServerTest::header(const Packed& record) const {
    return Packed()
        .i64(session.accountId)
        .i32(session.loginKey)
        .i16(15 + std::ssize(record.bytes()))
        .u8(session.headerByte)
        .put(record);
}

ServerTest::Reply ServerTest::postDocument(std::string_view path, std::string_view document) {
    std::string packed;
    snappy::Compress(document.data(), document.size(), &packed);
    std::string message = encoded({bytesOf(packed), packed.size()});
    Value envelope = Value::map({{"AccountID", session.accountId}, {"len", message.size()}, {"message", message}});
    if (!path.starts_with("/Login/")) envelope.set("cryptoKey", session.cryptoKey);
    return post(path, envelope);
}

ServerTest::Reply ServerTest::postRecord(std::string_view path, const Packed& record) {
    return post(path, Value::map({{"MSG", encoded(record.bytes())}}));
}

ServerTest::Reply ServerTest::post(std::string_view path, const Value& envelope) {
    WebServer::Reply answer = server.answer({"POST", std::string(path), {}, writeJson(envelope)});
    Reply reply;
    reply.status = answer.status;
    // `result` keeps its initial NotAllowed here, so `status` has to tell a refused request from a
    // refused command.
    if (answer.status != 200) return reply;
    Value outside = readJson(answer.body);
    reply.result = static_cast<Result>(outside["rc"].toInt());
    if (outside["NEW"].toInt() == 125) reply.record = decoded(outside["MSG"].text());
    std::string packed = decoded(outside["msg"].text()), text;
    if (outside["z"].toInt() == 1 && snappy::Uncompress(packed.data(), packed.size(), &text))
        reply.document = readJson(text);
    return reply;
}

int64_t ServerTest::number(std::string_view path) const {
    Value value = valueAt(server.account(), path);
    EXPECT_FALSE(value.isNone()) << path;
    return value.toInt64();
}

std::vector<std::string> ServerTest::takeFaults() {
    std::vector<std::string> taken = faults();
    forgetFaults();
    return taken;
}
