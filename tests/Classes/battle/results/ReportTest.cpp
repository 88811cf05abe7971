/*
 * Fights battles of many kinds to their result and compares what the game shows and books with
 * what the local server holds. Most tests enter the village, run a short script up to the result
 * status, and then read the records or the screen. Refused reports are made by telling the server
 * beforehand to answer a command with an error code. Tests that finish with the script's agree go
 * back to the village first, so that the battle's bookings are complete.
 */
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/tables/TableIds.h"
#include "desktop/script/Screen.h"
#include "desktop/script/ScriptPlayer.h"
#include "engine/data/Format.h"
#include "localserver/account/AccountData.h"
#include "tests/Classes/battle/results/ResultTest.h"

class ReportTest : public ResultTest {
protected:
    static int guildScore() { return game().GetPlayerGuildDataByGuildID()->score; }
    // Read straight from the server's account, so that it can be compared with the copy the game
    // keeps.
    int serversGuildScore() { return session->servers().game.accountData().guild.score; }
};

TEST_F(ReportTest, TheGuildsScoreGrowsAlikeOnBothSides) {
    enterVillage("GuildMaster");
    // Giving up earns score as well. The defence stage is the one kind here whose score need not
    // grow, though both sides must agree on it too.
    for (const char* kind : {"stage 1 1", "defence 1", "match", "crevice", "war", "raid"}) {
        SCOPED_TRACE(kind);
        int before = guildScore();
        ASSERT_TRUE(
            play(formatted("battle %s\nstatus play\npress PauseButton\npress GiveUpButton\nstatus result", kind)));
        EXPECT_EQ(guildScore(), serversGuildScore());
        EXPECT_TRUE(guildScore() > before || battle().battleMode == BattleMode::DefenceStage);
        ASSERT_TRUE(play("press LeaveButton\nphase 100\nagree"));
    }
}

TEST_F(ReportTest, EvenARichRewardLeavesTheButtonsFree) {
    enterVillage();
    ASSERT_TRUE(play("battle stage 1 2\nstatus play\nrout"));
    std::vector<int>& medals = game().stageRewardInfo->medals;
    // The reward arrives some time after the victory. The list may only be replaced once it is
    // filled, or the answer would overwrite the twelve entries.
    ASSERT_TRUE(session->script().waitUntil([&] { return !medals.empty(); }));
    medals.assign(12, 77);
    ASSERT_TRUE(play("status result\nwait 6\nshot rich.png"));
    std::vector<Screen::Item> amounts = Screen::find("+77"), buttons = Screen::find("NextStageButton");
    ASSERT_EQ(amounts.size(), 12U);
    ASSERT_EQ(buttons.size(), 1U);
    // y grows upwards, so each amount must begin above the button's upper edge.
    for (const Screen::Item& amount : amounts) EXPECT_GT(amount.box.y, buttons[0].box.y + buttons[0].box.height);
}

TEST_F(ReportTest, AMillionRubiesLeaveTheirIconFree) {
    enterVillage("Elder");
    ASSERT_TRUE(play("battle stage 1 2\nstatus play\nrout\nstatus result"));
    constexpr float clearEdge = 8;  // of the icon's picture
    Rect icon = Screen::find("ui_main_icon_cash.png").front().box;
    // A digit may begin left of the icon or, at the earliest, 8 units before its right edge, where
    // the picture is clear.
    for (const Screen::Item& digit : Screen::find("_base_num*.png"))
        EXPECT_TRUE(digit.box.x < icon.x || digit.box.x >= icon.maxX() - clearEdge) << digit.box.x;
}

// The score and the number of logs are taken once and must still be the same after all five
// refusals.
TEST_F(ReportTest, ARefusedReportWarnsAndBooksNothing) {
    struct Case {
        const char *kind, *command;
        int result;
    };
    enterVillage("GuildMaster");
    int score = guildScore();
    size_t logs = game().battleLogs.size();
    for (auto [kind, command, result] : {Case{"match", "BattleResult", 259},
                                         {"revenge", "RevengeBattleResult", 300},
                                         {"crevice", "EndCrackOfTime", 1000},
                                         {"war", "AllianceSiegeResult", 723},
                                         {"raid", "AllianceRaidResult", 735}}) {
        SCOPED_TRACE(kind);
        ASSERT_TRUE(play(formatted("trouble %s result=%d\nbattle %s\nstatus play", command, result, kind)));
        ASSERT_TRUE(play("press PauseButton\npress GiveUpButton\nstatus result"));
        EXPECT_TRUE(CPopupManager::getInstance()->isShowPopup());
        ASSERT_TRUE(play("press OKButton"));
        bool costsPoints = battle().battleMode == BattleMode::Player;
        // Only a battle in Player mode shows points, and after a refusal they must read as 0.
        EXPECT_EQ(Screen::find("(0)").size(), costsPoints ? 1U : 0U);
        ASSERT_TRUE(play("press LeaveButton\nphase 100\nagree"));
        EXPECT_EQ(guildScore(), score);
        EXPECT_EQ(game().battleLogs.size(), logs);
    }
}

TEST_F(ReportTest, ARefusedScoreClearsNoStageAndEndsTheSession) {
    enterVillage("GuildMaster");
    int score = guildScore();
    ASSERT_TRUE(play("trouble StageSocreUpdate result=77\nbattle stage 3 8\nstatus play\nrout\nexpect *77 code"));
    EXPECT_TRUE(game().networkErrorFlag);
    // Stage 8 was won on the field, but without the server's consent the count stays at 7.
    EXPECT_EQ(game().stageInfo->clearedStageCount, 7);
    EXPECT_EQ(guildScore(), score);
    EXPECT_TRUE(play("wait 2\ngone LeaveButton\npress OKButton\nphase 100\nwait 2\nagree"));
}

TEST_F(ReportTest, ARevengeAnswersItsLog) {
    enterVillage();
    // Keeps the log alive, since the revenge takes it out of the game's list and its fields are
    // read afterwards.
    RefPtr<CBattleLogData> log = game().battleLogs.front();
    int points = game().GetBattlePoint();
    ASSERT_TRUE(play("battle revenge\nstatus play\nrout\nstatus result"));
    EXPECT_EQ(std::ranges::count(game().battleLogs, log), 0);
    EXPECT_EQ(log->state, 3);
    // points was taken before the battle, so the difference is what the revenge really changed.
    EXPECT_EQ(log->battlePoint, game().GetBattlePoint() - points) << "the game shows what the server books";
}

TEST_F(ReportTest, AHugeScoreDoesNotWrapAround) {
    enterVillage("GuildMaster");
    ASSERT_TRUE(play("battle war\nstatus play"));
    // Five thousand million do not fit into 32 bits. The account must end up with the largest int,
    // 2147483647, and not with a wrapped number.
    battle().damageTotal = 5'000'000'000;
    EXPECT_TRUE(play("timeup\nstatus result\nshot huge-score.png\naccount membership.bestWarScore 2147483647"));
}

TEST_F(ReportTest, AMadeUpOpponentPaysInHisOwnCrestsAndLeavesTheDateOfTheLastCharge) {
    enterVillage();
    ASSERT_TRUE(play("battle player\nstatus play"));
    // Picks another value than the player's own: 1 becomes 2, 2 becomes 3 and 3 becomes 1.
    const int civil = game().matchData->civil = game().civil % 3 + 1;
    const _GAME_TIME charged = game().userPoint->chargeDate;
    const int crests = game().GetResource(Resource::crestOf(civil));
    ASSERT_TRUE(play("rout\nstatus result"));
    EXPECT_GT(game().GetResource(Resource::crestOf(civil)), crests);
    EXPECT_EQ(game().userPoint->chargeDate, charged);
}

TEST_F(ReportTest, ATrialIsReportedToNobodyAndCanBeRepeated) {
    enterVillage();
    ASSERT_TRUE(play("battle player\nstatus play"));
    // The flag is set once the battle runs and must also hold for the battle that RetryButton
    // starts. After a victory and a defeat the server may not have been asked for a report or a
    // reward.
    game().matchData->isTrial = true;
    ASSERT_TRUE(play("rout\nstatus result\nshot trial.png\ngone PointGauge\npress RetryButton\nstatus play"));
    EXPECT_TRUE(play("timeup\nstatus result\ngone AdviceButton1\nexpect FormationButton"));
    EXPECT_TRUE(play("asked BattleResult 0\nasked GetBattleReward 0\npress LeaveButton\nphase 100\nagree"));
}

TEST_F(ReportTest, TheTutorialsStagesRewardLocallyOrStepBack) {
    enterVillage();
    CTutorialInfo& tutorial = *game().tutorialInfo;
    // Enters a plain stage first and sets the tutorial's step only then, so one stage serves for
    // different lessons. The script ends the battle as won or lost, and the result may offer
    // neither a retry nor advice.
    auto fightAt = [&](int step, std::string_view end) {
        ASSERT_TRUE(play("battle stage 0 1\nstatus play"));
        tutorial.start(step);
        ASSERT_TRUE(play(formatted("listen\nstatus play\n%s\nstatus result", end)));
        EXPECT_FALSE(canPress("RetryButton") || canPress("AdviceButton1"));
        tutorial.isRunning = false;
        ASSERT_TRUE(play("wait 2\nshot tutorial.png\npress LeaveButton\nphase 100"));
    };
    size_t cards = game().armyList.size();
    // A defeat at 505 leads back to 503 and gives no card.
    fightAt(505, "timeup");
    EXPECT_EQ(tutorial.step, 503);
    EXPECT_EQ(game().armyList.size(), cards);

    // A victory at 532 moves on to 533 and adds card 69 with grade 3. The server is never asked
    // about the stage, so the game grants this reward by itself.
    fightAt(532, "rout");
    EXPECT_EQ(tutorial.step, 533);
    ASSERT_EQ(game().armyList.size(), cards + 1);
    EXPECT_EQ(game().armyList.back()->armyId, 69);
    EXPECT_EQ(game().armyList.back()->grade, 3);
    EXPECT_TRUE(play("asked StageSocreUpdate 0"));
}
