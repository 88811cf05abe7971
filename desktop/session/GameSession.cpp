/*
 * Builds the device, the servers and the script player once and can launch the game on them more
 * than once. The constructor prepares either a window or a fast off-screen game, `launch` starts
 * it, and `play` feeds it lines of a script. `endGame` waits for open answers and then wipes the
 * process-wide state, so that `restart` can launch again without a new process. `complaints`
 * gathers at the end what no line has failed on.
 */
#include "desktop/session/GameSession.h"

#include "Classes/app/GameStatus.h"
#include "Classes/common/Singleton.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "desktop/script/Screen.h"
#include "desktop/session/GameCommands.h"
#include "device/Activity.h"
#include "device/ActivityReports.h"
#include "device/DesktopActivity.h"
#include "engine/base/Log.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/Director.h"
#include "engine/services/Audio.h"
#include "engine/services/Settings.h"
#include "engine/ui/Layout.h"

#include <cstdlib>
#include <ctime>

namespace {

/// All that the end of the process would take with it.
void forgetGame() {
    Director::reset();
    Singletons::resetAll();
    Director::reset();
    GameStatus = G_STATUS_NONE;
    Activity::use(nullptr);
    DesktopActivity::setPaymentListener({});
    ActivityReports::use(nullptr);
    Layouts::setTextHook({});
    Layouts::clearCache();
    Pictures::removeEverything();
    Audio::shutDown();
}

}  // namespace

GameSession::GameSession(PlayOptions options)
    : options_(std::move(options)),
      game_(openGame()),
      installation_(PROJECT_FOLDER "/build/pack", options_),
      script_(*game_, options_.out) {
    // Set here because `servers()` leads into `installation_`, which is built after `game_`.
    game_->heldBack = [this] { return servers().heldBack(); };
    addGameCommands(*this);
}

// Ends the game while the installation still stands; the members are destroyed afterwards, in
// reverse order of their declaration.
GameSession::~GameSession() { endGame(); }

std::unique_ptr<PlayedGame> GameSession::openGame() {
    forgetGame();
    forgetFaults();
    if (!options_.isOffScreen) {
        if (!GraphicsDevice::open({.title = "My Game"})) throw std::runtime_error("No window can be opened");
        return std::make_unique<WindowGame>(application_);
    }
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    // `tzset` makes the C library take up the new zone, so that local time off screen doesn't
    // depend on the machine's.
    setenv("TZ", "UTC", 1);
    tzset();
    return std::make_unique<FastGame>(application_, options_.time);
}

void GameSession::launch() {
    // `forgetGame` clears the listener, so each launch has to set it again.
    DesktopActivity::setPaymentListener([this](std::string_view key) { servers().game.confirmPayment(key); });
    if (options_.language) CLocalizable::getInstance()->setLanguage(*options_.language);
    if (!game_->start()) throw std::runtime_error("The game can't be launched");
}

void GameSession::endGame() {
    game_->awaitAnswers();
    forgetGame();
}

void GameSession::restart() {
    endGame();
    Settings::flush();
    launch();
}

bool GameSession::play(std::string_view lines) { return script_.play(lines, PROJECT_FOLDER "/tests/play/line"); }

std::vector<std::string> GameSession::complaints() {
    game_->awaitAnswers();
    // Reported before `forbiddenFaults` is read, so that these are among the faults it judges.
    for (const std::string& trouble : servers().idleTroubles()) reportFault(Fault::IdleTrouble, trouble);
    std::vector<std::string> lines = script_.forbiddenFaults();

    const Node* alert = game_->hasEnded() ? nullptr : CPopupManager::getInstance()->shownPopup();
    if (alert && !script_.hasExpected(alert))
        lines.push_back("the run ends under an alert that no line has expected: " + Screen::summary());
    return lines;
}
