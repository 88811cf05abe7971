/*
 * Gathers what a battle needs in battleInfo: the field, the limits set by the offices, the
 * player's armies, the enemy and the hero. goAttack does this in one pass and reads stageInfo,
 * matchData and attackArmySlots, so these must be filled before it is called; goExploreStage fills
 * stageInfo itself and then hands over. The enemy comes from matchData, a boss id or stageInfo,
 * depending on the mode. Hired mercenaries are kept in the device's settings between sessions and
 * are paid for when a battle against a player is set up.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/app/GameStatus.h"
#include "Classes/data/records/PlainRecords.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "engine/services/Settings.h"

#include <algorithm>
#include <array>

// ---- Setting up a battle

namespace {

struct BattleField {
    BattleMode mode;
    int timeLimit;
    int mapSize;
    int guildScore;
};
// Marks a field whose size is drawn from mapSizes for each battle.
constexpr int anyMapSize = -1;
constexpr std::array mapSizes{2000, 2800, 3600};
/// Stages bring their own.
constexpr BattleField battleFields[] = {
    {BattleMode::Player, 180, anyMapSize, 6},        {BattleMode::Player1, 180, anyMapSize, 0},
    {BattleMode::PlayerWithoutReport, 180, 2800, 6}, {BattleMode::GuildWar, 600, 2560, 0},
    {BattleMode::GuildRaid, 300, 2560, 0},           {BattleMode::TutorialPreview, 180, 3280, 0},
};

// Stages and the time crevice take their field from the stage record, other modes from the table
// above. The guild score is taken from the record for stages alone.
void setBattleField(CBattleInfo& battle, const CStageInfo& stage) {
    if (isStage(battle.battleMode) || battle.battleMode == BattleMode::TimeCrevice) {
        battle.timeLimit = stage.timeAttack;
        battle.mapSize = stage.mapSize;
        if (isStage(battle.battleMode)) battle.guildScore = stage.needActivePoint;
        return;
    }
    auto field = std::ranges::find(battleFields, battle.battleMode, &BattleField::mode);
    // A mode without an entry keeps what init() has set.
    if (field == std::end(battleFields)) return;
    battle.timeLimit = field->timeLimit;
    // A Player battle gets 2000, 2800 or 3600 at random, a GuildWar battle 2560 each time.
    battle.mapSize = field->mapSize == anyMapSize ? Random::pick(mapSizes) : field->mapSize;
    battle.guildScore = field->guildScore;
}

/// The opponent's item that is made for one army alone, among those that a card wears; the last one counts. The unit
/// keeps the keys of all.
RefPtr<CEquipItem> wearItems(_WAR_UNIT_INFO& unit, const std::vector<_stEquipmentItemInfo>& equips,
                             const CMatchData& match) {
    RefPtr<CEquipItem> unique;
    // Stops at the shorter of the two lists, so further equipment records are ignored.
    for (size_t i = 0; i < std::min(equips.size(), unit.itemKeys.size()); ++i) {
        // The key is kept even if no item can be made from it.
        unit.itemKeys[i] = equips[i].itemKey;
        RefPtr<CEquipItem> item = match.makeItem(equips[i].itemKey);
        if (item && item->uniqueArmyId > 0) unique = item;
    }
    return unique;
}

// SetArmyBattleInfo reads these three fields, so a unit starts here and gets its strength
// afterwards.
_WAR_UNIT_INFO unitOf(int armyId, int grade, int level) {
    _WAR_UNIT_INFO unit;
    unit.armyId = armyId;
    unit.grade = grade;
    unit.level = std::max(level, 1);
    return unit;
}

// At level 1 no growth is added, so a boss fights with the plain values of grade 6.
_WAR_UNIT_INFO boss(int armyId) {
    _WAR_UNIT_INFO unit = unitOf(armyId, 6, 1);
    game().SetArmyBattleInfo(unit);
    return unit;
}

std::vector<_WAR_UNIT_INFO> armiesOf(const CGlobalData::Team& team, const CMatchData& match) {
    std::vector<_WAR_UNIT_INFO> armies;
    for (CArmyData* card : team) {
        if (!card) continue;
        _WAR_UNIT_INFO unit = unitOf(card->armyId, card->grade, card->level);
        RefPtr<CEquipItem> unique = card->wornItems[0].get();
        // A card that the guild data knows gets no link to the card itself. Its items are made
        // from the keys in its equipment records instead, and one made for a single army replaces
        // the item from the first slot.
        if (!GuildLayer::CGuildDataManager::getInstance()->findGuildArmyData(card))
            unit.card = card;
        else if (RefPtr<CEquipItem> borrowed = wearItems(unit, card->equipSlotRecords, match))
            unique = borrowed;
        game().SetArmyBattleInfo(unit, card->titleAwarded, unique);
        unit.options = card->options;
        armies.push_back(std::move(unit));
    }
    return armies;
}

std::vector<_WAR_UNIT_INFO> armiesOf(const CMatchData& match) {
    std::vector<_WAR_UNIT_INFO> armies;
    // At most ten armies are read, and places without an army id are skipped, so positions in the
    // result can differ from those in the match.
    for (size_t i = 0; i < std::min<size_t>(match.armies.size(), 10); ++i) {
        const _stArmyDat& card = match.armies[i];
        if (card.armyId <= 0) continue;
        _WAR_UNIT_INFO unit = unitOf(card.armyId, card.grade, card.level);
        RefPtr<CEquipItem> unique = wearItems(unit, card.equips, match);
        game().SetArmyBattleInfo(unit, card.titleAwarded, unique);
        unit.options = card.options;
        armies.push_back(std::move(unit));
    }
    return armies;
}

// The opponent is led either by a hero or, with showUnit, by an army unit; the other one is left
// as it was. Gate skills get their values written into the match data itself.
void setMatchedOpponent(CBattleInfo& battle, const CMatchData& match) {
    battle.enemyArmies = armiesOf(match);
    for (CGateSkill* skill : match.gateSkills) game().SetGateBattleInfo(skill);
    if (!match.showUnit) {
        if (match.heroId > 0) battle.enemyHero = game().GetBattleHeroInfo(match.heroId, match.heroLevel);
    } else if (match.unitId > 1) {
        battle.enemyUnit = unitOf(match.unitId, match.unitGrade, match.unitLevel);
        game().SetArmyBattleInfo(battle.enemyUnit);
        battle.enemyUnit.options = match.unitOptions;
    }
}

constexpr size_t mercenarySlots = 3;

// Slot 0 is stored under KM_MREC_SLOT_0 and KM_MREC_COUNT_0. With other key names, mercenaries
// saved on a device would no longer be found.
std::string slotKey(size_t slot) { return formatted("KM_MREC_SLOT_%d", slot); }
std::string costKey(size_t slot) { return formatted("KM_MREC_COUNT_%d", slot); }

/// The price comes from this device's own settings, where anybody may have changed it.
bool canPayMercenary(const CGlobalData& game, int cost) {
    return cost > 0 && game.GetResource(Resource::crestOf(game.civil)) >= cost;
}

/// They come along for practice too, but for nothing.
void payMercenaries(CGlobalData& game) {
    // Each mercenary is checked right before it joins, and one that cannot be paid for stays
    // behind while the next is still tried. In practice nothing is taken, so each price is held
    // against the whole stock.
    int crest = Resource::crestOf(game.civil);
    for (const CArmyData* mercenary : game.hiredMercenaries) {
        if (!canPayMercenary(game, mercenary->mercenaryCost)) continue;
        game.battleInfo->mercenaries.push_back(mercenary->armyId);
        if (game.matchData->isTrial) continue;
        CWebClient::getInstance()->BuyBattleSkill(crest, mercenary->mercenaryCost);
        game.UseResource(crest, mercenary->mercenaryCost);
    }
}

}  // namespace

void CGlobalData::goAttack(BattleMode mode) {
    battleInfo->init();
    battleInfo->battleMode = mode;
    setBattleField(*battleInfo, *stageInfo);
    // A practice flag left from an earlier match must not carry over into these modes.
    if (isStage(mode) || isGuildBattle(mode)) matchData->isTrial = false;
    if (isAgainstPlayer(mode) || isGuildBattle(mode)) {
        battleInfo->opponentVariant1 = opponentVariant1;
        battleInfo->opponentVariant2 = opponentVariant2;
    }

    battleInfo->wallLevel = GetWallLevel();
    // Both sides are read from the same office, with the player's level and the opponent's.
    // Without the office, the values from init() stay.
    if (armyOffice) {
        battleInfo->armyCost = armyOffice->getOBJ_ArmyCost(armyOffice->getOBJ_Level());
        battleInfo->enemyArmyCost = armyOffice->getOBJ_ArmyCost(matchData->armyOfficeLevel);
    }
    if (heroOffice) {
        battleInfo->leadership = heroOffice->getOBJ_HeroLeaderShip(heroOffice->getOBJ_Level());
        battleInfo->enemyLeadership = heroOffice->getOBJ_HeroLeaderShip(matchData->heroOfficeLevel);
    }

    battleInfo->armies = armiesOf(attackArmySlots, *matchData);
    constexpr int raidBoss = 1505;
    if (isAgainstPlayer(mode)) {
        setMatchedOpponent(*battleInfo, *matchData);
        payMercenaries(*this);
    } else if (isGuildBattle(mode)) {
        battleInfo->enemyArmies = {
            boss(mode == BattleMode::GuildWar ? GuildDailyDungeon::getCurrentStageBossID() : raidBoss)};
    } else {
        // The remaining modes, not just stages, fight the units of the stage record.
        battleInfo->enemyArmies = stageInfo->enemyUnits;
    }

    // Without this return, SetSlotToHero would create a hero for an empty list.
    if (heroList.empty()) return;
    // The hero's values are read last, as SetSlotToHero decides who the current hero is.
    SetInitHeroEquipItemSlot();
    SetSlotToHero();
    battleInfo->hero = GetBattleHeroInfo(currentHero->heroId, currentHero->level);
}

// An unknown stage changes nothing. stageInfo must be set before goAttack, which takes the field
// and the enemies from it.
void CGlobalData::goExploreStage(int chapter, int stage) {
    const Value& entry = tables().getStageDestory(chapter, stage);
    if (entry.empty()) return;
    stageInfo->setStage(entry);
    if (stageInfo->enemyUnits.empty()) return;
    goAttack(BattleMode::Stage);
    GameStatus = G_STATUS_GO_BATTLE;
}

// ---- Mercenaries, paid for in the crests of the player's civilisation

void CGlobalData::setMercSaveCache() const {
    // Empty slots are written as 0, so that a shorter list leaves no mercenary of a longer one
    // behind.
    for (size_t slot = 0; slot < mercenarySlots; ++slot) {
        const CArmyData* mercenary = slot < hiredMercenaries.size() ? hiredMercenaries[slot].get() : nullptr;
        Settings::set(slotKey(slot), mercenary ? mercenary->armyId : 0);
        Settings::set(costKey(slot), mercenary ? mercenary->mercenaryCost : 0);
    }
    Settings::flush();
}

void CGlobalData::setMercLoadCache() {
    hiredMercenaries.clear();
    for (size_t slot = 0; slot < mercenarySlots; ++slot) {
        int armyId = Settings::getInt(slotKey(slot));
        int cost = Settings::getInt(costKey(slot));
        // Each price is checked on its own here; whether they can be paid together shows in
        // payMercenaries. A skipped slot leaves no gap, so slots 0 and 2 come back as entries 0
        // and 1.
        if (armyId <= 0 || !canPayMercenary(*this, cost)) continue;
        auto mercenary = make<CArmyData>();
        mercenary->initData(armyId);
        mercenary->mercenaryCost = cost;
        hiredMercenaries.push_back(mercenary);
    }
}

// ---- The battle log

void CGlobalData::SetInitBattleLog(const _stBATTLE_LOG& record) {
    auto log = make<CBattleLogData>();
    log->state = record.state;
    log->attackerName = record.name;
    log->plunderValue = record.amount;
    log->emoticonId = record.emoticonId;
    log->battleTime = record.time;
    battleLogs.push_back(log);
}
