#include "engine/data/Documents.h"
#include "engine/services/Files.h"
#include "localserver/LocalServers.h"
#include "tests/support/TestFolder.h"

#include <SDL.h>
#include <gtest/gtest.h>
#include <jni.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <thread>

namespace {

using namespace std::chrono_literals;

/// The app, as far as the system sees it: Java with the activity, and a queue of touches. The game runs in real time.
class LibraryTest : public testing::Test {
protected:
    void launch() {
        JavaVMOption options[] = {{const_cast<char*>("-Djava.class.path=" JAVA_CLASSES), nullptr},
                                  {const_cast<char*>("-Djava.library.path=" LIBRARY_FOLDER), nullptr},
                                  {const_cast<char*>("-XX:+UseSerialGC"), nullptr}};
        JavaVMInitArgs arguments{JNI_VERSION_1_8, std::size(options), options, JNI_FALSE};
        JavaVM* machine = nullptr;
        ASSERT_EQ(JNI_CreateJavaVM(&machine, reinterpret_cast<void**>(&env_), &arguments), JNI_OK);
        activity_ = env_->FindClass("org/kelmor/game/PlayingActivity");
        if (env_->ExceptionCheck()) env_->ExceptionDescribe();
        ASSERT_TRUE(activity_);

        // This app brings all packs along.
        servers.content.change("list.json", "fileCount", 0);
        for (const char* sizes : {"sizeList", "sizeListForSound"})
            servers.content.change("list.json", sizes, Value::list());
        Value deployment = readJson(Files::read(PACK_FOLDER "/app/deployment.json"));
        deployment.set("contentServer", servers.content.web.address());
        deployment.set("chatServer", servers.chat.address());
        folder_.write("app/deployment.json", writeJson(deployment));

        ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0) << SDL_GetError();
        const std::string folders = folder_ / "data:" + folder_ / "app:" PACK_FOLDER "/packs:" PACK_FOLDER "/app";
        env_->CallStaticVoidMethod(activity_, env_->GetStaticMethodID(activity_, "start", "(Ljava/lang/String;)V"),
                                   env_->NewStringUTF(folders.c_str()));
    }

    void TearDown() override {
        if (!activity_) return;
        SDL_Event quit{.type = SDL_QUIT};
        SDL_PushEvent(&quit);
        EXPECT_TRUE(happens("returned true"));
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
    bool hasHappened(const char* event) {
        const jmethodID method = env_->GetStaticMethodID(activity_, "hasHappened", "(Ljava/lang/String;)Z");
        return env_->CallStaticBooleanMethod(activity_, method, env_->NewStringUTF(event));
    }
    bool happens(const char* event) {
        return comesTrue([&] { return hasHappened(event); });
    }

    LocalServers servers{{.content = PACK_FOLDER "/content"}};

private:
    TestFolder folder_;
    JNIEnv* env_ = nullptr;
    jclass activity_ = nullptr;
};

TEST_F(LibraryTest, TheActivityLoadsItAndPlaysTheGame) {
    ASSERT_TRUE(servers.game.loadSample("Veteran"));
    servers.content.change("PLQ_CDN_CHECK.json", "isShowNotice", true);
    ASSERT_NO_FATAL_FAILURE(launch());
    ASSERT_TRUE(happens("returned false")) << "a second call, while the game runs";
    ASSERT_TRUE(happens("view TITLE"));
    ASSERT_TRUE(happens("signed in"));
    ASSERT_TRUE(comesTrue([this] {
        touchTheMiddle();
        return servers.timesAsked("VersionCheck") > 0;
    }));
    // The game asks for the notice when it has loaded the account and turns to the village.
    ASSERT_TRUE(happens("notice"));
    EXPECT_EQ(servers.timesAsked("AuthLogin"), 1);
    EXPECT_TRUE(happens("view FARM"));
}

TEST(LibraryExportsTest, AreTheLoadingTheStartAndTheCallbacksOnly) {
    const std::string prefix = "Java_org_kelmor_game_GameActivity_";
    std::vector<std::string> expected{"JNI_OnLoad"};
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
