#include "Classes/data/records/battles/CBattleInfo.h"

#include "Classes/data/records/battles/BattleLogRecords.h"

CBattleInfo::CBattleInfo() = default;
CBattleInfo::~CBattleInfo() = default;

void CBattleInfo::init() {
    // What a battle answers, and what a made-up opponent brings along, is known before the battle is set up.
    CBattleInfo fresh;
    fresh.isRevenge = isRevenge;
    fresh.revengeLog = revengeLog;
    fresh.revengeRequest = revengeRequest;
    fresh.extraValue = extraValue;
    *this = fresh;
}
