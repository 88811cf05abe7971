/*
 * Checks the castle's defence, the explorations and the battle wall. The defence tests edit a
 * team, its summoning order and the hero's settings in the client's records, and follow when these
 * count as changed, saved or dropped. Leaving the order goes back to the state found on entering
 * it, while closing the office goes back to what was saved. A save counts once the server accepts
 * it, even after the office has closed. The exploration tests follow a villager and a hero from
 * departure to return, with the start time moved by hand.
 */
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/FormationRecords.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/office/defence/BattleWall.h"
#include "Classes/office/defence/Exploration.h"
#include "Classes/office/teams/Teams.h"
#include "Classes/village/people/CUnitManager.h"
#include "tests/Classes/office/OfficeTest.h"

namespace {

using namespace Office;

class DefenceTest : public OfficeTest {
protected:
    /// Up to its last occupied place.
    static std::vector<int> order() {
        const auto& all = game().summonFormation->summonSequence;
        // Works on a copy, so trimming it doesn't touch the formation. A negative place between
        // two occupied ones stays in the result and makes a gap visible.
        std::vector<int> places(all.begin(), all.end());
        while (!places.empty() && places.back() < 0) places.pop_back();
        return places;
    }
};

TEST_F(DefenceTest, ItIsLockedBelowLevelTen) {
    // Level 9 is the last one below the limit. The button may be pressed, but the view stays the
    // same.
    open(OfficeView::CastleGate, "Veteran", [](Server::World& world) { world.account.level = 9; });
    EXPECT_TRUE(play("expect ui_object_lock.png\nshot locked.png\npress DefenceButton\nwait 0.5\nview 8"));
}

TEST_F(DefenceTest, ItIsUnsavedUntilTheServerAcceptsIt) {
    open(OfficeView::CastleGate, "Undefended");
    ASSERT_TRUE(play("press DefenceButton\nexpect TeamSlot1"));
    // Without a saved defence the office proposes one and already writes it to the client's
    // records, which is why it counts as changed before the player has done anything.
    EXPECT_EQ(order(), (std::vector{5, 6, 7, 8, 9, 0, 1, 2, 3, 4}));
    EXPECT_TRUE(isDefenceChanged()) << "it is only proposed";

    // A refused save must leave the changes open, so that the player can try again.
    ASSERT_TRUE(play("trouble UpdateDefenseInfo result=1 x1\npress SettingSaveButton\npress OKButton"));
    EXPECT_TRUE(isDefenceChanged());

    ASSERT_TRUE(play("trouble UpdateDefenseInfo delay=2\npress SettingSaveButton"));
    // The office closes while the answer is still two seconds away. The slots are put back at
    // once, as nothing is accepted yet; the answer then brings the saved team in again.
    office().closeAction();
    EXPECT_FALSE(game().defenseArmySlots[0]);
    ASSERT_TRUE(play("wait 3"));
    EXPECT_FALSE(isDefenceChanged());
    EXPECT_EQ(card(301)->defenseSlot, 1) << "the late answer counts";
    EXPECT_TRUE(game().currentHero->isDefenseHero);
}

TEST_F(DefenceTest, ClosingTheOfficeInTheOrderDropsTheTeamsChangesToo) {
    open(OfficeView::DefenceFormation);
    const std::vector<int> saved = order();
    // Taking an army out of the team changes the order too, so the order found on entering is no
    // longer the saved one.
    ASSERT_TRUE(play("press TeamSlot1\npress SummonOrderButton"));
    const std::vector<int> found = order();
    ASSERT_NE(found, saved);
    // Going back drops just what was done inside the order. The team's own change stays, and with
    // it the unsaved state.
    ASSERT_TRUE(play("press SequenceButton_01\nback\npress OKButton\nview 32"));
    EXPECT_EQ(order(), found);
    EXPECT_TRUE(isDefenceChanged());

    // Now the whole office is closed from within the order, and both levels of changes are gone.
    ASSERT_TRUE(play("press SummonOrderButton\npress AllCancelButton\npress OfficeCloseButton\nview -1"));
    EXPECT_EQ(order(), saved);
    EXPECT_FALSE(isDefenceChanged());
}

TEST_F(DefenceTest, TheOrderFillsItsGapsFirst) {
    open(OfficeView::DefenceFormation);
    // Slots 0, 1 and 6 stay occupied. The buttons count from 1, so ArmySlotButton_03 stands for
    // the emptied slot 2 and adds nothing.
    for (int slot : {2, 3, 4, 5, 7, 8, 9}) emptyArmySlot(slot, TeamKind::Defence);
    ASSERT_TRUE(play("press SummonOrderButton\npress AllCancelButton\npress ArmySlotButton_03"));
    EXPECT_EQ(order(), std::vector<int>{}) << "an empty slot";
    ASSERT_TRUE(
        play("press ArmySlotButton_02\npress ArmySlotButton_02\npress SequenceButton_01\npress AutoSaveButton"));
    // Slot 1 was put in twice and its first place freed again, which left a gap before a 1.
    // Filling up puts 6 into the gap, keeps the 1 and adds the missing 0 behind it.
    EXPECT_EQ(order(), (std::vector{6, 1, 0}));

    // Three places are taken and these are 18 more presses, 21 in all. One army may stand in the
    // order many times, so it is the number of places that ends it.
    for (int place = 3; place <= 20; ++place) ASSERT_TRUE(play("press ArmySlotButton_01"));
    EXPECT_TRUE(play("expect Every place in the order is taken."));

    // The account counts slots from 1, so its 7 is the client's 6. With nothing chosen by hand the
    // order comes out as 6, 0, 1.
    ASSERT_TRUE(play("press AllCancelButton\nback\npress OKButton\naccount defence.summonOrder.0 7\nwait 0.3"));
    EXPECT_EQ(order(), (std::vector{6, 0, 1})) << "an empty order is filled and saved";
    EXPECT_FALSE(isDefenceChanged());
}

TEST_F(DefenceTest, ASettingStaysInItsBoundsAndComingBackIsNoChange) {
    open(OfficeView::DefenceFormation, "Veteran", [](Server::World& world) { world.account.defence.plunderTime = 30; });
    // The time is already at its upper end, so neither the button nor the drag to the right may
    // change it, and there is nothing to save.
    ASSERT_TRUE(play("press HeroTab\npress PlunderTimePlusButton\ndrag 900 385 1000 438 0.2"));
    auto* save = office().findBelow<MenuItem>("SettingSaveButton");
    EXPECT_FALSE(save->isEnabled());
    ASSERT_TRUE(play("drag 900 438 100 100 0.2"));
    // The far left gives the lower bound of 10. Back at the right end the time equals the saved
    // 30, and the save button turns grey again.
    EXPECT_EQ(game().heroFormation->plunderTime, 10);
    EXPECT_TRUE(save->isEnabled());
    ASSERT_TRUE(play("drag 900 438 1279 438 0.2"));
    EXPECT_FALSE(save->isEnabled());
}

TEST_F(DefenceTest, TwoFingersMayHoldBothSettings) {
    open(OfficeView::DefenceFormation);
    ASSERT_TRUE(play("press HeroTab\nwait 0.5"));
    constexpr int first = 8;
    constexpr int second = 9;
    Input::touchBegan(first, {900, 438});
    Input::touchBegan(second, {900, 328});
    ASSERT_TRUE(play("wait 0.1"));
    // The wall is read after both fingers are down, since a touch may itself move a setting. Then
    // only the first finger moves, and the second setting must not follow it.
    const int wall = game().heroFormation->wallHP;
    Input::touchMoved(first, {100, 438});
    ASSERT_TRUE(play("wait 0.1"));
    EXPECT_EQ(game().heroFormation->plunderTime, 10);
    EXPECT_EQ(game().heroFormation->wallHP, wall);
}

TEST_F(DefenceTest, AMockBattleNeedsSomebodyInTheOrder) {
    open(OfficeView::DefenceFormation);
    // The order is emptied directly in the records. The battle is asked for three times: left by
    // the back key, agreed to and answered with a message, and cancelled. The view is the same at
    // the end.
    game().summonFormation->resetSummonSequence();
    EXPECT_TRUE(
        play("press MockBattleButton\nwait 0.4\nback\npress MockBattleButton\npress OKButton\nexpect 설정된*\n"
             "press MockBattleButton\npress CancelButton\nview 32"));
}

TEST_F(DefenceTest, AnExplorationEndsByTheClockAndFreesAVillagerWithAnyKey) {
    // This key doesn't fit into 32 bits, where it would become 705,032,705. The villager is found
    // only if the key is kept whole all the way.
    constexpr int64_t largeKey = 5'000'000'001;
    open(OfficeView::Exploration, "Veteran", [](Server::World& world) { world.account.villagers[0] = largeKey; });
    ASSERT_TRUE(
        play("press SendButton2\npress ChooseHero4\nexpect Needs another hero\npress OfficeCloseButton\nwait 2"));
    CUnitManager* villager = game().villagers.find(largeKey);
    EXPECT_FALSE(villager->isVisible());
    EXPECT_EQ(game().idleVillagers, 1);

    // This is a reference into the record, so the next line moves the start itself 13 hours back
    // and the exploration is over when the office opens again.
    _GAME_TIME& start = Exploration::recordOf(2)->startTime;
    start = game().AddGameTimeSec(start, -13 * 3600);
    ASSERT_TRUE(play("office 22\npress CollectButton2\nexpect SendButton1"));
    EXPECT_TRUE(villager->isVisible());
    EXPECT_EQ(game().idleVillagers, 2);
    EXPECT_FALSE(game().getHeroDataWithHeroId(4)->isExploring);
}

TEST_F(DefenceTest, FinishingAnExplorationWithoutCashLeadsToTheShop) {
    open(OfficeView::Exploration, "Veteran", [](Server::World& world) { world.account.cash = 1; });
    // Cash of 1 doesn't pay for finishing. The way to the shop closes the office, and the
    // exploration has to go on as before.
    ASSERT_TRUE(
        play("press SendButton2\npress ChooseHero4\npress FinishButton2\n"
             "press OtherButton\nview -1\nagree"));
    EXPECT_EQ(Exploration::statusOf(2), Exploration::Status::Exploring);
}

TEST_F(DefenceTest, TheTallWallsStandLower) {
    open(emptyView);
    // Image 6 stands 22 lower than image 4. It is also the one drawn with the flag set, which
    // turns both halves by a skew of 180.
    for (auto [image, y] : {std::pair{4, -9}, {6, -31}}) {
        auto parent = Node::create();
        drawBattleWall(parent, image, image == 6);
        ASSERT_EQ(parent->children().size(), 2);
        for (Node* half : parent->children()) {
            EXPECT_EQ(half->position().y, y);
            EXPECT_EQ(half->skew().y, image == 6 ? 180 : 0);
        }
    }
}

}  // namespace
