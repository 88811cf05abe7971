#pragma once

#include "engine/text/FontFace.h"

class Texture;

/// The pictures of all glyphs on the screen, in a few textures that all texts share.
namespace GlyphAtlas {

struct Entry {
    int page = 0;
    /// In the page's texture, from 0 to 1. All 0 for a glyph without a picture, like a space.
    float left = 0, top = 0, right = 0, bottom = 0;
    /// In pixels from the glyph's place at the foot of the letters, y up.
    int x = 0, y = 0, width = 0, height = 0;
};

/// Larger glyphs are best drawn at this size and stretched.
inline constexpr float largestPixels = 250;

/// Drawn now unless it is there already.
const Entry& find(const FontFace::Glyph& glyph, FontFace::Pen pen);
Texture* page(int page);

/// Goes up when the pages were full and began anew: then entries found earlier mean nothing any more.
unsigned generation();

}  // namespace GlyphAtlas
