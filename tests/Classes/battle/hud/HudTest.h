/*
 * Lets battle tests work the controls as a player does: a button can be pressed only if it exists,
 * is enabled and is visible together with its parents.
 */
#pragma once

#include "Classes/battle/heroes/BattleHeroes.h"
#include "engine/ui/Menu.h"
#include "tests/support/game/BattleTest.h"

/// A battle whose buttons are pressed by name.
class HudTest : public BattleTest {
protected:
    MenuItem* button(std::string_view name) const { return battle->findBelow<MenuItem>(name); }
    bool canPress(std::string_view name) const {
        return button(name) && button(name)->isEnabled() && button(name)->isVisibleWithParents();
    }
    // A failed ASSERT leaves only this method, and the calling test runs on.
    void press(std::string_view name) const {
        ASSERT_TRUE(canPress(name)) << name;
        button(name)->activate();
    }

    /// And waits until he takes orders.
    void callHero() {
        press("HeroButton");
        ASSERT_TRUE(playUntil([&] { return battle->heroes->takesOrders() && canPress("SkillButton1"); }));
    }
    // Spares enemy units whose objectType is not Obstacle.
    void killEnemies() const {
        for (CBattleUnit* unit : battle->units)
            if (unit->side == Side::Enemy && unit->alive && unit->objectType == BlockType::Obstacle) kill(unit);
    }
};
