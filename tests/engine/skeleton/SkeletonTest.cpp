#include "engine/skeleton/Skeleton.h"

#include "engine/draw/Pictures.h"
#include "engine/draw/Sprite.h"
#include "engine/services/Files.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/EngineTest.h"
#include "tests/support/TestFolder.h"

#include <cmath>

namespace {

/// A trunk of 20 by 40 points that stands on the ground, and an arm of 30 by 10 that points to the right from its top.
constexpr std::string_view walkerJson = R"({
    "bones": [
        {"name": "root"},
        {"name": "arm", "parent": "root", "at": [0, 40]}
    ],
    "slots": [
        {"name": "trunk", "bone": "root"},
        {"name": "sword", "bone": "arm", "shows": "sword/short"}
    ],
    "pictures": {
        "sword": {"sword/short": {"picture": "arm", "anchor": [0, 0.5]}}
    },
    "skins": {
        "01": {"trunk": {"trunk": {"anchor": [0.5, 0]}}},
        "02": {"trunk": {"trunk": {"anchor": [0.5, 0], "scale": 2}}}
    },
    "animations": {
        "stand": {"length": 1},
        "walk": {"length": 0.5, "bones": {"root": {"at": [[0, 0, 0], [0.5, 0, 10]]}}, "events": [[0, "left"], [0.25, "right"]]},
        "attk": {"length": 1,
                 "bones": {"arm": {"turn": [[0, 0], [0.5, -90], [1, 0, "step"]]}},
                 "slots": {"sword": {"shows": [[0, "sword/short"], [0.9, ""]]}},
                 "events": [[0.5, "hit", 5, 1.5], [1, "last"]]},
        "vanish": {"bones": {"root": {"scale": [[0, 1, 1], [1, 0, 0]]}}}
    }
})";
// After the texture's name, a line gives x, y, width, height and the name of a picture.
constexpr std::string_view walkerAtlas = "texture walker.png\n0 0 20 40 trunk\n20 0 30 10 arm\n";

// Holds what a test needs to load and watch a skeleton. The setup pose spans -10 to 30 across and
// 0 to 45 up: the trunk is centred on the root, and the arm starts at (0, 40) with 5 points above
// and below.
class SkeletonTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        Files::setSearchFolders({folder.path()});
        Pictures::addTexture("walker.png", Texture::fromImage(Image::filled(64, 64, {})));
        // Twice as long as the arm but equally high, for the test that swaps the sword.
        Pictures::addTexture("ID_11001.png", Texture::fromImage(Image::filled(60, 10, {})));
        write("walker", walkerJson, walkerAtlas);
        // A name found missing by an earlier test may be reported again, which tests that count
        // log lines rely on.
        forgetMissingResources();
    }
    void TearDown() override {
        // Otherwise a later test would get the data of this one, whose folder is gone.
        for (const auto& name : written) SkeletonData::forget(name);
        Pictures::removeEverything();
        Files::setSearchFolders({});
        EngineTest::TearDown();
    }
    void write(const std::string& name, std::string_view json, std::string_view atlas) {
        folder.write(name + ".json", json);
        folder.write(name + ".atlas", atlas);
        // A file looked for before it was written must be found now, so remembered lookups are
        // dropped.
        Files::forgetLookups();
        written.push_back(name);
    }
    // Sends events and ends into the same list, the latter as "end" with the track number.
    RefPtr<Skeleton> walker() {
        auto skeleton = Skeleton::create("walker");
        skeleton->setEventListener(unowned([this](const SkeletonEvent& event) { told.push_back(event.name); }));
        skeleton->setEndListener(unowned([this](int track) { told.push_back("end " + std::to_string(track)); }));
        return skeleton;
    }
    static void expectBox(const Rect& box, const Rect& expected) {
        EXPECT_NEAR(box.x, expected.x, 0.01f);
        EXPECT_NEAR(box.y, expected.y, 0.01f);
        EXPECT_NEAR(box.width, expected.width, 0.01f);
        EXPECT_NEAR(box.height, expected.height, 0.01f);
    }

    TestFolder folder;
    CaughtLog log;
    std::vector<std::string> written;
    std::vector<std::string> told;
};

using Told = std::vector<std::string>;

}  // namespace

TEST_F(SkeletonTest, HasASizeBeforeAnythingPlays) {
    auto skeleton = walker();
    expectBox(skeleton->boundingBox(), {-10, 0, 40, 45});
    skeleton->setPosition(100, 50);
    // Half a turn about the upright axis mirrors the box: -10 to 30 becomes -30 to 10, and with x
    // 100 that is 70 to 110.
    skeleton->setTurn({0, 180});
    expectBox(skeleton->boundingBox(), {70, 50, 40, 45});
}

TEST_F(SkeletonTest, MovesBetweenItsKeys) {
    auto skeleton = walker();
    ASSERT_TRUE(skeleton->play(0, "attk", false));
    skeleton->advance(0.25f);  // the sword has turned up by 45 degrees
    // The rightmost corner of the tilted arm: its length and half its height, both at 45 degrees,
    // about 24.75.
    float reach = 30 * std::sqrt(0.5f) + 5 * std::sqrt(0.5f);
    EXPECT_NEAR(skeleton->poseBox().maxX(), reach, 0.01f);
    skeleton->advance(0.25f);
    // The arm stands upright on the trunk now, from 40 to 70.
    expectBox(skeleton->poseBox(), {-10, 0, 20, 70});
    skeleton->advance(0.45f);  // hidden
    expectBox(skeleton->poseBox(), {-10, 0, 20, 40});
    skeleton->play(0, "walk", true);
    // 0.25 seconds into a round of 0.5 the root is half way up to 10, so the box is lifted by 5.
    skeleton->advance(0.75f);  // half way through the second round
    expectBox(skeleton->poseBox(), {-10, 5, 40, 45});
}

TEST_F(SkeletonTest, TellsEveryEventOnceHoweverLongTheFrame) {
    auto skeleton = walker();
    SkeletonEvent hit;
    skeleton->setEventListener(unowned([&](const SkeletonEvent& event) {
        told.push_back(event.name);
        if (event.name == "hit") hit = event;
    }));
    skeleton->play(3, "attk", false);
    skeleton->advance(0.5f);
    // The time still stands exactly on the event's key, which must not tell it a second time.
    skeleton->advance(0);
    EXPECT_EQ(told, (Told{"hit"}));
    EXPECT_EQ(hit.track, 3);
    EXPECT_EQ(hit.number, 5);
    EXPECT_EQ(hit.real, 1.5f);
    // A step far beyond the end still tells the event on the very last moment, and tells it before
    // the end. The second step finds the track empty.
    skeleton->advance(100);
    skeleton->advance(100);
    EXPECT_EQ(told, (Told{"hit", "last", "end 3"}));
    EXPECT_EQ(skeleton->playing(3), "");

    told.clear();
    skeleton->play(0, "walk", true);
    // 1.1 seconds cover two rounds of 0.5 and the start of a third, whose "right" at 0.25 past its
    // start is not reached.
    skeleton->advance(1.1f);
    EXPECT_EQ(told, (Told{"left", "right", "end 0", "left", "right", "end 0", "left"}));
}

TEST_F(SkeletonTest, ListenersStartTheNextAnimation) {
    auto skeleton = walker();
    skeleton->setEndListener(unowned([&](int track) {
        told.push_back("end " + std::to_string(track));
        // The listener replaces itself while it is being called, so the skeleton must cope with
        // losing the running callback.
        skeleton->setEndListener({});
        skeleton->play(0, "walk", true);
        skeleton->play(7, "stand", true);  // makes room for more tracks under the running one
    }));
    skeleton->play(0, "attk", false);
    // The attack ends at 1 and the listener starts the walk. The walk's "left" at 0 is told by the
    // next step, not by this one.
    skeleton->advance(1.4f);
    EXPECT_EQ(told, (Told{"hit", "last", "end 0"}));
    EXPECT_EQ(skeleton->playing(), "walk");
    skeleton->advance(0.1f);
    EXPECT_EQ(told.back(), "left");
    skeleton->setEndListener({});
    skeleton->setEventListener({});
}

TEST_F(SkeletonTest, QueuedAnimationsFollowEachOther) {
    auto skeleton = walker();
    // On an empty track a queued animation starts at once.
    skeleton->queue(0, "walk", true);
    EXPECT_EQ(skeleton->playing(), "walk") << "nothing to wait for";
    skeleton->advance(0.2f);
    skeleton->queue(0, "attk", false);
    // Waits half a second after the attack has ended.
    skeleton->queue(0, "stand", true, 0.5f);
    // A looping animation gives way at the end of its round, at 0.5, so at 0.4 it still plays.
    skeleton->advance(0.2f);
    EXPECT_EQ(skeleton->playing(), "walk");
    skeleton->advance(0.2f);  // the round ended 0.1 seconds ago
    EXPECT_EQ(skeleton->playing(), "attk");
    EXPECT_EQ(told, (Told{"left", "right", "end 0"}));
    // The attack is 1.4 seconds old here and ended 0.4 ago, less than the delay, so nothing plays
    // yet. The next step makes it 0.6.
    skeleton->advance(1.3f);
    EXPECT_EQ(skeleton->playing(), "");
    skeleton->advance(0.2f);
    EXPECT_EQ(skeleton->playing(), "stand");

    skeleton->queue(0, "walk", true);
    skeleton->play(0, "attk", false);
    skeleton->advance(5);
    EXPECT_EQ(skeleton->playing(), "") << "a new play drops the queue";
}

TEST_F(SkeletonTest, UnknownNamesLeaveThePose) {
    auto skeleton = walker();
    skeleton->play(0, "attk", false);
    skeleton->advance(0.5f);
    Rect pose = skeleton->poseBox();

    // An unknown animation stops the track but leaves the pose where it was.
    EXPECT_FALSE(skeleton->play(0, "dance", true));
    EXPECT_EQ(skeleton->playing(), "");
    EXPECT_EQ(skeleton->length("dance"), 0);
    EXPECT_FALSE(skeleton->queue(0, "dance", true));
    EXPECT_FALSE(skeleton->setSkin("07"));
    EXPECT_FALSE(skeleton->setAttachment("sword", "spoon"));
    EXPECT_FALSE(skeleton->setAttachment("hat", "hat"));
    EXPECT_FALSE(skeleton->play(-1, "walk", true));
    // These calls return nothing to check, so the unchanged box below has to show that they did no
    // harm.
    skeleton->setSprite("hat", "ID_11001.png", "hat");
    skeleton->setSprite("sword", ".png", "hat");
    skeleton->setAttachmentOpacity("hat", "hat", 0);
    skeleton->removeFromSlot("hat");
    skeleton->advance(1);
    expectBox(skeleton->poseBox(), pose);
    skeleton->setToSetupPose();
    expectBox(skeleton->poseBox(), {-10, 0, 40, 45});
}

TEST_F(SkeletonTest, FadesFromOneAnimationToAnother) {
    auto skeleton = walker();
    // The blend belongs to this pair of animations, in this order.
    skeleton->setMix("attk", "stand", 0.1f);
    skeleton->play(0, "attk", false);
    skeleton->advance(0.5f);
    skeleton->play(0, "stand", true);
    // At the moment of the switch the old pose still counts in full, so the arm is upright.
    EXPECT_NEAR(skeleton->poseBox().maxY(), 70, 0.01f);
    skeleton->advance(0.05f);  // from 90 to 45 degrees
    // Half way through the blend the arm is at 45 degrees, and its upper corner is 30 and 5 points
    // times 0.707 above the joint.
    EXPECT_NEAR(skeleton->poseBox().maxY(), 40 + 35 * std::sqrt(0.5f), 0.01f);
    skeleton->advance(0.05f);
    expectBox(skeleton->poseBox(), {-10, 0, 40, 45});
}

TEST_F(SkeletonTest, KeepsItsOwnTime) {
    auto skeleton = walker();
    scene->addChild(skeleton);
    skeleton->play(0, "attk", false);
    skeleton->setSpeed(2);
    // At double speed this is 0.4 seconds, short of the hit at 0.5. The 0.1 after the freeze makes
    // it 0.6; the frozen second in between must not count.
    Director::step(0.2f);
    EXPECT_EQ(told, Told{});
    skeleton->setFrozen(true);
    Director::step(1);
    EXPECT_EQ(told, Told{});
    skeleton->setFrozen(false);
    Director::step(0.1f);
    EXPECT_EQ(told, Told{"hit"});

    skeleton->setSpeed(1);
    skeleton->play(0, "attk", false);
    skeleton->setTrackSpeed(0, 0.5f);
    // At half speed the track is at 0.45 here and at 0.55 after the next step.
    Director::step(0.9f);
    EXPECT_EQ(told, Told{"hit"});
    Director::step(0.2f);
    EXPECT_EQ(told, (Told{"hit", "hit"}));

    skeleton->play(0, "walk", true);
    // Takes the node out of the scene when the track ends, even for a looping animation. The walk
    // lasts 0.5 seconds, so the half speed of the attack must not carry over either.
    skeleton->removeAfter(0);
    Director::step(0.4f);
    EXPECT_EQ(skeleton->parent(), scene);
    Director::step(0.2f);
    EXPECT_EQ(skeleton->parent(), nullptr);
}

TEST_F(SkeletonTest, ChangesItsLook) {
    auto skeleton = walker();
    EXPECT_TRUE(skeleton->setSkin("02"));
    // The second skin doubles the trunk from 40 to 80.
    EXPECT_NEAR(skeleton->poseBox().maxY(), 80, 0.01f);
    EXPECT_TRUE(skeleton->setSkin("01"));

    // A longer sword is held by the same grip, also while an animation shows the usual one.
    skeleton->setSprite("sword", "ID_11001.png", "swords/ID_11001");
    expectBox(skeleton->poseBox(), {-10, 0, 70, 45});
    skeleton->play(0, "attk", false);
    skeleton->advance(0.1f);
    // Resetting the pose in the middle of the attack must not bring back the short sword: upright,
    // the long one reaches 40 + 60 = 100.
    skeleton->setToSetupPose();
    skeleton->advance(0.4f);
    EXPECT_NEAR(skeleton->poseBox().maxY(), 100, 0.01f);
    // A part that cannot be seen is left out of the box.
    skeleton->setAttachmentOpacity("sword", "swords/ID_11001", 0);
    EXPECT_NEAR(skeleton->poseBox().maxY(), 40, 0.01f);
    skeleton->clearTracks();
    skeleton->setToSetupPose();
    EXPECT_TRUE(skeleton->setAttachment("sword", "sword/short"));
    expectBox(skeleton->poseBox(), {-10, 0, 40, 45});
    // An empty name clears the slot and counts as success.
    EXPECT_TRUE(skeleton->setAttachment("sword", ""));
    expectBox(skeleton->poseBox(), {-10, 0, 20, 40});

    skeleton->setAttachment("sword", "sword/short");
    skeleton->play(0, "vanish", false);
    skeleton->advance(1);
    expectBox(skeleton->poseBox(), {-10, 0, 40, 45});  // nothing is left to see, but it can still be aimed at

    // The changes belong to one skeleton; another one made from the same data starts unchanged.
    auto other = walker();
    expectBox(other->poseBox(), {-10, 0, 40, 45});
}

TEST_F(SkeletonTest, CarriesNodesOnItsSlots) {
    auto skeleton = walker();
    scene->addChild(skeleton);
    auto flame = Sprite::withTexture(Pictures::texture("walker.png"));
    skeleton->addSprite("sword", flame);
    skeleton->play(0, "attk", false);
    Director::step(0.5f);
    // The sprite's middle sits on the slot and turns with it, so 30 points along the sprite is the
    // tip of the upright arm.
    Vec2 tip = flame->toWorld(flame->contentSize().middle() + Vec2{30, 0});
    EXPECT_NEAR(tip.x, 0, 0.01f);
    EXPECT_NEAR(tip.y, 70, 0.01f);

    skeleton->setOpacity(100);
    EXPECT_EQ(flame->displayedOpacity(), 100);
    Renderer renderer;
    skeleton->draw(renderer, {});
    // Four corners each for trunk, sword and flame.
    EXPECT_EQ(renderer.finish().vertices, 3 * 4);

    auto fire = walker();
    skeleton->addSkeleton("trunk", fire);
    skeleton->removeFromSlot("sword");
    // Taking a node from its slot also takes it out of the running scene.
    EXPECT_FALSE(flame->isRunning());
    EXPECT_TRUE(fire->isRunning());
    skeleton->removeAllChildren();
    Director::step(0.1f);
    renderer.clear();
    skeleton->draw(renderer, {});
    // Trunk and sword remain, as neither flame nor fire may leave anything behind.
    EXPECT_EQ(renderer.finish().vertices, 2 * 4);
}

TEST_F(SkeletonTest, MissingFilesGiveAStandIn) {
    EXPECT_FALSE(SkeletonData::exists("WarUnit999"));
    auto unit = Skeleton::create("WarUnit999");
    written.push_back("WarUnit999");
    EXPECT_TRUE(unit->data()->isStandIn());
    EXPECT_GT(unit->boundingBox().width, 50);
    EXPECT_GT(unit->boundingBox().height, 50);

    unit->setEventListener(
        unowned([&](const SkeletonEvent& e) { told.push_back("hit" + e.name + std::to_string(e.number)); }));
    unit->setEndListener(unowned([&](int) { told.push_back("end"); }));
    struct Case {
        const char* animation;
        bool loop;
        Told told;
    };
    for (const Case& each : {Case{"attk", false, {"hit0", "end"}}, Case{"sk01", false, {"hit0", "end"}},
                             Case{"super_back", false, {"hit0", "end"}}, Case{"walk", false, {"end"}},
                             Case{"attk", true, {"end"}}, Case{"damage", false, {"end"}}}) {
        told.clear();
        float length = unit->length(each.animation);
        EXPECT_GT(length, 0);
        EXPECT_TRUE(unit->play(0, each.animation, each.loop));
        unit->advance(length * 0.4f);
        EXPECT_EQ(told, Told{}) << each.animation;
        // Together 1.1 lengths, just past the end, while at 0.4 nothing may have been told.
        unit->advance(length * 0.7f);
        EXPECT_EQ(told, each.told) << each.animation;
    }

    // A download brings the files.
    Skeleton::create("WarUnit999");
    // Two skeletons were asked for, but the missing files are reported once.
    EXPECT_EQ(log.lines.size(), 1u);
    write("WarUnit999", walkerJson, walkerAtlas);
    EXPECT_FALSE(SkeletonData::load("WarUnit999")->isStandIn());
}

// Each case breaks one thing in otherwise usable files. Parents have to be listed before their
// children, keys in order of time, and events within the stated length; 65 points do not fit a
// texture of 64.
TEST_F(SkeletonTest, BrokenFilesGiveAStandInAndTellWhy) {
    struct Case {
        const char* what;
        const char* json;
        const char* atlas;
        size_t lines = 1;
    };
    constexpr const char* goodAtlas = "texture walker.png\n0 0 20 40 trunk\n";
    int number = 0;
    for (const Case& each : {
             Case{"no bones", R"({"slots": []})", goodAtlas},
             Case{"unknown parent", R"({"bones": [{"name": "a", "parent": "b"}, {"name": "b"}]})", goodAtlas},
             Case{"unknown bone", R"({"bones": [{"name": "a"}], "slots": [{"name": "s", "bone": "b"}]})", goodAtlas},
             Case{"unknown slot", R"({"bones": [{"name": "a"}], "pictures": {"s": {"trunk": {}}}})", goodAtlas},
             Case{"unknown picture",
                  R"({"bones": [{"name": "a"}], "slots": [{"name": "s", "bone": "a"}], "pictures": {"s": {"p": {}}}})",
                  goodAtlas},
             Case{"keys out of order",
                  R"({"bones": [{"name": "a"}], "animations": {"x": {"bones": {"a": {"turn": [[1, 0], [0.5, 9]]}}}}})",
                  goodAtlas},
             Case{"no list of keys",
                  R"({"bones": [{"name": "a"}], "animations": {"x": {"bones": {"a": {"turn": {"0": 9}}}}}})",
                  goodAtlas},
             Case{"unknown animated bone", R"({"bones": [{"name": "a"}], "animations": {"x": {"bones": {"b": {}}}}})",
                  goodAtlas},
             Case{"no number", R"({"bones": [{"name": "a", "at": ["left", 1]}]})", goodAtlas},
             Case{"too short",
                  R"({"bones": [{"name": "a"}], "animations": {"x": {"length": 1, "events": [[2, "e"]]}}})", goodAtlas},
             Case{"outside the texture", R"({"bones": [{"name": "a"}]})", "texture walker.png\n0 0 65 1 trunk\n"},
             Case{"no atlas line", R"({"bones": [{"name": "a"}]})", "texture walker.png\nhello\n"},
             Case{"no JSON", "{", goodAtlas, 2},  // the reader tells where it stopped
         }) {
        log.lines.clear();
        // A new name for each case, so the result kept from the one before is not returned.
        std::string name = "broken" + std::to_string(number++);
        write(name, each.json, each.atlas);
        EXPECT_TRUE(SkeletonData::load(name)->isStandIn()) << each.what;
        // Loading again must not repeat the complaint, so the count below covers both calls.
        SkeletonData::load(name);
        EXPECT_EQ(log.lines.size(), each.lines) << each.what << (log.lines.empty() ? "" : ": " + log.lines.back());
    }
}

TEST_F(SkeletonTest, ScalesAtLoading) {
    auto half = Skeleton::create("walker", 0.5f);
    half->play(0, "walk", true);
    half->advance(0.25f);
    // All lengths are halved, including the animated rise, which is 2.5 instead of 5.
    expectBox(half->poseBox(), {-5, 2.5f, 20, 22.5f});
    EXPECT_EQ(SkeletonData::load("walker", 0.5f), half->data());
    // Data is shared per name and scale, so another scale gives separate data.
    EXPECT_NE(SkeletonData::load("walker"), half->data());
}
