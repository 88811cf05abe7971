#pragma once

#include "Classes/data/records/GameTime.h"

#include <cstdint>
#include <string>

class ByteReader;
class ByteWriter;

// Plain records by which the server client and the local account files hand things to the game state. `read` and
// `write` are their packed form in those files.

enum class ObjectState : uint8_t {
    Idle = 0,
    Constructing = 1,
    Upgrading = 2,
    Producing = 3,
    // Only the device knows these two.
    ReadyToStart = 4,  // a new producer shows its start button
    Collecting = 5,
};

/// One object of the village map.
struct OBJECT_INFO {
    int objectId = 0;  // 0 or less: no object
    int64_t objectKey = 0;
    uint8_t objectType = 0;
    ObjectState state = ObjectState::Idle;
    uint8_t level = 1;
    int itemCount = 0;
    _GAME_TIME startTime{1999, 1, 1};
    double runTime = 0;  // of the running timer, in seconds
    int16_t x = 0;
    int16_t y = 0;
    uint8_t direction = 0;   // anything but 0 is mirrored
    uint8_t layerIndex = 0;  // 0 for buildings, anything else for decorations
    int64_t workerKey = 0;
    int64_t helpKey = 0;
    uint8_t helpStarted = 0;
    uint8_t recordType = 0;  // `tileRecord` for ground tiles

    static constexpr uint8_t tileRecord = 11;
    static constexpr int packedSize = 64;
    void read(ByteReader& reader);
    void write(ByteWriter& writer) const;
};

/// One villager.
struct POPULATION_INFO {
    int64_t villagerKey = 0;
    uint8_t kind = 0;
    int16_t x = 0;
    int16_t y = 0;
    int64_t buildingKey = 0;  // where he works, 0 for nowhere
    uint8_t workState = 0;
    int16_t exploreIndex = 0;

    static constexpr int packedSize = 24;
    void read(ByteReader& reader);
    void write(ByteWriter& writer) const;
};

/// One hero card.
struct CARD_INFO {
    int heroId = 0;
    int level = 0;
    uint8_t flag = 0;  // 1 for the hero in use
};

/// One army card.
struct ARMY_INFO {
    int16_t armyId = 0;  // 0: no card
    uint8_t level = 0;
    uint8_t attackSlot = 0;  // 1 to 10, 0 for none
    int16_t grade = 0;
    int64_t armyKey = 0;
    int exp = 0;

    void read(ByteReader& reader);
    void write(ByteWriter& writer) const;
};

/// One piece of equipment.
struct EQUIPMENT_ITEM {
    int64_t itemKey = 0;
    int16_t itemId = 0;  // 0 or less: no item
    uint8_t grade = 0;
    uint8_t wearerSlot = 0;
    int baseValue = 0;
    int wearerHeroId = 0;
    int level = 0;

    void read(ByteReader& reader);
    void write(ByteWriter& writer) const;
};

/// One entry of the battle log.
struct _stBATTLE_LOG {
    int state = 0;
    std::string name;
    int amount = 0;
    int emoticonId = 0;
    _GAME_TIME time;

    void read(ByteReader& reader);
    void write(ByteWriter& writer) const;
};
