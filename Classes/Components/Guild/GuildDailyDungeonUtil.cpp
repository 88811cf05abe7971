/*
 * Works out the stage of the day from the game's clock, keeps what the server has said about the
 * war, and reports a hired mercenary before a battle. The values that are set live in one shared
 * War record, which the getters read back. The rotation is computed from the clock and the table
 * alone, apart from the stage number that is stored.
 */
#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"

#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/Singleton.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/Result.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"

namespace GuildDailyDungeon {

namespace {

constexpr int secondsPerDay = 24 * 3600;

// One record for the whole game, reached through war(). Until the setters are called, its numbers
// are 0 and it has no raid.
struct War {
    ClosedHours closedHours;
    int stageNumber = 0;
    int64_t playerCount = 0;
    int raidIndex = 0;
    RefPtr<CGuildRaidData> raid;
};

War& war() { return *Singleton<War>::get(); }

// Whole days, so that the number steps at midnight and not 24 hours after some moment.
int64_t dayNumberOf(const _GAME_TIME& time) { return epochSeconds(time) / secondsPerDay; }

void didReportMercenary(int result) {
    constexpr int alertZ = 9'000'000;
    auto* guild = GuildLayer::CGuildDataManager::getInstance();
    if (result == 0) {
        // Searched for anew, since the answer may come after the team has changed.
        if (CGuildArmyData* mercenary = guild->findEquipGuildArmyData())
            mercenary->hireTime = GAME_TIMEToString(game().GetGameTime());
        return;
    }
    // A card that is not lent any more leaves the list for hire too; after other refusals he only
    // leaves the team.
    if (result == Result::CardNotLent)
        guild->removeEquipGuildArmy();
    else
        guild->unequipGuildArmyFromArmySlot();
    showNoticeAlert(localizable("GuildDailyDungeonUtil_000"))->setZOrder(alertZ);
}

}  // namespace

int calculateOpenStageID() {
    int stages = tables().getGuildDailyDungeonDataSize();
    // Guards the remainder below, which can't be taken by 0.
    if (!expect(stages > 0, "Not Load Guild Daily Dungeon Data")) return 0;
    int64_t days = dayNumberOf(game().GetGameTime()) - dayNumberOf(getStartTime());
    // With 7 stages, July 2 is 3 days after the start and gives stage 4; 7 days after it, stage 1
    // comes again. A clock before the start counts its days without the sign, so the result stays
    // from 1 to the number of stages.
    return static_cast<int>(std::abs(days) % stages) + 1;
}

int calculateRemainTime() {
    _GAME_TIME now = game().GetGameTime();
    // At 23:59:50 this is 10; at midnight it is a full 86400, never 0.
    return secondsPerDay - (now.hour * 3600 + now.minute * 60 + now.second);
}

ClosedHours getClosedHours() { return war().closedHours; }
void setClosedHours(ClosedHours hours) { war().closedHours = hours; }

bool isClosedHour() {
    int hour = game().GetGameTime().hour;
    // The end hour itself is open again: 22 to 23 closes from 22:00:00 to 22:59:59. Equal hours,
    // as before any are set, close nothing.
    return getClosedHours().start <= hour && hour < getClosedHours().end;
}

int getCurrentStageNumber() { return war().stageNumber; }
void setCurrentStageNumber(int stage) { war().stageNumber = stage; }
int64_t getGuildWarTotalPlayUserCount() { return war().playerCount; }
void setGuildWarTotalPlayUserCount(int64_t players) { war().playerCount = players; }
int getSelectedGuildRaidIndex() { return war().raidIndex; }
void setSelectedGuildRaidIndex(int index) { war().raidIndex = index; }
CGuildRaidData* getCurrentGuildRaidData() { return war().raid; }

void setCurrentGuildRaidData(CGuildRaidData* raid) {
    // Later values are copied into the first record, so a pointer from the getter keeps showing
    // the present raid. A null raid then changes nothing.
    if (!war().raid)
        war().raid = raid;
    else if (raid)
        *war().raid = *raid;
}

void useGuildArmy(Callback<void(int)> done) {
    const CGuildArmyData* mercenary = GuildLayer::CGuildDataManager::getInstance()->findEquipGuildArmyData();
    if (!mercenary) return done(0);
    CWebClient::ask(&game(), [done](int result) {
        didReportMercenary(result);
        // The team and the message are dealt with before the caller hears the result, which is
        // passed on in a later step of the Director.
        Director::runLater(&game(), [done, result] { done(result); });
    })->requestGetUseGuildArmyInfo(mercenary->ownerId, mercenary->slot, mercenary->army->armyKey);
}

const Value& getStageData(int stage) {
    // Stage 3 is the row "id_03".
    return tables().getGuildDailyDungeonData()["StageID"][formatted("id_%02d", stage)];
}

int getStageBossID(int stage) { return getStageData(stage)["ArmyID"].toInt(); }
int getCurrentStageBossID() { return getStageBossID(getCurrentStageNumber()); }

}  // namespace GuildDailyDungeon
