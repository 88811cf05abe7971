/*
 * Blurs a texture in two passes, each drawn into a render target with the same weights, and saves
 * the second. create() checks its arguments, gets the weights, runs the sideways pass and feeds
 * its result to the upward one. Two passes of n samples do the work of a square of n by n.
 */
#include "Classes/TextureBlur/TextureBlur.h"

#include "engine/base/Log.h"
#include "engine/draw/RenderTarget.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/services/Files.h"

#include <cmath>

namespace TextureBlur {

namespace {

bool canBlur(const Texture* texture, int radius, std::string_view file, int step) {
    // The limit on the step keeps radius / step at 1 or more: a radius of 5 allows steps up to 3,
    // which leaves one weight.
    const std::pair<bool, std::string_view> checks[] = {
        {texture != nullptr, "Null pointer passed as a texture to blur"},
        {radius <= maxRadius, "Blur radius is too big"},
        {radius >= 1, "Blur radius is too small"},
        {!file.empty(), "File name can not be empty"},
        {step <= radius / 2 + 1, "Step is too big"},
        {step >= 1, "Step is too small"},
    };
    bool sound = true;
    // Goes through the whole list without stopping, so that each broken rule is reported.
    for (auto [holds, otherwise] : checks) sound &= expect(holds, formatted("Assert failed: %s", otherwise));
    return sound;
}

RefPtr<RenderTarget> drawnWith(Sprite* picture, ShaderProgram* program) {
    // With its lower left corner at the origin, the picture covers the target, which has the same
    // size in pixels.
    picture->setAnchor({0, 0});
    picture->setProgram(program);
    auto target = RenderTarget::create(picture->texture()->pixelWidth(), picture->texture()->pixelHeight());
    target->begin();
    target->add(picture);
    target->end();
    return target;
}

}  // namespace

void create(Texture* texture, int radius, std::string_view file, Callback<void(const std::string&)> saved, int step) {
    if (!canBlur(texture, radius, file, step)) return Director::runLater(unowned([saved] { saved(""); }));
    auto pixels = static_cast<float>(step);
    // A step of 2 in a texture 200 wide is 0.01.
    Size pixelSize{pixels / texture->size().width, pixels / texture->size().height};
    std::vector<float> weights = calculateGaussianWeights(radius / step);

    RefPtr<RenderTarget> sideways = drawnWith(Sprite::withTexture(texture), getBlurShader(pixelSize, {1, 0}, weights));
    drawnWith(sideways->sprite(), getBlurShader(pixelSize, {0, 1}, weights))->save(file, std::move(saved));
}

std::vector<float> calculateGaussianWeights(int count) {
    // A bell curve with a standard deviation of a third, from 0 to 1.
    constexpr float exponent = -4.4999995f;
    constexpr float area = 0.8355428f;
    std::vector<float> weights{1};
    // With a count of 1 this doesn't run, so there is no division by zero and the single weight
    // stays 1.
    for (int i = 1; i < count; ++i) {
        float x = static_cast<float>(i) * (1 / static_cast<float>(count - 1));
        weights.push_back(1 / (static_cast<float>(count) * area) * std::exp(exponent * x * x));
        // The middle gets what the others leave. For a count of 3 they are about 0.130 and 0.004,
        // so it keeps about 0.732.
        weights.front() -= 2 * weights.back();
    }
    return weights;
}

RefPtr<ShaderProgram> getBlurShader(Size pixelSize, Vec2 direction, std::span<const float> weights) {
    constexpr std::string_view file = "Shaders/Blur.fsh";
    std::string source = Files::read(file);
    if (source.empty()) reportMissing("shader", file);
    RefPtr<ShaderProgram> program = ShaderProgram::fromFragment(source);
    program->set("pixelSize", pixelSize.width, pixelSize.height);
    program->set("direction", direction.x, direction.y);
    // The number of weights, not the radius in pixels: a radius of 10 with a step of 2 gives 5.
    program->set("radius", static_cast<int>(weights.size()));
    program->set("weights", weights);
    return program;
}

}  // namespace TextureBlur
