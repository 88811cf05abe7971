/*
 * Checks what a battle looks like when it opens and what is left when it closes: gates, heroes,
 * gauge and map by mode, the decks built from the team, starting units and stage guides. Teams and
 * records have to be changed before the battle is opened, because decks, costs and discounts are
 * worked out then. Slots of the team and indices of the deck are two different numberings, joined
 * by the deployment. The last tests rebuild a used scene and follow a closing battle back to the
 * scene before it.
 */
#include "Classes/app/GameStatus.h"
#include "Classes/battle/StageGuides.h"
#include "Classes/battle/deploy/BattleWaves.h"
#include "Classes/battle/deploy/Deployer.h"
#include "Classes/battle/field/Placement.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/tables/TableIds.h"
#include "engine/base/Random.h"
#include "engine/services/Settings.h"
#include "tests/support/game/BattleTest.h"

using BattleSetUpTest = BattleTest;

TEST_F(BattleSetUpTest, EachModeOpensWithItsOwnGatesHeroesAndGauge) {
    struct Case {
        BattleMode mode;
        bool myGate, enemyGate, enemyHero, heroIsThere;
        float cost;
        int map;
    };
    // A placeholder for the number in the stage's own record, while -1 leaves the map unchecked.
    constexpr int ofTheStage = 0;
    using enum BattleMode;
    for (const Case& each : {Case{Stage, false, false, false, false, 50, ofTheStage},
                             {DefenceStage, true, false, false, false, 50, ofTheStage},
                             {GuildRaid, false, false, true, true, 50, 99},
                             {TimeCrevice, true, false, false, true, 250, 98},
                             {Player, true, true, true, false, 3, -1}}) {  // only his civilisation's bonus
        SCOPED_TRACE(static_cast<int>(each.mode));
        open({each.mode});
        EXPECT_EQ(battle->myGate != nullptr, each.myGate);
        EXPECT_EQ(battle->enemyGate != nullptr, each.enemyGate);
        EXPECT_EQ(battle->enemyHero != nullptr, each.enemyHero);
        EXPECT_EQ(battle->heroes->controlled.player, each.heroIsThere);
        // The gauge may have begun to refill by the time the battle is open, hence the tolerance.
        EXPECT_NEAR(battle->sides.player.cost, each.cost, 0.2f);
        int map = each.map == ofTheStage ? game->stageInfo->mapNumber : each.map;
        EXPECT_TRUE(map < 0 || battle->mapLayer->mapNo == map);
        Director::popScene();
        frames(2);
    }
}

TEST_F(BattleSetUpTest, AgainstAPlayerAllButTheNoblesStandReady) {
    useSampleTeam({{6, 9, 501}});
    open({BattleMode::Player});
    EXPECT_EQ(livingArmies(Side::Player).size(), 2u);
    EXPECT_EQ(battle->sides.player.population, 2);
    // A unit that stands ready at the start counts as one deployment of its card; the noble in the
    // third slot has none yet.
    EXPECT_EQ(battle->cardStats.player[1].deployCount, 1);
    EXPECT_EQ(battle->cardStats.player[2].deployCount, 0);
}

TEST_F(BattleSetUpTest, ACardOfTheOwnCivilisationIsCheaperAndFillsTheGauge) {
    game->civil = Civil::Europe;
    useSampleTeam({{6}});
    prepareSampleBattle({BattleMode::Player});
    _WAR_UNIT_INFO& card = game->battleInfo->armies[0];
    card.combineCivil = Civil::Europe;
    card.combineType = static_cast<int>(CombineBonus::Cost);
    // A quarter off, because card and player share the civilisation: the cost falls from 20 to 15
    // and the cooling from 8 to 6.
    card.combineValue = 25;
    card.summonCost = 20;
    card.coolTime = 8;
    auto skill = make<CGuildStoreSkillData>();
    skill->skillType = static_cast<int>(StoreSkill::MaxCost);
    game->guildStoreSkills = {skill, skill};
    pushBattle();
    battle = game->battleScene;

    EXPECT_EQ(battle->decks.player[0].summonCost, 15);
    EXPECT_EQ(battle->decks.player[0].coolTime, 6);
    EXPECT_EQ(battle->sides.player.cost, 5);
    EXPECT_EQ(battle->sides.player.maxCost, 60);
}

TEST_F(BattleSetUpTest, TwinCardsKeepTheirOwnEquipmentAndOneThatHasLeftIsDropped) {
    useSampleTeam({{6, 9, 6}});
    prepareSampleBattle({});
    // The card leaves after the battle was prepared with it, so the deck has to be matched against
    // the team once more on opening.
    game->attackArmySlots[1] = nullptr;
    openPrepared();

    ASSERT_EQ(battle->decks.player.size(), 2u);
    // Both cards have the same id, so the pointers are compared: the second 6 must belong to slot
    // 2 and not borrow the card of slot 0.
    EXPECT_EQ(battle->decks.player[1].card.get(), game->attackArmySlots[2].get());
    EXPECT_EQ(battle->deployment->deckIndexAt(1), Deployer::blankSlot);
    // The deck closes the gap but the slots don't: slot 1 stays blank and slot 2 leads to deck
    // index 1.
    EXPECT_EQ(battle->deployment->deckIndexAt(2), 1);
}

TEST_F(BattleSetUpTest, EntriesOfTheTablesThatNameNoCardPlaceNothing) {
    openEmptyField();
    battle->placement->addUnitData(cardOf(6), Side::Enemy);
    battle->placement->addUnitData(cardOf(9), Side::Enemy);
    auto entry = [](int index, int count) { return Value::map({{"idx", index}, {"pos", 900}, {"count", count}}); };
    // The entries ask for seven units in all, but -1 names no card and the five of the first entry
    // are more than may come, so two are placed.
    battle->waves->stageEntry =
        Value::map({{"StartingUnit", Value::map({{"01", entry(1, 5)}, {"02", entry(2, 1)}, {"03", entry(-1, 1)}})}});
    battle->placement->setStartingUnit();

    ASSERT_EQ(livingArmies(Side::Enemy).size(), 2u) << "no more of one than there are cards";
    EXPECT_EQ(livingArmies(Side::Enemy)[1]->id, 9);
    // Units from the stage's table are placed without counting as deployments of a card.
    EXPECT_EQ(battle->cardStats.enemy[1].deployCount, 0);
}

TEST_F(BattleSetUpTest, AGuideStartsOnceAtTheStageThatIsNext) {
    struct Case {
        int chapter, stage, cleared;
        bool waits;
        int guide;
    };
    // Guide 651 needs both the waiting flag and a stage that comes right after the cleared ones:
    // 10 after 9 starts it, 10 after 12 is a repeat and doesn't. Guide 690 starts at 15 after 14
    // without the flag, but not in chapter 0.
    for (const Case& each : {Case{1, 10, 9, true, 651},
                             {1, 10, 9, false, 0},
                             {1, 10, 12, true, 0},
                             {1, 15, 14, false, 690},
                             {0, 15, 14, false, 0},
                             {1, 2, 1, true, 0}}) {
        *game->tutorialInfo = {};
        game->battleInfo->battleMode = BattleMode::Stage;
        game->stageInfo->lastClearedChapter = 0;
        game->stageInfo->clearedStageCount = each.cleared;
        game->stageInfo->chapter = each.chapter;
        game->stageInfo->stageNumber = each.stage;
        Settings::set("Tutorial_651", each.waits);
        startStageGuide();
        // The step is read only while a guide is running; otherwise 0 stands for none.
        EXPECT_EQ(game->tutorialInfo->isRunning ? game->tutorialInfo->step : 0, each.guide) << each.stage;
        // Starting the guide uses up the flag, so it won't come twice, while a stage that starts
        // none leaves it waiting.
        EXPECT_EQ(Settings::getBool("Tutorial_651"), each.waits && each.guide == 0);
    }
}

TEST_F(BattleSetUpTest, TheSameSeedGivesTheSameBattleAlsoOnAUsedScene) {
    auto fight = [this] {
        Random::seed(7);
        // The same scene is emptied and set up again, in this order, so whatever the first battle
        // left behind would show as a difference in the second. The seed is set before, since
        // setting up may already draw random numbers.
        battle->releaseUnit();
        battle->removeAllChildren();
        battle->initBattle();
        EXPECT_TRUE(playUntil(BattleStatus::Play));
        battle->deployment->setAutoBattle(true);
        play(20);
        std::vector<std::tuple<int, float, float, int64_t>> field;
        for (const CBattleUnit* unit : battle->units)
            field.emplace_back(unit->id, unit->position().x, unit->position().y, unit->hp);
        return field;
    };
    open({BattleMode::Player});
    auto first = fight();
    // Makes sure that there was fighting, since two battles in which nothing happened would be
    // equal as well.
    EXPECT_GT(battle->cardStats.player[0].takenDamage + battle->cardStats.enemy[0].takenDamage, 0);
    // Positions are compared exactly, so even a small drift in the order of the calculations is
    // noticed.
    EXPECT_EQ(fight(), first);
}

TEST_F(BattleSetUpTest, ClosingWaitsForTheMailWhateverItsAnswer) {
    open();
    game->setAutoHunting(true);
    Director::setTimeScale(1.3f);
    battle->closeBattle();
    frames(5);
    EXPECT_EQ(GameStatus, G_STATUS_BATTLE_END);
    // The old scene must not return before the mail has been answered; the status alone has
    // changed so far.
    EXPECT_NE(Director::runningScene(), scene);

    requests.answer(Command::GetMailList, 1);
    frames(2);
    EXPECT_EQ(Director::runningScene(), scene);
    EXPECT_EQ(game->battleScene, nullptr);
    // Automatic hunting and the faster time belong to the battle and must not follow the player
    // out of it.
    EXPECT_FALSE(game->getAutoHunting());
    EXPECT_EQ(Director::timeScale(), 1);
}
