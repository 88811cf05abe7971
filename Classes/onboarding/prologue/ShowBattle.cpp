/*
 * Writes a fixed team, opponent and match into the shared game state, from which the battle scene
 * is then created. The player's own cards are replaced, so whoever calls this has to put the start
 * data back afterwards, as closePrologo does.
 */
#include "Classes/onboarding/prologue/ShowBattle.h"

#include "Classes/battle/field/Placement.h"
#include "Classes/battle/results/BattlePreview.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/tables/TableIds.h"

static void lendTeam(CGlobalData& game) {
    game.heroList.clear();
    game.armyList.clear();
    // The cards fill the slots in this order: 54 in slot 0, 62 in slot 1, 51 in slot 2. Each slot
    // is opened as well.
    for (size_t place = 0; int armyId : {54, 62, 51}) {
        auto card = make<CArmyData>();
        card->initData(armyId, 0, 5);
        game.AddArmyCard(card);
        game.attackArmySlots[place] = card;
        game.attackSlotOpen[place++] = true;
    }
    for (int armyId : {2000, 2001}) {
        auto mercenary = make<CArmyData>();
        mercenary->initData(armyId);
        game.hiredMercenaries.push_back(mercenary);
    }
}

void prepareShowBattle() {
    lendTeam(game());
    game().stageInfo->objectUnits.clear();
    game().stageInfo->enemyUnits.clear();
    // Pairs of army and grade, all at level 1.
    for (auto [armyId, grade] : {std::pair{56, 2}, {55, 2}, {2, 5}, {501, 5}, {507, 5}})
        game().stageInfo->enemyUnits.push_back(warCardOf(armyId, grade, 1));

    game().randomMatch();
    game().goAttack(BattleMode::TutorialPreview);
    // Set after randomMatch and goAttack, so that these values have the last word.
    game().matchData->age = 3;
    game().matchData->civil = Civil::America;
    game().matchData->wallLevel = 40;
    game().tutorialInfo->isRunning = true;
    game().tutorialInfo->goTo(BattlePreview::firstSection);
    game().loadingTip = 0;
}
