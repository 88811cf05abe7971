/*
 * Checks how guild replies change the player's guild, its members, raids, war and lent armies. The
 * player has account 77 and belongs to guild 5, which decides whether a record changes his own
 * name and grade or just the list of known guilds. Some replies finish only on the next frame or
 * after a second request, so those tests run frames(1) before they look. heardResults collects the
 * results passed on to the waiting screen, which can differ from what the server sent.
 */
#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "engine/services/Settings.h"
#include "tests/Classes/net/replies/ReplyTest.h"

using enum Command;
using GuildCasesTest = ReplyTest;

TEST_F(GuildCasesTest, AFoundedGuildIsThePlayers) {
    reply(MakeAlliance, 0, R"({"alliance": {"allianceID": 5000000000, "allianceName": "Owls"}})");
    EXPECT_EQ(words(game->m_hGuildID, game->guildName, counted(QUEST_TYPE::GuildJoined)), "5000000000 Owls 1");
    // The new guild must also be among the known guilds, or the player's own data couldn't be
    // found by its key.
    EXPECT_TRUE(game->GetPlayerGuildData());
}

TEST_F(GuildCasesTest, TheGuildsRecordSaysWhoIsMasterButDemotesNoSubMaster) {
    reply(GetAllianceInfo, 0, R"({"info": {"allianceID": 5, "allianceName": "Owls", "masterID": 77}})");
    // Guild 6 is stored as a second guild but must leave the player's guild name and grade alone.
    reply(GetAllianceInfo, 0, R"({"info": {"allianceID": 6, "allianceName": "Bats", "masterID": 78}})");
    EXPECT_EQ(words(game->guildName, game->guildGrade, game->guilds.size()), "Owls 2 2");

    constexpr auto handedOver = R"({"info": {"allianceID": 5, "allianceName": "Larks", "masterID": 78}})";
    // The master is now 78, so the player drops from grade 2 to 0.
    reply(GetAllianceInfo, 0, handedOver);
    EXPECT_EQ(words(game->guildName, game->guildGrade, game->guilds.size()), "Larks 0 2");
    // The record names only the master and can't tell whether the player is sub-master, so grade 1
    // must survive it.
    game->guildGrade = 1;
    reply(GetAllianceInfo, 0, handedOver);
    EXPECT_EQ(game->guildGrade, 1);
}

TEST_F(GuildCasesTest, NewsOfAKnownGuildKeepWhatTheyDontSay) {
    reply(GetAllianceInfo, 0,
          R"({"info": {"allianceID": 5, "skillList": [{"skillType": 1, "level": 1}, {"skillType": 2, "level": 4}]}})");
    // Kept to show that later news update this very object; pointers to a guild held elsewhere
    // stay valid.
    const CGuildData* guild = game->GetGuildData(5);
    // Skills are merged by type: type 1 rises to level 2, and type 2, which isn't listed here,
    // keeps level 4.
    reply(
        GetAllianceInfo, 0,
        R"({"info": {"allianceID": 5, "masterID": 77, "totalCoin": 900, "skillList": [{"skillType": 1, "level": 2}]}})");
    reply(GetAllianceRanking, 0, packedList({Packed(863).i32(0, 3).i64(8, 5)}));
    ASSERT_EQ(game->GetGuildData(5), guild);
    EXPECT_EQ(words(guild->rank, guild->masterId, guild->totalCoin, guild->getGuildSkillData(1)->level,
                    guild->getGuildSkillData(2)->level),
              "3 77 900 2 4");
}

TEST_F(GuildCasesTest, AnOldRankingSaysOnlyTheRankOfThePlayersOwnGuild) {
    reply(GetAllianceInfo, 0, R"({"info": {"allianceID": 5, "allianceName": "Owls", "score": 900}})");
    reply(GetAllianceInfo, 0, R"({"info": {"allianceID": 6, "allianceName": "Bats", "score": 800}})");
    // Both rows carry a score but no name. Guild 5 takes only its rank; guild 6 takes the whole
    // row, and its empty name makes the double space in the expected words.
    reply(GetAllianceRanking, 0,
          packedList({Packed(863).i32(0, 3).i64(8, 5).i32(49, 1200), Packed(863).i32(0, 4).i64(8, 6).i32(49, 1100)}));
    const CGuildData& own = *game->GetGuildData(5);
    const CGuildData& other = *game->GetGuildData(6);
    EXPECT_EQ(words(own.rank, own.name, own.score, other.rank, other.name, other.score), "3 Owls 900 4  1100");
}

TEST_F(GuildCasesTest, TheListOfMembersIsCompleteWithThePlayersOwnRecord) {
    game->nickname = "Ada";
    reply(GetAllianceMemberList, 0,
          R"({"member": [{"accountID": 77, "lastConnectedTime": "2024-05-03 10:00:00"}, {"accountID": 78}]})");
    // The result is held back, because the player's own record has yet to be fetched.
    EXPECT_TRUE(heardResults.empty());
    // The follow-up request goes out on the next frame.
    frames(1);
    EXPECT_EQ(requests.last().document["allianceID"].toInt(), 5);
    requests.answer(GetAllianceUserInfo, 0,
                    Value::map({{"user", Value::map({{"memberType", 1}, {"siegeTotalUserCnt", bigKey}})}}));

    EXPECT_EQ(heardResults, std::vector{0});
    // The player came first in the list and is now last, without being doubled. His name is from
    // the game state, the day from the list, and his grade from the second reply.
    ASSERT_EQ(game->guildMembers.size(), 2u);
    const FriendData& own = *game->guildMembers.back()->player;
    EXPECT_EQ(words(own.accountId, own.nickName, own.profileId, own.lastConnectionTime.day, game->guildGrade,
                    GuildDailyDungeon::getGuildWarTotalPlayUserCount()),
              "77 Ada 1 3 1 5000000000");
}

TEST_F(GuildCasesTest, ListsAreReplacedAndARefusalEmptiesThem) {
    // Three raids come in and one is kept. The two end times lie one second apart to pin the
    // moment at which a raid counts as over.
    constexpr auto lists = R"({"followers": [{}], "member": [{}], "allianceList": [{}], "skillList": [{}],
        "raidList": [{"raidExpiredTime": "2024-05-04 12:00:01"}, {"raidExpiredTime": "2024-05-04 12:00:00"}, {}]})";
    // The repeated row shows that lists are replaced, not extended. The third sends the same body
    // with a refusal, and it must empty them.
    for (auto [result, sizes] : {std::pair{0, "1 1 1 1 1"}, {0, "1 1 1 1 1"}, {3, "0 0 0 0 0"}}) {
        for (Command command : {GetAllianceFollowerList, GetOtherAllianceMemberList, GetRecommendAllianceList,
                                GetUserAllianceSkillList, GetAllianceRaidInfo})
            reply(command, result, lists);
        EXPECT_EQ(words(game->guildFollowers.size(), game->otherGuildMembers.size(), game->recommendedGuilds.size(),
                        game->guildStoreSkills.size(), game->guildRaids.size()),
                  sizes);
    }
    reply(GetOtherAllianceArmyInfoList, 5);
    EXPECT_TRUE(game->guildArmyList.empty());
}

TEST_F(GuildCasesTest, ARaidThatIsOpenedAgainGoesToTheEnd) {
    reply(CreateAllianceRaid, 0, R"({"raidInfo": {"raidSeqId": 1}})");
    reply(CreateAllianceRaid, 0, R"({"raidInfo": {"raidSeqId": 2}})");
    // Raid 1 comes back with new data: the old entry goes, the new one is put behind raid 2, and
    // the size stays 2.
    reply(CreateAllianceRaid, 0, R"({"raidInfo": {"raidSeqId": 1, "raidBossHp": 50}})");
    EXPECT_EQ(words(game->guildRaids.size(), game->guildRaids.back()->bossHp), "2 50");
}

TEST_F(GuildCasesTest, TheWarRemembersItsStageAndListsTheMedalsGained) {
    reply(GetAllianceSiegeInfo, 0, R"({"currentStage": 4})");
    // The replies hold totals, so the second one gains 13 - 10 = 3. The third has no body and
    // leaves both the total and the listed gain.
    reply(AllianceSiegeResult, 0, R"({"updatedMedalOfHarmonyCount": 10})");
    reply(AllianceSiegeResult, 0, R"({"updatedMedalOfHarmonyCount": 13})");
    reply(AllianceSiegeResult, 0);
    EXPECT_EQ(words(Settings::getInt("LastPlaySiegeStageNumber"), game->GetMedal(3)), "4 13");
    EXPECT_EQ(game->stageRewardInfo->medals, std::vector{3});
    // Without a body the current stage falls back to 0.
    reply(GetAllianceSiegeInfo, 0);
    EXPECT_EQ(GuildDailyDungeon::getCurrentStageNumber(), 0);
}

TEST_F(GuildCasesTest, ALentCardIsFoundByTheLowerHalfOfItsKey) {
    reply(GetArmyCard, 0, packedList({packedArmy(bigKey)}));
    // The record has room for 32 bits of the key: 5000000000 - 4294967296 = 705032704. The card
    // must be found by that half and shared with the army list, not copied.
    reply(GetMyAllianceArmyInfo, 0, Packed(30).u8(0, 1).i32(4, static_cast<int32_t>(bigKey)));
    EXPECT_EQ(game->registeredArmies.at(0)->army.get(), game->armyList.find(bigKey));
}

TEST_F(GuildCasesTest, AMercenaryThatHasChangedIsTakenAsItIsNowAndReported) {
    Packed changed = Packed(96).put(9, packedArmy(51).i32(8, 8));
    // The first answer differs from the card in slot 9, so the card is replaced and 739 is
    // reported in place of 0. The second finds it unchanged and reports 0.
    reply(GetUseAllianceArmyInfo, 0, changed);
    reply(GetUseAllianceArmyInfo, 0, changed);
    // The card starts at 9 and its level lies 16 bytes into it. Even with a refusal the level of
    // 20 is taken; the refusal without a body then keeps the card.
    reply(GetUseAllianceArmyInfo, 739, changed.u8(9 + 16, 20));
    reply(GetUseAllianceArmyInfo, 739);
    const CArmyData& card = *game->attackArmySlots[9];
    EXPECT_EQ(words(card.armyId, card.level, card.equipSlotRecords.size()), "8 20 4");
    EXPECT_EQ(heardResults, (std::vector{739, 0, 739, 739}));
}

TEST_F(GuildCasesTest, AMercenaryStaysInTheTeamUntilHeHasFoughtForTheDay) {
    // Byte 61 tells whether mercenary 51 has already been hired for the day.
    auto list = [](bool isHired) { return packedList({Packed(62).i64(1, 51).i32(9, 7).u8(61, isHired)}); };
    reply(GetOtherAllianceArmyInfoList, 0, list(false));
    EXPECT_EQ(game->attackArmySlots[9].get(), game->guildArmyList.find(51)->army.get()) << "as the new card";
    reply(GetOtherAllianceArmyInfoList, 0, list(true));
    // The slot is emptied on the next frame, not while the reply is handled.
    frames(1);
    EXPECT_FALSE(game->attackArmySlots[9]);
}
