/*
 * Reads guild prices, rewards, emblems, raids and skills from the guild tables. Some getters walk
 * down named sections of one large table, others look up a record by a key built from its number,
 * such as "003" for skill 3. Times are kept as text in the tables and become seconds through
 * durationOf on each call.
 */
#include "Classes/common/texts/GameText.h"
#include "Classes/data/tables/GameDataTables.h"

/// "02:30:15" in seconds.
static int64_t durationOf(const Value& text) {
    int64_t seconds = 0;
    // The first piece counts as hours, then minutes, then seconds: "02:30:15" gives 2 * 3600 + 30
    // * 60 + 15 = 9015, and "02:30" gives 9000. After the third piece the unit is 0, so further
    // pieces add nothing.
    int64_t unit = 3600;
    for (const std::string& piece : StringSplit(text.text(), ":")) {
        seconds += Value(piece).toInt() * unit;
        unit /= 60;
    }
    return seconds;
}

const Value& GameDataManager::getGuildPriceData() const { return tables->guild["PRICE_DATA"]; }
const Value& GameDataManager::getGuildLevelUpData() const { return tables->guild["LEVELUP_DATA"]["NeedPrices"]; }

int GameDataManager::getGuildLevelPrice(int level) const {
    const Value& prices = getGuildLevelUpData();
    // Entry 0 of the list is not offered: with 10 entries, levels 1 to 9 have a price. -1 means
    // there is none, which a caller must tell apart from a cost before doing sums with it.
    return level >= 1 && level < prices.size() ? prices[level].toInt() : -1;
}

const Value& GameDataManager::getGuildAttendanceRewardData(int level) const {
    return tables->guild["ATTENDANCE_REWARD_DATA"]["Rewards"][level];
}
const Value& GameDataManager::getWarPointData(int grade) const {
    return tables->guild["WAR_POINT_DATA"]["WarPoints"][grade];
}
const Value& GameDataManager::getGuildWarRewardData() const { return tables->guild["GUILD_WAR_REWARD_DATA"]; }

const Value& GameDataManager::getGuildEmblemData() const { return tables->guildEmblems.shown; }
int GameDataManager::getGuildEmblemDataSize(std::string_view part) const { return getGuildEmblemData()[part].size(); }
int GameDataManager::getGuildEmblemNeedLevel(std::string_view part, int id) const {
    const Value& emblem = getGuildEmblemData()[part][RecordKey("id_%02d", id)];
    // -1 marks an emblem without a record, so that it is not mistaken for one that needs level 0.
    return emblem.empty() ? -1 : emblem["NeedLevel"].toInt();
}

const Value& GameDataManager::getGuildDailyDungeonData() const { return tables->guildDailyDungeon.shown; }
// Counts the entries under "StageID", not those of the whole table.
int GameDataManager::getGuildDailyDungeonDataSize() const { return tables->guildDailyDungeon["StageID"].size(); }

const Value& GameDataManager::getGuildRaidData() const { return tables->guildRaid.shown; }
const Value& GameDataManager::getGuildRaidStageData() const { return tables->guildRaid["STAGE_DATA"]["StageInfos"]; }
const Value& GameDataManager::getGuildRaidStageInfo(int index) const { return getGuildRaidStageData()[index]; }
int64_t GameDataManager::getGuildRaidKeepingTime(int index) const {
    return durationOf(getGuildRaidStageInfo(index)["KeepingTime"]);
}
int GameDataManager::getGuildRaidMaxPlayCount() const {
    // Sits beside the stage list, so one limit serves the whole raid and not a single stage.
    return tables->guildRaid["STAGE_DATA"]["MaxPlayCount"].toInt();
}

const Value& GameDataManager::getGuildSkillData() const { return tables->guildSkills.shown; }
const Value& GameDataManager::getGuildSkillInfo(int id) const { return tables->guildSkills[RecordKey("%03d", id)]; }

const Value& GameDataManager::getGuildStoreSkillData() const { return tables->guildStoreSkills.shown; }
const Value& GameDataManager::getGuildStoreSkillInfo(int id) const {
    return tables->guildStoreSkills[RecordKey("%03d", id)];
}
int64_t GameDataManager::getStoreSkillKeepingTime(int id) const {
    return durationOf(getGuildStoreSkillInfo(id)["KeepingTime"]);
}

const Value& GameDataManager::getGuildGachaItemData() const { return tables->guildGachaItems.shown; }
const Value& GameDataManager::getGuildGachaItemInfo(int id) const {
    return tables->guildGachaItems[RecordKey("%03d", id)];
}
