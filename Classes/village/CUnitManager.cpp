/*
 * Keeps a villager's job and his box in step with the map: a job change sets the fields first,
 * then shows him and starts his move, and a box is drawn once until it is removed.
 */
#include "Classes/village/CUnitManager.h"

CUnitManager::CUnitManager(const POPULATION_INFO& from)
    : record(from), cell{static_cast<float>(from.x), static_cast<float>(from.y)} {}

void CUnitManager::SetWork(int buildingIndex) {
    buildingIndex_ = buildingIndex;
    working_ = true;
    setVisible(true);
    StartMove();
}

void CUnitManager::releaseFromWork() {
    buildingIndex_ = -1;
    working_ = false;
    setVisible(true);
    StartMove();
}

static constexpr int randomBoxTag = 5003;

void CUnitManager::setRandomBox() {
    if (hasRandomBox) return;
    hasRandomBox = true;
    drawRandomBox();
}

void CUnitManager::removeRandomBox() {
    hasRandomBox = false;
    removeChildByTag(randomBoxTag);
}
