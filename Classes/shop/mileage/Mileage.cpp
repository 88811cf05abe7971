/*
 * Gathers one kind's points, maximum and reward table into a new MileageState; the points are
 * copied, so ask again after they change.
 */
#include "Classes/shop/mileage/Mileage.h"

#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"

ShopLayer::MileageState ShopLayer::stateOf(Mileage kind) {
    if (kind == Mileage::Shop)
        return {game().mileage, tables().getMaxMileageValue(), tables().getMileageRewardInfoList()};
    return {game().rouletteMileage, tables().getRouletteMaxMileageValue(), tables().getRouletteMileageRewardInfoList()};
}
