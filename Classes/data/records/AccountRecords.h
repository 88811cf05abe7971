#pragma once

#include "Classes/data/records/GameTime.h"
#include "Classes/data/records/Record.h"

#include <cstdint>
#include <vector>

class Value;

// Small records of the account, one of each in the game state.

/// What the player may have and build at a level.
class CActiveObject : public Record {
public:
    int wonderLevel = 0;
    bool evolution = false;  // the temple leads into the next age
    int goldBuildingLevel = 0;
    int foodBuildingLevel = 0;
    int goldStoreLevel = 0;
    int foodStoreLevel = 0;
    int heroLevel = 0;
    int soldierLevel = 0;
    int wallLevel = 0;
    std::vector<int> newObjects;  // of the player's civilisation
    std::vector<int> unitSlots;   // the levels that open them
};

/// What a level of the war office unlocks.
class CActiveWarOffice : public Record {
public:
    int activeSoldier = 0;
    int heroLevel = 0;
    int soldierLevel = 0;
};

/// Protects the village from attacks.
class CShieldData : public Record {
public:
    int shieldPeriod = -1;
    _GAME_TIME startTime;
};

/// The switches of the settings screen that the server keeps.
class CSettingInfo : public Record {
public:
    /// From the server's reply; a missing switch is off.
    void setOptions(const Value& options);

    bool attackPush = false;
    bool noticePush = false;
    bool enchantPush = false;
    bool produceCompletePush = false;
    bool makeCompletePush = false;
    bool actionPointPush = false;
    bool vibration = false;
    bool canVibrate = true;
    int deviceType = 0;  // 2 once the server's reply has arrived
};

/// Where the tutorial stands.
class CTutorialInfo : public Record {
public:
    bool isRunning = false;
    int step = 0;       // 501 to 523 in the starter village
    int stepCount = 0;  // within the step, both kept by the tutorial's screens
    int stepPhase = 0;

    /// A guide is due once on each device.
    static bool isDue(int guide);
    static void setDue(int guide, bool isDue);
    /// All from this one on.
    static void setAllDue(bool areDue, int first = 501);

    void start(int guide);
    /// Answers whether it was due.
    bool startIfDue(int guide);
    /// For the account's next login.
    void saveStep() const;
    /// To the beginning of a step.
    void goTo(int nextStep) {
        step = nextStep;
        stepCount = 0;
        stepPhase = 1;
    }
};

/// What is marked as new until the player has seen it.
class CNewsInfo : public Record {
public:
    std::vector<int64_t> newBattleLogs;
    std::vector<int64_t> newItemKeys;
    std::vector<int64_t> newArmyKeys;
};

/// What was collected last from a production building.
class CProductReward : public Record {
public:
    void init() { *this = CProductReward(); }

    int count = 0;
    _GAME_TIME time;
};

/// A villager's or a hero's exploration. One for each civilisation at most.
class CExploreData : public Record {
public:
    int civil = -1;
    int status = -1;
    int heroKey = -1;
    int64_t workerKey = -1;
    _GAME_TIME startTime;
};
