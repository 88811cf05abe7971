/*
 * Plays two staged battles of the tutorial, the preview over the title and the show time within a
 * stage, and checks that each goes its way and leaves the game in order. The preview tests build a
 * battle from sample armies, wait for each talk, count the living and end the talk by hand so that
 * the next scene can begin. The show time tests put a normal stage into the tutorial's step 522
 * and then either run the change themselves or set the clock near the 30 seconds at which it
 * begins.
 */
#include "Classes/battle/deploy/BattleWaves.h"
#include "Classes/battle/field/BattleFinish.h"
#include "Classes/battle/field/BattleTouches.h"
#include "Classes/battle/field/Placement.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/results/BattlePreview.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/onboarding/tutorial/CTutorialLayer.h"
#include "desktop/session/SampleBattle.h"
#include "engine/data/Format.h"
#include "tests/Classes/battle/results/ResultTest.h"

class PreviewTest : public ResultTest {
protected:
    /// As the prologue does, over the title.
    void openPreview() {
        launch({.account = "Newcomer"});
        ASSERT_TRUE(play("include ToTheTitle.play\nwait 2\npatience 40"));
        useSampleTeam({.armies = {54, 62, 51}, .level = 5});
        for (auto [id, grade] : {std::pair{56, 2}, {55, 2}, {2, 5}, {501, 5}, {507, 5}})
            game().stageInfo->enemyUnits.push_back(warCardOf(id, grade, 1));
        // The values of matchData are set after goAttack and before pushBattle, and the tutorial
        // has to be at its first section before the battle opens.
        game().goAttack(BattleMode::TutorialPreview);
        game().matchData->age = game().matchData->civil = 3;
        game().matchData->wallLevel = 40;
        game().tutorialInfo->start(BattlePreview::firstSection);
        pushBattle();
    }
    // Waits for the preview to ask for this talk and keeps a picture named after step and number.
    // A timeout or a failed picture both answer false.
    bool reachTalk(int number) {
        bool isThere = session->script().waitUntil([&] { return battle().preview->awaitedTalk() == number; });
        return isThere && play(formatted("shot preview-%d-%d.png", game().tutorialInfo->step, number));
    }
    // Stands in for a player who reads the talk to its end: the tutorial's layer is taken away and
    // the preview is told to go on.
    static void endTalk() {
        for (Node* child : battle().children())
            if (dynamic_cast<CTutorialLayer*>(child)) child->removeFromParent();
        game().keepAliveTime = 0;  // nobody has logged in
        battle().preview->doTutorialNext();
    }
    // Counts in int64_t so that the result compares directly with the expected pairs. Fallen units
    // may still be in the list, hence the look at alive.
    static int64_t living(Side side, UnitKind kind) {
        return std::ranges::count_if(battle().units, [=](const CBattleUnit* unit) {
            return unit->side == side && unit->kind == kind && unit->alive;
        });
    }
};

TEST_F(PreviewTest, BothSectionsPlayWithTheirTalksAndLosses) {
    using Armies = std::pair<int64_t, int64_t>;  // the player's and the enemy's, at each talk
    constexpr int some = -1;                     // ten are drawn, but a noble comes only once
    // One pair for each talk in its order. In the first section three of the player's nine armies
    // have fallen by the third talk, and the eleven enemies are gone by the fifth.
    const std::vector<Armies> sections[] = {{{9, 11}, {9, 11}, {6, 11}, {6, 11}, {6, 0}},
                                            {{9, 14}, {9, 14}, {9, 7}, {9, 0}, {9, 0}, {9, some}, {9, 0}}};
    openPreview();
    // The talks are numbered from 1 in each section, so the counter starts again with the second
    // one.
    for (const auto& talks : sections)
        for (int number = 1; Armies expected : talks) {
            ASSERT_TRUE(reachTalk(number)) << number;
            SCOPED_TRACE(number);
            EXPECT_EQ(living(Side::Player, UnitKind::Army), expected.first);
            int64_t enemies = living(Side::Enemy, UnitKind::Army);
            EXPECT_TRUE(expected.second == some ? enemies > 0 : enemies == expected.second) << enemies;
            EXPECT_GT(battle().fieldNode()->position().y, -100) << "the camera is back from the sky";
            // Armies may fall, but the three heroes must live through both sections.
            EXPECT_EQ(living(Side::Player, UnitKind::Hero), 3);
            endTalk();
            ++number;
        }
    ASSERT_TRUE(play("wait 1.5\nshot cheer.png\nphase 2003\nwait 0.1"));
    EXPECT_EQ(game().tutorialInfo->step, 4);
    EXPECT_FALSE(game().battleScene);
}

// Skipping must end where playing to the end does: at the same step and without a battle.
TEST_F(PreviewTest, ItCanBeSkipped) {
    openPreview();
    ASSERT_TRUE(play("wait 4\npress SkipButton\nphase 2003\nwait 0.1"));
    EXPECT_EQ(game().tutorialInfo->step, 4);
    EXPECT_FALSE(game().battleScene);
}

class ShowTimeTest : public ResultTest {
protected:
    /// As the tutorial does.
    void beginShowTime() {
        enterVillage("Beginner");
        ASSERT_TRUE(play("battle stage 0 5\nstatus play\npress UnitButton1\nwait 3"));
        game().tutorialInfo->start(522);
        // The change has a fixed order: it is announced, the new data come in while the battle is
        // paused, touches are set up afresh, and only then does Ready lead back into Play.
        battle().preview->readyShowTime();
        ASSERT_TRUE(play("wait 1.2"));
        battle().setPause(true);
        battle().preview->setShowTimeData();
        battle().hud->ViewHeroButton(false);
        battle().setPause(false);
        battle().touches->initBattleTouch();
        battle().setBattleStatus(BattleStatus::Ready);
        ASSERT_TRUE(play("status play\narmies 0"));
    }
    /// Of the tutorial's last battle, whose lesson now waits for the show time.
    void playLastSector(float seconds) {
        // Brings a battle to its last sector at a chosen second, without playing the sectors
        // before.
        enterVillage("Beginner");
        ASSERT_TRUE(play("battle stage 0 5\nstatus play"));
        // Sectors count from 0, so the last of three would be 2.
        battle().waves->waveSetNo = battle().waves->waveSetCount - 1;
        battle().elapsedTime = seconds;
        game().tutorialInfo->start(522);
        game().tutorialInfo->stepCount = 99;
    }
};

TEST_F(ShowTimeTest, ThePlayerLeadsADreamArmyAndGetsHisOwnBack) {
    beginShowTime();
    EXPECT_EQ(battle().myHero->level, 60);
    ASSERT_TRUE(play("press UnitButton5\narmies 1\nwait 2\nshot show-time.png\ntimeup\nstatus result"));
    // The fifth button belongs to index 4, whose card comes from the dream army.
    EXPECT_EQ(battle().cardStats.player[4].deployCount, 1);
    EXPECT_EQ(battle().decks.player[4].armyId, 102);
    game().tutorialInfo->isRunning = false;
    ASSERT_TRUE(play("press LeaveButton\nphase 100"));
    // The borrowed army must not stay in the player's slots: the first two hold different entries
    // again, and the tenth is empty and closed.
    EXPECT_NE(game().attackArmySlots[1], game().attackArmySlots[0]);
    EXPECT_FALSE(game().attackArmySlots[9] || game().attackSlotOpen[9]);
}

TEST_F(ShowTimeTest, NoneBeginsInABattleThatIsWon) {
    // 29.99 is less than a frame of 1/60 second before the 30 used below, so a victory at the last
    // moment must still lead to the result.
    playLastSector(29.99f);
    EXPECT_TRUE(play("strike\nstatus result"));
}

TEST_F(ShowTimeTest, NobodyFallsAnyMoreOnceItHasBegun) {
    playLastSector(30);
    ASSERT_TRUE(play("wait 0.01"));
    // Every unit gets damage equal to its whole hp, which would kill it in a normal battle;
    // enemies must still live when the talk appears.
    for (CBattleUnit* unit : battle().units) unit->pendingDamage = unit->hp;
    ASSERT_TRUE(play("expect TalkButton"));
    EXPECT_TRUE(battle().finish->hasLivingEnemies());
}

TEST_F(ShowTimeTest, AfterAVictoryTheVillageIsLoadedAnew) {
    beginShowTime();
    // The account has to stand at 523, one past the step that was started, before the village is
    // loaded.
    ASSERT_TRUE(play("rout\nstatus result\npress LeaveButton\naccount tutorialStep 523\nphase 100\nwait 2"));
    EXPECT_FALSE(game().battleScene);
    EXPECT_TRUE(play("shot after-show-time.png\nagree"));
}
