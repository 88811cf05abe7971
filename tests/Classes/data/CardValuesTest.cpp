/*
 * Checks the numbers that cards get from the tables by grade, level, title and item. The same army
 * is asked for in two ways: GetArmyInfo returns the values of a card, and SetArmyBattleInfo fills
 * in a unit for battle, with different limits for some grades. Further tests cover the cost of
 * levels, heroes and gate skills. Much of it concerns the edges: levels below 1 or past the end of
 * a list, missing grades and sums too large for an int.
 */
#include "Classes/data/tables/CardValues.h"

#include "Classes/data/records/battles/WarCards.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CGateData.h"
#include "engine/data/Format.h"
#include "tests/support/game/GameStateTest.h"

#include <limits>

class CardValuesTest : public GameStateTest {
protected:
    /// Attack 100 and 10 more with each level, 7 beyond the highest of a noble grade. Army 1200 is a boss.
    void loadArmies() {
        // The five entries differ in what a noble army needs for them. The empty second one has to
        // be skipped, and the fifth has a value that an item can raise.
        auto skill = [](int id, int passive) { return Value::map({{"ID", id}, {"Sk_bPassive", passive}}); };
        auto ownSkill = Value::map({{"ID", 5}, {"Sk_bPassive", 1}, {"Sk_Value", 50}});
        Value army =
            Value::map({{"Name", Value::list({"Guard", "Guard 1"})},
                        {"Name2", Value::list({"of the gate", "of the king"})},
                        {"SkInfo", Value::list({skill(1, 0), Value::map(), skill(3, 1), skill(4, 1), ownSkill})},
                        {"Transcendence", Value::map({{"Attack", 7}, {"LimitLevel", 45}, {"Crest", 2}})}});
        // All nine grades have a status, but grade 6 is missing from Enchant below. It therefore
        // has no highest level to grow towards and stays at its first value.
        for (int grade = 0; grade <= 8; ++grade) {
            army.add({"Status"}, Value::map({{"Attack", 100}, {"SummonCost", 60}}));
            army.add({"Levelup"}, Value::map({{"Attack", 10}}));
        }
        auto highest = [](int level) { return Value::map({{"MaxLevel", level}}); };
        load(TableKind::Armies, {{"SoldierID", Value::map({{"ID_012", army}, {"ID_1200", army}})},
                                 {"TranscendenceCost", Value::map({{"LimitLevel", 35}})},
                                 {"Enchant", Value::map({{"3", highest(20)},
                                                         {"4", highest(80)},
                                                         {"5", highest(30)},
                                                         {"7", highest(40)},
                                                         {"8", highest(62)}})}});
    }

    // SetArmyBattleInfo reads the id, the grade and the level from the unit itself, so these must
    // be set before the call. The item may be null for a unit that wears none.
    _WAR_UNIT_INFO unit(int armyId, int grade, int level, bool titleAwarded = false, CEquipItem* item = nullptr) {
        _WAR_UNIT_INFO made;
        made.armyId = armyId;
        made.level = level;
        made.grade = grade;
        game->SetArmyBattleInfo(made, titleAwarded, item);
        return made;
    }
    static std::vector<int> skillIds(const _WAR_UNIT_INFO& unit) {
        std::vector<int> ids;
        for (const WarSkill& skill : unit.skills) ids.push_back(skill.id);
        return ids;
    }
};

// Compares card and battle values. Level 1 has the plain status and each further level adds to it,
// so grade 3 at level 20 has 100 + 19 * 10 = 290.
TEST_F(CardValuesTest, ArmiesGrowByTheRulesOfTheirGrade) {
    loadArmies();
    constexpr int most = std::numeric_limits<int>::max();
    struct Case {
        int armyId, grade, level, attack, battleAttack;
    };
    // Grade 7 reaches 100 + 39 * 10 = 490 at its highest level of 40, and three more levels at 7
    // make 511. Grade 8 has 100 + 61 * 10 = 710 at level 62, and 13 more levels add 91 for the
    // card but nothing in battle. The boss stops at 290 as a card and reaches 100 + 74 * 10 = 840
    // in battle. At the largest level the sum stays at the top of int instead of wrapping around.
    for (auto [armyId, grade, level, attack, battleAttack] : {
             Case{12, 3, 0, 100, 100},
             Case{12, 3, 20, 290, 290},
             Case{12, 3, 25, 290, 290},    // no further
             Case{12, 5, 34, 430, 430},    // at the same rate
             Case{12, 7, 43, 511, 511},    // at the noble rate
             Case{12, 4, 75, 840, 840},    // the grade goes that far
             Case{12, 8, 75, 801, 710},    // levels above 60 are no reason to grow beyond the highest in a battle
             Case{1200, 3, 75, 290, 840},  // bosses have no highest level there
             Case{12, 7, most, most, most},
             Case{12, 6, 9, 100, 100},  // a grade without data
             Case{13, 3, 20, 0, 0},
         }) {
        SCOPED_TRACE(formatted("army %d of grade %d at level %d", armyId, grade, level));
        EXPECT_EQ(game->GetArmyInfo(armyId, grade, level).attack, attack);
        EXPECT_EQ(unit(armyId, grade, level).attack, battleAttack);
    }
}

// Grade 3 reports zeros although the table gives it a highest level of 20. Grade 5 takes its limit
// of 35 from the common TranscendenceCost, whereas grade 7 takes 45 and the two crests from the
// army's own Transcendence entry.
TEST_F(CardValuesTest, OnlyTranscendingGradesNameTheirLimits) {
    loadArmies();
    struct Case {
        int grade, maxLevel, limitLevel, crests;
    };
    for (auto [grade, maxLevel, limitLevel, crests] : {Case{3, 0, 0, 0}, Case{5, 30, 35, 0}, Case{7, 40, 45, 2}}) {
        auto info = game->GetArmyInfo(12, grade, 1);
        EXPECT_EQ(info.maxLevel, maxLevel) << grade;
        EXPECT_EQ(info.limitLevel, limitLevel) << grade;
        EXPECT_EQ(info.transcendenceCrests, crests) << grade;
    }
}

// The title selects the second entry of Name2 and lowers the cost from 60 to 35. Grade 5 is asked
// with the title as well, to show that it has no effect there. Card and battle unit must agree on
// the cost.
TEST_F(CardValuesTest, ATitleRenamesANobleArmyAndMakesItCheaper) {
    loadArmies();
    EXPECT_EQ(game->GetArmyInfo(12, 7, 1).secondName, "of the gate");
    EXPECT_EQ(game->GetArmyInfo(12, 7, 1).summonCost, 60);
    EXPECT_EQ(game->GetArmyInfo(12, 7, 1, true).secondName, "of the king");
    EXPECT_EQ(game->GetArmyInfo(12, 7, 1, true).summonCost, 35);
    EXPECT_EQ(game->GetArmyInfo(12, 5, 1, true).secondName, "of the gate");
    EXPECT_EQ(unit(12, 7, 1, true).summonCost, 35);
    EXPECT_EQ(unit(12, 5, 1, true).summonCost, 60);
}

// The info must hold copies of its texts and skills, because destroying the tables would leave
// references into them dangling. The empty skill entry is not copied, which makes four out of
// five.
TEST_F(CardValuesTest, AnArmysTextsOutliveTheTables) {
    loadArmies();
    auto info = game->GetArmyInfo(12, 1, 1);
    GameDataManager::destroyInstance();
    EXPECT_EQ(info.armyName, "Guard 1");
    EXPECT_EQ(info.skills.size(), 4u);
}

// Each late skill of grade 7 has its own condition: skill 3 needs level 40, the highest of this
// grade here, skill 4 the title, and skill 5 the item made for this army. Grade 5 has them all
// from level 1.
TEST_F(CardValuesTest, NobleArmiesEarnTheirLastSkills) {
    loadArmies();
    auto item = make<CEquipItem>();
    item->uniqueArmyId = 12;
    EXPECT_EQ(skillIds(unit(12, 7, 39)), (std::vector{1}));
    EXPECT_EQ(skillIds(unit(12, 7, 40)), (std::vector{1, 3}));
    EXPECT_EQ(skillIds(unit(12, 7, 39, true)), (std::vector{1, 4}));
    EXPECT_EQ(skillIds(unit(12, 7, 40, true, item)), (std::vector{1, 3, 4, 5}));
    EXPECT_EQ(skillIds(unit(12, 5, 1)), (std::vector{1, 3, 4, 5}));
    // The same item now belongs to another army, and the fifth skill is gone although an item is
    // still worn.
    item->uniqueArmyId = 13;
    EXPECT_EQ(skillIds(unit(12, 7, 39, false, item)), (std::vector{1}));
}

// Up to its highest level of 9 the item leaves the skill at 50; at level 12, three levels above,
// it adds 30. The last case checks that the sum stops at the largest int. The skill is the last of
// the unit, because it is there only with the item.
TEST_F(CardValuesTest, AnItemAboveItsHighestLevelStrengthensItsSkill) {
    loadArmies();
    auto item = make<CEquipItem>();
    item->uniqueArmyId = 12;
    item->maxLevel = 9;
    for (auto [level, value] : {std::pair{9, 50}, {12, 80}, {std::numeric_limits<int>::max(), 2147483647}}) {
        item->level = level;
        EXPECT_EQ(unit(12, 7, 1, false, item).skills.back().value, value);
    }
}

// The second number of EventInfo replaces one value: type 1 the selling price, type 2 the
// experience points. Army 1 has no row of its own and still gets the values of its grade.
TEST_F(CardValuesTest, LevelsCostAndGiveWhatTheirGradeSays) {
    auto event = [](int type) { return Value::map({{"EventType", type}, {"EventInfo", Value::list({1, 999})}}); };
    load(TableKind::Armies,
         {{"SoldierID", Value::map({{"ID_002", event(1)}, {"ID_003", event(2)}})},
          {"Enchant", Value::map({{"1", Value::map({{"MaxLevel", 2},
                                                    {"Exp", Value::list({10, 20, 30})},
                                                    {"ExpPoint", Value::list({1, 2, 3})},
                                                    {"SellCost", Value::list({100, 200, 300})}})}})}});
    struct Case {
        int armyId, level, exp, expPoint, sellCost;
    };
    // Levels read the lists from 1, and anything lower counts as 1. The smallest int is included
    // because subtracting 1 from it would overflow. Level 3 lies above the highest level of 2: the
    // needed experience still comes from the third entry, while points and price stay at the
    // second. Level 4 is past the list and needs 0.
    for (auto [armyId, level, exp, expPoint, sellCost] : {
             Case{1, std::numeric_limits<int>::min(), 10, 1, 100},
             Case{1, 0, 10, 1, 100},
             Case{1, 2, 20, 2, 200},
             Case{1, 3, 30, 2, 200},  // worth no more than at the highest level
             Case{1, 4, 0, 2, 200},
             Case{2, 1, 10, 1, 999},  // for selling
             Case{3, 1, 10, 999, 100},
         }) {
        SCOPED_TRACE(formatted("army %d at level %d", armyId, level));
        auto info = game->GetArmyEnchantInfo(armyId, 1, level);
        EXPECT_EQ(info.exp, exp);
        EXPECT_EQ(info.expPoint, expPoint);
        EXPECT_EQ(info.sellCost, sellCost);
    }
    EXPECT_EQ(game->GetArmyEnchantInfo(1, 2, 1).maxLevel, 0);
}

// The band chooses both the base and the growth, but the growth counts all levels since the first.
// Level 10 gives 1000 + 9 * 1 = 1009, and level 11, in the second band, gives 2000 + 10 * 2 =
// 2020. Level 0 counts as level 1.
TEST_F(CardValuesTest, HeroesGrowInBandsOfTenLevels) {
    Value hero = Value::map({{"Name", "HERO"}, {"HeroType", 2}, {"BuyResID", Value::map({{"3", 250}})}});
    for (int band = 1; band <= 6; ++band) {
        hero.add({"Status", "Attack"}, 1000 * band);
        hero.set({"LevelUP", formatted("%d", band), "Attack"}, band);
    }
    hero.add({"Skills", "Sk_ID"}, Value::map({{"ID", 8}, {"Sk_CoolTime", 12}, {"Sk_Upgrade", Value::list({3, 4})}}));
    load(TableKind::Heroes, {{"heroID", Value::map({{"ID_004", hero}})}});
    files.setTexts("\"HERO\" = \"Ada\";");

    for (auto [level, attack] : {std::pair{0, 1000}, {1, 1000}, {10, 1009}, {11, 2020}, {25, 3072}, {51, 6300}}) {
        EXPECT_EQ(game->GetHeroInfo(4, level).attack, attack) << level;
        EXPECT_EQ(game->GetBattleHeroInfo(4, level).attack, attack) << level;
    }
    auto info = game->GetHeroInfo(4, 7);
    EXPECT_EQ(info.name, "Ada");
    EXPECT_EQ(info.buyCashPrice, 250);
    ASSERT_EQ(info.skills.size(), 1u);
    EXPECT_EQ(info.skills[0].upgrade, 3);
    EXPECT_EQ(info.skills[0].coolTime, 12);
    // An unknown hero is recognised by the id 0; the level asked for is kept even then.
    EXPECT_EQ(game->GetHeroInfo(5, 7).heroId, 0);
    EXPECT_EQ(game->GetHeroInfo(5, 7).level, 7);
}

// The step is an index from 0 into both lists. A negative one reads the first entry, and one past
// the end costs nothing, so a cost of 0 also means that there is no further level.
TEST_F(CardValuesTest, AHerosNextLevelCostsGoldAndCrests) {
    auto crests = [](int rank, int count) { return Value::map({{"CrestRank", rank}, {"resourceCount", count}}); };
    load(TableKind::Heroes, {{"Enchant", Value::map({{"MaxLevel", 60},
                                                     {"ExpCost", Value::list({100, 200})},
                                                     {"ExpCrest", Value::list({crests(1, 5), crests(2, 6)})}})}});
    for (auto [step, cost, count] : {std::tuple{-3, 100, 5}, {1, 200, 6}, {2, 0, 0}}) {
        EXPECT_EQ(game->GetHeroEnchantInfo(step).expCost, cost) << step;
        EXPECT_EQ(game->GetHeroEnchantInfo(step).crestCount, count) << step;
    }
}

TEST_F(CardValuesTest, AGateSkillKeepsItsValueWhereTheTableEnds) {
    Value gate;
    gate.set({"SKInfo", "01", "SkUpValue"}, Value::list({30, 40}));
    load(TableKind::Objects, {{"dwIDs", Value::map({{"id_5004", gate}})}});
    auto skill = make<CGateSkill>();
    skill->skillId = 1;
    skill->value = 7;
    // The rounds share one skill, so their order matters: level 0 leaves the value alone and must
    // come first, while it is still 7. Level 1 comes last and shows that the value can also go
    // down again, from 40 to 30.
    for (auto [level, value] : {std::pair{0, 7}, {2, 40}, {3, 40}, {1, 30}}) {
        skill->skillLevel = level;
        game->SetGateBattleInfo(skill);
        EXPECT_EQ(skill->value, value) << level;
    }
}
