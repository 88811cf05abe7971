/*
 * Two adapters with the same calls, one around a ByteReader and one around a ByteWriter, let a
 * single generic field list serve for both loading and saving. The order of calls in that list is
 * the byte order, so the two directions can't drift apart.
 */
#pragma once

#include "engine/data/Bytes.h"

#include <type_traits>

// Both directions of a packed record from one list of its fields:
//
//     static void fieldsOf(auto& record, auto& packed) {
//         packed(record.villagerKey);
//         packed.template as<int64_t>(record.heroId);  // wider than the field
//         packed.gap(2);
//     }

class FieldReader {
public:
    explicit FieldReader(ByteReader& from) : from_(from) {}

    // The field's own type sets its width, so changing a member's type changes the packed format.
    template <class T>
    void operator()(T& field) {
        as<T>(field);
    }
    template <class Packed, class T>
    void as(T& field) {
        // Enums travel as their underlying type: ObjectState takes one byte. The branch must be
        // constexpr, since underlying_type doesn't compile for other types.
        if constexpr (std::is_enum_v<Packed>)
            field = static_cast<T>(from_.read<std::underlying_type_t<Packed>>());
        else
            field = static_cast<T>(from_.read<Packed>());
    }
    void text(std::string& field, size_t bytes) { field = from_.text(bytes); }
    void gap(size_t bytes) { from_.skip(bytes); }

private:
    ByteReader& from_;
};

class FieldWriter {
public:
    explicit FieldWriter(ByteWriter& to) : to_(to) {}

    template <class T>
    void operator()(const T& field) {
        as<T>(field);
    }
    template <class Packed, class T>
    void as(const T& field) {
        if constexpr (std::is_enum_v<Packed>)
            to_.write(static_cast<std::underlying_type_t<Packed>>(field));
        else
            to_.write(static_cast<Packed>(field));
    }
    void text(const std::string& field, size_t bytes) { to_.text(field, bytes); }
    // Writes zeros for exactly the bytes that the reader skips.
    void gap(size_t bytes) {
        for (; bytes > 0; --bytes) to_.write<uint8_t>(0);
    }

private:
    ByteWriter& to_;
};
