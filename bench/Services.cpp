/*
 * Measures two services that write to the disk: Settings, which stores many values at once, and
 * PackStage, which unpacks an archive, with the unzip command as its yardstick. Both ways of
 * unpacking run through measureUnpacking(), which makes the pack, empties the target before each
 * round and removes everything at the end. The results go by real time, because waiting for the
 * disk costs no processor time.
 */
#include "bench/Ratios.h"
#include "engine/services/PackStage.h"
#include "engine/services/Settings.h"

#include <benchmark/benchmark.h>
#include <zip.h>

#include <cstdlib>
#include <filesystem>
#include <random>

namespace {

namespace fs = std::filesystem;

/// In the working folder, so that all measurements use the same disk.
const std::string folder = fs::current_path() / "bench-services/";

/// What the game does when it stores its options and counters.
void SettingsWriteAndFlush(benchmark::State& state) {
    fs::create_directories(folder);
    Settings::open(folder + "settings.json");
    int round = 0;
    for (auto _ : state) {
        ++round;
        // Adding the round gives each key another value than in the round before: key 5 gets 6,
        // then 7.
        for (int key = 0; key < 400; ++key)
            Settings::set("account_1234567_setting_" + std::to_string(key), round + key);
        if (!Settings::flush()) state.SkipWithError("the settings can't be written");
    }
    Settings::open("");
    fs::remove_all(folder);
}
BENCHMARK(SettingsWriteAndFlush)->Unit(benchmark::kMillisecond)->UseRealTime();

constexpr int files = 2000;
constexpr size_t fileSize = 50'000;

/// 100 MB that shrink to about half, like pictures and tables together.
std::string makePack() {
    fs::create_directories(folder);
    std::string path = folder + "pack.zip";
    // The fixed seed makes the same pack in every run, so that times can be compared.
    std::mt19937 random(1);
    // libzip doesn't copy these buffers and reads them only in zip_close(), so they must live
    // until then.
    std::vector<std::string> contents(files, std::string(fileSize, '\0'));
    zip_t* archive = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    for (int i = 0; i < files; ++i) {
        // Only 16 different bytes occur, 0 to 75 in steps of 5. That is 4 bits of information in
        // 8, hence the half that remains.
        for (char& byte : contents[i]) byte = static_cast<char>(random() % 16 * 5);
        // Spreads the files over 20 folders of 100 each; number 21 becomes ui/1/21.png.
        std::string name = "ui/" + std::to_string(i % 20) + "/" + std::to_string(i) + ".png";
        zip_file_add(archive, name.c_str(), zip_source_buffer(archive, contents[i].data(), fileSize, 0), 0);
    }
    zip_close(archive);
    return path;
}

/// Unpacks the pack again and again in the given way, each time into a new folder, until the files are on the disk.
template <class Unpack>
void measureUnpacking(benchmark::State& state, Unpack unpack) {
    std::string pack = makePack();
    std::string target = folder + "target";
    for (auto _ : state) {
        state.PauseTiming();
        fs::remove_all(target);
        fs::create_directories(target);
        // Writes out what the deleting and the previous round have left pending, or the disk would
        // do it in the measured time.
        std::system(("sync -f " + folder).c_str());
        state.ResumeTiming();
        if (!unpack(pack, target)) state.SkipWithError("the pack can't be unpacked");
    }
    // Counts the unpacked bytes, 2,000 times 50,000 or 100 million a round, rather than the
    // archive's.
    state.SetBytesProcessed(state.iterations() * files * fileSize);
    fs::remove_all(folder);
}

void UnpackPack(benchmark::State& state) {
    measureUnpacking(state, [](const std::string& pack, const std::string& target) {
        std::atomic<bool> stop = false;
        PackStage stage(target);
        if (!stage.prepare({"pack", "1"})) return false;
        // A link puts the pack in place without copying it in the measured time, and pack.zip
        // keeps its own name for the next round. It needs both places on one file system.
        fs::create_hard_link(pack, stage.archive());
        // Each step runs only when the one before it has succeeded, and a failure in any of them
        // makes the round report an error.
        return stage.unpack(1u << 30, stop) == PackStage::Result::Done && stage.promise({"pack", "1"}) &&
               stage.moveToTarget();
    });
}
BENCHMARK(UnpackPack)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

void UnpackWithUnzip(benchmark::State& state) {
    measureUnpacking(state, [](const std::string& pack, const std::string& target) {
        // unzip can end while its files are still in memory, so the sync is part of the time.
        // Through the && a failure of either command reaches the result.
        return std::system(("unzip -q " + pack + " -d " + target + " && sync -f " + target).c_str()) == 0;
    });
}
BENCHMARK(UnpackWithUnzip)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

}  // namespace

int main(int argc, char** argv) {
    benchmark::Initialize(&argc, argv);
    Ratios ratios;
    benchmark::RunSpecifiedBenchmarks(&ratios);
    // The library builds these names from the settings above: with another number of iterations
    // they must change too, or no ratio is printed.
    ratios.print("UnpackPack/iterations:5/real_time", "UnpackWithUnzip/iterations:5/real_time");
}
