/*
 * Breaks a text into lines, places its glyphs and draws them as textured quads from the shared
 * atlas. Setters that affect the lines drop the layout through changed(); the next question about
 * size, or the next drawing, builds it again in layout(). Glyph places and quads come later, in
 * draw(), so measuring needs no textures. The quads fit one scale and one generation of the atlas,
 * and are made anew when either changes. Colours are applied while drawing, so most changes of
 * look keep the lines.
 */
#include "engine/text/Label.h"

#include "engine/draw/Renderer.h"
#include "engine/text/FontFace.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/Lines.h"

#include <algorithm>
#include <cmath>

namespace {

/// A glyph's picture, in the label's own space.
struct Quad {
    float left, bottom, right, top;
    // Points into the atlas's own table, so it may be used only while the atlas is of the
    // generation that the layout noted.
    const GlyphAtlas::Entry* picture;
    int page;
};

using Quads = std::vector<Quad>;

/// `quads` are sorted by page.
void draw(Renderer& renderer, const Transform& world, const Quads& quads, Color4 color) {
    if (color.a == 0) return;
    for (auto first = quads.begin(); first != quads.end();) {
        // Each run of quads on one page becomes one request to the renderer. Unsorted quads would
        // still draw, but in many more requests.
        auto last = std::find_if(first, quads.end(), [&](const Quad& quad) { return quad.page != first->page; });
        Vertex* corner = renderer.quads({.texture = GlyphAtlas::page(first->page)}, static_cast<int>(last - first));
        float slot = renderer.textureSlot();
        for (; first != last; ++first) {
            const auto& [left, bottom, right, top, picture, page] = *first;
            auto put = [&](float x, float y, float u, float v) {
                Vec2 place = world.apply(Vec2{x, y});
                *corner++ = {place.x, place.y, u, v, color, slot};
            };
            put(left, bottom, picture->left, picture->bottom);
            put(right, bottom, picture->right, picture->bottom);
            put(left, top, picture->left, picture->top);
            put(right, top, picture->right, picture->top);
        }
    }
}

}  // namespace

// All that follows from the text and its settings. The upper part is ready after setLines(), the
// lower one is filled in by drawGlyphs().
struct Label::Layout {
    struct Placed {
        FontFace::Glyph glyph;
        Vec2 place;  // of the foot of the letter
    };

    Size size;
    // The size in use, which is smaller than the label's own if the text was shrunk.
    float fontSize = 0;
    float lineHeight = 0;
    std::vector<Lines::Item> items;
    std::vector<Lines::Line> lines;
    bool fits = true;

    // Made when it is first drawn, for one scale.
    std::vector<Placed> glyphs;
    // 0 asks for new quads: draw() gives up on tiny scales, so it never looks for 0.
    float scale = 0;
    // The atlas counts from 1, so a new layout never matches it by chance.
    unsigned generation = 0;
    Quads letters;
    Quads outline;
    Quads glow;
};

RefPtr<Label> Label::create(std::string_view text, std::string_view font, float fontSize, Size box, Align align,
                            AlignV alignV) {
    return makeWith<Label>(&Label::initWithText, text, font, fontSize, box, align, alignV);
}

// Its font comes with its text: the system's is slow to open, and seldom needed.
Label::Label() : face_(nullptr) { setAnchor({0.5f, 0.5f}); }
// Defined here because the layout's type is complete only in this file.
Label::~Label() = default;

bool Label::initWithText(std::string_view text, std::string_view font, float fontSize, Size box, Align align,
                         AlignV alignV) {
    text_ = text;
    box_ = box;
    align_ = align;
    alignV_ = alignV;
    // Comes last, since it also drops the layout, once, with everything else in place. It sets the
    // face as well, without which no lines can be set.
    setFont(font, fontSize);
    return true;
}

void Label::setText(std::string_view text) {
    // The same text again keeps lines and quads, so callers may set it in every frame.
    if (text_ == text) return;
    text_ = text;
    changed();
}

void Label::setFont(std::string_view font, float fontSize) {
    fontName_ = font;
    face_ = &FontFace::named(font);
    fontSize_ = std::clamp(fontSize, 0.0f, FontFace::largestSize);
    changed();
}

void Label::setFontSize(float fontSize) { setFont(fontName_, fontSize); }

// ---- Lines

void Label::setAlign(Align align, AlignV alignV) {
    align_ = align;
    alignV_ = alignV;
    changed();
}

void Label::setBox(Size box) {
    if (box_ == box) return;
    box_ = box;
    changed();
}

void Label::setMaxWidth(float width) {
    // Counts only while the box has no width of its own.
    maxWidth_ = width;
    changed();
}

void Label::setBreaksAnywhere(bool anywhere) {
    breaksAnywhere_ = anywhere;
    changed();
}

void Label::setShrinksToFit(bool shrinks) {
    shrinks_ = shrinks;
    changed();
}

void Label::setLetterSpacing(float points) {
    letterSpacing_ = points;
    changed();
}

void Label::setLineHeight(float points) {
    lineHeight_ = points;
    changed();
}

void Label::setLineSpacing(float points) {
    lineSpacing_ = points;
    changed();
}

// These three build the layout if need be, so they are right directly after a setter.
float Label::lineHeight() const { return layout().lineHeight; }
int Label::lineCount() const { return static_cast<int>(layout().lines.size()); }
Size Label::contentSize() const { return layout().size; }

void Label::changed() {
    layout_.reset();
    // The node asks for its size anew and stands around its anchor again.
    Node::setContentSize({});
}

Label::Layout& Label::layout() const {
    if (layout_) return *layout_;
    // Tries whole steps down from the size asked for and returns the first that fits, or else the
    // last one tried. Callers must look at `fits`.
    auto fitted = [this](Lines::Break breaks, float smallest) {
        Layout layout = setLines(fontSize_, breaks);
        for (float size = fontSize_ - 1; !layout.fits && size >= smallest; --size) layout = setLines(size, breaks);
        return layout;
    };
    // At size 30 a shrinking label tries 30, 29 and so on down to 10. Without shrinking the
    // smallest size is the size itself, so there is a single try.
    Layout layout = fitted(breaksAnywhere_ ? Lines::Break::Anywhere : Lines::Break::Words,
                           shrinks_ ? std::max(fontSize_ / 3, 1.0f) : fontSize_);
    // At size 30 this is 20. If whole words forced the text down to 15, say, it is set again from
    // 30 with long words broken, and that is taken only if it fits at 20 or more.
    if (const float readable = fontSize_ * 2 / 3; layout.fontSize < readable) {
        Layout broken = fitted(Lines::Break::LongWords, readable);
        if (broken.fits) layout = std::move(broken);
    }
    layout_ = std::make_unique<Layout>(std::move(layout));
    return *layout_;
}

Label::Layout Label::setLines(float fontSize, Lines::Break breaks) const {
    Layout layout;
    layout.fontSize = fontSize;
    layout.lineHeight = lineHeight_ > 0 ? lineHeight_ : face_->lineHeight(fontSize);
    // A line height set by hand shrinks along with the letters: 40 at size 30 becomes 26.7 at size
    // 20. Letter and line spacing stay as they are.
    if (lineHeight_ > 0 && fontSize < fontSize_) layout.lineHeight *= fontSize / fontSize_;

    Lines::append(layout.items, text_, *face_, fontSize, letterSpacing_);

    // Spacing belongs between letters, so a line's last one has none.
    float limit = box_.width > 0 ? box_.width : maxWidth_;
    // The widths still include the spacing after the last letter, so the limit gets as much more.
    // Three letters of 10 with spacing 2 add up to 36 but need 34, and fit a limit of 34. At least
    // 1, because 0 means no limit and negative spacing could lead there.
    layout.lines = Lines::set(layout.items, limit > 0 ? std::max(limit + letterSpacing_, 1.0f) : 0, breaks);
    float width = 0;
    for (Lines::Line& line : layout.lines) {
        if (line.count > 0) line.width = std::max(line.width - letterSpacing_, 0.0f);
        width = std::max(width, line.width);
    }

    // One gap fewer than lines: three lines of 20 with spacing 5 take 70. Strongly negative
    // spacing ends at 0.
    auto heightOf = [&](size_t lines) {
        float count = static_cast<float>(lines);
        return std::max(count * layout.lineHeight + (count - 1) * lineSpacing_, 0.0f);
    };
    float height = text_.empty() ? 0 : heightOf(layout.lines.size());
    // A side of 0 is free and always fits. The largest width isn't checked here; it only guides
    // the breaks.
    layout.fits = (box_.width <= 0 || width <= box_.width) && (box_.height <= 0 || height <= box_.height);
    layout.size = {box_.width > 0 ? box_.width : width, box_.height > 0 ? box_.height : height};
    return layout;
}

Rect Label::textBox() const {
    const Layout& layout = this->layout();
    float width = 0;
    for (const Lines::Line& line : layout.lines) width = std::max(width, line.width);
    float height = (layout.lineHeight + lineSpacing_) * static_cast<float>(layout.lines.size()) - lineSpacing_;
    // y grows upwards, so this is the space below the text. In a box 100 high, text of 40 at the
    // top starts at 60. If the text is larger than the box, the free space is negative and it
    // sticks out.
    return {(layout.size.width - width) * spaceBefore(align_),
            (layout.size.height - height) * (1 - spaceBefore(alignV_)), width, height};
}

void Label::placeGlyphs(Layout& layout) const {
    float step = layout.lineHeight + lineSpacing_;
    float textHeight = step * static_cast<float>(layout.lines.size()) - lineSpacing_;
    // Whole points, so that letters stay sharp.
    float top = layout.size.height - std::floor((layout.size.height - textHeight) * spaceBefore(alignV_));
    // Extra line height goes half above the letters: with 30 instead of the font's 24 they stand 3
    // lower.
    float foot = top - face_->baseline(layout.fontSize) -
                 std::round((layout.lineHeight - face_->lineHeight(layout.fontSize)) / 2);

    for (const Lines::Line& line : layout.lines) {
        float x = std::floor((layout.size.width - line.width) * spaceBefore(align_));
        for (size_t i = line.first; i < line.first + line.count; ++i) {
            const auto& item = layout.items[i];
            // Spaces need no picture, but still move the next letter along.
            if (item.character != ' ') layout.glyphs.push_back({face_->glyph(item.character), {x, foot}});
            x += item.width;
        }
        foot -= step;
    }
}

// ---- Look

void Label::setTextColor(Color4 color) { textColor_ = color; }

void Label::setOutline(Color4 color, int width) {
    outlineColor_ = color;
    outlineWidth_ = std::clamp(width, 0, 50);
    // The outline needs other pictures, while lines and places stay.
    if (layout_) layout_->scale = 0;
}

void Label::setShadow(Color4 color, Vec2 offset) {
    // Nothing to remake: the shadow is drawn from the quads of the outline or the letters.
    shadowColor_ = color;
    shadowOffset_ = offset;
}

void Label::setGlow(Color4 color) {
    glowColor_ = color;
    // Glow quads exist only if its colour can be seen, so a new colour may call for them.
    if (layout_) layout_->scale = 0;
}

void Label::clearEffects() {
    setOutline({}, 0);
    setShadow({0, 0, 0, 0}, {});
    setGlow({0, 0, 0, 0});
}

// ---- Fitting

void Label::shrinkToWidth(float width) {
    // For a label 200 wide and a limit of 150 this gives 0.75. A scale that is smaller already
    // stays.
    if (width > 0 && this->width() > width) setScale(std::min(scale().x, width / this->width()));
}

// ---- Drawing

void Label::draw(Renderer& renderer, const Transform& world) {
    if (text_.empty()) return;
    Layout& layout = this->layout();
    constexpr float margin = 60;  // for effects and letters that stick out
    if (!renderer.isSeen(world * Transform{1, 0, 0, 1, -margin, -margin},
                         {layout.size.width + 2 * margin, layout.size.height + 2 * margin}, displayedOpacity()))
        return;

    // Text at rest is drawn for the very pixels that it covers. While it grows or shrinks, one set of glyphs serves
    // for all sizes, since each new size costs new ones.
    bool sameScale =
        !drawn_ || (world.a == drawnAt_.a && world.b == drawnAt_.b && world.c == drawnAt_.c && world.d == drawnAt_.d);
    // Stricter than sameScale, which compares only four parts of the transform. The first drawing
    // counts as at rest.
    bool rests = !drawn_ || world == drawnAt_;
    drawn_ = true;
    drawnAt_ = world;
    float pixelsPerPoint = renderer.pixelsPerPoint();
    float scale = std::hypot(world.c, world.d) * pixelsPerPoint;
    if (scale < 0.02f) return;
    // Keeps the glyphs there are, or makes them for an unscaled label if those would be coarser.
    // Once two drawings in a row have the same scale, the exact size is made.
    if (!sameScale) scale = std::max(layout.scale, pixelsPerPoint);
    // Another label may have filled the atlas since, which makes the quads' pointers useless.
    if (scale != layout.scale || layout.generation != GlyphAtlas::generation()) drawGlyphs(layout, scale);

    Transform place = world;
    if (rests && world.b == 0 && world.c == 0) {
        // To whole pixels: at 2 pixels per point, 10.3 becomes 20.6, then 21, which is 10.5. A
        // moving label is left alone, as it would jerk from pixel to pixel.
        place.tx = std::round(place.tx * pixelsPerPoint) / pixelsPerPoint;
        place.ty = std::round(place.ty * pixelsPerPoint) / pixelsPerPoint;
    }
    auto color = [&](Color4 own) { return seenThrough(*this, own); };
    // From back to front: shadow, glow, outline, letters. With an outline the shadow takes its
    // shape, or it would look too thin.
    if (shadowColor_.a > 0)
        ::draw(renderer, place * Transform{1, 0, 0, 1, shadowOffset_.x, shadowOffset_.y},
               layout.outline.empty() ? layout.letters : layout.outline, color(shadowColor_));
    ::draw(renderer, place, layout.glow, color(glowColor_));
    ::draw(renderer, place, layout.outline, color(outlineColor_));
    ::draw(renderer, place, layout.letters, color(textColor_));
}

void Label::drawGlyphs(Layout& layout, float scale) const {
    if (layout.glyphs.empty()) placeGlyphs(layout);
    // In quarters of a pixel, as the atlas tells sizes apart: 15 * 1.13 = 16.95 becomes 17.
    float size = std::min(std::round(layout.fontSize * scale * 4) / 4, GlyphAtlas::largestPixels);
    if (size <= 0) return;

    // The scale asked for, even if the size was capped, or draw() would see a difference and come
    // here each time.
    layout.scale = scale;
    // Above the cap, the pictures have fewer pixels than the screen. Size 400 at scale 2 is drawn
    // at 250, so a point is 0.625 picture pixels and the quads are stretched 3.2 times.
    float pixels = size < GlyphAtlas::largestPixels ? scale : size / layout.fontSize;  // a point
    auto make = [&](FontFace::Pen pen) {
        Quads quads;
        quads.reserve(layout.glyphs.size());
        for (const auto& [glyph, at] : layout.glyphs) {
            const GlyphAtlas::Entry& picture = GlyphAtlas::find(glyph, pen);
            if (picture.width == 0) continue;
            // Rounded in pixels and then turned back into points, so that the picture's pixels
            // meet the screen's.
            float left = std::round(at.x * pixels) + static_cast<float>(picture.x);
            float bottom = std::round(at.y * pixels) + static_cast<float>(picture.y);
            quads.push_back({left / pixels, bottom / pixels, (left + static_cast<float>(picture.width)) / pixels,
                             (bottom + static_cast<float>(picture.height)) / pixels, &picture, picture.page});
        }
        // draw() needs the pages together. Stable, so that overlapping letters of a page keep the
        // text's order.
        std::ranges::stable_sort(quads, {}, &Quad::page);
        return quads;
    };
    // When the atlas began anew meanwhile, what was found before is gone.
    for (int tries = 0; tries < 2; ++tries) {
        // Noted before the search: if any of the three sets makes the atlas begin anew, the check
        // below sees it. The second try starts with much of the atlas free.
        layout.generation = GlyphAtlas::generation();
        layout.letters = make({size});
        layout.outline = outlineWidth_ > 0 ? make({size, static_cast<float>(outlineWidth_) * pixels}) : Quads();
        // An eighth of the font size, but at least 2 points: 3 at size 24.
        layout.glow = glowColor_.a > 0 ? make({size, std::max(layout.fontSize / 8, 2.0f) * pixels, true}) : Quads();
        if (layout.generation == GlyphAtlas::generation()) return;
    }
    // Both tries overflowed, so the pointers are stale and nothing is drawn this time. The noted
    // generation is behind the atlas's, so the next drawing tries again.
    for (Quads* quads : {&layout.letters, &layout.outline, &layout.glow}) quads->clear();
}
