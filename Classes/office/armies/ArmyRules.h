#pragma once

#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/tables/GameDataManager.h"

#include <vector>

class CResourceItem;
enum class ArmySelectMode : int;
struct _ARMY_ENCHANT_INFO;

// What may be done with an army card, what it costs and what comes of it. Nothing here draws or changes anything.

namespace Office {

using Armies = std::vector<RefPtr<CArmyData>>;

/// Of one level-up or disassembly.
inline constexpr int mostMaterials = 10;

_ARMY_ENCHANT_INFO enchantInfoOf(const CArmyData& card);
/// The highest cost of a card that the army office can field.
int armyCostCapacity();
bool isEquipped(const CArmyData* card);
/// The player is asked before such a card is used up.
bool isHighGrade(const CArmyData* card);
/// Whether the army manager's list offers a card in a mode. Those that work on a target need one.
bool isListed(const CArmyData& card, ArmySelectMode mode, const CArmyData* target);

// ---- Level-up

struct LevelPreview {
    int need = 0;  // for the next level
    int exp = 0;
    int level = 0;
};
/// Where the target stands once it has taken the materials in.
LevelPreview getArmyListExpPoint(const CArmyData& target, const Armies& materials);
int64_t levelUpPrice(const CArmyData& target, const Armies& materials);

/// A full card of the last normal grade goes on in steps, one for each copy of it.
class Transcendence {
public:
    /// Instead of a level-up.
    static bool isDue(const CArmyData& card);
    explicit Transcendence(const CArmyData& card);

    /// None at the limit, and when the tables have no steps that gain a level.
    int stepsLeft() const { return stepCount_ - stepsDone_; }
    int levelsOf(int steps) const { return steps * levelsEach_; }
    TranscendenceCost costOf(int steps) const;
    int crestId() const { return crestId_; }

private:
    int stepCount_ = 0;
    int stepsDone_ = 0;
    int levelsEach_ = 0;
    int crestId_ = 0;
};

// ---- Rank-up and nobles

int GetNeedResourceIDForArmyRankUp(const CArmyData& target);
/// In cash, for choosing the civilisation and the soldier type of a new card of this grade; -1 is no choice.
int rankSelectPrice(int grade, int civil, int soldierType);
/// In cash, for the second result. Below 0 there is none to be had.
int rankUpRetryPrice(int grade, int civil, int soldierType);

/// The army ids that a card can become; without a card, those that a mail offers. Empty when there are none.
std::vector<int> nobleCandidates(const CArmyData* target);
int nobleMaterialCount(const CArmyData& target);
int noblePrice(const CArmyData& target);

// ---- Sale and disassembly

int salePrice(const Armies& cards);
int yieldIdOf(const CArmyData& card);
/// Each kind once, in the order of the cards.
std::vector<RefPtr<CResourceItem>> yieldOf(const Armies& cards);

}  // namespace Office
