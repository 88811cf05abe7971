#include "Classes/data/CGlobalData.h"
#include "Classes/data/CInitManager.h"
#include "bench/Ratios.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"

// What it costs each frame to look whether a new day has begun.

namespace {

void frame(benchmark::State& state) {
    Director::reset();
    Director::runScene(Scene::create());
    if (state.range(0)) CInitManager::getInstance()->init();
    for (auto _ : state) Director::step(1 / 60.0f);
    CInitManager::destroyInstance();
}

BENCHMARK(frame)->Arg(0)->Arg(1);

}  // namespace

int main(int argc, char** argv) {
    benchmark::Initialize(&argc, argv);
    setLogSink([](std::string_view) {});
    Ratios ratios;
    benchmark::RunSpecifiedBenchmarks(&ratios);
    ratios.print("frame/1", "frame/0");
}
