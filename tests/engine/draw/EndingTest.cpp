#include "engine/base/Background.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"
#include "engine/services/Http.h"
#include "engine/services/WebSocket.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <thread>

namespace {

using namespace std::chrono_literals;

std::atomic<int> frames = 0;  // that have begun

/// A game that draws, works and sends in every frame.
[[noreturn]] void play() {
    GraphicsDevice::open({.window = false});
    auto scene = Scene::create();
    scene->addChild(ColorLayer::create({255, 0, 0, 255}));
    Director::topNode()->addChild(scene);
    // The software graphics driver sets itself up in its first picture, and nobody can keep it standing at the end.
    GraphicsDevice::drawFrame();
    Director::runLater([] { frames = 1; });
    scene->schedule("Work", 0, {scene.get(), [] {
                                    ++frames;
                                    Background::run([] {}, [] {});
                                    auto request = HttpRequest::create(HttpRequest::Method::Get, "http://127.0.0.1:1/");
                                    request->retrySeconds = 10;
                                    request->send();
                                    WebSocket::create()->open("ws://127.0.0.1:1/");
                                }});
    while (true) Director::step(0.01f);
}

TEST(EndingTest, AnotherThreadMayEndTheProcessWhileTheGameRuns) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    for (int frame : {1, 1, 1, 1, 1, 11, 12, 13, 14, 15})
        EXPECT_EXIT(
            {
                std::thread(play).detach();
                while (frames < frame) std::this_thread::sleep_for(1ms);
                std::exit(0);
            },
            testing::ExitedWithCode(0), "");
}

}  // namespace
