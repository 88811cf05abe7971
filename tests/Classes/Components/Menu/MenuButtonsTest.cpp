/*
 * Taps real menu items on a small scene and checks what they show and which callbacks they run.
 * The tab tests share one bar with three toggles, where index 0 of a toggle is its open look, and
 * collect the reported tags in `opened`. The last test writes the callbacks of two buttons into
 * one string, so that their order counts as well as their number.
 */
#include "Classes/Components/Menu/CTabButtonNode.h"
#include "Classes/Components/Menu/SelectCallbackMenuItemSprite.h"
#include "Classes/Components/Menu/SelectCallbackToggleMenuItem.h"
#include "Classes/Components/Menu/TouchAreaMenu.h"
#include "tests/support/EngineTest.h"

class TabBarTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        for (float x : {100.0f, 200.0f, 300.0f}) {
            auto tab = MenuItemToggle::create({MenuItem::create({80, 40}), MenuItem::create({80, 40})});
            tab->setPosition(x, 100);
            // All three come with the tag 77, yet the tests look for 0, 1 and 2, so the bar has to
            // number its tabs itself in the order they were added.
            bar->addChild(tab, 0, 77);
        }
        bar->tabChangeCallback = {scene, [this](int tag) { opened.push_back(tag); }};
        scene->addChild(bar);
    }
    /// "O" for a tab that looks open.
    std::string looks() const {
        std::string all;
        for (int tag : {0, 1, 2}) all += bar->child<MenuItemToggle>(tag)->index() == 0 ? 'O' : '-';
        return all;
    }

    RefPtr<CTabButtonNode> bar = CTabButtonNode::create();
    std::vector<int> opened;
};

TEST_F(TabBarTest, OneTabIsOpenAndOnlyAChangeIsReported) {
    EXPECT_EQ(looks(), "O--");
    tap({100, 100});
    EXPECT_EQ(looks(), "O--");
    tap({300, 100});
    tap({300, 100});
    // The finger goes down on the middle tab but is lifted 300 above it, which must not count as a
    // tap.
    drag({200, 100}, {200, 400});
    EXPECT_EQ(looks(), "--O");
    EXPECT_EQ(opened, std::vector{2});
}

TEST_F(TabBarTest, AScreenMayRefuseATabFromInsideTheCallback) {
    bar->tabChangeCallback = {scene, [this](int tag) {
                                  opened.push_back(tag);
                                  // The refusal opens tab 0 again while the change to 1 is still
                                  // being reported. It must not be reported itself, or `opened`
                                  // would hold a 0, and the second tap must count as a change
                                  // again.
                                  bar->setActivateButton(bar->child<MenuItem>(0));
                              }};
    tap({200, 100});
    tap({200, 100});
    EXPECT_EQ(looks(), "O--");
    EXPECT_EQ(opened, (std::vector{1, 1}));
}

TEST_F(TabBarTest, ATabThatIsLockedUnderTheFingerStaysClosed) {
    Input::touchBegan(0, {200, 100});
    frames(1);
    // The press has already been taken when the tab is disabled, so the release has to look at the
    // state once more.
    bar->child<MenuItem>(1)->setEnabled(false);
    Input::touchEnded(0, {200, 100});
    frames(1);
    EXPECT_EQ(looks(), "O--");
    EXPECT_TRUE(opened.empty());
}

TEST_F(TabBarTest, WithoutACallbackTabsArePlainToggles) {
    bar->tabChangeCallback = nullptr;
    tap({200, 100});
    // Nothing closes the first tab here: the tapped toggle flips by itself and two look open.
    EXPECT_EQ(looks(), "OO-");
}

using PressEffectTest = EngineTest;

TEST_F(PressEffectTest, ButtonsTellOfTheFingerOnlyInsideTheMenusArea) {
    std::string heard;
    auto says = [&](const char* word) { return MenuItem::Function(scene, [&heard, word] { heard += word; }); };
    auto button = SelectCallbackMenuItemSprite::create(MenuItem::create({100, 100}), nullptr, says("act "));
    button->selectedCallback = says("down ");
    button->unselectedCallback = says("up ");
    button->activatedCallback = says("done ");
    button->setPosition(100, 100);
    auto toggle = SelectCallbackToggleMenuItem::createWithCallback(says("flip"), {MenuItem::create({100, 100})});
    toggle->selectedCallback = says("on ");
    toggle->unselectedCallback = says("off ");
    toggle->setPosition(300, 100);
    // The area ends at y = 100 while the buttons reach above it. A tap at y = 120 is on the button
    // but outside the area and stays silent; at y = 80 both agree.
    scene->addChild(TouchAreaMenu::createWithArray({button, toggle}, {0, 0, 400, 100}));

    tap({100, 120});
    tap({100, 80});
    tap({300, 80});
    EXPECT_EQ(heard, "down up act done on off flip");
}
