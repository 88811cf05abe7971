/*
 * Moves numbers and fixed-size text fields between byte records and the program. Each read goes
 * through `take`, which checks the length and advances; a failed one jumps to the end, so later
 * reads find nothing either. The writer appends to a growing vector and fills each text field to
 * its full size.
 */
#include "engine/data/Bytes.h"

#include "engine/data/Utf.h"

#include <bit>

static_assert(std::endian::native == std::endian::little, "records are copied as they lie in memory");

const uint8_t* ByteReader::take(size_t count) {
    if (count > remaining()) {
        // What follows would be read at a wrong place.
        ok_ = false;
        position_ = bytes_.size();
        return nullptr;
    }
    const uint8_t* from = bytes_.data() + position_;
    position_ += count;
    return from;
}

std::span<const uint8_t> ByteReader::bytes(size_t count) {
    const uint8_t* from = take(count);
    return from ? std::span(from, count) : std::span<const uint8_t>();
}

std::string ByteReader::text(size_t bytes) {
    std::span<const uint8_t> field = this->bytes(bytes);
    std::string_view text(reinterpret_cast<const char*>(field.data()), field.size());
    return std::string(text.substr(0, text.find('\0')));
}

std::string ByteReader::text16(size_t units) {
    // Dividing keeps a huge `units` from overflowing in `units * 2`. With 5 bytes left, 3 units
    // fail: asking for 6 bytes marks the record.
    if (units > remaining() / 2) {
        take(remaining() + 1);
        return {};
    }
    std::u16string text(units, u'\0');
    if (units) std::memcpy(text.data(), take(units * 2), units * 2);
    return Utf::fromUtf16(std::u16string_view(text).substr(0, text.find(u'\0')));
}

void ByteWriter::text(std::string_view text, size_t bytes) {
    if (bytes == 0) return;
    text = Utf::fitting(text.substr(0, text.find('\0')), bytes - 1);
    size_t at = bytes_.size();
    // The new bytes are zeros, so the closing zero and the padding are there before the text is
    // copied in.
    bytes_.resize(at + bytes);
    std::copy(text.begin(), text.end(), bytes_.begin() + static_cast<ptrdiff_t>(at));
}

void ByteWriter::text16(std::string_view text, size_t units) {
    if (units == 0) return;
    std::u16string wide = Utf::toUtf16(text.substr(0, text.find('\0')));
    // One unit stays free for the closing zero. With 4 units, "ab" and a surrogate pair give 3
    // here, and the step below makes it 2.
    size_t count = std::min(wide.size(), units - 1);
    // Not between the two halves of a character.
    if (count < wide.size() && count > 0 && wide[count] >= 0xDC00 && wide[count] <= 0xDFFF) --count;
    for (size_t i = 0; i < units; ++i) write<uint16_t>(i < count ? wide[i] : 0);
}
