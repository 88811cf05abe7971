#pragma once

#include "Classes/battle/BattlePart.h"

/// What lies over the field: the hero's panel and skills, the map with the clock, and the buttons at the top. The
/// cards and the cost gauge are `UnitButtons`, which it builds and refreshes along with the rest.
class BattleHud : public BattlePart {
public:
    using BattlePart::BattlePart;

    /// Draws everything on the scene's `hudLayer`, which is there and empty.
    void initUI();
    /// Every played frame. Only what has changed is touched.
    void doBattleUI();
    /// Switched on, each button comes back to its own state.
    void setPlayingButtons(bool on);

    // ---- The course of the battle

    /// While the battle gets ready: the skill buttons fade in.
    void slideIn();
    /// Play begins: the hero's button and the pause button come.
    void showControls();
    /// It is over: everything leaves the screen, the cards too.
    void slideOut();
    /// For automatic hunting: fast, and the automatic battle on.
    void playByItself();
    void enableSpeedButton(bool enabled);
    /// The pause, speed, camera and automatic battle buttons.
    void hideTopButtons();
    void hideAutoHuntingButton();
    /// One bar for each enemy who may still get through.
    void drawDefenceGauge(int left);

    // ---- The hero

    /// For a hero who is there from the start: his panel and his skills, in place of the button that calls him.
    void showHeroControls();
    void ViewHeroButton(bool show);
    /// He has fallen.
    void doActHideSkill();
};
