/*
 * Checks lasting effects on the field, from damage zones and traps to hero auras and arrow rain.
 * castZone and castHeroFire build a skill and hand it to the battle's fires, which then act on
 * their own as time is played; other tests add a wave or a plain fire description directly. The
 * results are read from health, conditions, the list of fires and the nodes on the field. Fires
 * must undo whatever they changed when they end, so several tests look again after the end.
 */
#include "tests/Classes/battle/skills/SkillTest.h"

namespace {

class FireTest : public SkillTest {
protected:
    void castZone(int id, Side side, float x, float seconds, int range, SkillRange type = SkillRange::Field) {
        auto skill = armySkill(
            {.id = id, .durationTime = seconds, .desireTime = 0.49f, .rangeType = type, .rangeValue = range}, 0);
        // The damage is credited to the card at this index, the last one in the side's deck. The
        // size is cast before the subtraction, so an empty deck gives -1 and not a huge unsigned
        // number.
        int lastCard = static_cast<int>(battle->decks[side].size()) - 1;
        battle->fires->AddFire(side, lastCard, *skill, 100, {x, Lane::middle});
    }
    void castHeroFire(int id, float seconds, int range, int64_t damage = 100) {
        auto skill = heroSkill({}, 40);
        skill->id = id;
        skill->durationTime = seconds;
        skill->desireTime = 0.49f;
        skill->rangeValue = range;
        // The fire starts where myHero stands, so a hero has to be placed before this is called.
        battle->fires->AddFire(Side::Player, *skill, damage, battle->myHero->position());
    }
    bool isOver() const { return battle->fires->list().empty(); }
};

// With a range of 200 around 1000, the enemy at 1199 is hit and the one at exactly 800 is not. The
// 400 is what the zones do together, four times the 100 passed in, and the same sum must appear in
// the statistics of the player's only card.
TEST_F(FireTest, AZoneHurtsEnemiesStrictlyInsideAtEveryTickAndCountsForItsCard) {
    CBattleUnit *own = dummy(Side::Player, 1000), *inside = dummy(Side::Enemy, 1199), *edge = dummy(Side::Enemy, 800);
    CBattleUnit* god = dummy(Side::Enemy, 1100);
    god->giveGodTime(9);
    castZone(13, Side::Player, 1000, 0.2f, 200);  // its end must not disturb the next one
    castZone(24, Side::Player, 1000, 2.2f, 200);
    castZone(77, Side::Player, 1000, 2.2f, 200);
    play(2.3f);
    EXPECT_TRUE(isOver());
    EXPECT_EQ(lost(inside), 400);
    EXPECT_EQ(lost(own) + lost(edge) + lost(god), 0);
    EXPECT_EQ(own->stats()->dealtDamage, 400);
}

TEST_F(FireTest, ZonesBeginAndEndWhereTheirSkillsSay) {
    struct Case {
        int id;
        Side side;
        SkillRange type;
        float first, last;
    };
    using enum SkillRange;
    for (Case c : {Case{13, Side::Player, Ahead, 1050, 1050},
                   {13, Side::Enemy, Around, 700, 700},
                   {13, Side::Player, Screen, 2280, 2280},
                   {28, Side::Enemy, Field, 900, 900},
                   {31, Side::Player, Field, 1100, 1500},
                   {31, Side::Enemy, Field, 900, 500},
                   {108, Side::Player, Field, 950, 350}}) {
        // Zones that stay put get a duration of one second. The moving ones get none and still
        // travel their whole way.
        castZone(c.id, c.side, 1000, c.first == c.last ? 1 : 0, 100, c.type);
        float x = battle->fires->list().front().pos.x;
        EXPECT_EQ(x, c.first) << c.id;
        EXPECT_TRUE(playUntil(
            [&] {
                // The position is read only while the fire is listed, so x keeps the last place
                // seen and front() is never called on an empty list.
                if (!isOver()) x = battle->fires->list().front().pos.x;
                return isOver();
            },
            3));
        EXPECT_EQ(x, c.last) << c.id;
    }
}

// The victim is thrown back at least 350, from 1000 to 650 or less, and takes the damage of 100
// once.
TEST_F(FireTest, ReinforcementsThrowTheFrontBackAndBringThreeBombers) {
    battle->battleMode = BattleMode::GuildWar;  // where every enemy has an aura
    CBattleUnit* victim = dummy(Side::Player, 1000);
    castZone(FireKind::Reinforcements, Side::Enemy, 1100, 0, 200);
    play(0.6f);
    EXPECT_LE(victim->position().x, 650);
    EXPECT_EQ(lost(victim), 100);
    EXPECT_EQ(livingArmies(Side::Enemy).size(), 3U);
    EXPECT_TRUE(isOver());
}

TEST_F(FireTest, ATrapSpringsOnceAndAnUnusedOneIsTakenAway) {
    constexpr int trapTag = 2004;
    hero(6, 1000);
    castHeroFire(FireKind::TrapSkill, 20, 300);
    CBattleUnit* bystander = dummy(Side::Enemy, 1100);
    play(1);
    // An enemy 100 away does not spring the trap, but one 60 away does. The effect then reaches
    // further than the trigger and also hits the first enemy.
    EXPECT_EQ(lost(bystander), 0);
    dummy(Side::Enemy, 1060);
    play(1.2f);
    EXPECT_EQ(lost(bystander), 100);
    EXPECT_EQ(bystander->conditions[ConditionType::MoveSpeedDown], 100);
    EXPECT_FALSE(battle->fieldNode()->childByTag(trapTag));

    // Nobody steps on this one, so its duration of two seconds has to remove the node.
    hero(6, 300);
    castHeroFire(FireKind::TrapSkill, 2, 300);
    EXPECT_TRUE(battle->fieldNode()->childByTag(trapTag));
    play(2.1f);
    EXPECT_FALSE(battle->fieldNode()->childByTag(trapTag));
}

TEST_F(FireTest, TheShieldFollowsTheHeroAndEndsWithItsFireOrItsSector) {
    CBattleUnit *knight = hero(2, 500), *here = dummy(Side::Player, 600), *there = dummy(Side::Player, 1200);
    castHeroFire(FireKind::HalvingAura, 1, 200);
    play(0.1f);
    EXPECT_TRUE(here->halvesDamage && !there->halvesDamage);
    EXPECT_EQ(here->halvingPercent, 40);
    // The shield is measured from where the hero stands now: from 1100 it reaches the unit at 1200
    // and drops the one at 600, now 500 away.
    knight->setPosition(1100, Lane::middle);
    play(0.1f);
    EXPECT_TRUE(there->halvesDamage && !here->halvesDamage);
    play(1);
    EXPECT_FALSE(there->halvesDamage);

    castHeroFire(FireKind::HalvingAura, 9, 200);
    play(0.1f);
    battle->fires->clear();
    // No time is played after clear, so clearing the fires must itself take the shield off the
    // units.
    EXPECT_FALSE(knight->halvesDamage);
}

// Ticks of 0.49 s fall at 0.49 and 0.98 within the 1.2 s, so the enemy loses twice 100. The boosts
// equal the skill value of 40 and end with the totem.
TEST_F(FireTest, TheTotemInspiresFriendsAndHurtsEnemies) {
    hero(1, 500);
    CBattleUnit *own = dummy(Side::Player, 600), *other = dummy(Side::Enemy, 400);
    castHeroFire(FireKind::BuffAura, 1.2f, 200);
    play(1.1f);
    EXPECT_EQ(own->conditions[ConditionType::AttackUp], 40);
    EXPECT_EQ(own->conditions[ConditionType::AttackSpeedUp], 40);
    EXPECT_EQ(lost(other), 200);
    play(0.2f);
    EXPECT_EQ(own->conditions[ConditionType::AttackUp], 0);
}

TEST_F(FireTest, HealingAurasHealFriendsAndHurtEnemies) {
    for (auto [id, heals] : {std::pair{FireKind::HealAura, 400}, {FireKind::HeroAuraSkill, 300}}) {
        battle->units.removeIf([](const CBattleUnit&) { return true; });
        CBattleUnit *healer = hero(4, 500), *own = dummy(Side::Player, 560), *other = dummy(Side::Enemy, 440);
        // Almost no health leaves room for the whole amount healed. Within 0.7 s there is one
        // tick, so the enemy loses 100 once.
        own->hp = 1;
        castHeroFire(id, 0.7f, 200);
        play(0.8f);
        EXPECT_EQ(own->hp, 1 + heals);
        EXPECT_EQ(lost(other), 100);
        EXPECT_EQ(healer->variant, AnimationVariant::Plain);
    }
}

TEST_F(FireTest, TheDoubleHasAShareOfTheHerosStrength) {
    hero(7, 500);
    // Here the damage argument of 60 is the share in percent and the range of 120 is the distance
    // ahead of the hero. The twin therefore stands at 620 with six tenths of the health and an
    // attack of 600.
    castHeroFire(FireKind::HeroDouble, 0, 120, 60);
    EXPECT_TRUE(isOver());
    ASSERT_EQ(livingArmies(Side::Player).size(), 1U);
    const CBattleUnit* twin = livingArmies(Side::Player).front();
    EXPECT_EQ(twin->position().x, 620);
    EXPECT_EQ(twin->hp, plenty * 6 / 10);
    EXPECT_EQ(twin->attack, 600);
}

TEST_F(FireTest, AWaveSweepsAheadAndArrowsHurtOnlyOnceTheyLand) {
    CBattleUnit *near = dummy(Side::Enemy, 1100), *far = dummy(Side::Enemy, 1500), *own = dummy(Side::Player, 300);
    battle->fires->addStraightWave(Side::Player, 100, {500, Lane::middle});
    play(0.2f);
    EXPECT_TRUE(isOver());
    EXPECT_GT(lost(near), 0);
    EXPECT_EQ(lost(far), 0);

    size_t nodes = battle->fieldNode()->children().size();
    battle->fires->add({.kind = FireKind::ArrowRain,
                        .side = Side::Enemy,
                        .delay = 3,
                        .duration = 6,
                        .interval = 0.2f,
                        .pos = own->position(),
                        .range = 250,
                        .value = 20});
    play(2.9f);
    EXPECT_EQ(lost(own), 0);
    EXPECT_GT(battle->fieldNode()->children().size(), nodes + 100);
    play(6);
    // Between the delay of 3 s and the end at 6 s there is room for 15 ticks of 0.2 s, and 15
    // times 20 is 300, which is within the tolerance.
    EXPECT_NEAR(static_cast<double>(lost(own)), 290, 30);
    EXPECT_LE(battle->fieldNode()->children().size(), nodes);
}

}  // namespace
