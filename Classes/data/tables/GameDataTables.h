#pragma once

#include "Classes/data/tables/ArmyRows.h"
#include "Classes/data/tables/EquipRows.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/RecordKey.h"

#include <map>
#include <optional>

/// What getters answer when there is nothing.
inline constinit const Value noRecord;

/// What the files hold. Only `GameDataManager` looks in here.
struct GameDataManager::Tables {
    /// Texts are put in anew after each login, always from the table as it was loaded.
    struct Table {
        Value loaded;
        Value shown;

        void load(Value table) { shown = loaded = std::move(table); }
        const Value& operator[](const char* key) const { return shown[key]; }
        const Value& operator[](const RecordKey& key) const { return shown[key]; }
    };

    Table objects;
    Table acting;
    Table events;
    Table wonders;
    Table extraSlotPrices;
    Table mileage;
    Table rouletteMileage;
    Table packages;

    Table heroes;
    Table heroSkills;
    Table heroEnchants;
    Table heroDefense;

    Table armies;
    Table armyEnchants;
    Table armySkills;
    Table armyOptionTierCosts;
    Table transcendence;
    Table rankSelectCosts;
    Table equipReleasePrices;
    Table equipSlotUnlockPrices;
    Table equipPlusValues;

    Table equipment;
    Table equipEnchants;
    Table equipOptionTierCosts;
    Table resources;
    Table makeResources;
    Table attributes;
    Table weaponOptions;
    Table customizeWeapons;
    Table resourceGuide;
    Table collections;

    Table stages;
    Table tutorial;

    Table quests;
    Table questTypes;
    Table questRewards;
    Table lordQuests;

    Table guild;
    Table guildEmblems;
    Table guildDailyDungeon;
    Table guildRaid;
    Table guildSkills;
    Table guildStoreSkills;
    Table guildGachaItems;

    Table secretItems;
    Table secretItemPrices;
    Table roulette;
    Table attendanceRewards;

    static constexpr int storeTypes = 35;
    std::array<std::vector<int>, storeTypes> storeLists;
    std::vector<int> experience;
    std::vector<stArmyCollectionTable> armyCollectionRows;
    std::map<std::pair<int, int>, int> armyCollectionPlaces;  // by army and grade
    std::vector<stArmyCollectRewardTable> armyCollectRewardRows;

    // Made when somebody asks for them, and again after the tables have changed.
    std::shared_ptr<const ArmyRows> armyRows;
    std::optional<EquipRows> equipRows;
};
