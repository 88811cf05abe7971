#include "Classes/common/drawing/Gauges.h"

#include "Classes/common/drawing/PictureNumbers.h"
#include "engine/draw/Sprite.h"
#include "tests/Classes/common/DrawingTest.h"

class GaugesTest : public DrawingTest {
protected:
    std::vector<std::string> texts() const {
        std::vector<std::string> found;
        for (Node* child : parent->children())
            if (auto* label = dynamic_cast<Label*>(child)) found.push_back(label->text());
        return found;
    }
    static std::vector<float> places(const Node* of) {
        std::vector<float> found;
        for (Node* child : of->children()) found.push_back(child->position().x);
        return found;
    }
};

TEST_F(GaugesTest, ABarSlidesToItsPercentage) {
    addPicture("bar.png", 200, 20);
    EXPECT_FALSE(_drawGage(parent, "bar.png", 0));
    EXPECT_FALSE(_drawGage(parent, "nowhere.png", 50));
    EXPECT_TRUE(parent->children().empty());

    Sprite* bar = _drawGage(parent, "bar.png", 40, {255, 0, 0});
    ASSERT_TRUE(bar);
    EXPECT_EQ(bar->position(), Vec2(-200, 0));
    frames(19);
    EXPECT_EQ(bar->position(), Vec2(-120, 0));
    EXPECT_EQ(_drawGage(parent, "bar.png", 100, {}, Fill::AtOnce)->position(), Vec2(0, 0));
}

TEST_F(GaugesTest, SaysWhatItHoldsAndGains) {
    _drawGageInfo(parent, 1000, 1250, GaugeLook::Yellow);
    EXPECT_EQ(texts(), (std::vector<std::string>{"+250", "1,000"}));
    EXPECT_EQ(parent->children()[0]->boundingBox().maxX(), 100);
    parent->removeAllChildren();
    _drawGageInfo(parent, 1000, 1000, GaugeLook::Violet);
    EXPECT_EQ(texts(), (std::vector<std::string>{"1,000"}));
}

TEST_F(GaugesTest, GainsRiseAndLossesSink) {
    doActAddGold(parent, 1500);
    doActAddGold(parent, -20);
    EXPECT_EQ(texts(), (std::vector<std::string>{"+1,500", "-20"}));
    Node *gain = parent->children()[0], *loss = parent->children()[1];
    EXPECT_EQ(gain->position(), Vec2(56, -12));
    EXPECT_EQ(loss->position(), Vec2(56, 30));
    frames(61);
    EXPECT_EQ(gain->position(), Vec2(56, 30));
    EXPECT_EQ(loss->position(), Vec2(56, -12));
    frames(32);
    EXPECT_TRUE(parent->children().empty());
}

TEST_F(GaugesTest, SparklesGoByThemselves) {
    addPicture("ui_gage_effect.png", 200, 20);
    addPicture("ui_main_img_shop_tk01.png", 20, 20);
    doActGageEffect(parent);
    EXPECT_TRUE(parent->children().empty()) << "it has no gauge";

    auto gauge = Node::create();
    gauge->setContentSize({80, 10});
    parent->addChild(gauge, 0, 111);
    doActGageEffect(parent);
    doActGageEffect(parent);
    ASSERT_EQ(gauge->children().size(), 1);
    EXPECT_FLOAT_EQ(gauge->children()[0]->scale().x, 0.4f);
    EXPECT_EQ(parent->children().size(), 7);
    frames(44);
    EXPECT_TRUE(gauge->children().empty());
    EXPECT_EQ(parent->children().size(), 1);
}

class PictureNumbersTest : public GaugesTest {
protected:
    void SetUp() override {
        GaugesTest::SetUp();
        addPicture("_numback.png", 4, 4);
        for (char character : std::string_view("0123456789,/"))
            addPicture(std::string("n") + character + ".png", 20, 30);
    }
};

TEST_F(PictureNumbersTest, ATextIsMadeOfPictures) {
    EXPECT_EQ(_putStrImg(parent, 100, 20, Align::Right, "1 2", "n", 7, 1, 2), 44);
    Node* base = parent->childByTag(7);
    EXPECT_EQ(base->position(), Vec2(100, 20));
    EXPECT_EQ(places(base), (std::vector<float>{0, -25}));
    EXPECT_EQ(_putStrImg(parent, 100, 20, Align::Center, "12?", "n", 8), 40) << "what has no picture is left out";
    EXPECT_EQ(parent->childByTag(8)->position(), Vec2(120, 20));
    EXPECT_EQ(_putStrImg(parent, 100, 20, Align::Right, "", "n", 9), 0);
    EXPECT_FALSE(parent->childByTag(9));

    _putImgNumBase(parent, 100, 20, Align::Right, 1234, "n", 1, 0, 10);
    EXPECT_EQ(parent->childByTag(10)->children().size(), 5);
    _putImgNumBase(parent, 100, 20, Align::Right, 0, "n", 1, 0, 11);
    EXPECT_EQ(parent->childByTag(11)->children().size(), 1);
    _putImgNumBase(parent, 100, 20, Align::Right, -1, "n", 1, 0, 12);
    EXPECT_FALSE(parent->childByTag(12));
}

TEST_F(PictureNumbersTest, DigitsThatMoveByThemselves) {
    _putImgNumSize(parent, 0, 10, Align::Left, 1234567, "n", 20, 100, {}, Commas::Yes);
    EXPECT_EQ(places(parent), (std::vector<float>{-20, 0, 20, 40, 60, 80, 100, 120, 140}));
    EXPECT_EQ(parent->childByTag(106)->position().x, 140);
    parent->removeAllChildren();

    _putImgNumSize(parent, 100, 10, Align::Center, 42, "n", 20, 33000);
    EXPECT_EQ(places(parent), (std::vector<float>{100, 120}));
    EXPECT_EQ(parent->childByTag(33000)->position().x, 100);
    _putImgNumSize(parent, 100, 10, Align::Right, -5, "n", 20, 0);
    EXPECT_EQ(parent->children().size(), 2);
}
