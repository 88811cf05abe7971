#include "engine/text/GlyphAtlas.h"

#include "engine/draw/Texture.h"

#include <cmath>
#include <unordered_map>

namespace GlyphAtlas {

namespace {

/// A page is made and handed over within a frame.
constexpr int side = 512;
constexpr int mostPages = 24;

/// Glyphs stand side by side on shelves, each about as high as its glyphs.
struct Shelf {
    int page, y, height, used;
};

struct Atlas {
    std::vector<RefPtr<Texture>> pages;
    std::vector<Shelf> shelves;
    std::unordered_map<uint64_t, Entry> entries;
    unsigned generation = 1;
    int lowestFree = side;  // on the last page

    Shelf& shelfFor(int width, int height);
    void beginPage();
};

Atlas& atlas() {
    // Never destroyed: its textures would outlive what destroys them.
    static Atlas& atlas = *new Atlas;
    return atlas;
}

void Atlas::beginPage() {
    // The frame that is being written still draws with the old pages; they last until it ends.
    if (pages.size() == mostPages) {
        pages.clear();
        shelves.clear();
        entries.clear();
        ++generation;
    }
    Image empty{side, side, std::vector<uint8_t>(static_cast<size_t>(side) * side * 4)};
    pages.push_back(Texture::fromImage(std::move(empty), "glyphs"));
    lowestFree = 0;
}

Shelf& Atlas::shelfFor(int width, int height) {
    for (Shelf& shelf : shelves)
        if (shelf.height >= height && shelf.height <= height + 4 + height / 4 && shelf.used + width <= side)
            return shelf;
    if (lowestFree + height > side) beginPage();
    shelves.push_back({static_cast<int>(pages.size()) - 1, lowestFree, height, 0});
    lowestFree += height;
    return shelves.back();
}

/// White, with the cover as alpha.
Image imageOf(const FontFace::Picture& picture) {
    Image image{picture.width, picture.height, std::vector<uint8_t>(picture.cover.size() * 4, 255)};
    for (size_t i = 0; i < picture.cover.size(); ++i) image.pixels[i * 4 + 3] = picture.cover[i];
    return image;
}

}  // namespace

const Entry& find(const FontFace::Glyph& glyph, FontFace::Pen pen) {
    auto quarters = [](float pixels) { return static_cast<uint64_t>(std::lround(pixels * 4)); };
    uint64_t key = static_cast<uint64_t>(glyph.face->number() + 1) << 40 | static_cast<uint64_t>(glyph.index) << 24 |
                   quarters(pen.size) << 12 | quarters(pen.outline) << 1 | (pen.soft ? 1 : 0);
    Atlas& all = atlas();
    auto found = all.entries.find(key);
    if (found != all.entries.end()) return found->second;

    FontFace::Picture picture = glyph.face->draw(glyph.index, pen);
    // One clear pixel all around belongs to it, so that its edge stays smooth when it is stretched or moved.
    int width = picture.width + 2;
    int height = picture.height + 2;
    if (picture.cover.empty() || width > side || height > side) return all.entries[key];

    Shelf& shelf = all.shelfFor(width, height);
    all.pages[static_cast<size_t>(shelf.page)]->update(imageOf(picture), shelf.used + 1, shelf.y + 1);
    auto part = [](int pixels) { return static_cast<float>(pixels) / side; };
    Entry entry{shelf.page,
                part(shelf.used),
                part(shelf.y),
                part(shelf.used + width),
                part(shelf.y + height),
                picture.left - 1,
                picture.top + 1 - height,
                width,
                height};
    shelf.used += width;
    return all.entries[key] = entry;
}

Texture* page(int page) { return atlas().pages[static_cast<size_t>(page)]; }

unsigned generation() { return atlas().generation; }

}  // namespace GlyphAtlas
