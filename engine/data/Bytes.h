#pragma once

#include <concepts>
#include <cstdint>
#include <cstring>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// Reads packed little-endian records from outside. Reading past the end gives zeros and marks the whole record as
/// failed: read everything, then ask `ok()` once, before anything of it is used.
class ByteReader {
public:
    explicit ByteReader(std::span<const uint8_t> bytes) : bytes_(bytes) {}
    explicit ByteReader(std::string_view bytes)
        : ByteReader(std::span(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size())) {}

    /// A number of any width: `reader.read<int64_t>()`.
    template <class T>
    requires std::integral<T> || std::floating_point<T> T read() {
        if constexpr (std::same_as<T, bool>) {
            return read<uint8_t>() != 0;  // any other byte than 0 and 1 would make an invalid bool
        } else {
            T value{};
            if (const uint8_t* from = take(sizeof(T))) std::memcpy(&value, from, sizeof(T));
            return value;
        }
    }

    /// A text in a field of so many bytes. It ends at the first zero or at the field's end.
    std::string text(size_t bytes);
    /// A UTF-16 text in a field of so many 16-bit units, as UTF-8. It ends likewise.
    std::string text16(size_t units);
    std::span<const uint8_t> bytes(size_t count);
    void skip(size_t count) { take(count); }

    bool ok() const { return ok_; }
    size_t position() const { return position_; }
    size_t remaining() const { return bytes_.size() - position_; }
    /// True when so many records of a size can still follow; tests a count that came from outside.
    bool canHold(uint64_t count, size_t recordSize) const { return recordSize && count <= remaining() / recordSize; }
    /// Marks the record as failed: a value in it makes no sense.
    void fail() { ok_ = false; }

private:
    const uint8_t* take(size_t count);

    std::span<const uint8_t> bytes_;
    size_t position_ = 0;
    bool ok_ = true;
};

/// Writes packed little-endian records.
class ByteWriter {
public:
    template <class T>
    requires std::integral<T> || std::floating_point<T>
    void write(T value) {
        size_t at = bytes_.size();
        bytes_.resize(at + sizeof(T));
        std::memcpy(bytes_.data() + at, &value, sizeof(T));
    }

    /// A text in a field of so many bytes, cut between characters so that a closing zero always fits.
    void text(std::string_view text, size_t bytes);
    /// The same as UTF-16 in a field of so many units.
    void text16(std::string_view text, size_t units);
    void bytes(std::span<const uint8_t> bytes) { bytes_.insert(bytes_.end(), bytes.begin(), bytes.end()); }

    size_t size() const { return bytes_.size(); }
    const std::vector<uint8_t>& data() const { return bytes_; }

private:
    std::vector<uint8_t> bytes_;
};
