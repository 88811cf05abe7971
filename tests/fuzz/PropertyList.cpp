#include "engine/base/Log.h"
#include "engine/data/Documents.h"

#include <cstdlib>

// Whatever can be read stays the same when it is written and read again.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    setLogSink([](std::string_view) {});
    Value value = readPropertyList({reinterpret_cast<const char*>(data), size});
    if (!value.isNone() && !(readPropertyList(writePropertyList(value)) == value)) std::abort();
    return 0;
}
