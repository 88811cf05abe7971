/*
 * Tests the search for an opponent, revenge battles, the rankings and the time crevice, mostly by
 * counting the requests that reach the server. A test first shapes the account or prepares a
 * refusal or a delay with a trouble line, then opens the office and presses its buttons. The order
 * matters, because opening the search office sends a GetMatch by itself unless a revenge or the
 * tutorial supplies the opponent. CreviceTest is the plain office fixture under another name, and
 * two of its tests launch at a chosen time instead of using open.
 */
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/state/CInitManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/rankings/RankingList.h"
#include "engine/scene/Events.h"
#include "engine/text/Label.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/office/OfficeTest.h"

namespace {

using namespace Office;

class PlunderTest : public OfficeTest {
protected:
    // Takes the shield off the account, so that AttackButton leads straight to the battle. With
    // the shield on, a question about it comes first, as the test of the unpaid search shows.
    void openWithoutShield(OfficeView view) {
        open(view, "Veteran", [](Server::World& world) { world.account.shield = {}; });
    }
};

TEST_F(PlunderTest, ARevengeNeedsNoSearchAndIsWorthAtMostThirtyPoints) {
    openWithoutShield(emptyView);
    // The office takes the opponent from revengeLog, so this has to be set before it opens. That
    // is why no GetMatch is counted.
    CBattleLogData* log = game().battleInfo->revengeLog = game().battleLogs[2];
    CWebClient::getInstance()->RevengeBattleInfo(log->attackerId, log->logKey);
    ASSERT_TRUE(play("wait 1"));
    // Set only after the wait, when the reply with the opponent is in, so that the reply cannot
    // overwrite it. A lead of 500 points is meant to reach the cap, and the label must read 30.
    game().matchData->battlePoint = game().GetBattlePoint() + 500;
    ASSERT_TRUE(play("press OfficeCloseButton\nview -1\nopen 22\nexpect PointsToWin\nwait 2\nasked GetMatch 0"));
    EXPECT_EQ(office().findBelow<Label>("PointsToWin")->text(), "30");
    EXPECT_FALSE(isEnabled("FindButton"));
    EXPECT_FALSE(isEnabled("StageMapButton"));
    EXPECT_TRUE(play("press AttackButton\nasked RevengeBattleStart 1\nasked BattleStart 0"));
}

TEST_F(PlunderTest, AFriendsRevengeIsWorthAtMostFifteenPointsAndSettlesHisRequest) {
    openWithoutShield(emptyView);
    CWebClient::getInstance()->GetRevengeRequestList();
    ASSERT_TRUE(play("wait 1"));
    ASSERT_EQ(game().revengeRequests.size(), 1u);
    // Works as revengeLog does for one's own revenge, but the battle is started and reported
    // through the HelpRevenge requests and the label stops at 15.
    CRevengeRequestData* request = game().battleInfo->revengeRequest = game().revengeRequests.front();
    CWebClient::getInstance()->HelpRevengeBattleInfo(request->targetId, request->requestKey);
    ASSERT_TRUE(play("wait 1"));
    game().matchData->battlePoint = game().GetBattlePoint() + 500;
    ASSERT_TRUE(play("press OfficeCloseButton\nview -1\nopen 22\nexpect PointsToWin\nwait 2\nasked GetMatch 0"));
    EXPECT_EQ(office().findBelow<Label>("PointsToWin")->text(), "15");
    // Playing the battle to its end matters here: the request leaves the list only with the
    // result, not with the start.
    EXPECT_TRUE(
        play("press AttackButton\nasked HelpRevengeBattleStart 1\nasked BattleStart 0\npatience 30\nstatus play\n"
             "rout\nstatus result\nasked HelpRevengeBattleResult 1\npress LeaveButton\nphase 100\nagree"));
    EXPECT_TRUE(game().revengeRequests.empty());
}

TEST_F(PlunderTest, TheServerMayCloseMatching) {
    open(emptyView);
    // The refusal is prepared before the office opens, since the very first search must already
    // meet it. Only the way to the stage map stays open.
    ASSERT_TRUE(play("trouble GetMatch result=259\noffice 9\nexpect locklock.png\nwait 1"));
    for (auto button : {"AttackButton", "FindButton", "RankingButton"}) EXPECT_FALSE(isEnabled(button)) << button;
    EXPECT_TRUE(isEnabled("StageMapButton"));
}

TEST_F(PlunderTest, ARankingWithoutPlayersSaysSo) {
    for (OfficeView view : {OfficeView::PvpRanking, OfficeView::TimeCrevice}) {
        open(view);
        ASSERT_TRUE(play("expect 09_a_lank01.png\nwait 1\ngone Nobody has scored yet."));
        // The entries are emptied by hand, after a check that the text is absent while there are
        // some. This way the account needs no empty ranking.
        office().findBelow<RankingList>("RankingList")->setEntries({});
        EXPECT_TRUE(
            play("expect Nobody has scored yet.\nshot empty-" + std::to_string(static_cast<int>(view)) + ".png"));
    }
}

TEST_F(PlunderTest, WhoCannotPayForASearchKeepsHisOpponent) {
    open(OfficeView::FindOpponent, "Veteran", [](Server::World& world) { world.account.cash = 9; });
    // GetMatch stays at 2, one for the opening and one for the first press. The second press falls
    // into the cooldown, where a search costs more cash than the 9 on the account, so the old
    // opponent remains and can still be attacked.
    EXPECT_TRUE(
        play("expect PointsToWin\nwait 2\npress FindButton\nexpect SearchCooldown\nwait 2\npress FindButton\n"
             "wait 0.5\npress OKButton\nexpect OtherButton\nasked GetMatch 2\nback\ngone OtherButton\n"
             "expect OpponentName\nwait 1\npress AttackButton\nexpect Your shield"));
}

TEST_F(PlunderTest, TheDaysRewardIsOfferedOnlyOnItsDay) {
    open(OfficeView::FindOpponent, "Veteran", [](Server::World& world) { world.account.quest(90'000).progress = 1; });
    ASSERT_TRUE(play("expect PointsToWin"));
    // Looks the button up at each call, so the second check does not depend on a pointer from
    // before the reset.
    auto canClaim = [] { return office().findBelow<Button>("GetRewardButton")->isTouchable(); };
    EXPECT_TRUE(canClaim());
    // The reset changes the quest data, and the event then tells the open office to read it again;
    // sent the other way round, the office would read the old progress.
    CInitManager::getInstance()->resetQuest(PERIOD_TYPE::Daily);
    Events::send("InitQuest");
    EXPECT_FALSE(canClaim());
}

TEST_F(PlunderTest, AnOpponentWhoIsFoundLateDoesNotWakeTheClosedOffice) {
    open(emptyView);
    // The reply takes 3 seconds and the office closes after about 1.5, so the answer arrives at an
    // office that has gone. The wait of 5 outlasts it.
    ASSERT_TRUE(play("trouble GetMatch delay=3\noffice 9\nwait 1.5"));
    office().closeAction();
    ASSERT_TRUE(play("wait 5"));
    EXPECT_FALSE(office().isTouchEnabled());
    EXPECT_TRUE(office().children().empty());
}

TEST_F(PlunderTest, ARefusalThatKeepsTheOpponentGivesTheButtonBack) {
    openWithoutShield(OfficeView::FindOpponent);
    // With x1 only the first BattleStart is refused. The second press then gets through, and a
    // single GetMatch shows that the opponent was not exchanged.
    EXPECT_TRUE(
        play("trouble BattleStart result=261 x1\nwait 3\npress AttackButton\n"
             "expect This player is being attacked already.\nwait 1\npress AttackButton\n"
             "asked BattleStart 2\nasked GetMatch 1"));
}

TEST_F(PlunderTest, WhoIsUnderAShieldMakesWayForAnother) {
    openWithoutShield(OfficeView::FindOpponent);
    // Unlike the refusal with 261, this one leads to a new search without a press on FindButton:
    // GetMatch rises to 2.
    EXPECT_TRUE(
        play("trouble BattleStart result=258 x1\nwait 3\npress AttackButton\n"
             "expect This player is under a shield.\nwait 1\nasked GetMatch 2"));
}

TEST_F(PlunderTest, TheWayBackFromTheMapKeepsTheOpponent) {
    open(OfficeView::FindOpponent);
    // GetMatch still stands at 1 after the return, so the opponent on show is the one found before
    // the map was opened.
    EXPECT_TRUE(play("wait 3\nbutton 98\nexpect PointsToWin\nasked GetMatch 1\nwait 2\npress BackButton\nview -1"));
}

TEST_F(PlunderTest, TheGuidesOpponentIsAttackedWithoutTheServer) {
    openWithoutShield(emptyView);
    // Must be set before the office opens, because it decides that the opponent comes from the
    // device. Neither a search nor a battle start may then reach the server.
    game().tutorialInfo->isRunning = true;
    ASSERT_TRUE(
        play("office 99\nexpect TutorialUser\nwait 1\nbutton 99\nwait 1.1\nasked GetMatch 0\nasked BattleStart 0"));
    EXPECT_EQ(game().battleInfo->battleMode, BattleMode::PlayerWithoutReport);
}

using CreviceTest = OfficeTest;

TEST_F(CreviceTest, TheThirdRunIsFreeAndLateOnesAskFirst) {
    // 11 hours and 30 minutes after the usual start, half an hour before the mark at which the
    // next test finds the crevice closed.
    launch({.account = "Veteran", .time = PlayOptions().time + (11 * 60 + 30) * 60});
    session->servers().game.changeAccount([](Server::World& world) { world.account.today.creviceRuns = 2; });
    // StartCrackOfTime is still at 0 while the question is open; the run is booked, from 2 to 3,
    // only after OKButton.
    EXPECT_TRUE(
        play("include ToTheVillage.play\noffice 36\nwait 2\npress WarButton\nexpect The crevice closes soon*\n"
             "asked StartCrackOfTime 0\npress OKButton\naccount today.creviceRuns 3\naccount cash 20000"));
}

TEST_F(CreviceTest, NothingStartsOrIsPaidWhileTheRankingIsCounted) {
    // Starts 20 seconds before the 12 hour mark, and the wait of 20 in the office carries the
    // clock over it. The office is thus opened before the close and used after it.
    launch({.account = "Raider", .time = PlayOptions().time + 12 * 3600 - 20});
    EXPECT_TRUE(
        play("include ToTheVillage.play\noffice 36\nwait 20\npress WarButton\nexpect The crevice is closed*\n"
             "wait 3\npress GetRewardButton\nexpect The ranking is being counted*\npress OKButton\n"
             "asked StartCrackOfTime 0\nasked GetCrackOfTimeRankReward 0"));
}

TEST_F(CreviceTest, AClaimThatWasRefusedIsOfferedAgainWhenTheServerWantsIt) {
    open(OfficeView::TimeCrevice, "Veteran", [](Server::World& world) { world.account.crevice.rewardTaken = false; });
    // The first claim fails once, and the attempt to start a run is then answered with the demand
    // to claim. Only after that must GetRewardButton work again, and the second claim is booked.
    EXPECT_TRUE(
        play("trouble GetCrackOfTimeRankReward result=1 x1\nwait 1\npress GetRewardButton\npress OKButton\n"
             "wait 1\npress WarButton\nexpect *claim it first.\npress OKButton\n"
             "wait 1\npress GetRewardButton\naccount crevice.rewardTaken true\nwait 1\nagree"));
}

TEST_F(CreviceTest, ARewardIsBookedThoughItsScreenHasGone) {
    open(OfficeView::TimeCrevice, "Raider");
    // The reply is held back for 2 seconds, so the office closes while the claim is under way. The
    // medals must still be booked, but without a reward layer over whatever is shown by then.
    ASSERT_TRUE(play("trouble GetCrackOfTimeRankReward delay=2\nwait 1\npress GetRewardButton"));
    office().closeAction();
    EXPECT_TRUE(play("wait 3\naccount medals.1 >80\nagree\ngone GuildWarRewardAlertLayer"));
}

}  // namespace
