/*
 * Turns effect recipes, voice recipes and music scores into build tasks, each made of a name, its
 * sources and a function that writes encoded files. The scores are listed and searched as soon as
 * the tasks are asked for, but recipes and instruments are read only when a task runs. Each task
 * reads its own copy, so tasks share no state.
 */
#include "resources/builder/Builder.h"
#include "resources/builder/SoundSource.h"

/// What is heard before the first download.
static bool isInApp(const std::string& file) { return file == "Effect_1" || file == "Effect_2"; }

/// Many short files are shared out, so that all cores have work.
static constexpr size_t shares = 8;

template <class Recipe, class Make>
static void makeShare(size_t share, const std::vector<Recipe>& recipes, Output& output, Make make) {
    // Share 3 takes recipes 3, 11, 19 and so on. The shares don't overlap and together cover the
    // list as long as each task reads it in the same order; a share beyond the end writes nothing.
    for (size_t i = share; i < recipes.size(); i += shares) {
        const std::string content = make(recipes[i]).encoded();
        output.write(Place::Sound, recipes[i].file + ".ogg", content);
        if (isInApp(recipes[i].file)) output.write(Place::App, recipes[i].file + ".ogg", content);
    }
}

static Task effectTask(size_t share) {
    return {"sound effects " + std::to_string(share + 1),
            {"sounds/instruments.txt", "sounds/effects.txt"},
            [share](Output& output) {
                const auto instruments = readInstruments();
                makeShare(share, readEffects(), output,
                          [&](const SoundRecipe& recipe) { return makeEffect(recipe, instruments); });
            }};
}

static Task voiceTask(size_t share) {
    return {"sounds of voices " + std::to_string(share + 1), {"sounds/voices.txt"}, [share](Output& output) {
                makeShare(share, readVoices(), output, makeVoice);
            }};
}

static Task musicTask(const std::string& score, const std::vector<std::string>& scores) {
    // "sounds/music/bgm_title.txt" has its last slash at 12 and its dot at 22, which leaves the 9
    // letters of "bgm_title".
    const std::string name = score.substr(score.rfind('/') + 1, score.rfind('.') - score.rfind('/') - 1);
    std::vector<std::string> sources = {"sounds/instruments.txt", score};
    // A score may be like another one.
    for (const std::string& other : scores)
        if (other != score && readSource(score).find("like ") != std::string::npos) sources.push_back(other);
    return {"sound of music " + name, sources, [score, name](Output& output) {
                // The files keep the ending that the game asks for; players look at the content.
                output.write(Place::Sound, name + ".mp3", makeMusic(score, readInstruments()).encoded());
            }};
}

std::vector<Task> soundTasks() {
    const std::vector<std::string> scores = sourcesIn("sounds/music", ".txt");
    // Without a score there are no tasks for effects and voices either.
    if (scores.empty()) return {};
    std::vector<Task> tasks;
    for (size_t share = 0; share < shares; ++share) {
        tasks.push_back(effectTask(share));
        tasks.push_back(voiceTask(share));
    }
    for (const std::string& score : scores) tasks.push_back(musicTask(score, scores));
    return tasks;
}
