/*
 * Takes over a gate skill's changing state; skillId and value stay untouched.
 */
#include "Classes/data/records/cards/CGateData.h"

#include "engine/data/Value.h"

void CGateSkill::takeState(const Value& json) {
    skillLevel = json["Level"].toInt();
    skillCount = json["Count"].toInt();
    useFlag = json["useFlag"].toBool();
}
