#include "engine/draw/Texture.h"

#include <cstdlib>

// A picture has the size that was measured, or none. Large ones only take time.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const std::string_view file(reinterpret_cast<const char*>(data), size);
    const Size measured = Image::measure(file);
    if (measured.width * measured.height > 1e6f) return 0;
    const Image image = Image::decode(file);
    const Size decoded{static_cast<float>(image.width), static_cast<float>(image.height)};
    if (!image.empty() && decoded != measured) std::abort();
    return 0;
}
