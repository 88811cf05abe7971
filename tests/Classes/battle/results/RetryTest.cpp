/*
 * Plays whole battles against the local server and checks what the result screen offers
 * afterwards: a retry, the way home, the next stage, or hunting that repeats by itself. A test
 * enters the village, sends scripts to play(), and between two scripts changes the client's or the
 * server's state so that the next step meets a special case. The scripts depend on one another,
 * since a button can be pressed only on the screen that the step before has reached, and so most
 * of them are asserted.
 */
#include "engine/data/Format.h"
#include "engine/services/Audio.h"
#include "localserver/world/World.h"
#include "tests/Classes/battle/results/ResultTest.h"
#include "tests/support/Soon.h"

#include <SDL_mixer.h>

#include <atomic>

class RetryTest : public ResultTest {};

TEST_F(RetryTest, ThePressThatEndsTheResultsIsHeard) {
    enterVillage();
    ASSERT_TRUE(play("office 8\npress DefenceButton\npress MockBattleButton\npress OKButton"));
    // Static, because a lambda without captures is what converts to the plain function pointer
    // that SDL_mixer takes. Atomic, because the mixer calls it from the audio thread while the
    // test reads the flag.
    static std::atomic<bool> isHeard;
    auto listen = [](void*, Uint8* sound, int bytes) {
        if (std::any_of(sound, sound + bytes, [](Uint8 byte) { return byte != 0; })) isHeard = true;
    };
    for (const char* button : {"RetryButton", "LeaveButton"}) {
        ASSERT_TRUE(play("status play\nrout\nstatus result\nwait 2"));
        // With the music at zero and the running effects stopped, what is still heard has to come
        // from the press. The flag is cleared after the hook is set, because in the second round
        // the hook from the first is still listening.
        Audio::setMusicVolume(0);
        Audio::stopAllEffects();
        Mix_SetPostMix(listen, nullptr);
        isHeard = false;
        ASSERT_TRUE(play(formatted("press %s\nwait 0.05", button)));
        EXPECT_TRUE(soon([] { return isHeard.load(); })) << button;
    }
}

TEST_F(RetryTest, AMissingSoundDeviceIsLookedForAfterTheBattle) {
    enterVillage();
    Audio::shutDown();
    // SDL knows no audio driver called "none", so sound cannot be opened during this battle.
    // "dummy" is a real driver without output, so a new attempt after leaving can succeed and the
    // music plays.
    setenv("SDL_AUDIODRIVER", "none", 1);
    ASSERT_TRUE(play("battle stage 1 1\nstatus play\nrout\nstatus result"));
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(play("press LeaveButton\nphase 100"));
    EXPECT_TRUE(Audio::isMusicPlaying());
}

TEST_F(RetryTest, ATiredHeroEndsTheHunting) {
    enterVillage();
    ASSERT_TRUE(play("battle repeat 1 1\nstatus play"));
    game().setCurrentHeroActingCount(1);
    ASSERT_TRUE(play("rout\nexpect You have run out of action points*\nshot tired.png\npress CancelButton\nwait 6"));
    // canPress() is false for a missing button as well as for a disabled one, so this holds
    // whichever way the screen withholds the retry.
    EXPECT_FALSE(canPress("RetryButton"));
    EXPECT_TRUE(play("asked StageStart 1\nshot no-retry.png\npress LeaveButton\nphase 100"));
    EXPECT_FALSE(game().getAutoHunting());
}

TEST_F(RetryTest, TheEventThatEndsOverTheResultLeavesAHeroWithTooFewPointsThere) {
    launch({.account = "Veteran"});
    // The event is put into the server's account before the village is entered, so the client
    // learns of it in the usual way.
    session->servers().game.changeAccount([](Server::World& world) {
        world.account.burningTimes = {{.kind = 3, .percent = 50, .period = {world.now, world.now + Server::hour}}};
    });
    ASSERT_TRUE(play("include ToTheVillage.play\npatience 60\nbattle stage 3 7\nstatus play"));
    game().setCurrentHeroActingCount(3);
    ASSERT_TRUE(play("rout\nstatus result\nexpect x2\nwait 5\nshot event.png"));
    // Ending the client's copy of the event while the result is open takes the halving away: the
    // label goes from x2 to x4, and the hero who was set to 3 points can no longer pay. Both
    // buttons must survive the refusal.
    game().burningTimes[3].end = game().GetGameTime();
    ASSERT_TRUE(play("wait 2\nexpect x4\npress RetryButton\nexpect *too few action points*\nshot over.png"));
    EXPECT_TRUE(canPress("RetryButton") && canPress("LeaveButton"));
    EXPECT_TRUE(play("asked StageStart 1\npress LeaveButton\nphase 100"));
}

TEST_F(RetryTest, ATiredHeroCanBeTakenToLunch) {
    enterVillage();
    ASSERT_TRUE(play("battle repeat 1 1\nstatus play"));
    game().setCurrentHeroActingCount(1);
    EXPECT_TRUE(play("rout\nexpect You have run out*\npress OKButton\nexpect Good Lunch\npress ShopCloseButton"));
    EXPECT_FALSE(game().getAutoHunting());
}

TEST_F(RetryTest, AFullTreasuryEndsTheHunting) {
    enterVillage();
    session->servers().game.changeAccount(
        [](Server::World& world) { world.account.gain(Server::Currency::Gold, INT_MAX); });
    ASSERT_TRUE(play("battle repeat 1 1\nstatus play\nrout\nexpect Your treasury is full*\npress OKButton\nwait 6"));
    EXPECT_TRUE(play("asked StageStart 1\nexpect gold_message.png\nshot full.png"));
    // Unlike a hero without points, a full treasury stops just the automatic repeats; a retry by
    // hand stays possible.
    EXPECT_TRUE(canPress("RetryButton"));
}

TEST_F(RetryTest, AFullInventoryEndsTheHuntingAndGivesTheButtonsBack) {
    enterVillage("Collector");
    ASSERT_TRUE(play("battle repeat 1 10\nstatus play\nrout\nstatus result"));
    while (game().isValidArmyInventoryCount(1)) game().SetTutorialArmy(1, 0, -1);
    // The inventory was filled while the countdown to the next hunt was running. After 4.5 seconds
    // the buttons are still locked, and one second later the countdown is over and the full
    // inventory has to unlock them.
    ASSERT_TRUE(play("wait 4.5"));
    EXPECT_FALSE(canPress("LeaveButton")) << "in the countdown's last second";
    ASSERT_TRUE(play("wait 1\nshot inventory.png\npress CancelButton\nasked StageStart 1"));
    EXPECT_TRUE(canPress("LeaveButton") && canPress("RetryButton"));
    EXPECT_TRUE(play("press RetryButton\npress OKButton\nview 2\nasked StageStart 1"));
}

TEST_F(RetryTest, ARefusedStartEndsTheSession) {
    enterVillage();
    ASSERT_TRUE(play("battle stage 1 1\nstatus play\ntimeup\nstatus result"));
    // The server is told to answer the next start with result 77, and the message has to show that
    // number.
    ASSERT_TRUE(play("trouble StageStart result=77\npress RetryButton\nexpect *77*"));
    EXPECT_TRUE(game().networkErrorFlag);
    EXPECT_EQ(battle().battleStatus, BattleStatus::ResultFinished);
}

TEST_F(RetryTest, OnlyAnOpenStageOfTheChapterCanComeNext) {
    struct Case {
        const char *stage, *end;
        bool leadsOn;
    };
    enterVillage();
    // A lost 3 7 leads on because 3 8 is already open to this account. The two rows for 3 8 must
    // keep their order: the loss shows the following stage closed, and the victory then opens it.
    // After 1 20 the chapter has no further stage, so even a victory leads nowhere.
    for (auto [stage, end, leadsOn] :
         {Case{"3 7", "timeup", true}, {"3 8", "timeup", false}, {"3 8", "rout", true}, {"1 20", "rout", false}}) {
        ASSERT_TRUE(play(formatted("battle stage %s\nstatus play\n%s\nstatus result", stage, end)));
        EXPECT_EQ(canPress("NextStageButton"), leadsOn) << stage << " " << end;
        ASSERT_TRUE(play("press LeaveButton\nphase 100\nagree"));
    }
}
