/*
 * The overlay of the battle is put together here, and calls from the rest of the battle are handed
 * on to its parts. `initUI` comes first, since the other methods use the parts it makes. After
 * that `doBattleUI` keeps them up to date, while the remaining methods follow the course of the
 * battle and the hero. Some parts exist only in certain battles, so their pointers are tested
 * before use.
 */
#include "Classes/battle/hud/BattleHud.h"

#include "Classes/battle/deploy/UnitButtons.h"
#include "Classes/battle/hud/BattleSwitches.h"
#include "Classes/battle/hud/HeroControls.h"
#include "Classes/battle/hud/HeroPanel.h"
#include "Classes/battle/hud/MiniMap.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/draw/Sprite.h"

BattleHud::BattleHud(kelMorBattleScene* owner) : BattlePart(owner) {}
BattleHud::~BattleHud() = default;

void BattleHud::initUI() {
    const _WAR_HERO_INFO& hero = game().battleInfo->hero;
    Node* hud = scene->hudLayer;

    hud->addChild(heroPanel_ = make<HeroPanel>(hero), BattleZ::Effect);
    // The controls make one button for each of the hero's skills as they are built, so the
    // player's skills must have been filled in before. Without a hero this stays null, and the
    // methods for the hero's controls then do nothing.
    heroControls_ = hero.heroId > 0 ? make<HeroControls>(scene.get(), hero.heroId) : nullptr;
    if (heroControls_) hud->addChild(heroControls_, BattleZ::Effect);
    hud->addChild(switches_ = make<BattleSwitches>(scene.get()), BattleZ::Effect);
    scene->unitButtons->initUnitButtons();
    // The preview ends here, with neither map nor defence gauge.
    if (scene->battleMode == BattleMode::TutorialPreview) return;

    hud->addChild(miniMap_ = MiniMap::create(scene->battleMode), BattleZ::Front);
    drawSprite(hud, "ui_battle_atk_info.png",
               {.x = Width - 4, .y = Height - 90, .z = BattleZ::Effect, .anchor = Anchor::topRight});
    if (game().matchData->isTrial && isAgainstPlayer(scene->battleMode))
        drawSprite(hud, "ui_trial_battle_text.png", {.x = MidX, .y = MidY + 200, .z = BattleZ::Effect});
    if (scene->battleMode == BattleMode::DefenceStage) {
        defenceGauge_ = drawSprite(
            hud, "ui_defence_gage_back.png",
            {.name = "DefenceGauge", .x = 74, .y = Height - 140, .z = BattleZ::Effect, .anchor = Anchor::left});
        drawDefenceBars(game().stageInfo->castleHp);
    }
}

void BattleHud::doBattleUI() {
    if (miniMap_) miniMap_->drawMiniMap(*scene);
    scene->unitButtons->refresh();
    if (heroControls_) heroControls_->refresh();
    if (scene->myHero) heroPanel_->showHp(*scene->myHero);
}

// Switching on goes through `refresh`, because enabling everything would also wake skills that are
// still cooling down. Switching off lasts for the hero's buttons only until the next `doBattleUI`,
// which refreshes them, so frames must not be played in between.
void BattleHud::setPlayingButtons(bool on) {
    switches_->enableCameraButton(on);
    on ? scene->unitButtons->refresh() : scene->unitButtons->disable();
    if (heroControls_) on ? heroControls_->refresh() : heroControls_->disable();
}

// ---- The course of the battle

void BattleHud::showControls() {
    switches_->enablePauseButton();
    if (heroControls_) heroControls_->offerHero();
}

void BattleHud::slideOut() {
    scene->unitButtons->slideOut();
    switches_->slideOut();
    // This covers the hero's buttons, which also leave on their own when he falls.
    doActHideSkill();
}

// Both setters also save their value, so later battles begin in this way too.
void BattleHud::playByItself() {
    switches_->setFast(true);
    switches_->setAutoBattle(true);
}

void BattleHud::holdSpeed() { switches_->holdSpeed(); }
void BattleHud::restoreSpeed() { switches_->restoreSpeed(); }
void BattleHud::hideTopButtons() { switches_->hide(); }
void BattleHud::hideAutoHuntingButton() { switches_->hideAutoHuntingButton(); }

void BattleHud::drawDefenceGauge(int left) {
    if (!defenceGauge_) return;
    drawDefenceBars(left);
    for (Node* bar : defenceGauge_->children()) flashBright(bar, 0.1f, 1, 0.1f);
}

// The bars are drawn anew from the count each time, 28 apart: three of them stand at 72, 100 and
// 128. At zero the gauge stays empty. The caller makes sure that there is a gauge.
void BattleHud::drawDefenceBars(int count) {
    defenceGauge_->removeAllChildren();
    for (int i = 0; i < count; ++i)
        drawSprite(defenceGauge_, "ui_defence_bar.png", {.x = 72 + 28 * i, .y = defenceGauge_->height() / 2 - 1});
}

// ---- The hero

void BattleHud::showHeroControls(Arrival arrival) {
    if (!heroControls_) return;
    heroPanel_->slideIn();
    // With the light, the skills come only once it is bright enough to cover the change.
    arrival == Arrival::AtOnce ? heroControls_->doAppearSKUI() : heroControls_->appearWithLight();
}

void BattleHud::ViewHeroButton(bool show) {
    if (heroControls_) heroControls_->ViewHeroButton(show);
}

void BattleHud::flashFever() {
    if (heroControls_) heroControls_->flashFever();
}

void BattleHud::hideFeverButton() {
    if (heroControls_) heroControls_->hideFeverButton();
}

void BattleHud::doActHideSkill() {
    if (heroControls_) heroControls_->slideOut();
}
