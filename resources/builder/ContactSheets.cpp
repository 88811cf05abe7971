/*
 * Draws the book's pictures onto overview pages for looking through, and checks which expected
 * pictures are absent. writeContactSheets keeps one Pages for each recipe file and feeds it the
 * matching pictures; Pages fills rows from the left and saves a page as PNG when the next picture
 * doesn't fit. The last page is saved only by the destructor, so the sheets are complete once
 * writeContactSheets has returned. missingPictures works apart from this, on names alone.
 */
#include "resources/builder/Pictures.h"

#include "resources/builder/Builder.h"

#include <fnmatch.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>
#include <stdexcept>

namespace {

constexpr int pageWidth = 1280, pageHeight = 1250, cell = 16, caption = 14;

/// Puts pictures side by side, row by row, and begins a new page when one is full.
class Pages {
public:
    Pages(std::string folder, std::string name) : folder_(std::move(folder)), name_(std::move(name)) {}
    ~Pages() { finish(); }

    void add(const Image& image, const std::string& name) {
        // The longer side shrinks to 400 at most, and small pictures aren't enlarged: 800 x 200
        // becomes 400 x 100.
        double scale = std::min(1.0, 400.0 / std::max(image.width, image.height));
        int width = static_cast<int>(image.width * scale), height = static_cast<int>(image.height * scale);
        // At least 78 wide to leave room for the caption, then rounded up to whole cells: a width
        // of 400 needs 408 and takes 416, a width of 20 takes 96.
        int place = (std::max(width, 78) + 8 + cell - 1) / cell * cell;
        // The row comes first, since it moves y_, on which the page check depends. A picture with
        // its caption is at most 422 high, so it fits on an empty page.
        if (x_ + place > pageWidth) nextRow();
        if (y_ + height + caption + 8 > pageHeight) finish();
        // Pages are made only when a picture needs one, so no empty page is ever saved.
        if (!page_) page_ = std::make_unique<Painter>(pageWidth, pageHeight), paintGround();

        cairo_t* context = page_->context();
        cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, image.width, image.height);
        unsigned char* data = cairo_image_surface_get_data(surface);
        for (int y = 0; y < image.height; ++y) {
            for (int x = 0; x < image.width; ++x) {
                const uint8_t* from = &image.pixels[(static_cast<size_t>(y) * image.width + x) * 4];
                unsigned char* to = data + static_cast<ptrdiff_t>(y) * cairo_image_surface_get_stride(surface) + x * 4;
                // Cairo wants blue first and colours already multiplied by their alpha, while
                // Image has red first and plain colours: red 200 with alpha 128 is stored as 100.
                for (int i = 0; i < 3; ++i) to[i] = static_cast<unsigned char>(from[2 - i] * from[3] / 255);
                to[3] = from[3];
            }
        }
        // Cairo must be told that its pixels were changed directly, or it may draw from an older
        // copy.
        cairo_surface_mark_dirty(surface);
        cairo_save(context);
        cairo_translate(context, x_ + 4, y_ + 4);
        cairo_scale(context, scale, scale);
        cairo_set_source_surface(context, surface, 0, 0);
        cairo_paint(context);
        // Takes back the shift and the scale, so that captions have the same size under all
        // pictures.
        cairo_restore(context);
        cairo_surface_destroy(surface);

        cairo_select_font_face(context, "sans-serif", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_NORMAL);
        cairo_set_font_size(context, 10);
        page_->setColor({255, 255, 255});
        cairo_move_to(context, x_ + 4, y_ + height + caption);
        cairo_save(context);
        // A long name is cut off here instead of running into the next picture; the restore below
        // lifts the clip again.
        cairo_rectangle(context, x_, y_, place - 4, height + caption + 8);
        cairo_clip(context);
        cairo_move_to(context, x_ + 4, y_ + height + caption);
        cairo_show_text(context, std::filesystem::path(name).stem().c_str());
        cairo_restore(context);
        x_ += place;
        rowHeight_ = std::max(rowHeight_, height + caption + 8);
    }

private:
    void nextRow() {
        x_ = 0;
        y_ += rowHeight_;
        rowHeight_ = 0;
    }

    /// Of middle brightness, so that dark and light pictures stand out.
    void paintGround() {
        page_->setColor({74, 96, 66});
        cairo_paint(page_->context());
    }

    void finish() {
        if (!page_) return;
        // The first page has no number, the second ends in "-2".
        std::string number = ++count_ > 1 ? "-" + std::to_string(count_) : "";
        Image image = page_->image();
        // Cuts off the unused ground below the last row. Pixels lie row by row from the top, so
        // shortening the list is enough.
        image.height = y_ + rowHeight_;
        image.pixels.resize(static_cast<size_t>(image.width) * image.height * 4);
        std::ofstream(folder_ + "/" + name_ + number + ".png", std::ios::binary) << image.encodePng();
        page_.reset();
        // The next picture begins at the top left of a new page.
        x_ = y_ = rowHeight_ = 0;
    }

    std::string folder_;
    std::string name_;
    std::unique_ptr<Painter> page_;
    int x_ = 0, y_ = 0, rowHeight_ = 0;
    int count_ = 0;
};

}  // namespace

void writeContactSheets(const PictureBook& book, const std::string& folder, std::string_view only) {
    std::filesystem::create_directories(folder);
    std::map<std::string, std::unique_ptr<Pages>> pages;
    for (const PictureBook::Family& family : book.families()) {
        std::string file = std::filesystem::path(family.recipe->file).stem();
        for (const PictureBook::Picture& picture : family.pictures) {
            // A match in the recipe file's name brings all its pictures, a match in a picture's
            // name just that one.
            if (file.find(only) == file.npos && picture.name.find(only) == picture.name.npos) continue;
            std::unique_ptr<Pages>& page = pages[file];
            if (!page) page = std::make_unique<Pages>(folder, file);
            page->add(book.paint(family, picture), picture.name);
        }
    }
    if (pages.empty()) throw std::runtime_error("No picture has \"" + std::string(only) + "\" in its name");
}

/// `il_warbg%02d.png` as a pattern for file names.
static std::string patternOf(std::string_view expected) {
    std::string pattern;
    for (size_t i = 0; i < expected.size(); ++i) {
        if (expected[i] != '%') {
            pattern += expected[i];
            continue;
        }
        // Skips the width and lands on the letter, which has to be there: "%02d" becomes "[0-9]*",
        // a digit and then anything, and other letters become "?*", at least one character.
        i = expected.find_first_not_of("0123456789", i + 1);
        pattern += expected[i] == 'd' ? "[0-9]*" : "?*";
    }
    return pattern;
}

std::vector<std::string> missingPictures(const std::vector<std::string>& names) {
    // Some screens put a folder in front of a name, so the last part of it is enough.
    std::set<std::string> known;
    for (const std::string& name : names) {
        known.insert(name);
        // Without a slash, rfind gives npos, and npos + 1 is 0, so the whole name is put in again,
        // which a set ignores.
        known.insert(name.substr(name.rfind('/') + 1));
    }
    std::vector<std::string> missing;
    for (const RecipeLine& line : readRecipes("pictures/expected.txt", readSource("pictures/expected.txt"))) {
        const std::string& expected = line.first();
        auto matches = [pattern = patternOf(expected)](const std::string& name) {
            return fnmatch(pattern.c_str(), name.c_str(), 0) == 0;
        };
        // Only names with a '%' are tried as patterns; for the others the quick exact search
        // decides.
        bool isThere =
            known.contains(expected) || (expected.find('%') != expected.npos && std::ranges::any_of(known, matches));
        if (!isThere) missing.push_back(expected);
    }
    return missing;
}
