#pragma once

#include "engine/draw/Texture.h"

#include <cairo.h>

#include <string_view>
#include <vector>

/// A picture being drawn, for everything in the pack that has a look. Pixels are counted from the top left corner.
///
/// Shapes are drawn with the library's own functions on `context()`. What the library lacks is here: the glyphs of the
/// colour font, and layers with effects. Works on any thread.
class Painter {
public:
    Painter(int width, int height);
    ~Painter();
    Painter(const Painter&) = delete;
    Painter& operator=(const Painter&) = delete;

    int width() const { return width_; }
    int height() const { return height_; }
    cairo_t* context() { return layers_.back(); }

    void setColor(Color4 color);

    /// A character of the colour font (or several that make one picture, like a woman with a job), its middle at a
    /// place and its longer side so many pixels long. False when the font lacks it.
    bool glyph(std::string_view characters, double x, double y, double size);

    /// The outline of a text as the context's path, to be filled and stroked: one line with its middle at a place.
    void textPath(std::string_view text, double x, double y, double size, double letterSpace = 0);
    static double textWidth(std::string_view text, double size, double letterSpace = 0);

    /// What is drawn until `endLayer` is one picture, changed and laid over the rest. Layers may lie in layers.
    void beginLayer();
    struct Effects {
        double blur = 0;          // pixels
        double gray = 0;          // 1 takes all colour away
        double light = 0;         // 1 makes it white, -1 black
        Color4 tint{0, 0, 0, 0};  // its alpha says how much; light and dark stay
        Color4 flat{0, 0, 0, 0};  // the same, but nothing stays of the inside

        struct Edge {
            double width = 0;  // pixels around the picture
            double blur = 0;
            double x = 0, y = 0;
            Color4 color;
        };
        std::vector<Edge> edges;  // behind it, the first one on top: outlines, glows and shadows

        double opacity = 1;
        bool additive = false;
        /// Shows only where the picture below has something.
        bool inside = false;
        /// Takes away from the picture below.
        bool cuts = false;
    };
    void endLayer(const Effects& effects);

    Image image() const;

private:
    int width_;
    int height_;
    std::vector<cairo_t*> layers_;
};
