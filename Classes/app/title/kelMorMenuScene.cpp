/*
 * Runs the title from its first picture to the change to the village. `updateFrame` looks at
 * `GameStatus` in every frame and calls the step for that phase, while server replies and the
 * steps themselves move the phase on. The intro is a row of timed calls, the last of which starts
 * the login. `doGameScene` stops the frame calls, clears the title away and replaces the scene.
 */
#include "Classes/app/title/kelMorMenuScene.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/popups/Popup.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "device/ActivityCalls.h"
#include "engine/base/Log.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"

RefPtr<Scene> kelMorMenuScene::createScene() {
    auto scene = Scene::create();
    scene->setName(nodeName);
    scene->addChild(create(), 0, nodeName);
    IAP_On();
    return scene;
}

RefPtr<kelMorMenuScene> kelMorMenuScene::create() { return makeWith<kelMorMenuScene>(&kelMorMenuScene::init); }

bool kelMorMenuScene::init() {
    logLine("start Menu Start");
    auto background = Layer::create();
    // Added empty and first, so that the picture, which comes half a second later, still lies
    // behind what was drawn meanwhile.
    addChild(background);
    background_ = background;

    // Must be set before the first `updateFrame`: a phase left from an earlier run could otherwise
    // skip the intro or go straight to the village.
    GameStatus = G_STATUS_SET_DATA;
    backKey().aborted = false;
    schedule("updateFrame", 0, {this, &kelMorMenuScene::updateFrame});
    setKeyListener({this, &kelMorMenuScene::onKeyReleased});
    game().ga_send_view("TITLE");
    return true;
}

void kelMorMenuScene::updateFrame() {
    switch (GameStatus) {
        case G_STATUS_SET_DATA:
            return drawIntro();
        case G_STATUS_NEW_USER:
            return startNewPlayer();
        case G_STATUS_NICKNAME:
            return drawCreateNick();
        case G_STATUS_NICKNAME_REFUSED:
            return showNicknameRefused();
        case G_STATUS_NICKNAME_ACCEPTED:
            return showNicknameAccepted();
        case G_STATUS_CIVIL_CHOICE:
            doGameScene();
            // Set once more, so that the village starts with the choice whatever building it has
            // done to the phase.
            GameStatus = G_STATUS_CIVIL_CHOICE;
            return;
        case G_STATUS_LOADING:
            return doGameScene();
        default:
            return;
    }
}

void kelMorMenuScene::doGameScene() {
    // First of all, or a further frame on the title could build the village again.
    unschedule("updateFrame");
    removeAllChildren();
    // After the nodes that show these pictures have gone, and before the village is built, so that
    // the two needn't share the memory.
    for (const char* picture : {"global_title.png", "intro.png"}) Pictures::removeTexture(picture);
    game().removeAllSpriteCache();
    game().removeAllSkeletonCache();

    Director::replaceScene(kelMorGameScene::createScene());
    // Relies on `createScene` having set `gameScene`.
    game().gameScene->greetOnArrival();
    game().ga_send_view("FARM");
}

// ---- Title

void kelMorMenuScene::drawIntro() {
    // The phase lasts until the login begins, and this is entered in every frame of it. From that
    // first frame the music comes after 0.1 seconds, the picture after 0.5 and the login after 3.
    if (std::exchange(onceDone_, true)) return;
    Pictures::texture("global_title.png");  // a worker unpacks it meanwhile
    scheduleOnce("picture", 0.5f, {this, &kelMorMenuScene::drawSkeletonIntro});
    scheduleOnce("music", 0.1f, [] { game().PlayBGM(Music::Title); });
    scheduleOnce("way in", 3, {this, &kelMorMenuScene::drawIntroScreen});
    _putStr(this, Director::width - 5, 15, CWebClient::getInstance()->clientVersion,
            {.size = 20, .align = Align::Right}, 1);
}

void kelMorMenuScene::drawSkeletonIntro() { drawSprite(background_, "global_title.png"); }

void kelMorMenuScene::drawIntroScreen() {
    _putStr(this, center, 29, Deployment::text("legalNotice"), Style::plain, 1);
    checkLoginMode();
}

// ---- Back key

void kelMorMenuScene::onKeyReleased(Key key) {
    if (key == Key::Back) doBackKey();
}

void kelMorMenuScene::doBackKey() {
    if (backKey().ignoresKey()) return;
    // An open pop-up has the first claim and takes the key as its cancel button. If none is
    // uncovered, the key is still used up and nothing below reacts.
    if (backKey().checkSubSeq() != BackCode::None) {
        if (Popup* popup = backKey().uncoveredPopup()) popup->didTouchCancelButton();
        return;
    }
    // Looked up without `channels()`, which would add a layer just because a key was pressed.
    auto* channels = child<SnsLoginLayer>(SnsLoginLayer::nodeName);
    if (channels && channels->isSelectorShown()) return channels->closeLoginSelector(SnsLoginLayer::Redraw::Yes);
    // Once a login is under way, the key does nothing.
    if (!isLoginStarted_) backKey().showExitPop();
}
