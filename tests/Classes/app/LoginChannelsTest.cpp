#include "Classes/app/GameReports.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/net/CWebClient.h"
#include "engine/services/Settings.h"
#include "tests/support/CaughtCalls.h"
#include "tests/support/game/GameStateTest.h"

namespace {

class LoginChannelsTest : public GameStateTest {
protected:
    void nameScene(const std::string& layer) { scene->addChild(Node::create(), 0, layer); }

    CaughtCalls phone;
    GameReports reports;
    RefPtr<SnsLoginLayer> channels = SnsLoginLayer::create();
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
    CWebClient::getInstance()->platformType = Channel::None;
    channels->checkLogin();
    EXPECT_TRUE(channels->isSelectorShown());

    phone.answers.set("checkGooglePlaySignIn", true);
    channels->login(Channel::Kakao);
    EXPECT_EQ(phone.calls.back(), "checkGooglePlaySignIn") << "an account is signed in already";
    EXPECT_FALSE(channels->isSelectorShown());
}

TEST_F(LoginChannelsTest, OnlyAMembersFirstSoundIdIsStored) {
    phone.answers = Value::map({{"check_dasquin_login", true}, {"getSnsID", "1234"}});
    channels->checkLogin();
    EXPECT_TRUE(CPopupManager::getInstance()->isShowPopup());
    EXPECT_FALSE(channels->isScheduled("connectServer"));

    phone.answers.set("getSnsID", "first");
    Settings::set("isGuestMode", true);
    channels->checkLogin();
    EXPECT_EQ(Settings::getText("KM_KA_ID"), "");
    Settings::set("isGuestMode", false);
    channels->checkLogin();
    phone.answers.set("getSnsID", "second");
    channels->checkLogin();
    EXPECT_EQ(Settings::getText("KM_KA_ID"), "first");
}

TEST_F(LoginChannelsTest, ASignInCountsOnTheTitleAndInTheVillageOnly) {
    phone.answers.set("getSnsID", "somebody");
    reports.afterLogin();
    EXPECT_FALSE(Settings::has("KM_KA_ID"));

    nameScene("kelMorGameScene");
    reports.afterLogin();
    EXPECT_EQ(requests.last().command, Command::ChangeGuest2RegularMember);
    EXPECT_EQ(requests.last().document["KakaoID"].text(), "somebody");
}

TEST_F(LoginChannelsTest, OnlyTheTitleAnswersAClosedNoticeAndItSurvivesASignOut) {
    GameStatus = G_STATUS_VILLAGE;
    reports.closeNoticePopup();
    EXPECT_EQ(GameStatus, G_STATUS_VILLAGE);

    nameScene("kelMorMenuScene");
    reports.closeNoticePopup();
    EXPECT_EQ(GameStatus, G_STATUS_LOADING);

    Settings::set("KM_KA_ID", "somebody");
    reports.afterLogout();
    frames(2);
    EXPECT_EQ(Director::runningScene(), scene.get());
    EXPECT_EQ(Settings::getText("KM_KA_ID"), "somebody");
    EXPECT_TRUE(CWebClient::getInstance()->isGuest);
}
