/*
 * Builds the merchant's tent and keeps it up to date in each frame: the goods list, the countdown,
 * the refresh button, the gauges and the merchant's talk. Everything is drawn before the first
 * `update`, which writes to the gauges and the countdown without checking them. Touches in the
 * list come back through two callbacks, one for the buy pop-up and one for the talk or the unlock
 * question. The tent leaves either by `closeAction`, which fades and then calls `closeSecretShop`,
 * or by `closeSecretShop` alone. `isClosing_` marks that leaving has begun, so that the back key
 * is given up only once.
 */
#include "Classes/shop/merchant/CSecretShopLayer.h"

#include "Classes/Components/Menu/ActingButtonItem.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/CSecretShopInfo.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/shop/merchant/Bargains.h"
#include "Classes/shop/merchant/CSecretTableView.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/hud/GoldGauge.h"
#include "Classes/village/hud/PictureCounter.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

using namespace Shop;

namespace {

constexpr std::string_view sheet = "UI_SecretShop.plist";
constexpr int titleZ = 5002, bubbleZ = 5004;
constexpr int buttonZ = popupZ + 1;  // the panel's layer takes the touches below
// In seconds, counted from the start of his last line.
constexpr float longestSilence = 20;

}  // namespace

RefPtr<CSecretShopLayer> CSecretShopLayer::create() {
    return makeWith<CSecretShopLayer>(&CSecretShopLayer::initSecretShop);
}

bool CSecretShopLayer::initSecretShop() {
    setTouchEnabled(true);
    addPlistCache(sheet);
    drawSecretShop();
    initResButton();
    SetButton(this, "UI_back-button.png", {this, &CSecretShopLayer::closeSecretShop},
              {.name = "MerchantBackButton", .x = 72, .y = Height - 45, .z = buttonZ});
    SetButton(this, "ui_page_close.png", {this, &CSecretShopLayer::closeSecretShop},
              {.name = "MerchantCloseButton", .x = Width - 52, .y = Height - 40, .z = buttonZ});
    drawTalkBox("TREASURE_SHOP_DAT_019");

    scheduleUpdate();
    // Fills the gauges and the countdown before the first frame, so it has to follow
    // `drawSecretShop` and `initResButton`, which make them. If the time is already up, it also
    // asks for free goods at once.
    update(0);
    backKey().pushSubSeq(BackCode::SecretShop);
    // Waits a moment after opening; `closeAction` drops it with the other scheduled work if the
    // tent is left sooner.
    scheduleOnce("guide", 0.2f, [] { CTutorialManager::getInstance()->addTutorialOnce(ETutorial::Merchant); });
    return true;
}

// ---- The tent

void CSecretShopLayer::drawSecretShop() {
    Sprite* tent = drawSprite(this, "ui_secretshop_bg.png");
    stretchTo(tent, Width, Height);
    tent->setOpacity(0);
    tent->run(act::fadeIn(0.3f));
    drawSprite(this, "ui_title_treasure_store.png", {.x = 124, .y = Height - 40, .z = titleZ, .anchor = Anchor::left});
    merchant_ = drawSkeleton(this, "npc_merchant", 280, 140, 1, 0);

    Node* panel = getMakePopup(this, 690, 600, "", 0, 275, -12, {}, 0)->childByTag(PopupPart::Panel);
    drawTimer(panel);
    drawRefreshButton(panel);
    drawShopList(panel);
}

void CSecretShopLayer::drawTimer(Node* panel) {
    constexpr TextStyle style{.size = 18, .color = {254, 196, 88}, .outline = black, .kerning = 4};
    Node* box = drawPlainBox(panel, {280, 36}, {194, panel->height() - 50}, {34, 26, 7});
    drawSprite(box, "ui_secretshop_clock.png", {.x = 15});
    _putTextScale(box, 114, center, formatted("%s :", localizable("ResourceItemProductionTimer_001")),
                  style.aligned(Align::Right), 78);
    countdown_ = _putStr(box, 122, center, "", style.aligned(Align::Left));
}

void CSecretShopLayer::drawRefreshButton(Node* panel) {
    // The button needs a node of its own for each of its two states, so the face is made twice.
    auto face = [] { return drawPanel(nullptr, "ui_common_btn07.png", {}, {242, 56}, {}); };
    Node* pressed = face();
    pressed->setScale(1.1f);
    // Makes the pressed face grow about its middle: a width of 242 gains 24.2, and the shift takes
    // half of that, 12.1, back to the left.
    pressed->setPosition(-0.05f * pressed->width(), -0.05f * pressed->height());
    MenuItemSprite* button = SetButton(panel, face(), pressed, nullptr, {this, &CSecretShopLayer::refreshCB},
                                       {.name = "RefreshButton", .x = 524, .y = panel->height() - 50});
    drawSprite(button, "ui_main_icon_cash.png", {.x = 32, .z = 1, .scale = 0.8f});
    drawSprite(button, "ui_refresh_text.png", {.x = button->width() - 10, .scale = 0.68f, .anchor = Anchor::right});
    refreshPrice_ =
        _putStr(button, 56, center, "", {.size = 24, .outline = {76, 38, 24}, .kerning = 4, .align = Align::Left});
    // Has to come after the label is made, as it writes into `refreshPrice_`.
    setRefreshPrice();
}

// `refreshPrice_` is the label, while `refreshPrice()` works out the price. It is called again
// after each refresh, since a paid one raises the price.
void CSecretShopLayer::setRefreshPrice() { refreshPrice_->setText(std::to_string(refreshPrice().toPay())); }

void CSecretShopLayer::drawShopList(Node* panel) {
    Node* box = drawPanel(panel, "ui_list_scroll_box.png", {}, {625, 490}, {panel->width() / 2, panel->height() - 85});
    box->setAnchor(Anchor::top);
    RefPtr<CSecretTableView> list = CSecretTableView::create();
    // The view is 615 by 482 and a row is 118 high, so about four rows show at a time. The number
    // of rows given here holds until `CSecretTableView::refresh` sets it anew.
    list->setTableView({box->width() - 10, box->height() - 8}, {5, 4}, {box->width() - 10, 118},
                       static_cast<int>(game().secretShop->items.size()), 1, ScrollDirection::Vertical);
    list->buyCallback = {this, &CSecretShopLayer::drawBuyPopup};
    list->talkCallback = {this, &CSecretShopLayer::didTouchSlot};
    box->addChild(list);
    // The box owns the list from here on; `list_` is only a weak pointer.
    list_ = list;
}

void CSecretShopLayer::initResButton() {
    RefPtr<Node> bar = Node::create();
    addChild(bar, buttonZ);  // The word that the storage is full hangs over the panel's edge.
    // Each gauge leads to its own shop page, and the tent closes on the way.
    auto leadsTo = [this](VillageStatus page) { return MenuItem::Function(this, [this, page] { leaveFor(page); }); };
    // Without a current hero there are no action points to show, so that gauge is left out.
    if (const CHeroData* hero = game().currentHero)
        ActingButtonItem::createWithParentNode(
            bar, hero->heroId, ActingButtonItem::UiType::Acting, leadsTo(VillageStatus::ShopActionPoints),
            {.name = "MerchantActingButton", .x = TopBar::pointsX, .y = TopBar::y}, ActingButtonItem::Tint::Brown);
    gold_ = GoldGauge::addTo(bar, "MerchantGoldButton", leadsTo(VillageStatus::ShopGold));
    cash_ = PictureCounter::addTo(
        TopBar::drawGauge(bar, "MerchantCashButton", TopBar::cashX, Icon::Cash, leadsTo(VillageStatus::ShopCash)), 45);
}

void CSecretShopLayer::update(float seconds) {
    constexpr int firstIdleLine = 20, idleLines = 13;
    silence_ += seconds;
    // The number is 20 plus a random one below 13, so the keys run from TREASURE_SHOP_DAT_020 to
    // 032. `drawTalkBox` sets `silence_` back to 0, which starts the next wait.
    if (silence_ > longestSilence)
        drawTalkBox(formatted("TREASURE_SHOP_DAT_%03d", firstIdleLine + Random::below(idleLines)));
    // Read in each frame, so the purchase handlers need not tell the gauges.
    gold_->refresh();
    cash_->show(game().GetCash());

    // A result of -90 means 90 seconds are left; a result of 5 means the time has passed and gives
    // 0.
    int left = std::max(-game().GetCurrentGTime(game().secretShop->refreshTime), 0);
    // The text is set only when the second changes. `shownSeconds_` starts at -1, which `left`
    // cannot be, so the first call always writes.
    if (std::exchange(shownSeconds_, left) != left) showCountdown(left);
    refreshPause_ -= seconds;
    // All three conditions are needed: the time is up, no request is on its way, and the pause
    // after the last answer is over.
    if (left == 0 && !awaitsList_ && refreshPause_ <= 0) refreshForFree();
}

// For example, 7384 seconds give 2, 3 and 4. The hours are not cut at 24, so 90000 seconds give 25
// hours.
void CSecretShopLayer::showCountdown(int seconds) {
    countdown_->setText(
        formatted(localizable("CMercRegisterNode_000"), seconds / 3600, seconds / 60 % 60, seconds % 60));
    countdown_->shrinkToWidth(150);
}

// ---- The merchant talks

void CSecretShopLayer::didTouchSlot(int slot) {
    const CSecretItemInfo* bargain = bargainAt(slot);
    if (!bargain) return;
    // Locked goods bring up the unlock question. Open ones make him talk about them, also when
    // they are sold out, as the stock is not looked at.
    bargain->locked ? drawUnlockPopup(slot) : drawTalkBox(rowOf(*bargain)["contents"].text());
}

void CSecretShopLayer::drawTalkBox(std::string_view key) {
    silence_ = 0;
    if (merchant_) {
        merchant_->play(0, "smile", false);
        merchant_->queue(0, "normal", true);
    }
    // A line that comes early replaces the old bubble. One that has run its time has removed
    // itself, and the weak pointer is empty.
    if (bubble_) bubble_->removeFromParent();
    Sprite* bubble = drawSprite(this, "ui_speech bubble.png", {.x = 280, .y = 118, .z = bubbleZ, .scale = 0});
    Sprite* plate =
        drawSprite(bubble, "ui_tut_name_tag.png", {.x = bubble->width() * 0.38f, .y = bubble->height() - 20});
    _putTextScale(plate, center, center, localizable("TREASURE_SHOP_DAT_073"),
                  {.size = 30, .outline = {128, 57, 10}, .kerning = 4}, plate->width() - 20);
    _putStrRect(bubble, center, center, localizable(key), {.size = 26, .color = {0, 10, 30}},
                {.width = bubble->width() - 80});
    // The bubble stands for 0.3 + 9.7 + 0.3 = 10.3 seconds, so it is gone before the 20 seconds of
    // `longestSilence` are over.
    bubble->run(act::sequence({act::scaleTo(0.3f, 1), act::wait(9.7f), act::scaleTo(0.3f, 0), act::removeSelf()}));
    bubble_ = bubble;
}

// ---- Leaving

void CSecretShopLayer::leaveFor(VillageStatus page) {
    // This only starts the fade; the layer still exists when the next page is pushed.
    closeAction();
    game().PushStatus(page);
}

void CSecretShopLayer::closeAction() {
    // A second call during the fade does nothing.
    if (std::exchange(isClosing_, true)) return;
    closePopup();
    backKey().initVal();
    unscheduleAll();
    _enableButtons(this, false);
    // Rows take touches without being menu buttons, so their callbacks are emptied as well.
    list_->talkCallback = list_->buyCallback = {};
    game().worldLayer->setVisible(true);
    // Has to come before the fade and the closing sequence, which are actions themselves and would
    // be stopped too.
    SetAllStopAction(this);
    SetAllFadeOut(this, 0.2f);
    // The scaling takes 0.3 seconds and the fade 0.2, so the layer is removed only when it can no
    // longer be seen.
    run(act::sequence(
        {act::ease(Ease::BackOut, act::scaleTo(0.3f, 1.2f)), act::call(this, &CSecretShopLayer::closeSecretShop)}));
}

void CSecretShopLayer::closeSecretShop() {
    // After the fade, the back key may belong to the next screen already.
    if (!std::exchange(isClosing_, true)) backKey().initVal();
    game().PlayEffect(Effect::Close);
    // The parent may hold the last reference, so no member may be used after this. `sheet` is a
    // constant of the file and can still be read.
    removeFromParent();
    removePlistCache(sheet);
}
