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

/// The app, as far as the system sees it: Java with the activity, and a queue of touches. The game runs in real time,
/// and only once in a process.
class App {
public:
    App() {
        JavaVMOption options[] = {{const_cast<char*>("-Djava.class.path=" JAVA_CLASSES), nullptr},
                                  {const_cast<char*>("-Djava.library.path=" LIBRARY_FOLDER), nullptr},
                                  {const_cast<char*>("-XX:+UseSerialGC"), nullptr}};
        JavaVMInitArgs arguments{JNI_VERSION_1_8, std::size(options), options, JNI_FALSE};
        EXPECT_EQ(JNI_CreateJavaVM(&machine_, reinterpret_cast<void**>(&env_), &arguments), JNI_OK);
        activity_ = env_->FindClass("org/kelmor/game/PlayingActivity");
        if (env_->ExceptionCheck()) env_->ExceptionDescribe();

        // This app brings all packs along.
        servers.content.change("list.json", "fileCount", 0);
        for (const char* sizes : {"sizeList", "sizeListForSound"})
            servers.content.change("list.json", sizes, Value::list());
        Value deployment = readJson(Files::read(PACK_FOLDER "/app/deployment.json"));
        deployment.set("contentServer", servers.content.web.address());
        deployment.set("chatServer", servers.chat.address());
        folder_.write("app/deployment.json", writeJson(deployment));
        EXPECT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0) << SDL_GetError();
    }

    /// The first is for the game's data, the others hold its resources.
    std::vector<std::string> folders() const {
        return {folder_ / "data", folder_ / "app", PACK_FOLDER "/packs", PACK_FOLDER "/app"};
    }
    /// As SDL's own activity does it, on a thread of Java's: the program's name stands before what the app gives.
    std::future<bool> callMain(std::vector<std::string> arguments) {
        return std::async(std::launch::async, [this, arguments]() mutable {
            JNIEnv* env = nullptr;
            machine_->AttachCurrentThread(reinterpret_cast<void**>(&env), nullptr);
            void* library = dlopen(LIBRARY_FOLDER "/libgame.so", RTLD_NOW | RTLD_GLOBAL);
            auto* function = reinterpret_cast<SDL_main_func>(dlsym(library, "SDL_main"));
            EXPECT_TRUE(function);
            arguments.insert(arguments.begin(), "app_process");
            std::vector<char*> pointers;
            for (std::string& argument : arguments) pointers.push_back(argument.data());
            pointers.push_back(nullptr);
            const int result = function ? function(static_cast<int>(arguments.size()), pointers.data()) : -1;
            machine_->DetachCurrentThread();
            return result == 0;
        });
    }
    void callRunGame() {
        std::string texts;
        for (const std::string& folder : folders()) texts += folder + ':';
        env_->CallStaticVoidMethod(activity_,
                                   env_->GetStaticMethodID(activity_, "callRunGame", "(Ljava/lang/String;)V"),
                                   env_->NewStringUTF(texts.c_str()));
    }
    static void quit() {
        SDL_Event quit{.type = SDL_QUIT};
        SDL_PushEvent(&quit);
    }

    static void touchTheMiddle() {
        for (auto type : {SDL_FINGERDOWN, SDL_FINGERUP}) {
            SDL_Event touch{.type = type};
            touch.tfinger.x = touch.tfinger.y = 0.5f;
            SDL_PushEvent(&touch);
        }
    }
    static bool comesTrue(const std::function<bool()>& condition) {
        for (auto end = std::chrono::steady_clock::now() + 90s; !condition(); std::this_thread::sleep_for(200ms))
            if (std::chrono::steady_clock::now() > end) return false;
        return true;
    }
    /// An event of PlayingActivity.java.
    bool happens(const char* event) {
        const jmethodID method = env_->GetStaticMethodID(activity_, "hasHappened", "(Ljava/lang/String;)Z");
        return comesTrue([&] { return env_->CallStaticBooleanMethod(activity_, method, env_->NewStringUTF(event)); });
    }

    LocalServers servers{{.content = PACK_FOLDER "/content"}};

private:
    TestFolder folder_;
    JavaVM* machine_ = nullptr;
    JNIEnv* env_ = nullptr;
    jclass activity_ = nullptr;
};

// Comes first, for a process with a Java machine can't make another one.
TEST(LibraryTest, AnActivityWithoutSdlPlaysTheGame) {
    auto play = [] {
        App app;
        app.callRunGame();
        EXPECT_TRUE(app.happens("view TITLE"));
        App::quit();
        EXPECT_TRUE(app.happens("returned true"));
    };
    EXPECT_EXIT((play(), std::exit(HasFailure())), testing::ExitedWithCode(0), "");
}

TEST(LibraryTest, TheActivityLoadsItAndPlaysTheGame) {
    App app;
    ASSERT_TRUE(app.servers.game.loadSample("Veteran"));
    app.servers.content.change("PLQ_CDN_CHECK.json", "isShowNotice", true);
    EXPECT_FALSE(app.callMain({}).get()) << "without its folders";
    EXPECT_FALSE(app.callMain({"/dev/null/data", PACK_FOLDER "/app"}).get()) << "without a place for its data";
    std::future<bool> hasRun = app.callMain(app.folders());
    EXPECT_TRUE(app.happens("view TITLE"));
    app.callRunGame();
    EXPECT_TRUE(app.happens("returned false")) << "a second call, while the game runs";
    EXPECT_TRUE(app.happens("signed in"));
    EXPECT_TRUE(app.comesTrue([&] {
        App::touchTheMiddle();
        return app.servers.timesAsked("VersionCheck") > 0;
    }));
    // The game asks for the notice when it has loaded the account and turns to the village.
    EXPECT_TRUE(app.happens("notice"));
    EXPECT_EQ(app.servers.timesAsked("AuthLogin"), 1);
    EXPECT_TRUE(app.happens("view FARM"));
    App::quit();
    EXPECT_TRUE(hasRun.get());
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
