/*
 * Starts the game and takes it through its absences. The launch sets up reports, texts, data and
 * volumes before the intro scene runs. Going to the background stops the frames, pauses battle and
 * music and notes the time. The return compares that time with the clock, tells the screens
 * through an event and, after five minutes or more, asks for a restart. The background flag in the
 * game's data links the two halves.
 */
#include "Classes/app/GameApplication.h"

#include "Classes/app/GameReports.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/intro/IntroScene.h"
#include "Classes/app/intro/VersionChecker.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/sound/CSoundManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/Events.h"
#include "engine/services/Audio.h"
#include "engine/services/PackInstaller.h"
#include "engine/services/Settings.h"
#include "engine/ui/Layout.h"

#include <cstdlib>

namespace {

/// After so many seconds what the game knows is too old.
constexpr int longestAbsence = 300;

void setFirstVolumes() {
    // The mark is written together with the first volumes, so later starts leave the player's own
    // choice alone.
    if (Settings::getBool("isSaveVolume")) return;
    Settings::set("isSaveVolume", true);
    Settings::set("fxVol", 1.0f);
    Settings::set("BGMVol", 0.7f);
    Settings::flush();
}

/// Screens that rely on the clock rest until the server has set it right.
void waitForServerTime() {
    CWebClient::ask().whenAnswered([] { game().setEnterBackground(false); })->GetServerTime();
}

void askForRestart() {
    constexpr const char* key = "GameApplicationUpdateFrame";
    // With the old timer taken off first, two returns in quick succession bring up one pop-up and
    // not two.
    Director::unschedule(&game(), key);
    Director::scheduleOnce(
        &game(), key, 0.25f,
        {&game(), [] { CPopupManager::getInstance()->showRestartPopup(localizable("kelMorPopViewLayer_259")); }});
}

}  // namespace

bool GameApplication::launched() {
    ActivityReports::use(std::make_unique<GameReports>());
    ActivityReports::setKey(Deployment::text("billingKey"));
    Layouts::setTextHook(&Utility::CStringFormatter::applyLocalize);
    PackInstaller::recover(VersionChecker::savePath());
    game().initFirstData();

    // Must come before the volumes are read, or the first start would read settings that nobody
    // has written.
    setFirstVolumes();
    CSoundManager::getInstance()->SetEffectVolume(Settings::getFloat("fxVol"));
    CSoundManager::getInstance()->SetBGMVolume(Settings::getFloat("BGMVol"));

    Director::runScene(IntroScene::createScene());
    return true;
}

void GameApplication::enteredBackground() {
    Director::stopFrames();
    game().setEnterBackground(true);
    if (GameStatus == G_STATUS_BATTLE && game().battleScene) game().battleScene->PauseButtonCB(nullptr);
    Audio::pauseMusic();
    game().backgroundTime = static_cast<int>(Clock::seconds());
    logLine("tttt backTime -> %d", game().backgroundTime);
    if (IntroScene* intro = IntroScene::running()) intro->saveCurrentPositon();
}

void GameApplication::returnedToForeground() {
    Director::startFrames();
    // On the way to the title there is nothing to bring up to date.
    if (GameStatus >= G_STATUS_BOOT && GameStatus <= G_STATUS_LOGIN) return game().setEnterBackground(false);

    // In these three states the flag stays set until the server's answer clears it; in the others
    // it goes at once.
    if (GameStatus == G_STATUS_VILLAGE || GameStatus == G_STATUS_BATTLE || GameStatus == G_STATUS_GO_BATTLE)
        waitForServerTime();
    else
        game().setEnterBackground(false);

    auto now = static_cast<int>(Clock::seconds());
    logLine("tttt curTime -> %d", now);
    // Taking the time and leaving zero makes each absence count once. Zero also means that none
    // was noted.
    int left = std::exchange(game().backgroundTime, 0);
    // Left at 1000, a return at 1299 is short and one at 1300 is long. The absolute value also
    // catches a device clock that was set back by so much.
    bool wasLong = left > 0 && std::abs(now - left) >= longestAbsence;
    // A session that was lost before stays lost, however short the absence.
    if (wasLong) game().networkErrorFlag = true;
    // The error flag has to be set before this event. `CTopmostLayer` may log out as it hears it,
    // and shows its own alert only while the flag is false, so the player gets the restart pop-up
    // alone.
    Events::send(willEnterForeground);
    Audio::resumeMusic();
    if (wasLong) askForRestart();
    if (IntroScene* intro = IntroScene::running()) intro->checkGoogleSplashPlaying();
}
