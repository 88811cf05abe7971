/*
 * Checks the screen that shows one army card: which actions it offers, how bonuses are counted,
 * and what rolling attributes, taking items off, selling and combining do. The fixture opens the
 * army manager; a test then opens a card and drives it by a script of presses, or by sending the
 * message an item popup sends. Results are read from the screen, from the client's records under
 * game(), and from the requests and account of the test server. The back key's current entry tells
 * which layer is left in front. The last two tests check how collections are split into rows,
 * without a detail screen.
 */
#include "Classes/app/BackCode.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/collections/Collections.h"
#include "Classes/office/detail/AttributePopups.h"
#include "Classes/office/detail/CArmyDetailLayer.h"
#include "Classes/office/detail/CAttributeLayer.h"
#include "Classes/office/detail/DetailOperations.h"
#include "Classes/office/equipment/ItemListState.h"
#include "Classes/shop/effects/DetailPopLayer.h"
#include "engine/scene/Director.h"
#include "engine/scene/Events.h"
#include "tests/Classes/office/OfficeTest.h"

namespace {

using namespace Office;
using namespace DetailLayer;

class ArmyDetailTest : public OfficeTest {
protected:
    void SetUp() override {
        OfficeTest::SetUp();
        open(OfficeView::ArmyManager, "Quartermaster");
        ASSERT_TRUE(play("expect SelectSellButton"));
    }
    static void choose(ArmyEquipView::Message message, int64_t itemKey) {
        // The message carries nothing but its kind, so the item has to be in the shared list state
        // before the event goes out.
        office().items().selectedItem = game().equipItems.find(itemKey);
        Events::send(ArmyEquipView::messageEvent, static_cast<int>(message));
    }
    /// The tags of the four actions; 0 for one that is grey.
    static std::vector<int> actionsOf(const Node* screen) {
        // The four names are looked up in a fixed order, which is the order of the tags in the
        // expected lists. A button that can't be found would be a null pointer here, so the screen
        // must have all four, grey or not.
        std::vector<int> tags;
        for (auto name : {"LevelUpButton", "TitleAwardButton", "SellButton", "EquipButton"}) {
            auto* button = screen->findBelow<Button>(name);
            tags.push_back(button->isEnabled() ? button->tag() : 0);
        }
        return tags;
    }
};

TEST_F(ArmyDetailTest, TheActionsFollowGradeLevelAndTeam) {
    // These two cards are changed before a screen is opened. Level 60 is why 511 expects a grey
    // LevelUpButton while 510 has tag 73, and the awarded title is why 310 expects a grey
    // TitleAwardButton.
    card(511)->level = 60;
    card(310)->titleAwarded = true;
    const std::pair<int, std::vector<int>> cases[] = {
        {802, {73, 0, 70, 71}},  {757, {0, 74, 70, 71}}, {302, {73, 0, 65, 72}},
        {510, {73, 69, 70, 71}}, {511, {0, 69, 70, 71}}, {520, {0, 69, 70, 71}},
        {521, {0, 69, 70, 71}},  {310, {0, 0, 65, 72}},  {803, {0, 0, 70, 0}},
    };
    // A tag tells what a press would do, so one button can have several: SellButton is 70 or 65,
    // and it is 65 in just those rows where EquipButton is 72.
    for (const auto& [key, tags] : cases) {
        openViewArmyInfo(card(key));
        EXPECT_EQ(actionsOf(armyDetail()), tags) << key;
    }
}

TEST_F(ArmyDetailTest, OverAnotherScreenItOnlyShowsAndLeavesThatScreenOpen) {
    int closings = 0;
    // The callback counts how often the layer reports its closing. It must come exactly once,
    // though the layer leaves by the back key and not by a button of its own.
    ASSERT_TRUE(lookAtArmy(card(802), DetailMode::Actions, unowned([&] { ++closings; })));
    // With parentheses this is a vector of four zeros, so the four buttons exist and are grey.
    EXPECT_EQ(actionsOf(Director::runningScene()), std::vector(4, 0));
    EXPECT_TRUE(play("back\ngone CArmyDetailLayer\nwait 0.5\nview 2"));
    EXPECT_EQ(closings, 1);
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::WarOffice);
}

TEST_F(ArmyDetailTest, OnlyTheInfoTabCountsWhatACardWears) {
    CArmyData& knight = *card(802);
    // The last argument is the level: what level 12 has beyond level 1 is the bonus that levels
    // alone give. The sword's share comes on top of it in withSword.
    int byLevel = game().GetArmyInfo(6, 4, 12).attack - game().GetArmyInfo(6, 4, 1).attack;
    int withSword = fullBonusOf(knight).attack;
    EXPECT_GT(withSword, byLevel);
    openViewArmyInfo(&knight);
    EXPECT_TRUE(play(formatted("expect +%d\npress CloseButton", withSword)));

    // The same card in the other popup shows the smaller number, together with its level as 12/40.
    Director::runningScene()->addChild(DetailPopLayer::createWithArmy(&knight), OfficeZ::Alert);
    EXPECT_TRUE(play(formatted("expect +%d\nexpect 12/40", byLevel)));

    // Card and item now share the placeholder key. An equal key would normally mean that the card
    // wears the item, but this one must not count, so the bonus falls back to that of the levels.
    knight.armyKey = game().equipItems.find(409)->wearerArmyKey = CArmyData::placeholderKey;
    EXPECT_EQ(fullBonusOf(knight).attack, byLevel);
}

TEST_F(ArmyDetailTest, ARollNeedsItsWholePrice) {
    RollPrice price = rollPriceOf(*card(802), 0);
    openViewArmyInfo(card(802));
    // One short of the price: the player gets an offer instead of a roll, and after the back key
    // no request has been sent.
    game().SetResource(price.resourceId, price.count - 1);
    EXPECT_TRUE(
        play("press AttributeTap\npress AttributeButton_01\npress OKButton\nexpect OtherButton\nback\n"
             "gone OtherButton\nasked LootArmyOption 0"));
    // Exactly the price is enough, and it is taken whole, which leaves 0.
    game().SetResource(price.resourceId, price.count);
    EXPECT_TRUE(play("press AttributeButton_01\npress OKButton\nexpect I. *%"));
    EXPECT_EQ(game().GetResource(price.resourceId), 0);
}

TEST_F(ArmyDetailTest, AFreeRollCostsNothingAndTheGuidesIsNotSent) {
    openViewArmyInfo(card(802));
    // The tab is opened first, as the attribute layer is fetched from the detail screen right
    // after. The argument is the number of the attribute, so 2 fills the line that begins with II.
    armyDetail()->didTouchTap(DetailTab::Attribute);
    armyDetail()->getAttributeLayer()->didRandomAttribute(2);
    EXPECT_TRUE(play("expect II. *%\nagree"));

    // The guide runs just for the second roll and is switched off before the script goes on. Its
    // result is fixed, and the one request counted at the end belongs to the roll before it.
    game().tutorialInfo->isRunning = true;
    game().tutorialInfo->goTo(attributeGuide);
    armyDetail()->getAttributeLayer()->didRandomAttribute(1);
    game().tutorialInfo->isRunning = false;
    EXPECT_TRUE(play("expect I. Commoner's Bane 10%\nasked LootArmyOption 1"));
}

TEST_F(ArmyDetailTest, TakingAnItemOffNeedsTheCash) {
    openViewArmyInfo(card(802));
    // With 499 the question still appears, but agreeing to it leads to the shop offer. Nothing is
    // sent and the item stays on the card.
    game().SetCash(499);
    choose(ArmyEquipView::Message::Unequip, 409);
    EXPECT_TRUE(play("press OKButton\nwait 0.5\nasked ReleaseArmyItem 0"));
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::NeedToBuy);
    EXPECT_TRUE(card(802)->wornItems[0]);
}

TEST_F(ArmyDetailTest, AnItemIsSoldOnlyWhenTheServerAgrees) {
    openViewArmyInfo(card(802));
    choose(ArmyEquipView::Message::Sale, 413);
    // The server refuses once. The popup closes all the same, but the item must still be there, as
    // the next lines choose it again and sell it.
    EXPECT_TRUE(play("trouble SellEquipmentItem result=1 x1\npress SellButton\ngone SellPopup\nagree"));
    choose(ArmyEquipView::Message::Sale, 413);
    EXPECT_TRUE(play("press SellButton\ngone SellPopup\naccount items.key=413 none\nagree"));
    // The sale closes its own popup and leaves the detail screen in front.
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::ArmyDetail);
}

TEST_F(ArmyDetailTest, AValuableItemIsSoldOnlyAfterAQuestion) {
    openViewArmyInfo(card(802));
    choose(ArmyEquipView::Message::Sale, 410);
    // Going back closes the question but not the sale popup, so the next script can press
    // SellButton without choosing the item anew.
    EXPECT_TRUE(play("press SellButton\nexpect This is a valuable item*\nback\ngone This is a valuable item*\nagree"));
    EXPECT_TRUE(play("press SellButton\npress OKButton\ngone SellPopup\naccount items.key=410 none\nagree"));
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::ArmyDetail);
}

TEST_F(ArmyDetailTest, AHeroWeaponIsCombinedOnlyAfterAQuestion) {
    constexpr int oathKeeper = 11030;
    openViewArmyInfo(card(802));
    ASSERT_TRUE(play("press EquipTap"));
    // The id is changed in the client's record before the panel opens, so that the ordinary item
    // 412 counts as a hero's weapon when it is picked as the second one for 411.
    game().equipItems.find(412)->itemId = oathKeeper;
    choose(ArmyEquipView::Message::RankUp, 411);
    EXPECT_TRUE(play(
        "wait 0.4\npress Item412\npress RankUpButton\nexpect *made for a hero*\nwait 0.4\nback\n"
        "gone *made for a hero*\nasked ComposeItem 0\npress RankUpButton\npress OKButton\naccount items.key=412 none"));
}

TEST_F(ArmyDetailTest, ClosingItUnderAnOpenPanelLeavesNothingBehind) {
    openViewArmyInfo(card(802));
    choose(ArmyEquipView::Message::LevelUp, 409);
    // The screen is closed from code while the enchanting panel is still open. The panel's back
    // key entry and its purpose in the list state must go with it, or the office would keep
    // choosing items for a panel that has gone.
    armyDetail()->closeLayer();
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::WarOffice);
    EXPECT_EQ(office().items().itemSelectState, ItemSelectState::None);
}

// ---- Collections

TEST_F(ArmyDetailTest, TheLastTabListsEveryCardAndKeepsItsSetsTogether) {
    // Writes one set as a table entry. Its units all have the set's own id, so a row can later be
    // traced to its set by its first card. The count must not be negative, since the loop stops at
    // 0.
    auto set = [](int type, int armyId, int units) {
        std::string text = formatted(
            "<key>%d</key><dict><key>SoldierType</key><integer>%d</integer>"
            "<key>ActiveCivil</key><integer>5</integer><key>Unit</key><array>",
            armyId, type);
        while (units--) text += formatted("<dict><key>ID</key><integer>%d</integer></dict>", armyId);
        return text + "</array></dict>";
    };
    GameDataManager::getInstance()->addDataWithBuf("<plist><dict><key>Collect</key><dict>" + set(1, 11, 3) +
                                                       set(2, 12, 5) + set(1, 13, 4) + "</dict></dict></plist>",
                                                   TableKind::Collections);
    using Shape = std::tuple<int, size_t, bool>;
    std::vector<Shape> shapes;
    for (const ArmySet& each : armyCollection(otherCollection, {}))
        shapes.emplace_back(each.cards[0].armyId, each.cards.size(), each.reward.has_value());
    // Rows hold at most three cards. The four of set 13 become a row of three and a row of one,
    // both without a reward, and these stay side by side. Sets 12 and 11 have one rewarded row
    // each. The sets come in the reverse of their order in the table.
    EXPECT_EQ(shapes, (std::vector<Shape>{{13, 3, false}, {13, 1, false}, {12, 3, true}, {11, 3, true}}));
}

TEST_F(ArmyDetailTest, RowsOfItemsKeepToOneRankAndTheShownTypes) {
    CollectionTypeFilter filter;
    // Types 0 and 2 are switched off in turn. Switching off 1 as well would leave nothing to show,
    // so the third call changes nothing.
    for (int type : {0, 2, 1}) filter.toggle(type);
    EXPECT_EQ(filter.shown, (std::array{false, true, false})) << "the last type stays";

    std::vector<ItemRow> rows = equipmentCollection(0, filter);
    // Without enough rows the loop below would pass without checking anything.
    ASSERT_GT(rows.size(), 5u);
    // The rank lives across the rows and starts at 5. A row may keep it or lower it, never raise
    // it, and the items of a row must share the grade of its first one.
    for (int rank = 5; const ItemRow& row : rows) {
        EXPECT_LE(row.size(), 7u);
        EXPECT_LE(row[0].sample()->grade, rank);
        rank = row[0].sample()->grade;
        for (const CollectedItem& item : row)
            EXPECT_EQ(std::pair(item.sample()->grade, item.sample()->itemType), std::pair(rank, 1));
    }
}

}  // namespace
