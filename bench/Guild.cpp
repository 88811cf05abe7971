#include "Classes/Components/Guild/hall/CGuildObjectInfoNode.h"
#include "Classes/Components/Guild/mercenaries/CGuildMercLayer.h"
#include "Classes/Components/Guild/mercenaries/CMercListPopupLayer.h"
#include "Classes/Components/Guild/skills/CGuildSkillLayer.h"
#include "Classes/Components/Guild/store/CGuildStoreLayer.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "desktop/session/GameSession.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/ui/TableView.h"
#include "localserver/world/World.h"

#include <benchmark/benchmark.h>

// The screens of a guild with 50 members. A view should be drawn, and its list filled, in less than 16 ms each; a frame
// of scrolling should take less than 1 ms, and the label over the hall less than a microsecond.

namespace {

using namespace Office;

constexpr int memberCount = 50;

/// Logs in and plays these lines.
bool enter(GameSession& session, benchmark::State& state, const std::string& lines) {
    setLogSink([](std::string_view) {});
    session.launch();
    session.servers().game.changeAccount([](Server::World& world) {
        Server::Stored::Guild& guild = world.account.guild;
        guild.level = 7;
        for (int id = 2200; guild.members.size() < memberCount; ++id) guild.members.push_back({.id = id, .score = id});
        world.account.membership.skills = {{1, world.now + 7200}, {2, world.now + 3000}, {3, world.now + 900}};
    });
    if (session.play("include ToTheVillage.play\n" + lines)) return true;
    state.SkipWithError("the screen can't be reached");
    return false;
}

TableView* tableBelow(Node* node) {
    if (auto* table = dynamic_cast<TableView*>(node)) return table;
    for (Node* child : node->children())
        if (TableView* table = child->isVisible() ? tableBelow(child) : nullptr) return table;
    return nullptr;
}

/// Measures a step with the list of a view, with a frame between the rounds.
void measureList(benchmark::State& state, void (*step)(TableView* table)) {
    GameSession session({.account = "GuildMaster"});
    if (!enter(session, state, "office " + std::to_string(state.range(0)) + "\nwait 2")) return;
    RefPtr<TableView> table = tableBelow(office().getBGLayer());
    if (!table || table->innerSize().height < 2 * table->height())
        return state.SkipWithError("the view has no long list");
    for (auto _ : state) {
        step(table);
        state.PauseTiming();
        session.play("wait 0.02");
        state.ResumeTiming();
    }
}

/// Up to its request; the rows that come with the reply are `fillList`.
void openView(benchmark::State& state) {
    GameSession session({.account = "GuildMaster"});
    if (!enter(session, state, "office 29")) return;
    for (auto _ : state) {
        office().showView(static_cast<OfficeView>(state.range(0)));
        state.PauseTiming();
        session.play("wait 0.5");
        state.ResumeTiming();
    }
}

void fillList(benchmark::State& state) {
    measureList(state, [](TableView* table) { table->reload(); });
}

/// One frame of a quick drag; about every fifth brings a new row.
void scrollList(benchmark::State& state) {
    measureList(state, [](TableView* table) { table->setOffset(table->offset() + Vec2{0, 20}); });
}

void hallLabelFrame(benchmark::State& state) {
    GameSession session({.account = "GuildMaster"});
    if (!enter(session, state, "expect HallEmblem")) return;
    auto* label =
        dynamic_cast<CGuildObjectInfoNode*>(Director::runningScene()->findBelow<Node>("HallEmblem")->parent());
    for (auto _ : state) label->updateState();
}

/// A tab of the guild's home, up to its request.
template <class Tab>
void openTab(benchmark::State& state) {
    GameSession session({.account = "GuildMaster"});
    if (!enter(session, state, "office 15\nwait 1")) return;
    for (auto _ : state) {
        RefPtr<Tab> tab = Tab::create();
        office().getBGLayer()->addChild(tab);
        state.PauseTiming();
        session.play("wait 0.5");
        tab->removeFromParent();
        state.ResumeTiming();
    }
}

/// With fifty cards to choose from.
void chooseCardToLend(benchmark::State& state) {
    GameSession session({.account = "GuildMaster"});
    if (!enter(session, state, "office 15\nwait 1")) return;
    for (auto _ : state) {
        GuildLayer::CMercListPopupLayer::show({})->close();
        Ref::releaseUnowned();
    }
}

void everyView(benchmark::internal::Benchmark* run) {
    using enum OfficeView;
    for (OfficeView view : {GuildJoin, GuildRanking, GuildSetup, GuildCommunity, GuildManager, GuildEmblem,
                            GuildWarChoice, GuildWar, GuildRaid})
        run->Arg(static_cast<int>(view));
}

void listsOfFifty(benchmark::internal::Benchmark* run) {
    for (OfficeView view : {OfficeView::GuildRanking, OfficeView::GuildCommunity, OfficeView::GuildWar})
        run->Arg(static_cast<int>(view));
}

}  // namespace

BENCHMARK(openView)->Apply(everyView)->Iterations(30)->Unit(benchmark::kMillisecond);
BENCHMARK(fillList)->Apply(listsOfFifty)->Iterations(30)->Unit(benchmark::kMillisecond);
BENCHMARK(scrollList)->Apply(listsOfFifty)->Iterations(200)->Unit(benchmark::kMillisecond);
BENCHMARK(openTab<GuildLayer::CGuildMercLayer>)->Iterations(30)->Unit(benchmark::kMillisecond);
BENCHMARK(openTab<GuildLayer::CGuildSkillLayer>)->Iterations(30)->Unit(benchmark::kMillisecond);
BENCHMARK(openTab<GuildLayer::CGuildStoreLayer>)->Iterations(30)->Unit(benchmark::kMillisecond);
BENCHMARK(chooseCardToLend)->Iterations(30)->Unit(benchmark::kMillisecond);
BENCHMARK(hallLabelFrame)->Iterations(100'000);

BENCHMARK_MAIN();
