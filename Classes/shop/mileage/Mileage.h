#pragma once

#include "engine/data/Value.h"

namespace ShopLayer {

/// Draws and the roulette each collect points of their own, for rewards of their own.
enum class Mileage : int { Shop = 0, Roulette = 1 };

struct MileageState {
    int points = 0;
    int maximum = 0;
    Value rewards;

    int steps() const { return rewards.size(); }
    /// Steps count from 0.
    int priceOf(int step) const { return rewards[step]["MileageValue"].toInt(); }
    bool hasReached(int step) const { return points >= priceOf(step); }
};
MileageState stateOf(Mileage kind);

/// Every bar draws itself anew on this event.
inline constexpr std::string_view mileageChanged = "UpdateMileageState";

}  // namespace ShopLayer
