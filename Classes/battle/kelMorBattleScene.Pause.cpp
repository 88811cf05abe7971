/*
 * Pauses the running battle for the pause pop-up or another question, and ends that pause by
 * playing on or by giving up. pauseForQuestion() keeps the old status in savedStatus and
 * continueBattle() puts it back, so the two belong together. giveUp() goes through
 * continueBattle() as well, and doBackKey() picks among these steps by battleStatus.
 */
#include "Classes/battle/kelMorBattleScene.h"

#include "Classes/app/BackManager.h"
#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/field/BattleFinish.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/popups/Popup.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/base/Log.h"

namespace {

constexpr int pauseLayerTag = 5005;
/// Before this step of the tutorial, a battle has to be fought to its end.
constexpr int firstFreeStep = 523;
constexpr TextStyle captionStyle{
    .size = 36, .color = {255, 247, 221}, .outline = {86, 36, 0}, .outlineWidth = 5, .kerning = 8};

void putCaption(Node* button, std::string_view key) {
    // The text may take 20 less than the button's width, which leaves 10 free on either side of
    // the centred caption.
    _putTextScale(button, center, center, localizable(key), captionStyle, button->width() - 20);
}

}  // namespace

bool kelMorBattleScene::pauseForQuestion() {
    if (battleStatus != BattleStatus::Play) return false;
    game().PlayEffect(Effect::Button);
    setPause(true);
    savedStatus = std::exchange(battleStatus, BattleStatus::Paused);
    return true;
}

void kelMorBattleScene::PauseButtonCB(Node*) {
    if (!pauseForQuestion()) return;
    auto layer = Layer::create();
    addChild(layer, BattleZ::Popup, pauseLayerTag);
    putCaption(SetButton(layer, "ui_buy_btn02.png", {this, &kelMorBattleScene::continueBattle},
                         {.name = "ContinueButton", .y = MidY + 84}),
               "kelMorBattleScene_005");
    MenuItemSprite* giveUpButton = SetButton(layer, "ui_buy_btn03.png", {this, &kelMorBattleScene::giveUp},
                                             {.name = "GiveUpButton", .y = MidY - 36});
    putCaption(giveUpButton, "BackManager_003");

    const CTutorialInfo& tutorial = *game().tutorialInfo;
    // At step 522 of a running tutorial the button is greyed out, from step 523 on it can be used.
    if (!tutorial.isRunning || tutorial.step >= firstFreeStep) return;
    disable(giveUpButton, {128, 128, 128});
}

void kelMorBattleScene::continueBattle() {
    if (battleStatus != BattleStatus::Paused) return;
    game().PlayEffect(BattleSound::ResultButton);
    // If an alert paused the battle, there is no layer under this tag and the alert is closed
    // elsewhere.
    removeChildByTag(pauseLayerTag);
    setPause(false);
    battleStatus = savedStatus;
    // If the units were frozen for a hero's moment when the pause began, they still are, so the
    // playing buttons stay off.
    hud->setPlayingButtons(!unitsPaused);
}

void kelMorBattleScene::giveUp() {
    if (battleStatus != BattleStatus::Paused) return;
    game().setAutoHunting(false);
    // Ends the pause first, so that the game over check below meets the restored status and not
    // Paused.
    continueBattle();
    heroes->breakOffSkill();
    if (battleMode == BattleMode::DefenceStage && myHero) myHero->hp = 0;
    finish->doGameOverCheck(BattleFinish::GiveUp::Yes);
}

void kelMorBattleScene::doBackKey() {
    logLine("BackKey");
    if (!isRunning() || CPlatform::getInstance()->isShowing() || backKey().ignoresKey()) return;
    if (battleStatus == BattleStatus::ResultFinished) {
        // What was opened over the result.
        if (Popup* popup = backKey().uncoveredPopup()) popup->didTouchCancelButton();
        return;
    }
    // PauseButtonCB() turns down any status but Play, so the key does nothing while the battle is
    // getting ready.
    if (battleStatus != BattleStatus::Paused) return PauseButtonCB(nullptr);
    continueBattle();
    // continueBattle() removed the pause layer, but an alert that asked the question hangs under
    // its own tag.
    if (auto* question = child<Popup>(questionTag)) question->close();
}
