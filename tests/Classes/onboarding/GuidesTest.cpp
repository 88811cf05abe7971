/*
 * Plays the numbered guides of the tutorial, in the village, on the stage map and in battle. A
 * test puts the player's level or progress in place, names the guide that is due or starts it as a
 * lesson, and then checks that it appears, can be listened to and ends; "guide 0" stands for none
 * running. Most of the state is set on the device, so these tests cover what sets a guide off and
 * where it leads, and only a few compare the account as well.
 */
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"
#include "tests/support/game/PlayedTest.h"

#include <algorithm>

class GuidesTest : public PlayedTest {
protected:
    // A failed ASSERT_TRUE ends only this helper, not the test that called it, and it needs a
    // function that returns void.
    void arriveAs(const char* account) {
        launch({.account = account});
        ASSERT_TRUE(play("include ToTheVillage.play\npatience 30"));
    }
    /// On the device alone.
    static void setProgress(int chapter, int clearedStages) {
        // A chapter counts as reached when the one before it is cleared, so chapter 0 gives a
        // lastClearedChapter of -1. With 5 stages cleared, stage 6 is the next to play.
        CStageInfo& progress = *game().stageInfo;
        progress.chapter = chapter;
        progress.lastClearedChapter = chapter - 1;
        progress.clearedStageCount = clearedStages;
    }
    // Returns the result instead of asserting, so that the caller's own ASSERT_TRUE ends the test
    // on failure.
    testing::AssertionResult leaveBattle() { return play("press LeaveButton\nphase 100\nwait 3"); }
};

// ---- In the village

TEST_F(GuidesTest, LevelsAreExplainedAfterTheirPopups) {
    arriveAs("Graduate");
    for (auto [level, guide] : {std::pair{8, 602}, {9, 603}, {10, 604}, {15, 605}, {20, 683}}) {
        SCOPED_TRACE(level);
        game().SetLevel(level - 1);
        // Adds exactly the points still missing, so the player rises by one level. Setting the
        // level just below first lets the loop jump from 10 to 15 without passing the levels
        // between.
        game().AddExpPoint(game().GetNextExp() - game().GetExp());
        // The guide has to wait for the popup: no TalkButton may show until LevelUpOKButton is
        // pressed.
        ASSERT_TRUE(play("expect LevelUpOKButton\nwait 2\ngone TalkButton\npress LevelUpOKButton\nwait 2"));
        // The guide at level 8 runs differently: a ConfirmButton comes before it, and it shows a
        // picture that a tap closes, where the others point with an arrow.
        const bool opensGuildHall = guide == 602;
        if (opensGuildHall) {
            ASSERT_TRUE(play("press ConfirmButton"));
        }
        ASSERT_TRUE(play(formatted("guide %d\nwait 1\nshot %d.png", guide, guide)));
        if (opensGuildHall) {
            ASSERT_TRUE(play("expect guide_t008.png\ntap 640 360"));
        }
        ASSERT_TRUE(play("listen"));
        if (!opensGuildHall) {
            ASSERT_TRUE(play(formatted("expect TutorialArrow\nshot %d-arrow.png", guide)));
        }
        ASSERT_TRUE(play("guide 0\nwait 1"));
    }
    EXPECT_EQ(CTutorialManager::getInstance()->getTutorialCount(), 0);
}

TEST_F(GuidesTest, TheStageMapTellsItsStory) {
    struct Place {
        int chapter, cleared, guide;
    };
    std::vector<Place> places{{0, 4, 606},  {0, 5, 607},  {0, 6, 608},  {0, 7, 609}, {1, 0, 610},
                              {1, 9, 620},  {1, 14, 696}, {1, 19, 621}, {7, 0, 800}, {7, 9, 801},
                              {7, 19, 802}, {8, 0, 806},  {8, 9, 807},  {8, 19, 808}};
    // Chapters 2 to 6 follow a pattern: three guides in a row at 0, 9 and 19 cleared stages, and
    // one from a second row at 14. Chapter 2 gives 622, 623, 624 and 697; chapter 6 gives 634,
    // 635, 636 and 701.
    for (int chapter = 2, first = 622; chapter <= 6; ++chapter, first += 3)
        places.insert(
            places.end(),
            {{chapter, 0, first}, {chapter, 9, first + 1}, {chapter, 14, 695 + chapter}, {chapter, 19, first + 2}});
    arriveAs("Veteran");
    for (auto [chapter, cleared, guide] : places) {
        // Overwrites the progress completely, so the places need not be in order; the loop above
        // puts chapters 2 to 6 behind chapter 8.
        setProgress(chapter, cleared);
        ASSERT_TRUE(play(formatted("due %d\npress StageButton\nguide %d\nlisten\nguide 0", guide, guide))) << guide;
        ASSERT_TRUE(play("press OfficeCloseButton\nview -1\nwait 1")) << guide;
    }
    EXPECT_TRUE(play("press StageButton\nview 21\nwait 2\nguide 0"));
}

TEST_F(GuidesTest, NoblesAreExplainedInAnArmyOfficeOfLevelSeven) {
    arriveAs("Pupil");
    // The guide is due but stays silent while the office is below level 7. It remains due, so
    // opening the office again after the change of level brings it up.
    ASSERT_TRUE(play("due 682\nopen 24\nview 2\nwait 1\nguide 0\npress OfficeCloseButton\nview -1"));
    game().armyOffice->setOBJ_Level(7);
    EXPECT_TRUE(play("open 24\nguide 682\nlisten\nguide 0"));
}

TEST_F(GuidesTest, TheLessonOnNoblesRaisesASmallArmyOffice) {
    arriveAs("Graduate");
    // The level is read from the account, which shows that the lesson raised the building on the
    // server and not just on the device.
    EXPECT_TRUE(play("lesson 538\nlisten\naccount buildings.id=5006.level 3\nagree"));
}

TEST_F(GuidesTest, TheLessonOnAttributesNeedsACardInTheFirstSlot) {
    arriveAs("Graduate");
    // The RefPtr keeps the card for its return further down, after the slot and the list have let
    // go of theirs.
    RefPtr<CArmyData> card = game().attackArmySlots[2].get();
    game().attackArmySlots[0] = nullptr;
    game().armyList.clear();
    ASSERT_TRUE(play("lesson 524\nlisten\nwait 1.5\npress TutorialRing\nexpect You need an army card*"));

    // The lesson notices the card without another press, moves it from index 2 to the empty index
    // 0 and goes on to the army office.
    game().AddArmyCard(card);
    ASSERT_TRUE(play("wait 4\nfollow building 5006\nexpect ArmyOfficeButton"));
    EXPECT_EQ(game().attackArmySlots[0].get(), card.get());
    EXPECT_FALSE(game().attackArmySlots[2]);
}

TEST_F(GuidesTest, TheMineMayBeFinishedBeforeThePlayer) {
    arriveAs("Graduate");
    // The wait of 75 lets the upgrade run out by itself, so the step with FinishButton never comes
    // and the lesson must go on from the finished mine.
    EXPECT_TRUE(
        play("due 615\nbuilding 1001\nlisten\nfollow building 1001\nfollow UpgradeButton\n"
             "follow StartUpgradeButton\nwait 75\nfollow building 1001\nlisten\nguide 0\naccount cash 500\nagree"));
}

TEST_F(GuidesTest, TheMinesLessonWaitsForTheQuestionAboutItsGoldAndForTheGold) {
    arriveAs("Graduate");
    CObjectManager* mine = *std::ranges::find(game().buildings, 1001, &CObjectManager::objectId);
    // Room for 10 against 500 in the mine: the upgrade would waste most of the gold, so a question
    // comes first and the lesson has to hold still behind it.
    game().SetGold(game().getMaxGold() - 10);
    mine->record.itemCount = 500;
    ASSERT_TRUE(
        play("due 615\nbuilding 1001\nlisten\nfollow building 1001\nfollow UpgradeButton\n"
             "follow StartUpgradeButton\nexpect Gold: there's only room for 10 more*\nwait 2"));
    EXPECT_TRUE(Director::settle(1));  // or else the game could not be ended now
    // The gold arrives 3 seconds late, and the lesson may point to the mine again only after that.
    EXPECT_TRUE(
        play("trouble ProductionComplete delay=3 x1\npress OKButton\nfollow building 1001\nfollow FinishButton\n"
             "listen\nguide 0"));
}

// ---- In battle

TEST_F(GuidesTest, TheLastStagesOfTheValleyLeadFromOneToTheNext) {
    arriveAs("Graduate");
    setProgress(0, 5);
    // One round of the lesson: the given step in the village leads to the stage, and the step
    // after it speaks in battle and is still current when the fight begins. toStage(525, 6)
    // expects 525 and then 526.
    auto toStage = [this](int step, int stage) {
        return play(
            formatted("guide %d\nlisten\nfollow StageButton\nfollow Stage%d\nfollow StageBattleButton\n"
                      "guide %d\nlisten\nstatus play\nguide %d",
                      step, stage, step + 1, step + 1));
    };
    ASSERT_TRUE(play("lesson 525"));
    ASSERT_TRUE(toStage(525, 6));
    // Running out of time loses the stage, so the lesson falls back to 525 and the same round must
    // work again. Only the victory that follows ends it.
    ASSERT_TRUE(play("timeup"));
    ASSERT_TRUE(leaveBattle());
    ASSERT_TRUE(toStage(525, 6));
    ASSERT_TRUE(play("rout"));
    ASSERT_TRUE(leaveBattle());
    ASSERT_TRUE(play("guide 0"));

    ASSERT_TRUE(play("lesson 527\nlisten\nfollow PlayerInfoButton"));
    ASSERT_TRUE(toStage(528, 7));
    ASSERT_TRUE(play("rout"));
    ASSERT_TRUE(leaveBattle());
    ASSERT_TRUE(play("guide 530\nlisten\nfollow GoldButton"));
    ASSERT_TRUE(toStage(531, 8));
    ASSERT_TRUE(play("rout"));
    ASSERT_TRUE(leaveBattle());
    EXPECT_TRUE(play("guide 533"));
}

TEST_F(GuidesTest, ABattleRestsUnderTheTalkAndGoesOnAfterIt) {
    arriveAs("Veteran");
    setProgress(1, 0);
    // The back key must not open the pause menu under the talk, and after 5 seconds of waiting the
    // battle clock still stands at 0.
    ASSERT_TRUE(play("due 650\nbattle stage 1 1\nguide 650\nexpect TalkButton\nback\nwait 5\nshot held.png"));
    EXPECT_EQ(game().battleScene->getBattleTime(), 0);
    ASSERT_TRUE(play("gone ContinueButton\nlisten\nstatus play\nguide 0\npress PauseButton\npress GiveUpButton"));
    ASSERT_TRUE(leaveBattle());
    // The guide is used up although the first battle was given up, so the same stage now starts
    // without it.
    EXPECT_TRUE(play("battle stage 1 1\nstatus play\nguide 0"));
}

TEST_F(GuidesTest, TheSixthStageAndTheFirstHuntAreExplained) {
    arriveAs("Veteran");
    setProgress(0, 5);
    ASSERT_TRUE(play("due 612\nbattle stage 0 6\nguide 612\nlisten\nstatus play\nguide 0\ntimeup"));
    ASSERT_TRUE(leaveBattle());
    // Makes the coming hunt the first one, whatever the account has cleared before.
    game().stageInfo->clearedDefenceStages = 0;
    EXPECT_TRUE(play("due 681\nbattle defence 1\nguide 681\nlisten\nstatus play\nguide 0"));
}

TEST_F(GuidesTest, EveryOtherBattleGuideTalksAndEnds) {
    arriveAs("Veteran");
    ASSERT_TRUE(play("battle stage 1 1"));
    // All these lessons run in one battle. "status play" comes first each time, so a lesson begins
    // only when the fight has resumed after the one before.
    for (auto [first, last] : {std::pair{611, 614}, {651, 667}, {803, 805}, {809, 811}})
        for (int guide = first; guide <= last; ++guide)
            ASSERT_TRUE(play(formatted("status play\nlesson %d\nlisten\nguide 0", guide))) << guide;
}

TEST_F(GuidesTest, ANobleComesToHelpAtTheFifteenthStage) {
    arriveAs("Conqueror");
    // The chapter counts along with the nobles, from 1 for 505 to 6 for 512, and the guide follows
    // from it: 690 in chapter 1, 695 in chapter 6.
    for (int chapter = 1; int noble : {505, 510, 506, 508, 502, 512}) {
        // Counts by side as well as id, so the same noble among the enemies does not pass for a
        // helper.
        auto helpers = [noble] {
            return std::ranges::count_if(game().battleScene->units, [noble](const CBattleUnit* unit) {
                return unit->id == noble && unit->side == Side::Player;
            });
        };
        setProgress(chapter, 14);
        ASSERT_TRUE(play(formatted("battle stage %d 15\nguide %d\nlisten", chapter, 689 + chapter)));
        EXPECT_EQ(helpers(), 0) << "not before the battle has begun";
        ASSERT_TRUE(play("status play\nguide 0\nwait 3\nshot noble.png"));
        EXPECT_EQ(helpers(), 1) << noble;
        ASSERT_TRUE(play("timeup"));
        ASSERT_TRUE(leaveBattle());
        ++chapter;
    }
}

TEST_F(GuidesTest, TheLastChaptersBossesAreSpokenOfInTheVillage) {
    arriveAs("Conqueror");
    for (auto [stage, guide] : {std::pair{10, 812}, {20, 813}}) {
        setProgress(8, stage - 1);
        // The battle itself runs without a guide; this one waits for the victory and speaks after
        // the return to the village.
        ASSERT_TRUE(play(formatted("due %d\nbattle stage 8 %d\nstatus play\nrout", guide, stage)));
        ASSERT_TRUE(play("expect LeaveButton\ngone RetryButton"));
        ASSERT_TRUE(leaveBattle());
        ASSERT_TRUE(play(formatted("guide %d\nlisten\nguide 0", guide)));
    }
}
