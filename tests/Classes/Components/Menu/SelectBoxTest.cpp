/*
 * Opens the select boxes for sorting, filtering and selecting by rank, and checks the options they
 * offer and the picks they report. A test shows a node, presses parts of it by name and reads the
 * visible options back as a string of keys. The pictures are made up in SetUp, and openList tells
 * a lit option by the name of its frame, so both depend on the same file names.
 */
#include "Classes/Components/Menu/SortNodes.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "engine/draw/Sprite.h"
#include "tests/Classes/common/DrawingTest.h"

class SelectBoxTest : public DrawingTest {
protected:
    void SetUp() override {
        DrawingTest::SetUp();
        for (const char* picture :
             {"ui_list_btn_bg.png", "00_common_list_btn_unselect.png", "00_common_list_btn_select.png"})
            addPicture(picture, 144, 40);
        for (const char* order : {"new", "rank", "lv"}) addPicture(formatted("ui_txt_btn_sort_%s.png", order), 9, 9);
    }
    // The last node is taken off first, so only one is on the scene and `press` cannot meet an
    // older one. The RefPtr keeps the node alive while it is off the scene.
    void show(AbstractionSortNode* node) {
        if (shown) shown->removeFromParent();
        shown = node;
        node->setPosition(640, 600);
        node->reportCallback = {scene, [this](int filter, int sort) { reports.emplace_back(filter, sort); }};
        scene->addChild(node);
    }
    void press(std::string_view name) { tap(shown->findBelow(name)->worldBox().middle()); }
    /// The keys of the options that can be seen, the lit one with a star.
    std::string openList() const {
        std::string keys;
        shown->forEach([&](Node& node) {
            auto* option = dynamic_cast<MenuItemSprite*>(&node);
            // Options are named like "SortButton_5" and give the key 5. A name without an
            // underscore is a button that opens a list and is left out.
            size_t key = node.name().find('_');
            if (!option || key == std::string::npos || !option->isVisibleWithParents()) return;
            // The underscore matters: "_unselect.png" ends with "select.png" too.
            bool lit = static_cast<Sprite*>(option->normalImage())->frame()->name().ends_with("_select.png");
            keys += node.name().substr(key + 1) + (lit ? "* " : " ");
        });
        return keys;
    }

    using Reports = std::vector<std::pair<int, int>>;
    RefPtr<AbstractionSortNode> shown;
    Reports reports;
};

TEST_F(SelectBoxTest, APickClosesTheListShowsAndIsReportedOnce) {
    show(ArmySortNode::createWithType(999, 0));
    EXPECT_EQ(openList(), "");
    press("SortButton");
    EXPECT_EQ(openList(), "0* 1 2 3 4 5 ");
    press("SortButton_5");
    EXPECT_EQ(openList(), "");

    std::string onThumbnail;
    // The button must carry the text picture of the picked order and no other, so all matching
    // names are joined.
    for (Node* child : shown->findBelow("SortButton")->children())
        if (auto* frame = static_cast<Sprite*>(child)->frame(); frame && frame->name().starts_with("ui_txt"))
            onThumbnail += frame->name();
    EXPECT_EQ(onThumbnail, "ui_txt_btn_sort_lv.png");

    press("SortButton");
    EXPECT_EQ(openList(), "0 1 2 3 4 5* ");
    press("SortButton_5");
    press("FilterButton");
    press("FilterButton_2");
    // Picking 5 a second time is no change and is not reported. Each report holds -1 for the half
    // that was not touched.
    EXPECT_EQ(reports, (Reports{{-1, 5}, {2, -1}}));
}

TEST_F(SelectBoxTest, ATouchElsewhereClosesTheListAndGoesOn) {
    // 7 is not among the filters on offer, so no option is lit.
    show(ArmySortNode::createWithType(7, 0));
    press("SortButton");
    // One touch has to do both: close the sort list and open the filter list.
    press("FilterButton");
    EXPECT_EQ(openList(), "1 2 3 999 ");
    press("FilterButton");
    EXPECT_EQ(openList(), "");

    press("SortButton");
    // Leaving the scene with an open list must not bring it back open on return.
    shown->removeFromParent();
    scene->addChild(shown);
    EXPECT_EQ(openList(), "");
}

TEST_F(SelectBoxTest, AScreenMayReplaceTheNodeFromInsideItsCallback) {
    show(SelectAllNode::createWithType(0, SelectAllNode::Kind::Armies));
    shown->reportCallback = {
        scene, [this](int rank) { show(SelectAllNode::createWithType(rank, SelectAllNode::Kind::Armies)); }};
    press("SelectAllButton");
    press("SelectAllButton_6");
    press("SelectAllButton");
    EXPECT_EQ(openList(), "1 2 3 4 5 6* ");
}

TEST_F(SelectBoxTest, EquipmentIsFilteredWithinItsGroup) {
    auto hero = make<CHeroData>();
    struct Case {
        int group;
        const CHeroData* hero;
        const char* list;
    };
    // The options depend on the group: group 1 offers three filters besides 999, group 3 only 999.
    // Without a hero no list opens.
    for (const Case& each : {Case{1, hero, "3 4 5 999* "}, {3, hero, "999* "}, {1, nullptr, ""}}) {
        show(EquipItemSortNode::createWithType(each.group, 999, 0, each.hero));
        press("FilterButton");
        EXPECT_EQ(openList(), each.list);
    }
}

TEST_F(SelectBoxTest, DisabledButtonsDoNothing) {
    show(ArmySortNode::createWithType(999, 0));
    press("SortButton");
    // The list is open at this moment, so its options have to go dead along with the buttons.
    shown->setEnabledButtons(false);
    press("SortButton_1");
    press("FilterButton");
    EXPECT_EQ(openList(), "");
    EXPECT_TRUE(reports.empty());
}
