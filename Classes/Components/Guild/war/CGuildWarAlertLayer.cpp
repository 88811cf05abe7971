/*
 * Shows the price of a start in a popup and hands the decision back through a callback. show
 * builds the popup, stores the callback and puts it on the office under its own back code. OK
 * closes it and runs the callback, while Cancel just closes it.
 */
#include "Classes/Components/Guild/war/CGuildWarAlertLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/home/GuildAlerts.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

CGuildWarAlertLayer* CGuildWarAlertLayer::show(int price, Callback<void()> onOK) {
    auto alert = makeWith<CGuildWarAlertLayer>(&CGuildWarAlertLayer::initWithPrice, price);
    alert->okCallback_ = std::move(onOK);
    alert->showOnOffice(BackCode::StartAlert);
    return alert;
}

bool CGuildWarAlertLayer::initWithPrice(int price) {
    if (!initWithLayout("GuildWarAlertLayer")) return false;
    // drawMessage reads price_, so it has to be set before the message is drawn.
    price_ = price;
    addFrame("GuildJoinAlertBackgroundLayer", localizable("CEntrustAlertPopupLayer_002"));
    part<Button>("OKButton")->setClickHandler({this, &CGuildWarAlertLayer::didTouchOKButton});
    showPrice(part<TextWidget>("PriceText"), price);
    drawMessage();
    return true;
}

void CGuildWarAlertLayer::drawMessage() {
    std::string message =
        localizable("CGuildWarReadyLayer_005") + "\n" + formatted(localizable("CGuildWarReadyLayer_004"), price_);
    Vec2 place = part<TextWidget>("ContentText")->position() + Vec2{5, 25};
    putMessage(this, place, message, 35, {680, 255});
}

void CGuildWarAlertLayer::onEnter() {
    GuildPopup::onEnter();
    // Compared on each entry, not while the popup stays open. Cash equal to the price is enough:
    // 100 for a price of 100 leaves OK active.
    setButtonActive(part<Button>("OKButton"), game().GetCash() >= price_);
}

void CGuildWarAlertLayer::didTouchOKButton() {
    game().PlayEffect(Effect::Button);
    close();
    okCallback_();
}

void CGuildWarAlertLayer::didTouchCancelButton() {
    game().PlayEffect(Effect::Button);
    close();
}

}  // namespace GuildLayer
