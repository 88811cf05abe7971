/*
 * Checks when cached pictures, skeletons and sprite sheets are let go and when they survive. The
 * tests load media through the game or the picture cache, ask the game to drop them, and then look
 * into the cache with loadedTexture, which tells what is held at that moment. Files come from the
 * fixture, which writes one small red picture under several names.
 */
#include "Classes/common/drawing/PictureCaches.h"
#include "engine/data/Documents.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "tests/support/game/GameStateTest.h"

class MediaTest : public GameStateTest {
protected:
    void SetUp() override {
        GameStateTest::SetUp();
        const std::string picture = Image::filled(4, 4, {255, 0, 0, 255}).encodePng();
        for (const char* name : {"map.png", "sky.png", "knight.png", "knight2.png", "sheet.png"})
            files.write(name, picture);
    }
    void TearDown() override {
        // These caches are reached through static calls and not through the fixture, so what one
        // test loaded would otherwise still be there for the next.
        Pictures::removeEverything();
        SkeletonData::forget("knight");
        GameStateTest::TearDown();
    }
};

TEST_F(MediaTest, PicturesOfASceneGoTogetherExceptWhatStillShows) {
    // map.png is registered twice on purpose: a repeated name must neither fail nor keep the
    // picture alive.
    for (const char* name : {"map.png", "sky.png", "map.png"}) {
        Pictures::texture(name);
        game->addSpriteCache(name);
    }
    scene->addChild(Sprite::fromFile("sky.png"));
    game->removeAllSpriteCache();
    frames(3);
    EXPECT_EQ(Pictures::loadedTexture("map.png"), nullptr);
    EXPECT_NE(Pictures::loadedTexture("sky.png"), nullptr);
}

TEST_F(MediaTest, FiguresShareTheirDataAndOutliveTheCache) {
    EXPECT_EQ(game->getSkeleton("nobody").get(), nullptr);
    files.write("knight.json", "{}");
    RefPtr<Skeleton> first = game->getSkeleton("knight"), second = game->getSkeleton("knight");
    ASSERT_TRUE(first && second);
    EXPECT_EQ(first->data(), second->data());
    scene->addChild(first);
    Pictures::texture("knight2.png");

    // knight2.png was loaded but is used by no figure, so it goes. The figure in the scene holds
    // its own reference to the old data, so a later getSkeleton reads the file again and yields
    // different data.
    game->removeAllSkeletonCache();
    frames(4);
    EXPECT_EQ(Pictures::loadedTexture("knight2.png"), nullptr);
    EXPECT_NE(game->getSkeleton("knight")->data(), first->data()) << "read anew";
    game->drawNextSkeletonAction(first, "idle");
    EXPECT_EQ(first->playing(), "idle");
    // The scene is a node but no skeleton, and the call has to put up with that.
    game->drawNextSkeletonAction(scene, "idle");
}

TEST_F(MediaTest, ASheetThatWasUnloadedLoadsAgain) {
    Value star = Value::map({{"x", 0}, {"y", 0}, {"width", 2}, {"height", 2}});
    files.write("sheet.plist", writePropertyList(Value::map({{"frames", Value::map({{"star.png", star}})}})));
    // The second round fails if unloading leaves the sheet marked as loaded, because its frames
    // would then not come back.
    for (int time = 0; time < 2; ++time) {
        addPlistCache("sheet.plist");
        EXPECT_NE(Pictures::frame("star.png"), nullptr);
        removePlistCache("sheet.plist");
        EXPECT_EQ(Pictures::frame("star.png"), nullptr);
        EXPECT_EQ(Pictures::loadedTexture("sheet.png"), nullptr);
    }
}
