/*
 * Turns the bytes of PNG and JPEG files into RGBA pixels with the top row first, and pixels into
 * PNG bytes. Decoding measures first, so a file that is of neither kind, damaged at the start or
 * too large is turned away before memory is taken for its pixels. Failure shows as an empty size,
 * image or string.
 */
#include "engine/draw/Texture.h"

#include "engine/draw/PngFile.h"
#include "engine/draw/SparePixels.h"

// Needs the line above.
#include <jerror.h>
#include <jpeglib.h>
#include <png.h>

#include <csetjmp>

namespace {

constexpr std::string_view jpegStart = "\xFF\xD8\xFF";
constexpr std::string_view jpegEnd = "\xFF\xD9";

// ---- JPEG

struct JpegErrors : jpeg_error_mgr {
    // Where jpegFailed() jumps to; it must be set before the library is first called.
    std::jmp_buf back;
};

// The library counts on this function not to return. The cast holds because readJpeg() sets `err`
// to a JpegErrors.
[[noreturn]] void jpegFailed(j_common_ptr jpeg) { std::longjmp(static_cast<JpegErrors*>(jpeg->err)->back, 1); }

// Warnings have a negative level, mere messages don't.
void jpegWarned(j_common_ptr jpeg, int level) {
    // Anything else is harmless; this one would fill up the missing rows with grey.
    if (level < 0 && jpeg->err->msg_code == JWRN_JPEG_EOF) jpegFailed(jpeg);
}

/// Reads the header, then the pixels if there is an image to fill. The library leaves by a jump when it fails, so
/// nothing in here may need a destructor.
bool readJpeg(std::string_view data, int& width, int& height, Image* image) {
    jpeg_decompress_struct jpeg{};
    JpegErrors errors{};
    jpeg.err = jpeg_std_error(&errors);
    errors.error_exit = jpegFailed;
    errors.emit_message = jpegWarned;
    // Zero at first, 1 after a jump from any call below. The struct began zeroed, so destroying it
    // is fine even if creating it failed.
    if (setjmp(errors.back)) {
        jpeg_destroy_decompress(&jpeg);
        return false;
    }
    jpeg_create_decompress(&jpeg);
    // The data is not copied and must stay until the end.
    jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(data.data()), data.size());
    jpeg_read_header(&jpeg, TRUE);
    width = static_cast<int>(jpeg.image_width);
    height = static_cast<int>(jpeg.image_height);
    if (image) {
        // The buffer belongs to the caller's image, so a jump out of the loop doesn't lose it.
        image->pixels = SparePixels::take(size_t{4} * jpeg.image_width * jpeg.image_height);
        // Counts only between reading the header and starting.
        jpeg.out_color_space = JCS_EXT_RGBA;
        jpeg_start_decompress(&jpeg);
        // Each call moves output_scanline on, which also gives the place of the next row.
        while (jpeg.output_scanline < jpeg.output_height) {
            JSAMPROW row = image->pixels.data() + size_t{4} * jpeg.output_scanline * jpeg.output_width;
            jpeg_read_scanlines(&jpeg, &row, 1);
        }
        jpeg_finish_decompress(&jpeg);
    }
    jpeg_destroy_decompress(&jpeg);
    return true;
}

Size measureJpeg(std::string_view data) {
    int width = 0;
    int height = 0;
    // A file cut off before its end marker is refused without reading the header. The search finds
    // the marker even if other bytes follow it.
    bool whole = data.rfind(jpegEnd) != data.npos && readJpeg(data, width, height, nullptr);
    if (!whole) return {};
    return {static_cast<float>(width), static_cast<float>(height)};
}

Image decodeJpeg(std::string_view data) {
    Image image;
    bool read = readJpeg(data, image.width, image.height, &image);
    // After a failure the size may be set and some rows filled, so a fresh image is returned.
    return read && !image.empty() ? image : Image();
}

}  // namespace

Color4 Image::at(int x, int y) const {
    if (x < 0 || y < 0 || x >= width || y >= height) return {0, 0, 0, 0};
    const uint8_t* pixel = pixels.data() + 4 * (static_cast<size_t>(y) * width + x);
    return {pixel[0], pixel[1], pixel[2], pixel[3]};
}

Image Image::filled(int width, int height, Color4 color) {
    Image image{width, height, std::vector<uint8_t>(size_t{4} * width * height)};
    for (size_t i = 0; i < image.pixels.size(); i += 4) {
        uint8_t* pixel = image.pixels.data() + i;
        pixel[0] = color.r;
        pixel[1] = color.g;
        pixel[2] = color.b;
        pixel[3] = color.a;
    }
    return image;
}

Size Image::measure(std::string_view data) {
    Size size;
    if (PngFile::isOne(data)) size = PngFile::measure(data);
    if (data.starts_with(jpegStart)) size = measureJpeg(data);
    // A size of zero, from data of neither kind, fails here too.
    const bool canBeHeld = size.width > 0 && size.height > 0 && size.width <= maxSide && size.height <= maxSide;
    return canBeHeld ? size : Size();
}

Image Image::decode(std::string_view data) {
    const Size size = measure(data);
    if (size == Size()) return {};
    return PngFile::isOne(data) ? PngFile::read(data, size) : decodeJpeg(data);
}

std::string Image::encodePng() const {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(width);
    png.height = static_cast<png_uint_32>(height);
    png.format = PNG_FORMAT_RGBA;
    png.flags = PNG_IMAGE_FLAG_FAST;
    // An upper bound; writing puts the true length in its place, and the string is cut to that.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::string data(size, '\0');
    if (empty() || !png_image_write_to_memory(&png, data.data(), &size, 0, pixels.data(), 0, nullptr)) return "";
    data.resize(size);
    return data;
}
