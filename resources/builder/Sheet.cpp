/*
 * Cuts the transparent border off pictures, packs what is left into one or more textures and
 * writes these with a property list of where to find each picture. Sheet::add only measures and
 * stores. Sheet::write does the rest: pages() shares out the entries, packPlaces() finds their
 * places, then the pixels are copied and their edges spread, and frameAt() describes the result.
 * Pages point into the stored entries, so nothing may be added while they are in use.
 */
#include "resources/builder/Sheet.h"

#include "engine/data/Documents.h"
#include "engine/data/Format.h"

#include <algorithm>
#include <cstring>

#define STB_RECT_PACK_IMPLEMENTATION
#define STBRP_STATIC
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_rect_pack.h>
#pragma GCC diagnostic pop

/// Between two pictures, so that neighbours don't shine through when they are drawn scaled: a pixel for each.
static constexpr int gap = 2;

/// Pixels. The game unpacks a texture when it first shows a picture of it, and has little time for it, so a sheet has
/// several small ones. A large picture has its own, and costs nothing while its neighbours are shown.
static constexpr int fullPage = 400 * 400;
// Counted without the transparent border, and the limit itself is large: 300 x 192 kept pixels
// make 57600 and get their own page. It has to stay below fullPage, so that a smaller picture fits
// into an empty page's budget.
static constexpr int largePicture = 240 * 240;

// Finds the smallest box around the pixels whose alpha, the fourth byte, isn't zero. Right and
// bottom are one past the last such pixel, so that their difference to left and top is the size.
void Sheet::add(std::string name, Image picture) {
    int left = picture.width, top = picture.height, right = 0, bottom = 0;
    for (int y = 0; y < picture.height; ++y) {
        const uint8_t* row = picture.pixels.data() + static_cast<size_t>(y) * picture.width * 4;
        for (int x = 0; x < picture.width; ++x) {
            if (!row[x * 4 + 3]) continue;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            // Rows come from top to bottom, so the latest one is the lowest and needs no
            // comparison.
            bottom = y + 1;
        }
    }
    if (right <= left) left = top = 0, right = bottom = 1;  // an invisible picture still has a size
    entries_.push_back({std::move(name), std::move(picture), left, top, right - left, bottom - top});
}

// Tries sizes from small to large until one holds everything. A 100 x 100 picture needs 102 x 102
// = 10404 pixels: 128 x 64 is skipped as too small, and 128 x 128 is taken.
std::pair<int, int> packPlaces(std::vector<PackedPlace>& places) {
    constexpr int largestSide = 2048;
    std::vector<stbrp_rect> boxes;
    int64_t area = 0;
    for (const PackedPlace& place : places) {
        // The gap is added on the right and below only. The id is the index into places, by which
        // the result finds its way back.
        boxes.push_back({static_cast<int>(boxes.size()), place.width + gap, place.height + gap, 0, 0, 0});
        area += int64_t{boxes.back().w} * boxes.back().h;
    }
    // The packer wants at least as many nodes as the texture is wide, so one list for the largest
    // width serves all attempts.
    std::vector<stbrp_node> nodes(largestSide);
    for (int size = 64; size <= largestSide * 2; size *= 2) {
        const int width = std::min(size, largestSide);
        for (int height = size / 2; height <= width; height += std::max(64, size / 8)) {
            // A cheap test that spares an attempt which can't succeed.
            if (int64_t{width} * height < area) continue;
            stbrp_context context;
            stbrp_init_target(&context, width, height, nodes.data(), width);
            stbrp_setup_heuristic(&context, STBRP_HEURISTIC_Skyline_BF_sortHeight);
            if (!stbrp_pack_rects(&context, boxes.data(), static_cast<int>(boxes.size()))) continue;
            for (const stbrp_rect& box : boxes) {
                places[box.id].x = box.x;
                places[box.id].y = box.y;
            }
            return {width, height};
        }
    }
    throw std::runtime_error("the pictures don't fit into one texture");
}

// Goes row by row, since the two pictures differ in width. It replaces pixels without blending and
// checks no bounds: both rectangles must lie inside their pictures.
void copyPicture(const Image& from, int left, int top, const PackedPlace& place, Image& to) {
    for (int y = 0; y < place.height; ++y)
        std::memcpy(&to.pixels[(static_cast<size_t>(place.y + y) * to.width + place.x) * 4],
                    &from.pixels[(static_cast<size_t>(top + y) * from.width + left) * 4],
                    static_cast<size_t>(place.width) * 4);
}

/// In the order of their recipes, where those that are shown together stand together.
std::vector<Sheet::Page> Sheet::pages() const {
    std::vector<Page> pages, ownPages;
    // Starts as if a page were full, so that the first small picture opens one.
    int used = fullPage;
    for (const Entry& entry : entries_) {
        const int pixels = entry.width * entry.height;
        if (pixels >= largePicture) {
            ownPages.push_back({&entry});
            continue;
        }
        // Earlier pages aren't tried again, which keeps the order. Of pictures with 57000 pixels
        // two share a page, as a third would make 171000.
        if (used + pixels > fullPage) {
            pages.emplace_back();
            used = 0;
        }
        pages.back().push_back(&entry);
        used += pixels;
    }
    // Large pictures come last, so the first texture is a shared one if there are small pictures
    // at all.
    pages.insert(pages.end(), ownPages.begin(), ownPages.end());
    return pages;
}

Value Sheet::Entry::frameAt(const PackedPlace& place) const {
    Value frame = Value::map({{"x", place.x}, {"y", place.y}, {"width", width}, {"height", height}});
    if (width == picture.width && height == picture.height) return frame;
    frame.set("fullWidth", picture.width);
    frame.set("fullHeight", picture.height);
    // Offsets lead from the middle of the whole picture to the middle of the kept part, with y
    // upwards. In a picture 100 wide, a part 40 wide at 10 gives 10 - 30 = -20.
    frame.set("offsetX", left + (width - picture.width) / 2.0);
    frame.set("offsetY", (picture.height - height) / 2.0 - top);
    return frame;
}

/// With the gap, as far as the pictures reach.
static Image emptyPageFor(std::vector<PackedPlace>& places) {
    // The size that was tried may be larger than needed, so only the places are used.
    packPlaces(places);
    int width = 0, height = 0;
    for (const PackedPlace& place : places) {
        width = std::max(width, place.x + place.width + gap);
        height = std::max(height, place.y + place.height + gap);
    }
    return Image::filled(width, height, {0, 0, 0, 0});
}

/// Lets a picture that fills its frame go on for a pixel beyond it. Drawn between two pixels, tiles would show seams.
static void spreadEdges(const PackedPlace& place, Image& page) {
    auto pixel = [&](int x, int y) { return &page.pixels[(static_cast<size_t>(y) * page.width + x) * 4]; };
    auto spread = [&](int x, int y, int toX, int toY) {
        bool isInside = toX >= 0 && toY >= 0 && toX < page.width && toY < page.height;
        // Half transparent edges stay as they are, because repeating them would thicken the
        // outline.
        if (isInside && pixel(x, y)[3] == 255) std::memcpy(pixel(toX, toY), pixel(x, y), 4);
    };
    const int right = place.x + place.width - 1, bottom = place.y + place.height - 1;
    for (int y = place.y; y <= bottom; ++y) {
        spread(place.x, y, place.x - 1, y);
        spread(right, y, right + 1, y);
    }
    // Has to follow the loop above: it starts and ends in the columns just filled there, and so
    // fills the corners too.
    for (int x = place.x - 1; x <= right + 1; ++x) {
        if (x < 0) continue;
        spread(x, place.y, x, place.y - 1);
        spread(x, bottom, x, bottom + 1);
    }
}

// Without pictures it writes just a property list with no frames.
void Sheet::write(Output& output, Place place, const std::string& name) const {
    std::vector<Value::Entry> frames;
    int number = 0;
    for (const Page& page : pages()) {
        const std::string file = ++number == 1 ? name + ".png" : formatted("%s.%d.png", name, number);
        std::vector<PackedPlace> places;
        for (const Entry* entry : page) places.push_back({entry->width, entry->height});
        Image all = emptyPageFor(places);
        for (size_t i = 0; i < page.size(); ++i) {
            copyPicture(page[i]->picture, page[i]->left, page[i]->top, places[i], all);
            spreadEdges(places[i], all);
            Value frame = page[i]->frameAt(places[i]);
            // Frames without a texture lie in the first one, NAME.png.
            if (number > 1) frame.set("texture", file);
            frames.push_back({page[i]->name, std::move(frame)});
        }
        output.write(place, file, all.encodePng());
    }
    Value list = Value::map({{"frames", Value::mapOf(std::move(frames))}});
    output.write(place, name + ".plist", writePropertyList(list));
}
