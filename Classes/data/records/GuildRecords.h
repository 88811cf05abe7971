#pragma once

#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/records/GameTime.h"
#include "Classes/data/records/Record.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

class ByteReader;
class CArmyData;
class Value;

// Guilds, their members, and the rankings that list members and players. They come as JSON or as packed records: what
// JSON lacks stays as it is in a new object; whether a packed record was whole, its reader knows.

class CGuildSkillData : public Record {
public:
    int skillType = 0;
    int level = 0;
};

class CGuildData : public Record {
public:
    CGuildData() = default;
    explicit CGuildData(const Value& json);
    /// A row of the guild ranking.
    explicit CGuildData(ByteReader& reader);

    int64_t guildId = 0;
    std::string name;
    std::string notice;
    int64_t masterId = 0;
    int level = 0;
    int score = 0;
    int totalCoin = 0;
    int memberCount = 0;
    int maxMemberCount = 0;
    bool openJoin = false;
    _GAME_TIME makeTime;
    int rank = 0;
    int siegeRank = 0;
    int raidRank = 0;
    int64_t siegeScore = 0;

    int emblemBackground = 0;
    int emblemMark = 0;
    int emblemFrame = 0;

    /// Takes every value of a newer record, and its skills in place of those of their types.
    void update(const CGuildData& newer);
    /// Takes only what a row of the ranking says.
    void updateFromRanking(const CGuildData& row);

    /// The first skill of a type stays.
    void addGuildSkillData(CGuildSkillData* skill);
    CGuildSkillData* getGuildSkillData(int type) const;

    int64_t listKey() const { return guildId; }

private:
    std::map<int, RefPtr<CGuildSkillData>> skills_;
};

/// A skill that the player has bought with guild coins.
class CGuildStoreSkillData : public Record {
public:
    CGuildStoreSkillData() = default;
    explicit CGuildStoreSkillData(const Value& json);

    int skillType = 0;
    _GAME_TIME expireTime;
};

/// A fight of the whole guild against one boss.
class CGuildRaidData : public Record {
public:
    CGuildRaidData() = default;
    explicit CGuildRaidData(const Value& json);

    int64_t raidSeqId = 0;
    int64_t guildId = 0;
    std::string guildName;
    int64_t raidPlayUserId = 0;  // who is fighting now
    int stageType = 0;
    int bossHp = 0;
    _GAME_TIME expiredTime;
};

/// What a member has done in one raid.
class CGuildMemberRaidData : public Record {
public:
    CGuildMemberRaidData() = default;
    explicit CGuildMemberRaidData(const Value& json);

    int64_t raidSeqId = 0;
    int stageType = 0;
    int point = 0;  // fights left
    int score = 0;
    int bestScore = 0;
    _GAME_TIME lastPlayTime;
};

class CGuildMemberData : public Record {
public:
    enum class EType : int { Member = 0, SubMaster = 1, Master = 2, None = 3 };

    CGuildMemberData() = default;
    explicit CGuildMemberData(const Value& json);
    /// What the list of members doesn't say.
    void keepUnlisted(const CGuildMemberData& before);

    RefPtr<FriendData> player;
    EType memberType = EType::None;
    int64_t guildId = 0;
    int civil = 0;
    int score = 0;
    _GAME_TIME dailyRewardTime;
    std::vector<RefPtr<CGuildMemberRaidData>> raids;

    /// The guild war.
    int siegeRank = 0;
    int64_t siegeScore = 0;
    int64_t siegeBestScore = 0;
    int siegePoint = 0;  // free fights left
    int siegePlayCount = 0;
    bool siegeReward = false;  // waits to be claimed
    _GAME_TIME siegeLastPlayTime;
    _GAME_TIME siegeRewardTime;

    int64_t listKey() const { return player ? player->accountId : 0; }
};

/// Somebody who wants to join the guild.
class CGuildFollowerData : public CGuildMemberData {
public:
    explicit CGuildFollowerData(const Value& json);
};

/// A row of the ranking of battles between players.
class CPVPRankingData : public CGuildMemberData {
public:
    CPVPRankingData();
    explicit CPVPRankingData(const Value& json);
    explicit CPVPRankingData(ByteReader& reader);

    int64_t rank = 0;
};

/// A row of the time crevice's ranking.
class CCreviceRankingData : public CGuildMemberData {
public:
    CCreviceRankingData();
    explicit CCreviceRankingData(ByteReader& reader);

    int64_t rank = 0;
    int creviceScore = 0;
    int profileSkin = 0;
};

struct STRegisterInfo {
    STRegisterInfo() = default;
    explicit STRegisterInfo(const Value& json);
    explicit STRegisterInfo(ByteReader& reader);

    _GAME_TIME hireTime;
    std::string hirerName;
};

/// An army card that the player lends to his guild.
class CArmyRegisterData : public Record {
public:
    CArmyRegisterData();
    explicit CArmyRegisterData(const Value& json);
    /// The record, then the list of those who hired the card.
    CArmyRegisterData(ByteReader& reader, std::vector<STRegisterInfo> hires);
    ~CArmyRegisterData() override;

    int armyId = 0;
    int64_t armyKey = 0;
    int hireCoin = 0;
    int slot = 0;
    _GAME_TIME registerTime;
    std::vector<STRegisterInfo> hireLog;  // the first hire first
    RefPtr<CArmyData> army;
};

/// A mercenary: an army card that another member lends.
class CGuildArmyData : public Record {
public:
    CGuildArmyData();
    explicit CGuildArmyData(const Value& json);
    explicit CGuildArmyData(ByteReader& reader);
    ~CGuildArmyData() override;

    int64_t ownerId = 0;
    std::string ownerName;
    std::string hireTime;  // "" while the player has not hired it
    int slot = 0;
    const RefPtr<CArmyData> army;

    int64_t listKey() const;
};
