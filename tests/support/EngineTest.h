#pragma once

#include "engine/scene/Director.h"
#include "engine/scene/Input.h"
#include "engine/scene/Layer.h"

#include <gtest/gtest.h>

/// A test that steps the engine by hand, without a window: an empty scene runs when it begins.
class EngineTest : public testing::Test {
protected:
    void SetUp() override;
    void TearDown() override;

    /// So many frames of a sixtieth of a second.
    static void frames(int count);
    static void tap(Vec2 at, int finger = 0);
    static void drag(Vec2 from, Vec2 to, int steps = 5);

    RefPtr<Scene> scene;
};
