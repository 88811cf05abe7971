/*
 * Measures parsing, loading, localising and searching the game's tables, on files made up here.
 * tableFiles() makes the texts, writes them scrambled to a temporary folder and keeps them plain
 * in memory. parseAlone reads the plain texts, while loadTables takes the way through the files
 * and GameDataManager; main prints the ratio of the two. The remaining benchmarks call loadAll()
 * first, because they work on the tables that the shared GameDataManager holds.
 */
#include "Classes/data/tables/ArmyRows.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/ScrambledFile.h"
#include "bench/Allocations.h"
#include "bench/Ratios.h"
#include "engine/data/Documents.h"
#include "engine/data/Format.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"

#include <filesystem>

// Loading 27 tables of 5 MB in all, beside the parsing alone, and finding records in them.

namespace {

constexpr int recordCount = 115;

/// A file with the records of an army file, which are the largest, under the names that this kind looks for.
std::string document(TableKind kind) {
    Value records = Value::map();
    for (int id = 1; id <= recordCount; ++id) {
        auto strength = Value::map({{"Attack", id}, {"Armor", 2 * id}, {"Hp", 3 * id}, {"CoolTime", 2.5}});
        auto skill = Value::map({{"ID", id}, {"Sk_Name", formatted("SKILL_NAME_%03d", id)}, {"Sk_Value", 20}});
        auto record = Value::map({{"Name", Value::list({formatted("ARMY_NAME_%03d", id)})},
                                  {"Contents", formatted("ARMY_CONTENTS_%03d", id)},
                                  {"ActiveCivil", id % 3 + 1},
                                  {"AttRange", "120"},
                                  {"storetype", id % 35},
                                  {"Status", Value::list({strength, strength, strength})},
                                  {"Levelup", Value::list({strength, strength, strength})},
                                  {"SkInfo", Value::list({skill, skill})}});
        // Record 7 is called id_007 in a file of objects and ID_007 in the others.
        records.set(formatted(kind == TableKind::Objects ? "id_%03d" : "ID_%03d", id), record);
    }
    // The kind's number is the index, so the order must follow TableKind: kind 2 gets SoldierID.
    // Numbers from 6 on lie past the end and get Quests.
    const char* keys[] = {"dwIDs", "heroID", "SoldierID", "EquipID", "ResourceID", "DESTORY_DATA"};
    auto number = static_cast<size_t>(kind);
    return writePropertyList(Value::map({{number < std::size(keys) ? keys[number] : "Quests", records}}));
}

struct TableFile {
    std::string name;
    TableKind kind;
    std::string text;
};

/// One file for each kind, and four more with objects.
const std::vector<TableFile>& tableFiles() {
    // Runs at the first call only. Every benchmark here makes a call before its timed loop, so
    // making the files is never measured.
    static const std::vector<TableFile> files = [] {
        std::string folder = std::filesystem::temp_directory_path() / "bench-tables/";
        Files::createFolder(folder);
        // Set before the first table is scrambled, and left set for the loading that follows.
        Deployment::override("tableKey", "ninechars");
        std::vector<TableFile> made;
        for (int i = 0; i < 27; ++i) {
            // Files 0 to 22 get the kinds of the same numbers; files 23 to 26 get kind 0 again.
            auto kind = static_cast<TableKind>(i < 23 ? i : 0);
            made.push_back({folder + formatted("%02d.DAT", i), kind, document(kind)});
            Files::write(made.back().name, ScrambledFile::scrambledTable(made.back().text));
        }
        return made;
    }();
    return files;
}

void loadAll() {
    GameDataManager::getInstance()->initDataManager();
    for (const TableFile& file : tableFiles()) GameDataManager::getInstance()->addDataWithFile(file.name, file.kind);
}

void parseAlone(benchmark::State& state) {
    int64_t bytes = 0;
    for (const TableFile& file : tableFiles()) bytes += static_cast<int64_t>(file.text.size());
    // Lives outside the loop, so from the second round on each assignment also pays for destroying
    // the table of the round before.
    std::vector<Value> tables(tableFiles().size());
    for (auto _ : state)
        for (size_t i = 0; i < tables.size(); ++i) tables[i] = readPropertyList(tableFiles()[i].text);
    state.SetBytesProcessed(state.iterations() * bytes);
}

void loadTables(benchmark::State& state) {
    // Loads once untimed, so that each timed round replaces tables that are already there.
    loadAll();
    for (auto _ : state) loadAll();
}

void localiseTables(benchmark::State& state) {
    loadAll();
    for (auto _ : state) GameDataManager::getInstance()->applyXMLLocalize();
}

// Looks the armies up as general values: each access finds a record and a key by name and turns
// the text "120" into a number. findArmyRows is the counterpart that reads a member of a finished
// row.
void findArmies(benchmark::State& state) {
    loadAll();
    // Read after loadAll(), so that the loading's allocations don't count.
    int64_t before = allocations;
    for (auto _ : state)
        for (int id = 1; id <= recordCount; ++id)
            benchmark::DoNotOptimize(tables().getArmyData(id)["AttRange"].toInt());
    // The library divides this by the rounds, so it is the number for 115 lookups: 230 would mean
    // two for each.
    state.counters["allocations"] = {static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations};
    state.SetItemsProcessed(state.iterations() * recordCount);
}

void findArmyRows(benchmark::State& state) {
    loadAll();
    for (auto _ : state)
        for (int id = 1; id <= recordCount; ++id) {
            // The row is used without a check, so the ids must stay within the 1 to 115 that
            // document() writes.
            int range = tables().armyRows()->army(id)->attRange;
            benchmark::DoNotOptimize(range);
        }
    state.SetItemsProcessed(state.iterations() * recordCount);
}

void makeArmyRows(benchmark::State& state) {
    loadAll();
    // The rows are made and destroyed in the same round, so both are in the time.
    for (auto _ : state) benchmark::DoNotOptimize(ArmyRows(tables().getArmyAllData(), Value()));
}

BENCHMARK(parseAlone)->Unit(benchmark::kMillisecond);
BENCHMARK(loadTables)->Unit(benchmark::kMillisecond);
BENCHMARK(localiseTables)->Unit(benchmark::kMillisecond);
BENCHMARK(makeArmyRows)->Unit(benchmark::kMillisecond);
BENCHMARK(findArmies);
BENCHMARK(findArmyRows);

}  // namespace

int main(int argc, char** argv) {
    benchmark::Initialize(&argc, argv);
    Ratios ratios;
    benchmark::RunSpecifiedBenchmarks(&ratios);
    ratios.print("loadTables", "parseAlone");
}
