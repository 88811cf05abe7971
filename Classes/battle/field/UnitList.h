#pragma once

#include "Classes/battle/BattleTypes.h"
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

#include <functional>
#include <span>
#include <vector>

class CBattleUnit;

/// What a search needs to pass a unit over without looking at the unit itself.
struct UnitSpot {
    float x = 0;
    float y = 0;
    float halfWidth = 0;
    Side side = Side::Player;
    UnitKind kind = UnitKind::Army;
};

/// Every unit on the field, living or dying, in the order in which they came; that order decides ties.
///
/// Every unit searches all others in every frame, so their spots lie side by side: `spots()[i]` is always where unit
/// `i` stands. Units may be added while the list is walked by index, but not while it is walked by iterators.
class UnitList {
public:
    static constexpr int nowhere = -1;

    int size() const { return static_cast<int>(units_.size()); }
    CBattleUnit* operator[](int index) const { return units_[index].get(); }
    auto begin() const { return units_.begin(); }
    auto end() const { return units_.end(); }
    std::span<const UnitSpot> spots() const { return spots_; }

    /// A unit that has been set up.
    void add(CBattleUnit* unit);
    /// They leave the screen too.
    void removeIf(const std::function<bool(const CBattleUnit&)>& leaves);
    void clear();

    /// Units call this whenever they are placed.
    void moved(int index, Vec2 position) {
        spots_[index].x = position.x;
        spots_[index].y = position.y;
    }

private:
    std::vector<RefPtr<CBattleUnit>> units_;
    std::vector<UnitSpot> spots_;
};
