#include "engine/text/FontFace.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/services/Files.h"

namespace {

/// The first that is installed is the system font: players type their names in it, so it has the letters of all the
/// game's languages. The others help out where a font lacks a character.
constexpr const char* systemFonts[] = {
    "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc",  "/usr/share/fonts/truetype/nanum/NanumSquareRoundB.ttf",
    "/usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf", "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf",
    "/usr/share/fonts/truetype/nanum/NanumGothicBold.ttf",
};

FT_Library library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        expect(FT_Init_FreeType(&made) == 0, "Texts can't be drawn: FreeType does not start.");
        return made;
    }();
    return library;
}

/// Of a collection, the face for simplified Chinese: the other CJK fonts of the game are for it, too.
FT_Face open(const std::string& path) {
    FT_Face first = nullptr;
    if (!library() || FT_New_Face(library(), path.c_str(), 0, &first) != 0) return nullptr;
    for (FT_Long i = 1; i < first->num_faces; ++i) {
        FT_Face face = nullptr;
        if (FT_New_Face(library(), path.c_str(), i, &face) != 0) continue;
        if (std::string_view(face->family_name ? face->family_name : "").ends_with(" SC")) {
            FT_Done_Face(first);
            return face;
        }
        FT_Done_Face(face);
    }
    return first;
}

FontFace* faceAt(const std::string& path) {
    static std::unordered_map<std::string, std::unique_ptr<FontFace>> faces;
    auto found = faces.find(path);
    if (found != faces.end()) return found->second.get();

    FT_Face face = open(path);
    if (face && !FT_IS_SCALABLE(face)) {
        FT_Done_Face(face);
        face = nullptr;
    }
    static int count = 0;
    auto& made = faces[path];
    if (face) made = std::make_unique<FontFace>(face, count++);
    return made.get();
}

FontFace& systemFont() {
    for (const char* path : systemFonts)
        if (FontFace* face = faceAt(path)) return *face;
    reportMissing("font", "system font");
    static FontFace none(nullptr, -1);
    return none;
}

/// Averages each pixel with those up to so many pixels away, along rows or columns.
void blur(FontFace::Picture& picture, int reach, bool alongRows) {
    int length = alongRows ? picture.width : picture.height;
    int lines = alongRows ? picture.height : picture.width;
    int step = alongRows ? 1 : picture.width;
    std::vector<uint8_t> blurred(static_cast<size_t>(length));
    for (int line = 0; line < lines; ++line) {
        uint8_t* pixels = picture.cover.data() + (alongRows ? line * picture.width : line);
        int sum = 0;
        for (int i = -reach; i < length; ++i) {
            if (i + reach < length) sum += pixels[(i + reach) * step];
            if (i > reach) sum -= pixels[(i - reach - 1) * step];
            if (i >= 0) blurred[static_cast<size_t>(i)] = static_cast<uint8_t>(sum / (2 * reach + 1));
        }
        for (int i = 0; i < length; ++i) pixels[i * step] = blurred[static_cast<size_t>(i)];
    }
}

void soften(FontFace::Picture& picture, int reach) {
    if (reach < 1 || picture.cover.empty()) return;
    int margin = reach;
    FontFace::Picture wider{
        picture.width + 2 * margin, picture.height + 2 * margin, picture.left - margin, picture.top + margin, {}};
    wider.cover.resize(static_cast<size_t>(wider.width) * wider.height);
    for (int y = 0; y < picture.height; ++y)
        std::copy_n(picture.cover.data() + y * picture.width, picture.width,
                    wider.cover.data() + (y + margin) * wider.width + margin);
    blur(wider, reach, true);
    blur(wider, reach, false);
    picture = std::move(wider);
}

}  // namespace

FontFace& FontFace::named(std::string_view font) {
    if (font.empty()) return systemFont();
    std::string path = Files::resolve(font);
    if (!path.empty())
        if (FontFace* face = faceAt(path)) return *face;
    // A name without an ending is one of the platform's fonts, not a resource.
    if (font.find('.') != std::string_view::npos) reportMissing("font", font);
    return systemFont();
}

FontFace::FontFace(FT_FaceRec_* face, int number) : face_(face), number_(number), pages_(0x110000 / 256) {
    if (!face_) return;
    float unit = 1.0f / static_cast<float>(std::max<int>(face_->units_per_EM, 1));
    ascent_ = static_cast<float>(face_->ascender) * unit;
    descent_ = static_cast<float>(-face_->descender) * unit;
    lineHeight_ = static_cast<float>(face_->height) * unit;
}

FontFace::~FontFace() {
    if (face_) FT_Done_Face(face_);
}

const FontFace::Glyph& FontFace::glyph(char32_t character) {
    if (character > 0x10FFFF) character = 0xFFFD;
    auto& page = pages_[character / 256];
    if (!page) page = std::make_unique<Page>();
    Glyph& glyph = (*page)[character % 256];
    if (!glyph.face) glyph = find(character);
    return glyph;
}

FontFace::Glyph FontFace::find(char32_t character) {
    if (!face_) return {this, 0, 0.5f};
    FontFace* face = this;
    FT_UInt index = FT_Get_Char_Index(face_, character);
    // Opening a font is slow, and most players need none of these.
    for (const char* path : systemFonts) {
        if (index != 0) break;
        FontFace* other = faceAt(path);
        if (!other) continue;
        index = FT_Get_Char_Index(other->face_, character);
        if (index != 0) face = other;
    }
    FT_Fixed width = 0;
    FT_Get_Advance(face->face_, index, FT_LOAD_NO_SCALE, &width);
    return {face, index, static_cast<float>(width) / static_cast<float>(std::max<int>(face->face_->units_per_EM, 1))};
}

float FontFace::advance(char32_t character, float size) { return std::round(glyph(character).width * size); }

float FontFace::lineHeight(float size) const { return std::round(lineHeight_ * size); }

float FontFace::baseline(float size) const {
    return std::round(((lineHeight_ - ascent_ - descent_) / 2 + ascent_) * size);
}

FontFace::Picture FontFace::draw(uint32_t glyph, Pen pen) {
    auto fixed = [](float pixels) { return static_cast<FT_F26Dot6>(std::lround(pixels * 64)); };
    if (!face_ || FT_Set_Char_Size(face_, 0, fixed(pen.size), 72, 72) != 0) return {};
    if (FT_Load_Glyph(face_, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return {};

    FT_Glyph shape = nullptr;
    if (FT_Get_Glyph(face_->glyph, &shape) != 0) return {};
    if (pen.outline > 0) {
        static const FT_Stroker stroker = [] {
            FT_Stroker made = nullptr;
            FT_Stroker_New(library(), &made);
            return made;
        }();
        FT_Stroker_Set(stroker, fixed(pen.outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&shape, stroker, false, true);
    }

    Picture picture;
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
        const FT_Bitmap& bitmap = drawn->bitmap;
        picture = {static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), drawn->left, drawn->top, {}};
        picture.cover.resize(static_cast<size_t>(picture.width) * picture.height);
        for (int y = 0; y < picture.height; ++y)
            std::copy_n(bitmap.buffer + y * bitmap.pitch, picture.width, picture.cover.data() + y * picture.width);
    }
    FT_Done_Glyph(shape);
    if (pen.soft) soften(picture, static_cast<int>(std::lround(pen.outline)));
    return picture;
}
