#include "Classes/village/hud/GoldGauge.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/hud/PictureCounter.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

namespace {

constexpr int maxGoldTag = 110, fillTag = 111, frontZ = 5002;
constexpr Color3 gaugeBrown{73, 45, 16}, fullRed{213, 35, 48};
constexpr TextStyle maxGoldStyle{
    .size = 15, .color = {255, 153, 153}, .outline = {63, 35, 0}, .kerning = 2, .align = Align::Left};

}  // namespace

Node* TopBar::drawGauge(Node* bar, std::string_view name, int x, Icon icon, MenuItem::Function pressed) {
    bool sells = static_cast<bool>(pressed);
    MenuItemSprite* gauge = SetButton(bar, "ui_main_gage_bg.png", std::move(pressed),
                                      {.name = name, .x = x, .y = y, .press = Press::Nothing});
    for (Node* face : {gauge->normalImage(), gauge->selectedImage(), gauge->disabledImage()})
        if (face) face->setColor(gaugeBrown);
    if (RefPtr<Sprite> picture = GetItemIcon(icon)) drawSprite(gauge, picture, {.x = 8, .y = 20, .z = 1});
    if (sells) drawSprite(gauge, "ui_main_icon_plus.png", {.x = gauge->width() - 20, .y = 19, .z = frontZ});
    return gauge;
}

GoldGauge* GoldGauge::addTo(Node* bar, std::string_view name, MenuItem::Function pressed) {
    constexpr float plusWidth = 40;
    auto gold = make<GoldGauge>();
    bar->addChild(gold);
    Node* gauge = TopBar::drawGauge(gold, name, TopBar::goldX, Icon::Gold, std::move(pressed));
    drawSprite(gauge, "ui_main_icon_max.png", {.x = 23, .y = gauge->height() + 3, .z = frontZ});
    Sprite* fill = drawSprite(gauge, "ui_main_gage_bar.png", {.x = 3, .tag = fillTag, .anchor = Anchor::left});
    if (fill->width() > 0) fill->setScale((gauge->width() - plusWidth) / fill->width(), 1);
    gold->gauge_ = gauge;
    gold->fill_ = fill;
    gold->counter_ = PictureCounter::addTo(gauge, 45);
    return gold;
}

void GoldGauge::refresh() {
    CGlobalData& game = *CGlobalData::getInstance();
    int64_t gold = game.GetGold();
    int counted = game.uiLayer ? game.uiLayer->GetViewGold() : static_cast<int>(gold);
    int maxGold = game.getMaxGold();
    bool hasGrown = maxGold != maxGold_;
    if (hasGrown) updateMaxGold(maxGold);
    if (std::exchange(shown_, counted) != counted || hasGrown) {
        int percent = _percent(maxGold, counted);
        counter_->show(counted);
        fill_->setVisible(percent >= 1);
        fill_->setColor(percent == 100 ? fullRed : Color3{});
        cutGauge(fill_, static_cast<float>(percent));
        if (counted < gold) doActGageEffect(gauge_);
    }
    if (int64_t gain = std::exchange(game.pendingGoldGain, 0)) doActAddGold(gauge_, gain);
    updateFullMessage(gold >= maxGold);
}

void GoldGauge::updateMaxGold(int maxGold) {
    maxGold_ = maxGold;
    gauge_->removeChildByTag(maxGoldTag);
    _putStrShadow(gauge_, 46, gauge_->height() + 3, CommaNumber(maxGold), maxGoldStyle, maxGoldTag);
}

void GoldGauge::updateFullMessage(bool isFull) {
    if (isFull == (fullMessage_ && fullMessage_->parent())) return;
    if (!isFull) return fullMessage_->removeFromParent();
    fullMessage_ = drawSprite(this, "gold_message.png",
                              {.x = TopBar::goldX - 5, .y = TopBar::y - 5, .z = -1, .anchor = Anchor::top});
    auto bounce = act::sequence({act::moveBy(0.5f, {0, -5}), act::moveBy(0.5f, {0, 5})});
    fullMessage_->run(act::forever(
        act::sequence({act::repeat(10, bounce), act::setOpacity(0), act::wait(60), act::setOpacity(255)})));
}
