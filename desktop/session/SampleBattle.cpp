/*
 * Writes a battle straight into the global game state: cards and attack slots, a current hero, the
 * stage or the opponent. prepareSampleBattle() fills in a team or a hero only where there is none,
 * so one's own has to be set before it. pushBattle() comes last, for it merely sets the phase and
 * shows what the state holds.
 */
#include "desktop/session/SampleBattle.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/app/GameStatus.h"
#include "Classes/battle/events/BattleEvents.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/UnitTypes.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/scene/Director.h"

#include <algorithm>

void useSampleTeam(const SampleTeam& team) {
    constexpr int nobleGrade = 6;
    constexpr int64_t firstKey = 900'000'000;
    game().attackArmySlots = {};
    game().attackSlotOpen.fill(true);
    // Armies beyond the number of slots are dropped. Cards of an earlier team leave the slots but
    // stay in the list.
    for (size_t place = 0; place < std::min(team.armies.size(), game().attackArmySlots.size()); ++place) {
        int id = team.armies[place];
        auto card = make<CArmyData>();
        card->initData(id, id >= ArmyId::FirstNoble && id < ArmyId::FirstBoss ? nobleGrade : team.grade, team.level);
        // Taken from the length of the list before the card joins it: with 3 cards there, the next
        // keys are 900000003 and 900000004.
        card->armyKey = firstKey + static_cast<int64_t>(game().armyList.size());
        game().AddArmyCard(card);
        game().attackArmySlots[place] = card;
    }
}

void useSampleHero(int heroId, int level) {
    auto hero = make<CHeroData>();
    hero->initData(heroId, level);
    game().AddHeroCard(hero);
    // The whole list is gone through before SetSlotToHero(), so that no earlier hero stays current
    // beside this one.
    for (CHeroData* each : game().heroList) each->isCurrent = each->heroId == heroId;
    game().SetSlotToHero();
    game().currentHero->level = level;
}

void prepareSampleBattle(const SampleBattle& battle) {
    // A single filled slot is enough to keep the team as it is.
    if (std::ranges::none_of(game().attackArmySlots, [](const CArmyData* card) { return card; })) useSampleTeam({});
    if (game().heroList.empty()) useSampleHero(1, 15);

    CStageInfo& stage = *game().stageInfo;
    stage.chapter = battle.chapter;
    stage.stageNumber = battle.stage;
    if (isAgainstPlayer(battle.mode)) {
        game().randomMatch();
        game().matchData->isLocal = true;
        game().battleInfo->isRevenge = false;
    } else if (battle.mode == BattleMode::DefenceStage) {
        stage.defenceStageId = battle.stage;
        stage.setStage(tables().getStageDefence(battle.stage));
    } else if (battle.mode == BattleMode::TimeCrevice) {
        stage.timeAttackStageId = 1;
        stage.setStage(tables().getTimeAttackStage(1));
    } else {
        stage.setStage(tables().getStageDestory(battle.chapter, battle.stage));
    }
    // Number 0 counts as no stage chosen. One that is already set stays.
    if (battle.mode == BattleMode::GuildWar && GuildDailyDungeon::getCurrentStageNumber() == 0)
        GuildDailyDungeon::setCurrentStageNumber(1);
    game().goAttack(battle.mode);
    if (battle.mode == BattleMode::Player)
        game().battleInfo->mercenaries = {static_cast<int>(EventKind::Heal), static_cast<int>(EventKind::Fire)};
}

void pushBattle() {
    GameStatus = G_STATUS_BATTLE;
    Director::pushScene(kelMorBattleScene::createScene());
}
