#pragma once

#include "Classes/battle/BattlePart.h"

class BattleSwitches;
class HeroControls;
class HeroPanel;
class MiniMap;
class Node;

/// What lies over the field: the hero's panel and skills, the map with the clock, and the buttons at the top. The
/// cards and the cost gauge are `UnitButtons`, which it builds and refreshes along with the rest.
class BattleHud : public BattlePart {
public:
    explicit BattleHud(kelMorBattleScene* owner);
    ~BattleHud() override;

    /// Draws everything on the scene's `hudLayer`, which is there and empty.
    void initUI();
    /// Every played frame. Only what has changed is touched.
    void doBattleUI();
    /// Switched on, each button comes back to its own state.
    void setPlayingButtons(bool on);

    // ---- The course of the battle

    /// Play begins: the hero's button and the pause button come.
    void showControls();
    /// It is over: everything leaves the screen, the cards too.
    void slideOut();
    /// For automatic hunting: fast, and the automatic battle on.
    void playByItself();
    /// During a slow motion the speed is not the player's choice; then it is again.
    void holdSpeed();
    void restoreSpeed();
    /// The pause, speed, camera and automatic battle buttons.
    void hideTopButtons();
    void hideAutoHuntingButton();
    /// One bar for each enemy who may still get through.
    void drawDefenceGauge(int left);

    // ---- The hero

    /// His panel and his skills come, in place of the button that calls him: at once, or behind a light.
    enum class Arrival { AtOnce, WithLight };
    void showHeroControls(Arrival arrival = Arrival::AtOnce);
    void ViewHeroButton(bool show);
    /// He has gained fever points.
    void flashFever();
    void hideFeverButton();
    /// He has fallen.
    void doActHideSkill();

private:
    void drawDefenceBars(int count);

    RefPtr<BattleSwitches> switches_;
    RefPtr<MiniMap> miniMap_;  // none in the preview
    RefPtr<HeroPanel> heroPanel_;
    RefPtr<HeroControls> heroControls_;  // none without a hero
    RefPtr<Node> defenceGauge_;
};
