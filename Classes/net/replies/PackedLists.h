#pragma once

#include "engine/base/Ref.h"
#include "engine/data/Bytes.h"

#include <type_traits>
#include <vector>

// Records in packed replies. Each reads itself: in its constructor, or with `read`. Dates: `readDateTime` in
// Classes/common/texts/GameClockText.h.

/// A record of the game state comes with an owner; a number or a plain struct as it is.
template <class T>
auto readRecord(ByteReader& reader) {
    if constexpr (std::is_arithmetic_v<T>) {
        return reader.read<T>();
    } else if constexpr (!requires(T record) { record.read(reader); }) {
        if constexpr (std::is_base_of_v<Ref, T>)
            return make<T>(reader);
        else
            return T(reader);
    } else if constexpr (std::is_base_of_v<Ref, T>) {
        RefPtr<T> record = make<T>();
        record->read(reader);
        return record;
    } else {
        T record;
        record.read(reader);
        return record;
    }
}

/// A count below 1 gives none, and one that promises too much fails the reader.
template <class T>
auto readRecords(ByteReader& reader, int count) {
    std::vector<decltype(readRecord<T>(reader))> records;
    for (; count > 0 && reader.ok(); --count) records.push_back(readRecord<T>(reader));
    return records;
}

/// The usual list: a byte that counts, then the records.
template <class T>
auto readList(ByteReader& reader) {
    return readRecords<T>(reader, reader.read<uint8_t>());
}

inline void readBytes(ByteReader& reader, std::span<uint8_t> into) {
    for (uint8_t& byte : into) byte = reader.read<uint8_t>();
}
