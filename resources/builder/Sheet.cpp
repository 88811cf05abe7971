#include "resources/builder/Sheet.h"

#include "engine/data/Documents.h"

#include <algorithm>
#include <cstring>

#define STB_RECT_PACK_IMPLEMENTATION
#define STBRP_STATIC
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_rect_pack.h>
#pragma GCC diagnostic pop

/// Between two pictures, so that neighbours don't shine through when they are drawn scaled.
static constexpr int gap = 2;

void Sheet::add(std::string name, Image picture) {
    int left = picture.width, top = picture.height, right = 0, bottom = 0;
    for (int y = 0; y < picture.height; ++y) {
        const uint8_t* row = picture.pixels.data() + static_cast<size_t>(y) * picture.width * 4;
        for (int x = 0; x < picture.width; ++x) {
            if (!row[x * 4 + 3]) continue;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = y + 1;
        }
    }
    if (right <= left) left = top = 0, right = bottom = 1;  // an invisible picture still has a size
    entries_.push_back({std::move(name), std::move(picture), left, top, right - left, bottom - top});
}

/// Places all rectangles in the smallest picture that holds them. False when none does.
static bool pack(std::vector<stbrp_rect>& places, int& width, int& height) {
    int64_t area = 0;
    for (const stbrp_rect& place : places) area += int64_t{place.w} * place.h;
    std::vector<stbrp_node> nodes(Sheet::largestSide);
    for (int size = 64; size <= Sheet::largestSide * 2; size *= 2) {
        width = std::min(size, Sheet::largestSide);
        for (height = size / 2; height <= std::min(size, Sheet::largestSide); height += std::max(64, size / 8)) {
            if (int64_t{width} * height < area) continue;
            stbrp_context context;
            stbrp_init_target(&context, width, height, nodes.data(), width);
            stbrp_setup_heuristic(&context, STBRP_HEURISTIC_Skyline_BF_sortHeight);
            if (stbrp_pack_rects(&context, places.data(), static_cast<int>(places.size()))) return true;
        }
    }
    return false;
}

void Sheet::write(Output& output, Place place, const std::string& name) const {
    std::vector<stbrp_rect> places;
    for (const Entry& entry : entries_)
        places.push_back({static_cast<int>(places.size()), entry.width + gap, entry.height + gap, 0, 0, 0});
    int width = 0, height = 0;
    if (!pack(places, width, height))
        throw std::runtime_error("the pictures don't fit into one sheet: move some into another");

    Image all = Image::filled(width, height, {0, 0, 0, 0});
    std::vector<Value::Entry> frames;
    for (const stbrp_rect& at : places) {
        const Entry& entry = entries_[at.id];
        for (int y = 0; y < entry.height; ++y)
            std::memcpy(
                &all.pixels[(static_cast<size_t>(at.y + y) * width + at.x) * 4],
                &entry.picture.pixels[(static_cast<size_t>(entry.top + y) * entry.picture.width + entry.left) * 4],
                static_cast<size_t>(entry.width) * 4);
        Value frame = Value::map({{"x", at.x}, {"y", at.y}, {"width", entry.width}, {"height", entry.height}});
        if (entry.width != entry.picture.width || entry.height != entry.picture.height) {
            frame.set("fullWidth", entry.picture.width);
            frame.set("fullHeight", entry.picture.height);
            frame.set("offsetX", entry.left + (entry.width - entry.picture.width) / 2.0);
            frame.set("offsetY", (entry.picture.height - entry.height) / 2.0 - entry.top);
        }
        frames.push_back({entry.name, std::move(frame)});
    }
    Value list = Value::map({{"frames", Value::mapOf(std::move(frames))}});
    output.write(place, name + ".plist", writePropertyList(list));
    output.write(place, name + ".png", all.encodePng());
}
