/*
 * Draws a figure as it stands into another picture, from the texture, atlas and skeleton that the
 * figure book makes for it. A Portrait cuts the atlas into named pieces once; paint() then places
 * the bones, picks a picture for each slot and draws the pieces in slot order. The figure book and
 * the stamps are made once for all threads, while each thread keeps the portrait it used last.
 */
#include "resources/builder/Portraits.h"

#include "resources/builder/Build.h"
#include "resources/builder/Figures.h"

#include <algorithm>
#include <sstream>

namespace {

// `stamps` is painted from `book`, so `book` must stay declared first.
struct Gallery {
    FigureBook book;
    Image stamps = book.paintStamps();

    static const Gallery& get() {
        static const Gallery gallery;
        return gallery;
    }
};

/// A figure's files, taken apart for drawing it once.
class Portrait {
public:
    explicit Portrait(const FigureBook::Figure& figure) : name(figure.name), files_(Gallery::get().book.make(figure)) {
        std::istringstream atlas(files_.atlas);
        const Image* texture = nullptr;
        for (std::string line; std::getline(atlas, line);) {
            std::istringstream words(line);
            if (line.starts_with("texture ")) {
                texture = line == "texture " + figure.name + ".png" ? &files_.texture : &Gallery::get().stamps;
                continue;
            }
            Piece piece{texture, 0, 0, 0, 0};
            words >> piece.x >> piece.y >> piece.width >> piece.height;
            std::string pieceName;
            // The rest of the line is the name, spaces included: `10 20 30 40 left arm` gives the
            // piece `left arm`, 30 by 40, at 10, 20.
            std::getline(words >> std::ws, pieceName);
            pieces_[pieceName] = piece;
        }
    }

    void paint(Painter& painter, std::string_view skin) {
        const Value& skeleton = files_.skeleton;
        std::map<std::string, cairo_matrix_t> bones;
        for (const Value& bone : skeleton["bones"].items()) {
            cairo_matrix_t matrix = placed(bone, {0, 0});
            const std::string& parent = bone["parent"].text();
            // A parent must stand before its children in the list, as its matrix is looked up
            // here. The bone's own matrix applies first, then the parent's.
            if (!parent.empty()) cairo_matrix_multiply(&matrix, &matrix, &bones[parent]);
            bones[bone["name"].text()] = matrix;
        }
        const Value& skins = skeleton["skins"];
        const Value& worn = skin.empty() && !skins.empty() ? skins.entries()[0].value : skins[skin];
        for (const Value& slot : skeleton["slots"].items()) {
            const std::string& slotName = slot["name"].text();
            const std::string& shown = slot.has("shows") ? slot["shows"].text() : slotName;
            const Value* picture = worn[slotName].find(shown);
            // What the worn skin does not have comes from the pictures outside of the skins.
            if (!picture) picture = skeleton["pictures"][slotName].find(shown);
            if (!picture || (slot.has("opacity") && slot["opacity"].toInt() == 0)) continue;
            paintPiece(painter, *picture, picture->has("picture") ? (*picture)["picture"].toText() : shown,
                       bones[slot["bone"].text()], slot["color"]);
        }
    }

    const std::string name;

private:
    struct Piece {
        const Image* texture;
        int x, y, width, height;
    };

    /// The skeleton's y goes up and its angles are clockwise. Everything is turned over at the end.
    static cairo_matrix_t placed(const Value& value, Vec2 otherwise) {
        // Cairo applies the latest step first, so a point is scaled, then turned, then moved.
        cairo_matrix_t matrix;
        const Value& at = value["at"];
        cairo_matrix_init_translate(&matrix, at.empty() ? otherwise.x : at[0].toDouble(),
                                    at.empty() ? otherwise.y : at[1].toDouble());
        cairo_matrix_rotate(&matrix, -value["turn"].toDouble() * pi / 180);
        if (const Value* scale = value.find("scale"))
            cairo_matrix_scale(&matrix, scale->isList() ? (*scale)[0].toDouble() : scale->toDouble(),
                               scale->isList() ? (*scale)[1].toDouble() : scale->toDouble());
        return matrix;
    }

    void paintPiece(Painter& painter, const Value& picture, const std::string& pieceName, const cairo_matrix_t& bone,
                    const Value& color) {
        auto found = pieces_.find(pieceName);
        if (found == pieces_.end()) return;
        const Piece& piece = found->second;
        cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, piece.width, piece.height);
        unsigned char* data = cairo_image_surface_get_data(surface);
        int stride = cairo_image_surface_get_stride(surface);
        for (int y = 0; y < piece.height; ++y) {
            for (int x = 0; x < piece.width; ++x) {
                Color4 from = piece.texture->at(piece.x + x, piece.y + y);
                unsigned char* to = data + static_cast<ptrdiff_t>(y) * stride + x * 4;
                // Cairo's pixel is a native 32-bit word with alpha on top, so on a little-endian
                // machine the bytes run blue, green, red, alpha.
                int channels[3] = {from.b, from.g, from.r};
                for (int i = 0; i < 3; ++i) {
                    int tint = color.isList() ? color[2 - i].toInt() : 255;
                    // Cairo wants colours already multiplied by alpha: 200 with a tint of 128
                    // gives 100, and with an alpha of 128 then 50. The divisions cut off
                    // fractions.
                    to[i] = static_cast<unsigned char>(channels[i] * tint / 255 * from.a / 255);
                }
                to[3] = from.a;
            }
        }
        cairo_surface_mark_dirty(surface);

        cairo_t* context = painter.context();
        cairo_save(context);
        cairo_matrix_t own = placed(picture, {0, 0});
        // The bone goes in before the piece's own place, so the piece is placed within the bone,
        // and the bone within the figure.
        cairo_transform(context, &bone);
        cairo_transform(context, &own);
        // Image rows run down while y goes up here, so the piece is turned over once more.
        cairo_scale(context, 1, -1);
        const Value& anchor = picture["anchor"];
        double ax = anchor.empty() ? 0.5 : anchor[0].toDouble(), ay = anchor.empty() ? 0.5 : anchor[1].toDouble();
        // The anchor counts from the lower left. For 40 by 100 pixels and an anchor of 0.5, 0.2
        // the image starts at -20, -80, so 80 rows lie above the point and 20 below.
        cairo_set_source_surface(context, surface, -ax * piece.width, -(1 - ay) * piece.height);
        cairo_pattern_set_filter(cairo_get_source(context), CAIRO_FILTER_GOOD);
        cairo_paint(context);
        cairo_restore(context);
        cairo_surface_destroy(surface);
    }

    // The pieces point to the texture in here, so a Portrait must stay where it was made.
    FigureBook::Files files_;
    std::map<std::string, Piece> pieces_;
};

}  // namespace

bool paintFigure(Painter& painter, std::string_view name, std::string_view skin, double x, double y, double scale) {
    // The same figure is usually asked for several times in a row, in other skins.
    static thread_local std::unique_ptr<Portrait> last;
    // The skin is no part of this check, as paint() picks it each time. An unknown name leaves the
    // kept portrait as it is.
    if (!last || last->name != name) {
        const auto& figures = Gallery::get().book.figures();
        auto found = std::ranges::find(figures, name, &FigureBook::Figure::name);
        if (found == figures.end()) return false;
        last = std::make_unique<Portrait>(*found);
    }
    cairo_t* context = painter.context();
    cairo_save(context);
    cairo_translate(context, x, y);
    // Turns the upward y over: at a scale of 0.5 the figure's point 10, 40 lands 5 to the right of
    // and 20 above the given place.
    cairo_scale(context, scale, -scale);
    last->paint(painter, skin);
    cairo_restore(context);
    return true;
}

const std::string& figureIngredients() {
    // Worked out once, so later changes to the sources do not show until the next run.
    static const std::string ingredients = [] {
        std::string all;
        for (const std::string& file : sourcesIn("figures", ".figures")) all += digestOf(readSource(file));
        return all;
    }();
    return ingredients;
}
