/*
 * Follows a new player from the show battle through the first talks to the choice of a
 * civilisation and hero. The tests play the opening through scripts and then check that nothing
 * lent for the show is left behind, and that a choice is stored only after the server has accepted
 * it.
 */
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/onboarding/TalkBox.h"
#include "engine/services/Settings.h"
#include "tests/support/game/PlayedTest.h"

class NewPlayerTest : public PlayedTest {
protected:
    static int stored(const std::string& key) {
        // The account's id is part of the key, so this is of use only after the login. A key that
        // was never stored reads as 0.
        return Settings::getInt(key + std::to_string(CWebClient::getInstance()->accountId));
    }
    /// Seraphine of Europe, up to the last question.
    void choose() {
        ASSERT_TRUE(
            play("phase 35\nwait 1\ntap 640 360\npress HeroButton2\npress ChooseButton\n"
                 "press ChoiceButton"));
    }
};

TEST_F(NewPlayerTest, WhatTheShowBattleLendsIsTakenBack) {
    launch();
    ASSERT_TRUE(play("include TouchTheTitle.play"));
    // Switched on beforehand, so that the check below proves it was switched off and not merely
    // never set.
    Settings::set("battle_speed", true);
    ASSERT_TRUE(
        play("phase 2001\npress SkipButton\nexpect TalkButton\ninclude ReadALine.play\n"
             "include ReadALine.play\nphase 2002\nwait 3"));
    EXPECT_FALSE(Settings::getBool("battle_speed"));
    EXPECT_EQ(game().battleInfo->armies.size(), 3u);
    EXPECT_EQ(game().battleInfo->enemyArmies.size(), 5u);

    ASSERT_TRUE(play("press SkipButton\ninclude ReadALine.play\ninclude ReadALine.play\npress SkipButton\nphase 17"));
    EXPECT_TRUE(game().armyList.empty());
    EXPECT_TRUE(game().hiredMercenaries.empty());
    EXPECT_EQ(game().tutorialInfo->step, 501);
}

TEST_F(NewPlayerTest, ATouchCompletesALineBeforeItGoesOn) {
    launch();
    // The first touch comes while the line is still being written and only completes it; the
    // second brings the next line.
    EXPECT_TRUE(
        play("include TouchTheTitle.play\nphase 2001\npress SkipButton\npress TalkButton\nwait 0.1\n"
             "expect *told to children.\npress TalkButton\nexpect *really was!"));
    // An underscore becomes a line break, and square brackets become larger red text.
    EXPECT_EQ(TalkBox::markUp("A_[B]"), "A\n<size=30><color=0XFF0000FF>B</color></size>");
}

TEST_F(NewPlayerTest, OnlyAChoiceThatTheServerHasTakenIsRemembered) {
    launch({.account = "Newcomer"});
    // Only the first SelectCivil is refused, so the same choice can succeed on the second try.
    ASSERT_TRUE(play("include ../newplayer/steps/ToTheWheel.play\ntrouble SelectCivil result=1 x1"));
    choose();
    ASSERT_TRUE(play("press OKButton\nasked SelectCivil 1\nwait 1\nback\nexpect OKButton"));
    EXPECT_EQ(stored("tutorial_civil"), 0);
    EXPECT_EQ(stored("tutorial_hero"), 0);

    // The refusal sends the player back to the start of the choice, still in age 1, and it has to
    // be made anew.
    ASSERT_TRUE(play("press OKButton\npatience 30\nphase 100"));
    EXPECT_EQ(game().age, 1);
    choose();
    ASSERT_TRUE(play("press OKButton\nexpect NewAgeTitle"));
    EXPECT_EQ(stored("tutorial_civil"), Civil::Europe);
    // HeroButton2 stands for hero 4, so the button's number is not the hero's id.
    EXPECT_EQ(stored("tutorial_hero"), 4);
    EXPECT_EQ(game().age, 2);
    ASSERT_TRUE(game().currentHero);
    EXPECT_EQ(game().currentHero->heroId, 4);
    EXPECT_TRUE(game().tutorialInfo->isRunning);
}
