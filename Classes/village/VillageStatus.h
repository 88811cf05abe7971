#pragma once

/// What the village is asked to open or to do. Any screen may ask, through `CGlobalData::PushStatus`; the village takes
/// one request a frame.
enum class VillageStatus : int {
    PlaceBuilding = 3,
    BuildingBar = 12,
    BuildingDetail = 15,
    BuildingUpgrade = 16,  // of the selected building
    FindOpponent = 21,
    HeroManager = 23,
    ArmyManager = 24,
    StageMap = 26,
    LevelUp = 40,
    AgeUp = 50,
    NewAge = 51,
    NewBuildings = 96,
    Nothing = 200,
    BackToVillage = 201,
    ClosePopup = 202,
    ShowMap = 203,
    Fire = 210,
    AttackReport = 211,
    Busy = 220,
    ShopCash = 300,
    ShopEvents = 310,
    ResourceItemManager = 350,
};
