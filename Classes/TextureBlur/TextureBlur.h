#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

class ShaderProgram;
class Texture;

/// Makes a blurred copy of a picture as a file: a Gaussian filter, sideways and then upwards.
namespace TextureBlur {

inline constexpr int maxRadius = 64;

/// Takes every `step`th pixel within the radius, and writes a PNG into the writable folder. `saved` follows in the next
/// frame with the file's path, or "" when the arguments were refused or the file could not be written.
void create(Texture* texture, int radius, std::string_view file, Callback<void(const std::string&)> saved,
            int step = 1);

/// That of the middle first; each other one counts on both sides. Together they make 1.
std::vector<float> calculateGaussianWeights(int count);
/// One pass. `pixelSize` is a step in the texture's 0 to 1.
RefPtr<ShaderProgram> getBlurShader(Size pixelSize, Vec2 direction, std::span<const float> weights);

}  // namespace TextureBlur
