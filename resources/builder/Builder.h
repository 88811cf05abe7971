#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

/// The program that turns the sources below resources/ into the files that the game loads.
///
/// Each kind of source has a function that lists what is to be built from it, as tasks. The builder runs those whose
/// sources have changed, on all cores, and takes the others from its cache.

/// Where a file belongs.
enum class Place : unsigned char {
    App,       // ships with the program: what is shown before the first download
    Pack,      // comes with the resource pack
    Sound,     // comes with the sound pack
    Language,  // comes with the language pack, in place of the program's own
};

/// Takes what a task has made.
class Output {
public:
    virtual ~Output() = default;
    virtual void write(Place place, std::string_view file, std::string_view content) = 0;
};

struct Task {
    /// Unique: "pictures of MainUI".
    std::string name;
    /// The source files, from resources/ on. A change in one of them builds the task again, and so does a new builder.
    std::vector<std::string> sources;
    /// Runs on any thread, beside other tasks.
    std::function<void(Output&)> build;
    /// Anything else that the result depends on.
    std::string ingredients = {};
};

/// Something is wrong in a source. It ends the build with "file:line: message".
class SourceError : public std::runtime_error {
public:
    SourceError(std::string_view file, int line, std::string_view message)
        : std::runtime_error(std::string(file) + ":" + std::to_string(line) + ": " + std::string(message)) {}
};

/// A whole file; empty when missing.
std::string readFile(const std::string& path);
/// A source file's text, and the files of a folder whose names end like this, both from resources/ on.
std::string readSource(std::string_view file);
std::vector<std::string> sourcesIn(std::string_view folder, std::string_view ending);

// One for each kind of source, in a file of its own.
std::vector<Task> pictureTasks();
std::vector<Task> layoutTasks();
std::vector<Task> skeletonTasks();
std::vector<Task> particleTasks();
std::vector<Task> soundTasks();
std::vector<Task> videoTasks();
std::vector<Task> tableTasks();
std::vector<Task> textTasks();
/// Shaders, fonts, agreements and whatever else goes in as it is.
std::vector<Task> fileTasks();
