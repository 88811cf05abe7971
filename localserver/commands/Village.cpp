#include "localserver/commands/Commands.h"

#include "localserver/wire/Documents.h"
#include "localserver/wire/VillageLists.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

// ---- What the game loads

Value buildings(VillageList list, const World& world) { return documentOf(list, world.account, world.tables); }

Answer listBasicBuildings(const Question&, World& world) {
    return document({{"objectList", Value::map({{"dicList", buildings(VillageList::Basic, world)}})}});
}

Answer listProducers(const Question&, World& world) {
    return document({{"list", Value::map({{"productionList", buildings(VillageList::Production, world)}})}});
}

Answer listStorages(const Question&, World& world) {
    return document({{"list", Value::map({{"storageList", buildings(VillageList::Storage, world)}})}});
}

Answer listMysteries(const Question&, World& world) {
    return document({{"list", Value::map({{"misteryList", buildings(VillageList::Mystery, world)}})}});
}

Answer listTiles(const Question&, World& world) {
    std::vector<Packed> tiles;
    for (const Building& tile : world.account.buildings) {
        if (listFor(tile) != VillageList::Tiles) continue;
        int layer = world.tables.building(tile.id)["layer"].toInt();
        tiles.push_back(Packed().i64(tile.key).i16(tile.id).u8(tile.mirrored).i16(tile.x).i16(tile.y).u8(layer));
    }
    return Packed().i16(std::ssize(tiles)).all(tiles);
}

Answer listVillagers(const Question&, World& world) {
    auto describe = [&](int64_t villager) {
        const Building* workplace = findBy(world.account.buildings, &Building::worker, villager);
        return Value::map(
            {{"workerIndex", villager}, {"objectIndex", workplace ? workplace->key : 0}, {"exploreIndex", 0}});
    };
    return document({{"workerList", keyedListOf(world.account.villagers, describe)}});
}

Answer tellGiftBox(const Question&, World& world) {
    return Packed().time(world.account.giftBox.start).time(world.account.giftBox.end);
}

/// Its gift goes to the mail box, and the next one comes some hours later.
Answer openGiftBox(const Question&, World& world) {
    Period& box = world.account.giftBox;
    if (world.now < box.start || world.now > box.end) return refused();
    bool isCash = world.dice.chance(20);
    const Mail& gift = world.account.send({.gift = isCash ? Mail::Cash : Mail::Gold,
                                           .amount = world.dice.between(1, 5) * (isCash ? 2 : 500),
                                           .title = "A villager's find",
                                           .message = "It lay by the roadside."});
    box.start = world.now + world.dice.between(3, 6) * hour;
    box.end = box.start + hour;
    return Packed().put(gift).time(box.start).time(box.end);
}

Answer listBurningTimes(const Question&, World& world) {
    std::vector<Packed> events;
    for (const auto& [kind, percent, period] : world.account.burningTimes)
        if (period.end > world.now)
            events.push_back(Packed().u8(kind).i32(percent).time(period.start).time(period.end));
    return Packed().counted(events);
}

}  // namespace

const CommandTable villageCommands = {
    {"GetBasicObjectList", Document, "", listBasicBuildings},
    {"GetProductionBuilding", Document, "", listProducers},
    {"GetStorage", Document, "", listStorages},
    {"GetMistery", Document, "", listMysteries},
    {"GetTile", Record, "0", listTiles},
    {"GetWorkerList", Document, "", listVillagers},
    {"GetTreasureBoxInfo", Record, "0", tellGiftBox},
    {"GetHotTimeEventList", Record, "0", listBurningTimes},
    {"GetAllObject", Document, ""},

    {"BuildObject", Document,
     "cost costType direction id layerIndex needTime objectType workerID x_coordinate y_coordinate"},
    {"ReqBuildObject", Document, "enchaantLevel needTime objectID objectType seqKey workerID"},
    {"EnchantObject", Record, "type:u8 key:i64 id:i16 level:u8 worker:i64 seconds:i32"},
    {"CompleteEnchantObject", Record, "type:u8 key:i64 worker:i64 completion:u8"},
    {"SellObject", Document, "objectType sellValue seqID"},
    {"BuyWorkerHouse", Document, "costCash mailKey"},
    {"ProductionStart", Document, "objectKey productionType runTime"},
    {"ProductionComplete", Record, "key:i64"},
    {"MisteryRitual", Record, "key:i64 worker:i64"},
    {"CompleteMisteryRitual", Record, "cancelled:u8 paid:u8 key:i64"},
    {"OpenTreasureBox", Record, "0", openGiftBox},

    {"UpdateBasicObject", Document,
     "basicObject{EnchantLevel ID LayerIndex RunTime StartTime:time Type direction seqKey WorkerID x_coordinate "
     "y_coordinate}"},
    {"UpdateProductionBuilding", Document,
     "production{EnchantLevel ID ItemCount LayerIndex Level RunTime StartTime:time State Type WorkerID direction "
     "seqKey x_coordinate y_coordinate}"},
    {"UpdateStorage", Document,
     "storage{EnchantLevel ID LayerIndex Level MaxValue RunTime StartTime:time State StorageValue Type WorkerID "
     "direction seqKey x_coordinate y_coordinate}"},
    {"UpdateMistery", Document,
     "mistery{EnchantLevel ID LayerIndex RunTime StartTime:time direction seqKey x_coordinate y_coordinate State Type "
     "WorkerID}"},
    {"UpdateTile", Record, "key:i64 id:i16 mirrored:u8 x:i16 y:i16 layer:u8"},
};

}  // namespace Server
