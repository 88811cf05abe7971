/*
 * Answers questions about buildings and products from two constant tables, so that a new rule is
 * mostly a new field in a row. Lookups go by id and return references to static data, which stay
 * valid for the whole run. An id without a row gets a default entry instead of null, so callers
 * can read its fields at once. Pointers to members link the rows to the game state and to the
 * wonder's level without holding any object.
 */
#include "Classes/village/buildings/BuildingTypes.h"

#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/state/VillageChest.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/VillageStatus.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"

#include <algorithm>

using enum BeforeItsLevel;
using enum BuildingKind;

// A row names only what differs from the defaults in `BuildingType`; without `lastId` it stands
// for the single `id`. The order is visible outside through `buildingTypes`, so moving a row
// changes the order in which the village goes through them.
static constexpr BuildingType types[] = {
    {.id = Building::Temple, .kind = Single, .single = &CGlobalData::temple},
    {.id = Building::HeroOffice,
     .kind = Single,
     .single = &CGlobalData::heroOffice,
     .beforeItsLevel = IsLocked,
     .levelCap = &CActiveObject::heroLevel,
     .screen = VillageStatus::HeroManager},
    {.id = Building::ArmyOffice,
     .kind = Single,
     .single = &CGlobalData::armyOffice,
     .levelCap = &CActiveObject::soldierLevel,
     .screen = VillageStatus::ArmyManager},
    {.id = Building::Workshop,
     .kind = Single,
     .single = &CGlobalData::workshop,
     .beforeItsLevel = RefusesTaps,
     .screen = VillageStatus::ResourceItemManager,
     .hasOneLevel = true},
    {.id = Building::GuildHall,
     .kind = Single,
     .single = &CGlobalData::guildHall,
     .beforeItsLevel = RefusesTaps,
     .screen = VillageStatus::Guild,
     .hasOneLevel = true},
    {.id = Building::ExplorersCamp,
     .kind = Single,
     .single = &CGlobalData::explorersCamp,
     .screen = VillageStatus::Exploration,
     .hasOneLevel = true,
     .endsUnreported = true},
    {.id = Building::WorkerHouse, .kind = Single, .single = &CGlobalData::workerHouse, .endsUnreported = true},

    {.id = Building::GoldProduction,
     .kind = Producer,
     .beforeItsLevel = RefusesTaps,
     .levelCap = &CActiveObject::goldBuildingLevel},
    {.id = Building::FoodProduction,
     .kind = Producer,
     .beforeItsLevel = RefusesTaps,
     .levelCap = &CActiveObject::foodBuildingLevel},
    {.id = Building::GoldStorage,
     .kind = Storage,
     .stores = Resource::Gold,
     .beforeItsLevel = RefusesTaps,
     .levelCap = &CActiveObject::goldStoreLevel},
    {.id = Building::FoodStorage,
     .kind = Storage,
     .stores = Resource::Food,
     .beforeItsLevel = RefusesTaps,
     .levelCap = &CActiveObject::foodStoreLevel},

    {.id = 2001, .lastId = 2999, .kind = Mystery},
    {.id = 3001, .lastId = 3999, .kind = Statue},
    {.id = 4001, .lastId = 4999, .kind = Decoration},
    // It stands in the wall, not on the map.
    {.id = Building::CastleGate, .beforeItsLevel = IsAnnounced, .screen = VillageStatus::CastleGate},
};

// Checked while compiling: a `Single` row that forgets its pointer, or a `Storage` row without a
// product, doesn't build. The reverse holds too, so no other kind may set these fields.
static_assert(std::ranges::all_of(types,
                                  [](const BuildingType& type) {
                                      return (type.kind == Single) == (type.single != nullptr) &&
                                             (type.kind == Storage) == (type.stores > 0);
                                  }),
              "The game state points to each single building, and each storage stores something.");

std::span<const BuildingType> buildingTypes() { return types; }

const BuildingType& buildingType(int objectId) {
    static constexpr BuildingType unknown;
    // Both ends of the range belong to it, and the first matching row wins, so ranges shouldn't
    // overlap. 2500 finds the `Mystery` row; 5000 lies outside the number ranges of statues and
    // decorations.
    const auto* found = std::ranges::find_if(
        types, [objectId](const BuildingType& type) { return objectId >= type.id && objectId <= type.lastId; });
    return found == std::end(types) ? unknown : *found;
}

int levelCapOf(int objectId, const CActiveObject& wonderLevel) {
    // The row says which field of the wonder's level holds the cap, and `.*` reads it from the
    // object passed in. A result of 0 therefore means "no cap set" as well as a cap of 0.
    auto cap = buildingType(objectId).levelCap;
    return cap ? wonderLevel.*cap : 0;
}

// Both limits are excluded: 1001 and 3999 need a villager, 1000 and 4000 don't. Mysteries and
// statues fall inside, decorations from 4001 on outside.
bool isBuiltByVillager(int objectId) { return objectId > 1000 && objectId < 4000; }

// ---- Products

static constexpr Product products[] = {
    {.id = Resource::Gold,
     .nameText = "CGameUtil_012",
     .storeText = "kelMorInfoLayer_008",
     .storageText = "kelMorInfoLayer_011",
     .icon = "ui_main_icon_gold.png",
     .balloonIcon = "ui_balloon_gold.png",
     .buttonIcon = "btn-icon-gold.png",
     .fillEffect = "gold_storage_fill",
     .room = [](const CGlobalData& game) { return game.getMaxGold() - game.GetGold(); },
     .withoutStorage = VillageChest::gold,
     .fullStorage = Lack::GoldStorage,
     .collected =
         [](CGlobalData&, int amount) {
             // Only the quest's count moves here, not the gold itself. Food, in contrast, is added
             // to the player's stock by its row.
             QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::GoldGained, amount);
         }},
    {.id = Resource::Food,
     .name = "Food",
     .icon = "ui_main_icon_food.png",
     .balloonIcon = "ui_balloon_food.png",
     .buttonIcon = "btn-icon-food.png",
     .fillEffect = "food_storage_fill",
     .room = [](const CGlobalData& game) { return game.getMaxFood() - game.GetFood(); },
     .withoutStorage = VillageChest::food,
     .fullStorage = Lack::FoodStorage,
     .collected = [](CGlobalData& game, int amount) { game.AddFood(amount); }},
};

const Product& productOf(int id) {
    static constexpr Product unknown;
    const auto* found = std::ranges::find(products, id, &Product::id);
    if (found != std::end(products)) return *found;
    // Reached only when no row has the id, so each lookup of an unknown product is reported, and
    // the caller still gets an entry whose functions can be called.
    reportMissing("product", std::to_string(id));
    return unknown;
}

// The key is one of the product's own text fields. Food leaves them all empty and so shows "Food"
// everywhere.
std::string Product::text(std::string_view key) const { return key.empty() ? std::string(name) : localizable(key); }
