/*
 * Puts a tab, a list of rewards and a banner with a buy button into the quest popup for each
 * level-up package. One index, counted from 0, links a package's tab, list, offer, purchase flag
 * and table row. The base class calls createTabButton once and then updateViewState, which shows
 * the open package's parts and locks the list while the package isn't bought. A finished purchase
 * comes back through onPurchaseFinished, which brings missions, lists, lock and badges up to date
 * in that order.
 */
#include "Classes/Components/Popup/quests/DevelopmentQuestPopupLayer.h"

#include "Classes/Components/Popup/quests/CQuestTableView.h"
#include "Classes/app/purchases/PurchaseRecovery.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/popups/CNoneInteractionLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "engine/data/Format.h"

namespace {

struct Package {
    PERIOD_TYPE period;
    std::string_view tabName;
    const char* textKey;
};
// The order matters: a package's place here is also its index in levelUpPackageBought, in the rows
// of rowOf and in the names of the banner pictures, which count from 1.
constexpr Package packages[] = {
    {PERIOD_TYPE::LevelUpPackage1, "FirstPackageTab", "kelMorStoreLayer_110"},
    {PERIOD_TYPE::LevelUpPackage2, "SecondPackageTab", "kelMorStoreLayer_111"},
};
constexpr Color3 lit{255, 255, 255}, dimmed{100, 100, 100};

const Value& rowOf(int package) {
    constexpr int levelUpPackages = 6;
    return tables().GameDataByIndex(package, levelUpPackages);
}

RefPtr<Sprite> tabFace(const Package& package, Color3 tint) {
    RefPtr<Sprite> face = GetSprite("Images/Temp/pack_tap_bg.png");
    // The open and the closed tab share one picture and differ by this tint, which the text takes
    // on too.
    face->setColor(tint);
    _putTextScale(face, center, center, localizable(package.textKey),
                  {.size = 35, .color = {tint.r, tint.g, tint.b}, .outline = black, .outlineWidth = 3, .kerning = 3},
                  110)
        ->setScale(0.65f);
    return face;
}

}  // namespace

RefPtr<DevelopmentQuestPopupLayer> DevelopmentQuestPopupLayer::create() {
    return makeWith<DevelopmentQuestPopupLayer>(&DevelopmentQuestPopupLayer::init);
}

DevelopmentQuestPopupLayer::DevelopmentQuestPopupLayer() = default;
DevelopmentQuestPopupLayer::~DevelopmentQuestPopupLayer() = default;

void DevelopmentQuestPopupLayer::createTabButton() {
    loadSheets({"ShopUI.plist"});
    titleBar()->setVisible(false);
    // Must come before the loop, as addTab puts its tabs into this bar.
    drawTabBar(contentNode(), -1);
    for (int index = 0; const Package& package : packages) {
        // The tabs stand at x 470.5 and 809.5. The badges are placed inside the lists' box, which
        // has another origin, so the shift of 380 and 65 turns a tab's place into one there.
        Vec2 place{470.5f + 339 * static_cast<float>(index), 680};
        // The list comes before its tab, so that lists and badges have the same index.
        addList(CQuestTableView::createWithPeriodType<CDevelopmentQuestTableView>(package.period));
        addTab(package.tabName, tabFace(package, lit), tabFace(package, dimmed), place, place - Vec2{380, 65});
        drawOffer(index++);
    }
    drawLock();
}

void DevelopmentQuestPopupLayer::drawOffer(int package) {
    constexpr int captionZ = 10'000;
    Node* banner = drawBanner();
    drawSprite(banner, formatted("bm_banner_%d.png", package + 1), {.x = -62.5f});
    // One handler serves both buttons. It goes by the open tab, which is also the one whose banner
    // is visible.
    MenuItem* button =
        SetButton(banner, "ui_btn_common_pop_bg01.png", {this, &DevelopmentQuestPopupLayer::onTouchPurchaseButton},
                  {.name = "PurchaseButton", .x = 292.5f, .z = frontZ, .tag = package});
    button->setScale(0.7f, 0.83f);
    // Left empty here; updateViewState writes the price before the popup is first shown.
    Label* price = _putStrFontShadow(banner, 292, 0, "", {.size = 20, .outline = {76, 38, 24}, .kerning = 4}, captionZ);
    price->setName("PriceLabel");
    Node* soldOut = drawSprite(banner, "sold_out.png", {.name = "SoldOutSprite", .x = 292, .z = captionZ});
    offers_.push_back({banner, button, price, soldOut});
}

void DevelopmentQuestPopupLayer::drawLock() {
    const Node* box = frameNode();
    lock_ = CNoneInteractionLayer::create();
    // Slightly smaller than the lists' box, and placed above it in the panel, so it dims the list
    // without covering the tabs or the banner.
    lock_->initWithColor({0, 0, 0, 150}, box->contentSize() * 0.995f);
    lock_->setPosition(box->position() + Vec2{2 - box->width() / 2, 1.5f});
    lock_->setIgnoreContentSize(false);
    panel()->addChild(lock_, 100, "DevelopmentPopupNoneInteractionLayer");
}

void DevelopmentQuestPopupLayer::updateViewState() {
    // The base class switches the lists. What follows needs offers_ and lock_, so createTabButton
    // has to fill them before the first call.
    QuestPopupLayer::updateViewState();
    for (int package = 0; const Offer& each : offers_) each.banner->setVisible(package++ == openTab_);

    bool bought = game().levelUpPackageBought[openTab_];
    lock_->setVisible(!bought);
    // Being visible and holding back touches are set separately, so both have to follow the
    // purchase.
    lock_->setIgnoreInteraction(!bought);
    const Offer& offer = offers_[openTab_];
    offer.price->setText(bought ? localizable("kelMorStoreLayer_040")
                                : formatted("%s\n%s", getLevelUpPackagePrice(), localizable("Event_Pop_012")));
    offer.price->setVisible(!bought);
    offer.soldOut->setVisible(bought);
    offer.button->setEnabled(!bought);
    offer.button->setColor(bought ? dimmed : lit);
}

// ---- The purchase

std::string DevelopmentQuestPopupLayer::getLevelUpPackagePrice() const {
    const Value& row = rowOf(openTab_);
    std::string price = game().getIapInfo_price(row["event_id"].toInt());
    // The store's own price is preferred. When there is none yet, the one from the game's table
    // stands in.
    return price.empty() ? row["NeedRes"]["1"].toText() : price;
}

void DevelopmentQuestPopupLayer::onTouchPurchaseButton() {
    game().PlayEffect(Effect::Button);
    // A purchase that is still open is completed first, and no new one is started on this press.
    if (hasOpenPurchase()) return tryHandleIncompletedPurchase({this, &DevelopmentQuestPopupLayer::onPurchaseFinished});
    CPlatform::getInstance()->viewIndicate();
    CWebClient::getInstance()->requestOTP(rowOf(openTab_)["primary_key"].toInt());
}

void DevelopmentQuestPopupLayer::onPurchaseFinished(bool succeeded) {
    // A failed purchase changes nothing, so the offer can be pressed again.
    if (!succeeded) return;
    // The level has to be entered before the lists are read, because they turn running missions
    // into claimable ones by their progress. At level 12, missions for levels 5 and 10 open up at
    // once, and the one for 20 keeps running. The badges come last, as they depend on that.
    createLevelUpPackageInfo();
    for (CQuestTableView* list : lists_) list->refresh();
    updateViewState();
    updateBadgeIcon();
}

void DevelopmentQuestPopupLayer::createLevelUpPackageInfo() {
    QuestDataManager::getInstance()->setProgressValueWithType(QUEST_TYPE::PlayerLevel, game().GetLevel(),
                                                              QuestDataManager::Progress::Set);
}
