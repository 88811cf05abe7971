/*
 * Sells extra inventory room through a confirm popup. The static entry turns the number of earlier
 * purchases into a price and a new size, builds the popup and gives it the caller's callback. The
 * price stays in price_ until the player confirms, so the amount shown, the amount compared with
 * his cash and the amount passed on are the same.
 */
#include "Classes/office/lists/CInventorySlotBuyPopupLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/ui/Widgets.h"

using namespace Office;

void CInventorySlotBuyPopupLayer::offer(int currentSlots, int purchasesMade, Purchase buy) {
    // The count also picks the price: after two purchases, the price for 2 is looked up. A count
    // that has reached the maximum never gets that far.
    if (purchasesMade >= tables().getMaxSlotBuyTimes()) return notice("kelMorOfficeLayer_228");

    auto popup =
        create(currentSlots, currentSlots + tables().getPlusSlotCount(), tables().getExtraSlotPrice(purchasesMade));
    popup->setOKCallback(std::move(buy));
    popup->show(&office(), OfficeZ::Alert, BackCode::SlotPurchase);
}

RefPtr<CInventorySlotBuyPopupLayer> CInventorySlotBuyPopupLayer::create(int currentSlots, int newSlots, int price) {
    return makeWith<CInventorySlotBuyPopupLayer>(&CInventorySlotBuyPopupLayer::initWithOffer, currentSlots, newSlots,
                                                 price);
}

bool CInventorySlotBuyPopupLayer::initWithOffer(int currentSlots, int newSlots, int price) {
    if (!initWithLayout("InventorySlotBuyPopupLayer")) return false;
    // Must be set before showOffer, which prints it and compares it with the cash.
    price_ = price;
    part<Button>("OKButton")->setClickHandler({this, &CInventorySlotBuyPopupLayer::onTouchOKButton});
    showOffer(currentSlots, newSlots);
    return true;
}

void CInventorySlotBuyPopupLayer::showOffer(int currentSlots, int newSlots) {
    showText(this, "TitleText", localizable("kelMorOfficeLayer_227"));
    showText(this, "TipText", formatted(localizable("kelMorOfficeLayer_226"), newSlots - currentSlots));
    showText(part("LeftFrame"), "ValueText", formatted("%d", currentSlots));
    showText(part("RightFrame"), "ValueText", formatted("%d", newSlots));

    Label* price = showText(this, "PriceText", formatted("%d", price_))->label();
    price->setLetterSpacing(-3);
    // Cash equal to the price is enough. With less, the popup still opens, but OK is inactive.
    if (game().GetCash() >= price_) return;
    price->setTextColor({220, 27, 0});
    setButtonActive(part<Button>("OKButton"), false);
}

void CInventorySlotBuyPopupLayer::onTouchOKButton() {
    // A second tap must not send the purchase again.
    if (isClosed()) return;
    didTouchCancelButton();
    okCallback_(price_);
}
