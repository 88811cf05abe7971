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
    int width = 0;
    int height = 0;
    std::vector<uint8_t> pixels;

    bool empty() const { return pixels.empty(); }
    Color4 at(int x, int y) const;

    /// PNG or JPEG; empty when the data is broken or larger than 8,192 pixels a side.
    static Image decode(std::string_view data);
    std::string encodePng() const;
};

/// A picture that sprites show. Its size and its pixels' alpha can be asked without a graphics context; the graphics
/// library gets it when it is first drawn.
class Texture : public Ref {
public:
    /// From a file of the search path; none when it is missing or no picture. `Pictures::texture` shares them.
    static RefPtr<Texture> fromFile(std::string_view file);
    static RefPtr<Texture> fromImage(Image image, std::string_view name = "");

    Size size() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }
    int pixelWidth() const { return width_; }
    int pixelHeight() const { return height_; }
    const std::string& file() const { return file_; }

    /// 0 to 255, with (0, 0) the top left pixel; 0 outside. The picture is read when this is first asked.
    uint8_t alphaAt(int x, int y) const;

    /// Smooth or sharp edges when drawn larger.
    void setSmooth(bool smooth);
    bool isSmooth() const { return smooth_; }

    /// Replaces a part, or all when the size differs: for glyphs, videos and other changing pictures.
    void update(const Image& image, int x = 0, int y = 0);

protected:
    Texture();
    ~Texture() override;

private:
    friend class GraphicsDevice;
    struct Data;

    std::string file_;
    int width_ = 0;
    int height_ = 0;
    bool smooth_ = true;
    std::unique_ptr<Data> data_;
};
