#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// A packed record, written by offsets where the game reads field after field. What is not set is zero.
class Packed {
public:
    explicit Packed(size_t size = 0) : bytes(size, '\0') {}

    Packed& u8(size_t offset, int value) { return number(offset, value, 1); }
    Packed& i16(size_t offset, int value) { return number(offset, value, 2); }
    Packed& i32(size_t offset, int value) { return number(offset, value, 4); }
    Packed& i64(size_t offset, int64_t value) { return number(offset, value, 8); }
    /// As UTF-16.
    Packed& text(size_t offset, std::string_view ascii);
    /// Noon of this day in May 2024.
    Packed& date(size_t offset, int day);
    Packed& put(size_t offset, const Packed& part);
    Packed& append(const Packed& part);

    std::string bytes;

private:
    Packed& number(size_t offset, int64_t value, size_t width);
};

// Records that many replies hold.

/// Army 7 at level 3 with 55 experience.
Packed packedArmy(int64_t key, int grade = 2);
/// Item 21 of grade 4.
Packed packedItem(int64_t key);
/// Level 9, with 17 action points.
Packed packedHero(int64_t key, int heroId);
Packed packedCrest(int id, int count);
/// Bought, so it never expires.
Packed packedMail(int64_t key);
Packed packedQuest(int id, int period, int status, int progress);
/// A counting byte and these records.
Packed packedList(std::initializer_list<Packed> records);
