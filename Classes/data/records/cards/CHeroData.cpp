/*
 * Fills a hero card from plain values or the server's packed record, and reports its equipment.
 * The limit of action points follows from hero and level, so both are set before
 * updateMaxActingPoints runs.
 */
#include "Classes/data/records/cards/CHeroData.h"

#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "engine/data/Bytes.h"

void CHeroData::initData(int hero, int heroLevel) {
    heroId = hero;
    level = heroLevel;
    isCurrent = false;
    // For a hero that the table doesn't know, the limit and the time keep their old values.
    if (updateMaxActingPoints()) lastActingTime = timeOf(tables().getHeroData(hero)["UseActingTime"]);
}

void CHeroData::read(ByteReader& reader) {
    heroKey = reader.read<int64_t>();
    int id = reader.read<uint8_t>();
    // The id is read in its own statement because the order in which arguments are evaluated isn't
    // fixed. isCurrent follows later, as initData clears it.
    initData(id, reader.read<uint8_t>());
    isCurrent = reader.read<bool>();
    isDefenseHero = reader.read<bool>();
    actingPoints = reader.read<int32_t>();
    lastActingTime = readDateTime(reader);
    equipSlotRecords.clear();
    // All four keys are consumed, but empty slots get no entry, so go by the slot number and not
    // by the position.
    for (int slot = 1; slot <= 4; ++slot)
        if (auto key = reader.read<int64_t>(); key > 0) equipSlotRecords.push_back({slot, key});
}

bool CHeroData::updateMaxActingPoints() {
    const Value& hero = tables().getHeroData(heroId);
    if (hero.empty()) return false;
    // Each level above the first adds one point: a base of 60 gives 64 at level 5.
    maxActingPoints = hero["Acting"]["MaxActing"].toInt() + level - 1;
    return true;
}

void CHeroData::updateHeroData() {
    constexpr int firstStepWithOwnHeroes = 524;
    const auto& tutorial = game().tutorialInfo;
    if (tutorial->isRunning && tutorial->step < firstStepWithOwnHeroes) return;
    CWebClient::getInstance()->UpdateHeroCard(this);
}
