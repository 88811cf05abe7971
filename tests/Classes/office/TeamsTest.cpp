/*
 * Tests how attack and defence teams change through cards, heroes and mercenaries, and which
 * changes last. Each test opens an office through the shared fixture, then calls the team
 * functions itself, plays a script of button presses, or does both, and reads the outcome from the
 * game state, the widgets or the server's account. Indexes into the slot arrays count from 0,
 * while a card's attackSlot counts from 1 and is 0 outside the team. An edit on the army tab is
 * lost on closing unless it was saved, whereas setEquipArmySlot reaches the account without a
 * save.
 */
#include "Classes/office/teams/Teams.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/FormationRecords.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/office/heroes/HeroFigure.h"
#include "Classes/office/lists/ArmySorting.h"
#include "Classes/office/lists/CArmyTableView.h"
#include "Classes/office/teams/CAttackManagerNode.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "tests/Classes/office/OfficeTest.h"

namespace {

using namespace Office;
using enum TeamKind;

class TeamsTest : public OfficeTest {
protected:
    // The key comes from the list's length before the card goes in, so cards given one after
    // another differ: with 20 cards in the list, the next two get 9020 and 9021. The card joins
    // the game's own list only; nothing here tells the server.
    static CArmyData* give(int armyId, int grade, int level = 1) {
        auto army = make<CArmyData>();
        army->initData(armyId, grade, level);
        army->armyKey = 9000 + std::ssize(game().armyList);
        game().armyList.push_back(army);
        return army;
    }
};

TEST_F(TeamsTest, ACardTakesTheFirstFreeOpenSlotOfItsRow) {
    open(emptyView);
    // Index 1 is where 302 stands, so it leaves the team; restoring later brings it back with
    // attackSlot 2.
    for (int slot : {1, 3, 7}) emptyArmySlot(slot, Attack);
    EXPECT_EQ(card(302)->attackSlot, 0);
    EXPECT_FALSE(setFindEquipArmySlot(give(6, 4), Attack)) << "the team has this army at this grade";

    // Indexes 1 and 3 are still free here, yet 312 is refused. Once index 7 is open again it goes
    // in there, as attackSlot 8.
    game().attackSlotOpen[7] = false;
    EXPECT_FALSE(setFindEquipArmySlot(card(312), Attack)) << "a noble stays out of the first row";
    game().attackSlotOpen[7] = true;
    EXPECT_TRUE(setFindEquipArmySlot(card(312), Attack));
    EXPECT_EQ(card(312)->attackSlot, 8);

    // The same army as the one refused above, but of grade 3. Id and grade count together, so this
    // one is let in, at index 1, the lowest that is free.
    CArmyData* weaker = give(6, 3);
    EXPECT_TRUE(setFindEquipArmySlot(weaker, Attack));
    EXPECT_EQ(game().attackArmySlots[1].get(), weaker);

    restoreAttackTeam();
    EXPECT_EQ(card(302)->attackSlot, 2);
    EXPECT_EQ(card(312)->attackSlot, 0);
    EXPECT_EQ(weaker->attackSlot, 0);
}

TEST_F(TeamsTest, SingleMovesReachTheServerAtOnce) {
    open(emptyView);
    // 301 stands here already. Its next move trades places with 303, for which no UpdateArmySlot
    // is counted; putting 311 in place of 302 counts two and leaves 302 at 0.
    setEquipArmySlot(card(301), 0);
    setEquipArmySlot(card(301), 2);
    EXPECT_TRUE(play("asked UpdateArmySlot 0\naccount armies.key=303.attackSlot 1\nagree"));
    setEquipArmySlot(card(311), 1);
    EXPECT_TRUE(play("asked UpdateArmySlot 2\naccount armies.key=302.attackSlot 0\nagree"));
    // This frees index 3, so 305 moves in without a trade and leaves index 4 empty.
    setUnEquipArmySlot(card(304), Attack);
    setEquipArmySlot(card(305), 3);
    EXPECT_FALSE(game().attackArmySlots[4]);
    EXPECT_TRUE(play("account armies.key=305.attackSlot 4\nagree"));
}

TEST_F(TeamsTest, ClosingDropsAnEditButNotASavedTeam) {
    open(emptyView);
    ASSERT_TRUE(play("button 11\npress ArmyTab\npress TeamSlot1\npress OfficeCloseButton\nview -1"));
    EXPECT_EQ(card(301)->attackSlot, 1);
    ASSERT_TRUE(
        play("office 29\nbutton 11\npress ArmyTab\npress TeamSlot1\npress SaveTeamButton\nbutton 12\n"
             "press OfficeCloseButton\nview -1\nagree"));
    EXPECT_FALSE(game().attackArmySlots[0]);
}

TEST_F(TeamsTest, ATapInTheScrolledListPicksTheCardUnderItUnlessItIsTooDear) {
    open(emptyView);
    ASSERT_TRUE(play("button 11\npress ArmyTab\npress TeamSlot1\nwait 1\ndrag 900 160 900 440 1\nwait 3"));
    auto* list = office().getListLayer()->child<CArmyTableView>(OfficeTag::ArmyTable);
    EXPECT_FALSE(game().attackArmySlots[0]) << "a drag is no tap";
    // An index of at least 10 shows that the list has really scrolled, so the tap is tried away
    // from its top.
    int index = list->getTouchTableItemIndex({940, 300});
    ASSERT_GE(index, 10);
    RefPtr<CArmyData> chosen = office().armies().ownedArmies[index];
    std::string press = formatted("press Army%d\n", chosen->armyKey);

    Value costs = game().armyOffice->staticData["CostLevel"];
    // A limit of 0 makes the chosen card too dear. The old costs go back before the second press,
    // which has to succeed.
    game().armyOffice->staticData.set("CostLevel", Value::list({0}));
    ASSERT_TRUE(play(press + "expect That's more than your army office can pay for."));
    game().armyOffice->staticData.set("CostLevel", costs);
    // The distance from minOffset is compared rather than the bare offset, so the check still
    // holds if minOffset moves when the list changes.
    float shown = list->tableView()->offset().y - list->tableView()->minOffset().y;
    ASSERT_TRUE(play(press + "wait 0.1"));
    EXPECT_EQ(chosen->attackSlot, 1);
    EXPECT_NEAR(list->tableView()->offset().y - list->tableView()->minOffset().y, shown, 1);
}

TEST_F(TeamsTest, LockedCardsComeFirstThenThoseOfTheFilter) {
    open(emptyView);
    card(303)->locked = true;
    ArmyListState& list = office().armies();
    list.armySortKey = ArmySortKey::Level;
    list.armySortValue = 5;
    doSortArmy();
    EXPECT_EQ(game().armyList[0], card(303));
    EXPECT_EQ(game().armyList[1], card(301));
    EXPECT_EQ(game().armyList.back(), card(307));

    // The filter drops no card: those of type 3 move ahead, and others, such as type 2, stay at
    // the back.
    list.armyFilterType = 3;
    doSortArmy();
    EXPECT_EQ(game().armyList[2]->soldierType, 3);
    EXPECT_EQ(game().armyList.back()->soldierType, 2);
}

TEST_F(TeamsTest, LeavingAChangedDefenceAsksAndRestoresAllOfIt) {
    open(OfficeView::DefenceFormation);
    // A copy, because the formation itself is edited below and must come back to exactly this
    // order.
    const auto order = game().summonFormation->summonSequence;
    ASSERT_TRUE(play("expect TeamSlot3\nwait 0.5"));
    auto* save = office().findBelow<MenuItem>("SettingSaveButton");
    EXPECT_FALSE(save->isEnabled());
    ASSERT_TRUE(play("press TeamSlot3\nwait 0.1"));
    EXPECT_TRUE(save->isEnabled());
    EXPECT_FALSE(game().summonFormation->isReadySummonSequence(2));
    // The office goes on naming hero 2 after the change, and it is hero 2 who defends again once
    // the question on leaving is answered.
    setHeroData(4);
    EXPECT_EQ(office().heroId, 2);

    ASSERT_TRUE(play("press BackButton\npress OKButton\nview 8"));
    EXPECT_EQ(card(303)->defenseSlot, 3);
    EXPECT_EQ(game().summonFormation->summonSequence, order);
    EXPECT_TRUE(game().getHeroDataWithHeroId(2)->isDefenseHero);
    EXPECT_FALSE(game().getHeroDataWithHeroId(4)->isDefenseHero);
}

TEST_F(TeamsTest, AGuildMercenaryIsReportedAndLeavesTheTeamWhenRefused) {
    open(emptyView, "GuildMaster");
    int result = -1;
    auto use = [&] { GuildDailyDungeon::useGuildArmy(unowned([&](int code) { result = code; })); };
    use();
    EXPECT_EQ(result, 0) << "nothing is to be reported";

    // Held by a RefPtr because the refusal takes the record off guildArmyList, and it is still
    // looked up afterwards.
    RefPtr<CGuildArmyData> mercenary = game().guildArmyList.back();
    emptyArmySlot(0, Attack);
    ASSERT_TRUE(setFindEquipArmySlot(mercenary->army, Attack));
    use();
    ASSERT_TRUE(play("asked GetUseAllianceArmyInfo 1\ntrouble GetUseAllianceArmyInfo result=715"));
    EXPECT_FALSE(mercenary->hireTime.empty());

    // The first use was reported and filled hireTime; this one meets the 715 prepared above, which
    // must reach the callback and empty the slot.
    use();
    ASSERT_TRUE(play("expect The hired card can't fight today.\npress OKButton"));
    EXPECT_EQ(result, 715);
    EXPECT_FALSE(game().attackArmySlots[0]);
    EXPECT_EQ(game().guildArmyList.positionOf(mercenary), -1);
}

TEST_F(TeamsTest, AMercenaryNeedsHisCrests) {
    open(emptyView);
    // 9 is one short of the price, 10. After the hire, another press on the same mercenary lets
    // him go.
    game().SetResource(5, 9);
    ASSERT_TRUE(play("button 12\npress Mercenary1\nexpect You don't have enough crests."));
    EXPECT_TRUE(game().hiredMercenaries.empty());
    game().SetResource(5, 10);
    ASSERT_TRUE(play("press Mercenary1\nexpect HiredMercenary1\npress Mercenary1\ngone HiredMercenary1"));
}

}  // namespace
