#pragma once

#include "Classes/battle/BattlePart.h"
#include "Classes/battle/BattleTypes.h"
#include "engine/base/Geometry.h"

#include <vector>

class CArmySkillData;
class CSkillDat;
class Skeleton;

/// What a fire does. Mostly the id of the skill that made it; those not named here only wait for their end.
namespace FireKind {
enum : int {
    Plain = 0,
    Tornado = 4,
    HalvingAura = 9,
    HeroAuraSkill = 12,
    TrapSkill = 15,
    BuffAura = 18,
    HeroDouble = 20,
    HealAura = 22,
    DistantZone = 28,
    AdvancingZone = 31,
    Reinforcements = 42,
    LeftwardZone = 108,
    HeroAura = 1001,
    Trap = 1002,
    AimedZone = 1038,
    ArrowRain = 9001,
    StraightWave = 9100,
};
}

/// A zone, an aura or a trap: it acts on those who are nearer along x than its range.
struct CFireDat {
    int kind = FireKind::Plain;
    Side side = Side::Player;  // the caster's
    int ownerIndex = noDeckIndex;
    float delay = 0;
    float duration = 0;
    float interval = 0;
    Vec2 pos{};
    Vec2 dest{};
    int range = 0;
    int64_t value = 0;
    int value2 = 0;

    float elapsed = 0;
    float tickTimer = 0;
    bool effectPlayed = false;
    bool ended = false;
    WeakPtr<Skeleton> attachedNode{};
};

/// What skills have left on the field.
class BattleFires : public BattlePart {
public:
    using BattlePart::BattlePart;

    void AddFire(Side side, int ownerIndex, const CArmySkillData& skill, int64_t damage, Vec2 position);
    void AddFire(Side side, const CSkillDat& skill, int64_t damage, Vec2 position);
    /// What a hero's enchanted weapon sends ahead.
    void addStraightWave(Side side, int64_t damage, Vec2 position);
    void add(const CFireDat& fire) { fires_.push_back(fire); }

    /// Every played frame.
    void doFireCheck();
    /// At the end of a sector: auras take back what they gave.
    void clear();
    const std::vector<CFireDat>& list() const { return fires_; }

private:
    void addHeroDouble(Side side, int distance, int64_t percent);
    void addBombers(float x);

    void advance(CFireDat& fire);
    void end(CFireDat& fire);
    bool ticks(CFireDat& fire) const;

    void followHero(CFireDat& fire);
    void protect(CFireDat& fire);
    void inspire(const CFireDat& fire);
    void healAndHurt(CFireDat& fire);

    void sweep(CFireDat& fire, int step);
    void lurk(CFireDat& fire);
    void rain(CFireDat& fire);
    bool checkFireZone(const CFireDat& fire, int reach) const;
    void checkDamageZone(const CFireDat& fire);

    std::vector<CFireDat> fires_;
};
