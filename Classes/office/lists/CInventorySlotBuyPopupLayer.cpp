#include "Classes/office/lists/CInventorySlotBuyPopupLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

void CInventorySlotBuyPopupLayer::offer(int currentSlots, int purchasesMade, Purchase buy) {
    if (purchasesMade >= tables().getMaxSlotBuyTimes())
        return game().NoticeMessage(localizable("kelMorOfficeLayer_228"));

    auto popup =
        create(currentSlots, currentSlots + tables().getPlusSlotCount(), tables().getExtraSlotPrice(purchasesMade));
    popup->setName("InventorySlotBuyPopupLayer");
    popup->setOKCallback(std::move(buy));
    popup->show(&office(), OfficeZ::Alert, BackCode::SlotPurchase);
}

RefPtr<CInventorySlotBuyPopupLayer> CInventorySlotBuyPopupLayer::create(int currentSlots, int newSlots, int price) {
    return makeWith<CInventorySlotBuyPopupLayer>(&CInventorySlotBuyPopupLayer::initWithOffer, currentSlots, newSlots,
                                                 price);
}

RefPtr<Node> CInventorySlotBuyPopupLayer::createRootNode() const { return Layouts::load("InventorySlotBuyPopupLayer"); }

bool CInventorySlotBuyPopupLayer::initWithOffer(int currentSlots, int newSlots, int price) {
    if (!CPopupLayer::init()) return false;
    price_ = price;
    auto button = [this](std::string_view name) { return Layouts::part<Button>(getRootNode(), name); };
    button("OKButton")->setClickHandler({this, &CInventorySlotBuyPopupLayer::onTouchOKButton});
    for (std::string_view name : {"CancelButton", "CloseButton"})
        button(name)->setClickHandler({this, &CInventorySlotBuyPopupLayer::didTouchCancelButton});
    showOffer(currentSlots, newSlots);
    return true;
}

void CInventorySlotBuyPopupLayer::showOffer(int currentSlots, int newSlots) {
    Node* root = getRootNode();
    auto text = [](Node* part, std::string_view name) { return Layouts::part<TextWidget>(part, name); };
    text(root, "TitleText")->setText(localizable("kelMorOfficeLayer_227"));
    text(root, "TipText")->setText(formatted(localizable("kelMorOfficeLayer_226"), newSlots - currentSlots));
    text(Layouts::part<Node>(root, "LeftFrame"), "ValueText")->setText(formatted("%d", currentSlots));
    text(Layouts::part<Node>(root, "RightFrame"), "ValueText")->setText(formatted("%d", newSlots));

    TextWidget* price = text(root, "PriceText");
    price->setText(formatted("%d", price_));
    price->label()->setLetterSpacing(-3);
    if (game().GetCash() >= price_) return;
    price->label()->setTextColor({220, 27, 0});
    auto* ok = Layouts::part<Button>(root, "OKButton");
    ok->setColor({100, 100, 100});
    ok->setTouchable(false);
}

void CInventorySlotBuyPopupLayer::onTouchOKButton() {
    if (isClosed()) return;
    didTouchCancelButton();
    okCallback_(price_);
}

void CInventorySlotBuyPopupLayer::didTouchCancelButton() {
    game().PlayEffect(Effect::Close);
    close();
}
