/*
 * Fills the game's data with generated tables and cards, then times four passes over the card
 * list: values as a screen asks for them, values as a battle asks for them, enchant data, and the
 * linking of cards with their equipment. Each benchmark gets the game from gameWithCards, whose
 * first call builds it and whose later calls return the same one. Tables go in before cards, and a
 * card's items before the card is linked. Three passes read through a const pointer; linkEquipment
 * alone writes to the shared game.
 */
#include "Classes/data/tables/CardValues.h"
#include "Classes/data/records/battles/WarCards.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "engine/data/Format.h"

#include <benchmark/benchmark.h>

// What a player's 1,000 army cards are worth, as lists of cards and battles ask for it. It should take less than 2 ms.

namespace {

constexpr int cardCount = 1000;
constexpr int armyCount = 115;
constexpr int itemsPerCard = 3;

void loadTables() {
    Value armies, items;
    for (int id = 1; id <= armyCount; ++id) {
        auto skill = Value::map({{"ID", id}, {"Sk_Name", formatted("The name of skill %d", id)}, {"Sk_Value", 20}});
        Value army = Value::map({{"Contents", formatted("A long text that says what army %d is good for", id)},
                                 {"SkInfo", Value::list({skill, skill, skill, skill, skill})},
                                 {"AttackInfo", Value::list({Value::map({{"action", "attack"}, {"value", id}})})}});
        for (int grade = 0; grade <= 8; ++grade) {
            army.add({"Name"}, formatted("Army %d of grade %d", id, grade));
            army.add({"Status"}, Value::map({{"Attack", id}, {"Armor", id}, {"Hp", 9 * id}, {"CoolTime", 2.5}}));
            army.add({"Levelup"}, Value::map({{"Attack", 3}, {"Armor", 2}, {"Hp", 20}}));
        }
        armies.set(formatted("ID_%03d", id), army);
        // The remainder keeps Location at 0, 1 or 2 (item 115 gets 1), the range of the array that
        // valuesOnScreen indexes by an item's location.
        items.set(formatted("ID_%04d", id), Value::map({{"Location", id % itemsPerCard}, {"Levelup", 5}}));
    }
    Value enchants;
    for (int grade = 0; grade <= 8; ++grade) enchants.set({formatted("%d", grade), "MaxLevel"}, 50);
    Value factors;
    for (const char* wearer : {"Normal", "Nobless"})
        for (const char* stat : {"AP", "DP", "HP", "Option"}) factors.set({wearer, stat}, 1.5);

    auto load = [](const Value& table, TableKind kind) {
        GameDataManager::getInstance()->addDataWithBuf(writePropertyList(table), kind);
    };
    load(Value::map({{"SoldierID", armies}, {"Enchant", enchants}, {"EquipPlusValue", factors}}), TableKind::Armies);
    load(Value::map({{"EquipID", items}}), TableKind::Equipment);
}

CGlobalData* gameWithCards() {
    // The initialiser runs once, before the timed loop of whichever benchmark comes first, so the
    // set-up is in nobody's figure.
    static CGlobalData* withCards = [] {
        loadTables();
        setLogSink([](std::string_view) {});
        for (int key = 1; key <= cardCount; ++key) {
            auto army = make<CArmyData>();
            // Army, grade and level stay within 1 to 115, 0 to 8 and 1 to 60: key 115 gives army
            // 1, grade 7, level 56. The three cycles meet again only after 4,140 keys, so no two
            // of the 1,000 cards have the same combination.
            army->initData(key % armyCount + 1, key % 9, key % 60 + 1);
            army->armyKey = key;
            for (int i = 0; i < 6; ++i) army->options.push_back({.optionType = i, .slotIndex = i, .optionValue = key});
            for (int i = 0; i < itemsPerCard; ++i) {
                // Ten keys are set aside for each card, so that no two items share one: card 7 has
                // 70, 71 and 72.
                int64_t itemKey = key * 10 + i;
                game().AddEquipItem(key % armyCount + 1, CGlobalData::Quests::Ignore, itemKey);
                army->equipSlotRecords.push_back({i + 1, itemKey});
            }
            game().AddArmyCard(army);
            game().SetInitArmyEquipItemSlot(army);
        }
        return &game();
    }();
    return withCards;
}

void valuesOnScreen(benchmark::State& state) {
    const CGlobalData* game = gameWithCards();
    for (auto _ : state)
        for (const auto& army : game->armyList) {
            auto info = game->GetArmyInfo(army->armyId, army->grade, army->level, army->titleAwarded);
            float gains[itemsPerCard] = {};
            for (const auto& item : army->wornItems)
                if (item)
                    gains[item->location] +=
                        static_cast<float>(item->value()) *
                        tables().getArmyEquipPlusValue(armyClassOfCard(army->grade), item->location);
            int options = 0;
            for (const _stArmyOption& option : army->options) options += option.optionValue;
            benchmark::DoNotOptimize(info);
            benchmark::DoNotOptimize(gains);
            benchmark::DoNotOptimize(options);
        }
}

void valuesInBattle(benchmark::State& state) {
    const CGlobalData* game = gameWithCards();
    for (auto _ : state)
        for (const auto& army : game->armyList) {
            _WAR_UNIT_INFO unit;
            unit.armyId = army->armyId;
            unit.level = army->level;
            unit.grade = army->grade;
            // The call gets no card, only its title and first item, so the unit must have its id,
            // level and grade by now.
            game->SetArmyBattleInfo(unit, army->titleAwarded, army->wornItems[0]);
            unit.options = army->options;
            benchmark::DoNotOptimize(unit);
        }
}

void costsOfLevels(benchmark::State& state) {
    const CGlobalData* game = gameWithCards();
    for (auto _ : state)
        for (const auto& army : game->armyList)
            benchmark::DoNotOptimize(game->GetArmyEnchantInfo(army->armyId, army->grade, army->level));
}

void linkEquipment(benchmark::State& state) {
    CGlobalData* game = gameWithCards();
    for (auto _ : state) {
        game->SetInitHeroEquipItemSlot();
        for (const auto& army : game->armyList) game->SetInitArmyEquipItemSlot(army);
    }
}

// One iteration walks the whole list, so a result of 1,500 microseconds means 1.5 for a card.
BENCHMARK(valuesOnScreen)->Unit(benchmark::kMicrosecond);
BENCHMARK(valuesInBattle)->Unit(benchmark::kMicrosecond);
BENCHMARK(costsOfLevels)->Unit(benchmark::kMicrosecond);
BENCHMARK(linkEquipment)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
