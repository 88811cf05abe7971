#include "Classes/data/state/CGlobalData.h"
#include "Classes/shop/market/CShopLayer.h"
#include "desktop/session/GameSession.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"

#include <benchmark/benchmark.h>

// The market. Listing a page should fit into a frame, and following the draws' clocks should cost next to nothing.

namespace {

void measure(benchmark::State& state, void (*step)(CShopLayer& shop)) {
    GameSession session({.account = "Veteran"});
    setLogSink([](std::string_view) {});
    session.launch();
    if (!session.play(formatted("include ToTheVillage.play\nopen %d\nwait 1", state.range(0))))
        return state.SkipWithError("there is no shop");
    for (auto _ : state) step(*game().shopLayer);
}

void shopPage(benchmark::State& state) {
    measure(state, [](CShopLayer& shop) { shop.drawStore(); });
}

void shopFrame(benchmark::State& state) {
    measure(state, [](CShopLayer& shop) { shop.update(1.0f / 60); });
}

}  // namespace

// By the village's numbers for cash, draws, decorations and packages.
BENCHMARK(shopPage)->Arg(300)->Arg(304)->Arg(307)->Arg(310)->Iterations(30)->Unit(benchmark::kMillisecond);
BENCHMARK(shopFrame)->Arg(304)->Iterations(10'000)->Unit(benchmark::kMicrosecond);

BENCHMARK_MAIN();
