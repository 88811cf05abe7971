/*
 * Plays the daily guild war and the guild raids through their screens, from the stage calendar to
 * hired cards, paid starts, rewards and records. Most tests shape the server's world before login,
 * open a view and run a script. Afterwards they compare the screen with the game's records or with
 * the server's. Refusals and delays are set up in the script before the step that sends the
 * request. The clock matters throughout, as stages, closed hours and running fights depend on it.
 */
#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/Components/Guild/raid/CGuildRaidAwardLayer.h"
#include "Classes/Components/Guild/war/GuildDailyDungeonReadyInfoNode.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/office/teams/Teams.h"
#include "engine/scene/Events.h"
#include "engine/services/Settings.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/office/OfficeTest.h"

namespace {

using namespace GuildDailyDungeon;
using namespace Office;
using Server::World;

class WarAndRaidTest : public OfficeTest {
protected:
    // The change reaches the server's world before the view opens, and the second of waiting lets
    // the view load. A failed assertion here leaves only this helper, and the test itself goes on.
    void openReady(OfficeView view, const std::function<void(World&)>& change = {}) {
        open(view, "GuildFighter", change);
        ASSERT_TRUE(play("wait 1"));
    }
    // Takes the last card on offer. Slot 0 is emptied first so that there is room for it in the
    // attack team. The RefPtr keeps the card alive even if the game drops it from its list.
    static RefPtr<CGuildArmyData> hireMercenary() {
        RefPtr<CGuildArmyData> mercenary = game().guildArmyList.back();
        emptyArmySlot(0, TeamKind::Attack);
        EXPECT_TRUE(setFindEquipArmySlot(mercenary->army, TeamKind::Attack));
        return mercenary;
    }
    static Server::Stored::Raid& firstRaid(World& world) { return world.account.guild.raids.at(0); }
};

// ---- The war

TEST_F(WarAndRaidTest, TheStageChangesExactlyAtMidnight) {
    open(emptyView);
    struct {
        const char* time;
        int stage, secondsLeft;
    } cases[] = {{"2016-06-29 13:00:00", 1, 39600},
                 {"2016-06-30 00:00:00", 2, 86400},
                 {"2016-07-06 23:59:59", 1, 1},
                 {"2031-01-07 23:59:59", 7, 1},
                 {"2031-01-08 00:00:00", 1, 86400}};
    for (auto [time, stage, secondsLeft] : cases) {
        game().SetServerTime(time);
        EXPECT_EQ(calculateOpenStageID(), stage) << time;
        EXPECT_EQ(calculateRemainTime(), secondsLeft) << time;
    }
}

// Seconds are cut off: from 10:30:20 to 12:00 it is 1 h 29 min 40 s. A start that has passed today
// means tomorrow's, so 13:30:20 gives 22 h 29 min. With a start at 12:30 the minutes must not be
// lost when the hours are equal.
TEST_F(WarAndRaidTest, TheTimeUntilTheStartCarriesItsMinutes) {
    open(emptyView);
    struct {
        const char* now;
        int hour, minute;
        const char* wait;
    } cases[] = {{"10:30", 12, 0, "1 h 29 min"},
                 {"13:30", 12, 0, "22 h 29 min"},
                 {"10:10", 12, 30, "2 h 19 min"},
                 {"12:10", 12, 30, "0 h 19 min"}};
    auto panel = GuildDailyDungeonReadyInfoNode::createWithStageID(1);
    for (auto [now, hour, minute, wait] : cases) {
        game().SetServerTime(formatted("2024-05-04 %s:20", now));
        panel->setWarStartTime(hour, minute);
        EXPECT_EQ(panel->findBelow<TextWidget>("TextDescription")->text(),
                  formatted("New battles and rewards in %s", wait));
    }
}

TEST_F(WarAndRaidTest, AtMidnightThePanelEndsAndTheMapMovesOn) {
    launch({.account = "GuildFighter"});
    ASSERT_TRUE(play("include ToTheVillage.play"));
    // Without closed hours, the late time of day can't lock the stage for another reason.
    setClosedHours({});
    game().SetServerTime("2024-05-04 23:57:10");
    // The clock starts 170 seconds before midnight. After 112 of them less than a minute is left:
    // the panel already calls the battle over, while the map still has stage 4 open. Another 61
    // seconds lead past midnight to stage 5.
    ASSERT_TRUE(play("office 19\nexpect 0 h 2 min\nwait 112\nexpect Today's battle is over\nback\nview 18\nwait 1"));
    auto isOpen = [](const char* stage) { return office().findBelow(stage)->findBelow("ButtonEnter") != nullptr; };
    EXPECT_TRUE(isOpen("WarStage4"));
    ASSERT_TRUE(play("wait 61"));
    EXPECT_FALSE(isOpen("WarStage4"));
    EXPECT_TRUE(isOpen("WarStage5"));
}

TEST_F(WarAndRaidTest, NoRewardIsClaimedInTheClosedHours) {
    open(emptyView, "GuildMaster");
    setClosedHours({12, 13});
    ASSERT_TRUE(play("office 19\nwait 1"));
    EXPECT_FALSE(office().findBelow<Button>("ButtonGetReward")->isTouchable());
}

TEST_F(WarAndRaidTest, ThePlaceInTheGuildIsNotTheRankAmongAllPlayers) {
    openReady(OfficeView::GuildWar);
    // The number 101 in siegeRank counts all players. The picture for the place must come from the
    // order within the guild instead.
    ASSERT_TRUE(play("press MyRankingButton\nexpect 09_a_lank02.png\nexpect (25.2%)"));
    EXPECT_EQ(game().GetPlayerGuildMemberData()->siegeRank, 101);
}

TEST_F(WarAndRaidTest, APaidStartNeedsItsCash) {
    openReady(OfficeView::GuildWar, [](World& world) {
        // No free start is left, and the cash is one ruby short of the price.
        world.account.membership.warStarts = 0;
        world.account.membership.warPlays = 4;
        world.account.cash = 99;
    });
    ASSERT_TRUE(play("press WarButton\nexpect Another battle costs 100 rubies."));
    EXPECT_FALSE(office().findBelow<Button>("OKButton")->isTouchable());
}

// Slot 0 was emptied for the hired card, so the card must be the first of the player's armies in
// battle. Its use is reported to the server exactly once.
TEST_F(WarAndRaidTest, AMercenaryIsReportedOnceAndFights) {
    openReady(OfficeView::GuildWar);
    int armyId = hireMercenary()->army->armyId;
    ASSERT_TRUE(play("press WarButton\npatience 30\nstatus play\nasked GetUseAllianceArmyInfo 1"));
    EXPECT_EQ(game().battleInfo->battleMode, BattleMode::GuildWar);
    EXPECT_EQ(game().battleInfo->enemyArmies.at(0).armyId, getStageBossID(4));
    EXPECT_EQ(game().battleInfo->armies.at(0).armyId, armyId);
}

// Both results empty the slot and prevent the start, but 739 leaves the card on offer, while 715
// also removes it from the list. This is why 739 comes first: the second round can still hire from
// an unchanged list.
TEST_F(WarAndRaidTest, ARefusedMercenaryStopsTheStart) {
    openReady(OfficeView::GuildWar);
    for (int result : {739, 715}) {
        RefPtr<CGuildArmyData> mercenary = hireMercenary();
        ASSERT_TRUE(
            play(formatted("trouble GetUseAllianceArmyInfo result=%d x1\npress WarButton\n"
                           "expect The hired card can't fight today.\npress OKButton\n"
                           "asked StartAllianceSiege 0",
                           result)));
        EXPECT_FALSE(game().attackArmySlots[0]);
        EXPECT_EQ(game().guildArmyList.positionOf(mercenary) >= 0, result == 739);
    }
}

TEST_F(WarAndRaidTest, AClaimIsBookedWhenItsScreenHasGone) {
    open(OfficeView::GuildWar, "GuildMaster");
    ASSERT_TRUE(play("wait 1\ntrouble GetAllianceSiegeReward delay=2\npress ButtonGetReward"));
    // The screen closes while the reply is still two seconds away. The claim must be booked all
    // the same, without an alert opening over whatever is shown by then.
    office().closeAction();
    ASSERT_TRUE(play("wait 4\ngone GuildWarRewardAlertLayer\nagree"));
    EXPECT_FALSE(game().GetPlayerGuildMemberData()->siegeReward);
    EXPECT_EQ(Settings::getInt("LastPlaySiegeStageNumber"), 3);
}

// Two of the loading requests are refused once each. The view must not stay locked: after the
// message the war button takes a press without starting a siege, and the back button leads out.
TEST_F(WarAndRaidTest, RefusedLoadingGivesTheButtonsBack) {
    open(emptyView, "GuildFighter");
    EXPECT_TRUE(
        play("trouble GetAllianceSiegeInfo result=700 x1\ntrouble GetAllianceMemberList result=1 x1\n"
             "office 19\nexpect There's no such guild.\npress OKButton\nexpect Mad Rams\n"
             "press WarButton\nasked StartAllianceSiege 0\nwait 3\npress BackButton\nview 18"));
}

// ---- Raids

TEST_F(WarAndRaidTest, WithoutPlaysNoRaidIsAskedFor) {
    openReady(OfficeView::GuildRaid, [](World& world) {
        // Four plays are one more than the three allowed, and the counter must stop at 0 instead
        // of showing -1.
        firstRaid(world).raiders.push_back({.id = world.account.session.accountId, .playsToday = 4});
    });
    EXPECT_TRUE(
        play("expect 0/3\npress WarButton\nexpect You have no free battles left.\npress OKButton\n"
             "asked StartAllianceRaid 0"));
}

// The server hears nothing more of fighter 2003. Once the 60 seconds to fightEnd have passed,
// reopening the view is enough to lose the notice.
TEST_F(WarAndRaidTest, AFightWithoutAResultLapses) {
    openReady(OfficeView::GuildRaid, [](World& world) {
        firstRaid(world).fighter = 2003;
        firstRaid(world).fightEnd = world.now + 60;
    });
    EXPECT_TRUE(play("expect NoticeNode\nwait 60\noffice 25\nwait 1\ngone NoticeNode"));
}

TEST_F(WarAndRaidTest, AFightersNameIsNoMarkup) {
    openReady(OfficeView::GuildRaid, [](World& world) {
        firstRaid(world).fighter = 2003;
        firstRaid(world).fightEnd = world.now + 60;
    });
    // The name is changed in the game's own record, so the event is needed to make the open view
    // read it again.
    game().GetGuildMemberData(2003)->player->nickName = "<size=90>Al";
    Events::send("InitGuildWar");
    EXPECT_TRUE(play("expect <size=90>Al*"));
}

TEST_F(WarAndRaidTest, TheLastBlowEndsTheRaidAndBringsItsLoot) {
    // With 10 points left, the boss falls in the first battle.
    openReady(OfficeView::GuildRaid, [](World& world) { firstRaid(world).bossHp = 10; });
    // The mails are counted before the fight, so that only the two it brings are checked and not
    // how many the account had.
    size_t mails = session->servers().game.accountData().mails.size();
    ASSERT_TRUE(
        play("patience 60\npress WarButton\nstatus play\npress AutoBattleButton\nwait 30\ntimeup\n"
             "status result\npress GuildRaidButton\nview 25\nexpect The boss has left."));
    EXPECT_FALSE(office().findBelow<Button>("WarButton")->isTouchable());
    EXPECT_EQ(session->servers().game.accountData().mails.size(), mails + 2);
}

// A text is taken as a date and cut to its hour, so 14:22 reads 14:00. A number is taken as a
// duration in steps of 100 nanoseconds: 900,610,000,000 are 90,061 seconds, or 1 d 1 h 1 min with
// the last second dropped. The third entry has a score and an account id but no name of a holder,
// and its text stays empty.
TEST_F(WarAndRaidTest, TheHallOfFameShowsOnlyRecordsThatSomebodyHolds) {
    open(emptyView);
    auto hall = GuildLayer::CGuildRaidAwardLayer::create();
    hall->updateViewState(GuildLayer::STRaidAwardInfo(
        Value::map({{"firstClearAlliance", Value::map({{"allianceID", 3}, {"clearTime", "2017-03-05 14:22:00"}})},
                    {"shortestClearAlliance", Value::map({{"allianceID", 4}, {"clearTime", int64_t{900'610'000'000}}})},
                    {"oneTimeBestScoreUser", Value::map({{"score", 500}, {"accountID", 7}})}})));
    auto record = [&](const char* slot) { return hall->findBelow(slot)->findBelow<TextWidget>("RecordText")->text(); };
    EXPECT_EQ(record("PositionNode_01"), "2017-03-05, 14:00");
    EXPECT_EQ(record("PositionNode_02"), "in 1 d 1 h 1 min");
    EXPECT_EQ(record("PositionNode_03"), "");
}

}  // namespace
