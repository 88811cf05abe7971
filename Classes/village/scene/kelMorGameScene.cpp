/*
 * Drives the village scene from one timer that looks at the global phase in each frame and loads,
 * plays, rebuilds or leaves for battle accordingly. In the village phase it first works off the
 * queue of screens, then moves the map, refreshes the overlay and runs the timed checks, news and
 * tutorial. Going to battle and coming back are phase changes too: one frame starts the battle
 * behind a loading screen, and a later one restores music, rank and gold display. A visited
 * village uses the same class with its own data and another frame function.
 */
#include "Classes/village/scene/kelMorGameScene.h"

#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/attendance/CAttendanceRewardPopupLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/CTopmostLayer.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/LoadingLayer.h"
#include "Classes/app/purchases/ReceiptQueue.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/common/popups/CNoneInteractionLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/popups/CToastManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/StageOperations.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/social/chat/ChatManager.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/people/CUnitManager.h"
#include "Classes/village/scene/VillageBackdrop.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"

// Five minutes, counted in frame time by updateVillage.
static constexpr float secondsBetweenEventLists = 300;

RefPtr<Scene> kelMorGameScene::createScene() {
    auto scene = Scene::create();
    scene->addChild(makeWith<kelMorGameScene>(&kelMorGameScene::init), 0, "kelMorGameScene");
    Utility::CTopmostLayer::addTo(scene);
    return scene;
}

bool kelMorGameScene::init() {
    game_ = &game();
    game_->gameScene = this;
    // An interval of 0 means once per frame.
    schedule(frameTimer, 0, {this, &kelMorGameScene::updateFrame});
    setKeyListener({this, [this](Key key) {
                        if (key == Key::Back) doBackKey();
                    }});
    return true;
}

RefPtr<kelMorGameScene> kelMorGameScene::createWithGlobalData(CGlobalData* visited) {
    return makeWith<kelMorGameScene>(&kelMorGameScene::initWithGlobalData, visited);
}

bool kelMorGameScene::initWithGlobalData(CGlobalData* visited) {
    game_ = visited;
    visited->gameScene = this;
    // Both states are marked: the visited village's own and the player's global one, which code
    // reaches through game().
    visited->isVisiting = game().isVisiting = true;
    drawLoadingTip();
    // The visit takes the frame timer for itself, so the phases in updateFrame, with battles, news
    // and tutorial, do not run for this scene.
    schedule(frameTimer, 0, {this, &kelMorGameScene::updateVisit});
    setKeyListener({this, [this](Key key) {
                        if (key == Key::Back) leaveVisit();
                    }});
    return true;
}

// ---- Every frame

void kelMorGameScene::updateFrame(float seconds) {
    // One phase is handled per frame. A handler that sets GameStatus is followed by the new
    // phase's handler in the next frame, not in this one.
    switch (GameStatus) {
        case G_STATUS_LOADING:
            initLoading();
            break;
        case G_STATUS_VILLAGE:
            // This leaves the whole function, so a notice that is due keeps its flag and is shown
            // in a later frame.
            if (game_->getEnterBackground()) return;
            updateVillage(seconds);
            break;
        case G_STATUS_ADD_VILLAGER:
            if (!game_->villagers.empty()) game_->worldLayer->Add_UNIT(game_->villagers.back());
            // Going straight back to the village phase makes this a step of a single frame, so the
            // newest villager is put on the map once.
            GameStatus = G_STATUS_VILLAGE;
            break;
        case G_STATUS_CIVIL_CHOICE:
            doCivilScene();
            break;
        case G_STATUS_AGE_UP:
            buildNewAge();
            break;
        case G_STATUS_GO_BATTLE:
            startBattle();
            break;
        case G_STATUS_BATTLE_END:
            returnFromBattle();
            break;
        default:
            break;
    }
    // The flag is cleared before the pop-up is shown, so one request gives one pop-up.
    if (std::exchange(game_->remainNotice.isDue, false)) game_->showRemainPopup();
}

void kelMorGameScene::updateVillage(float seconds) {
    // Comes first because opening a waiting screen can change the phase, which the next line then
    // has to see.
    popQueue();
    if (GameStatus == G_STATUS_CIVIL_CHOICE) return;  // the map is empty until the player has chosen
    updateMap(seconds);
    game_->uiLayer->drawMyInfo();
    game_->uiLayer->drawMyResource();
    ChatManager::checkSession();

    checkTimingQuest();
    updateGuildStoreSkillState();
    drawGuildInfo();
    updateBurningTimeEventState();
    updateNews(seconds);
    // Guides stay silent as long as the login reward is enabled.
    if (!CWebClient::getInstance()->getLoginRewardEnable()) updateTutorial();

    // The count stands still while a tutorial runs and goes on from the same value afterwards. As
    // it starts at 0, the first request goes out after 300 counted seconds, not on arrival.
    if (!game_->tutorialInfo->isRunning) sinceEventList_ += seconds;
    if (sinceEventList_ < secondsBetweenEventLists) return;
    sinceEventList_ = 0;
    CWebClient::getInstance()->requestGetBurningTimeEventList();
}

void kelMorGameScene::updateMap(float seconds) {
    kelMorWorldLayer* map = game_->worldLayer;
    map->sortWorld(seconds);
    map->updateWorld();
    if (!backdrop_) return;
    backdrop_->setVisible(map->isVisible());  // the war office covers both
    // Read after updateWorld, so that the backdrop gets the position and scale of this frame and
    // does not trail behind the map.
    if (backdrop_->isVisible()) backdrop_->follow(map->position(), map->scale().x);
}

/// By fire, a screen, a building's bar or a pop-up, or by what is about to open.
bool kelMorGameScene::isCovered() const {
    return game_->hasStatus() || game_->worldLayer->isBurnt() || !game_->uiLayer->isInNormalView() ||
           backKey().checkSubSeq() != BackCode::None;
}

/// After an attack the player first repairs his village and reads the report, and may take his revenge at once. Guides
/// wait for the calendar; a rank-up and purchases that an earlier run has left over wait for them.
void kelMorGameScene::updateNews(float seconds) {
    constexpr float pause = 0.5f;
    const bool hasCalendar = greetingDue_ && CWebClient::getInstance()->getLoginRewardEnable();
    // A lesson holds back the later news but not the calendar, which may appear in the middle of
    // one.
    const bool mustWait = isCovered() || CPlatform::getInstance()->isShowing() || (!hasCalendar && game_->isInLesson());
    // Any cover sets the count back to 0. After 0.4 seconds in sight, a pop-up that lasts one
    // frame means waiting the full half second again.
    inSight_ = mustWait ? 0 : inSight_ + seconds;
    if (inSight_ < pause) return;
    // greetingDue_ stays set here. Once the login reward is no longer enabled, the next line still
    // finds it and asks for the rank-up.
    if (hasCalendar) return RewardLayer::CAttendanceRewardPopupLayer::showToday(this);
    // Clearing the flag while testing it limits this to one request per greeting; later frames go
    // on to the purchases.
    if (std::exchange(greetingDue_, false)) return CWebClient::ask()->requestGetArmyGradeUpRetryInfo();
    if (!backKey().ignoresKey()) ReceiptQueue::getInstance()->sendNext();  // no message waits for its answer
}

void kelMorGameScene::updateTutorial() {
    CTutorialInfo& tutorial = *game_->tutorialInfo;
    CTutorialManager* guides = CTutorialManager::getInstance();
    using enum CTutorialManager::Buttons;
    ETutorial next = guides->getTutorial(isCovered() ? Covered : InSight);
    // A new guide is taken up only when none is running, so a running one is not replaced by what
    // getTutorial answers.
    if (!tutorial.isRunning && next != ETutorial::None) {
        tutorial.isRunning = true;
        tutorial.goTo(static_cast<int>(next));
    }
    if (tutorial.isRunning && game_->popViewLayer->isShown()) guides->interruptTutorial();
    // The blocker for touches must give way outside a lesson and under a pop-up, or the player
    // could not use what is in front of him. Step 0 sets up nothing.
    if (!game_->isInLesson() || game_->popViewLayer->isShown())
        letTouchesPassTutorial();
    else if (tutorial.step > 0)
        guides->setTutorial();
}

void kelMorGameScene::letTouchesPassTutorial() {
    if (auto* blocker = child<CNoneInteractionLayer>(tutorialBlockerTag)) blocker->setIgnoreInteraction(false);
}

// ---- Scenes that cover the village

void kelMorGameScene::startBattle() {
    if (game_->officeLayer->isOpen()) Office::closeStageMap(Office::MapExit::ToVillage);
    backKey().deleteSubSeq(BackCode::WarOffice);
    // updateFrame has no case for this phase, so the battle is not started again during the half
    // second before the push.
    GameStatus = G_STATUS_BATTLE;
    drawLoadingTip();
    game_->loadingTip = child<LoadingLayer>(loadingTag)->tip();
    // The delay leaves frames in which the loading screen can be drawn before the battle scene is
    // built, which happens in one go.
    scheduleOnce("pushBattle", 0.5f, [this] {
        // A battle that already exists is not covered by a second one.
        if (game_->battleScene) return;
        if (auto battle = kelMorBattleScene::createScene()) Director::pushScene(battle);
        // Reached even if no battle scene could be created, so the loading screen does not stay
        // over the village.
        if (auto* loading = child<LoadingLayer>(loadingTag)) loading->fadeLoading();
    });
}

// Names just the first resource of a victory, however many were won. The check for an empty list
// must come before front().
static void announceLoot(const CStageRewardInfo& reward) {
    if (!reward.isVictory || reward.resources.empty()) return;
    const CResourceItem& first = *reward.resources.front();
    const Value& row = tables().getResourceData(first.resourceId);
    CCompleteToastManager::getInstance()->showMessage(
        localizable("kelMorGameScene_001"),
        formatted(localizable("kelMorGameScene_000"), localizable(row["name"].text()),
                  CommaNumber(first.resourceCount)));
}

void kelMorGameScene::returnFromBattle() {
    constexpr int storingSound = 60;
    // Queued rather than done here: the phase set below lets updateVillage reach popQueue from the
    // next frame on.
    game_->PushStatus(VillageStatus::BackToVillage);
    GameStatus = G_STATUS_VILLAGE;
    playMusic();
    if (game_->battleInfo->battleMode == BattleMode::Player) announceLoot(*game_->stageRewardInfo);

    game_->uiLayer->drawMyRankInfo();
    if (game_->battleInfo->goldGained) {
        for (const auto& storage : game_->storageBuildings) {
            if (storage->type().stores != Resource::Gold) continue;
            storage->doActionSaveing();
            // Played once for each gold storage, along with its animation.
            game_->PlayEffect(storingSound);
        }
        // With 9,000 gold the display starts at 4,500. Only the shown number changes, not the
        // player's gold.
        game_->uiLayer->viewGold = static_cast<int>(game_->GetGold() / 2);  // to be seen climbing
    }
    game_->worldLayer->doActMoveEndWar();
}
