/*
 * Loads pictures, keeps their size and pixels, and answers how opaque a pixel is. A texture from a
 * file knows its size at once, while its pixels stay packed until a worker, or whoever asks first,
 * unpacks them through one shared task. Pixels that come in from outside are multiplied with alpha
 * on their way into `image_`. Updates replace all or part of that image and widen `changed_`, the
 * area that the graphics library has yet to get.
 */
#include "engine/draw/Texture.h"

#include "engine/base/Background.h"
#include "engine/base/Census.h"
#include "engine/base/Log.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/PngFile.h"
#include "engine/draw/Unpacking.h"

#include <algorithm>
#include <cassert>

/// Textures keep their pixels as drawing wants them: the colours multiplied with alpha.
static void multiplyWithAlpha(uint8_t* pixel, size_t bytes) {
    for (const uint8_t* end = pixel + bytes; pixel < end; pixel += 4) {
        const unsigned alpha = pixel[3];
        if (alpha == 255) continue;
        for (int channel = 0; channel < 3; ++channel) {
            // Divided by 255 and rounded, without a division.
            const unsigned product = pixel[channel] * alpha + 128;
            // A channel of 200 under alpha 128 makes 25728, then 25828, and shifted down 100; the
            // exact quotient is 100.4.
            pixel[channel] = static_cast<uint8_t>((product + (product >> 8)) >> 8);
        }
    }
}

static Image multiplied(Image image) {
    multiplyWithAlpha(image.pixels.data(), image.pixels.size());
    return image;
}

// The task owns the open file and moves it into a local, so the file is closed when unpacking
// ends, not when the task is destroyed.
Texture::Unpacking::Unpacking(Files::HeldFile file)
    : unpack_([file = std::move(file)]() mutable {
          const Files::HeldFile closedAtTheEnd = std::move(file);
          return multiplied(Image::decode(closedAtTheEnd.read()));
      }),
      image_(unpack_.get_future()) {}

// Worker and asker may both come here. The exchange lets one of them through, as a packaged task
// throws when it is called twice.
void Texture::Unpacking::run() {
    if (!hasBegun_.exchange(true)) unpack_();
}

bool Texture::Unpacking::isDoneBy(std::chrono::steady_clock::time_point end) const {
    return image_.wait_until(end) == std::future_status::ready;
}

// Unpacks right here if nobody has begun; otherwise `get` waits for the one who has.
Image Texture::Unpacking::take() {
    run();
    return image_.get();
}

Size measurePicture(const Files::HeldFile& file) {
    // The first part has the size, and the last is only there when nothing is missing.
    const std::string start = file.read(0, PngFile::firstPart);
    Size size;
    if (PngFile::isOne(start))
        size = Image::measure(start + file.read(file.size() - PngFile::lastPart, PngFile::lastPart));
    // Anything that is no PNG, or whose two ends give no size, is read whole.
    return size == Size() ? Image::measure(file.read()) : size;
}

Texture::Texture() { ++census.textures; }

Texture::~Texture() {
    --census.textures;
    GraphicsDevice::forget(*this);
}

RefPtr<Texture> Texture::fromFile(std::string_view file) {
    Files::HeldFile held(file);
    const Size size = measurePicture(held);
    // An image with a size but no pixels. A broken file measures 0 by 0, which the other
    // `fromFile` reports and answers with none.
    RefPtr<Texture> texture = fromFile(file, Image{static_cast<int>(size.width), static_cast<int>(size.height), {}});
    // A download may replace the file before it is shown. Where nothing is drawn, nobody may ever need the pixels.
    if (texture && GraphicsDevice::isOpen()) texture->unpacking_ = std::make_shared<Unpacking>(std::move(held));
    return texture;
}

void GraphicsDevice::unpackAhead(Texture& texture) {
    if (!isOpen() || !isLate(texture) || !texture.image_.empty()) return;
    if (!texture.unpacking_) texture.unpacking_ = std::make_shared<Texture::Unpacking>(texture.file_);
    if (std::exchange(texture.unpacking_->isAskedFor, true)) return;
    // The worker holds the task weakly: if the texture has gone or its pixels were taken before
    // the worker comes to it, there is nothing left to do.
    Background::run(
        [asked = std::weak_ptr(texture.unpacking_)] {
            if (auto unpacking = asked.lock()) unpacking->run();
        },
        nullptr);
}

RefPtr<Texture> Texture::fromFile(std::string_view file, Image image) {
    if (image.width == 0) {
        reportMissing("picture", file);
        return nullptr;
    }
    if (!GraphicsDevice::isOpen()) image.pixels = {};
    RefPtr<Texture> texture = fromImage(std::move(image), file);
    texture->source_ = Source::File;
    return texture;
}

RefPtr<Texture> Texture::fromImage(Image image, std::string_view name) {
    RefPtr<Texture> texture(new Texture());
    texture->file_ = name;
    texture->width_ = image.width;
    texture->height_ = image.height;
    texture->image_ = multiplied(std::move(image));
    return texture;
}

RefPtr<Texture> Texture::target(int width, int height) {
    RefPtr<Texture> texture(new Texture());
    texture->source_ = Source::Drawing;
    texture->width_ = std::clamp(width, 1, Image::maxSide);
    texture->height_ = std::clamp(height, 1, Image::maxSide);
    return texture;
}

Image Texture::readFile() const {
    // Taking the task out of the member first matters, because its result can be fetched only
    // once. Without a task the file is opened again by its name.
    Image image = unpacking_ ? std::exchange(unpacking_, nullptr)->take() : Unpacking(file_).take();
    // The file may have been replaced by another since.
    if (image.width == width_ && image.height == height_) return image;
    reportMissing("picture", file_);
    return Image::filled(width_, height_, {0, 0, 0, 0});
}

uint8_t Texture::alphaAt(int x, int y) const {
    if (x < 0 || y < 0 || x >= width_ || y >= height_) return 0;
    if (unpacking_) image_ = readFile();
    if (!image_.empty()) return image_.at(x, y).a;
    size_t pixel = static_cast<size_t>(y) * width_ + x;
    if (!alpha_.empty()) return alpha_[pixel];

    Image image = source_ == Source::Drawing ? GraphicsDevice::read(const_cast<Texture*>(this)) : readFile();
    if (image.empty()) return 0;
    // A target's picture is read the right way up, but stands upside down here.
    if (source_ == Source::Drawing) return image.at(x, height_ - 1 - y).a;
    // Only a quarter of the bytes is kept for later questions. A target's alpha isn't kept, but
    // read back each time.
    alpha_.resize(image.pixels.size() / 4);
    for (size_t i = 0; i < alpha_.size(); ++i) alpha_[i] = image.pixels[i * 4 + 3];
    return alpha_[pixel];
}

Image Texture::update(Image image) {
    assert(source_ != Source::Drawing);
    source_ = Source::Memory;
    width_ = image.width;
    height_ = image.height;
    // The size was copied above because `image` becomes the old picture here. Its pixels are
    // multiplied with alpha already.
    image = std::exchange(image_, multiplied(std::move(image)));
    unpacking_ = nullptr;
    alpha_.clear();
    changed_ = {0, 0, width_, height_};
    return image;
}

void Texture::update(const Image& part, int x, int y) {
    assert(source_ != Source::Drawing);
    if (image_.empty()) image_ = readFile();
    source_ = Source::Memory;
    alpha_.clear();

    // A part of 10 by 10 at (-3, 5) on a texture of 64 by 64 covers columns 0 to 6 and rows 5 to
    // 14; copying then starts at the part's column 3.
    Area area{std::max(x, 0), std::max(y, 0), std::min(x + part.width, width_), std::min(y + part.height, height_)};
    if (area.left >= area.right || area.top >= area.bottom) return;
    for (int row = area.top; row < area.bottom; ++row) {
        const uint8_t* from = part.pixels.data() + 4 * (static_cast<size_t>(row - y) * part.width + area.left - x);
        uint8_t* to = image_.pixels.data() + 4 * (static_cast<size_t>(row) * width_ + area.left);
        std::copy_n(from, 4 * (area.right - area.left), to);
        multiplyWithAlpha(to, 4 * (area.right - area.left));
    }
    // An area without width means that nothing waits. Otherwise the box grows around both areas,
    // including what lies between them.
    bool unchanged = changed_.left >= changed_.right;
    changed_ = unchanged ? area
                         : Area{std::min(changed_.left, area.left), std::min(changed_.top, area.top),
                                std::max(changed_.right, area.right), std::max(changed_.bottom, area.bottom)};
}
