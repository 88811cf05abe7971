/*
 * Queues the requests that build, upgrade, move, sell and run the village's buildings, and those
 * for the castle gate. A method reads the building's data at the time of the call and packs it as
 * a record, where the order of the fields is the format, or as a document with named keys.
 * `UpdateObject` is the entry point for a moved building: it finds the method for its kind, and
 * those for documents meet in `UpdateObjectData`. Upgrades of buildings and of the gate share
 * `sendUpgrade`. Building and skill pointers must not be null.
 */
#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/requests/Sending.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/people/CUnitManager.h"

#include <algorithm>

namespace {

// Gives 0 when no unit is selected. The callers send that 0 as it is, so a missing worker doesn't
// stop the request.
int64_t selectedWorkerKey() {
    const CUnitManager* villager = game().GetSelectedUnit();
    return villager ? villager->record.villagerKey : 0;
}

// The cast drops any fraction instead of rounding: 90.7 would be sent as 90.
int wholeSeconds(const OBJECT_INFO& building) { return static_cast<int>(building.runTime); }

// Shared by buildings and the castle gate. The record is 1 + 8 + 2 + 1 + 8 + 4 = 24 bytes, and the
// fields are told apart only by position, so neither their order nor their widths can change on
// this side alone. The level is sent as the record has it; nothing is added to it here.
void sendUpgrade(const OBJECT_INFO& building) {
    SendDataPacket(Command::EnchantObject, RequestRecord()
                                               .u8(building.recordType)
                                               .i64(building.objectKey)
                                               .i16(building.objectId)
                                               .u8(building.level)
                                               .i64(building.workerKey)
                                               .i32(wholeSeconds(building)));
}

// Used for a single skill and for the gate's whole list, so a skill has the same shape in both
// requests.
RequestDocument fieldsOf(const CGateSkill& skill) {
    return RequestDocument(
        {{"Count", skill.skillCount}, {"ID", skill.skillId}, {"Level", skill.skillLevel}, {"useFlag", skill.useFlag}});
}

}  // namespace

// ---- Building, upgrading and selling

void CWebClient::BuildObject(const CObjectManager* building) {
    OBJECT_INFO record = building->currentRecord();
    int resource = building->staticData["upgradeResID"].toInt();
    // The cost type is the resource id less one, so an id of 3 within the range is sent as 2. An
    // id outside Gold to Cash is sent as 0.
    int costType = resource >= Resource::Gold && resource <= Resource::Cash ? resource - 1 : 0;
    // The worker is the unit selected right now, or 0, and not the one in the record. No key of
    // the building is sent either, unlike in `ReqBuildObject`, which names the building by
    // `seqKey` and takes the stored worker.
    SendJsonPacket(Command::BuildObject, GetSendDoc({{"cost", building->staticData["NeedRes"].toInt()},
                                                     {"costType", costType},
                                                     {"direction", record.direction},
                                                     {"id", record.objectId},
                                                     {"layerIndex", record.layerIndex},
                                                     {"needTime", 0},
                                                     {"objectType", record.recordType},
                                                     {"workerID", selectedWorkerKey()},
                                                     {"x_coordinate", record.x},
                                                     {"y_coordinate", record.y}}));
}

void CWebClient::ReqBuildObject(const CObjectManager* building) {
    OBJECT_INFO record = building->currentRecord();
    SendJsonPacket(Command::ReqBuildObject, GetSendDoc({{"enchaantLevel", record.level},
                                                        {"needTime", wholeSeconds(record)},
                                                        {"objectID", record.objectId},
                                                        {"objectType", record.recordType},
                                                        {"seqKey", record.objectKey},
                                                        {"workerID", record.workerKey}}));
}

void CWebClient::EnchantObject(const CObjectManager* building) { sendUpgrade(building->currentRecord()); }

void CWebClient::CompleteEnchantObject(const CObjectManager* building, Completion completion, int64_t workerKey) {
    const OBJECT_INFO& record = building->record;
    // The worker is the caller's argument and not `record.workerKey`, so the caller has to know
    // who was at work. The record is 1 + 8 + 8 + 1 = 18 bytes.
    SendDataPacket(Command::CompleteEnchantObject,
                   RequestRecord().u8(record.recordType).i64(record.objectKey).i64(workerKey).u8(completion));
}

void CWebClient::SellObject(int recordType, int sellValue, int64_t buildingKey) {
    // Only asks for the sale: the building stays in the game's lists as far as this method goes,
    // and the value is the one the caller worked out.
    SendJsonPacket(Command::SellObject,
                   GetSendDoc({{"objectType", recordType}, {"sellValue", sellValue}, {"seqID", buildingKey}}));
}

void CWebClient::BuyWorkerHouse(int costCash, int64_t mailKey) {
    SendJsonPacket(Command::BuyWorkerHouse, GetSendDoc({{"costCash", costCash}, {"mailKey", mailKey}}));
}

// ---- Production and rituals

void CWebClient::ReqProductionStart(int64_t buildingKey, int productionType, int runTime) {
    SendJsonPacket(Command::ProductionStart,
                   GetSendDoc({{"objectKey", buildingKey}, {"productionType", productionType}, {"runTime", runTime}}));
}

void CWebClient::ReqProductionComplete(int64_t buildingKey) {
    // The reply names the amount and the total of gold, but not what the building makes.
    int product = Resource::Gold;
    // Both the key and the kind must match. If no producer has this key, the product stays gold.
    for (const CObjectManager* building : game().buildings)
        if (building->record.objectKey == buildingKey && building->type().kind == BuildingKind::Producer)
            product = building->product;
    // The product is captured by value because the callback runs long after this method has
    // returned. The amount, in contrast, is read from `productReward` only when the callback runs,
    // so that must hold this reply's count by then.
    SendDataPacket(Command::ProductionComplete, RequestRecord().i64(buildingKey),
                   [product] { productOf(product).collected(game(), game().productReward->count); });
}

void CWebClient::MisteryRitual(const CObjectManager* building) {
    // The building's key comes first, then the selected worker's key, or 0 if nobody is selected.
    SendDataPacket(Command::MisteryRitual, RequestRecord().i64(building->record.objectKey).i64(selectedWorkerKey()));
}

void CWebClient::CompleteMisteryRitual(int64_t buildingKey, Completion completion) {
    // The event is reported when the request is made, so it counts attempts, whatever the server
    // answers. The key is written as unsigned: -1 would appear as 18446744073709551615.
    game().ga_send_event("MISTERY_RITUAL", "COMPLETE", std::to_string(static_cast<uint64_t>(buildingKey)));
    // One `Completion` becomes two flag bytes: cancelled gives 1 and 0, paid gives 0 and 1, and
    // any other value gives 0 and 0.
    SendDataPacket(
        Command::CompleteMisteryRitual,
        RequestRecord().u8(completion == Completion::Cancelled).u8(completion == Completion::Paid).i64(buildingKey));
}

// ---- Moving. Each kind of building has its own keys, in an order of its own.

void CWebClient::UpdateObject(const CObjectManager* building) {
    // The three kinds are tested first; a building of another kind is then looked up among the
    // event buildings, and what is left counts as a tile.
    BuildingKind kind = building->type().kind;
    if (kind == BuildingKind::Producer) return UpdateProductBuild(building);
    if (kind == BuildingKind::Storage) return UpdateStorage(building);
    if (kind == BuildingKind::Single) return UpdateBasicObject(building);
    // The comparison is by identity, so the caller must pass the very object that the list holds;
    // another object with the same key would end up in `UpdateTile`.
    auto isThis = [&](const RefPtr<CObjectManager>& mystery) { return mystery.get() == building; };
    if (std::ranges::any_of(game().eventBuildings, isThis)) return UpdateMistery(building);
    UpdateTile(building);
}

/// Has the server's whole record of a building overwritten. Its state is sent as the record has it: `objState` may be
/// one that only the device knows.
static void UpdateObjectData(Command command, std::string_view kind, const CObjectManager* building,
                             std::initializer_list<std::string_view> keys) {
    OBJECT_INFO record = building->currentRecord();
    // A pool of the values that any kind may need; `keys` decides which of them are sent. `Level`,
    // `MaxValue` and `StorageValue` are placeholders, 255 and twice 2147483647, so a storage's
    // real content is not reported from here.
    Value fields = Value::map({{"StartTime", GAME_TIMEToString(record.startTime)},
                               {"seqKey", record.objectKey},
                               {"EnchantLevel", record.level},
                               {"ID", record.objectId},
                               {"LayerIndex", record.layerIndex},
                               {"RunTime", wholeSeconds(record)},
                               {"direction", record.direction},
                               {"x_coordinate", record.x},
                               {"y_coordinate", record.y},
                               {"Type", record.recordType},
                               {"WorkerID", record.workerKey},
                               {"ItemCount", record.itemCount},
                               {"State", static_cast<int>(building->record.state)},
                               {"Level", Placeholder::int8},
                               {"MaxValue", Placeholder::int32},
                               {"StorageValue", Placeholder::int32}});
    RequestDocument object;
    // A `Value` doesn't keep the order of its keys, so the document is filled one key at a time in
    // the caller's order. Each key must be spelled exactly as in the pool above.
    for (std::string_view key : keys) object.add({{key, fields[key]}});
    // The building is nested under its kind, after the session: `AccountID`, `LoginKey`, then for
    // example `storage` with the object as its value.
    SendJsonPacket(command, GetSendDoc({{kind, object}}));
}

void CWebClient::UpdateBasicObject(const CObjectManager* building) {
    // No `State` is sent for this kind. `WorkerID` follows `seqKey` here but stands elsewhere in
    // the other lists, so the lists can't be merged or sorted.
    UpdateObjectData(Command::UpdateBasicObject, "basicObject", building,
                     {"EnchantLevel", "ID", "LayerIndex", "RunTime", "StartTime", "Type", "direction", "seqKey",
                      "WorkerID", "x_coordinate", "y_coordinate"});
}

void CWebClient::UpdateProductBuild(const CObjectManager* building) {
    // The only list with `ItemCount`, which comes from the record.
    UpdateObjectData(Command::UpdateProductionBuilding, "production", building,
                     {"EnchantLevel", "ID", "ItemCount", "LayerIndex", "Level", "RunTime", "StartTime", "State", "Type",
                      "WorkerID", "direction", "seqKey", "x_coordinate", "y_coordinate"});
}

void CWebClient::UpdateStorage(const CObjectManager* building) {
    UpdateObjectData(Command::UpdateStorage, "storage", building,
                     {"EnchantLevel", "ID", "LayerIndex", "Level", "MaxValue", "RunTime", "StartTime", "State",
                      "StorageValue", "Type", "WorkerID", "direction", "seqKey", "x_coordinate", "y_coordinate"});
}

void CWebClient::UpdateMistery(const CObjectManager* building) {
    // `State`, `Type` and `WorkerID` come after the coordinates for this kind.
    UpdateObjectData(Command::UpdateMistery, "mistery", building,
                     {"EnchantLevel", "ID", "LayerIndex", "RunTime", "StartTime", "direction", "seqKey", "x_coordinate",
                      "y_coordinate", "State", "Type", "WorkerID"});
}

void CWebClient::UpdateTile(const CObjectManager* building) {
    OBJECT_INFO tile = building->currentRecord();
    // A tile travels as a record of 8 + 2 + 1 + 2 + 2 + 1 = 16 bytes, without level, times or
    // worker. Coordinates have 16 bits each here.
    SendDataPacket(Command::UpdateTile, RequestRecord()
                                            .i64(tile.objectKey)
                                            .i16(tile.objectId)
                                            .u8(tile.direction)
                                            .i16(tile.x)
                                            .i16(tile.y)
                                            .u8(tile.layerIndex));
}

// ---- The castle gate

void CWebClient::EnchantGateLevel(int level) {
    // The gate's record is made up on the spot: only these three fields are set and the rest, such
    // as the key and the worker, keep their defaults. The cast keeps 8 bits, so the level must
    // stay within 0 to 255; 260 would turn into 4.
    sendUpgrade({.objectId = Building::CastleGate, .level = static_cast<uint8_t>(level), .recordType = 1});
}

void CWebClient::BuyGateSkill(int skillId) {
    SendJsonPacket(Command::BuyGateSkill, GetSendDoc({{"skillID", skillId}}));
}

void CWebClient::UseGateSkill(int inSkillId, int outSkillId) {
    SendJsonPacket(Command::UseGateSkill, GetSendDoc({{"inSkillID", inSkillId}, {"outSkillID", outSkillId}}));
}

void CWebClient::EnchantGateSkill(const CGateSkill* skill) {
    SendJsonPacket(Command::EnchantGateSkill, GetSendDoc({{"skillID", skill->skillId}}));
}

void CWebClient::UpdateGateSkill(const CGateSkill* skill) {
    SendJsonPacket(Command::UpdateGateSkill, GetSendDoc({{"skill", fieldsOf(*skill)}}));
}

void CWebClient::UpdateCastleGate() {
    std::vector<RequestDocument> skills;
    // The skills are sent in the order the gate holds them. A gate without skills sends an empty
    // array, and the key stays.
    for (const RefPtr<CGateSkill>& skill : game().gateData->gateSkills) skills.push_back(fieldsOf(*skill));
    // Only the wall level and the skills are real values here. The id, run time and worker are
    // fixed at 0, and the start time is the placeholder date.
    RequestDocument gate({{"ID", 0},
                          {"RunTime", 0},
                          {"StartTime", Placeholder::time},
                          {"enchantLevel", game().GetWallLevel()},
                          {"skills", skills},
                          {"workerID", 0}});
    SendJsonPacket(Command::UpdateCastleGate, GetSendDoc({{"gate", gate}}));
}
