/*
 * Plays a village and checks the overlay on top of it: its counters, buttons, badges and the views
 * that move or hide its parts. A test enters a village, changes the game's state directly or
 * through a script given to play, lets time pass and then reads the overlay's nodes. A button's
 * effect shows as a VillageStatus in the game's queue. Where a test wants to read that status
 * itself, holdRequests has to come first, as the scene would otherwise take it out and open the
 * screen.
 */
#include "Classes/app/GameStatus.h"
#include "Classes/app/purchases/PurchaseScreens.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CPostData.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/state/CUserGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/hud/HudRules.h"
#include "Classes/village/hud/PictureCounter.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/people/CSecretUnit.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"
#include "engine/scene/Events.h"
#include "engine/services/Platform.h"
#include "engine/ui/Menu.h"
#include "tests/Classes/village/PlayedVillageTest.h"
#include "tests/support/CaughtCalls.h"

namespace {

class HudTest : public PlayedVillageTest {
protected:
    static kelMorUILayer& hud() { return *game().uiLayer.get(); }
    static MenuItem& button(std::string_view name) { return *hud().findBelow<MenuItem>(name); }
    // Reads the text that the counter shows at this moment, which lags behind the account while it
    // is still counting.
    static const std::string& counter(std::string_view panel) {
        return button(panel).child<PictureCounter>("Counter")->text();
    }
    static bool hasBadge(std::string_view name) { return button(name).childByName("Badge")->isVisible(); }

    /// From now on what the buttons ask for stays in the queue.
    void holdRequests() {
        // The overlay has to be made visible and put into its normal view again afterwards, as the
        // presses that follow need its buttons.
        game().gameScene->openType(kelMorGameScene::OpenType::HideOverlay);
        hud().setVisible(true);
        hud().setUIView(UIView::Normal);
    }
    // Takes one status out of the queue, so anything queued earlier would be returned in place of
    // the button's. An empty queue gives Nothing. The check is an EXPECT because an ASSERT can't
    // be used in a function that returns a value.
    VillageStatus statusOf(std::string_view name) {
        EXPECT_TRUE(play(formatted("press %s\nwait 0.3", name)));
        return game().popStatus();
    }
    // The wait lets the buttons finish moving, so that positions can be compared exactly.
    void view(UIView view) {
        hud().setUIView(view);
        wait(0.4f);
    }
};

// ---- Counters

TEST(HudRulesTest, ACounterSlowsDownAndLandsOnItsValue) {
    // Shown value, real value, next shown value. The step depends on the distance: a tenth of it
    // for 25,000 and 22,500, then 100 for 10,000 down to 501, 10 for 500 down to 21, and 1 from 20
    // on. The last rows show the same steps downwards, so 600 becomes 500.
    constexpr int steps[][3] = {{0, 25'000, 2'500},
                                {2'500, 25'000, 4'750},
                                {0, 10'000, 100},
                                {0, 501, 100},
                                {0, 500, 10},
                                {0, 21, 10},
                                {0, 20, 1},
                                {7, 7, 7},
                                {25'000, 0, 22'500},
                                {600, 0, 500},
                                {1, 0, 0}};
    for (auto [shown, real, next] : steps) EXPECT_EQ(HudRules::countTowards(shown, real), next) << shown << " " << real;
}

TEST_F(HudTest, TheNumbersAreTheAccountsAndRestWhileNothingChanges) {
    enter();
    ASSERT_TRUE(play("wait 5\nagree"));
    EXPECT_EQ(counter("GoldButton"), "300,000");
    EXPECT_EQ(counter("CashButton"), "20,000");
    EXPECT_EQ(counter("VillagerButton"), "2/2");
    EXPECT_EQ(counter("MedalButton"), "120");

    // The reference keeps the node alive even if the counter drops it. That it still has a parent
    // half a second later shows that the digits weren't built anew for an unchanged number.
    RefPtr<Node> digits = button("GoldButton").childByName("Counter")->children().front();
    wait(0.5f);
    EXPECT_TRUE(digits->parent());

    game().SetCash(7);
    game().SetBattlePoint(2345);
    game().pendingGoldGain = 1200;
    game().battleRecord->rankingRatio = 0.3;
    ASSERT_TRUE(
        play("expect 2,345\nexpect +1,200\nexpect ui_ranktop_03.png\npress MedalButton\npress MedalRow4\nwait 0.1"));
    EXPECT_EQ(counter("CashButton"), "7");
    // Choosing the fourth row makes the counter show another medal's number, 30 instead of the 120
    // from before.
    EXPECT_EQ(counter("MedalButton"), "30");
    // The gain is announced once and then used up.
    EXPECT_EQ(game().pendingGoldGain, 0);
}

TEST_F(HudTest, AFullStorageIsRedAndSaysSoUntilGoldIsSpent) {
    enter();
    // Setting viewGold as well spares the counter its way up, so the storage counts as full from
    // the start.
    game().SetGold(hud().viewGold = game().getMaxGold());
    ASSERT_TRUE(play("expect gold_message.png\nwait 5\nshot full.png"));
    Node* bar = button("GoldButton").childByTag(111);
    EXPECT_EQ(bar->color(), (Color3{213, 35, 48}));
    view(UIView::FullScreen);
    EXPECT_TRUE(play("gone gold_message.png")) << "shops say so themselves";
    view(UIView::Normal);
    EXPECT_TRUE(play("expect gold_message.png"));
    // A single coin below the limit is enough to take back both the message and the red bar.
    game().UseGold(1);
    ASSERT_TRUE(play("patience 0.1\ngone gold_message.png"));
    EXPECT_EQ(bar->color(), Color3{});
}

TEST_F(HudTest, TheRankPanelCountsDownToTheEndOfAnyWeek) {
    enter();
    constexpr int hour = 3600, day = 24 * hour;
    // A begun hour counts as a whole one and a full hour gets one more, so 40 minutes read as 1 h
    // and exactly one day as 1 d 1 h. An end in the past is moved on by weeks: 2 days ago becomes
    // 5 days ahead, and so does 23 days ago, after four weeks.
    const std::pair<int, std::string> ends[] = {{2 * day + 5 * hour + 600, "2 d 6 h"},
                                                {2400, "0 d 1 h"},
                                                {day, "1 d 1 h"},
                                                {-2 * day, "5 d 1 h"},
                                                {-23 * day, "5 d 1 h"}};
    for (const auto& [fromNow, text] : ends) {
        game().battleRecord->seasonEndTime = game().AddGameTimeSec(game().GetGameTime(), fromNow);
        EXPECT_EQ(HudRules::getBattleClearTime(game()), text);
    }
    // One hour and 30 seconds read as 2 h. The open panel has to change by itself when the
    // minute's wait takes it below the hour.
    game().battleRecord->seasonEndTime = game().AddGameTimeSec(game().GetGameTime(), hour + 30);
    ASSERT_TRUE(play("press RankButton\nexpect 0 d 2 h\nwait 60\nexpect 0 d 1 h"));

    EXPECT_TRUE(play("press RankButton\ngone RankPanel"));
}

// ---- Presses

TEST_F(HudTest, EachButtonAsksForItsScreen) {
    enter();
    holdRequests();
    constexpr std::pair<std::string_view, int> screens[] = {
        {"HeroButton", 23},
        {"SlotButton3", 24},
        {"BattleButton", 100'001},
        {"StageButton", 26},
        {"GoldButton", 301},
        {"CashButton", 300},
        {"ActionPointButton", 308},
        {"VillagerButton", 16},
        {"WarBookButton", 81},
        {"QuestButton", 80},
        {"DevelopmentQuestButton", 97},
        {"LevelUpRewardButton", 98},
        {"MailButton", 83},
        {"SettingsButton", 199},
        {"ShopButton", 2},
        {"MedalShopButton", 380},
        {"PackageButton", 371},
        {"RouletteButton", 373},
        {"FriendButton", 90},
    };
    for (auto [name, status] : screens) EXPECT_EQ(static_cast<int>(statusOf(name)), status) << name;
    // A status doesn't say which building it concerns; that is read from selectedObject, which the
    // presses above must have left on building 5003.
    EXPECT_EQ(game().GetSelectedObject(game().selectedObject), building(5003));

    // The arrow folds the armies away. The next press of the hero button is spent on unfolding
    // them, and the one after it opens the screen.
    ASSERT_TRUE(play("press FrameArrowButton"));
    EXPECT_EQ(statusOf("HeroButton"), VillageStatus::Nothing) << "it only brings the armies back";
    EXPECT_EQ(statusOf("HeroButton"), VillageStatus::HeroManager);
}

TEST_F(HudTest, NoButtonAnswersInATutorialOrOutsideTheVillagesPhase) {
    enter();
    game().tutorialInfo->isRunning = true;
    button("ShopButton").activate();
    game().tutorialInfo->isRunning = false;
    // This is a global that outlives the test's village, so it is put back right after the press.
    GameStatus = G_STATUS_GO_BATTLE;
    button("ShopButton").activate();
    GameStatus = G_STATUS_VILLAGE;
    // One look covers both presses. No time passes in between, so the scene can't have emptied the
    // queue.
    EXPECT_EQ(game().popStatus(), VillageStatus::Nothing);
}

TEST_F(HudTest, FriendsAreAskedForAgainAfterThreeMinutesAndOpenWhateverTheAnswer) {
    enter();
    holdRequests();
    EXPECT_EQ(statusOf("FriendButton"), VillageStatus::Friends);
    ASSERT_TRUE(play("asked GetFriendList 1\ntrouble GetFriendList result=1"));
    // Makes the list 181 seconds older, just past the three minutes. The second request is then
    // answered with an error, and the screen must be asked for all the same.
    CWebClient::getInstance()->friendListTime -= 181;
    EXPECT_EQ(statusOf("FriendButton"), VillageStatus::Friends);
    EXPECT_TRUE(play("asked GetFriendList 2\ngone BusyIndicator"));
}

TEST_F(HudTest, TheEventPageGetsAPassportThatCannotChangeItsAddress) {
    enter();
    CaughtCalls phone;
    // Unescaped, this passport would add a second roleid and cut off the rest at the '#'. The
    // address must carry it as %26, %3D, %20 and %23; in the format below, a doubled percent sign
    // stands for one.
    phone.answers = Value::map({{"dasquin_GetPassport", "a&roleid=1 #"}});
    std::string opened;
    Platform::install(
        {.openAddress = [&](std::string_view address) { return !(opened = address).empty(); }, .clipboard = {}});
    button("EventPageButton").activate();
    // The handler refers to a local string, so it is removed before the test ends. Without one,
    // the next press has to show the message instead.
    Platform::install({});
    EXPECT_TRUE(
        opened.ends_with(formatted("/ac/qdrv/index.html?passport=a%%26roleid%%3D1%%20%%23&serverCode=qdrv1&roleid=%d",
                                   CWebClient::getInstance()->accountId)))
        << opened;
    EXPECT_TRUE(play("press EventPageButton\nexpect The page can't be opened on this device.\npress OKButton"));
}

TEST_F(HudTest, AGuestsLoginButtonGivesWayToThePlatformsAndComesBack) {
    enter();
    CWebClient::getInstance()->isGuest = true;
    hud().drawPlatformLoginBtn();
    ASSERT_TRUE(play("expect PlatformLoginButton"));
    // The platform's button takes over the exact place of the login button, and the buttons it
    // unfolds are measured from there.
    Vec2 place = hud().platformLoginButton->parent()->position();
    hud().drawGoogleBtn(place);
    hud().platformLoginButton->setVisible(false);

    ASSERT_TRUE(play("press PlatformButton\nexpect AchievementsButton"));
    EXPECT_EQ(middleOf(&button("AchievementsButton")), (place - Vec2{65, 0}));
    {
        CaughtCalls phone;
        button("AchievementsButton").activate();
        EXPECT_EQ(phone.calls, std::vector<std::string>{"showAchievements"});
    }
    // Closes and opens the menu once more, so that it is open when the login button returns and
    // has to go together with its own button.
    ASSERT_TRUE(play("press PlatformButton\ngone AchievementsButton\npress PlatformButton"));
    hud().drawPlatformLoginBtn();
    EXPECT_TRUE(play("gone AchievementsButton\ngone PlatformButton\nexpect PlatformLoginButton"));
}

TEST_F(HudTest, AnUnfinishedPurchaseHasAButtonThatOffersItsRecovery) {
    enter();
    ASSERT_TRUE(play("gone PendingPurchaseButton"));
    showPendingPurchaseButton(true);
    EXPECT_TRUE(play("press PendingPurchaseButton\nexpect GenericPopupLayer"));
}

TEST_F(HudTest, BurningTimesShowTheirButtonAndATipForTwoSeconds) {
    enter();
    ASSERT_TRUE(play("gone BurningTimeIcon"));
    game().SetStartServerTime({2024, 5, 4, 14, 30, 0});  // two and a half hours ahead of the device
    // The index decides the sentence, and the untouched entry 2 adds none. Times are given by the
    // server's clock and shown by the device's: 23:05 becomes 20:35 and 18:00 becomes 15:30.
    game().burningTimes[0] = {true, 50, {2024, 5, 3, 23, 5}, {2024, 5, 4, 18, 0}};
    game().burningTimes[1] = {true, 30, {2024, 5, 4, 10, 0}, {2024, 5, 4, 17, 30}};
    game().burningTimes[3] = {true, 20, {2024, 5, 4, 9, 0}, {2024, 5, 4, 22, 30}};
    EXPECT_EQ(HudRules::burningTimeText(game()),
              "More plunder from 20:35 to 15:30: +50%\nMore gold in stages from 07:30 to 15:00: +30%\n"
              "Cheaper battles from 06:30 to 20:00: -20%");
    // The tip is still there after 1.8 seconds and must be gone within the following 0.4.
    EXPECT_TRUE(play(
        "press BurningTimeIcon\nwait 1.8\nexpect More plunder*\nshot burning.png\npatience 0.4\ngone More plunder*"));
}

// ---- Views

TEST_F(HudTest, ButtonsGiveWayAndComeBackAsTheyWere) {
    enter("Beginner");
    // Collects the opacity of the nodes below the slots in tree order, so two results can be
    // compared as a whole.
    auto looks = [] {
        std::vector<int> opacities;
        hud().findBelow("Slots")->forEach([&](Node& node) { opacities.push_back(node.displayedOpacity()); });
        return opacities;
    };
    // With one slot paler than the rest, a return that simply made everything opaque would be
    // noticed.
    game().attackArmySlots[0] = nullptr;  // an empty slot is pale
    hud().drawFrame();
    std::vector<int> before = looks();

    view(UIView::BuildingPanel);
    // Asking for the same view again must not move the buttons a second time; the shop button
    // stays at 128.
    view(UIView::BuildingPanel);
    EXPECT_EQ(button("ShopButton").position(), (Vec2{128, 0}));
    EXPECT_FALSE(button("GoldButton").isEnabled());
    view(UIView::Normal);
    view(UIView::Placement);
    EXPECT_EQ(button("ShopButton").position(), (Vec2{0, -135}));
    EXPECT_TRUE(play("expect MedalShopButton\nexpect RankButton\ngone MailButton"));
    view(UIView::Normal);
    hud().doActViewRank();
    view(UIView::FullScreen);
    // Drawing the frame anew while a screen covers it must not bring back what the view has
    // hidden.
    hud().drawFrame();
    EXPECT_TRUE(
        play("expect GoldButton\ngone RankButton\ngone Points from attacks\ngone ui_main_unit_box.png\ngone "
             "ui_main_icon_setting.png\nshot "
             "full-screen.png"));
    view(UIView::Hidden);
    EXPECT_FALSE(hud().isVisible());

    game().PushStatus(VillageStatus::BackToVillage);
    wait(0.5f);
    EXPECT_EQ(looks(), before);
    EXPECT_EQ(button("ShopButton").position(), Vec2{});
    // The rank panel was opened before the views changed and must still be open: the first press
    // closes it, the second opens it.
    EXPECT_TRUE(
        play("expect Points from attacks\npress RankButton\ngone RankPanel\npress RankButton\nexpect RankPanel"));
}

TEST_F(HudTest, LevelTenUnlocksTheBattleButton) {
    enter("Beginner");
    EXPECT_FALSE(button("BattleButton").isEnabled());
    holdRequests();
    EXPECT_EQ(statusOf("BattleButton"), VillageStatus::Nothing);

    game().SetLevel(9);
    game().SetNextExp(9);
    // Adds exactly what is missing, so the level rises once, from 9 to 10.
    game().AddExpPoint(game().GetNextExp() - game().GetExp());
    // Reaching the level leaves requests of its own in the held queue. They are drained next, or
    // statusOf would return one of them for the battle button.
    ASSERT_EQ(game().GetLevel(), 10);
    while (game().popStatus() != VillageStatus::Nothing) continue;
    ASSERT_TRUE(play("expect TreasureStoreButton\nwait 0.3\nshot unlocking.png\nlisten\nguide 0\nwait 2"));
    EXPECT_FALSE(button("BattleButton").findBelow("BattleLock"));
    EXPECT_TRUE(game().merchant->isVisible());
    EXPECT_EQ(statusOf("BattleButton"), VillageStatus::BattleModeChoice);
}

TEST_F(HudTest, ARunningGuideKeepsNothingFromWhoReachesLevelTen) {
    enter("Beginner");
    game().SetLevel(9);
    game().SetNextExp(9);
    // A lesson is under way when the level is reached, and requests aren't held here, so the
    // level's window, the talk and guide 604 must follow one another by themselves.
    ASSERT_TRUE(play("lesson 617\nwait 1"));
    game().AddExpPoint(game().GetNextExp() - game().GetExp());
    ASSERT_TRUE(play("press LevelUpOKButton"));
    for (int line = 0; line < 3; ++line) ASSERT_TRUE(play("press TalkButton\nwait 5"));
    EXPECT_TRUE(play("guide 604"));
    EXPECT_TRUE(play("listen\nguide 0\npress BattleButton\nview 34"));
}

TEST_F(HudTest, ANoblesSlotOpensOnItsOwnPage) {
    enter("Beginner");
    // Slots count from 0 here and from 1 in the buttons' names, so slot 6 is SlotButton7.
    game().attackSlotOpen[6] = true;
    hud().doSlotOpenAction(6);
    ASSERT_TRUE(play("expect SlotButton7\nexpect 00_main_unitslot_change01.png\nwait 0.3\nshot slot.png"));
    Node* lock = hud().findBelow("OpeningLock");
    ASSERT_TRUE(lock);
    // The lock's own origin must lie on the middle of the button whose slot is opening.
    EXPECT_EQ(lock->toWorld({}), middleOf(&button("SlotButton7")));
    EXPECT_TRUE(play("wait 1\npress SlotSwitchButton\nexpect SlotButton1"));
    EXPECT_FALSE(hud().findBelow("OpeningLock"));
}

TEST_F(HudTest, AVisitedVillageHasOnlyItsOwnerAndTheWayHome) {
    enter();
    auto scene = Scene::create();
    scene->addChild(kelMorGameScene::createWithGlobalData(CUserGlobalData::getInstance()));
    // The visited village is a second scene on top of the player's own, which stays below and
    // shows again after leaving.
    Director::pushScene(scene);
    CUserGlobalData::getInstance()->getVisitFriendDatas(2001);
    ASSERT_TRUE(play("wait 3\nexpect HeroButton\ngone GoldButton\ngone ShopButton\nshot visit.png"));
    // The chat message arrives while the own overlay is covered, so its badge has to be brought up
    // to date on the return.
    game().setNewChat(true);
    ASSERT_TRUE(play("press LeaveButton\nwait 2\nexpect ShopButton"));
    EXPECT_TRUE(hasBadge("ChatButton")) << "what came meanwhile";
}

// ---- Badges

TEST_F(HudTest, BadgesFollowWhatWaitsForThePlayer) {
    enter();
    EXPECT_TRUE(hasBadge("MailButton"));
    game().postList.clear();
    game().setNewPost(false);
    EXPECT_FALSE(hasBadge("MailButton"));

    EXPECT_TRUE(hasBadge("FriendButton"));
    for (FriendData* other : game().friendInfo->friends) other->friendType = 2;
    // Fields of a record are changed directly, which tells nobody; the event makes the overlay
    // look at them again.
    Events::send("NotificationCenter_UpdateLordFriendNoticeIcon");
    EXPECT_FALSE(hasBadge("FriendButton"));

    for (RewardStep step : {RewardStep::Claimable, RewardStep::Running}) {
        // The comma keeps both assignments in the loop. A mission just completed could light a
        // badge by itself, so that mark is cleared too.
        for (CMissionData* mission : game().missions) mission->rewardStep = step, mission->newlyCompleted = false;
        Events::send("NotificationCenter_UpdateQuestInfo");
        Events::send("NotificationCenter_UpdateLordQuestNoticeIcon");
        for (const char* name : {"QuestButton", "LevelUpRewardButton", "LordQuestButton"})
            EXPECT_EQ(hasBadge(name), step == RewardStep::Claimable) << name;
    }

    game().newsInfo->newBattleLogs = {1};
    wait(0.01f);
    EXPECT_TRUE(hasBadge("WarBookButton"));

    struct Draws {
        int count, secondsAgo;
        bool isFree;
    };
    CUserPointData& points = *game().userPoint;
    // Uses up the army lottery's free draws, so the shop's badge depends on the item lottery
    // alone.
    points.freeArmyLotteryCount = 5;
    // The first free draw is there whatever the last time says, even one 100 seconds ahead. After
    // that 590 seconds are too few and 600 enough, and with 5 draws used none is left, however
    // long ago the last was.
    for (auto [count, secondsAgo, isFree] :
         {Draws{0, 0, true}, {0, -100, true}, {1, 590, false}, {4, 600, true}, {5, 9000, false}}) {
        points.freeItemLotteryCount = count;
        points.lastItemLotteryTime = game().AddGameTimeSec(game().GetGameTime(), -secondsAgo);
        wait(0.01f);
        EXPECT_EQ(hasBadge("ShopButton"), isFree) << count;
    }
}

}  // namespace
