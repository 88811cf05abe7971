/*
 * Shows system alerts on the running scene and takes the game back to the intro. No pointer to the
 * shown alert is kept: it is looked up by its node name each time, so an alert that has gone with
 * its scene no longer counts. Messages that end the session are repeated by a timer until they
 * have been answered, while a plain warning is simply dropped when another is in the way.
 */
#include "Classes/common/popups/CPopupManager.h"

#include "Classes/app/BackManager.h"
#include "Classes/app/intro/IntroScene.h"
#include "Classes/common/Singleton.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/popups/CToastManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/state/CUserGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/social/chat/ChatManager.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "device/ActivityCalls.h"
#include "engine/scene/Director.h"

using Utility::CAlertPopupLayer;
using Utility::EAlertType;

namespace {

constexpr std::string_view systemAlert = "GenericPopupLayer";
constexpr int alertZ = 1'000'000'000;
constexpr int quitQuestionZ = 2'147'483'646;

CAlertPopupLayer* show(EAlertType type, std::string_view message) {
    CAlertPopupLayer* alert = CAlertPopupLayer::show(type, message, Director::runningScene(), alertZ);
    // shownPopup searches for this name, so without it the alert wouldn't hold back the next one.
    alert->setName(systemAlert);
    return alert;
}

/// The player can't go on: whatever he does with the alert, he is logged out.
CAlertPopupLayer* showEnd(std::string_view message, void (*answer)()) {
    constexpr std::string_view reminder = "sessionEnd";
    game().networkErrorFlag = true;
    CPlatform::getInstance()->hideForAll();
    // No reply comes any more. So he must be told even if another message is in the way, or the scene changes.
    Director::schedule(&game(), reminder, 0.25f, [=, message = std::string(message)](float) {
        // restart clears the flag, which ends the reminder even if the alert was never answered.
        if (!game().networkErrorFlag) return Director::unschedule(&game(), reminder);
        if (!CPopupManager::getInstance()->isShowPopup()) showEnd(message, answer);
    });
    // Null means a delay here, not a loss: the reminder tries again every quarter of a second
    // until the way is free.
    if (CPopupManager::getInstance()->isShowPopup()) return nullptr;

    // This runs again if the alert disappears with its scene and the reminder brings it back.
    CWebClient::getInstance()->AuthLogOut();
    ChatManager::getInstance()->closeForGood();
    CAlertPopupLayer* alert = show(EAlertType::Notice, message);
    alert->setOKCallback({&game(), [=] {
                              // Stopped before the answer runs. With the flag still set and the
                              // alert gone, the reminder would put the same message up again.
                              Director::unschedule(&game(), reminder);
                              answer();
                          }});
    alert->setOKButtonLook("ui_btn_common_pop_bg04.png", 250);
    return alert;
}

}  // namespace

CPopupManager* CPopupManager::getInstance() { return Singleton<CPopupManager>::get(); }

CAlertPopupLayer* CPopupManager::shownPopup() const {
    Node* scene = Director::runningScene();
    return scene ? scene->child<CAlertPopupLayer>(systemAlert) : nullptr;
}

void CPopupManager::closePopup() {
    if (CAlertPopupLayer* alert = shownPopup()) alert->close();
}

CAlertPopupLayer* CPopupManager::showWarningPopup(std::string_view message) {
    return isShowPopup() ? nullptr : show(EAlertType::Notice, message);
}

CAlertPopupLayer* CPopupManager::showRestartPopup(std::string_view message) {
    // restart takes down the scene that the alert stands on, so it is handed to runLater instead
    // of being run inside the alert's own callback.
    return showEnd(message, [] { Director::runLater([] { getInstance()->restart(); }); });
}

CAlertPopupLayer* CPopupManager::showForceExitPopup(std::string_view message) {
    return showEnd(message, [] {
        adbrix_end();
        Director::end();
    });
}

CAlertPopupLayer* CPopupManager::showAbortPopup(EAlertType type, std::string_view message) {
    CPlatform::getInstance()->hideForAll();
    if (isShowPopup()) return nullptr;
    CAlertPopupLayer* alert = show(type, message);
    backKey().abortFor(alert);
    return alert;
}

void CPopupManager::showExitPopup(std::string_view title, std::string_view message) {
    // This alert doesn't get the system name, so it appears over a message that is already shown
    // and doesn't keep later ones away.
    CAlertPopupLayer::show(EAlertType::Quit, message, Director::runningScene(), quitQuestionZ)->setTitle(title);
}

void CPopupManager::restart() {
    // The old scene shows for as long as it fades. It must not go on with a game state that is new.
    IntroScene* intro = IntroScene::running();
    // A running intro is left unpaused, because it isn't replaced but started again in place
    // below.
    if (Node* scene = Director::runningScene(); scene && !intro) scene->pauseAll();

    game().StopBGM();
    game().stopAction();
    if (kelMorGameScene* village = game().gameScene) village->removeImageList();

    // Their pictures go with the village.
    CCompleteToastManager::getInstance()->forgetWaiting();
    CGMNoticeToastManager::getInstance()->forgetWaiting();

    CUserGlobalData::destroyInstance();
    CWebClient::getInstance()->forgetSession();
    CPlatform::getInstance()->hideForAll();  // nobody is left who waits
    game().networkErrorFlag = false;
    // The user's data and the session are dropped before the global state is set up anew.
    game().initGlobalData();
    if (intro) {
        for (Node* question : intro->parent()->children())
            if (question != intro) question->removeFromParent();
        intro->initRestart();
    } else {
        Director::popToRootScene();  // a battle covers the village
        Director::replaceScene(IntroScene::createScene(), Transition::fade(1));
    }

    game().isVisiting = false;
    ChatManager::destroy();
}
