/*
 * Shows loading screens with numbered tip pictures and checks the text under them and their hold
 * on the back key. The key is ignored from the moment a screen shows until the last one has gone,
 * by removal or by fading.
 */
#include "Classes/app/BackManager.h"
#include "Classes/app/LoadingLayer.h"
#include "engine/text/Label.h"
#include "tests/Classes/common/DrawingTest.h"

#include <set>

class LoadingScreenTest : public DrawingTest {
protected:
    void SetUp() override {
        DrawingTest::SetUp();
        backKey().reset();
        for (int tip = 1; tip <= 20; ++tip) addPicture(formatted("loading_tip%02d.png", tip), 20, 20);
        files.setTexts(
            "\"LoadingLayer_029\" = \"one\";\n\"LoadingLayer_031\" = \"two\";\n"
            "\"LoadingLayer_032\" = \"lines\";\n");
    }
    RefPtr<LoadingLayer> show(int tip) {
        auto loading = LoadingLayer::create();
        scene->addChild(loading);
        loading->showLoading(tip);
        return loading;
    }
};

TEST_F(LoadingScreenTest, EachPictureHasItsText) {
    // Tip 3 joins two texts with a line break, tip 6 has no text and so shows its key, and tip 20
    // shares the text of tip 1.
    for (auto [tip, text] : {std::pair(1, "one"), {3, "two\nlines"}, {6, "LoadingLayer_037"}, {20, "one"}})
        EXPECT_EQ(show(tip)->child<Label>(2)->text(), text);

    std::set<int> tips;
    // The tips are drawn at random; 500 draws leave next to no chance of missing one.
    for (int i = 0; i < 500; ++i) tips.insert(show(LoadingLayer::randomTip)->tip());
    EXPECT_EQ(tips.size(), LoadingLayer::tipCount);
    EXPECT_EQ(*tips.begin(), 1);
}

TEST_F(LoadingScreenTest, TheBackKeyRestsUntilItHasFaded) {
    auto first = show(99);
    EXPECT_EQ(first->children().size(), 1) << "there is no such picture, so no text either";
    EXPECT_TRUE(backKey().ignoresKey());

    auto second = show(1);
    first->removeLoading();
    EXPECT_TRUE(backKey().ignoresKey()) << "another one is there";
    second->fadeLoading();
    frames(25);
    EXPECT_TRUE(backKey().ignoresKey());
    frames(10);
    EXPECT_FALSE(backKey().ignoresKey());
    EXPECT_FALSE(second->parent());
}
