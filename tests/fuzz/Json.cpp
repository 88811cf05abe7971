#include "engine/base/Log.h"
#include "engine/data/Documents.h"

#include <cstdlib>

// Whatever can be read stays the same when it is written and read again.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    setLogSink([](std::string_view) {});
    Value value = readJson({reinterpret_cast<const char*>(data), size});
    if (!(readJson(writeJson(value)) == value)) std::abort();
    return 0;
}
