#include "Classes/office/OfficeResourceBar.h"

#include "Classes/Components/Menu/ActingButtonItem.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/PictureNumbers.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

using namespace Office;

namespace {

constexpr int barY = Height - 39;
constexpr int medalsX = 420, pointsX = 624, goldX = 841, cashX = 1065;
constexpr int medalIconTag = 99, maxGoldTag = 110, goldBarTag = 111, countTag = 113;
constexpr Color3 gaugeBrown{73, 45, 16}, fullRed{213, 35, 48};
constexpr TextStyle maxGoldStyle{
    .size = 15, .color = {255, 153, 153}, .outline = {63, 35, 0}, .kerning = 2, .align = Align::Left};

int medalKindOf(OfficeView view) {
    using enum OfficeView;
    if (view == Hunting || view == TimeCrevice) return 1;
    if (view == FindOpponent || view == PvpRanking || view == BattleModeChoice) return 2;
    return view >= Guild && view <= GuildWar ? 3 : 0;
}

ActingButtonItem::UiType pointsOf(OfficeView view) {
    using enum ActingButtonItem::UiType;
    if (view == OfficeView::FindOpponent) return AttackAct;
    if (view == OfficeView::Hunting) return Defence;
    return view == OfficeView::TimeCrevice ? TimeCrevice : Acting;
}

void leaveForShop(VillageStatus page) {
    office().closeAction();
    game().PushStatus(page);
}

/// One that can be pressed has a plus sign.
Node* drawGauge(Node* bar, std::string_view name, int x, Icon icon, MenuItem::Function pressed = {}) {
    bool sells = static_cast<bool>(pressed);
    MenuItemSprite* gauge = SetButton(bar, "ui_main_gage_bg.png", std::move(pressed),
                                      {.name = name, .x = x, .y = barY, .press = Press::Nothing});
    for (Node* face : {gauge->normalImage(), gauge->selectedImage(), gauge->disabledImage()})
        if (face) face->setColor(gaugeBrown);
    if (RefPtr<Sprite> picture = GetItemIcon(icon)) drawSprite(gauge, picture, {.x = 8, .y = 20, .z = 1});
    if (sells) drawSprite(gauge, "ui_main_icon_plus.png", {.x = gauge->width() - 20, .y = 19, .z = OfficeZ::Panel});
    return gauge;
}

}  // namespace

RefPtr<OfficeResourceBar> OfficeResourceBar::create() { return makeWith<OfficeResourceBar>(&OfficeResourceBar::init); }

bool OfficeResourceBar::init() {
    medals_.gauge = drawSprite(this, "ui_main_gage_mini_bg.png", {.name = "OfficeMedals", .x = medalsX, .y = barY});
    guildCoins_.gauge = drawGauge(this, "OfficeGuildCoins", pointsX, Icon::GuildCoins);
    drawActingButton();
    drawGoldGauge();
    cash_.gauge = drawGauge(this, "OfficeCashButton", cashX, Icon::Cash, [] { leaveForShop(VillageStatus::ShopCash); });
    return true;
}

void OfficeResourceBar::drawActingButton() {
    if (!game().currentHero) return;
    auto pressed = [] {
        if (pointsOf(office().viewId) == ActingButtonItem::UiType::Acting)
            leaveForShop(VillageStatus::ShopActionPoints);
    };
    actingButton_ = ActingButtonItem::createWithParentNode(
        this, office().heroId, pointsOf(office().viewId), pressed,
        {.name = "WarOfficeActingButtonItem", .x = pointsX, .y = barY}, ActingButtonItem::Tint::Brown);
    actingButton_->parent()->setName("WarOfficeActingButtonItemParent");
}

void OfficeResourceBar::drawGoldGauge() {
    Node* gauge = drawGauge(this, "OfficeGoldButton", goldX, Icon::Gold, [] { leaveForShop(VillageStatus::ShopGold); });
    gold_.gauge = gauge;
    drawSprite(gauge, "ui_main_icon_max.png", {.x = 23, .y = gauge->height() + 3, .z = OfficeZ::Panel});
    goldBar_ = drawSprite(gauge, "ui_main_gage_bar.png", {.x = 3, .tag = goldBarTag, .anchor = Anchor::left});
    constexpr float plusWidth = 40;
    if (goldBar_->width() > 0) goldBar_->setScale((gauge->width() - plusWidth) / goldBar_->width(), 1);
}

void OfficeResourceBar::setResButton(Bar look) {
    setVisible(look != Bar::Hidden);
    guildCoins_.gauge->setVisible(look == Bar::GuildCoins);
    if (actingButton_) actingButton_->setVisible(look == Bar::Usual);
    if (look == Bar::Hidden) return unscheduleUpdate();
    scheduleUpdate();
    update(0);
}

void OfficeResourceBar::update(float) {
    updateGold();
    updateMedals();
    cash_.show(game().GetCash(), 45);
    guildCoins_.show(game().userPoint->guildCoins, 15);
}

bool OfficeResourceBar::Counter::show(int64_t amount, int fromRight) {
    if (std::exchange(shown, amount) == amount) return false;
    gauge->removeChildByTag(countTag);
    _putImgNumBase(gauge, whole(gauge->width()) - fromRight, whole(gauge->height() / 2), Align::Right, amount,
                   "_base_num", 1, 0, countTag);
    return true;
}

/// It counts along with the village's own counter.
void OfficeResourceBar::updateGold() {
    int64_t gold = game().GetGold();
    int counted = game().uiLayer ? game().uiLayer->GetViewGold() : static_cast<int>(gold);
    int maxGold = game().getMaxGold();
    bool hasGrown = maxGold != maxGold_;
    if (hasGrown) updateMaxGold(maxGold);
    if (gold_.show(counted, 45) || hasGrown) {
        int percent = _percent(maxGold, counted);
        goldBar_->setVisible(percent >= 1);
        goldBar_->setColor(percent == 100 ? fullRed : Color3{});
        cutGauge(goldBar_, static_cast<float>(percent));
        if (counted < gold) doActGageEffect(gold_.gauge);
    }
    if (int64_t gain = std::exchange(game().pendingGoldGain, 0)) doActAddGold(gold_.gauge, gain);
    updateFullMessage(gold >= maxGold);
}

void OfficeResourceBar::updateMaxGold(int maxGold) {
    maxGold_ = maxGold;
    gold_.gauge->removeChildByTag(maxGoldTag);
    _putStrShadow(gold_.gauge, 46, gold_.gauge->height() + 3, CommaNumber(maxGold), maxGoldStyle, maxGoldTag);
}

void OfficeResourceBar::updateFullMessage(bool isFull) {
    if (isFull == (fullMessage_ && fullMessage_->parent())) return;
    if (!isFull) return fullMessage_->removeFromParent();
    fullMessage_ =
        drawSprite(this, "gold_message.png", {.x = goldX - 5, .y = barY - 5, .z = -1, .anchor = Anchor::top});
    auto bounce = act::sequence({act::moveBy(0.5f, {0, -5}), act::moveBy(0.5f, {0, 5})});
    fullMessage_->run(act::forever(
        act::sequence({act::repeat(10, bounce), act::setOpacity(0), act::wait(60), act::setOpacity(255)})));
}

void OfficeResourceBar::updateMedals() {
    int kind = medalKindOf(office().viewId);
    if (std::exchange(medalKind_, kind) != kind) {
        medals_.gauge->removeChildByTag(medalIconTag);
        drawSprite(medals_.gauge, formatted("medal_main_icon_%03d.png", kind + 1),
                   {.x = 20, .y = 20, .tag = medalIconTag});
    }
    medals_.show(game().GetMedal(kind), 12);
}
