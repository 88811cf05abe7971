/*
 * Measures how long frames of a large battle take, using a real game session instead of a mock.
 * Battle launches the session, sets up a sample battle, fills both sides and redirects the
 * director's drawing into its own renderer. Two benchmarks then time steady fighting and marching
 * at 50 and 200 units, and a third looks for the single slowest frame around deployments and
 * skills. At the end main compares the large runs with the small ones.
 */
#include "Classes/battle/field/Placement.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/data/state/CGlobalData.h"
#include "bench/Measuring.h"
#include "bench/Ratios.h"
#include "desktop/session/GameSession.h"
#include "desktop/session/SampleBattle.h"
#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Director.h"

// Two armies of the sample team's cards, in which nobody dies. A frame is measured from the director's step to the
// finished list of commands. With 200 units it should take less than 1.5 ms, and at most 6 times as long as with 50; no
// frame with a deployment or a skill should take more than 8 ms.

namespace {

constexpr float frameSeconds = 1 / 60.0f;

// The constructor returns early when a script fails, which leaves scene null. Whoever creates a
// Battle must check scene before using it.
class Battle : public GameSession {
public:
    /// The armies stand so far apart.
    Battle(int units, float gap) : GameSession({.account = "Veteran"}) {
        // Log lines are dropped so that writing them does not add to the measured frames.
        setLogSink([](std::string_view) {});
        launch();
        if (!play("include ToTheVillage.play")) return;
        useSampleTeam({});
        prepareSampleBattle({BattleMode::NoReport});
        CBattleInfo& record = *::game().battleInfo;
        record.enemyArmies = record.armies;
        record.mapSize = 3600;
        record.timeLimit = 9999;
        pushBattle();
        if (!play("status play")) return;
        scene = ::game().battleScene;
        scene->sides.enemy.populationLimit = 0;
        // Units go to the two sides in turn, and each pair shares a number: 200 units give 100 per
        // side, numbered 0 to 99.
        for (int i = 0; i < units; ++i) addUnit(bothSides[i % 2], i / 2, gap);
        Director::setDrawing([this] {
            renderer_.clear();
            Director::draw(renderer_);
            drawCalls = renderer_.finish().drawCalls;
        });
    }
    // The drawing function holds a pointer to this object and must not outlive it.
    ~Battle() { Director::setDrawing({}); }

    /// Answers how many milliseconds the longest has computed.
    static double step(int frames, const std::function<void()>& first = [] {}) {
        double longest = 0;
        for (int i = 0; i < frames; ++i) {
            // CPU time of this thread, so waiting and other processes do not lengthen a frame.
            const double start = millisecondsOf(CLOCK_THREAD_CPUTIME_ID);
            // Runs inside the first frame's measurement, so the cost of the deployment or skill
            // itself counts too.
            if (i == 0) first();
            Director::step(frameSeconds);
            longest = std::max(longest, millisecondsOf(CLOCK_THREAD_CPUTIME_ID) - start);
        }
        return longest;
    }

    WeakPtr<kelMorBattleScene> scene;
    int drawCalls = 0;

private:
    void addUnit(Side side, int number, float gap) {
        constexpr int nobles = 3;
        const std::vector<_WAR_UNIT_INFO>& deck = scene->decks[side];
        auto size = static_cast<int>(deck.size());
        // The last three cards are used once per side; further units repeat the others. With 10
        // cards, number 12 gives 12 % 7 = 5. Repeating needs a deck of more than three cards.
        int index = number < size ? number : number % (size - nobles);
        // Each unit stands 3 further back than the one before. Heights jump by 7 within a band of
        // 60, so 60 units pass before one repeats: number 10 gets 70 % 60 = 10 above the lowest
        // lane.
        auto back = static_cast<float>(number * 3), y = static_cast<float>(Lane::lowest + number * 7 % 60);
        // With the gap of 2400, number 99 stands at 303 for the player and at 3297 for the enemy,
        // both inside the map size of 3600.
        Vec2 place{side == Side::Player ? 600 - back : 600 + gap + back, y};
        Vec2 goal{side == Side::Player ? static_cast<float>(scene->mapWidth) : 0, y};
        CBattleUnit* unit = scene->placement->addArmy(deck[index], side, index, {place, goal});
        // Enough that nobody dies and the load stays even, while damage still shows as hp below
        // maxHp.
        unit->hp = unit->maxHp = 1'000'000'000;
    }

    Renderer renderer_;
};

void frame(benchmark::State& state, float gap, int framesBefore) {
    Battle battle(static_cast<int>(state.range(0)), gap);
    if (!battle.scene) return state.SkipWithError("there is no battle");
    // Steps outside the measured loop let the armies get going: 300 frames are 5 seconds of
    // battle, 60 are one.
    Battle::step(framesBefore);
    for (auto _ : state) Director::step(frameSeconds);
    // Frames of a battle that has ended would be cheaper and spoil the average, so such a run is
    // reported as an error.
    if (battle.scene->battleStatus != BattleStatus::Play) return state.SkipWithError("the battle has stopped");
    state.counters["draw_calls"] = battle.drawCalls;
    state.counters["wounded"] = static_cast<double>(
        std::ranges::count_if(battle.scene->units, [](const CBattleUnit* unit) { return unit->hp < unit->maxHp; }));
}
void Fighting(benchmark::State& state) { frame(state, 100, 300); }
// The fixed count of 1200 frames is 20 seconds of battle. It is part of the benchmark's name,
// which main looks up.
BENCHMARK(Fighting)->Arg(50)->Arg(200)->Unit(benchmark::kMillisecond)->Iterations(1200);
/// Who walks searches and steers in every frame.
void Marching(benchmark::State& state) { frame(state, 2400, 60); }
BENCHMARK(Marching)->Arg(50)->Arg(200)->Unit(benchmark::kMillisecond)->Iterations(480);

void LongestFrames(benchmark::State& state) {
    Battle battle(200, 100);
    if (!battle.scene) return state.SkipWithError("there is no battle");
    kelMorBattleScene& scene = *battle.scene;
    scene.placement->letHeroWalkIn(350);
    scene.myHero->hp = scene.myHero->maxHp = 1'000'000'000;
    scene.sides.player.populationLimit = 999;
    double deployment = 0, skill = 0;
    for (auto _ : state) {
        // Each card of the player's deck is deployed once and watched for 30 frames, half a
        // second.
        for (int index = 0; index < std::ssize(scene.decks.player); ++index)
            deployment = std::max(deployment, Battle::step(30, [&] { scene.placement->setMyArmy(index); }));
        for (int index : {0, 1}) {
            auto cast = [&] { scene.heroes->doActHeroSK(index, scene.heroes->heroSkills.player[index], Side::Player); };
            // Three seconds per skill, so that slow frames later in its course are caught as well.
            skill = std::max(skill, Battle::step(180, cast));
        }
    }
    // The benchmark's own time covers the whole series, so the longest frames are reported as
    // counters.
    state.counters["ms_at_a_deployment"] = deployment;
    state.counters["ms_at_a_skill"] = skill;
}
BENCHMARK(LongestFrames)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace

int main(int count, char** arguments) {
    benchmark::Initialize(&count, arguments);
    Ratios ratios;
    benchmark::RunSpecifiedBenchmarks(&ratios);
    // These names must match the registered ones exactly, so a changed argument or iteration count
    // has to be changed here too.
    ratios.print("Fighting/200/iterations:1200", "Fighting/50/iterations:1200");
    ratios.print("Marching/200/iterations:480", "Marching/50/iterations:480");
}
