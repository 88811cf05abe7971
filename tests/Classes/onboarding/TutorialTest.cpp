/*
 * Plays scripted sessions of the village tutorial and checks the queue of guides, the marks, the
 * handlers behind them, skipping, and what survives a restart. Except for the check of offersSkip,
 * the tests first bring an account to the village with enter, because the other helpers reach into
 * the running scene and the logged-in account. From there a test either follows the tutorial by
 * script or forces a step and entry with jumpTo, then compares what is on screen, in the game data
 * or in the server's account. The tutorial manager is a singleton, so the helpers, the scripts and
 * the game all work on the same progress.
 */
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/onboarding/tutorial/CTutorialLayer.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/data/Format.h"
#include "engine/services/Settings.h"
#include "tests/support/game/PlayedTest.h"

#include <algorithm>

class TutorialTest : public PlayedTest {
protected:
    static CTutorialManager& manager() { return *CTutorialManager::getInstance(); }
    // Gives 0 while no overlay is up, so a comparison with a real entry fails instead of reading
    // through a null pointer.
    static int shownEntry() { return manager().overlay() ? manager().overlay()->entry() : 0; }

    // A failed ASSERT here leaves only this helper, not the test that called it. The account has
    // to suit the test: several tests take "Beginner" to put up marks or lessons of their own,
    // while the default one is led through the tutorial.
    void enter(std::string account = "Newcomer") {
        launch({.account = std::move(account)});
        ASSERT_TRUE(play("include ToTheVillage.play"));
    }
    // Moving the tutorial changes the progress, but the overlay of the former entry could still be
    // on screen. Removing it by its tag makes room for the one that belongs to the new entry; that
    // one comes up afterwards, so scripts wait for its ring or button before they rely on it.
    static void jumpTo(int step, int entry) {
        manager().moveTutorial(step, entry);
        game().gameScene->removeChildByTag(kelMorGameScene::tutorialTag);
    }
    // The account number is appended to the key, so a value belongs to one account on this device.
    // It can be used only once the client knows its accountId, which is after enter.
    static void store(const char* key, int value) {
        Settings::set(formatted("%s%d", key, CWebClient::getInstance()->accountId), value);
    }
    /// On a village without a tutorial.
    static RefPtr<CTutorialLayer> drawMark(Vec2 place, CTutorialLayer::Handler handler = {}) {
        // The layer gets the same tag as the game's own overlay. The caller receives a counted
        // reference, so the layer can still be examined after it has taken itself out of the
        // scene.
        auto layer = CTutorialLayer::create();
        game().gameScene->addChild(layer, kelMorGameScene::tutorialTag);
        layer->drawForceMoveMark(place, std::move(handler), CTutorialLayer::Mark::Masked);
        return layer;
    }
};

// ---- The queue

TEST_F(TutorialTest, AGuideWaitsOnceAndItsEndRemovesNoOther) {
    enter("Beginner");
    constexpr ETutorial unwritten{777};
    // The same guide is added twice with another between, which shows that a duplicate is found
    // anywhere in the queue and not just at its end: three calls leave two entries.
    for (ETutorial guide : {unwritten, ETutorial::Level15, unwritten}) manager().addTutorial(guide);
    EXPECT_EQ(manager().getTutorialCount(), 2);

    // This one was never queued.
    ASSERT_TRUE(play("lesson 617\nlisten\nguide 777"));
    // Lesson 617 has ended and 777 is up, yet the count is still 2. The end of an unqueued lesson
    // takes nothing out, and a running guide keeps its place until it is over.
    EXPECT_EQ(manager().getTutorialCount(), 2);
    ASSERT_TRUE(play("wait 1\ntap 640 360\nguide 605\nlisten\nguide 0"));
    EXPECT_EQ(manager().getTutorial(), ETutorial::None);
}

TEST_F(TutorialTest, AWaitingGuideDoesNotKeepTheLastBattleFromEndingIt) {
    enter();
    ASSERT_TRUE(
        play("patience 20\npress SkipButton\npress OKButton\ninclude newplayer/steps/ChooseSeraphine.play\n"
             "press SkipButton\npress OKButton\nguide 522\nlisten"));
    // Queued during the battle lesson, so it is waiting at the moment the battle is won. Reaching
    // 523 shows that the win still moved the main tutorial on from 522.
    manager().addTutorial(ETutorial::GoldProduction);
    EXPECT_TRUE(play("include newplayer/steps/WinAndLeave.play\nguide 523"));
}

TEST_F(TutorialTest, ARemarkThatATouchEndsLeavesNothingBehind) {
    enter("Beginner");
    ASSERT_TRUE(play("lesson 908\nexpect TalkButton\ntap 640 500\nguide 0\ngone TutorialLayer\ngone TutorialBlocker"));
    // The remark is noted as seen under its bare number, without the account number that the step
    // keys carry.
    EXPECT_TRUE(Settings::getBool("Tutorial_908"));
}

// ---- Marks

TEST_F(TutorialTest, TheArrowComesFromTheMiddleOfTheScreen) {
    enter("Beginner");
    struct Case {
        Vec2 mark, arrow;
        float rotation, skew;
    };
    // The arrow stands 80 from the mark on both axes, towards the middle at 640, 360. For a mark
    // at 1000, 500 that gives 1000 - 80 = 920 and 500 - 80 = 420; for 200, 100 it gives 280 and
    // 180. A coordinate exactly on the middle counts as the greater side, so 640 becomes 560 and
    // 360 becomes 280. Rotation and skew turn the same picture to fit the four cases.
    for (auto [mark, place, rotation, skew] : {Case{{1000, 500}, {920, 420}, -95, 0},
                                               {{200, 100}, {280, 180}, 0, 180},
                                               {{640, 100}, {560, 180}, 0, 0},
                                               {{200, 360}, {280, 280}, 180, 0}}) {
        const Node* arrow = drawMark(mark)->childByName("TutorialArrow");
        EXPECT_EQ(arrow->position(), place);
        EXPECT_EQ(arrow->rotation(), rotation);
        EXPECT_EQ(arrow->skew().y, skew);
    }
}

TEST_F(TutorialTest, AMarkStaysUntilItsHandlerGoesOn) {
    enter("Beginner");
    int presses = 0;
    drawMark({300, 300}, [&](CTutorialLayer& layer) {
        // The first press is taken without going on, so the mark has to stay and accept a second
        // one.
        if (++presses == 2) layer.translateTutorialStep();
    });
    // This tap comes before the mark has appeared and must not reach the handler, or the count
    // would already be 1.
    ASSERT_TRUE(play("tap 300 300\nwait 0.4"));
    EXPECT_EQ(presses, 0) << "it hadn't appeared yet";
    // Three taps, but only two may count: the second one moves the tutorial on, and the third
    // finds a layer that no longer listens.
    ASSERT_TRUE(play("tap 300 300\ntap 300 300\ntap 300 300\ngone TutorialLayer"));
    EXPECT_EQ(presses, 2);

    // With no handler, the press itself finishes the mark. The reference held here keeps the layer
    // alive, so its missing parent can be checked.
    const auto withoutHandler = drawMark({300, 300});
    ASSERT_TRUE(play("press TutorialRing\nwait 0.1"));
    EXPECT_FALSE(withoutHandler->parent());
}

TEST_F(TutorialTest, AScriptFollowsNoMarkThatLiesBesideItsControl) {
    enter();
    jumpTo(502, 3);  // a card of the army manager, which isn't open
    // The script is meant to fail here. The short patience keeps the wait for that failure down.
    EXPECT_FALSE(play("patience 2\nfollow *"));
    // The reason is checked too, since a script that failed for something else would also make the
    // line above pass. The entry must stay at 3, because a refused follow presses nothing.
    EXPECT_NE(session->script().failure().find("below the mark"), std::string::npos);
    EXPECT_EQ(shownEntry(), 3);
}

// ---- What comes between

TEST_F(TutorialTest, ALevelUpLosesNeitherAnEntryNorAMove) {
    enter();
    jumpTo(503, 4);
    ASSERT_TRUE(play("expect TutorialRing"));
    // Enough experience for a new level while a mark is waiting. The level-up comes in between,
    // and afterwards the same entry 4 has to be shown again.
    game().AddExpPoint(60);
    ASSERT_TRUE(play("include ../newplayer/steps/RiseALevel.play\nexpect TutorialRing"));
    EXPECT_EQ(shownEntry(), 4);

    jumpTo(503, 1);
    ASSERT_TRUE(play("expect TalkButton"));
    // The move to 508 is delayed by half a second and the experience is added straight after it,
    // so the level-up falls into that gap. The pending move has to outlast the level-up screen.
    manager().overlay()->translateTutorialState(0.5f, 508);
    game().AddExpPoint(200);
    ASSERT_TRUE(play("expect LevelUpOKButton\nwait 1\ninclude ../newplayer/steps/RiseALevel.play\nguide 508"));
}

TEST_F(TutorialTest, NothingBelowCanBeTouchedBetweenTwoMarks) {
    enter();
    jumpTo(502, 1);
    // The taps and the back key fall before and after the one press that is allowed, on building
    // 5006. Had one of them got through, a shop would be open or the entry would not be 2.
    EXPECT_TRUE(play("tap 1212 200\nfollow building 5006\ntap 747 681\nback\nwait 2\ngone ShopCloseButton"));
    EXPECT_EQ(shownEntry(), 2);
}

TEST_F(TutorialTest, AScreenThatOpensByItselfLeavesTheTalkInReach) {
    enter();
    // A screen is opened from outside while a talk is showing. The talk must still take touches
    // above it, or the player could not get on to the next mark.
    EXPECT_TRUE(play("expect TalkButton\nopen 80\nwait 1\nlisten\nexpect TutorialRing"));
}

TEST_F(TutorialTest, TheGamesAlertsCanBeAnswered) {
    enter();
    CPopupManager::getInstance()->showRestartPopup("Lost");
    // The restart popup has to take the press although the tutorial is up. After the restart the
    // talk appears again, which needs more patience because the game loads anew.
    EXPECT_TRUE(play("press OKButton\ngone TutorialLayer\npatience 30\nexpect TalkButton"));
}

// ---- Handlers

TEST_F(TutorialTest, AnUpgradeIsMadeAffordable) {
    enter();
    // With 40 gold the balance ends at 140, so 100 was added to what was there; with 100 it stays
    // 100. The gift therefore depends on being short and is not repeated for a player who can pay.
    for (auto [gold, after] : {std::pair{40, 140}, {100, 100}}) {
        game().SetGold(gold);
        jumpTo(513, 2);
        ASSERT_TRUE(play("press TutorialRing\nfollow UpgradeButton"));
        EXPECT_EQ(game().GetGold(), after);
        ASSERT_TRUE(play("wait 1\nopen 201"));
    }
}

TEST_F(TutorialTest, AnUnfinishedArmyOfficeLeadsBack) {
    enter();
    jumpTo(510, 2);
    // Starts the upgrade and leaves it running, which is the state both cases below depend on.
    ASSERT_TRUE(play("follow building 5006\nfollow UpgradeButton\nfollow StartUpgradeButton\nwait 1"));
    // Pressing the mark of entry 8 leads back to 5 and that of entry 7 to 6, instead of on to an
    // entry that needs the finished building.
    for (auto [entry, back] : {std::pair{8, 5}, {7, 6}}) {
        jumpTo(510, entry);
        ASSERT_TRUE(play("press TutorialRing\nwait 0.3"));
        EXPECT_EQ(shownEntry(), back);
    }
}

TEST_F(TutorialTest, StepsGoOnWithoutTheirCardsItemsAndHero) {
    enter();
    // Takes away the cards and empties the attack slots that these lessons point at, so their
    // handlers meet empty lists.
    game().armyList.clear();
    game().attackArmySlots = {};
    // The second number is how many rings have to be pressed from entry 2 until the next step
    // begins. Step 506, for example, needs 13 presses before guide 507 is up. A lesson that gains
    // or loses a mark needs its number changed here.
    for (auto [step, marks] : {std::pair{506, 13}, {515, 5}, {518, 7}, {519, 6}}) {
        jumpTo(step, 2);
        for (int mark = 0; mark < marks; ++mark) ASSERT_TRUE(play("press TutorialRing")) << step << " " << mark;
        ASSERT_TRUE(play(formatted("guide %d\nwait 1", step + 1)));
    }
}

// ---- Skipping, and going on elsewhere

TEST(TutorialSkipTest, IsOfferedUntilAStepLeavesTheMap) {
    // Needs no running game, as offersSkip decides from step and entry alone. The offer is not a
    // simple limit: within step 501 it ends between entries 5 and 6, it is absent at 521, and it
    // is back at 524.
    EXPECT_TRUE(CTutorialManager::offersSkip(501, 5));
    EXPECT_FALSE(CTutorialManager::offersSkip(501, 6));
    EXPECT_FALSE(CTutorialManager::offersSkip(521, 2));
    EXPECT_TRUE(CTutorialManager::offersSkip(524, 9));
    EXPECT_FALSE(CTutorialManager::offersSkip(525, 2));
}

TEST_F(TutorialTest, ASkipBringsTheLevelAndTheStagesOfItsLessons) {
    enter();
    ASSERT_TRUE(play("patience 20\npress SkipButton\npress OKButton\ninclude newplayer/steps/ChooseSeraphine.play"));
    // The skipped lessons would have brought experience and won battles, so the skip has to grant
    // them: level 5 with 3 stages at the choice, then level 6 with 4 stages at step 522.
    EXPECT_EQ(game().GetLevel(), 5);
    EXPECT_EQ(game().stageInfo->clearedStageCount, 3);
    ASSERT_TRUE(play("press SkipButton\npress OKButton\nguide 522"));
    EXPECT_EQ(game().GetLevel(), 6);
    EXPECT_EQ(game().stageInfo->clearedStageCount, 4);
}

TEST_F(TutorialTest, TheVillageCannotBeTouchedBetweenASkipAndTheChoice) {
    enter();
    ASSERT_TRUE(play("due 616\npress SkipButton\npress OKButton"));
    // The result is dereferenced without a check, so the account must own building 1003.
    const auto treasury = std::ranges::find(game().buildings, 1003, &CObjectManager::objectId);
    // Sixteen taps with short waits cover well over a second after the skip, where a gap in the
    // blocking would show. The box is read anew in each round, so the taps stay on the building if
    // the view moves.
    for (int time = 0; time < 8; ++time) {
        const Rect box = (*treasury)->worldBox();
        for (float y : {box.middle().y, box.maxY() + 30})  // it, and its offer of an upgrade
            ASSERT_TRUE(play(formatted("tap %.0f %.0f\nwait 0.1", box.middle().x, y)));
    }
    EXPECT_EQ(manager().getTutorialCount(), 0);
    EXPECT_TRUE(play("patience 20\nphase 35"));
}

TEST_F(TutorialTest, ANewDeviceGoesOnAfterTheChoice) {
    enter();
    ASSERT_TRUE(play("press SkipButton\npress OKButton"));
    ASSERT_EQ(game().armyList.size(), 4u);
    EXPECT_EQ(game().attackArmySlots[3]->armyId, 79);
    ASSERT_TRUE(play("patience 20\ninclude ../newplayer/steps/ChooseSeraphine.play\nguide 514"));

    // Clearing the local progress imitates a device that has not seen this account. Step 514 and
    // hero 4 must then come from the server.
    for (const char* key : {"tutorial_step", "tutorial_civil", "tutorial_hero"}) store(key, 0);
    // The values have to be written out before the restart, since the new start reads them again.
    Settings::flush();
    ASSERT_TRUE(play("restart\ninclude ToTheVillage.play\nguide 514"));
    EXPECT_EQ(game().currentHero->heroId, 4);

    // Here the device does know a step, later than the one reached by playing. Even then the
    // chosen hero has to be there, with one equipment slot filled.
    store("tutorial_step", 516);
    Settings::flush();
    ASSERT_TRUE(play("restart\ninclude ToTheVillage.play\nguide 516"));
    ASSERT_TRUE(game().currentHero) << "his choice is on the server";
    EXPECT_EQ(game().currentHero->equipSlotRecords.size(), 1u);
}

TEST_F(TutorialTest, TheServerGivesWhatTheLessonsBringOnce) {
    enter();
    // The same step is reported twice and the server is asked both times, but the account ends
    // with 4 armies and 1092 experience, so the second report grants nothing.
    for (int time = 0; time < 2; ++time) CWebClient::getInstance()->UpdateTutorialStep(523);
    EXPECT_TRUE(play("asked UpdateTutorialStep 2\naccount armies.count 4\naccount experience 1092"));
}
