#pragma once

#include "engine/scene/Node.h"

class MenuItemSprite;
class kelMorBattleScene;

/// The buttons at the top right: pause, speed, camera, automatic battle and automatic hunting. The next battle begins
/// with the speed and the automatic battle as the player leaves them.
class BattleSwitches : public Node {
public:
    explicit BattleSwitches(kelMorBattleScene* scene);
    ~BattleSwitches() override;

    void setFast(bool fast);
    void setAutoBattle(bool on);

    void enablePauseButton();
    /// During a slow motion the speed is not the player's choice.
    void holdSpeed();
    void restoreSpeed();
    void enableCameraButton(bool enabled);
    void slideOut();
    /// All but the preview's skip button.
    void hide();
    void hideAutoHuntingButton();

private:
    void changeSpeedCB();
    void changeAutoBattleCB();
    void SetAutoMoveCB();
    void drawAutoMoveIcon();

    const WeakPtr<kelMorBattleScene> scene_;
    RefPtr<MenuItemSprite> pause_, speed_, camera_, autoBattle_, autoHunting_;
};
