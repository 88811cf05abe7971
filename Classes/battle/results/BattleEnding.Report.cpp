/*
 * Turns the outcome of a battle into reports to the server and into the gains that the result
 * screens show. drawBattleResult() clears the old rewards and picks one report by battle mode; the
 * matching didReport method takes the answer, books gold, experience, quests and guild score, and
 * has the result shown. Tutorial stages are booked on the spot, without a request from here. The
 * methods share gains_ and the global stageRewardInfo, and takeGold() copies from the latter to
 * the former, so it has to run after the reward has been filled in.
 */
#include "Classes/battle/results/BattleEnding.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/battle/deploy/BattleWaves.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/Result.h"
#include "Classes/net/replies/Dispatch.h"
#include "engine/data/Format.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

#include <algorithm>

namespace {

constexpr int guildScoreOfABattle = 10;
// At this step finishTutorialStage() does not move the tutorial on.
constexpr int showTimeStep = 522;
constexpr int firstAttackStep = 619;

/// What the stages of the tutorial give, at its steps. No server hears of it.
struct TutorialReward {
    int step;
    std::array<int, 3> armies{};
    int grade = 0;
    int crests = 0;
    int gold = 0;
};
// The row for step 529, for example, gives army 23 at grade 2 and 10 crests, but no gold. Army ids
// that are left out are 0, and grant() skips them.
constexpr TutorialReward tutorialRewards[] = {
    {505, {4, 5, 10}}, {509, {79}, 2}, {529, {23}, 2, 10}, {532, {69}, 3}, {firstAttackStep, {}, 0, 30, 7000},
};

// Gives the reward to the account and also enters it in stageRewardInfo, so that the result
// screens show what was given.
void grant(const TutorialReward& reward) {
    CStageRewardInfo& shown = *game().stageRewardInfo;
    for (int id : reward.armies) {
        if (id == 0) continue;
        game().SetTutorialArmy(id, reward.grade, -1);
        // Relies on SetTutorialArmy() having put the new card at the end of armyList.
        shown.armies.push_back(game().armyList.back());
    }
    if (reward.crests > 0) {
        shown.resources.emplace_back(make<CResourceItem>())->init(Resource::crestOf(game().civil), reward.crests);
        game().AddResource(Resource::crestOf(game().civil), reward.crests);
    }
    // Sets the shown gold and adds the same amount to the account; takeGold() reads the shown
    // figure later.
    if (reward.gold > 0) game().AddGold(shown.gold = reward.gold);
}

void addGuildScore(int score) {
    // A player without a guild scores nothing.
    if (CGuildData* guild = game().GetPlayerGuildDataByGuildID()) guild->score += score;
}

void countForQuests(QUEST_TYPE type, int64_t amount = 1, int subKind = 0) {
    QuestDataManager::getInstance()->addProgressValue(type, amount, subKind);
}

/// The battle's result follows all the same.
void warnOfRefusal(int result, int knownResult, std::string_view itsText) {
    // The one expected refusal gets a text of its own, any other code its general error message.
    CPopupManager::getInstance()->showWarningPopup(result == knownResult ? localizable(itsText)
                                                                         : getErrorCodeMsg(result));
}

// Rounds down to a multiple of 15 and still returns seconds: 100 / 15 is cut to 6, which gives 90.
// This keeps the number of different labels in the statistics small.
int inQuarterMinutes(float seconds) { return static_cast<int>(seconds / 15) * 15; }

}  // namespace

bool BattleEnding::isWon() const { return scene->battleOutcome == BattleOutcome::Won; }

void BattleEnding::drawBattleResult() {
    BattleMode mode = scene->battleMode;
    // The result must run at normal speed, whatever the time scale of the battle was.
    Director::setTimeScale(1);
    scene->battleStatus = BattleStatus::ResultPoints;
    resultLayer_ = ColorLayer::create({0, 0, 0, 0});
    scene->addChild(resultLayer_, 1, kelMorBattleScene::curtainTag);
    // Darkens the field to 192 of 255, about three quarters. For the time crevice the layer stays
    // transparent.
    if (mode != BattleMode::TimeCrevice) resultLayer_->run(act::fadeTo(0.5f, 192));

    // A run through the time crevice always ends some day: its score is what counts.
    bool isVictory = isWon() || mode == BattleMode::TimeCrevice;
    game().PlayBGM(isVictory ? Music::Victory : Music::Defeat);
    // Has to be read before any report adds experience, or a rise in level could not be told from
    // it.
    gains_.levelBefore = game().GetLevel();
    game().battleInfo->goldGained = false;
    // Empties the rewards of the last battle before the reports below fill them; isVictory is set
    // after that, so that it is not wiped.
    game().stageRewardInfo->init();
    game().stageRewardInfo->isVictory = isVictory;

    // The order of the cases counts: a stage of chapter 0 is caught before isStage(), so it does
    // not get as far as reportStage().
    if (mode == BattleMode::PlayerWithoutReport)
        showResultSoon();
    else if (isAgainstPlayer(mode))
        reportAttack();
    else if (mode == BattleMode::Stage && game().stageInfo->chapter == 0)
        finishTutorialStage();
    else if (isStage(mode))
        reportStage();
    else if (isGuildBattle(mode))
        reportGuildBattle();
    else if (mode == BattleMode::TimeCrevice)
        CWebClient::ask(this, &BattleEnding::didReportCrevice)
            ->requestCreviceEnd(saturated(scene->creviceScore.total()), scene->waves->waveSetNo);
}

void BattleEnding::takeGold() {
    gains_.goldGained = game().stageRewardInfo->gold;
    game().battleInfo->goldGained = gains_.goldGained > 0;
}

// ---- Against a player

void BattleEnding::reportAttack() {
    // Works out the change in points and sends the outcome by the request that fits the opponent:
    // local, revenge from the battle log, revenge for a request, or plain attack.
    const CMatchData& match = *game().matchData;
    CTutorialInfo& tutorial = *game().tutorialInfo;
    // A trial against a local opponent is not reported and changes no points.
    if (match.isLocal && match.isTrial) return recvResult();

    BattlePoints points = getBattlePoint(game().GetBattlePoint(), match.battlePoint);
    // With 20 points to win and 12 to lose, a victory gives 20 and a defeat -12, or 0 while the
    // tutorial is running.
    gains_.pointChange = isWon() ? points.won : tutorial.isRunning ? 0 : -points.lost;
    // The tutorial's first attack is reported as a tutorial step instead of a battle. The step
    // moves from 619 to 620 once the server has answered.
    if (tutorial.isRunning && tutorial.step == firstAttackStep) {
        return CWebClient::ask(this,
                               [this] {
                                   if (isWon()) countForQuests(QUEST_TYPE::PlayerAttacked, 1, 1);
                                   gains_.expGained = game().stageInfo->winExp;
                                   takeGold();
                                   game().tutorialInfo->goTo(firstAttackStep + 1);
                                   recvResult();
                               })
            ->UpdateTutorialStep(tutorial.step);
    }

    // Giving up is looked at first, so it is reported as such and not as a plain defeat.
    BattleEnd end = scene->gaveUp ? BattleEnd::GaveUp : isWon() ? BattleEnd::Won : BattleEnd::Lost;
    const CBattleInfo& battle = *game().battleInfo;
    auto ask = [this] { return CWebClient::ask(this, &BattleEnding::didReportAttack); };
    if (match.isLocal) {
        // A local opponent is fought without the server's match data, so the player's own points
        // are sent along before the reward is asked for.
        CWebClient::getInstance()->UpdateUserPoint(game().userPoint);
        // Nobody has an account behind him: the server asks whose crests the player wins.
        ask()->GetBattleReward(match.civil, end, std::abs(gains_.pointChange));
    } else if (battle.isRevenge && battle.revengeLog) {
        ask()->RevengeBattleResult(end, &match, battle.revengeLog->logKey);
    } else if (battle.isRevenge && battle.revengeRequest) {
        ask()->HelpRevengeBattleResult(end, &match, battle.revengeRequest->requestKey);
    } else {
        // A revenge with neither a log nor a request at hand is reported like any other attack.
        ask()->BattleResult(end, &match);
    }
}

void BattleEnding::didReportAttack(int result) {
    // Comes before the check because the result is shown after a refusal too. The gains are still
    // being filled in below, so the drawing must not happen within this call.
    showResultSoon();
    if (result != 0) {
        // Points that the server refused must not be shown as won or lost.
        gains_.pointChange = 0;
        return warnOfRefusal(result, Result::SeasonEnds, "kelMorPopViewLayer_275");
    }
    if (isWon()) countForQuests(QUEST_TYPE::PlayerAttacked, 1, 1);
    if (game().battleInfo->isRevenge) bookRevenge();
    // Against a local opponent neither gold nor guild score is booked here.
    if (game().matchData->isLocal) return;
    takeGold();
    if (gains_.goldGained > 0) countForQuests(QUEST_TYPE::GoldGained, gains_.goldGained);
    addGuildScore(guildScoreOfABattle);
}

// Marks the log or request as answered before taking it off its list, so whoever still holds the
// record sees the new state. It runs after the refusal check, when pointChange is final.
void BattleEnding::bookRevenge() {
    constexpr int answered = 3;
    const CBattleInfo& battle = *game().battleInfo;
    if (!game().matchData->isTrial) countForQuests(QUEST_TYPE::RevengeFought);
    if (battle.revengeLog) {
        battle.revengeLog->state = answered;
        battle.revengeLog->battlePoint = gains_.pointChange;
        std::erase(game().battleLogs, battle.revengeLog);
    } else if (battle.revengeRequest) {
        battle.revengeRequest->state = answered;
        std::erase(game().revengeRequests, battle.revengeRequest);
    }
    std::string_view how = isWon() ? "WIN" : "LOSE";
    game().ga_send_event("REVENGE_RESULT", how, how);
}

// ---- Stages

void BattleEnding::finishTutorialStage() {
    constexpr int lastGuidedStage = 6;
    constexpr int tutorialOver = 9999;
    CTutorialInfo& tutorial = *game().tutorialInfo;
    // A defeat gives nothing and leaves the tutorial at its step, so the stage can be fought
    // again.
    if (!isWon()) return recvResult();

    const TutorialReward* reward = std::ranges::find(tutorialRewards, tutorial.step, &TutorialReward::step);
    // Steps without a row in the table give no reward of this kind, but experience and progress
    // still follow.
    if (reward != std::end(tutorialRewards)) grant(*reward);
    gains_.expGained = game().stageInfo->winExp;
    game().AddExpPoint(gains_.expGained);
    takeGold();
    // After the show time the server says how things stand.
    if (tutorial.step != showTimeStep) {
        // After stage 6 this leads to 9999 + 1 = 10000; after any other stage, step 505 becomes
        // 506.
        tutorial.goTo((game().stageInfo->stageNumber == lastGuidedStage ? tutorialOver : tutorial.step) + 1);
        tutorial.saveStep();
        bookProgress();
    }
    recvResult();
}

void BattleEnding::reportStage() {
    const CStageInfo& stage = *game().stageInfo;
    // Stages know no separate end for giving up.
    BattleEnd end = isWon() ? BattleEnd::Won : BattleEnd::Lost;
    auto ask = [this] { return CWebClient::ask(this, &BattleEnding::didReportStage); };
    if (scene->battleMode == BattleMode::DefenceStage)
        return ask()->DefenseStageSocreUpdate(end, {stage.chapter, StageType::Defence, stage.stageNumber});
    ask()->StageSocreUpdate(end, {stage.chapter, StageType::Normal, stage.stageNumber});
    if (isWon())
        game().ga_send_event("STAGE_RESULT", formatted("%d-%d", stage.chapter, stage.stageNumber),
                             formatted("CLEAR_%d", inQuarterMinutes(scene->elapsedTime)));
}

void BattleEnding::didReportStage(int result) {
    // After an error nothing is booked and the result is not asked for.
    if (result != 0) return showSessionEnd(result);
    // For a repeated stage this is the action point cost that startStage() stored before the
    // battle.
    addGuildScore(game().battleInfo->guildScore);
    takeGold();
    gains_.expGained = game().stageRewardInfo->userExp;
    game().AddExpPoint(gains_.expGained);
    if (isWon()) bookProgress();
    showResultSoon();
}

// Called for victories only, both from the tutorial and from the server's answer. A defence stage
// counts for a quest of its own; other stages are passed on by chapter and number.
void BattleEnding::bookProgress() {
    CStageInfo& stage = *game().stageInfo;
    if (scene->battleMode == BattleMode::DefenceStage) {
        stage.winDefenceStage();
        return countForQuests(QUEST_TYPE::DefenceStageWon);
    }
    stage.winStage();
    QuestDataManager::getInstance()->exploreStageClear(stage.chapter, stage.stageNumber);
}

// ---- For a score

void BattleEnding::reportGuildBattle() {
    // Damage below zero counts as 0, and a total too large for an int is capped by saturated().
    int score = saturated(std::max<int64_t>(scene->damageTotal, 0));
    auto ask = [this] { return CWebClient::ask(this, &BattleEnding::didReportGuildBattle); };
    // The raid index counts from 0 and the server's number from 1, so index 0 is sent as 1.
    if (scene->battleMode == BattleMode::GuildRaid)
        return ask()->requestGuildRaidResult(GuildDailyDungeon::getSelectedGuildRaidIndex() + 1, score);
    ask()->requestGuildSiegeResult(game().m_hGuildID, GuildDailyDungeon::getCurrentStageNumber(), score);
    game().ga_send_event("SIEGE_RESULT", formatted("GUILD_ID_%d", game().m_hGuildID),
                         formatted("TIME_%d", inQuarterMinutes(scene->elapsedTime)));
}

void BattleEnding::didReportGuildBattle(int result) {
    showResultSoon();
    // The guild score is added only if the server took the result; otherwise the player reads why
    // not, with a special text for a war that is over.
    result == 0 ? addGuildScore(guildScoreOfABattle) : warnOfRefusal(result, Result::WarIsOver, "CExploreNode_007");
}

void BattleEnding::didReportCrevice(int result) {
    // RankingCounted is the one refusal after which the result is still shown, though without gold
    // and guild score. Other errors end the session.
    if (result != 0 && result != Result::RankingCounted) return showSessionEnd(result);
    showResultSoon();
    if (result != 0) return warnOfRefusal(result, Result::RankingCounted, "TIME_CREVICE_READY_LAYER_011");
    takeGold();
    addGuildScore(guildScoreOfABattle);
}
