#include "desktop/session/GameCommands.h"

#include "Classes/app/GameStatus.h"
#include "Classes/data/state/CGlobalData.h"
#include "desktop/session/Agreement.h"
#include "desktop/session/BattleCommands.h"
#include "desktop/session/GameSession.h"
#include "engine/data/Format.h"
#include "localserver/account/AccountText.h"

#include <cstdlib>

namespace {

using Arguments = ScriptPlayer::Arguments;
using Command = ScriptPlayer::Command;
using Failure = ScriptPlayer::Failure;

/// The first word and the rest.
std::pair<std::string, std::string> twoParts(const Arguments& arguments) {
    const std::string& text = arguments.text;
    const size_t space = text.find(' ');
    if (space == std::string::npos) throw Failure(formatted("what about '%s'?", text));
    return {text.substr(0, space), text.substr(text.find_first_not_of(' ', space))};
}

/// `wanted` is the very text, or ">5", "<5" or "none".
bool isAsWanted(const Value& value, const std::string& wanted) {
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
    CGlobalData::getInstance()->PushStatus(static_cast<VillageStatus>(static_cast<int>(arguments.numbers[0])));
}

void trouble(GameSession& session, const Arguments& arguments) {
    if (!session.servers().disturb(arguments.text))
        throw Failure(formatted("there is no trouble '%s'", arguments.text));
}

void restart(GameSession& session, const Arguments&) { session.restart(); }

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
    {"open", 1, openInVillage},
    {"phase", 1, phase},
    {"restart", 0, restart, Command::Needs::Nothing},
    {"trouble", Command::text, trouble, Command::Needs::Nothing},
};

}  // namespace

void addGameCommands(GameSession& session) {
    for (const auto& [name, numbers, play, needs] : commands)
        session.script().add({name, numbers, std::bind_front(play, std::ref(session)), needs});
    addBattleCommands(session);
}
