/*
 * Checks how the game state turns teams, match data and a battle mode into the CBattleInfo that a
 * battle starts from. A test fills game with cards, heroes, mercenaries or opponent records, calls
 * goAttack and reads battleInfo back, while tutMatch, randomMatch and setTrialDat are checked for
 * the opponent they write into matchData. The fixture loads its tables first, because armies,
 * items and heroes are looked up in them by id. Places in a team count from 1 in the records and
 * from 0 in the arrays, so place 3 is element 2.
 */
#include "Classes/data/records/PlainRecords.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/battles/FormationRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/tables/RecordKey.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/base/Random.h"
#include "engine/services/Settings.h"
#include "tests/support/game/GameStateTest.h"

#include <set>

/// Army 504 can use item 21, which is made for it, from its fifth skill on.
class BattleSetUpTest : public GameStateTest {
protected:
    // The two empty entries keep the last skill at the fifth position, so a unit of these armies
    // ends up with two skills without its own item and with three when it wears it.
    BattleSetUpTest() {
        auto skill = [](int id) { return Value::map({{"ID", id}, {"Sk_bPassive", 1}}); };
        Value noble = Value::map({{"Status", Value::list({Value::map({{"Hp", 100}})})},
                                  {"SkInfo", Value::list({skill(1), skill(2), Value(), Value(), skill(5)})}});
        Value armies = Value::map({{"ID_504", noble}, {"ID_600", noble}, {"ID_501", noble}});
        Value collections;
        // The grade in the collection is the parity of the id, 0 for army 70 and 1 for army 71.
        // That lets a test read the grade of a drawn army off its id.
        for (int id = 70; id <= 85; ++id) {
            armies.set(RecordKey("ID_%03d", id), Value::map({{"SoldierType", 1}}));
            collections.set(RecordKey("ID_%03d", id),
                            Value::map({{"Unit", Value::list({Value::map({{"Grade", id % 2}})})}}));
        }
        load(TableKind::Armies, {{"SoldierID", armies}});
        load(TableKind::Collections, {{"Collect", collections}});
        load(TableKind::Equipment, {{"EquipID", Value::map({{"ID_0021", Value::map({{"UniqueEquipArmyId", 504}})}})}});
        load(TableKind::Heroes, {{"heroID", Value::map({{"ID_001", Value::map({{"HeroType", 1}})},
                                                        {"ID_003", Value::map({{"HeroType", 1}})}})}});
    }

    static RefPtr<CArmyData> card(int armyId, int grade = 0, int level = 1, int64_t key = 0) {
        auto made = make<CArmyData>();
        made->armyId = armyId;
        made->grade = grade;
        made->level = level;
        made->armyKey = key;
        return made;
    }
    // Puts one and the same card into the list and into the team, so changes made through a slot
    // show in both. The place counts from 1 and must not be 0, as place - 1 would wrap around.
    void addCard(CGlobalData::Team& team, size_t place, CArmyData* army) {
        game->armyList.push_back(army);
        team[place - 1] = army;
    }
    void addHero(int heroId, int level) {
        auto hero = make<CHeroData>();
        hero->heroId = heroId;
        hero->level = level;
        game->heroList.push_back(hero);
    }
    void hire(int armyId, int cost) {
        game->hiredMercenaries.push_back(card(armyId));
        game->hiredMercenaries.back()->mercenaryCost = cost;
    }
};

// Runs goAttack once for each listed mode over the same stage data. Stage, DefenceStage and
// TimeCrevice take the 90 seconds and the map size of 1234 from stageInfo, the other modes bring
// values of their own. The last column tells whether a practice match remains one.
TEST_F(BattleSetUpTest, EveryModeHasItsField) {
    game->stageInfo->timeAttack = 90;
    game->stageInfo->mapSize = 1234;
    game->stageInfo->needActivePoint = 4;
    game->stageInfo->enemyUnits.resize(2);
    game->opponentVariant1 = 1;
    struct Case {
        BattleMode mode;
        int timeLimit, mapSize, guildScore, variant;
        size_t enemies;
        bool trialGoesOn;
    };
    for (const Case& expected :
         {Case{BattleMode::Stage, 90, 1234, 4, 0, 2, false}, Case{BattleMode::DefenceStage, 90, 1234, 4, 0, 2, false},
          Case{BattleMode::GuildWar, 600, 2560, 0, 1, 1, false}, Case{BattleMode::GuildRaid, 300, 2560, 0, 1, 1, false},
          Case{BattleMode::TimeCrevice, 90, 1234, 0, 0, 2, true}, Case{BattleMode::NoReport, 0, 0, 0, 0, 2, true},
          Case{BattleMode::PlayerWithoutReport, 180, 2800, 6, 1, 0, true},
          Case{BattleMode::TutorialPreview, 180, 3280, 0, 0, 2, true}}) {
        SCOPED_TRACE(static_cast<int>(expected.mode));
        // Set again in each round because some modes clear it: after GuildRaid it is false, and
        // TimeCrevice, which leaves it alone, would then fail its expectation.
        game->matchData->isTrial = true;
        game->goAttack(expected.mode);
        const CBattleInfo& battle = *game->battleInfo;
        EXPECT_EQ(battle.battleMode, expected.mode);
        EXPECT_EQ(battle.timeLimit, expected.timeLimit);
        EXPECT_EQ(battle.mapSize, expected.mapSize);
        EXPECT_EQ(battle.guildScore, expected.guildScore);
        EXPECT_EQ(battle.opponentVariant1, expected.variant);
        EXPECT_EQ(battle.enemyArmies.size(), expected.enemies);
        EXPECT_EQ(game->matchData->isTrial, expected.trialGoesOn);
    }

    // An attack on a player draws one of three map sizes. If they are equally likely, a hundred
    // battles miss one of them with a chance of about 7 in 10 to the 18th, so the test does not
    // depend on luck.
    std::set<int> mapSizes;
    for (int battle = 0; battle < 100; ++battle) {
        game->goAttack(BattleMode::Player);
        mapSizes.insert(game->battleInfo->mapSize);
    }
    EXPECT_EQ(mapSizes, (std::set{2000, 2800, 3600}));
}

// Follows both sides into one battle. The cost limits come from CostLevel by office level counted
// from 1: the player's level 2 reads the second entry, 20, and the opponent's level 3 reads the
// third, 30.
TEST_F(BattleSetUpTest, BothSidesBringTheirCards) {
    OBJECT_INFO office;
    office.objectId = Building::ArmyOffice;
    office.level = 2;
    game->buildings.push_back(make<CObjectManager>(office));
    game->armyOffice = game->buildings.back();
    game->armyOffice->staticData = Value::map({{"CostLevel", Value::list({10, 20, 30})}});
    addCard(game->attackArmySlots, 3, card(504, 7, 5));
    game->attackArmySlots[2]->options = {{.optionType = 9}};
    addHero(1, 8);

    CMatchData& match = *game->matchData;
    match.armyOfficeLevel = 3;
    // The key is larger than 4294967295, so it would come out changed if any step on the way kept
    // just 32 bits of it.
    match.items = {{.itemKey = 5000000001, .itemId = 21}};
    // The empty record in the middle is dropped, which makes the third record enemyArmies[1]. The
    // first record names no level and enters the battle at level 1. It wears item 21 through the
    // key, so it has three skills where the other has two.
    match.armies = {
        {.armyId = 504, .grade = 7, .equips = {{1, 5000000001}}}, {}, {.armyId = 504, .grade = 7, .level = 3}};
    match.heroId = 3;
    match.heroLevel = 12;

    game->goAttack(BattleMode::Player);
    const CBattleInfo& battle = *game->battleInfo;
    EXPECT_EQ(battle.armyCost, 20);
    EXPECT_EQ(battle.enemyArmyCost, 30);
    ASSERT_EQ(battle.armies.size(), 1u);
    EXPECT_EQ(battle.armies[0].card, game->armyList[0]);
    EXPECT_EQ(battle.armies[0].options[0].optionType, 9);
    EXPECT_EQ(battle.hero.heroId, 1);
    EXPECT_EQ(battle.hero.level, 8);

    ASSERT_EQ(battle.enemyArmies.size(), 2u);
    EXPECT_EQ(battle.enemyArmies[0].level, 1) << "at least";
    EXPECT_EQ(battle.enemyArmies[0].itemKeys[0], 5000000001);
    EXPECT_EQ(battle.enemyArmies[0].skills.size(), 3u) << "with the skill of its own item";
    EXPECT_EQ(battle.enemyArmies[1].skills.size(), 2u);
    EXPECT_EQ(battle.enemyHero.heroId, 3);

    // A unit on show takes the place of the opponent's hero, whose id becomes 0. The result is
    // read through the reference taken before, which requires goAttack to refill the same
    // CBattleInfo instead of putting a new one in its place.
    match.showUnit = true;
    match.unitId = 504;
    game->goAttack(BattleMode::Player);
    EXPECT_EQ(battle.enemyHero.heroId, 0);
    EXPECT_EQ(battle.enemyUnit.armyId, 504);
    EXPECT_EQ(battle.enemyUnit.hp, 100);
}

// goAttack clears the results of the last battle, here goldGained, but must spare the revenge flag
// and its log, since both are set before the call and belong to the battle about to start.
TEST_F(BattleSetUpTest, ARevengeKeepsWhatItAnswers) {
    auto log = make<CBattleLogData>();
    game->battleInfo->isRevenge = true;
    game->battleInfo->revengeLog = log;
    game->battleInfo->goldGained = true;
    game->goAttack(BattleMode::Player);
    EXPECT_TRUE(game->battleInfo->isRevenge);
    EXPECT_EQ(game->battleInfo->revengeLog, log);
    EXPECT_FALSE(game->battleInfo->goldGained);
}

// Mercenaries are paid in the order of hiring as long as the crests last. Of 59 crests the first
// takes 30, and the remaining 29 are too few for the second. The third, at -1000, is left out;
// subtracting its price would have raised the balance to 1029.
TEST_F(BattleSetUpTest, MercenariesArePaidInCrestsOfTheCivilisation) {
    game->civil = Civil::Europe;
    game->SetResource(Resource::EuropeanCrest, 59);
    hire(501, 30);
    hire(504, 30);
    hire(600, -1000);
    game->goAttack(BattleMode::Player);
    EXPECT_EQ(game->battleInfo->mercenaries, std::vector{501});
    EXPECT_EQ(game->GetResource(Resource::EuropeanCrest), 29) << "a price below nothing pays nobody";
    EXPECT_EQ(requests.count(Command::BuyBattleSkill), 1);

    // The hired cards are still there, but a stage battle takes none of them along.
    game->goAttack(BattleMode::Stage);
    EXPECT_TRUE(game->battleInfo->mercenaries.empty());

    // The same cards join a practice match although nothing is paid, so neither the balance nor
    // the number of requests moves.
    game->SetResource(Resource::EuropeanCrest, 30);
    game->matchData->isTrial = true;
    game->goAttack(BattleMode::Player);
    EXPECT_FALSE(game->battleInfo->mercenaries.empty());
    EXPECT_EQ(game->GetResource(Resource::EuropeanCrest), 30) << "practice is free";
    EXPECT_EQ(requests.count(Command::BuyBattleSkill), 1);
}

// Saves three mercenaries and loads them with 10 crests in hand. Loading replaces the list instead
// of adding to it: 501 costs exactly 10 and stays, 504 at 40 is too dear, and 600 with a price of
// 0 does not come back either.
TEST_F(BattleSetUpTest, MercenariesAreRememberedWhileThePlayerCanPay) {
    game->civil = Civil::Asia;
    hire(501, 10);
    hire(504, 40);
    hire(600, 0);
    game->setMercSaveCache();
    game->SetResource(Resource::AsianCrest, 10);
    game->setMercLoadCache();
    ASSERT_EQ(game->hiredMercenaries.size(), 1u);
    EXPECT_EQ(game->hiredMercenaries[0]->armyId, 501);
    EXPECT_EQ(game->hiredMercenaries[0]->mercenaryCost, 10);

    // With one mercenary left, saving has to overwrite the second slot, numbered 1, with 0, or the
    // one saved there earlier would return. The default of -1 tells a written 0 from an entry that
    // does not exist.
    game->setMercSaveCache();
    EXPECT_EQ(Settings::getInt("KM_MREC_SLOT_1", -1), 0);
}

TEST_F(BattleSetUpTest, TheTutorialsOpponentIsWeak) {
    // Set beforehand to show that tutMatch clears what an earlier match left behind.
    game->matchData->showUnit = true;
    game->tutMatch();
    const CMatchData& match = *game->matchData;
    ASSERT_EQ(match.armies.size(), 3u);
    EXPECT_EQ(match.armies[2].armyId, 10);
    EXPECT_EQ(match.armies[2].slot, 3);
    EXPECT_EQ(match.heroId, 2);
    EXPECT_TRUE(match.isLocal);
    EXPECT_FALSE(match.showUnit);
    EXPECT_EQ(game->battleInfo->extraValue, 1);
}

// Draws fifty opponents from fixed seeds, so a failing one can be repeated. The first has grade 0
// and an even id; the second follows the player's card at place 2 with grade 1, hence an odd id,
// and level 9. Ids 75 to 79 are in the tables but must not be drawn.
TEST_F(BattleSetUpTest, AMadeUpOpponentResemblesThePlayersTeam) {
    addCard(game->attackArmySlots, 2, card(70, 1, 9));
    addCard(game->attackArmySlots, 3, card(70, 6, 9));  // no army comes in this grade
    addCard(game->attackArmySlots, 7, card(504));
    addCard(game->attackArmySlots, 10, card(504));
    for (int seed = 0; seed < 50; ++seed) {
        Random::seed(seed);
        game->randomMatch();
        const CMatchData& match = *game->matchData;
        ASSERT_EQ(match.armies.size(), 7u);
        std::set<int> ids;
        for (const _stArmyDat& army : match.armies) {
            ids.insert(army.armyId);
            EXPECT_FALSE(army.armyId >= 75 && army.armyId <= 79);
            // The position is worked out from the element's address, so the loop has to run over
            // references; a copy would not lie inside the vector.
            EXPECT_EQ(army.slot, &army - match.armies.data() + 1);
        }
        EXPECT_EQ(ids.size(), 7u) << "none comes twice";
        EXPECT_EQ(match.armies[0].armyId % 2, 0);
        EXPECT_EQ(match.armies[1].armyId % 2, 1);
        EXPECT_EQ(match.armies[1].level, 9);
        // The last two places hold the high grades: an army below 504 comes in grade 6, one from
        // 504 on in grade 7.
        for (size_t place : {5, 6}) EXPECT_EQ(match.armies[place].grade, match.armies[place].armyId < 504 ? 6 : 7);
    }

    // Comes last because the tables are gone afterwards. The seven armies of the previous draw
    // must vanish too, not stay as a stale opponent.
    GameDataManager::destroyInstance();
    game->randomMatch();
    EXPECT_TRUE(game->matchData->armies.empty()) << "there are no armies without tables";
}

// setTrialDat copies the player's defence into matchData as a local practice opponent. Empty
// places are skipped, so places 2, 5 and 7 become armies 0, 1 and 2.
TEST_F(BattleSetUpTest, ThePlayerPracticesAgainstHisOwnDefence) {
    auto addItem = [this](int64_t key, int heroId, int64_t armyKey) {
        CEquipItem* item = game->AddEquipItem(21, CGlobalData::Quests::Ignore, key);
        item->wearerHeroId = heroId;
        item->wearerArmyKey = armyKey;
        return item;
    };
    // Item 1 has no wearer and item 3 is worn by an army outside the defence. Two defence cards
    // have the key 0 as well, so an item whose wearer key is 0 must not count as theirs.
    addItem(1, 0, 0);
    CEquipItem* sword = addItem(2, 0, 31);
    addItem(3, 0, 99);
    addCard(game->defenseArmySlots, 2, card(501, 6, 4, 31));
    addCard(game->defenseArmySlots, 5, card(504, 7, 2, 0));
    addCard(game->defenseArmySlots, 7, card(504, 8, 2, 0));
    game->defenseArmySlots[6]->titleAwarded = true;
    // The first record names no item, yet it is copied with key 0, so the second one keeps its
    // position.
    game->defenseArmySlots[1]->equipSlotRecords = {{1, 0}, {2, 2}};
    game->defenseArmySlots[1]->wornItems[1] = sword;
    // The sequence holds team places from 0, while summonOrder holds positions in the copied
    // armies. Element 4 is place 5 and becomes 1, element 1 becomes 0, element 9 is empty and
    // drops out, and element 6 becomes 2.
    game->summonFormation->summonSequence[0] = 4;
    game->summonFormation->summonSequence[1] = 1;
    game->summonFormation->summonSequence[2] = 9;
    game->summonFormation->summonSequence[3] = 6;
    for (bool used : {false, true}) {
        game->gateData->gateSkills.push_back(make<CGateSkill>());
        game->gateData->gateSkills.back()->useFlag = used;
    }

    game->setTrialDat();
    const CMatchData& match = *game->matchData;
    EXPECT_EQ(match.heroId, 0);
    ASSERT_EQ(match.items.size(), 1u) << "what nobody of the defence wears stays away";
    EXPECT_EQ(match.items[0].itemKey, 2);
    ASSERT_EQ(match.armies.size(), 3u);
    EXPECT_EQ(match.armies[0].slot, 2);
    EXPECT_TRUE(match.armies[2].titleAwarded);
    ASSERT_EQ(match.armies[0].equips.size(), 2u);
    EXPECT_EQ(match.armies[0].equips[0].itemKey, 0);
    EXPECT_EQ(match.armies[0].equips[1].itemKey, 2);
    EXPECT_EQ(match.summonOrder, (std::vector{1, 0, 2}));
    EXPECT_EQ(match.gateSkills.size(), 1u);
    EXPECT_TRUE(match.isLocal && match.isTrial);

    // With a hero in the formation his level and his item come along. Two items, not three, show
    // that the second call starts from an empty list.
    addHero(1, 8);
    addHero(3, 9);
    game->heroFormation->heroId = 3;
    addItem(4, 3, 0);
    game->setTrialDat();
    EXPECT_EQ(match.heroLevel, 9);
    EXPECT_EQ(match.items.size(), 2u);
}
