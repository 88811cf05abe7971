/*
 * Finds where a point of a sprite's picture lies in a texture that may hold only part of it,
 * shifted or turned. The kept part is first placed within the full size, and the way into the
 * texture then starts at that part's lower left corner.
 */
#include "engine/draw/Pictures.h"

SpriteFrame::SpriteFrame(RefPtr<Texture> texture, Rect rect)
    : texture_(std::move(texture)), rect_(rect), fullSize_(rect.size()) {}

SpriteFrame::SpriteFrame(std::string_view name, RefPtr<Texture> texture, Rect rect, bool turned, Vec2 offset,
                         Size fullSize)
    : name_(name), texture_(std::move(texture)), rect_(rect), turned_(turned), offset_(offset), fullSize_(fullSize) {}

SpriteFrame::~SpriteFrame() = default;

// With a full size of 100 by 100, a rect of 40 by 20 and no offset, this starts at (30, 40).
Rect SpriteFrame::keptPart() const { return {fullSize_.middle() + offset_ - rect_.size().middle(), rect_.size()}; }

Transform SpriteFrame::toTexture() const {
    Vec2 kept = keptPart().origin();
    return toTexture(texture_->size(), rect_, turned_) * Transform{1, 0, 0, 1, -kept.x, -kept.y};
}

Transform SpriteFrame::toTexture(Size texture, const Rect& rect, bool turned) {
    float x = 1 / texture.width;
    float y = 1 / texture.height;
    // A quarter turn clockwise puts the picture's left edge on top and its lower edge on the left.
    if (turned) return {0, y, x, 0, rect.x * x, rect.y * y};
    return {x, 0, 0, -y, rect.x * x, rect.maxY() * y};
}
