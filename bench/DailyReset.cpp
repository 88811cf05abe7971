#include "Classes/data/state/CInitManager.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"

#include <benchmark/benchmark.h>

// What it costs each frame to look whether a new day has begun.

namespace {

void emptyFrame(benchmark::State& state, bool looksForNewDays) {
    Director::reset();
    Director::runScene(Scene::create());
    if (looksForNewDays) CInitManager::getInstance()->init();
    for (auto _ : state) Director::step(1 / 60.0f);
    CInitManager::destroyInstance();
}

BENCHMARK_CAPTURE(emptyFrame, alone, false);
BENCHMARK_CAPTURE(emptyFrame, looksForNewDays, true);

}  // namespace

BENCHMARK_MAIN();
