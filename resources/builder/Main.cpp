/*
 * Reads the options, gathers the tasks whose names contain the `--only` text, builds them and, if
 * nothing failed and no such text was given, writes the pack and the content. With `--contact` it
 * writes sheets and runs no task at all. Errors from the tasks and exceptions end up in one list,
 * which decides the exit code: 0 when it is empty, otherwise 1; a wrong command line gives 2.
 */
#include "resources/builder/Build.h"
#include "resources/builder/Pictures.h"

#include <chrono>
#include <cstdio>
#include <cstring>

static const char usage[] =
    "Builds the resource pack from the sources below resources/.\n"
    "  --to FOLDER       where the pack goes (build/pack)\n"
    "  --cache FOLDER    where finished parts are kept (.cache/pack)\n"
    "  --only TEXT       just the tasks with this text in their name, and no pack: to see whether they work\n"
    "  --contact FOLDER  instead of a pack, sheets with all pictures and their names; with --only, those with\n"
    "                    this text in their name or their recipe file's\n";

/// The names of all pictures: files, and what lies in sheets.
static std::vector<std::string> picturesIn(const BuildResult& result) {
    std::vector<std::string> names = PictureBook().names();
    // The place makes no difference: a file for the app counts as much as one for the pack.
    for (const auto& [place, files] : result.files)
        for (const auto& [name, file] : files) names.push_back(name);
    return names;
}

int main(int count, char** arguments) {
    BuildOptions options;
    std::string only, contact;
    const std::pair<const char*, std::string*> values[] = {
        {"--to", &options.pack}, {"--cache", &options.cache}, {"--only", &only}, {"--contact", &contact}};
    for (int i = 1; i < count; ++i) {
        std::string* value = nullptr;
        // An option at the very end has no value and is treated like an unknown one: `--only`
        // alone prints the usage.
        for (auto [name, place] : values)
            if (!std::strcmp(arguments[i], name) && i + 1 < count) value = place;
        if (!value) return std::fputs(usage, stderr), 2;
        *value = arguments[++i];
    }

    auto start = std::chrono::steady_clock::now();
    std::vector<Task> tasks;
    BuildResult result;
    try {
        if (!contact.empty()) return writeContactSheets(PictureBook(), contact, only), 0;
        for (auto kind : {pictureTasks, layoutTasks, skeletonTasks, particleTasks, soundTasks, videoTasks, tableTasks,
                          textTasks, fileTasks}) {
            // An empty `only` is found in every name, so without that option all tasks stay.
            for (Task& task : kind())
                if (task.name.find(only) != std::string::npos) tasks.push_back(std::move(task));
        }
        result = buildTasks(tasks, options);
        // A filtered build has just some of the files, so no pack is made from it.
        if (result.errors.empty() && only.empty()) {
            writePack(result, options);
            writeContent(result, options);
            // These are warnings: they don't join the errors, so the exit code stays 0.
            for (const std::string& name : missingPictures(picturesIn(result)))
                std::fprintf(stderr, "No recipe makes the picture %s\n", name.c_str());
        }
    } catch (const std::exception& error) {
        result.errors.emplace_back(error.what());
    }
    for (const std::string& error : result.errors) std::fprintf(stderr, "%s\n", error.c_str());

    double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    std::printf("%d parts built, %d taken from the cache, %.1f seconds\n", result.built, result.cached, seconds);
    return result.errors.empty() ? 0 : 1;
}
