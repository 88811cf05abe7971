/*
 * Plays the guild screens for joining, searching, ranking and daily rewards against a test server
 * and checks what the player can read or press. A test opens an office view, if needed with
 * another account or a changed server world, and drives it with short scripts that press, wait,
 * expect words or count requests. Guild records come from that server or are built from a Value
 * map in the test itself. Lookups by name find only what is open at that moment, so scripts that
 * later lines depend on are asserted.
 */
#include "Classes/Components/Guild/joining/Joining.h"
#include "Classes/Components/Guild/management/TypedWords.h"
#include "Classes/Components/Guild/ranking/CGuildInfoPopupLayer.h"
#include "Classes/Components/Guild/ranking/CGuildRankingPopupLayer.h"
#include "Classes/Components/Guild/ranking/GuildLists.h"
#include "Classes/Components/Guild/rewards/CGuildRewardAlertLayer.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/GuildRecords.h"
#include "engine/data/Utf.h"
#include "engine/scene/Events.h"
#include "engine/services/Files.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/office/OfficeTest.h"

namespace {

using namespace GuildLayer;
using namespace Office;
using enum CGuildRankingWidget::EViewState;

class GuildJoiningTest : public OfficeTest {
protected:
    /// All that can be read below a node.
    static std::string wordsOf(Node* node) {
        // A hidden node silences its whole branch, so a visible label below a hidden parent adds
        // nothing.
        if (!node->isVisible()) return "";
        if (auto* label = dynamic_cast<Label*>(node)) return label->text();
        std::string words;
        for (Node* child : node->children()) words += wordsOf(child);
        return words;
    }
    // Reads the button as it stands now. The alert must be open, because the result of each lookup
    // is used at once.
    static bool canCollect() {
        return office().childByName("GuildRewardAlertLayer")->findBelow<Button>("RewardButton")->isTouchable();
    }
};

// One guild goes through four kinds of list. In the popup, rank 3 is a medal without a number,
// while rank 4 is written as "No. 4" without a medal. The war list takes siegeRank 9 and the siege
// score instead, and drops the level. The two joining lists show no place, even for rank 1, and
// end in "Join".
TEST_F(GuildJoiningTest, ARowShowsWhatItsListIsAbout) {
    open(emptyView);
    // A siege score of 5,000,000,000 does not fit into 32 bits, so a narrower type on its way to
    // the label would change the digits.
    auto guild = make<CGuildData>(
        Value::map({{"allianceName", "Geese"}, {"level", 7}, {"score", 1200}, {"siegeScore", 5'000'000'000}}));
    guild->siegeRank = 9;
    struct {
        CGuildRankingWidget::EViewState list;
        int rank;
        bool hasMedal;
        std::string words;
    } cases[] = {{RankingPopup, 3, true, "Lv.7GeeseScore |1,200Details"},
                 {RankingPopup, 4, false, "No. 4Lv.7GeeseScore |1,200Details"},
                 {WarRanking, 1, false, "No. 9GeeseScore |5,000,000,000Details"},
                 {Search, -1, false, "Lv.7GeeseScore |1,200Join"},
                 {Recommended, 1, false, "Lv.7GeeseScore |1,200Join"}};
    for (const auto& each : cases) {
        // The cases share one guild, so its rank must be set before the row that shows it is
        // created.
        guild->rank = each.rank;
        auto row = CGuildRankingWidget::create(guild, each.list);
        EXPECT_EQ(wordsOf(row), each.words);
        EXPECT_EQ(row->findBelow("RankingSprite")->isVisible(), each.hasMedal) << each.words;
    }
}

// The name holds a size tag and a %s. It must come out letter for letter in the question and again
// in the welcome, so it may neither be parsed as rich text nor serve as a format string.
TEST_F(GuildJoiningTest, AGuildsNameIsNoMarkup) {
    open(emptyView);
    const std::string name = "<size=90>%s<u>";
    askToJoin(make<CGuildData>(Value::map({{"allianceID", 2}, {"allianceName", name}, {"joinType", 0}})), {});
    for (const char* step : {"wait 0.2", "press OKButton\nexpect *Welcome!*"}) {
        ASSERT_TRUE(play(step));
        std::string words = wordsOf(office().childByName("GuildJoinAlertLayer"));
        EXPECT_NE(words.find(name), std::string::npos) << words;
    }
}

TEST_F(GuildJoiningTest, TheQuestionPutsTheNameWhereItsLanguageHasIt) {
    // The Korean text has no %s, so the name stands beside "guild" and the second text goes below.
    // The German sentence has its %s in the middle: the name stands beside "Is", and "one?" lands
    // on a lower line.
    open(emptyView);
    TestFolder translation;
    translation.write("KO.txt", R"("CGuildRankingLayer_004" = "guild";)"
                                "\n"
                                R"("kelMorOfficeLayer_115" = "join?";)");
    translation.write("DE.txt", R"("CGuildRankingLayer_004" = "Is %s the one?";)");
    Files::addSearchFolder(translation.path(), true);
    ASSERT_TRUE(play("allow GuildEntry_001"));
    auto guild = make<CGuildData>(Value::map({{"allianceName", "Geese"}}));
    auto lineOf = [](std::string_view words) {
        // Zero stands for "not found", and the last matching label wins. Heights grow upwards, so
        // a lower line has the smaller y.
        float y = 0;
        office().childByName("GuildJoinAlertLayer")->forEach([&](Node& node) {
            auto* label = dynamic_cast<Label*>(&node);
            if (label && label->text().find(words) != std::string::npos) y = label->toWorld({}).y;
        });
        EXPECT_GT(y, 0) << words;
        return y;
    };
    for (auto [language, beside, below] :
         {std::tuple{Language::Korean, "guild", "join?"}, {Language::German, "Is", "one?"}}) {
        CLocalizable::getInstance()->setLanguage(language);
        askToJoin(guild, {});
        ASSERT_TRUE(play("wait 0.1"));
        EXPECT_NEAR(lineOf("Geese"), lineOf(beside), 1);
        EXPECT_GT(lineOf("Geese"), lineOf(below) + 30);
        // Both questions are looked up by the same node name, so the Korean one has to go before
        // the German one opens.
        backKey().removePopup();
    }
}

TEST_F(GuildJoiningTest, LeavingWhileTypingSearchesNothing) {
    open(OfficeView::GuildRanking);
    ASSERT_TRUE(play("expect Sly Owls\npress SearchTextField\ntype Big"));
    // The field still holds "Big" when the view closes. The second of waiting gives a late search
    // time to appear in the request count.
    office().pressBack();
    EXPECT_TRUE(play("gone SearchTextField\nwait 1\nasked GetAllianceInfoName 0"));
}

TEST_F(GuildJoiningTest, HeWhoHasJoinedIsAMemberAlsoWhenTheListHasGone) {
    open(OfficeView::GuildJoin);
    ASSERT_TRUE(
        play("press JoinButton\npress OKButton\nexpect *Welcome!*\n"
             "trouble GetAllianceInfo delay=1 x1\npress OKButton"));
    // The join has been accepted, but the reply with the guild's data is still on its way when the
    // layers go. The booking therefore must not depend on the list that asked for it.
    office().clearLayers();
    ASSERT_TRUE(play("wait 3\nview 12\nagree"));
    EXPECT_EQ(game().guildName, "Odd Rams");
    ASSERT_TRUE(game().GetPlayerGuildMemberData());
    EXPECT_EQ(game().GetPlayerGuildMemberData()->memberType, CGuildMemberData::EType::Member);
}

TEST_F(GuildJoiningTest, ThePlayersOwnGuildIsGreyInTheRankingAndNeedsNoRequest) {
    open(emptyView, "GuildMaster", [](Server::World& world) { world.account.guild.rank = 2; });
    // Guild 99 is known to the game but has no rank, so the ranking must stay at its 50 entries.
    game().guilds.push_back(make<CGuildData>(Value::map({{"allianceID", 99}})));
    EXPECT_EQ(rankedGuilds().size(), 50u);
    for (CGuildData* guild : rankedGuilds())
        EXPECT_TRUE(checkGuildName(guild->name) && Utf::length(guild->name) <= longestGuildName) << guild->name;

    CGuildRankingPopupLayer::show();
    ASSERT_TRUE(play("expect War Hens"));
    // A row counts as grey when its InfoButton can't be pressed. Collecting the names shows both
    // that the player's own guild is grey and that no other row is.
    std::vector<std::string> grey;
    office().forEach([&](Node& node) {
        auto* row = dynamic_cast<CGuildRankingWidget*>(&node);
        if (row && !row->findBelow<Button>("InfoButton")->isTouchable()) grey.push_back(row->getGuildData()->name);
    });
    EXPECT_EQ(grey, std::vector<std::string>{"War Hens"});

    CGuildInfoPopupLayer::show(game().GetPlayerGuildData());
    EXPECT_TRUE(play("expect Geralda\nasked GetAllianceMemberList 1"));
}

TEST_F(GuildJoiningTest, AGuildsDetailsBeginWithoutTheMembersOfTheLastOne) {
    open(emptyView, "GuildMaster");
    CGuildInfoPopupLayer::show(game().GetGuildData(1));
    // The delay is set only after the first guild's rows have come, since it holds for a single
    // reply. After one of its two seconds no row of guild 1 may be left under guild 2.
    ASSERT_TRUE(play("expect InfoRow\npress CloseButton\ntrouble GetAllianceMemberList delay=2 x1"));
    CGuildInfoPopupLayer::show(game().GetGuildData(2));
    ASSERT_TRUE(play("wait 1"));
    EXPECT_FALSE(office().findBelow("InfoRow"));
    EXPECT_TRUE(play("expect InfoRow"));
}

TEST_F(GuildJoiningTest, ThePresentIsBookedWithoutItsPopupAndIsDueAgainWithTheNewDay) {
    open(emptyView, "GuildMaster");
    CGuildRewardAlertLayer::show();
    // The reply is held back for a second so that the popup is gone before it arrives.
    ASSERT_TRUE(play("trouble AllianceDailyReward delay=1 x1\npress Collect"));
    backKey().removePopup();
    ASSERT_TRUE(play("expect Your rewards are in the mail.\nagree"));

    CGuildRewardAlertLayer::show();
    EXPECT_FALSE(canCollect());
    // The last reward moves to another date while the alert stays open. The event makes the same
    // alert judge its button again.
    --game().GetPlayerGuildMemberData()->dailyRewardTime.day;
    Events::send("InitGuildReward");
    EXPECT_TRUE(canCollect());
}

TEST_F(GuildJoiningTest, ThereIsNoPresentWithoutAGuild) {
    open(emptyView);
    CGuildRewardAlertLayer::show();
    EXPECT_FALSE(office().childByName("GuildRewardAlertLayer"));
}

}  // namespace
