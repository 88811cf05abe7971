/*
 * Times a frame of a scene that holds one kind of widget, with an empty scene as the base for
 * comparison. A benchmark puts its widget into the new scene from `emptyScene`, then steps, draws
 * and finishes frame after frame with one renderer. The director is shared by all of them, which
 * is why making a scene begins with a reset.
 */
#include "Classes/Components/Menu/ActingButtonItem.h"
#include "Classes/Components/Menu/CLeadTimer.h"
#include "Classes/Components/Menu/RScrollViewController.h"
#include "Classes/ShatteredSprite/ShatteredSprite.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"

#include <benchmark/benchmark.h>

// The widgets that work in every frame: one frame with each, from the director's step to the list of commands.

namespace {

// The caller gets a plain pointer, good only as long as the director keeps the scene. The step of
// zero seconds runs before anything is added or timed.
Node* emptyScene() {
    Director::reset();
    auto scene = Scene::create();
    Director::runScene(scene);
    Director::step(0);
    return scene;
}

void playFrame(Renderer& renderer) {
    Director::step(1 / 60.0f);
    // The renderer is used again for each frame, so it is cleared before the scene is drawn into
    // it.
    renderer.clear();
    Director::draw(renderer);
    benchmark::DoNotOptimize(renderer.finish());
}

void playFrames(benchmark::State& state) {
    Renderer renderer;
    for (auto _ : state) playFrame(renderer);
}

void Nothing(benchmark::State& state) {
    emptyScene();
    playFrames(state);
}

void GaugeOfPointsCountingDown(benchmark::State& state) {
    game().heroList = {make<CHeroData>()};
    game().currentHero = game().heroList.front();
    // The current hero is taken from the list, so that both refer to the same object and the
    // values set below hold for either.
    game().currentHero->maxActingPoints = 100;
    game().currentHero->lastActingTime = game().GetGameTime();
    ActingButtonItem::createWithParentNode(emptyScene(), -1, ActingButtonItem::UiType::Acting, {}, {.name = "Gauge"});
    playFrames(state);
}

void LeadTimer(benchmark::State& state) {
    auto timer = CLeadTimer::createWithLeadTimeSec(3600);
    emptyScene()->addChild(timer);
    timer->startTimer(game().GetGameTime());
    playFrames(state);
}

void MostShatteredPieces(benchmark::State& state) {
    // The picture is filled in memory, so the benchmark needs no file.
    auto picture = Sprite::withTexture(Texture::fromImage(Image::filled(Width, Height, {})));
    constexpr int cells = ShatteredSprite::maxCells;
    emptyScene()->addChild(
        ShatteredSprite::shatterWithSprite(picture, cells, cells, 0, 0.1f, ShatteredSprite::Flight::Radial));
    playFrames(state);
}

void DraggedMapOf200Items(benchmark::State& state) {
    auto map = RScrollViewController::create();
    map->setScrollViewSize({Width, Height});
    map->setScrollViewContentSize({2 * Width, Height});
    // Items 10 wide stand 12 apart, the last at 199 * 12 = 2388.
    for (int i = 0; i < 200; ++i) {
        auto item = make<RScrollViewItem>();
        item->setContentSize({10, 10});
        item->setPosition(static_cast<float>(i * 12), 0);
        map->addScrollViewItem(item);
    }
    emptyScene()->addChild(map->getScrollView());
    // The finger goes down once and is not lifted, so all frames belong to one drag.
    Input::touchBegan(0, {MidX, MidY});
    Renderer renderer;
    int frame = 0;
    for (auto _ : state) {
        // The finger moves left by one a frame as far as MidX - 299, and in frame 300 leaps back
        // to MidX.
        Input::touchMoved(0, {static_cast<float>(MidX - ++frame % 300), MidY});
        playFrame(renderer);
    }
}

BENCHMARK(Nothing);
BENCHMARK(GaugeOfPointsCountingDown);
BENCHMARK(LeadTimer);
BENCHMARK(MostShatteredPieces);
BENCHMARK(DraggedMapOf200Items);

}  // namespace

int main(int argc, char** argv) {
    // No pictures are loaded, and the log would name each.
    setLogSink([](std::string_view) {});
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    // The last benchmark leaves its scene with the director, which lets go of it here, before
    // `main` returns.
    Director::reset();
}
