#include "engine/base/Log.h"
#include "engine/data/Documents.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    setLogSink([](std::string_view) {});
    readXml({reinterpret_cast<const char*>(data), size});
    return 0;
}
