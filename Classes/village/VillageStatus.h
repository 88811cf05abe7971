#pragma once

/// What the village is asked to open or to do. Any screen may ask, through `CGlobalData::PushStatus`; the village takes
/// one request a frame. Numbers without a name do nothing.
enum class VillageStatus : int {
    // ---- The map and the selected building
    PlaceBuilding = 3,  // that the shop has just sold
    BuildingWorkBar = 10,
    BuildingBar = 11,
    Ritual = 12,
    BuildingDetail = 15,
    BuildingUpgrade = 16,
    StartPlacement = 900,

    // ---- The village itself
    Nothing = 200,
    BackToVillage = 201,
    ShowMap = 203,
    HideMap = 204,
    ShowMapAgain = 205,
    Fire = 210,
    Busy = 220,
    AgeUp = 50,
    NewAge = 51,
    Battle = 88,

    // ---- These only let the next request in, although a screen is open
    ClosePopup = 202,
    Release7 = 7,
    Release59 = 59,
    Release162 = 162,
    Release901 = 901,
    // These two take the turn of another one, and do nothing with it.
    Skip37 = 37,
    Skip92 = 92,

    // ---- Pop-ups
    LevelUp = 40,
    Quests = 80,
    BattleBook = 81,
    Ranking = 82,
    Mail = 83,
    Friends = 90,
    ActionPointShop = 95,
    NewBuildings = 96,
    DevelopmentQuests = 97,
    LevelUpRewards = 98,
    Guide = 198,
    Settings = 199,
    AttackReport = 211,
    Packages = 371,
    Roulette = 373,

    // ---- Shops
    Shop = 2,  // on the tab that was open last
    ShopCash = 300,
    ShopGold = 301,
    ShopCashPage2 = 302,
    ShopCashPage3 = 303,
    ShopTab3 = 304,
    ShopBuildings = 305,
    ShopTab1 = 306,
    ShopTab2 = 307,
    ShopActionPoints = 308,
    ShopEvents = 310,
    ShopActionPointsShortcut = 100'000,
    MedalShop = 380,

    // ---- Views of the war office
    AttackReady = 20,
    FindOpponent = 21,
    Revenge = 22,
    HeroManager = 23,
    ArmyManager = 24,
    HeroPurchase = 25,
    StageMap = 26,
    Guild = 31,
    CastleGate = 32,
    ResourceItemManager = 350,
    ResourceItemProduction = 351,
    ArmyReturn = 352,
    ItemDisassembly = 353,
    HeroUpgrade = 354,
    HeroManagerShortcut = 355,
    ArmyManagerShortcut = 356,
    Exploration = 357,
    NextStage = 358,
    NobleArmyChoice = 359,
    GuildWarChoice = 360,
    GuildWarReady = 361,
    DefenceBattle = 362,
    GuildRaidChoice = 363,
    GuildRaidReady = 364,
    DefenceFormation = 370,
    TimeCrevice = 372,
    BattleModeChoice = 100'001,
    TimeCreviceShortcut = 100'002,
};
