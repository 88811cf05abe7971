/*
 * Takes a draw from the press on its button to the show of what was drawn. BuyItemButtonCB sets
 * drawKind, which the question, the checks, the request and the show all read, so it must not
 * change in between. BuyItemRoot checks the room, the tutorial and the price in turn, then
 * requestDraw asks the server. The new cards must be at the end of the game's lists before a
 * drawGacha method is called, since present takes them from there. The show comes back through
 * endGachaEffect, which may start the same draw again, or through one of the two detail views.
 */
#include "Classes/shop/market/CShopLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/requests/Choices.h"
#include "Classes/office/detail/DetailOperations.h"
#include "Classes/office/equipment/EquipItemDetailPopupLayer.h"
#include "Classes/shop/effects/EffectScene.h"
#include "Classes/shop/market/DrawButton.h"
#include "Classes/shop/market/Draws.h"
#include "Classes/village/VillageStatus.h"
#include "engine/data/Format.h"

#include <ranges>

using namespace Shop;

namespace {

// A draw that is free at this moment counts as 0, so the answer can rise while a question is open.
int priceNow(int kind) { return isDrawFree(kind) ? 0 : drawPrice(kind).toPay(); }

std::string questionFor(int kind, std::string_view name) {
    bool isFree = isDrawFree(kind);
    std::string word = localizable(isFree ? "kelMorStoreLayer_100" : "LordQuestInfoNode_010");
    std::string pattern = localizable("kelMorStoreLayer_022");
    Language language = CLocalizable::getInstance()->language();
    // The translated pattern takes its values in another order in these languages: word, number,
    // name instead of name, number, word. A change to the text must keep that order and the types,
    // or formatted would read a string as a number.
    if (language == Language::Korean || language == Language::Japanese || language == Language::SimplifiedChinese)
        return formatted(pattern, word, isFree ? 1 : priceNow(kind), name);
    return formatted(pattern, name, priceNow(kind), word);
}

/// One that this hero can wield.
int tutorialWeaponFor(const CHeroData* hero) {
    constexpr int weapons[] = {13006, 11006, 11006, 13006, 12006, 12006};
    // The id is clamped to 1 to 6 before it becomes an index, and no hero counts as hero 1. Hero 3
    // gives weapons[2], 11006; an id of 9 gives the last one, 12006.
    return weapons[std::clamp<int>(hero ? hero->heroId : 1, 1, std::size(weapons)) - 1];
}

// The overloads let present treat cards and items alike.
void queue(EffectScene& effect, CArmyData* army) { effect.setArmyData(army); }
void queue(EffectScene& effect, CEquipItem* item) { effect.setEquipData(item); }

}  // namespace

// ---- The question

void CShopLayer::BuyItemButtonCB(Node* button) {
    game_.PlayEffect(Effect::Button);
    drawKind = button->tag();
    drawBuyRootItemPopup();
}

void CShopLayer::drawBuyRootItemPopup() {
    std::string name = localizable(rowOf(goods_[drawKind])["name"].text());
    askToBuy(name, questionFor(drawKind, name), {this, &CShopLayer::BuyItemRoot});
    // Noted after the question is open, because updateDraws clears the quote whenever there is no
    // popup.
    quotedDrawPrice_ = priceNow(drawKind);
}

// Keeps an open question honest about its price. With 300 quoted, a price of 270 passes, but one
// of 330 brings a message; the quote is cleared before it, so it comes once and not at each
// update. A quote of 0 means there is nothing to watch.
void CShopLayer::updateDraws() {
    for (DrawButton* button : drawButtons_)
        if (button) button->refresh();
    if (!hasPopup()) quotedDrawPrice_ = 0;
    if (quotedDrawPrice_ == 0 || priceNow(drawKind) <= quotedDrawPrice_) return;
    quotedDrawPrice_ = 0;
    drawPopupMsg(localizable("kelMorPopViewLayer_296"));
}

// ---- The draw

void CShopLayer::BuyItemRoot() {
    // The question has been answered, so its price is no longer watched. All checks below run
    // again when this is called after a purchase of cash or for another draw.
    quotedDrawPrice_ = 0;
    if (!hasRoomForDraw() || drawForTutorial()) return;
    if (!isDrawFree(drawKind)) {
        // A kind that is never sold has no price to fall back on: when its free draw isn't
        // available, the shop just takes touches again.
        if (isAlwaysFree(drawKind)) return setActive(true);
        if (!canPay(drawPrice(drawKind), {this, &CShopLayer::BuyItemRoot})) return;
    }
    setActive(false);
    requestDraw();
}

bool CShopLayer::hasRoomForDraw() {
    using enum CGlobalData::Inventory;
    auto answered = [this](bool goes) {
        // The shop closes only if the player chooses to go and make room.
        if (goes) closeAction();
    };
    if (!game_.checkInventoryVolume({this, answered}, {}, cardsOf(drawKind), drawsArmies(drawKind) ? Armies : Equipment,
                                    this, popupZ))
        return true;
    setActive(true);
    // The warning is a child of the shop, found by its z-order, and has to be made known to the
    // back key here.
    if (auto* warning = child<Popup>(popupZ)) backKey().pushPopup(warning, BackCode::CashPurchase);
    return false;
}

/// Its two draws are made on the device, and the tutorial tells the server later.
bool CShopLayer::drawForTutorial() {
    constexpr int armyStep = 501, itemStep = 514;
    const CTutorialInfo& tutorial = *game_.tutorialInfo;
    if (!tutorial.isRunning || (tutorial.step != armyStep && tutorial.step != itemStep)) return false;
    setActive(false);
    // Each branch adds one card or item to the game state first and then shows one, so the show
    // finds the new one at the end of the list.
    if (tutorial.step == armyStep) {
        auto archer = make<CArmyData>();
        archer->initData(77);
        archer->armyKey = -1;
        game_.AddArmyCard(archer);
        drawGachaArmyEffect(1);
    } else if (CEquipItem* weapon =
                   game_.AddEquipItem(tutorialWeaponFor(game_.currentHero), CGlobalData::Quests::Ignore)) {
        weapon->wearerArmyKey = -1;
        weapon->grade = 1;
        weapon->baseValue = 135;
        drawGachaEquipEffect(1);
    }
    return true;
}

/// The server client takes what was drawn, or the refusal, and calls the shop.
void CShopLayer::requestDraw() {
    using enum EDailyFreeLotteryType;
    bool armies = drawsArmies(drawKind), isSingle = cardsOf(drawKind) == 1;
    // The uses of these draws are counted here, and only after result 0, so a failed request costs
    // the player none. This test must come before isDrawFree, or such a draw would be asked for as
    // a premium one.
    if (isAlwaysFree(drawKind)) {
        auto count = [this, armies](int result) {
            if (result == 0) armies ? game_.userPoint->useArmyLotteryCount() : game_.userPoint->useItemLotteryCount();
        };
        CWebClient::ask(this, count)->dailyLoottery(armies ? Army : Item);
    } else if (isDrawFree(drawKind)) {
        CWebClient::ask()->dailyLoottery(armies ? PremiumArmy : PremiumItem);
    } else if (armies) {
        CWebClient::ask()->LootArmy(ECostType::Cash, isSingle ? EArmyLotteryType::Single : EArmyLotteryType::Bundle);
    } else {
        CWebClient::ask()->LootItem(ECostType::Cash, isSingle ? EItemLotteryType::Single : EItemLotteryType::Bundle);
    }
}

// ---- Its presentation

template <class Drawn>
void CShopLayer::present(const Drawn& owned, int count) {
    // A show has 1 or 11 cards, and the list must hold at least that many. Anything else means
    // that game state and reply don't fit, and the player is sent to a restart instead of a show
    // with gaps.
    if ((count != 1 && count != 11) || count > std::ssize(owned)) {
        CPopupManager::getInstance()->showRestartPopup(
            formatted("%s\n%02d count", localizable("CWebClient_026"), count));
        return;
    }
    EffectScene* effect = EffectScene::push();
    effect->shopLayer = this;
    // Walks from the end of the list, newest first: with 20 owned and a count of 11, places 19
    // down to 9 are queued.
    for (const auto& drawn : owned | std::views::reverse | std::views::take(count)) queue(*effect, drawn.get());
    // Only draws that can be paid for give the show a price and a kind to repeat.
    if (!isAlwaysFree(drawKind)) {
        effect->retryPrice = drawPrice(drawKind).listed;
        effect->drawKind = drawKind;
    }
    effect->drawGachaArmyEffect(count);
}

void CShopLayer::drawGachaArmyEffect(int count) { present(game_.armyList, count); }
void CShopLayer::drawGachaEquipEffect(int count) { present(game_.equipItems, count); }

// In the tutorial the shop is left as it is. For another draw it stays inactive through the short
// delay, so no press can change drawKind before BuyItemRoot runs.
void CShopLayer::endGachaEffect(bool again) {
    if (game_.tutorialInfo->isRunning) return;
    drawStore();
    setActive(!again);
    if (again) scheduleOnce("drawAgain", 0.1f, [this] { BuyItemRoot(); });
}

void CShopLayer::openViewArmyInfo(CArmyData* army) {
    auto closed = [this] {
        backKey().deleteSubSeq(BackCode::ShopArmyInfo);
        backKey().level = VillageStatus::ShopCash;
        endGachaEffect(false);
    };
    addPlistCache("gacha_imgs.plist");
    // Without a card, or if the view doesn't open, the show ends as if the view had been closed.
    // The back key's entry is pushed only on success, to be removed by closed.
    if (!army || !Office::lookAtArmy(army, Office::DetailMode::Collection, {this, closed}))
        return endGachaEffect(false);
    backKey().pushSubSeq(BackCode::ShopArmyInfo);
}

void CShopLayer::closeArmyInfo() { Office::endLookAtArmy(); }

void CShopLayer::openViewItemInfo(CEquipItem* item) {
    auto detail = EquipItemDetailPopupLayer::create(item, EquipItemDetailPopupLayer::ViewType::OnlyLook);
    if (!detail) return endGachaEffect(false);
    drawStore();
    detail->closeCallback = {this, [this] { endGachaEffect(false); }};
    detail->show(this, popupZ, BackCode::ShopItemInfo);
    // closeView finds the detail by this name.
    detail->setName("itemInfo");
}

void CShopLayer::closeView() {
    game_.PlayEffect(Effect::Close);
    if (auto* detail = child<Popup>("itemInfo")) detail->close();
    setActive(true);
}
