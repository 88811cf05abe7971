/*
 * Packs outgoing text with Snappy and then base64, and undoes both in reverse order for incoming
 * text. The decoders return an empty optional for input they can't read, so callers must test the
 * result before using it.
 */
#include "Classes/net/wire/Packing.h"

#include <openssl/evp.h>
#include <snappy.h>

std::string toBase64(std::string_view bytes) {
    // Four characters for every three bytes begun: 4 bytes need (4 + 2) / 3 * 4 = 8.
    // `EVP_EncodeBlock` also writes a closing zero, which lands on the string's own terminator.
    std::string text((bytes.size() + 2) / 3 * 4, '\0');
    EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), reinterpret_cast<const uint8_t*>(bytes.data()),
                    static_cast<int>(bytes.size()));
    return text;
}

std::optional<std::string> fromBase64(std::string_view text) {
    if (text.size() % 4 != 0) return std::nullopt;
    std::string bytes(text.size() / 4 * 3, '\0');
    // The returned length still counts the padding. "YQ==" gives 3, and taking off 2 leaves the
    // single byte "a".
    int length = EVP_DecodeBlock(reinterpret_cast<uint8_t*>(bytes.data()),
                                 reinterpret_cast<const uint8_t*>(text.data()), static_cast<int>(text.size()));
    int padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;  // it has been read as zeros
    // An equals sign is accepted only as the one or two closing characters; anywhere else the text
    // is rejected.
    if (length < 0 || text.substr(0, text.size() - padding).find('=') != text.npos) return std::nullopt;
    bytes.resize(length - padding);
    return bytes;
}

std::string EncodePacket(std::string_view text) {
    std::string compressed;
    snappy::Compress(text.data(), text.size(), &compressed);
    return toBase64(compressed);
}

std::optional<std::string> DecodePacket(std::string_view packed) {
    // A few bytes can claim any length.
    constexpr size_t longest = 16u << 20;
    std::optional<std::string> compressed = fromBase64(packed);
    size_t length = 0;
    // Snappy data starts with its uncompressed length, so the limit can be tested before memory is
    // set aside for the text.
    if (!compressed || !snappy::GetUncompressedLength(compressed->data(), compressed->size(), &length)) return {};
    std::string text;
    if (length > longest || !snappy::Uncompress(compressed->data(), compressed->size(), &text)) return {};
    return text;
}
