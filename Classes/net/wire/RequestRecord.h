#pragma once

#include "engine/data/Bytes.h"

/// The record of a packed request, field by field. A number keeps the low bytes that its field holds.
///
///     SendDataPacket(Command::ArmyLock, RequestRecord().i64(armyKey).u8(locked));
class RequestRecord {
public:
    RequestRecord& u8(int64_t value) { return number(static_cast<uint8_t>(value)); }
    RequestRecord& i16(int64_t value) { return number(static_cast<int16_t>(value)); }
    RequestRecord& i32(int64_t value) { return number(static_cast<int32_t>(value)); }
    RequestRecord& i64(int64_t value) { return number(value); }
    /// UTF-16, cut so that a closing zero fits.
    RequestRecord& text16(std::string_view text, size_t units) {
        writer_.text16(text, units);
        return *this;
    }
    /// Zeros up to this offset, which may be the record's length.
    RequestRecord& zerosTo(size_t offset) {
        while (writer_.size() < offset) u8(0);
        return *this;
    }

    std::string_view bytes() const { return {reinterpret_cast<const char*>(writer_.data().data()), writer_.size()}; }

private:
    RequestRecord& number(auto value) {
        writer_.write(value);
        return *this;
    }

    ByteWriter writer_;
};
