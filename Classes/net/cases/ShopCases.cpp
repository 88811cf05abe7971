/*
 * Writes the server's answers about draws, mileage, medals, the wandering merchant and the store
 * into the shared game data. The table at the end ties each command to a handler, which gets the
 * reply and, for most commands, a record already read from it. Handlers registered with `always`
 * look at the result themselves, since a refusal has to reach the player; the others are
 * registered with `onSuccess`. A draw runs through a fixed chain: balance and mileage, the drawn
 * cards, their effect on the shop layer, quest progress, the collection, and for paid draws the
 * next sale.
 */
#include "Classes/net/replies/ReplyCase.h"

#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/CSecretShopInfo.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/net/replies/ShopReplies.h"
#include "Classes/shop/market/CShopLayer.h"
#include "engine/data/Format.h"
#include "engine/services/Settings.h"

namespace {

// ---- Draws

void refuseDraw(const CGlobalData& game) {
    // The answer may come when there is no shop layer; the refusal then passes without a message.
    if (game.shopLayer) game.shopLayer->drawPopupMsg(localizable("CWebClient_012"));
}

// All cards are stored before the effect, the quest and the collection check, so each of these
// sees the whole batch. The quest grows by the number of cards, not by one for each draw.
void takeDrawn(CGlobalData& game, const std::vector<RefPtr<CArmyData>>& armies) {
    int count = static_cast<int>(armies.size());
    for (CArmyData* army : armies) SetArmyData(game, army, IsNew::Yes);
    if (game.shopLayer) game.shopLayer->drawGachaArmyEffect(count);
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::ArmyDrawn, count);
    game.checkAddArmyCollection();
}

// The same steps for equipment. The type of the list picks the overload, which lets `takePaidDraw`
// serve both kinds with one body.
void takeDrawn(CGlobalData& game, const std::vector<RefPtr<CEquipItem>>& items) {
    int count = static_cast<int>(items.size());
    for (CEquipItem* item : items) SetItemData(game, item, IsNew::Yes);
    if (game.shopLayer) game.shopLayer->drawGachaEquipEffect(count);
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::EquipmentDrawn, count);
    game.checkAddEquipCollection();
}

/// After a paid draw, the next of its kind is cheaper for a while.
void startSale(CGlobalData& game, int kind, bool ofArmies) {
    constexpr int saleSeconds = 300;
    enum { single = 1, bundle = 3 };
    // Draws of another kind start no sale and leave the running ones alone.
    if (kind != single && kind != bundle) return;
    // Armies use slots 0 and 1, equipment 2 and 3, with the single draw before the bundle. An
    // equipment bundle gives 2 + 1 = 3.
    int sale = (ofArmies ? 0 : 2) + (kind == bundle ? 1 : 0);
    // The end is reckoned from the game's own clock. A further draw of the same kind overwrites
    // it, so the 300 seconds begin anew rather than adding up.
    game.userPoint->drawSaleEndTimes[sale] = game.AddGameTimeSec(game.GetGameTime(), saleSeconds);
}

template <class Drawn>
void takePaidDraw(ServerReply& reply, const CNetRetShopLottery<Drawn>& draw) {
    constexpr bool ofArmies = std::is_same_v<Drawn, CArmyData>;
    CGlobalData& game = reply.game;
    // Leaves before anything is booked, so a refused draw changes no balance, mileage or sale.
    if (reply.result != 0) return refuseDraw(game);
    // The reply carries the balance after paying, so it is set and not subtracted. A draw paid
    // with neither gold nor cash passes both lines without effect.
    if (draw.balance.of == Balance::Of::Gold) game.SetGold(draw.balance.total);
    if (draw.balance.of == Balance::Of::Cash) SetCashAfterPaying(game, draw.balance.total);
    game.mileage = draw.mileage;
    takeDrawn(game, draw.drawn);
    startSale(game, draw.kind, ofArmies);
    // The label carries the number of cards received: ten army cards give ARMY_10.
    game.ga_send_event("SHOP", "GACHA", formatted(ofArmies ? "ARMY_%d" : "EQUIP_%d", draw.drawn.size()));
}

void takeDailyDraw(ServerReply& reply, const DailyDrawReply& draw) {
    CGlobalData& game = reply.game;
    if (reply.result != 0) return refuseDraw(game);
    // An ordinary free draw leaves the mileage as it was.
    if (draw.isPremium) game.mileage = draw.mileage;
    // The reply is told apart by which card it holds, the army being asked first. With neither, no
    // draw is counted and no event is sent.
    if (draw.army) {
        // A list of one takes the free card through the same steps as a paid draw. No sale is
        // started, as that belongs to `takePaidDraw`.
        takeDrawn(game, std::vector{draw.army});
        if (draw.isPremium) game.userPoint->useHighArmyLotteryCount();
        game.ga_send_event("SHOP", "GACHA", "FREE_ARMY");
    } else if (draw.item) {
        takeDrawn(game, std::vector{draw.item});
        if (draw.isPremium) game.userPoint->useHighItemLotteryCount();
        game.ga_send_event("SHOP", "GACHA", "FREE_EQUIP");
    }
}

void takeSales(ServerReply& reply, const DrawDiscountReply& sales) {
    // Replaces all the end times at once, including those that `startSale` has set here. Their
    // order must be the one `startSale` reckons with.
    reply.game.userPoint->drawSaleEndTimes = sales.endTimes;
}

// Serves two commands with the same reply. The command alone decides which of the two mileage
// counters takes the new value.
void takeMileageReward(ServerReply& reply, const MileageRewardReply& claim) {
    CGlobalData& game = reply.game;
    (reply.command == Command::UseLotteryMileagePoint ? game.mileage : game.rouletteMileage) = claim.mileage;
    SetPostData(game, claim.reward, InMailBox::First);
}

void takeMedals(ServerReply& reply, const MedalReply& left) { reply.game.SetMedal(left.kind, left.medals); }

// ---- The wandering merchant

void payMerchant(CGlobalData& game, const Balance& balance) {
    // A balance of neither kind changes nothing, so an offer that cost nothing can pass through
    // here too.
    if (balance.of == Balance::Of::Gold) game.SetGold(balance.total);
    if (balance.of == Balance::Of::Cash) SetCashAfterPaying(game, balance.total);
}

// The list replaces the whole offer. `setSecretItemInfo` has to come last, once the goods and the
// number of open slots are in place.
void SetSecretShopData(ServerReply& reply, const SecretShopReply& offer) {
    payMerchant(reply.game, offer.balance);
    CSecretShopInfo& shop = *reply.game.secretShop;
    shop.init();
    shop.refreshTime = offer.refreshTime;
    shop.refreshCountInitTime = offer.refreshCountInitTime;
    shop.refreshCount = offer.refreshCount;
    shop.slotOpenCount = offer.slotOpenCount;
    for (const auto& goods : offer.goods) shop.addSecretItem(goods.itemId, goods.stock, goods.salePercent);
    shop.setSecretItemInfo();
}

void SetSecretShopBuyItem(ServerReply& reply, const SecretPurchaseReply& purchase) {
    payMerchant(reply.game, purchase.balance);
    // Only the bought slot is updated; the rest of the offer stays as the last list left it.
    reply.game.secretShop->updateSecretItem(purchase.slot, purchase.itemId, 0);
}

void SetSecretShopBuySlot(ServerReply& reply, const SecretSlotReply& purchase) {
    payMerchant(reply.game, purchase.balance);
    // The reply gives the number of open slots, not the number added. The item information is then
    // set again, because it was last set with the old number.
    reply.game.secretShop->slotOpenCount = purchase.slotOpenCount;
    reply.game.secretShop->setSecretItemInfo();
}

// ---- The store

void takeBoughtProducts(ServerReply& reply, const BoughtProductsReply& list) {
    reply.game.boughtCashItems = list.products;
}

/// This store gives no key for a purchase: a word in its place says that one is under way.
void beginUCPurchase(ServerReply& reply) {
    // A refused start ends here: the indicator is hidden and no word is saved, so no purchase
    // counts as under way.
    if (reply.result != 0) return CPlatform::getInstance()->hideIndicate();
    reply.game.remainNotice.isPurchasing = false;
    Settings::save("OTP", "OTP");
}

}  // namespace

// The table is static, so what the caller gets may refer to it after the call. `takePaidDraw`
// stands in it twice, and its type argument must fit the command, as it decides the sale slots and
// the event label.
ReplyCases shopCases() {
    static constexpr ReplyCase cases[] = {
        ReplyCase::always<takePaidDraw<CArmyData>>(Command::ShopLotteryArmy),
        ReplyCase::always<takePaidDraw<CEquipItem>>(Command::ShopLotteryItem),
        ReplyCase::always<takeDailyDraw>(Command::DailyFreeLottery),
        ReplyCase::onSuccess<takeSales>(Command::GetUserLotteryDiscountInfo),
        ReplyCase::onSuccess<takeMileageReward>(Command::UseLotteryMileagePoint),
        ReplyCase::onSuccess<takeMileageReward>(Command::UseRouletteMileagePoint),
        ReplyCase::onSuccess<takeMedals>(Command::UseMedal),
        ReplyCase::onSuccess<SetSecretShopData>(Command::GetSecretShopGoodsList),
        ReplyCase::onSuccess<SetSecretShopBuyItem>(Command::BuySecretShopGoods),
        ReplyCase::onSuccess<SetSecretShopBuySlot>(Command::SecretShopSlotExpansion),
        ReplyCase::onSuccess<takeBoughtProducts>(Command::GetBuyCashItemList),
        ReplyCase::always<beginUCPurchase>(Command::BeforeUCPurchaseVerify),
    };
    return cases;
}
