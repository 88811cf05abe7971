/*
 * Spends attack points, counts draws and tracks playing time in the player's counters. The methods
 * that spend or count change this record alone; updateUserPoint hands it to the web client.
 */
#include "Classes/data/records/CUserPointData.h"

#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"

#include <algorithm>

// The table can raise the limit but not lower it: 3 there still gives 5, while 8 gives 8.
int CUserPointData::maxChargeCount() const {
    constexpr int always = 5;
    return std::max(always, tables().getMaxChargeValue());
}

void CUserPointData::useAttackActPointCount() {
    // What has come back since the last attack must not be lost with this one.
    int points = game().getValidAttackActCount();
    if (points < 1) return;
    // Points and time change together, because regained points are counted from that time: 3
    // stored and 2 regained become 4 stored, counted afresh from now.
    attackActPoint = points - 1;
    attackActChargeTime = game().GetGameTime();
}

static void countDraw(int& count, _GAME_TIME& last) {
    ++count;
    last = game().GetGameTime();
}

void CUserPointData::useArmyLotteryCount() { countDraw(freeArmyLotteryCount, lastArmyLotteryTime); }
void CUserPointData::useItemLotteryCount() { countDraw(freeItemLotteryCount, lastItemLotteryTime); }
void CUserPointData::useHighArmyLotteryCount() { countDraw(highArmyLotteryCount, lastHighArmyLotteryTime); }
void CUserPointData::useHighItemLotteryCount() { countDraw(highItemLotteryCount, lastHighItemLotteryTime); }

void CUserPointData::setTeenAge(bool isTeenAge, int64_t playSeconds) {
    teenAge_ = isTeenAge;
    // The last hour passed wins: 9,000 seconds exceed 3,600 and 7,200, which gives index 1.
    // Exactly 3,600 does not count yet.
    for (int hours = 1; hours <= 5; ++hours)
        if (playSeconds > hours * 3600) playHourIndex_ = hours - 1;
}

void CUserPointData::updateUserPoint() {
    chargeDate = game().GetGameTime();
    CWebClient::getInstance()->UpdateUserPoint(this);
}
