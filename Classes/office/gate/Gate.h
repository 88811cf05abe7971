#pragma once

#include <string>

class CGateSkill;
class Value;

// The castle gate and its skills. Every change counts at once, and is taken back if the server refuses it.

namespace Office {

// ---- The rules (Gate.cpp)

inline constexpr int highestGateLevel = 60;
inline constexpr int gateSkillSlots = 3;

/// What the table says of a level; 0 and no words beyond its lists.
struct GateLevel {
    explicit GateLevel(int level);

    struct Stat {
        int value;
        int top;  // of the highest level
    };
    Stat hp, attack;
    int upgradeCost;  // to the next level
    std::string description;
};
std::string gatePicture();
/// Whether the gate changes its look on reaching a level.
bool isGateEvolution(int level);

/// By skill ids of two digits.
const Value& gateSkillTable();
const Value& gateSkillRow(int skillId);
/// None when the server hasn't told of it.
CGateSkill* findGateSkill(int skillId);
/// From this level of the skill to the next.
int gateSkillUpgradeCost(int skillId, int level);

/// The player has the gold for these two.
void raiseGate();
void raiseGateSkill(CGateSkill& skill);
/// False, and nothing happens, when all slots are taken.
bool useGateSkill(int skillId);
void removeGateSkill(int skillId);

// ---- The view (CastleGateView.cpp) and its pop-up (GateUpgradePopup.cpp)

enum class GateGauges { Filling, Full };
/// Nothing happens in another view.
void drawWallManager(GateGauges gauges);
void openViewWallUpgrade();
void setWallUpgrade();

}  // namespace Office
