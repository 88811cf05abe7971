/*
 * Fills matchData with an opponent made up on the device. tutMatch sets a fixed one, randomMatch
 * draws one that resembles the player's attacking team, and setTrialDat copies the player's own
 * defence. All three call init first, so nothing of an earlier opponent should remain, and then
 * write into the same match object. The helpers build the armies, the hero, the items and the
 * summon order, and some of them read what an earlier one has put into the match.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/FormationRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/RecordKey.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/base/Random.h"

#include <algorithm>
#include <array>

// Opponents that no server sends.

namespace {

// Both ends are included: between(1, 3) adds 0, 1 or 2 to 1. The last value must not be below the
// first.
int between(int first, int last) { return first + Random::below(last - first + 1); }

void addGateSkill(CMatchData& match, int id, int level) {
    auto skill = make<CGateSkill>();
    skill->skillId = id;
    skill->skillLevel = level;
    skill->skillCount = 1;
    skill->useFlag = true;
    match.gateSkills.push_back(skill);
}

}  // namespace

// ---- The tutorial's first attack

void CGlobalData::tutMatch() {
    CMatchData& match = *matchData;
    match.init();
    match.isLocal = true;
    match.name = "TutorialUser";
    match.civil = civil;
    match.level = 2;
    for (int armyId : {4, 5, 10}) {
        // Slots count from 1 and follow the list, so the armies 4, 5 and 10 stand on 1, 2 and 3.
        int slot = static_cast<int>(match.armies.size()) + 1;
        match.armies.push_back({.armyId = armyId, .level = 1, .slot = slot});
    }
    match.heroId = 2;
    match.heroLevel = 1;
    addGateSkill(match, 1, 1);
    battleInfo->extraValue = 1;
}

// ---- An equal of the player, for the prologue's preview

namespace {

constexpr std::array opponentNames{"Adela", "Bruno", "Chiyo", "Dario", "Elsa", "Felix", "Greta", "Hiro",
                                   "Ines",  "Jonas", "Kaya",  "Liam",  "Mei",  "Nuri",  "Olga",  "Pablo"};

// Goes through the table instead of counting from first to last, so numbers without an army don't
// get in. Both bounds are included.
std::vector<int> armyIds(int first, int last) {
    std::vector<int> ids;
    for (const Value::Entry& army : tables().getArmyAllData().entries()) {
        int id = RecordKey::numberOf(army.key);
        bool isEventCard = id >= 75 && id <= 79;  // there only to be sold, or to level others
        if (id >= first && id <= last && !isEventCard) ids.push_back(id);
    }
    return ids;
}

bool comesInGrade(int armyId, int grade) {
    // The key is filled up to three digits: army 7 is looked up as ID_007.
    const Value& collection = tables().getCollectionData()[RecordKey("ID_%03d", armyId)];
    return std::ranges::any_of(collection["Unit"].items(),
                               [grade](const Value& unit) { return unit["Grade"].toInt() == grade; });
}

/// Takes an army out of the list, if possible one that fits; 0 when none is left.
int draw(std::vector<int>& ids, auto fits) {
    std::vector<int> fitting;
    std::ranges::copy_if(ids, std::back_inserter(fitting), fits);
    // Without a fitting army the whole rest of the list is open to the draw.
    if (fitting.empty()) fitting = ids;
    if (fitting.empty()) return 0;
    int id = Random::pick(fitting);
    // Removing the drawn army keeps it from appearing twice in one team.
    std::erase(ids, id);
    return id;
}

/// As strong as the player's own team: common armies for its first five places, special ones for those behind.
std::vector<_stArmyDat> armiesLike(const CGlobalData::Team& team) {
    constexpr size_t commonPlaces = 5;
    constexpr int firstNoble = 504;
    std::vector<int> common = armyIds(1, 399);
    std::vector<int> special = armyIds(501, 999);

    std::vector<_stArmyDat> armies;
    auto add = [&armies](int slot, int armyId, int grade, int level) {
        // A draw from an empty list gives 0, and the slot then stays without an army.
        if (armyId) armies.push_back({.armyId = armyId, .grade = grade, .level = level, .slot = slot});
    };
    for (size_t place = 0; place < commonPlaces; ++place) {
        const CArmyData* card = team[place];
        // An empty place of the player counts as grade 0 and level 1, so the opponent still gets
        // an army there.
        int grade = card ? card->grade : 0;
        int armyId = draw(common, [grade](int id) { return comesInGrade(id, grade); });
        add(static_cast<int>(place) + 1, armyId, grade, card ? card->level : 1);
    }
    // Behind the common places the slots close up. If the player's place with index 5 is empty and
    // 6 and 7 are filled, the opponent's special armies get the slots 6 and 7, not 7 and 8.
    int slot = commonPlaces;
    for (size_t place = commonPlaces; place < team.size(); ++place) {
        if (!team[place]) continue;
        int armyId = draw(special, [](int) { return true; });
        // Ids from 504 on come in grade 7, those from 501 to 503 in grade 6, and all at level 1.
        add(++slot, armyId, armyId >= firstNoble ? 7 : 6, 1);
    }
    return armies;
}

}  // namespace

void CGlobalData::randomMatch() {
    CMatchData& match = *matchData;
    match.init();
    match.armies = armiesLike(attackArmySlots);
    // An opponent is at least in age 2, even if the player is still in age 1.
    match.age = std::max(age, 2);
    match.civil = between(1, 3);
    match.level = between(1, 12);
    match.battlePoint = between(100, 399);
    match.amount = between(1000, 1999);
    match.wallLevel = GetWallLevel();
    match.armyOfficeLevel = between(1, 7);
    // The random level stands only for a player who has no army office yet.
    if (armyOffice) match.armyOfficeLevel = armyOffice->getOBJ_Level();
    match.name = Random::pick(opponentNames);
    match.heroId = 3;
    match.heroLevel = currentHero ? currentHero->level : 1;
    for (int skill : {1, 2}) addGateSkill(match, skill, between(1, 10));
    match.plunderTime = 60;
    match.wallHP = 99;

    // Drawn outside the match object, so match.init doesn't reset these two.
    opponentVariant1 = between(1, 2);
    opponentVariant2 = between(1, 3);
    battleInfo->extraValue = between(10, 49);
}

// ---- The player's own defence, for practice

namespace {

void takeDefendingArmies(const CGlobalData& game, CMatchData& match) {
    for (size_t place = 0; place < game.defenseArmySlots.size(); ++place) {
        // An empty place is left out of the list, but the others keep their numbers: cards at the
        // indices 0 and 2 get the slots 1 and 3.
        const CArmyData* card = game.defenseArmySlots[place];
        if (!card) continue;
        _stArmyDat& army = match.armies.emplace_back();
        // This assignment replaces the whole record, so the options and the equipment have to be
        // filled in after it.
        army = {.armyId = card->armyId,
                .grade = card->grade,
                .level = card->level,
                .slot = static_cast<int>(place) + 1,
                .titleAwarded = card->titleAwarded};
        army.options = card->options;
        // The two lists may differ in length, and only the places that both have are read.
        for (size_t worn = 0; worn < std::min(card->equipSlotRecords.size(), card->wornItems.size()); ++worn) {
            const CEquipItem* item = card->wornItems[worn];
            // An empty equipment place is passed on too, with the item key 0, so the slot numbers
            // stay complete.
            army.equips.push_back({.slot = static_cast<int>(worn) + 1, .itemKey = item ? item->itemKey : 0});
        }
    }
}

void takeDefendingHero(const CGlobalData& game, CMatchData& match) {
    auto defender = std::ranges::find(game.heroList, game.heroFormation->heroId, &CHeroData::heroId);
    if (defender != game.heroList.end()) match.heroEquips = (*defender)->equipSlotRecords;
    // If the hero set for the defence isn't in the list, the current hero steps in, but without
    // equipment records. With neither, the hero fields stay as init left them.
    if (const CHeroData* hero = defender != game.heroList.end() ? defender->get() : game.currentHero.get()) {
        match.heroId = hero->heroId;
        match.heroLevel = hero->level;
    }
}

/// Once the defenders are known.
void takeTheirItems(const CGlobalData& game, CMatchData& match) {
    auto isWorn = [&](const CEquipItem* item) {
        // Heroes are matched by heroId and armies by armyKey. A value of 0 means no wearer and
        // must not match a hero or card whose number is 0 as well.
        if (item->wearerHeroId > 0 && item->wearerHeroId == match.heroId) return true;
        return item->wearerArmyKey != 0 && std::ranges::any_of(game.defenseArmySlots, [item](const CArmyData* card) {
                   return card && card->armyKey == item->wearerArmyKey;
               });
    };
    for (const CEquipItem* item : game.equipItems)
        if (isWorn(item)) match.items.push_back(_stItemDat::of(*item));
}

void takeSummonOrder(const CGlobalData& game, CMatchData& match) {
    for (int place : game.summonFormation->summonSequence) {
        // The sequence names places from 0, the slots count from 1, and the result holds positions
        // in match.armies. With armies on the slots 1 and 3, the sequence 2, 1, 0 becomes 1, 0,
        // because slot 2 is empty.
        auto army = std::ranges::find(match.armies, place + 1, &_stArmyDat::slot);
        if (army != match.armies.end()) match.summonOrder.push_back(static_cast<int>(army - match.armies.begin()));
    }
}

}  // namespace

void CGlobalData::setTrialDat() {
    CMatchData& match = *matchData;
    match.init();
    match.isLocal = true;
    match.isTrial = true;
    match.name = nickname;
    match.age = age;
    match.civil = civil;
    match.level = level_;
    match.battlePoint = 0;
    match.wallLevel = GetWallLevel();
    // Without the building the level stays as init set it.
    if (armyOffice) match.armyOfficeLevel = armyOffice->getOBJ_Level();
    if (heroOffice) match.heroOfficeLevel = heroOffice->getOBJ_Level();
    match.defenseMode = heroFormation->defenseMode;
    match.plunderTime = heroFormation->plunderTime;
    match.wallHP = heroFormation->wallHP;

    // The order matters: takeTheirItems compares with the heroId that takeDefendingHero sets, and
    // takeSummonOrder searches the armies that takeDefendingArmies has added.
    takeDefendingArmies(*this, match);
    takeDefendingHero(*this, match);
    takeTheirItems(*this, match);
    takeSummonOrder(*this, match);
    // Only skills in use are taken, and as copies, so changes to the match don't reach the
    // player's own gate data.
    for (const auto& skill : gateData->gateSkills)
        if (skill->useFlag) match.gateSkills.push_back(make<CGateSkill>(*skill));
}
