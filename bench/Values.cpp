/*
 * Measures what it costs to find, copy, change and read `Value` trees shaped like game tables.
 * Helpers build a table of numbered records and a shuffled list of its keys; the benchmarks
 * prepare their input before the timed loop, so that only the operation itself counts. `main`
 * passes its own reporter to the run and then has it print pairs of results by name, so the names
 * there have to match the registered ones.
 */
#include "bench/Ratios.h"
#include "engine/data/Documents.h"
#include "engine/data/Format.h"
#include "engine/data/Value.h"

#include <algorithm>
#include <random>
#include <unordered_map>

namespace {

constexpr int lookUps = 10'000;

/// A record as the game's tables have them.
Value record(int id) {
    Value record = Value::map({{"Name", formatted("ARMY_NAME_%04d", id)},
                               {"Explain", formatted("A brave fighter, number %d, who never tires", id)},
                               {"Skill", Value::list({id % 7, id % 11, id % 13})}});
    // Each of the twelve fields holds the id, so records differ. With the three above, a record
    // has 15 fields.
    for (const char* field : {"Attack", "AttackRange", "AttackSpeed", "Cost", "CoolTime", "Critical", "Defence",
                              "Grade", "HP", "MoveSpeed", "Rank", "Type"})
        record.set(field, id);
    return record;
}

Value table(int records) {
    Value table = Value::map();
    // Four digits are enough for the largest table here, which runs from ID_0000 to ID_9999.
    for (int id = 0; id < records; ++id) table.set(formatted("ID_%04d", id), record(id));
    return table;
}

/// The keys of a table, in no order, often enough for all look-ups.
std::vector<std::string> keysOf(const Value& table) {
    std::vector<std::string> keys;
    // Whole rounds of keys are added, then the surplus is cut off: 15 records take 667 rounds to
    // 10,005 keys, of which 10,000 stay. The table must not be empty, or the loop would not end.
    while (keys.size() < lookUps)
        for (const auto& [key, value] : table.entries()) keys.push_back(key);
    keys.resize(lookUps);
    // The fixed seed repeats the same order in each run, so that results can be compared.
    std::shuffle(keys.begin(), keys.end(), std::minstd_rand(1));
    return keys;
}

void lookUpInHashMap(benchmark::State& state) {
    Value from = table(static_cast<int>(state.range(0)));
    std::unordered_map<std::string, Value> map;
    for (const auto& [key, value] : from.entries()) map.emplace(key, value);
    std::vector<std::string> keys = keysOf(from);
    // One iteration is 10,000 look-ups. The keys come from the same table, so `find` needs no
    // check for a miss.
    for (auto _ : state)
        for (const std::string& key : keys) benchmark::DoNotOptimize(&map.find(key)->second);
}

void lookUpInValue(benchmark::State& state) {
    Value map = table(static_cast<int>(state.range(0)));
    std::vector<std::string> keys = keysOf(map);
    for (auto _ : state)
        for (const std::string& key : keys) benchmark::DoNotOptimize(&map[key]);
}

void copyTable(benchmark::State& state) {
    Value original = table(static_cast<int>(state.range(0)));
    for (auto _ : state) benchmark::DoNotOptimize(Value(original));
}

void changeOneFieldOfACopy(benchmark::State& state) {
    Value original = table(1000);
    for (auto _ : state) {
        // Each round starts from a new copy, so the time covers the copying, one nested write and
        // the destruction.
        Value copy = original;
        copy.set({"ID_0500", "Rank"}, 1);
        benchmark::DoNotOptimize(copy);
    }
}

void readTable(benchmark::State& state) {
    std::string document = writePropertyList(table(5000));
    for (auto _ : state) benchmark::DoNotOptimize(readPropertyList(document));
    state.SetBytesProcessed(state.iterations() * static_cast<int64_t>(document.size()));
}

void readJsonTable(benchmark::State& state) {
    std::string document = writeJson(table(5000));
    for (auto _ : state) benchmark::DoNotOptimize(readJson(document));
    state.SetBytesProcessed(state.iterations() * static_cast<int64_t>(document.size()));
}

BENCHMARK(lookUpInHashMap)->Arg(15)->Arg(1000)->Arg(10000);
BENCHMARK(lookUpInValue)->Arg(15)->Arg(1000)->Arg(10000);
BENCHMARK(copyTable)->Arg(1)->Arg(1000);
BENCHMARK(changeOneFieldOfACopy);
BENCHMARK(readTable)->Unit(benchmark::kMillisecond);
BENCHMARK(readJsonTable)->Unit(benchmark::kMillisecond);

}  // namespace

int main(int argc, char** argv) {
    benchmark::Initialize(&argc, argv);
    Ratios ratios;
    benchmark::RunSpecifiedBenchmarks(&ratios);
    // A benchmark's name ends with its argument, so these endings have to follow the `Arg` calls
    // above.
    for (const char* records : {"/15", "/1000", "/10000"})
        ratios.print(std::string("lookUpInValue") + records, std::string("lookUpInHashMap") + records);
    ratios.print("copyTable/1000", "copyTable/1");
}
