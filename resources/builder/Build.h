#pragma once

#include "resources/builder/Builder.h"

#include <map>

/// Runs the tasks and puts their files together to the finished pack.
///
/// The pack's folder holds `app/`, which ships with the program, `packs/`, which is what a device has after its
/// downloads, and `content/`, which is what the content server offers.

struct BuildOptions {
    std::string sources = "resources";
    std::string cache = ".cache/pack";
    std::string pack = "build/pack";
};

/// Where readSource and sourcesIn look.
void setSourceFolder(std::string_view folder);

/// A finished file of the pack, as it lies in the cache.
struct BuiltFile {
    std::string path;
    std::string digest;  // of its content
};
using BuiltFiles = std::map<std::string, BuiltFile>;  // by name

struct BuildResult {
    std::map<Place, BuiltFiles> files;
    int built = 0;   // tasks that had to run
    int cached = 0;  // tasks whose files were there already
    /// What went wrong, one line each: "pictures/frames.txt:12: there is no colour 'gren'".
    std::vector<std::string> errors;
};

/// Runs the tasks whose sources have changed, on all cores.
BuildResult buildTasks(const std::vector<Task>& tasks, const BuildOptions& options);

/// Makes the pack's folders hold just these files. What is the same already stays untouched.
void writePack(const BuildResult& result, const BuildOptions& options);

/// The archives, version texts and lists of the content server. Anything in the lists that depends on the game
/// server's address has "GAME_SERVER" in its place.
void writeContent(const BuildResult& result, const BuildOptions& options);

/// A short text that differs whenever the content does.
std::string digestOf(std::string_view content);
