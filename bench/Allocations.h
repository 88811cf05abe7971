#pragma once

#include <cstdint>
#include <cstdlib>
#include <new>

/// How often this thread has asked for memory. For one source file of a program: it replaces the program's `new`.
static thread_local int64_t allocations = 0;

// Out of line, or the compiler takes them for a mismatch.
[[gnu::noinline]] void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }
