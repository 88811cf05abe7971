/*
 * Turns JSON or ready records into hero, army and equipment cards and enters them in CGlobalData,
 * or in matchData for an opponent. JSON is first read into a card by armyOf or itemOf, and the two
 * own functions then make it the player's. SetArmyData and SetItemData also note the card in
 * stageRewardInfo, while the variants ending in Json skip that step. An opponent's cards are
 * stored as plain values in matchData and do not pass through own.
 */
#include "Classes/net/cases/Loaders.h"

#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Value.h"

// Accepts both forms in which the server sends keyed records and drops the keys: a list with
// elements like {"Key": 1, "Value": A} and a map like {"1": A} both give A.
std::vector<Value> keyedRecords(const Value& list) {
    std::vector<Value> records;
    records.reserve(list.size());
    for (const Value& element : list.items()) records.push_back(element["Value"]);
    for (const auto& [key, member] : list.entries()) records.push_back(member);
    return records;
}

// ---- Heroes

void SetHeroData(CGlobalData& game, CHeroData* hero) {
    // Up to and including tutorial step 514 a hero enters with level 2 and full action points,
    // whatever the record says; from 515 on it keeps its own values. The JSON overload does not
    // make this change.
    constexpr int lastStepOfFirstBattles = 514;
    if (game.tutorialStep <= lastStepOfFirstBattles) {
        hero->level = 2;
        hero->actingPoints = hero->maxActingPoints;
    }
    game.AddHeroCard(hero);
}

// Pairs a slot with the key of the item worn in it. In the map form the slot is the member's name,
// so it is turned from text into a number: {"3": 8801} gives slot 3 with item 8801.
static std::vector<_stEquipmentItemInfo> wornItemsOf(const Value& slots) {
    std::vector<_stEquipmentItemInfo> worn;
    for (const Value& entry : slots.items()) worn.push_back({entry["Key"].toInt(), entry["Value"].toInt64()});
    for (const auto& [slot, itemKey] : slots.entries()) worn.push_back({Value(slot).toInt(), itemKey.toInt64()});
    return worn;
}

void SetHeroData(CGlobalData& game, const Value& json) {
    if (!json.isMap()) return;
    auto hero = make<CHeroData>();
    hero->initData(json["cID"].toInt(), json["lv"].toInt());
    hero->actingPoints = json["ap"].toInt();
    hero->heroKey = json["sk"].toInt64();
    hero->isCurrent = json["sf"].toBool();
    hero->isDefenseHero = json["sd"].toBool();
    // Without a text here the hero keeps the time it was created with.
    if (json["cd"].isText()) hero->lastActingTime = timeOf(json["cd"]);
    hero->equipSlotRecords = wornItemsOf(json["ei"]);
    game.AddHeroCard(hero);
}

// ---- Armies

static void joinTeam(CGlobalData::Team& team, int slot, CArmyData* army) {
    // Slots count from 1, so slot 1 is team[0]. Numbers below 1 or beyond the team's size are
    // ignored, which lets a card without a place pass through. std::ssize keeps the comparison
    // signed.
    if (slot >= 1 && slot <= std::ssize(team)) team[slot - 1] = army;
}

// Puts the card in its teams and in the player's list. The defence slot fills the current and the
// saved team alike, so that both start out equal. Only new cards are noted in the news.
static void own(CGlobalData& game, CArmyData* army, IsNew isNew) {
    joinTeam(game.attackArmySlots, army->attackSlot, army);
    joinTeam(game.defenseArmySlots, army->defenseSlot, army);
    joinTeam(game.savedDefenseArmySlots, army->defenseSlot, army);
    game.AddArmyCard(army);
    if (isNew == IsNew::Yes) game.newsInfo->newArmyKeys.push_back(army->armyKey);
}

// The full path for an army: besides own it fills the reward list, remembers the card as
// lastNobleArmy from firstNobleGrade on, and counts new cards for the quest of their grade. A null
// card or a negative id changes nothing and gives null.
CArmyData* SetArmyData(CGlobalData& game, CArmyData* army, IsNew isNew) {
    if (!army || army->armyId < 0) return nullptr;
    own(game, army, isNew);
    game.stageRewardInfo->armies.push_back(army);
    if (army->grade >= firstNobleGrade) game.lastNobleArmy = army;
    if (isNew == IsNew::Yes) QuestDataManager::getInstance()->addProgressValue(questTypeOfNewArmy(army->grade), 1);
    return army;
}

_stArmyOption SetArmyOptionData(const Value& json) {
    return {.optionType = json["ot"].toInt(), .slotIndex = json["si"].toInt(), .optionValue = json["value"].toInt()};
}

static std::vector<_stArmyOption> armyOptionsOf(const Value& list) {
    std::vector<_stArmyOption> options;
    for (const Value& option : keyedRecords(list)) options.push_back(SetArmyOptionData(option));
    return options;
}

/// Without its options; none when there is no card.
static RefPtr<CArmyData> armyOf(const Value& json) {
    // Besides anything that is no map, a negative id counts as no card, so callers must test for
    // null.
    if (!json.isMap() || json["aID"].toInt() < 0) return nullptr;
    auto army = make<CArmyData>();
    army->initData(json["aID"].toInt(), json["Grade"].toInt(), json["lv"].toInt(), json["Exp"].toInt());
    army->armyKey = json["sk"].toInt64();
    army->attackSlot = json["si"].toInt();
    army->locked = json["lo"].toBool();
    return army;
}

CArmyData* SetArmyData(CGlobalData& game, const Value& json, IsNew isNew) {
    RefPtr<CArmyData> army = armyOf(json);
    if (!army) return nullptr;
    army->guildLent = json["HireAlliance"].toBool();
    army->options = armyOptionsOf(json["opt"]);
    // The local reference ends with this function. The returned pointer is therefore good only as
    // long as the game's own lists hold the card.
    return SetArmyData(game, army.get(), isNew);
}

void SetArmyDataJson(CGlobalData& game, const Value& json, IsNew isNew) {
    RefPtr<CArmyData> army = armyOf(json);
    if (!army) return;
    // Reads the five fixed places "0" to "4", so such a card gets five options even if some are
    // absent from the JSON. armyOptionsOf instead adds one per record found.
    for (const char* slot : {"0", "1", "2", "3", "4"}) army->options.push_back(SetArmyOptionData(json["opt"][slot]));
    // Goes straight to own, so neither the reward list nor lastNobleArmy nor the quest progress
    // changes.
    own(game, army, isNew);
}

// ---- Equipment

static bool own(CGlobalData& game, CEquipItem* item, IsNew isNew) {
    using Quests = CGlobalData::Quests;
    // The news entry is made before the item is registered and does not depend on its success.
    if (isNew == IsNew::Yes) game.newsInfo->newItemKeys.push_back(item->itemKey);
    // New items are passed with Quests::Count and loaded ones with Quests::Ignore. If the call
    // returns false, the item is not added to equipItems.
    if (!game.SetEquipItemInfo(item, isNew == IsNew::Yes ? Quests::Count : Quests::Ignore)) return false;
    game.equipItems.push_back(item);
    return true;
}

CEquipItem* SetItemData(CGlobalData& game, CEquipItem* item, IsNew isNew) {
    if (!item) return nullptr;
    // The reward list gets the item even when own turns it down; the caller sees that case as a
    // null result.
    game.stageRewardInfo->items.push_back(item);
    return own(game, item, isNew) ? item : nullptr;
}

_stItem_option SetItemOptionData(const Value& json) {
    return {.optionType = json["Type"].toInt(),
            .index = json["index"].toInt(),
            .maxValue = json["maxValue"].toInt(),
            .minValue = json["minValue"].toInt()};
}

// Reads an item without testing the JSON, so the callers for the player's own items check for a
// map first.
static RefPtr<CEquipItem> itemOf(const Value& json) {
    auto item = make<CEquipItem>();
    item->initData(json["ID"].toInt(), json["Grade"].toInt(), json["ec"].toInt());
    item->baseValue = json["Value"].toInt();
    item->itemKey = json["ik"].toInt64();
    item->effectValue = json["efv"].toInt();
    item->locked = json["lo"].toBool();
    for (const Value& option : json["Opt"].items()) item->options.push_back(SetItemOptionData(option));
    return item;
}

CEquipItem* SetItemData(CGlobalData& game, const Value& json, IsNew isNew) {
    return json.isMap() ? SetItemData(game, itemOf(json).get(), isNew) : nullptr;
}

void SetItemDataJson(CGlobalData& game, const Value& json, IsNew isNew) {
    // Without SetItemData the reward list stays untouched, but news and quests follow isNew as
    // usual, since own handles them for items.
    if (json.isMap()) own(game, itemOf(json), isNew);
}

// ---- An opponent's cards

static void takeCards(CMatchData& opponent, const Value& json) {
    const Value& hero = json["Hero"];
    opponent.heroId = hero["cID"].toInt();
    opponent.heroLevel = hero["lv"].toInt();
    opponent.heroKey = hero["sk"].toInt64();
    opponent.heroEquips = wornItemsOf(hero["ei"]);

    opponent.armies.clear();
    // The armies are replaced as a whole, in either form that keyedRecords accepts.
    for (const Value& army : keyedRecords(json["Armys"]["armyCardList"]))
        opponent.armies.push_back({.armyId = army["aID"].toInt(),
                                   .grade = army["Grade"].toInt(),
                                   .level = army["lv"].toInt(),
                                   .slot = army["si"].toInt(),
                                   .options = armyOptionsOf(army["opt"])});

    for (const Value& entry : json["euipItemList"].items()) {  // the server's spelling
        _stItemDat& item = opponent.items.emplace_back(_stItemDat::of(*itemOf(entry)));
        // The index sent with an opponent's option is dropped and set to 0.
        for (_stItem_option& option : item.options) option.index = 0;
    }
}

// Fills the existing matchData with the opponent's account, levels and plunder value, then the
// cards, the gate skills and the order of summoning.
void SetMatch(CGlobalData& game, const Value& json) {
    CMatchData& opponent = *game.matchData;
    opponent.accountId = json["AccountID"].toInt64();
    opponent.civil = json["Civil"].toInt();
    opponent.age = json["Age"].toInt();
    opponent.level = json["Level"].toInt();
    opponent.battlePoint = json["BattlePoint"].toInt();
    opponent.wallLevel = json["GateLevel"].toInt();
    opponent.armyOfficeLevel = json["barrackLevel"].toInt();
    opponent.amount = json["PlunderValue"].toInt();
    opponent.name = json["nickName"].text();
    takeCards(opponent, json);

    for (const Value& entry : json["DefenceSkills"].items()) {
        auto skill = make<CGateSkill>();
        skill->skillId = entry["ID"].toInt();
        skill->takeState(entry);
        // Judged after takeState has read the entry: skills that are not in use or have an id
        // below 1 are left out.
        if (skill->useFlag && skill->skillId >= 1) opponent.gateSkills.push_back(skill);
    }
    // The order is read only when the opponent has set one. Otherwise summonOrder is left as it
    // is.
    if (json["isSetDefenseArmyList"].toBool())
        for (const Value& army : json["defenseArmySlotIndexAr"].items()) opponent.summonOrder.push_back(army.toInt());
}
