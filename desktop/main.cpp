#include "Classes/app/GameApplication.h"
#include "Classes/common/texts/CLocalizable.h"
#include "desktop/Installation.h"
#include "desktop/script/PlayedGame.h"
#include "desktop/script/ScriptPlayer.h"
#include "engine/base/Log.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/scene/Director.h"
#include "engine/services/Audio.h"

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <memory>
#include <optional>
#include <sstream>

namespace {

constexpr char usage[] =
    "Opens the game, with local servers of its own.\n"
    "  --script FILE          plays by a script: see desktop/script/ScriptPlayer.h. Then the game is yours,\n"
    "                         unless the script quits\n"
    "  --offscreen            without a window, as fast as it goes; needs a script\n"
    "  --out FOLDER           where the script's pictures and lists go (here)\n"
    "  --data FOLDER          settings and downloads (play-data); a new folder makes a first launch\n"
    "  --language NUMBER      0 English, 1 Korean, 2 Japanese, 3 Chinese, 4 Spanish, 5 Portuguese, 6 Indonesian,\n"
    "                         7 German, 8 French\n"
    "  --trouble 'WHAT HOW'   spoils answers of the servers: see localserver/LocalServers.h";

struct Options {
    bool isOffScreen = false;
    std::string script;
    std::string out = ".";
    std::string data = PROJECT_FOLDER "/play-data";
    std::optional<Language> language = {};
    std::vector<std::string> troubles;
};

/// False when they make no sense.
bool read(const std::vector<std::string>& arguments, Options& options) {
    const std::pair<std::string_view, std::string*> texts[] = {
        {"--script", &options.script}, {"--out", &options.out}, {"--data", &options.data}};
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string& option = arguments[i];
        if (option == "--offscreen") {
            options.isOffScreen = true;
            continue;
        }
        if (++i == arguments.size()) return false;
        const std::string& value = arguments[i];
        auto text = std::ranges::find(texts, option, &std::pair<std::string_view, std::string*>::first);
        if (text != std::end(texts))
            *text->second = value;
        else if (option == "--trouble")
            options.troubles.push_back(value);
        else if (option == "--language" && value.size() == 1 && value[0] >= '0' && value[0] <= '8')
            options.language = static_cast<Language>(value[0] - '0');
        else
            return false;
    }
    return !options.isOffScreen || !options.script.empty();
}

bool playScript(PlayedGame& game, const Options& options) {
    std::ifstream file(options.script);
    if (!file) return expect(false, options.script + " can't be read");
    std::ostringstream script;
    script << file.rdbuf();
    return ScriptPlayer(game, options.out).play(script.str(), options.script);
}

bool play(const Options& options) {
    GameApplication game;
    std::unique_ptr<PlayedGame> played;
    if (options.isOffScreen)
        played = std::make_unique<FastGame>(game);
    else if (GraphicsDevice::open({.title = "My Game"}))
        played = std::make_unique<WindowGame>(game);
    else
        return false;

    Installation installation(PROJECT_FOLDER "/build/pack", options.data);
    for (const std::string& trouble : options.troubles)
        if (!installation.servers.disturb(trouble)) return expect(false, "no such trouble: " + trouble);
    if (options.language) CLocalizable::getInstance()->setLanguage(*options.language);

    bool isFine = played->start() && (options.script.empty() || playScript(*played, options));
    // After a script the window is the player's.
    while (isFine && !options.isOffScreen && !played->hasEnded()) played->frame();
    if (std::string pace = played->pace(); !pace.empty()) logLine("%s", pace);
    Director::reset();
    Audio::shutDown();
    return isFine;
}

}  // namespace

int main(int count, char** values) {
    Options options;
    if (!read({values + 1, values + count}, options)) return logLine("%s", usage), 2;
    if (options.isOffScreen) setenv("SDL_AUDIODRIVER", "dummy", 1);
    bool isFine = play(options);
    for (const std::string& missing : missingResources()) logLine("missing: %s", missing);
    return isFine && missingResources().empty() ? 0 : 1;
}
