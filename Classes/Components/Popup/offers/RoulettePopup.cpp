/*
 * Runs the prize roulette. The server decides the prize, and its reply is booked before the reel
 * starts, so the spin only displays a settled result. reel_ holds the motion, update() advances it
 * and placeReel() carries it over to the pictures. A single button changes its role: it buys a
 * spin, hides until the reply, skips the running spin and then offers the next one. Arriving and
 * skipping both end in skipRoulette(), which shows the prize.
 */
#include "Classes/Components/Popup/offers/RoulettePopup.h"

#include "Classes/Components/Menu/CRewardIconNode.h"
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/host/PopupParts.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/net/replies/ShopReplies.h"
#include "Classes/office/crafting/GetCrestPopupLayer.h"
#include "Classes/shop/mileage/CMileageRewardNode.h"
#include "engine/scene/Events.h"

using namespace PopupParts;

namespace {

constexpr TextStyle onButton{.size = 32, .outline = {76, 38, 24}, .kerning = 3};

const Value& table() { return tables().getRouletteData(); }
const Value& prizeRow(int prize) { return table()["ItemList"][prize]; }

RefPtr<CRewardIconNode> iconOf(const Value& prize) {
    return CRewardIconNode::createWithRewardInfo(static_cast<MAIL_GIFT_TYPE>(prize["mail_gift_type"].toInt()),
                                                 prize["sub_type"].toInt(), prize["item_id"].toInt(), 0,
                                                 CRewardIconNode::Badge::Shown);
}

void book(const RouletteReply& spin) {
    // Takes over the totals from the reply instead of counting on from its own.
    game().userPoint->rouletteUsed = spin.rouletteUsed;
    game().userPoint->rouletteCount = spin.spinCount;
    game().rouletteMileage = spin.mileage;
    // Sent after the mileage is stored, so a listener that reads it finds the new value.
    Events::send(ShopLayer::mileageChanged);
    SetCashAfterPaying(game(), spin.cash);
    game().setNewPost(true);
}

}  // namespace

void RoulettePopup::build() {
    using ShopLayer::CMileageRewardNode;
    loadSheets({"UI_ResourceItem.plist", "UI_Common_RewardListView.plist"});
    Node* layer = drawPopupLayer(this, 0, usualDim);
    // The prize list, the reel and the button all hang on the board, so it has to be drawn before
    // them.
    board_ = drawSprite(layer, "ui_roulette.png", {.x = 668, .y = 322});
    SetButton(layer, "ui_popup_close.png", {this, &RoulettePopup::close},
              {.name = "CloseButton", .x = 1224, .y = 568, .tag = 1});
    drawPrizeList();
    drawReel();
    drawBuyButton();
    _putStrShadow(board_, board_->width() / 2 - 20, 50, localizable("Roulette_notice_01"), onButton.sized(20));
    drawSprite(this,
               CMileageRewardNode::create(CMileageRewardNode::EViewState::WithButton, ShopLayer::Mileage::Roulette),
               {.name = "MileageRewardNode", .x = 1000, .y = 682, .z = popupZ + 1});
    Events::listen("InitFreeLottery", this, &RoulettePopup::didBeginDay);
}

void RoulettePopup::drawPrizeList() {
    constexpr int inColumn = 8;
    for (int i = 0; const Value& prize : table()["ItemList"].items()) {
        // The first 8 prizes go to the left of the middle and the rest to the right, where the
        // rows start again at the top: prizes 0 and 8 both stand 132 above the middle, prizes 1
        // and 9 at 132 - 46 = 86.
        int x = whole(board_->width() / 2) + (i < inColumn ? -505 : 278);
        int y = whole(board_->height() / 2) + 132 - 46 * (i < inColumn ? i : i - inColumn);
        drawSprite(board_, iconOf(prize), {.x = x, .y = y, .scale = 0.4f});
        _putStrRect(board_, x + 35, y + 2, localizable(prize["Contents"].text()), {.size = 16, .align = Align::Left},
                    {.width = 160});
        ++i;
    }
}

void RoulettePopup::drawReel() {
    RefPtr<ClippingLayer> window = ClippingLayer::create();
    window->setClip(392, 0, 512, 472);
    board_->addChild(window, frontZ);
    // The position in pictures_ is the prize's number, which placeReel() relies on to find its
    // picture.
    for (int prize = 0; prize < RouletteReel::prizeCount; ++prize)
        pictures_.push_back(
            drawSprite(window, prizeRow(prize)["Image"].text(), {.y = board_->height() / 2 + 20, .tag = prize}));
    drawSprite(board_, "ui_roulette-fence.png",
               {.x = RouletteReel::winningX, .y = board_->height() / 2 + 30, .z = popupZ});
    placeReel();
}

void RoulettePopup::placeReel() {
    // Hides all pictures first, so that one which has left the reel doesn't stay behind. Those
    // shown are then set one pitch apart from firstX(); their height remains as drawn.
    for (Node* picture : pictures_) picture->setVisible(false);
    for (int x = reel_.firstX(); int prize : reel_.shown()) {
        pictures_[prize]->setVisible(true);
        pictures_[prize]->setPosition(static_cast<float>(x), pictures_[prize]->position().y);
        x += RouletteReel::pitch;
    }
}

// ---- Its button

MenuItemSprite* RoulettePopup::replaceButton(std::string_view name, void (RoulettePopup::*action)()) {
    // SetButton() places the button inside a parent node, and that has to go with it, or an empty
    // one would be left on the board at each change.
    if (button_) button_->parent()->removeFromParent();
    MenuItemSprite* button = SetButton(board_, "ui_buy_btn.png", {this, action},
                                       {.name = name, .x = board_->width() / 2 - 20, .y = 120, .z = frontZ});
    button_ = button;
    return button;
}

void RoulettePopup::drawBuyButton() {
    constexpr int dearestSpin = 4;
    MenuItemSprite* button = replaceButton("SpinButton", &RoulettePopup::buyRoulette);
    const CUserPointData& points = *game().userPoint;
    // A spin is free until rouletteUsed is set. After that the price depends on the spins made,
    // and the index stops at 4: a count of 6 reads cost[4].
    if (points.rouletteUsed)
        drawBuyBtnIMG(button, Currency::Cash, table()["cost"][std::min(points.rouletteCount, dearestSpin)].toInt());
    else
        _putStrShadow(button, center, center, localizable("kelMorStoreLayer_100"), onButton);
}

/// The first spin is free again. After a running one, the button comes with the prize.
void RoulettePopup::didBeginDay() {
    // A hidden button means that a request is under way, a skip button that the reel is turning.
    // Redrawing in either case would offer a second spin too early.
    if (button_->name() == "SpinButton" && button_->isVisible()) drawBuyButton();
}

void RoulettePopup::drawSkipButton() {
    _putStrShadow(replaceButton("SkipButton", &RoulettePopup::skipRoulette), center, center,
                  localizable("kelMorPopViewLayer_115"), onButton);
}

// ---- A spin

void RoulettePopup::buyRoulette() {
    // Hidden while the request runs, so a second tap can't buy another spin.
    button_->setVisible(false);
    CWebClient::ask(&game(), [popup = WeakPtr(this)](int result, const RouletteReply& spin) {
        if (result != 0) return GuildLayer::showServerErrorCodeMessage(result);
        // Booked even if the pop-up has been closed meanwhile; only the animation needs it.
        book(spin);
        // The reply counts prizes from 1 and the reel from 0, so prize 1 is picture 0.
        if (popup) popup->spinTo(spin.prize - 1);
    })->requestRoulette();
}

void RoulettePopup::spinTo(int prize) {
    // A number outside the reel has no picture to stop at, so the button comes back without a
    // spin.
    if (prize < 0 || prize >= RouletteReel::prizeCount) return drawBuyButton();
    // Clears what the previous spin left behind before the new target is set.
    reel_ = {};
    reel_.spinTo(prize);
    drawSkipButton();
    scheduleUpdate();
}

void RoulettePopup::update(float seconds) {
    constexpr int click = 65;
    // It rests while the player looks at the rewards, so that he sees his prize.
    if (backKey().checkSubSeq() != BackCode::Package) return;
    RouletteReel::Frame frame = reel_.advance(seconds);
    // The arrival needs no placeReel() here, as skipRoulette() places the pictures itself.
    if (frame == RouletteReel::Frame::Arrives) return skipRoulette();
    if (frame == RouletteReel::Frame::PassesOne) game().PlayEffect(click);
    placeReel();
}

void RoulettePopup::skipRoulette() {
    constexpr int jingle = 33;
    // Ends a spin that was skipped as well as one that ran its course. The updates stop first, so
    // no further frame moves the reel; then stop() settles it, and only after that do the pictures
    // show where it rests.
    unscheduleUpdate();
    reel_.stop();
    placeReel();
    drawBuyButton();
    CWebClient::askQuietly()->GetPostList();
    game().PlayEffect(jingle);
    showPrize();
}

void RoulettePopup::showPrize() {
    const Value& prize = prizeRow(reel_.prize());
    // Made without items of its own: the prize's icon and text are added by hand, from the same
    // row as in the prize list.
    RefPtr<GetCrestPopupLayer> alert = GetCrestPopupLayer::createWithResourceItems({});
    drawSprite(alert->contentNode(), iconOf(prize), {.name = "Prize", .y = MidY + 10});
    _putStr(alert->contentNode(), MidX, MidY - 55, localizable(prize["Contents"].text()), {.size = 20});
    // Shown on the pop-up's parent under a back-key code of its own. While that code is the
    // current one, update() does nothing.
    alert->show(parent(), popupZ, BackCode::RewardConfirmation);
}

void CPopViewLayer::initRoulette() { open<RoulettePopup>(); }
void CPopViewLayer::closeRoulette() { close<RoulettePopup>(); }
