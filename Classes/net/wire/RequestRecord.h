#pragma once

#include "engine/data/Bytes.h"

/// The record of a packed request, field by field. A number keeps the low bytes that its field holds.
///
///     SendDataPacket(Command::ArmyLock, RequestRecord().i64(armyKey).u8(locked));
class RequestRecord {
public:
    RequestRecord& u8(int64_t value) { return number(static_cast<uint8_t>(value)); }
    template <class Choice>
    requires std::is_enum_v<Choice> RequestRecord& u8(Choice choice) { return u8(static_cast<int64_t>(choice)); }
    RequestRecord& i16(int64_t value) { return number(static_cast<int16_t>(value)); }
    RequestRecord& i32(int64_t value) { return number(static_cast<int32_t>(value)); }
    RequestRecord& i64(int64_t value) { return number(value); }
    /// UTF-16, cut so that a closing zero fits.
    RequestRecord& text16(std::string_view text, size_t units) {
        writer_.text16(text, units);
        return *this;
    }
    /// The same for a text that may fill its field.
    RequestRecord& unclosedText16(std::string_view text, size_t units) {
        ByteWriter closed;
        closed.text16(text, units + 1);
        writer_.bytes(std::span(closed.data()).first(2 * units));
        return *this;
    }
    /// So many places of 64 bits, those behind the last key 0. With more keys than places the record isn't sent.
    RequestRecord& keys(std::span<const int64_t> keys, size_t places) {
        holdsAll_ &= keys.size() <= places;
        for (size_t place = 0; place < places; ++place) i64(place < keys.size() ? keys[place] : 0);
        return *this;
    }
    /// Zeros up to this offset, which may be the record's length.
    RequestRecord& zerosTo(size_t offset) {
        while (writer_.size() < offset) u8(0);
        return *this;
    }

    bool holdsAll() const { return holdsAll_; }
    std::string_view bytes() const { return {reinterpret_cast<const char*>(writer_.data().data()), writer_.size()}; }

private:
    RequestRecord& number(auto value) {
        writer_.write(value);
        return *this;
    }

    ByteWriter writer_;
    bool holdsAll_ = true;
};
