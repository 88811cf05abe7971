#pragma once

#include "Classes/data/records/GameTime.h"
#include "Classes/data/records/Record.h"

#include <array>
#include <cstdint>

/// The player's counters: points, draws, purchases of the day.
class CUserPointData : public Record {
public:
    int battlePoint = 500;
    int weaponPoint = 0;  // "friendship points" to the server
    int stagePoint = 0;   // entries into defence stages left today
    int buyCount = 0;     // and bought
    int chargeCount = 0;  // how often action points were bought today
    int maxChargeCount() const;
    int friendCheerups = 0;
    int guildCoins = 0;
    int sweepTickets = 0;
    _GAME_TIME chargeDate{2016, 1, 1};

    /// Attacks on other players as of the last one; those regained since come on top:
    /// `CGlobalData::getValidAttackActCount`.
    int attackActPoint = 0;
    _GAME_TIME attackActChargeTime;
    /// Spends one. Nothing happens at 0.
    void useAttackActPointCount();

    /// Draws made today, and when. A month of 0 says never.
    static constexpr _GAME_TIME neverDrawn{2016, 0, 1, 0, 1, 0};
    int freeArmyLotteryCount = 0;
    int freeItemLotteryCount = 0;
    int highArmyLotteryCount = 0;
    int highItemLotteryCount = 0;
    _GAME_TIME lastArmyLotteryTime = neverDrawn;
    _GAME_TIME lastItemLotteryTime = neverDrawn;
    _GAME_TIME lastHighArmyLotteryTime = neverDrawn;
    _GAME_TIME lastHighItemLotteryTime = neverDrawn;
    void useArmyLotteryCount();
    void useItemLotteryCount();
    void useHighArmyLotteryCount();
    void useHighItemLotteryCount();
    int getHighArmyLotteryCount() const { return highArmyLotteryCount; }
    int getHighItemLotteryCount() const { return highItemLotteryCount; }
    /// Until when paid draws are cheaper: one army, a bundle of armies, one item, a bundle of items.
    std::array<_GAME_TIME, 4> drawSaleEndTimes;

    bool rouletteUsed = false;  // from now on it costs cash
    int rouletteCount = 0;

    _GAME_TIME goldProductionTime;  // of the last collection
    _GAME_TIME nextSearchTime;      // for somebody to attack

    /// Young players are told how long they have been playing.
    void setTeenAge(bool isTeenAge, int64_t playSeconds);
    bool getTeenAge() const { return teenAge_; }
    /// 0 after one hour of play, up to 4 after five.
    int playHourIndex() const { return playHourIndex_; }

    /// Sends the counters to the server.
    void updateUserPoint();

private:
    bool teenAge_ = false;
    int playHourIndex_ = 0;
};
