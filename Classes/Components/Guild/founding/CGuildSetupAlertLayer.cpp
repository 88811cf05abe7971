/*
 * Shows the founding screen's alert and reports how it was answered. Its layout holds the buttons
 * of both states, and the state picks the visible ones. The callbacks are still empty when `show`
 * returns, and the caller sets them on the alert that it gets. Prices are only shown and compared
 * with what the player has.
 */
#include "Classes/Components/Guild/founding/CGuildSetupAlertLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

CGuildSetupAlertLayer* CGuildSetupAlertLayer::show(EViewState viewState, std::string_view title,
                                                   std::string_view message) {
    auto alert = makeWith<CGuildSetupAlertLayer>(&CGuildSetupAlertLayer::initWithViewState, viewState, title);
    showText(alert, "MessageText", message);
    alert->showOnOffice();
    return alert;
}

bool CGuildSetupAlertLayer::initWithViewState(EViewState viewState, std::string_view title) {
    if (!initWithLayout("GuildSetupAlertLayer")) return false;
    addFrame("SkillBuyAlertBackgroundLayer", title);

    // `callback` is captured by reference because it is a member that the caller fills in only
    // after `show`; a copy made here would stay empty.
    auto offer = [&](std::string_view name, EViewState shownIn, const Callback<void()>& callback) {
        Layouts::part<Button>(this, name)->setVisible(viewState == shownIn);
        bindButton(this, name, {this, [this, &callback] {
                                    // Closes first, as the callback may open another view or send
                                    // a request.
                                    close();
                                    callback();
                                }});
    };
    offer("OKButton", EViewState::Notice, okCallback);
    offer("CashButton", EViewState::Payment, cashCallback);
    offer("GoldButton", EViewState::Payment, goldCallback);
    showPrices();
    return true;
}

/// The cash button works without enough cash: the founding screen then offers more.
void CGuildSetupAlertLayer::showPrices() {
    auto price = CGuildDataManager::getInstance()->getGuildMakeNeedPrice();
    auto* cash = Layouts::part<TextWidget>(Layouts::part<Button>(this, "CashButton"), "PriceText");
    showPrice(cash, price.cash);
    if (game().GetCash() < price.cash) cash->label()->setTextColor({255, 0, 0});

    auto* goldButton = Layouts::part<Button>(this, "GoldButton");
    showPrice(Layouts::part<TextWidget>(goldButton, "PriceText"), price.gold);
    // Having exactly the price is enough. With less, the button is greyed and dead, so
    // `goldCallback` can't come from a player who is short of gold.
    if (game().GetGold() >= price.gold) return;
    goldButton->setTouchable(false);
    goldButton->setColor({150, 150, 150});
}

// `closeCallback` runs only on this way out, not after a button. A caller that wants the same end
// for both sets `okCallback` too.
void CGuildSetupAlertLayer::didTouchCancelButton() {
    GuildPopup::didTouchCancelButton();
    closeCallback();
}

}  // namespace GuildLayer
