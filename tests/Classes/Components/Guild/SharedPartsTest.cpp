/*
 * Checks the parts that several guild screens share: reward brackets, member rows, the emblem, and
 * the alerts for starting a war and for its rewards. The bracket test works on a small table of
 * its own and needs no session. The others run in an office opened with a guild master's account,
 * where they add a part or show an alert and then look at its buttons and texts.
 */
#include "Classes/Components/Guild/emblem/GuildEmblemNode.h"
#include "Classes/Components/Guild/members/CGuildMemberNode.h"
#include "Classes/Components/Guild/rewards/CGuildWarRewardAlertLayer.h"
#include "Classes/Components/Guild/rewards/CGuildWarRewardPopupLayer.h"
#include "Classes/Components/Guild/war/CGuildWarAlertLayer.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/office/OfficeTest.h"

#include <cmath>

namespace {

using namespace GuildLayer;
using namespace Office;
using enum CGuildMemberNode::EViewState;

// Rank 3 belongs to the row that ends with 3, not to the one that begins there, and its 40 per
// cent are not looked at. Rank 11 is beyond the rank rows, so 10 per cent decides. Rank 0 counts
// as no rank, although the first row begins at 0. Above 50 per cent there is no bracket, nor for
// NAN, which fails every ordered comparison.
TEST(RewardBracketsTest, RanksComeBeforePerCentsAndTheFirstRowWins) {
    auto row = [](int min, int max, int value) { return Value::map({{"Min", min}, {"Max", max}, {"Value", value}}); };
    Value table = Value::map({{"RankRewards", Value::list({row(0, 3, 90), row(3, 10, 50)})},
                              {"PercentRewards", Value::list({row(0, 10, 20), row(10, 50, 5)})}});
    struct {
        int rank;
        double percent;
        RankRewardInfo bracket;
    } cases[] = {{3, 40, {true, 0, 3, 90}},
                 {10, 1, {true, 3, 10, 50}},
                 {11, 10, {false, 0, 10, 20}},
                 {0, 11, {false, 10, 50, 5}},
                 {11, 50.5, {}},
                 {11, NAN, {}}};
    for (const auto& each : cases)
        EXPECT_EQ(getGuildWarRewardInfo(table, each.rank, each.percent), each.bracket) << each.rank;
}

class SharedGuildPartsTest : public OfficeTest {
protected:
    void SetUp() override { open(emptyView, "GuildMaster"); }

    // The office keeps the row as its child, so the returned pointer lasts as long as the row
    // stays there.
    static CGuildMemberNode* addRow(CGuildMemberNode::EViewState list, CGuildMemberData* member) {
        auto row = CGuildMemberNode::create(member, list);
        office().addChild(row);
        return row;
    }
};

TEST_F(SharedGuildPartsTest, EachListHasItsOwnButtons) {
    // The expected words follow the order in which the loop below asks for the buttons, each with
    // a space behind it.
    std::pair<CGuildMemberNode::EViewState, std::string> cases[] = {
        {GuildInfo, ""},           {Members, "ArmyInfo "},     {Management, "Entrust EntrustCancel ThrowOut "},
        {WarRanking, "ArmyInfo "}, {RaidRanking, "ArmyInfo "}, {JoinRequests, "ArmyInfo Agree Reject "}};
    for (int i = 0; const auto& [list, expected] : cases) {
        CGuildMemberNode* row = addRow(list, game().GetGuildMemberData(2003));
        row->setPosition(270, static_cast<float>(106 * i++));
        std::string shown;
        for (std::string name : {"ArmyInfo", "Entrust", "EntrustCancel", "ThrowOut", "Agree", "Reject"})
            if (row->findBelow(name + "Button")->isVisible()) shown += name + " ";
        EXPECT_EQ(shown, expected);
    }
}

// Everything on the row must be set anew by resetState(), including what the last member had and
// this one lacks, such as the demote button that could be pressed for 2003.
TEST_F(SharedGuildPartsTest, ARowThatIsUsedAgainFollowsItsNewMember) {
    CGuildMemberNode* row = addRow(Management, game().GetGuildMemberData(2003));
    auto* demote = row->findBelow<Button>("EntrustCancelButton");
    EXPECT_TRUE(demote->isTouchable());

    CGuildMemberData* member = game().GetGuildMemberData(2040);
    member->score = -5;
    // Times are rounded down, but never below one minute: 30 seconds read as 1 min. A full day
    // still counts in hours, and 49 hours are 2 days.
    for (auto [seconds, text] : {std::pair{30, "1 min ago"}, {24 * 3600, "24 h ago"}, {49 * 3600, "2 d ago"}}) {
        member->player->lastConnectionTime = game().AddGameTimeSec(game().GetGameTime(), -seconds);
        row->resetState(member);
        EXPECT_EQ(row->findBelow<TextWidget>("TimeText")->text(), text);
    }
    EXPECT_EQ(row->findBelow<TextWidget>("ScoreText")->text(), "0");
    EXPECT_FALSE(demote->isTouchable());
    EXPECT_FALSE(row->findBelow("MasterSprite")->isVisible());
}

// The missing background 0 becomes 1 on creation. Later, setting the present id again tells
// nothing, and 0 is passed over, so of five calls only those that bring 3 and 4 are heard.
TEST_F(SharedGuildPartsTest, AnEmblemFillsInWhatItLacksAndTellsOnlyOfChanges) {
    auto emblem = GuildEmblemNode::create(3, 0, 2);
    EXPECT_EQ(emblem->backgroundId(), 1);
    std::vector<int> told;
    emblem->backgroundChanged = unowned([&told](int id) { told.push_back(id); });
    for (int id : {1, 3, 3, 0, 4}) emblem->setEmblemBgID(id);
    EXPECT_EQ(told, (std::vector{3, 4}));
    EXPECT_EQ(emblem->frameId(), 3);
}

TEST_F(SharedGuildPartsTest, AStartCanBePaidWithTheLastRuby) {
    // The price is 100: one ruby less blocks the button, while the exact sum is enough.
    for (int cash : {99, 100}) {
        game().SetCash(cash);
        CGuildWarAlertLayer* alert = CGuildWarAlertLayer::show(100, {});
        EXPECT_EQ(alert->findBelow<Button>("OKButton")->isTouchable(), cash == 100);
        alert->close();
    }
}

TEST_F(SharedGuildPartsTest, TheAlertOfAWarNamesTheBracketsOfTheTables) {
    CGuildWarRewardPopupLayer::show(CGuildWarRewardPopupLayer::EViewType::GuildWar);
    ASSERT_TRUE(play("expect x3,000\npress IndividualRewardButton\nexpect x500\nback\ngone CloseButton"));
    // Rank 7 and 20 per cent each pick a bracket of their own, and the alert must name both side
    // by side.
    CGuildWarRewardAlertLayer::show(getGuildWarRewardDataList(EWarRankType::Rank, EWarRankType::Percent, 7, 20),
                                    CGuildWarRewardAlertLayer::EViewState::GuildWar);
    EXPECT_TRUE(play("expect No. 4 to 10\nexpect 10~30%\nwait 0.5\nback\ngone OKButton\nview 29"));
}

}  // namespace
