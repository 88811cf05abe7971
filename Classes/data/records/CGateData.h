#pragma once

#include "Classes/data/records/Record.h"

#include <vector>

class CGateSkill : public Record {
public:
    int skillId = 0;
    int skillLevel = 0;
    int skillCount = 0;
    bool useFlag = false;
    int value = 0;  // `CGlobalData::SetGateBattleInfo` reads it from the tables
};

/// The castle gate. Its level is the wall's: `CGlobalData::GetWallLevel`.
class CGateData : public Record {
public:
    int gateId = 0;
    std::vector<RefPtr<CGateSkill>> gateSkills;
};
