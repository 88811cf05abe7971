#pragma once

#include "resources/builder/Painter.h"
#include "resources/builder/Recipe.h"

#include <functional>

/// Recipes that others use by name: `part button color=gold`.
using RecipeParts = std::map<std::string, const RecipeLine*, std::less<>>;

/// Draws the lines of a recipe. `w` and `h` are the picture's size.
void paintRecipe(Painter& painter, const std::vector<RecipeLine>& lines, const RecipeScope& scope,
                 const RecipeParts& parts);

/// From and to of a range like `1..20`; a single number is both.
std::pair<int, int> recipeRange(const RecipeLine& line, const RecipeWord& word, const RecipeScope& scope);

using FollowLines = std::function<void(const std::vector<RecipeLine>& lines, RecipeScope& scope)>;
/// Carries out `let`, `when` and `repeat`, which work everywhere. False when the line is none of them.
bool followControl(const RecipeLine& line, RecipeScope& scope, const FollowLines& follow);
