#pragma once

#include "Classes/data/state/CGlobalData.h"

// The rules of the attack team and the defence team. Slots count from 0 here; the first five take ordinary armies, the
// others nobles. A card's own slot number always follows its slot. Nothing here draws.

namespace Office {

enum class TeamKind { Attack, Defence };
inline constexpr int slotsPerRow = 5;

/// The one that the office's view is about.
TeamKind editedTeam();
CGlobalData::Team& slotsOf(TeamKind team);
const CGlobalData::OpenSlots& openSlotsOf(TeamKind team);
/// Of the row that the card belongs in.
int firstSlotFor(const CArmyData& card);

bool isFindArmySlot(const CArmyData* card, TeamKind team);
/// Whether the team has this army at this grade already, which it may have only once.
bool hasSameArmy(const CArmyData& card, TeamKind team);

// ---- Changes that the server hears of later, with the whole team

/// Into the first free slot of its row. False when there is none, or after a notice when it may not join.
bool setFindEquipArmySlot(CArmyData* card, TeamKind team);
/// A defender leaves the summon order too.
void emptyArmySlot(int slot, TeamKind team);
void updateServerSlotArmys();

// ---- Changes that it hears of at once

/// Into a slot of the attack team. The card that is there leaves, or takes this one's old slot.
void setEquipArmySlot(CArmyData* card, int slot);
void setUnEquipArmySlot(CArmyData* card, TeamKind team);

// ---- The copies to go back to

void backUpAttackTeam();
void restoreAttackTeam();
/// To what the server has, with its hero, his settings and the summon order.
void restoreDefence();
/// In its team or its hero's settings.
bool isDefenceChanged();

}  // namespace Office
