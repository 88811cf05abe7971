#include "Classes/battle/deploy/Deployer.h"

#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/deploy/BattleWaves.h"
#include "Classes/battle/deploy/UnitButtons.h"
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/events/BattleEvents.h"
#include "Classes/battle/field/BattleFinish.h"
#include "Classes/battle/field/Placement.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/hud/Banners.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/battle/units/UnitGauge.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/base/Random.h"

#include <algorithm>
#include <set>

namespace {

constexpr float enemySpawnInterval = 15;
/// How much sooner a card that can't be played is passed over.
constexpr float skipSpeed = 10;

/// After a noble, the cards are played from the first again.
bool endsRound(const _WAR_UNIT_INFO& card) { return card.armyId >= ArmyId::FirstNoble; }

bool isUnusedOneOff(const _WAR_UNIT_INFO& card) {
    return SummonType{card.summonType} == SummonType::OncePerBattle && !card.used;
}

/// None when it has left the team since the battle record was made, as a guild's mercenary does before a retry.
CArmyData* teamCardOf(const _WAR_UNIT_INFO& card) {
    CArmyData* found = nullptr;
    for (CArmyData* army : game().attackArmySlots) {
        if (!army || army->armyId != card.armyId || army->grade != card.grade) continue;
        if (!found || army == card.card) found = army;
    }
    return found;
}

}  // namespace

// ---- The start

void Deployer::load() {
    const CBattleInfo& battle = *game().battleInfo;
    BattleMode mode = scene->battleMode;
    loadDecks();
    int myBonus = mode == BattleMode::TimeCrevice ? 0 : applyCombineBonus(Side::Player, game().civil);
    bool enemyCombines = mode == BattleMode::Player || mode == BattleMode::PlayerWithoutReport;
    int enemyBonus = enemyCombines ? applyCombineBonus(Side::Enemy, game().matchData->civil) : 0;

    // In the time crevice the gauge never refills.
    startCost_ = static_cast<float>(battle.armyCost * (mode == BattleMode::TimeCrevice ? 5 : 1));
    auto enemyCost = static_cast<float>(battle.enemyArmyCost);
    BattleSide& mine = scene->sides.player = {startCost_, startCost_, battle.leadership};
    BattleSide& his = scene->sides.enemy = {enemyCost, enemyCost, 99};
    if (mode == BattleMode::Player) {
        mine.cost = static_cast<float>(myBonus);
        his.cost = static_cast<float>(enemyBonus);
        his.populationLimit = battle.enemyLeadership;
        for (int id : battle.mercenaries | std::views::take(3)) mercs.push_back({id});
    }
    for (const CGuildStoreSkillData* skill : game().guildStoreSkills) {
        if (StoreSkill{skill->skillType} == StoreSkill::MaxCost)
            mine.maxCost += static_cast<float>(_section(static_cast<int>(mine.maxCost), 10));
    }
    enemySpawnTimer_ = enemySpawnInterval;
    if (mode == BattleMode::Player || mode == BattleMode::Player1) setEventData();
}

void Deployer::loadDecks() {
    const CBattleInfo& battle = *game().battleInfo;
    for (_WAR_UNIT_INFO card : battle.armies) {
        if (scene->battleMode != BattleMode::TutorialPreview) {
            CArmyData* army = teamCardOf(card);
            if (!army) continue;
            card.titleAwarded = army->titleAwarded;
            if (!GuildLayer::CGuildDataManager::getInstance()->findGuildArmyData(army)) card.card = army;
        }
        scene->placement->addUnitData(card, Side::Player);
    }
    for (const _WAR_UNIT_INFO& card : battle.enemyArmies) scene->placement->addUnitData(card, Side::Enemy);
}

/// Answers what those who stand ready in a battle between players have saved.
int Deployer::applyCombineBonus(Side side, int civil) {
    int saved = 0;
    for (_WAR_UNIT_INFO& card : scene->decks[side]) {
        if (card.combineCivil != civil || CombineBonus{card.combineType} != CombineBonus::Cost) continue;
        int discount = _section(card.summonCost, card.combineValue);
        if (!isNoble(card)) saved += discount;
        card.summonCost -= discount;
        card.coolTime -= static_cast<float>(_section(static_cast<int>(card.coolTime), card.combineValue));
    }
    return saved;
}

void Deployer::setEventData() {
    std::set<int> times;
    while (times.size() < 5) times.insert(30 + 15 * Random::below(12));
    const auto& skills = game().matchData->gateSkills;
    if (skills.empty()) return;
    for (int time : times) {
        const CGateSkill* skill = Random::pick(skills);
        eventTimes_.push_back({skill->skillId, time, skill->value});
    }
}

void Deployer::startSectorAfresh() {
    finalPhase_ = false;
    scene->elapsedTime = 0;
    scene->sides.player.population = 0;
    scene->sides.player.cost = startCost_;
    for (_WAR_UNIT_INFO& card : scene->decks.player) {
        card.coolClock = card.coolTime;
        card.used = false;
    }
}

// ---- The clock

void Deployer::doAttackTime() {
    BattleMode mode = scene->battleMode;
    scene->elapsedTime += scene->frameStep;
    scene->waves->waveSetTime += scene->frameStep;
    refill();
    scene->removeFinishedUnits();

    if (mode == BattleMode::GuildWar) {
        growBoss();
    } else if (mode == BattleMode::TimeCrevice) {
        callCreviceBoss();
    } else if (scene->enemyGate) {
        if (attackGate()) return;
        if (mode == BattleMode::Player)
            playEnemyDeck();
        else if (mode != BattleMode::PlayerWithoutReport)
            spawnPeriodically();
    }
    scene->waves->update();
    if (autoBattle_) playMyDeck();
}

void Deployer::refill() {
    float seconds = scene->frameStep;
    for (Side side : bothSides) {
        for (CSkillDat* skill : scene->heroes->heroSkills[side]) skill->sinceUse += seconds;
        if (scene->battleMode == BattleMode::TimeCrevice) continue;
        BattleSide& gauge = scene->sides[side];
        gauge.cost = std::min(gauge.cost + gauge.maxCost / static_cast<float>(refillTime_) * seconds, gauge.maxCost);
        for (_WAR_UNIT_INFO& card : scene->decks[side]) card.coolClock += seconds;
    }
}

void Deployer::growBoss() {
    constexpr float period = 10;
    CBattleUnit* boss = scene->enemyHero;
    if (scene->waves->waveSetTime <= period || !boss) return;
    scene->waves->waveSetTime = 0;
    boss->attack += _sectioni64(boss->attack, 20);
    boss->conditions.add({.type = ConditionType::AttackSpeedUp, .remaining = period, .value = scene->elapsedTime});
}

void Deployer::callCreviceBoss() {
    if (finalPhase_ || scene->remainingTime() > 0) return;
    finalPhase_ = true;
    doActionBoss(scene->hudLayer);
    for (int index = 0; index < std::ssize(scene->decks.enemy); ++index) {
        int id = scene->decks.enemy[index].armyId;
        if (id > ArmyId::FirstBoss && id < 3000) scene->placement->SetEnemyArmy(index);
    }
}

// ---- The attack on a gate

/// True when the final phase begins, which ends this frame's deployment.
bool Deployer::attackGate() {
    if (scene->waves->waveSetTime > 30) {
        scene->waves->waveSetTime = 0;
        refillTime_ = std::max(refillTime_ - 2, 1);
    }
    startGateSkill();
    int percent = _percenti64(scene->enemyGate->maxHp, scene->enemyGate->hp);
    if (!finalPhase_) return startFinalPhase(percent);
    if (percent < 50 && !std::exchange(wallBroken_, true)) {
        game().PlayBGM(Music::GateBroken);
        game().PlayEffect(BattleSound::GateBreaks);
        setBrokenWall(*scene->enemyGate);
    }
    return false;
}

void Deployer::startGateSkill() {
    if (eventTimes_.empty() || static_cast<float>(eventTimes_.front().time) >= scene->elapsedTime) return;
    for (Side side : bothSides)
        if (const CBattleUnit* hero = scene->heroOf(side); hero && hero->action == ActionCode::SpecialSkill) return;
    CEventTime due = eventTimes_.front();
    eventTimes_.pop_front();
    if (due.skillId >= 1) scene->events->start(EventKind{due.skillId}, due.value);
}

bool Deployer::startFinalPhase(int gatePercent) {
    const CMatchData& match = *game().matchData;
    bool isDue = gatePercent < match.wallHP || static_cast<float>(match.plunderTime) < scene->elapsedTime;
    if (!isDue || !(match.showUnit || scene->enemyHero) || scene->battleStatus != BattleStatus::Play) return false;
    finalPhase_ = true;
    enemyDelayReload_ = 0;
    scene->sides.enemy.maxCost = static_cast<float>(game().battleInfo->enemyArmyCost * 1.1);
    game().PlayEffect(BattleSound::FinalPhase);
    scene->events->start(match.showUnit ? EventKind::EnemyUnitEnters : EventKind::EnemyHeroEnters);
    return true;
}

void Deployer::playEnemyDeck() {
    const std::vector<int>& order = game().matchData->summonOrder;
    auto turns = static_cast<int>(order.empty() ? scene->decks.enemy.size() : order.size());
    if (turns == 0) return;
    enemyTurn_ %= turns;
    int index = order.empty() ? enemyTurn_ : order[enemyTurn_];
    const _WAR_UNIT_INFO* card = scene->cardOf(Side::Enemy, index);
    bool playable =
        card && scene->placement->hasRoomFor(*card, Side::Enemy) && scene->sides.enemy.canEverPay(card->summonCost);
    if (playable && !canDeploy(index, Side::Enemy)) return;

    enemyDelay_ -= scene->frameStep * (playable ? 1 : skipSpeed);
    if (enemyDelay_ >= 0) return;
    enemyDelay_ = enemyDelayReload_;
    bool played = playable && retUnitButton(index, Side::Enemy);
    enemyTurn_ = played && order.empty() && endsRound(*card) ? 0 : enemyTurn_ + 1;
}

void Deployer::spawnPeriodically() {
    if ((enemySpawnTimer_ -= scene->frameStep) >= 0) return;
    enemySpawnTimer_ = enemySpawnInterval;
    scene->placement->SetEnemyArmy(0);
}

// ---- The player's cards

bool Deployer::canDeploy(int deckIndex, Side side) const {
    const _WAR_UNIT_INFO* card = scene->cardOf(side, deckIndex);
    return card && scene->sides[side].canPay(card->summonCost) && card->coolClock >= card->coolTime &&
           scene->placement->hasRoomFor(*card, side);
}

bool Deployer::retUnitButton(int deckIndex, Side side) {
    if (!canDeploy(deckIndex, side)) return false;
    scene->sides[side].cost -= static_cast<float>(scene->cardOf(side, deckIndex)->summonCost);
    return side == Side::Player ? scene->placement->setMyArmy(deckIndex) : scene->placement->SetEnemyArmy(deckIndex);
}

bool Deployer::useMerc(int index) {
    if (scene->battleStatus != BattleStatus::Play || index >= std::ssize(mercs) || mercs[index].used) return false;
    mercs[index].used = true;
    scene->events->start(EventKind{mercs[index].id});
    scene->hud->setPlayingButtons(false);
    return true;
}

int Deployer::deckIndexAt(int slot) const {
    if (!game().attackSlotOpen[slot]) return lockedSlot;
    auto before = game().attackArmySlots | std::views::take(slot);
    auto index = static_cast<int>(std::ranges::count_if(before, [](const CArmyData* army) { return army != nullptr; }));
    return game().attackArmySlots[slot] && scene->cardOf(Side::Player, index) ? index : blankSlot;
}

void Deployer::setAutoBattle(bool on) {
    autoBattle_ = on;
    if (on) scene->unitButtons->removeArmyGuideArrow();
}

void Deployer::playMyDeck() {
    int index = deckIndexAt(autoSlot_);
    if (index == lockedSlot) return setNextAutoFocus(false);
    const _WAR_UNIT_INFO* card = scene->cardOf(Side::Player, index);
    bool hasRoom = card && scene->placement->hasRoomFor(*card, Side::Player);
    bool waitsForRoom = card && !hasRoom && SummonType{card->summonType} == SummonType::Counted &&
                        std::ranges::none_of(scene->decks.player, isUnusedOneOff);
    bool playable = hasRoom && scene->sides.player.canEverPay(card->summonCost);
    if (waitsForRoom || (playable && !canDeploy(index, Side::Player))) return;

    autoDelay_ -= scene->frameStep * (playable ? 1 : skipSpeed);
    if (autoDelay_ < 0) setNextAutoFocus(playable && retUnitButton(index, Side::Player) && endsRound(*card));
}

void Deployer::setNextAutoFocus(bool restart) {
    const CGlobalData::OpenSlots& open = game().attackSlotOpen;
    int slotCount = open[slotsOnAPage] ? 2 * slotsOnAPage : slotsOnAPage;
    auto isUnusedNoble = [](const _WAR_UNIT_INFO& card) { return endsRound(card) && !card.used; };
    auto showSecondPage = [this](bool shown) {
        if (shown != scene->unitButtons->isSecondPageInFront()) scene->unitButtons->unitSlotChange();
    };
    autoDelay_ = 2;
    if (restart) autoSlot_ = slotCount - 1;
    for (int step = 0; step < slotCount; ++step) {
        autoSlot_ = (autoSlot_ + 1) % slotCount;
        if (autoSlot_ == 0) showSecondPage(false);
        if (autoSlot_ == slotsOnAPage && std::ranges::any_of(scene->decks.player, isUnusedNoble)) showSecondPage(true);
        if (deckIndexAt(autoSlot_) >= 0) break;
    }
}

// ---- The defence

void Deployer::AddDefencePoint() {
    CBattleUnit* gate = scene->myGate;
    if (scene->battleStatus != BattleStatus::Play || !gate) return;
    if (++defencePoints_ > game().stageInfo->castleHp) {
        gate->hp = 0;
        return scene->finish->doGameOverCheck();
    }
    gate->hp = std::max<int64_t>(gate->hp - 1, 0);
    gate->gauge->setHpGage();
    gate->doActionDamageWall();
    scene->hud->drawDefenceGauge(static_cast<int>(gate->hp));
}
