/*
 * Steps a scene of acting nodes and, as the yardstick, runs a plain loop over equally many heap
 * objects. Both take their sizes from the same two constants, so they stay comparable when one of
 * these changes. movingNodes works through Director's shared state and therefore resets it before
 * and after its run. main prints how many times as long a step takes as the loop.
 */
#include "bench/Ratios.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"

#include <benchmark/benchmark.h>
#include <memory>
#include <vector>

// 5,000 nodes under 100 parents, all moving by actions: what a frame costs until every place and the drawing order are
// up to date. Beside it, a loop that writes nothing but position and matrix into the same separately allocated nodes.

namespace {

constexpr int parents = 100;
constexpr int childrenEach = 50;

void movingNodes(benchmark::State& state) {
    Director::reset();
    auto scene = Scene::create();
    for (int p = 0; p < parents; ++p) {
        auto parent = Node::create();
        scene->addChild(parent);
        for (int c = 0; c < childrenEach; ++c) {
            auto node = Node::create();
            // The second argument runs from 0 to 6 and starts again: child 7 gets 0 right after
            // child 6 got 6, so the children don't arrive in ascending order.
            parent->addChild(node, c % 7);
            // With 1e9 seconds no action ends while the benchmark runs. The speed is 1 unit a
            // second to the side and 0.5 upwards.
            node->run(act::moveBy(1e9f, {1e9f, 5e8f}));
        }
    }
    Director::runScene(scene);
    Renderer renderer;
    Director::setDrawing([&] {
        renderer.clear();
        Director::draw(renderer);
    });
    // One step before the loop keeps the setting up of the first frame out of the times.
    Director::step(0);
    for (auto _ : state) Director::step(1 / 60.0f);
    // The callback refers to the local renderer, so it has to go before this function returns.
    Director::setDrawing(nullptr);
    Director::reset();
}

void bareLoop(benchmark::State& state) {
    struct Bare {
        Vec2 position, start, distance;
        Transform world;
        // Fills Bare up to about the size of a Node, so that the loop meets memory spread out in
        // the same way. Node must be larger than the members above together.
        char rest[sizeof(Node) - 3 * sizeof(Vec2) - sizeof(Transform)];
    };
    std::vector<std::unique_ptr<Bare>> nodes;
    for (int i = 0; i < parents * childrenEach; ++i) {
        nodes.push_back(std::make_unique<Bare>());
        nodes.back()->distance = {1e9f, 5e8f};
    }
    std::vector<Transform> parentsWorld(parents);
    float part = 0;
    for (auto _ : state) {
        // The share of the way covered in a frame: a sixtieth of a second out of 1e9. Times a
        // distance of 1e9 this moves a node by 1/60 unit, as the action does.
        part += 1e-9f / 60;
        for (size_t i = 0; i < nodes.size(); ++i) {
            Bare& node = *nodes[i];
            node.position = node.start + node.distance * part;
            // Nodes 0 to 49 belong to parent 0, and node 4,999 to parent 99.
            node.world = parentsWorld[i / childrenEach] * Transform{1, 0, 0, 1, node.position.x, node.position.y};
        }
        // Makes the compiler assume that the memory is read, or it could drop the writes.
        benchmark::ClobberMemory();
    }
}

}  // namespace

BENCHMARK(movingNodes)->Unit(benchmark::kMicrosecond);
BENCHMARK(bareLoop)->Unit(benchmark::kMicrosecond);

int main(int argc, char** argv) {
    benchmark::Initialize(&argc, argv);
    Ratios ratios;
    benchmark::RunSpecifiedBenchmarks(&ratios);
    ratios.print("movingNodes", "bareLoop");
}
