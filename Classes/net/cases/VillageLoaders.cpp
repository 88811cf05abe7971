/*
 * Turns single JSON entries from the server into the game's own records for the castle gate,
 * buildings, tiles, villagers, explorations and crafting. Buildings and tiles share one reader,
 * `objectOf`, which is given the set of key names to use; each caller then adds what only its kind
 * has. Finished records are handed to the game data, which keeps them.
 */
#include "Classes/net/cases/Loaders.h"

#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/PlainRecords.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/RecordKey.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/wire/Command.h"
#include "engine/data/Value.h"

#include <algorithm>

void SetGateData(CGlobalData& game, const Value& json) {
    if (!json.isMap()) return;
    game.SetWallLevel(json["enchantLevel"].toInt());
    // The table keys its skills by ids of two digits, so skill 5 is looked up as "05". An id that
    // the gate lacks and the table does not know is skipped.
    const Value& known = tables().GameDataByName(Building::CastleGate)["SKInfo"];
    auto& skills = game.gateData->gateSkills;
    for (const Value& entry : json["skills"].items()) {
        int id = entry["ID"].toInt();
        auto skill = std::ranges::find(skills, id, &CGateSkill::skillId);
        if (skill == skills.end()) {
            // A gate begins with three skills, but its view offers every one of the table.
            if (known[RecordKey("%02d", id)].empty()) continue;
            // Inserting at the end appends, and the returned iterator points to the new skill, so
            // the state below is taken the same way for old and new ones.
            skill = skills.insert(skill, make<CGateSkill>());
            (*skill)->skillId = id;
        }
        (*skill)->takeState(entry);
    }
}

// ---- Buildings and tiles

namespace {

/// Buildings and tiles say the same under other names.
struct ObjectKeys {
    std::string_view key, upgradedLevel, layer, minutes, worker, direction, x, y, start;
};
// The names are matched to the members of `ObjectKeys` by position alone. A new or moved member
// needs the same change in both sets, or values would be read under the wrong names.
constexpr ObjectKeys buildingKeys{"seqKey",    "EnchantLevel", "LayerIndex",   "RunTime",  "WorkerID",
                                  "direction", "x_coordinate", "y_coordinate", "StartTime"};
constexpr ObjectKeys tileKeys{"sk", "elv", "li", "rt", "wID", "dir", "x", "y", "st"};

/// As a tile, until the caller knows better.
OBJECT_INFO objectOf(const Value& json, const ObjectKeys& keys) {
    OBJECT_INFO object;
    object.recordType = OBJECT_INFO::tileRecord;
    object.objectId = json["ID"].toInt();
    object.objectKey = json[keys.key].toInt64();
    int upgraded = json[keys.upgradedLevel].toInt();
    // An upgraded level of at least 1 wins over the plain one, and the result is held between 1
    // and 255 to fit its byte. Upgraded 0 with level 3 gives 3; 300 gives 255; 0 for both gives 1.
    object.level = static_cast<uint8_t>(std::clamp(upgraded >= 1 ? upgraded : json["Level"].toInt(), 1, 255));
    object.layerIndex = static_cast<uint8_t>(json[keys.layer].toInt());
    // The server sends minutes and the game keeps seconds: 1.5 becomes 90.
    object.runTime = json[keys.minutes].toFloat() * 60;
    object.workerKey = json[keys.worker].toInt64();
    object.direction = static_cast<uint8_t>(json[keys.direction].toInt());
    object.x = static_cast<int16_t>(json[keys.x].toInt());
    object.y = static_cast<int16_t>(json[keys.y].toInt());
    // Without a text the start time keeps the default of a new record.
    if (json[keys.start].isText()) object.startTime = timeOf(json[keys.start]);
    return object;
}

}  // namespace

void SetObjectData(CGlobalData& game, const Value& json, Command list) {
    OBJECT_INFO object = objectOf(json, buildingKeys);
    // A negative count is stored as none.
    object.itemCount = std::max(json["ItemCount"].toInt(), 0);
    // Entries from the tile list remain tile records, as `objectOf` made them. For the others the
    // basic list names the state "status" and the remaining lists "State".
    if (list != Command::GetTile) {
        object.recordType = static_cast<uint8_t>(json["Type"].toInt());
        object.state = static_cast<ObjectState>(json[list == Command::GetBasicObjectList ? "status" : "State"].toInt());
    }
    game.SetObjectInfo(object, false);
}

void SetTileData(CGlobalData& game, const Value& json) { game.SetObjectInfo(objectOf(json, tileKeys), false); }

// ---- Work

void SetWorkerData(CGlobalData& game, const Value& json) {
    // An entry that is not a map is dropped; otherwise it would be booked as a villager without
    // real keys.
    if (!json.isMap()) return;
    game.SetUnitInfo({.villagerKey = json["workerIndex"].toInt64(),
                      .buildingKey = json["objectIndex"].toInt64(),
                      .exploreIndex = static_cast<int16_t>(json["exploreIndex"].toInt())});
}

void SetExploreData(CGlobalData& game, const Value& json) {
    auto exploration = make<CExploreData>();
    exploration->civil = json["civil"].toInt();
    exploration->heroKey = json["heroKey"].toInt();
    exploration->startTime = timeOf(json["startTime"]);
    exploration->status = json["status"].toInt();
    exploration->workerKey = json["workerKey"].toInt64();
    // The exploration is kept even if its hero cannot be found below.
    game.exploreData.push_back(exploration);

    // Whatever its name says, the key is the hero's id.
    if (CHeroData* hero = game.currentHero ? game.getHeroDataWithHeroId(exploration->heroKey) : nullptr) {
        // Reached only when the game has a current hero and knows the id. The hero then carries
        // the same target as the exploration record.
        hero->isExploring = true;
        hero->exploreCivil = exploration->civil;
    }
}

void SetMakeItemData(CGlobalData& game, const Value& json) {
    game.setMakeItem(json["type"].toInt(), timeOf(json["startTime"]), json["runTime"].toInt());
}
