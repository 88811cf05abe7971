/*
 * Draws the hero's face with a hit point gauge, waits left of its place until `slideIn` moves it
 * there, and redraws the gauge when the hit points change. With a hero id below 1 only a lock is
 * drawn and `bar_` stays null, which `showHp` takes as its sign to do nothing.
 */
#include "Classes/battle/hud/HeroPanel.h"

#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/texts/GameNumbers.h"
#include "engine/data/Format.h"
#include "engine/scene/Actions.h"

namespace {

constexpr Vec2 waitingPlace{-MidX, 0};
constexpr TextStyle hpStyle = Style::outlined.sized(16).aligned(Align::Right);

}  // namespace

HeroPanel::HeroPanel(const _WAR_HERO_INFO& hero) {
    setPosition(waitingPlace);
    Sprite* panel =
        drawSprite(this, "warUI_hero_bg.png", {.x = 5, .y = Height - 12, .z = 1, .anchor = Anchor::topLeft});
    if (hero.heroId < 1) {
        drawSprite(panel, "ui_hero_face_lock.png", {.x = 57, .y = 55, .scale = 0.8f});
        return;
    }
    drawSprite(panel, heroFace(hero.heroId, hero.level), {.x = 57, .y = 55, .z = -1, .scale = 0.8f});
    Sprite* gauge = drawSprite(this, "warUI_gage_bg.png", {.x = 111, .y = Height - 94, .anchor = Anchor::bottomLeft});
    bar_ = drawSprite(gauge, "warUI_gage_b.png", {.x = 3, .anchor = Anchor::left});
    myHeroHpLabel_ = _putStr(gauge, gauge->width() - 14, center, "", hpStyle, 1);
    myHeroHpLabel_->setName("HeroHp");
}

HeroPanel::~HeroPanel() = default;

void HeroPanel::slideIn() {
    setPosition(waitingPlace);
    run(act::moveTo(0.7f, {}));
}

void HeroPanel::showHp(const CBattleUnit& hero) {
    // Both stored values start at -1, so the first call with real hit points draws.
    if (!bar_ || (hero.hp == hp_ && hero.maxHp == maxHp_)) return;
    hp_ = hero.hp;
    maxHp_ = hero.maxHp;
    int percent = _percenti64(maxHp_, hp_);
    // Exactly half already counts as low: 150 of 300 is 50 percent and shows the `_r` picture.
    bar_->showFrame(percent > 50 ? "warUI_gage_b.png" : "warUI_gage_r.png");
    cutGauge(bar_, static_cast<float>(percent));
    myHeroHpLabel_->setText(formatted("%d/%d", std::max<int64_t>(hp_, 0), maxHp_));
}
