#include "engine/ui/LayoutFile.h"
#include "resources/builder/Builder.h"

#include <cstdlib>

/// Layouts that must be there before anything is downloaded lie in a folder of their own.
static constexpr std::string_view appFolder = "layouts/app/";

/// The reader says "line 12: unknown word".
[[noreturn]] static void failAt(const std::string& file, const std::string& problem) {
    size_t colon = problem.find(": ");
    throw SourceError(file, std::atoi(problem.c_str() + problem.find(' ')), problem.substr(colon + 2));
}

std::vector<Task> layoutTasks() {
    std::vector<Task> tasks;
    for (const std::string& file : sourcesIn("layouts", ".layout")) {
        tasks.push_back({file, {file}, [file](Output& output) {
                             std::string text = readSource(file);
                             std::string problem;
                             if (!LayoutFile::read(text, problem)) failAt(file, problem);
                             output.write(file.starts_with(appFolder) ? Place::App : Place::Pack,
                                          file.substr(file.rfind('/') + 1), text);
                         }});
    }
    return tasks;
}
