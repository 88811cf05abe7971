/*
 * Starts a real Java machine inside the test process and drives the activity through JNI in both
 * directions. Going out, the free calls reach Java methods, which note their name and arguments
 * until takeCalls fetches them. Coming in, reports from Java wait until Director steps a frame and
 * then reach the installed ActivityReports. The machine is started once and shared, so each test
 * must leave the activity in working order for the next.
 */
#include "device/ActivityCalls.h"
#include "device/ActivityReports.h"
#include "device/JavaActivity.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"
#include "tests/support/TestFolder.h"

#include <gtest/gtest.h>
#include <thread>

// Declared here so that JNI_OnLoad_game can hand the call on to the game's own entry.
extern "C" jint JNI_OnLoad(JavaVM* machine, void* reserved);

/// Java calls this when the activity loads the library "game" and finds it built into the program.
extern "C" JNIEXPORT jint JNICALL JNI_OnLoad_game(JavaVM* machine, void* reserved) {
    JNI_OnLoad(machine, reserved);
    // For a library built into the program Java accepts only version 1.8 or later as the answer
    // and otherwise treats the library as not loaded.
    return JNI_VERSION_1_8;
}

namespace {

/// Starts Java once and loads the activity, which puts itself in place as on a phone.
void startJava() {
    // HotSpot allows one machine in a process, so the first test creates it and the later ones
    // find env set and return at once.
    static JNIEnv* env = nullptr;
    if (env) return;
    // A small heap, so that references which are never given back soon fill it.
    JavaVMOption options[] = {{const_cast<char*>("-Djava.class.path=" JAVA_CLASSES), nullptr},
                              {const_cast<char*>("-Xmx32m"), nullptr},
                              {const_cast<char*>("-XX:+UseSerialGC"), nullptr}};
    JavaVMInitArgs arguments{JNI_VERSION_1_8, std::size(options), options, JNI_FALSE};
    JavaVM* machine = nullptr;
    ASSERT_EQ(JNI_CreateJavaVM(&machine, reinterpret_cast<void**>(&env), &arguments), JNI_OK);
    // Finding the class has to be enough to load the library and thereby install a JavaActivity,
    // which the last line of this function checks.
    env->FindClass(kJNIPakage);
    // Prints the Java stack trace and clears the exception, so that a failure of the assertion
    // below comes with its cause.
    if (env->ExceptionCheck()) env->ExceptionDescribe();
    ASSERT_NE(dynamic_cast<JavaActivity*>(&Activity::current()), nullptr);
}

class JavaActivityTest : public testing::Test {
protected:
    void SetUp() override {
        startJava();
        // The sink writes into a member of this fixture, so TearDown must remove it before the
        // fixture is destroyed.
        setLogSink([this](std::string_view line) { log.append(line).append("\n"); });
        // Throws away what the start or an earlier test left noted, so that the next calls()
        // answers only for this test.
        calls();
    }
    void TearDown() override {
        setLogSink({});
        Director::reset();
    }

    // Returns the calls noted since the last time and forgets them. A call is written as the name
    // of its Java method, followed by each noted argument after a bar, such as cc_login|1.
    static std::string calls() { return callJNI_String_Void_Method("takeCalls"); }

    std::string log;
};

TEST_F(JavaActivityTest, EveryCallReachesItsMethodWithItsArguments) {
    // The expected text begins with the name on the Java side, which may differ from the C++ one:
    // getFreeSpace reaches freeMemory and ga_sendView reaches sendView. The call is a plain
    // function pointer, so the lambdas cannot capture anything.
    struct Case {
        const char* expected;
        void (*call)();
    };
    // Korean text and the castle test the conversion of strings. JNI's own modified UTF-8 writes
    // such an emoji as two surrogates of three bytes each, where the game's UTF-8 has four bytes,
    // so passing the bytes straight through would garble it.
    const Case cases[] = {
        {"kakao_login", [] { kakao_login(); }},
        {"kakao_logout", [] { kakao_logout(); }},
        {"checkKakaoOpen", [] { EXPECT_TRUE(checkKakaoOpen()); }},
        {"kakao_unlink", [] { kakao_unlink(); }},
        {"cc_login|1", [] { cc_login(1); }},
        {"cc_logout", [] { cc_logout(); }},
        {"check_cc_login", [] { EXPECT_TRUE(check_cc_login()); }},
        {"cc_exit", [] { cc_exit(); }},
        {"googlePlay_signIn", [] { googlePlay_signIn(); }},
        {"googlePlay_signOut", [] { googlePlay_signOut(); }},
        {"checkGooglePlaySignIn", [] { EXPECT_TRUE(checkGooglePlaySignIn()); }},
        {"facebookLogin", [] { facebook_login(); }},
        {"facebookLogout", [] { facebook_logout(); }},
        {"checkFacebookLogin", [] { EXPECT_TRUE(checkFacebookLogin()); }},
        {"getSnsID", [] { EXPECT_EQ(getSnsID(), "player@🏰"); }},
        {"dasquin_login|0", [] { dasquin_login(0); }},
        {"dasquin_logout", [] { dasquin_logout(); }},
        {"check_dasquin_login", [] { EXPECT_TRUE(check_dasquin_login()); }},
        {"dasquin_GetPNCode", [] { EXPECT_EQ(dasquin_GetPNCode(), "code"); }},
        {"dasquin_GetTime", [] { EXPECT_EQ(dasquin_GetTime(), "time"); }},
        {"dasquin_GetCK", [] { EXPECT_EQ(dasquin_GetCK(), "check"); }},
        {"dasquin_GetPassport", [] { EXPECT_EQ(dasquin_GetPassport(), "passport"); }},
        {"dasquin_HideFloatButton", [] { dasquin_HideFloatButton(); }},
        {"dasquin_Apply|id|server", [] { dasquin_Apply("id", "server"); }},
        {"dasquin_RoleLogin|id|이름 🏰|7|server", [] { dasquin_RoleLogin("id", "이름 🏰", "7", "server"); }},
        {"dasquin_AddTutorialCompletion|id|server", [] { dasquin_AddTutorialCompletion("id", "server"); }},
        {"dasquin_SetLevelUp|12", [] { dasquin_SetLevelUp(12); }},
        {"dasquin_StartPurchase|key|gem|7|server", [] { dasquin_StartPurchase("key", "gem", "7", "server"); }},
        {"IAP_On", [] { IAP_On(); }},
        {"getIapType", [] { EXPECT_EQ(getIapType(), 0); }},
        {"iap_buy|key|gem", [] { iap_buy("key", "gem"); }},
        {"iap_consume|gem", [] { iap_consume("gem"); }},
        {"sendView|shop", [] { ga_sendView("shop"); }},
        {"sendEvent|a|b|c", [] { ga_sendEvent("a", "b", "c"); }},
        {"adbrix_setUserID|user|en", [] { adbrix_setUserID("user", "en"); }},
        {"adbrix_cohort|age|3", [] { adbrix_cohort("age", "3"); }},
        {"adbrix_purchase|order|gem|990", [] { adbrix_purchase("order", "gem", "990"); }},
        {"adbrix_pushOn", [] { adbrix_pushOn(); }},
        {"adbrix_pushOff", [] { adbrix_pushOff(); }},
        {"adbrix_showPopup", [] { adbrix_showPopup(); }},
        {"adbrix_end", [] { adbrix_end(); }},
        {"showAchievements", [] { GP_showAchievements(); }},
        {"unLockAchievement_count|4", [] { GP_unLockAchievement_count(4); }},
        {"openIndicate", [] { openIndicate("Please wait"); }},
        {"closeIndicate", [] { closeIndicate(); }},
        {"showDownloadBar", [] { showDownloadBar(); }},
        {"hideDownloadBar", [] { hideDownloadBar(); }},
        {"updateDownloadBar|half|-1", [] { updateDownloadBar("half", -1); }},
        {"getAppPackageType", [] { EXPECT_EQ(getAppPackageType(), 0); }},
        {"getPermissionOK", [] { EXPECT_TRUE(getPermissionOK()); }},
        {"setSplashVol|30", [] { setSplashVol(30); }},
        {"freeMemory", [] { EXPECT_EQ(getFreeSpace(), 5000); }},
        {"getUUID", [] { EXPECT_EQ(getUUID(), "device"); }},
        {"checkNewDevicePushID", [] { EXPECT_TRUE(checkNewDevicePushID()); }},
        {"getDevicePushID", [] { EXPECT_EQ(getDevicePushID(), "push"); }},
        {"getClipBoard", [] { EXPECT_EQ(getClipBoard(), "clip"); }},
    };
    for (const Case& each : cases) {
        each.call();
        // Since calls() also empties the list, each comparison sees exactly one call, and a call
        // that reached Java twice would fail here.
        EXPECT_EQ(calls(), each.expected);
    }
    EXPECT_EQ(log, "");
}

TEST_F(JavaActivityTest, MissingAndFailingMethodsAnswerNothingAndLeaveJavaWhole) {
    EXPECT_FALSE(callJNI_Bool_Void_Method("missing"));
    EXPECT_EQ(callJNI_Int_Void_Method("missing"), 0);
    EXPECT_EQ(callJNI_Long_Void_Method("missing"), 0);
    EXPECT_EQ(callJNI_String_Void_Method("missing"), "");
    // A null from Java becomes an empty string, the same answer as for a missing method.
    EXPECT_EQ(callJNI_String_Void_Method("answerNull"), "");
    EXPECT_EQ(callJNI_Int_Void_Method("answerNumber"), -7);
    Activity::current().sendMessage("missing", "a secret");
    EXPECT_EQ(log, "");

    callJNI_Void_String_Int_Method("missing", "a secret", 1);
    callJNI_Void_String_String_String_Method("missing", "a secret", "", "");
    // Both methods are missing, but the two calls leave a single entry in the log, and the text
    // passed to them is not in it.
    EXPECT_EQ(log, "Void_Int_String_Method -> no 2\nno method\n");

    // While an exception is pending, most JNI functions must not be called. The throw therefore
    // has to be cleared within the call and answered with 0, and getUUID below shows that Java can
    // still be used.
    EXPECT_EQ(callJNI_Int_Void_Method("throwUp"), 0);
    EXPECT_EQ(log.find("secret"), std::string::npos);
    EXPECT_EQ(getUUID(), "device");
}

TEST_F(JavaActivityTest, WithoutAnActivityCallsAreSkipped) {
    // Makes the activity go away until requestReturn. Meanwhile the calls answer as if their
    // method were missing: an empty string, false or nothing.
    Activity::current().sendMessage("requestLeave", "");
    EXPECT_EQ(getUUID(), "");
    EXPECT_FALSE(getPermissionOK());
    updateDownloadBar("half", 50);
    dasquin_RoleLogin("id", "name", "7", "server");
    // Number 1 stands for a missing activity, where the test above gets number 2 for a missing
    // method. Of the calls made here only updateDownloadBar leaves an entry.
    EXPECT_EQ(log, "Void_Int_String_Method -> no 1\nno activityObj\n");
    // This message gets through although there is no activity, so sendMessage does not depend on
    // one. The return is also needed by the tests that follow, as they share the machine.
    Activity::current().sendMessage("requestReturn", "");
    EXPECT_EQ(getUUID(), "device");
}

TEST_F(JavaActivityTest, DeviceMessagesArriveWithTheirText) {
    // The JSON is passed on as plain text, so its quotes, brackets and Unicode characters must
    // arrive unchanged.
    Activity::current().sendMessage("requestAddBannerNotificationList", R"([["Enc_1","성","🏰","60"]])");
    EXPECT_EQ(calls(), R"(requestAddBannerNotificationList|[["Enc_1","성","🏰","60"]])");
}

TEST_F(JavaActivityTest, TheActivityWritesIntoTheGamesSettings) {
    TestFolder folder;
    Settings::open(folder / "settings.json");
    callJNI_Void_Void_Method("beginPurchase");
    // Opening the file again reads what is on the disk, so the flag is found only if the call from
    // Java has already saved it.
    Settings::open(folder / "settings.json");
    EXPECT_TRUE(Settings::getBool("isPurchasingDasQuin")) << "also when the app has ended meanwhile";
    // The folder ends with this test, so the settings must not go on using a file in it.
    Settings::open("");
}

TEST_F(JavaActivityTest, CallsGiveTheirReferencesBack) {
    // Two texts of 10'000 characters in 2'500 rounds make 50 million characters, at least 50 MB in
    // Java. That is more than the heap of 32 MB, so the rounds only succeed if the strings of
    // earlier ones can be collected.
    const std::string text(10'000, 'x');
    for (int i = 0; i < 2'500; ++i) {
        iap_buy(text, text);
        // Empties the notes in Java, which would otherwise hold on to the texts and fill the heap
        // by themselves.
        calls();
    }
    EXPECT_EQ(getUUID(), "device");
}

/// Notes every report, as one line each.
class Recorder : public ActivityReports {
public:
    explicit Recorder(std::string& heard) : heard_(heard) {}

    void afterLogin() override { note("afterLogin"); }
    void loginFailed() override { note("loginFailed"); }
    void afterLogout() override { note("afterLogout"); }
    void afterDasQuinLogin() override { note("afterDasQuinLogin"); }
    void afterUCLogin() override { note("afterUCLogin"); }
    void initIapPrice() override { note("initIapPrice"); }
    void setIapPrice(const std::string& a, const std::string& b) override { note("setIapPrice", {a, b}); }
    void reqIapAuth(const std::string& a, const std::string& b, const std::string& c, const std::string& d,
                    const std::string& e) override {
        note("reqIapAuth", {a, b, c, d, e});
    }
    void setReceiptData(const std::string& a) override { note("setReceiptData", {a}); }
    void afterBuy(const std::string& a, const std::string& b, const std::string& c, const std::string& d) override {
        note("afterBuy", {a, b, c, d});
    }
    void payProduct(int32_t a) override { note("payProduct", {std::to_string(a)}); }
    void afterDasQuinIAPBuy() override { note("afterDasQuinIAPBuy"); }
    void afterUCIAPBuy() override { note("afterUCIAPBuy"); }
    void iapError() override { note("iapError"); }
    void remainPopup() override { note("remainPopup"); }
    void iapFail() override { note("iapFail"); }
    void closeNoticePopup() override { note("closeNoticePopup"); }
    void setPopupAction(const std::string& a) override { note("setPopupAction", {a}); }
    void permissionAlert() override { note("permissionAlert"); }
    void startIntro() override { note("startIntro"); }
    void reconnectNetwork(int32_t a) override { note("reconnectNetwork", {std::to_string(a)}); }
    void sendDeviceMessage(const std::string& a) override { note("sendDeviceMessage", {a}); }

private:
    // Builds a line such as payProduct|0. An empty argument still gets its bar, so
    // afterBuy||app||transaction has an empty first and third one.
    void note(std::string name, const std::vector<std::string>& arguments = {}) {
        EXPECT_EQ(std::this_thread::get_id(), thread_);
        for (const std::string& argument : arguments) name += "|" + argument;
        heard_ += name + "\n";
    }

    std::string& heard_;
    // Taken when the recorder is built, which is on the thread of the test. As note expects each
    // report on this same thread, heard_ needs no lock.
    std::thread::id thread_ = std::this_thread::get_id();
};

TEST_F(JavaActivityTest, ReportsFromAnyThreadReachTheGameInTheNextFrame) {
    std::string heard;
    ActivityReports::use(std::make_unique<Recorder>(heard));
    // Must be set before reportAll, because Java asks for the key during that call.
    ActivityReports::setKey("public key");

    callJNI_Void_Void_Method("reportAll");
    // The key is answered at once, within the call, whereas the reports wait for the frame.
    EXPECT_EQ(calls(), "getKey|public key");
    EXPECT_EQ(heard, "");
    Director::step(0);
    // One frame delivers all the waiting reports, in the order in which Java made them.
    EXPECT_EQ(heard,
              "afterLogin\nloginFailed\nafterLogout\nafterDasQuinLogin\nafterUCLogin\ninitIapPrice\n"
              "setIapPrice|qdrv_gold_0|₩1,200\nreqIapAuth|key|receipt|signature|qdrv_gold_0|order\n"
              "setReceiptData|receipt\nafterBuy||app||transaction\npayProduct|0\nafterDasQuinIAPBuy\n"
              "afterUCIAPBuy\niapError\nremainPopup\niapFail\n"
              "closeNoticePopup\nsetPopupAction|shop_event\npermissionAlert\nstartIntro\nreconnectNetwork|3\n"
              "sendDeviceMessage|성 🏰\n");
    // The recorder refers to the local string heard and must be gone before it.
    ActivityReports::use(nullptr);
}

}  // namespace
