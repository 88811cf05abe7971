/*
 * Shows what the player owns along the top of the office by reading the game state anew in each
 * frame. The gauges are built once; setResButton then chooses which of them show, and starts or
 * stops the frame updates. The medal kind follows the office's view in each update, but the kind
 * of points is fixed when the bar is made, so the office's view and hero must be set before that.
 */
#include "Classes/office/OfficeResourceBar.h"

#include "Classes/Components/Menu/ActingButtonItem.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/hud/GoldGauge.h"
#include "Classes/village/hud/PictureCounter.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

using namespace Office;

namespace {

constexpr int medalsX = 420;
constexpr int medalIconTag = 99;

int medalKindOf(OfficeView view) {
    using enum OfficeView;
    if (view == Hunting || view == TimeCrevice) return 1;
    if (view == FindOpponent || view == PvpRanking || view == BattleModeChoice) return 2;
    // Relies on the numbers of the views: Guild to GuildWar are 11 to 19. The raid views, 24 and
    // 25, lie outside and get kind 0.
    return view >= Guild && view <= GuildWar ? 3 : 0;
}

ActingButtonItem::UiType pointsOf(OfficeView view) {
    using enum ActingButtonItem::UiType;
    if (view == OfficeView::FindOpponent) return AttackAct;
    if (view == OfficeView::Hunting) return Defence;
    // The bare TimeCrevice is the kind of points, brought in by the using line; the view of the
    // same name needs its prefix.
    return view == OfficeView::TimeCrevice ? TimeCrevice : Acting;
}

void leaveForShop(VillageStatus page) {
    office().closeAction();
    game().PushStatus(page);
}

}  // namespace

RefPtr<OfficeResourceBar> OfficeResourceBar::create() { return makeWith<OfficeResourceBar>(&OfficeResourceBar::init); }

bool OfficeResourceBar::init() {
    medals_ = PictureCounter::addTo(
        drawSprite(this, "ui_main_gage_mini_bg.png", {.name = "OfficeMedals", .x = medalsX, .y = TopBar::y}), 12, 50);
    guildCoins_ =
        PictureCounter::addTo(TopBar::drawGauge(this, "OfficeGuildCoins", TopBar::pointsX, Icon::GuildCoins), 15);
    drawActingButton();
    gold_ = GoldGauge::addTo(this, "OfficeGoldButton", [] { leaveForShop(VillageStatus::ShopGold); });
    cash_ = PictureCounter::addTo(TopBar::drawGauge(this, "OfficeCashButton", TopBar::cashX, Icon::Cash,
                                                    [] { leaveForShop(VillageStatus::ShopCash); }),
                                  45);
    return true;
}

void OfficeResourceBar::drawActingButton() {
    // Without a hero the pointer stays null, which setResButton has to allow for.
    if (!game().currentHero) return;
    auto pressed = [] {
        // Asks for the view at the time of the press. Only the usual points lead to a shop; for
        // the other kinds a press does nothing.
        if (pointsOf(office().viewId) == ActingButtonItem::UiType::Acting)
            leaveForShop(VillageStatus::ShopActionPoints);
    };
    actingButton_ = ActingButtonItem::createWithParentNode(
        this, office().heroId, pointsOf(office().viewId), pressed,
        {.name = "WarOfficeActingButtonItem", .x = TopBar::pointsX, .y = TopBar::y}, ActingButtonItem::Tint::Brown);
    actingButton_->parent()->setName("WarOfficeActingButtonItemParent");
}

void OfficeResourceBar::setResButton(Bar look) {
    setVisible(look != Bar::Hidden);
    // Guild coins and points share one place, pointsX, so at most one of them may be visible. The
    // counter's parent is hidden, so that the gauge goes with its number.
    guildCoins_->parent()->setVisible(look == Bar::GuildCoins);
    if (actingButton_) actingButton_->setVisible(look == Bar::Usual);
    if (look == Bar::Hidden) return unscheduleUpdate();
    scheduleUpdate();
    // Fills in the numbers at once, so that the bar doesn't show old ones until the next frame.
    update(0);
}

void OfficeResourceBar::update(float) {
    gold_->refresh();
    updateMedals();
    cash_->show(game().GetCash());
    guildCoins_->show(game().userPoint->guildCoins);
}

void OfficeResourceBar::updateMedals() {
    int kind = medalKindOf(office().viewId);
    // Starts at -1, which medalKindOf never answers, so the first update always draws an icon.
    // Going from Hunting to FindOpponent changes 1 to 2 and swaps the icon; otherwise only the
    // number is refreshed.
    if (std::exchange(medalKind_, kind) != kind) {
        medals_->parent()->removeChildByTag(medalIconTag);
        drawSprite(medals_->parent(), medalPicture(kind), {.x = 20, .y = 20, .tag = medalIconTag});
    }
    medals_->show(game().GetMedal(kind));
}
