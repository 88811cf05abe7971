#pragma once

#include "Classes/data/records/GameTime.h"
#include "Classes/data/records/Record.h"
#include "Classes/data/records/cards/CardOptions.h"

#include <vector>

class ByteReader;

/// One hero card. Its values in battle and on screens: `CGlobalData::GetHeroInfo`.
class CHeroData : public Record {
public:
    /// A new card, with what the hero table says of it. Everything else keeps its value.
    void initData(int hero, int heroLevel);
    /// From the server's packed record.
    void read(ByteReader& reader);
    static constexpr size_t packedSize = 54;

    int heroId = 0;
    int level = 0;
    int64_t heroKey = 0;
    bool isCurrent = false;
    bool isDefenseHero = false;
    bool isExploring = false;
    int exploreCivil = -1;
    std::vector<_stEquipmentItemInfo> equipSlotRecords;

    /// Action points as of their last use; those regained since come on top: `CGlobalData::getValidActingCount`.
    int actingPoints = 60;
    int maxActingPoints = 0;
    _GAME_TIME lastActingTime;
    /// By the hero's level. False when the table doesn't know him.
    bool updateMaxActingPoints();

    /// Tells the server what the hero wears.
    void updateHeroData();
};
