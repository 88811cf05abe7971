/*
 * Plays the army screens of the office, partly with scripted presses and partly with direct calls,
 * and compares the cards, gold and quests with what the simulated server holds. A test usually
 * opens the manager, lets `begin` choose the target and enter a mode, offers materials with `pick`
 * and then pays. A change passed to `openManager` prepares the server's account for the case.
 * Script lines that start with `account` look at the server's side, while the expectations in the
 * code look at the player's.
 */
#include "Classes/app/BackCode.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CPostData.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/armies/ArmyPanel.h"
#include "Classes/office/equipment/ItemListState.h"
#include "engine/text/Label.h"
#include "tests/Classes/office/OfficeTest.h"

namespace {

using namespace Office;
using Keys = std::vector<int64_t>;

class ArmiesTest : public OfficeTest {
protected:
    void openManager(const std::function<void(Server::World&)>& change = {}) {
        open(OfficeView::ArmyManager, "Marshal", change);
        // A failed assertion leaves only this function, so the test that called it carries on.
        ASSERT_TRUE(play("expect SelectSellButton"));
    }

    /// As the detail screen of a card does.
    static void begin(OfficeButton action, CArmyData* target) {
        // Has to come before the press, because the screen that opens works on `selectedArmy`.
        armies().selectedArmy = target;
        office().press(action);
    }
    static void pick(const Keys& keys) {
        // A card can be refused here or taken back by a second pick, so `picked` need not give the
        // same keys.
        for (int64_t key : keys) setArmySelect(card(key));
    }
    static Keys picked() { return keysOf(armies().selectedArmies); }
    static void startGuide(int step) {
        game().tutorialInfo->isRunning = true;
        game().tutorialInfo->goTo(step);
    }
};

TEST_F(ArmiesTest, EachModeListsOnlyWhatItMayUseUp) {
    using enum ArmySelectMode;
    openManager();
    struct Case {
        ArmySelectMode mode;
        int64_t target;
        Keys listed, hidden;
    };
    // Target 0 is for the modes that work without one. In the four others the target itself is
    // among the hidden cards, since a card must not be used up for its own sake. Card 303 stands
    // in the team and is hidden from sale and levelling.
    const Case cases[] = {
        {None, 0, {804, 805, 806}, {301, 303}},
        {Sale, 0, {701, 803}, {303, 804, 805, 806}},
        {LevelUp, 802, {701, 521}, {802, 303, 804, 805, 806}},
        {RankUp, 757, {756}, {757, 801, 755, 519}},
        {ClassUp, 520, {519, 521}, {520, 757, 310}},
        {Transcendence, 519, {518}, {519, 520, 757}},
    };
    for (const Case& each : cases) {
        for (int64_t key : each.listed) EXPECT_TRUE(isListed(*card(key), each.mode, card(each.target))) << key;
        for (int64_t key : each.hidden) EXPECT_FALSE(isListed(*card(key), each.mode, card(each.target))) << key;
    }
    for (int armyId : {110, 118, 410, 413}) {
        // Turns the same card into these armies one after another. Mode `None` is the plain list,
        // so it is the army's id alone that hides them.
        card(701)->armyId = armyId;
        EXPECT_FALSE(isListed(*card(701), None, nullptr)) << armyId;
    }
}

TEST_F(ArmiesTest, PanelsTakeNoMoreThanTheyNeed) {
    openManager();
    begin(OfficeButton::ArmyLevelUp, card(701));
    pick({521, 702});
    EXPECT_EQ(picked(), Keys{521}) << "the first is enough for the last level";
    LevelPreview preview = getArmyListExpPoint(*card(701), armies().selectedArmies);
    // Experience beyond the last level is dropped, so the preview ends at the maximum with 0.
    EXPECT_EQ(std::pair(preview.level, preview.exp), std::pair(card(701)->maxLevel, 0));

    begin(OfficeButton::ArmyRankUp, card(757));
    pick({756, 756});
    EXPECT_EQ(picked(), Keys{756}) << "the one material stays";

    begin(OfficeButton::ArmyClassUp, card(520));
    // Two materials are needed. 510 and 511 fill the places and 512 is refused; the second 510
    // takes the first back, and 513 gets the free place.
    pick({510, 511, 512, 510, 513});
    EXPECT_EQ(picked(), (Keys{511, 513}));
}

TEST_F(ArmiesTest, ThePreviewStartsAtTheCardsLevelAndEndsWhereTheCardDoes) {
    openManager();
    begin(OfficeButton::ArmyLevelUp, card(724));
    auto shown = [] { return office().findBelow<Label>("PreviewLevel")->text(); };
    EXPECT_EQ(shown(), "1");
    pick({755, 754});
    ASSERT_TRUE(play("wait 1.2"));
    // The second pick of 754 takes it back, so the promised level rests on 755 alone.
    pick({754});
    ASSERT_TRUE(play("wait 1.2"));
    // Read before paying, to be compared with the level that the card really gets.
    std::string promised = shown();
    EXPECT_NE(promised, "1");
    EXPECT_TRUE(play("press PayButton\npress OKButton\naccount armies.key=755 none\nagree"));
    EXPECT_EQ(std::to_string(card(724)->level), promised);
    EXPECT_FALSE(backKey().locked);
}

TEST_F(ArmiesTest, PricesAndYieldsFollowTheTables) {
    openManager();
    card(519)->level = 54;
    Transcendence steps(*card(519));
    EXPECT_EQ(steps.stepsLeft(), 3);
    // The cost depends on the number of steps, and no steps cost nothing.
    EXPECT_EQ(steps.costOf(2), (TranscendenceCost{700'000, 70}));
    EXPECT_EQ(steps.costOf(0), TranscendenceCost{});

    // An argument of -1 means nothing chosen. The price is then 60; one choice adds 150 and two
    // add 300.
    EXPECT_EQ(rankUpRetryPrice(3, -1, -1), 60);
    EXPECT_EQ(rankUpRetryPrice(3, 0, -1), 60 + 150);
    EXPECT_EQ(rankUpRetryPrice(3, 0, 2), 60 + 300);
    EXPECT_EQ(GetNeedResourceIDForArmyRankUp(*card(803)), 9) << "of the player's civilisation, as it has none";

    // Three cards give two entries: 750 and 751 yield the same resource and are added up to 6 in
    // the first, and 757 has its own.
    auto yield = yieldOf({card(750), card(757), card(751)});
    ASSERT_EQ(yield.size(), 2u);
    EXPECT_EQ(yield[0]->resourceCount, 6);
    EXPECT_EQ(yield[1]->resourceId, yieldIdOf(*card(757)));
}

TEST_F(ArmiesTest, WhatTheTablesCannotServeIsNotOffered) {
    openManager();
    card(519)->maxLevel = card(519)->level = 58;  // two levels for five steps
    begin(OfficeButton::ArmyLevelUp, card(519));
    EXPECT_FALSE(ArmyPanel::current());
    // This army has no higher class to go to, so no panel opens, and the back key still belongs to
    // the office.
    card(520)->armyId = 504;
    begin(OfficeButton::ArmyClassUp, card(520));
    EXPECT_FALSE(ArmyPanel::current());
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::WarOffice);
}

TEST_F(ArmiesTest, OnlyValuableThingsAreAskedAbout) {
    openManager();
    // Asked about are a level above 1 or a grade from 4 on; grade 3 at level 1 passes without a
    // question.
    for (auto [grade, level, asks] : {std::tuple{3, 1, false}, {3, 2, true}, {4, 1, true}}) {
        card(701)->initData(10, grade, level);
        armies().selectedArmy = card(701);
        EXPECT_EQ(checkHighGradeMaterial(Material::ArmySale), asks);
        office().items().materialItem = make<CEquipItem>();
        // Items count their levels from 0 and armies from 1, so level - 1 gives an item of equal
        // worth.
        office().items().materialItem->initData(11001, grade, level - 1);
        EXPECT_EQ(checkHighGradeMaterial(Material::ItemLevelUp), asks);
    }
}

TEST_F(ArmiesTest, ASaleAtANearlyFullStorageWarnsThreeTimesAndFillsIt) {
    openManager(
        [](Server::World& world) { world.account.gold = world.account.capacity(Server::Currency::Gold) - 500; });
    // The mission is held by a `RefPtr`, so it can still be read afterwards even if the list lets
    // go of it during the sale.
    RefPtr<CMissionData> quest = *std::ranges::find(game().missions, QUEST_TYPE::GoldGained, &CMissionData::questType);
    int counted = quest->progress;
    begin(OfficeButton::ArmySale, card(802));
    // Each of the three OKs answers another question: the sale itself, the valuable card and the
    // gold that won't fit.
    EXPECT_TRUE(
        play("press SellButton\nexpect 500\nwait 0.4\npress OKButton\nexpect *valuable card*\n"
             "press OKButton\nexpect *lost with them*\npress OKButton\naccount armies.key=802 none\nagree"));
    EXPECT_EQ(game().GetGold(), game().getMaxGold());
    EXPECT_EQ(quest->progress, counted + 500) << "what didn't fit was not gained";
}

TEST_F(ArmiesTest, GoldThatIsLackingCanBeBoughtOrLeft) {
    openManager([](Server::World& world) { world.account.gold = 499'000; });
    begin(OfficeButton::ArmyClassUp, card(519));
    pick({518});
    // Used twice: the first time the offer of gold is left with the back key, which returns to the
    // choice of class, so the same presses work again.
    const std::string confirm = "press ClassChangeButton\nwait 0.4\npress OKButton\nexpect BuyButton\nwait 0.4\n";
    ASSERT_TRUE(play("wait 0.4\npress NoblesseButton\nwait 3\n" + confirm + "back\ngone BuyButton"));
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::ArmyClassChoice);
    // Only the lacking gold is bought, so together with the 499,000 it is spent down to 0.
    EXPECT_TRUE(play(confirm + "press BuyButton\naccount armies.id=501.grade 6\naccount gold 0\nagree"));
}

TEST_F(ArmiesTest, ARankUpTakesItsTargetOutOfTheTeam) {
    openManager();
    begin(OfficeButton::ArmyRankUp, card(303));
    pick({752});
    size_t owned = game().armyList.size();
    EXPECT_TRUE(
        play("wait 0.4\npress PayButton\ngone PayButton\npatience 20\npress OKButton\npress CloseButton\nagree"));
    EXPECT_FALSE(game().attackArmySlots[2]);
    // Target and material both go and one new card comes, which makes one less. The new card
    // doesn't inherit slot 2.
    EXPECT_EQ(game().armyList.size(), owned - 1);
    EXPECT_EQ(armies().selectedArmy->grade, 3);
}

TEST_F(ArmiesTest, AMailGivesOneNoble) {
    open(emptyView, "Marshal");
    // Set before the screen opens, as the choice of a noble is paid for with this mail and not
    // with cards.
    game().claimingPost = *std::ranges::find(game().postList, 901, &CPostData::mailKey);
    size_t mails = game().postList.size();
    EXPECT_TRUE(
        play("office 28\nwait 3\npress ClassChangeButton\nwait 0.4\n"
             "press OKButton\naccount armies.id=501.grade 6\naccount mails.key=901 none\nview 2\nagree"));
    EXPECT_EQ(game().postList.size(), mails - 1);
}

TEST_F(ArmiesTest, AfterLeavingAMailsNobleTheManagerIsTheUsualOne) {
    open(OfficeView::NobleArmyChoice, "Marshal");
    // Card 804 is listed in the plain mode but not for sale or levelling, so seeing it shows that
    // no special mode was left on.
    EXPECT_TRUE(play("expect ClassChangeButton\nwait 3\nback\nview 2\nexpect Army804"));
}

TEST_F(ArmiesTest, TheFirstGuideLevelsAndMergesForNothing) {
    // The merge at the end turns army 75 into 78, so the card needs this id from the start.
    openManager([](Server::World& world) { Server::findKey(world.account.armies, 701)->id = 75; });
    startGuide(levelUpGuide);
    int64_t gold = game().GetGold();
    begin(OfficeButton::ArmyLevelUp, card(701));
    pick({702, 703, 704});
    drawArmyLevelUpEffect();
    // The guide levels the card without the usual command, so `ArmyLevelUp` is asked zero times.
    // The wait lets the effect finish before the cards are looked at.
    ASSERT_TRUE(play("wait 4.2\nasked ArmyLevelUp 0"));
    EXPECT_EQ(card(701)->level, card(701)->maxLevel);
    EXPECT_FALSE(card(702));

    begin(OfficeButton::ArmyRankUp, card(701));
    pick({705});
    drawArmyCompound();
    EXPECT_TRUE(play("asked ArmyGradeUp 0\naccount armies.key=701 none\naccount gold 2400000"));
    EXPECT_EQ(game().armyList.back()->armyId, 78);
    // The same amount as before both steps: the guide charges neither for levelling nor for
    // merging.
    EXPECT_EQ(game().GetGold(), gold);
}

TEST_F(ArmiesTest, TheGuideToNoblesLendsItsCards) {
    openManager([](Server::World& world) {
        for (auto& army : world.account.armies) army.locked = false;
    });
    startGuide(nobleGuide);
    // Has to follow `startGuide`: with the guide at this step, drawing puts the two lent cards,
    // armies 23 and 24, at the head of the list.
    office().drawBG();
    CArmyData *first = game().armyList[0], *second = game().armyList[1];
    ASSERT_EQ(std::pair(first->armyId, second->armyId), std::pair(23, 24));
    begin(OfficeButton::ArmyClassUp, first);
    setArmySelect(second);
    office().press(OfficeButton::ChooseNobleClass);
    office().press(OfficeButton::NobleQuestion);
    NoblePopupOK();
    EXPECT_EQ(armies().selectedArmy->armyId, 501);
    // The lent cards exist only on the player's side, so they have to go before the two sides are
    // compared.
    game().RemoveDumyArmyData();
    EXPECT_TRUE(play("asked MakeNoblesseArmy 0\nagree"));
}

}  // namespace
