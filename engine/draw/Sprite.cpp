/*
 * Shows a whole texture, a part of it or a frame of a sheet as a single quad. The ways to set a
 * picture meet in `layOut`, which stores the untrimmed size, the visible box and the mapping from
 * node points to the texture, then mirrors them and sets the content size. `draw` and `alphaAt`
 * read only these results, so trimming, turning and flipping are settled before either runs.
 */
#include "engine/draw/Sprite.h"

#include "engine/base/Log.h"
#include "engine/draw/ShaderProgram.h"

#include <algorithm>
#include <cmath>

Sprite::Sprite() { setAnchor({0.5f, 0.5f}); }
Sprite::~Sprite() = default;

RefPtr<Sprite> Sprite::create() { return makeWith<Sprite>(&Sprite::init); }
RefPtr<Sprite> Sprite::fromFrame(std::string_view frameName) {
    return makeWith<Sprite>(&Sprite::initFromFrame, frameName);
}
RefPtr<Sprite> Sprite::fromFile(std::string_view file) { return makeWith<Sprite>(&Sprite::initFromFile, file); }
RefPtr<Sprite> Sprite::withFrame(SpriteFrame* frame) { return makeWith<Sprite>(&Sprite::initWithFrame, frame); }
RefPtr<Sprite> Sprite::withTexture(Texture* texture, Rect part) {
    return makeWith<Sprite>(&Sprite::initWithTexture, texture, part);
}

// The other initialisers call this first and stop if it fails, so a subclass that overrides it
// gets its own setup before a picture is set.
bool Sprite::init() { return true; }
bool Sprite::initFromFrame(std::string_view frameName) { return init() && showFrame(frameName); }
bool Sprite::initFromFile(std::string_view file) { return init() && showFile(file); }

bool Sprite::initWithFrame(SpriteFrame* frame) {
    if (!frame || !init()) return false;
    setFrame(frame);
    return true;
}

bool Sprite::initWithTexture(Texture* texture, Rect part) {
    if (!texture || !init()) return false;
    setTexture(texture);
    if (part != Rect()) setTextureRect(part);
    return true;
}

// ---- The picture

bool Sprite::showFrame(std::string_view frameName) {
    SpriteFrame* frame = Pictures::frame(frameName);
    // A missing frame is reported here and leaves the old picture in place; `showFile` makes no
    // report of its own.
    if (frame)
        setFrame(frame);
    else
        reportMissing("frame", frameName);
    return frame;
}

bool Sprite::showFile(std::string_view file) {
    Texture* texture = Pictures::texture(file);
    if (texture) setTexture(texture);
    return texture;
}

void Sprite::setFrame(SpriteFrame* frame) {
    if (!frame) return setTexture(nullptr);
    frame_ = frame;
    texture_ = frame->texture();
    rect_ = frame->rect();
    layOut(frame->fullSize(), frame->keptPart(), frame->toTexture());
}

void Sprite::setTexture(Texture* texture) {
    // The frame must go before `setTextureRect`, which would otherwise still treat the part as
    // belonging to a frame and perhaps as turned.
    frame_ = nullptr;
    texture_ = texture;
    setTextureRect(texture ? Rect({}, texture->size()) : Rect());
}

// The part counts as untrimmed: its size becomes both the content size and the box.
void Sprite::setTextureRect(const Rect& rect) {
    rect_ = rect;
    Rect box({}, rect.size());
    if (!texture_) return layOut(rect.size(), box, {});
    bool turned = frame_ && frame_->isTurned();
    Rect stored = rect;
    if (turned) {
        Rect whole = frame_->rect();
        // In a turned frame the picture's x runs down the texture and its upper rows lie further
        // right. For a frame at (10, 20) of 100 by 50, the upper half, 100 by 25, begins at x = 10
        // + 70 - 45 = 35 and y = 20.
        stored = {whole.x + whole.maxY() - rect.maxY(), whole.y + rect.x - whole.x, rect.width, rect.height};
    }
    layOut(rect.size(), box, SpriteFrame::toTexture(texture_->size(), stored, turned));
}

void Sprite::layOut(Size size, const Rect& box, const Transform& toTexture) {
    pictureSize_ = size;
    box_ = box;
    toTexture_ = toTexture;
    // The values just stored are unmirrored, so both flips are applied afresh; `mirror` needs the
    // size, box and mapping in place first.
    mirror(flipX_, flipY_);
    setContentSize(size);
}

// Mirroring twice restores the start. In a width of 100, a box from 10 to 40 moves to 60 to 90,
// and back again the next time. The mapping mirrors the node's point before leading it to the
// texture.
void Sprite::mirror(bool x, bool y) {
    if (x) {
        box_.x = pictureSize_.width - box_.maxX();
        toTexture_ = toTexture_ * Transform{-1, 0, 0, 1, pictureSize_.width, 0};
    }
    if (y) {
        box_.y = pictureSize_.height - box_.maxY();
        toTexture_ = toTexture_ * Transform{1, 0, 0, -1, 0, pictureSize_.height};
    }
}

void Sprite::setFlipX(bool flipped) {
    // Mirrors only when the flag changes; setting the same value again would otherwise undo the
    // flip.
    mirror(flipped != flipX_, false);
    flipX_ = flipped;
}

void Sprite::setFlipY(bool flipped) {
    mirror(false, flipped != flipY_);
    flipY_ = flipped;
}

void Sprite::setProgram(ShaderProgram* program) { program_ = program; }

uint8_t Sprite::alphaAt(Vec2 point) const {
    if (!texture_ || !box_.contains(point)) return 0;
    // Points on the picture's very edge belong to the last pixel inside.
    Vec2 inside{std::clamp(point.x, box_.x + 0.01f, box_.maxX() - 0.01f),
                std::clamp(point.y, box_.y + 0.01f, box_.maxY() - 0.01f)};
    Vec2 place = toTexture_.apply(inside);
    Size size = texture_->size();
    // The mapping gives 0 to 1 across the texture, so 0.25 of a width of 256 is pixel 64.
    return texture_->alphaAt(static_cast<int>(std::floor(place.x * size.width)),
                             static_cast<int>(std::floor(place.y * size.height)));
}

// ---- Drawing

void Sprite::draw(Renderer& renderer, const Transform& world) {
    if (!texture_ || !renderer.isSeen(world, pictureSize_, displayedOpacity())) return;

    Vertex* corners = renderer.quads(paint(), 1);
    float slot = renderer.textureSlot();
    Color4 color = multipliedWithAlpha(Color4(displayedColor(), displayedOpacity()));
    // Only the origin goes through the full transforms; the two sides come from their matrix parts
    // without the shift. At a scale of 2, a box 30 wide has an `across` of (60, 0).
    Vec2 place = world.apply(box_.origin());
    Vec2 across{world.a * box_.width, world.b * box_.width};
    Vec2 up{world.c * box_.height, world.d * box_.height};
    Vec2 texture = toTexture_.apply(box_.origin());
    Vec2 textureAcross{toTexture_.a * box_.width, toTexture_.b * box_.width};
    Vec2 textureUp{toTexture_.c * box_.height, toTexture_.d * box_.height};

    corners[0] = {place.x, place.y, texture.x, texture.y, color, slot};
    corners[1] = {
        place.x + across.x, place.y + across.y, texture.x + textureAcross.x, texture.y + textureAcross.y, color, slot};
    corners[2] = {place.x + up.x, place.y + up.y, texture.x + textureUp.x, texture.y + textureUp.y, color, slot};
    corners[3] = {place.x + across.x + up.x,
                  place.y + across.y + up.y,
                  texture.x + textureAcross.x + textureUp.x,
                  texture.y + textureAcross.y + textureUp.y,
                  color,
                  slot};
}
