#include "Classes/app/GameApplication.h"
#include "Classes/common/Singleton.h"
#include "device/JavaNatives.h"
#include "device/JavaText.h"
#include "engine/base/Log.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/Window.h"
#include "engine/scene/Director.h"
#include "engine/services/Audio.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"

#include <SDL.h>
#include <unistd.h>

#include <atomic>

namespace {

std::vector<std::string> textsOf(JNIEnv* env, jobjectArray array) {
    std::vector<std::string> texts;
    for (jsize i = 0, count = array ? env->GetArrayLength(array) : 0; i < count; ++i)
        texts.push_back(fromJava(env, static_cast<jstring>(env->GetObjectArrayElement(array, i))));
    return texts;
}

/// A phone throws the error stream away. Set before `JNI_OnLoad`, which may have something to say.
[[maybe_unused]] const bool logsToTheSystem = [] {
    setLogSink([](std::string_view line) { SDL_Log("%.*s", static_cast<int>(line.size()), line.data()); });
    return true;
}();

/// Plays the game on the calling thread, which becomes the engine's, and returns at its end; once in a process. The
/// game writes into the first folder, and looks in the others, in their order, for what came with the app. False when
/// it couldn't start, and at every further call.
bool play(const std::string& dataFolder, std::vector<std::string> resourceFolders) {
    if (!Files::createFolder(dataFolder) || access(dataFolder.c_str(), W_OK) != 0) {
        logLine("The game isn't started: it can't write into its data folder '%s'", dataFolder);
        return false;
    }
    static std::atomic<bool> hasBegun = false;
    if (hasBegun.exchange(true)) {
        logText("The game isn't started: it runs only once in a process");
        return false;
    }

    Files::setWritableFolder(dataFolder);
    Files::setSearchFolders(std::move(resourceFolders));
    Settings::open("settings.json");
    Deployment::load();

    GameApplication game;
    const bool hasRun = GraphicsDevice::open({}) && Window::run(game);

    // The game's objects must end on this thread, not on the one that ends the process.
    Settings::flush();
    Singletons::resetAll();
    Director::reset();
    Audio::shutDown();
    SDL_TLSCleanup();
    return hasRun;
}

}  // namespace

/// SDL's own activity calls it, by this name. Behind the program's name it gives what the app's `getArguments` answers:
/// the data folder and the resource folders. 0 when the game has run.
int SDL_main(int count, char* arguments[]) {
    if (count < 3) {
        logText("The game isn't started: getArguments must name the data folder and the resource folders");
        return 1;
    }
    return play(arguments[1], {arguments + 2, arguments + count}) ? 0 : 1;
}

/// `native boolean runGame(String dataFolder, String[] resourceFolders)`, for a program without SDL's activity
NATIVE_ANSWERING(jboolean, runGame)(JNIEnv* env, jobject, jstring dataFolder, jobjectArray resourceFolders) {
    return play(fromJava(env, dataFolder), textsOf(env, resourceFolders));
}
