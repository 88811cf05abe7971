#pragma once

#include "engine/draw/Texture.h"

/// A file in the PNG format, for `Image`.
namespace PngFile {

/// In bytes, with the signature.
constexpr size_t firstPart = 33, lastPart = 12;

bool isOne(std::string_view data);
/// 0 by 0 unless every part is there, up to the last.
Size measure(std::string_view data);
/// Of a file that has this size; empty when its pixels are damaged.
Image read(std::string_view data, Size measured);

}  // namespace PngFile
