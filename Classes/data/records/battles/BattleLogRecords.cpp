/*
 * Builds battle log entries and revenge requests from JSON or from packed server records. Each
 * format fills a somewhat different set of fields, and what it doesn't carry keeps its default.
 * Both packed constructors end with readLoggedTeam, which leaves the reader just behind the ten
 * armies.
 */
#include "Classes/data/records/battles/BattleLogRecords.h"

#include "Classes/common/texts/GameClockText.h"
#include "engine/data/Bytes.h"
#include "engine/data/Value.h"

static constexpr size_t nameUnits = 18;

// Always reads and returns ten entries, so a position in the result is a position in the team.
// That takes 70 bytes: ten times 6 for id, level and grade, then ten flags.
std::vector<LoggedArmy> readLoggedTeam(ByteReader& reader) {
    std::vector<LoggedArmy> team(10);
    for (LoggedArmy& army : team) {
        army.armyId = reader.read<int32_t>();
        army.level = reader.read<uint8_t>();
        army.grade = reader.read<uint8_t>();
    }
    // Needs its own loop because the flags follow after all ten armies, not beside each one.
    for (LoggedArmy& army : team) army.titleAwarded = reader.read<bool>();
    return team;
}

CBattleLogData::CBattleLogData(const Value& json)
    : logKey(json["SeqID"].toInt64()),
      state(json["battleStatus"].toInt()),
      attackerId(json["AttackerInfo"]["AccountID"].toInt64()),
      attackerName(json["AttackerInfo"]["NickName"].text()),
      attackerProfileId(json["AttackerInfo"]["ProfileID"].toInt()),
      battleTime(timeOf(json["BattleTime"])),
      battlePoint(json["battlePoint"].toInt()),
      plunderValue(json["PlundereValue"].toInt()),
      emoticonId(json["Message"]["emoticonID"].toInt()),
      messageId(json["Message"]["messageID"].toInt()),
      helperId(json["HelperAccountID"].toInt64()),
      helperName(json["HelperNickName"].text()),
      helpRequestCount(json["HelpRequestCount"].toInt()),
      withoutReward(json["DefenceReward"].toInt() != 0) {}

// Unlike JSON, this form brings the reward amount, the attacker's hero level and his armies, but
// no helper.
CBattleLogData::CBattleLogData(ByteReader& reader) {
    logKey = reader.read<int64_t>();
    state = reader.read<uint8_t>();
    battlePoint = reader.read<int32_t>();
    plunderValue = reader.read<int32_t>();
    defenceReward = reader.read<int32_t>();
    // Here the reward is an amount: 50 gives false, 0 gives true. In JSON, DefenceReward is used
    // as a flag instead, and anything but 0 sets withoutReward.
    withoutReward = defenceReward <= 0;
    helpRequestCount = reader.read<int32_t>();
    attackerId = reader.read<int64_t>();
    attackerName = reader.text16(nameUnits);
    attackerProfileId = reader.read<uint8_t>();
    attackerHeroLevel = reader.read<uint8_t>();
    emoticonId = reader.read<int16_t>();
    messageId = reader.read<int16_t>();
    battleTime = readDateTime(reader);
    attackerArmies = readLoggedTeam(reader);
}

CRevengeRequestData::CRevengeRequestData(const Value& json)
    : requestKey(json["SeqID"].toInt64()),
      battleLogKey(json["RequestBattleLogSeq"].toInt()),
      requesterId(json["RequesterID"].toInt64()),
      requesterName(json["RequesterName"].text()),
      state(json["Stauts"].toInt()),  // the server's spelling
      targetId(json["RevengeID"].toInt64()),
      targetName(json["RevengeName"].text()),
      targetLevel(json["RevengeLevel"].toInt()),
      targetCivil(json["RevengeCivil"].toInt()) {}

// Brings the target's profile, hero level and armies, which JSON doesn't; state, battleLogKey,
// targetLevel and targetCivil come only from JSON.
CRevengeRequestData::CRevengeRequestData(ByteReader& reader) {
    requestKey = reader.read<int64_t>();
    requesterId = reader.read<int64_t>();
    requesterName = reader.text16(nameUnits);
    targetId = reader.read<int64_t>();
    targetName = reader.text16(nameUnits);
    targetProfileId = reader.read<uint8_t>();
    targetHeroLevel = reader.read<uint8_t>();
    reader.skip(6);
    targetArmies = readLoggedTeam(reader);
}
