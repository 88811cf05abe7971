/*
 * Plays a session as far as the war office and then times single operations there, such as showing
 * a view, sorting a list or scrolling it. Each benchmark hands a step to measure(), which owns the
 * session and calls the step once a round with the benchmark's argument. The steps capture nothing
 * and reach the office through global functions, so they depend on the session that measure() has
 * set up. Some need a certain view; as long as it isn't there, a round opens it instead of doing
 * the usual work.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/office/armies/ArmyManagerView.h"
#include "Classes/office/detail/DetailOperations.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/equipment/ItemListState.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/lists/ArmySorting.h"
#include "Classes/office/lists/CArmyTableView.h"
#include "Classes/office/teams/CAttackManagerNode.h"
#include "desktop/session/GameSession.h"
#include "engine/base/Log.h"

#include <benchmark/benchmark.h>

// The war office of a player with 250 cards and 500 items. Drawing a view or the attack manager should take less than
// 16 ms, and sorting the cards and showing them less than 8 ms. The views' sheets are loaded by then.

namespace {

using namespace Office;

/// Measures a step in the office, with a frame between the rounds.
void measure(benchmark::State& state, void (*step)(int64_t argument)) {
    GameSession session({.account = "Collector"});
    // Drops the log, so that writing it doesn't add to the times.
    setLogSink([](std::string_view) {});
    session.launch();
    // The steps use office() without asking whether there is one, so a script that doesn't get
    // there has to end the benchmark here.
    if (!session.play("include ToTheVillage.play\noffice 29")) return state.SkipWithError("there is no office");
    for (auto _ : state) {
        step(state.range(0));
        // The clock stands still during the frame between, so what a step leaves for later is not
        // part of its time.
        state.PauseTiming();
        session.play("wait 0.05");
        state.ResumeTiming();
    }
}

void officeView(benchmark::State& state) {
    measure(state, [](int64_t view) { office().showView(static_cast<OfficeView>(view)); });
}

void officeFrame(benchmark::State& state) {
    measure(state, [](int64_t view) { office().initBG(static_cast<OfficeView>(view)); });
}

void attackManagerTab(benchmark::State& state) {
    measure(state, [](int64_t tab) {
        // drawAttackManager() takes no argument; the choice of the tab goes through the office's
        // field and must be set first.
        office().attackManagerTab = static_cast<AttackManagerTab>(tab);
        drawAttackManager();
    });
}

void sortAttackManager(benchmark::State& state) {
    measure(state, [](int64_t) {
        office().attackManagerTab = AttackManagerTab::Armies;
        // Draws the attack manager in a round that finds none, and sorts in the others.
        attackManager() ? ButtonArmySort() : drawAttackManager();
    });
}

void sortItems(benchmark::State& state) {
    measure(state, [](int64_t) {
        if (office().viewId != OfficeView::HeroManager) return office().showView(OfficeView::HeroManager);
        int& order = office().items().itemSortValue;
        // Goes through 0 to 5 and back to 0, so that no round sorts by the value of the round
        // before.
        order = (order + 1) % 6;
        doItemSort();
        drawItemList();
    });
}

void sortArmyManager(benchmark::State& state) {
    measure(state, [](int64_t filter) {
        if (!armyManager()) return office().showView(OfficeView::ArmyManager);
        office().armies().armyFilterType = static_cast<int>(filter);
        office().armies().armySortKey = ArmySortKey::Grade;
        // Flips the lowest bit, 0 to 1 and back, so that two rounds in a row never ask for the
        // same sorting.
        office().armies().armySortValue ^= 1;
        ButtonArmySort();
    });
}

/// One frame of a quick drag, which should take less than 1 ms; every eighth brings a new row.
void scrollArmyManager(benchmark::State& state) {
    measure(state, [](int64_t) {
        if (!armyManager()) return office().showView(OfficeView::ArmyManager);
        TableView* table = armyManager()->table()->tableView();
        // With 20 units a round, eight rounds make 160, the height after which another row comes
        // in.
        table->setOffset(table->offset() + Vec2{0, 20});
    });
}

void openArmyDetail(benchmark::State& state) {
    // Takes the last entry, so the list must not be empty.
    measure(state, [](int64_t) { openViewArmyInfo(game().armyList.back()); });
}

void everyView(benchmark::internal::Benchmark* run) {
    // Each number becomes a benchmark of its own, with a session of its own, and reaches the step
    // as the view to show.
    for (int view : {1, 2, 3, 4, 5, 8, 9, 10, 21, 22, 26, 27, 31, 32, 33, 34, 36}) run->Arg(view);
}

}  // namespace

// A fixed number of rounds spares the library its trial runs, each of which would launch another
// session.
BENCHMARK(officeFrame)->Arg(34)->Iterations(30)->Unit(benchmark::kMillisecond);
BENCHMARK(openArmyDetail)->Arg(0)->Iterations(30)->Unit(benchmark::kMillisecond);
BENCHMARK(sortItems)->Arg(0)->Iterations(30)->Unit(benchmark::kMillisecond);
BENCHMARK(officeView)->Apply(everyView)->Iterations(30)->Unit(benchmark::kMillisecond);
BENCHMARK(attackManagerTab)->DenseRange(1, 2)->Iterations(30)->Unit(benchmark::kMillisecond);
BENCHMARK(sortAttackManager)->Arg(0)->Iterations(30)->Unit(benchmark::kMillisecond);
BENCHMARK(sortArmyManager)->Arg(2)->Arg(999)->Iterations(30)->Unit(benchmark::kMillisecond);
BENCHMARK(scrollArmyManager)->Arg(0)->Iterations(200)->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
