/*
 * Draws a picture as nine quads, so that its corners keep their size while the edges and the
 * middle stretch with the node. setFrame() brings the middle into the picture's bounds with y up,
 * and draw() relies on that. Each axis is cut by itself into four lines, and the quads lie between
 * them.
 */
#include "engine/draw/ShaderProgram.h"
#include "engine/draw/Sprite.h"

#include <algorithm>
#include <array>

namespace {

/// Where the four lines between the slices lie along one side: in the picture, and in the node.
struct Cuts {
    std::array<float, 4> picture;
    std::array<float, 4> node;
};

/// `kept` is what trimming has left of the picture. Borders shrink alike where the node has no room for them.
Cuts cutsAlong(float full, float keptFrom, float keptTo, float middleFrom, float middleTo, float size) {
    // For a picture of 30 with its middle from 10 to 20, the borders are 20. A size of 50 gives
    // shrink 1 and stretch 3; a size of 10 gives shrink 0.5 and stretch 0.
    float borders = full - (middleTo - middleFrom);
    float shrink = borders > size ? size / borders : 1;
    // A middle without width would divide by zero.
    float stretch = middleTo > middleFrom ? (size - borders * shrink) / (middleTo - middleFrom) : 0;
    // Borders are measured from their own edge. In the example with size 50, 5 stays 5, 15 becomes
    // 10 + 5 * 3 = 25, and 25 becomes 45.
    auto place = [&](float p) {
        if (p <= middleFrom) return p * shrink;
        if (p >= middleTo) return size - (full - p) * shrink;
        return middleFrom * shrink + (p - middleFrom) * stretch;
    };
    // Trimming can reach past a border: if 12 to 30 is kept, the lines are 12, 12, 20, 30, and the
    // first slice is empty but still counted.
    Cuts cuts{{keptFrom, std::clamp(middleFrom, keptFrom, keptTo), std::clamp(middleTo, keptFrom, keptTo), keptTo}, {}};
    std::ranges::transform(cuts.picture, cuts.node.begin(), place);
    return cuts;
}

}  // namespace

NineSlice::NineSlice() { setAnchor({0.5f, 0.5f}); }
NineSlice::~NineSlice() = default;

RefPtr<NineSlice> NineSlice::create(std::string_view picture, Rect middle) {
    return makeWith<NineSlice>(&NineSlice::initWithPicture, picture, middle);
}

RefPtr<NineSlice> NineSlice::withFrame(SpriteFrame* frame, Rect middle) {
    return makeWith<NineSlice>(&NineSlice::initWithFrame, frame, middle);
}

bool NineSlice::initWithPicture(std::string_view picture, Rect middle) {
    return initWithFrame(Pictures::picture(picture), middle);
}

bool NineSlice::initWithFrame(SpriteFrame* frame, Rect middle) {
    if (!frame) return false;
    setFrame(frame, middle);
    // At this size nothing is stretched. setFrame() alone leaves the node's size as it is.
    setContentSize(naturalSize());
    return true;
}

void NineSlice::setFrame(SpriteFrame* frame, Rect middle) {
    // Comes first, because naturalSize() asks the frame.
    frame_ = frame;
    Size size = naturalSize();
    if (middle.width <= 0 || middle.height <= 0)
        middle = {size.width / 3, size.height / 3, size.width / 3, size.height / 3};
    // From here on with y up, and never outside of the picture.
    float left = std::clamp(middle.x, 0.0f, size.width);
    // In a picture 30 high, a middle from 5 to 15 below the top starts 15 above the bottom.
    float bottom = std::clamp(size.height - middle.maxY(), 0.0f, size.height);
    middle_ = {left, bottom, std::min(middle.width, size.width - left), std::min(middle.height, size.height - bottom)};
}

Size NineSlice::naturalSize() const { return frame_ ? frame_->fullSize() : Size(); }
void NineSlice::setProgram(ShaderProgram* program) { program_ = program; }

void NineSlice::draw(Renderer& renderer, const Transform& world) {
    Size size = contentSize();
    if (!frame_ || !renderer.isSeen(world, size, displayedOpacity())) return;

    Size full = frame_->fullSize();
    Rect kept = frame_->keptPart();
    Cuts x = cutsAlong(full.width, kept.x, kept.maxX(), middle_.x, middle_.maxX(), size.width);
    Cuts y = cutsAlong(full.height, kept.y, kept.maxY(), middle_.y, middle_.maxY(), size.height);
    Transform toTexture = frame_->toTexture();
    Color4 color = multipliedWithAlpha(Color4(displayedColor(), displayedOpacity()));

    // Room for exactly the 36 corners written below.
    Vertex* corner = renderer.quads({frame_->texture(), blend_, program_}, 9);
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            // Lower left, lower right, upper left, upper right. Neighbouring quads compute their
            // shared corners from the same lines, so no gaps open between them.
            for (auto [i, j] : {std::pair(column, row), {column + 1, row}, {column, row + 1}, {column + 1, row + 1}}) {
                Vec2 place = world.apply({x.node[i], y.node[j]});
                Vec2 texture = toTexture.apply({x.picture[i], y.picture[j]});
                *corner++ = {place.x, place.y, texture.x, texture.y, color, renderer.textureSlot()};
            }
        }
    }
}
