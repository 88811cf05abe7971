#pragma once

#include "Classes/battle/BattleTypes.h"
#include "Classes/battle/field/UnitList.h"
#include "Classes/battle/skills/SkillData.h"
#include "Classes/battle/units/Conditions.h"
#include "Classes/battle/units/UnitTypes.h"
#include "engine/draw/Sprite.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

class CEquipItem;
class Skeleton;
class UnitGauge;
class kelMorBattleScene;
struct SkeletonEvent;
struct _META_INFO;

/// One fighter: an army unit, a hero, a gate or a block. The sprite is its shadow, its body a skeleton on it.
/// `Placement` makes them.
///
/// Damage is never taken where it is dealt: it is added to `pendingDamage`, which the scene applies once a frame.
/// The rules are here; what is only seen and heard is in `UnitGauge` and in the folder `effects`.
class CBattleUnit : public Sprite {
public:
    /// For the running battle.
    CBattleUnit();
    ~CBattleUnit() override;

    // ---- Who it is (CBattleUnit.SetUp.cpp). Exactly one of these, once.

    void initArmyUnit(const _WAR_UNIT_INFO& card, Side side, int deckIndex);
    void initHeroUnit(const _WAR_HERO_INFO& card, Side side);
    /// A gate; with 0 hit points it has those of its level.
    void initMission(int wallLevel, Side side, int hp);
    void initBlockObject(const _WAR_UNIT_INFO& card, Vec2 position);

    const WeakPtr<kelMorBattleScene> scene;
    UnitKind kind = UnitKind::Army;
    Side side = Side::Player;
    int id = 0;
    int level = 0;
    int rank = 0;
    int civil = 0;
    int deckIndex = noDeckIndex;
    ArmyType armyType = ArmyType::None;
    SoldierClass armyClass = SoldierClass::None;
    Behaviour behaviour = Behaviour::Fighter;
    ActionType actionType = ActionType::Normal;
    BlockType objectType = BlockType::Obstacle;
    bool counted = false;  // in its side's population

    bool isNoble() const { return armyClass == SoldierClass::Noble; }
    /// Neither gate nor block.
    bool isFighter() const { return kind == UnitKind::Army || kind == UnitKind::Hero; }
    /// Its card's statistics, or none.
    _META_INFO* stats() const;

    // ---- What it can

    int64_t maxHp = 0;
    int64_t hp = 0;
    int64_t attack = 0;
    int defence = 0;
    int critical = 0;
    int dodge = 0;
    float moveSpeed = 0;
    float attackRange = 0;
    float baseRange = 0;  // a hero's, whatever his stance
    float attackInterval = 0;
    int multiHitRange = 50;
    float multiHitDuration = 0;
    Size bodySize;
    struct AttackStep {
        std::string action;
        int damagePercent = 0;
    };
    std::vector<AttackStep> attackList;
    std::vector<SkillSlot> skills;
    std::array<float, abilityCount> abilities{};
    float ability(Ability which) const { return abilities[static_cast<int>(which)]; }

    // ---- What it is doing (CBattleUnit.Actions.cpp)

    bool alive = false;
    bool untargetable = false;  // nobody picks it, and it attacks nobody
    bool godTime = false;       // it takes no damage
    bool shackled = false;
    ActionCode action = ActionCode::None;
    float actionTimer = 0;
    float attackTimer = 0;
    int attackStep = 0;
    bool secondAction = false;  // a hero's other stance
    AnimationVariant variant = AnimationVariant::Plain;

    /// Stores the code and plays its animation. `skillNumber` counts from 1.
    void SetActions(ActionCode code, int skillNumber = 0);
    /// Back to its normal behaviour, as soon as its action timer has run out.
    void SetActionMove();
    /// Ends what it is doing at once: waiting hits, leaps, and the skeleton's listeners. A thrown unit lands.
    void interrupt();
    /// Sets `godTime`, and ends it after so many seconds whatever happens meanwhile.
    void giveGodTime(float seconds);
    /// Stands still in an animation until somebody gives it another action: a victory, a defeat.
    void pose(std::string_view animation, bool loop);

    /// How a deployed unit comes onto the field. (CBattleUnit.Entrance.cpp)
    void SetUnitAppear(Entrance entrance, Vec2 point);

    // ---- Finding and walking (CBattleUnit.AI.cpp, CBattleUnit.Search.cpp, CBattleUnit.Steering.cpp)

    /// One tick: timers, passives, conditions, and the search for something to do.
    void AI(float seconds);
    /// One step of a unit that walks.
    void doMoveUnit(float seconds);
    /// Whether it is so near to this x that it stops there.
    bool hasReached(float x) const;
    void setPosition(Vec2 position) override;
    using Sprite::setPosition;

    Vec2 marchPoint;
    Vec2 holdPoint;
    bool holds = false;  // waits at its hold point until an enemy comes near
    Vec2 siegeAim;       // the middle of a splash, the end of an arc
    WeakPtr<CBattleUnit> target;

    /// The nearest enemy ahead within so many points, or within its range for 0.
    CBattleUnit* FindNearUnit(int sight = 0) const;
    Rect FindRangeType(SkillRange type, int width, int sight = 0) const;
    std::vector<CBattleUnit*> FindUnitType(SkillTarget type);

    // ---- Dealing damage (CBattleUnit.Attacks.cpp, CBattleUnit.Damage.cpp)

    /// The moment at which a normal attack lands.
    void SetAttackDamage();
    /// What `AddDamage` takes in place of a percentage of the attack.
    static constexpr int fullAttack = 0;
    static constexpr int kills = -1;
    static constexpr int leavesOneHp = -2;
    /// Whether the victim shows the attacker's own hit effect.
    enum class HitLook { Own, Plain };
    /// Against `target`.
    void AddDamage(int percent, HitLook look = HitLook::Own, int effect = 0);
    enum class Splash : int { Ahead = 0, AheadWeakening = 1, Around = 2, AroundLesser = 3 };
    void SetAttackMultiDamage(Splash mode, int reach);
    /// So many percent of its attack, with its conditions.
    int64_t GetDamagePoint(int percent) const;
    int damagePercent = 100;  // of the attack that is under way
    Vec2 eventOffset;         // the two numbers of the skeleton's last event: where a shot starts

    // ---- Taking it (CBattleUnit.Life.cpp, CBattleUnit.Damage.cpp)

    /// From a zone of that kind. Answers what was added to `pendingDamage`.
    int64_t AddFireDamage(int64_t value, int fireKind);
    enum class Hp { Lose, Keep };
    /// Empties `pendingDamage`, also when the unit can't be hurt.
    void SetDamage(int64_t amount, Hp effect = Hp::Lose);
    bool canBeHurt() const { return alive && !godTime && action != ActionCode::Stopped; }
    void doActionHpUp(int64_t amount);
    /// The same for any unit, booked in this one's statistics.
    void heal(CBattleUnit& unit, int64_t amount);
    /// Stages the death of a unit that is no longer `alive`.
    void SetDeadAction();
    void doActionDamageWall();
    /// Throws this unit back towards its own end, by the distance and up to `spread` more.
    void SetKnockBack(int spread, int distance);
    /// Throws it straight up.
    void knockUp();
    /// Fetches another unit to this one's side, after a flash.
    void warp(CBattleUnit& unit);

    int64_t pendingDamage = 0;
    bool halvesDamage = false;
    int halvingPercent = 50;
    HitKind hitKind = HitKind::Army;
    int hitEffect = 0;  // a hero's attack type, or an army's type
    int hitSource = 0;  // the attacker's id
    DamageMarker damageMarker = DamageMarker::Weak;

    // ---- Conditions (CBattleUnit.Conditions.cpp, CBattleUnit.SkillHits.cpp)

    Conditions conditions;
    void doCondition(float seconds);
    /// Ends them all, with what their end brings about.
    void clearConditions();
    /// Whether a skill may stun or throw it.
    bool canBeStunned() const;
    /// It stops and reels for so many seconds.
    void stagger(float seconds);
    /// The same for up to 0.4 more.
    void stun(float seconds);
    /// What `chosenSkill` does to `target`.
    void setNormalCondition();
    void setNoblessCondition();

    // ---- Skills (in the folder `skills`)

    RefPtr<CArmySkillData> chosenSkill;
    std::vector<RefPtr<CArmySkillData>> triggeredSkills;  // they ride on its hit
    void doPassiveSkill(float seconds);
    /// Performs `chosenSkill`. Slots count from 1.
    void doActArmySK(int slot);
    /// An elite's special attack; false when the normal one is to follow.
    bool doActSpecialArmySK();
    void collision_army_skills();

    RefPtr<CSkillDat> heroSkill;
    void doActHeroSK(int index, CSkillDat* skill);
    void collision_skills();

    /// Shoots at `target`.
    void AddFire();

    // ---- What is seen and heard of it

    RefPtr<Skeleton> skeleton;        // none once its death is over
    RefPtr<Skeleton> secondSkeleton;  // a gate's front, a block's shield: they stand on the field by themselves
    RefPtr<UnitGauge> gauge;
    float soundGain = 1;  // less off the screen

private:
    friend class UnitList;

    // Set-up
    void takeCard(const _WAR_UNIT_INFO& card);
    void addStoreSkills();
    void addGuildSkills();
    void addCombineBonus(const _WAR_UNIT_INFO& card);
    void SetAbilityData(int index, float value);
    void SetEquipItemData(const CEquipItem& item);
    void setBody(std::string_view figure);
    void setAniUnit();
    void setAniHero();
    void setAniMission();
    void setAniBlock();

    // Actions
    void enter(ActionCode code);
    void keepPlaying(ActionCode code, std::string animation);
    void playOnce(std::string_view animation, void (CBattleUnit::*then)());
    void resumeAfter(float seconds);
    void startAttack();
    void startTimed(ActionCode code, std::string_view animation);
    void flinch();
    void onEventListener(const SkeletonEvent& event);
    void onCompleteAttackListener();
    void finishDefence();
    void SetActionStandUp();
    /// Like a wait and a call, but `interrupt` doesn't cancel it. It replaces an earlier one of its key.
    void promise(std::string_view key, float seconds, Callback<void(float)> job);
    void FinishGodTime();
    void drawActionApperArmy(Vec2 point);
    void SetActionBegin(Vec2 point);

    // Finding and walking. A search answers whether the unit is busy with a target, or waits for its next blow.
    bool regenerate(float seconds);
    void doHeroAI();
    void doArmyAI(float seconds);
    float attackSpeedPercent() const;
    bool isReadyToStrike() const;
    float crowdReach() const;
    bool FindAttack();
    CBattleUnit* chooseTarget() const;
    bool rollEliteSkills();
    bool rollNobleSkills();
    void choose(const SkillSlot& skill);
    bool castNobleSkill(int slot);
    bool FindHealUnit();
    bool FindRushAttack();
    bool FindSiegeAttack();
    bool FindWallAttack();
    bool FindMove(int sight);
    void FindAroundMoveUnit();
    Vec2 doSeeking(float maxStep) const;
    Vec2 separate(float maxStep);
    bool isBlockedAt(float x) const;
    float keepOnField(float x);
    /// Of what happens at this x of the field.
    float gainAt(float x, double lossPerPoint = 0.005) const;

    // Damage
    void strikeAsArmy();
    void strikeInMelee();
    void strikeAsHero();
    void doEventVoice(int otherId);
    std::vector<CBattleUnit*> FindAttackDamages(int reach, bool behindToo) const;
    bool FindArmySK();
    void showHit(int64_t amount);
    void dieAsArmy();
    void SetDieAction();
    void doDeadUnit();
    Vec2 takeOff(ActionCode code);
    void fly(Action* flight, Vec2 landing);
    void SetAfterDamage();
    void SetWarpUnit(float x, float width);
    void SetOtherActionStand();
    void endCondition(ConditionType type);
    void applyCondition(CCondition& condition, float seconds);

    /// Tags of its actions.
    enum { endOfActionTag = 7001, swellTag };

    int listIndex_ = UnitList::nowhere;
    bool hasExclusiveWeapon_ = false;
    bool resumeDue_ = false;  // `SetActionMove` waits for the action timer
    AnimationVariant shownVariant_ = AnimationVariant::Plain;
    float regenerationTimer_ = 0;
    int separationCount_ = 0;
    WeakPtr<CBattleUnit> lastTarget_;
    int sameTargetCount_ = 0;
    int countSkillCounter_ = 0;
    int chainedSkillSlot_ = 0;  // from 1
    std::array<bool, 3> hasSaid_{};
    std::optional<float> landingY_;  // while it is thrown
    int64_t delayedDamage_ = 0;      // held back until then
};
