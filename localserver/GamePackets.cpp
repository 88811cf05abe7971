/*
 * Turns a request's body into a Question, and an Answer into a reply's body. Both bodies are JSON
 * envelopes around base64 text, which holds either a document compressed with Snappy or the bytes
 * of a record, behind a header for Wrapping::Record. Each refusal in readQuestion goes through one
 * helper that notes the reason in complaint; on success complaint stays untouched.
 */
#include "localserver/GamePackets.h"

#include "engine/data/Bytes.h"
#include "engine/data/Documents.h"

#include <openssl/evp.h>
#include <snappy.h>

#include <algorithm>

namespace {

// Account id 8, login key 4, length 2 and one skipped byte, as readQuestion reads them; the two
// must change together.
constexpr int headerSize = 15;
constexpr int recordMark = 125;

std::string toBase64(std::string_view bytes) {
    // EVP_EncodeBlock ends its text with a zero byte, hence the 1 more, which the resize cuts off
    // again: 4 bytes become 8 characters and need a buffer of 9.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    int length = EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()),
                                 reinterpret_cast<const uint8_t*>(bytes.data()), static_cast<int>(bytes.size()));
    text.resize(length);
    return text;
}

std::optional<std::string> fromBase64(std::string_view text) {
    std::string bytes(text.size() / 4 * 3, '\0');
    int length = EVP_DecodeBlock(reinterpret_cast<uint8_t*>(bytes.data()),
                                 reinterpret_cast<const uint8_t*>(text.data()), static_cast<int>(text.size()));
    if (length < 0 || text.size() % 4 != 0) return std::nullopt;
    // The padding has been read as zeros.
    auto padding = std::min<size_t>(text.size() - text.find_last_not_of('=') - 1, 2);
    // "QQ==" has filled 3 bytes, of which the 2 for its padding go and 1 stays.
    bytes.resize(text.empty() ? 0 : bytes.size() - padding);
    return bytes;
}

}  // namespace

std::optional<Question> readQuestion(std::string_view body, Wrapping wrapping, bool needsKey, std::string& complaint) {
    auto refuse = [&](std::string_view why) {
        complaint = why;
        return std::nullopt;
    };
    Value envelope = readJson(body, "a command");
    if (!envelope.isMap()) return refuse("the body is no JSON object");

    Question question;
    if (wrapping == Wrapping::Document) {
        const std::string& message = envelope["message"].text();
        // This length is that of the base64 text as sent, not of the document inside.
        if (envelope["len"].toInt64() != static_cast<int64_t>(message.size())) return refuse("\"len\" is wrong");
        if (needsKey != envelope.has("cryptoKey")) return refuse("\"cryptoKey\" is missing or too much");
        if (!envelope["AccountID"].isNumber()) return refuse("\"AccountID\" is no number");
        question.accountId = envelope["AccountID"].toInt64();
        std::optional<std::string> packed = fromBase64(message);
        std::string document;
        if (!packed || !snappy::Uncompress(packed->data(), packed->size(), &document))
            return refuse("\"message\" can't be unpacked");
        question.document = readJson(document, "a command's document");
        if (!question.document.isMap()) return refuse("\"message\" holds no JSON object");
        return question;
    }

    std::optional<std::string> packet = fromBase64(envelope["MSG"].text());
    if (!envelope["MSG"].isText() || !packet) return refuse("\"MSG\" is no base64");
    if (wrapping == Wrapping::BareRecord) {
        question.record = std::move(*packet);
        return question;
    }
    ByteReader header(*packet);
    question.accountId = header.read<int64_t>();
    question.loginKey = header.read<int32_t>();
    auto length = header.read<uint16_t>();
    header.skip(1);
    // The length covers the header too, so a record of 20 bytes comes with 35. A packet shorter
    // than the header must be refused here, as substr would throw on it.
    if (!header.ok() || length != packet->size()) return refuse("the packet's header or length is wrong");
    question.record = packet->substr(headerSize);
    return question;
}

std::string writeAnswer(const Answer& answer) {
    Value envelope = Value::map({{"rc", answer.result}});
    // What counts is that a record is set, even an empty one.
    if (answer.record) {
        envelope.set("NEW", recordMark);
        envelope.set("MSG", toBase64({reinterpret_cast<const char*>(answer.record->data()), answer.record->size()}));
        return writeJson(envelope);
    }
    // Without a document the game still gets a JSON object, an empty one.
    std::string document = writeJson(answer.document.isMap() ? answer.document : Value::map());
    std::string packed;
    snappy::Compress(document.data(), document.size(), &packed);
    envelope.set("z", 1);
    envelope.set("msg", toBase64(packed));
    return writeJson(envelope);
}
