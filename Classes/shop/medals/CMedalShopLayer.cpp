/*
 * Fills the shop frame with goods that cost medals and carries out their purchase. InitShop opens
 * the frame and adds a gauge per medal, which update then keeps at the player's count. The frame
 * asks page, tab, step and listGoods what to show, and the tab chosen decides the page of the
 * table. A press leads from drawBuyItemPopup through the player's consent to BuyMedalItem, and its
 * answer ends in an error message or in a fresh store with a word of success.
 */
#include "Classes/shop/medals/CMedalShopLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/popups/AlertPopupLayer.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/shop/ShopParts.h"
#include "Classes/shop/market/Goods.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/hud/PictureCounter.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

using namespace Shop;

namespace {

constexpr const char* medalNames[] = {"kelMorStoreLayer_152", "kelMorStoreLayer_153", "kelMorStoreLayer_154",
                                      "kelMorStoreLayer_155"};

bool speaks(Language language) { return CLocalizable::getInstance()->language() == language; }

// A currency that isn't one of the four medals gives an empty name instead of reading past the
// list.
std::string nameOf(Currency medal) {
    int kind = static_cast<int>(medal) - static_cast<int>(Currency::Medal1);
    return kind >= 0 && kind < std::ssize(medalNames) ? localizable(medalNames[kind]) : "";
}

}  // namespace

CMedalShopLayer::CMedalShopLayer() : ShopFrame(VillageStatus::MedalShop, BackCode::MedalShopPurchase) {}

// update uses the counters without testing them, so this has to run before the first frame.
void CMedalShopLayer::InitShop() {
    open("medal_shop_title.png", medalKinds);
    drawGauges();
}

void CMedalShopLayer::drawGauges() {
    if (game_.uiLayer) game_.uiLayer->setCountersVisible(false);
    for (int kind = 0; kind < medalKinds; ++kind) {
        // The gauges stand 205 apart, at x 494, 699, 904 and 1109.
        Sprite* gauge = drawSprite(this, "ui_main_gage_mini_bg.png",
                                   {.name = formatted("MedalGauge_%d", kind), .x = 494 + 205 * kind, .y = Height - 39});
        drawSprite(gauge, medalPicture(kind), {.x = 0, .y = 20});
        counters_[kind] = PictureCounter::addTo(gauge, 12);
    }
}

void CMedalShopLayer::update(float) {
    // The count is read in each frame, so no purchase has to tell the gauges about it.
    for (int kind = 0; kind < medalKinds; ++kind) counters_[kind]->show(game_.GetMedal(kind));
}

// The pages of the medals follow one another in the order of the tabs: tab 2 shows page 32.
int CMedalShopLayer::page() const { return Page::Medals + tabIndex_; }
int CMedalShopLayer::step() const { return tallStep; }

ShopFrame::Tab CMedalShopLayer::tab(int index) const {
    constexpr const char* headings[] = {"kelMormedalStoreLayer_022", "kelMormedalStoreLayer_023",
                                        "kelMormedalStoreLayer_024", "kelMormedalStoreLayer_025"};
    // Just the Korean tabs have a second line.
    return {medalNames[index], speaks(Language::Korean) ? headings[index] : ""};
}

int CMedalShopLayer::listGoods(Node* list) {
    std::vector<int> goods = goodsOf(page());
    for (int index = 0; index < std::ssize(goods); ++index) {
        const Value& row = rowOf(goods[index]);
        Node* place = addPlace(list, tallStep * index + firstTallX);
        // A missing picture leaves a gap: the goods after it keep their index and place, and the
        // returned count includes it.
        if (!drawTallPicture(place, row["Image"].text())) continue;
        // The lambda holds its own copy of the row, not the reference of this loop.
        MenuItemSprite* button =
            drawBuyButton(place, index, tallButtonY, {this, [this, row] { drawBuyItemPopup(row); }});
        Price price = medalPrice(row);
        // Having exactly the price makes missing 0, which is enough.
        bool hasEnough = price.missing() <= 0;
        price.drawOn(button, hasEnough ? CanBuy::Yes : CanBuy::No);
        setUsable(button, hasEnough);
    }
    return static_cast<int>(goods.size());
}

// ---- Buying

void CMedalShopLayer::drawBuyItemPopup(const Value& row) {
    Price price = medalPrice(row);
    std::string name = localizable(row["name"].text()), medal = nameOf(price.currency);
    std::string pattern = localizable("kelMormedalStoreLayer_021");
    askToBuy(name,
             speaks(Language::SimplifiedChinese) ? formatted(pattern, price.toPay(), medal, name)
                                                 : formatted(pattern, medal, price.toPay(), name),
             {this, [this, id = row["goodsID"].toInt()] { BuyMedalItem(id); }});
}

void CMedalShopLayer::BuyMedalItem(int goodsId) {
    game_.PlayEffect(Effect::Button);
    CWebClient::ask(this, [this](int result) {
        // Anything but 0 is an error: it is shown and the store stays as it was.
        if (result != 0) return drawPopupMsg(getErrorCodeMsg(result));
        // The goods come by mail, so the list of mail is fetched even if the shop was closed in
        // the meantime. Just the drawing after it needs an open shop.
        CWebClient::getInstance()->GetPostList();
        if (!isOpen) return;
        // The medals are spent now, so the buttons have to be judged again.
        drawStore();
        drawBuySuccess();
    })->BuyMedalItem(goodsId);
}

void CMedalShopLayer::drawBuySuccess() {
    Node* box = showPopup(localizable("kelMorStoreLayer_040"))->frameNode();
    writeInBox(box, localizable("kelMorStoreLayer_041"), 35, 0, 20);
    writeInBox(box, localizable("CGuildBottomLayer_001"), 24, 0, -45);
    drawOKButton(box);
}
