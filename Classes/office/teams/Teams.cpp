/*
 * Keeps the attack and the defence team in step with the slot numbers that the cards carry
 * themselves. Single changes go through put, which updates both sides at once; restoring a whole
 * team replaces the slots and then calls renumber. The teams and their saved copies are shared
 * state in game(), so a backup has to come before the restore that relies on it.
 */
#include "Classes/office/teams/Teams.h"

#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/FormationRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/replies/Dispatch.h"
#include "Classes/office/kelMorOfficeLayer.h"

#include <algorithm>

namespace Office {

namespace {

using enum TeamKind;

int& slotNumberOf(CArmyData& card, TeamKind team) { return team == Attack ? card.attackSlot : card.defenseSlot; }

/// -1 for a card that is not in the team.
int slotOf(const CArmyData* card, TeamKind team) {
    const CGlobalData::Team& slots = slotsOf(team);
    auto found = std::ranges::find(slots, card, &WeakPtr<CArmyData>::get);
    // The test for null is needed because a search for null would find the first empty slot.
    return card && found != slots.end() ? static_cast<int>(found - slots.begin()) : -1;
}

// Cards count their slots from 1 and use 0 for none, so slot 0 is stored as 1. The leaving card is
// cleared first, which also leaves the right number when the same card is put back.
void put(CArmyData* card, int slot, TeamKind team) {
    if (CArmyData* leaving = slotsOf(team)[slot]) slotNumberOf(*leaving, team) = 0;
    slotsOf(team)[slot] = card;
    if (card) slotNumberOf(*card, team) = slot + 1;
}

void renumber(TeamKind team) {
    // A card outside the team gets -1 + 1 = 0.
    for (CArmyData* card : game().armyList) slotNumberOf(*card, team) = slotOf(card, team) + 1;
    for (CGuildArmyData* lent : game().guildArmyList) slotNumberOf(*lent->army, team) = slotOf(lent->army, team) + 1;
}

void copy(const CHeroFormationInfo& from, CHeroFormationInfo& to) {
    to.heroId = from.heroId;
    to.plunderTime = from.plunderTime;
    to.wallHP = from.wallHP;
    to.defenseMode = from.defenseMode;
}

bool refuse(std::string_view textKey) {
    notice(textKey);
    return false;
}

}  // namespace

TeamKind editedTeam() { return office().viewId == OfficeView::DefenceFormation ? Defence : Attack; }

CGlobalData::Team& slotsOf(TeamKind team) { return team == Attack ? game().attackArmySlots : game().defenseArmySlots; }

const CGlobalData::OpenSlots& openSlotsOf(TeamKind team) {
    return team == Attack ? game().attackSlotOpen : game().defenseSlotOpen;
}

int firstSlotFor(const CArmyData& card) {
    constexpr int firstNoble = 501, lastNoble = 549;
    // Both ends belong to the nobles: 501 and 549 give slot 5, while 500 and 550 give slot 0.
    return card.armyId >= firstNoble && card.armyId <= lastNoble ? slotsPerRow : 0;
}

bool isFindArmySlot(const CArmyData* card, TeamKind team) { return slotOf(card, team) >= 0; }

bool hasSameArmy(const CArmyData& card, TeamKind team) {
    return std::ranges::any_of(slotsOf(team), [&](const CArmyData* other) {
        return other && other->armyId == card.armyId && other->grade == card.grade;
    });
}

bool setFindEquipArmySlot(CArmyData* card, TeamKind team) {
    if (!card) return false;
    // The refusals come before the search, so a card that may not join causes a notice even when
    // its row is full. A full row by itself gives false without one.
    if (hasSameArmy(*card, team)) return refuse("kelMorOfficeLayer_215");
    const auto* guild = GuildLayer::CGuildDataManager::getInstance();
    if (guild->findGuildArmyData(card) && guild->findEquipGuildArmyData()) return refuse("kelMorOfficeLayer_130");

    for (int first = firstSlotFor(*card), slot = first; slot < first + slotsPerRow; ++slot) {
        if (!openSlotsOf(team)[slot] || slotsOf(team)[slot]) continue;
        put(card, slot, team);
        return true;
    }
    return false;
}

void emptyArmySlot(int slot, TeamKind team) {
    put(nullptr, slot, team);
    // Only defenders have a place in the summon order, which is closed up again after one is
    // released.
    if (team == Attack) return;
    game().summonFormation->releaseSummonSequence(slot);
    game().summonFormation->resortSummonSequence();
}

void updateServerSlotArmys() {
    // From here on restoreAttackTeam goes back to the team as it is sent now.
    backUpAttackTeam();
    CWebClient::ask(&game(), [](int result) {
        if (result != 0) drawFailRecvPopup();
    })->updateArmyTeamInfo();
}

void setEquipArmySlot(CArmyData* card, int slot) {
    CArmyData* other = game().attackArmySlots[slot];
    if (!card || card == other) return;
    int oldSlot = slotOf(card, Attack);
    // Must come before the swap. Were the card still in its old slot, putting the other one there
    // would treat it as leaving and set its new number to 0. With the card in slot 2 and the other
    // in slot 0, the numbers end as 1 and 3.
    if (oldSlot >= 0) put(nullptr, oldSlot, Attack);
    put(card, slot, Attack);
    if (other && oldSlot >= 0) {
        put(other, oldSlot, Attack);
        return CWebClient::getInstance()->ExchangeArmySlot(card, other);
    }
    if (other) other->updateArmy();
    card->updateArmy();
}

void setUnEquipArmySlot(CArmyData* card, TeamKind team) {
    // Without this, a card outside the team would lead to slot -1.
    if (!isFindArmySlot(card, team)) return;
    emptyArmySlot(slotOf(card, team), team);
    card->updateArmy();
}

void backUpAttackTeam() {
    game().savedAttackArmySlots = game().attackArmySlots;
    game().savedAttackSlotOpen = game().attackSlotOpen;
}

void restoreAttackTeam() {
    game().attackArmySlots = game().savedAttackArmySlots;
    game().attackSlotOpen = game().savedAttackSlotOpen;
    // The assignment above changes the slots but not the cards, whose numbers would still tell of
    // the dropped team.
    renumber(Attack);
}

void restoreDefence() {
    game().defenseArmySlots = game().savedDefenseArmySlots;
    game().defenseSlotOpen = game().savedDefenseSlotOpen;
    renumber(Defence);
    // Comes before the loop over the heroes, which compares with the hero restored here.
    copy(*game().savedHeroFormation, *game().heroFormation);
    game().summonFormation->summonSequence = game().savedSummonFormation->summonSequence;
    for (CHeroData* hero : game().heroList) hero->isDefenseHero = hero->heroId == game().heroFormation->heroId;
}

bool isDefenceChanged() {
    constexpr auto card = &WeakPtr<CArmyData>::get;
    // Cards are compared by identity, slot by slot, so two defenders that trade places count as a
    // change.
    return !(*game().heroFormation == *game().savedHeroFormation) ||
           !std::ranges::equal(game().defenseArmySlots, game().savedDefenseArmySlots, {}, card, card);
}

}  // namespace Office
