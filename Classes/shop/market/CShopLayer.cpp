/*
 * Builds the market's pages and keeps them up to date. A tab and, on two tabs, a sub-tab together
 * give page(), and listGoods turns that page into ids in goods_ and one icon for each. An icon's
 * index is its place in goods_ and comes back as the button's tag, which the buying and drawing
 * code rely on. InitShop opens the frame and adds gauges and badges; after that update refreshes
 * them, and a change of sub-tab leaves the old page before it shows the new one.
 */
#include "Classes/shop/market/CShopLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/popups/AlertPopupLayer.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/shop/ShopParts.h"
#include "Classes/shop/market/DrawButton.h"
#include "Classes/shop/market/Draws.h"
#include "Classes/shop/market/GoodsIcons.h"
#include "Classes/shop/mileage/CMileageRewardNode.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/hud/GoldGauge.h"
#include "Classes/village/hud/PictureCounter.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/services/Settings.h"

#include <algorithm>
#include <span>

using namespace Shop;
using ShopLayer::CMileageRewardNode;

namespace {

// The index is added to the first page of its tab, so it is no position in the column: the numbers
// may have gaps, as after 1 here.
struct SubTab {
    int index;
    const char* label;
};
constexpr SubTab decorationSubTabs[] = {
    {0, "kelMorStoreLayer_012"}, {1, "kelMorStoreLayer_013"}, {3, "kelMorStoreLayer_015"}, {4, "kelMorStoreLayer_016"}};
/// Food and shields have no button: only the village opens their pages.
constexpr SubTab cashSubTabs[] = {{0, "kelMorStoreLayer_007"}, {1, "kelMorStoreLayer_008"}, {4, "CPostTableView_003"}};

}  // namespace

CShopLayer::CShopLayer() : ShopFrame(VillageStatus::ShopCash, BackCode::ShopPurchase) { tabIndex_ = MysteryTab; }

// ---- Opening

void CShopLayer::SetTabIndex(int tab, int cashSubTab) {
    // A tab out of range goes to the nearest one, so 9 becomes EventTab and -1 BuildingTab. The
    // sub-tab is taken as given, and the caller must pass one that has a page.
    tabIndex_ = std::clamp<int>(tab, BuildingTab, EventTab);
    cashSubTab_ = cashSubTab;
}

// Steps of 2 give offset 0, the start of the row; 5 gives minus three cards, which moves the row
// left until the fourth card is first.
void CShopLayer::SetMovePosition(int steps) { rememberPosition(cardStep * (2 - steps)); }

void CShopLayer::InitShop() {
    constexpr int guideLevel = 9;
    game_.ga_send_view("SHOP");
    selectedBox = -1;
    // The frame has to be open before the badges are drawn, because they are children of its tab
    // buttons.
    open("ShopUI_title.png", TabCount);
    drawBadges();
    gold_ = GoldGauge::addTo(this, "ShopGold", {});
    cash_ = PictureCounter::addTo(TopBar::drawGauge(this, "ShopCash", TopBar::cashX, Icon::Cash), 15);
    // listGoods looks this node up by its name to refresh it, and does without it if it isn't
    // there.
    drawSprite(this, CMileageRewardNode::create(CMileageRewardNode::EViewState::WithButton, ShopLayer::Mileage::Shop),
               {.name = "MileageRewardNode", .x = 1000, .y = 514, .z = headingZ});
    if (game_.GetLevel() >= guideLevel) CTutorialManager::getInstance()->addTutorialOnce(ETutorial::Shop);
}

void CShopLayer::drawBadges() {
    Sprite* badge = drawSprite(tabButton(DrawTab), "ui_main_icon_new.png",
                               {.name = "FreeDrawBadge", .x = tabButton(DrawTab)->width() - 14, .y = 68, .z = 10'000});
    // Hidden until update finds a free draw, so it doesn't flash up when the shop opens.
    badge->setVisible(false);
    freeDrawBadge_ = badge;
    // Begins after BuildingTab, which has no label in tab(). The sale icon sits at the left edge
    // of a button and the free-draw badge at the right, so the draw tab can carry both.
    for (int tab = MysteryTab; tab < TabCount; ++tab)
        if (tables().getShopEventTab(tab))
            drawSprite(tabButton(tab), "shop_sale_icon.png", {.x = 14, .y = 68, .z = 9999});
}

void CShopLayer::didOpen() {
    constexpr std::string_view shownOn = "OpenFirstBuyEvent";
    int today = game_.GetGameTime().day;
    // Shown once for a day, and not during the tutorial or to a player who has bought something
    // for real money. The day is saved before the popup is drawn, so opening the shop again on
    // that day doesn't repeat it.
    if (game_.tutorialInfo->isRunning || !game_.boughtCashItems.empty() || Settings::getInt(shownOn) == today) return;
    Settings::save(shownOn, today);
    drawOpenEventPopup();
}

void CShopLayer::drawOpenEventPopup() {
    RefPtr<AlertPopupLayer> popup = AlertPopupLayer::create({882, 554}, "", "", CloseButton::Yes);
    drawSprite(popup->panel(), "ui_openfirstevent_bg.png", {.z = 1});
    popup->closeCallback = [] { game().PlayEffect(Effect::Close); };
    popup->show(BackCode::Confirmation);
}

// ---- Tabs

ShopFrame::Tab CShopLayer::tab(int index) const {
    bool isKorean = CLocalizable::getInstance()->language() == Language::Korean;
    // What Korean law wants a buyer to know.
    const char* noWithdrawal =
        isKorean ? "구매 후 7일이 경과되었거나 우편함에서 상품 수령, 혹은 사용 시 청약철회가 불가능한 상품입니다." : "";
    // The order is that of TabIndex, and the index isn't checked, so a new tab needs its entry
    // here too.
    const Tab tabs[] = {
        {nullptr, ""},
        {"kelMorStoreLayer_003", "kelMorStoreLayer_000"},
        {"kelMorStoreLayer_004", "kelMorStoreLayer_001"},
        {"kelMorStoreLayer_005", ""},
        {"kelMorStoreLayer_006", noWithdrawal},
        {"kelMorStoreLayer_122", noWithdrawal},
    };
    return tabs[index];
}

// Runs on each redraw of the tabs. The old column of sub-tabs is removed first, since it is drawn
// anew with the current one lit, and a tab without sub-tabs must not keep it.
void CShopLayer::SetTabButton() {
    continueTutorial();
    ShopFrame::SetTabButton();
    if (subTabs_) subTabs_->removeFromParent();
    if (hasSubTabs()) drawSubTabs();
}

/// Two of its steps wait until the player has found their tab.
void CShopLayer::continueTutorial() {
    constexpr int firstEntryHere = 3;
    const CTutorialInfo& tutorial = *game_.tutorialInfo;
    bool isAwaited =
        (tabIndex_ == MysteryTab && tutorial.step == 533) || (tabIndex_ == DrawTab && tutorial.step == 514);
    // A phase beyond 3 is left alone, so a later redraw of the tabs doesn't set the tutorial back.
    if (tutorial.isRunning && isAwaited && tutorial.stepPhase <= firstEntryHere)
        CTutorialManager::jumpToEntry(firstEntryHere);
}

void CShopLayer::drawSubTabs() {
    RefPtr<Node> column = Node::create();
    addChild(column, buttonZ);
    // The shop owns the column as its child; the member only watches it and becomes empty once the
    // column is gone.
    subTabs_ = column;
    // The buttons go down in steps of 96: three of them stand at MidY + 50, MidY - 46 and MidY -
    // 142.
    int y = MidY + 50;
    using SubTabs = std::span<const SubTab>;
    for (auto [index, label] : tabIndex_ == CashTab ? SubTabs(cashSubTabs) : SubTabs(decorationSubTabs)) {
        bool isCurrent = index == subTab();
        MenuItemSprite* button =
            SetButton(column, isCurrent ? "store_tab-left_on.png" : "store_tab-left_off.png",
                      {this, [this](Node* pressed) { selectSubTab(pressed->tag()); }},
                      {.name = formatted("SubTabButton_%d", index), .x = 88, .y = y, .tag = index});
        Color4 color = isCurrent ? Color4{255, 218, 0} : Color4{241, 234, 211};
        _putTextScale(button, center, center, localizable(label),
                      {.size = 30, .color = color, .outline = {70, 39, 13}, .kerning = 4}, button->width() - 16);
        y -= 96;
    }
}

// The page is left while subTab() still has the old value, so that whatever asks page() or goods_
// on the way out gets the old page. A press on the current sub-tab changes nothing and keeps the
// row where it is.
void CShopLayer::selectSubTab(int index) {
    if (index == subTab()) return;
    leavePage();
    subTab() = index;
    showPage();
}

// ---- Goods

int CShopLayer::page() const {
    // Pages of one tab must have consecutive numbers: decoration sub-tab 3 is Page::Decorations +
    // 3. For the tabs without sub-tabs the page is the tab's own number, so Page and TabIndex have
    // to agree there.
    if (tabIndex_ == DecorationTab) return Page::Decorations + objectSubTab_;
    return tabIndex_ == CashTab ? Page::CashPacks + cashSubTab_ : tabIndex_;
}

int CShopLayer::step() const { return tabIndex_ == DrawTab || tabIndex_ == EventTab ? tallStep : cardStep; }
int CShopLayer::listLeft() const { return hasSubTabs() ? 166 : ShopFrame::listLeft(); }

int CShopLayer::listGoods(Node* list) {
    goods_ = goodsOf(page());
    // On this tab a good's place is also its draw kind, which later goes into drawKind. Rows
    // beyond Draw::Count would have no kind, so they are cut off.
    if (tabIndex_ == DrawTab && goods_.size() > Draw::Count) goods_.resize(Draw::Count);
    // The buttons of the last row are forgotten on every page, and only the draw tab fills the
    // list again for updateDraws.
    drawButtons_.clear();
    panel()->setVisible(tabIndex_ != DrawTab);
    for (int index = 0; int id : goods_) {
        if (tabIndex_ == DrawTab)
            drawButtons_.push_back(ADD_ITEM_ICON(list, index, rowOf(id), {this, &CShopLayer::BuyItemButtonCB}));
        else if (tabIndex_ == CashTab)
            ADD_CASH_ICON(list, index, rowOf(id), {this, &CShopLayer::BuyCashButtonCB});
        else if (tabIndex_ == EventTab)
            ADD_EVENT_ICON(list, index, rowOf(id), {this, &CShopLayer::BuyEventButtonCB});
        else
            ADD_ICON(list, page(), index, id, {this, &CShopLayer::BuyButtonsCB});
        ++index;
    }
    if (auto* bar = child<CMileageRewardNode>("MileageRewardNode")) bar->updateViewState();
    return static_cast<int>(goods_.size());
}

// Relies on goods_ still holding the row that is being left, so it must run before listGoods
// replaces it. Loading is cancelled first, so that a picture still on its way doesn't return to
// the cache after its removal.
void CShopLayer::removeUnUseIMG() {
    if (!sellsObjects(page())) return;
    Pictures::cancelLoading();
    for (int id : goods_) removeSpriteCache(objectIconName(id));
}

void CShopLayer::updateViewState() {
    if (!isOpen) return;
    SetTabButton();
    drawStore();
}

// Needs InitShop to have run, since the gauges and the badge are used without a check. The badge
// looks at the single draws only, and follows them on whichever tab is open. Prices are watched on
// the draw tab alone, where the buttons and the question are.
void CShopLayer::update(float) {
    constexpr int singleDraws[] = {Draw::Army, Draw::Item, Draw::FreeArmy, Draw::FreeItem};
    gold_->refresh();
    cash_->show(game_.GetCash());
    freeDrawBadge_->setVisible(std::ranges::any_of(singleDraws, isDrawFree));
    if (tabIndex_ == DrawTab) updateDraws();
}
