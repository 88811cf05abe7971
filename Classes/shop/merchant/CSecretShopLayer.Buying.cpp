/*
 * Carries out the purchases in the merchant's tent: new goods, a further slot, and the goods in a
 * slot. A paid step starts with a pop-up, then checks the price with `canPay`, then sends a
 * request through `CWebClient`, whose handler shows the error text or redraws what has changed. An
 * answer can come while the tent is fading out, so the handlers look at `isClosing_` before they
 * touch the list. `popup_` points to the newest pop-up, and the one before it is closed first.
 */
#include "Classes/shop/merchant/CSecretShopLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/popups/AlertPopupLayer.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/data/records/CSecretShopInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/replies/ShopReplies.h"
#include "Classes/net/requests/Choices.h"
#include "Classes/office/BrownQuestion.h"
#include "Classes/shop/ShopParts.h"
#include "Classes/shop/merchant/Bargains.h"
#include "Classes/shop/merchant/CSecretTableView.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

using namespace Shop;

namespace {

constexpr Size alertSize{772, 524};

// `then` runs after the pop-up has closed, so it may open a pop-up of its own. The close and OK
// buttons pass none, so calling an empty Callback has to do nothing.
MenuItem::Function closing(Popup* popup, int sound, Callback<void()> then = {}) {
    return {popup, [popup, sound, then] {
                game().PlayEffect(sound);
                popup->close();
                then();
            }};
}

void showRefusal(int result) { showNoticeAlert(getErrorCodeMsg(result)); }

}  // namespace

// Hands over a way to shut the tent besides the step to repeat.
bool CSecretShopLayer::canPay(const Price& price, Callback<void()> again) {
    return price.canPay({this, &CSecretShopLayer::closeAction}, std::move(again));
}

// ---- New goods

void CSecretShopLayer::refreshCB() {
    game().PlayEffect(Effect::Button);
    askQuestion("TREASURE_SHOP_DAT_008", formatted(localizable("TREASURE_SHOP_DAT_010"), refreshPrice().toPay()),
                {this, [this] {
                     // The price is read again once the player has agreed. No `again` is given, so
                     // after buying what he lacks he has to press the button once more.
                     if (canPay(refreshPrice())) refreshItemList(SecretShopRefresh::Paid);
                 }});
}

/// Whatever the player was being asked is about goods that are gone.
void CSecretShopLayer::refreshForFree() {
    closePopup();
    game().NeedPopupClose();
    refreshItemList(SecretShopRefresh::Free);
}

void CSecretShopLayer::refreshItemList(SecretShopRefresh kind) {
    constexpr float betweenFreeRefreshes = 10;
    // Keeps `update` from sending a new request in each frame while the countdown stands at zero.
    awaitsList_ = true;
    // The handler needs the record: it says what the player has left.
    CWebClient::ask(this,
                    [this, kind](int result, const SecretShopReply&) {
                        // A free refresh was not asked for by the player, so its failure is passed
                        // over in silence.
                        if (result != 0 && kind == SecretShopRefresh::Paid) showRefusal(result);
                        if (result != 0 || isClosing_) return;
                        setRefreshPrice();
                        list_->refresh();
                    })
        .whenAnswered({this,
                       [this] {
                           awaitsList_ = false;
                           // The pause counts from the answer. If the countdown is still at zero
                           // then, the next free request goes out 10 seconds later and not in the
                           // next frame.
                           refreshPause_ = betweenFreeRefreshes;
                       }})
        ->getSecretShopList(kind);
}

// ---- More slots

void CSecretShopLayer::drawUnlockPopup(int slot) {
    askQuestion("TREASURE_SHOP_DAT_075", formatted(localizable("TREASURE_SHOP_DAT_011"), slotPrice().toPay()),
                {this, [this, slot] { buySecretItemSlot(slot); }});
}

// The request does not name the slot. The number serves to redraw the right cell and to repeat the
// step after the player has bought what he lacked.
void CSecretShopLayer::buySecretItemSlot(int slot) {
    if (!canPay(slotPrice(), {this, [this, slot] { buySecretItemSlot(slot); }})) return;
    CWebClient::ask(this, [this, slot](int result) {
        if (result != 0) return showRefusal(result);
        game().ga_send_event("TRESURE_SHOP", "BUY_SLOT", std::to_string(game().secretShop->slotOpenCount));
        if (!isClosing_) list_->tableView()->updateCell(slot);
    })->buySecretShopSlot(0);
}

// ---- Goods

void CSecretShopLayer::drawBuyPopup(int slot) {
    const CSecretItemInfo* bargain = bargainAt(slot);
    if (!bargain) return;
    Price price = bargainPrice(*bargain);
    RefPtr<AlertPopupLayer> popup = AlertPopupLayer::create(alertSize, "", nameOf(*bargain), CloseButton::Yes);
    Node* box = popup->frameNode();
    // Only Cash is told apart here; any other currency gets the second word.
    std::string currency = localizable(price.currency == Currency::Cash ? "LordQuestInfoNode_010" : "CGameUtil_012");
    writeInBox(box, formatted(localizable("TREASURE_SHOP_DAT_012"), price.toPay(), currency), 34);
    // Keeps the item's id and not the record, which may be replaced while the pop-up is open.
    // `buySecretItem` compares the id.
    auto buy = [this, slot, id = bargain->itemId] { buySecretItem(slot, id); };
    price.drawOn(drawAnswer(box, "BuyButton", "ui_buy_btn.png", center, closing(popup, Effect::Button, {this, buy})));
    popup->findBelow<MenuItem>("CloseButton")->setCallback(closing(popup, Effect::Close));
    showPopup(popup);
}

void CSecretShopLayer::buySecretItem(int slot, int goodsId) {
    // New goods may have come while the player was buying the gold for this one.
    const CSecretItemInfo* bargain = bargainAt(slot);
    // If the slot held goods 31 when the question was drawn and holds 40 now, nothing is bought.
    if (!bargain || bargain->itemId != goodsId) return;
    // Repeating the whole method looks the goods up and compares them afresh.
    if (!canPay(bargainPrice(*bargain), {this, [this, slot, goodsId] { buySecretItem(slot, goodsId); }})) return;
    // The name is copied now, as the slot may hold something else when the answer comes. The
    // request counts slots from 1, so slot 0 is sent as 1.
    CWebClient::ask(this, [this, slot, name = nameOf(*bargain)](int result) {
        if (result != 0) return showRefusal(result);
        game().ga_send_event("TRESURE_SHOP", "BUY_ITEM", std::to_string(slot));
        // Fetched even when the tent is closing, since the goods arrive in the mail.
        CWebClient::getInstance()->GetPostList();
        if (isClosing_) return;
        list_->tableView()->updateCell(slot);
        drawSuccessPopup(name);
    })->buySecretShopItem(slot + 1, goodsId, 1);
}

// ---- Pop-ups

void CSecretShopLayer::drawSuccessPopup(std::string_view name) {
    RefPtr<AlertPopupLayer> popup = AlertPopupLayer::create(alertSize, "", "", CloseButton::No);
    Node* box = popup->frameNode();
    writeInBox(box, formatted(localizable("TREASURE_SHOP_DAT_014"), name), 35);
    drawAnswer(box, "OKButton", {"ui_buy_btn.png", "popup-txt-yes.png"}, center, closing(popup, Effect::Close));
    showPopup(popup);
}

// The question is already on show when it is returned, so it does not go through `showPopup`.
void CSecretShopLayer::askQuestion(std::string_view titleKey, std::string_view question, Callback<void()> yes) {
    closePopup();
    popup_ = Office::showBrownQuestion(localizable(titleKey), question, std::move(yes));
}

// `popup_` is weak, so the caller's RefPtr has to hold the pop-up until it is shown.
void CSecretShopLayer::showPopup(SPopupLayer* popup) {
    closePopup();
    popup->show(BackCode::Confirmation);
    popup_ = popup;
}

// The weak pointer is empty once the pop-up has gone, so this may be called at any time.
void CSecretShopLayer::closePopup() {
    if (popup_) popup_->close();
}
