#include "Classes/app/GameStatus.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/replies/CardReplies.h"
#include "Classes/net/replies/Dispatch.h"
#include "Classes/net/wire/Packing.h"
#include "Classes/net/wire/RequestQueue.h"
#include "bench/Measuring.h"
#include "bench/Ratios.h"
#include "desktop/script/Screen.h"
#include "desktop/session/GameSession.h"
#include "engine/base/Log.h"
#include "engine/data/Documents.h"

// An account of 250 cards and 500 items. From the touch on the title until it is loaded, the game should compute for
// less than 0.3 seconds, and for no more than 16 ms in a frame. Applying its largest reply, the cards, should take at
// most twice as long as reading it: all in all three times as long.

namespace {

GameSession* session;
HttpResponse cards;

/// Without the waiting for the server.
double secondsComputed() { return millisecondsOf(CLOCK_THREAD_CPUTIME_ID) / 1000; }

void sendAndKeepCards(HttpRequest& request) {
    if (request.address.ends_with("GetArmyCard")) request.always = [](const HttpResponse& reply) { cards = reply; };
    request.send();
}

void fromTouchToVillage(benchmark::State& state) {
    RequestQueue::setTransport(sendAndKeepCards);
    if (!session->play("include TouchTheTitle.play")) return state.SkipWithError(session->script().failure().c_str());
    for (auto _ : state) {
        double total = 0, longest = 0;
        for (int frames = 0; GameStatus != G_STATUS_LOADING; ++frames) {
            if (frames > 60 * 60) return state.SkipWithError("the login doesn't end");
            double start = secondsComputed();
            session->game().frame();
            Screen::arrange();
            double taken = secondsComputed() - start;
            total += taken;
            longest = std::max(longest, taken);
        }
        state.SetIterationTime(total);
        state.counters["longest_frame_ms"] = longest * 1000;
    }
}
BENCHMARK(fromTouchToVillage)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

void readCards(benchmark::State& state) {
    for (auto _ : state) {
        ServerReply reply{Command::GetArmyCard, 0, game()};
        reply.record = fromBase64(readJson(cards.body)["MSG"].text());
        benchmark::DoNotOptimize(reply.read<ArmyListReply>());
        Ref::releaseUnowned();
    }
}
BENCHMARK(readCards)->Unit(benchmark::kMicrosecond);

void readAndApplyCards(benchmark::State& state) {
    for (auto _ : state) {
        game().armyList.clear();
        game().stageRewardInfo->armies.clear();
        httpGetData(Command::GetArmyCard, cards, {});
        Ref::releaseUnowned();
    }
    state.counters["cards"] = static_cast<double>(game().armyList.size());
}
BENCHMARK(readAndApplyCards)->Unit(benchmark::kMicrosecond);

}  // namespace

int main(int count, char** values) {
    benchmark::Initialize(&count, values);
    setLogSink([](std::string_view) {});
    GameSession collector({.account = "Collector"});
    collector.launch();
    session = &collector;
    Ratios ratios;
    benchmark::RunSpecifiedBenchmarks(&ratios);
    ratios.print("readAndApplyCards", "readCards");
    cards = {};
}
