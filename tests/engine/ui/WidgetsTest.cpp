#include "engine/ui/Widgets.h"

#include "tests/support/EngineTest.h"

namespace {

using Phase = Widget::Phase;

struct WidgetsTest : EngineTest {
    void SetUp() override {
        EngineTest::SetUp();
        auto texture = Texture::fromImage(Image::filled(64, 32, {255, 255, 255, 255}));
        Pictures::addFrame(make<SpriteFrame>("box", texture, Rect(0, 0, 40, 20), false, Vec2(), Size(40, 20)));
        Pictures::addFrame(make<SpriteFrame>("tick", texture, Rect(40, 0, 10, 10), false, Vec2(), Size(10, 10)));
    }
    void TearDown() override {
        Pictures::removeEverything();
        EngineTest::TearDown();
    }
};

TEST_F(WidgetsTest, ButtonTellsOfEveryPhaseAndThenOfTheClick) {
    auto button = Button::create("box");
    button->setPosition({100, 100});
    scene->addChild(button);
    std::string heard;
    button->setTouchHandler(unowned([&](Widget*, Phase phase) { heard += std::to_string(static_cast<int>(phase)); }));
    button->setClickHandler(unowned([&] { heard += "click"; }));

    tap({100, 100});
    EXPECT_EQ(heard, "02click");
    heard.clear();
    drag({100, 100}, {200, 100}, 1);
    EXPECT_EQ(heard, "013");
    heard.clear();
    button->setEnabled(false);
    tap({100, 100});
    button->click();
    button->setEnabled(true);
    button->setTouchable(false);
    tap({100, 100});
    EXPECT_EQ(heard, "");
    button->click();
    EXPECT_EQ(heard, "click");
}

TEST_F(WidgetsTest, HandlerMayRemoveItsWidgetOrSetAnother) {
    auto button = Button::create("box");
    scene->addChild(button);
    std::string heard;
    button->setTouchHandler(unowned([&](Widget* widget, Phase phase) {
        heard += "a";
        if (phase == Phase::Ended) widget->removeFromParent();
    }));
    button->setClickHandler(unowned([&](Widget* widget) {
        heard += "b";
        widget->setClickHandler({});
    }));
    button = nullptr;
    tap({0, 0});
    tap({0, 0});
    EXPECT_EQ(heard, "aab");
}

TEST_F(WidgetsTest, PicturesDecideTheSizeUntilOneIsSet) {
    auto image = ImageView::create("box");
    EXPECT_EQ(image->contentSize(), Size(40, 20));
    EXPECT_TRUE(image->setPicture("tick"));
    EXPECT_EQ(image->contentSize(), Size(10, 10));
    EXPECT_FALSE(image->setPicture("missing.png"));
    EXPECT_EQ(image->frame()->name(), "tick");
    image->setContentSize({90, 90});
    image->setPicture("box");
    EXPECT_EQ(image->contentSize(), Size(90, 90));
    image->setOwnSize(true);
    EXPECT_EQ(image->contentSize(), Size(40, 20));

    auto button = Button::create("box", "tick");
    EXPECT_EQ(button->contentSize(), Size(40, 20));
    button->setContentSize({100, 50});
    button->setNormalPicture("tick");
    EXPECT_EQ(button->contentSize(), Size(100, 50));
}

TEST_F(WidgetsTest, TextIsAsLargeAsItsAreaOrItsLetters) {
    auto text = TextWidget::create("One", "", 20);
    text->setPosition({100, 100});
    float narrow = text->width();
    EXPECT_GT(narrow, 0);
    EXPECT_NEAR(text->boundingBox().middle().x, 100, 0.01f);
    text->label()->setText("One hundred");
    EXPECT_GT(text->width(), narrow * 2);
    EXPECT_NEAR(text->boundingBox().middle().x, 100, 0.01f);
    text->setArea({300, 80});
    EXPECT_EQ(text->contentSize(), Size(300, 80));
    text->setArea({});
    text->label()->shrinkToWidth(narrow);
    EXPECT_NEAR(text->width(), narrow, 0.01f);
}

TEST_F(WidgetsTest, TextBecomesTouchableWithItsHandler) {
    auto text = TextWidget::create("Terms of use");
    scene->addChild(text);
    EXPECT_FALSE(text->isTouchable());
    int clicks = 0;
    text->setClickHandler(unowned([&] { ++clicks; }));
    tap({0, 0});
    EXPECT_EQ(clicks, 1);
}

TEST_F(WidgetsTest, CheckBoxTicksItselfFirst) {
    auto box = CheckBox::create("box", "tick");
    scene->addChild(box);
    std::vector<bool> heard;
    box->setClickHandler(
        unowned([&](Widget* widget) { heard.push_back(dynamic_cast<CheckBox*>(widget)->isChecked()); }));
    tap({0, 0});
    tap({0, 0});
    EXPECT_EQ(heard, (std::vector{true, false}));
    EXPECT_FALSE(box->mark()->isVisible());
}

TEST_F(WidgetsTest, ListSetsItsEntriesInOrder) {
    auto list = ListView::create({200, 100});
    list->setMargin(5);
    std::vector<RefPtr<Node>> entries;
    for (float height : {30.0f, 50.0f, 40.0f}) {
        auto entry = ImageView::create();
        entry->setContentSize({100, height});
        entries.push_back(entry);
        list->addChild(entry, 1);
    }
    auto top = [&](int index) { return entries[static_cast<size_t>(index)]->worldBox().maxY(); };
    EXPECT_EQ(list->innerSize(), Size(200, 130));
    EXPECT_EQ((std::vector{top(0), top(1), top(2)}), (std::vector{100.0f, 65.0f, 10.0f}));
    EXPECT_EQ(entries[0]->worldBox().x, 0);

    entries[0]->removeFromParent();
    list->layOut();
    EXPECT_EQ(list->entryCount(), 2);
    EXPECT_EQ(top(1), 100);
    list->insert(entries[0], 1);
    EXPECT_EQ(list->entry(1), entries[0]);
    EXPECT_EQ(top(0), 45);
    list->clear();
    EXPECT_EQ(list->entryCount(), 0);
}

TEST_F(WidgetsTest, ListHoldsAnEntryOnceAndBearsAMissingOne) {
    auto list = ListView::create({200, 100});
    auto first = ImageView::create("box");
    auto second = ImageView::create("box");
    list->addChild(Sprite::fromFrame("missing.png"), 0, 1);
    list->addChild(first);
    list->addChild(second);
    list->addChild(second);
    EXPECT_EQ(list->entryCount(), 2);

    first->removeFromParent();
    list->addChild(first);
    EXPECT_EQ(list->entryCount(), 2);
    EXPECT_EQ(list->entry(1), first);
}

TEST_F(WidgetsTest, SliderFollowsTheFingerAndTellsOfTheRelease) {
    auto track = Node::create();
    track->setContentSize({200, 20});
    auto slider = Slider::create(track, Sprite::fromFrame("box"), Sprite::fromFrame("tick"));
    slider->setPosition({300, 300});
    slider->setRange(0, 10);
    scene->addChild(slider);
    std::vector<std::pair<float, bool>> heard;
    slider->setHandler(unowned([&](Slider* from) { heard.emplace_back(from->value(), from->isHeld()); }));

    slider->setValue(20);
    EXPECT_EQ(slider->value(), 10);
    EXPECT_TRUE(heard.empty());

    Input::touchBegan(0, {250, 300});
    Input::touchMoved(0, {900, 100});
    Input::touchEnded(0, {900, 100});
    Director::step(0);
    EXPECT_EQ(heard, (std::vector<std::pair<float, bool>>{{2.5f, true}, {10, true}, {10, false}}));

    slider->setScale(0);
    tap({50, 10});  // its middle, if the screen's corner were its own
    slider->setScale(1);
    slider->setEnabled(false);
    tap({250, 300});
    EXPECT_EQ(slider->value(), 10);
}

TEST_F(WidgetsTest, SliderKeepsItsTouchFromTheListAroundIt) {
    auto list = ScrollView::create({400, 300});
    list->setInnerSize({400, 1000});
    auto track = Node::create();
    track->setContentSize({200, 20});
    auto slider = Slider::create(track, nullptr, nullptr);
    slider->setPosition({200, 850});
    list->addChild(slider);
    scene->addChild(list);
    drag({110, 150}, {200, 250});
    EXPECT_NEAR(slider->value(), 0.5f, 0.001f);
    EXPECT_EQ(list->offset(), Vec2(0, -700));
}

}  // namespace
