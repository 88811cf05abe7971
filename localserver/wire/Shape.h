#pragma once

#include "engine/data/Value.h"

#include <optional>

namespace Server {

/// What a request must look like: its fields in their order, and nothing more.
///
/// In a document, `cost` is a whole number, `name:text` a text, `start:time` a date and time, `keys[]` a list of
/// numbers, `emblem{bg frameID}` an object and `sold[key gold]` a list of objects.
///
/// In a packed record, `slot:u8`, `x:i16`, `id:i32` and `key:i64` are numbers, and `name:text18` is a text in so many
/// 16-bit units. `keys:i64*10` is a list, and `keys:i64*count` one as long as an earlier field says. `0` is a zero
/// byte, `0*8` eight.
///
/// These answer the fields, or none and what is wrong.
std::optional<Value> readDocument(std::string_view json, std::string_view shape, std::string& complaint);
std::optional<Value> readRecord(std::string_view bytes, std::string_view shape, std::string& complaint);

}  // namespace Server
