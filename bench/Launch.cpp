#include "Classes/app/intro/IntroScene.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "desktop/script/Screen.h"
#include "desktop/session/GameSession.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>
#include <thread>

// From the start to the title, in real time, with the sample pack and servers on this machine. While packs are unpacked
// no frame should take more than 50 ms. With the packs there, the game should compute for less than 3 seconds. The
// picture is put together but not drawn, which is the graphics chip's work.

namespace {

namespace fs = std::filesystem;
using Time = std::chrono::steady_clock;

constexpr std::chrono::duration<double> frameTime{1.0 / 60};

void agreeToDownload() {
    for (const RefPtr<Node>& child : Director::runningScene()->children())
        if (auto* alert = dynamic_cast<Utility::CAlertPopupLayer*>(child.get())) return alert->didTouchOKButton();
}

void launch(benchmark::State& state, const fs::path& data) {
    setLogSink([](std::string_view) {});
    GameSession session({.downloadsPacks = true, .data = data});
    std::chrono::duration<double> computed{};
    std::chrono::duration<double> longestDuringDownload{};

    auto start = Time::now();
    session.launch();
    computed += Time::now() - start;
    while (IntroScene::running()) {
        bool isDownloading = IntroScene::running()->isDownloadAniShown();
        start = Time::now();
        Director::step(1 / 60.0f);
        Screen::arrange();
        std::chrono::duration<double> taken = Time::now() - start;
        computed += taken;
        isDownloading = isDownloading && IntroScene::running() && IntroScene::running()->isDownloadAniShown();
        if (isDownloading) longestDuringDownload = std::max(longestDuringDownload, taken);
        agreeToDownload();
        std::this_thread::sleep_for(frameTime - taken);
    }
    state.SetIterationTime(computed.count());
    state.counters["longest_ms_while_unpacking"] = longestDuringDownload.count() * 1000;
}

const fs::path data = fs::current_path() / "bench-launch";

void FirstLaunch(benchmark::State& state) {
    for (auto _ : state) {
        fs::remove_all(data);
        launch(state, data);
    }
}
BENCHMARK(FirstLaunch)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

void LaunchWithPacksThere(benchmark::State& state) {
    for (auto _ : state) launch(state, data);
    fs::remove_all(data);
}
BENCHMARK(LaunchWithPacksThere)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

}  // namespace

BENCHMARK_MAIN();
