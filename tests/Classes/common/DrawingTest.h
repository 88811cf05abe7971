#pragma once

#include "engine/draw/Pictures.h"
#include "tests/support/game/GameStateTest.h"

/// Things are drawn on a parent of 101 by 60 points. Pictures are plain and made by the test.
class DrawingTest : public GameStateTest {
protected:
    void SetUp() override {
        GameStateTest::SetUp();
        parent->setContentSize({101, 60});
        scene->addChild(parent);
    }
    void TearDown() override {
        Pictures::removeEverything();
        GameStateTest::TearDown();
    }

    static void addPicture(std::string_view name, int width, int height) {
        auto texture = Texture::fromImage(Image::filled(width, height, {}));
        Pictures::addFrame(make<SpriteFrame>(name, texture, Rect({}, texture->size()), false, Vec2(), texture->size()));
    }

    RefPtr<Node> parent = Node::create();
};
