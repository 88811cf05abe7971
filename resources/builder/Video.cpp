/*
 * Turns recipe files that describe films into encoded MP4 data. A Film reads the shared recipe
 * files and its own source when it is constructed, and paints each shown picture once at that
 * point. Encoding then only places those finished pictures, evaluating their properties anew for
 * the time of each frame. The build tasks at the end tie each film source to this work and hand
 * the result to the output.
 */
#include "resources/builder/Builder.h"
#include "resources/builder/MediaFile.h"
#include "resources/builder/RecipePainter.h"

extern "C" {
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <memory>

namespace {

/// A film's source: pictures that are painted once and then move.
class Film {
public:
    explicit Film(const std::string& source);
    std::string encoded() const;
    const std::string& name() const { return name_; }

private:
    // The line and the property words are pointers into sources_, so that vector must stay
    // untouched once the first show has been read. The same holds for the lines in parts_.
    struct Show {
        const RecipeLine* line;
        std::map<std::string, std::vector<const RecipeWord*>> properties;
        std::unique_ptr<Painter> picture;
    };

    void readShow(const RecipeLine& line);
    void draw(double time, cairo_t* to) const;

    std::vector<std::vector<RecipeLine>> sources_;
    RecipeScope scope_;
    RecipeParts parts_;
    std::vector<Show> shows_;
    std::string name_;
    int width_ = 0, height_ = 0, rate_ = 24;
    double seconds_ = 0;
};

/// Where the colours and parts come from that films share with pictures and figures.
const std::string partSources[] = {"pictures/base.pictures", "pictures/backgrounds.pictures",
                                   "pictures/buildings.pictures", "figures/parts.figures"};

Film::Film(const std::string& source) {
    for (const std::string& file : partSources) sources_.push_back(readRecipes(file, readSource(file)));
    sources_.push_back(readRecipes(source, readSource(source)));
    // Colours and parts are gathered from all files before a show is painted, so a show may use a
    // part that its film defines further down.
    for (const std::vector<RecipeLine>& lines : sources_) {
        for (const RecipeLine& line : lines) {
            if (line.first() == "color" && line.words.size() == 3) scope_.set(line.words[1].text, line.words[2].text);
            if (line.first() == "part" && line.words.size() > 1) parts_.emplace(line.words[1].text, &line);
        }
    }
    // Only the film's own file, the last one read, is checked for unknown lines; the shared files
    // may hold recipes of other kinds.
    for (const RecipeLine& line : sources_.back()) {
        if (line.first() == "film") {
            if (line.words.size() != 6) line.fail("'film' takes a file, width, height, pictures a second and seconds");
            name_ = line.words[1].text;
            width_ = static_cast<int>(scope_.number(line, line.words[2]));
            height_ = static_cast<int>(scope_.number(line, line.words[3]));
            rate_ = static_cast<int>(scope_.number(line, line.words[4]));
            seconds_ = scope_.number(line, line.words[5]);
        } else if (line.first() == "show") {
            readShow(line);
        } else if (line.first() != "part" && line.first() != "color") {
            line.fail("films have no '" + line.first() + "'");
        }
    }
    if (name_.empty()) throw SourceError(source, 1, "the line 'film' is missing");
}

// Words after the size belong to the property named before them. With "show 200 100 at 10 20 scale
// 2" the picture is 200 by 100, "at" gets two values and "scale" one.
void Film::readShow(const RecipeLine& line) {
    static constexpr std::string_view known[] = {"from", "to", "at", "scale", "turn", "opacity"};
    if (line.words.size() < 3) line.fail("'show' takes a width and a height");
    const int width = static_cast<int>(scope_.number(line, line.words[1]));
    const int height = static_cast<int>(scope_.number(line, line.words[2]));
    Show show{&line, {}, std::make_unique<Painter>(width, height)};
    paintRecipe(*show.picture, line.below, scope_, parts_);
    // Null until the first property name, which is how a stray word before it is noticed. Later
    // insertions don't move the entries of a std::map, so the pointer stays valid.
    std::vector<const RecipeWord*>* values = nullptr;
    for (size_t i = 3; i < line.words.size(); ++i) {
        if (std::ranges::find(known, line.words[i].text) != std::end(known))
            values = &show.properties[line.words[i].text];
        else if (values)
            values->push_back(&line.words[i]);
        else
            line.fail("'" + line.words[i].text + "' makes no sense here");
    }
    shows_.push_back(std::move(show));
}

// Shows are painted in the order of the source, so later ones cover earlier ones. The time and the
// film's size go into a scope on top of scope_, which itself stays unchanged between frames.
void Film::draw(double time, cairo_t* to) const {
    cairo_set_source_rgb(to, 0, 0, 0);
    cairo_paint(to);
    RecipeScope now(&scope_);
    now.set("t", time);
    now.set("w", width_);
    now.set("h", height_);
    for (const Show& show : shows_) {
        // Falls back for each value separately: "at 10" gives 10 across and half the film's height
        // down.
        auto value = [&](const char* name, size_t i, double otherwise) {
            auto found = show.properties.find(name);
            if (found == show.properties.end() || i >= found->second.size()) return otherwise;
            return now.number(*show.line, *found->second[i]);
        };
        // Both ends count: of two shows that meet at 2 seconds, both are drawn in a frame at
        // exactly 2.
        if (time < value("from", 0, 0) || time > value("to", 0, seconds_)) continue;
        const double opacity = std::clamp(value("opacity", 0, 100) / 100, 0.0, 1.0);
        const double scale = value("scale", 0, 1);
        if (opacity <= 0 || scale <= 0) continue;
        // The picture is drawn around the origin, a width of 200 starting at -100, so it turns and
        // grows about its middle, and "at" says where that middle lands. Restoring keeps these
        // transformations from piling up on the next show.
        cairo_save(to);
        cairo_translate(to, value("at", 0, width_ / 2.0), value("at", 1, height_ / 2.0));
        cairo_rotate(to, value("turn", 0, 0) * pi / 180);
        cairo_scale(to, scale, scale);
        cairo_set_source_surface(to, cairo_get_target(show.picture->context()), -show.picture->width() / 2.0,
                                 -show.picture->height() / 2.0);
        cairo_paint_with_alpha(to, opacity);
        cairo_restore(to);
    }
}

std::string Film::encoded() const {
    MediaFile file("mp4");
    AVCodecContext& codec = file.addStream("libx264");
    codec.width = width_;
    codec.height = height_;
    codec.pix_fmt = AV_PIX_FMT_YUV420P;
    // One tick is one picture, so the frame number serves as timestamp: at 24 a second, frame 48
    // stands at 2 seconds.
    codec.time_base = {1, rate_};
    codec.framerate = {rate_, 1};
    codec.gop_size = rate_ * 2;
    codec.global_quality = 0;
    av_opt_set(codec.priv_data, "preset", "veryfast", 0);
    av_opt_set(codec.priv_data, "crf", "25", 0);
    file.begin();

    using Scaler = std::unique_ptr<SwsContext, decltype(&sws_freeContext)>;
    // The size stays the same; only the pixel format changes. YUV420P keeps one colour sample for
    // two by two pixels, so libx264 needs an even width and height.
    Scaler scaler(sws_getContext(width_, height_, AV_PIX_FMT_BGRA, width_, height_, codec.pix_fmt, SWS_BILINEAR,
                                 nullptr, nullptr, nullptr),
                  &sws_freeContext);
    Painter picture(width_, height_);
    cairo_surface_t* surface = cairo_get_target(picture.context());
    // A fraction of a picture is dropped: 2.5 seconds at 25 a second make 62 frames.
    for (int number = 0; number < static_cast<int>(seconds_ * rate_); ++number) {
        draw(static_cast<double>(number) / rate_, picture.context());
        // Cairo requires a flush before its pixels are read directly.
        cairo_surface_flush(surface);
        const uint8_t* const rows[] = {cairo_image_surface_get_data(surface)};
        const int rowBytes[] = {cairo_image_surface_get_stride(surface)};
        AVFrame& frame = file.newFrame();
        frame.format = codec.pix_fmt;
        frame.width = width_;
        frame.height = height_;
        file.allocate(frame);
        sws_scale(scaler.get(), rows, rowBytes, 0, height_, frame.data, frame.linesize);
        frame.pts = number;
        file.write(frame);
    }
    return file.finish();
}

}  // namespace

std::vector<Task> videoTasks() {
    std::vector<Task> tasks;
    for (const std::string& source : sourcesIn("films", ".film")) {
        // The constructor reads the shared files too, so they are listed as sources of each film.
        std::vector<std::string> sources(std::begin(partSources), std::end(partSources));
        sources.push_back(source);
        tasks.push_back({"film " + source, sources, [source](Output& output) {
                             const Film film(source);
                             // It is seen before anything has been downloaded.
                             output.write(Place::App, film.name(), film.encoded());
                         }});
    }
    return tasks;
}
