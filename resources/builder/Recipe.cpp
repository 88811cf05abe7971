/*
 * Reads indented recipe text into a tree of lines, and works out what their words mean.
 * readRecipes() builds the tree; later a RecipeScope fills the braces in a word and takes the
 * result as text, as a formula or as a colour. Names are looked up from the inner scope outwards,
 * and their values are texts that may be formulas or colours themselves. Formula and findColor()
 * give nothing when a text does not fit, so that value() can try one after the other; callers that
 * need a result turn this into fail(), which throws.
 */
#include "resources/builder/Recipe.h"

#include "resources/builder/Builder.h"

#include "engine/data/Format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>

// Never returns, and callers count on it: they use a pointer or a result right behind the check
// that calls it.
void RecipeLine::fail(std::string_view message) const { throw SourceError(file, number, message); }

static std::vector<RecipeWord> splitWords(const RecipeLine& line, std::string_view text) {
    std::vector<RecipeWord> words;
    for (size_t i = 0; i < text.size();) {
        if (text[i] == ' ') {
            ++i;
        } else if (text[i] == '#' && (i + 1 == text.size() || text[i + 1] == ' ')) {
            break;  // a comment; a colour has no space behind its sign
        } else if (text[i] == '"') {
            size_t end = text.find('"', i + 1);
            if (end == text.npos) line.fail("a quotation mark is missing");
            words.push_back({std::string(text.substr(i + 1, end - i - 1)), true});
            i = end + 1;
        } else {
            size_t end = std::min(text.find(' ', i), text.size());
            words.push_back({std::string(text.substr(i, end - i)), false});
            i = end;
        }
    }
    return words;
}

std::vector<RecipeLine> readRecipes(std::string_view file, std::string_view text) {
    std::vector<RecipeLine> lines;
    // The pointers lead into lists that still grow. They stay good because a list gets a new line
    // only after all deeper levels are popped.
    std::vector<std::pair<size_t, std::vector<RecipeLine>*>> levels = {{0, &lines}};  // indentation and where it goes
    int number = 0;
    while (!text.empty()) {
        size_t length = std::min(text.find('\n'), text.size());
        std::string_view row = text.substr(0, length);
        text.remove_prefix(std::min(length + 1, text.size()));

        RecipeLine line{std::string(file), ++number, {}, {}};
        if (row.find('\t') != row.npos) line.fail("indent with spaces");
        line.words = splitWords(line, row);
        // Empty rows and comments count for the line numbers, but not for the indentation.
        if (line.words.empty()) continue;

        size_t indentation = row.find_first_not_of(' ');
        if (indentation > levels.back().first) {
            if (levels.back().second->empty()) line.fail("the first line must stand at the left edge");
            levels.emplace_back(indentation, &levels.back().second->back().below);
        }
        while (indentation < levels.back().first) levels.pop_back();
        // After indentations of 0 and 4, a row at 2 pops the 4, finds 0 and fails.
        if (indentation != levels.back().first) line.fail("this line is indented like none above it");
        levels.back().second->push_back(std::move(line));
    }
    return lines;
}

static std::string written(double value, std::string_view format) {
    std::string text;
    // Whole results are written without a fraction, so they can go into names: 3.0 gives `3`.
    if (value == std::floor(value)) {
        text = std::to_string(static_cast<long long>(value));
    } else {
        char buffer[32];
        text.assign(buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr);
    }
    size_t digits = 0;
    // `02` reads as 2, so 7 becomes `07`. An empty format leaves 0 and adds nothing.
    std::from_chars(format.data(), format.data() + format.size(), digits);
    if (text.size() < digits) text.insert(0, digits - text.size(), '0');
    return text;
}

void RecipeScope::set(std::string_view name, double value) { set(name, written(value, "")); }

// An inner value hides an outer one of the same name. The pointer leads into the scope, not to a
// copy.
const std::string* RecipeScope::find(std::string_view name) const {
    for (const RecipeScope* scope = this; scope; scope = scope->around_) {
        auto found = scope->values_.find(name);
        if (found != scope->values_.end()) return &found->second;
    }
    return nullptr;
}

namespace {

/// The same for the same number everywhere, and looks random: 0 to 1.
double scattered(double seed) {
    double value = std::sin(seed * 12.9898 + 4.1414) * 43758.5453;
    // Floor brings negative values into the range as well: -2.3 gives 0.7, where cutting off the
    // whole part would leave -0.3.
    return value - std::floor(value);
}

struct Function {
    std::string_view name;
    double (*apply)(double a, double b);
};
// Angles are in degrees: `sin(90)` is 1. Functions of one value ignore the second, and `max(x)`
// compares with 0, as a second value that is not given counts as 0.
constexpr Function functions[] = {
    {"sin", [](double a, double) { return std::sin(radians(static_cast<float>(a))) * 1.0; }},
    {"cos", [](double a, double) { return std::cos(radians(static_cast<float>(a))) * 1.0; }},
    {"abs", [](double a, double) { return std::abs(a); }},
    {"floor", [](double a, double) { return std::floor(a); }},
    {"min", [](double a, double b) { return std::min(a, b); }},
    {"max", [](double a, double b) { return std::max(a, b); }},
    {"random", [](double a, double) { return scattered(a); }},
};

/// Reads `w/2-10`, `n>3`, `min(w,h)*0.4`. Without a result when the text is none.
class Formula {
public:
    // Keeps a view and a reference, so text and scope must outlive it; the callers make and use it
    // within one expression.
    Formula(const RecipeScope& scope, std::string_view text, int depth) : scope_(scope), text_(text), depth_(depth) {}

    std::optional<double> value() {
        double result = comparison();
        // The whole text must be used up: `12px` gives nothing, and so does `a + b` with its
        // spaces.
        if (wrong_ || at_ != text_.size()) return std::nullopt;
        return result;
    }

private:
    bool take(std::string_view sign) {
        if (!text_.substr(at_).starts_with(sign)) return false;
        at_ += sign.size();
        return true;
    }

    // The levels call each other from the loosest sign to the tightest, which gives `1+2*3` its 7.
    // Longer signs are tried first, since `>` would leave the `=` of `>=` behind. A comparison
    // gives 1 or 0 and goes on from there, so `3>2>1` is 0.
    double comparison() {
        double left = sum();
        while (!wrong_) {
            if (take("=="))
                left = left == sum();
            else if (take("!="))
                left = left != sum();
            else if (take(">="))
                left = left >= sum();
            else if (take("<="))
                left = left <= sum();
            else if (take(">"))
                left = left > sum();
            else if (take("<"))
                left = left < sum();
            else
                break;
        }
        return left;
    }

    double sum() {
        double left = product();
        while (!wrong_) {
            if (take("+"))
                left += product();
            else if (take("-"))
                left -= product();
            else
                break;
        }
        return left;
    }

    double product() {
        double left = factor();
        while (!wrong_) {
            if (take("*"))
                left *= factor();
            else if (take("/"))
                left /= factor();
            else if (take("%"))
                left = std::fmod(left, factor());
            else
                break;
        }
        return left;
    }

    double factor() {
        if (take("-")) return -factor();
        if (take("(")) {
            double inner = comparison();
            if (!take(")")) wrong_ = true;
            return inner;
        }
        double number = 0;
        // Numbers are tried before names, so a variable whose name begins with a digit cannot be
        // reached.
        auto [end, error] = std::from_chars(text_.data() + at_, text_.data() + text_.size(), number);
        if (error == std::errc()) {
            at_ = end - text_.data();
            return number;
        }
        size_t start = at_;
        while (at_ < text_.size() && (std::isalnum(static_cast<unsigned char>(text_[at_])) || text_[at_] == '_')) ++at_;
        return named(text_.substr(start, at_ - start));
    }

    double named(std::string_view name) {
        if (take("(")) {
            auto function = std::ranges::find(functions, name, &Function::name);
            double first = comparison();
            double second = take(",") ? comparison() : 0;
            if (!take(")") || function == std::end(functions)) return wrong();
            return function->apply(first, second);
        }
        const std::string* value = name.empty() ? nullptr : scope_.find(name);
        // A variable that leads back to itself stops here instead of running on forever.
        if (!value || depth_ > 8) return wrong();
        // The value is worked out by itself, as if in brackets: with `a` as `2+3`, `a*2` is 10.
        std::optional<double> number = Formula(scope_, *value, depth_ + 1).value();
        return number ? *number : wrong();
    }

    double wrong() {
        wrong_ = true;
        return 0;
    }

    const RecipeScope& scope_;
    std::string_view text_;
    size_t at_ = 0;
    int depth_;
    bool wrong_ = false;
};

}  // namespace

std::string RecipeScope::filled(const RecipeLine& line, std::string_view text) const {
    std::string result;
    for (size_t open; (open = text.find('{')) != text.npos;) {
        size_t close = text.find('}', open);
        if (close == text.npos) line.fail("a closing brace is missing");
        result += text.substr(0, open);
        std::string_view inside = text.substr(open + 1, close - open - 1);
        std::string_view format = inside.substr(std::min(inside.find(':'), inside.size()));
        inside.remove_suffix(format.size());
        // A name alone is put in as it is, so it may stand for any text. A formula or a format
        // needs a number: with `n` at 7, `{n}` gives `7`, `{n+1}` gives `8` and `{n:2}` gives
        // `07`. What is put in is not searched for braces again.
        const std::string* value = find(inside);
        if (value && format.empty()) {
            result += *value;
        } else {
            std::optional<double> number = Formula(*this, inside, 0).value();
            if (!number) line.fail("'" + std::string(inside) + "' has no value here");
            result += written(*number, format.substr(std::min<size_t>(1, format.size())));
        }
        text.remove_prefix(close + 1);
    }
    result += text;
    return result;
}

std::string RecipeScope::text(const RecipeLine& line, const RecipeWord& word) const {
    // Quotation marks turn off the look-up of the whole word; the braces in it are filled all the
    // same.
    if (!word.quoted)
        if (const std::string* value = find(word.text)) return *value;
    return filled(line, word.text);
}

double RecipeScope::number(const RecipeLine& line, const RecipeWord& word) const {
    std::optional<double> value = Formula(*this, filled(line, word.text), 0).value();
    if (!value) line.fail("'" + word.text + "' is no number");
    return *value;
}

std::string RecipeScope::value(const RecipeLine& line, const RecipeWord& word) const {
    std::string value = text(line, word);
    if (word.quoted) return value;
    // A number is tried first, then a colour, which gets its changes worked out and is written
    // with eight digits, and else the text stays. `4/2` becomes `2`, and `#ff0000` becomes
    // `#ff0000ff`.
    if (std::optional<double> number = Formula(*this, value, 0).value()) return written(*number, "");
    if (std::optional<Color4> c = findColor(value)) return formatted("#%02x%02x%02x%02x", c->r, c->g, c->b, c->a);
    return value;
}

static std::optional<Color4> colorFromDigits(std::string_view text) {
    uint32_t value = 0;
    auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    // Six digits get full alpha: `#ff8000` becomes ff8000ff. The length includes the sign in
    // front.
    if (text.size() == 7)
        value = value << 8 | 255;
    else if (text.size() != 9)
        return std::nullopt;
    return Color4(static_cast<uint8_t>(value >> 24), static_cast<uint8_t>(value >> 16),
                  static_cast<uint8_t>(value >> 8), static_cast<uint8_t>(value));
}

/// Where the next change of a colour begins: a sign outside of brackets.
static size_t nextChange(std::string_view text, size_t from) {
    // In `gold+(a-b)` the minus is passed over, so an amount with a sign of its own needs
    // brackets.
    int depth = 0;
    for (size_t i = from; i < text.size(); ++i) {
        if (text[i] == '(')
            ++depth;
        else if (text[i] == ')')
            --depth;
        else if (!depth && (text[i] == '+' || text[i] == '-' || text[i] == '/'))
            return i;
    }
    return text.size();
}

std::optional<Color4> RecipeScope::findColor(std::string text) const {
    // The colour's name may be a variable whose value has changes of its own: `color-20` where color is `gold/50`.
    for (int depth = 0; !text.starts_with('#'); ++depth) {
        size_t end = nextChange(text, 0);
        const std::string* value = find(std::string_view(text).substr(0, end));
        // With `color` as `gold/50`, `color-20` becomes `gold/50-20`, so the changes in the value
        // come before those behind the name. The depth stops names that lead back to themselves.
        if (!value || depth > 8) return std::nullopt;
        text = *value + text.substr(end);
    }
    size_t end = nextChange(text, 0);
    std::optional<Color4> color = colorFromDigits(std::string_view(text).substr(0, end));

    for (size_t at = end; color && at < text.size();) {
        char change = text[at];
        size_t next = nextChange(text, at + 1);
        std::optional<double> amount = Formula(*this, std::string_view(text).substr(at + 1, next - at - 1), 0).value();
        if (!amount) return std::nullopt;
        double part = *amount / 100;
        // Goes a part of the way to the goal: 55 toward 255 by 50 gives 155. The clamp keeps the
        // result in a byte when the amount is above 100.
        auto toward = [part](uint8_t from, int goal) {
            return static_cast<uint8_t>(std::clamp(from + (goal - from) * part, 0.0, 255.0));
        };
        if (change == '/') {
            // Alpha is multiplied, not set, so `/50/50` leaves about a quarter.
            color->a = static_cast<uint8_t>(std::clamp(color->a * part, 0.0, 255.0));
        } else {
            int goal = change == '+' ? 255 : 0;
            *color = {toward(color->r, goal), toward(color->g, goal), toward(color->b, goal), color->a};
        }
        at = next;
    }
    return color;
}

Color4 RecipeScope::color(const RecipeLine& line, const RecipeWord& word) const {
    std::optional<Color4> color = findColor(filled(line, word.text));
    if (!color) line.fail("there is no colour '" + word.text + "'");
    return *color;
}
