#pragma once

#include "Classes/battle/BattlePart.h"
#include "Classes/battle/BattleTypes.h"
#include "Classes/battle/units/UnitTypes.h"
#include "engine/base/Geometry.h"

#include <optional>

class CBattleUnit;
struct _WAR_HERO_INFO;
struct _WAR_UNIT_INFO;

/// A card that nobody owns, ready for battle.
_WAR_UNIT_INFO warCardOf(int armyId, int grade, int level, bool titleAwarded = false);

/// Turns cards into units on the field.
class Placement : public BattlePart {
public:
    using BattlePart::BattlePart;

    // ---- The opening

    /// Heroes, gates and whoever else stands there when the battle opens.
    void initBattleUnit();
    /// The enemies with which the battle or its present sector begins.
    void setStartingUnit();
    /// The player's hero is there from the start, and walks to his place.
    void letHeroWalkIn(float fromX);

    // ---- Cards of the decks

    /// Appends a card that is ready at once, with its statistics. Answers its deck index.
    int addUnitData(const _WAR_UNIT_INFO& card, Side side);
    /// Whether its summon type lets one more unit of it come; cost and cool-down are not looked at.
    bool hasRoomFor(const _WAR_UNIT_INFO& card, Side side) const;
    bool FindUniqArmy(int armyId, int count, Side side) const;

    /// These answer false, and change nothing, when the card can't come now. The cost is the caller's business.
    bool setMyArmy(int deckIndex);
    struct EnemyEntry {
        std::optional<Vec2> appear{};  // else at his end of the field, or beside his hero
        bool skillsReady = false;
        bool restartsCoolDown = true;
    };
    bool SetEnemyArmy(int deckIndex, const EnemyEntry& entry);
    bool SetEnemyArmy(int deckIndex) { return SetEnemyArmy(deckIndex, EnemyEntry{}); }
    /// One that stands on its side's next lane; without a place to march to it stays. None for a wrong index.
    CBattleUnit* setArmyMap(Side side, int deckIndex, int x, std::optional<int> marchX);

    // ---- Any unit. It is on the field and in `units` afterwards, and looks ahead.

    struct Post {
        Vec2 position;
        Vec2 marchPoint;  // its hold point too
        ActionCode action = ActionCode::Walk;
    };
    /// None for a card without an id.
    CBattleUnit* addArmy(const _WAR_UNIT_INFO& card, Side side, int deckIndex, const Post& post);
    CBattleUnit* addHero(const _WAR_HERO_INFO& card, Side side, const Post& post);
    CBattleUnit* addBlock(const _WAR_UNIT_INFO& card, Vec2 position);

private:
    void placeHeroes();
    void placeGates();
    CBattleUnit* addGate(Side side, int level, int hp);
    void lineUp(Side side);
    void placeBoss();
    void openPortal();
    void placeSector();
    void placeStartingUnits();
    CBattleUnit* deploy(Side side, int deckIndex, std::optional<Vec2> appear);
    CBattleUnit* stand(Side side, int deckIndex, int x, int marchX);
    void add(CBattleUnit* unit, const Post& post);
    int entryX(Side side) const;
    float nextLane(Side side);

    PerSide<int> laneIndex_;
};
