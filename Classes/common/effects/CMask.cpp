/*
 * Draws a picture through a shader that multiplies it with the alpha of a second texture. Both
 * textures are loaded at creation, and each visible frame queues a command that binds them and
 * draws one rectangle.
 */
#include "Classes/common/effects/CMask.h"

#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/ShaderProgram.h"

#include <array>

namespace {

// Only the mask's alpha counts, not its colours. It scales all four channels, which suits the
// vertex colour, already multiplied with its own alpha.
constexpr std::string_view maskSource = R"(
precision mediump float;
varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;
uniform sampler2D u_mask;
void main() {
    gl_FragColor = texture2D(u_texture, v_texCoord) * v_color * texture2D(u_mask, v_texCoord).a;
}
)";

// The sampler set in `initWithMask` and the binding in `onDrawPrimitives` must name the same
// texture unit.
constexpr int maskUnit = 1;

}  // namespace

RefPtr<CMask> CMask::create(std::string_view picture, std::string_view mask) {
    return makeWith<CMask>(&CMask::initWithMask, picture, mask);
}

CMask::CMask() = default;
CMask::~CMask() = default;

bool CMask::initWithMask(std::string_view picture, std::string_view mask) {
    mask_ = Pictures::texture(mask);
    if (!mask_ || !initFromFile(picture)) return false;
    RefPtr<ShaderProgram> program = ShaderProgram::fromFragment(maskSource);
    program->set("u_mask", maskUnit);
    setProgram(program);
    return true;
}

void CMask::draw(Renderer& renderer, const Transform& world) {
    // The command may run after this call, so it holds a reference that keeps the sprite alive and
    // its own copy of the transform.
    if (renderer.isSeen(world, contentSize(), displayedOpacity()))
        renderer.command([self = RefPtr<const CMask>(this), world] { self->onDrawPrimitives(world); });
}

void CMask::onDrawPrimitives(const Transform& world) const {
    GraphicsDevice::use(program(), world);
    GraphicsDevice::bind(texture());
    GraphicsDevice::bind(mask_, maskUnit);
    GraphicsDevice::setBlend(blend());

    Color4 color = multipliedWithAlpha(Color4(displayedColor(), displayedOpacity()));
    auto corner = [&](float x, float y) {
        Vec2 inTexture = toTexture().apply(Vec2{x, y});
        return Vertex{x, y, inTexture.x, inTexture.y, color, 0};
    };
    Vertex lowerLeft = corner(0, 0), lowerRight = corner(width(), 0), upperLeft = corner(0, height()),
           upperRight = corner(width(), height());
    // Two triangles that share the diagonal from lower right to upper left, both wound
    // counterclockwise.
    GraphicsDevice::drawTriangles(std::array{lowerLeft, lowerRight, upperLeft, upperLeft, lowerRight, upperRight});
}
