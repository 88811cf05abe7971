#include "engine/base/Callback.h"

// This must not compile: neither names the object that it works on. The test looks for the compiler's complaints.

Callback<void()> countingIn(int& calls) {
    return [&calls] { ++calls; };
}

Callback<void()> calling(std::function<void()> function) { return function; }
