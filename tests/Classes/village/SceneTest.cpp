/*
 * Checks how the scene of the village hands control to screens, battles, a new age or a visit, and
 * takes it back. Requests arrive as pushed statuses or through the global GameStatus, and the
 * scene acts on them in later frames, which is why most checks follow a wait. The common measure
 * is `isAtRest()`: whatever covered the village must leave it usable again. Other tests cover the
 * back key with its register of open popups, and what happens by the clock.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/GameStatus.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/popups/SPopupLayer.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/state/CUserGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/map/CWorldMap.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/people/CUnitManager.h"
#include "Classes/village/scene/kelMorEffectLayer.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/scene/Director.h"
#include "engine/scene/Events.h"
#include "localserver/world/World.h"
#include "tests/Classes/village/PlayedVillageTest.h"

namespace {

class SceneTest : public PlayedVillageTest {
protected:
    static kelMorGameScene& village() { return *game().gameScene.get(); }
    // Three things must hold together: no screen is open, the map takes touches and the interface
    // is visible. A screen that gives back just some of them leaves the player stuck.
    static bool isAtRest() { return !village().isScreenOpen() && map().getTouch() && game().uiLayer->isVisible(); }
    // The caller keeps a reference, so the popup can still be asked whether it is closed after it
    // has left its parent. The code is what it registers with the back key.
    static RefPtr<SPopupLayer> open(Node* parent, BackCode code = BackCode::Info) {
        auto popup = SPopupLayer::create();
        popup->show(parent, 5005, code);
        return popup;
    }
};

// ---- Requests

TEST_F(SceneTest, RequestsWaitForTheOpenScreenWhoseEndCountsAlthoughAnotherStatusFollowsAtOnce) {
    enter();
    // Marks a screen as open without showing one. The new age asked for next must then wait, which
    // shows in the back key not being locked after a whole second.
    village().openType(kelMorGameScene::OpenType::Popup);
    game().PushStatus(VillageStatus::AgeUp);
    wait(1);
    EXPECT_FALSE(backKey().locked);
    EXPECT_FALSE(map().getTouch());

    // Two statuses arrive in the same frame. The first ends the open screen and must not be lost
    // to the second; then the waiting new age begins and locks the back key.
    game().PushStatus(VillageStatus::BackToVillage);
    game().PushStatus(VillageStatus::Skip92);
    wait(0.1f);
    EXPECT_TRUE(backKey().locked) << "the new age has begun";
}

TEST_F(SceneTest, EveryScreenPutsTheVillageToRestUntilItIsGivenBack) {
    enter();
    for (int status :
         {2,   20,  21,  22,  23,  24,  25,  26,  31,  32,  80,  81,  82,  83,  90,      97,      98,
          199, 300, 301, 302, 303, 304, 305, 306, 307, 308, 310, 350, 351, 352, 353,     354,     355,
          356, 357, 358, 359, 360, 361, 362, 363, 364, 370, 371, 372, 373, 380, 100'000, 100'001, 100'002}) {
        // Starts each status from the opposite of what it should set: 22 begins with false and
        // must turn it true, while 21 and 100001 begin with true and must clear it. The others
        // have to leave true untouched.
        game().battleInfo->isRevenge = status != 22;
        village().openPopup(VillageStatus{status});
        EXPECT_TRUE(village().isScreenOpen() && !map().getTouch()) << status;
        EXPECT_EQ(game().battleInfo->isRevenge, status != 21 && status != 100'001) << status;
        village().openPopup(VillageStatus::BackToVillage);
        EXPECT_TRUE(isAtRest()) << status;
    }
    // Numbers without a screen must not put the village to rest, as nothing would ever wake it.
    for (int unknown : {-1, 309, 365, 379}) village().openPopup(VillageStatus{unknown});
    EXPECT_TRUE(isAtRest());
}

TEST_F(SceneTest, AVillagerWhoHasBeenAddedComesOntoTheMap) {
    enter();
    game().SetUnitInfo({.villagerKey = 777});
    // The scene reads this in its next frames and brings the newest villager onto the map. The two
    // idle villagers become three.
    GameStatus = G_STATUS_ADD_VILLAGER;
    wait(0.1f);
    EXPECT_EQ(game().villagers.back()->parent(), &map());
    EXPECT_EQ(game().idleVillagers, 3);
}

TEST_F(SceneTest, APanelWithoutABuildingGivesTheVillageBack) {
    enter();
    for (auto status : {VillageStatus::Ritual, VillageStatus::BuildingDetail, VillageStatus::BuildingUpgrade}) {
        // Sets up the state of a panel about to open, with touches off and no building selected.
        // The scene must notice the index -1, undo the state and leave no level behind in the back
        // key.
        map().setTouch(false);
        game().selectedObject = -1;
        game().PushStatus(status);
        wait(0.1f);
        EXPECT_TRUE(isAtRest());
        EXPECT_EQ(backKey().level, VillageStatus::Nothing);
    }
}

TEST_F(SceneTest, MailThatCannotBeFetchedGivesTheVillageBack) {
    enter();
    ASSERT_TRUE(play("trouble GetMailList result=1"));
    game().setNewPost(true);
    game().PushStatus(VillageStatus::Mail);
    wait(2);
    EXPECT_TRUE(isAtRest());
    // The mark for new mail stays, since the letters were not fetched and the player should still
    // be led to them.
    EXPECT_TRUE(game().getNewPost());
}

// ---- The back key

TEST_F(SceneTest, TheBackKeyClosesOnePopupAtATimeWhereverItHangs) {
    enter();
    // The popups hang on different parents, one in the village and one directly in the running
    // scene. The one opened last closes first.
    auto lower = open(&village());
    auto upper = open(Director::runningScene());
    village().doBackKey();
    village().doBackKey();
    EXPECT_TRUE(upper->isClosed());
    EXPECT_FALSE(lower->isClosed()) << "the second press came too soon";

    wait(0.4f);
    // A key press that something else has used up is swallowed once. It does not start the pause
    // between presses either, as the very next call closes the popup without a wait.
    village().backKeyConsumed = true;
    village().doBackKey();
    EXPECT_FALSE(lower->isClosed());
    village().doBackKey();
    EXPECT_TRUE(lower->isClosed());
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::None);
}

TEST_F(SceneTest, TheBackKeyClosesWhateverRegisteredItselfOnceNothingLiesOverIt) {
    enter();
    for (int newCode : {113, 1011, 10'014}) {
        auto popup = open(game().uiLayer, BackCode{newCode});
        // Lays another entry over the popup. The key goes by the topmost entry, so the popup must
        // stay until that entry is removed again.
        backKey().pushSubSeq(BackCode{69});
        village().doBackKey();
        EXPECT_FALSE(popup->isClosed()) << newCode << " lies below a screen";

        backKey().deleteSubSeq();
        wait(0.4f);
        village().doBackKey();
        EXPECT_TRUE(popup->isClosed()) << newCode;
        EXPECT_EQ(backKey().checkSubSeq(), BackCode::None);
        // Outlasts the pause after a successful press; otherwise the first press of the next round
        // would be ignored for the wrong reason.
        wait(0.4f);
    }
}

TEST_F(SceneTest, TheBackKeyWaitsForRequestsAndTutorials) {
    enter();
    auto popup = open(&village());
    CPlatform::getInstance()->viewIndicate();
    village().doBackKey();
    CPlatform::getInstance()->hideIndicate();
    // Lets the pause between presses run out, so that the tutorial alone can be what stops the
    // second press.
    wait(1);
    game().tutorialInfo->isRunning = true;
    village().doBackKey();
    EXPECT_FALSE(popup->isClosed());
}

// ---- What goes by the clock

TEST_F(SceneTest, AsksForTheEventsEveryFiveMinutesOutsideTutorials) {
    enter();
    game().tutorialInfo->isRunning = true;
    ASSERT_TRUE(play("wait 20"));
    game().tutorialInfo->isRunning = false;
    // The 20 seconds of the tutorial must not count. If they did, 20 + 285 = 305 would already
    // exceed the 300 seconds and a second request would have gone out. Without them it follows
    // within the next 15 seconds.
    EXPECT_TRUE(play("wait 285\nasked GetHotTimeEventList 1\nwait 15\nasked GetHotTimeEventList 2"));
}

TEST_F(SceneTest, AQuestForAnHourOfTheDayCompletesWhenThatBegins) {
    enter();
    auto found = std::ranges::find(game().missions, QUEST_TYPE::VillageAtHour2, &CMissionData::questType);
    ASSERT_NE(found, game().missions.end());
    CMissionData* mission = *found;
    _GAME_TIME time = game().GetGameTime();
    // Puts the clock five seconds before the hour the quest names. After three seconds it is 59:58
    // and the quest still runs; after three more the hour has begun and the reward can be claimed.
    time.hour = tables().getQuestData(mission->questId, 0)["SecondValue"].toInt() - 1;
    time.minute = 59;
    time.second = 55;
    game().SetStartServerTime(time);
    wait(3);
    EXPECT_EQ(mission->rewardStep, RewardStep::Running);
    wait(3);
    EXPECT_EQ(mission->rewardStep, RewardStep::Claimable);
}

TEST_F(SceneTest, SkillsOfTheGuildStoreExpire) {
    enter();
    // Two skills end at the same moment and one much later. All are there after half a second;
    // after 3.5 seconds the first two are gone, and listeners have been told once for both
    // together.
    for (int seconds : {2, 2, 60}) {
        game().guildStoreSkills.push_back(make<CGuildStoreSkillData>());
        game().guildStoreSkills.back()->skillType = 1;
        game().guildStoreSkills.back()->expireTime = game().AddGameTimeSec(game().GetGameTime(), seconds);
    }
    int events = 0;
    Events::listen("UpdateGuildStoreSkillState", {&village(), [&] { ++events; }});
    wait(0.5f);
    EXPECT_EQ(game().guildStoreSkills.size(), 3u);
    wait(3);
    EXPECT_EQ(game().guildStoreSkills.size(), 1u);
    EXPECT_EQ(events, 1);
}

TEST_F(SceneTest, ABlockedAccountIsToldSoWhateverTheGameWaitsFor) {
    enter();
    // The waiting indicator is up when the block arrives. The message must appear all the same and
    // take the indicator away, or it would lie over the message.
    CPlatform::getInstance()->viewIndicate();
    game().setForceLogout(true);
    EXPECT_TRUE(play("expect Your Account has been blocked*\nwait 0.5"));
    EXPECT_TRUE(game().networkErrorFlag);
    EXPECT_FALSE(CPlatform::getInstance()->isShowing());
}

// ---- Battles

TEST_F(SceneTest, ABattleThatIsAskedForTwiceCoversTheVillageOnce) {
    enter();
    // The battle is requested by the attack and once more by the status. The loading cover appears
    // at once, but the battle scene comes only when GameStatus says so.
    game().tutMatch();
    game().goAttack(BattleMode::PlayerWithoutReport);
    game().PushStatus(VillageStatus::Battle);
    wait(0.2f);
    EXPECT_TRUE(village().childByTag(kelMorGameScene::loadingTag));
    EXPECT_FALSE(game().battleScene);
    GameStatus = G_STATUS_GO_BATTLE;
    wait(1);
    EXPECT_TRUE(game().battleScene);
    EXPECT_FALSE(village().isRunning());

    // Returns by hand, as the end of a battle would: first the scene goes, then the status tells
    // the village. A cover added twice would still be there after one removal.
    Director::popScene();
    GameStatus = G_STATUS_BATTLE_END;
    ASSERT_TRUE(play("phase 100\nwait 3\ngone #200"));
    EXPECT_TRUE(village().isRunning());
    EXPECT_TRUE(isAtRest());
}

TEST_F(SceneTest, AfterAWonRaidTheFirstLootIsAnnounced) {
    enter();
    village().openType(kelMorGameScene::OpenType::Popup);
    // No battle is fought; the result is written straight into the shared records that the village
    // reads on its return. The amount 1234 must show up with its separator, as 1,234.
    game().battleInfo->battleMode = BattleMode::Player;
    game().stageRewardInfo->isVictory = true;
    game().stageRewardInfo->resources = {make<CResourceItem>()};
    game().stageRewardInfo->resources[0]->init(Resource::AsianCrest, 1234);
    GameStatus = G_STATUS_BATTLE_END;
    EXPECT_TRUE(play("phase 100\npatience 30\nexpect *1,234*\nwait 0.1"));
    EXPECT_TRUE(isAtRest());
}

// ---- A new age

TEST_F(SceneTest, ANewAgeRebuildsTheVillageWhoseWorkGoesOn) {
    enter("SecondAge");
    CObjectManager* store = building(Building::FoodStorage);
    // Puts the store under construction on the device, with an hour to run, and gives it the
    // villager at index 1 through the selection. Both facts must survive the rebuilding.
    store->objState = ObjectState::Upgrading;
    store->record.startTime = game().GetGameTime();
    store->record.runTime = 3600;
    game().selectedUnit = 1;
    game().SetObjToWorker(store, game().villagers[1], CGlobalData::Work::Assign);
    // Counted beforehand, so that nodes left over from the old village or lost in the rebuilding
    // show up as a difference.
    size_t onTheMap = map().children().size();

    game().PushStatus(VillageStatus::AgeUp);
    ASSERT_TRUE(play("expect map02_ground.png\nexpect NewAgeTitle\nexpect map05_ground.png\nwait 3"));
    EXPECT_EQ(game().age, 3);
    EXPECT_TRUE(isAtRest());
    EXPECT_FALSE(backKey().ignoresKey());
    EXPECT_TRUE(game().effectLayer->children().empty());
    EXPECT_EQ(village().position(), Vec2{});
    EXPECT_EQ(village().scale().x, 1);
    EXPECT_EQ(map().children().size(), onTheMap);
    // The store is looked up again because the village has been rebuilt; the pointer from before
    // is not used any more.
    EXPECT_TRUE(building(Building::FoodStorage)->isRising());
    EXPECT_EQ(game().villagers[1]->workplace(), building(Building::FoodStorage));
}

TEST_F(SceneTest, TheFirstAgeEndsOnlyWithTheChoiceOfACivilisation) {
    enter("Beginner");
    game().PushStatus(VillageStatus::AgeUp);
    // Here the sequence stops halfway: the key stays locked and the age remains 1 until a
    // civilisation is set and GameStatus reports it.
    ASSERT_TRUE(play("phase 35\nwait 1"));
    EXPECT_TRUE(backKey().locked);
    EXPECT_EQ(game().age, 1);

    game().civil = Civil::Asia;
    GameStatus = G_STATUS_AGE_UP;
    // Leaves the scenes above the village, so that it runs again and can act on the status set
    // just before.
    Director::popToRootScene();
    ASSERT_TRUE(play("expect NewAgeTitle\nexpect map03_ground.png\nwait 3"));
    EXPECT_TRUE(isAtRest());
    EXPECT_FALSE(CPlatform::getInstance()->isShowing());
}

// ---- A lost defence

TEST_F(SceneTest, AShopEventThatCameDuringTheFireOpensAfterIt) {
    enter("Attacked");
    // The notice arrives while the village burns and must wait, remembered by a flag. After the
    // recovery it opens its screen and the flag is cleared.
    game().noticePopupAction("shop_event");
    wait(1);
    EXPECT_FALSE(village().isScreenOpen());
    ASSERT_TRUE(play("press RecoveryButton\nwait 2.5"));
    EXPECT_TRUE(game().uiLayer->isVisible());
    EXPECT_TRUE(village().isScreenOpen());
    EXPECT_FALSE(game().shopNoticePending);
}

TEST_F(SceneTest, AnAttackWithALongKeyBurnsTheVillageOnlyOnce) {
    // The key needs more than 32 bits: cut down it would be 0x80000007, a different number. The
    // whole key must come back in the battle logs and be recognised after the restart, or the same
    // attack would burn the village again.
    enter("Attacked", [](Server::World& world) { world.account.attacks.front().key = 0x5'8000'0007; });
    EXPECT_TRUE(map().isBurnt());
    EXPECT_EQ(game().newsInfo->newBattleLogs, std::vector<int64_t>{0x5'8000'0007});
    ASSERT_TRUE(play("restart\ninclude ToTheVillage.play"));
    EXPECT_FALSE(map().isBurnt());
}

// ---- A visit

TEST_F(SceneTest, AVisitShowsAnotherVillageAndLeavesTheOwnOneAsItWas) {
    enter();
    CUserGlobalData* friends = CUserGlobalData::getInstance();
    auto scene = Scene::create();
    scene->addChild(kelMorGameScene::createWithGlobalData(friends));
    Director::pushScene(scene);
    friends->getVisitFriendDatas(2001);
    ASSERT_TRUE(play("wait 3\nphase 100"));
    ASSERT_TRUE(friends->temple);
    EXPECT_TRUE(friends->temple->isRunning());
    // The temple of somebody else must not answer a tap: no status may be waiting afterwards.
    tap(middleOf(friends->temple));
    EXPECT_EQ(friends->popStatus(), VillageStatus::Nothing);

    ASSERT_TRUE(play("back\nwait 2"));
    EXPECT_TRUE(village().isRunning());
    EXPECT_FALSE(game().isVisiting);
    // The visited village and the own one use the same world map object, so the way back has to
    // restore the own cells. Every own building must find its cell taken again.
    for (const auto& own : game().buildings) ASSERT_FALSE(CWorldMap::getInstance()->GetMapAtt(own->mapCell, 0, false));
}

}  // namespace
