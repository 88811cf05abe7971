/*
 * Checks what a unit has become once it is placed: its attributes after card, purchases,
 * civilisation, equipment and battle mode have been worked in, then its entrance, and last its bar
 * and damage numbers. A test changes a copy of a card or the shared game and match data first,
 * adds the unit through the placement and reads the fields of the result. The order matters,
 * because bonuses are worked in while a unit is being added. Entrances and gauges also need
 * playing time before their end state can be read.
 */
#include "Classes/battle/units/UnitGauge.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "engine/base/Log.h"
#include "engine/skeleton/Skeleton.h"
#include "tests/Classes/battle/units/UnitTest.h"

#include <set>

using UnitSetUpTest = UnitTest;

// The set is sorted, so its first and last entries are the shortest and longest range. They must
// lie from attRange up to, but not including, attRange + 50, and forty units must bring more than
// ten different values.
TEST_F(UnitSetUpTest, UnitsOfOneCardDifferInRange) {
    _WAR_UNIT_INFO card = cardOf(9);
    std::set<float> ranges;
    for (int i = 0; i < 40; ++i) ranges.insert(addArmy(card, Side::Player, 500)->attackRange);
    EXPECT_GT(ranges.size(), 10u);
    EXPECT_GE(*ranges.begin(), card.attRange);
    EXPECT_LT(*ranges.rbegin(), card.attRange + 50);
}

TEST_F(UnitSetUpTest, WhatThePlayerHasBoughtHelpsOnlyHisSide) {
    // Measured before the skills are in the store, as the value to compare with later.
    int64_t heroAttack = addHero(1, Side::Player, 500)->attack;
    for (int type : {1, 2, 3}) game->guildStoreSkills.emplace_back(make<CGuildStoreSkillData>())->skillType = type;
    _WAR_UNIT_INFO card = cardOf(4);
    // Round values make the tenth easy to see: 1000 + 1000 / 10 = 1100 for the player's side,
    // while the enemy stays at 1000.
    card.attack = card.armor = card.hp = 1000;
    auto stats = [](const CBattleUnit* unit) { return std::tuple(unit->attack, unit->defence, unit->hp, unit->maxHp); };
    EXPECT_EQ(stats(addArmy(card, Side::Player, 500)), std::tuple(1100, 1100, 1100, 1100));
    EXPECT_EQ(stats(addArmy(card, Side::Enemy, 900)), std::tuple(1000, 1000, 1000, 1000));
    EXPECT_EQ(addHero(1, Side::Player, 500)->attack, heroAttack + heroAttack / 10);
    EXPECT_EQ(addHero(1, Side::Enemy, 900)->attack, heroAttack);
}

TEST_F(UnitSetUpTest, ACardFightsBetterForItsOwnCivilisation) {
    // Both sides get the card's civilisation, so whether the bonus applies depends on mode and
    // side alone. With 20 percent, 1000 attack becomes 1200.
    game->civil = game->matchData->civil = 2;
    _WAR_UNIT_INFO card = cardOf(4);
    card.attack = 1000;
    card.combineCivil = 2;
    card.combineType = 3;
    card.combineValue = 20;
    for (auto [mode, side, attack] : {std::tuple{BattleMode::Stage, Side::Player, 1200},
                                      {BattleMode::TimeCrevice, Side::Player, 1000},
                                      {BattleMode::Player, Side::Enemy, 1200},
                                      {BattleMode::Stage, Side::Enemy, 1000}}) {
        battle->battleMode = mode;
        EXPECT_EQ(addArmy(card, side, 500)->attack, attack) << static_cast<int>(mode);
    }
    // With combineType 2 the 20 goes to damage reduction instead of attack, where the option of
    // type 11 adds its 5: 20 + 5 = 25. The other two options must not change that sum. The loop
    // has left the mode at Stage, in which the player's side gets the bonus.
    card.combineType = 2;
    card.options = {{.optionType = 11, .optionValue = 5}, {.optionType = 0, .optionValue = 9}, {.optionType = 12}};
    EXPECT_EQ(addArmy(card, Side::Player, 500)->ability(Ability::DamageReduction), 25);
}

TEST_F(UnitSetUpTest, ArmiesGetAShareOfTheirEquipmentAndHeroesAllOfIt) {
    constexpr int sword = 11001;
    game->matchData->items = {
        {.itemKey = 7, .itemId = sword, .baseValue = 400, .options = {{.optionType = 8, .minValue = 10}}}};
    _WAR_UNIT_INFO card = cardOf(4);
    card.attSpeed = 2;
    // There is no item with key 8 in the match data, so an unknown key has to be passed over
    // without harm.
    card.itemKeys = {7, 8};
    CBattleUnit* unit = addArmy(card, Side::Enemy, 900);
    // The sword's 400 counts twice with an attSpeed of 2, which gives the 800. The army's share is
    // then taken from the tables and cut down to a whole number.
    EXPECT_EQ(unit->attack - card.attack,
              static_cast<int>(800 * tables().getArmyEquipPlusValue(ArmyClass::Normal, "AP")));
    // Were the share in the tables zero, the comparison above would hold without any equipment at
    // work.
    EXPECT_GT(unit->attack, card.attack);
    EXPECT_FLOAT_EQ(unit->ability(Ability::LifeSteal),
                    10 * tables().getArmyEquipPlusValue(ArmyClass::Normal, "Option"));

    int64_t bare = addHero(2, Side::Enemy, 900)->attack;
    // The hero refers to the same item by its key 7, and gets the full 400 attack and the full 10
    // of the option.
    game->matchData->heroEquips = {{1, 7}};
    CBattleUnit* hero = addHero(2, Side::Enemy, 900);
    EXPECT_EQ(hero->attack, bare + 400);
    EXPECT_EQ(hero->ability(Ability::LifeSteal), 10);

    // The item is still in the match data and on the card, yet in this mode the attack stays that
    // of the card.
    battle->battleMode = BattleMode::PlayerWithoutReport;
    EXPECT_EQ(addArmy(card, Side::Enemy, 900)->attack, card.attack);
}

TEST_F(UnitSetUpTest, TheEnemiesOfAGuildWarShineWithoutAWeaponOfTheirOwn) {
    constexpr int boss = 1506;
    battle->battleMode = BattleMode::GuildWar;
    // Auras hang on the skeleton as children, so their number can be read there without knowing
    // their names.
    auto auras = [](const CBattleUnit* unit) { return unit->skeleton->children().size(); };
    EXPECT_EQ(auras(addArmy(boss, Side::Enemy, 900)), 2U);
    EXPECT_EQ(auras(addArmy(ArmyId::Bomber, Side::Enemy, 900)), 2U);
    EXPECT_EQ(auras(addArmy(boss, Side::Player, 500)), 0U);
    // The counts only prove that the nodes exist; this proves that nothing they asked for was
    // missing.
    EXPECT_EQ(missingResources(), std::vector<std::string>());
}

TEST_F(UnitSetUpTest, AHeroWithFourSkillsBeginsInMelee) {
    _WAR_HERO_INFO card = game->GetBattleHeroInfo(1, 10);
    card.attRange = 400;
    card.heroType = 2;
    // The fourth skill cuts the range from 400 to 60 and makes the hero a melee fighter. baseRange
    // keeps the card's 400 in both cases.
    for (auto [skills, range, type] : {std::tuple{3, 400.0f, ArmyType::Ranged}, {4, 60.0f, ArmyType::Melee}}) {
        card.skills.resize(skills);
        CBattleUnit* hero = battle->placement->addHero(card, Side::Player, {});
        EXPECT_EQ(hero->attackRange, range);
        EXPECT_EQ(hero->baseRange, 400);
        EXPECT_EQ(hero->armyType, type);
    }
}

TEST_F(UnitSetUpTest, AGateHasTheStrengthOfItsLevelOrOfTheLastOne) {
    const Value& hps = tables().GameDataByName(5004)["Hp"];
    // Level 2 reads its own entry, level 999 lies beyond the table and falls back on the last one,
    // and hit points given by the caller, here 5, go before the table. A given 0 means that the
    // table decides.
    for (auto [level, given, hp] :
         {std::tuple{2, 0, hps[2].toInt()}, {999, 0, hps.items().back().toInt()}, {2, 5, 5}}) {
        auto gate = make<CBattleUnit>();
        gate->initMission(level, Side::Enemy, given);
        EXPECT_EQ(gate->maxHp, hp);
        EXPECT_GT(gate->attack, 0);
    }
}

TEST_F(UnitSetUpTest, BlocksAreAsHardToHitAsTheirTypeSays) {
    // Type 0 alone does not settle it: block 5008 has godTime with it and 5001 does not. Type 2
    // keeps a block from being aimed at without giving it godTime.
    for (auto [id, type, godTime, untargetable] :
         {std::tuple{5001, 0, false, false}, {5001, 1, true, true}, {5001, 2, false, true}, {5008, 0, true, false}}) {
        _WAR_UNIT_INFO card = cardOf(id);
        card.objectType = type;
        CBattleUnit* block = battle->placement->addBlock(card, {900, Lane::middle});
        EXPECT_EQ(std::pair(block->godTime, block->untargetable), std::pair(godTime, untargetable)) << id << type;
    }
}

TEST_F(UnitSetUpTest, AUnitWithoutFigureOrAttackListStillFights) {
    _WAR_UNIT_INFO card = cardOf(4);
    card.armyId = 399;
    card.attackInfo = {};
    addArmy(card, Side::Player, 500);
    CBattleUnit* victim = dummy(Side::Enemy, 600);
    // The victim has to lose twice the card's attack, so a single blow isn't enough to pass.
    EXPECT_TRUE(playUntil([&] { return victim->hp <= victim->maxHp - 2 * card.attack; }, 10));
    // The figure is missing on purpose here, so what was noted about it is dropped.
    forgetMissingResources();
}

// ---- Entrances

TEST_F(UnitSetUpTest, WhoDropsInIsSafeUntilHeHasLanded) {
    _WAR_UNIT_INFO card = cardOf(41);
    CBattleUnit* scout = addArmy(card, Side::Player, 0);
    scout->SetUnitAppear(Entrance{card.summonPosition}, {700, 165});
    play(1.4f);
    // The unit already stands at its landing place while it is in the air. The height is in the
    // skeleton, whose y has to be back at 0 after landing.
    EXPECT_EQ(scout->position(), (Vec2{700, 165}));
    EXPECT_EQ(scout->action, ActionCode::InTheAir);
    EXPECT_TRUE(scout->godTime);
    play(0.5f);
    EXPECT_FALSE(scout->godTime);
    EXPECT_EQ(scout->action, ActionCode::Walk);
    EXPECT_EQ(scout->skeleton->position().y, 0);
}

TEST_F(UnitSetUpTest, ANoblesEntranceEndsWhateverInterruptsIt) {
    // One noble waits at the target itself, the other far to the left of it at -640. Both must end
    // up at 700, although they are interrupted before any time has passed.
    for (auto [id, waitsAt] : {std::pair{501, 700.0f}, {1504, -640.0f}}) {
        CBattleUnit* noble = addArmy(cardOf(id, 6), Side::Player, 0);
        noble->SetUnitAppear(Entrance::Appears, {700, 165});
        EXPECT_EQ(noble->position().x, waitsAt);
        EXPECT_EQ(noble->zOrder(), 555);
        noble->interrupt();
        play(0.9f);
        EXPECT_TRUE(noble->godTime);
        // The protection must outlast the first 0.9 seconds and end within the next 0.3, so an
        // interruption neither cuts it short nor leaves it on for good.
        ASSERT_TRUE(playUntil([&] { return !noble->godTime; }, 0.3f));
        EXPECT_NEAR(noble->position().x, 700, 3);
    }
    for (int id = 501; id <= 512; ++id) {
        CBattleUnit* noble = addArmy(cardOf(id, 6), Side::Enemy, 0);
        noble->SetUnitAppear(Entrance::Appears, {900, 165});
        EXPECT_EQ(noble->skeleton->skew().y, 0) << id << " looks at his own end";
    }
}

TEST_F(UnitSetUpTest, AGuardWalksToHisPostAndStays) {
    CBattleUnit* guard = addArmy(58, Side::Enemy, width());
    guard->SetUnitAppear(Entrance::WalksIn, guard->position());
    // This is more time than the 600 from the edge take him, so it also shows that he doesn't walk
    // on.
    play(15);
    EXPECT_EQ(guard->position().x, width() - 600);
    EXPECT_EQ(guard->action, ActionCode::Stand);
}

// ---- Gauges

TEST_F(UnitSetUpTest, BarsShowWhatIsLeft) {
    auto fillAt = [](CBattleUnit* unit, int percent) {
        // With a maximum of 100, the hit points are the percentage. The bar doesn't follow the
        // fields by itself here, so the gauge is told to update.
        unit->maxHp = 100;
        unit->hp = percent;
        unit->gauge->setHpGage();
        return unit->childByTag(UnitGauge::barTag)->child<Sprite>(UnitGauge::fillTag);
    };
    CBattleUnit* unit = dummy(Side::Enemy, 900);
    CBattleUnit* gate = addGate(Side::Player);
    EXPECT_EQ(fillAt(unit, 50)->frame(), Pictures::frame("hp_box_blue.png"));
    EXPECT_EQ(fillAt(unit, 49)->frame(), Pictures::frame("hp_box_red.png"));
    EXPECT_EQ(fillAt(unit, 50)->width(), 35);
    // Units and gates change their picture on different sides of the middle: at exactly 50 a unit
    // still has the upper one, a gate already the lower.
    EXPECT_EQ(fillAt(gate, 51)->frame(), Pictures::frame("warUI_gate_gage_b.png"));
    EXPECT_EQ(fillAt(gate, 50)->frame(), Pictures::frame("warUI_gate_gage.png"));
    play(1.1f);
    EXPECT_FALSE(unit->childByTag(UnitGauge::barTag)->isVisible());
    // A unit's bar disappears after a while and comes back with the next update, whereas a gate's
    // stays in view.
    EXPECT_TRUE(fillAt(unit, 1)->isVisibleWithParents());
    EXPECT_TRUE(gate->childByTag(UnitGauge::barTag)->isVisible());
    battle->battleMode = BattleMode::TutorialPreview;
    EXPECT_FALSE(fillAt(gate, 40)->isVisibleWithParents());
}

TEST_F(UnitSetUpTest, NumbersStackUpAndGoAway) {
    CBattleUnit* unit = dummy(Side::Player, 500);
    for (int hit = 0; hit < 3; ++hit) {
        unit->pendingDamage = 123;
        play(0.35f);
    }
    std::vector<Node*> numbers = battle->fieldNode()->childrenWithTag(UnitGauge::numberTag);
    ASSERT_EQ(numbers.size(), 3u);
    // A number has one child for each digit, so 123 has three.
    EXPECT_EQ(numbers[0]->children().size(), 3u);
    // The two older ones have risen by themselves as well.
    float lift = numbers[0]->children()[0]->height() * 0.6f;
    // The oldest number comes first in the list and must be the highest, with more than 0.6 of a
    // digit's height between neighbours.
    EXPECT_GT(numbers[0]->position().y, numbers[1]->position().y + lift);
    EXPECT_GT(numbers[1]->position().y, numbers[2]->position().y + lift);
    play(1.3f);
    EXPECT_FALSE(battle->fieldNode()->childByTag(UnitGauge::numberTag));
}
