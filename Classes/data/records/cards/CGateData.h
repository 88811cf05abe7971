#pragma once

#include "Classes/data/records/Record.h"

#include <vector>

class Value;

class CGateSkill : public Record {
public:
    /// Level, count and use, from the server's JSON.
    void takeState(const Value& json);

    int skillId = 0;
    int skillLevel = 0;
    int skillCount = 0;
    bool useFlag = false;
    int value = 0;  // `CGlobalData::SetGateBattleInfo` reads it from the tables
};

/// The castle gate. Its level is the wall's: `CGlobalData::GetWallLevel`.
class CGateData : public Record {
public:
    std::vector<RefPtr<CGateSkill>> gateSkills;
};
