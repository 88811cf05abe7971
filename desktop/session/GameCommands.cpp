/*
 * Turns lines of a script into acts on the running game and into checks on it and its servers.
 * `addGameCommands` binds each function of the table to the session and hands it to the script
 * player, then has the battle and tutorial commands added. Checks poll through `waitUntil` and
 * throw a `Failure` that says what was found instead. Those that look at the server's side first
 * let open requests run out, since the server learns through them what the game has done.
 */
#include "desktop/session/GameCommands.h"

#include "Classes/app/GameStatus.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "desktop/session/Agreement.h"
#include "desktop/session/BattleCommands.h"
#include "desktop/session/GameSession.h"
#include "desktop/session/RestlessPlayer.h"
#include "desktop/session/TutorialCommands.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"
#include "localserver/account/AccountText.h"

#include <algorithm>
#include <cstdlib>
#include <optional>

namespace {

using Arguments = ScriptPlayer::Arguments;
using Command = ScriptPlayer::Command;
using Failure = ScriptPlayer::Failure;

/// The first word and the rest.
std::pair<std::string, std::string> twoParts(const Arguments& arguments) {
    // Spaces between the two parts are skipped, later ones stay: "gold  a b" gives "gold" and "a
    // b".
    const std::string& text = arguments.text;
    const size_t space = text.find(' ');
    if (space == std::string::npos) throw Failure(formatted("what about '%s'?", text));
    return {text.substr(0, space), text.substr(text.find_first_not_of(' ', space))};
}

/// `wanted` is the very text, or ">5", "<5" or "none".
bool isAsWanted(const Value& value, const std::string& wanted) {
    // None is settled first, so a missing value meets neither "<5" nor ">5". Both bounds are
    // strict: 5 fails ">5" and 6 meets it. Without a sign the texts must be equal, so a value
    // written as "5" doesn't match "5.0".
    if (value.isNone()) return wanted == "none";
    if (wanted.starts_with('>')) return value.toDouble() > std::atof(&wanted[1]);
    if (wanted.starts_with('<')) return value.toDouble() < std::atof(&wanted[1]);
    return value.toText() == wanted;
}

/// For a line "WHAT VALUE".
void awaitValue(GameSession& session, const Arguments& arguments, const std::function<Value(const std::string&)>& of) {
    const auto [what, wanted] = twoParts(arguments);
    if (session.script().waitUntil([&] { return isAsWanted(of(what), wanted); })) return;
    const Value value = of(what);
    throw Failure(formatted("%s is %s, not %s", what, value.isNone() ? "none" : value.toText(), wanted));
}

/// Until the requests that wait for their turn have been answered, so that the server knows what the game has done.
void letRequestsEnd(GameSession& session) {
    constexpr int quietFrames = 5;
    // Starting at -1 keeps the first look from counting as quiet. With counts of 7, 8, 8, 8, 8, 8,
    // 8 the seventh look ends the wait, as five in a row have found nothing new; one more request
    // sets `quiet` back to 0. Should the wait run out, the caller still goes on to its own check.
    session.script().waitUntil([&, asked = -1, quiet = 0]() mutable {
        const int now = session.servers().game.web.timesAsked("*");
        quiet = std::exchange(asked, now) == now ? quiet + 1 : 0;
        return quiet == quietFrames;
    });
}

void account(GameSession& session, const Arguments& arguments) {
    letRequestsEnd(session);
    awaitValue(session, arguments,
               [&](const std::string& path) { return Server::valueAt(session.servers().game.account(), path); });
}

void asked(GameSession& session, const Arguments& arguments) {
    letRequestsEnd(session);
    awaitValue(session, arguments, [&](const std::string& where) { return session.servers().timesAsked(where); });
}

void agree(GameSession& session, const Arguments&) {
    letRequestsEnd(session);
    std::vector<std::string> lines;
    // `lines` is filled anew at each look, so after a failed wait it holds the differences of the
    // last one for the message.
    if (session.script().waitUntil(
            [&] { return (lines = disagreements(session.servers().game.accountData())).empty(); }))
        return;
    std::string message = "the game and the server differ";
    for (const std::string& line : lines) message += "\n  " + line;
    throw Failure(message);
}

void phase(GameSession& session, const Arguments& arguments) {
    const int wanted = static_cast<int>(arguments.numbers[0]);
    if (!session.script().waitUntil([&] { return GameStatus == wanted; }))
        throw Failure(formatted("the phase is %d, not %d", GameStatus, wanted));
}

void openInVillage(GameSession&, const Arguments& arguments) {
    game().PushStatus(static_cast<VillageStatus>(static_cast<int>(arguments.numbers[0])));
}

/// A point of the screen where a finger reaches the building, and neither a button nor its neighbour.
std::optional<Vec2> freeSpotOn(const CObjectManager& building, const kelMorWorldLayer& map) {
    std::vector<Rect> buttons;
    Director::runningScene()->forEach([&](Node& node) {
        if (dynamic_cast<MenuItem*>(&node) && node.isVisibleWithParents()) buttons.push_back(node.worldBox());
    });
    const Rect box = building.worldBox();
    // Tries up to twelve spots, beginning in the middle and a fifth of the height up: for a box at
    // 100, 50 that is 200 wide and 100 high, the first is 200, 70. The map must name this very
    // building for the spot, so one where a neighbour takes the touch is passed over.
    for (float up : {0.2f, 0.1f, 0.3f, 0.5f})
        for (float across : {0.5f, 0.3f, 0.7f}) {
            const Vec2 spot{box.x + box.width * across, box.y + box.height * up};
            if (map.isTouchBuilding(spot) == &building &&
                std::ranges::none_of(buttons, [&](const Rect& button) { return button.contains(spot); }))
                return spot;
        }
    return {};
}

void tapBuilding(GameSession& session, const Arguments& arguments) {
    const int id = static_cast<int>(arguments.numbers[0]);
    const auto building = std::ranges::find(game().buildings, id, &CObjectManager::objectId);
    if (!game().worldLayer || building == game().buildings.end())
        throw Failure(formatted("there is no building %d", id));
    // Holds the building through the frames below, in which the game may let go of it.
    const RefPtr<CObjectManager> wanted = *building;

    game().worldLayer->MoveFouces(wanted->mapCell, kelMorWorldLayer::Zoom::Keep, 0);
    session.script().frames(0.1);
    std::optional<Vec2> spot;
    // The spot is sought anew at each look, because moving the map moves the building's box on the
    // screen. The touch then uses the last one found.
    if (!session.script().waitUntil([&] {
            return game().worldLayer->getTouch() && (spot = freeSpotOn(*wanted, *game().worldLayer.get())).has_value();
        }))
        throw Failure(formatted("building %d can't be touched", id));
    // A frame after each half lets the game see the finger down before it is lifted.
    for (auto finger : {Input::touchBegan, Input::touchEnded}) {
        finger(0, *spot);
        session.script().frame();
    }
}

void openOffice(GameSession& session, const Arguments& arguments) {
    kelMorGameScene* village = game().gameScene;
    if (!village || !game().officeLayer) throw Failure("there is no village");
    village->openType(kelMorGameScene::OpenType::Popup);
    Office::office().initBG(static_cast<OfficeView>(static_cast<int>(arguments.numbers[0])));
    session.script().waitUntil([] { return Office::office().screen() != nullptr; });
}

// Turns a missing office into a failure of the script's line, so that callers can use the
// reference without a check.
kelMorOfficeLayer& villageOffice() {
    kelMorOfficeLayer* office = game().officeLayer;
    if (!office) throw Failure("there is no village");
    return *office;
}

void pressOfficeButton(GameSession&, const Arguments& arguments) {
    villageOffice().press(static_cast<OfficeButton>(static_cast<int>(arguments.numbers[0])));
}

void officeView(GameSession& session, const Arguments& arguments) {
    const int wanted = static_cast<int>(arguments.numbers[0]);
    auto isShown = [wanted, &office = villageOffice()] {
        // A matching `viewId` isn't enough: a screen must exist too, except for `None`, which
        // counts as shown without one.
        return static_cast<int>(office.viewId) == wanted && (office.screen() || office.viewId == OfficeView::None);
    };
    if (!session.script().waitUntil(isShown))
        throw Failure(formatted("the office's view is %d, not %d", static_cast<int>(villageOffice().viewId), wanted));
}

void trouble(GameSession& session, const Arguments& arguments) {
    if (!session.servers().disturb(arguments.text))
        throw Failure(formatted("there is no trouble '%s'", arguments.text));
}

void calm(GameSession& session, const Arguments&) { session.servers().endTroubles(); }

void restart(GameSession& session, const Arguments&) { session.restart(); }

// One row of the table. `play` is a plain function pointer, which lets the table be `constexpr`;
// the session is bound to it later. A row that names no `needs` asks for a running game, as all
// but `calm`, `restart` and `trouble` do.
struct GameCommand {
    std::string_view name;
    int numbers;  // that follow it, or `Command::text`
    void (*play)(GameSession&, const Arguments&);
    Command::Needs needs = Command::Needs::RunningGame;
};

// Each is described in desktop/help.txt.
constexpr GameCommand commands[] = {
    {"account", Command::text, account},
    {"agree", 0, agree},
    {"asked", Command::text, asked},
    {"building", 1, tapBuilding},
    {"button", 1, pressOfficeButton},
    {"calm", 0, calm, Command::Needs::Nothing},
    {"office", 1, openOffice},
    {"view", 1, officeView},
    {"open", 1, openInVillage},
    {"phase", 1, phase},
    {"random", Command::text, playAtRandom},
    {"restart", 0, restart, Command::Needs::Nothing},
    {"trouble", Command::text, trouble, Command::Needs::Nothing},
};

}  // namespace

void addGameCommands(GameSession& session) {
    // `std::ref` binds the session itself and not a copy, so it must outlive the commands. It
    // does, as the player that holds them is its member.
    for (const auto& [name, numbers, play, needs] : commands)
        session.script().add({name, numbers, std::bind_front(play, std::ref(session)), needs});
    addBattleCommands(session);
    addTutorialCommands(session);
}
