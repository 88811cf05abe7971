/*
 * Carries a press on a good through to its purchase, by three routes. Objects for the village are
 * checked by SetSelectItem, which leaves their id in selectedBox and hands over to the village to
 * place them. Supplies for cash open a question first; its answer works out the offer again,
 * checks the price and asks the server, and a good reply books the change and redraws the store.
 * Goods for real money end in buyForRealMoney. Each route begins with selectedBox as a place in
 * goods_, so the two must belong to the same row while the purchase is prepared.
 */
#include "Classes/shop/market/CShopLayer.h"

#include "Classes/app/purchases/PurchaseRecovery.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/popups/AlertPopupLayer.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/requests/Choices.h"
#include "Classes/shop/ShopParts.h"
#include "Classes/shop/market/Goods.h"
#include "Classes/shop/market/GoodsIcons.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/services/Settings.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace Shop;

// A place outside the row gives 0, so an empty row or the -1 set by InitShop counts as no
// selection. This holds only while selectedBox is a place: once SetSelectItem has put an id there,
// the answer means nothing.
int CShopLayer::GetSelectID() const {
    return selectedBox >= 0 && selectedBox < std::ssize(goods_) ? goods_[selectedBox] : 0;
}

const Value& CShopLayer::selectedRow() const { return rowOf(GetSelectID()); }

// On false the shop takes touches again, so callers just return and need not wake it themselves.
// The price gets two ways on: MoveCashShop, and again, which may be empty when the purchase is not
// to be repeated.
bool CShopLayer::canPay(const Price& price, Callback<void()> again) {
    if (price.canPay({this, &CShopLayer::MoveCashShop}, std::move(again))) return true;
    setActive(true);
    return false;
}

/// Makes way at once for the screen where the player gets what he lacks.
void CShopLayer::MoveCashShop() {
    ReleaseShop();
    game_.PushStatus(VillageStatus::BackToVillage);
}

// Both kinds of delivery show the same notice. Goods sent by mail get a second line, 45 below the
// first and on the same parent, so it moves with the alert.
void CShopLayer::drawBuySuccess(Delivery delivery) {
    setActive(true);
    Utility::CAlertPopupLayer* alert = showNoticeAlert(localizable("kelMorStoreLayer_041"));
    if (delivery == Delivery::AtOnce) return;
    TextWidget* thanks = alert->getMessageText();
    _putText(thanks->parent(), thanks->position().x, thanks->position().y - 45, localizable("CGuildBottomLayer_001"),
             {.size = 24, .color = {255, 130, 100}}, {.width = 600}, headingZ);
}

// ---- Objects

void CShopLayer::BuyButtonsCB(Node* button) {
    selectedBox = button->tag();
    SetSelectItem();
}

// Also runs as the callback of canPay and chooseVillager, long after the press, so it checks again
// that the shop is open, a good is selected and the page sells objects. A refusal leaves
// selectedBox as a place, which lets the repeated call find the same good.
void CShopLayer::SetSelectItem() {
    int objectId = GetSelectID();
    if (!isOpen || objectId == 0 || !sellsObjects(page())) return;
    game_.PlayEffect(Effect::Button);
    // A mystery above the player's level is passed over without a message: with ActiveLevel 12 and
    // level 11 nothing follows the button sound.
    if (tabIndex_ == MysteryTab && selectedRow()["ActiveLevel"].toInt() > game_.GetLevel()) return;
    if (!BuyCheck(objectId)) return game_.PlayEffect(Effect::Refused);
    setActive(false);
    game_.currentStatus = VillageStatus::ShowMapAgain;
    // From here selectedBox is an id and no longer a place, so GetSelectID and selectedRow can't
    // be used. The shop is already inactive, so no press can overwrite the id in the 0.1 seconds
    // before closeDelayAct.
    selectedBox = objectId;
    scheduleOnce("closeDelayAct", 0.1f, [this] { closeDelayAct(); });
}

void CShopLayer::closeDelayAct() {
    ReleaseShop();
    game_.PushStatus(VillageStatus::PlaceBuilding);
}

// The order matters: limits come first, then the villager, and the price last, so the player isn't
// sent to get cash for something he couldn't build anyway. With 4 worker houses a fifth passes;
// with 5 it is refused without a notice. Other goods may be owned more than once only if their row
// has Multi.
bool CShopLayer::BuyCheck(int objectId) {
    constexpr int mostHouses = 5;
    int owned = game_.GetObjectCount(objectId);
    if (objectId == Building::WorkerHouse && owned >= mostHouses) return false;
    if (owned > 0 && !rowOf(objectId)["Multi"].toBool()) {
        notice("kelMorStoreLayer_042");
        return false;
    }
    // Of what villagers build, only mysteries are for sale.
    bool isMystery = buildingType(objectId).kind == BuildingKind::Mystery;
    if (isMystery ? !chooseVillager() : isBuiltByVillager(objectId)) return false;
    return canPay(objectPrice(rowOf(objectId)), {this, &CShopLayer::SetSelectItem});
}

// Leaves the index of the first idle villager in selectedUnit, or -1 if all are at work. With
// villagers busy, idle, idle it is 1.
bool CShopLayer::chooseVillager() {
    constexpr std::string_view firstTime = "RVX_FIRST_PAGE1";
    auto idle = std::ranges::find_if(game_.villagers, [](const auto& villager) { return !villager->isWorking(); });
    game_.selectedUnit = idle == game_.villagers.end() ? -1 : static_cast<int>(idle - game_.villagers.begin());
    if (game_.selectedUnit >= 0) return true;
    // A player with a single villager gets no popup the first time; the flag is saved, and from
    // the next try on he is asked like everyone else. Either way the purchase stops here.
    if (game_.villagers.size() == 1 && !Settings::getBool(firstTime)) {
        Settings::save(firstTime, true);
    } else {
        game_.drawNeedBuyPopup({this, &CShopLayer::SetSelectItem}, {this, &CShopLayer::MoveCashShop}, Lack::Villager,
                               0);
    }
    return false;
}

/// Answers the box for the rest of the question.
Node* CShopLayer::askWhetherToBuy(std::string_view good, std::string_view kind) {
    return showPopup(good, CloseButton::Yes, formatted(localizable("kelMorStoreLayer_028"), kind))->frameNode();
}

// ---- Supplies

void CShopLayer::BuyCashButtonCB(Node* button) {
    game_.PlayEffect(Effect::Button);
    selectedBox = button->tag();
    // The page decides and not the row: cash packs skip the question, while a supply with a real
    // price still gets it and turns to buyForRealMoney in BuyCachItem.
    page() == Page::CashPacks ? buyForRealMoney() : drawBuyItemPopup();
}

void CShopLayer::drawBuyItemPopup() {
    const Value& row = selectedRow();
    Supply supply = supplyOf(row);
    // The storage may have filled since the page was drawn.
    if (!supply.canBuy) return drawStore();

    const char* kind = page() == Page::Gold      ? "CGameUtil_012"
                       : page() == Page::Shields ? "kelMorStoreLayer_027"
                                                 : "CPostTableView_003";
    Node* box = askWhetherToBuy(localizable(row["name"].text()), localizable(kind));
    Node* frame = drawPlainBox(box, {243, 196}, {171, box->height() / 2}, {110, 90, 50});
    drawSprite(frame, row["Image"].text());
    writeInBox(
        box,
        row["itemType"].toInt() == Resource::Gold
            ? formatted(localizable("kelMorStoreLayer_029"), localizable("CGameUtil_012"), CommaNumber(supply.amount))
            : formatted(localizable("kelMorStoreLayer_081"), localizable(row["Contents"].text())),
        35, 300);
    // The lambda keeps its own copy of the supply, which is the offer as the player saw it.
    // BuyCachItem compares it with a fresh one.
    MenuItemSprite* buy =
        drawAnswer(box, "BuyButton", "ui_buy_btn.png", center, {this, [this, supply] { BuyCachItem(supply); }});
    costsRealMoney(row) ? drawStorePrice(buy, row) : supply.price.drawOn(buy);
}

// The popup is closed first, since the paths below may open another one or redraw the store. Real
// money leaves before the supply is worked out, because its price isn't paid in cash.
void CShopLayer::BuyCachItem(const Supply& asked) {
    closeBuyPopup();
    game_.PlayEffect(Effect::Button);
    if (costsRealMoney(selectedRow())) return buyForRealMoney();
    Supply supply = supplyOf(selectedRow());
    if (!supply.canBuy) return drawPopupMsg(localizable("kelMorStoreLayer_080"));
    // If the player was shown 1,000 gold and the same bag now holds 1,200, nothing is bought: the
    // store is redrawn and the question asked again with the new numbers.
    if (supply != asked) {  // the treasury has grown, and the bag with it
        drawStore();
        return drawBuyItemPopup();
    }
    // No callback is given, so after getting cash the player has to press the good again.
    if (!canPay(supply.price, {})) return;
    setActive(false);
    if (page() == Page::Shields) return buyShield(supply);
    page() == Page::ActionPoints ? buyActionPoints(supply) : buyGold(supply);
}

void CShopLayer::buyGold(const Supply& gold) {
    constexpr const char* labels[] = {"GOLD_10PER", "GOLD_HALF", "GOLD_FULL"};
    // Only the shop is captured, as price and amount are read when the request is made. A result
    // other than 0 is an error code, and then neither the store nor the thanks are drawn.
    CWebClient::ask(this, [this](int result) {
        if (result != 0) return drawPopupMsg(getErrorCodeMsg(result));
        drawStore();
        drawBuySuccess(Delivery::AtOnce);
    })->ExchangeGold(gold.price.toPay(), gold.amount);
    // The label goes by the place in the row, so the gold goods must stand in the order of labels;
    // a fourth good would be sold without an event.
    if (selectedBox < std::ssize(labels)) game_.ga_send_event("SHOP", "BUY", labels[selectedBox]);
}

// The replies of these two carry no total: the game books what the server has.

void CShopLayer::buyShield(const Supply& shield) {
    // The supply is captured by value, because the reply comes after the caller's object is gone.
    CWebClient::ask(this, [this, shield](int result) {
        if (result != 0) return drawPopupMsg(getErrorCodeMsg(result));
        game_.UseCash(shield.price.toPay());
        CShieldData& owned = *game_.shield;
        // A running shield keeps its start and grows longer: period 2 and amount 3 give 5. One
        // that has run out starts now, and a negative period counts as 0, so -1 and 3 give 3.
        if (owned.shieldPeriod < 1) owned.startTime = game_.GetGameTime();
        owned.shieldPeriod = std::max(owned.shieldPeriod, 0) + shield.amount;
        drawStore();
        drawBuySuccess(Delivery::AtOnce);
    })->buyShield(ECostType::Cash, shield.price.toPay(), shield.amount);
    game_.ga_send_event("SHOP", "BUY", formatted("SHIELD_%d", shield.amount));
}

// The points come by mail, so the reply fetches the post list and adds nothing to a total here.
// The quest counts points and not purchases: a pack of 50 adds 50.
void CShopLayer::buyActionPoints(const Supply& points) {
    CWebClient::ask(this, [this, points](int result) {
        if (result != 0) return drawPopupMsg(getErrorCodeMsg(result));
        game_.UseCash(points.price.toPay());
        QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::ActionPointsBought, points.amount);
        CWebClient::getInstance()->GetPostList();
        game_.ga_send_event("SHOP", "BUY", formatted("ACTPOINT_%d", points.amount));
        drawStore();
        drawBuySuccess(Delivery::ByMail);
    })->reqBuyRubyShop(points.amount);
}

// ---- For real money

void CShopLayer::BuyEventButtonCB(Node* button) {
    game_.PlayEffect(Effect::Button);
    selectedBox = button->tag();
    int event = selectedRow()["event_id"].toInt();
    // These two events are explained in a popup before the purchase; the others go straight to it.
    bool paysDaily = event == 5 || event == 6;
    paysDaily ? drawEventItemPopup() : buyForRealMoney();
}

void CShopLayer::drawEventItemPopup() {
    const Value& row = selectedRow();
    std::string name = localizable(row["name"].text());
    Node* box = askWhetherToBuy(name, name);
    MenuItemSprite* buy = drawAnswer(box, "BuyButton", "ui_buy_btn.png", center, {this, [this] {
                                                                                      closeBuyPopup();
                                                                                      game_.PlayEffect(Effect::Button);
                                                                                      buyForRealMoney();
                                                                                  }});
    if (costsRealMoney(row)) {
        writeInBox(box, localizable("add_notify_30package"), 35);
        drawStorePrice(buy, row);
    } else {
        writeInBox(box, formatted(localizable("kelMorStoreLayer_081"), localizable(row["Contents"].text())), 35);
        drawBuyBtnIMG(buy, Currency::Cash, row["itemPrice"].toInt());
    }
}

/// The shop rests until the store has answered: see PurchaseScreens.h.
void CShopLayer::buyForRealMoney() {
    setActive(false);
    // An earlier purchase that is still open is dealt with first, and this press then starts no
    // new one. When that is done the shop is redrawn and takes touches, so the player can press
    // again.
    if (hasOpenPurchase())
        return tryHandleIncompletedPurchase({this, [this] {
                                                 drawStore();
                                                 setActive(true);
                                             }});
    CPlatform::getInstance()->viewIndicate();
    CWebClient::getInstance()->requestOTP(selectedRow()["primary_key"].toInt());
}
