#pragma once

#include "Classes/data/records/cards/CArmyData.h"

#include <vector>

/// What a tap on a card of the army list picks it for.
enum class ArmySelectMode : int {
    None = 0,
    LevelUp = 1,
    RankUp = 2,
    ClassUp = 3,
    Sale = 4,
    Disassembly = 5,
    Transcendence = 6,
};

enum class ArmySortKey : int { Newest = 0, Grade = 1, Level = 2 };

/// What the army views, their panels and the attack manager share: `office().armies()`.
struct ArmyListState {
    /// The cards that the list shows, in its order.
    std::vector<RefPtr<CArmyData>> ownedArmies;
    ArmySelectMode armySelectMode = ArmySelectMode::None;
    /// The card that a panel works on, and its materials in the order of their picking.
    RefPtr<CArmyData> selectedArmy;
    std::vector<RefPtr<CArmyData>> selectedArmies;
    /// The grade whose cards were picked all at once.
    static constexpr int noGrade = -1;
    int selectAllGrade = noGrade;
    /// The card whose slot is being chosen has one already.
    bool armySlotChoiceMode = false;
    /// The player has seen which cards are new.
    bool armyManagerShown = false;

    // These outlast the office's closing.
    ArmySortKey armySortKey = ArmySortKey::Newest;
    int armySortValue = 0;     // as the sort box has it: odd ones ascend
    int armyFilterType = 999;  // a soldier type, or all
    /// What the player has chosen for a rank-up's new card, from 0; -1 for any.
    int rankSelectCivil = -1;
    int rankSelectType = -1;

    /// None outside of the list.
    CArmyData* getArmyToIndex(int index) const {
        return index >= 0 && index < std::ssize(ownedArmies) ? ownedArmies[index].get() : nullptr;
    }

    /// When the office opens and when it has closed.
    void forgetSelection() {
        ownedArmies.clear();
        selectedArmies.clear();
        selectedArmy = nullptr;
        armySelectMode = ArmySelectMode::None;
        armySlotChoiceMode = armyManagerShown = false;
    }
};
