/*
 * Checks the animated figures: how they are placed, dressed, armed, measured and played. SetUp
 * writes a tiny knight as texture, atlas and description, and the helpers under test load it by
 * name. Since its parts have round sizes, one edge or height of the pose tells which skin or
 * weapon it wears. Playing is checked by counting frames at 60 a second, or with exact steps where
 * a picture has to be caught in the middle of its time.
 */
#include "Classes/common/drawing/Figures.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"
#include "tests/Classes/common/DrawingTest.h"

class FiguresTest : public DrawingTest {
protected:
    void SetUp() override {
        DrawingTest::SetUp();
        Pictures::addTexture("knight.png", Texture::fromImage(Image::filled(64, 64, {})));
        // A trunk that stands on the ground, and a sword that a step to the right holds by its grip.
        files.write("knight.atlas", "texture knight.png\n0 0 20 40 trunk\n0 40 30 10 swords/ID_0001\n");
        // The trunk spans -10 to 10 sideways and 0 to 40 upwards. The hand is at (10, 30) and the
        // sword is 30 long from its grip, so the pose ends at 40 on the right. Skin 02 doubles the
        // trunk, to a height of 80. Changing any of these numbers changes the expected values
        // below.
        files.write("knight.json", R"({
            "bones": [{"name": "root"}, {"name": "hand", "parent": "root", "at": [10, 30]}],
            "slots": [{"name": "trunk", "bone": "root"},
                      {"name": "_swords", "bone": "hand", "shows": "swords/ID_0001"}],
            "pictures": {"_swords": {"swords/ID_0001": {"anchor": [0, 0.5]}}},
            "skins": {"01": {"trunk": {"trunk": {"anchor": [0.5, 0]}}},
                      "02": {"trunk": {"trunk": {"anchor": [0.5, 0], "scale": 2}}}},
            "animations": {"stand": {"length": 1}, "attk": {"length": 1.5}}
        })");
    }
    void TearDown() override {
        // The figure's data is kept by name outside the test, so it has to be dropped here, before
        // the base removes the pictures it was made with.
        SkeletonData::forget("knight");
        DrawingTest::TearDown();
    }
};

TEST_F(FiguresTest, StandsMirroredWithItsFeetAtThePlace) {
    Skeleton* knight = drawSkeleton(parent, "knight", center, 20, 1, 5);
    ASSERT_TRUE(knight);
    EXPECT_EQ(knight->position(), Vec2(50, 20));
    EXPECT_EQ(knight->playing(), "stand");
    // Unmirrored, the sword would reach 40 to the right. Mirrored it reaches 50 - 40 = 10.
    EXPECT_EQ(knight->boundingBox().x, 10) << "the sword points to the left";
    EXPECT_EQ(parent->childByTag(5), knight);
    EXPECT_TRUE(drawSkeletonFile(parent, "knight", 0, 0, 0, 0));
    for (auto* draw : {drawSkeleton, drawSkeletonFile}) {
        EXPECT_FALSE(draw(parent, "nobody", 0, 0, 0, 0));
        EXPECT_FALSE(draw(nullptr, "knight", 0, 0, 0, 0));
    }
}

TEST_F(FiguresTest, AnEffectTellsWhenItIsDone) {
    Node* done = nullptr;
    auto tell = [&](Node* node) { done = node; };
    Skeleton* knight =
        drawSkeletonAction(parent, {center, 0}, {.figure = "knight", .animation = "attk", .done = unowned(tell)});
    ASSERT_TRUE(knight);
    EXPECT_EQ(knight->skew(), Vec2());
    EXPECT_EQ(game->effectNodes.size(), 1);
    // The animation lasts 1.5 seconds, which is 90 frames, so the call has to come between frame
    // 89 and frame 91.
    frames(89);
    EXPECT_FALSE(done);
    frames(2);
    EXPECT_EQ(done, knight);

    // The given 0.1 seconds replace the length of the animation: 6 frames instead of 90.
    drawSkeletonAction(parent, {}, {.figure = "knight", .animation = "attk", .seconds = 0.1f, .done = unowned(tell)});
    done = nullptr;
    frames(7);
    EXPECT_TRUE(done);
    EXPECT_FALSE(drawSkeletonAction(parent, {}, {"knight", "dance"})) << "it would never be done";

    // The knight is used again after its effect was done, so it has to outlive it. Half a second
    // is 30 frames: 20 are too few and 32 are enough.
    drawNextAction(knight, 0.5f, "stand");
    frames(20);
    EXPECT_NE(knight->playing(), "stand");
    frames(12);
    EXPECT_EQ(knight->playing(), "stand");
}

TEST_F(FiguresTest, WearsASkinAndAWeapon) {
    // The skin changes at levels 10, 30 and 50, and each of these already belongs to the higher
    // skin.
    for (auto [level, skin] : {std::pair(9, 1), {10, 2}, {29, 2}, {30, 3}, {49, 3}, {50, 4}})
        EXPECT_EQ(getHeroSkin(level), skin) << level;

    auto knight = getSkeleton("knight");
    setHeroSkin(knight, 10);
    EXPECT_EQ(knight->poseBox().height, 80);
    setArmySkin(knight, 4);
    EXPECT_EQ(knight->poseBox().height, 40) << "the first it has";
    // Army skins count from 0 while their names count from 01, so 1 is the doubled trunk of skin
    // 02.
    setArmySkin(knight, 1);
    EXPECT_EQ(knight->poseBox().height, 80);
    setArmySkin(nullptr, 1);

    addPicture("ID_12001.png", 90, 10);
    // A 10 adds no weapon, so the old sword still ends at 40. With 6 the new picture can be shown
    // and ends at 10 + 90 = 100.
    setEquipBaseItem(knight, 10);
    EXPECT_EQ(knight->poseBox().maxX(), 40);
    setEquipBaseItem(knight, 6);
    knight->setAttachment("_swords", "swords/ID_12001");
    EXPECT_EQ(knight->poseBox().maxX(), 100);

    addPicture("ID_11022.png", 60, 10);
    auto sword = make<CEquipItem>();
    sword->itemId = 11022;
    EXPECT_TRUE(setEquipItemView(sword, knight, 6));
    knight->setAttachment("_swords", "swords/ID_11022");
    EXPECT_EQ(knight->poseBox().maxX(), 70);
    EXPECT_FALSE(setEquipItemView(sword, knight, 0));
    sword->location = 1;
    // Just the location has changed since the call that worked, so a sword with location 1 is
    // refused.
    EXPECT_FALSE(setEquipItemView(sword, knight, 6));
}

TEST_F(FiguresTest, AMissingFigureCanBeDressed) {
    // The result is null, as the first test shows. The helpers below have to take it without a
    // crash.
    Skeleton* nobody = drawSkeleton(parent, "nobody", 0, 0, 0, 0);
    setHeroSkin(nobody, 10);
    setEquipBaseItem(nobody, 1);
    changeSlot(nobody, "_swords", "");
    addSlotSkeleton(nobody, "_swords", getSkeleton("knight"));
    addSlotAnimate(nobody, "_swords", "fx_01.png", 4);
    drawNextAction(nobody, 1, "stand");
    Vec2 anchor;
    // Starts with a size other than zero, so that the check proves the function wrote to it.
    Size size{9, 9};
    getSkeletonAnchorPointAndContentSize(nobody, anchor, size);
    EXPECT_EQ(size, Size());
}

TEST_F(FiguresTest, MeasuresWhatIsSeen) {
    auto knight = getSkeleton("knight");
    changeSlot(knight, "_swords", "");
    knight->setPosition(500, 100);
    knight->setScale(3);
    Vec2 anchor;
    Size size;
    getSkeletonAnchorPointAndContentSize(knight, anchor, size);
    // The trunk alone is 20 by 40, and the margins add 7 each way. The feet are 14 from the left
    // and 3 from the bottom of that box, which gives the anchor. The figure's own place and scale
    // don't count and are left as they were.
    EXPECT_EQ(size, Size(27, 47)) << "from the first to the last pixel, and the margins";
    EXPECT_FLOAT_EQ(anchor.x, 14 / 27.0f);
    EXPECT_FLOAT_EQ(anchor.y, 3 / 47.0f);
    EXPECT_EQ(knight->position(), Vec2(500, 100));
    EXPECT_EQ(knight->scale(), Vec2(3, 3));
}

TEST_F(FiguresTest, PicturesFollowEachOther) {
    for (int i = 1; i <= 4; ++i) addPicture("fx_0" + std::to_string(i) + ".png", 10 * i, 10);
    // Four pictures of 0.1 seconds each. Number 5 has no picture and adds no time.
    EXPECT_FLOAT_EQ(getAnimate("fx_", 1, 5, 0.1f)->duration(), 0.4f);
    EXPECT_FLOAT_EQ(getAnimateVectorFile("fx_", {3, 1}, 0.1f)->duration(), 0.2f);

    auto knight = getSkeleton("knight");
    scene->addChild(knight);
    addSlotAnimate(knight, "_swords", "fx_01.png", 4);
    Sprite* light = nullptr;
    knight->forEach([&](Node& node) {
        if (auto* sprite = dynamic_cast<Sprite*>(&node)) light = sprite;
    });
    ASSERT_TRUE(light);
    std::vector<float> widths;
    for (int i = 0; i < 4; ++i) {
        // The pictures are looked at after 0.03, 0.09, 0.15 and 0.21 seconds. The fourth look
        // finds the first picture again, so the 4 is where the row stops and the picture 40 wide
        // is left out.
        Director::step(i ? 0.06f : 0.03f);
        widths.push_back(light->width());
    }
    EXPECT_EQ(widths, (std::vector<float>{10, 20, 30, 10}));
    addSlotAnimate(knight, "_swords", "fx", 4);
}
