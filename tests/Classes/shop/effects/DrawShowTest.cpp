/*
 * Plays the show of drawn army cards and checks when its buttons appear, what the back key does at
 * each stage, and that the end is reported once. A test pushes an effect with a number of armies,
 * sets the price of another draw if it needs one, and only then starts the show, which builds its
 * buttons from those values. The counter of ends, the village scene and the lookups by name come
 * from the shared ShowTest. The counter runs on through a test, so a second show in the same test
 * is expected to add to it.
 */
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CUserPointData.h"
#include "engine/draw/Pictures.h"
#include "engine/ui/Menu.h"
#include "tests/Classes/shop/effects/ShowTest.h"

using DrawShowTest = ShowTest;

TEST_F(DrawShowTest, ASingleCardWaitsForItsButtonAndEndsOnce) {
    pushWithArmies(1)->drawGachaArmyEffect(1);
    // The back key comes while the card is still being revealed and must not end the show, so the
    // card is there but not yet its button.
    ASSERT_TRUE(play("wait 2.2\nback\nwait 0.1\nexpect DrawnCard"));
    EXPECT_TRUE(all("OKButton").empty());
    ASSERT_TRUE(play("expect OKButton"));
    EXPECT_TRUE(all("OpenAllButton").empty());
    EXPECT_TRUE(all("RetryButton").empty());
    ASSERT_TRUE(play("press OKButton\nwait 1"));
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(Director::runningScene(), village);
    // The pictures of the show are released together with its scene.
    EXPECT_FALSE(Pictures::hasSheet("gacha_imgs.plist"));
}

TEST_F(DrawShowTest, TheBackKeyClosesADetailThenOpensTheCardsThenEnds) {
    pushWithArmies(11)->drawGachaArmyEffect(11);
    // Opens one card and then its detail. The tap at 113, 379 lands on the detail and must not
    // reach the cards below, and the back key closes just the detail.
    ASSERT_TRUE(play(R"(expect OpenAllButton
        press CardButton3
        wait 0.5
        tap 270 490
        expect DetailPopLayer
        tap 113 379
        back
        gone DetailPopLayer
        wait 1)"));
    EXPECT_TRUE(all("OpenCard0").empty());
    EXPECT_TRUE(all("OpenCard1").empty()) << "a touch has passed the detail";

    // A card that the player opens before its turn is not opened again.
    ASSERT_TRUE(play("back\nwait 0.3\nback\npress CardButton10\nexpect OKButton\nwait 1"));
    EXPECT_EQ(all("OpenCard10").size(), 1u);
    EXPECT_EQ(ends, 0);
    ASSERT_TRUE(play("back\nwait 0.2"));
    EXPECT_EQ(ends, 1);
}

TEST_F(DrawShowTest, AnyCountIsShownElevenAtATime) {
    pushWithArmies(13)->drawGachaArmyEffect(13);
    ASSERT_TRUE(play("press OpenAllButton\nexpect OpenCard10\npress OKButton\npress OpenAllButton\nexpect OKButton"));
    // Thirteen cards make a page of eleven and one of two. The two are centred: 428 and 852 lie
    // 212 to either side of 640. Their names go on counting from the first page.
    EXPECT_EQ(placesOf("OpenCard11"), (std::vector<Vec2>{{428, 541}}));
    EXPECT_EQ(placesOf("OpenCard12"), (std::vector<Vec2>{{852, 541}}));
    EXPECT_TRUE(all("CardButton13").empty());
    // The first OK only turned the page, so the show has not ended yet.
    EXPECT_EQ(ends, 0);
    ASSERT_TRUE(play("press OKButton"));
    EXPECT_EQ(ends, 1);

    // Without cards there is nothing to show, whatever count is given. The show still has to
    // report its end and return to the village, or the caller would wait forever.
    pushWithArmies(0)->drawGachaArmyEffect(11);
    ASSERT_TRUE(play("wait 0.1"));
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(Director::runningScene(), village);
}

TEST_F(DrawShowTest, TheSaleButtonGivesWayWhenTheSaleEnds) {
    // The sale outlasts the reveal of the card but not the wait in the script. The sale price of
    // 240 is 300 less a fifth. The short patience demands that the button has already changed by
    // then, and the ordinary one takes its place.
    game().userPoint->drawSaleEndTimes[0] = game().AddGameTimeSec(game().GetGameTime(), 8);
    EffectScene* effect = pushWithArmies(1);
    effect->retryPrice = 300;
    effect->drawGachaArmyEffect(1);
    ASSERT_TRUE(
        play("expect SaleRetryButton\nexpect 240\ngone RetryButton\nwait 6\npatience 0.2\ngone SaleRetryButton\n"
             "press RetryButton"));
    // Drawing again also closes this show, so it counts as its end.
    EXPECT_EQ(ends, 1);
}

TEST_F(DrawShowTest, DrawingAgainNeedsRoomAndIsOffInTheTutorial) {
    auto draw = [&] {
        EffectScene* effect = pushWithArmies(1);
        // Has to be set before the show starts, as the test expects the retry button as soon as
        // the OK button is there.
        effect->retryPrice = 300;
        effect->drawGachaArmyEffect(1);
        return play("expect OKButton");
    };
    game().tutorialInfo->isRunning = true;
    game().tutorialInfo->step = 501;
    ASSERT_TRUE(draw());
    ASSERT_EQ(all("RetryButton").size(), 1u);
    // In the tutorial the button is shown but cannot be pressed. The cast is unchecked and relies
    // on this name belonging to a menu item.
    EXPECT_FALSE(static_cast<MenuItem*>(all("RetryButton")[0])->isEnabled());
    game().tutorialInfo->isRunning = false;
    ASSERT_TRUE(play("press OKButton"));

    while (game().isValidArmyInventoryCount(1)) game().armyList.push_back(army(0));
    // The list has just been filled until not one more card fits. The retry button is then left
    // out altogether, and the OK button moves to the middle at 640.
    ASSERT_TRUE(draw());
    EXPECT_TRUE(all("RetryButton").empty());
    EXPECT_EQ(all("OKButton")[0]->parent()->position().x, 640);
}
