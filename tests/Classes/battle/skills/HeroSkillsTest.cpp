/*
 * Checks hero skills at two levels. Some tests set heroSkill and call collision_skills, which
 * applies the effect at once, and so look at damage and conditions alone. Others start a whole
 * skill with doActHeroSK and play time, which covers the timing of hits, movement, cancelling and
 * the return to a normal state. The hero's attack makes a skill value of 100 worth 1000 damage per
 * hit.
 */
#include "tests/Classes/battle/skills/SkillTest.h"

namespace {

using enum ConditionType;
using Kind = HeroSkillKind;
using HeroSkillTest = SkillTest;

// The value of 25 makes 250 damage for the kinds that hurt. Conditions are compared by type, value
// and order, so an extra or missing one fails. Helpful kinds land on the same enemy dummy, because
// the effect goes to whoever the skill reaches. Kind 6 must do nothing at all.
TEST_F(HeroSkillTest, EachKindHurtsAndPutsWhatItShould) {
    struct Case {
        Kind kind;
        int damage;
        std::vector<std::pair<ConditionType, float>> conditions;
    };
    const Case cases[] = {
        {Kind::Damage, 250, {}},
        {Kind::Blessing, 0, {{AttackUp, 200}, {HealOverTime, 25}, {Grown, 10}}},
        {Kind::GodShield, 0, {{GodTime, 0}}},
        {Kind::Frenzy, 0, {{Super, 0}, {AttackSpeedUp, 50}}},
        {Kind::Heal, 0, {{DefenceUp, 50}}},
        {Kind::Shackle, 250, {{Shackled, 85}}},
        {Kind::Mark, 250, {{Marked, 33}}},
        {Kind::Haste, 0, {{MoveSpeedUp, 25}, {AttackSpeedUp, 25}}},
        {Kind::Weaken, 250, {{AttackDown, 33}, {DefenceDown, 33}}},
        {Kind::MirrorShield, 0, {{Shield, 25}, {Reflection, 25}, {DamageReduction, 25}}},
        {Kind::AntiHeal, 250, {{HealDown, 50}}},
        {Kind::BreakArmour, 250, {{DefenceDown, 33}}},
        {Kind{6}, 0, {}},
    };
    CBattleUnit* caster = hero(2, 500);
    for (const Case& c : cases) {
        // Each case gets a new unit, so conditions from earlier cases do not show up in its list.
        CBattleUnit* unit = dummy(Side::Enemy, 600);
        caster->heroSkill = heroSkill(c.kind, 25);
        caster->collision_skills();
        std::vector<std::pair<ConditionType, float>> put;
        for (const CCondition& condition : unit->conditions.list()) put.emplace_back(condition.type, condition.value);
        EXPECT_EQ(put, c.conditions) << static_cast<int>(c.kind);
        EXPECT_EQ(lost(unit), c.damage) << static_cast<int>(c.kind);
    }
}

// The giant takes the full 1000 from both skills but is neither stopped nor shackled. The block
// stands between the two and loses nothing.
TEST_F(HeroSkillTest, SparesBlocksAndDoesNotStopTheUnstoppable) {
    CBattleUnit *caster = hero(2, 500), *plain = dummy(Side::Enemy, 600), *giant = dummy(Side::Enemy, 700);
    CBattleUnit* block = battle->placement->addBlock(cardOf(5001), {650, Lane::middle});
    giant->conditions.add({Unstoppable, 9, 100});
    giant->doCondition(0);
    for (Kind kind : {Kind::Stun, Kind::Shackle}) {
        caster->heroSkill = heroSkill(kind, 100);
        caster->collision_skills();
    }
    EXPECT_EQ(plain->action, ActionCode::Hit);
    EXPECT_EQ(giant->action, ActionCode::Stand);
    EXPECT_FALSE(giant->conditions.find(Shackled));
    EXPECT_EQ(lost(giant), 2000);
    EXPECT_EQ(lost(block), 0);
}

TEST_F(HeroSkillTest, HealsAtLeastATwentiethAndPureDamageReplacesWhatIsPending) {
    CBattleUnit *caster = hero(4, 500), *other = dummy(Side::Enemy, 600);
    // Starting from 1 health leaves room for the whole heal, and the value of 10 is low enough for
    // the minimum of a twentieth to apply.
    other->hp = 1;
    caster->heroSkill = heroSkill(Kind::Heal, 10);
    caster->collision_skills();
    EXPECT_EQ(other->hp, 1 + plenty / 20);

    other->pendingDamage = 500;
    caster->heroSkill = heroSkill(Kind::PureDamage, 20);
    caster->collision_skills();
    // Twenty percent of 1000 takes the place of the 500 that was waiting; adding the two would
    // give 700.
    EXPECT_EQ(other->pendingDamage, 200);
}

// The same skill switches back and forth: first to Ranged with the hero's own base range, then to
// Melee with a range of 46.
TEST_F(HeroSkillTest, TheThirdHeroChangesHerStance) {
    CBattleUnit* mei = hero(3, 500);
    mei->baseRange = 155.9f;
    auto change = heroSkill({}, 0);
    change->bObject = SkillForm::StanceSwitch;
    mei->doActHeroSK(0, change);
    EXPECT_EQ(mei->attackRange, 155.9f);
    EXPECT_EQ(mei->armyType, ArmyType::Ranged);
    mei->doActHeroSK(0, change);
    EXPECT_EQ(mei->attackRange, 46);
    EXPECT_EQ(mei->armyType, ArmyType::Melee);
}

// The full skill lands six hits of 1000. The second time, two have landed after 0.6 s, and
// starting another skill drops the remaining four, which gives 8000 in all. An index without a
// skill must still cancel, and it leaves her standing and vulnerable.
TEST_F(HeroSkillTest, ANewSkillCancelsTheHitsOfTheOneBefore) {
    CBattleUnit *mei = hero(3, 600, Side::Enemy), *victim = dummy(Side::Player, 500);
    auto cuts = heroSkill(Kind::Damage, 100);
    mei->doActHeroSK(1, cuts);
    play(2.5f);
    EXPECT_EQ(lost(victim), 6000);

    mei->doActHeroSK(1, cuts);
    play(0.6f);
    mei->doActHeroSK(7, cuts);  // she has no such skill
    play(2.5f);
    EXPECT_EQ(lost(victim), 8000);
    EXPECT_EQ(mei->action, ActionCode::Stand);
    EXPECT_FALSE(mei->godTime);
}

// The leap carries the hero from 200 towards the near end of the field, where the position is held
// at exactly 0.
TEST_F(HeroSkillTest, ALeapEndsAtTheEdgeOfTheField) {
    CBattleUnit* archer = hero(5, 200);
    archer->doActHeroSK(0, heroSkill(Kind::Damage, 100));
    play(0.8f);
    EXPECT_EQ(archer->position().x, 0);
}

TEST_F(HeroSkillTest, EverySkillOfEveryHeroLandsAndEnds) {
    for (Side side : bothSides) {
        for (int id = 1; id <= 9; ++id) {
            battle->units.removeIf([](const CBattleUnit&) { return true; });
            CBattleUnit *caster = hero(id, 900, side), *other = dummy(otherSide(side), 1000);
            // Without speed the hero cannot walk away between skills.
            caster->moveSpeed = 0;
            for (int index : {0, 1, 2, CSkillDat::specialIndex}) {
                if (index == 2 && id != 3) continue;
                // Damage adds up over the skills of one hero, so each is measured against the loss
                // before it.
                int64_t before = lost(other);
                caster->doActHeroSK(index, heroSkill(Kind::Damage, 100));
                EXPECT_TRUE(caster->godTime);
                // Both are needed: the skill must have hurt, and the hero must be back at an
                // action no higher than Walk, which relies on the order of ActionCode.
                EXPECT_TRUE(playUntil([&] { return lost(other) > before && caster->action <= ActionCode::Walk; }, 9))
                    << id << " " << index;
                EXPECT_FALSE(caster->godTime);
            }
            EXPECT_EQ(caster->position().y, Lane::middle) << id;
            // Neither a leap nor a movement of the field itself may remain after the last skill.
            EXPECT_NEAR(battle->fieldNode()->position().y, 0, 25) << id;
        }
    }
}

}  // namespace
