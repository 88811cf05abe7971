#pragma once

#include "engine/base/Geometry.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// The text language that pictures are written in: lines of words, with what belongs to a line indented below it.
/// resources/README.md describes it.

struct RecipeWord {
    std::string text;
    bool quoted = false;
};

struct RecipeLine {
    std::string file;
    int number = 0;
    std::vector<RecipeWord> words;
    std::vector<RecipeLine> below;

    const std::string& first() const { return words.front().text; }
    /// Ends the build with this line's place.
    [[noreturn]] void fail(std::string_view message) const;
};

/// The lines at the left edge.
std::vector<RecipeLine> readRecipes(std::string_view file, std::string_view text);

/// The variables that a line can use, and what its words mean with them. A word that is a variable's name stands for
/// its value; braces put values into longer words: `{name}`, `{n:02}`, `{n+1}`.
class RecipeScope {
public:
    RecipeScope() = default;
    explicit RecipeScope(const RecipeScope* around) : around_(around) {}

    void set(std::string_view name, std::string value) {
        values_.insert_or_assign(std::string(name), std::move(value));
    }
    void set(std::string_view name, double value);
    /// None when there is no such variable here or around.
    const std::string* find(std::string_view name) const;

    std::string text(const RecipeLine& line, const RecipeWord& word) const;
    double number(const RecipeLine& line, const RecipeWord& word) const;
    /// `gold`, `#f2c14e`, `gold+20` lighter, `gold-20` darker, `gold/50` half transparent. Colours are variables too.
    Color4 color(const RecipeLine& line, const RecipeWord& word) const;
    /// What to keep of a word in another variable: numbers and colours are worked out, the rest is taken as text.
    std::string value(const RecipeLine& line, const RecipeWord& word) const;

private:
    std::string filled(const RecipeLine& line, std::string_view text) const;
    std::optional<Color4> findColor(std::string text) const;

    std::map<std::string, std::string, std::less<>> values_;
    const RecipeScope* around_ = nullptr;
};
