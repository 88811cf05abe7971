/*
 * Checks how guild records are built from JSON and from packed bytes, and how the game state keeps
 * them in lists. The JSON tests feed documents with missing, doubled or wrongly typed fields and
 * look at which source wins. The packed tests write a row field by field, assert its exact size,
 * then let a record read it; a reader moves on as it goes, so a field of the wrong width shifts
 * everything after it. The list tests fill the state by hand and check lookup, order and
 * duplicates.
 */
#include "Classes/data/records/GuildRecords.h"

#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/net/CWebClient.h"
#include "engine/data/Bytes.h"
#include "engine/data/Documents.h"
#include "tests/support/game/GameStateTest.h"

class GuildRecordsTest : public GameStateTest {
protected:
    // A packed time is six bytes: year, month, day, hour, minute and second. The year counts from
    // 2000, so 16, 5, 4, 13, 20, 0 is 2016-05-04 13:20:00.
    static void writeTime(ByteWriter& writer, std::initializer_list<uint8_t> parts) {
        for (uint8_t part : parts) writer.write(part);
    }
    // Stands in for the parts of a row that the records skip. The bytes are not zero, so a field
    // read from the wrong place gives a wrong value instead of one that passes for empty.
    static void fill(ByteWriter& writer, size_t bytes) {
        for (; bytes > 0; --bytes) writer.write<uint8_t>(0xEE);  // never to be read
    }
};

TEST_F(GuildRecordsTest, AGuildComesAsJson) {
    // The emblem is null here, so the values have to come from emblemInfo. Join type 0 means that
    // anyone may join, and the guild id is too large for 32 bits.
    CGuildData guild(readJson(R"({"allianceID": 5000000000, "allianceName": "Oak", "notice": "Hi", "masterID": 7,
        "level": 3, "joinType": 0, "rank": 12, "makeTime": "2016-05-04 13:20:00", "emblem": null,
        "emblemInfo": {"bg": 1, "markID": 2},
        "skillList": [{"skillType": 4, "level": 1}, {"skillType": 4, "level": 9}]})"));
    EXPECT_EQ(guild.guildId, 5000000000);
    EXPECT_EQ(guild.name, "Oak");
    EXPECT_EQ(guild.masterId, 7);
    EXPECT_TRUE(guild.openJoin);
    EXPECT_EQ(guild.makeTime, stringToGAME_TIME("2016-05-04 13:20:00"));
    EXPECT_EQ(guild.emblemBackground, 1);
    EXPECT_EQ(guild.emblemMark, 2);
    // The document has no frame, and a missing part of the emblem reads as 0.
    EXPECT_EQ(guild.emblemFrame, 0);
    EXPECT_EQ(guild.getGuildSkillData(4)->level, 1) << "the first of a type stays";
    EXPECT_EQ(guild.getGuildSkillData(5), nullptr);

    // With both objects present, emblem wins over emblemInfo: 8 and not 9.
    CGuildData both(readJson(R"({"joinType": 2, "emblem": {"bg": 8}, "emblemInfo": {"bg": 9}})"));
    EXPECT_FALSE(both.openJoin);
    EXPECT_EQ(both.emblemBackground, 8);
}

TEST_F(GuildRecordsTest, WhatIsMissingOrOfAnotherKindStaysEmpty) {
    // One document serves four kinds of record. Each key holds a value of a kind its reader does
    // not expect, such as a number for a list or an object for a text, and reading must fall back
    // to the empty value without failing.
    const Value odd = readJson(R"({"allianceName": {"a": 1}, "skillList": 5, "emblem": [1], "joinType": null,
        "makeTime": 99, "raidList": {"raidPoint": 1}, "selectCard": "x", "memberType": null, "hireLog": "none"})");
    CGuildData guild(odd);
    EXPECT_EQ(guild.name, "");
    // Join type 0 would open the guild, so null must not be taken for 0.
    EXPECT_FALSE(guild.openJoin);
    EXPECT_EQ(guild.makeTime, _GAME_TIME());
    CGuildMemberData member(odd);
    EXPECT_EQ(member.memberType, CGuildMemberData::EType::None);
    EXPECT_TRUE(member.raids.empty());
    EXPECT_TRUE(CArmyRegisterData(odd).hireLog.empty());
    // A missing skill type is -1, which keeps it apart from a type 0.
    EXPECT_EQ(CGuildStoreSkillData(odd).skillType, -1);
}

TEST_F(GuildRecordsTest, MembersTellOfTheirWarApartOrMixedIn) {
    // The siege score stands here twice, as 1 beside the name and as 80 inside siegInfo. The inner
    // one has to win.
    CGuildMemberData apart(readJson(R"({"accountID": 9, "name": "Ada", "level": 30, "selectCard": {"cID": 4},
        "memberType": 2, "siegeScore": 1, "raidList": [{"raidPoint": 3, "raidBestScore": 50}],
        "siegInfo": {"siegeScore": 80, "siegeRank": 2, "siegeReward": 1, "siegePoint": 5}})"));
    EXPECT_EQ(apart.memberType, CGuildMemberData::EType::Master);
    EXPECT_EQ(apart.player->accountId, 9);
    EXPECT_EQ(apart.player->nickName, "Ada");
    EXPECT_EQ(apart.player->profileId, 4);
    EXPECT_EQ(apart.siegeScore, 80);
    EXPECT_EQ(apart.siegePoint, 5);
    EXPECT_TRUE(apart.siegeReward);
    ASSERT_EQ(apart.raids.size(), 1u);
    EXPECT_EQ(apart.raids[0]->bestScore, 50);

    // Without siegInfo the score is taken from the member itself, but the points are not: the 5 is
    // ignored and stays 0.
    CGuildMemberData mixed(readJson(R"({"siegeScore": 70, "siegePoint": 5})"));
    EXPECT_EQ(mixed.siegeScore, 70);
    EXPECT_EQ(mixed.siegePoint, 0);
}

TEST_F(GuildRecordsTest, FollowersAndRankedPlayersAreMembersToo) {
    // Member type 2 made a master above, yet someone who asks to join is a plain member whatever
    // the document says. His request time also replaces both other times as the last connection.
    const char* follower =
        R"({"accountID": 9, "name": "Ada", "memberType": 2, "lastConnectedTime": "2016-01-01 00:00:00",
        "selectCard": {"cID": 4, "cd": "2016-02-02 00:00:00"}, "requestTime": "2016-03-03 00:00:00"})";
    CGuildFollowerData asks(readJson(follower));
    EXPECT_EQ(asks.memberType, CGuildMemberData::EType::Member);
    EXPECT_EQ(asks.player->lastConnectionTime, stringToGAME_TIME("2016-03-03 00:00:00"));

    // The score is read from the key as it is spelled here, and its fraction is cut off, not
    // rounded: 120.9 becomes 120.
    CPVPRankingData ranked(
        readJson(R"({"seqKey": 6000000000, "name": "Ada", "profileID": 3, "civil": 2, "socore": 120.9, "rank": 4})"));
    EXPECT_EQ(ranked.player->accountId, 6000000000);
    EXPECT_EQ(ranked.player->profileId, 3);
    EXPECT_EQ(ranked.player->civil, 2);
    EXPECT_EQ(ranked.score, 120);
    EXPECT_EQ(ranked.rank, 4);
}

TEST_F(GuildRecordsTest, PackedRecordsEndWhereTheySay) {
    ByteWriter guildRow;
    guildRow.write<int32_t>(12);
    fill(guildRow, 4);
    guildRow.write<int64_t>(77);
    // Sixteen letters fill the name field completely, so the reader has to stop at the field's
    // width and cannot wait for a zero.
    for (int i = 0; i < 16; ++i) guildRow.write<uint16_t>('a');  // without a closing zero
    // A level of 200 would turn negative in a signed byte.
    guildRow.write<uint8_t>(200);
    guildRow.write<int32_t>(900);
    fill(guildRow, 4);
    guildRow.write<uint8_t>(0);
    // The field is 400 units of two bytes, 800 in all, however short the text is. With 58 bytes
    // before it and 5 after it the row comes to 863.
    guildRow.text16("Grüße", 400);
    for (uint8_t value : {30, 29, 3, 1, 2}) guildRow.write(value);
    ASSERT_EQ(guildRow.size(), 863u);
    ByteReader guildReader(guildRow.data());
    CGuildData guild(guildReader);
    EXPECT_TRUE(guildReader.ok());
    EXPECT_EQ(guildReader.remaining(), 0u);
    EXPECT_EQ(guild.name, std::string(16, 'a'));
    EXPECT_EQ(guild.notice, "Grüße");
    EXPECT_EQ(guild.level, 200);
    EXPECT_EQ(guild.memberCount, 29);
    EXPECT_EQ(guild.emblemMark, 2);
    // One byte less than a full row must leave the reader in its failed state, not pass unnoticed.
    ByteReader cut(std::span(guildRow.data()).first(862));
    CGuildData{cut};
    EXPECT_FALSE(cut.ok());

    ByteWriter creviceRow;
    creviceRow.write<int32_t>(2);
    creviceRow.write<int64_t>(8);
    // A player's name takes 18 units, 36 bytes. With the other fields, 12 before it and 9 after
    // it, the row has 57 bytes.
    creviceRow.text16("Ada", 18);
    creviceRow.write<uint8_t>(6);
    creviceRow.write<uint8_t>(1);
    creviceRow.write<int16_t>(45);
    creviceRow.write<uint8_t>(3);
    creviceRow.write<int32_t>(501);
    ASSERT_EQ(creviceRow.size(), 57u);
    ByteReader creviceReader(creviceRow.data());
    CCreviceRankingData ranked(creviceReader);
    EXPECT_EQ(ranked.player->nickName, "Ada");
    EXPECT_EQ(ranked.player->userLevel, 45);
    EXPECT_EQ(ranked.civil, 3);
    EXPECT_EQ(ranked.rank, 2);
    EXPECT_EQ(ranked.creviceScore, 501);
}

TEST_F(GuildRecordsTest, LentArmiesListTheirFirstHireFirst) {
    // The log arrives with the latest hire first and must come out by time. The two hires at 09:00
    // keep the order of the document, a before b, so the sort has to be stable.
    CArmyRegisterData lent(readJson(R"({"armyId": 12, "armySeqId": 5000000000, "hireLog": [
        {"hireName": "late", "hireTime": "2016-05-04 12:00:00"}, {"hireName": "a", "hireTime": "2016-05-04 09:00:00"},
        {"hireName": "b", "hireTime": "2016-05-04 09:00:00"}]})"));
    EXPECT_EQ(lent.armyKey, 5000000000);
    ASSERT_EQ(lent.hireLog.size(), 3u);
    EXPECT_EQ(lent.hireLog[0].hirerName, "a");
    EXPECT_EQ(lent.hireLog[1].hirerName, "b");

    ByteWriter record;
    record.write<uint8_t>(2);
    record.write<int64_t>(31);
    record.write<int32_t>(12);
    fill(record, 4);
    record.write<int32_t>(400);
    writeTime(record, {16, 5, 4, 13, 20, 0});
    ASSERT_EQ(record.size(), 27u);
    // The hire follows directly after the 27 bytes of the army and is read by a second record from
    // the same reader. It only comes out right if the first record consumed exactly its own part.
    record.text16("Ada", 18);
    writeTime(record, {16, 5, 5, 0, 0, 0});
    ByteReader reader(record.data());
    CArmyRegisterData packed(reader, {});
    STRegisterInfo hire(reader);
    EXPECT_TRUE(reader.ok());
    EXPECT_EQ(packed.armyKey, 31);
    EXPECT_EQ(packed.hireCoin, 400);
    EXPECT_EQ(packed.registerTime, stringToGAME_TIME("2016-05-04 13:20:00"));
    EXPECT_EQ(hire.hirerName, "Ada");
    EXPECT_EQ(hire.hireTime, stringToGAME_TIME("2016-05-05 00:00:00"));
}

TEST_F(GuildRecordsTest, AHiredMercenarySaysWhen) {
    for (bool isHired : {false, true}) {
        ByteWriter record;
        record.write<uint8_t>(1);
        record.write<int64_t>(31);
        record.write<int32_t>(504);
        // Level, grade, a byte that is skipped, and the flag for the title.
        for (uint8_t value : {40, 7, 0xEE, 1}) record.write(value);
        record.write<int64_t>(9);
        record.text16("Ada", 18);
        record.write<uint8_t>(isHired);
        ASSERT_EQ(record.size(), 62u);
        ByteReader reader(record.data());
        CGuildArmyData mercenary(reader);
        EXPECT_EQ(mercenary.listKey(), 31);
        EXPECT_EQ(mercenary.army->level, 40);
        EXPECT_EQ(mercenary.army->grade, 7);
        EXPECT_TRUE(mercenary.army->titleAwarded);
        EXPECT_EQ(mercenary.ownerId, 9);
        // The row ends with a flag and holds no time, so the hire time cannot come from its bytes.
        // Without the flag the text stays empty.
        EXPECT_EQ(mercenary.hireTime, isHired ? "2024-05-04 12:00:00" : "");
    }
}

// ---- The guild lists of the game state

class GuildListsTest : public GameStateTest {
protected:
    // Returns a plain pointer for comparing. The list in the game state keeps the guild alive, so
    // the pointer is good as long as the guild stays in it.
    CGuildData* addGuild(int64_t id, const char* name, int rank = 0) {
        auto guild = make<CGuildData>();
        guild->guildId = id;
        guild->name = name;
        guild->rank = rank;
        game->guilds.push_back(guild);
        return guild;
    }
    // Makes a mercenary without adding it to the game. The key is built from grade and level, such
    // as 503 for grade 5 and level 3, so different mercenaries get different keys.
    RefPtr<CGuildArmyData> mercenary(int grade, int level) {
        auto lent = make<CGuildArmyData>();
        lent->army->grade = grade;
        lent->army->level = level;
        lent->army->armyKey = grade * 100 + level;
        return lent;
    }
};

TEST_F(GuildListsTest, ThePlayersGuildIsFoundByIdAndName) {
    CGuildData* oak = addGuild(1, "Oak", 2);
    CGuildData* elm = addGuild(2, "Elm", 1);
    EXPECT_EQ(game->GetPlayerGuildData(), nullptr);
    EXPECT_EQ(game->GetPlayerGuildDataByGuildID(), nullptr);
    game->guildName = "Elm";
    EXPECT_EQ(game->GetPlayerGuildData(), elm);
    // Now the id points to Oak while the name still says Elm. The id decides, and the name only
    // helps while no id is set.
    game->m_hGuildID = 1;
    EXPECT_EQ(game->GetPlayerGuildData(), oak) << "another guild may have had his guild's name";
    EXPECT_EQ(game->GetPlayerGuildDataByGuildID(), oak);

    // Ash shares rank 1 with Elm but was added later, so sorting gives Elm, Ash, Oak.
    CGuildData* alsoFirst = addGuild(3, "Ash", 1);
    game->SortGuildDataArray();
    EXPECT_EQ(game->guilds[0], elm);
    EXPECT_EQ(game->guilds[1], alsoFirst) << "equal ranks keep their order";

    oak->masterId = 7;
    EXPECT_TRUE(game->IsGuildMaster("Oak", 7));
    // This id has the same lower 32 bits as 7. It would pass as the master if the comparison
    // dropped the upper half.
    EXPECT_FALSE(game->IsGuildMaster("Oak", (1LL << 32) + 7));
    // No guild is called Yew. An unknown name must not match even account 0, which is what an
    // empty master id would look like.
    EXPECT_FALSE(game->IsGuildMaster("Yew", 0));
}

TEST_F(GuildListsTest, ThePlayerIsAMemberByHisAccount) {
    EXPECT_EQ(game->GetPlayerGuildMemberData(), nullptr);
    CWebClient::getInstance()->accountId = 9;
    game->guildMembers.push_back(make<CGuildMemberData>(readJson(R"({"accountID": 8})")));
    game->guildMembers.push_back(make<CGuildMemberData>(readJson(R"({"accountID": 9})")));
    EXPECT_EQ(game->GetPlayerGuildMemberData(), game->guildMembers[1]);
}

TEST_F(GuildListsTest, TheBestMercenariesComeFirstAndOnlyOnce) {
    // Grade counts before level: grade 6 at level 1 leads, then grade 5 at level 9, then grade 5
    // at level 3. The low one is offered twice but listed once, which leaves 3.
    auto low = mercenary(5, 3), noble = mercenary(6, 1), high = mercenary(5, 9);
    for (const auto& lent : {low, noble, high, low}) game->AddGuildArmyData(lent);
    ASSERT_EQ(game->guildArmyList.size(), 3u);
    EXPECT_EQ(game->guildArmyList[0], noble);
    EXPECT_EQ(game->guildArmyList[1], high);
    game->RemoveGuildArmyData(high);
    // Removing one that is already gone must change nothing.
    game->RemoveGuildArmyData(high);
    EXPECT_EQ(game->guildArmyList.size(), 2u);

    auto skill = make<CGuildStoreSkillData>();
    skill->skillType = 4;
    game->AddGuildStoreSkillData(skill);
    game->AddGuildStoreSkillData(skill);
    EXPECT_EQ(game->guildStoreSkills.size(), 1u);
    EXPECT_EQ(game->GetGuildStoreSkillData(4), skill);
    EXPECT_EQ(game->GetGuildStoreSkillData(5), nullptr);
}
