/*
 * Plays the game by itself from a seed. RandomPlayer does the playing and asks the overrides here
 * what it can't know of this game: what home is, whether a lesson leads, which names leave a
 * screen or confirm something. Its hooks before a press, before a wait and on coming home send
 * script lines that cause troubles, hurry battles or restart the game. Two flags carry what one
 * hook knows to another: `mayLoseSession_` excuses a lost session, and `areApart_` asks for a new
 * login at the next homecoming. Whatever breaks a rule of the game throws a `Failure`.
 */
#include "desktop/session/RestlessPlayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/intro/IntroScene.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/wire/Command.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/map/BuildingPlacement.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "desktop/script/RandomPlayer.h"
#include "desktop/script/Screen.h"
#include "desktop/session/GameSession.h"
#include "device/ReceiptStore.h"
#include "engine/scene/Director.h"
#include "engine/ui/EditBox.h"

#include <algorithm>
#include <span>
#include <sstream>

namespace {

using Failure = ScriptPlayer::Failure;

/// After so many seconds in the background the game asks for a restart.
constexpr int longAbsence = 300;

// Parts of names, compared with case, which is why "Close" and "close" both stand here. "OK" and
// "Confirm" are also among the confirming words, so that such a button counts as both.
constexpr std::string_view exitWords[] = {"Close", "close", "Cancel", "OK",   "Back",  "Leave",
                                          "Home",  "Skip",  "GiveUp", "Talk", "Pause", "Confirm"};
constexpr std::string_view confirmingWords[] = {"OK",   "Confirm", "Pay",      "Buy",   "Make",   "Start",
                                                "Save", "Compose", "Exchange", "Claim", "Receive"};
/// Those that the game survives come more often: the others cost a login.
constexpr std::string_view troubles[] = {
    "delay=0.5", "delay=1",  "delay=1",  "delay=2",  "delay=2",   "delay=4",    "delay=4",    "delay=8",
    "result=1",  "result=1", "result=2", "result=3", "result=99", "result=202", "result=739", "result=800",
    "result=4",  "refuse",   "close",    "silence",  "cut",       "garble",     "status=500", "result=104",
};
// For content and chat. It has no "result=" order: those go out with a pattern of their own, in
// makeTrouble().
constexpr std::string_view lineTroubles[] = {"delay=1", "delay=8", "refuse", "close", "cut", "garble", "status=500"};
// An entry that stands twice is picked twice as often, here the archives.
constexpr std::string_view contentFiles[] = {
    "PLQ_CDN_CHECK.json", "PLQ_CDN_WHITE_LIST.json", "LOCAL_RES.json", "list.json", "*.txt", "*.zip", "*.zip"};
/// See `ChatServer`.
constexpr std::string_view chatOrders[] = {"/say Hello", "/say %s%n <b>{", "/notice Hello", "/draw"};
constexpr std::string_view chatTroubles[] = {"/drop", "/drop", "/deaf", "/kick"};

/// Whether one of the words is in a target's own name, behind that of its screen.
bool isCalled(std::string_view name, std::span<const std::string_view> words) {
    // Leaves "/Skip" of "CTutorialLayer/Skip", so that a word in the screen's name doesn't count.
    // Names have to come as screen, slash, target.
    name.remove_prefix(name.find('/'));
    return std::ranges::any_of(words, [&](std::string_view word) { return name.find(word) != name.npos; });
}

class RestlessPlayer : public RandomPlayer {
public:
    // With Sound servers a lost session that no long absence explains is a failure. With Troubled
    // ones he orders the faults himself, and a loss is no news.
    enum class Servers { Sound, Troubled };

    // The requests are counted now, so that tally() can leave out what the script sent before him.
    // One player in three may skip the tutorial, for the whole run. That draw can stand in the
    // initializer list because the base with its seed is built first; another draw before it would
    // change what a seed plays.
    RestlessPlayer(GameSession& session, uint32_t seed, Servers servers)
        : RandomPlayer(session.script(), session.game(), seed),
          session_(session),
          servers_(servers),
          earlierRequests_(session.servers().game.web.requests().size()),
          skipsTutorial_(oneIn(3)) {}

private:
    // Also notes gains, since a look at the game between two presses may be the last before a
    // building is finished.
    bool isHome() override {
        noteUnreportedGains();
        return !isBusy() && (isAtTitle() || isInRestingVillage());
    }
    bool isBusy() const override { return CPlatform::getInstance()->isShowing(); }

    // Zero when nothing leads him, and also below an open popup, which has to be dealt with first.
    // In the phases listed the answer is the number of the phase itself, elsewhere the step of the
    // running tutorial.
    int lesson() const override {
        if (CPopupManager::getInstance()->isShowPopup()) return 0;
        for (G_STATUS led : {G_STATUS_NEW_USER, G_STATUS_NICKNAME, G_STATUS_NICKNAME_REFUSED, G_STATUS_CIVIL_CHOICE,
                             G_STATUS_PROLOGUE, G_STATUS_PROLOGUE_PREVIEW, G_STATUS_PREVIEW_END})
            if (GameStatus == led) return led;
        return game().gameScene && game().tutorialInfo->isRunning ? game().tutorialInfo->step : 0;
    }

    // Compares the exact type, so a class derived from CObjectManager gets no name here. Ids from
    // 4000 to 4999 share the name "decoration", for 4012 / 1000 is 4; an id of 2003 becomes "2003
    // building".
    std::string ownTarget(const Node& node) const override {
        if (typeid(node) != typeid(CObjectManager)) return "";
        const int id = static_cast<const CObjectManager&>(node).objectId();
        return id / 1000 == 4 ? "decoration" : formatted("%d building", id);
    }

    bool isExit(std::string_view name) const override { return isCalled(name, exitWords); }
    bool confirms(std::string_view name) const override { return isCalled(name, confirmingWords); }

    // Matches the beginning of the name, so whatever follows "Skip" on that layer is shunned too.
    bool shuns(std::string_view name) const override {
        return !skipsTutorial_ && name.starts_with("CTutorialLayer/Skip");
    }

    // Only the box "MessageBox" gets chat orders, and one time in three it too gets an ordinary
    // word. The other two thirds are all chat orders with sound servers; with troubled ones they
    // are halved, which leaves a third for orders and a third for troubles. Needs a box that is
    // being edited.
    std::string_view word() override {
        if (EditBox::edited()->name() != "MessageBox" || oneIn(3)) return RandomPlayer::word();
        if (servers_ == Servers::Sound || oneIn(2)) return pick(chatOrders);
        troubleChat();  // for the line that takes the place of this one
        return pick(chatTroubles);
    }

    std::string whereabouts() const override {
        const kelMorGameScene* village = game().gameScene;
        return formatted("in phase %d with back code %d%s%s%s", GameStatus, static_cast<int>(backKey().checkSubSeq()),
                         backKey().ignoresKey() ? ", the back key locked" : "",
                         village && village->isScreenOpen() ? ", a screen open" : "",
                         game().worldLayer && !game().worldLayer->getTouch() ? ", the map at rest" : "");
    }

    // The check for a lost session comes first, so that he stops before a new trouble or another
    // press blurs the cause.
    void beforePress() override {
        if (game().networkErrorFlag && !mayLoseSession_ && servers_ == Servers::Sound)
            throw Failure("the game has lost its session, although nothing has gone wrong");
        checkPayments();
        // The excuse ends when the game loads again without an error. If it stayed, one long
        // absence would hide each later loss of the session.
        if (GameStatus == G_STATUS_LOADING && !game().networkErrorFlag) mayLoseSession_ = false;
        // The two draws are independent, so one press may bring both. Content is troubled only
        // while the intro runs, hence the better odds of one in 15.
        if (servers_ == Servers::Troubled && oneIn(60)) makeTrouble();
        if (servers_ == Servers::Troubled && IntroScene::running() && oneIn(15)) troubleContent();
        noteUnreportedGains();
        hurryBattle();
    }

    /// No command tells the server of a stage won in the tutorial's chapter, nor of a mystery building or a decoration
    /// that is finished. Both give experience.
    void noteUnreportedGains() {
        // With the tutorial running, stage 4 of chapter 0 is a lesson and leaves the flag alone.
        // Stage 6 sets it, and so does stage 4 once the tutorial is over.
        constexpr int lastLessonStage = 5;
        const CStageInfo& stage = *game().stageInfo;
        const bool isLesson = game().tutorialInfo->isRunning && stage.stageNumber <= lastLessonStage;
        // Set while the battle is still on, whether or not it will be won: at worst that costs a
        // login too many. `|=` keeps what an earlier call has noted until cameHome() takes it.
        areApart_ |= game().battleScene && stage.chapter == 0 && !isLesson;
        // Noted while it is being built, since nothing here would tell of the end. The ids 2001 to
        // 5000 count, 2000 doesn't.
        for (const auto* list : {&game().buildings, &game().decorations})
            for (const CObjectManager* building : *list)
                areApart_ |= building->isRising() && building->objectId() > 2000 && building->objectId() <= 5000;
    }

    void beforeWaiting() override {
        // A "silence" from troubleContent() could otherwise keep him waiting.
        if (session_.servers().content.web.heldBack() > 0 && oneIn(10)) line("calm");
        // He pays in his bank's app, or loses patience.
        if (CWebClient::getInstance()->purchase.isAwaited && oneIn(8))
            oneIn(3) ? line("restart") : goAway(1 + below(2 * longAbsence));
    }

    // The excuse is noted before he leaves, for the loss may show as soon as he is back. 300
    // seconds are enough for it, 299 are not.
    void goAway(int seconds) override {
        mayLoseSession_ |= seconds >= longAbsence;
        RandomPlayer::goAway(seconds);
    }

    // With troubled servers two homecomings in three end early and leave `areApart_` as it is for
    // a later one. The last always goes on to the new login, so that a run ends with the
    // comparison.
    void cameHome(bool isLastTime) override {
        if (servers_ == Servers::Troubled) {
            line("calm");
            if (!isLastTime && !oneIn(3)) return;
            areApart_ = true;  // by a refused report that no screen waits for
        }
        // Cleared before the login, not after it: a gain noted on the way in then stays for the
        // next homecoming.
        if (std::exchange(areApart_, false)) {
            // Ordered before the restart, so that the login itself meets the trouble. The "calm"
            // behind the login clears the rest before anything is compared.
            if (servers_ == Servers::Troubled && oneIn(2)) oneIn(2) ? troubleContent() : troubleChat();
            line("restart");
            logIn();
            line("calm");
        }
        // Not in a lesson, nor when the login has ended at the title: "agree" waits for a village
        // at rest, after any known gap has been closed above.
        if (lesson() == 0 && isInRestingVillage()) line("agree");
        checkPayments();
    }

    std::string tally() const override {
        std::map<std::string_view, int> sent;
        // Each named command starts at 0, or those never sent would be missing from the list. The
        // keys only view the names, which have to outlive the map.
        for (const CommandInfo& command : allCommands())
            if (!command.name.empty()) sent[command.name] = 0;
        // Held in a variable because the span below only points into it.
        const std::vector<WebServer::Request> requests = session_.servers().game.web.requests();
        // A command is what follows the last slash of the path. Without a slash `rfind` gives
        // npos, and npos + 1 is 0, so the whole path is looked up. Paths that name no command are
        // passed over.
        for (const WebServer::Request& request : std::span(requests).subspan(earlierRequests_))
            if (auto known = sent.find(request.path.substr(request.path.rfind('/') + 1)); known != sent.end())
                ++known->second;
        std::string text = RandomPlayer::tally();
        for (const auto& [name, times] : sent)
            text += times > 0 ? formatted("sent %d %s\n", times, name) : formatted("never sent %s\n", name);
        return text;
    }

    /// What is paid is delivered, or the store still has it.
    void checkPayments() {
        // Deliveries are noted as "order " and the number. A purchase still open is left out,
        // since it can yet be delivered.
        const std::vector<std::string> delivered = session_.servers().game.accountData().redeemed;
        for (const ReceiptStore::Purchase& purchase : ReceiptStore::purchases())
            if (!purchase.isOpen() && !std::ranges::count(delivered, "order " + purchase.order()))
                throw Failure(formatted("a payment is lost: the store has closed %s of %s, which was never delivered",
                                        purchase.order(), purchase.product));
    }

    // Being visible isn't enough: something above may take the touch, so the middle of the button
    // has to be reached. Without a root the answer is false, and callers needn't check for a
    // scene.
    bool canPress(Node* root, std::string_view name) {
        Node* button = root ? root->findBelow(name) : nullptr;
        return button && button->isVisibleWithParents() && reaches(*button, button->worldBox().middle());
    }

    bool isAtTitle() { return !game().gameScene && canPress(Director::runningScene(), "LoginButton"); }

    /// Nothing is open, and map, buttons and back key all answer.
    bool isInRestingVillage() {
        // The scene is checked here because the lines below use it, and the map that belongs to
        // it, without asking again.
        if (GameStatus != G_STATUS_VILLAGE || game().isVisiting || game().networkErrorFlag || !game().gameScene)
            return false;
        if (game().gameScene->isScreenOpen() || backKey().checkSubSeq() != BackCode::None || backKey().ignoresKey())
            return false;
        kelMorWorldLayer& map = *game().worldLayer;
        return map.getTouch() && !map.placement().isPlacing() && canPress(game().uiLayer, "SettingsButton");
    }

    // Does nothing more when goHome() ends in the village. After the press he may land at the
    // title again, if the login was troubled; that counts as home too.
    void logIn() {
        goHome();
        if (!isAtTitle()) return;
        line("press LoginButton");
        line("wait 2");
        goHome();
    }

    /// For the next request, whichever that is.
    void makeTrouble() {
        const std::string_view how = pick(troubles);
        line("trouble %s %s x1", how.starts_with("result") ? "*" : "/*/kelmoor/*", how);
    }

    void troubleContent() {
        const std::string_view file = pick(contentFiles);
        // One in eight is a "silence", which `lineTroubles` leaves out; beforeWaiting() sends the
        // "calm" that ends it.
        line("trouble %s %s x1", file, oneIn(8) ? "silence" : pick(lineTroubles));
    }

    /// For the next tries to connect.
    void troubleChat() {
        const std::string_view how = pick(lineTroubles);
        line("trouble / %s x%d", how, 1 + below(5));
    }

    /// Left to him, few battles would come to their end.
    void hurryBattle() {
        const kelMorBattleScene* battle = game().battleScene;
        // Both the battle's own status and the phase of the game have to say that the fight is on.
        // The second draw comes only when the first fails: "timeup" has a chance of 7/8 · 1/40,
        // about 2 in 100 presses.
        if (!battle || battle->battleStatus != BattleStatus::Play || GameStatus != G_STATUS_BATTLE) return;
        if (oneIn(8))
            line("strike");
        else if (oneIn(40))
            line("timeup");
    }

    GameSession& session_;
    const Servers servers_;
    const size_t earlierRequests_;  // not his
    const bool skipsTutorial_;
    bool mayLoseSession_ = false;
    /// Game and server, until the next login.
    bool areApart_ = false;
};

}  // namespace

void playAtRandom(GameSession& session, const ScriptPlayer::Arguments& arguments) {
    std::istringstream words(arguments.text);
    uint32_t seed = 0;
    int presses = 0;
    // "7 200 troubled" gives seed 7, 200 presses and troubled servers. Without a third word `rest`
    // stays empty, which stands for sound ones.
    if (!(words >> seed >> presses)) throw Failure("random takes a seed and a number of presses");
    std::string rest;
    if (words >> rest && rest != "troubled") throw Failure(formatted("what about '%s'?", rest));
    using enum RestlessPlayer::Servers;
    RestlessPlayer(session, seed, rest.empty() ? Sound : Troubled).play(presses);
    session.servers().endTroubles();  // also when he ends in a lesson
}
