/*
 * Builds battle log entries and revenge requests from the server's JSON, wholly in the member
 * initialisers. Battle times arrive as text and are converted on the way in, so that the records
 * hold ready values.
 */
#include "Classes/data/records/BattleLogRecords.h"

#include "Classes/common/texts/GameClockText.h"
#include "engine/data/Value.h"

// The attacker and the message are nested objects and take two look-ups, while the helper's values
// stand at the top level. Each key, "PlundereValue" included, has to match the server's spelling
// letter for letter, or the look-up misses the value.
CBattleLogData::CBattleLogData(const Value& json)
    : logKey(json["SeqID"].toInt64()),
      state(json["battleStatus"].toInt()),
      attackerId(json["AttackerInfo"]["AccountID"].toInt64()),
      attackerName(json["AttackerInfo"]["NickName"].text()),
      attackerProfileId(json["AttackerInfo"]["ProfileID"].toInt()),
      battleTime(stringToGAME_TIME(json["BattleTime"].text())),
      battlePoint(json["battlePoint"].toInt()),
      plunderValue(json["PlundereValue"].toInt()),
      emoticonId(json["Message"]["emoticonID"].toInt()),
      messageId(json["Message"]["messageID"].toInt()),
      helperId(json["HelperAccountID"].toInt64()),
      helperName(json["HelperNickName"].text()),
      helpRequestCount(json["HelpRequestCount"].toInt()),
      defenceReward(json["DefenceReward"].toInt()) {}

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
