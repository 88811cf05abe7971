#pragma once

#include "engine/base/Ref.h"

#include <cstdint>

class CBattleUnit;

/// What tells the player how a unit fares: its bar, the icons of its conditions, numbers and marks.
class UnitGauge : public Ref {
public:
    explicit UnitGauge(CBattleUnit* unit);

    /// After its hit points have changed.
    void setHpGage();

private:
    WeakPtr<CBattleUnit> unit_;
};
