/*
 * Starts a game session from the command line, plays a script in it if one is given, and then
 * keeps a visible window running until the game ends. Off the screen it stops after the script.
 * The result becomes the exit code: 0 for success, 1 for a failed script or complaints, 2 for a
 * `std::runtime_error`, such as one thrown while the options are read.
 */
#include "desktop/session/GameSession.h"
#include "engine/base/Log.h"
#include "engine/services/Files.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>

namespace {

/// The terminal is left to the faults.
void logToFile(const std::string& path) {
    std::cerr << "The game's log goes to " << path << '\n';
    // A stream can't be copied, so the sink shares it by pointer. `std::endl` flushes each line,
    // which keeps the log complete up to a crash.
    setLogSink([file = std::make_shared<std::ofstream>(path)](std::string_view line) { *file << line << std::endl; });
    setFaultSink([](std::string_view fault) { std::cerr << fault << '\n'; });
}

bool playScript(GameSession& session, const std::string& script) {
    const std::string file = std::filesystem::absolute(script);
    const bool isPlayed = session.script().play(Files::read(file), file);
    if (std::string pace = session.game().pace(); !pace.empty()) logText(pace);
    // Collected even when the script has failed, so that both kinds of trouble are printed; either
    // one makes the result false.
    const std::vector<std::string> complaints = session.complaints();
    for (const std::string& complaint : complaints) std::cerr << "FAULT: " << complaint << '\n';
    if (!isPlayed) std::cerr << "FAILED: " << session.script().failure() << '\n';
    return isPlayed && complaints.empty();
}

bool play(const PlayOptions& options) {
    GameSession session(options);
    if (!options.isOffScreen) logToFile(session.dataFolder() + "/log.txt");
    session.launch();
    if (!options.script.empty() && !playScript(session, options.script)) return false;
    // After a script the window is the player's.
    while (!options.isOffScreen && !session.game().hasEnded()) session.game().frame();
    return true;
}

}  // namespace

int main(int count, char** values) {
    const std::vector<std::string> arguments(values + 1, values + count);
    if (std::ranges::count(arguments, "--help")) {
        std::cout << Files::read(PROJECT_FOLDER "/desktop/help.txt");
        return 0;
    }
    try {
        return play(PlayOptions::read(arguments)) ? 0 : 1;
    } catch (const std::runtime_error& mistake) {
        std::cerr << mistake.what() << '\n';
        return 2;
    }
}
