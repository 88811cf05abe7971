/*
 * Lays a horizontal emoticon table over the village's running scene and checks that the pictures
 * numbered 01 and 03 are shown, then takes a screenshot of it.
 */
#include "Classes/battle/results/CBattleEmoticonTableView.h"
#include "engine/scene/Director.h"
#include "tests/Classes/battle/results/ResultTest.h"

class EmoticonTableTest : public ResultTest {};

TEST_F(EmoticonTableTest, CellsShowTheEmoticonsFromTheFirstOn) {
    enterVillage();
    auto list = make<CBattleEmoticonTableView>();
    list->setTableView({1200, 300}, {40, 200}, {400, 300}, 3, 1, ScrollDirection::Horizontal);
    Director::runningScene()->addChild(list, INT_MAX);
    EXPECT_TRUE(play("expect ui_Emoticon_01.png\nexpect ui_Emoticon_03.png\nshot emoticons.png"));
}
