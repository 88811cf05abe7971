#pragma once

#include "Classes/app/GameApplication.h"
#include "desktop/script/PlayedGame.h"
#include "desktop/script/ScriptPlayer.h"
#include "desktop/session/Installation.h"

#include <memory>

/// The whole game on this machine, from its launch to its end: with the sample pack, servers of its own and a player of
/// scripts. `./play`, tests and benchmarks all play it so; one at a time.
///
///     GameSession session({.account = "Veteran"});
///     session.launch();
///     if (!session.play("include ToTheTitle.play")) logText(session.script().failure());
///     session.game().frame();
class GameSession {
public:
    /// Throws a `std::runtime_error` when the options can't be followed.
    explicit GameSession(PlayOptions options);
    ~GameSession();

    void launch();
    /// Ends the game and launches it again. The device and the servers keep what they have stored.
    void restart();

    /// Lines of a script, which may include those of tests/play.
    bool play(std::string_view lines);
    /// What has gone wrong in the whole run, although no line has failed on it. For its end.
    std::vector<std::string> complaints();

    PlayedGame& game() { return *game_; }
    ScriptPlayer& script() { return script_; }
    LocalServers& servers() { return installation_.servers; }
    const std::string& dataFolder() const { return installation_.data.path(); }

private:
    std::unique_ptr<PlayedGame> openGame();
    void endGame();

    const PlayOptions options_;
    GameApplication application_;
    const std::unique_ptr<PlayedGame> game_;
    Installation installation_;
    ScriptPlayer script_;
};
