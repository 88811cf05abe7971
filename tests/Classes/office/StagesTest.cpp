/*
 * Plays the stage map, sweeps, hunts, the time crevice and guild raids, from the rules for opening
 * a stage to the start of a battle. Accounts are prepared on the server before login where both
 * sides must agree, and the client's records are edited directly where only its own decision
 * counts. Many cases put a value just below and exactly at a limit, then count the requests to
 * show whether the client stopped by itself. Others have the server refuse or delay a reply, and
 * check that the player can go on or that the session ends.
 */
#include "Classes/app/BackCode.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/office/stages/CClearTicketRewardNode.h"
#include "Classes/office/stages/CClearTicketRewardPopupLayer.h"
#include "Classes/office/stages/CExploreStagePopupLayer.h"
#include "Classes/office/stages/ExploreChapterNode.h"
#include "Classes/office/stages/StageOperations.h"
#include "Classes/office/stages/StageRules.h"
#include "Classes/office/stages/kelMorMapLayer.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/scene/Events.h"
#include "engine/services/Settings.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/office/OfficeTest.h"

namespace {

using namespace Office;

// The veteran has cleared stage 3-7, where a stage costs 4 action points.
class StagesTest : public OfficeTest {
protected:
    // The points are set on the server before login, so the client starts with the same number and
    // agree can hold after a stage has been paid.
    void openWithActionPoints(int points) {
        open(OfficeView::StageMap, "Veteran",
             [=](Server::World& world) { world.account.currentHero()->actionPoints = points; });
    }
    // With no points left, the hunt button leads to the offer to buy one; the number already
    // bought today sets its price and whether it is offered at all.
    void openWithoutHuntPoints(int bought, int cash) {
        open(OfficeView::DefenceBattle, "Veteran", [=](Server::World& world) {
            world.account.today.huntPoints = 0;
            world.account.today.huntPointsBought = bought;
            world.account.cash = cash;
        });
    }
};

TEST_F(StagesTest, OnlyClearedStagesAndTheNextOneOpen) {
    open(emptyView);
    struct Case {
        int lastChapter, cleared, chapter, stage;
        bool opens, isCleared;
    };
    // The first two numbers are the last chapter cleared as a whole and the stages cleared in the
    // one after it. So 2 and 7 mean that 3-7 is cleared, 3-8 is next and 3-9 stays shut. In
    // chapter 0 a cleared stage does not open again: after three, 0-3 is shut and 0-4 opens. A
    // chapter ends at 20, so 8-21 never opens, even with 20 cleared.
    const Case cases[] = {
        {2, 7, 3, 7, true, true},   {2, 7, 3, 8, true, false},  {2, 7, 3, 9, false, false},
        {2, 7, 2, 20, true, true},  {2, 7, 4, 1, false, false}, {2, 0, 3, 1, true, false},
        {-1, 3, 0, 3, false, true}, {-1, 3, 0, 4, true, false}, {7, 20, 8, 21, false, false},
    };
    for (const Case& each : cases) {
        auto progress = make<CStageInfo>();
        progress->lastClearedChapter = each.lastChapter;
        progress->clearedStageCount = each.cleared;
        SCOPED_TRACE(formatted("%d-%d", each.chapter, each.stage));
        EXPECT_EQ(mayOpenStage(*progress, each.chapter, each.stage), each.opens);
        EXPECT_EQ(isStageCleared(*progress, each.chapter, each.stage), each.isCleared);
    }
}

TEST_F(StagesTest, ABeginnerHasLockedButtonsAndMayFightHisFirstStage) {
    open(OfficeView::StageMap, "Beginner");
    EXPECT_TRUE(
        play("expect Level 10\nexpect Level 15\nwait 0.5\nshot beginner.png\n"
             "tap 973 63\ntap 1173 63\nwait 0.5\nview 21\nasked GetMatch 0\n"
             "press Stage1\npress StageBattleButton\nstatus play\nagree"));
}

TEST_F(StagesTest, TheTutorialsChapterOffersOnlyItsNextStage) {
    open(emptyView, "Beginner");
    game().stageInfo->init();
    // With five stages cleared only the sixth may be opened: Stage5 brings up no popup, and Stage6
    // one without the arrow to a next stage or automatic hunting.
    game().stageInfo->clearedStageCount = 5;
    EXPECT_TRUE(
        play("office 21\nexpect Stage8\ngone Chapter1\nwait 0.5\nshot first.png\npress Stage5\nwait 0.2\n"
             "gone stagePop\npress Stage6\nexpect stagePop\ngone AutoHuntingButton\ngone NextStageArrow\n"
             "press StageBattleButton\nstatus play"));
}

TEST_F(StagesTest, AClearedChapterLeadsOnAndQueuesItsGuideOnce) {
    open(emptyView);
    CStageInfo& progress = *game().stageInfo;
    // Stage 20 is the last of its chapter, so winning it marks the chapter as cleared and the map
    // then opens on chapter 4.
    progress.stageNumber = 20;
    progress.winStage();
    EXPECT_TRUE(progress.chapterCleared);
    // Set beforehand so that the false below can only come from opening the map, which makes the
    // guide due again. The same opening uses up chapterCleared, so this happens once for each
    // cleared chapter.
    Settings::set("Tutorial_628", true);
    ASSERT_TRUE(play("office 23\nexpect 4-2\ngone stagePop"));
    EXPECT_FALSE(progress.chapterCleared);
    EXPECT_FALSE(Settings::getBool("Tutorial_628"));
}

TEST_F(StagesTest, AShortcutShowsAStageOfAnotherChapter) {
    open(OfficeView::StageMap);
    ASSERT_TRUE(play("expect Stage8"));
    // A shortcut takes three steps: change the chapter, move the map to the stage, open its popup.
    // Being able to press Stage18 after the popup has closed shows that the map really moved
    // there.
    stageMap()->chapterNode()->setChapter(1, ExploreChapterNode::Notify::Yes);
    stageMap()->moveFocusMapOffset(18);
    stageMap()->openStageInfoPopup(1, 18);
    ASSERT_TRUE(play("expect * 1-18\npress StageCloseButton\nwait 0.6\npress Stage18\nexpect stagePop"));
    // The office closes with the stage's popup still open, and must take the popup and its back
    // code along.
    office().closeAction();
    ASSERT_TRUE(play("view -1\ngone stagePop"));
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::None);
}

TEST_F(StagesTest, TheWayBackFromAChapterThatIsNotOpenYet) {
    open(OfficeView::StageMap);
    ASSERT_TRUE(play("expect 3-8"));
    // The veteran is in chapter 3, so 8 lies far ahead. The arrow goes back one chapter at a time,
    // to 7, while a fresh opening starts at his own chapter again.
    stageMap()->chapterNode()->setChapter(8, ExploreChapterNode::Notify::Yes);
    EXPECT_TRUE(
        play("expect 8-8\npress PreviousChapterButton\nexpect 7-8\npress OfficeCloseButton\nview -1\n"
             "office 21\nexpect 3-8"));
}

TEST_F(StagesTest, ANewDayGivesTheHuntsButtonBack) {
    open(emptyView);
    CUserPointData& points = *game().userPoint;
    // No points and all five purchases used up leave the hunt's button without effect, so it is
    // tapped by position.
    points.stagePoint = 0;
    points.buyCount = 5;
    ASSERT_TRUE(play("office 10\nexpect HuntButton\nwait 0.5\ntap 1150 60\nwait 0.5\nasked DefenseBattleStart 0"));
    points.stagePoint = 5;
    points.buyCount = 0;
    // The view is already open when the records change, and this event makes it take over the new
    // values.
    Events::send("InitDefenseBattle");
    EXPECT_TRUE(play("wait 0.1\npress HuntButton\nstatus play"));
}

TEST_F(StagesTest, TooFewActionPointsSendNothing) {
    // One point short of the stage's price of 4. Neither a battle nor a sweep may begin, and the
    // popup stays open.
    openWithActionPoints(3);
    EXPECT_TRUE(
        play("press Stage7\npress StageBattleButton\nexpect *too few action points*\nexpect StageBattleButton\n"
             "press SweepOnceButton\nwait 0.5\ngone TicketRewardPopup\nasked StageStart 0"));
}

TEST_F(StagesTest, FiveSweepsNeedThePointsOfAllFive) {
    // Five sweeps cost 5 * 4 = 20. The 19 points would pay for four, but the whole series is
    // checked before the first one is sent.
    openWithActionPoints(19);
    EXPECT_TRUE(play("press Stage7\npress SweepFiveButton\nexpect *too few action points*\nasked StageStart 0"));
}

TEST_F(StagesTest, ADiscountIsShownAndTaken) {
    open(OfficeView::StageMap, "Veteran", [](Server::World& world) {
        auto& bonus = world.account.burningTimes.front();
        bonus.kind = 3;
        // Moving the start an hour back puts the event in progress at login. It halves the price
        // from 4 to 2.
        bonus.period.start = world.now - Server::hour;
    });
    EXPECT_TRUE(
        play("press Stage7\nexpect -2\nexpect main_burning_time_icon_3.png\nshot discount.png\n"
             "press SweepOnceButton\nasked StageSocreUpdate 1\naccount heroes.id=2.actionPoints 87\nagree\n"
             "press CloseButton\ngone TicketRewardPopup"));

    session->servers().game.changeAccount([](Server::World& world) { world.account.burningTimes.clear(); });
    // The client keeps its own end time, so the event has to be ended on both sides. The open
    // popup must then return to the full price by itself.
    game().burningTimes[3].end = game().GetGameTime();
    EXPECT_TRUE(play("wait 2\nexpect -4\ngone main_burning_time_icon_3.png\nshot full-price.png"));
}

TEST_F(StagesTest, SweepsEndWhenTheEventThatMadeThemCheapEnoughDoes) {
    open(OfficeView::StageMap, "Veteran", [](Server::World& world) {
        world.account.currentHero()->actionPoints = 10;
        // At half price five sweeps cost 5 * 2 = 10, exactly the points there are.
        world.account.burningTimes = {{.kind = 3, .percent = 50, .period = {world.now, world.now + Server::hour}}};
    });
    // Holding back the first result for two seconds leaves time to end the event between the first
    // sweep and the second.
    ASSERT_TRUE(play("trouble StageSocreUpdate delay=2 x1\npress Stage7\npress SweepFiveButton\nasked StageStart 1"));
    session->servers().game.changeAccount([](Server::World& world) { world.account.burningTimes.clear(); });
    game().burningTimes[3].end = game().GetGameTime();
    // The first sweep cost 2 and left 8; the next two cost 4 each and left 0. The fourth cannot be
    // paid, so the series ends after three starts.
    EXPECT_TRUE(play("expect *too few action points*\nwait 3\nshot ended.png\nasked StageStart 3\nagree"));
}

TEST_F(StagesTest, AFullInventoryAsksFirst) {
    open(OfficeView::StageMap);
    // A single slot makes the inventory count as full. Battle and sweep both ask first: going back
    // keeps the stage's popup, while agreeing closes it and leads to view 1.
    game().SetMaxItemSlot(1);
    EXPECT_TRUE(
        play("press Stage7\npress StageBattleButton\nwait 0.6\nback\nexpect StageBattleButton\n"
             "wait 0.5\npress SweepOnceButton\nwait 0.6\npress OKButton\nview 1\ngone stagePop\n"
             "asked StageStart 0"));
}

TEST_F(StagesTest, ARefusedMercenaryLeavesTheTeamAndGivesTheBattleButtonBack) {
    open(OfficeView::StageMap, "GuildMaster");
    CArmyData* hired = game().guildArmyList.front()->army;
    // The picture's name is built from the army's id in two digits and its grade: id 7 with grade
    // 3 gives war_unit_Icon07_3.png. It shows whether the mercenary is still in the team.
    std::string picture = formatted("war_unit_Icon%02d_%d.png", hired->armyId, hired->grade);
    game().attackArmySlots[0] = hired;
    ASSERT_TRUE(play(formatted("press Stage7\nexpect %s", picture)));
    EXPECT_TRUE(
        play(formatted("trouble GetUseAllianceArmyInfo result=715\npress StageBattleButton\n"
                       "press OKButton\nexpect StageBattleButton\ngone %s\nshot without.png\nasked StageStart 0",
                       picture)));
}

TEST_F(StagesTest, ARefusedStartEndsTheSession) {
    open(OfficeView::StageMap);
    // Unlike a refused mercenary, a refused start is not something the player can go on from: the
    // message comes with the network error flag set.
    EXPECT_TRUE(play("trouble StageStart result=1\npress Stage7\npress StageBattleButton\nexpect OKButton"));
    EXPECT_TRUE(game().networkErrorFlag);
}

TEST_F(StagesTest, TheTutorialsFirstStagesNeedNoServer) {
    open(OfficeView::StageMap, "Beginner");
    game().tutorialInfo->isRunning = true;
    game().tutorialInfo->step = 505;
    auto popup = CExploreStagePopupLayer::create(0, 1);
    popup->show(game().gameScene, 5002, BackCode::None, SPopupLayer::Entrance::AtOnce);
    popup->goAttackStage();
    // Cleared only after the attack has been launched, so that the launch itself still belongs to
    // the tutorial and sends no StageStart.
    game().tutorialInfo->isRunning = false;
    EXPECT_TRUE(play("status play\nasked StageStart 0"));
}

TEST_F(StagesTest, ARowOfRewardsBearsManyRareCardsAndCrests) {
    open(OfficeView::StageMap);
    auto rare = make<CStageRewardInfo>(), mixed = make<CStageRewardInfo>();
    for (int key = 301; key <= 310; ++key) rare->armies.emplace_back(card(key));
    mixed->armies.emplace_back(card(307));
    // The list repeats one and the same item, so setting up the first entry sets up all six.
    mixed->resources.assign(6, make<CResourceItem>());
    mixed->resources[0]->init(4, 2);
    mixed->cash = 11;
    mixed->amounts = {500};
    // Made for two sweeps, matching the two rows added below; these come after show, as results do
    // while the popup is already open.
    auto popup = WarLayer::CClearTicketRewardPopupLayer::create(2);
    popup->show();
    popup->addRewardNode(mixed);
    popup->addRewardNode(rare);
    ASSERT_TRUE(play("wait 4\nshot rewards.png\nexpect +11\nexpect +500"));
    EXPECT_TRUE(play("press CloseButton\ngone Sweep 1"));
    // Closing must take the popup's own back code away, so that the key acts on the map again.
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::StageMap);
}

TEST_F(StagesTest, AnyNumberOfRewardsStaysInsideItsRow) {
    open(emptyView);
    for (size_t count : {1, 7, 8, 16, 17, 40}) {
        auto reward = make<CStageRewardInfo>();
        reward->resources.assign(count, make<CResourceItem>());
        reward->resources[0]->init(4, 2);
        auto row = WarLayer::CClearTicketRewardNode::create();
        // Only the first filling pops in.
        for (int filling = 0; filling < 2; ++filling) row->reset(0, reward);
        const Node* holder = row->findBelow<Node>("RewardIcons");
        // The row has been filled twice, so icons left over from the first time would double the
        // count.
        ASSERT_EQ(holder->children().size(), count);
        // The icons' boxes are relative to their holder, so its origin is added before they are
        // compared with the row's right and lower edges.
        Rect origin = holder->boundingBox();
        for (const Node* icon : holder->children()) {
            Rect box = icon->boundingBox();
            EXPECT_LT(origin.x + box.x + box.width, row->width()) << count;
            EXPECT_GT(origin.y + box.y, 0) << count;
        }
    }
}

TEST_F(StagesTest, WhileNoHuntIsOpenTheFirstSaysWhatOpensIt) {
    open(OfficeView::Hunting, "Veteran", [](Server::World& world) {
        // Stage 1-4 is the last one cleared and no hunt is open yet, so the first names 1-5 as its
        // condition. Pressing it repeats the text in a message, the second match, and sends
        // nothing.
        world.account.stages.chapter = 1;
        world.account.stages.stage = 4;
        world.account.stages.hunt = 0;
    });
    EXPECT_TRUE(
        play("expect Clear stage 1-5 first\nshot closed.png\npress HuntButton\n"
             "expect Clear stage 1-5 first[2]\nwait 0.3\nshot refused.png\nasked DefenseBattleStart 0"));
}

TEST_F(StagesTest, AHuntingPointCostsTwiceTheLast) {
    // The price starts at 30 and doubles with each purchase: 30, 60, 120, then 240 for the fourth.
    // The cash covers exactly that one.
    openWithoutHuntPoints(3, 240);
    EXPECT_TRUE(
        play("press HuntButton\nexpect *(4/5)\nexpect 240\nwait 0.5\nshot price.png\nback\ngone 240 rubies*\n"
             "trouble BuyDefenceStagePoint result=1 x1\npress HuntButton\npress OKButton\n"
             "expect *[ErrorCode : 1]\npress OKButton\nagree\n"
             "press HuntButton\npress OKButton\nstatus play\naccount cash 0\naccount today.huntPoints 0\nagree"));
    EXPECT_EQ(game().userPoint->buyCount, 4);
    EXPECT_EQ(game().battleInfo->battleMode, BattleMode::DefenceStage);
}

TEST_F(StagesTest, OneRubyShortBuysNoHuntingPoint) {
    // The day's first point costs 30, so with 29 the offer is shown but cannot be accepted.
    openWithoutHuntPoints(0, 29);
    ASSERT_TRUE(play("press HuntButton\nexpect *(1/5)"));
    EXPECT_FALSE(
        game().gameScene->childByName("S_POP_DEFENSE_ALERT_POPUP")->findBelow<Button>("OKButton")->isEnabled());
}

TEST_F(StagesTest, ASixthHuntingPointIsNotOffered) {
    // The cash would cover even a sixth doubling, 960, so only the limit of five a day can hold
    // the offer back.
    openWithoutHuntPoints(5, 9000);
    EXPECT_TRUE(play("expect HuntButton\ntap 1150 60\nwait 0.5\ngone S_POP_DEFENSE_ALERT_POPUP"));
}

TEST_F(StagesTest, TheCreviceBeginsWithoutEnemies) {
    open(emptyView);
    office().press(OfficeButton::StartStage);
    // The enemy list is empty at the start of this mode, whereas a stage of the map, as tested
    // next, has its enemies before the battle begins.
    EXPECT_TRUE(game().stageInfo->enemyUnits.empty());
    EXPECT_EQ(game().battleInfo->battleMode, BattleMode::TimeCrevice);
    EXPECT_TRUE(play("status play"));
}

TEST_F(StagesTest, TheOfficeLaunchesAStageOfTheMap) {
    open(emptyView);
    game().stageInfo->chapter = 3;
    game().stageInfo->stageNumber = 7;
    int points = game().getValidActingCount();
    GoStageAttack(StageKind::Destruction);
    EXPECT_EQ(game().battleInfo->battleMode, BattleMode::Stage);
    // The client takes the stage's 4 points when the attack is launched.
    EXPECT_EQ(game().getValidActingCount(), points - 4);
    EXPECT_FALSE(game().stageInfo->enemyUnits.empty());
    EXPECT_TRUE(play("status play"));
}

TEST_F(StagesTest, TheMapsPlunderButtonWithoutAnOpponentLeavesTheSearchOpen) {
    open(OfficeView::StageMap);
    // The first search fails, but the player is left in the search view, where the FindButton asks
    // again and this time finds an opponent.
    EXPECT_TRUE(
        play("trouble GetMatch result=1 x1\npress MapPlunderButton\ngone Stage8\nwait 3\npress FindButton\n"
             "expect OpponentName"));
}

TEST_F(StagesTest, ABossNeedsTheGuildsLevelAnOfficerAndCoins) {
    open(emptyView, "GuildMaster");
    CGuildData& guild = *game().GetPlayerGuildData();
    CGuildMemberData& player = *game().GetPlayerGuildMemberData();
    // All three conditions fail at first and are then met one by one, which shows their order:
    // guild level, rank, coins. The first two are refused with a message.
    guild.level = 0;
    player.memberType = CGuildMemberData::EType::Member;
    guild.totalCoin = 199;
    ASSERT_TRUE(
        play("office 24\nwait 0.5\npress HuntButton\n"
             "expect The guild level is too low*\npress OKButton\ngone OKButton"));
    guild.level = 1;
    ASSERT_TRUE(play("press HuntButton\nexpect Only officers*\npress OKButton\ngone OKButton"));
    player.memberType = CGuildMemberData::EType::SubMaster;
    ASSERT_TRUE(play("press HuntButton\nexpect Call a boss"));
    // Missing coins do not stop the popup from opening, they only disable its button. The price is
    // 200, so 199 is one short.
    EXPECT_FALSE(office().findBelow<Button>("OKButton")->isEnabled());
    ASSERT_TRUE(play("back\ngone Call a boss\nview 24\nasked CreateAllianceRaid 0"));
    guild.totalCoin = 200;
    EXPECT_TRUE(play("press HuntButton\npress OKButton\nasked CreateAllianceRaid 1"));
}

TEST_F(StagesTest, ARaidWithoutAGuildLeadsToTheGuilds) {
    open(emptyView);
    EXPECT_TRUE(
        play("button 9000\nwait 0.5\npress HuntButton\npress OKButton\nview 11\n"
             "wait 1\nback\nview -1"));
}

}  // namespace
