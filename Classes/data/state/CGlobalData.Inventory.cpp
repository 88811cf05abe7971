/*
 * Works out how many slots the player has, how many are in use, and whether something new still
 * fits. The limits are a shared base plus the extra slots of the kind, and the use is counted
 * afresh from the lists of cards and items. checkInventoryVolume joins the two: it either runs the
 * caller's action at once or shows a warning, from which the player can go to the inventory that
 * is full.
 */
#include "Classes/data/state/CGlobalData.h"

#include "Classes/app/BackCode.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/crafting/InventoryVolumeWarningPopupLayer.h"
#include "Classes/village/VillageStatus.h"

#include <algorithm>

// ---- Slots

int CGlobalData::GetMaxItemSlot(SlotKind kind) const {
    switch (kind) {
        case SlotKind::Weapon:
            return inventorySlotBase_ + extraWeaponSlots_;
        case SlotKind::Armour:
            return inventorySlotBase_ + extraArmourSlots_;
        case SlotKind::Accessory:
            return inventorySlotBase_ + extraAccessorySlots_;
        case SlotKind::None:
            break;
    }
    // Reached for SlotKind::None, which has no extra slots.
    return inventorySlotBase_;
}

static int purchasesOf(int extraSlots) {
    int slotsEach = tables().getPlusSlotCount();
    // With 5 slots for a purchase, 10 extra slots are 2 purchases. A table value of 0 would
    // otherwise divide by zero.
    return slotsEach > 0 ? extraSlots / slotsEach : 0;
}

int CGlobalData::GetArmySlotBuyTimes() const { return purchasesOf(extraArmySlots_); }
int CGlobalData::GetWeaponItemSlotBuyTimes() const { return purchasesOf(extraWeaponSlots_); }
int CGlobalData::GetArmorItemSlotBuyTimes() const { return purchasesOf(extraArmourSlots_); }
int CGlobalData::GetAccessoriesItemSlotBuyTimes() const { return purchasesOf(extraAccessorySlots_); }

// ---- Room

int CGlobalData::getUseArmyInventoryCount() const {
    // A lent card in the attack team makes room for two.
    auto lent = std::ranges::count_if(armyList, [](const auto& army) { return army->guildLent; });
    auto inAttackTeam = std::ranges::count_if(armyList, [](const auto& army) { return army->attackSlot != 0; });
    // A card that is both lent and in the team is subtracted twice. With 10 cards, 3 in the team
    // and one of those lent, 10 - (1 + 3) = 6 are in use.
    return static_cast<int>(armyList.size()) - static_cast<int>(lent + inAttackTeam);
}

int CGlobalData::getUseEquipItemInventoryCount(int location) {
    SetInitHeroEquipItemSlot();
    return static_cast<int>(std::ranges::count_if(
        equipItems, [location](const auto& item) { return item->location == location && !item->isWorn(); }));
}

bool CGlobalData::isValidArmyInventoryCount(int more) const {
    // With 48 of 50 slots in use, 2 more fit and 3 don't.
    return GetMaxArmySlot() - getUseArmyInventoryCount() >= more;
}

bool CGlobalData::isValidEquipItemInventoryCount(int more) {
    // The kind of the coming items isn't known here, so there must be room for the full number in
    // all three.
    return std::ranges::all_of(std::array{SlotKind::Weapon, SlotKind::Armour, SlotKind::Accessory}, [&](SlotKind kind) {
        // Locations count from 0, slot kinds from 1.
        int location = static_cast<int>(kind) - 1;
        return GetMaxItemSlot(kind) - getUseEquipItemInventoryCount(location) >= more;
    });
}

// True means that there was no room and the warning was asked for. Otherwise the action has
// already run when this returns false.
bool CGlobalData::checkInventoryVolume(Callback<void(bool goes)> answer, Callback<void()> room, int more,
                                       Inventory inventory, Node* parent, int z) {
    bool armiesFull = inventory != Inventory::Equipment && !isValidArmyInventoryCount(more);
    bool equipmentFull = inventory != Inventory::Armies && !isValidEquipItemInventoryCount(more);
    if (!armiesFull && !equipmentFull) {
        room();
        return false;
    }
    // If both are full, the warning is about the equipment.
    showInventoryVolumeWarningPopupLayer(equipmentFull ? Inventory::Equipment : Inventory::Armies, std::move(answer),
                                         OpenInventory::Yes, parent, z);
    return true;
}

void CGlobalData::showInventoryVolumeWarningPopupLayer(Inventory full, Callback<void(bool goes)> answer,
                                                       OpenInventory open, Node* parent, int z) {
    // The warning is about one inventory, so callers have to choose before they get here.
    if (full == Inventory::Both) return;
    bool equipment = full == Inventory::Equipment;
    VillageStatus inventory = equipment ? VillageStatus::HeroManager : VillageStatus::ArmyManager;
    using Warning = InventoryVolumeWarningPopupLayer;
    auto warning = Warning::createWithType(equipment ? Warning::Type::Equipment : Warning::Type::Armies,
                                           {this, [this, answer, open, inventory](bool goes) {
                                                // Without an answer callback the inventory isn't
                                                // opened either.
                                                if (!answer) return;
                                                // The caller hears the answer before the inventory
                                                // is queued, so what it does comes first.
                                                answer(goes);
                                                if (goes && open == OpenInventory::Yes)
                                                    PushStatus(inventory, InQueue::First);
                                            }});
    if (!warning) return;
    if (parent)
        warning->show(parent, z, BackCode::Confirmation);
    else
        warning->show(BackCode::Confirmation);
}
