#include "Classes/app/GameStatus.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/map/CWorldMap.h"
#include "bench/Allocations.h"
#include "desktop/session/GameSession.h"
#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Director.h"
#include "engine/scene/Input.h"
#include "localserver/world/World.h"

#include <benchmark/benchmark.h>

#include <cmath>

// The veteran's village, filled up to 150 objects and five villagers. A frame is measured from the director's step to
// the finished list of commands: it should take less than 0.4 ms and 25 draw calls, and at rest usually allocate
// nothing. Loading should compute for less than 0.3 s, and no search for a path take more than 1 ms.

namespace {

constexpr float frameSeconds = 1 / 60.0f;

void fillUp(Server::World& world) {
    constexpr size_t objects = 150;
    constexpr int ornaments[] = {4001, 4002, 4005, 4003};
    Server::AccountData& account = world.account;
    for (int i = 0; account.buildings.size() < objects; ++i)
        account.buildings.push_back({.key = 5000 + i, .id = ornaments[i % 4], .x = 26 + i % 9, .y = 31 + i / 9});
    account.villagers.insert(account.villagers.end(), {103, 104, 105});
}

class Village : public GameSession {
public:
    Village() : GameSession({.account = "Veteran"}) {
        setLogSink([](std::string_view) {});
        launch();
        servers().game.changeAccount(fillUp);
        isReady = play("include LogIn.play");
        Director::setDrawing([this] {
            renderer_.clear();
            Director::draw(renderer_);
            drawCalls = std::max(drawCalls, renderer_.finish().drawCalls);
        });
    }
    ~Village() { Director::setDrawing({}); }

    bool isReady = false;
    int drawCalls = 0;  // the most in one frame

private:
    Renderer renderer_;
};

/// `opening` is what a script does first.
void villageFrame(benchmark::State& state, bool isDragged, std::string opening = "") {
    Village village;
    if (!village.isReady || !village.play("phase 100\nwait 12\n" + opening))
        return state.SkipWithError("there is no village");
    village.drawCalls = 0;
    Vec2 finger{640, 600};
    if (isDragged) Input::touchBegan(0, finger);
    int frames = 0;
    int allocating = 0;
    for (auto _ : state) {
        if (isDragged) Input::touchMoved(0, finger + Vec2{150 * std::sin(static_cast<float>(frames) / 10), 0});
        int64_t before = allocations;
        Director::step(frameSeconds);
        allocating += allocations != before;
        ++frames;
    }
    state.counters["objects"] = static_cast<double>(game().buildings.size() + game().decorations.size());
    state.counters["draw_calls"] = village.drawCalls;
    state.counters["percent_of_frames_that_allocate"] = 100.0 * allocating / frames;
}
BENCHMARK_CAPTURE(villageFrame, resting, false)->Unit(benchmark::kMillisecond)->Iterations(3000);
BENCHMARK_CAPTURE(villageFrame, dragged, true)->Unit(benchmark::kMillisecond)->Iterations(3000);
BENCHMARK_CAPTURE(villageFrame, producersBar, false, "building 1001\nexpect CollectButton\nwait 1")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(3000);
BENCHMARK_CAPTURE(villageFrame, wondersPopup, false, "building 5001\npress UpgradeButton\nwait 3")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(3000);

void Loading(benchmark::State& state) {
    Village village;
    if (!village.isReady) return state.SkipWithError("there is no login");
    for (auto _ : state)
        while (GameStatus == G_STATUS_LOADING) Director::step(frameSeconds);
}
BENCHMARK(Loading)->Unit(benchmark::kMillisecond)->Iterations(1);

/// The goal is fenced in, so that the search goes over the whole grid.
void LongestPathSearch(benchmark::State& state) {
    CWorldMap grid;
    for (Vec2 fence : {Vec2{34, 35}, {36, 35}, {35, 34}, {35, 36}}) grid.SetMapAtt(fence, 0, false);
    for (auto _ : state) benchmark::DoNotOptimize(grid.GetPathFind({13, 13}, {35, 35}));
}
BENCHMARK(LongestPathSearch)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
