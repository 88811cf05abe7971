/*
 * Draws pictures with cairo and adds colour glyphs, spaced text and layers with effects. A painter
 * is a stack of contexts of the same size: drawing goes to the last one, and `endLayer` takes it
 * off, computes its effects on its pixels as floats and paints it onto the one below. Colours stay
 * multiplied with alpha all the way, until `image` divides it out again. The fonts and the glyphs
 * already drawn are kept once per thread, so painters on different threads share nothing here.
 */
#include "resources/builder/Painter.h"

#include <cairo-ft.h>
#include <hb-ft.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <stdexcept>

static const char pictureFont[] = "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf";
static const char letterFont[] = "/usr/share/fonts/truetype/klaudia-berenika/Klaudia-Bold.ttf";

namespace {

/// The fonts of one thread: the library's faces can't be shared.
class Fonts {
public:
    static Fonts& get() {
        // Made when a thread first draws a glyph or a letter, and destroyed when that thread ends.
        // If the constructor throws, the next call tries again.
        static thread_local Fonts fonts;
        return fonts;
    }

    /// None when the font lacks the character.
    cairo_surface_t* glyph(std::string_view characters) {
        // A glyph that can't be drawn is kept as null, so the font is searched for it only once.
        // The surfaces belong to this map, so callers must not destroy them.
        auto found = glyphs_.find(characters);
        if (found == glyphs_.end()) found = glyphs_.emplace(characters, draw(characters)).first;
        return found->second;
    }

    cairo_font_face_t* letters() { return letters_; }

private:
    Fonts() {
        if (FT_Init_FreeType(&library_) || FT_New_Face(library_, pictureFont, 0, &pictures_) ||
            FT_New_Face(library_, letterFont, 0, &letterFace_))
            throw std::runtime_error("the fonts for the pictures are missing: see tools/packages.txt");
        // The colour font holds bitmaps of fixed sizes, and this takes the first; `Painter::glyph`
        // scales it. It must come before the shaper is made, which takes its scale from the face's
        // current size.
        FT_Select_Size(pictures_, 0);
        shaper_ = hb_ft_font_create_referenced(pictures_);
        letters_ = cairo_ft_font_face_create_for_ft_face(letterFace_, 0);
    }

    ~Fonts() {
        for (auto& [characters, surface] : glyphs_) cairo_surface_destroy(surface);
        // The drawing library may still keep letters in its cache, so their face and the library stay.
        cairo_font_face_destroy(letters_);
        // The shaper has a reference of its own to the face, so the face is freed only when both
        // have been given back.
        hb_font_destroy(shaper_);
        FT_Done_Face(pictures_);
    }

    // Shaping turns characters that belong together, like a person, a joiner and a tool, into a
    // single glyph. Only the first glyph of the result is drawn, so of characters that the font
    // can't join just the first picture shows.
    cairo_surface_t* draw(std::string_view characters) {
        std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> buffer(hb_buffer_create(), hb_buffer_destroy);
        hb_buffer_add_utf8(buffer.get(), characters.data(), static_cast<int>(characters.size()), 0, -1);
        hb_buffer_guess_segment_properties(buffer.get());
        hb_shape(shaper_, buffer.get(), nullptr, 0);
        unsigned count = 0;
        const hb_glyph_info_t* info = hb_buffer_get_glyph_infos(buffer.get(), &count);
        // After shaping, `codepoint` holds the glyph's index in the font and no longer a
        // character. Index 0 stands for a character that the font lacks.
        if (!count || !info[0].codepoint || FT_Load_Glyph(pictures_, info[0].codepoint, FT_LOAD_COLOR)) return nullptr;

        const FT_Bitmap& bitmap = pictures_->glyph->bitmap;
        // This layout matches cairo's on little-endian machines: blue, green, red, alpha, with the
        // colours already multiplied. So the rows can be copied without converting them.
        if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA || !bitmap.rows) return nullptr;
        cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, static_cast<int>(bitmap.width),
                                                              static_cast<int>(bitmap.rows));
        unsigned char* to = cairo_image_surface_get_data(surface);
        int stride = cairo_image_surface_get_stride(surface);
        // Copied row by row, because the two bitmaps may pad their rows differently.
        for (unsigned row = 0; row < bitmap.rows; ++row)
            std::copy_n(bitmap.buffer + static_cast<ptrdiff_t>(row) * bitmap.pitch, bitmap.width * 4,
                        to + static_cast<ptrdiff_t>(row) * stride);
        cairo_surface_mark_dirty(surface);
        return surface;
    }

    FT_Library library_ = nullptr;
    FT_Face pictures_ = nullptr;
    FT_Face letterFace_ = nullptr;
    hb_font_t* shaper_ = nullptr;
    cairo_font_face_t* letters_ = nullptr;
    std::map<std::string, cairo_surface_t*, std::less<>> glyphs_;
};

/// How much of each pixel is covered, as numbers that can be computed with.
struct Cover {
    Cover(int width, int height) : width(width), height(height), values(static_cast<size_t>(width) * height) {}

    float* row(int y) { return values.data() + static_cast<size_t>(y) * width; }
    const float* row(int y) const { return values.data() + static_cast<size_t>(y) * width; }

    int width;
    int height;
    std::vector<float> values;
};

/// The average over so many values on both sides; three times over it looks like a soft lens.
void smear(const float* from, float* to, int count, int step, int radius) {
    float sum = 0;
    float part = 1.0f / static_cast<float>(2 * radius + 1);
    // The sum moves along with the window: one value enters on the right, one leaves on the left,
    // so a large radius costs no more than a small one. Values beyond the ends count as 0, while
    // the divisor stays the same. With radius 1, the values 0, 3, 0 give the sum 3 three times,
    // and so 1, 1, 1.
    for (int i = 0; i < std::min(radius, count); ++i) sum += from[i * step];
    for (int i = 0; i < count; ++i) {
        if (i + radius < count) sum += from[(i + radius) * step];
        if (i - radius - 1 >= 0) sum -= from[(i - radius - 1) * step];
        // Rounding errors in the running sum could leave it slightly below zero.
        to[i * step] = std::max(0.0f, sum) * part;
    }
}

void blur(Cover& cover, double radius) {
    // A radius of 4 gives a reach of 2, so three passes spread a pixel by 6 on each side. A radius
    // below 0.85 rounds to 0 and leaves the cover as it is.
    int reach = static_cast<int>(std::lround(radius / 1.7));
    if (reach < 1) return;
    Cover other(cover.width, cover.height);
    for (int pass = 0; pass < 3; ++pass) {
        // The rows go into `other` and the columns come back from it, since `smear` still reads
        // values behind the one it writes and can't work in place.
        for (int y = 0; y < cover.height; ++y) smear(cover.row(y), other.row(y), cover.width, 1, reach);
        for (int x = 0; x < cover.width; ++x)
            smear(other.row(0) + x, cover.row(0) + x, cover.height, cover.width, reach);
    }
}

/// Grown by so many pixels on all sides, with a soft edge.
Cover grown(const Cover& cover, double width) {
    if (width <= 0) return cover;
    Cover result = cover;
    int reach = static_cast<int>(std::ceil(width));
    for (int dy = -reach; dy <= reach; ++dy) {
        for (int dx = -reach; dx <= reach; ++dx) {
            // The weight falls from 1 to 0 within one pixel around the width, which makes the soft
            // edge. With width 2, a neighbour at distance 1 counts fully, one at distance 2 counts
            // 0.5 and one at (2, 1), 2.24 away, about 0.26.
            auto part = static_cast<float>(std::clamp(width + 0.5 - std::hypot(dx, dy), 0.0, 1.0));
            if (part <= 0) continue;
            int left = std::max(0, dx), right = std::min(cover.width, cover.width + dx);
            for (int y = std::max(0, dy); y < std::min(cover.height, cover.height + dy); ++y) {
                // With this shift, `from[x]` is the pixel that lies dx to the left and dy above;
                // `left` and `right` keep that index inside its row. Taking the largest value
                // instead of a sum keeps the cover from rising above 1.
                const float* from = cover.row(y - dy) - dx;
                float* to = result.row(y);
                for (int x = left; x < right; ++x) to[x] = std::max(to[x], from[x] * part);
            }
        }
    }
    return result;
}

struct Pixel {
    float b, g, r, a;  // 0 to 1, colours multiplied with alpha
};

// This short formula holds only for colours that are multiplied with alpha, as all of them are
// here.
Pixel blended(Pixel below, Pixel above) {
    float rest = 1 - above.a;
    return {above.b + below.b * rest, above.g + below.g * rest, above.r + below.r * rest, above.a + below.a * rest};
}

// As the colours are multiplied with alpha, the result lies between 0 and the pixel's alpha. White
// is therefore `a`, not 1, wherever a pixel is made lighter.
float lightness(const Pixel& p) { return 0.299f * p.r + 0.587f * p.g + 0.114f * p.b; }

// Alpha stays that of `from`, so recolouring doesn't change the shape of a picture.
Pixel mixed(const Pixel& from, const Pixel& to, float part) {
    return {from.b + (to.b - from.b) * part, from.g + (to.g - from.g) * part, from.r + (to.r - from.r) * part, from.a};
}

// The order matters: a tint is laid over what has already turned gray, a flat colour covers both
// as far as its alpha says, and light or dark changes the result of all three.
void recolor(Pixel& p, const Painter::Effects& effects) {
    if (effects.gray > 0) {
        float light = lightness(p);
        p = mixed(p, {light, light, light, p.a}, static_cast<float>(effects.gray));
    }
    // `brightness` is what full white would be at this pixel. It must not be above the pixel's
    // alpha, or the colour would no longer be a valid multiplied one.
    auto toward = [&p](Color4 color, float brightness) {
        Pixel goal{static_cast<float>(color.b) / 255 * brightness, static_cast<float>(color.g) / 255 * brightness,
                   static_cast<float>(color.r) / 255 * brightness, p.a};
        p = mixed(p, goal, static_cast<float>(color.a) / 255);
    };
    if (effects.tint.a) {
        // Twice as bright as plain multiplying, since most glyphs are of middle brightness; no more than white.
        float light = std::min(p.a, lightness(p) * 1.5f);
        toward(effects.tint, light);
    }
    if (effects.flat.a) toward(effects.flat, p.a);
    if (effects.light > 0) p = mixed(p, {p.a, p.a, p.a, p.a}, static_cast<float>(effects.light));
    if (effects.light < 0) p = mixed(p, {0, 0, 0, p.a}, static_cast<float>(-effects.light));
}

/// The pixels of a surface, read and written as numbers.
class Pixels {
public:
    explicit Pixels(cairo_surface_t* surface) : surface_(surface) {
        // Drawing that cairo still holds back must reach the memory before it is read here, and
        // the destructor tells cairo that the bytes have changed. Nothing else should draw on the
        // surface while this object lives.
        cairo_surface_flush(surface);
        data_ = cairo_image_surface_get_data(surface);
        stride_ = cairo_image_surface_get_stride(surface);
    }
    ~Pixels() { cairo_surface_mark_dirty(surface_); }

    Pixel get(int x, int y) const {
        const unsigned char* p = at(x, y);
        constexpr float part = 1.0f / 255;
        return {static_cast<float>(p[0]) * part, static_cast<float>(p[1]) * part, static_cast<float>(p[2]) * part,
                static_cast<float>(p[3]) * part};
    }
    void set(int x, int y, const Pixel& pixel) {
        unsigned char* p = at(x, y);
        auto byte = [](float value) { return static_cast<unsigned char>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
        // Alpha comes first because it is the limit for the colours: cairo expects no colour above
        // its alpha, and rounding could otherwise push one over it.
        p[3] = byte(pixel.a);
        p[0] = std::min(byte(pixel.b), p[3]);
        p[1] = std::min(byte(pixel.g), p[3]);
        p[2] = std::min(byte(pixel.r), p[3]);
    }

private:
    unsigned char* at(int x, int y) const { return data_ + static_cast<ptrdiff_t>(y) * stride_ + x * 4; }

    cairo_surface_t* surface_;
    unsigned char* data_;
    int stride_;
};

}  // namespace

static cairo_t* newLayer(int width, int height) {
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
    cairo_t* context = cairo_create(surface);
    // The context holds its own reference, so the surface lives exactly as long as the context
    // needs it.
    cairo_surface_destroy(surface);
    // A surface that couldn't be made passes its error on to the context, so this one test covers
    // both.
    if (cairo_status(context) != CAIRO_STATUS_SUCCESS) {
        cairo_destroy(context);
        throw std::runtime_error("a picture can't be " + std::to_string(width) + " by " + std::to_string(height) +
                                 " pixels large");
    }
    return context;
}

Painter::Painter(int width, int height) : width_(width), height_(height), layers_{newLayer(width, height)} {}

Painter::~Painter() {
    for (cairo_t* layer : layers_) cairo_destroy(layer);
}

void Painter::setColor(Color4 color) {
    cairo_set_source_rgba(context(), color.r / 255.0, color.g / 255.0, color.b / 255.0, color.a / 255.0);
}

bool Painter::glyph(std::string_view characters, double x, double y, double size) {
    cairo_surface_t* surface = Fonts::get().glyph(characters);
    if (!surface) return false;
    int width = cairo_image_surface_get_width(surface);
    int height = cairo_image_surface_get_height(surface);
    // The longer side becomes `size`: a glyph of 136 by 128 pixels drawn at size 68 is scaled by
    // 0.5.
    double scale = size / std::max(width, height);
    cairo_save(context());
    cairo_translate(context(), x, y);
    cairo_scale(context(), scale, scale);
    // The offset is in the glyph's own pixels, as the scale is already set; half of each side puts
    // the middle at the wanted place.
    cairo_set_source_surface(context(), surface, -width / 2.0, -height / 2.0);
    cairo_pattern_set_filter(cairo_get_source(context()), CAIRO_FILTER_GOOD);
    cairo_paint(context());
    cairo_restore(context());
    return true;
}

// Measuring and drawing go through the same steps, so that a text is centred by exactly the width
// it gets. Letters are placed one at a time to make room for the space between them.
static double layOutText(cairo_t* context, std::string_view text, double size, double letterSpace, bool draw) {
    cairo_set_font_face(context, Fonts::get().letters());
    cairo_set_font_size(context, size);
    double width = 0;
    for (size_t i = 0; i < text.size();) {
        // Bytes of the form 10xxxxxx continue a UTF-8 character. The two bytes C3 A9 are thus
        // taken together as one letter, "é".
        size_t end = i + 1;
        while (end < text.size() && (text[end] & 0xC0) == 0x80) ++end;
        std::string letter(text.substr(i, end - i));
        if (draw) cairo_text_path(context, letter.c_str());
        cairo_text_extents_t extents;
        cairo_text_extents(context, letter.c_str(), &extents);
        // Adding a letter to the path already moves the current point to its end, so just the
        // extra space is missing.
        if (draw && letterSpace != 0) cairo_rel_move_to(context, letterSpace, 0);
        width += extents.x_advance + letterSpace;
        i = end;
    }
    // Space belongs between letters, so the one after the last comes off: three letters 10 wide
    // with a space of 2 make 36 - 2 = 34.
    return width - letterSpace;
}

void Painter::textPath(std::string_view text, double x, double y, double size, double letterSpace) {
    double width = textWidth(text, size, letterSpace);
    // A path left from earlier drawing would otherwise be filled together with the text.
    cairo_new_path(context());
    cairo_move_to(context(), x - width / 2, y + size * 0.36);  // half as high as a capital letter
    layOutText(context(), text, size, letterSpace, true);
}

double Painter::textWidth(std::string_view text, double size, double letterSpace) {
    // Measuring needs a context but no picture, so one of a single pixel serves the whole thread.
    // Its matrix stays untouched, so the width doesn't depend on how a caller has scaled its own
    // painter.
    static thread_local Painter scratch(1, 1);
    return layOutText(scratch.context(), text, size, letterSpace, false);
}

void Painter::beginLayer() {
    cairo_matrix_t matrix;
    cairo_get_matrix(context(), &matrix);
    layers_.push_back(newLayer(width_, height_));
    // The same coordinates must hit the same pixels in the new layer. Only the matrix is carried
    // over: colour, line width and clip start from cairo's defaults.
    cairo_set_matrix(context(), &matrix);
}

/// The part of a surface that has anything, grown by a margin: what effects need to look at.
struct Area {
    int left, top, right, bottom;

    static Area of(cairo_surface_t* surface, int width, int height, int margin) {
        cairo_surface_flush(surface);
        const unsigned char* data = cairo_image_surface_get_data(surface);
        ptrdiff_t stride = cairo_image_surface_get_stride(surface);
        // Starts inside out, so that the first row with anything in it sets all four sides.
        Area area{width, height, 0, 0};
        for (int y = 0; y < height; ++y) {
            auto row = reinterpret_cast<const uint32_t*>(data + y * stride);
            int first = 0, last = width;
            while (first < width && !row[first]) ++first;
            if (first == width) continue;
            while (!row[last - 1]) --last;
            // `right` and `bottom` lie one past the last pixel: a single dot in column 5 gives
            // left 5 and right 6.
            area = {std::min(area.left, first), std::min(area.top, y), std::max(area.right, last), y + 1};
        }
        return {std::max(0, area.left - margin), std::max(0, area.top - margin), std::min(width, area.right + margin),
                std::min(height, area.bottom + margin)};
    }
    int width() const { return right - left; }
    int height() const { return bottom - top; }
};

static void applyEffects(cairo_surface_t* surface, int fullWidth, int fullHeight, const Painter::Effects& effects) {
    // How far an effect can reach beyond the picture, as anything outside the area would be cut
    // off. An edge of width 4 with blur 3, moved down by 5, reaches 4 + 6 + 5 = 15 pixels, which
    // makes the margin 16.
    double reach = effects.blur * 2;
    for (const Painter::Effects::Edge& edge : effects.edges)
        reach = std::max(reach, edge.width + edge.blur * 2 + std::max(std::abs(edge.x), std::abs(edge.y)));
    Area area = Area::of(surface, fullWidth, fullHeight, static_cast<int>(std::ceil(reach)) + 1);
    int width = area.width(), height = area.height();
    if (width <= 0 || height <= 0) return;

    Pixels pixels(surface);
    std::vector<Pixel> picture(static_cast<size_t>(width) * height);
    Cover cover(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            Pixel& pixel = picture[static_cast<size_t>(y) * width + x] = pixels.get(area.left + x, area.top + y);
            recolor(pixel, effects);
            // Taken before the blur below, so the edges follow the sharp outline even when the
            // picture itself is blurred.
            cover.row(y)[x] = pixel.a;
        }
    }
    if (effects.blur > 0) {
        // Each channel can be blurred by itself because the colours are multiplied with alpha:
        // empty pixels add no dark rim.
        for (float Pixel::*part : {&Pixel::b, &Pixel::g, &Pixel::r, &Pixel::a}) {
            Cover one(width, height);
            for (size_t i = 0; i < picture.size(); ++i) one.values[i] = picture[i].*part;
            blur(one, effects.blur);
            for (size_t i = 0; i < picture.size(); ++i) picture[i].*part = one.values[i];
        }
    }
    for (const Painter::Effects::Edge& edge : effects.edges) {
        Cover around = grown(cover, edge.width);
        blur(around, edge.blur);
        int dx = static_cast<int>(std::lround(edge.x)), dy = static_cast<int>(std::lround(edge.y));
        float alpha = static_cast<float>(edge.color.a) / 255;
        // A blurred edge is stretched a little, so that it is as strong beside the picture as its colour says.
        float strength = edge.blur > 0 && edge.width > 0 ? 1.4f : 1;
        // These bounds keep both the pixel and the one it is taken from inside the area. With dx =
        // 3 and a width of 10, x runs from 3 to 9 and reads columns 0 to 6.
        for (int y = std::max(0, dy); y < std::min(height, height + dy); ++y) {
            for (int x = std::max(0, dx); x < std::min(width, width + dx); ++x) {
                // With strength 1.4, a cover of 0.5 becomes 0.7, while 0.8 would be 1.12 and stops
                // at 1; only then does the colour's alpha weaken it.
                float a = std::min(1.0f, around.row(y - dy)[x - dx] * strength) * alpha;
                Pixel behind{static_cast<float>(edge.color.b) / 255 * a, static_cast<float>(edge.color.g) / 255 * a,
                             static_cast<float>(edge.color.r) / 255 * a, a};
                Pixel& pixel = picture[static_cast<size_t>(y) * width + x];
                // The edge goes below all that is there already, so each further edge lands under
                // the ones before it.
                pixel = blended(behind, pixel);
            }
        }
    }
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            pixels.set(area.left + x, area.top + y, picture[static_cast<size_t>(y) * width + x]);
}

// Needs a `beginLayer` before it, because the context below must still be there to paint on.
void Painter::endLayer(const Effects& effects) {
    cairo_t* layer = layers_.back();
    layers_.pop_back();
    cairo_surface_t* surface = cairo_get_target(layer);
    // Only these effects need work on single pixels. Opacity and the ways of combining are left to
    // cairo further down.
    if (effects.blur > 0 || effects.gray > 0 || effects.light != 0 || effects.tint.a || effects.flat.a ||
        !effects.edges.empty())
        applyEffects(surface, width_, height_, effects);

    cairo_save(context());
    // The layer was drawn with the matrix copied in `beginLayer`, so painting it with that matrix
    // again would move and scale it twice.
    cairo_identity_matrix(context());
    // Each of these replaces the operator set before it: `cuts` wins over `inside`, and `inside`
    // over `additive`.
    if (effects.additive) cairo_set_operator(context(), CAIRO_OPERATOR_ADD);
    if (effects.inside) cairo_set_operator(context(), CAIRO_OPERATOR_ATOP);
    if (effects.cuts) cairo_set_operator(context(), CAIRO_OPERATOR_DEST_OUT);
    cairo_set_source_surface(context(), surface, 0, 0);
    cairo_paint_with_alpha(context(), effects.opacity);
    cairo_restore(context());
    cairo_destroy(layer);
}

Image Painter::image() const {
    // Only the bottom layer is read, so a layer that hasn't been ended yet doesn't show.
    cairo_surface_t* surface = cairo_get_target(layers_.front());
    cairo_surface_flush(surface);
    const unsigned char* data = cairo_image_surface_get_data(surface);
    int stride = cairo_image_surface_get_stride(surface);
    Image image = Image::filled(width_, height_, {0, 0, 0, 0});
    for (int y = 0; y < height_; ++y) {
        const unsigned char* from = data + static_cast<ptrdiff_t>(y) * stride;
        uint8_t* to = image.pixels.data() + static_cast<size_t>(y) * width_ * 4;
        for (int x = 0; x < width_; ++x, from += 4, to += 4) {
            int alpha = from[3];
            // Nothing can be divided by an alpha of 0; such a pixel stays as it was filled, fully
            // transparent.
            if (!alpha) continue;
            // Divides alpha out, rounded to the nearest number, and swaps blue and red: 64 at
            // alpha 128 becomes (16320 + 64) / 128 = 128. The result fits a byte because no colour
            // is above its alpha.
            to[0] = static_cast<uint8_t>((from[2] * 255 + alpha / 2) / alpha);
            to[1] = static_cast<uint8_t>((from[1] * 255 + alpha / 2) / alpha);
            to[2] = static_cast<uint8_t>((from[0] * 255 + alpha / 2) / alpha);
            to[3] = static_cast<uint8_t>(alpha);
        }
    }
    return image;
}
