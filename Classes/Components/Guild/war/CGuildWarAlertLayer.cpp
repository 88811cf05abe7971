#include "Classes/Components/Guild/war/CGuildWarAlertLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/text/RichText.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

CGuildWarAlertLayer* CGuildWarAlertLayer::show(int price, Callback<void()> onOK) {
    auto alert = makeWith<CGuildWarAlertLayer>(&CGuildWarAlertLayer::initWithPrice, price);
    alert->okCallback_ = std::move(onOK);
    office().addChild(alert, OfficeZ::Alert, "GuildWarAlertLayer");
    backKey().pushPopup(alert, BackCode::StartAlert);
    return alert;
}

RefPtr<Node> CGuildWarAlertLayer::createRootNode() const { return Layouts::load("GuildWarAlertLayer"); }

bool CGuildWarAlertLayer::initWithPrice(int price) {
    if (!init()) return false;
    price_ = price;
    Node* background = addBackground(this, "GuildJoinAlertBackgroundLayer");
    Layouts::part<TextWidget>(background, "TitleText")
        ->setText(CLocalizable::localizable("CEntrustAlertPopupLayer_002"));

    Node* root = getRootNode();
    Layouts::part<Button>(root, "OKButton")->setClickHandler({this, &CGuildWarAlertLayer::didTouchOKButton});
    Layouts::part<Button>(root, "CancelButton")->setClickHandler({this, &CGuildWarAlertLayer::didTouchCancelButton});
    auto* priceText = Layouts::part<TextWidget>(root, "PriceText");
    priceText->setText(Utility::CStringFormatter::getCommaString(price));
    priceText->label()->setLetterSpacing(-3);
    drawMessage();
    return true;
}

void CGuildWarAlertLayer::drawMessage() {
    std::string message = CLocalizable::localizable("CGuildWarReadyLayer_005") + "\n" +
                          formatted(CLocalizable::localizable("CGuildWarReadyLayer_004"), price_);
    Vec2 place = Layouts::part<TextWidget>(getRootNode(), "ContentText")->position() + Vec2{5, 25};
    _putStrRich(this, place.x, place.y, message, {.size = 35, .color = {209, 158, 98}}, {680, 255}, 2)
        ->setAlign(Align::Center, AlignV::Center);
}

void CGuildWarAlertLayer::onEnter() {
    CPopupLayer::onEnter();
    setButtonActive(Layouts::part<Button>(getRootNode(), "OKButton"), game().GetCash() >= price_);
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
