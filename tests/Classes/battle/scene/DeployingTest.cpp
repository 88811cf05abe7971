/*
 * Checks how units get onto the field: by the player's cards, by the automatic battle, by the
 * opponent's order and by timed waves. A deployment goes through the cost gauge, the cooling time,
 * the population limit and the card's summon type, and tests switch off the checks they don't
 * examine by making cards free or emptying the armies. Results are read from the living armies of
 * a side, whose order is the order of arrival. Card data has to be changed before openPrepared()
 * if the battle is to be built from it, while the decks of an open battle are changed directly.
 */
#include "Classes/battle/deploy/BattleWaves.h"
#include "Classes/battle/deploy/Deployer.h"
#include "Classes/battle/deploy/UnitButtons.h"
#include "Classes/battle/field/Placement.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/cards/CGateData.h"
#include "engine/ui/Menu.h"
#include "tests/support/game/BattleTest.h"

class DeployingTest : public BattleTest {
protected:
    _WAR_UNIT_INFO& myCard(int index) { return battle->decks.player[index]; }
    // Without cost and cooling, the summon type and the room on the field are what is left to
    // refuse a card.
    void makeFree(_WAR_UNIT_INFO& card, SummonType type) {
        card.summonCost = 0;
        card.coolTime = 0;
        card.summonType = static_cast<int>(type);
    }
    bool deploy(int index) { return battle->deployment->retUnitButton(index, Side::Player); }
    MenuItem* button(std::string_view name) { return battle->hudLayer->findBelow<MenuItem>(name); }
    /// Nobody comes to the gate's help, and nothing is fought.
    void prepareQuietAttack() {
        prepareSampleBattle({BattleMode::Player});
        game->matchData->gateSkills.clear();
        game->matchData->plunderTime = 9999;
        // The enemy hero comes when his gate has fallen below this share of its strength: 80
        // brings him at half, and 0 keeps him away from a gate that stands.
        game->matchData->wallHP = 0;
    }
};

TEST_F(DeployingTest, ARefusedCardCostsNothing) {
    openEmptyField();
    BattleSide& side = battle->sides.player;
    myCard(0).summonCost = myCard(1).summonCost = 20;
    // A gauge of 19.9 must not be rounded up to pay for 20.
    side.cost = 19.9f;
    EXPECT_FALSE(deploy(0)) << "too dear";
    side.cost = 50;
    EXPECT_TRUE(deploy(0));
    EXPECT_FALSE(deploy(0)) << "cooling";
    side.populationLimit = 1;
    EXPECT_FALSE(deploy(1)) << "no room";
    EXPECT_FALSE(deploy(10));
    EXPECT_FALSE(deploy(-99));
    // One card of 20 was paid out of 50; the refusals for cooling, for room and for indices
    // without a card took nothing.
    EXPECT_EQ(side.cost, 30);
    EXPECT_EQ(livingArmies(Side::Player).size(), 1u);
}

TEST_F(DeployingTest, SummonTypesLimitTheUnitsAndOnlyCountedOnesAreCountedOff) {
    openEmptyField();
    makeFree(myCard(0), SummonType::Counted);
    makeFree(myCard(1), SummonType::OncePerBattle);
    makeFree(myCard(2), SummonType::OneAtATime);
    for (int index : {0, 0, 0, 1, 2}) EXPECT_TRUE(deploy(index));
    EXPECT_FALSE(deploy(1));
    EXPECT_FALSE(deploy(2));
    // Five units stand on the field, but the two limited ones don't count towards the population.
    EXPECT_EQ(battle->sides.player.population, 3);

    // Spares the first unit and kills two counted and two limited ones, so the population falls
    // from 3 to 1 and not below. Death frees the one-at-a-time card, while the once-per-battle
    // card stays used up.
    for (CBattleUnit* unit : livingArmies(Side::Player) | std::views::drop(1)) kill(unit);
    play(2);
    EXPECT_EQ(battle->sides.player.population, 1);
    EXPECT_FALSE(deploy(1));
    EXPECT_TRUE(deploy(2));
    // The spots are held beside the list of units, so removing the dead must shift both alike.
    for (int i = 0; i < battle->units.size(); ++i)
        EXPECT_EQ(battle->units.spots()[i].x, battle->units[i]->position().x) << "the spots follow the list";
}

TEST_F(DeployingTest, UnitsTakeTheFiveLanesInTurn) {
    openEmptyField();
    makeFree(myCard(0), SummonType::Counted);
    std::vector<float> lanes;
    for (int i = 0; i < 6 && deploy(0); ++i) lanes.push_back(livingArmies(Side::Player).back()->position().y);
    // From the middle at 180 the lanes alternate by 15 and then by 30 to either side, and the
    // sixth unit starts over.
    EXPECT_EQ(lanes, (std::vector<float>{180, 195, 165, 210, 150, 180}));
}

TEST_F(DeployingTest, TheGaugeRefillsFasterAsAnAttackGoesOn) {
    prepareQuietAttack();
    game->battleInfo->armies.clear();
    game->battleInfo->enemyArmies.clear();
    openPrepared();
    auto refillInHalfASecond = [this] {
        // Starting from empty makes the reading the refill alone, without the gauge's upper limit
        // cutting it short.
        battle->sides.player.cost = 0;
        play(0.5f);
        return battle->sides.player.cost;
    };
    // Half a second gives 2.5, a rate of 5 a second. Past half a minute it is 6.25, a quarter
    // more, and after some 157 seconds 50, ten times the first.
    EXPECT_NEAR(refillInHalfASecond(), 2.5f, 0.01f);
    play(31);
    EXPECT_NEAR(refillInHalfASecond(), 3.125f, 0.01f);
    play(125);
    EXPECT_NEAR(refillInHalfASecond(), 25, 0.01f);
}

TEST_F(DeployingTest, InTheTimeCreviceNothingRefillsAndNothingCools) {
    open({BattleMode::TimeCrevice});
    EXPECT_TRUE(deploy(0));
    EXPECT_TRUE(deploy(0));
    play(2);
    // Two cards in a row show that nothing cools, and after two seconds the gauge is still exactly
    // the 250 from the start less both costs.
    EXPECT_EQ(battle->sides.player.cost, 250 - 2 * myCard(0).summonCost);

    auto bossIsThere = [this] { return battle->placement->FindUniqArmy(1501, 1, Side::Enemy); };
    EXPECT_FALSE(bossIsThere());
    // Here the end of the time calls the boss and doesn't finish the battle, which stays in Play.
    battle->elapsedTime = battle->timeLimit;
    play(1);
    EXPECT_TRUE(bossIsThere());
    EXPECT_FALSE(battle->placement->FindUniqArmy(1501, 2, Side::Enemy));
    EXPECT_EQ(battle->battleStatus, BattleStatus::Play);
}

TEST_F(DeployingTest, TheOpponentFollowsHisOrderPastWhatHeCannotPlay) {
    prepareQuietAttack();
    game->battleInfo->armies.clear();
    std::vector<_WAR_UNIT_INFO>& cards = game->battleInfo->enemyArmies = {cardOf(6), cardOf(9), cardOf(2), {}};
    for (_WAR_UNIT_INFO& card : cards) makeFree(card, SummonType::Counted);
    cards[2].summonCost = 9999;
    // Card 1 is the 9. Card 2 is too dear, 77 and -1 name no card and 3 is a blank one, so these
    // are passed over. Then come 1 and 0, the 9 and the 6, and the round begins again with another
    // 9.
    game->matchData->summonOrder = {1, 2, 77, 3, -1, 1, 0};
    openPrepared();
    // Units may already stand on the field when the battle opens, so the arrivals are counted from
    // here.
    size_t atStart = livingArmies(Side::Enemy).size();
    ASSERT_TRUE(playUntil([&] { return livingArmies(Side::Enemy).size() == atStart + 4; }, 6));

    std::vector<int> came;
    for (const CBattleUnit* unit : livingArmies(Side::Enemy) | std::views::drop(atStart)) came.push_back(unit->id);
    EXPECT_EQ(came, (std::vector{9, 9, 6, 9}));
}

TEST_F(DeployingTest, TheEnemyHeroComesWhenHisGateIsHurt) {
    prepareQuietAttack();
    game->matchData->wallHP = 80;
    openPrepared();
    play(1);
    EXPECT_EQ(battle->battleStatus, BattleStatus::Play);
    battle->enemyGate->hp = battle->enemyGate->maxHp / 2;
    frames(1);
    EXPECT_EQ(battle->battleStatus, BattleStatus::Event);
    EXPECT_FLOAT_EQ(battle->sides.enemy.maxCost, 55);
    ASSERT_TRUE(playUntil(BattleStatus::Play));
    frames(5);
    // The gate is still at half its strength, so without a memory of the first arrival the event
    // would start again.
    EXPECT_EQ(battle->battleStatus, BattleStatus::Play) << "once";
}

TEST_F(DeployingTest, AWaveComesAtItsTimeOneAfterTheOther) {
    open({BattleMode::DefenceStage});
    auto wave = [](int time, int turn) { return Value::map({{"EIndex", 1}, {"Time", time}, {"Turn", turn}}); };
    // Wave sets are numbered from 1 but listed from 0, so set 2 is the second entry: three units
    // from second 2, arriving one by one. Set 3 follows by itself and brings its single unit
    // within the last second.
    battle->waves->stageEntry =
        Value::map({{"Wave", Value::list({{}, Value::list({wave(2, 3)}), Value::list({wave(1, 1)})})}});
    battle->waves->setWaveData(2);
    play(1.9f);
    EXPECT_EQ(livingArmies(Side::Enemy).size(), 0u);
    play(0.15f);
    EXPECT_EQ(livingArmies(Side::Enemy).size(), 1u);
    play(0.3f);
    EXPECT_EQ(livingArmies(Side::Enemy).size(), 3u);
    play(1);
    EXPECT_EQ(livingArmies(Side::Enemy).size(), 4u);
    EXPECT_EQ(battle->waves->waveSetNo, 3);
}

TEST_F(DeployingTest, TheAutomaticBattlePlaysTheTeamInOrderAndTurnsThePage) {
    useSampleTeam({{6, 9, 2, 13, 12, 501}});
    game->attackArmySlots[1] = nullptr;
    openEmptyField();
    for (_WAR_UNIT_INFO& card : battle->decks.player) card.summonCost = 1;
    battle->deployment->setAutoBattle(true);
    // Turns to the second page by hand. The automatic battle plays 6, 2 and 13 from the first page
    // without turning back, and it changes the page itself when its round reaches 501, the sixth
    // slot.
    battle->unitButtons->unitSlotChange();
    ASSERT_TRUE(playUntil([&] { return livingArmies(Side::Player).size() == 3; }));
    EXPECT_TRUE(battle->unitButtons->isSecondPageInFront()) << "the player's choice holds until the round comes by";
    battle->unitButtons->unitSlotChange();
    ASSERT_TRUE(playUntil([&] { return battle->unitButtons->isSecondPageInFront(); }));
    ASSERT_TRUE(playUntil([&] { return livingArmies(Side::Player).size() == 6; }));

    std::vector<int> came;
    for (const CBattleUnit* unit : livingArmies(Side::Player)) came.push_back(unit->id);
    // The 9 is missing because its slot was emptied, and after the sixth slot the round returns to
    // the first card and the first page.
    EXPECT_EQ(came, (std::vector{6, 2, 13, 12, 501, 6}));
    EXPECT_FALSE(battle->unitButtons->isSecondPageInFront());
}

TEST_F(DeployingTest, TheAutomaticBattleBearsATeamThatItCannotReach) {
    useSampleTeam({});
    // With six empty slots and a closed one the search for a playable card finds none, and it has
    // to give up without hanging the battle.
    std::fill_n(game->attackArmySlots.begin(), 6, nullptr);
    game->attackSlotOpen[5] = false;
    openEmptyField();
    battle->deployment->setAutoBattle(true);
    play(3);
    EXPECT_TRUE(livingArmies(Side::Player).empty());
}

TEST_F(DeployingTest, OnlyCardsInFrontThatCanComeAreEnabled) {
    openEmptyField();
    // One more than the gauge of 50 holds. Card 5 is cheap, but its button lies on the second page
    // and has to wait for the page to turn.
    myCard(1).summonCost = 51;
    myCard(5).summonCost = 1;
    frames(1);
    EXPECT_TRUE(button("UnitButton1")->isEnabled());
    EXPECT_FALSE(button("UnitButton2")->isEnabled());
    EXPECT_FALSE(button("UnitButton6")->isEnabled());
    button("PageButton")->activate();
    frames(1);
    EXPECT_FALSE(button("UnitButton1")->isEnabled());
    EXPECT_TRUE(button("UnitButton6")->isEnabled());
}

TEST_F(DeployingTest, GuideArrowsComeOnlyToWhoHasNotTappedYet) {
    constexpr int firstArrow = 3008;
    for (bool tapsEarly : {false, true}) {
        openEmptyField();
        play(1);
        if (tapsEarly) button("UnitButton1")->activate();
        // The arrows appear between second 1 and second 3.5, so a tap at second 1 still comes
        // early enough to prevent them.
        play(2.5f);
        EXPECT_EQ(battle->hudLayer->childByTag(firstArrow) != nullptr, !tapsEarly);
        button("PageButton")->activate();
        EXPECT_EQ(battle->hudLayer->childByTag(firstArrow), nullptr);
        Director::popScene();
        frames(2);
    }
}
