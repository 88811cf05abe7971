/*
 * Covers signing in through a publisher's channel at two levels. The first fixture calls the
 * channel layer and the reports directly and looks at the calls to the phone, the stored settings
 * and the requests to the server. The second plays the whole game with a phone whose signed-in
 * account the test changes at will, with or without a report to the game. Together they check who
 * gets logged in, when the player is asked again, and what sends a running game back to the title.
 */
#include "Classes/app/GameReports.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "device/ActivityReports.h"
#include "device/DesktopActivity.h"
#include "engine/services/Settings.h"
#include "tests/support/CaughtCalls.h"
#include "tests/support/game/GameStateTest.h"
#include "tests/support/game/PlayedTest.h"

namespace {

class LoginChannelsTest : public GameStateTest {
protected:
    // An empty node with the right name is enough for the reports to take the scene for that
    // screen.
    void nameScene(const std::string& layer) { scene->addChild(Node::create(), 0, layer); }

    CaughtCalls phone;
    GameReports reports;
    RefPtr<SnsLoginLayer> channels = SnsLoginLayer::create();
};

/// The whole game, with a publisher's channel that answers when the test says so.
class SignInTest : public PlayedTest {
protected:
    void launchToTheTitle(const std::string& serversAccount) {
        launch({.account = serversAccount});
        // Put in after the launch, so that it replaces the activity in use by then.
        Activity::use(std::make_unique<Phone>(*this));
        ASSERT_TRUE(play("expect global_title.png\nwait 3"));
    }
    // The account changes before the report goes out, because the game asks the phone for it while
    // handling the report. An empty name reports a login with nobody signed in.
    void signIn(const std::string& name) {
        account = name;
        ActivityReports::current().afterLogin();
    }
    void signOut() {
        account.clear();
        ActivityReports::current().afterLogout();
    }

    std::string account;  // that is signed in
    int asked = 0;        // so often the player has been asked to sign in

private:
    // Answers from the test's current account at the moment of the call, and counts the requests
    // to sign in without ever completing one. Other calls go on to the desktop activity.
    struct Phone : DesktopActivity {
        explicit Phone(SignInTest& test) : test(test) {}
        Value call(std::string_view method, Arguments arguments, Value::Kind result) override {
            if (method == "check_dasquin_login") return Value(!test.account.empty());
            if (method == "getSnsID") return Value(test.account);
            if (method != "dasquin_login") return DesktopActivity::call(method, arguments, result);
            ++test.asked;
            return {};
        }

        SignInTest& test;
    };
};

}  // namespace

TEST_F(LoginChannelsTest, EachEditionSignsInToItsOwnChannel) {
    Settings::set("isNotAutoLogin_cc", true);
    const std::pair<int, const char*> editions[] = {
        {1, "facebookLogin"}, {2, "googlePlay_signIn"}, {3, "googlePlay_signIn"}, {6, "kakao_login"},
        {7, "cc_login 1"},    {8, "dasquin_login 1"},   {9, "cc_login 1"}};
    for (auto [channel, call] : editions) {
        CWebClient::getInstance()->platformType = channel;
        channels->checkLogin();
        EXPECT_EQ(phone.calls.back(), call);
    }
    // With no channel set, the player gets the selector; choosing a channel hides it again.
    CWebClient::getInstance()->platformType = Channel::None;
    channels->checkLogin();
    EXPECT_TRUE(channels->isSelectorShown());

    phone.answers.set("checkGooglePlaySignIn", true);
    channels->login(Channel::Kakao);
    EXPECT_EQ(phone.calls.back(), "checkGooglePlaySignIn") << "an account is signed in already";
    EXPECT_FALSE(channels->isSelectorShown());
}

TEST_F(LoginChannelsTest, OnlyAMembersFirstSoundIdIsStored) {
    // This id is refused although the channel calls the player signed in: a popup appears and no
    // connection is scheduled.
    phone.answers = Value::map({{"check_dasquin_login", true}, {"getSnsID", "1234"}});
    channels->checkLogin();
    EXPECT_TRUE(CPopupManager::getInstance()->isShowPopup());
    EXPECT_FALSE(channels->isScheduled("connectServer"));

    phone.answers.set("getSnsID", "first");
    // A guest's id is not stored. Once the player is a member, the first id is kept and a later
    // check with another id does not overwrite it.
    Settings::set("isGuestMode", true);
    channels->checkLogin();
    EXPECT_EQ(Settings::getText("KM_KA_ID"), "");
    Settings::set("isGuestMode", false);
    channels->checkLogin();
    phone.answers.set("getSnsID", "second");
    channels->checkLogin();
    EXPECT_EQ(Settings::getText("KM_KA_ID"), "first");
}

TEST_F(LoginChannelsTest, WhoeverSignsInDuringTheIntroIsTheOneWhoLogsIn) {
    Settings::set("KM_KA_ID", "somebody");
    phone.answers.set("getSnsID", "another");
    // Unlike the check above, a reported login replaces the stored id.
    reports.afterLogin();
    EXPECT_EQ(Settings::getText("KM_KA_ID"), "another");
}

TEST_F(LoginChannelsTest, AGuestIsLinkedToTheAccountThatSignsInOnce) {
    auto village = make<kelMorGameScene>();
    game->gameScene = village;
    Settings::set("isGuestMode", true);
    reports.afterLogin();
    EXPECT_TRUE(requests.all().empty()) << "nobody has signed in";

    phone.answers.set("getSnsID", "somebody");
    // The channel may report the same login twice; the account must be linked by one request.
    for (int i = 0; i < 2; ++i) reports.afterLogin();
    EXPECT_EQ(requests.count(Command::ChangeGuest2RegularMember), 1);
    EXPECT_EQ(requests.last().document["KakaoID"].text(), "somebody");
}

TEST_F(LoginChannelsTest, OnlyTheTitleAnswersAClosedNoticeAndItSurvivesASignOut) {
    GameStatus = G_STATUS_VILLAGE;
    reports.closeNoticePopup();
    EXPECT_EQ(GameStatus, G_STATUS_VILLAGE);

    // The same report that left the village alone now moves the title on to loading.
    nameScene("kelMorMenuScene");
    reports.closeNoticePopup();
    EXPECT_EQ(GameStatus, G_STATUS_LOADING);

    Settings::set("KM_KA_ID", "somebody");
    // On the title a sign-out keeps the scene and the stored id but marks the client as a guest,
    // and the next check must ask the channel for a login.
    reports.afterLogout();
    frames(2);
    EXPECT_EQ(Director::runningScene(), scene.get());
    EXPECT_EQ(Settings::getText("KM_KA_ID"), "somebody");
    EXPECT_TRUE(CWebClient::getInstance()->isGuest);
    channels->checkLogin();
    EXPECT_EQ(phone.calls.back(), "dasquin_login 1") << "or the channel would sign the same one in again";
}

// ---- A publisher's channel with its moods

TEST_F(SignInTest, WhoeverIsNoLongerSignedInIsAskedAgainAndNeverBecomesAGuest) {
    launchToTheTitle("Veteran");
    EXPECT_EQ(asked, 1);
    // A login report without an account leads to another request, so the count goes from 1 to 2.
    signIn("");
    ASSERT_TRUE(play("wait 1.5"));
    EXPECT_EQ(asked, 2);
    signIn("");  // the channel says so just before it knows him
    account = "first";
    ASSERT_TRUE(play("expect Touch to Start"));
    EXPECT_EQ(asked, 2);
    // The account vanishes without a report, so the game can notice it only by asking when the
    // button is pressed.
    account.clear();
    ASSERT_TRUE(play("press LoginButton"));
    EXPECT_EQ(asked, 3);
    signIn("first");
    ASSERT_TRUE(play("press LoginButton\nwait 0.5"));
    // This time it vanishes after the press. The game must ask again before it sends the version
    // check.
    account.clear();
    ASSERT_TRUE(play("wait 1\nasked VersionCheck 0"));
    EXPECT_EQ(asked, 4);
    signIn("first");
    EXPECT_TRUE(play("press LoginButton\npatience 20\nphase 40\nasked GuestLogin 0\naccount platformId first"));
    EXPECT_FALSE(Settings::getBool("isGuestMode"));
}

TEST_F(SignInTest, OnceTheLoginHasBegunOnlyAnotherAccountOrASignOutEndsIt) {
    // Moments ever further into the game: just after the title, with the version check or the
    // login still unanswered (1.5 of 3 seconds have passed), in two later phases, and in a battle.
    constexpr const char* moments[] = {
        "wait 0.1",
        "trouble VersionCheck delay=3 x1\nwait 1.5",
        "trouble AuthLogin delay=3 x1\nwait 1.5",
        "patience 20\nphase 40",
        "phase 100\nwait 1",
        "phase 100\nwait 1\nbattle stage 1 3\nstatus play",
    };
    account = "player-0";
    launchToTheTitle("Veteran");
    for (int player = 0; const char* moment : moments) {
        SCOPED_TRACE(moment);
        ASSERT_TRUE(play(moment));
        // Neither a repeated login of the same account nor a report without one may bring the
        // intro back. The empty report clears the account, so it is restored before the wait.
        signIn(account);
        signIn("");
        account = "player-" + std::to_string(player);
        ASSERT_TRUE(play("wait 0.2\ngone IntroScene"));
        // The next number is a different account, which must end the session. The first pass goes
        // from player-0 to player-1, the second starts with player-1, and after six passes
        // player-6 is signed in.
        signIn("player-" + std::to_string(++player));
        ASSERT_TRUE(play("expect IntroScene\nexpect global_title.png\nwait 3"));
        EXPECT_EQ(asked, 0);
    }
    ASSERT_TRUE(play("phase 100\nwait 1\naccount platformId " + account));

    for (const char* moment : moments) {
        SCOPED_TRACE(moment);
        ASSERT_TRUE(play(moment));
        // The same moments again, now ended by a sign-out. The button has to be pressed afterwards
        // to start the next login.
        signOut();
        ASSERT_TRUE(play("expect IntroScene\nexpect global_title.png\nwait 3"));
        signIn("player-0");
        ASSERT_TRUE(play("press LoginButton"));
    }
    // No frame runs between the two reports, yet the old session must end and the new account be
    // the one that logs in.
    signOut();
    signIn("player-1");  // in the same frame
    EXPECT_TRUE(play("expect IntroScene\npatience 20\nphase 100\nwait 1\naccount platformId player-1"));
}
