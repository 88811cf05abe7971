/*
 * Checks which pictures, names and sizes reward icons get, and how a list lays out its slots and
 * answers touches. Icons are made straight from their numbers and compared by the frame names
 * found in their node tree. Lists are built from Value maps, put with a corner at the origin and
 * touched at fixed places. The pictures come from the pack's folders, so every test depends on the
 * search folders and the village's sheets that SetUp prepares, in that order.
 */
#include "Classes/Components/Menu/CRewardHorizontalListNode.h"
#include "Classes/Components/Menu/CRewardIconNode.h"
#include "Classes/data/state/SpriteSheets.h"
#include "engine/draw/Sprite.h"
#include "engine/services/Files.h"
#include "engine/text/Label.h"
#include "tests/Classes/common/DrawingTest.h"

namespace {

using Badge = CRewardIconNode::Badge;
using Kind = CRewardHorizontalListNode::Kind;

// The names come in the order in which the tree is walked, so the expected lists fix the order of
// the layers too. A sprite without a frame is listed as "missing" and not skipped, which makes a
// lost picture fail the comparison.
std::vector<std::string> picturesOn(Node* tree) {
    std::vector<std::string> names;
    tree->forEach([&](Node& node) {
        if (auto* sprite = dynamic_cast<Sprite*>(&node))
            names.push_back(sprite->frame() ? sprite->frame()->name() : "missing");
    });
    return names;
}

Value reward(int type, int id = 0, int rank = 0) { return Value::map({{"Type", type}, {"ID", id}, {"Rank", rank}}); }

struct WatchedList : CRewardHorizontalListNode {
    // Notes the index in place of opening the details, so a tap can be tested without a further
    // screen.
    void viewItemDetailInfo(int index) override { opened.push_back(index); }
    std::vector<int> opened;
};

}  // namespace

/// With the pack's pictures, of which only those are loaded that the village has.
class RewardsTest : public DrawingTest {
protected:
    void SetUp() override {
        DrawingTest::SetUp();
        Files::addSearchFolder(PACK_FOLDER "/app");
        Files::addSearchFolder(PACK_FOLDER "/packs");
        SpriteSheets::loadVillage();
        // Comes last, so that only what the test itself fails to find is counted by
        // missingResources().
        forgetMissingResources();
    }
    static RefPtr<CRewardIconNode> icon(int kind, int subType = 0, int itemId = 0, int rank = 0,
                                        Badge badge = Badge::Shown) {
        return CRewardIconNode::createWithRewardInfo(MAIL_GIFT_TYPE{kind}, subType, itemId, rank, badge);
    }
    /// With its lower left corner at (0, 0).
    RefPtr<WatchedList> list(const Value& rewards, int columns, Kind kind) {
        auto made = makeWith<WatchedList>(&WatchedList::initWithValueVector, rewards, 1, columns, kind);
        made->drawList();
        made->setPosition(made->contentSize().middle());
        scene->addChild(made);
        return made;
    }
};

TEST_F(RewardsTest, IconsOfDrawsAndBoxesGoByTheirSubType) {
    using Pictures = std::vector<std::string>;
    const std::string plate = "00_main_top_random_mark_bg.png", ground = "00_main_top_random_markclass_bg.png";
    const std::string color = "N_01_a_hero_inven_classcolor.png";
    // For kinds 7 and 8 the subtype chooses between a single picture and a card of three layers;
    // 99 still gets a card, with ground 00. Hiding the badge of (9, 1) drops its last two layers
    // and keeps the plate and the mark. Kind 11 without an item, and the negative kind, give a
    // node without pictures.
    const std::pair<RefPtr<Node>, Pictures> cases[] = {
        {icon(7, 2), {"post_item_normal_army_lottery.png"}},
        {icon(8, 3), {"post_item_high_item_lottery.png"}},
        {icon(7, 6), {color, "05_main_post_unitgacha.png", "ui_card_bg_04.png"}},
        {icon(8, 99), {color, "05_main_post_itemgacha.png", "ui_card_bg_00.png"}},
        {icon(7, 15), {"sss_original_mini_card.png"}},
        {icon(9, 1), {plate, "00_main_top_random_mark02.png", ground, "ui_resourceItem_grade02.png"}},
        {icon(9, 1, 0, 0, Badge::Hidden), {plate, "00_main_top_random_mark02.png"}},
        {icon(9, 7), {plate, ground, "00_main_top_random_markclass_random.png"}},
        {icon(11), {}},
        {icon(-4), {}},
    };
    for (const auto& [node, pictures] : cases) EXPECT_EQ(picturesOn(node), pictures);
}

TEST_F(RewardsTest, EveryKindHasItsPicturesAlsoAfterOtherIconsHaveGone) {
    Value crest = Value::map({{"img", "ui_post_item04.png"}, {"grade", 1}});
    load(TableKind::ResourceItems, {{"ResourceID", Value::map({{"id_001", crest}})}});
    std::vector<int> withoutAmount;
    for (int kind = 1; kind <= 26; ++kind) {
        // The icon is a temporary that is released as soon as the condition has been read. The
        // frame after it runs without that icon, so a later kind cannot lean on a sheet that only
        // an earlier icon kept alive. Kind 5 gets an item id of its own, the others get 1.
        if (!icon(kind, 0, kind == 5 ? 11018 : 1)->showsAmount()) withoutAmount.push_back(kind);
        frames(1);
    }
    EXPECT_EQ(withoutAmount, (std::vector{4, 5, 7, 8, 10, 25}));
    EXPECT_EQ(missingResources(), std::vector<std::string>());
    // No icon is left at this point, and the sheet still has to be loaded.
    EXPECT_TRUE(Pictures::hasSheet("GuildLayer_Texture_01.plist"));
}

TEST_F(RewardsTest, ARedrawnIconStandsWhereItStoodAndKeepsWhatTheNewKindLacks) {
    load(TableKind::Armies,
         {{"SoldierID", Value::map({{"ID_501", Value::map({{"Name", Value::list({"Knight", "Lord"})}})},
                                    {"ID_002", Value::map({{"Name", Value::list({"Archer"})}})}})}});
    // The rank counts from 0 into the list of names, so rank 1 of Knight and Lord is Lord.
    auto shown = icon(4, 0, 501, 1);
    shown->setPosition(300, 200);
    EXPECT_EQ(shown->rewardName(), "Lord");
    shown->redraw(MAIL_GIFT_TYPE::Army, 0, 501, 6, Badge::Shown);
    shown->redraw(MAIL_GIFT_TYPE::Army, 0, 2, 0, Badge::Shown);
    EXPECT_EQ(shown->rewardName(), "Knight");
    EXPECT_LT(shown->children()[0]->worldBox().middle().distance({300, 200}), 1);

    shown->redraw(MAIL_GIFT_TYPE::ResourceItems, 0, 0, 0, Badge::Shown);
    EXPECT_FALSE(shown->showsAmount());
    // The node has no size of its own now, so the picture has to stand exactly on the node's
    // position.
    EXPECT_EQ(shown->children()[0]->worldBox().middle(), (Vec2{300, 200}));
    EXPECT_EQ(shown->contentSize(), Size{});
}

TEST_F(RewardsTest, AHeldSlotShowsItsNameTowardsTheRoomThatThereIs) {
    files.setTexts("\"RewardContentSlotButton_001\" = \"A very large heap of the finest gold\";");
    auto row = list(Value::list({reward(4), reward(3), reward(2, 1, 99)}), 5, Kind::Fixed);
    // Three rewards in five fixed columns still draw five boxes: the empty slots are shown as
    // well.
    EXPECT_EQ(std::ranges::count(picturesOn(row), "06_c-1_stage_itembox.png"), 5);
    Node* first = row->findBelow("RewardSlot_0")->childByName("NameBox");
    Node* second = row->findBelow("RewardSlot_1")->childByName("NameBox");
    // The first name box starts at 55.5 and grows to the right, while the second ends at 176 and
    // grows to the left. The width follows the label, with 30 added for the margins.
    EXPECT_FLOAT_EQ(first->worldBox().x, 55.5f);
    EXPECT_FLOAT_EQ(second->worldBox().maxX(), 176);
    EXPECT_EQ(second->width(), second->child<Label>(0)->width() + 30);

    // Both boxes exist from the start and are only shown or hidden. Holding the second slot must
    // show its box alone, and lifting the finger must hide it again.
    Input::touchBegan(0, {176, 50});
    frames(1);
    EXPECT_TRUE(second->isVisible() && !first->isVisible());
    Input::touchEnded(0, {176, 50});
    frames(1);
    EXPECT_FALSE(second->isVisible());
}

TEST_F(RewardsTest, ATapOnAScrollingListOpensWhatLiesThereAndADragNothing) {
    auto row = list(Value::listOf(std::vector(6, reward(3))), 7, Kind::Scrolling);
    auto* view = row->child<ScrollView>("RewardList");
    EXPECT_EQ(view->innerSize().width, 865);
    // At half a pixel from the left edge there is no slot yet, so this tap opens nothing; the next
    // one lands on index 1.
    tap({0.5f, 50});
    tap({130, 50});
    // Scrolled by 242, x = 400 is about 642 into the content and meets index 5. x = 600 is about
    // 842 in, behind the last of the six rewards, and opens nothing.
    view->setOffset({-242, 0});
    tap({400, 50});
    tap({600, 50});
    drag({100, 50}, {156, 50});
    EXPECT_EQ(row->opened, (std::vector{1, 5}));
}
