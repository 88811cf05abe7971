#pragma once

#include "engine/base/Log.h"

#include <source_location>

/// Operations that are called but not built yet say so, and answer 0 or nothing. They stand in "<Class>.Later.cpp", one
/// line each. Whoever builds one deletes its line; the linker insists.
template <class Answer = void>
Answer notBuiltYet(std::source_location where = std::source_location::current()) {
    reportFault(Fault::NotBuilt, where.function_name());
    return Answer();
}
