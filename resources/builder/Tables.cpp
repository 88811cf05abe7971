/*
 * Builds the finished tables from their sources and hands them to the output. readTables evaluates
 * the sources, then goes through the files that the key list names and lets TableKeys turn each
 * content into packed records or a Value. The task does this when it runs, sets the table key, and
 * only then writes: JSON for the app, scrambled property lists and records for the pack.
 */
#include "resources/builder/Tables.h"

#include "Classes/data/tables/ScrambledFile.h"
#include "engine/data/Documents.h"
#include "engine/services/Settings.h"
#include "resources/builder/Builder.h"
#include "resources/builder/TableSource.h"

#include <mutex>

static const char keyList[] = "tables/keys.txt";

// The comparison minds upper and lower case: "tutorial.dat" is packed, "HERO_INFO.DAT" is an
// ordinary table.
static bool isPacked(std::string_view file) { return file.ends_with(".sfc") || file.ends_with(".dat"); }

std::vector<std::string> tableSources() {
    std::vector<std::string> files = sourcesIn("tables", ".table");
    // The key list alone makes no tables, so without any sources the result stays empty and
    // tableTasks has nothing to do.
    if (!files.empty()) files.push_back(keyList);
    return files;
}

BuiltTables readTables() {
    std::vector<std::string> sources = sourcesIn("tables", ".table");
    std::map<std::string, TableItem> contents = readTableSources(sources);
    TableKeys keys(keyList);

    BuiltTables built;
    for (const std::string& file : keys.files()) {
        // The part before the first dot names the source: "deployment.json" comes from
        // "deployment".
        auto content = contents.find(file.substr(0, file.find('.')));
        if (content == contents.end()) throw SourceError(keyList, 1, "there is no source for " + file);
        if (isPacked(file))
            built.records[file] = keys.packed(file, content->second, sources);
        else
            built.tables[file] = keys.checked(file, content->second, sources, built.texts);
    }
    return built;
}

/// The game finds the key for its tables among the settings of the deployment, and so do we.
static void setTableKey(const Value& deployment) {
    static std::once_flag once;
    // Only the first call in a process sets the key; later calls leave it as it is.
    std::call_once(once, [&] { Deployment::override("tableKey", deployment["tableKey"].toText()); });
}

std::vector<Task> tableTasks() {
    if (tableSources().empty()) return {};
    return {{"tables", tableSources(), [](Output& output) {
                 BuiltTables built = readTables();
                 // Has to come before the loop, which scrambles the tables.
                 setTableKey(built.tables["deployment.json"]);
                 for (const auto& [file, table] : built.tables) {
                     if (file.ends_with(".json"))
                         output.write(Place::App, file, writeJson(table));
                     else
                         output.write(Place::Pack, file, ScrambledFile::scrambledTable(writePropertyList(table)));
                 }
                 for (const auto& [file, records] : built.records)
                     output.write(Place::Pack, file, file.ends_with(".dat") ? ScrambledFile::masked(records) : records);
             }}};
}
