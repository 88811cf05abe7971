#include "Classes/office/stages/hunting/CDefenseWarAlertLayer.h"

#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/StageRules.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using Layouts::part;

namespace WarLayer {

RefPtr<CDefenseWarAlertLayer> CDefenseWarAlertLayer::create(int price) {
    return makeWith<CDefenseWarAlertLayer>(&CDefenseWarAlertLayer::initWithPrice, price);
}

RefPtr<Node> CDefenseWarAlertLayer::createRootNode() const { return Layouts::load("DefenseWarAlertLayer"); }

bool CDefenseWarAlertLayer::initWithPrice(int price) {
    if (!init()) return false;
    RefPtr<Node> frame = Layouts::load("GuildJoinAlertBackgroundLayer");
    if (frame) addChild(frame);
    if (getRootNode()) getRootNode()->setZOrder(1);
    part<Button>(getRootNode(), "OKButton")->setClickHandler({this, &CDefenseWarAlertLayer::didTouchOKButton});
    part<Button>(getRootNode(), "CancelButton")->setClickHandler({this, &CDefenseWarAlertLayer::didTouchCancelButton});
    updateState(frame, price);
    fitToLanguage(frame);
    return true;
}

void CDefenseWarAlertLayer::updateState(Node* frame, int price) {
    part<TextWidget>(frame, "TitleText")
        ->setText(formatted("%s (%d/%d)", localizable("CDefenseWarAlertLayer_000"), game().userPoint->buyCount + 1,
                            Office::huntPointsForSale));

    std::string amount = Utility::CStringFormatter::getCommaString(price);
    auto* priceText = part<TextWidget>(getRootNode(), "PriceText");
    priceText->setText(amount);
    priceText->label()->setLetterSpacing(-3);
    part<TextWidget>(getRootNode(), "DescriptionText")
        ->setText(formatted(localizable("CDefenseWarAlertLayer_001"), amount));

    if (game().GetCash() >= price) return;
    auto* ok = part<Button>(getRootNode(), "OKButton");
    disable(ok, {150, 150, 150});
}

/// Only Korean is short enough for the box.
void CDefenseWarAlertLayer::fitToLanguage(Node* frame) {
    bool isKorean = CLocalizable::getInstance()->language() == Language::Korean;
    auto* content = part<TextWidget>(getRootNode(), "ContentText");
    content->setPosition(content->position() + Vec2{0, isKorean ? 10.0f : -20.0f});
    if (isKorean) return;

    auto* box = part<ImageView>(frame, "InnerBoxImageView");
    box->setVisible(false);
    auto* description = part<TextWidget>(getRootNode(), "DescriptionText");
    description->setArea({675, 90});
    description->setPosition(box->position());
}

void CDefenseWarAlertLayer::didTouchOKButton() {
    game().PlayEffect(Effect::Button);
    okCallback_();
    close();
}

void CDefenseWarAlertLayer::didTouchCancelButton() {
    game().PlayEffect(Effect::Close);
    cancelCallback_();
    close();
}

}  // namespace WarLayer
