/*
 * Builds a village in code, lets the director step and draw it, and compares the time with that of
 * a plain loop over the same number of corners. villageFrame installs a drawing callback that
 * fills a renderer and keeps its statistics in lastStats. bareLoop takes its size from those
 * statistics, so a village has to run before it. At the end, main prints both villages as ratios
 * to the loop, with the counts of the last drawn frame.
 */
#include "bench/Ratios.h"
#include "engine/data/Documents.h"
#include "engine/data/Format.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"
#include "engine/services/Files.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"

#include <benchmark/benchmark.h>

#include <cstdio>
#include <filesystem>

// A village: 3,000 pictures from four sheets mixed in drawing order, 200 texts and 40 walking figures of 15 bones. A
// frame is measured from the director's step to the finished list of commands, while the village stands still and while
// the player drags it. Beside it, a loop that only transforms and writes as many corners.

namespace {

constexpr int pictures = 3000;
constexpr int texts = 200;
constexpr int figures = 40;
constexpr int bones = 15;

// Scatters by remainders instead of chance, so every run has the same layout: 100 lands at (120,
// 590). x stays within 20 to 1219 and y within 10 to 689, and no place comes twice below 20,400.
Vec2 placeOf(int i) { return {static_cast<float>(i * 37 % 1200 + 20), static_cast<float>(i * 101 % 680 + 10)}; }

/// Every bone turns by keys of its own.
void loadFigure() {
    Value skeleton;
    for (int i = 0; i < bones; ++i) {
        std::string name = formatted("bone%d", i);
        Value bone = Value::map({{"name", name}, {"at", Value::list({3, 10})}});
        // The bones form a binary tree in which a parent comes before its children: bone 14 hangs
        // from 6, that from 2, and that from 0, the root.
        if (i > 0) bone.set("parent", formatted("bone%d", (i - 1) / 2));
        skeleton.add({"bones"}, bone);
        skeleton.add({"slots"}, Value::map({{"name", name}, {"bone", name}}));
        skeleton.set({"pictures", name, name, "picture"}, "part");
        // Nine keys from 0 to 0.8 seconds. The turn climbs from -40 to 30 at key 7, and the
        // remainder brings key 8 back to -40, so the loop ends in the pose it starts with.
        for (int key = 0; key <= 8; ++key)
            skeleton.add({"animations", "walk", "bones", name, "turn"},
                         Value::list({key * 0.1, key % 8 * 10 - 40, "smooth"}));
    }
    auto folder = std::filesystem::temp_directory_path() / "drawing_bench";
    std::filesystem::create_directories(folder);
    Files::setSearchFolders({folder.string()});
    Files::write((folder / "villager.json").string(), writeJson(skeleton));
    Files::write((folder / "villager.atlas").string(), "texture villager.png\n0 0 16 24 part\n");
    // No picture file is written, so the texture is registered under the name the atlas uses,
    // before the figure is loaded.
    Pictures::addTexture("villager.png", Texture::fromImage(Image::filled(64, 64, {})));
    SkeletonData::load("villager");
    std::filesystem::remove_all(folder);
}

RefPtr<Node> makeVillage() {
    auto village = Node::create();
    std::vector<RefPtr<SpriteFrame>> frames;
    for (int sheet = 0; sheet < 4; ++sheet)
        frames.push_back(make<SpriteFrame>(Texture::fromImage(Image::filled(64, 64, {})), Rect(8, 8, 40, 30)));
    for (int i = 0; i < pictures; ++i) {
        // Neighbours in drawing order never share a sheet: the indices run 0, 3, 2, 1 and start
        // again.
        auto sprite = Sprite::withFrame(frames[i * 7 % 4]);
        sprite->setPosition(placeOf(i));
        if (i % 5 == 0) sprite->setScale(0.8f);
        village->addChild(sprite, i);
    }
    for (int i = 0; i < texts; ++i) {
        auto label = Label::create(formatted("Lv. %d/%d", i, texts), "", 18);
        label->setPosition(placeOf(i * 13));
        // Steps of 15 here and of 70 for the figures spread both through the pictures' 3,000
        // layers, instead of leaving them on top.
        village->addChild(label, i * 15);
    }
    loadFigure();
    for (int i = 0; i < figures; ++i) {
        auto figure = Skeleton::create("villager");
        figure->setPosition(placeOf(i * 71));
        figure->play(0, "walk", true);
        // Each figure starts 0.07 seconds further into its walk than the one before, so they don't
        // all move in step.
        figure->advance(static_cast<float>(i) * 0.07f);
        village->addChild(figure, i * 70);
    }
    return village;
}

Renderer::Stats lastStats;

void villageFrame(benchmark::State& state, bool isDragged) {
    auto scene = Scene::create();
    auto village = makeVillage();
    scene->addChild(village);
    Director::runScene(scene);
    Renderer renderer;
    Director::setDrawing([&] {
        renderer.clear();
        Director::draw(renderer);
        lastStats = renderer.finish();
    });
    // What only the first frames have to do is done before the clock runs.
    for (int i = 0; i < 3; ++i) Director::step(1 / 60.0f);
    int frame = 0;
    for (auto _ : state) {
        // The offset runs from 1 to 19, then 0, and so differs from the last one in every frame.
        if (isDragged) village->setPosition(static_cast<float>(++frame % 20), 0);
        Director::step(1 / 60.0f);
    }
    // The callback refers to the local renderer, so it has to go before this function returns.
    Director::setDrawing(nullptr);
    Director::reset();
}

void restingVillage(benchmark::State& state) { villageFrame(state, false); }
void draggedVillage(benchmark::State& state) { villageFrame(state, true); }

void bareLoop(benchmark::State& state) {
    struct Quad {
        Transform world;
        Rect box;
        Rect texture;
        Color4 color;
        float slot;
    };
    // Four corners make a quad, so 14,000 of them would give 3,500 quads.
    std::vector<Quad> quads(static_cast<size_t>(lastStats.vertices / 4));
    for (size_t i = 0; i < quads.size(); ++i) {
        Vec2 place = placeOf(static_cast<int>(i));
        quads[i] = {{1, 0, 0, 1, place.x, place.y}, {0, 0, 40, 30}, {0.1f, 0.1f, 0.5f, 0.5f}, {}, 1};
    }
    std::vector<Vertex> corners(quads.size() * 4);
    for (auto _ : state) {
        Vertex* corner = corners.data();
        for (const auto& [world, box, texture, color, slot] : quads) {
            auto put = [&](float x, float y, float u, float v) {
                Vec2 place = world.apply(Vec2{x, y});
                *corner++ = {place.x, place.y, u, v, color, slot};
            };
            put(box.x, box.y, texture.x, texture.maxY());
            put(box.maxX(), box.y, texture.maxX(), texture.maxY());
            put(box.x, box.maxY(), texture.x, texture.y);
            put(box.maxX(), box.maxY(), texture.maxX(), texture.y);
        }
        benchmark::ClobberMemory();
    }
}

}  // namespace

// MinTime becomes part of a benchmark's name, and main looks the results up by that name: a change
// here needs the same change there.
BENCHMARK(restingVillage)->Unit(benchmark::kMicrosecond)->MinTime(1);
BENCHMARK(draggedVillage)->Unit(benchmark::kMicrosecond)->MinTime(1);
BENCHMARK(bareLoop)->Unit(benchmark::kMicrosecond)->MinTime(1);

int main(int argc, char** argv) {
    benchmark::Initialize(&argc, argv);
    Ratios ratios;
    benchmark::RunSpecifiedBenchmarks(&ratios);
    ratios.print("restingVillage/min_time:1.000", "bareLoop/min_time:1.000");
    ratios.print("draggedVillage/min_time:1.000", "bareLoop/min_time:1.000");
    std::printf("%d draw calls, %d corners\n", lastStats.drawCalls, lastStats.vertices);
}
