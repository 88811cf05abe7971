/*
 * Turns recipe lines into figures, each a skeleton, an atlas and, if it has pictures of its own, a
 * texture. The book first gathers colours, parts, stamps and plans from the sources, then makes a
 * list of figures, each a plan with a scope of values. For one figure a Maker follows the plan's
 * lines, gathers bones, slots, looks and moves, and writes them out in the end. Stamps lie in one
 * sheet that figures share, so their places have to be settled before a figure's atlas can name
 * them. Within a plan the order counts too: keys can only move bones and slots that are already
 * there.
 */
#include "resources/builder/Figures.h"

#include "resources/builder/Builder.h"
#include "resources/builder/Sheet.h"

#include "engine/data/Documents.h"
#include "engine/data/Format.h"

#include <algorithm>
#include <cmath>

static const char stampFile[] = "figure_stamps.png";

FigureBook::FigureBook() {
    // Colours and parts are those of all pictures.
    std::vector<std::string> sources = sourcesIn("figures", ".figures");
    // Duplicates are refused, so a name from the base pictures can't be defined again in a
    // figures' source.
    sources.insert(sources.begin(), "pictures/base.pictures");
    for (const std::string& file : sources)
        files_.push_back(std::make_unique<std::vector<RecipeLine>>(readRecipes(file, readSource(file))));
    // Two rounds: a figure looks up its plan at once, so all plans have to be known by then. That
    // way a figure may stand above its plan, or in a file that is read earlier. Parts, plans and
    // stamps keep pointers to these lines, which therefore must not move or change as long as the
    // book lives.
    for (const auto& file : files_)
        for (const RecipeLine& line : *file) read(line);
    for (const auto& file : files_)
        for (const RecipeLine& line : *file)
            if (line.first() == "figure") readFigures(line);
    // Needs the sizes of all stamps, so it can't run before the lines are read.
    readStamps();
}

void FigureBook::read(const RecipeLine& line) {
    const std::string& kind = line.first();
    // Left for the second round in the constructor.
    if (kind == "figure") return;
    if (line.words.size() < 2) line.fail("'" + kind + "' needs a name");
    // Goes before the name is taken, as the second word is a size here.
    if (kind == "glyphs") return readGlyphs(line);
    const std::string& name = line.words[1].text;
    bool isNew = true;
    if (kind == "color") {
        if (line.words.size() != 3) line.fail("'color' takes a name and a colour");
        // Has to be asked before set(), after which the name would be found in any case.
        isNew = !colors_.find(name);
        colors_.set(name, line.words[2].text);
    } else if (kind == "part") {
        // emplace() leaves an entry that is there already and says so in `second`, which the check
        // at the end turns into an error.
        isNew = parts_.emplace(name, &line).second;
    } else if (kind == "plan") {
        isNew = plans_.emplace(name, &line).second;
    } else if (kind == "stamp") {
        if (line.words.size() != 4) line.fail("'stamp' takes a name, a width and a height");
        const int width = static_cast<int>(colors_.number(line, line.words[2]));
        const int height = static_cast<int>(colors_.number(line, line.words[3]));
        // The two zeros are the place in the sheet, which readStamps() fills in.
        isNew = stamps_.emplace(name, Stamp{&line, "", width, height, 0, 0}).second;
    } else {
        line.fail("'" + kind + "' is none of color, part, stamp, glyphs, plan and figure");
    }
    if (!isNew) line.fail("'" + name + "' is there already");
}

/// `glyphs 64 🔥 💧`: stamps that show a character each, so many pixels large.
void FigureBook::readGlyphs(const RecipeLine& line) {
    // The character is both the stamp's name and its glyph, and the size counts for both ways:
    // `glyphs 64 🔥` makes a stamp of 64 by 64 that plans call 🔥. Names are shared with the `stamp`
    // lines, so one can't be in both.
    const int size = static_cast<int>(colors_.number(line, line.words[1]));
    for (size_t i = 2; i < line.words.size(); ++i)
        if (!stamps_.emplace(line.words[i].text, Stamp{&line, line.words[i].text, size, size, 0, 0}).second)
            line.fail("'" + line.words[i].text + "' is there already");
}

/// Sets `name=value`, and what stands there without a name, in the order of the plan's values.
static void setValue(const RecipeLine& line, const RecipeWord& word, const RecipeScope& from, RecipeScope& to,
                     const std::vector<std::string>& names, size_t& next) {
    // A copy, so that what is left behind the `=` keeps the rest of the word's properties.
    RecipeWord value = word;
    std::string name;
    // A quoted word is never split, so a text may have a `=` in it.
    if (size_t equals = word.quoted ? word.text.npos : word.text.find('='); equals != word.text.npos) {
        name = word.text.substr(0, equals);
        value.text = word.text.substr(equals + 1);
        if (std::ranges::find(names, name) == names.end()) line.fail("the plan has no value '" + name + "'");
    } else if (next < names.size()) {
        // Only values without a name move `next` on. For a plan with the values a and b, `b=1 7`
        // sets b to 1 and then a to 7.
        name = names[next++];
    } else {
        line.fail("'" + word.text + "' is too much here");
    }
    // Worked out in `from` but stored in `to`. For `use` these differ, so that a value is read as
    // the caller means it, even if the inner plan has a value of the same name.
    to.set(name, from.value(line, value));
}

/// The values that a plan takes; those with a default are set to it.
static std::vector<std::string> planValues(const RecipeLine& plan, RecipeScope& scope) {
    // The names keep the order of the plan's line, which setValue() relies on for values without a
    // name. Those without a default stay unset here.
    std::vector<std::string> names;
    for (size_t i = 2; i < plan.words.size(); ++i) {
        const std::string& word = plan.words[i].text;
        // Without a `=`, find() gives npos and min() makes it the word's length, so that the whole
        // word is the name. `size=2` is cut at 4, into `size` and `2`.
        const size_t equals = std::min(word.find('='), word.size());
        names.push_back(word.substr(0, equals));
        // Defaults are worked out in the scope that is being filled, one after the other, so a
        // later one can build on an earlier one.
        if (equals < word.size()) scope.set(names.back(), scope.value(plan, {word.substr(equals + 1), false}));
    }
    return names;
}

/// `figure NAME PLAN value=... column column`, with a row below for each figure. Without rows it is a single one.
void FigureBook::readFigures(const RecipeLine& line) {
    if (line.words.size() < 3) line.fail("'figure' takes a name and a plan");
    const auto plan = plans_.find(line.words[2].text);
    if (plan == plans_.end()) line.fail("there is no plan '" + line.words[2].text + "'");

    // Holds what all rows have in common: the plan's defaults and the values on the figure's own
    // line.
    auto common = std::make_shared<RecipeScope>(&colors_);
    const std::vector<std::string> names = planValues(*plan->second, *common);
    std::vector<std::string> columns;
    size_t next = 0;
    for (size_t i = 3; i < line.words.size(); ++i) {
        // A word without `=` names a column here and isn't a value. Columns aren't checked against
        // the plan's values, so one can also serve just the figure's name.
        if (line.words[i].text.find('=') == std::string::npos)
            columns.push_back(line.words[i].text);
        else
            setValue(line, line.words[i], *common, *common, names, next);
    }

    // Checks and stores one figure. The name is worked out in the figure's own scope, so that rows
    // can lead to different names; two equal ones are an error, since the name becomes that of the
    // output files. It must be done before the scope is moved away.
    auto add = [&](std::shared_ptr<RecipeScope> scope) {
        for (const std::string& name : names)
            if (!scope->find(name)) line.fail("the plan needs a value for '" + name + "'");
        std::string name = scope->text(line, {line.words[1].text, true});
        if (std::ranges::find(figures_, name, &Figure::name) != figures_.end()) line.fail("there are two " + name);
        figures_.push_back({std::move(name), plan->second, std::move(scope)});
    };
    if (line.below.empty()) return add(common);
    for (const RecipeLine& row : line.below) {
        if (row.words.size() < columns.size()) row.fail("this row is too short");
        // With the columns `number tint`, a row `1..3 red` stands for three figures, with number
        // 1, 2 and 3. Other rows get the range 0 to 0, so that the loop runs once.
        const bool isRange = row.first().find("..") != std::string::npos;
        auto [from, to] = isRange ? recipeRange(row, row.words[0], *common) : std::pair(0, 0);
        for (int number = from; number <= to; ++number) {
            // A copy for each figure, so that a row's values don't reach the next one.
            auto scope = std::make_shared<RecipeScope>(*common);
            for (size_t i = 0; i < columns.size(); ++i) scope->set(columns[i], scope->value(row, row.words[i]));
            // Replaces what the loop above has set from the word with the `..` in it.
            if (isRange) scope->set(columns[0], number);
            // No value is left to be filled by order, so words behind the columns need a name:
            // `size=3` is taken, a bare `3` fails as too much.
            next = names.size();
            for (size_t i = columns.size(); i < row.words.size(); ++i)
                setValue(row, row.words[i], *scope, *scope, names, next);
            add(std::move(scope));
        }
    }
}

void FigureBook::readStamps() {
    // Places are matched to stamps by order alone: both loops go through the same unchanged map,
    // and the list has to come back from packPlaces() in the order in which it went in.
    std::vector<PackedPlace> places;
    for (const auto& [name, stamp] : stamps_) places.push_back({stamp.width, stamp.height});
    // The sheet's size then stays 0, which paintStamps() allows for.
    if (places.empty()) return;
    std::tie(stampsWidth_, stampsHeight_) = packPlaces(places);
    auto place = places.begin();
    for (auto& [name, stamp] : stamps_) {
        stamp.x = place->x;
        stamp.y = place->y;
        ++place;
    }
}

Image FigureBook::paintStamps() const {
    // At least one pixel each way, so that there is a picture to write even without stamps.
    Image sheet = Image::filled(std::max(stampsWidth_, 1), std::max(stampsHeight_, 1), {0, 0, 0, 0});
    for (const auto& [name, stamp] : stamps_) {
        Painter painter(stamp.width, stamp.height);
        // An empty glyph marks a stamp with a recipe. It is painted with the book's colours and
        // not with a plan's values, because one picture has to do for all figures.
        if (stamp.glyph.empty())
            paintRecipe(painter, stamp.recipe->below, colors_, parts_);
        else if (!painter.glyph(stamp.glyph, stamp.width / 2.0, stamp.height / 2.0, stamp.width - 2))
            stamp.recipe->fail("the font has no '" + stamp.glyph + "'");
        // The same x and y go into the atlas of each figure that uses the stamp, so both must come
        // from readStamps().
        copyPicture(painter.image(), 0, 0, {stamp.width, stamp.height, stamp.x, stamp.y}, sheet);
    }
    return sheet;
}

// ---- One figure

/// Follows a plan's lines and collects what they say.
class FigureBook::Maker {
public:
    explicit Maker(const FigureBook& book) : book_(book) {}

    void follow(const std::vector<RecipeLine>& lines, RecipeScope& scope);
    Files files(const std::string& name);

private:
    /// The words of a line behind its own ones: `at 3 4 turn 20`.
    class Properties {
    public:
        // `known` lists each property with the most values it takes; `from` is the first word that
        // belongs to the properties. Only references to line and scope are kept, so both must
        // outlive this.
        Properties(const RecipeLine& line, size_t from, const RecipeScope& scope,
                   std::initializer_list<std::pair<std::string_view, int>> known);
        bool has(std::string_view name) const { return values_.contains(name); }
        std::vector<double> numbers(std::string_view name) const;
        /// Puts `at`, `turn` and `scale` into a bone or a picture.
        void setPlace(Value& thing) const;
        // Only for a property that is there and takes a value: at() throws for one that is
        // missing.
        const RecipeWord& word(std::string_view name) const { return line_.words[values_.at(name).first]; }

    private:
        const RecipeLine& line_;
        const RecipeScope& scope_;
        std::map<std::string_view, std::pair<size_t, int>> values_;  // first word and how many
    };

    // Its index in pictures_ is also its name in the atlas.
    struct Picture {
        Image image;
        PackedPlace place;
    };
    struct Animation {
        double length = 0;
        // By bone or slot, then by what changes; the value is the list of keys.
        std::map<std::string, std::map<std::string, Value>> bones, slots;
        // The exact time stands beside the event for sorting, as the one inside is rounded.
        std::vector<std::pair<double, Value>> events;
    };

    void bone(const RecipeLine& line, const RecipeScope& scope);
    void slot(const RecipeLine& line, const RecipeScope& scope);
    void picture(const RecipeLine& line, const RecipeScope& scope);
    void stamp(const RecipeLine& line, const RecipeScope& scope);
    void file(const RecipeLine& line, const RecipeScope& scope);
    void look(const RecipeLine& line, const RecipeScope& scope, const std::string& atlasName, int width, int height,
              size_t ownWords);
    void move(const RecipeLine& line, const RecipeScope& scope);
    void keys(const std::vector<RecipeLine>& lines, RecipeScope& scope, Animation& animation);
    void keyLine(const RecipeLine& line, const RecipeScope& scope, Animation& animation);
    void event(const RecipeLine& line, const RecipeScope& scope, Animation& animation);
    void use(const RecipeLine& line, const RecipeScope& scope);

    const FigureBook& book_;
    // In the order of the plan's lines, which is also their order in the skeleton.
    std::vector<Value> bones_, slots_;
    std::vector<Picture> pictures_;
    // By stamp, so that one which several slots show is listed only once.
    std::map<std::string, std::string> stampLines_;
    std::string fileLines_;
    // Empty outside of `skin` lines. As a member it also holds for the lines of a plan that is
    // used within a skin.
    std::string skin_;
    /// By skin ("" for all), slot and the name under which the slot shows it.
    std::map<std::string, std::map<std::string, std::map<std::string, Value>>> looks_;
    std::map<std::string, Animation> animations_;
};

FigureBook::Maker::Properties::Properties(const RecipeLine& line, size_t from, const RecipeScope& scope,
                                          std::initializer_list<std::pair<std::string_view, int>> known)
    : line_(line), scope_(scope) {
    // Each turn takes a property's name and then its values. For `at 3 4 turn 20` from word 0,
    // `at` gets first word 1 and count 2, `turn` gets 4 and 1.
    for (size_t i = from; i < line.words.size();) {
        auto found = std::ranges::find(known, line.words[i].text, &std::pair<std::string_view, int>::first);
        if (found == known.end()) line.fail("'" + line.words[i].text + "' makes no sense here");
        int count = 0;
        const size_t first = ++i;
        // Lets a property end early when the next one begins: `scale 2 turn 5` leaves `scale` with
        // one value out of two.
        auto isName = [&](const RecipeWord& word) {
            return std::ranges::find(known, word.text, &std::pair<std::string_view, int>::first) != known.end();
        };
        // The first word is a value even if it looks like a property: `color color`.
        while (i < line.words.size() && count < found->second && (count == 0 || !isName(line.words[i]))) ++i, ++count;
        // Properties that take no values, such as `add`, are fine with none.
        if (count == 0 && found->second > 0) line.fail("'" + std::string(found->first) + "' needs a value");
        // The key comes from `known`. If a property is there twice, the last one counts.
        values_[found->first] = {first, count};
    }
}

std::vector<double> FigureBook::Maker::Properties::numbers(std::string_view name) const {
    // May be fewer than the property can take, but is at least one unless it takes none. Ask has()
    // first, as at() throws for a missing name.
    std::vector<double> result;
    auto [first, count] = values_.at(name);
    for (int i = 0; i < count; ++i) result.push_back(scope_.number(line_, line_.words[first + static_cast<size_t>(i)]));
    return result;
}

/// Files stay small and readable with numbers that say no more than can be seen.
static Value rounded(double number) {
    // Three decimals: 0.12345 becomes 0.123. What is whole after that is stored as an int, so
    // 2.0004 becomes 2.
    number = std::round(number * 1000) / 1000;
    if (number == std::floor(number)) return static_cast<int>(number);
    return number;
}

static Value listOf(const std::vector<double>& numbers) {
    Value list = Value::list();
    for (double number : numbers) list.add(rounded(number));
    return list;
}

// Leaves out the alpha; slots have `opacity` for that.
static Value colorList(Color4 color) { return Value::list({color.r, color.g, color.b}); }

void FigureBook::Maker::Properties::setPlace(Value& thing) const {
    // What the line doesn't mention isn't set at all, so the skeleton has no entry for it.
    if (has("at")) thing.set("at", listOf(numbers("at")));
    if (has("turn")) thing.set("turn", rounded(numbers("turn")[0]));
    if (!has("scale")) return;
    std::vector<double> scale = numbers("scale");
    // With a single number, front and back are the same one: `scale 2` gives 2, 2 and `scale 2 3`
    // gives 2, 3.
    thing.set("scale", listOf({scale.front(), scale.back()}));
}

void FigureBook::Maker::follow(const std::vector<RecipeLine>& lines, RecipeScope& scope) {
    using Step = void (Maker::*)(const RecipeLine&, const RecipeScope&);
    static const std::map<std::string_view, Step> steps = {
        {"bone", &Maker::bone}, {"slot", &Maker::slot}, {"picture", &Maker::picture}, {"stamp", &Maker::stamp},
        {"file", &Maker::file}, {"move", &Maker::move}, {"use", &Maker::use}};
    for (const RecipeLine& line : lines) {
        // Control lines decide for themselves which lines below are followed, how often and in
        // which scope; the callback leads back here, so they can be nested.
        if (followControl(line, scope, [this](const auto& below, RecipeScope& inner) { follow(below, inner); }))
            continue;
        // Not in the table of steps, because it has to follow the lines below with the scope that
        // can be changed.
        if (line.first() == "skin") {
            if (line.words.size() != 2) line.fail("'skin' takes a name");
            skin_ = scope.text(line, {line.words[1].text, true});
            // Bones, slots and moves go to the same lists as outside; only look() asks for the
            // skin.
            looks_[skin_];
            follow(line.below, scope);
            skin_.clear();
            continue;
        }
        auto step = steps.find(line.first());
        if (step == steps.end()) line.fail("plans have no '" + line.first() + "'");
        (this->*step->second)(line, scope);
    }
}

/// Another plan's lines, with values of their own.
void FigureBook::Maker::use(const RecipeLine& line, const RecipeScope& scope) {
    const auto plan = line.words.size() < 2 ? book_.plans_.end() : book_.plans_.find(line.words[1].text);
    if (plan == book_.plans_.end()) line.fail("there is no such plan");
    // Values set for the used plan stay in this scope, while its bones, slots, looks and moves
    // join those of the same figure.
    RecipeScope inner(&scope);
    const std::vector<std::string> names = planValues(*plan->second, inner);
    size_t next = 0;
    for (size_t i = 2; i < line.words.size(); ++i) setValue(line, line.words[i], scope, inner, names, next);
    follow(plan->second->below, inner);
}

void FigureBook::Maker::bone(const RecipeLine& line, const RecipeScope& scope) {
    if (line.words.size() < 2) line.fail("a bone needs a name");
    // The third word is the parent unless it is one of the properties: `bone arm body at 3 4` has
    // the parent body, `bone body at 0 0` has none. So a parent can't be called at, turn or scale.
    const bool hasParent = line.words.size() > 2 && line.words[2].text != "at" && line.words[2].text != "turn" &&
                           line.words[2].text != "scale";
    const Properties properties(line, hasParent ? 3 : 2, scope, {{"at", 2}, {"turn", 1}, {"scale", 2}});
    Value bone = Value::map({{"name", scope.text(line, {line.words[1].text, true})}});
    if (hasParent) bone.set("parent", scope.text(line, {line.words[2].text, true}));
    properties.setPlace(bone);
    bones_.push_back(bone);
}

void FigureBook::Maker::slot(const RecipeLine& line, const RecipeScope& scope) {
    if (line.words.size() < 3) line.fail("'slot' takes a name and a bone");
    const Properties properties(line, 3, scope, {{"shows", 1}, {"color", 1}, {"opacity", 1}, {"add", 0}});
    Value slot = Value::map({{"name", scope.text(line, {line.words[1].text, true})},
                             {"bone", scope.text(line, {line.words[2].text, true})}});
    if (properties.has("shows")) {
        std::string shown = scope.text(line, properties.word("shows"));
        // `-` stands for an empty slot, stored as an empty text. Without `shows` there is no entry
        // at all.
        slot.set("shows", shown == "-" ? "" : shown);
    }
    if (properties.has("color")) slot.set("color", colorList(scope.color(line, properties.word("color"))));
    if (properties.has("opacity")) slot.set("opacity", rounded(properties.numbers("opacity")[0]));
    if (properties.has("add")) slot.set("additive", true);
    slots_.push_back(slot);
}

/// `picture SLOT/LOOK width height pivot x y`, with its recipe below.
void FigureBook::Maker::picture(const RecipeLine& line, const RecipeScope& scope) {
    if (line.words.size() < 4) line.fail("'picture' takes a slot, a width and a height");
    // Fractions are cut off, not rounded: 10.9 becomes 10.
    const int width = static_cast<int>(scope.number(line, line.words[2]));
    const int height = static_cast<int>(scope.number(line, line.words[3]));
    if (width < 1 || height < 1) line.fail("a picture must have a size");
    Painter painter(width, height);
    // Painted with the scope of the plan, so the same lines can give another picture for each
    // figure or skin.
    paintRecipe(painter, line.below, scope, book_.parts_);
    Image image = painter.image();
    // Skins often share pictures.
    auto same = std::ranges::find_if(pictures_, [&](const Picture& other) {
        return other.image.width == width && other.image.height == height && other.image.pixels == image.pixels;
    });
    // Taken before push_back(), which may make `same` invalid. If there is no equal picture it is
    // the list's size: with three pictures so far it is 3, just where the new one lands. files()
    // writes the index as the picture's name, so pictures must not be reordered or removed.
    const auto number = same - pictures_.begin();
    if (same == pictures_.end()) pictures_.push_back({std::move(image), {width, height}});
    look(line, scope, std::to_string(number), width, height, 4);
}

/// `stamp SLOT/LOOK NAME`: one of the shared pictures.
void FigureBook::Maker::stamp(const RecipeLine& line, const RecipeScope& scope) {
    if (line.words.size() < 3) line.fail("'stamp' takes a slot and the stamp's name");
    const std::string name = scope.text(line, line.words[2]);
    const auto found = book_.stamps_.find(name);
    if (found == book_.stamps_.end()) line.fail("there is no stamp '" + name + "'");
    const Stamp& stamp = found->second;
    // A line of the atlas with the place in the shared sheet. Using the stamp again writes the
    // same line again.
    stampLines_[name] = formatted("%d %d %d %d %s\n", stamp.x, stamp.y, stamp.width, stamp.height, name);
    look(line, scope, name, stamp.width, stamp.height, 3);
}

/// `file SLOT NAME width height`: a whole picture file of the pack.
void FigureBook::Maker::file(const RecipeLine& line, const RecipeScope& scope) {
    if (line.words.size() < 5) line.fail("'file' takes a slot, the picture's file, its width and its height");
    const std::string& name = line.words[2].text;
    const int width = static_cast<int>(scope.number(line, line.words[3]));
    const int height = static_cast<int>(scope.number(line, line.words[4]));
    // A texture of its own with one area that covers it all. For `sky` with 64 by 32 it is
    // `texture sky` and then `0 0 64 32 sky`.
    fileLines_ += formatted("texture %s\n0 0 %d %d %s\n", name, width, height, name);
    look(line, scope, name, width, height, 5);
}

void FigureBook::Maker::look(const RecipeLine& line, const RecipeScope& scope, const std::string& atlasName, int width,
                             int height, size_t ownWords) {
    // `ownWords` is how many words the caller has read itself: 4 for a picture, 3 for a stamp, 5
    // for a file.
    const Properties properties(line, ownWords, scope, {{"pivot", 2}, {"at", 2}, {"turn", 1}, {"scale", 2}});
    const std::string target = scope.text(line, {line.words[1].text, true});
    // A slot's own name may have a slash.
    const bool isSlot = std::ranges::any_of(slots_, [&](const Value& slot) { return slot["name"].text() == target; });
    // `head/open` is the look open of the slot head, and `head` alone is a look with the slot's
    // own name. If there is a slot called `head/open` already, the whole word is the slot, so such
    // a slot has to stand above its pictures.
    const size_t slash = isSlot ? target.size() : std::min(target.find('/'), target.size());
    const std::string slot = target.substr(0, slash);
    const std::string name = slash < target.size() ? target.substr(slash + 1) : slot;

    Value look = Value::map({{"picture", atlasName}});
    if (properties.has("pivot")) {  // counted like the picture's own points, from its top left corner
        const std::vector<double> pivot = properties.numbers("pivot");
        // Properties would let a single number pass.
        if (pivot.size() != 2) line.fail("'pivot' takes a point");
        // As parts of the size, with the height counted from the bottom: in a picture of 20 by 40,
        // `pivot 5 10` becomes 0.25, 0.75.
        look.set("anchor", listOf({pivot[0] / width, 1 - pivot[1] / height}));
    }
    properties.setPlace(look);
    // The same slot and look again in the same skin replaces the earlier one.
    looks_[skin_][slot][name] = look;
}

// ---- Moves

/// `move NAME seconds`, with keys below; or `move NAME like OTHER`.
void FigureBook::Maker::move(const RecipeLine& line, const RecipeScope& scope) {
    if (line.words.size() < 2) line.fail("'move' needs a name");
    // A name that is there already goes on with that move, so several lines can add to it. The
    // reference stays good while other moves are added, as a map doesn't shift its entries.
    Animation& animation = animations_[scope.text(line, {line.words[1].text, true})];
    if (line.words.size() == 4 && line.words[2].text == "like") {
        const auto other = animations_.find(scope.text(line, {line.words[3].text, true}));
        if (other == animations_.end()) line.fail("there is no move '" + line.words[3].text + "' above");
        // Takes over length, keys and events. Keys below then replace those of the same bone and
        // property, while events are added.
        animation = other->second;
    } else if (line.words.size() == 3) {
        // A length only grows: neither a shorter one given later nor an early last key cuts the
        // move. With a longer one, the move goes on after its last key.
        animation.length = std::max(animation.length, scope.number(line, line.words[2]));
    } else if (line.words.size() > 3) {
        line.fail("'move' takes a name and its seconds");
    }
    RecipeScope inner(&scope);
    keys(line.below, inner, animation);
}

void FigureBook::Maker::keys(const std::vector<RecipeLine>& lines, RecipeScope& scope, Animation& animation) {
    for (const RecipeLine& line : lines) {
        // Keeps the move at hand for lines inside control lines, which may be nested.
        auto inside = [&](const auto& below, RecipeScope& inner) { keys(below, inner, animation); };
        if (followControl(line, scope, inside)) continue;
        if (line.first() == "event")
            event(line, scope, animation);
        else
            keyLine(line, scope, animation);
    }
}

static double keyTime(const RecipeLine& line, const RecipeScope& scope, const RecipeWord& word) {
    // `@0.5` is read as 0.5. The `@` is what tells a time from a value.
    if (!word.text.starts_with('@')) line.fail("'" + word.text + "' should be a time: @0.5");
    return scope.number(line, {word.text.substr(1), false});
}

/// `event NAME @seconds number number`
void FigureBook::Maker::event(const RecipeLine& line, const RecipeScope& scope, Animation& animation) {
    if (line.words.size() < 3) line.fail("'event' takes a name and a time");
    const double time = keyTime(line, scope, line.words[2]);
    // `event hit @0.25 3` becomes the list 0.25, hit, 3. Events may be written in any order, as
    // files() sorts them.
    Value event = Value::list({rounded(time), scope.text(line, line.words[1])});
    for (size_t i = 3; i < line.words.size(); ++i) event.add(rounded(scope.number(line, line.words[i])));
    animation.events.emplace_back(time, event);
}

/// `BONE turn @0 0 @0.3 60 out @0.5 0`
void FigureBook::Maker::keyLine(const RecipeLine& line, const RecipeScope& scope, Animation& animation) {
    // `ofSlot` tells whether the line's first word is a slot or a bone. `values` is how many
    // numbers a key gets; `shows` and `color` have their own way and don't use it.
    struct Property {
        std::string_view name;
        bool ofSlot;
        int values;
    };
    static constexpr Property properties[] = {{"at", false, 2},   {"turn", false, 1}, {"scale", false, 2},
                                              {"shows", true, 1}, {"color", true, 1}, {"opacity", true, 1}};
    static constexpr std::string_view curves[] = {"smooth", "in", "out", "step"};
    if (line.words.size() < 4) line.fail("a line of keys is: bone, what changes, @time, value ...");
    const auto property = std::ranges::find(properties, line.words[1].text, &Property::name);
    if (property == std::end(properties)) line.fail("nothing called '" + line.words[1].text + "' can change");

    Value keys = Value::list();
    // Each turn makes one key: time, values and perhaps a curve. `turn @0 0 @0.3 60 out @0.5 0`
    // gives the keys 0, 0 and 0.3, 60, out and 0.5, 0.
    for (size_t i = 2; i < line.words.size();) {
        Value key = Value::list({rounded(keyTime(line, scope, line.words[i++]))});
        // Compares the rounded times, as they are written: @0.5 and @0.5004 are both 0.5 and fail.
        if (!keys.empty() && key[0].toDouble() <= keys[keys.size() - 1][0].toDouble())
            line.fail("the time at '" + line.words[i - 1].text + "' isn't later than the one before");
        std::vector<const RecipeWord*> words;
        // Looks at word i, so the loop must check the end first. As the name of a curve ends the
        // values, it can't be a value itself.
        auto isCurve = [&] { return std::ranges::find(curves, line.words[i].text) != std::end(curves); };
        while (i < line.words.size() && !line.words[i].text.starts_with('@') && !isCurve())
            words.push_back(&line.words[i++]);
        if (words.empty()) line.fail("there is a time without a value");
        if (property->name == "shows") {
            const std::string shown = scope.text(line, *words[0]);
            key.add(shown == "-" ? "" : shown);
        } else if (property->name == "color") {
            const Color4 color = scope.color(line, *words[0]);
            for (int part : {color.r, color.g, color.b}) key.add(part);
        } else {
            // For words beyond the last, the last one is taken again: `scale @0 2` gives 2, 2.
            for (int k = 0; k < property->values; ++k)  // one number of a size counts for both ways
                key.add(rounded(scope.number(line, *words[std::min(static_cast<size_t>(k), words.size() - 1)])));
        }
        // The loop above stopped at the end, at a time or at a curve, so what isn't a time here is
        // a curve.
        if (i < line.words.size() && !line.words[i].text.starts_with('@')) key.add(line.words[i++].text);
        keys.add(key);
    }
    const std::string target = scope.text(line, {line.words[0].text, true});
    // Holds just what the plan has named so far, hence the `above` in the message.
    const std::vector<Value>& known = property->ofSlot ? slots_ : bones_;
    if (std::ranges::none_of(known, [&](const Value& one) { return one["name"].text() == target; }))
        line.fail("there is no " + std::string(property->ofSlot ? "slot" : "bone") + " '" + target + "' above");
    // There is at least one key, since the line has four words or more, and the last one is the
    // latest. A second line for the same target and property then replaces the first, which is how
    // a move made with `like` changes single parts.
    animation.length = std::max(animation.length, keys[keys.size() - 1][0].toDouble());
    (property->ofSlot ? animation.slots : animation.bones)[target][line.words[1].text] = keys;
}

// ---- Its files

static Value mapOf(const std::map<std::string, std::map<std::string, Value>>& groups) {
    // Names come out sorted, whatever the order in the plan.
    std::vector<Value::Entry> entries;
    for (const auto& [name, values] : groups) {
        std::vector<Value::Entry> inner;
        for (const auto& [key, value] : values) inner.push_back({key, value});
        entries.push_back({name, Value::mapOf(std::move(inner))});
    }
    return Value::mapOf(std::move(entries));
}

FigureBook::Files FigureBook::Maker::files(const std::string& name) {
    Files files;
    if (!pictures_.empty()) {
        // packPlaces() works on this list, in which place i must go on belonging to picture i.
        std::vector<PackedPlace> places;
        for (const Picture& picture : pictures_) places.push_back(picture.place);
        const auto [width, height] = packPlaces(places);
        files.texture = Image::filled(width, height, {0, 0, 0, 0});
        files.atlas = "texture " + name + ".png\n";
        for (size_t i = 0; i < pictures_.size(); ++i) {
            copyPicture(pictures_[i].image, 0, 0, places[i], files.texture);
            // The last number is the picture's name, the same that picture() gave to the look.
            files.atlas +=
                formatted("%d %d %d %d %d\n", places[i].x, places[i].y, places[i].width, places[i].height, i);
        }
    }
    // Areas stand below the `texture` line they belong to, so the stamps must follow theirs
    // directly. The files' lines bring their own `texture` lines and can come last.
    if (!stampLines_.empty()) files.atlas += std::string("texture ") + stampFile + "\n";
    for (const auto& [stamp, line] : stampLines_) files.atlas += line;
    files.atlas += fileLines_;

    std::vector<Value::Entry> skins, animations;
    // The looks outside of skins have the empty name and go into `pictures` instead.
    for (const auto& [skin, slots] : looks_)
        if (!skin.empty()) skins.push_back({skin, mapOf(slots)});
    for (auto& [animationName, animation] : animations_) {
        Value content = Value::map({{"length", rounded(animation.length)}});
        if (!animation.bones.empty()) content.set("bones", mapOf(animation.bones));
        if (!animation.slots.empty()) content.set("slots", mapOf(animation.slots));
        // Stable, so that events at the same time stay in the order of the plan.
        std::ranges::stable_sort(animation.events, {}, &std::pair<double, Value>::first);
        Value events = Value::list();
        for (const auto& [time, event] : animation.events) events.add(event);
        if (!events.empty()) content.set("events", events);
        animations.push_back({animationName, content});
    }
    files.skeleton = Value::map({{"bones", Value::listOf(bones_)}, {"slots", Value::listOf(slots_)}});
    // Is there even for a figure without such looks, as an empty map.
    files.skeleton.set("pictures", mapOf(looks_[""]));
    if (!skins.empty()) files.skeleton.set("skins", Value::mapOf(std::move(skins)));
    files.skeleton.set("animations", Value::mapOf(std::move(animations)));
    return files;
}

FigureBook::Files FigureBook::make(const Figure& figure) const {
    // A new Maker for each figure, since it gathers and never starts over. The scope on top takes
    // what the plan's lines set, and the figure's own stays as it is.
    Maker maker(*this);
    RecipeScope scope(figure.scope.get());
    maker.follow(figure.plan->below, scope);
    return maker.files(figure.name);
}

// ---- Tasks

std::vector<Task> skeletonTasks() {
    std::vector<std::string> sources = sourcesIn("figures", ".figures");
    // Before the book is made, so nothing is read when there are no figures.
    if (sources.empty()) return {};
    // The book reads this file as well, so it belongs to the sources. Every task gets the whole
    // list, because a figure can use plans, colours and parts from any of them.
    sources.push_back("pictures/base.pictures");
    // Each task holds a share of the book, which keeps it and the lines it points to alive until
    // the last one is gone.
    auto book = std::make_shared<FigureBook>();
    std::vector<Task> tasks = {{"figures' shared pictures", sources, [book](Output& output) {
                                    output.write(Place::Pack, stampFile, book->paintStamps().encodePng());
                                }}};
    // Shared out, so that all cores have work.
    constexpr size_t share = 12;
    // With 30 figures there are tasks from 0, 12 and 24, the last with six figures.
    for (size_t start = 0; start < book->figures().size(); start += share) {
        auto build = [book, start](Output& output) {
            const auto& figures = book->figures();
            for (size_t i = start; i < std::min(start + share, figures.size()); ++i) {
                const FigureBook::Files files = book->make(figures[i]);
                output.write(Place::Pack, figures[i].name + ".json", writeJson(files.skeleton));
                output.write(Place::Pack, figures[i].name + ".atlas", files.atlas);
                // A figure that shows only stamps and files has no texture, and its atlas doesn't
                // name one.
                if (!files.texture.empty())
                    output.write(Place::Pack, figures[i].name + ".png", files.texture.encodePng());
            }
        };
        tasks.push_back({"figures from " + std::to_string(start), sources, build});
    }
    return tasks;
}
