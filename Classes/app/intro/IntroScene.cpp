/*
 * Leads the game from its start to the title. GameStatus names the step that is due and
 * UpdateFrame runs it; the logo and the version check take UpdateFrame off the schedule, so that
 * they aren't begun again in the next frame. From checkVersion on, VersionChecker has control and
 * comes back through doSetData, or through checkVersion for another pass. The film and its
 * progress bar belong to the scene that is running, and initRestart takes everything back to the
 * first step.
 */
#include "Classes/app/intro/IntroScene.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/intro/AgreedPopupLayer.h"
#include "Classes/app/intro/VersionChecker.h"
#include "Classes/app/title/kelMorMenuScene.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/state/CInitManager.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "device/ActivityCalls.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"
#include "engine/services/VideoNode.h"

namespace {

constexpr const char* introName = "IntroScene";
constexpr const char* termsName = "agree";
constexpr const char* filmName = "vp2";
constexpr const char* film = "plq_movie.mp4";
constexpr const char* agreed = "Agreed_UserDefaultKey";

Node* onScene(std::string_view name) {
    // Only direct children of the running scene are searched, so whatever is looked up here must
    // be added to the scene itself.
    Node* scene = Director::runningScene();
    return scene ? scene->childByName(name) : nullptr;
}

/// The device's progress bar goes with it, whatever takes it away.
class DownloadFilm : public VideoNode {
public:
    void cleanup() override {
        VideoNode::cleanup();
        CPlatform::getInstance()->removeDownloadBar();
    }
};

}  // namespace

RefPtr<Scene> IntroScene::createScene() {
    auto scene = Scene::create();
    scene->setName(introName);
    // The layer bears the name as well, since running() looks for it among the scene's children.
    scene->addChild(create(), 0, introName);
    return scene;
}

RefPtr<IntroScene> IntroScene::create() { return makeWith<IntroScene>(&IntroScene::init); }

IntroScene* IntroScene::running() { return dynamic_cast<IntroScene*>(onScene(introName)); }

bool IntroScene::init() {
    // What was downloaded takes the place of what came with the app.
    Files::addSearchFolder(VersionChecker::savePath(), true);
    // Comes after the search folder is set: texts and pictures that were loaded before are dropped
    // and read again, now from the downloaded files where there are any.
    CLocalizable::getInstance()->reset();
    Pictures::removeEverything();
    for (const char* sheet : {"MainUI.plist", "MercUI.plist", "PopupUI.plist"}) addPlistCache(sheet);

    // 0 means that no language was chosen yet. Languages are saved one higher to keep it free:
    // language 0 is saved as 1.
    if (Settings::getInt("languageType") == 0) {
        Settings::save("languageType", static_cast<int>(CLocalizable::getInstance()->language()) + 1);
    }
    CInitManager::destroyInstance();  // the server's time brings it back
    setKeyListener({this, &IntroScene::onKeyReleased});
    initRestart();
    return true;
}

void IntroScene::initRestart() {
    // A guide that was cut short must not begin again: its first steps have been taken for good.
    if (game().tutorialInfo->isRunning)
        CTutorialManager::getInstance()->removeTutorial(ETutorial{game().tutorialInfo->step});
    // The next getShared() makes a new one, which chooses the content server and looks into the
    // pack folder again.
    VersionChecker::destroyInstance();
    backKey().reset();
    game().noticeAllowed = true;
    GameStatus = G_STATUS_WAIT_PERMISSION;
    stepDone_ = false;

    removeAllChildren();
    // The black ground is the first child again, so that the logo lies above it.
    addChild(ColorLayer::create({0, 0, 0, 255}));
    schedule("UpdateFrame", 0, {this, &IntroScene::UpdateFrame});
    // The first frame asks for it, when this scene can show a message.
    game().permissionIsDue = true;
}

void IntroScene::startIntro() {
    game().setAutoHunting(false);
    game().setForceLogout(false);
    game().setChattingServerError(false);
    game().setEnterBackground(false);

    // Without the permission the phase stays as it is. Another attempt needs permissionIsDue to be
    // set again.
    if (!getPermissionOK())
        return backKey().showNetworkErrorPop(Utility::EAlertType::Farewell, localizable("snsMan_android_001"));
    CPopupManager::getInstance()->closePopup();  // which said that it is needed
    GameStatus = G_STATUS_LOGO;
}

void IntroScene::UpdateFrame() {
    switch (GameStatus) {
        case G_STATUS_LOGO:
            return drawChinaLogo();
        case G_STATUS_SET_DATA:
            return doSetData();
        case G_STATUS_CHECK_VERSION:
            return checkVersion();
        case G_STATUS_NETWORK_ERROR:
            return drawNoInternet();
        case G_STATUS_WAIT_PERMISSION:
            // The request is cleared before it is carried out, so that each one starts the intro
            // once.
            if (std::exchange(game().permissionIsDue, false)) startIntro();
            return;
        default:
            return;
    }
}

// ---- Logo

void IntroScene::drawChinaLogo() {
    // The phase is still that of the logo, and the next frame would draw a second one.
    unschedule("UpdateFrame");
    Sprite* logo = drawSprite(this, "Dasquin_QV_Logo.png");
    // Without its picture the logo is skipped, with no wait.
    if (!logo->frame()) return LogoEnd();
    logo->setOpacity(0);
    // Two seconds in all. LogoEnd is called before the logo removes itself, because the sequence
    // runs on the logo.
    logo->run(act::sequence({act::fadeIn(0.5f), act::wait(1), act::fadeOut(0.5f), act::call(this, &IntroScene::LogoEnd),
                             act::removeSelf()}));
}

void IntroScene::LogoEnd() {
    GameStatus = G_STATUS_CHECK_VERSION;
    schedule("UpdateFrame", 0, {this, &IntroScene::UpdateFrame});
}

// ---- Terms and packs

void IntroScene::checkVersion() {
    // The patcher works through callbacks. Left on the schedule, this step would ask for the lists
    // in each frame.
    unschedule("UpdateFrame");
    // doSetData has two halves. After another pass it must begin with the first one again.
    stepDone_ = false;
    if (CLocalizable::getInstance()->language() != Language::Korean || Settings::getBool(agreed))
        return VersionChecker::getShared()->get_cdn_info();

    auto terms = AgreedPopupLayer::createWithViewType(AgreedPopupLayer::ViewType::Agree);
    terms->confirmed = {this, [] {
                            // Saved before the download, so that a start after a broken one
                            // doesn't ask again.
                            Settings::save(agreed, true);
                            VersionChecker::getShared()->get_cdn_info();
                        }};
    terms->show(BackCode::None);
    // doBackKey knows by this name that the terms are open.
    terms->setName(termsName);
}

void IntroScene::drawNoInternet() {
    // The phase stays and this is called each frame, but the message is wanted once.
    if (std::exchange(stepDone_, true)) return;
    CPlatform::getInstance()->removeAllreferenceCount();
    CPlatform::getInstance()->hideIndicate();
    backKey().showNetworkErrorPop(Utility::EAlertType::Farewell, localizable("IntroScene_002"));
}

// ---- Tables

void IntroScene::doSetData() {
    // The new scene begins a frame later, so that the long work isn't taken for its first one.
    if (std::exchange(stepDone_, true)) {
        CPlatform::getInstance()->hideIndicate();
        return doGameScene();
    }
    // The first half, reached when a pass has found nothing more to download. UpdateFrame calls
    // the second.
    game().loadImageList(CGlobalData::Load::Everything);
    // The packs were forgotten, so another pass fetches them and comes back here to load the
    // tables anew.
    if (VersionChecker::forgetDamagedPacks()) return checkVersion();
    GameStatus = G_STATUS_SET_DATA;
    schedule("UpdateFrame", 0, {this, &IntroScene::UpdateFrame});
}

void IntroScene::doGameScene() {
    unschedule("UpdateFrame");
    Director::replaceScene(kelMorMenuScene::createScene(), Transition::crossFade(1));
}

// ---- Film

void IntroScene::playDownloadAni(int fromSecond) {
    // One film at a time, so the patcher can ask for it with each pack.
    if (running() != this || isDownloadAniShown()) return;
    auto player = make<DownloadFilm>();
    player->setContentSize(Director::size);
    player->setAnchor({0, 1});
    player->setPosition(0, Director::height);
    // A plain pointer, since the handler lies in the player itself: a counted one would keep the
    // player alive for good.
    VideoNode* looped = player;
    player->setCompletedHandler({player, [looped] {
                                     looped->setFile(film);
                                     looped->play();
                                 }});
    Director::runningScene()->addChild(player, 0, filmName);
    player->setFile(film);
    player->seek(static_cast<float>(fromSecond));
    player->play();
    CPlatform::getInstance()->viewDownloadBar();
}

void IntroScene::removeDownloadAni() {
    // DownloadFilm's cleanup takes the progress bar away with it.
    if (Node* player = onScene(filmName)) player->removeFromParent();
}

bool IntroScene::isDownloadAniShown() const { return onScene(filmName) != nullptr; }

void IntroScene::saveCurrentPositon() {
    if (auto* player = dynamic_cast<VideoNode*>(onScene(filmName))) filmPosition_ = player->position();
}

void IntroScene::checkGoogleSplashPlaying() {
    if (!isDownloadAniShown()) return;
    // The player is made anew instead of being resumed. Whole seconds are enough: 12.7 goes on at
    // 12.
    removeDownloadAni();
    playDownloadAni(static_cast<int>(filmPosition_));
}

// ---- Back key

void IntroScene::onKeyReleased(Key key) {
    if (key == Key::Back) doBackKey();
}

void IntroScene::doBackKey() {
    if (backKey().ignoresKey()) return;
    if (Popup* popup = backKey().uncoveredPopup()) return popup->close();
    // The terms get the question whether to leave the game rather than being closed, because
    // closing them would leave the intro without a next step. During the logo or a download with
    // no pop-up, the key does nothing.
    if (onScene(termsName)) backKey().showExitPop();
}
