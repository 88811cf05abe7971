/*
 * Gives both shops their common frame: tabs, a list with a loading state, pop-ups, and the slide
 * in and out. `open` builds it all below the screen, and `finishOpening` draws the first page
 * through `TabAction` once the slide is over. A change of tab empties the list at once and reaches
 * the same method a moment later. `isOpen` and `isClosing_` decide whether the frame may take
 * touches. `ReleaseShop` undoes what `open` built, so the same object can be opened again.
 */
#include "Classes/shop/ShopFrame.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/popups/AlertPopupLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/shop/ShopParts.h"
#include "Classes/shop/market/CShopLayer.h"
#include "Classes/shop/medals/CMedalShopLayer.h"
#include "Classes/village/VillageStatus.h"
#include "engine/data/Format.h"
#include "engine/scene/Actions.h"

#include <algorithm>

namespace {

constexpr float slideSeconds = 0.4f;
constexpr Vec2 belowTheScreen{0, -Height};
constexpr int firstTabX = 174, tabStep = 236, tabY = MidY + 223;
/// In both shops this tab is shown from its start when the player turns to it.
constexpr int forgetfulTab = 3;

RefPtr<Node> tabFace(std::string_view label, bool isCurrent) {
    constexpr TextStyle current{.size = 44, .color = {255, 248, 233}, .outline = {110, 70, 20}, .kerning = 4};
    constexpr TextStyle other{.size = 38, .color = {51, 39, 23}};
    RefPtr<EffSprite> face = GetSprite(isCurrent ? "store_tab-on.png" : "store_tab-off.png");
    _putTextScale(face, center, face->height() / 2 - (isCurrent ? 2 : 6), label, isCurrent ? current : other,
                  face->width() - 25);
    return face;
}

}  // namespace

ShopFrame::ShopFrame(VillageStatus level, BackCode popupCode) : game_(game()), level_(level), popupCode_(popupCode) {}

ShopFrame::~ShopFrame() = default;

// ---- Opening and closing

void ShopFrame::open(std::string_view title, int tabCount) {
    // The shop may still be sliding out. Releasing it stops that slide, whose last action would
    // otherwise release the newly opened shop.
    if (isOpen) ReleaseShop();
    for (const char* sheet : {"MainUI.plist", "ShopUI.plist", "WeaponLayer_Texture_01.plist"}) addPlistCache(sheet);
    isOpen = true;
    RefPtr<ClippingLayer> list = ClippingLayer::create();
    addChild(list, 10, "ShopClippingLayer");
    contentLayer_ = list;

    InitStoreButton(tabCount);
    drawStoreBG(title);
    // Needs the buttons made by `InitStoreButton`, which all start with the same picture and get
    // their labels here.
    SetTabButton();
    drawLoading();
    setPosition(belowTheScreen);
    // The goods are not drawn during the slide; the list shows its loading state until
    // `finishOpening`.
    run(act::sequence(
        {act::ease(Ease::BackOut, act::moveTo(slideSeconds, {})), act::call(this, &ShopFrame::finishOpening)}));
    scheduleUpdate();
    backKey().initVal();
}

// Not reached if the shop is closed during the slide, since `closeAction` stops all actions.
void ShopFrame::finishOpening() {
    closeButton->setVisible(true);
    closeButton->setOpacity(0);
    closeButton->run(act::fadeIn(0.2f));
    closeButton->run(act::sequence({act::scaleTo(0.1f, 1.1f), act::scaleTo(0.1f, 1)}));
    TabAction();
    backKey().level = level_;
    if (auto* notice = Director::runningScene()->child<Popup>("RemainPopup"))
        backKey().pushPopup(notice, BackCode::Alert);
    didOpen();
}

void ShopFrame::ButtonCallback(Node* button) {
    // Both buttons close the shop. The back button first lets the back key work out where to go,
    // while the cross clears that target.
    if (button == backButton)
        backKey().checkBackStatus();
    else
        backKey().returnStatus = VillageStatus::Nothing;
    closeAction();
}

void ShopFrame::closeAction() {
    // The order of the two tests matters: for a shop that is not open, `isClosing_` must stay
    // false, or the next opening would refuse touches. A second press during the slide ends here
    // as well.
    if (!isOpen || std::exchange(isClosing_, true)) return;
    game_.PlayEffect(Effect::Close);
    setActive(false);
    // The map is asked for before the slide, since it comes into view behind the shop; the return
    // to the village follows after the release.
    game_.PushStatus(VillageStatus::ShowMap);
    stopAllActions();
    run(act::sequence({act::ease(Ease::BackIn, act::moveTo(slideSeconds, belowTheScreen)), act::call(this, [this] {
                           ReleaseShop();
                           game_.PushStatus(VillageStatus::BackToVillage);
                       })}));
}

void ShopFrame::ReleaseShop() {
    closeBuyPopup();
    endLoading();
    backKey().initVal();
    unscheduleAll();
    stopAllActions();
    setTouch(false);
    removeAllChildren();
    iconCount_ = 0;
    // Cleared before the test below, or this shop would count itself as open and the shared
    // pictures would never be freed.
    isOpen = isClosing_ = false;
    // One shop can open while the other is still sliding out.
    auto isShown = [](const ShopFrame* shop) { return shop && shop->isOpen; };
    if (isShown(game_.shopLayer) || isShown(game_.medalShopLayer)) return;
    removePlistCache("ShopUI.plist");
    removeUnUseIMG();
    game_.removeAllSpriteCache();
}

void ShopFrame::cleanup() {
    // The loading sign belongs to `CPlatform` and not to this node, so it would stay on the screen
    // if the shop were removed while loading.
    endLoading();
    ClippingLayer::cleanup();
}

void ShopFrame::setActive(bool active) {
    // A wish to wake the frame is ignored while it is closed or closing, for instance when a
    // pop-up is dismissed during the slide.
    active = active && isOpen && !isClosing_;
    setTouch(active);
    _enableButtons(this, active);
}

// ---- The frame

void ShopFrame::InitStoreButton(int tabCount) {
    // A tab without a label keeps a null button and takes up no room. With labels at 0 and 2 only,
    // the buttons stand at x 174 and 410, and `SetTabButton` passes over index 1.
    tabButtons_.assign(tabCount, nullptr);
    for (int index = 0, x = firstTabX; index < tabCount; ++index) {
        if (!tab(index).label) continue;
        tabButtons_[index] = SetButton(this, "store_tab-on.png", {this, [this, index] { selectTab(index); }},
                                       {.name = formatted("TabButton_%d", index), .x = x, .y = tabY});
        x += tabStep;
    }
    backButton = SetButton(this, "UI_back-button.png", {this, &ShopFrame::ButtonCallback},
                           {.name = "ShopBackButton", .x = 72, .y = Height - 45, .z = buttonZ});
    closeButton = SetButton(this, "ui_page_close.png", {this, &ShopFrame::ButtonCallback},
                            {.name = "ShopCloseButton", .x = Width - 48, .y = Height - 45, .z = buttonZ});
    closeButton->setVisible(false);
}

void ShopFrame::drawStoreBG(std::string_view title) {
    auto shade = ColorLayer::create({0, 0, 0, 0});
    addChild(shade, -1);
    shade->run(act::fadeTo(slideSeconds, 192));
    drawPanel(this, "ui_armyList_bg.png", {}, {Width + 40, 110}, {MidX, Height - 27});
    drawSprite(this, title, {.x = 124, .y = Height - 40, .z = headingZ, .tag = 1, .anchor = Anchor::left});

    Sprite* corner = drawSprite(this, "ui_army_deco01.png", {.x = -4, .y = 548, .tag = 644, .anchor = Anchor::topLeft});
    float top = corner->height();
    // The parts are children of the corner picture and are placed from its height, so they move
    // together with it.
    auto hang = [corner](std::string_view picture, Rect middle, Size size, Vec2 topLeft, int z) {
        Node* part = drawPanel(corner, picture, middle, size, topLeft, z);
        part->setAnchor(Anchor::topLeft);
        return part;
    };
    hang("ui_armyList_bg.png", {}, {Width + 20, 548}, {5, top - 7}, -4);
    hang("ui_armyList_bg2.png", {}, {Width + 20, 490}, {5, top - 54}, -3);
    panel_ = hang("ui_popup_b.png", {250, 89, 125, 89}, {Width + 100, 540}, {10, top - 54}, -2);
    hang("ui_army_deco03.png", {}, {14, 481}, {2, 24}, -1);
    hang("ui_army_deco02.png", {}, {Width - 50, 15}, {60, top}, -1);
}

void ShopFrame::SetTabButton() {
    // The heading is made anew for each tab, so the old one has to go first.
    if (heading_) heading_->removeFromParent();
    // It ends before the market's bar of mileage.
    Label* heading = _putStrRect(this, 34, tabY - 68, localizable(tab(tabIndex_).heading),
                                 {.color = {255, 230, 180}, .align = Align::Left}, {.width = 500, .height = 40});
    heading->setShrinksToFit(true);
    heading->setZOrder(headingZ);
    heading_ = heading;
    for (int index = 0; index < std::ssize(tabButtons_); ++index)
        if (MenuItemSprite* button = tabButtons_[index])
            button->setNormalImage(tabFace(localizable(tab(index).label), index == tabIndex_));
}

// ---- Pages

void ShopFrame::selectTab(int index) {
    // Pressing the current tab would otherwise load the same page again.
    if (index == tabIndex_) return;
    leavePage();
    tabIndex_ = index;
    if (index == forgetfulTab) rememberPosition(0);
    showPage();
}

void ShopFrame::leavePage() {
    // Touches stay off until `drawStore` allows them again.
    setTouch(false);
    drawLoading();
    removeUnUseIMG();
}

void ShopFrame::showPage() {
    // The short delay lets the loading sign appear before the work of drawing the page begins.
    callAfter(0.01f, contentLayer_, {this, &ShopFrame::TabAction});
    game_.PlayEffect(Effect::Button);
    SetTabButton();
}

void ShopFrame::drawLoading() {
    contentLayer_->stopAllActions();
    contentLayer_->removeAllChildren();
    // The flag keeps the calls paired: two `drawLoading` in a row show the sign once, and the
    // first `endLoading` hides it.
    if (!std::exchange(isLoading_, true)) CPlatform::getInstance()->viewIndicate(localizable("kelMorStoreLayer_017"));
}

void ShopFrame::endLoading() {
    if (std::exchange(isLoading_, false)) CPlatform::getInstance()->hideIndicate();
}

void ShopFrame::TabAction() {
    // Comes first because it sets `iconCount_`, from which `endOfList` works out the limit.
    drawStore();
    // The list may have become shorter since the last visit: with a remembered -900 and an end at
    // -500 it opens at -500. `endOfList` is at most 0, as the clamp requires.
    rememberPosition(std::clamp(positions_[page()], endOfList(), 0));
    contentLayer_->setPosition(static_cast<float>(positions_[page()]), 0);
    touchMoved_ = false;
    endLoading();
}

void ShopFrame::drawStore() {
    // The shop may have been released before a delayed call gets here.
    if (!isOpen) return;
    contentLayer_->removeAllChildren();
    contentLayer_->setClip(listLeft(), 0, Width - listLeft(), Height);
    iconCount_ = listGoods(contentLayer_);
    Rect seen{static_cast<float>(listLeft()), 0, Width, Height};
    contentLayer_->forEach([seen](Node& node) {
        // Clipping hides only the picture, so the menus get the same left limit; otherwise goods
        // scrolled past the edge could still be pressed.
        if (auto* menu = dynamic_cast<Menu*>(&node)) menu->setTouchArea(seen);
    });
    setTouch(!isClosing_);
}

// ---- Pop-ups

AlertPopupLayer* ShopFrame::showPopup(std::string_view heading, CloseButton close, std::string_view title) {
    // There is one pop-up at a time, so an earlier one gives way.
    closeBuyPopup();
    setActive(false);
    RefPtr<AlertPopupLayer> popup = AlertPopupLayer::create({773, 524}, title, heading, close);
    // The cross has to go through `BuyPopupNO` as well, because that makes the frame active again.
    if (auto* button = popup->findBelow<MenuItem>("CloseButton")) button->setCallback({this, &ShopFrame::BuyPopupNO});
    popup->setName("BuyRootItemPopup");
    popup->show(popupCode_);
    popup_ = popup;
    return popup;
}

void ShopFrame::askToBuy(std::string_view heading, std::string_view question, Callback<void()> yes) {
    Node* box = showPopup(heading)->frameNode();
    Shop::writeInBox(box, question, 32);
    auto BuyPopupYES = [this, yes] {
        // The question closes before `yes` runs, so that `yes` can open a pop-up of its own
        // without having it closed here. Unlike `BuyPopupNO` this leaves the frame inactive, and
        // waking it is up to `yes`.
        closeBuyPopup();
        yes();
    };
    float x = box->width() / 2;
    drawAnswer(box, "YesButton", {"ui_btn_common_pop_bg04.png", "popup-txt-yes.png"}, x + 110, {this, BuyPopupYES});
    drawAnswer(box, "CancelButton", {"ui_btn_common_pop_bg03.png", "popup-txt-cancel.png"}, x - 110,
               {this, &ShopFrame::BuyPopupNO});
}

void ShopFrame::drawPopupMsg(std::string_view text) {
    // A message that arrives after the shop has closed is dropped.
    if (!isOpen) return;
    Node* box = showPopup("")->frameNode();
    Shop::writeInBox(box, text, 32);
    drawOKButton(box);
}

void ShopFrame::drawOKButton(Node* box) {
    drawAnswer(box, "OKButton", {"ui_buy_btn02.png", "popup-txt-yes.png"}, center, {this, &ShopFrame::BuyPopupNO});
}

bool ShopFrame::hasPopup() const { return popup_ && !popup_->isClosed(); }

void ShopFrame::closeBuyPopup() {
    if (popup_) popup_->close();
}

void ShopFrame::BuyPopupNO() {
    game_.PlayEffect(Effect::Button);
    closeBuyPopup();
    // Has no effect while the shop slides out, as `setActive` checks for that.
    setActive(true);
}
