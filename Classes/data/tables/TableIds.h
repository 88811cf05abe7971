#pragma once

#include <string_view>

// Rows of the tables that the game's rules know by name. Fields that hold such a number are plain ints, for the tables
// have many rows more.

/// Whose village it is. Resource items, pictures and texts are numbered after it.
namespace Civil {
enum : int { None = 0, Asia = 1, Europe = 2, America = 3 };

/// Its list where a table has one for each; "" for none.
constexpr std::string_view keyOf(int civil) {
    constexpr std::string_view keys[] = {"Asia", "Europe", "America"};
    return civil >= Asia && civil <= America ? keys[civil - Asia] : "";
}
}  // namespace Civil

/// Of army cards.
inline constexpr int lastNormalGrade = 5, firstNobleGrade = 6, titleGrade = 7;

/// Objects of the village map.
namespace Building {
enum : int {
    GoldProduction = 1001,
    FoodProduction = 1002,
    GoldStorage = 1003,
    FoodStorage = 1004,
    Temple = 5001,
    HeroOffice = 5002,
    WorkerHouse = 5003,
    CastleGate = 5004,
    ExplorersCamp = 5005,
    ArmyOffice = 5006,
    Workshop = 5007,
    GuildHall = 5008,
};
}

/// What prices are paid in. Crests and essences have higher numbers.
namespace Resource {
enum : int { Gold = 1, Food = 2, Cash = 3, AsianCrest = 4, EuropeanCrest = 5, AmericanCrest = 6 };

/// A civilisation's own; 0 for none.
constexpr int crestOf(int civil) {
    return civil >= Civil::Asia && civil <= Civil::America ? AsianCrest + civil - Civil::Asia : 0;
}
}  // namespace Resource
