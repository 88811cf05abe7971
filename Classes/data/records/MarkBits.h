#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <span>

/// Marks by number, as the server packs them: eight to a byte, the lowest bit first. A number outside has no mark, and
/// marking it does nothing.
template <int Count>
class MarkBits {
public:
    bool has(int number) const { return isInside(number) && (bytes_[number / 8] >> number % 8 & 1); }
    void mark(int number) {
        if (isInside(number)) bytes_[number / 8] |= static_cast<uint8_t>(1 << number % 8);
    }
    void clear() { bytes_ = {}; }

    static constexpr int byteCount = (Count + 7) / 8;
    void assign(std::span<const uint8_t> bytes) {
        clear();
        std::copy_n(bytes.begin(), std::min<size_t>(bytes.size(), byteCount), bytes_.begin());
    }

private:
    static bool isInside(int number) { return number >= 0 && number < Count; }

    std::array<uint8_t, byteCount> bytes_{};
};
