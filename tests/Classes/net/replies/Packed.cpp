/*
 * Builds the little-endian byte strings that the reply tests feed in as packed records. The
 * fixed-width setters all end in number, which writes inside the size chosen at construction,
 * while put and append copy whole parts in. The packed functions return ready records that callers
 * adjust at single offsets or join with packedList.
 */
#include "tests/Classes/net/replies/Packed.h"

Packed& Packed::number(size_t offset, int64_t value, size_t width) {
    // Lowest byte first, so -4 in two bytes becomes FC FF. at throws when a field would run past
    // the end.
    for (size_t byte = 0; byte < width; ++byte) bytes.at(offset + byte) = static_cast<char>(value >> 8 * byte);
    return *this;
}

Packed& Packed::text(size_t offset, std::string_view ascii) {
    for (size_t unit = 0; unit < ascii.size(); ++unit) i16(offset + 2 * unit, ascii[unit]);
    return *this;
}

Packed& Packed::date(size_t offset, int day) {
    return u8(offset, 24).u8(offset + 1, 5).u8(offset + 2, day).u8(offset + 3, 12);
}

Packed& Packed::put(size_t offset, const Packed& part) {
    // replace grows the string where the part overruns it, which lets append write at the very
    // end.
    bytes.replace(offset, part.bytes.size(), part.bytes);
    return *this;
}

Packed& Packed::append(const Packed& part) { return put(bytes.size(), part); }

Packed packedArmy(int64_t key, int grade) {
    return Packed(86).i64(0, key).i32(8, 7).i32(12, 55).u8(16, 3).u8(17, grade);
}

Packed packedItem(int64_t key) { return Packed(36).i64(0, key).i32(8, 21).u8(13, 4); }

Packed packedHero(int64_t key, int heroId) { return Packed(54).i64(0, key).u8(8, heroId).u8(9, 9).i32(12, 17); }

Packed packedCrest(int id, int count) { return Packed(8).i32(0, id).i32(4, count); }

Packed packedMail(int64_t key) { return Packed(351).u8(1, 1).i64(11, key).text(63, "Hello").u8(350, 1); }

Packed packedQuest(int id, int period, int status, int progress) {
    return Packed(11).i32(0, id).u8(5, period).u8(6, status).i32(7, progress);
}

Packed packedList(std::initializer_list<Packed> records) {
    Packed list = Packed(1).u8(0, static_cast<int>(records.size()));
    for (const Packed& record : records) list.append(record);
    return list;
}
