#include "engine/base/Geometry.h"
#include "engine/data/Documents.h"
#include "engine/services/Files.h"
#include "localserver/LocalServers.h"
#include "tests/support/TestFolder.h"

#include <SDL.h>
#include <dlfcn.h>
#include <gtest/gtest.h>
#include <jni.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <future>
#include <thread>

namespace {

using namespace std::chrono_literals;

/// The app, as far as the system sees it: Java with the activity, which has only what docs/app.md calls necessary, and
/// a queue of touches. The game runs in real time, and only once in a process.
class App {
public:
    App() {
        JavaVMOption options[] = {{const_cast<char*>("-Djava.class.path=" JAVA_CLASSES), nullptr},
                                  {const_cast<char*>("-Djava.library.path=" LIBRARY_FOLDER), nullptr},
                                  {const_cast<char*>("-XX:+UseSerialGC"), nullptr}};
        JavaVMInitArgs arguments{JNI_VERSION_1_8, std::size(options), options, JNI_FALSE};
        JNIEnv* env = nullptr;
        EXPECT_EQ(JNI_CreateJavaVM(&machine_, reinterpret_cast<void**>(&env), &arguments), JNI_OK);
        env->FindClass(activityClass);
        if (env->ExceptionCheck()) env->ExceptionDescribe();

        Value deployment = readJson(Files::read(PACK_FOLDER "/app/deployment.json"));
        deployment.set("contentServer", servers.content.web.address());
        deployment.set("chatServer", servers.chat.address());
        folder_.write("app/deployment.json", writeJson(deployment));
        EXPECT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0) << SDL_GetError();
    }

    /// The first is for the game's data, the others hold its resources.
    std::vector<std::string> folders() const { return {folder_ / "data", folder_ / "app", PACK_FOLDER "/app"}; }
    /// As SDL's own activity does it: the program's name stands before what the app gives.
    std::future<bool> callMain(std::vector<std::string> arguments) const {
        return onJavasThread([arguments](JNIEnv*) mutable {
            void* library = dlopen(LIBRARY_FOLDER "/libgame.so", RTLD_NOW | RTLD_GLOBAL);
            auto* function = reinterpret_cast<SDL_main_func>(dlsym(library, "SDL_main"));
            EXPECT_TRUE(function);
            arguments.insert(arguments.begin(), "app_process");
            std::vector<char*> pointers;
            for (std::string& argument : arguments) pointers.push_back(argument.data());
            pointers.push_back(nullptr);
            return function && function(static_cast<int>(arguments.size()), pointers.data()) == 0;
        });
    }
    /// As an activity without SDL does it.
    std::future<bool> callRunGame() const {
        return onJavasThread([folders = folders()](JNIEnv* env) {
            const jclass type = env->FindClass(activityClass);
            const jobject activity = env->AllocObject(type);
            const jobjectArray resources = env->NewObjectArray(2, env->FindClass("java/lang/String"), nullptr);
            for (int i : {0, 1}) env->SetObjectArrayElement(resources, i, env->NewStringUTF(folders[i + 1].c_str()));
            const jmethodID runGame = env->GetMethodID(type, "runGame", "(Ljava/lang/String;[Ljava/lang/String;)Z");
            return env->CallBooleanMethod(activity, runGame, env->NewStringUTF(folders[0].c_str()), resources) != 0;
        });
    }
    static void quit() {
        SDL_Event quit{.type = SDL_QUIT};
        SDL_PushEvent(&quit);
    }

    /// Waits for a command that the game sends, or a file that it asks for. Meanwhile the player touches these places.
    bool isAsked(const char* what, const std::vector<Vec2>& touched = {}) const {
        return comesTrue([&] { return servers.timesAsked(what) > 0; }, touched);
    }
    static bool comesTrue(const std::function<bool()>& condition, const std::vector<Vec2>& touched) {
        for (size_t waits = 0; waits < 400; ++waits) {
            if (condition()) return true;
            if (!touched.empty()) touch(touched[waits % touched.size()]);
            std::this_thread::sleep_for(500ms);
        }
        return false;
    }

    LocalServers servers{{.content = PACK_FOLDER "/content"}};

private:
    static constexpr const char* activityClass = "org/kelmor/game/GameActivity";

    static void touch(Vec2 place) {
        for (auto type : {SDL_FINGERDOWN, SDL_FINGERUP}) {
            SDL_Event touch{.type = type};
            touch.tfinger.x = place.x / 1280;
            touch.tfinger.y = 1 - place.y / 720;
            SDL_PushEvent(&touch);
        }
    }
    std::future<bool> onJavasThread(std::function<bool(JNIEnv*)> work) const {
        return std::async(std::launch::async, [machine = machine_, work = std::move(work)] {
            JNIEnv* env = nullptr;
            machine->AttachCurrentThread(reinterpret_cast<void**>(&env), nullptr);
            const bool result = work(env);
            machine->DetachCurrentThread();
            return result;
        });
    }

    TestFolder folder_;
    JavaVM* machine_ = nullptr;
};

// Comes first, for a process with a Java machine can't make another one.
TEST(LibraryTest, AnActivityWithoutSdlPlaysTheGame) {
    auto play = [] {
        App app;
        std::future<bool> hasRun = app.callRunGame();
        EXPECT_TRUE(app.isAsked("PLQ_CDN_CHECK.json"));
        App::quit();
        EXPECT_TRUE(hasRun.get());
    };
    EXPECT_EXIT((play(), std::exit(HasFailure())), testing::ExitedWithCode(0), "");
}

TEST(LibraryTest, TheActivityLeadsThePlayerToHisVillageAndSellsToHim) {
    constexpr Vec2 okButton{640, 205}, titleText{640, 140}, cashButton{747, 681}, buyButton{647, 106};
    App app;
    ASSERT_TRUE(app.servers.game.loadSample("Veteran"));
    EXPECT_FALSE(app.callMain({}).get()) << "without its folders";
    EXPECT_FALSE(app.callMain({"/dev/null/data", PACK_FOLDER "/app"}).get()) << "without a place for its data";
    std::future<bool> hasRun = app.callMain(app.folders());

    EXPECT_TRUE(app.isAsked("resource_*.zip", {okButton}));
    EXPECT_TRUE(app.isAsked("AuthLogin", {titleText}));
    EXPECT_FALSE(app.callRunGame().get()) << "a second call, while the game runs";
    EXPECT_TRUE(app.isAsked("GetArmyGradeUpRetryInfo")) << "as soon as nothing covers the village";

    // The store sells the same thing again only after it has heard that the first one was delivered.
    constexpr int bought = 300;
    auto cash = [&] { return app.servers.game.account()["cash"].toInt(); };
    const int enough = cash() + 2 * bought;
    // When the first touch comes too early, another selects a building. Then the cash button takes two.
    EXPECT_TRUE(App::comesTrue([&] { return cash() >= enough; }, {cashButton, cashButton, buyButton, okButton}));
    App::quit();
    EXPECT_TRUE(hasRun.get());
    for (const WebServer::Request& request : app.servers.content.web.requests())
        EXPECT_TRUE(request.path.starts_with("/V1/")) << request.path;
}

TEST(LibraryExportsTest, AreTheLoadingTheStartAndTheCallbacksOnly) {
    const std::string prefix = "Java_org_kelmor_game_GameActivity_";
    std::vector<std::string> expected{"JNI_OnLoad", "SDL_main"};
    for (const char* method :
         {"runGame",         "afterLogin",  "loginFailed",      "afterLogout",        "afterDasQuinLogin",
          "afterUCLogin",    "getKey",      "initIapPrice",     "setIapPrice",        "reqIapAuth",
          "setReceiptData",  "afterBuy",    "payProduct",       "afterDasQuinIAPBuy", "afterUCIAPBuy",
          "iapError",        "remainPopup", "iapFail",          "closeNoticePopup",   "setPopupAction",
          "permissionAlert", "startIntro",  "reconnectNetwork", "sendDeviceMessage"})
        expected.push_back(prefix + method);

    FILE* list = popen("nm --dynamic --defined-only --just-symbols '" LIBRARY_FOLDER "/libgame.so'", "r");
    ASSERT_TRUE(list);
    std::vector<std::string> exported;
    for (char name[1000]; std::fscanf(list, "%999s", name) == 1;) exported.push_back(name);
    pclose(list);
    std::ranges::sort(expected);
    std::ranges::sort(exported);
    EXPECT_EQ(exported, expected);
}

}  // namespace
