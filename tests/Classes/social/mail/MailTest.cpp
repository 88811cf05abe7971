/*
 * Plays the mail box against a local server whose account is filled before the village is entered.
 * The fixture's open puts the mails and the gold there, walks to the village and opens the box, so
 * each test starts in front of the list. From there the tests receive mails singly or together and
 * compare the messages, the number of requests sent and the mails that remain. Some change the
 * device's own copy instead, to bring about expiry or a missing hero without the server knowing.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/social/mail/MailRules.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "localserver/world/World.h"
#include "tests/support/game/PlayedTest.h"

using Server::Stored::Mail;

namespace {

class MailTest : public PlayedTest {
protected:
    /// With these mails from the top, whose keys count from 701, and so much room for gold.
    void open(std::vector<Mail> mails, int goldRoom = 100'000) {
        launch({.account = "Veteran"});
        session->servers().game.changeAccount([&](Server::World& world) {
            // Numbers the mails from the top, so the first is received with ReceiveButton701 and
            // the second with ReceiveButton702.
            for (int key = 701; Mail & mail : mails) mail.key = key++, mail.time = world.now;
            world.account.mails = mails;
            world.account.gold = world.account.capacity(Server::Currency::Gold) - goldRoom;
        });
        ASSERT_TRUE(play("include ToTheVillage.play\npress MailButton\nwait 0.5"));
    }
};

TEST_F(MailTest, AMailLivesSevenDaysUnlessItWasBought) {
    open({});
    constexpr int hour = 3600, week = 7 * 24 * hour;
    const struct {
        int age, hoursLeft;
        bool bought = false;
    } cases[] = {{week - hour / 2, 0}, {week - hour * 3 / 2, 1}, {-48 * hour, 120}, {2 * week, 0}, {2 * week, 0, true}};
    _GAME_TIME now = game().GetGameTime();
    for (auto [age, hoursLeft, bought] : cases) {
        MailBox::Mails mails{make<CPostData>()};
        mails[0]->recvTime = game().AddGameTimeSec(now, -age);
        mails[0]->cashFlag = bought;
        EXPECT_EQ(MailBox::hoursLeft(*mails[0], now), hoursLeft) << age;
        MailBox::dropExpired(mails, now);
        EXPECT_EQ(mails.empty(), hoursLeft == 0 && !bought) << age;
    }
}

TEST_F(MailTest, TheBadgeGoesWithTheLastMailAlsoWhenThatHasExpired) {
    open({{.gift = Mail::Tickets}});
    const Node* badge = game().uiLayer->findBelow("MailButton")->childByName("Badge");
    EXPECT_TRUE(badge->isVisible());
    ASSERT_TRUE(play("press CloseButton\nwait 0.5"));
    // Eight days back is past the limit, so opening the box again must drop the mail and take the
    // badge away without anything being received.
    game().postList.front()->recvTime = game().AddGameTimeSec(game().GetGameTime(), -8 * 24 * 3600);
    EXPECT_TRUE(play("press MailButton\nexpect 0/200\nexpect Your mail box is empty."));
    EXPECT_FALSE(badge->isVisible());
}

TEST_F(MailTest, ReceivingAllGoesInFivesAndLeavesGoldThatDoesNotFit) {
    std::vector<Mail> mails{{.gift = Mail::Gold, .amount = 500},       {.gift = Mail::Gold, .amount = 800},
                            {.gift = Mail::Gold, .amount = 300},       {.gift = Mail::Tickets},
                            {.gift = Mail::ActionPoints, .amount = 7}, {.gift = Mail::GuildCoins, .amount = 9}};
    // Eight mails of 200 cash follow the six above, which makes the 1,600 in the summary.
    mails.resize(14, {.gift = Mail::Cash, .amount = 200});
    // With room for 1000, the gold of 500 and 300 is taken and the 800 stays. Together with one
    // mail of action points, one of guild coins and eight of cash that makes 12, sent as 5, 5 and
    // 2 in three requests. The tickets stay too, hence 2/200. Mail 702 then pays just the 200 that
    // still fit and is gone.
    open(mails, 1000);
    EXPECT_TRUE(play(R"(press ReceiveAllButton
        expect PostboxAllPopup
        expect 800
        expect 1,600
        expect 7
        expect 9
        asked ReceivePostItemCollective 3
        wait 0.5
        shot summary.png
        back
        expect 2/200
        press ReceiveAllButton
        expect Your treasury has no room*
        press ReceiveButton702
        wait 0.5
        asked ReceivePostItemCollective 3
        press OKButton
        expect Received: Gold x200
        expect 1/200
        agree)"));
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::Mail);
}

TEST_F(MailTest, ARefusalKeepsTheMailAndARefusedBatchEndsTheSession) {
    open({{.gift = Mail::Cash}, {.gift = Mail::Tickets}});
    // A single refusal leaves the mail in place and the game going on; the same result for a batch
    // raises the error flag.
    EXPECT_TRUE(play(R"(trouble ReceiveMailItem result=3
        trouble ReceivePostItemCollective result=3
        press ReceiveButton701
        wait 1
        press ReceiveButton702
        wait 1
        expect 2/200
        press ReceiveAllButton
        expect *ErrorCode*)"));
    EXPECT_TRUE(game().networkErrorFlag);
    EXPECT_EQ(game().postList.size(), 2u);
}

TEST_F(MailTest, ActionPointsWaitForAHero) {
    open({{.gift = Mail::ActionPoints}});
    // The hero is taken away on the device for the two presses and put back afterwards.
    WeakPtr<CHeroData> hero = std::exchange(game().currentHero, nullptr);
    EXPECT_TRUE(
        play("press ReceiveAllButton\npress ReceiveButton701\nexpect Not selcet hero\n"
             "asked ReceivePostItemCollective 0"));
    game().currentHero = hero;
}

TEST_F(MailTest, AFullInventoryWarnsAndSendsNothing) {
    open({{.gift = Mail::ArmyDraw, .subType = 2, .amount = 60}});
    // Going back from the warning must lead to the open mail box, while OK, further down, leaves
    // it. Neither may send the mail's request.
    EXPECT_TRUE(play("press ReceiveButton701\nwait 0.5\nback\nwait 0.5"));
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::Mail);
    EXPECT_TRUE(
        play("press ReceiveButton701\nwait 0.5\npress OKButton\nview 2\ngone ReceiveAllButton\n"
             "asked ReceiveMailItem 0"));
}

TEST_F(MailTest, TheRightMailGoesWhenTheBoxWasRefilledMeanwhile) {
    open({{.gift = Mail::Tickets, .title = "Old"}});
    session->servers().game.changeAccount(
        [](Server::World& world) { world.account.send({.gift = Mail::Cash, .title = "New"}); });
    // The delayed list is still under way when the button is pressed, so the row and the list
    // change at nearly the same time. The old mail must be the one that goes, by its key and not
    // by its place.
    ASSERT_TRUE(play("trouble GetMailList delay=2 x1"));
    CWebClient::getInstance()->GetPostList();
    EXPECT_TRUE(play("press ReceiveButton701\ngone Old\nexpect New\nexpect 1/200\nagree"));
}

}  // namespace
