/*
 * Reads PNG files into images of four channels. A walk over the chunks picks out the plain 8-bit
 * files, whose pixel data goes through libdeflate and is then restored row by row in place; a kind
 * that is not handled here, or data that fails to unpack, goes to libpng instead. The signature is
 * cut off unchecked when measuring and reading, so `isOne` has to be true first. `read` takes the
 * size from its caller, who gets it from `measure`, and sizes its buffers by it.
 */
#include "engine/draw/PngFile.h"

#include "engine/draw/SparePixels.h"

#include <libdeflate.h>
#include <png.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <optional>

namespace {

constexpr std::string_view signature = "\x89PNG\r\n\x1a\n";

// The most significant byte comes first: 0, 0, 1, 44 gives 1 * 256 + 44 = 300. The caller makes
// sure that four bytes follow `at`.
uint32_t bigEndian(std::string_view data, size_t at) {
    uint32_t number = 0;
    for (size_t i = at; i < at + 4; ++i) number = number << 8 | static_cast<uint8_t>(data[i]);
    return number;
}

// Both are views into the file's data and hold only as long as that does.
struct Chunk {
    std::string_view name;
    std::string_view content;
};

/// Takes the first one off the data; none when it is cut.
std::optional<Chunk> takeChunk(std::string_view& data) {
    constexpr size_t overhead = 12;  // length, name and checksum
    if (data.size() < overhead) return std::nullopt;
    const size_t length = bigEndian(data, 0);
    // Subtracting from the size, which is at least 12 here, can't wrap around, as adding to a
    // length from the file might. A chunk without content passes with exactly 12 bytes left.
    if (length > data.size() - overhead) return std::nullopt;
    const Chunk chunk{data.substr(4, 4), data.substr(8, length)};
    data.remove_prefix(length + overhead);
    return chunk;
}

// ---- The usual kind: 8 bits a channel, in colour, with or without alpha. The library needs several times as long.

struct UsualFile {
    size_t width = 0;
    size_t height = 0;
    size_t channels = 0;
    std::string packed{};
};

// None means that the file is of another kind and the library has to read it. Running out of whole
// chunks merely ends the loop; if pixels are missing then, unpacking notices.
std::optional<UsualFile> openUsual(std::string_view data, Size size) {
    UsualFile file{.width = static_cast<size_t>(size.width), .height = static_cast<size_t>(size.height)};
    data.remove_prefix(signature.size());
    // All the pixel data together can't be longer than the file, so appending to it never moves
    // the memory.
    file.packed.reserve(data.size());
    while (const auto chunk = takeChunk(data)) {
        const auto [name, content] = *chunk;
        if (name == "IHDR") {
            constexpr std::string_view colors("\x08\x02\0\0\0", 5), colorsWithAlpha("\x08\x06\0\0\0", 5);
            // What follows width and height: depth, colour type, compression, filter method and
            // interlacing. All five must match, so an interlaced file is left to the library too.
            // A header that is too short gives a shorter view, which matches neither.
            const std::string_view kind = content.substr(std::min(content.size(), size_t{8}));
            if (kind != colors && kind != colorsWithAlpha) return std::nullopt;
            file.channels = kind == colors ? 3 : 4;
        }
        // These change the colours, but for the usual gamma.
        constexpr std::string_view usualGamma("\0\0\xB1\x8F", 4);
        if (name == "tRNS" || name == "iCCP" || (name == "gAMA" && content != usualGamma)) return std::nullopt;
        // The pixels are one compressed stream that may be cut anywhere into several chunks, so it
        // is joined before unpacking.
        if (name == "IDAT") file.packed += content;
        if (name == "IEND") break;
    }
    return file;
}

/// Each byte of a row is stored as its difference from what its neighbours lead to expect: the same channel of the
/// pixels to the left, above, and above to the left.
template <size_t channels, class Expected>
void addExpected(uint8_t* row, const uint8_t* above, size_t bytes, Expected expected) {
    // The first pixel has nothing to its left, which counts as 0.
    int left[channels]{}, corner[channels]{};
    for (size_t x = 0; x < bytes; x += channels)
        for (size_t i = 0; i < channels; ++i) {
            // Sums wrap around at 256, as the format wants: 250 stored and 10 expected give 4.
            // `left` takes the restored value, not the stored one, so pixels have to be done from
            // left to right.
            row[x + i] = static_cast<uint8_t>(row[x + i] + expected(left[i], above[x + i], corner[i]));
            left[i] = row[x + i];
            corner[i] = above[x + i];
        }
}

// The Paeth filter: whichever neighbour is closest to left + above - corner, with ties going to
// left, then above. For 10, 20 and 12 the estimate is 18, the distances are 8, 2 and 6, and the
// answer is 20.
int nearest(int left, int above, int corner) {
    const int toLeft = std::abs(above - corner);
    const int toAbove = std::abs(left - corner);
    const int toCorner = std::abs(left + above - 2 * corner);
    const int other = toAbove <= toCorner ? above : corner;
    return toLeft <= toAbove && toLeft <= toCorner ? left : other;
}

/// False when there is no such filter.
template <size_t channels>
bool unfilter(int filter, uint8_t* row, const uint8_t* above, size_t bytes) {
    if (filter == 1) addExpected<channels>(row, above, bytes, [](int left, int, int) { return left; });
    if (filter == 2) addExpected<channels>(row, above, bytes, [](int, int up, int) { return up; });
    if (filter == 3) addExpected<channels>(row, above, bytes, [](int left, int up, int) { return (left + up) / 2; });
    if (filter == 4) addExpected<channels>(row, above, bytes, nearest);
    // Filter 0 stores the bytes as they are, so the row stays untouched and counts as known.
    return filter <= 4;
}

/// Into four channels.
void copyRow(const uint8_t* row, size_t channels, size_t width, uint8_t* pixels) {
    if (channels == 4) {
        std::memcpy(pixels, row, width * 4);
        return;
    }
    for (const uint8_t* end = row + width * 3; row != end; row += 3, pixels += 4) {
        std::copy_n(row, 3, pixels);
        pixels[3] = 255;
    }
}

/// False when the pixels are damaged.
bool unpack(const UsualFile& file, std::vector<uint8_t>& rows, Image& image) {
    // Made once for each thread and used again for every picture, as one decompressor can't serve
    // two threads at a time.
    static thread_local const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)>
        decompressor(libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
    // Without a place for the actual length, libdeflate succeeds only if the output fills `rows`
    // exactly, so too few pixels fail here as well as too many.
    if (libdeflate_zlib_decompress(decompressor.get(), file.packed.data(), file.packed.size(), rows.data(), rows.size(),
                                   nullptr) != LIBDEFLATE_SUCCESS)
        return false;
    const size_t bytes = file.width * file.channels;
    // The row above the first one counts as all zeros.
    const std::vector<uint8_t> nothing(bytes);
    const uint8_t* above = nothing.data();
    // Each row has its filter in a byte of its own in front, found at `row[-1]`. At 10 pixels of 3
    // channels, rows start 31 bytes apart.
    uint8_t* row = rows.data() + 1;
    for (size_t y = 0; y < file.height; ++y, above = row, row += bytes + 1) {
        const bool isKnown =
            file.channels == 4 ? unfilter<4>(row[-1], row, above, bytes) : unfilter<3>(row[-1], row, above, bytes);
        if (!isKnown) return false;
        copyRow(row, file.channels, file.width, image.pixels.data() + y * file.width * 4);
    }
    return true;
}

// ---- All others, and what seems to be damaged

Image readWithLibrary(std::string_view data) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    Image image;
    if (png_image_begin_read_from_memory(&png, data.data(), data.size())) {
        // Has to be set between the two calls: the first fills in the size, and both the buffer's
        // size and the second call go by the format.
        png.format = PNG_FORMAT_RGBA;
        image.width = static_cast<int>(png.width);
        image.height = static_cast<int>(png.height);
        image.pixels = SparePixels::take(PNG_IMAGE_SIZE(png));
        if (!png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr)) image = {};
    }
    png_image_free(&png);
    return image;
}

}  // namespace

bool PngFile::isOne(std::string_view data) { return data.starts_with(signature); }

// Looks only at how the chunks follow each other and unpacks nothing. Data that ends before IEND,
// or within a chunk, has no size yet.
Size PngFile::measure(std::string_view data) {
    data.remove_prefix(signature.size());
    const auto header = takeChunk(data);
    if (!header || header->name != "IHDR" || header->content.size() != 13) return {};
    while (const auto chunk = takeChunk(data))
        if (chunk->name == "IEND")
            return {static_cast<float>(bigEndian(header->content, 0)),
                    static_cast<float>(bigEndian(header->content, 4))};
    return {};
}

Image PngFile::read(std::string_view data, Size measured) {
    const auto file = openUsual(data, measured);
    if (!file) return readWithLibrary(data);

    // One byte more for each row, for its filter.
    std::vector<uint8_t> rows = SparePixels::take(file->height * (file->width * file->channels + 1));
    Image image{static_cast<int>(file->width), static_cast<int>(file->height),
                SparePixels::take(file->width * file->height * 4)};
    const bool isWhole = unpack(*file, rows, image);
    SparePixels::giveBack(std::move(rows));
    return isWhole ? std::move(image) : readWithLibrary(data);
}
