#pragma once

#include "engine/ui/Menu.h"

/// A gauge of points that refill with time, and the button that buys more. The game state knows every one on the
/// screen.
class ActingButtonItem : public MenuItemSprite {
public:
    enum class UiType : int {
        Acting = 0,
        ActingSmall = 1,
        AttackAct = 2,
        Defence = 3,
        TimeCrevice = 4,
    };

    UiType uiType = UiType::Acting;
    /// -1 is the current hero.
    void setHeroId(int heroId);
    void drawActingInfo();
    void onTimer();
    void offTimer();
};
