#include "localserver/wire/VillageLists.h"

#include "localserver/wire/Documents.h"
#include "localserver/world/Tables.h"

#include <algorithm>

namespace Server {

using Stored::Building;

VillageList listFor(const Building& building) {
    if (building.id <= Building::Farm) return VillageList::Production;
    if (building.id <= Building::Granary) return VillageList::Storage;
    if (building.id >= Building::Wonder) return VillageList::Basic;
    return building.id < 3000 ? VillageList::Mystery : VillageList::Tiles;
}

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
    return list == VillageList::Tiles ? listOf(listed, describe) : keyedListOf(listed, describe);
}

}  // namespace Server
