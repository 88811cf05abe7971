#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

/// The memory of the last pictures, for the next ones: touching fresh memory can take longer than unpacking a picture
/// into it. For any thread.
namespace SparePixels {

/// So many bytes of any value.
std::vector<uint8_t> take(size_t bytes);
void giveBack(std::vector<uint8_t> pixels);

}  // namespace SparePixels
