/*
 * Keeps the units and their spots in two parallel vectors and tells each unit its index, by which
 * it can report its moves. Removal closes the gaps in order, so an index is good only until the
 * next removal.
 */
#include "Classes/battle/field/UnitList.h"

#include "Classes/battle/units/CBattleUnit.h"
#include "engine/skeleton/Skeleton.h"

void UnitList::add(CBattleUnit* unit) {
    unit->listIndex_ = size();
    units_.emplace_back(unit);
    spots_.push_back({unit->position().x, unit->position().y, unit->bodySize.width / 2, unit->side, unit->kind});
}

void UnitList::removeIf(const std::function<bool(const CBattleUnit&)>& leaves) {
    int kept = 0;
    for (int i = 0; i < size(); ++i) {
        CBattleUnit* unit = units_[i];
        if (leaves(*unit)) {
            // The list's own reference still holds the unit while it is taken off the screen.
            unit->listIndex_ = nowhere;
            unit->removeFromParent();
            if (unit->secondSkeleton) unit->secondSkeleton->removeFromParent();
            continue;
        }
        // If unit 1 of 0 to 3 leaves, 2 becomes 1 and 3 becomes 2.
        if (kept != i) {
            unit->listIndex_ = kept;
            units_[kept] = unit;
            spots_[kept] = spots_[i];
        }
        ++kept;
    }
    units_.resize(kept);
    spots_.resize(kept);
}

void UnitList::clear() {
    removeIf([](const CBattleUnit&) { return true; });
}
