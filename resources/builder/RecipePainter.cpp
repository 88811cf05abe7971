/*
 * Draws the lines of a recipe with cairo on a Painter. paintRecipe sets the variables `w` and `h`
 * and starts draw, which leaves `let`, `when` and `repeat` to followControl, takes other lines
 * apart into a Command and hands that to the method for its word, or to the lines of a part. Most
 * shapes give a path to shape; changed puts place and effects around the drawing, and paint fills
 * and edges the path. Layers and parts come back to draw with a scope of their own. Mistakes in a
 * recipe end through RecipeLine::fail, which does not return.
 */
#include "resources/builder/RecipePainter.h"

#include "resources/builder/Portraits.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <memory>
#include <span>

namespace {

/// What may follow a command's own words, and how many values it takes.
struct Property {
    std::string_view name;
    int fewest;
    // Command stops collecting at this many. A word after that has to be another property or a
    // `name=value`, or the line fails: in `fill red blue green white`, `white` is too much.
    int most;
};
// An unquoted word with one of these names ends the command's own words, whatever the command is.
// A name added here can therefore no longer stand unquoted as a value in a recipe.
constexpr Property properties[] = {
    // how a shape is filled
    {"fill", 1, 3},
    {"across", 0, 0},
    {"radial", 0, 0},
    {"round", 1, 1},
    {"edge", 2, 3},
    {"bevel", 1, 2},
    {"noise", 1, 4},
    // how a text is set
    {"spacing", 1, 1},
    {"fit", 1, 1},
    // where it lies
    {"at", 2, 2},
    {"turn", 1, 1},
    {"scale", 1, 2},
    {"flip", 0, 0},
    // what happens to the finished drawing
    {"outline", 2, 2},
    {"glow", 2, 2},
    {"shadow", 0, 4},
    {"blur", 1, 1},
    {"gray", 0, 1},
    {"light", 1, 1},
    {"tint", 1, 1},
    {"flat", 1, 1},
    {"opacity", 1, 1},
    {"add", 0, 0},
    {"inside", 0, 0},
    {"cut", 0, 0},
};

/// One line, taken apart: the command's own words, then its properties.
class Command {
public:
    // Word 0 is the command itself, so reading starts at 1. `box 10 10 80 40 fill red blue round
    // 6` gives four own words, `fill` with two values and `round` with one. The words are kept as
    // pointers into the line, and line and scope as references, so both must outlive the command.
    Command(const RecipeLine& line, const RecipeScope& scope) : line(line), scope(scope) {
        size_t i = 1;
        while (i < line.words.size() && !propertyAt(i)) own.push_back(&line.words[i++]);
        while (i < line.words.size()) {
            // A `name=value` counts as one of the own words even behind a property, so the
            // arguments of a part may follow its `at 10 20`.
            if (isNamedValue(i)) {
                own.push_back(&line.words[i++]);
                continue;
            }
            const Property* property = propertyAt(i);
            if (!property) line.fail("'" + line.words[i].text + "' is too much here");
            Given given{property, {}};
            for (++i; i < line.words.size() && !propertyAt(i) && !isNamedValue(i) && count(given) < property->most; ++i)
                given.values.push_back(&line.words[i]);
            if (count(given) < property->fewest) line.fail("'" + std::string(property->name) + "' needs more values");
            given_.push_back(std::move(given));
        }
    }

    struct Given {
        const Property* property;
        std::vector<const RecipeWord*> values;
    };
    static int count(const Given& given) { return static_cast<int>(given.values.size()); }

    // When a property is written twice, the first one counts here. Outlines, glows and shadows may
    // repeat because effects walks through all() instead.
    const Given* find(std::string_view name) const {
        auto found = std::ranges::find(given_, name, [](const Given& given) { return given.property->name; });
        return found == given_.end() ? nullptr : &*found;
    }
    const std::vector<Given>& all() const { return given_; }

    double number(const RecipeWord* word) const { return scope.number(line, *word); }
    Color4 color(const RecipeWord* word) const { return scope.color(line, *word); }
    std::string text(const RecipeWord* word) const { return scope.text(line, *word); }

    /// The command's own numbers: as many as one of the allowed counts.
    std::vector<double> numbers(std::initializer_list<size_t> counts) const {
        if (std::ranges::find(counts, own.size()) == counts.end())
            line.fail("'" + line.first() + "' takes another number of values");
        return allNumbers();
    }
    // `from` lets glyph and text skip their first word, which is a text and not a number.
    std::vector<double> allNumbers(size_t from = 0) const {
        std::vector<double> result;
        for (size_t i = from; i < own.size(); ++i) result.push_back(number(own[i]));
        return result;
    }
    double numberOf(std::string_view property, double otherwise) const {
        const Given* given = find(property);
        return given ? numberOf(*given, 0, otherwise) : otherwise;
    }
    double numberOf(const Given& given, size_t index, double otherwise) const {
        return index < given.values.size() ? number(given.values[index]) : otherwise;
    }
    /// Of the picture, or of the part that the command stands in.
    double width() const { return std::stod(*scope.find("w")); }
    // Both are looked up as variables, so a part called with `w=40 h=20` gives its boxes and texts
    // that area. paintRecipe sets them before anything is drawn, which is why the result of find
    // is used without a check.
    double height() const { return std::stod(*scope.find("h")); }

    const RecipeLine& line;
    const RecipeScope& scope;
    std::vector<const RecipeWord*> own;

private:
    /// `color=gold`, for a part.
    bool isNamedValue(size_t i) const {
        // A quoted text with an equals sign in it stays an ordinary value.
        return !line.words[i].quoted && line.words[i].text.find('=') != std::string::npos;
    }
    const Property* propertyAt(size_t i) const {
        // Quoting is how a text can be spelled like a property: `text "fill"` writes the word.
        if (line.words[i].quoted) return nullptr;
        auto found = std::ranges::find(properties, line.words[i].text, &Property::name);
        return found == std::end(properties) ? nullptr : found;
    }

    std::vector<Given> given_;
};

// An area in the units of the recipe. With width and height 0 it is a single point, which is how
// changed is told to turn and scale around a place.
struct Box {
    double x, y, width, height;
    double middleX() const { return x + width / 2; }
    double middleY() const { return y + height / 2; }
};

class RecipePainter {
public:
    RecipePainter(Painter& painter, const RecipeParts& parts) : painter_(painter), parts_(parts) {}

    void draw(const std::vector<RecipeLine>& lines, RecipeScope& scope);

private:
    using Path = std::function<void()>;

    cairo_t* context() { return painter_.context(); }

    void shape(const Command& command, bool isClosed, const Path& path);
    void paint(const Command& command, bool isClosed);
    void bevel(const Command& command, const cairo_path_t* path);
    void noise(const Command& command);
    // `first` is the index of the first colour: 0 for `fill`, 1 for `edge`, whose values begin
    // with a width.
    void setFill(const Command& command, const Command::Given& fill, size_t first);
    Box extents();

    /// Draws with the command's place and effects around it.
    void changed(const Command& command, Box around, const std::function<void()>& drawing,
                 std::span<const RecipeLine> drawn = {});
    Painter::Effects effects(const Command& command);

    void box(const Command& command);
    void oval(const Command& command);
    void polygon(const Command& command);
    void curve(const Command& command);
    void star(const Command& command);
    void rays(const Command& command);
    void arc(const Command& command);
    void glyph(const Command& command);
    void text(const Command& command);
    void figure(const Command& command);
    void layer(const Command& command);
    void part(const Command& command, const RecipeLine& recipe);

    Painter& painter_;
    const RecipeParts& parts_;
    // How many parts are being drawn inside each other at the moment; part uses it to notice parts
    // that go in a circle.
    int depth_ = 0;
};

constexpr Color4 shadowColor{20, 10, 0, 115};

void addStop(cairo_pattern_t* pattern, double place, Color4 c) {
    cairo_pattern_add_color_stop_rgba(pattern, place, c.r / 255.0, c.g / 255.0, c.b / 255.0, c.a / 255.0);
}

// Measures the path alone: the width of a line and the clip do not count. An empty path gives a
// box of zeros.
Box RecipePainter::extents() {
    double left, top, right, bottom;
    cairo_path_extents(context(), &left, &top, &right, &bottom);
    return {left, top, right - left, bottom - top};
}

// One colour is set plainly; more become a gradient over the extents of the current path, so the
// path must still be there when this is called. Without `across` or `radial` the gradient runs
// from top to bottom. `edge` shares these two words with `fill`.
void RecipePainter::setFill(const Command& command, const Command::Given& fill, size_t first) {
    if (fill.values.size() == first + 1) return painter_.setColor(command.color(fill.values[first]));
    std::vector<Color4> colors;
    for (size_t i = first; i < fill.values.size(); ++i) colors.push_back(command.color(fill.values[i]));
    Box area = extents();
    cairo_pattern_t* pattern = command.find("radial") ? cairo_pattern_create_radial(0, 0, 0, 0, 0, 1)
                               : command.find("across")
                                   ? cairo_pattern_create_linear(area.x, 0, area.x + area.width, 0)
                                   : cairo_pattern_create_linear(0, area.y, 0, area.y + area.height);
    if (command.find("radial")) {  // as wide and as high as the shape
        cairo_matrix_t matrix;
        // A pattern matrix leads from the drawing to the pattern, here to a circle of radius 1
        // around 0,0. For a shape from x 10 to 90 the middle is 50, so x 90 becomes (90 - 50) * 2
        // / 80 = 1, the last colour. The lower limit keeps a shape without width or height, such
        // as a level line, from dividing by zero.
        cairo_matrix_init_scale(&matrix, 2 / std::max(area.width, 0.01), 2 / std::max(area.height, 0.01));
        cairo_matrix_translate(&matrix, -area.middleX(), -area.middleY());
        cairo_pattern_set_matrix(pattern, &matrix);
    }
    // Spreads the colours evenly: three lie at 0, 0.5 and 1. A single colour has returned above,
    // so the divisor is at least 1.
    for (size_t i = 0; i < colors.size(); ++i)
        addStop(pattern, static_cast<double>(i) / static_cast<double>(colors.size() - 1), colors[i]);
    cairo_set_source(context(), pattern);
    // The context holds its own reference to the pattern, so this gives up just the one from
    // creating it.
    cairo_pattern_destroy(pattern);
}

/// The light comes from above: what looks up is lighter, what looks down is darker.
void RecipePainter::bevel(const Command& command, const cairo_path_t* path) {
    const Command::Given* given = command.find("bevel");
    double depth = command.number(given->values[0]);
    double strength = command.numberOf(*given, 1, 45) / 100;
    // Side 1 fills the shape with light and rubs out the same shape moved down, which leaves a
    // strip along the upper edges; side -1 moves it up and leaves a dark strip along the lower
    // ones. With `bevel 3 60` the strips are up to 3 high and 60% opaque. Each side has its own
    // group, because DEST_OUT would otherwise rub out the picture below.
    for (int side : {1, -1}) {
        cairo_push_group(context());
        cairo_new_path(context());
        cairo_append_path(context(), path);
        if (side > 0)
            cairo_set_source_rgb(context(), 1, 1, 0.92);
        else
            cairo_set_source_rgb(context(), 0.1, 0.05, 0);
        cairo_fill(context());
        cairo_save(context());
        cairo_translate(context(), 0, depth * side);
        // The copied path holds user coordinates, so appending it after the move is what shifts
        // it.
        cairo_append_path(context(), path);
        cairo_set_operator(context(), CAIRO_OPERATOR_DEST_OUT);
        cairo_fill(context());
        cairo_restore(context());
        cairo_pop_group_to_source(context());
        cairo_paint_with_alpha(context(), strength);
    }
}

/// Spots of light and shade, as on paper, wood or grass.
void RecipePainter::noise(const Command& command) {
    const Command::Given* given = command.find("noise");
    auto value = [&](size_t i, double otherwise) { return command.numberOf(*given, i, otherwise); };
    // The values are strength in percent, width and height of a spot, and a seed. A missing height
    // follows the width, so `noise 20 8` has square spots of 8.
    double strength = value(0, 0) / 100, across = value(1, 12), down = value(2, across), seed = value(3, 1);
    // One pixel stands for one spot, with some to spare so that the soft borders of the grid stay
    // outside the picture. A width of 100 with spots of 12 gives 8 + 3 = 11 columns, which reach
    // from -12 to 120.
    int columns = std::max(2, static_cast<int>(painter_.width() / across) + 3);
    int rows = std::max(2, static_cast<int>(painter_.height() / down) + 3);
    cairo_surface_t* spots = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, columns, rows);
    unsigned char* data = cairo_image_surface_get_data(spots);
    int stride = cairo_image_surface_get_stride(spots);
    // The numbers follow from the seed alone, so a recipe gives the same spots in every build.
    // Changing this sequence or the order of the loops changes all pictures with noise.
    uint32_t state = static_cast<uint32_t>(seed * 7919) | 1;
    for (int y = 0; y < rows; ++y) {
        for (int x = 0; x < columns; ++x) {
            state = state * 1664525 + 1013904223;
            // Takes the upper 24 bits to a value from -1 up to, but not including, 1. Above 0 is
            // light, the rest is shade.
            double spot = static_cast<double>(state >> 8) / (1 << 24) * 2 - 1;
            auto alpha = static_cast<unsigned char>(std::abs(spot) * strength * 255);
            unsigned char* pixel = data + y * stride + x * 4;
            // The format wants colours already multiplied by alpha, so white is the alpha value in
            // all three colour bytes and black is 0. At strength 0.2 a spot of 0.5 becomes 25, 25,
            // 25, 25 and one of -0.5 becomes 0, 0, 0, 25.
            std::fill_n(pixel, 3, spot > 0 ? alpha : static_cast<unsigned char>(0));
            pixel[3] = alpha;
        }
    }
    // The pixels were written without cairo, which has to be told before it reads the surface.
    cairo_surface_mark_dirty(spots);
    cairo_save(context());
    // Keeps the spots within the shape. The path must survive for what paint does next; the
    // restore below takes back the clip and the scale but not the path.
    cairo_clip_preserve(context());
    cairo_scale(context(), across, down);
    cairo_set_source_surface(context(), spots, -1, -1);
    // Enlarging with this filter blends neighbouring pixels into soft spots instead of hard
    // rectangles.
    cairo_pattern_set_filter(cairo_get_source(context()), CAIRO_FILTER_BILINEAR);
    cairo_paint(context());
    cairo_restore(context());
    cairo_surface_destroy(spots);
}

/// Fills and edges the current path.
void RecipePainter::paint(const Command& command, bool isClosed) {
    // The order is fill, noise, bevel, edge, so the edge lies on top. The path is copied first
    // because the bevel uses up the current one.
    const Command::Given* fill = command.find("fill");
    const Command::Given* edge = command.find("edge");
    // A mistake in a colour ends this in the middle.
    std::unique_ptr<cairo_path_t, decltype(&cairo_path_destroy)> path(cairo_copy_path(context()), cairo_path_destroy);
    // A closed shape with neither fill nor edge becomes white, with an edge alone it stays hollow,
    // and an open line is filled just when it says so. `oval 50 50 20` is a white disc, `oval 50
    // 50 20 edge 2 gold` a ring.
    if (fill || (!edge && isClosed)) {
        if (fill)
            setFill(command, *fill, 0);
        else
            painter_.setColor({255, 255, 255});
        // The path has to stay: noise clips to it.
        cairo_fill_preserve(context());
    }
    if (command.find("noise")) noise(command);
    if (command.find("bevel")) {
        cairo_save(context());
        bevel(command, path.get());
        cairo_restore(context());
    }
    if (edge) {
        cairo_new_path(context());
        cairo_append_path(context(), path.get());
        double width = command.number(edge->values[0]);
        // The copy has been put back above because a gradient on the edge is measured from the
        // current path too.
        setFill(command, *edge, 1);
        cairo_save(context());
        cairo_set_line_join(context(), CAIRO_LINE_JOIN_ROUND);
        cairo_set_line_cap(context(), CAIRO_LINE_CAP_ROUND);
        if (isClosed) {  // the edge lies inside, so that a shape is as large as it says
            cairo_clip_preserve(context());
            // A stroke lies half on each side of its path, and the clip takes the outer half away.
            // `edge 3` is stroked 6 wide, and 3 remain inside.
            width *= 2;
        }
        cairo_set_line_width(context(), width);
        cairo_stroke(context());
        cairo_restore(context());
    }
    cairo_new_path(context());
}

// Turns percentages into shares of 1 and gathers what endLayer needs. Properties that are missing
// get values for no change, such as opacity 1.
Painter::Effects RecipePainter::effects(const Command& command) {
    Painter::Effects effects;
    effects.blur = command.numberOf("blur", 0);
    // `gray` alone means 100%, while no `gray` means 0, so numberOf with one default cannot tell
    // the two apart.
    effects.gray = command.find("gray") ? command.numberOf("gray", 100) / 100 : 0;
    effects.light = command.numberOf("light", 0) / 100;
    effects.opacity = command.numberOf("opacity", 100) / 100;
    effects.additive = command.find("add");
    effects.inside = command.find("inside");
    effects.cuts = command.find("cut");
    if (const Command::Given* tint = command.find("tint")) effects.tint = command.color(tint->values[0]);
    if (const Command::Given* flat = command.find("flat")) effects.flat = command.color(flat->values[0]);
    for (const Command::Given& given : command.all()) {  // from the picture outwards
        const auto& values = given.values;
        if (given.property->name == "outline") {
            effects.edges.push_back({command.number(values[0]), 0, 0, 0, command.color(values[1])});
        } else if (given.property->name == "glow") {
            double size = command.number(values[0]);
            // The size is divided between the first two values of the edge: `glow 10 gold` gives 4
            // and 6.
            effects.edges.push_back({size * 0.4, size * 0.6, 0, 0, command.color(values[1])});
        } else if (given.property->name == "shadow") {
            auto value = [&](size_t i, double otherwise) { return command.numberOf(given, i, otherwise); };
            Color4 color = values.size() > 3 ? command.color(values[3]) : shadowColor;
            // Of an outlined picture, the outline throws the shadow.
            double width = effects.edges.empty() ? 0 : effects.edges.back().width;
            // The order on the line counts: `outline 3 black shadow` gives the shadow a width of
            // 3, while `shadow outline 3 black` gives it 0. The first two words of `shadow` go to
            // the third and fourth value, and its third word to the second.
            effects.edges.push_back({width, value(2, 3), value(0, 0), value(1, 3), color});
        }
    }
    return effects;
}

/// Such a line must see no more than the layer or part that it belongs to.
static bool dependsOnWhatIsThere(const RecipeLine& line) {
    auto isCutOrInside = [](const RecipeWord& word) {
        return !word.quoted && (word.text == "cut" || word.text == "inside");
    };
    if (std::ranges::any_of(line.words, isCutOrInside)) return true;
    // A `layer` line answers for the lines below it, since it hands them to changed itself. Lines
    // below `when` or `repeat` draw straight into the picture around them, so those are searched
    // at every depth.
    return line.first() != "layer" && std::ranges::any_of(line.below, dependsOnWhatIsThere);
}

// `around` gives the middle for turning, scaling and flipping. `drawn` holds the lines that
// `drawing` will follow, if there are any, so that they can be asked whether they need a layer.
void RecipePainter::changed(const Command& command, Box around, const std::function<void()>& drawing,
                            std::span<const RecipeLine> drawn) {
    constexpr std::string_view places[] = {"at", "turn", "scale", "flip"};
    constexpr std::string_view looks[] = {"outline", "glow", "shadow",  "blur", "gray",   "light",
                                          "tint",    "flat", "opacity", "add",  "inside", "cut"};
    auto has = [&command](std::string_view name) { return command.find(name) != nullptr; };
    // The context is remembered before a layer can begin, so that the save here and the restore at
    // the end go to the same one.
    cairo_t* outer = context();
    cairo_save(outer);
    if (std::ranges::any_of(places, has)) {
        if (const Command::Given* at = command.find("at"))
            cairo_translate(outer, command.number(at->values[0]), command.number(at->values[1]));
        // Cairo applies the last of these steps first: the middle goes to 0,0, then come flip,
        // scale and turn, then the way back, and `at` at the end, so `at` itself is neither scaled
        // nor turned. With `scale 2`, a box from x 10 to 30 keeps its middle at 20 and reaches
        // from 0 to 40.
        cairo_translate(outer, around.middleX(), around.middleY());
        cairo_rotate(outer, command.numberOf("turn", 0) * pi / 180);
        if (const Command::Given* scale = command.find("scale")) {
            double x = command.number(scale->values[0]);
            cairo_scale(outer, x, command.numberOf(*scale, 1, x));
        }
        if (has("flip")) cairo_scale(outer, -1, 1);
        cairo_translate(outer, -around.middleX(), -around.middleY());
    }
    // Without such a property, and without a line that cuts or stays inside, the drawing goes
    // straight onto what is there and no layer is made.
    bool isLayer = std::ranges::any_of(looks, has) || std::ranges::any_of(drawn, dependsOnWhatIsThere);
    if (isLayer) painter_.beginLayer();
    drawing();
    if (isLayer) painter_.endLayer(effects(command));
    cairo_restore(outer);
}

// Runs `path` twice: once to find the middle, and again after changed has set the place, since
// cairo transforms points as they are added. A path function must therefore give the same path
// each time and change nothing else.
void RecipePainter::shape(const Command& command, bool isClosed, const Path& path) {
    cairo_new_path(context());
    path();
    Box around = extents();
    cairo_new_path(context());
    changed(command, around, [&] {
        cairo_new_path(context());
        path();
        paint(command, isClosed);
    });
}

static void roundedBox(cairo_t* context, Box box, double round) {
    // The corners take at most half of the shorter side: a box of 40 by 20 with `round 15` gets
    // 10.
    double r = std::min({round, box.width / 2, box.height / 2});
    if (r <= 0) return cairo_rectangle(context, box.x, box.y, box.width, box.height);
    double right = box.x + box.width, bottom = box.y + box.height;
    // Keeps a line from being drawn from an earlier point to the first corner. The straight sides
    // come from cairo_arc, which joins each arc to the point before it.
    cairo_new_sub_path(context);
    cairo_arc(context, right - r, box.y + r, r, -pi / 2, 0);
    cairo_arc(context, right - r, bottom - r, r, 0, pi / 2);
    cairo_arc(context, box.x + r, bottom - r, r, pi / 2, pi);
    cairo_arc(context, box.x + r, box.y + r, r, pi, pi * 1.5);
    cairo_close_path(context);
}

void RecipePainter::box(const Command& command) {
    std::vector<double> n = command.numbers({0, 1, 4});
    double width = command.width(), height = command.height();
    double inset = n.size() == 1 ? n[0] : 0;
    // No number means the whole area, one an inset from all sides, four x, y, width and height. In
    // an area of 100 by 60, `box 5` is 5, 5, 90, 50. An inset that leaves nothing draws nothing,
    // without a failure.
    Box box = n.size() == 4 ? Box{n[0], n[1], n[2], n[3]} : Box{inset, inset, width - 2 * inset, height - 2 * inset};
    if (box.width <= 0 || box.height <= 0) return;
    double round = command.numberOf("round", 0);
    shape(command, true, [&] { roundedBox(context(), box, round); });
}

void RecipePainter::oval(const Command& command) {
    std::vector<double> n = command.numbers({3, 4});
    if (n[2] <= 0) return;
    shape(command, true, [&] {
        cairo_save(context());
        cairo_translate(context(), n[0], n[1]);
        cairo_scale(context(), n[2], n.size() == 4 ? n[3] : n[2]);
        cairo_new_sub_path(context());
        cairo_arc(context(), 0, 0, 1, 0, 2 * pi);
        cairo_close_path(context());
        // The scale is gone before the edge is stroked, so the edge is equally wide all around,
        // while the path keeps its oval form.
        cairo_restore(context());
    });
}

void RecipePainter::polygon(const Command& command) {
    // `shape` and `line` both come here; `line` stays open, so paint does not fill it unasked and
    // its edge lies on both sides.
    bool isClosed = command.line.first() == "shape";
    std::vector<double> n = command.allNumbers();
    if (n.size() < 4 || n.size() % 2) command.line.fail("'" + command.line.first() + "' takes points: x y x y ...");
    shape(command, isClosed, [&] {
        // With no current point, the first cairo_line_to acts as a move, and shape has cleared the
        // path before.
        for (size_t i = 0; i < n.size(); i += 2) cairo_line_to(context(), n[i], n[i + 1]);
        if (isClosed) cairo_close_path(context());
    });
}

/// A soft closed line through all points.
void RecipePainter::curve(const Command& command) {
    std::vector<double> n = command.allNumbers();
    size_t count = n.size() / 2;
    if (count < 3 || n.size() % 2) command.line.fail("'curve' takes three or more points: x y x y x y ...");
    // The index wraps around: with 4 points, point 4 is point 0 again. That closes the curve
    // without a special case.
    auto x = [&](size_t i) { return n[i % count * 2]; };
    auto y = [&](size_t i) { return n[i % count * 2 + 1]; };
    shape(command, true, [&] {
        cairo_move_to(context(), x(0), y(0));
        for (size_t i = 0; i < count; ++i) {
            // Adds count - 1 instead of taking 1 away, because an unsigned 0 would wrap to a huge
            // index. With 4 points, the one before 0 is 3.
            size_t before = i + count - 1;
            // The handles at a point follow the line between its two neighbours, a sixth of its
            // length. If these are at x 0 and 60, the handles reach 10 to each side, so the curve
            // passes through the point without a corner.
            cairo_curve_to(context(), x(i) + (x(i + 1) - x(before)) / 6, y(i) + (y(i + 1) - y(before)) / 6,
                           x(i + 1) - (x(i + 2) - x(i)) / 6, y(i + 1) - (y(i + 2) - y(i)) / 6, x(i + 1), y(i + 1));
        }
        cairo_close_path(context());
    });
}

void RecipePainter::star(const Command& command) {
    std::vector<double> n = command.numbers({4, 5});  // x, y, radius, points, inner radius
    int points = std::max(2, static_cast<int>(n[3]));
    double inner = n.size() == 5 ? n[4] : n[2] * 0.45;
    shape(command, true, [&] {
        for (int i = 0; i < points * 2; ++i) {
            // Corners lie alternately on the outer and the inner radius, the first at the top.
            // Five points make ten corners, 36 degrees apart.
            double angle = pi * i / points - pi / 2, radius = i % 2 ? inner : n[2];
            cairo_line_to(context(), n[0] + std::cos(angle) * radius, n[1] + std::sin(angle) * radius);
        }
        cairo_close_path(context());
    });
}

/// Beams from a middle that fade outwards.
void RecipePainter::rays(const Command& command) {
    std::vector<double> n = command.numbers({4, 5});  // x, y, radius, how many, how much of the circle they take
    int count = std::max(1, static_cast<int>(n[3]));
    double part = (n.size() == 5 ? n[4] : 50) / 100;
    const Command::Given* fill = command.find("fill");
    Color4 inner = fill ? command.color(fill->values[0]) : Color4(255, 255, 255);
    // The default end is the inner colour with alpha 0, so the beam fades without changing its
    // hue.
    Color4 outer = fill && fill->values.size() > 1 ? command.color(fill->values[1]) : Color4(inner.rgb(), 0);
    changed(command, {n[0], n[1], 0, 0}, [&] {
        cairo_pattern_t* pattern = cairo_pattern_create_radial(n[0], n[1], 0, n[0], n[1], n[2]);
        addStop(pattern, 0, inner);
        addStop(pattern, 1, outer);
        cairo_set_source(context(), pattern);
        cairo_pattern_destroy(pattern);
        cairo_new_path(context());
        for (int i = 0; i < count; ++i) {
            // With 12 beams at 50%, `half` is 15 * 0.5 = 7.5 degrees, so a beam takes 15 of the 30
            // degrees that it has.
            double middle = 2 * pi * i / count - pi / 2, half = pi / count * part;
            cairo_move_to(context(), n[0], n[1]);
            // Beams that fill the circle need round ends, or together they would make a polygon
            // instead of a disc.
            if (part >= 1)
                cairo_arc(context(), n[0], n[1], n[2], middle - half, middle + half);
            else
                for (int side : {-1, 1})
                    cairo_line_to(context(), n[0] + std::cos(middle + half * side) * n[2],
                                  n[1] + std::sin(middle + half * side) * n[2]);
            cairo_close_path(context());
        }
        cairo_fill(context());
    });
}

/// Part of a circle, from one angle to another, clockwise from the top.
void RecipePainter::arc(const Command& command) {
    std::vector<double> n = command.numbers({5});
    shape(command, false, [&] {
        cairo_new_sub_path(context());
        // Cairo counts angles from the right, so 90 is taken off: 0 to 90 runs from the top to the
        // right. An end before the start goes on through the full turn: 270 to 90 passes over the
        // top.
        cairo_arc(context(), n[0], n[1], n[2], (n[3] - 90) * pi / 180, (n[4] - 90) * pi / 180);
    });
}

void RecipePainter::glyph(const Command& command) {
    if (command.own.empty()) command.line.fail("'glyph' needs a character");
    std::string characters = command.text(command.own[0]);
    // An empty text or `-` means no glyph, so a picture can leave it out through a variable.
    if (characters.empty() || characters == "-") return;
    std::vector<double> n = command.allNumbers(1);
    double width = command.width(), height = command.height();
    // One number is the size, two are x and y, three are x, y and size. What is missing comes from
    // the middle and the shorter side of the area.
    double size = n.size() == 1 ? n[0] : n.size() == 3 ? n[2] : std::min(width, height) * 0.86;
    double x = n.size() >= 2 ? n[0] : width / 2, y = n.size() >= 2 ? n[1] : height / 2;
    if (size <= 0) return;
    changed(command, {x, y, 0, 0}, [&] {
        if (!painter_.glyph(characters, x, y, size)) command.line.fail("the font has no '" + characters + "'");
    });
}

void RecipePainter::text(const Command& command) {
    if (command.own.empty()) command.line.fail("'text' needs a text");
    std::string words = command.text(command.own[0]);
    std::vector<double> n = command.allNumbers(1);
    double width = command.width(), height = command.height();
    double size = n.size() == 1 ? n[0] : n.size() == 3 ? n[2] : height * 0.6;
    double x = n.size() >= 2 ? n[0] : width / 2, y = n.size() >= 2 ? n[1] : height / 2;
    double spacing = command.numberOf("spacing", 0);
    double widest = command.numberOf("fit", width * 0.94);
    double length = Painter::textWidth(words, size, spacing);
    // Long texts shrink to fit and short ones are not enlarged. Spacing shrinks along, so the
    // proportions stay: a length of 188 where 94 fit turns size 40 and spacing 4 into 20 and 2.
    if (length > widest) {
        size *= widest / length;
        spacing *= widest / length;
    }
    changed(command, {x, y, 0, 0}, [&] {
        painter_.textPath(words, x, y, size, spacing);
        paint(command, true);
    });
}

/// Somebody who fights, with his feet at a place.
void RecipePainter::figure(const Command& command) {
    if (command.own.size() != 4 && command.own.size() != 5)
        command.line.fail("'figure' takes a name, x, y, a scale and perhaps a skin");
    std::vector<double> n;
    for (int i = 1; i < 4; ++i) n.push_back(command.number(command.own[i]));
    std::string name = command.text(command.own[0]), skin = command.own.size() == 5 ? command.text(command.own[4]) : "";
    changed(command, {n[0], n[1], 0, 0}, [&] {
        if (!paintFigure(painter_, name, skin, n[0], n[1], n[2]))
            command.line.fail("there is no figure '" + name + "'");
    });
}

void RecipePainter::layer(const Command& command) {
    changed(
        command, {0, 0, 0, 0},
        [&] {
            // A `let` below the layer ends with it, while variables from around remain readable.
            RecipeScope inner(&command.scope);
            draw(command.line.below, inner);
        },
        command.line.below);
}

void RecipePainter::part(const Command& command, const RecipeLine& recipe) {
    // Without a limit, a part that uses itself would go on until the stack is full. Parts that are
    // honestly nested more than 20 deep fail here too.
    if (++depth_ > 20) command.line.fail("parts use each other in a circle");
    RecipeScope inner(&command.scope);
    std::vector<std::string> names;
    // The names of a part's values start at the third word of its line. `color=gold` gives a name
    // and a default, which is kept as written; `size` alone has no default.
    for (size_t i = 2; i < recipe.words.size(); ++i) {
        const std::string& word = recipe.words[i].text;
        size_t end = std::min(word.find('='), word.size());
        names.push_back(word.substr(0, end));
        if (end < word.size()) inner.set(names.back(), word.substr(end + 1));
    }
    size_t next = 0;
    for (const RecipeWord* word : command.own) {
        size_t equals = word->quoted ? word->text.npos : word->text.find('=');
        RecipeWord value = *word;
        std::string name;
        if (equals != word->text.npos) {
            name = word->text.substr(0, equals);
            value.text = word->text.substr(equals + 1);
        } else if (next < names.size()) {
            // Values without a name fill the names in order, and named ones do not move that
            // position on. For `size color=gold`, a call with `40 color=red` sets size to 40 and
            // color to red. One value too many keeps an empty name and fails below.
            name = names[next++];
        }
        if (std::ranges::find(names, name) == names.end() && name != "w" && name != "h")
            command.line.fail("'" + command.line.first() + "' has no value '" + word->text + "'");
        // Worked out in the scope of the caller, so a variable in the call means what it means
        // there, even if the part has a value of the same name.
        inner.set(name, command.scope.value(command.line, value));
    }
    // The search goes outwards as well, so a variable of that name around the call also satisfies
    // a value without a default.
    for (const std::string& name : names)
        if (!inner.find(name)) command.line.fail("'" + command.line.first() + "' needs a value for '" + name + "'");
    changed(
        command, {0, 0, 0, 0}, [&] { draw(recipe.below, inner); }, recipe.below);
    --depth_;
}

void RecipePainter::draw(const std::vector<RecipeLine>& lines, RecipeScope& scope) {
    using Draw = void (RecipePainter::*)(const Command&);
    static constexpr std::pair<std::string_view, Draw> commands[] = {
        {"box", &RecipePainter::box},      {"oval", &RecipePainter::oval},     {"shape", &RecipePainter::polygon},
        {"line", &RecipePainter::polygon}, {"curve", &RecipePainter::curve},   {"arc", &RecipePainter::arc},
        {"star", &RecipePainter::star},    {"rays", &RecipePainter::rays},     {"glyph", &RecipePainter::glyph},
        {"text", &RecipePainter::text},    {"figure", &RecipePainter::figure}, {"layer", &RecipePainter::layer},
    };
    for (const RecipeLine& line : lines) {
        const std::string& word = line.first();
        if (word == "each" || word == "only") continue;  // they say which pictures there are
        // The scope is the one of this block, so a `let` holds for the lines after it. The
        // callback brings the lines below back here with the scope that followControl chose.
        if (followControl(line, scope, [this](const auto& below, RecipeScope& inner) { draw(below, inner); })) continue;
        Command command(line, scope);
        auto found = std::ranges::find(commands, word, &std::pair<std::string_view, Draw>::first);
        // Commands come before parts, so a part with the name of a command is not reached.
        if (found != std::end(commands)) {
            (this->*found->second)(command);
        } else {
            auto recipe = parts_.find(scope.text(line, {word, true}));
            if (recipe == parts_.end()) line.fail("there is no command or part '" + word + "'");
            part(command, *recipe->second);
        }
    }
}

}  // namespace

void paintRecipe(Painter& painter, const std::vector<RecipeLine>& lines, const RecipeScope& scope,
                 const RecipeParts& parts) {
    // An enlarged picture keeps the lengths of its recipe.
    double width = painter.width(), height = painter.height();
    // On a context enlarged twice, a picture 200 pixels wide gets `w` = 100.
    cairo_device_to_user_distance(painter.context(), &width, &height);
    RecipeScope inner(&scope);
    inner.set("w", width);
    inner.set("h", height);
    RecipePainter(painter, parts).draw(lines, inner);
}

// Gives the first and last number, both included. `3` stands for 3 to 3, and either side of the
// dots may be a variable, as in `1..n`. Fractions are dropped.
std::pair<int, int> recipeRange(const RecipeLine& line, const RecipeWord& word, const RecipeScope& scope) {
    size_t dots = word.text.find("..");
    auto number = [&](std::string text) { return static_cast<int>(scope.number(line, {std::move(text), false})); };
    if (dots == word.text.npos) return {number(word.text), number(word.text)};
    return {number(word.text.substr(0, dots)), number(word.text.substr(dots + 2))};
}

// Returns true when the line was a control word and has been dealt with, whether or not `follow`
// was called; on false the caller has to handle the line itself.
bool followControl(const RecipeLine& line, RecipeScope& scope, const FollowLines& follow) {
    const std::string& word = line.first();
    if (word == "let") {
        if (line.words.size() != 3) line.fail("'let' takes a name and a value");
        scope.set(line.words[1].text, scope.value(line, line.words[2]));
    } else if (word == "when") {
        const bool compares = line.words.size() >= 4 && line.words[2].text == "is";
        if (!compares && line.words.size() != 2) line.fail("write 'when n>3' or 'when name is value'");
        bool isTrue = false;
        // The word behind `when` is looked up, but the values behind `is` are compared as written.
        if (compares)  // any of several values
            for (size_t i = 3; i < line.words.size(); ++i)
                isTrue |= scope.text(line, line.words[1]) == line.words[i].text;
        else
            isTrue = scope.number(line, line.words[1]) != 0;
        // No new scope here: a `let` below `when` still holds after it, which allows setting a
        // variable on a condition.
        if (isTrue) follow(line.below, scope);
    } else if (word == "repeat") {
        if (line.words.size() != 3) line.fail("'repeat' takes a name and a range: repeat i 1..5");
        auto [from, to] = recipeRange(line, line.words[2], scope);
        // An end before the start, such as `1..0`, gives no round at all and is not a mistake.
        for (int i = from; i <= to; ++i) {
            // A fresh scope for each round, so a `let` from one round is not seen in the next.
            RecipeScope inner(&scope);
            inner.set(line.words[1].text, i);
            follow(line.below, inner);
        }
    } else {
        return false;
    }
    return true;
}
