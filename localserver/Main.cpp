/*
 * Runs the three local servers as a program of their own. It blocks the ending signals, reads the
 * options in pairs, starts the servers, gives them their troubles and sleeps until a signal comes.
 * It returns 0 after such a signal, 1 when the start throws, and 2 for options or troubles that
 * make no sense.
 */
#include "engine/base/Log.h"
#include "localserver/LocalServers.h"

#include <csignal>
#include <cstdlib>
#include <exception>

static const char usage[] =
    "Plays the game, chat and content server until it is interrupted.\n"
    "  --content FOLDER       the packs and lists to offer (build/pack/content)\n"
    "  --account FILE         keeps the player's account there\n"
    "  --port NUMBER          of the game server; the other two take the next ones (8080)\n"
    "  --trouble 'WHAT HOW'   spoils answers, as often as you like: 'resource_*.zip cut', 'VersionCheck result=10',\n"
    "                         '* delay=2'; see ./play --help";

int main(int count, char** arguments) {
    // Before the servers start their threads, so that only the wait below hears them.
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);

    LocalServers::Options options{.content = "build/pack/content", .port = 8080};
    std::vector<std::string> troubles;
    for (int i = 1; i < count; i += 2) {
        std::string_view option = arguments[i];
        // A last option without its value gets null here and so ends at the usage text.
        const char* value = i + 1 < count ? arguments[i + 1] : nullptr;
        if (value && option == "--content")
            options.content = value;
        else if (value && option == "--account")
            options.account = value;
        else if (value && option == "--port")
            options.port = static_cast<uint16_t>(std::atoi(value));
        else if (value && option == "--trouble")
            troubles.emplace_back(value);
        else
            return logLine("%s", usage), 2;
    }

    try {
        LocalServers servers(options);
        // Kept back until now, since only servers that exist can be told of a trouble.
        for (const std::string& trouble : troubles)
            if (!servers.disturb(trouble)) return logLine("'%s' makes no sense", trouble), 2;
        logLine("game server %s\nchat server %s\ncontent server %s", servers.game.address(), servers.chat.address(),
                servers.content.web.address());
        int signal = 0;
        // Takes the blocked signal instead of dying from it, so that leaving this block runs the
        // destructors, which join the server threads.
        sigwait(&ends, &signal);
    } catch (const std::exception& error) {
        return logLine("the servers can't start: %s", error.what()), 1;
    }
    return 0;
}
