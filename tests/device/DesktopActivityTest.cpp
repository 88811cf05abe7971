/*
 * Runs the free device calls, such as getUUID and dasquin_login, against a DesktopActivity put in
 * place with Activity::use. The fixture empties the settings first, and the tests then steer the
 * activity through settings and platform functions. Answers to signing in and out come back
 * through the installed ActivityReports once Director has stepped a frame.
 */
#include "device/DesktopActivity.h"

#include "device/ActivityCalls.h"
#include "device/ActivityReports.h"
#include "engine/services/Platform.h"
#include "engine/services/Settings.h"
#include "tests/support/EngineTest.h"

#include <memory>

namespace {

class DesktopActivityTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        Settings::clear();
        Activity::use(std::make_unique<DesktopActivity>());
    }
    void TearDown() override {
        // The Reports of the sign-in test refer to a string local to its body, which has ended by
        // now, so they must not stay installed.
        ActivityReports::use(nullptr);
        EngineTest::TearDown();
    }
};

TEST_F(DesktopActivityTest, IsADeviceWithoutAStore) {
    EXPECT_TRUE(getPermissionOK());
    EXPECT_EQ(getAppPackageType(), 0);
    EXPECT_GT(getFreeSpace(), 0);
    // Read as bytes the bound is 1 GiB, which a disk with more free room would exceed; read as
    // megabytes it is 1 PiB.
    EXPECT_LT(getFreeSpace(), 1 << 30) << "megabytes, not bytes";
    EXPECT_EQ(getDevicePushID(), "");
    EXPECT_FALSE(checkGooglePlaySignIn());
    iap_buy("key", "product");

    const std::string id = getUUID();
    EXPECT_GE(id.size(), 16);
    // Only the activity is replaced while the settings stay, so an ID kept merely in the old
    // object would differ here.
    Activity::use(std::make_unique<DesktopActivity>());
    EXPECT_EQ(getUUID(), id) << "the same after the next start";

    EXPECT_EQ(getClipBoard(), "");
    Platform::Functions functions;
    functions.clipboard = [] { return "coupon"; };
    Platform::install(functions);
    EXPECT_EQ(getClipBoard(), "coupon");
    Platform::install({});
}

TEST_F(DesktopActivityTest, SignsInWithAStoredAccountAndOut) {
    struct Reports : ActivityReports {
        explicit Reports(std::string& heard) : heard(heard) {}
        void afterLogin() override { heard += "in " + getSnsID() + " "; }
        void afterLogout() override { heard += "out " + getSnsID(); }
        std::string& heard;
    };
    std::string heard;
    ActivityReports::use(std::make_unique<Reports>(heard));

    Settings::set("desktop.account", "arthur");
    // The account is stored, but until dasquin_login nobody is signed in.
    EXPECT_EQ(getSnsID(), "");
    dasquin_login(0);
    EXPECT_EQ(heard, "") << "answers in the next frame";
    Director::step(0);
    EXPECT_TRUE(check_dasquin_login());
    dasquin_logout();
    Director::step(0);
    EXPECT_FALSE(check_dasquin_login());
    // Nothing follows "out " because the ID is already empty when afterLogout is reported.
    EXPECT_EQ(heard, "in arthur out ");

    Settings::set("desktop.account", "art");
    dasquin_login(1);
    // The stored name has three letters, yet the ID must have at least five, and it is there
    // before the next frame.
    EXPECT_GE(getSnsID().size(), 5);
}

TEST_F(DesktopActivityTest, TheBusyIndicatorIsShownOnceWhateverTheScene) {
    openIndicate("Please wait");
    openIndicate("Please wait a little longer");
    // The indicator hangs on the top node and not in the scene, so a change of scene must neither
    // remove nor double it.
    Director::replaceScene(Scene::create());
    frames(2);
    EXPECT_EQ(Director::topNode()->children().size(), 1);
    closeIndicate();
    closeIndicate();
    EXPECT_TRUE(Director::topNode()->children().empty());
}

TEST_F(DesktopActivityTest, TheDownloadBarComesAndGoes) {
    updateDownloadBar("nothing to update", 5);
    showDownloadBar();
    // The values 250 and -1 lie outside 0 to 100 and must leave the one bar standing.
    for (int percent : {0, 1, 50, 100, 250, -1}) updateDownloadBar("Downloading", percent);
    frames(1);
    EXPECT_EQ(Director::topNode()->children().size(), 1);
    hideDownloadBar();
    hideDownloadBar();
    EXPECT_TRUE(Director::topNode()->children().empty());
}

}  // namespace
