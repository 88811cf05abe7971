#pragma once

#include "Classes/data/records/GameTime.h"
#include "Classes/data/records/Record.h"

#include <vector>

class CArmyData;
class CEquipItem;
class CResourceItem;

/// What the last battle gave.
class CStageRewardInfo : public Record {
public:
    CStageRewardInfo();
    ~CStageRewardInfo() override;
    void init();

    std::vector<RefPtr<CArmyData>> armies;
    std::vector<RefPtr<CEquipItem>> items;
    std::vector<RefPtr<CResourceItem>> resources;
    std::vector<int> amounts;
    std::vector<int> cashBoxes;
    std::vector<int> medals;
    bool isVictory = false;
    int actionPoint = 0;
    int cash = 0;
    int gold = 0;
    int userExp = 0;
};

/// The player's battles against others this season.
class CBattleRecordInfo : public Record {
public:
    struct Count {
        int wins = 0;
        int losses = 0;
        int value = 0;
    };

    int battlePoint = 0;
    Count attackRecord;
    Count defenseRecord;
    bool rewardAvailable = false;
    double rankingRatio = 0;  // his place as a fraction of all players; 0 for none
    _GAME_TIME seasonEndTime;
};
