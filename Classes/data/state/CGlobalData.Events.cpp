#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/base/Random.h"

#include <algorithm>

// ---- Rewards and prices that are changed for a while

bool CGlobalData::isBurningTime(EBurningTimeType type) {
    BurningTime& burning = burningTimes[static_cast<size_t>(type)];
    if (!burning.isActive) return false;
    _GAME_TIME now = GetGameTime();
    // Over for good, also when the clock is set back.
    if (now > burning.end) burning.isActive = false;
    return burning.isActive && now >= burning.start;
}

bool CGlobalData::isBurningTime() {
    for (size_t type = 0; type < burningTimes.size(); ++type)
        if (isBurningTime(static_cast<EBurningTimeType>(type))) return true;
    return false;
}

float CGlobalData::getBurningTimeValue(EBurningTimeType type) {
    return isBurningTime(type) ? static_cast<float>(burningTimes[static_cast<size_t>(type)].percent) / 100 : 0;
}

// ---- The box that a villager carries

bool CGlobalData::isWorkerEventTime() {
    _GAME_TIME now = GetGameTime();
    if (now < workerEventStart) {
        eventBoxGiven_ = false;  // a box that was opened has brought the time of the next one
        return false;
    }

    if (now > workerEventEnd) {
        if (!eventBoxGiven_) return false;
        auto carrier =
            std::ranges::find_if(villagers, [](const CUnitManager* villager) { return villager->hasRandomBox; });
        if (carrier != villagers.end()) (*carrier)->removeRandomBox();
        CWebClient::getInstance()->requestTreasureBoxInfo();  // says when the next event is
        eventBoxGiven_ = false;
        return false;
    }

    if (eventBoxGiven_ || villagers.empty()) return true;
    auto isIdle = [](const CUnitManager* villager) { return !villager->isWorking(); };
    CUnitManager* carrier = villagers[Random::below(static_cast<int>(villagers.size()))];
    if (!isIdle(carrier)) {
        auto idle = std::ranges::find_if(villagers, isIdle);
        carrier = idle == villagers.end() ? nullptr : idle->get();
    }
    if (carrier) carrier->setRandomBox();
    eventBoxGiven_ = true;
    return true;
}
