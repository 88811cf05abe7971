/*
 * The switches at the top act on state that lives elsewhere: the speed in the `Director`, the
 * automatic battle in the deployment and the camera in `BattleHeroes`. Each setter changes that
 * state first and then makes the picture agree with it. Speed and automatic battle are also
 * written to the settings, from which the constructor takes them again. The camera is not
 * remembered and begins each battle switched on.
 */
#include "Classes/battle/hud/BattleSwitches.h"

#include "Classes/battle/deploy/Deployer.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/hud/HudButtons.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/results/BattleEnding.h"
#include "Classes/battle/results/BattlePreview.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"

namespace {

constexpr float fastSpeed = 1.3f;
constexpr std::string_view speedKey = "battle_speed";
constexpr std::string_view autoBattleKey = "battle_autoplay";
constexpr int rowY = 671;

/// A light turns on a switch that is on.
struct SwitchLook {
    std::string_view off, on, light;
};
constexpr SwitchLook speedLook{"WarUI_battle_x1.png", "WarUI_battle_x15.png", "WarUI_battle_x15_tw.png"};
constexpr SwitchLook cameraLook{"WarUI_battle_focus_off.png", "WarUI_battle_focus.png", "WarUI_battle_auto_tw.png"};
constexpr SwitchLook autoBattleLook{"WarUI_battle_auto_off.png", "WarUI_battle_auto.png", "WarUI_battle_auto_tw.png"};
constexpr SwitchLook autoHuntingLook{"", "in_auto_mode_on.png", "in_auto_mode_tw.png"};

// The old light is taken away in either case. Switching on twice would otherwise leave two lights
// turning on one button.
void showSwitch(MenuItemSprite* button, const SwitchLook& look, bool on) {
    constexpr int lightTag = 1;
    changeButtonImage(button, on ? look.on : look.off);
    button->removeChildByTag(lightTag);
    if (on) spin(drawSprite(button, look.light, {.z = 1, .tag = lightTag}), 1.2f);
}

void remember(std::string_view key, bool on) {
    // Setters also run with the value just read from the settings, as at the start of a battle,
    // and then nothing needs to be written.
    if (Settings::getBool(key) == on) return;
    Settings::save(key, on);
}

}  // namespace

BattleSwitches::BattleSwitches(kelMorBattleScene* scene) : scene_(scene) {
    pause_ = SetButton(this, "ui_battle_btn_pause.png", {scene, &kelMorBattleScene::PauseButtonCB},
                       {.name = "PauseButton", .x = Width - 46, .y = Height - 46});
    // A pause is not possible until play begins and `enablePauseButton` is called.
    pause_->setEnabled(false);
    speed_ = SetButton(this, speedLook.off, {this, &BattleSwitches::changeSpeedCB},
                       {.name = "SpeedButton", .x = Width - 145, .y = rowY});
    camera_ = SetButton(this, cameraLook.on, {this, &BattleSwitches::SetAutoMoveCB},
                        {.name = "CameraButton", .x = Width - 229, .y = rowY});
    autoBattle_ = SetButton(this, autoBattleLook.off, {this, &BattleSwitches::changeAutoBattleCB},
                            {.name = "AutoBattleButton", .x = Width - 313, .y = rowY});
    // The icon is drawn from this flag, so the flag is set before it.
    scene->heroes->autoCamera = true;
    drawAutoMoveIcon();
    setAutoBattle(Settings::getBool(autoBattleKey));

    // The preview leaves before the saved speed is applied, so the time scale stays as it was
    // found. The automatic battle has been set by then.
    if (scene->battleMode == BattleMode::TutorialPreview) {
        SetButton(this, "ui_prologo_skip.png", {scene->preview, &BattlePreview::doPreViewSkip},
                  {.name = "SkipButton", .x = Width - 100, .y = Height - 50});
        return;
    }
    setFast(Settings::getBool(speedKey));
    // In other battles this button stays null, which is why it is tested before it is hidden.
    if (scene->battleMode == BattleMode::Stage && game().getAutoHunting()) {
        autoHunting_ = SetButton(this, autoHuntingLook.on, {scene->ending, &BattleEnding::changeAutoHuntingCB},
                                 {.name = "AutoHuntingButton", .x = Width - 397, .y = rowY});
        showSwitch(autoHunting_, autoHuntingLook, true);
    }
}

BattleSwitches::~BattleSwitches() = default;

// Any pace other than exactly 1 counts as fast, so a press goes from 1 to 1.3 and from 1.3 back to
// 1.
void BattleSwitches::changeSpeedCB() { setFast(Director::timeScale() == 1); }

// This is the one place where the speed changes for the player, and it saves the choice. A passing
// slow motion must not go through here, or it would overwrite what `restoreSpeed` later reads.
void BattleSwitches::setFast(bool fast) {
    Director::setTimeScale(fast ? fastSpeed : 1);
    showSwitch(speed_, speedLook, fast);
    remember(speedKey, fast);
}

void BattleSwitches::holdSpeed() { speed_->setEnabled(false); }

void BattleSwitches::restoreSpeed() {
    speed_->setEnabled(true);
    // The pace comes from the settings and not from the time scale, which may have been changed
    // while the button was held.
    setFast(Settings::getBool(speedKey));
}

// The deployment is asked for the current state, so the button keeps no second copy that could
// differ.
void BattleSwitches::changeAutoBattleCB() { setAutoBattle(!scene_->deployment->isAutoBattle()); }

void BattleSwitches::setAutoBattle(bool on) {
    scene_->deployment->setAutoBattle(on);
    showSwitch(autoBattle_, autoBattleLook, on);
    remember(autoBattleKey, on);
}

// The map layer is stopped whichever way the switch goes, before the flag changes.
void BattleSwitches::SetAutoMoveCB() {
    scene_->mapLayer->stopMapLayer();
    scene_->heroes->autoCamera = !scene_->heroes->autoCamera;
    drawAutoMoveIcon();
}

void BattleSwitches::drawAutoMoveIcon() { showSwitch(camera_, cameraLook, scene_->heroes->autoCamera); }

void BattleSwitches::enablePauseButton() { pause_->setEnabled(true); }
void BattleSwitches::enableCameraButton(bool enabled) { enableUnlessHeld(camera_, enabled); }

// The pause button leaves upwards, the others towards the right.
void BattleSwitches::slideOut() {
    slideAway(pause_, {0, Height});
    for (MenuItemSprite* button : {speed_, camera_, autoBattle_, autoHunting_}) slideAway(button, {2 * Width, Height});
}

// Only buttons that the constructor makes in every battle are listed, so no test for null is
// needed. The one for automatic hunting has its own method.
void BattleSwitches::hide() {
    for (MenuItemSprite* button : {pause_, speed_, camera_, autoBattle_}) button->setVisible(false);
}

void BattleSwitches::hideAutoHuntingButton() {
    if (autoHunting_) autoHunting_->setVisible(false);
}
