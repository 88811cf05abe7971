/*
 * Sorts an account's buildings into the game's village lists by ranges of ids, and writes one list
 * out as a document. Everything rests on one table: typeOf finds the range, and the list and the
 * villager flag are read from it. Ids outside the table are reported and go with the tiles.
 */
#include "localserver/wire/VillageLists.h"

#include "engine/base/Log.h"
#include "localserver/wire/Documents.h"
#include "localserver/world/Tables.h"

#include <algorithm>

namespace Server {

using Stored::Building;

/// What the server knows of buildings by their ids.
struct BuildingType {
    // Both ends belong to the range.
    int firstId, lastId;
    VillageList list;
    bool isBuiltByVillager = false;
};
// The flag can't be derived from the list: 3500 and 4500 are both tiles, but only the first needs
// a villager. Where ranges overlap, the earlier row wins.
static constexpr BuildingType types[] = {
    {Building::GoldMine, Building::Farm, VillageList::Production, true},
    {Building::Treasury, Building::Granary, VillageList::Storage, true},
    {2001, 2999, VillageList::Mystery, true},
    {3001, 3999, VillageList::Tiles, true},  // statues
    {4001, 4999, VillageList::Tiles},
    {Building::Wonder, Building::GuildHall, VillageList::Basic},
};

static const BuildingType& typeOf(int id) {
    // Static, like the table, because typeOf answers a reference to it.
    static constexpr BuildingType unknown{0, 0, VillageList::Tiles};
    const auto* found =
        std::ranges::find_if(types, [id](const BuildingType& type) { return id >= type.firstId && id <= type.lastId; });
    if (found != std::end(types)) return *found;
    reportMissing("building type on the server", std::to_string(id));
    return unknown;
}

VillageList listFor(const Building& building) { return typeOf(building.id).list; }
bool isBuiltByVillager(int buildingId) { return typeOf(buildingId).isBuiltByVillager; }

Value documentOf(VillageList list, const AccountData& owner, const Tables& tables) {
    std::vector<Building> listed;
    std::ranges::copy_if(owner.buildings, std::back_inserter(listed),
                         [&](const Building& each) { return listFor(each) == list; });
    auto describe = [&](const Building& building) {
        const Value& row = tables.building(building.id);
        return Value::map({{"seqKey", building.key},
                           {"ID", building.id},
                           {"Type", row["Object_Type"].toInt()},
                           {"LayerIndex", row["layer"].toInt()},
                           {"EnchantLevel", building.level},
                           {list == VillageList::Basic ? "status" : "State", building.state},
                           {"x_coordinate", building.x},
                           {"y_coordinate", building.y},
                           {"direction", int{building.mirrored}},
                           {"ItemCount", building.stored},
                           {"StartTime", building.start.text()},
                           {"RunTime", building.seconds / double{minute}},
                           {"WorkerID", building.worker}});
    };
    // Only the tiles go without the wrapping that keyedListOf gives.
    return list == VillageList::Tiles ? listOf(listed, describe) : keyedListOf(listed, describe);
}

}  // namespace Server
