#pragma once

#include "engine/base/Ref.h"

#include <cstdint>
#include <limits>
#include <span>
#include <string>
#include <string_view>

// What a building is, by its id. A rule for several buildings asks here; what only one of them does names that one. Its
// name, prices, times and figures by level stand in the pack's object table.

class CActiveObject;
class CGlobalData;
class CObjectManager;
enum class Lack : int;
enum class VillageStatus : int;

enum class BuildingKind {
    Producer,  // fills a store, which the player collects
    Storage,   // lets the player keep more
    Single,    // the village has one, which the game state points to
    Mystery,   // rituals are held in it
    Statue,
    Decoration,  // also a ground tile
    Other,
};

/// What a building does until the player has its "ActiveLevel". Each does also what stands before it.
enum class BeforeItsLevel {
    Nothing,
    IsAnnounced,  // the pop-up of that level shows it
    IsLocked,     // it has a lock, and neither produces nor offers an upgrade
    RefusesTaps,  // it only tells the level
};

struct BuildingType {
    int id = 0, lastId = id;
    BuildingKind kind = BuildingKind::Other;
    int stores = 0;  // a storage's `Product`
    WeakPtr<CObjectManager> CGlobalData::*single = nullptr;

    BeforeItsLevel beforeItsLevel = BeforeItsLevel::Nothing;
    /// The highest level that the wonder allows. Without one, no balloon offers its upgrade, but for the wonder's own.
    int CActiveObject::*levelCap = nullptr;
    VillageStatus screen{};       // where its own button leads, and the news that it can be used
    bool hasOneLevel = false;     // the player sees no level, and no upgrade
    bool endsUnreported = false;  // the server isn't asked when work on it is over

    /// Producers, storages and single buildings come with the village. The player can sell all others.
    bool belongsToVillage() const { return kind <= BuildingKind::Single; }
    bool hasLevels() const { return belongsToVillage() && !hasOneLevel; }
};

/// One of kind `Other` for an id that the game doesn't know.
const BuildingType& buildingType(int objectId);
/// The highest level that a level of the wonder allows such a building; 0 when it sets none.
int levelCapOf(int objectId, const CActiveObject& wonderLevel);
/// Decorations and single buildings are put up by themselves.
bool isBuiltByVillager(int objectId);
/// In the order in which the village looks after them.
std::span<const BuildingType> buildingTypes();

/// What producers make and storages keep.
struct Product {
    int id = 0;  // a producer's "MakeProduce"

    std::string_view name = "";  // in every language, where one of these texts is missing
    std::string_view nameText = "", storeText = "", storageText = "";

    std::string_view icon = "";         // flies out of the building
    std::string_view balloonIcon = "";  // above a store that is worth collecting
    std::string_view buttonIcon = "";   // on "Collect"
    std::string_view fillEffect = "";   // a storage's

    /// How much more the player can keep: any amount of what needs no storage.
    int64_t (*room)(const CGlobalData& game) = [](const CGlobalData&) { return std::numeric_limits<int64_t>::max(); };
    int withoutStorage = 0;
    Lack fullStorage{};

    /// Books what the server's reply hasn't booked.
    void (*collected)(CGlobalData& game, int amount) = [](CGlobalData&, int) {};

    /// One of its texts, or its name.
    std::string text(std::string_view key) const;
};

/// One without name and pictures for an id that the game doesn't know. It can be collected, and changes nothing here.
const Product& productOf(int id);
