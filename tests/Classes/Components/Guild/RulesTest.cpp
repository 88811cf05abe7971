/*
 * Checks the guild rules as plain calculations on game state, without any screens. The tests put
 * table rows, server replies or hand-made records into the game and then ask the rules for prices,
 * points and permissions. Account 77 plays the part of the player in them. The second fixture
 * follows the chain of requests that refreshes the guild's data, where each answer leads to the
 * next request and only the end of the chain reaches the caller.
 */
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/popups/CPlatform.h"
#include "engine/data/Documents.h"
#include "tests/Classes/net/replies/ReplyTest.h"

namespace {

using namespace GuildLayer;
using enum Command;
using MemberType = CGuildMemberData::EType;

class GuildRulesTest : public ReplyTest {
protected:
    CGuildDataManager& rules = *CGuildDataManager::getInstance();

    // The game's list keeps the new member alive. The plain pointer returned is good only as long
    // as the member stays in that list.
    CGuildMemberData* addMember(int64_t id, MemberType type) {
        game->guildMembers.push_back(
            make<CGuildMemberData>(Value::map({{"accountID", id}, {"memberType", static_cast<int>(type)}})));
        return game->guildMembers.back();
    }
};

// The card's grade picks the price row, here the one with "Auto" 3, and each full 1800 seconds
// adds that to the 40 coins of hire. So 1799 seconds earn nothing, and 7300 hold four half hours:
// 40 + 4 * 3 = 52. A registration in the future takes nothing away.
TEST_F(GuildRulesTest, ALentCardEarnsForEachFullHalfHour) {
    load(TableKind::Guild, {{"PRICE_DATA", readJson(R"({"ArmyRegisterPrices": [{}, {"Use": 20, "Auto": 3}]})")}});
    auto lent = make<CArmyRegisterData>();
    lent->army = make<CArmyData>();
    lent->army->grade = 1;
    lent->hireCoin = 40;
    for (auto [secondsAgo, coins] : {std::pair{1799, 40}, {1800, 43}, {7300, 52}, {-4000, 40}}) {
        lent->registerTime = game->AddGameTimeSec(game->GetGameTime(), -secondsAgo);
        EXPECT_EQ(rules.getGuildArmySaveCoin(lent), coins) << secondsAgo;
    }
}

TEST_F(GuildRulesTest, ASkillIsPricedByItsNextLevel) {
    Value skill = readJson(R"({"Values": [2, 4], "Prices": [{"Cash": 1, "Score": 10}, {"Cash": 2, "Score": 20}]})");
    load(TableKind::GuildSkills, {{"001", skill}, {"002", skill}, {"003", skill}});
    // Skill 1 is missing from the list, so it costs the first price yet already shows the first
    // value. Skill 2 at level 1 costs the second price. Skill 3 has reached the last level, and
    // its price is zero.
    reply(GetAllianceInfo, 0, R"({"info": {"allianceID": 5, "allianceName": "Owls",
          "skillList": [{"skillType": 2, "level": 1}, {"skillType": 3, "level": 2}]}})");
    for (auto [type, expected] : {std::pair{1, "1 10 2"}, {2, "2 20 2"}, {3, "0 0 4"}}) {
        auto price = rules.getGuildSkillNeedPrice(type);
        EXPECT_EQ(words(price.cash, price.score, rules.getGuildSkillCurrentValue(type)), expected);
    }
    // A level beyond the table gets the last value.
    EXPECT_EQ(rules.getGuildSkillValue(1, 9), 4);
}

// An empty member list gives no permission either: the player must be found in it as master, and
// as its only entry.
TEST_F(GuildRulesTest, OnlyAMasterWhoIsAloneMayBreakUp) {
    EXPECT_FALSE(rules.isGuildBreakupEnable());
    addMember(77, MemberType::Master);
    EXPECT_TRUE(rules.isGuildBreakupEnable());
    addMember(78, MemberType::SubMaster);
    EXPECT_FALSE(rules.isGuildBreakupEnable());
}

// Dates are compared, not hours passed: one second before midnight is enough. The older dates have
// a higher day or month than the present one, so comparing the day numbers alone would refuse
// them.
TEST_F(GuildRulesTest, TheRewardComesOnceForEachDate) {
    EXPECT_FALSE(rules.isGuildRewardEnable());
    CGuildMemberData* player = addMember(77, MemberType::Member);
    for (auto [taken, waits] : {std::pair{"2024-05-04 00:00:01", false},
                                {"2024-05-03 23:59:59", true},
                                {"2024-04-30 12:00:00", true},
                                {"2023-12-31 12:00:00", true}}) {
        player->dailyRewardTime = stringToGAME_TIME(taken);
        EXPECT_EQ(rules.isGuildRewardEnable(), waits) << taken;
    }
}

TEST_F(GuildRulesTest, WarPointsAndSharesAddUp) {
    load(TableKind::Guild, {{"WAR_POINT_DATA", readJson(R"({"WarPoints": [{"Base": 10, "Plus": 3}]})")}});
    std::vector<RefPtr<CArmyData>> team = {make<CArmyData>(), nullptr, make<CArmyData>()};
    team[2]->level = 5;
    // The first card earns the base of 10, the empty slot nothing, and the card of level 5 earns
    // 10 + 4 * 3 = 22.
    EXPECT_EQ(rules.getArmyTeamWarPoint(team), 10 + 22);

    CGuildMemberData* player = addMember(77, MemberType::Member);
    // With no points in the whole guild the share is 0, not the result of a division by zero.
    EXPECT_EQ(rules.getGuildWarIndividualPercentValue(player).share, 0);
    player->siegeScore = bigKey;
    addMember(78, MemberType::Master)->siegeScore = 3 * bigKey;
    EXPECT_EQ(rules.getGuildWarIndividualPercentValue(player).share, 0.25);
}

// Both guilds are called Owls. Finding the player's guild by its name could return the old record
// with level 9, so the id has to decide.
TEST_F(GuildRulesTest, ANewGuildIsNotMistakenForAnOldOneOfItsName) {
    reply(GetAllianceInfo, 0, R"({"info": {"allianceID": 5, "allianceName": "Owls", "level": 9}})");
    reply(MakeAlliance, 0, R"({"alliance": {"allianceID": 6, "allianceName": "Owls", "level": 1}})");
    EXPECT_EQ(game->GetPlayerGuildData()->level, 1);
}

class GuildRefreshTest : public GuildRulesTest {
protected:
    // The order is part of the check: refresh() answers along this list and compares the requests
    // sent with its beginning.
    static constexpr Command chain[] = {GetAllianceMemberList,        GetAllianceUserInfo, GetAllianceInfo,
                                        GetOtherAllianceArmyInfoList, GetAllianceRanking,  GetUserAllianceSkillList};

    /// Answers the first requests, and the last of them with this result. Answers what the caller has heard.
    std::vector<int> refresh(int answers, int lastResult) {
        std::vector<int> heard;
        requests.clear();
        requestGuildInfoFromServer(unowned([&](int result) { heard.push_back(result); }));
        for (int i = 0; i < answers; ++i) {
            // The next request goes out only after the previous answer has been handled, so some
            // frames must pass before it can be answered.
            frames(2);
            int result = i + 1 == answers ? lastResult : 0;
            bool isPacked = chain[i] == GetOtherAllianceArmyInfoList || chain[i] == GetAllianceRanking;
            isPacked ? requests.answerRecord(chain[i], result, std::string(1, '\0'))
                     : requests.answer(chain[i], result);
        }
        frames(3);
        // A refused answer must be the end: one more request would make this list longer than the
        // answers given. Whichever way the chain ends, its hold on CPlatform must be released.
        EXPECT_EQ(requests.commands(), std::vector(chain, chain + answers));
        EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 0);
        return heard;
    }
};

TEST_F(GuildRefreshTest, OnlyTheLastReplyIsHandedOn) {
    EXPECT_EQ(refresh(6, 0), std::vector{0});
    EXPECT_EQ(refresh(6, 700), std::vector{700});
    // A refusal before the sixth reply ends the chain silently, so a caller can't wait for its
    // callback to learn of it. The loop finishes with the member list itself refused.
    for (int answers = 5; answers >= 1; --answers) EXPECT_EQ(refresh(answers, 700), std::vector<int>()) << answers;
    EXPECT_TRUE(game->guildMembers.empty()) << "a refused list is no guild of one";
}

}  // namespace
