/*
 * Runs the daily reset while the game stays open. init sets day_ and nextReset_ and registers
 * checkTime, which runs after each frame and calls startDay once the device clock reaches
 * nextReset_. startDay first sets the counters back locally, then asks the server for the counts
 * already used and for the day's rewards. The reward requests form a chain: package, attendance,
 * then the mail list. day_ must be set before resetInitTime, which derives nextReset_ from it.
 */
#include "Classes/data/state/CInitManager.h"

#include "Classes/Components/Menu/ActingButtonItem.h"
#include "Classes/app/GameStatus.h"
#include "Classes/common/Singleton.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/replies/RewardReplies.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/shop/market/CShopLayer.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "engine/scene/Director.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int64_t secondsPerDay = 24 * 60 * 60;

/// 1970 began on a Thursday.
int64_t weekOf(int64_t day) { return (day + 3) / 7; }
// Counts months across years, so the same month a year later is 12 higher and does not pass for
// the same one.
int monthOf(int64_t day) {
    CalendarTime date = Clock::utcTime(day * secondsPerDay);
    return date.year * 12 + date.month;
}

kelMorOfficeLayer* openOffice(OfficeView view) {
    kelMorOfficeLayer* office = game().officeLayer;
    return office && office->viewId == view ? office : nullptr;
}

void refreshPoints(OfficeView view) {
    kelMorOfficeLayer* office = openOffice(view);
    if (!office) return;
    if (auto* button = office->findBelow<ActingButtonItem>("WarOfficeActingButtonItem")) button->drawActingInfo();
}

/// A view with a day's entries goes back to where it is entered from.
void refreshEntries(OfficeView view) {
    refreshPoints(view);
    kelMorOfficeLayer* office = openOffice(view);
    kelMorWorldLayer* map = game().worldLayer;
    if (office && map && !map->isVisible() && GameStatus == G_STATUS_VILLAGE) office->pressClose();
}

void countReward(EAttendanceType type, bool received) {
    CWebClient& client = *CWebClient::getInstance();
    if (received) client.setLoginCount(client.getLoginCount(type) + 1, type);
}

}  // namespace

CInitManager* CInitManager::getInstance() { return Singleton<CInitManager>::get(); }

void CInitManager::destroyInstance() {
    // The listener points to the manager and must go first, or it would be called on a destroyed
    // object. existing() avoids creating a manager just to destroy it.
    if (CInitManager* manager = Singleton<CInitManager>::existing()) Events::remove(manager->listener_);
    Singleton<CInitManager>::destroy();
}

// ---- The clock

CalendarTime CInitManager::getCurrentTimeStruct() const {
    return Clock::utcTime(Clock::seconds() + game().clockOffset());
}

// The day begins at the reset hour, not at midnight. With reset hour 5, 04:59 on calendar day 100
// gives (100 * 86400 + 17940 - 18000) / 86400 = 99, and 05:00 gives 100.
int64_t CInitManager::today() const {
    int64_t sinceReset = Clock::fromUtcTime(getCurrentTimeStruct()) - game().resetHour * 3600;
    return sinceReset / secondsPerDay;
}

void CInitManager::init() {
    // What a login brings is of today. Later the server's clock only corrects ours, which may have run ahead.
    bool isNew = !listener_ || !CWebClient::getInstance()->isLoggedIn;
    // With day_ 100 and today() now 102, day_ stays 100, so its reset time has passed and the next
    // checkTime runs startDay. With today() back at 99, day_ becomes 99 and day 100 will be
    // started again.
    day_ = isNew ? today() : std::min(day_, today());
    resetInitTime();
    if (!listener_) listener_ = Events::listen(Events::afterUpdate, {this, &CInitManager::checkTime});
}

void CInitManager::resetInitTime() {
    constexpr int64_t patience = 30;
    // For day_ 100 and reset hour 5 this is 101 * 86400 + 18000 + 30 = 8744430 seconds of server
    // time. Subtracting the clock offset, which getCurrentTimeStruct adds, turns it into device
    // time.
    int64_t serverTime = (day_ + 1) * secondsPerDay + game().resetHour * 3600 + patience;
    nextReset_ = (serverTime - game().clockOffset()) * 1'000'000;
}

bool CInitManager::isInitEnable() const { return Clock::microseconds() >= nextReset_; }

void CInitManager::checkTime() {
    if (isInitEnable()) startDay();
}

void CInitManager::startDay() {
    // The old day is kept for the week and month checks below. Planning the next reset at once
    // stops the next frame from starting the day again.
    int64_t lastDay = std::exchange(day_, today());
    resetInitTime();

    notice("INIT_MANAGER_001");
    resetQuest(PERIOD_TYPE::Daily);
    resetGuildArmy();
    resetDefenseBattle();
    resetGuildWar();
    resetTimeCrevice();
    resetFreeLottery();
    resetFriendCheerup();
    game().userPoint->chargeCount = 0;
    fetchCounters();
    resetPackageAndAttendanceReward();
    for (const char* event : {"InitQuest", "InitGuildReward", "InitGuildArmy", "InitDefenseBattle", "InitGuildWar",
                              "InitTimeCrevice", "InitFreeLottery", "InitFriendCheerup"})
        Events::send(event);

    // Comparing week numbers also catches a Monday that was missed: from Sunday, day 3, to
    // Tuesday, day 5, weekOf goes from 6 / 7 = 0 to 8 / 7 = 1. InitQuest went out before these
    // quests changed, so it is sent again.
    if (weekOf(day_) != weekOf(lastDay)) {
        resetQuest(PERIOD_TYPE::Weekly);
        Events::send("InitQuest");
    }
    if (monthOf(day_) != monthOf(lastDay)) {
        resetQuest(PERIOD_TYPE::Monthly);
        Events::send("InitQuest");
    }
}

// ---- What starts anew

void CInitManager::resetQuest(PERIOD_TYPE period) {
    for (CMissionData* mission : game().missions) {
        if (mission->periodType != period) continue;
        mission->newlyCompleted = false;
        mission->step = 0;
        mission->progress = 0;
        mission->rewardStep = RewardStep::Running;
    }
    Events::send("NotificationCenter_UpdateQuestInfo");
}

void CInitManager::resetGuildArmy() {
    for (CGuildArmyData* mercenary : game().guildArmyList) mercenary->hireTime.clear();
}

void CInitManager::resetDefenseBattle() {
    CUserPointData& points = *game().userPoint;
    points.stagePoint = 5;
    points.buyCount = 0;
    refreshPoints(OfficeView::Hunting);
}

void CInitManager::resetGuildWar() {
    // Without a guild record for the player, only the view is refreshed. The score decides about
    // siegeReward and is not cleared here.
    if (CGuildMemberData* player = game().GetPlayerGuildMemberData()) {
        player->siegePoint = 3;
        player->siegePlayCount = 0;
        if (player->siegeScore > 0) player->siegeReward = true;
    }
    refreshEntries(OfficeView::GuildWar);
}

void CInitManager::resetTimeCrevice() {
    game().timeCrevicePlayCount = 0;
    if (game().timeCreviceScore >= 1) game().timeCreviceRewardReceived = false;
    refreshEntries(OfficeView::TimeCrevice);
}

void CInitManager::resetFreeLottery() {
    CUserPointData& points = *game().userPoint;
    points.freeArmyLotteryCount = 0;
    points.freeItemLotteryCount = 0;
    points.highArmyLotteryCount = 0;
    points.highItemLotteryCount = 0;
    points.rouletteUsed = false;
    points.rouletteCount = 0;
}

void CInitManager::resetFriendCheerup() {
    game().userPoint->friendCheerups = 0;
    CWebClient::getInstance()->friendListTime = 0;  // everybody can give a point again
}

// ---- What is used already, for the server's day has begun before ours

void CInitManager::fetchCounters() {
    CWebClient::getInstance()->requestCreviceInfo();
    CWebClient::ask(this, &CInitManager::receiveCounters)->GetUserPoint();
}

void CInitManager::receiveCounters(int result) {
    // After a failure the values of the local reset stay, and no further events are sent.
    if (result != 0) return;
    refreshPoints(OfficeView::Hunting);
    for (const char* event : {"InitDefenseBattle", "InitFreeLottery"}) Events::send(event);
}

// ---- Rewards of the day, which come by mail

void CInitManager::resetPackageAndAttendanceReward() {
    CWebClient::ask(this, &CInitManager::receivePackageReward)->requestPackageReward();
}

void CInitManager::receivePackageReward(int result, const PackageRewardReply& reply) {
    if (result == 0 && reply.isGiven) {
        for (DailyPackage& package : game().dailyPackages)
            if (package.isOwned) ++package.daysReceived;
        if (CShopLayer* shop = game().shopLayer) shop->updateViewState();
    }
    // Attendance is asked for even when the package request failed. The package result is captured
    // because receiveAttendanceReward needs both results.
    Director::runLater(this, [this, result] {
        auto answered = [this, result](int attendanceResult, const AttendanceRewardReply& attendance) {
            receiveAttendanceReward(result, attendanceResult, attendance);
        };
        CWebClient::ask(this, answered)->requestAttendanceReward();
    });
}

void CInitManager::receiveAttendanceReward(int packageResult, int result, const AttendanceRewardReply& reply) {
    if (result == 0) {
        CWebClient::getInstance()->setLoginRewardEnable(false);
        CWebClient::getInstance()->setAttendanceRewardEnable(false);
        countReward(EAttendanceType::Login, reply.loginReward);
        countReward(EAttendanceType::Attendance, reply.attendanceReward);
    }
    // One success is enough to fetch the mail, so a failed attendance request does not hold back a
    // package that has arrived.
    if (result == 0 || packageResult == 0) CWebClient::getInstance()->GetPostList();
}
