/*
 * Turns particle recipes into property lists for the pack, one for each recipe. Every line below a
 * recipe sets one key, and the number of its words decides the kind of value: a key alone is true,
 * one more word is a number, several are a list of numbers. Only `picture` keeps its word as text.
 */
#include "resources/builder/Builder.h"
#include "resources/builder/Recipe.h"

#include "engine/data/Documents.h"

#include <algorithm>

/// What the game reads. A word that isn't here is a mistake.
static constexpr std::string_view keys[] = {"total",      "duration",   "emissionRate",   "life",         "picture",
                                            "additive",   "startSize",  "endSize",        "startSpin",    "endSpin",
                                            "startColor", "endColor",   "sourceVariance", "angle",        "speed",
                                            "gravity",    "radialPull", "tangentialPull", "circles",      "startRadius",
                                            "endRadius",  "turning",    "followsNode",    "removesItself"};

static Value particleList(const RecipeLine& list) {
    const RecipeScope scope;
    Value settings = Value::map({});
    for (const RecipeLine& line : list.below) {
        const std::string& key = line.first();
        if (std::ranges::find(keys, key) == std::end(keys)) line.fail("particles have no '" + key + "'");
        // Comes first, so that the cases below can count on a second word.
        if (line.words.size() == 1) {
            settings.set(key, true);
        } else if (key == "picture") {
            settings.set(key, line.words[1].text);
        } else if (line.words.size() == 2) {
            settings.set(key, scope.number(line, line.words[1]));
        } else {
            // `gravity 0 -200`, for example, becomes a list of two numbers.
            Value numbers = Value::list({});
            for (size_t i = 1; i < line.words.size(); ++i) numbers.add(scope.number(line, line.words[i]));
            settings.set(key, numbers);
        }
    }
    // The only key that must be there; no defaults are filled in for the others.
    if (!settings.has("total")) list.fail("how many particles are there? 'total' is missing");
    return settings;
}

std::vector<Task> particleTasks() {
    const std::vector<std::string> sources = sourcesIn("particles", ".txt");
    // Without sources there is no task at all.
    if (sources.empty()) return {};
    // One task covers all sources, so `--only` picks either all particles or none.
    return {{"particles", sources, [sources](Output& output) {
                 for (const std::string& source : sources)
                     for (const RecipeLine& list : readRecipes(source, readSource(source)))
                         output.write(Place::Pack, list.first() + ".plist", writePropertyList(particleList(list)));
             }}};
}
