/*
 * Builds the popup that offers a hunting point and hands the player's answer to a callback. The
 * layout supplies the widgets; this code fills in the count and price, disables OK when cash is
 * short, and then shifts the texts to suit the language. Buying is left to the callback, so the
 * popup itself spends nothing.
 */
#include "Classes/office/stages/hunting/CDefenseWarAlertLayer.h"

#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/StageRules.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace WarLayer {

RefPtr<CDefenseWarAlertLayer> CDefenseWarAlertLayer::create(int price) {
    return makeWith<CDefenseWarAlertLayer>(&CDefenseWarAlertLayer::initWithPrice, price);
}

bool CDefenseWarAlertLayer::initWithPrice(int price) {
    if (!initWithLayout("DefenseWarAlertLayer")) return false;
    // Counts the purchase on offer, not those already made: with buyCount 2 the title ends in
    // (3/5).
    Node* frame =
        addFrame("GuildJoinAlertBackgroundLayer", formatted("%s (%d/%d)", localizable("CDefenseWarAlertLayer_000"),
                                                            game().userPoint->buyCount + 1, Office::huntPointsForSale));
    part<Button>("OKButton")->setClickHandler({this, &CDefenseWarAlertLayer::didTouchOKButton});
    showPrice(price);
    fitToLanguage(frame);
    return true;
}

void CDefenseWarAlertLayer::showPrice(int price) {
    showNumber(this, "PriceText", price)->label()->setLetterSpacing(-3);
    showText(this, "DescriptionText",
             formatted(localizable("CDefenseWarAlertLayer_001"), Utility::CStringFormatter::getCommaString(price)));
    // Cash equal to the price is enough. Otherwise OK is disabled and greyed, while the offer
    // stays readable.
    if (game().GetCash() >= price) return;
    disable(part<Button>("OKButton"), {150, 150, 150});
}

/// Only Korean is short enough for the box.
void CDefenseWarAlertLayer::fitToLanguage(Node* frame) {
    bool isKorean = CLocalizable::getInstance()->language() == Language::Korean;
    auto* content = part<TextWidget>("ContentText");
    // Moves relative to the layout's own position, so it must run just once for each popup.
    content->setPosition(content->position() + Vec2{0, isKorean ? 10.0f : -20.0f});
    if (isKorean) return;

    // Other languages give up the inner box, and the description takes over its place with an area
    // of 675 by 90. The hidden box still supplies the position.
    auto* box = Layouts::part<ImageView>(frame, "InnerBoxImageView");
    box->setVisible(false);
    auto* description = part<TextWidget>("DescriptionText");
    description->setArea({675, 90});
    description->setPosition(box->position());
}

void CDefenseWarAlertLayer::didTouchOKButton() {
    game().PlayEffect(Effect::Button);
    // Called before close, while the layer that holds the callback is still open.
    okCallback_();
    close();
}

void CDefenseWarAlertLayer::didTouchCancelButton() {
    game().PlayEffect(Effect::Close);
    cancelCallback_();
    close();
}

}  // namespace WarLayer
