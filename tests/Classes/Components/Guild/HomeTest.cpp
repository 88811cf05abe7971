/*
 * Tests the guild's home and its management view, from the menu and the member list to leaving,
 * expelling, levels, names and notices. Tests open the office with a stored account, which they
 * may change first, and drive it with scripts. Several delay an answer and close the office
 * meanwhile, since the game's records and the village's hall must follow even without a screen.
 * Others change only the server or only the game's own records, to see how the screens deal with
 * the difference.
 */
#include "Classes/Components/Guild/home/GuildEvents.h"
#include "Classes/Components/Guild/members/CGuildMemberLayer.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"
#include "localserver/world/Strangers.h"
#include "tests/Classes/office/OfficeTest.h"

namespace {

using namespace Office;
using GuildLayer::CGuildMemberLayer;
using Server::World;

class GuildHomeTest : public OfficeTest {
protected:
    void openHome(const std::string& account = "GuildMember", const std::function<void(World&)>& change = {}) {
        open(OfficeView::GuildCommunity, account, change);
        ASSERT_TRUE(play("wait 0.5"));
    }
    // Management is reached through the home and its button, so the account must be one that is
    // shown the button.
    void openManagement(const std::function<void(World&)>& change = {}, const std::string& account = "GuildMaster") {
        openHome(account, change);
        ASSERT_TRUE(play("press ManagerButton\nview 16\nwait 0.5"));
    }
    static bool isTouchable(std::string_view button) { return office().findBelow<Button>(button)->isTouchable(); }
    static CGuildMemberLayer* memberTab() { return office().findBelow<CGuildMemberLayer>("GuildMemberLayer"); }
    // Reads the label of the building in the village, which is there even when the office has
    // closed.
    static std::string hallLevel() { return game().guildHall->findBelow<Label>("object_label")->text(); }
};

// ---- The home

TEST_F(GuildHomeTest, LongAmountsShrinkToTheirPlaces) {
    // The score is the greatest 32-bit integer, and the four medal counts are the greatest with
    // six digits.
    openHome("GuildMember", [](World& world) {
        world.account.guild.score = 2'147'483'647;
        world.account.medals = {999'999, 999'999, 999'999, 999'999};
    });
    ASSERT_TRUE(play("expect 2,147,483,647"));
    Label* score = Layouts::part<TextWidget>(office().findBelow<Node>("GuildCard"), "ScoreText")->label();
    EXPECT_EQ(score->lineCount(), 1);
    EXPECT_LE(score->textBox().width, score->box().width);

    Node* medals = office().findBelow<Node>("OfficeMedals");
    constexpr int iconTag = 99;
    float iconEnd = medals->childByTag(iconTag)->worldBox().maxX();
    // Starts at the right edge of the screen, so that the leftmost digit wins. Only sprites are
    // measured, not the nodes that hold them.
    float countBegin = Director::width;
    medals->childByName("Counter")->forEach([&](Node& digit) {
        if (dynamic_cast<Sprite*>(&digit)) countBegin = std::min(countBegin, digit.worldBox().x);
    });
    EXPECT_GE(countBegin, iconEnd);
}

TEST_F(GuildHomeTest, TheMenuIsLockedUntilTheMembersAreAnsweredWhateverTheAnswer) {
    openHome();
    // One round has a late answer, the other a refusal; the menu must open after both.
    for (std::string trouble : {"delay=1", "result=700"}) {
        ASSERT_TRUE(play("trouble GetAllianceMemberList " + trouble + " x1"));
        office().drawBG();
        // No time has passed since the members were asked for, so the buttons must be locked at
        // once.
        for (auto button : {"MemberButton", "MercButton", "StoreButton", "SkillButton", "DropOutButton"})
            EXPECT_FALSE(isTouchable(button)) << button;
        ASSERT_TRUE(play("wait 2"));
        EXPECT_TRUE(isTouchable("StoreButton")) << trouble;
    }
    // The last answer was a refusal, so no members of the earlier round may be left.
    EXPECT_TRUE(memberTab()->members().empty());

    // Only a number other than zero opens the menu; a text that is no number counts as closed.
    for (auto [state, isOpen] : {std::pair{"0", false}, {"12", true}, {"yes", false}}) {
        Events::send(GuildLayer::guildMenuStateEvent, state);
        EXPECT_EQ(isTouchable("SkillButton"), isOpen) << state;
    }
}

TEST_F(GuildHomeTest, TheTabThatIsShownIsNotLoadedAgain) {
    openHome();
    // Holding the old tab keeps its address from being used again, so the comparison at the end
    // can't mistake a new tab for it.
    RefPtr<CGuildMemberLayer> tab = memberTab();
    ASSERT_TRUE(play("press MemberButton\nwait 0.5"));
    // Covering the office with another scene and returning must not load the tab again either.
    Director::pushScene(Scene::create());
    ASSERT_TRUE(play("wait 0.1"));
    Director::popScene();
    EXPECT_TRUE(play("wait 0.5\nasked GetAllianceMemberList 2"));
    EXPECT_EQ(memberTab(), tab.get());
}

TEST_F(GuildHomeTest, MembersSortByScoreAndByAbsenceInBothDirections) {
    openHome();
    auto score = [](const CGuildMemberData* member) -> int64_t { return member->score; };
    // Absence is compared in whole minutes, so members who differ by seconds may stand in either
    // order.
    auto away = [](const CGuildMemberData* member) -> int64_t {
        return game().GetCurrentGTime(member->player->lastConnectionTime) / 60;
    };
    // Entries 0 and 1 sort by score, 2 and 3 by absence, the even ones upwards. Entry 0 comes
    // last, when the others have already changed the order.
    for (int entry : {1, 2, 3, 0}) {
        ASSERT_TRUE(play(formatted("press BaseButton\npress OrderButton_%02d", entry + 1)));
        // The plus turns both lambdas into plain function pointers, without which the two branches
        // would have no common type.
        auto key = entry < 2 ? +score : +away;
        auto isBefore = [=](const CGuildMemberData* a, const CGuildMemberData* b) {
            return entry % 2 == 0 ? key(a) < key(b) : key(a) > key(b);
        };
        EXPECT_EQ(memberTab()->members().size(), 12u);
        EXPECT_TRUE(std::ranges::is_sorted(memberTab()->members(), isBefore)) << entry;
    }
}

TEST_F(GuildHomeTest, WhoLeavesKeepsNothingOfTheGuildAlsoWhenTheOfficeHasClosed) {
    openHome();
    ASSERT_EQ(hallLevel(), "5");
    ASSERT_FALSE(game().guildArmyList.empty());
    // Marks a card as lent in the game's records, to see that leaving clears the mark.
    CArmyData* lent = game().armyList[0];
    lent->guildLent = true;
    ASSERT_TRUE(play("trouble WithDrawAlliance delay=2\npress DropOutButton\npress OKButton"));
    // The office closes while the answer is pending, so all that follows must happen without it.
    office().closeAction();
    ASSERT_TRUE(play("wait 3\nagree"));
    EXPECT_EQ(game().m_hGuildID, 0);
    EXPECT_EQ(game().guildGrade, static_cast<int>(CGuildMemberData::EType::None));
    EXPECT_EQ(game().GetPlayerGuildData(), nullptr);
    EXPECT_TRUE(game().guildArmyList.empty());
    EXPECT_FALSE(lent->guildLent);
    EXPECT_EQ(hallLevel(), "1");
}

TEST_F(GuildHomeTest, TheHallKnowsWhatTheGuildHasDecidedMeanwhile) {
    // Changes the account behind the game's back and then shows the guild view, which has to fetch
    // the news and pick the right screen. The three calls build on each other: accepted, promoted,
    // expelled.
    auto comeBack = [this](const std::function<void(World&)>& change, const std::string& lines) {
        session->servers().game.changeAccount(change);
        office().showView(OfficeView::Guild);
        return play(lines + "\nwait 1\nagree");
    };
    open(OfficeView::Guild);
    auto accept = [](World& world) {
        world.account.guild = *Server::findGuild(3, world);
        // The player is added as the last member, which is how the promotion below finds him.
        world.account.guild.members.push_back({.id = world.account.session.accountId});
    };
    EXPECT_TRUE(comeBack(accept, "view 15\nexpect Old Bees\nexpect DropOutButton\ngone ManagerButton"));
    auto promote = [](World& world) { world.account.guild.members.back().type = 1; };
    EXPECT_TRUE(comeBack(promote, "view 15\nexpect ManagerButton"));
    auto expel = [](World& world) {
        world.account.keepQuests();
        world.account.guild = {};
    };
    EXPECT_TRUE(comeBack(expel, "view 11\nexpect MakeButton"));
    EXPECT_EQ(game().GetPlayerGuildData(), nullptr);
    EXPECT_EQ(hallLevel(), "1");
}

// ---- Management

TEST_F(GuildHomeTest, OnlyAMasterWhoIsKnownToBeAloneMayBreakUp) {
    openManagement({}, "LoneMaster");
    EXPECT_TRUE(isTouchable("BreakupButton"));
    // A refused list leaves it unknown who is in the guild, so the master no longer counts as
    // alone.
    ASSERT_TRUE(play("trouble GetAllianceMemberList result=700 x1"));
    office().drawBG();
    ASSERT_TRUE(play("wait 0.5"));
    EXPECT_FALSE(isTouchable("BreakupButton"));
}

TEST_F(GuildHomeTest, AMasterWhoAcceptsSomebodyIsNoLongerAlone) {
    openManagement([](World& world) { world.account.guild.applicants = {2060, 2061}; }, "LoneMaster");
    // Rejecting one of the two applicants changes nothing about the members, so breaking up stays
    // possible until the other is accepted.
    ASSERT_TRUE(play("press RequestManagerButton\npress RejectButton\ngone RejectButton[2]"));
    EXPECT_TRUE(isTouchable("BreakupButton"));
    ASSERT_TRUE(play("press AgreeButton\ngone AgreeButton"));
    EXPECT_FALSE(isTouchable("BreakupButton"));
}

TEST_F(GuildHomeTest, ExpellingTakesTheMercenariesAndCanLeaveTheMasterAlone) {
    // Leaves the master and one member, so a single expulsion makes him alone.
    openManagement([](World& world) { world.account.guild.members.resize(2); });
    ASSERT_FALSE(game().guildArmyList.empty());
    EXPECT_FALSE(isTouchable("BreakupButton"));
    // The first attempt is refused and must keep the count at 2 of 40; the second brings it to 1.
    ASSERT_TRUE(
        play("trouble KickOutAllianceMember result=707 x1\ntap 1176 335\npress OKButton\n"
             "expect Only officers*\npress OKButton\nexpect (2/40)\ntap 1176 335\npress OKButton\nexpect (1/40)"));
    EXPECT_TRUE(game().guildArmyList.empty());
    EXPECT_TRUE(isTouchable("BreakupButton"));
}

TEST_F(GuildHomeTest, TagsInANameAreOnlyLetters) {
    openManagement();
    // Only the game's copy of the name changes. Each of the three questions must show the tag as
    // it is written instead of applying it.
    game().GetGuildMemberData(2003)->player->nickName = "<size=90>Al";
    EXPECT_TRUE(
        play("tap 1176 335\nexpect Expel <size=90>Al from*\npress CancelButton\n"
             "tap 1068 335\nexpect Make '<size=90>Al' an*\npress CancelButton\n"
             "tap 960 335\npress MasterButton\nexpect Promote <size=90>Al?*"));
}

TEST_F(GuildHomeTest, ALevelNeedsItsWholePriceAndIsBookedAlsoWithoutTheScreen) {
    openManagement([](World& world) { world.account.guild.score = 9100; });
    // Held here so that the same record can be read after the office has closed.
    RefPtr<CGuildData> guild = game().GetPlayerGuildData();
    // One short of the price, in the game's record only; the server keeps 9100 and so can accept
    // the level later.
    guild->score = 9099;
    ASSERT_TRUE(play("press LevelUpButton"));
    EXPECT_FALSE(isTouchable("OKButton"));
    guild->score = 9100;
    // After the refusal the question must still be open, as the next script confirms it again.
    ASSERT_TRUE(
        play("press CancelButton\npress LevelUpButton\ntrouble AllianceLevelUp result=708 x1\npress OKButton\n"
             "expect *enough score.\npress OKButton\nwait 0.1\nexpect GuildLevelUpAlertPopupLayer"));
    EXPECT_EQ(guild->level, 5);

    ASSERT_TRUE(play("trouble AllianceLevelUp delay=2\npress OKButton"));
    office().closeAction();
    ASSERT_TRUE(play("wait 3\naccount guild.score 0"));
    // The new level takes the whole score of 9100 and raises the room from 40 to 45 members.
    EXPECT_EQ(std::tuple(guild->level, guild->score, guild->maxMemberCount), std::tuple(6, 0, 45));
    EXPECT_EQ(hallLevel(), "6");
}

TEST_F(GuildHomeTest, TheLastLevelHasNoNextOne) {
    // One level below the last. Room grows by 5 a level: 45 at level 6 and 14 levels more make 115
    // at level 20.
    openManagement([](World& world) {
        world.account.guild.level = 19;
        world.account.guild.score = 1'000'000;
    });
    ASSERT_TRUE(play("press LevelUpButton\npress OKButton\nexpect (12/115)"));
    EXPECT_FALSE(isTouchable("LevelUpButton"));
}

TEST_F(GuildHomeTest, ANewNameNeedsTwoLettersAndItsPriceWhichIsTakenOnce) {
    openManagement([](World& world) {
        world.account.guild.name = "Geese";
        world.account.cash = 300;
    });
    ASSERT_TRUE(play("press GuildNameButton"));
    // Refused are the present name, a single letter and a cash of 299. The single Hangul letter
    // takes three bytes in UTF-8, so letters must be counted instead of bytes. The accepted name
    // comes last because it stays in the field and is sent below.
    const std::tuple<const char*, int, bool> cases[] = {
        {"Geese", 300, false}, {"O", 300, false}, {"가", 300, false}, {"Ox", 299, false}, {"가나", 300, true}};
    for (auto [name, cash, isAccepted] : cases) {
        // Changes only the game's record; the server has 300 throughout, which the last case
        // matches again.
        game().SetCash(cash);
        ASSERT_TRUE(play(formatted("press PlaceholderText\nerase\ntype %s\nenter", name)));
        EXPECT_EQ(isTouchable("OKButton"), isAccepted) << name;
    }
    ASSERT_TRUE(play("trouble UpdateAllianceName delay=2\npress OKButton"));
    office().closeAction();
    ASSERT_TRUE(play("wait 3\naccount cash 0\nagree"));
    ASSERT_NE(game().GetPlayerGuildData(), nullptr);
    EXPECT_EQ(game().GetPlayerGuildData()->name, "가나");
}

TEST_F(GuildHomeTest, AnEmptyNoticeIsSentButNoneThatWasGivenUp) {
    openManagement();
    // Going back gives up the typed text and sends nothing, while an erased notice that is
    // confirmed is sent as an empty one.
    EXPECT_TRUE(
        play("press GuildContentButton\ntype Tea?\nback\nwait 1\ngone *Tea?\nasked UpdateAllianceNotice 0\n"
             "press GuildContentButton\nerase\nenter\nasked UpdateAllianceNotice 1\nwait 0.5"));
    EXPECT_EQ(game().GetPlayerGuildData()->notice, "");
}

TEST_F(GuildHomeTest, ANoticeIsSentOnceThoughItsScreenIsLeftAtOnce) {
    openManagement();
    const std::string leave = "press BackButton\nview 15\nwait 0.5\n";
    // The count runs on through the test: 0 when nothing was typed, then 1, then 2, so each
    // changed notice is sent just once.
    ASSERT_TRUE(play("press GuildContentButton\n" + leave + "asked UpdateAllianceNotice 0"));

    const std::string comeBack = "press ManagerButton\nview 16\nwait 0.5\npress GuildContentButton\n";
    ASSERT_TRUE(play(comeBack + "type  Tea?\n" + leave + "expect *Tea?\nasked UpdateAllianceNotice 1\nagree"));

    // The refusal arrives after the office has closed and must still be shown to the player.
    ASSERT_TRUE(play("trouble UpdateAllianceNotice delay=1 x1\ntrouble UpdateAllianceNotice result=3 x1\n" + comeBack +
                     "type  Beer?\npress OfficeCloseButton\nview -1\nexpect That notice holds a word*\npress OKButton\n"
                     "asked UpdateAllianceNotice 2\nagree"));
}

TEST_F(GuildHomeTest, ANoticeThatIsOnItsWayIsNotTakenBackByItsButton) {
    openManagement();
    // The button is pressed again while the notice is on its way, which must neither send it twice
    // nor bring back the old text.
    EXPECT_TRUE(
        play("trouble UpdateAllianceNotice delay=1 x1\npress GuildContentButton\ntype  Tea?\npress GuildContentButton\n"
             "wait 2\ntap 640 700\nwait 1\nasked UpdateAllianceNotice 1\nexpect *Tea?\nagree"));
}

TEST_F(GuildHomeTest, WithoutTheGuildsRecordTheSettingsDoNothing) {
    openManagement();
    // Takes the guild's record from under the open view. The buttons must then leave view 16 as it
    // is and send no change, though the applicants can still be opened.
    game().guilds.clear();
    EXPECT_TRUE(
        play("press LevelUpButton\npress GuildNameButton\npress FreeJoinButton\npress GuildEmblemButton\n"
             "press GuildContentButton\npress RequestManagerButton\nexpect AgreeButton\nview 16\n"
             "asked UpdateAllianceJoinType 0"));
}

}  // namespace
