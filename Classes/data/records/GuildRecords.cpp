/*
 * Fills guild, member, ranking and lent-card records from the server's two formats. JSON
 * constructors look values up by name, so their order is free; packed constructors take them from
 * a ByteReader in exact byte order, so a read or skip that is moved, dropped or resized shifts
 * every value after it. Ranking rows and guild followers build on CGuildMemberData and then
 * correct what it filled. Merging is separate: a new record is built first, then update,
 * updateFromRanking or keepUnlisted combines it with the known one.
 */
#include "Classes/data/records/GuildRecords.h"

#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Bytes.h"
#include "engine/data/Value.h"

#include <algorithm>

// Length of a player's name in the packed records below. Guild names and notices have their own
// lengths, 16 and 400.
static constexpr size_t nameUnits = 18;

// ---- Guilds

CGuildData::CGuildData(const Value& json)
    : guildId(json["allianceID"].toInt64()),
      name(json["allianceName"].text()),
      notice(json["notice"].text()),
      masterId(json["masterID"].toInt64()),
      level(json["level"].toInt()),
      score(json["score"].toInt()),
      totalCoin(json["totalCoin"].toInt()),
      memberCount(json["memberCount"].toInt()),
      maxMemberCount(json["maxMemberCount"].toInt()),
      openJoin(!json["joinType"].isNone() && json["joinType"].toInt() == 0),
      makeTime(timeOf(json["makeTime"])),
      rank(json["rank"].toInt()),
      siegeRank(json["siegeRank"].toInt()),
      raidRank(json["raidRank"].toInt()),
      siegeScore(json["siegeScore"].toInt64()) {
    // The emblem comes under either of two names; emblemInfo is used only when emblem is absent.
    const Value& emblem = json["emblem"].isNone() ? json["emblemInfo"] : json["emblem"];
    emblemBackground = emblem["bg"].toInt();
    emblemMark = emblem["markID"].toInt();
    emblemFrame = emblem["frameID"].toInt();

    // If a type is listed twice, the first entry stays, because addGuildSkillData doesn't replace.
    for (const Value& entry : json["skillList"].items()) {
        RefPtr<CGuildSkillData> skill = make<CGuildSkillData>();
        skill->skillType = entry["skillType"].toInt();
        skill->level = entry["level"].toInt();
        addGuildSkillData(skill);
    }
}

// A ranking row carries only part of a guild. The master, coins, creation time, war and raid
// values and skills keep their defaults, so merge a row into a known guild with updateFromRanking;
// update would overwrite those values with the defaults.
CGuildData::CGuildData(ByteReader& reader) {
    rank = reader.read<int32_t>();
    reader.skip(4);
    guildId = reader.read<int64_t>();
    name = reader.text16(16);
    level = reader.read<uint8_t>();
    score = reader.read<int32_t>();
    reader.skip(4);
    // 0 means open to all, like joinType 0 in JSON.
    openJoin = reader.read<uint8_t>() == 0;
    notice = reader.text16(400);
    maxMemberCount = reader.read<uint8_t>();
    memberCount = reader.read<uint8_t>();
    emblemFrame = reader.read<uint8_t>();
    emblemBackground = reader.read<uint8_t>();
    emblemMark = reader.read<uint8_t>();
}

// The assignment replaces the skill map too, so the old one is set aside first. merge then adds
// back only the types that the newer record lacks: with old skills 1 and 2 and new skills 2 and 3,
// the result is the old 1 and the new 2 and 3. The skill objects are shared with the newer record,
// not copied.
void CGuildData::update(const CGuildData& newer) {
    auto olderSkills = skills_;
    *this = newer;
    skills_.merge(olderSkills);
}

// Copies just the fields that the packed constructor reads, except guildId, which is the list key
// and must not change while the guild is in a KeyedList. A field added to that constructor has to
// be added here too.
void CGuildData::updateFromRanking(const CGuildData& row) {
    rank = row.rank;
    name = row.name;
    level = row.level;
    score = row.score;
    openJoin = row.openJoin;
    notice = row.notice;
    maxMemberCount = row.maxMemberCount;
    memberCount = row.memberCount;
    emblemFrame = row.emblemFrame;
    emblemBackground = row.emblemBackground;
    emblemMark = row.emblemMark;
}

// try_emplace leaves an existing entry alone, so a second skill of the same type is not kept by
// the guild.
void CGuildData::addGuildSkillData(CGuildSkillData* skill) { skills_.try_emplace(skill->skillType, skill); }

CGuildSkillData* CGuildData::getGuildSkillData(int type) const {
    auto found = skills_.find(type);
    return found == skills_.end() ? nullptr : found->second.get();
}

// A reply without a type gives -1, which keeps it apart from a real type 0.
CGuildStoreSkillData::CGuildStoreSkillData(const Value& json)
    : skillType(json["skillType"].isNone() ? -1 : json["skillType"].toInt()),
      expireTime(timeOf(json["skillExpireTime"])) {}

CGuildRaidData::CGuildRaidData(const Value& json)
    : raidSeqId(json["raidSeqId"].toInt64()),
      guildId(json["allianceID"].toInt64()),
      guildName(json["allianceName"].text()),
      raidPlayUserId(json["raidPlayUserId"].toInt64()),
      stageType(json["stageType"].toInt()),
      bossHp(json["raidBossHp"].toInt()),
      expiredTime(timeOf(json["raidExpiredTime"])) {}

// ---- Members and rankings

CGuildMemberRaidData::CGuildMemberRaidData(const Value& json)
    : raidSeqId(json["raidSeqId"].toInt64()),
      stageType(json["stageType"].toInt()),
      point(json["raidPoint"].toInt()),
      score(json["raidScore"].toInt()),
      bestScore(json["raidBestScore"].toInt()),
      lastPlayTime(timeOf(json["raidLastPlayTime"])) {}

// Creates the player first, since the body writes straight into it. The default constructor
// doesn't, so there player stays empty and listKey gives 0.
CGuildMemberData::CGuildMemberData(const Value& json)
    : player(new FriendData()),
      guildId(json["allianceID"].toInt64()),
      civil(json["civil"].toInt()),
      score(json["score"].toInt()),
      dailyRewardTime(timeOf(json["dailyRewardTime"])) {
    // A role that isn't a number leaves memberType at None; 2, for example, becomes Master.
    if (json["memberType"].isNumber()) memberType = static_cast<EType>(json["memberType"].toInt());

    player->accountId = json["accountID"].toInt64();
    player->nickName = json["name"].text();
    player->userLevel = json["level"].toInt();
    player->profileId = json["selectCard"]["cID"].toInt();
    player->lastConnectionTime = timeOf(json["lastConnectedTime"]);

    // Some replies keep the war apart, others mix in the little that they say of it.
    const Value& siege = json["siegInfo"].isNone() ? json : json["siegInfo"];
    // These two may stand beside the member's other values, so they are read from either place.
    siegeScore = siege["siegeScore"].toInt64();
    siegeLastPlayTime = timeOf(siege["siegeLastPlayTime"]);
    // The rest of the war is read from siegInfo alone. Without it these fields stay at their
    // defaults, and keepUnlisted can restore them from the earlier record.
    const Value& siegeOnly = json["siegInfo"];
    siegeRank = siegeOnly["siegeRank"].toInt();
    siegeBestScore = siegeOnly["siegeBestScore"].toInt64();
    siegePoint = siegeOnly["siegePoint"].toInt();
    siegePlayCount = siegeOnly["siegePlayCnt"].toInt();
    siegeReward = siegeOnly["siegeReward"].toInt() != 0;
    siegeRewardTime = timeOf(siegeOnly["siegeRewardTime"]);

    for (const Value& raid : json["raidList"].items()) raids.push_back(make<CGuildMemberRaidData>(raid));
}

// Call it on the new record with the old one as argument. It overwrites without checking, so use
// it only after a reply that lacks these values, or fresh ones are lost. siegeScore and
// siegeLastPlayTime are left out because the list may bring them.
void CGuildMemberData::keepUnlisted(const CGuildMemberData& before) {
    dailyRewardTime = before.dailyRewardTime;
    siegeRank = before.siegeRank;
    siegeBestScore = before.siegeBestScore;
    siegePoint = before.siegePoint;
    siegePlayCount = before.siegePlayCount;
    siegeReward = before.siegeReward;
    siegeRewardTime = before.siegeRewardTime;
}

// The role is fixed to Member, whatever the base constructor read.
CGuildFollowerData::CGuildFollowerData(const Value& json) : CGuildMemberData(json) {
    memberType = EType::Member;
    // requestTime wins over the card's cd. When both are absent, the lastConnectedTime from the
    // base constructor stays.
    for (const Value& time : {json["selectCard"]["cd"], json["requestTime"]})  // the last one there counts
        if (!time.isNone()) player->lastConnectionTime = timeOf(time);
}

// The packed constructor delegates here so that player exists before it is filled.
CPVPRankingData::CPVPRankingData() { player = make<FriendData>(); }

// The base constructor runs first with the member names; seqKey and profileID then replace the
// account and profile only if they are present.
CPVPRankingData::CPVPRankingData(const Value& json) : CGuildMemberData(json), rank(json["rank"].toInt64()) {
    score = json["socore"].toInt();  // the server's spelling
    if (!json["seqKey"].isNone()) player->accountId = json["seqKey"].toInt64();
    if (!json["profileID"].isNone()) player->profileId = json["profileID"].toInt();
    player->civil = civil;
}

CPVPRankingData::CPVPRankingData(ByteReader& reader) : CPVPRankingData() {
    rank = reader.read<int64_t>();
    player->accountId = reader.read<int64_t>();
    player->nickName = reader.text16(nameUnits);
    player->profileId = reader.read<uint8_t>();
    player->userLevel = reader.read<int16_t>();
    // The civil is kept twice, in the row and in its player, as in the JSON constructor.
    civil = player->civil = reader.read<uint8_t>();
    score = reader.read<int32_t>();
}

CCreviceRankingData::CCreviceRankingData() { player = make<FriendData>(); }

// Differs from the PvP row: the rank takes four bytes instead of eight, a skin follows the
// profile, and the points go to creviceScore while the inherited score stays 0.
CCreviceRankingData::CCreviceRankingData(ByteReader& reader) : CCreviceRankingData() {
    rank = reader.read<int32_t>();
    player->accountId = reader.read<int64_t>();
    player->nickName = reader.text16(nameUnits);
    player->profileId = reader.read<uint8_t>();
    profileSkin = reader.read<uint8_t>();
    player->userLevel = reader.read<int16_t>();
    civil = reader.read<uint8_t>();
    creviceScore = reader.read<int32_t>();
}

// ---- Lent armies

STRegisterInfo::STRegisterInfo(const Value& json)
    : hireTime(timeOf(json["hireTime"])), hirerName(json["hireName"].text()) {}

STRegisterInfo::STRegisterInfo(ByteReader& reader) {
    hirerName = reader.text16(nameUnits);
    hireTime = readDateTime(reader);
}

// Sorts by the whole time, from year down to microseconds, so a hire at 9:05 comes before one at
// 9:30 that day. Hires at equal times keep the order they came in.
static std::vector<STRegisterInfo> firstHireFirst(std::vector<STRegisterInfo> hires) {
    std::ranges::stable_sort(hires, {}, &STRegisterInfo::hireTime);
    return hires;
}

// Defined here because the header only declares CArmyData, while this file includes its full type.
CArmyRegisterData::CArmyRegisterData() = default;
CArmyRegisterData::~CArmyRegisterData() = default;

CArmyRegisterData::CArmyRegisterData(const Value& json)
    : armyId(json["armyId"].toInt()),
      armyKey(json["armySeqId"].toInt64()),
      hireCoin(json["armyHireCoin"].toInt()),
      slot(json["armySlot"].toInt()),
      registerTime(timeOf(json["armyRegTime"])) {
    std::vector<STRegisterInfo> hires;
    for (const Value& hire : json["hireLog"].items()) hires.emplace_back(hire);
    hireLog = firstHireFirst(std::move(hires));
}

// The caller has already read the hires; only the card's own fields are taken from the reader. The
// army pointer isn't set by either filling constructor.
CArmyRegisterData::CArmyRegisterData(ByteReader& reader, std::vector<STRegisterInfo> hires)
    : hireLog(firstHireFirst(std::move(hires))) {
    slot = reader.read<uint8_t>();
    armyKey = reader.read<int64_t>();
    armyId = reader.read<int32_t>();
    reader.skip(4);
    hireCoin = reader.read<int32_t>();
    registerTime = readDateTime(reader);
}

// army is const, so each constructor must set it at once; listKey relies on that and doesn't check
// for null.
CGuildArmyData::CGuildArmyData() : army(new CArmyData()) {}
CGuildArmyData::~CGuildArmyData() = default;

CGuildArmyData::CGuildArmyData(const Value& json)
    : ownerId(json["ownerId"].toInt64()),
      ownerName(json["ownerName"].text()),
      hireTime(json["hireTime"].text()),
      slot(json["armySlot"].toInt()),
      army(new CArmyData()) {
    army->armyId = json["armyId"].toInt();
    army->level = json["armyLevel"].toInt();
    army->grade = json["grade"].toInt();
    army->armyKey = json["armySeqId"].toInt64();
}

// Delegates first so that army exists before its fields are read.
CGuildArmyData::CGuildArmyData(ByteReader& reader) : CGuildArmyData() {
    slot = reader.read<uint8_t>();
    army->armyKey = reader.read<int64_t>();
    army->armyId = reader.read<int32_t>();
    army->level = reader.read<uint8_t>();
    army->grade = reader.read<uint8_t>();
    reader.skip(1);
    army->titleAwarded = reader.read<bool>();
    ownerId = reader.read<int64_t>();
    ownerName = reader.text16(nameUnits);
    // The record says only whether the card is hired, not when. The current game time is put in,
    // because an empty hireTime means not hired.
    bool isHired = reader.read<bool>();
    if (isHired) hireTime = GAME_TIMEToString(game().GetGameTime());
}

int64_t CGuildArmyData::listKey() const { return army->armyKey; }
