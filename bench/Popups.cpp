/*
 * Times the village's pop-ups, one per benchmark, in a session that has first been played into the
 * village. They share popup(), which takes two member functions of CPopViewLayer, one that opens
 * and one that closes the same pop-up, and calls them in turn on a single host.
 */
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/data/state/CGlobalData.h"
#include "desktop/session/GameSession.h"
#include "engine/base/Log.h"

#include <benchmark/benchmark.h>

// The village's pop-ups, opened and closed with their sheets and pictures.

namespace {

using Entry = void (CPopViewLayer::*)();

void popup(benchmark::State& state, Entry open, Entry close) {
    GameSession session({.account = "Veteran"});
    setLogSink([](std::string_view) {});
    session.launch();
    if (!session.play("include ToTheVillage.play")) return state.SkipWithError("there is no village");
    CPopViewLayer* host = game().popViewLayer;
    for (auto _ : state) {
        (host->*open)();
        (host->*close)();
        // Belongs to the timed round, so that each round bears the cost of its own cleaning up and
        // leaves nothing to the next.
        Ref::releaseUnowned();
    }
}

}  // namespace

BENCHMARK_CAPTURE(popup, battleLog, &CPopViewLayer::initBattleBook, &CPopViewLayer::closeBattleBook)
    ->Iterations(30)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(popup, friends, &CPopViewLayer::initFriendManager, &CPopViewLayer::closeFriend)
    ->Iterations(30)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(popup, roulette, &CPopViewLayer::initRoulette, &CPopViewLayer::closeRoulette)
    ->Iterations(30)
    ->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
