/*
 * Plays the village's buildings through idling, upgrades, production and rituals against the local
 * server. The helpers start work in the order the pop-ups use: a villager is assigned first, then
 * the building begins and its request goes out. Tests then move the building's time forward
 * instead of waiting, and look at the gauge, the balloons, the purse and the number of requests.
 * Many of them also let the server refuse, stay silent or lag behind, to show which changes the
 * device keeps, which it undoes and which end the session.
 */
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/cards/CMakeItemData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/data/Format.h"
#include "engine/text/Label.h"
#include "localserver/world/World.h"
#include "tests/Classes/village/PlayedVillageTest.h"
#include "tests/support/CaughtCalls.h"

namespace {

constexpr int stoneCircle = 2005;

class Buildings : public PlayedVillageTest {
protected:
    /// As the pop-ups do it.
    static void sendVillager(CObjectManager* to) {
        // The choice goes through the shared selectedUnit, which GetSelectedUnit reads on the next
        // line, so it must be set first.
        game().selectedUnit = game().GetFindWorker(to->position());
        game().SetObjToWorker(to, game().GetSelectedUnit(), CGlobalData::Work::Assign);
    }
    CObjectManager* upgrade(int objectId) {
        CObjectManager* upgraded = building(objectId);
        // The building needs its villager before doUpgrade. The gauge expected below shows that
        // the upgrade is really running, so this helper doesn't suit tests in which the server
        // refuses the start.
        sendVillager(upgraded);
        upgraded->doUpgrade(upgraded->upgradePrice());
        EXPECT_TRUE(play(formatted("patience 30\nexpect Gauge%d\nagree", objectId)));
        return upgraded;
    }
    CObjectManager* beginRitual() {
        CObjectManager* circle = building(stoneCircle);
        sendVillager(circle);
        circle->setOBJ_EVENT_Ready();
        CWebClient::getInstance()->MisteryRitual(circle);
        // The request alone doesn't take the price from the device's purse, so it is taken here,
        // as read from the building's table row.
        game().UseGold(circle->staticData["PlayNeedRes"].toInt());
        EXPECT_TRUE(play("patience 30\nexpect Gauge2005\nagree"));
        return circle;
    }
    void runOut(CObjectManager* rising) { skipTime(rising, static_cast<int>(rising->record.runTime)); }
    // For buildings that have a plate; without one the search finds nothing to read, which is why
    // the workshop is checked with findBelow instead.
    static std::string plateLevel(int objectId) { return building(objectId)->findBelow<Label>("object_label")->text(); }
};

// ---- Idle

TEST_F(Buildings, OffersFollowTheGoldAndTheWonder) {
    enter();
    EXPECT_TRUE(play("expect UpgradeOffer5002\nexpect UpgradeOffer1003"));
    // At its highest level, below the player's level for the next wonder, and behind a full balloon.
    EXPECT_TRUE(play("gone UpgradeOffer5006\ngone UpgradeOffer5001\ngone UpgradeOffer1001"));

    // Gold that exactly matches the price is enough for the offer, and one coin less takes it
    // away.
    game().SetGold(building(Building::HeroOffice)->upgradePrice());
    wait(0.1f);
    EXPECT_TRUE(play("expect UpgradeOffer5002"));
    game().UseGold(1);
    EXPECT_TRUE(play("gone UpgradeOffer5002"));

    game().SetGold(300'000);
    // With ample gold again, only the wonder's limit stands in the way: once it equals the
    // office's own level, that offer goes while the one for 1003 stays.
    game().activeObject->heroLevel = building(Building::HeroOffice)->getOBJ_Level();
    EXPECT_TRUE(play("expect UpgradeOffer1003\ngone UpgradeOffer5002"));
}

TEST_F(Buildings, PlatesShowLevelsAndNews) {
    enter("GuildMaster");
    EXPECT_EQ(plateLevel(Building::HeroOffice), "7");
    // The hall's plate shows the level of the guild itself.
    EXPECT_EQ(plateLevel(Building::GuildHall), std::to_string(game().GetPlayerGuildDataByGuildID()->level));
    EXPECT_FALSE(building(Building::Workshop)->findBelow("object_label"));

    ASSERT_TRUE(play("gone Badge5002\ngone Badge5007"));
    EXPECT_TRUE(building(Building::Workshop)->childByName("WorkshopAtWork"));
    game().newsInfo->newItemKeys = {401};
    // A start so far in the past makes the item in the workshop finished, so its badge appears and
    // the sign of work goes.
    game().getMakeItem(1)->startTime = game().AddGameTimeSec(game().GetGameTime(), -1'000'000);
    EXPECT_TRUE(play("expect Badge5002\nexpect Badge5007"));
    EXPECT_FALSE(building(Building::Workshop)->childByName("WorkshopAtWork"));
    game().newsInfo->newItemKeys.clear();
    EXPECT_TRUE(play("gone Badge5002"));
}

TEST_F(Buildings, ALockFadesAtItsLevel) {
    enter("Beginner");
    ASSERT_TRUE(play("expect Lock1002\nexpect Lock1003\ngone Lock1001\nshot locks.png"));
    EXPECT_EQ(building(Building::FoodProduction)->record.itemCount, 0);

    game().SetLevel(3);
    EXPECT_TRUE(building(Building::FoodProduction)->isActiveNow(3));
    EXPECT_FALSE(building(Building::GoldStorage)->isActiveNow(3));
    // A producer that has just been unlocked needs no start by hand: building 1002 shows a full
    // balloon at once and no start button.
    EXPECT_TRUE(play("gone Lock1002\ngone Lock1003\nexpect Lock1004\ngone StartButton1002\nexpect FullBalloon1002"));
}

TEST_F(Buildings, SomeDecorationsHaveAPictureForTheirOtherSide) {
    enter();
    CObjectManager* hedge = building(4005);
    // With a second picture named in the table, turning swaps the frame and leaves the sprite
    // unmirrored; mirroring as well would turn the new picture the wrong way.
    hedge->staticData.set("reverse", 4007);
    hedge->SetFlipX(true);
    EXPECT_EQ(hedge->frame()->name(), "dec_4007.png");
    EXPECT_FALSE(hedge->isFlippedX());
    hedge->SetFlipX(false);
    EXPECT_EQ(hedge->frame()->name(), "dec_4005.png");
}

// ---- Upgrades

TEST_F(Buildings, AnUpgradeRunsOnAfterARestartAndOpensArmySlots) {
    enter("SecondAge", [](Server::World& world) { Server::findId(world.account.buildings, 5001)->level = 6; });
    const int experience = game().GetExp();
    upgrade(Building::ArmyOffice);
    EXPECT_LT(game().GetGold(), 90'000);

    ASSERT_TRUE(play("wait 5\nshot upgrading.png\nrestart\ninclude ToTheVillage.play\nexpect Gauge5006"));
    // The building is looked up again, since the game has been restarted since the upgrade began.
    // Its level is still 4, as it rises on completion and not at the start.
    CObjectManager* office = building(Building::ArmyOffice);
    EXPECT_EQ(office->getOBJ_Level(), 4);
    runOut(office);
    ASSERT_TRUE(play("expect ExperienceSign\nwait 0.4\nshot complete.png\nagree"));
    EXPECT_EQ(plateLevel(Building::ArmyOffice), "5");
    EXPECT_EQ(game().GetExp(), experience + 20);
    EXPECT_EQ(game().idleVillagers, 2);
    EXPECT_EQ(office->kindValue, 90);

    EXPECT_FALSE(game().attackSlotOpen[5]);
    // Ends the second upgrade with cash, from level 5 to 6, which opens the slot. The repeated
    // call must do nothing: two completions are counted in all, one from the upgrade that ran out
    // and one from here.
    upgrade(Building::ArmyOffice)->EndBuild(Completion::Paid);
    office->EndBuild(Completion::Paid);
    EXPECT_TRUE(play("gone Gauge5006\nasked CompleteEnchantObject 2\nagree"));
    EXPECT_LT(game().GetCash(), 20'000);
    EXPECT_TRUE(game().attackSlotOpen[5]);
}

TEST_F(Buildings, AClockThatIsPutForwardFinishesNothing) {
    enter();
    CObjectManager* hall = upgrade(Building::HeroOffice);
    // Puts the device's clock forward by the whole run time and leaves the building's record
    // alone. The upgrade must neither end nor ask the server to end it.
    game().SetStartServerTime(game().AddGameTimeSec(game().GetGameTime(), hall->record.runTime));
    wait(1);
    EXPECT_TRUE(play("agree\nasked CompleteEnchantObject 0"));
    EXPECT_TRUE(hall->isRising());
}

TEST_F(Buildings, AnEndedUpgradeBringsNoPriceBackThatTheServerHasYetToHearOf) {
    enter();
    CObjectManager* hall = upgrade(Building::HeroOffice);
    const int64_t gold = game().GetGold(), cash = game().GetCash();
    // Spends on the device without telling the server, whose amounts are now too high by 500 gold
    // and 20 cash. The answer to the completion must not write those back.
    game().UseGold(500);
    game().UseCash(20);
    runOut(hall);
    ASSERT_TRUE(play("gone Gauge5002\nasked CompleteEnchantObject 1"));
    EXPECT_EQ(game().GetGold(), gold - 500);
    EXPECT_EQ(game().GetCash(), cash - 20);
}

TEST_F(Buildings, ACancelGivesHalfBackAndAProducerMustBeStartedAgain) {
    enter();
    const int price = building(Building::GoldProduction)->upgradePrice();
    CObjectManager* mine = upgrade(Building::GoldProduction);
    mine->cancelUpgrade();
    ASSERT_TRUE(play("expect StartButton1001\nshot start.png\nagree"));
    EXPECT_EQ(mine->getOBJ_Level(), 8);
    // The whole price was taken and half returned: at a price of 1000, 299,000 would grow to
    // 299,500. The level stays at 8.
    EXPECT_EQ(game().GetGold(), 300'000 - price / 2);
    EXPECT_TRUE(play("press StartButton1001\ngone StartButton1001\naccount buildings.id=1001.state 3"));
    EXPECT_EQ(mine->record.itemCount, 0);
}

TEST_F(Buildings, AMineThatIsWorkedOnNeitherFillsNorKeepsWhatTheTreasuryHadNoRoomFor) {
    enter("Veteran", [](Server::World& world) { world.account.gold = world.account.capacity(Server::Currency::Gold); });
    // Lets the first notification go out before the calls are caught, so that the upgrade has one
    // to take back.
    wait(2);  // the village has told the phone how long the mine will take
    CaughtCalls phone;
    CObjectManager* mine = upgrade(Building::GoldProduction);
    EXPECT_EQ(std::ranges::count(phone.messages, "requestRemoveBannerNotification Prod_10010"), 1);
    mine->cancelUpgrade();
    ASSERT_TRUE(play("expect StartButton1001\nagree"));
    // The treasury was full when the upgrade began, so nothing could be collected; what the mine
    // held is lost and doesn't return with the cancel.
    EXPECT_EQ(mine->record.itemCount, 0);
}

TEST_F(Buildings, AnUpgradeForFoodTakesTheFood) {
    enter();
    CObjectManager* hall = building(Building::HeroOffice);
    // Makes this upgrade cost food, so the 700 must come out of the food and not out of the gold.
    hall->staticData.set("upgradeResID", Resource::Food);
    sendVillager(hall);
    hall->doUpgrade(700);
    ASSERT_TRUE(play("asked EnchantObject 1\nwait 0.5"));
    EXPECT_EQ(game().GetFood(), 60'000 - 700);
}

TEST_F(Buildings, TheHouseBringsAVillagerOnlyWhenTheServerAgrees) {
    enter();
    CObjectManager* house = building(Building::WorkerHouse);
    // Refuses the first purchase alone. The house must be idle again afterwards, or the second
    // attempt would not get through.
    ASSERT_TRUE(play("trouble BuyWorkerHouse result=1 x1"));
    house->doUpgrade(house->upgradePrice());
    ASSERT_TRUE(play("expect That didn't work*\nagree"));
    EXPECT_EQ(house->objState, ObjectState::Idle);

    house->doUpgrade(house->upgradePrice());
    // The price of 150 leaves 19,850 of 20,000 cash, and the new villager must be running about in
    // the scene and not merely be counted.
    ASSERT_TRUE(play("account cash 19850\nagree\nwait 0.1"));
    EXPECT_EQ(game().idleVillagers, 3);
    EXPECT_TRUE(game().villagers.back()->isRunning());
}

TEST_F(Buildings, TheFirstLessonsKeepTheirUpgradesOnTheDevice) {
    enter();
    game().tutorialInfo->isRunning = true;
    game().tutorialInfo->step = 520;
    CObjectManager* hall = building(Building::HeroOffice);
    sendVillager(hall);
    // During the lessons no request may go out, neither for the start nor for the end, though the
    // level still rises.
    hall->doUpgrade(-1);
    runOut(hall);
    ASSERT_TRUE(play("patience 30\nexpect Gauge5002\nwait 2"));
    EXPECT_TRUE(hall->isRising());  // this lesson finishes it itself

    // With any step but the lesson's own this overdue upgrade is free to end; here 519 is enough,
    // and the level goes from 7 to 8.
    game().tutorialInfo->step = 519;
    EXPECT_TRUE(play("gone Gauge5002\nasked EnchantObject 0\nasked CompleteEnchantObject 0"));
    EXPECT_EQ(hall->getOBJ_Level(), 8);
}

// ---- Trouble

TEST_F(Buildings, ARefusedUpgradeIsUndoneAndEndsTheSession) {
    enter();
    CObjectManager* hall = building(Building::HeroOffice);
    ASSERT_TRUE(play("trouble EnchantObject result=1"));
    // Started by hand, because the upgrade helper would wait for a gauge that a refusal takes away
    // again.
    sendVillager(hall);
    hall->doUpgrade(hall->upgradePrice());
    EXPECT_TRUE(play("expect OKButton\nasked CompleteEnchantObject 0\nagree"));
    EXPECT_TRUE(game().networkErrorFlag);
    EXPECT_FALSE(hall->isRising());
    EXPECT_FALSE(hall->worker());
}

// Runs the same test for a completion that is refused and for one that gets no answer.
class FailedCompletion : public Buildings, public testing::WithParamInterface<const char*> {};

TEST_P(FailedCompletion, EndsInOneRestartPopup) {
    enter();
    CObjectManager* hall = upgrade(Building::HeroOffice);
    ASSERT_TRUE(play(formatted("trouble CompleteEnchantObject %s", GetParam())));
    runOut(hall);
    // The long wait after the first popup gives a repeated request or a second timeout the chance
    // to show up. There must be one popup and one request, and the level stays at 7.
    ASSERT_TRUE(play("patience 40\nexpect OKButton\nwait 35\ngone OKButton[2]\nasked CompleteEnchantObject 1"));
    EXPECT_TRUE(game().networkErrorFlag);
    EXPECT_EQ(hall->getOBJ_Level(), 7);
    EXPECT_TRUE(play("gone BusyIndicator\nexpect OKButton"));
}
INSTANTIATE_TEST_SUITE_P(Buildings, FailedCompletion, testing::Values("result=1", "silence"));

// ---- Production

TEST_F(Buildings, AStoreFillsByWholeMinutes) {
    enter();
    CObjectManager* mine = building(Building::GoldProduction);
    const int speed = mine->productionSpeed(), capacity = mine->storeCapacity();
    struct Case {
        int stored, seconds, expected, secondsLeftOver;
        bool hasBalloon;
    };
    // Whole minutes are credited and the rest is kept: 125 seconds give two minutes' worth and
    // leave 5. A start in the future is set to now. The balloon is missing at 10 percent of the
    // capacity and there at 12. One short of full, a minute fills the store no further than its
    // capacity. After a day and a second the store is full and the start time is left alone.
    const Case cases[] = {
        {0, 59, 0, 59, false},
        {0, 125, 2 * speed, 5, false},
        {0, -30, 0, 0, false},
        {capacity / 10, 0, capacity / 10, 0, false},
        {capacity * 12 / 100, 0, capacity * 12 / 100, 0, true},
        {capacity - 1, 60, capacity, 0, true},
        {0, 86'401, capacity, 86'401, true},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(formatted("%d after %d s", each.stored, each.seconds));
        mine->SetOBJECT();
        mine->objState = ObjectState::Producing;
        mine->record.itemCount = each.stored;
        mine->record.startTime = game().AddGameTimeSec(game().GetGameTime(), -each.seconds);
        mine->CompProductItem();
        EXPECT_EQ(mine->record.itemCount, each.expected);
        EXPECT_EQ(game().GetCurrentGTime(mine->record.startTime), each.secondsLeftOver);
        EXPECT_EQ(mine->findBelow("FullBalloon1001") != nullptr, each.hasBalloon);
    }
}

TEST_F(Buildings, ACollectionFillsTheStorageAndThenTheBalloonWarns) {
    enter("Veteran",
          [](Server::World& world) { world.account.gold = world.account.capacity(Server::Currency::Gold) - 300; });
    CObjectManager* mine = building(Building::GoldProduction);
    // Returns what the storage took: 300, as there was no more room, and then nothing. The second
    // call sends no request, so one is counted.
    EXPECT_EQ(mine->MoveProduct(), 300);
    EXPECT_EQ(mine->MoveProduct(), 0);
    ASSERT_TRUE(play("asked ProductionComplete 1\nagree\ngone FullBalloon1001"));
    EXPECT_EQ(game().GetGold(), game().getMaxGold());
    EXPECT_EQ(mine->record.itemCount, 0);

    skipTime(mine, 3600);
    // With the storage full, pressing the balloon opens a window instead of collecting, and the
    // count of requests stays at 1.
    EXPECT_TRUE(play("wait 1\nshot red.png\npress FullBalloon1001\nwait 1\nshot full.png\nexpect CloseButton"));
    EXPECT_TRUE(play("asked ProductionComplete 1"));
}

// ---- Rituals

TEST_F(Buildings, ARitualIsClaimedFromItsBalloon) {
    enter("GuildMaster");
    const int experience = game().GetExp(), score = game().GetPlayerGuildDataByGuildID()->score;
    ASSERT_TRUE(play("expect RitualBalloon2005"));
    CObjectManager* circle = beginRitual();
    ASSERT_TRUE(play("gone RitualBalloon2005\nwait 5\nshot ritual.png"));
    skipTime(circle, 3600);

    // The server refuses the first claim, so the villager stays at the circle and the reward
    // balloon can be pressed again.
    ASSERT_TRUE(play("trouble CompleteMisteryRitual result=1 x1\npress RewardBalloon2005\nagree\nshot reward.png"));
    EXPECT_TRUE(circle->worker());
    ASSERT_TRUE(play("press RewardBalloon2005\ngone RewardBalloon2005\nagree"));
    EXPECT_EQ(game().GetExp(), experience + 25);
    EXPECT_EQ(game().GetPlayerGuildDataByGuildID()->score, score + 60);
    EXPECT_FALSE(circle->isRitualRunning());
}

TEST_F(Buildings, ARitualEndsEarlyOnlyWhenTheServerAgrees) {
    enter();
    ASSERT_TRUE(play("trouble CompleteMisteryRitual result=1 x1"));
    CObjectManager* circle = beginRitual();
    circle->CancelEvent();
    EXPECT_TRUE(play("agree\nexpect Gauge2005"));
    circle->CancelEvent();
    // The refused cancel left the ritual running. The accepted one brings no gold back: 300,000
    // less the price of 150.
    EXPECT_TRUE(play("gone Gauge2005\naccount gold 299850\nagree"));

    beginRitual();
    const int price = circle->getFinishPrice();
    // One coin short of the price, so nothing is sent: the 2 requests counted are those of the two
    // cancels above.
    game().SetCash(price - 1);
    circle->EndEventNow();
    EXPECT_TRUE(play("wait 0.5\nasked CompleteMisteryRitual 2"));
    game().SetCash(20'000);
    circle->EndEventNow();
    EXPECT_TRUE(play("gone Gauge2005\nagree"));
    EXPECT_EQ(game().GetCash(), 20'000 - price);
}

TEST_F(Buildings, ADueRitualWaitsForTheTutorial) {
    enter();
    CObjectManager* circle = beginRitual();
    ASSERT_TRUE(play("asked GetServerTime 1"));
    game().tutorialInfo->isRunning = true;
    skipTime(circle, 3600);
    // The circle is due, but while the tutorial runs the server isn't asked for the time again and
    // no balloon appears. Once the tutorial is over the reward shows without further help.
    EXPECT_TRUE(play("wait 2\nasked GetServerTime 1\ngone RewardBalloon2005"));
    game().tutorialInfo->isRunning = false;
    EXPECT_TRUE(play("expect RewardBalloon2005"));
}

TEST_F(Buildings, AFriendsHelpStartsARitualWithoutAVillager) {
    enter();
    CObjectManager* circle = building(stoneCircle);
    // With a help key in the record a tap alone starts the ritual, so no villager is assigned and
    // both stay idle to the end.
    circle->record.helpKey = 77;
    tap(middleOf(circle));
    ASSERT_TRUE(play("expect Gauge2005"));
    skipTime(circle, 3600);
    // Even when its time is over such a ritual offers no reward here, and the gauge stays.
    EXPECT_TRUE(play("wait 1\nexpect Gauge2005\ngone RewardBalloon2005"));
    EXPECT_EQ(game().idleVillagers, 2);
}

}  // namespace
