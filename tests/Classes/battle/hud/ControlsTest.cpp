/*
 * Opens battles and works the HUD as a player would, through its buttons and the back key, then
 * compares the battle's state with what is drawn. Some tests set the battle's values or the
 * field's position directly, to reach a limit without playing up to it. Choices such as speed and
 * automatic battle are also checked in the settings, where they outlast the HUD.
 */
#include "Classes/app/BackManager.h"
#include "Classes/battle/deploy/Deployer.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/hud/Banners.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/data/records/AccountRecords.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"
#include "engine/text/Label.h"
#include "tests/Classes/battle/hud/HudTest.h"

using ControlsTest = HudTest;

TEST_F(ControlsTest, APauseStopsClockAndUnitsUntilTheBattleGoesOn) {
    openEmptyField();
    CBattleUnit* walker = addArmy(6, Side::Player, 300);
    play(1);
    press("PauseButton");
    // Taken after the press, so any later difference would be movement during the pause.
    float time = battle->elapsedTime, x = walker->position().x;
    play(2);
    EXPECT_EQ(battle->elapsedTime, time);
    EXPECT_EQ(walker->position().x, x);
    EXPECT_FALSE(canPress("HeroButton"));

    press("ContinueButton");
    play(1);
    EXPECT_GT(walker->position().x, x);
    EXPECT_TRUE(canPress("HeroButton"));
    EXPECT_FALSE(button("ContinueButton"));
}

TEST_F(ControlsTest, TheBackKeyClosesAQuestionAndWaitsWhileItIsLocked) {
    open();
    // While locked, the key must not even open the pause, so the battle stays in Play.
    backKey().locked = true;
    battle->doBackKey();
    EXPECT_EQ(battle->battleStatus, BattleStatus::Play);
    backKey().locked = false;

    ASSERT_TRUE(battle->pauseForQuestion());
    // The tag is how doBackKey() finds the question; closing it also has to resume the paused
    // battle.
    battle->addChild(Utility::CAlertPopupLayer::create(Utility::EAlertType{2}), 0, battle->questionTag);
    battle->doBackKey();
    play(1);
    EXPECT_EQ(battle->battleStatus, BattleStatus::Play);
    EXPECT_FALSE(battle->childByTag(battle->questionTag));
}

TEST_F(ControlsTest, TheTutorialsFirstBattlesCannotBeGivenUp) {
    open();
    // 522 is the last step at which giving up is barred, and 523 the first that allows it.
    for (auto [step, allowed] : {std::pair{522, false}, {523, true}}) {
        game->tutorialInfo->isRunning = true;
        game->tutorialInfo->step = step;
        press("PauseButton");
        EXPECT_EQ(canPress("GiveUpButton"), allowed) << step;
        press("ContinueButton");
    }
}

TEST_F(ControlsTest, GivingUpLosesAndEndsTheAutomaticHunting) {
    game->setAutoHunting(true);
    open();
    EXPECT_TRUE(canPress("AutoHuntingButton"));
    EXPECT_TRUE(battle->deployment->isAutoBattle());
    // Automatic hunting speeds the game up without a touch on the speed button.
    EXPECT_FLOAT_EQ(Director::timeScale(), 1.3f);
    press("PauseButton");
    press("GiveUpButton");
    EXPECT_TRUE(battle->gaveUp);
    EXPECT_FALSE(game->getAutoHunting());
    play(0.5f);
    EXPECT_GT(button("PauseButton")->worldBox().y, 720) << "the HUD is awake, and leaves";
}

TEST_F(ControlsTest, SpeedAndAutomaticBattleAreKeptAlsoWhenTheHudIsDrawnAnew) {
    Settings::set("battle_speed", true);
    open();
    press("AutoBattleButton");
    // Throws away the buttons but not the battle, so the new ones have to take their state from
    // what was kept.
    battle->hudLayer->removeAllChildren();
    battle->hud->initUI();
    EXPECT_FLOAT_EQ(Director::timeScale(), 1.3f);
    EXPECT_TRUE(battle->deployment->isAutoBattle());

    press("SpeedButton");
    press("AutoBattleButton");
    EXPECT_EQ(Director::timeScale(), 1);
    // The default here is true, so false can only come from a value that was really stored.
    EXPECT_FALSE(Settings::getBool("battle_speed", true));
    EXPECT_FALSE(Settings::getBool("battle_autoplay", true));
}

TEST_F(ControlsTest, TheCameraFollowsTheFrontUnlessItIsSwitchedOff) {
    openEmptyField();
    addArmy(6, Side::Player, 1200);
    play(2);
    float scroll = battle->fieldNode()->position().x;
    // The field moves left as the camera follows the unit to the right.
    EXPECT_LT(scroll, -400);
    press("CameraButton");
    play(2);
    EXPECT_EQ(battle->fieldNode()->position().x, scroll);
}

TEST_F(ControlsTest, TheLastSecondsFlashLaterInTheTimeCrevice) {
    for (auto [mode, from] : {std::pair{BattleMode::Stage, 30.0f}, {BattleMode::TimeCrevice, 15.0f}}) {
        open({mode});
        // Starts 3 seconds before the limit. In a stage that leaves 33 seconds, and the countdown
        // appears as 31 are reached; in the time crevice 18 and 16.
        battle->elapsedTime = battle->timeLimit - from - 3;
        ASSERT_TRUE(playUntil([&] { return battle->findBelow("Countdown"); }));
        EXPECT_NEAR(battle->remainingTime(), from + 1, 0.05f);
        Director::popScene();
        play(0.1f);
    }
}

TEST_F(ControlsTest, TheGaugesTellTheBossesDamageAndTheHerosHitPoints) {
    open({BattleMode::GuildRaid});
    battle->damageTotal = 1234567;
    // More than 32 bits can hold, so a narrower number on the way to the label would show. Unlike
    // the damage, hit points are written without commas.
    battle->myHero->maxHp = 5'000'000'000;
    battle->myHero->hp = 70;
    battle->hud->doBattleUI();
    EXPECT_EQ(battle->findBelow<Label>("DamageTotal")->text(), "1,234,567");
    EXPECT_EQ(battle->findBelow<Label>("HeroHp")->text(), "70/5000000000");
    EXPECT_FALSE(canPress("HeroButton"));
}

TEST_F(ControlsTest, AHitGateWarnsOnceAndOnlyWhileItIsOutOfSight) {
    open({BattleMode::DefenceStage});
    // Keeps the camera from moving the field away from the positions set below.
    press("CameraButton");
    // The limit lies between these two positions: at -278 the gate still counts as in sight, at
    // -279 it does not.
    battle->fieldNode()->setPosition(-278, 0);
    doActionHitWall(*battle);
    EXPECT_FALSE(battle->findBelow("GateCaution"));
    battle->fieldNode()->setPosition(-279, 0);
    doActionHitWall(*battle);
    doActionHitWall(*battle);
    // The second hit finds the warning of the first still there and must not add another.
    EXPECT_EQ(battle->hudLayer->childrenWithTag(2003).size(), 1u);
    play(3.1f);
    EXPECT_FALSE(battle->findBelow("GateCaution"));
}

TEST_F(ControlsTest, BannersLeaveNothingBehind) {
    openEmptyField();
    auto layer = Layer::create();
    battle->addChild(layer);
    doActionWave(layer, 1, 3);
    doActionBoss(layer);
    doActionWarning(layer);
    doActionDanger(layer);
    // All four are up together, so a banner does not replace the one before it.
    EXPECT_EQ(layer->children().size(), 4u);
    play(2.1f);
    EXPECT_TRUE(layer->children().empty());
}

TEST_F(ControlsTest, ABattleWithoutAHeroHasNoneOfHisButtons) {
    prepareSampleBattle({});
    // The hero is taken out between preparing and opening, because the HUD is built from this
    // record when the battle opens.
    game->battleInfo->hero = {};
    openPrepared();
    EXPECT_FALSE(button("HeroButton"));
    // Pausing and going on switches the buttons off and on, which has to work without the hero's.
    press("PauseButton");
    press("ContinueButton");
    EXPECT_TRUE(canPress("UnitButton1"));
}
