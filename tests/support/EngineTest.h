#pragma once

#include "engine/scene/Director.h"
#include "engine/scene/Input.h"
#include "engine/scene/Layer.h"

#include <gtest/gtest.h>

/// A test that steps the engine by hand, without a window: an empty scene runs when it begins.
class EngineTest : public testing::Test {
protected:
    void SetUp() override {
        Director::reset();
        scene = Scene::create();
        Director::runScene(scene);
        Director::step(0);
    }
    void TearDown() override {
        scene = nullptr;
        Director::reset();
    }

    /// So many frames of a sixtieth of a second.
    static void frames(int count) {
        for (int i = 0; i < count; ++i) Director::step(1 / 60.0f);
    }
    static void tap(Vec2 at, int finger = 0) {
        Input::touchBegan(finger, at);
        Input::touchEnded(finger, at);
        Director::step(0);
    }
    static void drag(Vec2 from, Vec2 to, int steps = 5) {
        Input::touchBegan(0, from);
        for (int i = 1; i <= steps; ++i) {
            Director::step(1 / 60.0f);
            Input::touchMoved(0, from.lerp(to, static_cast<float>(i) / static_cast<float>(steps)));
        }
        Director::step(1 / 60.0f);
        Input::touchEnded(0, to);
        Director::step(1 / 60.0f);
    }

    RefPtr<Scene> scene;
};
