#include "Classes/battle/deploy/BattleWaves.h"

#include "Classes/battle/field/Placement.h"
#include "Classes/battle/field/UnitCaches.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/hud/Banners.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"

void BattleWaves::load() {
    const CStageInfo& stage = *game().stageInfo;
    switch (scene->battleMode) {
        case BattleMode::Player:
        case BattleMode::Player1:
            stageEntry = tables().getPvpData();
            return setWaveData(1);
        case BattleMode::Stage:
            stageEntry = tables().getStageDestory(stage.chapter, stage.stageNumber);
            return setSectorData();
        case BattleMode::DefenceStage:
            stageEntry = tables().getStageDefence(stage.defenceStageId);
            return setWaveData(1);
        case BattleMode::TimeCrevice:
            stageEntry = tables().getTimeAttackStage(stage.timeAttackStageId);
            return setWaveData(1);
        default:
            return;
    }
}

void BattleWaves::setWaveData(int number) {
    if (number == waveSetNo) return;
    waveSetNo = number;
    waveSetCount = stageEntry["Wave"].size();
    waveSetTime = 0;
    newWaveSet_ = true;
    waves_.clear();
    if (scene->battleMode == BattleMode::TimeCrevice) {
        addCreviceCards(number - 1);
    } else if (scene->battleMode == BattleMode::DefenceStage) {
        for (const Value& entry : stageEntry["Wave"][number - 1].items()) addWave(entry);
    } else if (scene->battleMode == BattleMode::Player1) {
        for (const auto& [key, entry] : stageEntry[formatted("SkullTime%02d", number)].entries()) addWave(entry);
    }
}

void BattleWaves::addWave(const Value& entry) {
    waves_.push_back({entry["EIndex"].toInt(), entry["Time"].toInt(), entry["Turn"].toInt()});
}

void BattleWaves::addCreviceCards(int set) {
    auto addCard = [this](const Value& id, const Value& level, const Value& rank) {
        _WAR_UNIT_INFO card = warCardOf(id.toInt(), rank.toInt(), level.toInt());
        initLoadArmyCache(card);
        scene->placement->addUnitData(card, Side::Enemy);
    };
    if (const Value& boss = stageEntry["Boss"][set]; !boss.empty()) addCard(boss["ID"], boss["LV"], boss["Rank"]);
    for (const Value& entry : stageEntry["Wave"][set].items()) {
        const std::vector<Value>& candidates = stageEntry["Enemy"][entry["type"].toInt()].items();
        if (!candidates.empty()) addCard(Random::pick(candidates), entry["lv"], entry["rank"]);
    }
}

void BattleWaves::setSectorData() {
    waveSetCount = stageEntry["Sector"].size();
    const Value& sector = stageEntry["Sector"][waveSetNo];
    for (const auto& [key, entry] : sector["Boss"].entries()) bossPatterns_.push_back(entry["Pattern"]);

    int width = sector["MapSize"].toInt();
    if (width < 1) return;
    scene->mapWidth = width;
    if (!scene->mapLayer) return;
    scene->mapLayer->setMapWidth(width);
    for (CBattleUnit* unit : scene->units) {
        if (unit->side == Side::Player && unit->kind != UnitKind::Hero) unit->marchPoint.x = static_cast<float>(width);
    }
}

void BattleWaves::update() {
    if (scene->battleMode == BattleMode::TimeCrevice)
        announceWaveSet();
    else if (!waves_.empty())
        callDueWave();
    else if (scene->battleMode == BattleMode::DefenceStage && waveSetNo < waveSetCount)
        setWaveData(waveSetNo + 1);

    spawnTimer_ -= scene->frameStep;
    if (spawnTimer_ >= 0 || spawnQueue_.empty()) return;
    spawnTimer_ = 0.1f;
    scene->placement->SetEnemyArmy(spawnQueue_.front(), {.restartsCoolDown = false});
    spawnQueue_.pop_front();
}

void BattleWaves::callDueWave() {
    const CWaveDat& wave = waves_.front();
    if (static_cast<float>(wave.Time) >= waveSetTime) return;
    for (int i = 0; i < wave.Turn; ++i) spawnQueue_.push_back(wave.EIndex);
    waves_.pop_front();
    if (scene->battleMode == BattleMode::DefenceStage) announceWaveSet();
}

void BattleWaves::announceWaveSet() {
    if (std::exchange(newWaveSet_, false)) doActionWave(scene->hudLayer, waveSetNo, waveSetCount);
}

void BattleWaves::callBoss() {
    for (const Value& deckIndex : bossPatterns_.front().items()) spawnQueue_.push_back(deckIndex.toInt());
    bossPatterns_.pop_front();
}
