#include "engine/draw/Window.h"

#include "engine/scene/Application.h"
#include "tests/support/EngineTest.h"

namespace {

class WindowTest : public EngineTest {};

struct ShortGame : Application {
    explicit ShortGame(bool starts) : starts(starts) {}
    bool launched() override {
        Director::runScene(scene);
        scene->schedule("count", 0, [this](float seconds) {
            EXPECT_LE(seconds, 0.1f);
            if (++frames == 3) Director::end();
        });
        return starts;
    }

    bool starts;
    int frames = 0;
    RefPtr<Scene> scene = Scene::create();
};

TEST_F(WindowTest, RunsTheGameUntilItEnds) {
    ShortGame game(true);
    EXPECT_TRUE(Window::run(game));
    EXPECT_EQ(game.frames, 3);
}

TEST_F(WindowTest, EndsAtOnceWhenTheGameCannotStart) {
    ShortGame game(false);
    EXPECT_FALSE(Window::run(game));
    EXPECT_EQ(game.frames, 0);
}

}  // namespace
