#pragma once

#include "engine/base/Ref.h"

#include <array>
#include <cstdint>
#include <vector>

enum class ArmyClass : uint8_t;
class CArmyData;
class CEquipItem;
struct ItemListState;

// The rules of equipment that need no screen. The hero manager and the army detail share them.

/// An item's `location`, which is also its tab and, from 0, its first slot.
namespace ItemKind {
enum : int { Weapon = 0, Armour = 1, Accessory = 2 };
}

namespace Office {

// ---- Wearing

/// Weapon, armour and two accessories; none where a slot is empty.
using WornItems = std::array<CEquipItem*, 4>;
WornItems heroEquipSlots(int heroId);
WornItems wornItemsOf(const CArmyData& army);

bool isAccessory(const CEquipItem& item);
bool suitsHero(const CEquipItem& item, int heroId);
/// By its class and grade.
bool suitsArmy(const CEquipItem& item, const CArmyData& army);
/// And it is made neither for another army nor for a hero.
bool canArmyWear(const CEquipItem& item, const CArmyData& army);

/// One of those that are made for a hero.
bool isHeroWeapon(const CEquipItem& item);

/// What it adds to an army card, or without one to a hero.
int valueFor(const CArmyData* army, const CEquipItem& item);
/// An army gets a share of what a hero would, and a slow one more of a weapon.
int valueForArmy(const CEquipItem& item, ArmyClass wearer, float attackInterval);
/// The number in the effect of an item that is made for one army. It grows with each transcendence.
int uniqueEffectOf(const CEquipItem& item);

// ---- Improving

/// Its next level-up goes beyond its highest normal level.
bool isTranscendence(const CEquipItem& item);
bool canLevelUp(const CEquipItem& item);
bool canRankUp(const CEquipItem& item);
/// The chance of a level-up in percent; 0 without a material.
int getItemLevelUpPer(const CEquipItem* item, const CEquipItem* material);

// ---- Lists

/// Sorts the player's equipment itself. The two numbers are those of the sort boxes: a type that comes first, and the
/// order.
void sortEquipItems(int filterType, int sortValue);
/// The player's items of a kind that the list offers for what it picks. What is made for one army is only for that.
std::vector<RefPtr<CEquipItem>> listedItems(int kind, const ItemListState& list, const CArmyData* army = nullptr);

}  // namespace Office
