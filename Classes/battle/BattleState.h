#pragma once

#include "Classes/battle/BattleTypes.h"
#include "Classes/battle/deploy/BattleSide.h"
#include "Classes/battle/field/UnitList.h"
#include "Classes/data/records/battles/CBattleInfo.h"

#include <vector>

class BattleEnding;
class BattleEvents;
class BattleFinish;
class BattleFires;
class BattleHeroes;
class BattleHud;
class BattlePreview;
class BattleTouches;
class BattleWaves;
class CArmySkillData;
class Deployer;
class DropItems;
class Fever;
class Node;
class Placement;
class Sectors;
class UnitButtons;
class kelMorBattleMapLayer;

/// What the units of one card have done.
struct _META_INFO {
    int64_t dealtDamage = 0;
    int64_t takenDamage = 0;
    int64_t healing = 0;
    int deployCount = 0;
};

/// The score of a run through the time crevice.
struct CreviceScore {
    int timeBonus = 0;
    int gaugeBonus = 0;
    int clearBonus = 0;

    void addSector(float secondsLeft, float costLeft);
    int64_t total() const { return int64_t{timeBonus} + gaugeBonus + clearBonus; }
};

/// Everything that lasts for one battle and that more than one of its parts looks at. A retry starts from a new one.
struct BattleState {
    BattleMode battleMode = BattleMode::Player;
    BattleStatus battleStatus = BattleStatus::Ready;
    BattleStatus savedStatus = BattleStatus::Ready;  // while paused
    bool unitsPaused = false;                        // see `setPauseUnits`

    // ---- Time, in seconds
    float frameStep = 0;    // of the present frame; 0 between frames
    float elapsedTime = 0;  // of play alone
    float timeLimit = 0;
    float holdTime = 0;  // grows while the tutorial holds the battle
    float remainingTime() const { return timeLimit - elapsedTime; }

    // ---- The field
    int mapWidth = 0;
    UnitList units;
    WeakPtr<CBattleUnit> myHero;     // none again once he has fallen
    WeakPtr<CBattleUnit> enemyHero;  // or a guild's boss
    WeakPtr<CBattleUnit> myGate;
    WeakPtr<CBattleUnit> enemyGate;
    CBattleUnit* heroOf(Side side) const { return side == Side::Player ? myHero : enemyHero; }
    CBattleUnit* gateOf(Side side) const { return side == Side::Player ? myGate : enemyGate; }
    /// Whether one of this side who stands there has come as far as the other side's gate lets him.
    bool isNearEnemyEnd(Side side, float x) const {
        return side == Side::Player ? x >= static_cast<float>(mapWidth - Field::gateFront) : x <= Field::gateFront;
    }

    /// Counted by each move step. The enemy's hero counts, the player's doesn't.
    int myFrontX = 0;
    int myArmyCount = 0;
    int enemyFrontX = 0;
    int enemyArmyCount = 0;

    // ---- Cards. A card's deck index names it in the buttons, the statistics and its units.
    PerSide<BattleSide> sides;
    PerSide<std::vector<_WAR_UNIT_INFO>> decks;
    PerSide<std::vector<_META_INFO>> cardStats;
    int statHeading = 0;  // that the player has chosen last
    /// None for an index outside the deck.
    _WAR_UNIT_INFO* cardOf(Side side, int deckIndex);
    _META_INFO* statsOf(Side side, int deckIndex);

    /// One record for each skill id, shared by all who have that skill; it is read from the tables at the first call.
    CArmySkillData* getArmySKDat(int skillId);
    std::vector<RefPtr<CArmySkillData>> armySkills;

    // ---- How it ends
    BattleOutcome battleOutcome = BattleOutcome::Lost;
    bool gaveUp = false;
    int64_t damageTotal = 0;  // done to a guild's boss: the score of such a battle
    CreviceScore creviceScore;

    // ---- What is seen; both are there from `ActOpen` on
    RefPtr<kelMorBattleMapLayer> mapLayer;
    RefPtr<Node> hudLayer;
    /// What scrolls: the parent of all units and of their effects.
    Node* fieldNode() const;

    // ---- The parts
    RefPtr<Placement> placement;
    RefPtr<BattleWaves> waves;
    RefPtr<Deployer> deployment;
    RefPtr<UnitButtons> unitButtons;
    RefPtr<BattleTouches> touches;
    RefPtr<BattleFinish> finish;
    RefPtr<BattleFires> fires;
    RefPtr<BattleHud> hud;
    RefPtr<BattleHeroes> heroes;
    RefPtr<Fever> fever;
    RefPtr<DropItems> drops;
    RefPtr<BattleEvents> events;
    RefPtr<Sectors> sectors;
    RefPtr<BattleEnding> ending;
    RefPtr<BattlePreview> preview;
};
