/*
 * Takes requests out of their JSON envelopes and puts answers into them. A document travels as
 * JSON, compressed with Snappy and then written in base64; a record is in base64 alone, and a
 * request's record may have a header in front. unwrap checks the envelope before it returns a
 * packet, and wrap goes the other way for answers, which have no such header.
 */
#include "localserver/wire/GamePackets.h"

#include "engine/data/Documents.h"

#include <openssl/evp.h>
#include <snappy.h>

#include <algorithm>

namespace Server {

namespace {

// Account ID 8, login key 4, length 2 and one more byte, as unwrap reads them; the two must change
// together.
constexpr int headerSize = 15;
constexpr int recordMark = 125;
constexpr size_t longestDocument = 1 << 20;

std::string toBase64(std::string_view bytes) {
    // Four characters for every three bytes begun, and one for the zero that EVP_EncodeBlock puts
    // at the end: 4 bytes need 9, of which resize keeps 8.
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
    // "TQ==" decodes to three bytes, of which two are padding, so one stays. A text that isn't
    // empty has given at least three bytes by now, so the subtraction can't go below zero.
    bytes.erase(text.empty() ? 0 : bytes.size() - padding);
    return bytes;
}

std::optional<std::string> unpacked(std::string_view message) {
    std::optional<std::string> packed = fromBase64(message);
    std::string text;
    size_t length = 0;
    // The length that the message claims is checked before Uncompress makes room for it.
    bool isFine = packed && snappy::GetUncompressedLength(packed->data(), packed->size(), &length) &&
                  length <= longestDocument && snappy::Uncompress(packed->data(), packed->size(), &text);
    return isFine ? std::optional(text) : std::nullopt;
}

}  // namespace

std::optional<Packet> unwrap(const Value& envelope, Wrapping wrapping, std::string& complaint) {
    auto refuse = [&](std::string_view why) {
        complaint = why;
        return std::nullopt;
    };
    if (isDocument(wrapping)) {
        const std::string& message = envelope["message"].text();
        // "len" counts the base64 characters, not the unpacked text.
        if (envelope["len"].toInt64() != static_cast<int64_t>(message.size())) return refuse("\"len\" is wrong");
        if (!envelope["AccountID"].isNumber()) return refuse("\"AccountID\" is no number");
        std::optional<std::string> text = unpacked(message);
        if (!text) return refuse("\"message\" can't be unpacked");
        // A login key in the document stays in its content; the packet's loginKey is filled from a
        // record's header only.
        Packet packet{.content = *text, .accountId = envelope["AccountID"].toInt64()};
        if (envelope.has("cryptoKey")) packet.cryptoKey = envelope["cryptoKey"].text();
        return packet;
    }

    std::optional<std::string> bytes = fromBase64(envelope["MSG"].text());
    // An empty text passes as base64, so the type is checked as well.
    if (!envelope["MSG"].isText() || !bytes) return refuse("\"MSG\" is no base64");
    if (wrapping == Wrapping::BareRecord) return Packet{.content = *bytes};
    ByteReader header(*bytes);
    Packet packet;
    packet.accountId = header.read<int64_t>();
    packet.loginKey = header.read<int32_t>();
    auto length = header.read<uint16_t>();
    packet.headerByte = header.read<uint8_t>();
    // The length includes the header: 10 bytes of content need 25 here.
    if (!header.ok() || length != bytes->size()) return refuse("the packet's header or length is wrong");
    packet.content = bytes->substr(headerSize);
    return packet;
}

std::string wrap(const Answer& answer) {
    Value envelope = Value::map({{"rc", static_cast<int>(answer.result)}});
    // A record goes before a document; with neither, the envelope holds just "rc".
    if (answer.record) {
        envelope.set("NEW", recordMark);
        envelope.set("MSG", toBase64({reinterpret_cast<const char*>(answer.record->data()), answer.record->size()}));
    } else if (answer.document.isMap()) {
        std::string text = writeJson(answer.document);
        std::string packed;
        snappy::Compress(text.data(), text.size(), &packed);
        envelope.set("z", 1);
        envelope.set("msg", toBase64(packed));
    }
    return writeJson(envelope);
}

}  // namespace Server
