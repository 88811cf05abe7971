#pragma once

#include "Classes/data/quests/QuestDataManager.h"

#include <array>
#include <optional>
#include <vector>

class CArmyData;
class CEquipItem;

// What the two collections list, in which order, and what of it the player has ever owned. Nothing here draws.

namespace Office {

/// Which of three types are shown: the classes of armies, or the types of one kind of item.
struct CollectionTypeFilter {
    std::array<bool, 3> shown{true, true, true};
    /// The last one that is shown stays.
    void toggle(int type);
};

// ---- Armies

/// The tabs before them are the civilisations.
inline constexpr int nobleCollection = 4, otherCollection = 5;
inline constexpr size_t cardsInASet = 3;

struct CollectedArmy {
    int armyId = 0;
    int grade = 0;
    bool owned = false;
    /// A card to be shown, which is nobody's.
    RefPtr<CArmyData> sample() const;
};

/// Half a row: up to three cards and the reward for them. A larger set goes on in the next one.
struct ArmySet {
    std::vector<CollectedArmy> cards;
    std::optional<_stRewardInfo> reward;
    int ownedCount() const;
};
std::vector<ArmySet> armyCollection(int tab, const CollectionTypeFilter& filter);

// ---- Equipment

struct CollectedItem {
    int itemId = 0;
    bool owned = false;
    RefPtr<CEquipItem> sample() const;
};

/// Up to seven items of one rank.
using ItemRow = std::vector<CollectedItem>;
std::vector<ItemRow> equipmentCollection(int kind, const CollectionTypeFilter& filter);

}  // namespace Office
