#pragma once

// The numbers by which the war office knows its views, buttons and nodes.

/// Its views. One without a name shows only a background.
enum class OfficeView : int {
    None = -1,

    // ---- Battles
    BattleModeChoice = 34,
    AttackReady = 0,
    FindOpponent = 9,
    UnreportedAttack = 99,
    PvpRanking = 31,
    TimeCrevice = 36,
    StageMapFromAttack = 20,
    StageMap = 21,
    NextStage = 23,
    DefenceBattle = 30,  // the stage map, which goes on to the hunt
    Hunting = 10,
    Exploration = 22,
    DefenceFormation = 32,
    SummonOrder = 33,

    // ---- Armies
    ArmyManager = 2,
    NobleArmyChoice = 28,
    ArmyCollection = 26,
    EquipmentCollection = 27,

    // ---- Heroes, the gate and the workshop
    HeroManager = 1,
    HeroPurchase = 3,
    CastleGate = 8,
    ResourceItemManager = 4,
    ResourceItemProduction = 5,
    ResourceItemCompose = 6,  // these two are panels of the workshop, which sets them itself
    ResourceItemExchange = 35,

    // ---- Guild
    Guild = 11,
    GuildJoin = 12,
    GuildRanking = 13,
    GuildSetup = 14,
    GuildCommunity = 15,
    GuildManager = 16,
    GuildEmblem = 17,
    GuildWarChoice = 18,
    GuildWar = 19,
    GuildRaidChoice = 24,
    GuildRaid = 25,
};

/// What is shown, as far as the back button cares: it goes on from here.
enum class OfficeContent : int {
    Front = 0,  // these two lead out of the office
    Manager = 1,
    HeroChoice = 2,
    Production = 3,
    Compose = 4,
    Exchange = 5,
    GuildJoin = 12,
    GuildRanking = 13,
    GuildSetup = 14,
    GuildManager = 16,
    GuildEmblem = 17,
    GuildWarChoice = 18,
    GuildWar = 19,
    GuildRaid = 25,
    ArmyCollection = 26,
    EquipmentCollection = 27,
    PvpRanking = 31,
    DefenceFormation = 32,
    SummonOrder = 33,
};

/// The tags of its buttons.
enum class OfficeButton : int {
    // ---- From view to view
    Front = 0,
    HeroManager = 1,
    ArmyManager = 2,
    DrawShop = 4,
    ClosePopup = 91,
    Close = 999,
    PvpRanking = 7000,
    GuildWar = 8000,
    GuildRaid = 9000,

    // ---- Teams
    SaveTeam = 10,
    EditTeam = 11,
    HireMercenaries = 12,
    EditHuntingTeam = 13,
    KeepMercenaries = 18,
    CancelMercenaries = 19,
    SaveStageTeam = 103,

    // ---- Plunder
    SearchAgain = 98,
    Attack = 99,

    // ---- Stages
    Hunting = 96,
    StartHunt = 100,
    BackToMapFromAttack = 101,
    BackToMap = 102,
    StartStage = 200,

    // ---- Defence
    DefenceFormation = 52,
    SummonOrder = 53,
    SaveDefence = 54,
    ChooseDefenceHero = 55,
    MockBattle = 56,

    // ---- Armies
    MoveArmy = 65,
    NobleQuestion = 67,
    ChooseNobleClass = 68,
    ArmyClassUp = 69,
    ArmySale = 70,
    PlaceArmy = 71,
    TakeArmyOut = 72,
    ArmyLevelUp = 73,
    ArmyRankUp = 74,
    ConfirmArmySale = 75,
    ConfirmArmyLevelUp = 76,
    ConfirmArmyRankUp = 77,
    ArmyMultiSale = 78,
    ConfirmArmyMultiSale = 79,
    CloseArmyPanel = 92,
    ArmyCollection = 104,
    EquipmentCollection = 10'001,

    // ---- Heroes and the gate
    HeroPurchase = 3,
    HeroUpgrade = 5,
    WallUpgrade = 50,
    ConfirmWallUpgrade = 59,
    ConfirmHeroUpgrade = 60,

    // ---- Equipment
    ItemSale = 80,
    EquipItem = 81,
    UnequipItem = 82,
    ItemLevelUp = 83,
    ItemRankUp = 84,
    ConfirmItemSale = 85,
    ConfirmItemLevelUp = 86,
    ConfirmItemRankUp = 87,
    ItemMultiSale = 88,
    ConfirmItemMultiSale = 89,
    CloseItemPanel = 93,
    OpenEquipSelect = 50'000,
    CloseEquipSelect = 60'000,
    SellItemsAnyway = 70'000,

    // ---- Crafting
    CloseWorkshopPanel = 94,
    WeaponList = 10'000,
    CloseWeaponList = 20'000,
    Customise = 30'000,
    CustomiseList = 40'000,
    CloseCustomise = 80'000,
};

/// Nodes that several views look for.
namespace OfficeTag {
enum : int {
    // On the office.
    Popup = 1000,  // the dark layer
    ScrollShade = 415,
    PopupCompanion = 417,  // goes with the pop-up
    WeaponMaking = 3'000'000,
    // On the dark layer, and on its frame.
    PopupFrame = 1001,
    PopupContent = 1002,
    // On the content layer.
    Hero = 4,
    TeamScreen = 402,  // the attack manager, or the hire of mercenaries
    TeamFrame = 404,
    PopupBackdrop = 1003,  // goes with the pop-up
    WeaponList = 2'000'000,
    Transient = 8'000'000,  // goes as soon as the office begins to close
    // On the list layer.
    ArmyTable = 51,
    ItemTable = 157,
};
}

namespace OfficeZ {
enum : int { Content = 1, List = 5, Panel = 5002, Button = 5003, Title = 5004, Popup = 5005, Alert = 9'000'000 };
}

enum class AttackManagerTab : int { None = 0, Heroes = 1, Armies = 2, Mercenaries = 3 };
