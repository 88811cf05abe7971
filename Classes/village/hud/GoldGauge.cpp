/*
 * Draws gauges for the top of the screen and keeps the gold gauge in step with the game state. One
 * way in builds a whole gauge and the other adds to an existing panel; both end in drawOn, which
 * sets the nodes that refresh changes and so has to run before it. The bar follows the counted
 * gold, while the message about a full storage goes by the real amount.
 */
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

#include <algorithm>
#include <utility>

namespace {

constexpr int fillTag = 111;  // where `doActGageEffect` looks for it
constexpr Color3 gaugeBrown{73, 45, 16}, fullRed{213, 35, 48};
constexpr TextStyle maxGoldStyle{
    .size = 15, .color = {255, 153, 153}, .outline = {63, 35, 0}, .kerning = 2, .align = Align::Left};

}  // namespace

Node* TopBar::drawGauge(Node* bar, std::string_view name, int x, Icon icon, MenuItem::Function pressed) {
    // Read before the handler is moved into the button, after which it can't be relied on.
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
    auto gold = make<GoldGauge>();
    bar->addChild(gold);
    Node* gauge = TopBar::drawGauge(gold, name, TopBar::goldX, Icon::Gold, std::move(pressed));
    gold->drawOn(gauge, PictureCounter::addTo(gauge, 45), 46);
    return gold;
}

GoldGauge* GoldGauge::addToVillage(Node* overlay, Node* panel, PictureCounter* counter) {
    auto gold = make<GoldGauge>();
    overlay->addChild(gold, 1);
    gold->drawOn(panel, counter, 40);
    gold->plus_ = panel->childByName("PlusIcon");
    return gold;
}

void GoldGauge::drawOn(Node* gauge, PictureCounter* counter, int maxGoldX) {
    constexpr float plusWidth = 40;
    gauge_ = gauge;
    counter_ = counter;
    drawSprite(gauge, "ui_main_icon_max.png", {.x = 23, .y = gauge->height() + 3, .z = frontZ});
    maxGoldLabel_ = _putStrShadow(gauge, maxGoldX, gauge->height() + 3, "", maxGoldStyle, frontZ);
    fill_ = drawSprite(gauge, "ui_main_gage_bar.png", {.x = 3, .tag = fillTag, .anchor = Anchor::left});
    // A full bar leaves 40 free for the plus sign: on a gauge 240 wide, a picture of 100 is
    // stretched by 2.
    if (fill_->width() > 0) fill_->setScale((gauge->width() - plusWidth) / fill_->width(), 1);
}

void GoldGauge::refresh(bool tellsWhenFull) {
    int64_t gold = game().GetGold();
    int counted = game().uiLayer ? game().uiLayer->GetViewGold() : static_cast<int>(gold);
    int maxGold = game().getMaxGold();
    bool hasGrown = std::exchange(maxGold_, maxGold) != maxGold;
    if (hasGrown) maxGoldLabel_->setText(CommaNumber(maxGold));
    // Both remembered values start at -1, so the first call draws. The exchange stands first so
    // that shown_ is stored even when the maximum has changed too.
    if (std::exchange(shown_, counted) != counted || hasGrown) {
        int percent = _percent(maxGold, counted);
        counter_->show(counted);
        fill_->setVisible(percent >= 1);
        fill_->setColor(percent == 100 ? fullRed : Color3{});
        cutGauge(fill_, static_cast<float>(percent));
        // With a sign 40 wide, a bar of 200 shrinks to 160. One narrower than the sign would get a
        // negative scale and be mirrored, hence the 0.
        if (plus_) fill_->setScale(std::max(0.0f, 1 - plus_->width() / fill_->width()), 1);
        if (counted < gold) doActGageEffect(gauge_);
    }
    // The first gauge on a visible parent shows the gain and clears it, so it appears once; a
    // hidden one leaves it for another.
    if (parent()->isVisible() && game().pendingGoldGain != 0)
        doActAddGold(gauge_, std::exchange(game().pendingGoldGain, 0));
    updateFullMessage(tellsWhenFull && gold >= maxGold);
}

void GoldGauge::updateFullMessage(bool isFull) {
    if (isFull == (fullMessage_ != nullptr)) return;
    if (!isFull) return std::exchange(fullMessage_, nullptr)->removeFromParent();
    Vec2 place = gauge_->parent()->position() - Vec2{5, 5};
    fullMessage_ = drawSprite(this, "gold_message.png", {.x = place.x, .y = place.y, .z = -1, .anchor = Anchor::top});
    auto bounce = act::sequence({act::moveBy(0.5f, {0, -5}), act::moveBy(0.5f, {0, 5})});
    // Ten bounces of one second each, then a minute out of sight, over and over.
    fullMessage_->run(act::forever(act::sequence({act::repeat(10, bounce), act::hide(), act::wait(60), act::show()})));
}
