/*
 * Plays the office's hero and gate views through the whole game and checks what player, client and
 * server are left with. A typical case opens a view on a prepared account, edits the client's
 * records through game(), and then runs a script that presses buttons and looks for labels.
 * Changes passed to open reach the server before login, so both sides start with them, while later
 * edits through game() touch the client alone. Cases that end with agree therefore need client
 * values that fit the server's again. Two gate rules are also checked directly as plain functions.
 */
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/gate/Gate.h"
#include "Classes/office/heroes/HeroOperations.h"
#include "Classes/office/heroes/HeroStats.h"
#include "tests/Classes/office/OfficeTest.h"

namespace {

using namespace Office;
using Server::World;

using HeroAndGateTest = OfficeTest;

TEST_F(HeroAndGateTest, OwnHeroesComeFirstAndNeedTheirWholePrice) {
    open(OfficeView::HeroPurchase, "Veteran", [](World& world) { world.account.cash = 2500; });
    ASSERT_TRUE(play("expect BuyHero8\nwait 1"));
    // The row is read in child order and only at z-order 0, where the tag is the hero's id;
    // children on other levels would mix foreign tags into the list.
    std::vector<int> ids;
    for (const Node* stand : office().getListLayer()->children())
        if (stand->zOrder() == 0) ids.push_back(stand->tag());
    EXPECT_EQ(ids, (std::vector{8, 4, 2, 1, 3, 5, 6, 7, 9}));

    // The hero costs 2500: with 2499 the shop offers another way and sends no BuyCard, with 2500
    // the purchase leaves 0. Only the client's cash is lowered, so it must be put back before
    // agree.
    game().SetCash(2499);
    ASSERT_TRUE(play("press BuyHero8\npress OKButton\nexpect OtherButton\npress CloseButton\nasked BuyCard 0"));
    game().SetCash(2500);
    EXPECT_TRUE(play("press BuyHero8\npress OKButton\nexpect CurrentHero8\naccount cash 0\nagree"));
}

TEST_F(HeroAndGateTest, LeavingTheRowWhileItSlidesInGivesTheTouchesBack) {
    open(OfficeView::HeroPurchase);
    ASSERT_TRUE(play("wait 0.3"));
    // Proves that the slide is still running; had it ended, the last check would pass without
    // testing anything.
    ASSERT_FALSE(office().isTouchEnabled());
    office().showView(OfficeView::CastleGate);
    EXPECT_TRUE(office().isTouchEnabled());
}

TEST_F(HeroAndGateTest, TrainingAsksForCrestsFirstAndGoesOnWithBoughtGold) {
    open(emptyView, "Veteran", [](World& world) { world.account.gold = 10; });
    // Both crests and gold are short here, and the missing crests win: no BuyButton shows up and
    // nothing is sent. With 40 crests the lack of gold is next, and buying it carries the training
    // through to level 31.
    game().SetResource(9, 0);
    ASSERT_TRUE(
        play("button 5\nwait 0.4\nshot short.png\npress ConfirmHeroUpgradeButton\nexpect OtherButton\n"
             "gone BuyButton\nwait 0.4\nback\ngone OtherButton\nasked HeroLevelUp 0"));
    game().SetResource(9, 40);
    EXPECT_TRUE(play("press ConfirmHeroUpgradeButton\npress BuyButton\nexpect Lv.31\ngone EvolutionEffect\nagree"));
}

TEST_F(HeroAndGateTest, TrainingEndsAtTheHighestLevel) {
    open(emptyView);
    game().currentHero->level = game().GetHeroEnchantInfo(0).maxLevel - 1;
    // Fills each resource from 4 to 15, so that between the two checks only the level differs.
    for (int crest = 4; crest <= 15; ++crest) game().SetResource(crest, 99);
    ASSERT_TRUE(play("button 5\nexpect HallSticker\nwait 0.4\nshot sticker.png"));
    EXPECT_TRUE(isEnabled("ConfirmHeroUpgradeButton"));
    // The level is raised by hand, so the view has to be opened anew to take notice of it.
    ++game().currentHero->level;
    ASSERT_TRUE(play("button 91\nbutton 5\nexpect This is as good as it gets.\nwait 0.4\nshot highest.png"));
    EXPECT_FALSE(isEnabled("ConfirmHeroUpgradeButton"));
    EXPECT_TRUE(play("back\ngone ConfirmHeroUpgradeButton\nview 29"));
}

TEST_F(HeroAndGateTest, ARefusedTrainingRestartsTheGame) {
    open(emptyView);
    // GetCastleGate is counted twice because the restarted game loads its data again after the
    // first login.
    EXPECT_TRUE(
        play("trouble HeroLevelUp result=1\nbutton 5\npress ConfirmHeroUpgradeButton\npress OKButton\n"
             "gone ConfirmHeroUpgradeButton\nasked GetCastleGate 2\nphase 100\nagree"));
}

TEST_F(HeroAndGateTest, TheTutorialNeedsNoServer) {
    open(OfficeView::CastleGate);
    // While the tutorial runs, training raises the hero from 30 to 31 on the client alone, which
    // is why HeroLevelUp stays at 0 requests.
    game().tutorialInfo->start(519);
    openViewHeroUpgrade(2);
    setHeroUpgrade(nullptr);
    EXPECT_EQ(game().currentHero->level, 31);

    // If removing the skill did reach the server, this refusal would bring up an OKButton, which
    // the script below rules out.
    ASSERT_TRUE(play("trouble UseGateSkill result=1"));
    removeGateSkill(1);
    game().tutorialInfo->isRunning = false;
    EXPECT_TRUE(play("wait 0.5\nasked HeroLevelUp 0\ngone OKButton"));
    EXPECT_TRUE(useGateSkill(96)) << "the slot has stayed free";
}

TEST_F(HeroAndGateTest, AGuildSkillAddsItsPercentOfItsOwnValue) {
    open(emptyView, "GuildMaster");
    game().GetPlayerGuildData()->getGuildSkillData(2)->level = 3;
    // Values counts from 0, so level 3 reads entry 2. An attack of 1000 gains 1000 * percent /
    // 100, which is 10 * percent; the second stat gains nothing.
    int percent = tables().getGuildSkillInfo(2)["Values"][2].toInt();
    HeroValues hero;
    hero.attack = 1000;
    EXPECT_EQ(heroStats[0].guildBonus(hero), 10 * percent);
    EXPECT_EQ(heroStats[1].guildBonus(hero), 0);
}

TEST(GateTest, ItsLookChangesEveryFiveLevelsAndLaterEveryTen) {
    std::vector<int> levels;
    // Starts at 2, as level 1 has no level before it. The steps are five up to 31 and ten from
    // there; the next would be 61, above the highest level of 60.
    for (int level = 2; level <= highestGateLevel; ++level)
        if (isGateEvolution(level)) levels.push_back(level);
    EXPECT_EQ(levels, (std::vector{6, 11, 16, 21, 26, 31, 41, 51}));
}

TEST_F(HeroAndGateTest, EachEvolutionBringsTheNextPicture) {
    open(OfficeView::CastleGate, "Veteran");
    // The difference of two picture numbers is compared with a bool: it must be 1 at an evolution,
    // as from 5 to 6, and 0 elsewhere, as from 6 to 7. This keeps the two functions in step.
    for (int level = 2; level <= highestGateLevel; ++level)
        EXPECT_EQ(game().GetWallLevelToImage(level) - game().GetWallLevelToImage(level - 1), isGateEvolution(level))
            << level;
}

TEST_F(HeroAndGateTest, TheGateLimitsItsSkills) {
    open(OfficeView::CastleGate, "Veteran", [](World& world) { world.account.gate.level = 3; });
    // A skill may not outgrow its gate: skill 1 has no upgrade button at gate level 3, and gets
    // one for level 4 once the gate has risen.
    ASSERT_TRUE(play("expect Level 4\nexpect From gate level 10\nshot low.png\ngone UpgradeSkill1\ngone RemoveSkill2"));
    EXPECT_TRUE(
        play("press GateUpgradeButton\npress ConfirmGateUpgradeButton\nwait 5\nback\npress UpgradeSkill1\n"
             "account gate.skills.id=1.level 4\nagree"));
}

TEST_F(HeroAndGateTest, TheGateRisesWithBoughtGoldUpToItsHighestLevel) {
    open(OfficeView::CastleGate, "Veteran", [](World& world) {
        // A gate at level 59 needs a player of level 59, so only gold is short.
        world.account.level = 59;
        world.account.gate.level = 59;
        world.account.gate.skills[0].level = 10;
        world.account.gold = 10;
    });
    ASSERT_TRUE(
        play("press GateUpgradeButton\npress ConfirmGateUpgradeButton\npress BuyButton\naccount gate.level 60\n"
             "gone ConfirmGateUpgradeButton\nexpect ui_gate_skill_max.png\nexpect MAX\nshot top.png\nagree"));
    EXPECT_FALSE(isEnabled("GateUpgradeButton"));
    // Leaving for another view and coming back must not enable the button again.
    ASSERT_TRUE(play("press DefenceButton\nview 32\nwait 0.5\nback\nview 8"));
    EXPECT_FALSE(isEnabled("GateUpgradeButton"));
    EXPECT_TRUE(play("press OfficeCashButton\nview -1"));
}

TEST_F(HeroAndGateTest, AGateAheadOfThePlayerWaitsForHim) {
    open(OfficeView::CastleGate, "Veteran", [](World& world) { world.account.gate.level = 46; });
    ASSERT_TRUE(play("press GateUpgradeButton\nexpect From your level 46\nshot ahead.png"));
    EXPECT_FALSE(isEnabled("ConfirmGateUpgradeButton"));
}

TEST_F(HeroAndGateTest, OnlyAPanelAtTheBottomLetsTouchesThrough) {
    open(OfficeView::CastleGate);
    int heard = 0;
    // The listener returns false, so it counts a touch without claiming it.
    office().getBGLayer()->addTouchListener()->began = {&office(), [&heard] { return ++heard, false; }};
    // Lined has to come last: heard is never reset, so it must stay 0 for the first three styles
    // and become 1 with the fourth.
    for (PopupStyle style : {PopupStyle::Plain, PopupStyle::Ornamented, PopupStyle::Office, PopupStyle::Lined}) {
        office().getPopupBG(style, {700, 300});
        ASSERT_TRUE(play("tap 3 700"));
        EXPECT_EQ(heard, style == PopupStyle::Lined);
    }
}

TEST_F(HeroAndGateTest, ASkillsButtonOutOfSightDoesNothing) {
    open(OfficeView::CastleGate);
    Node* button = office().findBelow("RemoveSkill2");
    office().getListLayer()->setPosition(0, -125);
    // Worked out after the list has moved, so the tap lands exactly where the hidden button now
    // is.
    Vec2 middle = button->toWorld(button->contentSize().middle());
    EXPECT_TRUE(play(formatted("tap %d %d\nwait 0.3\nasked UseGateSkill 0", whole(middle.x), whole(middle.y))));
}

}  // namespace
