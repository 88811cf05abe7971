/*
 * Sells action points for cash, or tells the player that the day's purchases are used up; the
 * caller chooses which of the two to open. The shop fixes price and amount when it is made and
 * uses the same values for the display, the request and the booking. The buy button checks the
 * hero and the cash before it asks the server, and the account changes only when a good reply
 * arrives.
 */
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/host/PopupParts.h"
#include "Classes/Components/Popup/host/VillagePopup.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/LocalNotifications.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/popups/AlertPopupLayer.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/battles/WarCards.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"

using namespace PopupParts;

namespace {

constexpr Size frameSize{773, 524};
// The height of the message box, and so the y of its upper edge. Texts are placed from it: boxTop
// + 36 = 308 lies above the box, boxTop - 45 = 227 inside it.
constexpr float boxTop = 272;
constexpr TextStyle heading = Style::onPaper.sized(43);

Node* drawMessageBox(Node* layer) { return drawPlainBox(layer, {714, boxTop}, {MidX, MidY}); }

/// Sells action points for the current hero, dearer with each purchase of the day.
class ActionPointShop : public VillagePopup {
public:
    explicit ActionPointShop(Callback<void()> done)
        : VillagePopup({.code = BackCode::ActionPointShop}), done_(std::move(done)) {}

private:
    void build() override;
    void drawOffer(Node* box) const;
    void BuyActingButtonCB();
    void leaveForCash();

    // Read once, when the shop is made. The reply raises chargeCount, and a price looked up again
    // after that could be a different one from the price shown.
    const int price_ = tables().getActingNeedCash(game().userPoint->chargeCount);
    const int amount_ = tables().getActingChargeValue();
    // Called when the player leaves to get cash, not after a purchase.
    const Callback<void()> done_;
};

void ActionPointShop::build() {
    Node* box = drawMessageBox(drawFrame(whole(frameSize.width), whole(frameSize.height), "", 16)->parent());
    _putStr(box, center, boxTop + 36, localizable("kelMorPopViewLayer_061"), heading);
    drawOffer(box);

    Node* amountBox = drawBox(box, "ui_pricebox.png", {226, 47}, {box->width() / 2, boxTop - 185});
    if (RefPtr<Sprite> icon = GetItemIcon(Icon::ActionPoints)) drawSprite(amountBox, icon, {.x = 15, .scale = 1.1f});
    _putStr(amountBox, amountBox->width() - 20, center, std::to_string(amount_), {.size = 30, .align = Align::Right});
    const CUserPointData& points = *game().userPoint;
    _putStr(box, center, boxTop - 233,
            formatted(localizable("kelMorPopViewLayer_063"), points.chargeCount, points.maxChargeCount()),
            {.size = 25, .color = {116, 66, 0}});
    drawBuyBtnIMG(drawAnswer(box, "BuyButton", "ui_buy_btn.png", center, {this, &ActionPointShop::BuyActingButtonCB}),
                  Currency::Cash, price_);
}

void ActionPointShop::drawOffer(Node* box) const {
    const CHeroData* hero = game().currentHero;
    // Without a current hero the offer is drawn with an empty name, and the buy button does
    // nothing but sound.
    std::string name = hero ? game().GetHeroInfo(hero->heroId, hero->level).name : "";
    std::string pattern = localizable("kelMorPopViewLayer_062");
    Language language = CLocalizable::getInstance()->language();
    // Relies on the order of the Language enum: whatever lies between these two gets the larger
    // type, so a language inserted there is included.
    bool hasShortWords = language >= Language::Korean && language <= Language::SimplifiedChinese;
    _putStrRich(box, box->width() / 2, boxTop - 45,
                language == Language::SimplifiedChinese ? formatted(pattern, price_, amount_, name)
                                                        : formatted(pattern, price_, name, amount_),
                Style::onPaper.sized(hasShortWords ? 34 : 28), {.width = 700});
}

void ActionPointShop::BuyActingButtonCB() {
    game().PlayEffect(Effect::Button);
    // The request below reads the hero's key, so it can't be sent without a hero.
    if (!game().currentHero) return;
    // If the cash falls short, no request goes out; leaveForCash is handed over for that case.
    if (!game().canPay(Lack::Cash, price_, {this, &ActionPointShop::leaveForCash})) return;

    // The reply has set the hero's new total.
    auto book = [shop = WeakPtr(this), price = price_, amount = amount_](int result) {
        // On an error nothing is booked and the shop stays open.
        if (result != 0) return GuildLayer::showServerErrorCodeMessage(result);
        QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::ActionPointsBought, amount);
        game().UseCash(price);
        ++game().userPoint->chargeCount;
        game().updateActing();
        handleActingNotificationEvent(game().settingInfo->actionPointPush);
        // The shop may be gone by the time the reply arrives. Price and amount are copies, so the
        // booking above works without it, and only the closing needs it.
        if (shop) shop->close();
    };
    // Sends the number of this purchase, not of those already made: with a chargeCount of 2 it
    // sends 3. The stored count follows in the reply.
    CWebClient::ask(&game(), book)
        ->ChargeCardAP(price_, ECostType::Cash, game().userPoint->chargeCount + 1, game().currentHero->heroKey);
}

void ActionPointShop::leaveForCash() {
    // The callback belongs to the shop, so it runs before dismiss() gives the shop up.
    done_();
    game().PlayEffect(Effect::Close);
    dismiss();
}

/// In place of the shop, when the day's purchases are used up.
class ActionPointLimit : public VillagePopup {
public:
    ActionPointLimit() : VillagePopup({.code = BackCode::ActionPointLimit}) {}

private:
    void build() override {
        // Takes the frame size and message box of the shop, so that one looks like the other.
        Node* box = drawMessageBox(
            getMakePopup(this, whole(frameSize.width), whole(frameSize.height), "", 0, 0, 0, {}, usualDim));
        _putText(box, center, boxTop + 36, localizable("kelMorPopViewLayer_068"), heading, {650, 80});
        _putText(box, center, center, localizable("kelMorPopViewLayer_069"), heading.sized(35), {680, 140});
        drawAnswer(box, "OKButton", {"ui_btn_common_pop_bg04.png", "popup-txt-yes.png"}, center,
                   {this, &ActionPointLimit::close});
    }
};

}  // namespace

void CPopViewLayer::initActingShop(Callback<void()> done) { open<ActionPointShop>(std::move(done)); }
void CPopViewLayer::drawBuyImpossibleActingChargingPopup() { open<ActionPointLimit>(); }

// Asks for both, so the caller needn't know which of them is open.
void CPopViewLayer::closeActing() {
    close<ActionPointShop>();
    close<ActionPointLimit>();
}
