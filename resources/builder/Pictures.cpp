/*
 * Turns recipe lines into a list of pictures, and that list into tasks that paint and write them.
 * Reading goes in two passes: the first collects colours, parts and tables from all files, the
 * second expands `picture` lines into families, with a size and a scope for each picture. Nothing
 * is painted while reading. The tasks do that later, and they share the book because families and
 * parts point into its parsed lines.
 */
#include "resources/builder/Pictures.h"

#include "resources/builder/Builder.h"
#include "resources/builder/Portraits.h"
#include "resources/builder/Sheet.h"

#include "engine/data/Documents.h"

#include <algorithm>
#include <set>

PictureBook::PictureBook() {
    for (const std::string& file : sourcesIn("pictures", ".pictures")) read(file, readSource(file));
    readPictures();
}

PictureBook::PictureBook(std::string_view file, std::string_view text) {
    read(file, text);
    readPictures();
}

// Parts, tables and families keep plain pointers to these lines, so a list must not change once it
// is read, and it lives as long as the book.
void PictureBook::read(std::string_view file, std::string_view text) {
    files_.push_back(std::make_unique<std::vector<RecipeLine>>(readRecipes(file, text)));
    for (const RecipeLine& line : *files_.back()) readNames(line);
}

/// Names count in all files, wherever they stand.
void PictureBook::readNames(const RecipeLine& line) {
    const std::string& word = line.first();
    if (word != "color" && word != "part" && word != "table") return;
    if (line.words.size() < 2) line.fail("'" + word + "' needs a name");
    const std::string& name = line.words[1].text;
    if (word == "color") {
        if (line.words.size() != 3) line.fail("'color' takes a name and a colour");
        if (colors_->find(name)) line.fail("there are two colours '" + name + "'");
        colors_->set(name, line.words[2].text);
        // The ingredients of each family begin with this list, so a change to one colour changes
        // the text of all families.
        colorList_ += name + ' ' + line.words[2].text + '\n';
    } else if (word == "part") {
        if (!parts_.emplace(name, &line).second) line.fail("there are two parts '" + name + "'");
    } else {
        // The words behind the name are the columns: `table houses name w` has the columns `name`
        // and `w`. The rows stay below the line and are read from there.
        Table table{{}, &line};
        for (size_t i = 2; i < line.words.size(); ++i) table.columns.push_back(line.words[i].text);
        if (!tables_.emplace(name, std::move(table)).second) line.fail("there are two tables '" + name + "'");
    }
}

static bool isInApp(const RecipeLine& place) {
    size_t size = place.first() == "sheet" ? 2 : 1;
    return place.words.size() == size + 1 && place.words[size].text == "app";
}

// A place line holds for the pictures behind it until the next one, and at most to the end of its
// file.
void PictureBook::readPictures() {
    std::map<std::string, const RecipeLine*> known;
    for (const auto& file : files_) {
        const RecipeLine* place = nullptr;
        for (const RecipeLine& line : *file) {
            const std::string& word = line.first();
            if (word == "sheet" || word == "files" || word == "alone") {
                size_t size = word == "sheet" ? 2 : 1;
                if (line.words.size() != size && !isInApp(line))
                    line.fail("write 'sheet NAME', 'files' or 'alone', and 'app' behind it");
                place = &line;
            } else if (word == "picture") {
                if (line.words.size() != 4) line.fail("'picture' takes a name, a width and a height");
                if (!place) line.fail("first say where it goes: 'sheet NAME', 'files' or 'alone'");
                Family family{
                    &line, place->first() == "sheet" ? place : nullptr, isInApp(*place), place->first() == "alone", {}};
                expand(line, 0, colors_, family);
                // Names are known only after expansion, so this also finds two equal names from
                // one recipe. The key joins sheet and name: the same name may stand on two sheets,
                // but single files, which have no sheet, share one set of names.
                for (const Picture& picture : family.pictures) {
                    auto [first, isNew] = known.emplace(picture.sheet + '\n' + picture.name, &line);
                    if (!isNew)
                        line.fail(picture.name + " is there already: " + first->second->file + ":" +
                                  std::to_string(first->second->number));
                }
                families_.push_back(std::move(family));
            } else if (word != "color" && word != "part" && word != "table") {
                line.fail("'" + word + "' is none of color, part, table, sheet, files, alone and picture");
            }
        }
    }
}

/// Makes one picture for each combination of the values that the recipe's `each` lines give.
void PictureBook::expand(const RecipeLine& recipe, size_t each, std::shared_ptr<RecipeScope> scope,
                         Family& family) const {
    while (each < recipe.below.size() && recipe.below[each].first() != "each") ++each;
    if (each == recipe.below.size()) {
        // An `only` line whose formula gives 0 drops the combination; with several, all must be
        // other than 0. This comes before the size check, so a dropped combination may have a size
        // that would fail.
        for (const RecipeLine& line : recipe.below)
            if (line.first() == "only" && line.words.size() == 2 && !scope->number(line, line.words[1])) return;
        int width = static_cast<int>(scope->number(recipe, recipe.words[2]));
        int height = static_cast<int>(scope->number(recipe, recipe.words[3]));
        if (width < 1 || height < 1) recipe.fail("a picture must have a size");
        // `true` marks the word as quoted, so braces are filled but the whole word is never looked
        // up: a sheet called `gold` keeps its name although there is a colour `gold`.
        std::string sheet = family.place ? scope->text(*family.place, {family.place->words[1].text, true}) : "";
        std::string name = scope->text(recipe, {recipe.words[1].text, true});
        // The scope moves away here, so sheet, name and size must be worked out before.
        family.pictures.push_back({std::move(name), std::move(sheet), width, height, std::move(scope)});
        return;
    }

    const RecipeLine& line = recipe.below[each];
    if (line.words.size() < 2) line.fail("'each' needs a name");
    const std::string& name = line.words[1].text;
    // Values come from rows below the line, else from a table when a name stands alone, else from
    // the line itself. In all three cases the search for the next `each` goes on behind this one,
    // so the first `each` changes slowest: `each a 1 2` and `each b x y` give 1x, 1y, 2x, 2y.
    if (!line.below.empty()) {
        std::vector<std::string> columns;
        for (size_t i = 1; i < line.words.size(); ++i) columns.push_back(line.words[i].text);
        expandRows(recipe, each + 1, scope, family, columns, line.below);
    } else if (line.words.size() == 2) {
        auto table = tables_.find(name);
        if (table == tables_.end()) line.fail("there is no table '" + name + "'");
        expandRows(recipe, each + 1, scope, family, table->second.columns, table->second.line->below);
    } else {
        // A plain value goes through the inner loop once, as 0 to 0. A range includes both ends:
        // from 1 to 3 makes three scopes, and a start above the end makes none.
        for (size_t i = 2; i < line.words.size(); ++i) {
            bool isRange = line.words[i].text.find("..") != std::string::npos;
            auto [from, to] = isRange ? recipeRange(line, line.words[i], *scope) : std::pair(0, 0);
            for (int value = from; value <= to; ++value) {
                auto inner = std::make_shared<RecipeScope>(*scope);
                inner->set(name, isRange ? std::to_string(value) : line.words[i].text);
                expand(recipe, each + 1, std::move(inner), family);
            }
        }
    }
}

void PictureBook::expandRows(const RecipeLine& recipe, size_t each, const std::shared_ptr<RecipeScope>& scope,
                             Family& family, const std::vector<std::string>& columns,
                             const std::vector<RecipeLine>& rows) const {
    for (const RecipeLine& row : rows) {
        if (row.words.size() != columns.size())
            row.fail("this row has " + std::to_string(row.words.size()) + " values, not " +
                     std::to_string(columns.size()));
        // Ranges work in the first column alone, and quotation marks keep a `..` as text.
        bool isRange = !row.words[0].quoted && row.first().find("..") != std::string::npos;
        auto [from, to] = isRange ? recipeRange(row, row.words[0], *scope) : std::pair(0, 0);
        for (int value = from; value <= to; ++value) {
            auto inner = std::make_shared<RecipeScope>(*scope);
            for (size_t i = 0; i < columns.size(); ++i) inner->set(columns[i], row.words[i].text);
            // Replaces the text `1..3` that was set just before, so a row `1..3 big` gives 1, 2
            // and 3, each with `big`.
            if (isRange) inner->set(columns[0], value);
            expand(recipe, each, std::move(inner), family);
        }
    }
}

std::vector<std::string> PictureBook::names() const {
    std::vector<std::string> names;
    for (const Family& family : families_)
        for (const Picture& picture : family.pictures) names.push_back(picture.name);
    return names;
}

Image PictureBook::paint(const Family& family, const Picture& picture, int enlarged) const {
    Painter painter(picture.width * enlarged, picture.height * enlarged);
    cairo_scale(painter.context(), enlarged, enlarged);
    paintRecipe(painter, family.recipe->below, *picture.scope, parts_);
    return painter.image();
}

/// Writes lines out again, and the parts that they use.
static void spellOut(const std::vector<RecipeLine>& lines, const RecipeParts& parts, std::set<std::string>& seen,
                     std::string& text) {
    for (const RecipeLine& line : lines) {
        for (const RecipeWord& word : line.words) text += (word.quoted ? "\"" : "") + word.text + ' ';
        text += '\n';
        spellOut(line.below, parts, seen, text);
        // A part's name may be put together from values: then all parts that begin like it count.
        std::string_view name = line.first();
        // For `fence{n}` this is 5, and all parts that begin with `fence` count. Without a brace
        // it is the whole length, and the name must be equal.
        size_t fixed = std::min(name.find('{'), name.size());
        for (const auto& [partName, part] : parts) {
            bool isUsed = fixed == name.size() ? partName == name : partName.starts_with(name.substr(0, fixed));
            // A part is marked as seen before its lines are followed, so parts that use each other
            // do not go round forever.
            if (!isUsed || !seen.insert(partName).second) continue;
            for (const RecipeWord& word : part->words) text += word.text + ' ';
            spellOut(part->below, parts, seen, text);
        }
    }
}

std::string PictureBook::ingredients(const Family& family) const {
    std::string text = colorList_;
    for (const RecipeWord& word : family.recipe->words) text += word.text + ' ';
    std::set<std::string> seen;
    spellOut(family.recipe->below, parts_, seen, text);
    for (const RecipeLine& line : family.recipe->below) {
        auto table =
            line.first() == "each" && line.words.size() == 2 ? tables_.find(line.words[1].text) : tables_.end();
        if (table == tables_.end()) continue;
        for (const std::string& column : table->second.columns) text += column + ' ';
        // No parts are passed, so the first word of a row is not taken for a part's name.
        spellOut(table->second.line->below, {}, seen, text);
    }
    if (text.find("\nfigure ") != text.npos) text += figureIngredients();
    return text;
}

// ---- What there is to build

namespace {

using Family = PictureBook::Family;
using Picture = PictureBook::Picture;
using Book = std::shared_ptr<const PictureBook>;
using SheetPictures = std::vector<std::pair<const Family*, const Picture*>>;

/// A picture that is a sheet as well comes with the list by which the game finds it there, and with its icon.
void writeAlone(Output& output, Place place, const PictureBook& book, const Family& family, const Picture& picture) {
    Image image = book.paint(family, picture);
    auto file = image.encodePng();
    output.write(place, picture.name, file);

    Value frame = Value::map({{"x", 0}, {"y", 0}, {"width", image.width}, {"height", image.height}});
    Value list = Value::map({{"frames", Value::map({{picture.name, std::move(frame)}})}});
    output.write(place, picture.name.substr(0, picture.name.rfind('.')) + ".plist", writePropertyList(list));

    // A fence is small on the map, but fills its card in the shop like a house.
    constexpr int smallestIcon = 100;
    // The picture itself is written by now, so `file` can be used again. At a width of 80 the icon
    // is painted anew at 160; from 100 on it is the same image.
    if (image.width < smallestIcon) file = book.paint(family, picture, 2).encodePng();
    // `house_mill.png` becomes `icon_mill.png`. Without an underscore npos + 1 is 0, and the whole
    // name follows.
    output.write(place, "icon_" + picture.name.substr(picture.name.find('_') + 1), file);
}

/// Large families are shared out, so that all cores have something to do.
void addFileTasks(const Book& book, const Family& family, std::vector<Task>& tasks) {
    constexpr size_t most = 60;
    // With 130 pictures the tasks start at 0, 60 and 120, and the last has 10. A family without
    // pictures gets no task.
    for (size_t start = 0; start < family.pictures.size(); start += most) {
        // `family` refers to an object inside the book, so the copied shared pointer must keep the
        // book alive until the task has run.
        auto build = [book, &family, start](Output& output) {
            Place place = family.inApp ? Place::App : Place::Pack;
            for (size_t i = start; i < std::min(start + most, family.pictures.size()); ++i) {
                const Picture& picture = family.pictures[i];
                if (family.isAlone)
                    writeAlone(output, place, *book, family, picture);
                else
                    output.write(place, picture.name, book->paint(family, picture).encodePng());
            }
        };
        tasks.push_back({"pictures " + family.recipe->words[1].text + " from " + std::to_string(start),
                         {},
                         build,
                         book->ingredients(family)});
    }
}

Task sheetTask(const Book& book, const std::string& name, const SheetPictures& pictures) {
    std::string ingredients;
    const Family* last = nullptr;
    for (auto [family, picture] : pictures) {
        // pictureTasks() adds family by family, so a family's pictures stand in a row and its
        // ingredients come in once.
        if (family != last) ingredients += book->ingredients(*family);
        // One recipe can spread its pictures over several sheets, so the names tell which of them
        // this sheet gets.
        ingredients += picture->name + '\n';
        last = family;
    }
    auto build = [book, name, pictures](Output& output) {
        Sheet sheet;
        for (auto [family, picture] : pictures) sheet.add(picture->name, book->paint(*family, *picture));
        // The first picture's family decides for the whole sheet. There is a first one, as
        // pictureTasks() makes a list just when it adds a picture to it.
        sheet.write(output, pictures[0].first->inApp ? Place::App : Place::Pack, name);
    };
    return {"sheet " + name, {}, build, ingredients};
}

}  // namespace

std::vector<Task> pictureTasks() {
    const Book book = std::make_shared<PictureBook>();
    std::vector<Task> tasks;
    // Families from several files may fill the same sheet, so the sheet tasks can be made only
    // after all families are through.
    std::map<std::string, SheetPictures> sheets;
    for (const Family& family : book->families()) {
        if (!family.place)
            addFileTasks(book, family, tasks);
        else
            for (const Picture& picture : family.pictures) sheets[picture.sheet].emplace_back(&family, &picture);
    }
    for (const auto& [name, pictures] : sheets) tasks.push_back(sheetTask(book, name, pictures));
    // The longest first, as far as their recipes tell.
    std::ranges::stable_sort(tasks,
                             [](const Task& a, const Task& b) { return a.ingredients.size() > b.ingredients.size(); });
    return tasks;
}
