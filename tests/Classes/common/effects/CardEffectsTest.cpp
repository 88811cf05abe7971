/*
 * Runs the effects around cards frame by frame and looks at the opacity, rotation, colour and
 * number of their sprites. Pictures are registered before an effect is created, since the effects
 * ask for them by name. At 60 frames a second the frame counts pick moments in a cycle, so
 * changing a duration means choosing them again.
 */
#include "Classes/common/effects/ActionSprite.h"
#include "Classes/common/effects/ArmyCardBackendEffectNode.h"
#include "Classes/common/effects/FrontRotateSprite.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "tests/Classes/common/DrawingTest.h"

class CardEffectsTest : public DrawingTest {
protected:
    Node* glowFor(int grade) {
        for (const char* picture : {"gacha_light_round.png", "gacha_rare_light.png"}) addPicture(picture, 8, 8);
        for (int i = 0; i < 5; ++i) addPicture(formatted("gacha_card_aura%d.png", i), 8, 8);
        auto army = make<CArmyData>();
        army->grade = grade;
        auto glow = ArmyCardBackendEffectNode::create(parent, army);
        parent->addChild(glow);
        return glow;
    }
    static std::vector<Sprite*> seen(Node* tree, std::string_view picture) {
        std::vector<Sprite*> found;
        tree->forEach([&](Node& node) {
            auto* sprite = dynamic_cast<Sprite*>(&node);
            // Sprites at half opacity or less are left out, so a picture that is fading away does
            // not count as lit.
            if (sprite && sprite->frame() && sprite->frame()->name().starts_with(picture) && sprite->opacity() > 128)
                found.push_back(sprite);
        });
        return found;
    }
};

TEST_F(CardEffectsTest, ALampBlinksUntilItIsSwitchedOffAndAgain) {
    addPicture("lamp.png", 8, 8);
    auto lamp = ActionSprite::createWithSpriteFrameName("lamp.png", act::sequence({act::fadeIn(1), act::fadeOut(1)}),
                                                        act::fadeOut(0));
    parent->addChild(lamp);
    for (int round = 0; round < 2; ++round) {
        lamp->startAction();
        // One blink takes two seconds, so three seconds end at the top of the second one. This
        // shows that the action repeats. The second round shows that stopping does not use up
        // either action.
        frames(180);
        EXPECT_GT(lamp->opacity(), 240);
        lamp->stopAction();
        frames(30);
        EXPECT_EQ(lamp->opacity(), 0);
    }
    // Both actions may be null. Starting then does nothing.
    auto still = ActionSprite::createWithSpriteFrameName("lamp.png", nullptr, nullptr);
    still->startAction();
    still->resetAction();
    EXPECT_FALSE(still->isActing());
}

TEST_F(CardEffectsTest, AShootingStarFliesHeadFirst) {
    addPicture("star.png", 8, 8);
    auto star = FrontRotateSprite::create("star.png", 180);
    parent->addChild(star);
    star->setPosition(10, 10);
    // Being placed is not a flight and must not turn it.
    EXPECT_EQ(star->rotation(), 0);
    star->run(act::moveBy(1, {0, -50}));
    frames(5);
    EXPECT_FLOAT_EQ(star->rotation(), 90);
    // Turns it at once, without a move. The target is straight above, opposite to the flight so
    // far, so the angle differs by 180.
    star->setTargetPosition({10, 500});
    EXPECT_FLOAT_EQ(star->rotation(), 270);
}

TEST_F(CardEffectsTest, TheAurasPicturesTakeTurnsBehindTheCard) {
    Node* plain = glowFor(2);
    Node* glow = glowFor(4);
    // A negative order draws it before its parent's own picture.
    EXPECT_LT(glow->zOrder(), 0);
    // What is lit after each further second and a half. The aura swings back from 4 to 0 and then
    // rises again.
    for (int picture : {1, 2, 3, 4, 2, 1, 0, 1, 2}) {
        frames(90);
        std::vector<Sprite*> lit = seen(glow, "gacha_card_aura");
        ASSERT_EQ(lit.size(), 2u) << "the picture and its glow";
        EXPECT_EQ(lit[0]->frame()->name(), formatted("gacha_card_aura%d.png", picture));
        EXPECT_EQ(lit[0]->color(), (Color3{255, 95, 95}));
    }
    // Grade 2 gets no aura or sparks at all.
    EXPECT_TRUE(seen(plain, "gacha").empty());
}

TEST_F(CardEffectsTest, SparksKeepComingAndDoNotPileUp) {
    Node* glow = glowFor(5);
    frames(60 * 30);
    std::vector<Sprite*> sparks = seen(glow, "gacha_light_round");
    ASSERT_FALSE(sparks.empty());
    EXPECT_EQ(sparks[0]->color(), (Color3{253, 255, 95}));
    // In 30 seconds many sparks come and go. Finished ones must be removed, or the children would
    // grow without end.
    EXPECT_LT(sparks[0]->parent()->children().size(), 40u);
}
