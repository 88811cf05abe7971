#pragma once

#include "Classes/data/records/cards/CEquipItem.h"

#include <algorithm>
#include <array>
#include <vector>

/// What a tap on an item of the list picks it for.
enum class ItemSelectState : int {
    None = 0,
    LevelUp = 1,
    RankUp = 2,
    Sale = 3,
    Disassembly = 4,
    WeaponBase = 5,
    Transcendence = 6,
};

/// What the hero manager, the equipment panels and the weapon workshop share: `office().items()`.
struct ItemListState {
    /// The items that the list shows, in its order, and the one that was touched last.
    std::vector<RefPtr<CEquipItem>> itemList;
    int itemIndex = -1;
    ItemSelectState itemSelectState = ItemSelectState::None;
    /// The item that a panel works on, its one material, and all that are picked.
    RefPtr<CEquipItem> selectedItem;
    RefPtr<CEquipItem> materialItem;
    std::vector<RefPtr<CEquipItem>> selectedItems;
    /// Of the weapon that a base item is picked for, from 0.
    int weaponRank = 0;
    /// The player has seen which items are new.
    bool newItemShown = false;

    /// The back button leads to the workshop, and from the hero choice to the weapon list.
    bool backToItemManager = false;
    bool weaponListReturn = false;

    // These outlast the office's closing.
    int heroTab = 0;        // the kind of items: 0 weapons, 1 armours, 2 accessories
    int itemSortValue = 0;  // as the sort box has it: by age, grade or level, and odd ones ascend
    std::array<int, 4> itemFilterType{999, 999, 999, 999};  // by tab: an item type, or all
    /// The next button of the office unloads the sheet of the upgrade effect.
    bool itemUpSheetLoaded = false;

    /// None outside of the list.
    CEquipItem* getItemToIndex(int index) const {
        return index >= 0 && index < std::ssize(itemList) ? itemList[index].get() : nullptr;
    }

    bool isSelected(const CEquipItem* item) const {
        return std::ranges::count(selectedItems, item, &RefPtr<CEquipItem>::get);
    }

    /// When the office opens and when it has closed.
    void forgetSelection() {
        itemList.clear();
        selectedItems.clear();
        itemIndex = -1;
        selectedItem = materialItem = nullptr;
        itemSelectState = ItemSelectState::None;
        newItemShown = backToItemManager = weaponListReturn = false;
    }
};
