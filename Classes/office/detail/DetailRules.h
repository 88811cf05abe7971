#pragma once

#include <string_view>

class CArmyData;
class CEquipItem;
struct ArmyStrength;

// What the army detail screen works out about a card, and how it changes one. Nothing here draws.

namespace DetailLayer {

/// Cards that exist to be sold or fed to others. They have neither attributes nor equipment.
bool isSpecialUnit(int armyId);
/// What its level adds to a new card's attack, armour and life.
ArmyStrength levelBonusOf(const CArmyData& card, bool titleAwarded);
/// The same with its title and with what it wears.
ArmyStrength fullBonusOf(const CArmyData& card);
/// Of the way to its next level; 100 when it has the highest.
double experiencePercent(const CArmyData& card);

// ---- Attributes. Their slots count from 0.

inline constexpr int attributeSlots = 6;
std::string_view slotNumeral(int slot);
bool isSlotOpen(const CArmyData& card, int slot);

struct RollPrice {
    int resourceId = 0;
    int count = 0;
};
RollPrice rollPriceOf(const CArmyData& card, int slot);

// ---- Equipment

/// Into one of its four slots, from 0; no item empties it. What was there is worn by nobody afterwards.
void wear(CArmyData& card, int slot, CEquipItem* item);

}  // namespace DetailLayer
