/*
 * Opens fonts with FreeType, measures their characters and renders single glyphs as coverage
 * pictures. A name leads through faceAt(), which keeps what it opened for the rest of the run, and
 * falls back on the system font. A character is looked up in its own font first, then down the
 * chain of system fonts and last resorts, and the answer is kept in the face. So the last resorts
 * must be set before texts ask for characters that need them. Drawing works on the face that holds
 * the glyph, and may then grow and blur the picture.
 */
#include "engine/text/FontFace.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/data/Utf.h"
#include "engine/services/Files.h"

namespace {

/// The first that is installed is the system font: players type their names in it, so the one with the letters of all
/// the game's languages comes first. The others help out where a font lacks a character.
constexpr const char* systemFonts[] = {
    // A desktop's.
    "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc",
    "/usr/share/fonts/truetype/nanum/NanumSquareRoundB.ttf",
    "/usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf",
    "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf",
    "/usr/share/fonts/truetype/nanum/NanumGothicBold.ttf",
    // A phone's. Its maker may have put others in their place.
    "/system/fonts/NotoSansCJK-Regular.ttc",
    "/system/fonts/Roboto-Regular.ttf",
    "/system/fonts/DroidSansFallback.ttf",
};

std::vector<std::string> lastResorts;

FT_Library library() {
    // Started on first use. A failure is kept as well, and open() checks for null.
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
    // A plain font file holds one face, so the loop doesn't run. In a collection, face 0 stays
    // open as the fallback until a better one turns up, and the faces passed over are closed, so
    // the caller gets exactly one to own.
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
    // Null entries stand for files that didn't open, so a missing font costs one attempt and not
    // one for each character searched.
    static std::unordered_map<std::string, std::unique_ptr<FontFace>> faces;
    auto found = faces.find(path);
    if (found != faces.end()) return found->second.get();

    FT_Face face = open(path);
    // Fonts made of bitmaps alone have no outline to scale, and the measures below are all
    // fractions of the em.
    if (face && !FT_IS_SCALABLE(face)) {
        FT_Done_Face(face);
        face = nullptr;
    }
    static int count = 0;
    auto& made = faces[path];
    // The number counts faces that opened, and GlyphAtlas builds its keys from it, so no two faces
    // may share one.
    if (face) made = std::make_unique<FontFace>(face, count++);
    return made.get();
}

/// Opens no more fonts than it must: that is slow, and most players need none but the first.
FontFace* firstFont(auto&& fits) {
    for (const char* path : systemFonts)
        if (FontFace* face = faceAt(path); face && fits(*face)) return face;
    for (const std::string& font : lastResorts)
        if (FontFace* face = faceAt(Files::resolve(font)); face && fits(*face)) return face;
    return nullptr;
}

FontFace& systemFont() {
    if (FontFace* face = firstFont([](FontFace&) { return true; })) return *face;
    reportMissing("font", "system font");
    // Stands in when nothing opens. GlyphAtlas adds 1 to the number, so -1 becomes 0 in its keys
    // and meets no real face.
    static FontFace none(nullptr, -1);
    return none;
}

/// With room for so many pixels more on each side.
FontFace::Picture widened(const FontFace::Picture& picture, int margin) {
    FontFace::Picture wider{
        picture.width + 2 * margin, picture.height + 2 * margin, picture.left - margin, picture.top + margin, {}};
    wider.cover.resize(static_cast<size_t>(wider.width) * wider.height);
    // The picture goes into the middle; the border around it stays 0 from resize(). The top edge
    // rose by the margin above, since it is measured upwards.
    for (int y = 0; y < picture.height; ++y)
        std::copy_n(picture.cover.data() + y * picture.width, picture.width,
                    wider.cover.data() + (y + margin) * wider.width + margin);
    return wider;
}

/// Lets what is covered reach so much further, with round corners. Stroking the letter's curves looks the same, and
/// takes several times longer.
void grow(FontFace::Picture& picture, float reach) {
    int margin = static_cast<int>(std::ceil(reach));
    picture = widened(picture, margin);
    int width = picture.width;
    // Of each pixel, the most that is covered up to `across` pixels away in its row.
    std::vector<uint8_t> rows = picture.cover;
    std::vector<uint8_t> grown(rows.size());
    // Full up to `reach`, then falling to nothing over one more pixel, which smooths the edge.
    // With reach 2, a pixel 2 across and 1 down is 2.24 away and gets 0.76.
    auto share = [&](int across, int down) {
        return std::clamp(reach + 1 - std::hypot(static_cast<float>(across), static_cast<float>(down)), 0.0f, 1.0f);
    };
    // Each round adds the neighbours exactly `across` away to `rows`, reading the untouched
    // picture. Together with earlier rounds that covers all nearer ones too.
    for (int across = 0; across <= margin; ++across) {
        for (int y = 0; across > 0 && y < picture.height; ++y) {
            const uint8_t* from = picture.cover.data() + y * width;
            uint8_t* to = rows.data() + y * width;
            for (int x = across; x < width; ++x) to[x] = std::max(to[x], from[x - across]);
            for (int x = across; x < width; ++x) to[x - across] = std::max(to[x - across], from[x]);
        }
        for (int down = -margin; down <= margin; ++down) {
            // In 256ths, so that a full share keeps 255 as 255: 255 * 256 >> 8. A share of 0.76
            // gives 195, and 255 becomes 194.
            int part = static_cast<int>(share(across, down) * 256);
            // If the next round has a full share on this row as well, its wider `rows` include
            // these pixels, so this pass would add nothing. The last round is never skipped for
            // that, as its successor's share is 0.
            if (part == 0 || share(across + 1, down) == 1) continue;
            // Whole rows are shifted at once, up for a negative `down`. The loop stops `shift`
            // pixels short, so neither side runs out of its buffer.
            size_t shift = static_cast<size_t>(std::abs(down)) * width;
            const uint8_t* from = rows.data() + (down < 0 ? shift : 0);
            uint8_t* to = grown.data() + (down < 0 ? 0 : shift);
            for (size_t i = 0; i < rows.size() - shift; ++i)
                to[i] = std::max(to[i], static_cast<uint8_t>(from[i] * part >> 8));
        }
    }
    picture.cover = std::move(grown);
}

/// Averages each pixel with those up to so many pixels away, along rows or columns.
void blur(FontFace::Picture& picture, int reach, bool alongRows) {
    int length = alongRows ? picture.width : picture.height;
    int lines = alongRows ? picture.height : picture.width;
    int step = alongRows ? 1 : picture.width;
    // A line is written back only when it is finished, because the running sum still subtracts
    // original pixels that lie behind.
    std::vector<uint8_t> blurred(static_cast<size_t>(length));
    for (int line = 0; line < lines; ++line) {
        uint8_t* pixels = picture.cover.data() + (alongRows ? line * picture.width : line);
        int sum = 0;
        // Starts before the line to fill the window. With reach 2, rounds -2, -1 and 0 add pixels
        // 0, 1 and 2, and pixel 0 becomes their sum divided by 5. What lies beyond the ends counts
        // as 0.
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
    // The blur spills outwards by `reach`, and without the extra room it would be cut off.
    picture = widened(picture, reach);
    blur(picture, reach, true);
    blur(picture, reach, false);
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

// Characters looked up before keep their old answer, even if one of these fonts has them.
void FontFace::setLastResorts(std::vector<std::string> fonts) { lastResorts = std::move(fonts); }

// Takes over the face and closes it in the destructor. The 4352 pages of 256 characters span all
// of Unicode, but stay null until one of their characters is asked for.
FontFace::FontFace(FT_FaceRec_* face, int number) : face_(face), number_(number), pages_(0x110000 / 256) {
    // Without a face the header's default measures stay, so lines still have a height.
    if (!face_) return;
    float unit = 1.0f / static_cast<float>(std::max<int>(face_->units_per_EM, 1));
    ascent_ = static_cast<float>(face_->ascender) * unit;
    // FreeType gives the descender as a negative number below the baseline.
    descent_ = static_cast<float>(-face_->descender) * unit;
    lineHeight_ = static_cast<float>(face_->height) * unit;
}

FontFace::~FontFace() {
    if (face_) FT_Done_Face(face_);
}

const FontFace::Glyph& FontFace::glyph(char32_t character) {
    // Larger values would index past the last page.
    if (character > 0x10FFFF) character = Utf::unreadable;
    auto& page = pages_[character / 256];
    if (!page) page = std::make_unique<Page>();
    Glyph& glyph = (*page)[character % 256];
    // A null face marks a slot not looked up yet. find() always fills it in, so failures are
    // remembered too. The page stays where it is, so the reference lasts as long as this face.
    if (!glyph.face) glyph = find(character);
    return glyph;
}

FontFace::Glyph FontFace::find(char32_t character) {
    if (!face_) return {this, 0, 0.5f};
    FontFace* face = this;
    FT_UInt index = FT_Get_Char_Index(face_, character);
    // 0 is FreeType's index for a missing character. If no other font has it either, index is 0
    // again and this font's own replacement is used.
    if (index == 0) {
        FontFace* other = firstFont([&](FontFace& font) {
            index = FT_Get_Char_Index(font.face_, character);
            return index != 0;
        });
        if (other) face = other;
    }
    FT_Fixed width = 0;
    // Unscaled, the advance is in font units; divided by the em of the face that has the glyph, it
    // holds for size 1.
    FT_Get_Advance(face->face_, index, FT_LOAD_NO_SCALE, &width);
    return {face, index, static_cast<float>(width) / static_cast<float>(std::max<int>(face->face_->units_per_EM, 1))};
}

float FontFace::advance(char32_t character, float size) { return std::round(glyph(character).width * size); }

float FontFace::lineHeight(float size) const { return std::round(lineHeight_ * size); }

float FontFace::baseline(float size) const {
    // What the line height has beyond the letters is split evenly above and below them.
    return std::round(((lineHeight_ - ascent_ - descent_) / 2 + ascent_) * size);
}

FontFace::Picture FontFace::draw(uint32_t glyph, Pen pen) {
    auto fixed = [](float pixels) { return static_cast<FT_F26Dot6>(std::lround(pixels * 64)); };
    // At 72 dots per inch a point is a pixel. FreeType takes sizes in 64ths: 12.5 pixels are 800.
    // The face is shared by all sizes, so this is set before each glyph.
    if (!face_ || FT_Set_Char_Size(face_, 0, fixed(pen.size), 72, 72) != 0) return {};
    if (FT_Load_Glyph(face_, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP | FT_LOAD_RENDER) != 0) return {};

    const FT_Bitmap& bitmap = face_->glyph->bitmap;
    Picture picture{static_cast<int>(bitmap.width),
                    static_cast<int>(bitmap.rows),
                    face_->glyph->bitmap_left,
                    face_->glyph->bitmap_top,
                    {}};
    picture.cover.resize(static_cast<size_t>(picture.width) * picture.height);
    // Copied because the next glyph loaded overwrites the bitmap. Row by row, since its rows may
    // be padded.
    for (int y = 0; y < picture.height; ++y)
        std::copy_n(bitmap.buffer + y * bitmap.pitch, picture.width, picture.cover.data() + y * picture.width);
    // A space ends here: it has no pixels to grow.
    if (picture.cover.empty()) return picture;
    // Grown before it is blurred, so that the soft edge lies around the outline and not around the
    // bare letter.
    if (pen.outline > 0) grow(picture, pen.outline);
    if (pen.soft) soften(picture, static_cast<int>(std::lround(pen.outline)));
    return picture;
}
