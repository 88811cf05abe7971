#include "Classes/common/drawing/Icons.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "engine/draw/Sprite.h"
#include "tests/Classes/common/DrawingTest.h"

class IconsTest : public DrawingTest {
protected:
    /// The first child that shows this picture, or none.
    static Sprite* shown(Node* node, std::string_view picture) {
        for (Node* child : node->children())
            if (auto* sprite = dynamic_cast<Sprite*>(child);
                sprite && sprite->frame() && sprite->frame()->name() == picture)
                return sprite;
        return nullptr;
    }
    static Label* written(Node* node, std::string_view text) {
        for (Node* child : node->children())
            if (auto* label = dynamic_cast<Label*>(child); label && label->text() == text) return label;
        return nullptr;
    }
};

TEST_F(IconsTest, WhatHasNoPictureOfItsOwnLooksLikeGold) {
    for (const char* picture : {"ui_main_icon_gold.png", "ui_main_icon_star.png"}) addPicture(picture, 10, 10);
    EXPECT_EQ(GetItemIcon(Icon::Gold)->frame()->name(), "ui_main_icon_gold.png");
    EXPECT_EQ(GetItemIcon(static_cast<Icon>(17))->frame()->name(), "ui_main_icon_gold.png");
    EXPECT_EQ(GetItemIcon(Icon::Star)->frame()->name(), "ui_main_icon_star.png");
    EXPECT_FALSE(GetItemIcon(Icon::Food));
}

TEST_F(IconsTest, EquipmentInALargeSlotSaysMore) {
    for (const char* picture : {"item_icon_0012.png", "ui_hero_list_box_light.png", "ui_hero_item_new.png"})
        addPicture(picture, 50, 200);
    auto item = make<CEquipItem>();
    item->itemId = 12;
    item->grade = 3;
    item->level = item->maxLevel = 8;
    item->itemKey = 5;
    item->itemName = "Spear";
    game->newsInfo->newItemKeys = {4, 5};

    auto slot = Node::create();
    slot->setContentSize({135, 180});
    drawItemIcon(slot, item, ItemSlot::Large);
    EXPECT_EQ(shown(slot, "item_icon_0012.png")->boundingBox(), Rect(15.5f, 73, 104, 104));
    EXPECT_EQ(written(slot, "Spear")->color(), (Color3{98, 6, 202}));
    EXPECT_EQ(written(slot, "+8")->color(), (Color3{255, 255, 0}));
    EXPECT_TRUE(shown(slot, "ui_hero_item_new.png"));

    slot = Node::create();
    slot->setContentSize({118, 118});
    drawItemIcon(slot, item, ItemSlot::Small);
    EXPECT_EQ(shown(slot, "item_icon_0012.png")->boundingBox(), Rect(17, 17, 84, 84));
    EXPECT_EQ(written(slot, "+8")->color(), (Color3{255, 255, 255}));
    EXPECT_FALSE(written(slot, "Spear"));
    EXPECT_FALSE(shown(slot, "ui_hero_list_box_light.png"));
    EXPECT_FALSE(shown(slot, "ui_hero_item_new.png"));
}

TEST_F(IconsTest, AnArmyStandsBehindTheFrameOfItsSlot) {
    addPicture("ui_card_bg_05.png", 135, 142);
    addPicture("war_unit_Icon01_5.png", 118, 124);
    addPicture("ui_unit_rank_05_a.png", 60, 20);
    auto army = make<CArmyData>();
    army->armyId = 1;
    army->grade = 5;
    army->level = 31;
    army->maxLevel = 30;
    army->titleAwarded = true;
    drawArmySlotIcon(parent, nullptr);
    drawItemIcon(parent, nullptr, ItemSlot::Small);
    EXPECT_EQ(getCardIMG(parent, nullptr), nullptr);
    EXPECT_EQ(parent->opacity(), 255);
    drawArmySlotIcon(parent, army);
    EXPECT_EQ(parent->opacity(), 0);

    Sprite* card = shown(parent, "ui_card_bg_05.png");
    ASSERT_TRUE(card);
    EXPECT_EQ(shown(card, "war_unit_Icon01_5.png")->zOrder(), -1);
    EXPECT_TRUE(shown(card, "ui_unit_rank_05_a.png"));
    EXPECT_EQ(written(card, "Lv.31")->textColor(), Color4(255, 130, 0)) << "beyond the highest level";
}

TEST_F(IconsTest, NobleCardsShareTheBestFrame) {
    for (const char* picture : {"ui_card_frame_05.png", "ui_card_name_06.png", "ui_unit_big_rank_06.png"})
        addPicture(picture, 262, 368);
    auto army = make<CArmyData>();
    army->armyId = 501;
    army->grade = 6;
    army->level = 4;
    Sprite* card = getCardIMG(parent, army);
    ASSERT_TRUE(card);
    EXPECT_EQ(card->frame()->name(), "ui_card_frame_05.png");
    EXPECT_TRUE(shown(card, "ui_card_name_06.png"));
    EXPECT_TRUE(shown(card, "ui_unit_big_rank_06.png"));
    EXPECT_EQ(card->child<Label>("LevelLabel")->position(), Vec2(131, 57));

    army->grade = 2;
    EXPECT_FALSE(getCardIMG(parent, army)->frame()) << "its picture is missing";
}

TEST_F(IconsTest, APlayerOfNoCivilisationHasTheFirstPicture) {
    addPicture("ui_profile_01.png", 100, 50);
    for (int civil : {0, 4}) {
        Sprite* picture = drawProfileIMG(parent, civil, 10, 20, 3, 9);
        EXPECT_EQ(picture->frame()->name(), "ui_profile_01.png");
        EXPECT_EQ(picture->boundingBox(), Rect(-27.5f, -17.5f, 75, 75));
    }
}

TEST_F(IconsTest, WinnersTaunt) {
    files.setTexts("\"정말 허접한 전투였어..\\n음~이 여유\" = \"Yawn.\";");
    drawEmotionMsg(parent, 2);
    EXPECT_TRUE(written(parent, "Yawn."));
    drawEmotionMsg(parent, 4);
    EXPECT_TRUE(written(parent, ""));
    drawEmotionMsg(nullptr, 1);
}
