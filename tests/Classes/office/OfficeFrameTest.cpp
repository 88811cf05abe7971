/*
 * Tests what the office's views share: sliding lists, the single popup, the back key, the warning
 * about full gold, and opening and closing. The list rule is called directly with numbers, while
 * the other cases run in the opened office, set up client state by hand and let a script pass the
 * time. Many of them are about timing, such as a reply or a delayed step that arrives after the
 * office has closed. The back key's current code serves as a sign of what is open on top.
 */
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/GameStatus.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/office/OfficeTouches.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "desktop/script/Screen.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"
#include "engine/ui/TableView.h"
#include "tests/Classes/office/OfficeTest.h"

#include <algorithm>
#include <tuple>

namespace {

using namespace Office;
using OfficeFrameTest = OfficeTest;

TEST(OfficeTouchesTest, ADraggedListComesToRestOnACell) {
    // Each list has an axis, a cell size and a number of cells. Horizontal positions run from 0
    // downwards, vertical ones from 0 up to 490, which is 2 * 245 for three skills.
    const ListSliding heroes{ListSliding::Axis::Horizontal, 345, 9}, onlyHero{ListSliding::Axis::Horizontal, 345, 1};
    const ListSliding skills{ListSliding::Axis::Vertical, 245, 3};
    struct Case {
        ListSliding list;
        int position;
        int lastStep;
        int target;
    };
    // The last step's sign picks the neighbour: -445 lies between -345 and -690, so 5 leads to
    // -690 and -5 back to -345. Beyond the ends the list returns to its limit. For nine heroes
    // that is -2465, not a multiple of 345, since 640 of the 3105 stay in view. A single hero
    // returns to 0.
    const Case cases[] = {
        {heroes, -445, 5, -690},   {heroes, -445, -5, -345}, {heroes, -690, 5, -690}, {heroes, 400, -5, 0},
        {heroes, -3000, 5, -2465}, {onlyHero, -200, 5, 0},   {skills, 100, -5, 245},  {skills, 100, 5, 0},
        {skills, 600, -5, 490},    {skills, -300, 5, 0},
    };
    for (const Case& each : cases) {
        auto snap = OfficeTouches::RevisionViewLayer(each.list, each.position, {each.lastStep});
        EXPECT_EQ(snap.target, each.target) << each.position;
        EXPECT_EQ(snap.seconds, 2);
    }
    // Large steps carry the list past the next cell: from -300 it skips -345, rests at -690 and
    // needs one second instead of two.
    auto flung = OfficeTouches::RevisionViewLayer(heroes, -300, {40, 60, 80, 100});
    EXPECT_EQ(flung.target, -690);
    EXPECT_EQ(flung.seconds, 1);
}

TEST_F(OfficeFrameTest, AFingerThatSlipsOnATableEitherTapsOrScrolls) {
    open(emptyView, "Quartermaster");
    struct Case {
        std::string_view way;
        int longestTap;
    };
    // The equipment table allows a slip of 10 and the others 8, so a slip of 9 taps there but
    // scrolls elsewhere.
    for (auto [way, longestTap] : {Case{"office 1", 8},
                                   {"office 2", 8},
                                   {"office 26", 8},
                                   {"office 27", 8},
                                   {"office 2\npress Army802\npress EquipTap", 10}}) {
        ASSERT_TRUE(play(formatted("%s\nwait 1", way)));
        TableView* table = nullptr;
        office().forEach([&](Node& node) {
            // A later match replaces an earlier one, so the last table visited is the one dragged.
            if (auto* found = dynamic_cast<TableView*>(&node)) table = found;
        });
        for (int slip : {7, 9, 12, 20}) {
            const Vec2 offset = table->offset(), from = table->toWorld({100, 200});
            // A tap opens something that changes the back key's code, and this is how it is told
            // from a scroll.
            const BackCode code = backKey().checkSubSeq();
            ASSERT_TRUE(play(formatted("drag %g %g %g %g 0.1\nwait 0.4", from.x, from.y, from.x, from.y + slip)));
            const bool isTap = backKey().checkSubSeq() != code;
            EXPECT_EQ(isTap, slip <= longestTap) << way << ", " << slip;
            // Exactly one of the two must happen: either the table has moved or the slip counted
            // as a tap.
            EXPECT_NE(table->offset() != offset, isTap) << way << ", " << slip;
            // What a tap has opened must be closed again, or it would cover the table for the next
            // slip.
            ASSERT_TRUE(!isTap || play("back\nwait 1"));
        }
    }
}

TEST_F(OfficeFrameTest, ItsOwnStepsDoNotKeepASceneAboveItBusy) {
    open(OfficeView::BattleModeChoice);
    office().showBusy();
    // The new scene goes on top right after showBusy, so a busy sign still showing half a second
    // later would be the office's.
    Director::pushScene(Scene::create());
    ASSERT_TRUE(play("wait 0.5"));
    EXPECT_FALSE(CPlatform::getInstance()->isShowing());
    Director::popScene();
    ASSERT_TRUE(play("wait 0.5"));
}

TEST_F(OfficeFrameTest, ClosingLeavesNothingBehind) {
    open(OfficeView::BattleModeChoice);
    // These two values give the closing something to clear; button 11 then starts a step that is
    // still due when 999 closes the office.
    game().newsInfo->newArmyKeys = {301};
    office().armies().armyManagerShown = true;
    ASSERT_TRUE(play("button 11\nbutton 999\nview -1\nwait 1"));
    EXPECT_TRUE(office().children().empty()) << "the attack manager was due after the closing had begun";
    EXPECT_FALSE(CPlatform::getInstance()->isShowing());
    EXPECT_FALSE(game().gameScene->isScreenOpen());
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::None);
    EXPECT_TRUE(game().newsInfo->newArmyKeys.empty());
    // A late call must not switch touches on again in a closed office.
    office().setTouch(true);
    EXPECT_FALSE(office().isTouchEnabled());
}

TEST_F(OfficeFrameTest, AReplyForAnEarlierOpeningIsDropped) {
    open(OfficeView::BattleModeChoice);
    // The reply takes two seconds, and by then the office has been closed and opened on another
    // view. The wait of three outlasts it, so a reply that still acted would have changed the
    // view.
    ASSERT_TRUE(play("trouble GetUserBattleRecord delay=2\nbutton 7000\nbutton 999\nview -1\noffice 29\nwait 3"));
    EXPECT_EQ(office().viewId, emptyView);
}

TEST_F(OfficeFrameTest, APendingBattleStartsWithTheRelease) {
    open(emptyView);
    office().battlePending = true;
    // The release both starts the battle and clears the flag, so a later release does not start it
    // again.
    office().ReleaseBG();
    EXPECT_EQ(GameStatus, G_STATUS_GO_BATTLE);
    EXPECT_FALSE(office().battlePending);
}

TEST_F(OfficeFrameTest, ThereIsOnePopupAndItGivesTheOfficeBack) {
    open(emptyView);
    office().getPopupBG(PopupStyle::Office, {700, 400});
    // The second request replaces the first panel, hence the single child below. While a popup is
    // open the office's own close button is off, and closing the popup must bring back the button,
    // the touches and the back code.
    Node* frame = office().getPopupBG(PopupStyle::Lined, {1280, 233});
    setBottomPopupContent(frame, "ui_title_merc_info.png", "About", [] { office().closeViewPopup(); });
    backKey().pushSubSeq(BackCode::MercenaryInfo);
    EXPECT_EQ(office().popup()->children().size(), 1u);
    EXPECT_FALSE(office().closeButton->isEnabled());

    ASSERT_TRUE(play("press CloseButton\ngone About"));
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::WarOffice);
    EXPECT_TRUE(office().closeButton->isEnabled());
    EXPECT_TRUE(office().isTouchEnabled());
}

TEST_F(OfficeFrameTest, TheBarWarnsOnceOfAFullTreasury) {
    open(emptyView);
    game().SetGold(game().getMaxGold());
    // The index 2 asks for a second message, which must not have appeared after another second at
    // full gold.
    ASSERT_TRUE(play("expect gold_message.png\nwait 1\ngone gold_message.png[2]"));
    game().SetGold(10);
    ASSERT_TRUE(play("gone gold_message.png"));
}

TEST_F(OfficeFrameTest, LongNumbersShrinkToTheirBars) {
    open(emptyView, "Elder");
    for (auto [way, number, barWidth] :
         {std::tuple("office 4", "x12345", 56), {"office 15\npress MercButton", "336,000", 81}}) {
        ASSERT_TRUE(play(formatted("%s\nexpect %s\nwait 0.5", way, number)));
        auto found = Screen::find(number);
        // The same number may stand in several places, and the bar's is the one highest on the
        // screen. The maximum needs at least one item, which the expect before it has made sure
        // of.
        Rect highest = std::ranges::max(found, {}, [](const Screen::Item& item) { return item.box.y; }).box;
        EXPECT_LE(highest.width, barWidth) << number;
    }
}

TEST_F(OfficeFrameTest, TheBackButtonLeadsToTheParentView) {
    using enum OfficeView;
    open(emptyView, "GuildMaster");
    const std::pair<OfficeView, OfficeView> ways[] = {
        {GuildEmblem, GuildManager},      {GuildManager, GuildCommunity}, {GuildWar, GuildWarChoice},
        {GuildWarChoice, GuildCommunity}, {GuildRaid, GuildRaidChoice},   {GuildRanking, GuildCommunity},
    };
    for (auto [from, to] : ways) {
        // Each view is shown directly, without passing through its parent, so the way back cannot
        // depend on the path taken.
        office().showView(from);
        ASSERT_TRUE(play("wait 0.5"));
        office().pressBack();
        EXPECT_TRUE(play(formatted("view %d", static_cast<int>(to))));
    }
    ASSERT_TRUE(play("button 3\nview 3\nwait 2"));
    office().pressBack();
    EXPECT_EQ(office().viewId, HeroManager);
}

TEST_F(OfficeFrameTest, ARefusedRaidListGivesTheButtonsBack) {
    open(emptyView, "GuildMaster");
    ASSERT_TRUE(
        play("trouble GetAllianceRaidInfo result=1\noffice 24\nexpect *[ErrorCode : 1]\npress OKButton\n"
             "wait 0.5\npress OfficeCloseButton\nview -1"));
}

}  // namespace
