#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct FT_FaceRec_;

/// A font file, with other fonts behind it for the characters that it lacks. It lives as long as the program, and
/// measures without a graphics context. Lengths are in points and whole, so that text drawn at its own size is sharp.
class FontFace {
public:
    /// `font` is a file of the search path. The system font when it is empty or there is no such file.
    static FontFace& named(std::string_view font);
    /// Files of the search path that help out where the system has no font with a character, or none at all.
    static void setLastResorts(std::vector<std::string> fonts);

    /// The largest size that texts have; more is taken for this.
    static constexpr float largestSize = 400;

    struct Glyph {
        FontFace* face = nullptr;  // this one, or another that has the character
        uint32_t index = 0;
        float width = 0;  // at size 1; to the next character's place
    };
    const Glyph& glyph(char32_t character);
    /// Whether this or another font does. Else an empty square takes its place.
    bool has(char32_t character) { return glyph(character).index != 0; }
    /// To the next character's place.
    float advance(char32_t character, float size);

    float lineHeight(float size) const;
    /// From a line's top to the foot of its letters.
    float baseline(float size) const;

    /// How much of each pixel a glyph covers, rows from top to bottom.
    struct Picture {
        int width = 0;
        int height = 0;
        int left = 0;  // from the glyph's place to the picture's left edge
        int top = 0;   // from the foot of the letters up to the picture's top edge
        std::vector<uint8_t> cover;
    };
    struct Pen {
        float size = 0;     // pixels
        float outline = 0;  // pixels around the glyph
        bool soft = false;  // with a blurred edge as wide as the outline
    };
    Picture draw(uint32_t glyph, Pen pen);
    /// Tells faces apart, counted from 0.
    int number() const { return number_; }

    FontFace(FT_FaceRec_* face, int number);
    ~FontFace();

private:
    using Page = std::array<Glyph, 256>;

    Glyph find(char32_t character);

    FT_FaceRec_* face_;
    int number_;
    float ascent_ = 0.9f;
    float descent_ = 0.3f;
    float lineHeight_ = 1.2f;
    std::vector<std::unique_ptr<Page>> pages_;
};
