/*
 * Keeps one record for each civilisation and leads it from Ready to Exploring, to Complete and
 * back to Ready, through start(), complete() and collect(). The record remembers hero and villager
 * by their keys, while the two carry their own marks of being away, which the free counts read.
 * Nothing here watches the clock: start() notes the time, and complete() waits to be called.
 */
#include "Classes/office/defence/Exploration.h"

#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/village/people/CUnitManager.h"

#include <algorithm>

namespace Exploration {

CExploreData* recordOf(int civil) {
    auto found = std::ranges::find(game().exploreData, civil, &CExploreData::civil);
    return found == game().exploreData.end() ? nullptr : found->get();
}

// A running or finished exploration is reported even if nobody else is free. Otherwise the
// villager is checked before the hero: with two heroes, one of them away, the count is 1 and the
// answer is NoHero.
Status statusOf(int civil) {
    const CExploreData* record = recordOf(civil);
    Status own = record ? static_cast<Status>(record->status) : Status::Ready;
    if (own == Status::Exploring || own == Status::Complete) return own;
    if (freeVillagerCount() < 1) return Status::NoVillager;
    // The current hero stays.
    return freeHeroCount() < 2 ? Status::NoHero : Status::Ready;
}

int freeHeroCount() { return static_cast<int>(std::ranges::count(game().heroList, false, &CHeroData::isExploring)); }

int freeVillagerCount() {
    return static_cast<int>(std::ranges::count(game().villagers, false, &CUnitManager::isWorking));
}

void start(int civil, CHeroData& hero) {
    auto idle = std::ranges::find(game().villagers, false, &CUnitManager::isWorking);
    // Every check comes before the first change, so a refused start leaves record, hero and
    // villager untouched.
    if (idle == game().villagers.end() || hero.isExploring || &hero == game().currentHero.get()) return;
    CExploreData* record = recordOf(civil);
    if (!record) record = game().exploreData.emplace_back(make<CExploreData>());
    record->civil = civil;
    record->status = static_cast<int>(Status::Exploring);
    record->heroKey = hero.heroId;
    record->workerKey = (*idle)->listKey();
    record->startTime = game().GetGameTime();

    hero.isExploring = true;
    (*idle)->leaveVillage();
    game().idleVillagers = freeVillagerCount();
}

// Needs a record, as collect() does, so a start() for this civilisation must have succeeded
// before.
void complete(int civil) { recordOf(civil)->status = static_cast<int>(Status::Complete); }

void collect(int civil) {
    CExploreData& record = *recordOf(civil);
    record.status = static_cast<int>(Status::Ready);
    // The keys are swapped for -1 as they are read, so the record lets go of both. One who can no
    // longer be found is passed over.
    if (CHeroData* hero = game().getHeroDataWithHeroId(std::exchange(record.heroKey, -1))) hero->isExploring = false;
    if (CUnitManager* villager = game().villagers.find(std::exchange(record.workerKey, -1)))
        villager->releaseFromWork();
    game().idleVillagers = freeVillagerCount();
}

}  // namespace Exploration
