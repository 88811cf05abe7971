#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// A picture in memory: rows from top to bottom, four bytes a pixel, colours not yet multiplied with alpha.
struct Image {
    static constexpr int maxSide = 8192;

    int width = 0;
    int height = 0;
    std::vector<uint8_t> pixels;

    bool empty() const { return pixels.empty(); }
    /// Transparent outside.
    Color4 at(int x, int y) const;

    /// One colour everywhere.
    static Image filled(int width, int height, Color4 color);
    /// PNG or JPEG; empty when the data is broken or larger than 8,192 pixels a side.
    static Image decode(std::string_view data);
    /// What `decode` would give, found without unpacking the pixels; 0 by 0 when the data is broken or too large.
    static Size measure(std::string_view data);
    std::string encodePng() const;
};

/// A picture that sprites show. Its size and its pixels' alpha can be asked without a graphics context; the graphics
/// library gets it when it is first drawn.
class Texture : public Ref {
public:
    /// From a file of the search path; none when it is missing or no picture. `Pictures::texture` shares them. The
    /// pixels stay packed until they are wanted: see `GraphicsDevice::unpackAhead`.
    static RefPtr<Texture> fromFile(std::string_view file);
    static RefPtr<Texture> fromImage(Image image, std::string_view name = "");
    /// The picture of a file that was read already: only until it is first drawn does it take memory here.
    static RefPtr<Texture> fromFile(std::string_view file, Image image);
    /// Empty, to be drawn into: see `Renderer::beginTarget`. Its picture stands upside down.
    static RefPtr<Texture> target(int width, int height);

    Size size() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }
    int pixelWidth() const { return width_; }
    int pixelHeight() const { return height_; }
    const std::string& file() const { return file_; }

    /// 0 to 255, with (0, 0) the top left pixel; 0 outside. The picture is read when this is first asked.
    uint8_t alphaAt(int x, int y) const;

    /// Smooth or sharp edges when drawn larger.
    void setSmooth(bool smooth) { smooth_ = smooth; }

    /// Another picture, of any size, in place of this one: for videos. Answers the old one, whose memory the next
    /// picture may use.
    Image update(Image image);
    /// Another part, with its top left corner at a pixel: for glyphs.
    void update(const Image& part, int x, int y);

protected:
    Texture();
    ~Texture() override;

private:
    friend class GraphicsDevice;

    /// Where the pixels come from when the graphics library or a question for them needs them.
    enum class Source : uint8_t { File, Memory, Drawing };

    /// What changed since the graphics library got it, in pixels.
    struct Area {
        int left = 0, top = 0, right = 0, bottom = 0;
    };

    /// By a worker, or by whoever needs the pixels before a worker has begun.
    class Unpacking;

    Image readFile() const;

    std::string file_;
    Source source_ = Source::Memory;
    int width_ = 0;
    int height_ = 0;
    bool smooth_ = true;
    mutable Image image_;  // multiplied with alpha; of a file only until it is first drawn
    mutable std::shared_ptr<Unpacking> unpacking_;
    mutable std::vector<uint8_t> alpha_;
    Area changed_;

    // The graphics library's side, good for one context.
    unsigned context_ = 0;
    unsigned texture_ = 0;
    unsigned frameBuffer_ = 0;
    unsigned stencilBuffer_ = 0;
    bool smoothSet_ = true;
};
