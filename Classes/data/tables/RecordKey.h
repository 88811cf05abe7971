#pragma once

#include <string_view>

/// The key of a table's record, made from its number without allocating:
///
///     const Value& hero = heroes[RecordKey("ID_%03d", id)];
class RecordKey {
public:
    /// The pattern holds one %d, with a width of up to nine zeros at most: "%d", "%02d", "id_%03d".
    RecordKey(std::string_view pattern, int number);

    operator std::string_view() const { return {text_, length_}; }

    /// The way back: the number that all digits of a key form, 12 for "id_012".
    static int numberOf(std::string_view key);

private:
    char text_[32];
    unsigned length_ = 0;
};
