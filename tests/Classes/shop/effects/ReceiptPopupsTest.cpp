/*
 * Shows two popups at once over the running village, one listing received resource items and one
 * warning of a full inventory, and checks where the items lie, which sprite sheets remain and what
 * answer comes back.
 */
#include "Classes/app/BackCode.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/office/crafting/GetCrestPopupLayer.h"
#include "Classes/office/crafting/InventoryVolumeWarningPopupLayer.h"
#include "engine/draw/Pictures.h"
#include "tests/Classes/shop/effects/ShowTest.h"

using ReceiptPopupsTest = ShowTest;

TEST_F(ReceiptPopupsTest, SixCrestsTakeTwoRowsAndOnlyTheirOwnSheetsAway) {
    Pictures::addSheet("UI_ResourceItem.plist");
    // One sheet is loaded and the other unloaded beforehand, so that after closing, the first must
    // still be there and the second must be gone again.
    Pictures::removeSheet("UI_Common_RewardListView.plist");
    std::vector<RefPtr<CResourceItem>> items;
    for (int id : {4, 5, 0, 3, 7, 8}) items.emplace_back(make<CResourceItem>())->init(id, 12);
    GetCrestPopupLayer::createWithResourceItems(items)->show(BackCode::None, SPopupLayer::Entrance::AtOnce);
    // Five items fill the upper row 151 apart, and the sixth starts a second row at x 640, the
    // middle of the first.
    EXPECT_EQ(placesOf("ReceivedItem"),
              (std::vector<Vec2>{{338, 461}, {489, 461}, {640, 459}, {791, 459}, {942, 461}, {640, 267}}));
    ASSERT_TRUE(play("expect x12\npress OKButton\ngone ReceivedItem"));
    EXPECT_TRUE(Pictures::hasSheet("UI_ResourceItem.plist"));
    EXPECT_FALSE(Pictures::hasSheet("UI_Common_RewardListView.plist"));
}

TEST_F(ReceiptPopupsTest, TheWarningNamesTheFullInventoryAndTellsTheAnswer) {
    using Warning = InventoryVolumeWarningPopupLayer;
    std::vector<bool> answers;
    auto warn = [&](Warning::Type type) {
        Warning::createWithType(type, unowned([&](bool goes) { answers.push_back(goes); }))
            ->show(BackCode::None, SPopupLayer::Entrance::AtOnce);
    };
    warn(Warning::Type::Armies);
    ASSERT_TRUE(play("expect No room for army cards!\npress CancelButton\ngone CancelButton"));
    warn(Warning::Type::Equipment);
    ASSERT_TRUE(play("expect No room for equipment!\npress OKButton\ngone CancelButton"));
    EXPECT_EQ(answers, (std::vector{false, true}));
}
