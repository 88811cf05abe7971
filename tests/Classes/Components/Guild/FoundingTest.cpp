/*
 * Tests the founding of a guild in the office, and how the guild hall shows refusals and running
 * skills. Each test prepares the account on the local server, plays scripted input and compares
 * what the screen, the server and the game's own records say afterwards.
 */
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/data/records/GuildRecords.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Director.h"
#include "tests/Classes/office/OfficeTest.h"

namespace {

using namespace Office;

class FoundingTest : public OfficeTest {
protected:
    /// Up to the choice of how to pay.
    void fillIn(int gold, int cash) {
        open(OfficeView::GuildSetup, "Veteran", [=](Server::World& world) {
            world.account.gold = gold;
            world.account.cash = cash;
        });
        ASSERT_TRUE(
            play("press ButtonMakeEmblem\npress MarkTab\npress Mark_02\npress ButtonMakeEmblem\ngone MarkTab\n"
                 "press TextField_Name\ntype Ox\nenter\npress Button_MakeGuild\nexpect CashButton"));
    }
};

TEST_F(FoundingTest, WithTooLittleOfBothNothingIsSent) {
    // Cash is one short: the next test starts with 200 and ends with 0.
    fillIn(19'999, 199);
    EXPECT_TRUE(play("tap 770 160\npress CashButton\nexpect *rubies*\nshot founding-poor.png\nasked MakeAlliance 0"));
}

TEST_F(FoundingTest, ThePriceIsBookedAlsoWhenTheScreenHasGone) {
    fillIn(0, 200);
    // The delay keeps the answer pending until the office has closed, so the booking can't rely on
    // the screen.
    ASSERT_TRUE(play("trouble MakeAlliance delay=2\npress CashButton"));
    office().closeAction();
    EXPECT_TRUE(play("wait 3\naccount cash 0\naccount guild.joinType 0\nagree"));
    EXPECT_EQ(game().guildGrade, static_cast<int>(CGuildMemberData::EType::Master));
}

TEST_F(FoundingTest, WhoHasAGuildMeanwhileIsLedOutOfTheOffice) {
    fillIn(0, 200);
    EXPECT_TRUE(
        play("trouble MakeAlliance result=717\npress CashButton\nexpect ErrorCodeAlertPopupLayer\n"
             "press OKButton\nview -1\naccount cash 200\nagree"));
}

using GuildHallTest = OfficeTest;

TEST_F(GuildHallTest, UnknownRefusalsTellTheirCode) {
    open(emptyView);
    // 739 is expected without its number, 740 with it.
    for (auto [code, text] :
         {std::pair{702, "This guild is full."}, {739, "That didn't work."}, {740, "That didn't work.*740*"}}) {
        GuildLayer::showServerErrorCodeMessage(code);
        EXPECT_TRUE(play(formatted("expect %s\npress OKButton\ngone ErrorCodeAlertPopupLayer", text)));
    }
}

TEST_F(GuildHallTest, SkillsCountDownAndMoveUpWithTheirOwnIcons) {
    launch({.account = "GuildMaster"});
    session->servers().game.changeAccount([](Server::World& world) {
        // The first skill ends within the 60 seconds waited below, so the third moves up. That one
        // starts with 50 minutes, shows 49 once the clock has moved, and 48 after the wait.
        world.account.membership.skills = {
            {1, world.now + 59}, {2, world.now + 6 * Server::hour + 600}, {4, world.now + 3000}};
    });
    ASSERT_TRUE(play(
        "include ToTheVillage.play\nbuilding 5008\nexpect 6h\nexpect 49m\nexpect *guild_store_skill01.png\n"
        "shot hall-skills.png\nwait 60\ngone *guild_store_skill01.png\nexpect *guild_store_skill04.png\nexpect 48m"));
    Node* scene = Director::runningScene();
    auto* ring = scene->findBelow<ProgressPicture>("SkillRing");
    // After the wait about 22,140 of a day's 86,400 seconds are left for the second skill. That is
    // 25.6 percent, so 74.4 have passed.
    EXPECT_NEAR(ring->percent(), 74.4, 0.2);
    EXPECT_EQ(ring->parent()->position().x, -37.5f);

    // Without a name the emblem and the name go, but the skill times stay.
    game().guildName.clear();
    EXPECT_TRUE(play("gone HallEmblem\ngone War Hens\nexpect 6h"));
}

}  // namespace
