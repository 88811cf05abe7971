#include "bench/Measuring.h"
#include "desktop/session/DataFolder.h"
#include "desktop/session/GameSession.h"
#include "engine/base/Log.h"

#include <sstream>

// With the packs downloaded, the way from the start of the process to a village that answers a touch may take 1 second
// of computing. All threads count, and the loading of the program; so do the local servers and the script, which live
// in the same process. The graphics library's time stands apart: here it is a compiler and a chip made of software.

namespace {

constexpr double mark = 1000;

/// Prints the game's milliseconds and the graphics library's.
bool launch(const std::string& data, const std::string& untilTheTitle) {
    setLogSink([](std::string_view) {});
    GameSession session({.account = "Veteran", .downloadsPacks = true, .data = data});
    PreparedFrames frames;
    session.launch();
    const bool isPlayed = session.play(untilTheTitle + "include ToTheVillage.play\npress ShopButton");
    std::printf("%f %f\n", millisecondsOf(CLOCK_PROCESS_CPUTIME_ID) - frames.libraryTime, frames.libraryTime);
    if (!isPlayed) std::fprintf(stderr, "%s\n", session.script().failure().c_str());
    return isPlayed;
}

}  // namespace

int main(int count, char** values) {
    if (count == 3) {
        const bool isFirst = std::string_view(values[1]) == "--first";
        return launch(values[2], isFirst ? "patience 120\npress OKButton\nexpect global_title.png\n" : "") ? 0 : 1;
    }
    const DataFolder folder("");
    const std::string data = folder.path() + "/device";
    if (!inNewProcess("--first", data)) return 1;
    std::vector<std::pair<double, double>> runs(5);
    for (auto& [game, library] : runs) {
        const auto printed = inNewProcess("--again", data);
        if (!printed) return 1;
        std::istringstream(*printed) >> game >> library;
    }
    std::ranges::sort(runs);
    const auto [game, library] = runs[runs.size() / 2];
    std::printf("The second launch computes for %.0f ms (%.0f to %.0f), and the graphics library for %.0f more\n", game,
                runs.front().first, runs.back().first, library);
    return game < mark ? 0 : 1;
}
