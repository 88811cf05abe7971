#include "Classes/app/GameApplication.h"
#include "Classes/common/Singleton.h"
#include "device/JavaNatives.h"
#include "device/JavaText.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/Window.h"
#include "engine/scene/Director.h"
#include "engine/services/Audio.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"

#include <SDL.h>

#include <atomic>

namespace {

std::vector<std::string> textsOf(JNIEnv* env, jobjectArray array) {
    std::vector<std::string> texts;
    for (jsize i = 0, count = array ? env->GetArrayLength(array) : 0; i < count; ++i)
        texts.push_back(fromJava(env, static_cast<jstring>(env->GetObjectArrayElement(array, i))));
    return texts;
}

}  // namespace

/// `native boolean runGame(String dataFolder, String[] resourceFolders)`
///
/// Plays the game on the calling thread, which becomes the engine's, and returns at its end; once in a process. The
/// game writes into the first folder, and looks in the others, in their order, for what came with the app. False when
/// it couldn't start, and at every further call.
NATIVE_ANSWERING(jboolean, runGame)(JNIEnv* env, jobject, jstring dataFolder, jobjectArray resourceFolders) {
    static std::atomic<bool> hasBegun = false;
    if (hasBegun.exchange(true)) return false;

    Files::setWritableFolder(fromJava(env, dataFolder));
    Files::setSearchFolders(textsOf(env, resourceFolders));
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
