/*
 * Drives the title screen through scripts against a local server, from the first touch to the
 * loaded account. The tests set up an account, an edition or a server trouble before the script
 * reaches the login that depends on it. Some then check what the player sees, others count the
 * requests that were sent or read the game's data after the login.
 */
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/app/title/kelMorMenuScene.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"
#include "engine/ui/EditBox.h"
#include "localserver/world/World.h"
#include "tests/support/game/PlayedTest.h"

using TitleTest = PlayedTest;

TEST_F(TitleTest, OnlyANameOfTwoToEightLettersIsSent) {
    launch();
    // The server is told to refuse with result 105, so a name that passes the local checks shows
    // Taken! and the dialog stays for the next one.
    ASSERT_TRUE(
        play("include TouchTheTitle.play\ninclude SkipThePrologue.play\ntrouble DuplicationNickName result=105"));
    int sent = 0;
    // The limits are tried from both sides: 1 and 9 letters are refused, 2 and 8 are sent. The
    // last name has 8 letters but 24 bytes in UTF-8, so letters have to be counted, not bytes.
    for (auto [name, notice] : {std::pair{"!", "Not allowed"},
                                {"A", "2 to 8 letters!"},
                                {"MyAdmin", "Not allowed"},
                                {"NineLette", "2 to 8 letters!"},
                                {"Al", "Taken!"},
                                {"가나다라마바사아", "Taken!"}}) {
        SCOPED_TRACE(name);
        ASSERT_TRUE(play("wait 3\npress NicknameField"));
        EditBox::edited()->setText(name);
        // Taken! is the one notice that needs the server, so the expected count runs 0, 0, 0, 0,
        // 1, 2.
        if (notice[0] == 'T') ++sent;
        ASSERT_TRUE(play(formatted("enter\npress OKButton\nexpect %s\nasked DuplicationNickName %d", notice, sent)));
    }
    // Six refusals must not have stacked up a second name field.
    EXPECT_TRUE(play("wait 1\nexpect NicknameField\ngone NicknameField[2]"));
}

TEST_F(TitleTest, TheEditionWithoutAChannelLogsInAGuest) {
    launch({.account = "Veteran"});
    CWebClient::getInstance()->platformType = 12;
    ASSERT_TRUE(play("include LogIn.play\nasked GuestLogin 1\nasked AuthLogin 0"));
    EXPECT_TRUE(Settings::getBool("isGuestMode"));
}

TEST_F(TitleTest, AnEditionThatNeedsItsChannelOffersOnlyItsButton) {
    launch();
    CWebClient::getInstance()->platformType = Channel::Kakao;
    EXPECT_TRUE(
        play("include ToTheTitle.play\nexpect KakaoButton\ngone LoginButton\npress KakaoButton\ngone KakaoButton"));
}

TEST_F(TitleTest, TheBackKeyAsksToLeaveOnlyBeforeTheLoginHasBegun) {
    launch({.account = "Veteran"});
    // The first back key opens the question and CancelButton closes it. After LoginButton the same
    // key must not open it again.
    EXPECT_TRUE(
        play("include ToTheTitle.play\nexpect Touch to Start\nback\npress CancelButton\n"
             "press LoginButton\nback\nwait 0.1\ngone CancelButton"));
}

TEST_F(TitleTest, AChannelThatSignsInMeanwhileAnswersWhetherToLeave) {
    launch();
    ASSERT_TRUE(play("include ToTheTitle.play\nexpect Touch to Start\nback\nexpect CancelButton"));
    // Called directly, as if a channel had answered while the question is still open. The login
    // has to go on and take the question away.
    Director::runningScene()->child<kelMorMenuScene>(kelMorMenuScene::nodeName)->connectServer();
    EXPECT_TRUE(play("include SkipThePrologue.play\ngone CancelButton\npress NicknameField"));
}

TEST_F(TitleTest, APlayerWhoHasLeftMayStayAfterAll) {
    launch({.account = "Veteran"});
    // The mark is set in the server's world, so the client can learn of it only by asking.
    session->servers().game.changeAccount([](Server::World& world) { world.account.leaving = true; });
    // Two logins are counted: the first meets the question, the second follows once the account is
    // back.
    EXPECT_TRUE(
        play("include TouchTheTitle.play\nexpect *about to be deleted*\npress OKButton\n"
             "expect Your account is back.*\npress OKButton\npatience 20\nphase 40\nasked AuthLogin 2"));
}

TEST_F(TitleTest, AnUnansweredFarewellLeadsBackToTheTitle) {
    launch({.account = "Veteran"});
    session->servers().game.changeAccount([](Server::World& world) { world.account.leaving = true; });
    // Starts at the title and ends at the open question, so it can be appended wherever a refusal
    // should have led back to a working title.
    const std::string titleWorks =
        "expect Touch to Start\nback\npress CancelButton\npress LoginButton\nexpect *about to be deleted*\n";
    EXPECT_TRUE(play("include TouchTheTitle.play\nexpect *about to be deleted*\npress CancelButton\n" + titleWorks));
    // The trouble spoils one answer only. This attempt to come back fails and leads to the title,
    // and the one at the end of the test succeeds.
    EXPECT_TRUE(
        play("trouble Retract result=5 x1\npress OKButton\nexpect That didn't work.*\nshot refused.png\n"
             "press OKButton\n" +
             titleWorks));
    // Whoever is signed in already comes to the question without a touch.
    CPopupManager::getInstance()->restart();
    // The back key has to answer the question here as CancelButton did above.
    EXPECT_TRUE(play("expect *about to be deleted*\nback\nshot title.png\n" + titleWorks +
                     "press OKButton\nexpect Your account is back.*\npress OKButton\npatience 20\nphase 40"));
}

TEST_F(TitleTest, AReturningPlayersCardsWearTheirItems) {
    launch({.account = "Veteran"});
    ASSERT_TRUE(play("include LogIn.play"));
    // Item 401 belongs to a hero and 406 to an army; the login alone has to fill in both links.
    EXPECT_EQ(game().equipItems.find(401)->wearerHeroId, 2);
    EXPECT_EQ(game().equipItems.find(406)->wearerArmyKey, 301);
}

TEST_F(TitleTest, AGuildMemberComesWithHisGuild) {
    launch({.account = "GuildMaster"});
    ASSERT_TRUE(play("include LogIn.play"));
    ASSERT_TRUE(game().GetPlayerGuildData());
    EXPECT_EQ(game().guildName, "War Hens");
    EXPECT_GT(game().guilds.size(), 1u) << "the ranking";
    EXPECT_FALSE(game().guildArmyList.empty());
    // Compared with the server's own account, so the sample guild may change its size without
    // breaking this.
    EXPECT_EQ(game().guildMembers.size(), session->servers().game.account()["guild"]["members"].items().size());
    EXPECT_TRUE(game().GetPlayerGuildMemberData());
}
