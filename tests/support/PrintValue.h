#pragma once

#include "engine/data/Documents.h"

#include <ostream>

/// How a failed test shows a value.
inline void PrintTo(const Value& value, std::ostream* out) { *out << writeJson(value); }
