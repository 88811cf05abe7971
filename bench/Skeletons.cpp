/*
 * Measures skeletons on a crowd that is made up in code, written to a temporary folder and loaded
 * from there through Skeleton::create(). Crowd builds it in SetUp() and lets go of it in
 * TearDown(). In between, each round of a benchmark advances the figures by a sixtieth of a second
 * and then either draws them or asks for their bounding boxes.
 */
#include "engine/data/Documents.h"
#include "engine/data/Format.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"
#include "engine/services/Files.h"
#include "engine/skeleton/Skeleton.h"

#include <benchmark/benchmark.h>

#include <filesystem>

/// 40 figures of 15 bones that walk, every bone turned by keys of its own.
class Crowd : public benchmark::Fixture {
public:
    void SetUp(benchmark::State&) override {
        Value bones, slots, pictures, keys;
        for (int i = 0; i < 15; ++i) {
            std::string name = formatted("bone%d", i);
            Value bone = Value::map({{"name", name}, {"at", Value::list({3, 10})}});
            // Makes a binary tree of four levels: bones 1 and 2 hang on bone 0, and bones 13 and
            // 14 on bone 6.
            if (i > 0) bone.set("parent", formatted("bone%d", (i - 1) / 2));
            bones.add(bone);
            slots.add(Value::map({{"name", name}, {"bone", name}}));
            pictures.set({name, name, "picture"}, "part");
            // Nine keys from 0 to 0.8 seconds, rising from -40 to 30. The last one is -40 again
            // like the first, so the repeated walk doesn't jump where it starts over.
            for (int key = 0; key <= 8; ++key)
                keys.add({name, "turn"}, Value::list({key * 0.1, key % 8 * 10 - 40, "smooth"}));
        }
        Value skeleton = Value::map({{"bones", bones}, {"slots", slots}, {"pictures", pictures}});
        skeleton.set({"animations", "walk", "bones"}, keys);

        auto folder = std::filesystem::temp_directory_path() / "skeleton_bench";
        std::filesystem::create_directories(folder);
        Files::setSearchFolders({folder.string()});
        Files::write((folder / "crowd.json").string(), writeJson(skeleton));
        Files::write((folder / "crowd.atlas").string(), "texture crowd.png\n0 0 16 24 part\n");
        // The atlas names crowd.png, but no such file is written; the texture has to be known
        // under that name before the figures are created.
        Pictures::addTexture("crowd.png", Texture::fromImage(Image::filled(64, 64, {})));

        scene = Scene::create();
        for (int i = 0; i < 40; ++i) {
            auto figure = Skeleton::create("crowd");
            figure->setPosition(static_cast<float>(i * 30), 300);
            figure->play(0, "walk", true);
            // Shifts each figure in time, so that they don't all stand in the same pose: figure 10
            // begins 0.7 seconds in.
            figure->advance(static_cast<float>(i) * 0.07f);
            scene->addChild(figure);
            figures.push_back(figure);
        }
        // Only after the loop, because the figures are created from these files.
        std::filesystem::remove_all(folder);
        Director::runScene(scene);
        Director::step(0);
    }
    void TearDown(benchmark::State&) override {
        // The library uses the same fixture object for repeated runs. Without this, the next
        // SetUp() would add its 40 figures to the old ones.
        figures.clear();
        scene = nullptr;
        Director::reset();
    }

    RefPtr<Node> scene;
    std::vector<RefPtr<Skeleton>> figures;
};

BENCHMARK_F(Crowd, AnimateAndDraw)(benchmark::State& state) {
    Renderer renderer;
    for (auto _ : state) {
        renderer.clear();
        for (Skeleton* figure : figures) {
            figure->advance(1 / 60.0f);
            figure->draw(renderer, figure->localTransform());
        }
        // Overwritten every round, so it shows the corners of the last frame and not a sum.
        state.counters["corners"] = renderer.finish().vertices;
    }
}

BENCHMARK_F(Crowd, BoundingBoxes)(benchmark::State& state) {
    for (auto _ : state)
        for (Skeleton* figure : figures) {
            figure->advance(1 / 60.0f);
            benchmark::DoNotOptimize(figure->boundingBox());
        }
}

BENCHMARK_MAIN();
