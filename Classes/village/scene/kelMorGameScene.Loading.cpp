/*
 * Builds the village scene and rebuilds it when its content changes. At the start initLoading runs
 * one stage a frame; for a new age, beginAgeUp starts the show, endAgeUp clears the old village
 * and buildNewAge sets up the next; for a visit, updateVisit builds another player's village and
 * leaveVisit goes home. All three ways share the helpers for music, backdrop, map and fading. The
 * pictures depend on the age in game_, so old ones must be dropped before it changes and new ones
 * loaded after.
 */
#include "Classes/village/scene/kelMorGameScene.h"
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/LoadingLayer.h"
#include "Classes/app/LocalNotifications.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/state/CUserGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/onboarding/civil/kelMorCivilScene.h"
#include "Classes/shop/market/CShopLayer.h"
#include "Classes/shop/medals/CMedalShopLayer.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/map/Landscape.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/panels/kelMorInfoLayer.h"
#include "Classes/village/scene/VillageBackdrop.h"
#include "Classes/village/scene/kelMorEffectLayer.h"
#include "engine/base/Log.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/scene/Director.h"

#include <algorithm>

// playMusic has one tune for each age up to this one; a further age needs a row there as well.
static constexpr int lastAge = 4;

namespace Z {
enum : int { Backdrop = 0, Map = 2, Screens = 5002, Popups = 5005, Loading = 99'999 };
}

void kelMorGameScene::drawLoadingTip() {
    // Keeps a second loading screen from being laid over the first.
    if (childByTag(loadingTag)) return;
    auto loading = LoadingLayer::create();
    addChild(loading, Z::Loading, loadingTag);
    loading->showLoading();
}

/// One stage in each frame, so that the loading screen keeps moving.
void kelMorGameScene::initLoading() {
    // First comes what the last stage has brought: the loading screen's own picture, and then the village behind it.
    if (!GraphicsDevice::isComplete()) return;
    // The stages follow the values of the enum, as each frame adds one at the end. Done returns
    // before that, so it stays.
    switch (loadingStage_) {
        case LoadingStage::Start:
            drawLoadingTip();
            break;
        case LoadingStage::Pictures:
            // Comes before the layers, which are built two stages later.
            game_->loadBaseImageList();
            LoadImageList();
            break;
        case LoadingStage::Background:
            initBackGround();
            break;
        case LoadingStage::Layers:
            createLayers();
            break;
        case LoadingStage::Village:
            fillMap();
            break;
        case LoadingStage::Fade:
            FadeLoading();
            planNotifications();
            // In a burnt village noticeDeferred is left as it is, and a waiting shop notice goes
            // on waiting.
            if (!game_->worldLayer->isBurnt()) allowNotices();
            break;
        case LoadingStage::Done:
            return;
    }
    loadingStage_ = static_cast<LoadingStage>(static_cast<int>(loadingStage_) + 1);
}

void kelMorGameScene::planNotifications() {
    // The second timer is set inside the first, so production follows 3.5 seconds after loading.
    // Each setting is read when its timer fires, so a change made before then still counts.
    scheduleOnce("EnchantNotifications", 2.5f, [this] {
        handleEnchantNotificationEvent(game_->settingInfo->enchantPush);
        scheduleOnce("ScheduleEnchantTimer", 1,
                     [this] { handleProduceNotificationEvent(game_->settingInfo->produceCompletePush); });
    });
}

template <class T>
T* kelMorGameScene::addLayer(const RefPtr<T>& layer, int z) {
    addChild(layer, z);
    // The scene now holds the layer, so a plain pointer is enough for game_. It is good for as
    // long as the layer stays a child.
    return layer;
}

/// Of those with the same z, the later lies on top.
void kelMorGameScene::createLayers() {
    game_->worldLayer = addLayer(kelMorWorldLayer::create(), Z::Map);
    game_->uiLayer = addLayer(kelMorUILayer::create(), Z::Screens);
    game_->shopLayer = addLayer(CShopLayer::create(), Z::Screens);
    game_->medalShopLayer = addLayer(CMedalShopLayer::create(), Z::Screens);
    game_->infoLayer = addLayer(kelMorInfoLayer::create(), Z::Screens);
    game_->officeLayer = addLayer(kelMorOfficeLayer::create(), Z::Screens);
    // Last of those at Screens, so the show of a new age covers the panels, the shops and the
    // office.
    game_->effectLayer = addLayer(kelMorEffectLayer::create(), Z::Screens);
    game_->popViewLayer = addLayer(CPopViewLayer::create(), Z::Popups);
}

void kelMorGameScene::fillMap() {
    game_->worldLayer->loadGetData();
    // Works on what loadGetData has read, so it comes second.
    game_->worldLayer->initGetData();
}

void kelMorGameScene::FadeLoading() {
    // There is no loading screen after a change of age, so none is no error.
    if (auto* loading = child<LoadingLayer>(loadingTag)) loading->fadeLoading();
    if (game_->worldLayer) game_->worldLayer->doActMoveEndWar();
    GameStatus = G_STATUS_VILLAGE;
}

void kelMorGameScene::allowNotices() {
    game_->noticeDeferred = false;
    // The mark is cleared as it is read, so one notice opens the shop's events once.
    if (std::exchange(game_->shopNoticePending, false)) game_->PushStatus(VillageStatus::ShopEvents);
}

void kelMorGameScene::doCivilScene() { Director::pushScene(kelMorCivilScene::createScene()); }

// ---- Pictures and music

void kelMorGameScene::LoadImageList() {
    // Loads no pictures; it logs the age and starts its music.
    logLine("after : GData->GameCivil : %d GameAge = %d", game_->civil, game_->age);
    playMusic();
}

void kelMorGameScene::playMusic() {
    static constexpr Music ofAge[] = {Music::VillageAge1, Music::VillageAge2, Music::VillageAge3, Music::VillageAge4};
    // Age 1 plays the first tune, age 4 the last. For other values the music stays as it is.
    if (game_->age >= 1 && game_->age <= lastAge) game_->PlayBGM(ofAge[game_->age - 1]);
}

void kelMorGameScene::initBackGround() {
    // An old backdrop goes first, so this can be called again for a new age. The new one is built
    // from game_ as it is now.
    removeBackGround();
    backdrop_ = addLayer(make<VillageBackdrop>(Landscape(*game_)), Z::Backdrop);
}

void kelMorGameScene::removeBackGround() {
    // Letting go of the pointer alone would leave the backdrop on the screen and its large
    // pictures in the cache.
    if (backdrop_) backdrop_->unload();
    backdrop_ = nullptr;
}

void kelMorGameScene::removeImageList() {
    removeChildByTag(tutorialTag);
    letTouchesPassTutorial();
    // The map's sprites go before the pictures they show are dropped from the cache.
    if (game_->worldLayer) game_->worldLayer->removeAllChildren();
    // Names the pictures of the current age, so this has to run before buildNewAge raises it. At
    // age 2 it frees those of age 2.
    Landscape land(*game_);
    for (const std::string& picture : {land.ground(), land.wall(), land.gate()}) removeSpriteCache(picture);
}

// ---- A new age

void kelMorGameScene::beginAgeUp() {
    // Holds until buildNewAge ends, through the choice of a civilisation too.
    backKey().locked = true;
    game_->tutorialInfo->isRunning = false;
    openType(OpenType::Popup);
    if (game_->temple) game_->worldLayer->MoveFouces(game_->temple->mapCell, kelMorWorldLayer::Zoom::Wide, 3);
    // Leaves the map a second to start moving towards the temple before the show begins.
    scheduleOnce("initWorldUpgrade", 1, [this] { game_->effectLayer->initWorldUpgrade(); });
}

/// Behind the white of the show. A village that leaves the first age chooses its civilisation in between.
void kelMorGameScene::endAgeUp() {
    CPlatform::getInstance()->viewIndicate();
    openType(OpenType::Popup);
    game_->worldLayer->stopAllActions();
    removeImageList();
    removeBackGround();
    game_->resetGameArray();
    if (game_->age == 1)
        GameStatus = G_STATUS_CIVIL_CHOICE;
    else
        buildNewAge();
}

void kelMorGameScene::buildNewAge() {
    // Raised before the music and backdrop below, which go by it. 2 becomes 3, and 4 stays 4.
    game_->age = std::min(game_->age + 1, lastAge);
    LoadImageList();
    initBackGround();
    game_->worldLayer->initGameData();
    fillMap();
    // Takes away the white only now, when the new map is filled behind it.
    game_->effectLayer->closeWorldUpgrade();
    CPlatform::getInstance()->hideIndicate();
    FadeLoading();
    backKey().locked = false;
}

// ---- Another player's village

void kelMorGameScene::updateVisit(float seconds) {
    // The layer's existence tells whether the visit has been built: before, each call waits for
    // the data; afterwards, each only updates the map.
    if (game_->worldLayer) return updateMap(seconds);
    if (GameStatus != G_STATUS_LOADING) return;  // his data is still on its way
    LoadImageList();
    initBackGround();
    // The layers are given this scene's data, where createLayers calls create without any.
    game_->worldLayer = addLayer(kelMorWorldLayer::create(game_), Z::Map);
    game_->uiLayer = addLayer(kelMorUILayer::create(game_), Z::Screens);
    fillMap();
    FadeLoading();
}

void kelMorGameScene::leaveVisit() {
    // The timer runs as long as the visit does and is stopped two lines down, so a second call
    // does nothing.
    if (!isScheduled(frameTimer)) return;
    GameStatus = G_STATUS_VILLAGE;
    unschedule(frameTimer);
    // Needs the visited village's data to name the pictures, so it comes before destroyInstance.
    removeImageList();
    removeBackGround();
    Director::popScene();
    CUserGlobalData::destroyInstance();

    // From here on the home village is meant, reached through game() and no longer through game_.
    game().isVisiting = false;
    if (!game().gameScene || !game().worldLayer) return;
    game().worldLayer->restoreMapData();
    game().gameScene->playMusic();
    // Sets up a loading screen just to fade it out over the village. It also makes sure that the
    // child asked for in the next line exists.
    game().gameScene->drawLoadingTip();
    game().gameScene->child<LoadingLayer>(loadingTag)->fadeLoading();
}
