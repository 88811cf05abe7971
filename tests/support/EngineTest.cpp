/*
 * Gives each test a fresh director and moves it by explicit steps, so the test decides how much
 * time passes. Touches go in between steps, which let the scene react to them.
 */
#include "tests/support/EngineTest.h"

#include "engine/scene/Stage.h"

void EngineTest::SetUp() {
    Director::reset();
    scene = Scene::create();
    Director::runScene(scene);
    Director::step(0);
}

void EngineTest::TearDown() {
    scene = nullptr;
    Director::reset();
}

void EngineTest::frames(int count) {
    for (int i = 0; i < count; ++i) Director::step(1 / 60.0f);
}

void EngineTest::tap(Vec2 at, int finger) {
    Engine::get().touches.deliver(1);  // only the touches notice that this one comes a while after the last
    Input::touchBegan(finger, at);
    Input::touchEnded(finger, at);
    Director::step(0);
}

// With 5 steps from x 0 to x 100, the finger moves to 20, 40, 60, 80 and 100, one frame each. A
// further frame passes before the release and another after it.
void EngineTest::drag(Vec2 from, Vec2 to, int steps) {
    Input::touchBegan(0, from);
    for (int i = 1; i <= steps; ++i) {
        Director::step(1 / 60.0f);
        Input::touchMoved(0, from.lerp(to, static_cast<float>(i) / static_cast<float>(steps)));
    }
    Director::step(1 / 60.0f);
    Input::touchEnded(0, to);
    Director::step(1 / 60.0f);
}
