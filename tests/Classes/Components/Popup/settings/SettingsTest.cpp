/*
 * Drives the settings popup and its pages: coupons, volumes, notifications, language, links,
 * credits, account transfer, login and logout. For the tests of the fixture, SetUp brings the
 * Veteran account into the village, and their scripts go on from there. The outcome is then read
 * where it has to end up: on the screen, in the stored Settings, in Audio, in the calls to the
 * platform or in the local server's account.
 */
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/settings/CouponPopup.h"
#include "Classes/Components/Popup/settings/SettingsPopup.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/sound/CSoundManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "engine/data/Format.h"
#include "engine/services/Audio.h"
#include "engine/services/Platform.h"
#include "engine/services/Settings.h"
#include "engine/ui/Slider.h"
#include "localserver/world/World.h"
#include "tests/support/CaughtCalls.h"
#include "tests/support/game/PlayedTest.h"

namespace {

class SettingsTest : public PlayedTest {
protected:
    void SetUp() override {
        launch({.account = "Veteran"});
        ASSERT_TRUE(play("include ToTheVillage.play"));
    }
    void TearDown() override {
        // One test installs an opener that writes to a vector in its own body. That vector is gone
        // when TearDown runs, so the installed calls are replaced before the base class takes the
        // game down.
        Platform::install({});
        PlayedTest::TearDown();
    }
    // Reads the code from the server's account, so the game must have asked for one before. That
    // is why the scripts that type it are cut in two: the second half is put together once the
    // code exists.
    std::string issuedCode() { return session->servers().game.accountData().transferCode; }
};

TEST(CouponNumber, OnlyAFullOneIsPutIntoCapitalsAndGroups) {
    // Sixteen characters make a full number and become four groups of four; fifteen come back
    // exactly as typed.
    EXPECT_EQ(CouponPopup::canonical("ab12cd34ef56gh78"), "AB12-CD34-EF56-GH78");
    EXPECT_EQ(CouponPopup::canonical("ab12cd34ef56gh7"), "ab12cd34ef56gh7");
}

TEST_F(SettingsTest, ACouponCanBePasted) {
    Platform::install({.openAddress = {}, .clipboard = [] { return std::string("WELCOME"); }});
    EXPECT_TRUE(
        play("press SettingsButton\npress CouponButton\npress PasteButton\npress SendCouponButton\n"
             "expect The present is in your mail!\npress OKButton\nagree"));
}

TEST_F(SettingsTest, VolumesLastOverARestart) {
    ASSERT_TRUE(play("press SettingsButton\npress SoundTab\npress MusicSlider"));
    // A press on the music slider gives its middle, 0.5. For a different value the second slider
    // is tapped at a quarter of its width: a box at x 100 and 200 wide is tapped at 150, for 0.25.
    // The restart shows that both were stored.
    Rect effects = game().popViewLayer->findBelow<Slider>("EffectSlider")->worldBox();
    ASSERT_TRUE(play(formatted("tap %d %d\nrestart\ninclude ToTheVillage.play",
                               static_cast<int>(effects.x + effects.width / 4), static_cast<int>(effects.middle().y))));
    EXPECT_NEAR(Audio::musicVolume(), 0.5, 0.05);
    EXPECT_NEAR(Audio::effectVolume(), 0.25, 0.05);
}

TEST_F(SettingsTest, ASwitchTakesItsNotificationsAwayAndBringsThemBack) {
    game().setCurrentHeroActingCount(1);
    ASSERT_TRUE(play("press SettingsButton\npress NotificationsTab"));
    for (auto [option, id] : {std::pair{"Production", "Prod_"}, {"Workshop", "Make_1"}, {"ActionPoint", "Act_"}})
        for (auto [box, request] : {std::pair{"Off", "requestRemove"}, {"On", "requestAdd"}}) {
            // Caught anew for each press, so that a message from an earlier one can't satisfy this
            // check.
            CaughtCalls phone;
            ASSERT_TRUE(play(std::string("press ") + option + box + "Button"));
            EXPECT_TRUE(std::ranges::any_of(phone.messages,
                                            [=](const std::string& message) {
                                                return message.starts_with(request) && message.find(id) != message.npos;
                                            }))
                << option << box << testing::PrintToString(phone.messages);
        }
}

TEST_F(SettingsTest, VibrationIsOfferedOnlyWhereTheDeviceCan) {
    game().settingInfo->canVibrate = true;
    ASSERT_TRUE(play("press SettingsButton\npress NotificationsTab\nexpect Vibration"));
    game().settingInfo->canVibrate = false;
    // The page is drawn again when its tab is chosen, hence the way over SoundTab.
    // ActionPointOnButton is expected first, because Vibration would also be absent from a page
    // that isn't there yet.
    EXPECT_TRUE(play("press SoundTab\npress NotificationsTab\nexpect ActionPointOnButton\ngone Vibration"));
}

TEST_F(SettingsTest, AnotherLanguageIsStoredAndRestartsTheGame) {
    Settings::set("languageType", 1);
    auto openLanguages = [this] {
        ASSERT_TRUE(play("press SettingsButton\nexpect SoundTab"));
        game().popViewLayer->opened<SettingsPopup>()->drawSettingContent(SettingsPopup::Page::Language);
    };
    openLanguages();
    // Confirming with nothing newly chosen closes the settings without a question. With
    // LanguageButton8 the same button asks first, and OKButton then leads to the new pictures and
    // sounds.
    ASSERT_TRUE(play("press ConfirmLanguageButton\ngone SoundTab\ngone OKButton"));
    openLanguages();
    ASSERT_TRUE(
        play("press LanguageButton8\nwait 0.4\nshot language.png\npress ConfirmLanguageButton\npress OKButton\n"
             "expect New pictures and sounds are ready*"));
    EXPECT_EQ(Settings::getInt("languageType"), 8);
    EXPECT_EQ(Settings::getText("Language"), "de");
}

TEST_F(SettingsTest, OtherEditionsLeadToHelpTermsAndCommunity) {
    CWebClient::getInstance()->platformType = Channel::GooglePlay;
    CLocalizable::getInstance()->setLanguage(Language::Korean);
    std::vector<std::string> opened;
    // Notes the address and, through the comma operator, returns false, which makes the game say
    // that the page can't be opened.
    auto refuse = [&](std::string_view address) { return opened.emplace_back(address), false; };
    Platform::install({.openAddress = refuse, .clipboard = {}});
    ASSERT_TRUE(
        play("press SettingsButton\nwait 0.4\nshot links.png\n"
             "press CommunityButton\nexpect The page can't be opened*\npress OKButton\ngone OKButton\n"
             "press CustomerCenterButton\nexpect The page can't be opened*\nback\ngone OKButton\n"
             "press TermsButton\nexpect agreement\nwait 0.4\nback\ngone agreement\nexpect TermsButton"));
    // Three buttons but two addresses: the terms appear inside the game and open nothing outside.
    ASSERT_EQ(opened.size(), 2u);
    EXPECT_EQ(opened[0], Deployment::text("communityLink"));
    EXPECT_TRUE(opened[1].starts_with("mailto:help@localhost?&subject=&body=Nickname%20")) << opened[1];
    EXPECT_NE(opened[1].find("%0A"), std::string::npos);
}

TEST_F(SettingsTest, TheCreditsPassRestUnderAFingerAndCloseByTheKey) {
    CWebClient::getInstance()->platformType = Channel::GooglePlay;
    const Music ofVillage = CSoundManager::getInstance()->currentMusic();
    ASSERT_TRUE(play("press SettingsButton\npress CreditsButton\nwait 6\nshot credits.png"));
    EXPECT_EQ(CSoundManager::getInstance()->currentMusic(), Music::Credits);
    // A drag that ends where it began is a resting finger, which holds the credits up. The
    // patience of 0.1 makes the expect look almost at once, so the layer must still be there after
    // 25 seconds and gone two seconds later.
    ASSERT_TRUE(play("drag 300 300 300 300 10\nwait 25\npatience 0.1\nexpect CreditLayer\nwait 2\ngone CreditLayer"));
    EXPECT_EQ(CSoundManager::getInstance()->currentMusic(), ofVillage);
    EXPECT_TRUE(play("patience 2\npress SettingsButton\npress CreditsButton\nwait 1\nback\ngone CreditLayer"));
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::None);
}

TEST_F(SettingsTest, ACodeMovesTheAccount) {
    // After 61.5 of the code's 300 seconds about 238 are left, shown as 3:58 and matched by 3:5*.
    // The typed digits are grouped in fours, and the light comes on only when 5 and then 11 digits
    // make the full 16. They are a wrong code on purpose; the issued one follows in the next
    // script.
    ASSERT_TRUE(play(R"(
        press SettingsButton
        press AccountLinkButton
        press LeftChoiceButton
        wait 0.4
        shot issue.png
        press LeftChoiceButton
        expect 1. Show a code*
        back
        press RightChoiceButton
        expect Time left 5:00
        wait 61.5
        shot code.png
        expect Time left 3:5*
        back
        press RightChoiceButton
        press ConfirmButton
        press CodeBox
        type 12345
        expect 1234 5
        gone light
        type 67890123456
        expect light
        wait 0.4
        shot entry.png
        press SendCodeButton
        expect Wrong code
        wait 0.4
        shot wrong.png
        press ConfirmButton
        press CodeBox)"));
    EXPECT_TRUE(play("type " + issuedCode() +
                     "\npress SendCodeButton\nexpect Done!\nwait 0.4\nback\n"
                     "patience 30\nphase 40\nphase 100\ngone BusyIndicator\nagree"));
}

TEST_F(SettingsTest, AnOldCodeIsTooLate) {
    // Two absences of 200 seconds outlast the code's five minutes together, while neither alone
    // reaches the 300 seconds after which AbsenceTest expects the game to begin anew.
    ASSERT_TRUE(
        play("press SettingsButton\npress AccountLinkButton\npress LeftChoiceButton\npress RightChoiceButton\n"
             "expect Time left 5:00\naway 200\nwait 1\naway 200\nexpect Time left 0:00\nback\n"
             "press RightChoiceButton\npress ConfirmButton\npress CodeBox"));
    EXPECT_TRUE(play("type " + issuedCode() +
                     "\npress SendCodeButton\nexpect Too late\npress ConfirmButton\ngone interLockPop"));
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::Settings);
}

TEST_F(SettingsTest, WithoutAnAccountTheLinkOffersToSignIn) {
    Settings::set("isGuestMode", true);
    SnsLoginLayer::logout();
    ASSERT_TRUE(
        play("wait 1\npress SettingsButton\npress AccountLinkButton\nwait 0.4\nshot signin.png\n"
             "press SignInButton\ngone SoundTab\nasked ChangeGuest2RegularMember 1\n"
             "expect This account has a village already*\npress OKButton"));
}

TEST_F(SettingsTest, LoggingOutForgetsTheLogin) {
    ASSERT_TRUE(play("press SettingsButton\npress LogoutButton\npress CancelButton"));
    EXPECT_TRUE(SnsLoginLayer::getLoginState());
    ASSERT_TRUE(play("press LogoutButton\npress OKButton\nwait 0.2"));
    EXPECT_FALSE(SnsLoginLayer::getLoginState());
    EXPECT_EQ(Settings::getText("KM_KA_ID"), "");
    EXPECT_TRUE(Settings::getBool("isNeedLoginSelector"));
    EXPECT_TRUE(play("expect global_title.png"));
}

}  // namespace
