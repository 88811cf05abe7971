/*
 * Offers packages for real money. build() gathers the enabled packages and sets up the column and
 * an empty page, which showPackagePopupImage() fills anew for each choice with the picture, the
 * small print and a count and button per product. A choice in the column goes through the host's
 * initPackagePopup(), which remembers the index and reuses the open pop-up. A buy button carries
 * its product id as its tag, and buying either deals with an unfinished purchase or requests an
 * OTP for the product.
 */
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/host/PopupParts.h"
#include "Classes/Components/Popup/host/VillagePopup.h"
#include "Classes/Components/Popup/offers/RoulettePopup.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/purchases/PurchaseRecovery.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/shop/market/Goods.h"
#include "Classes/shop/packages/BmPackageTableView.h"

#include <algorithm>

using namespace PopupParts;

namespace {

/// Packages for real money: a column to choose from, and the chosen one's picture with a button for each product.
class PackagePopup : public VillagePopup {
public:
    PackagePopup() : VillagePopup({.code = BackCode::Package, .view = "PACKAGE_POP"}) {}
    /// Counted from 1.
    void showPackagePopupImage(int index);

private:
    struct Package {
        // Names the picture and the column's button, and also selects the Layout.
        int imageId;
        // The products of a package have consecutive ids that start here; the Layout tells how
        // many there are.
        int firstProduct;
    };

    void build() override;
    void drawColumn(Node* layer);
    void closing() override;

    // In table order, without the disabled ones. Index 1 of the interface is element 0.
    std::vector<Package> packages_;
    // Holds what belongs to the chosen package, so it can be emptied while the background and the
    // column stay.
    RefPtr<Node> page_;
};

/// Where the products stand on a package's picture.
struct Layout {
    // The defaults serve each image that has no entry in the table below: one product, whose count
    // stands at first.
    int imageId = 0;
    int products = 1;
    Vec2 first{320, 135};
    Vec2 step = {};
    // How far a button lies below its count, when there are several products.
    float buttonBelow = 51;
    float buttonScale = 0.7f;
};
// Image 16 stacks its products: the counts stand at y 406 and 267, the buttons 35 lower at 371 and
// 232, and a smaller scale lets them fit. Entries that stop early keep the defaults for the rest.
constexpr Layout layouts[] = {
    {5, 2, {530, 243}, {419, 51}},
    {6, 3, {447, 244}, {283, 51}},
    {9, 2, {530, 243}, {419, 51}},
    {14, 3, {447, 244}, {283, 51}},
    {16, 2, {746, 406}, {0, -139}, 35, 0.55f},
};
constexpr Vec2 singleButtonPlace{1055, 110};
constexpr TextStyle onButton{.outline = {76, 38, 24}, .kerning = 3};

Layout layoutOf(int imageId) {
    const Layout* found = std::ranges::find(layouts, imageId, &Layout::imageId);
    return found == std::end(layouts) ? Layout() : *found;
}

std::string pictureOf(int imageId) { return formatted("bm_%02d.png", imageId); }
std::string buttonOf(int imageId) { return formatted("bm_btn_%d.png", imageId); }
const Value& productRow(int id) { return tables().GameDataByName(id); }
bool speaks(Language language) { return CLocalizable::getInstance()->language() == language; }

// The price known for the in-app product goes first; the table's price fills in when that text is
// empty.
std::string getPackageProductPrice(const Value& product) {
    std::string price = game().getIapInfo_price_primaryKey(product["primary_key"].toInt());
    return price.empty() ? Shop::tablePrice(product) : price;
}

void buyPackageProduct(Node* button) {
    constexpr int platformWithoutStore = 12;
    game().PlayEffect(Effect::Button);
    CWebClient& client = *CWebClient::getInstance();
    // On this platform the player just gets a notice that in-app products can't be bought.
    if (client.getPlatformType() == platformWithoutStore) {
        showNoticeAlert("인앱결제 상품을\n구입할 수 없습니다.");
        return;
    }
    // An unfinished purchase is dealt with before a new one may begin, so this tap starts none.
    if (hasOpenPurchase()) {
        CPopViewLayer* host = game().popViewLayer;
        // Reads packageIndex when it runs and not when it is made, so it redraws the package
        // chosen by then, with fresh stock.
        auto redraw = [host] { host->initPackagePopup(host->packageIndex); };
        return tryHandleIncompletedPurchase({host->opened<PackagePopup>(), redraw});
    }
    CPlatform::getInstance()->viewIndicate();
    // Two numbers are in play: the tag finds the row, and the row's primary_key is what the
    // request needs.
    client.requestOTP(productRow(button->tag())["primary_key"].toInt());
}

void drawSmallPrint(Node* page, int productId) {
    const Value& product = productRow(productId);
    // A product without a row gets no small print, as there is no limit to quote.
    if (product.empty()) return;
    TextStyle style{.size = speaks(Language::Korean) ? 17 : 15, .align = Align::Left};
    // These two products have a fixed text; the others quote their max_buy_count.
    bool isDaily = productId == 103 || productId == 104;
    _putStr(page, 320, 112,
            isDaily ? localizable("Event_Pop_011")
                    : formatted(localizable("Event_Pop_014"), product["max_buy_count"].toInt()),
            style);
    _putStr(page, 320, 92, localizable("Event_Pop_013"), style);
}

void drawCount(Node* page, const Shop::Stock& stock, Vec2 place, Align align, int packageIndex) {
    constexpr int narrowPackage = 14;
    if (packageIndex == narrowPackage && speaks(Language::English))
        _putStr(page, place.x, place.y + 5, formatted("Number of\nPurchases (%d/%d)", stock.bought, stock.limit),
                {.size = 14, .align = align});
    else
        _putStr(page, place.x, place.y,
                formatted("%s (%d/%d)", localizable("Event_Pop_010"), stock.bought, stock.limit),
                {.size = 18, .align = align});
}

Node* drawBuyButton(Node* page, int productId, const Shop::Stock& stock, Vec2 place) {
    constexpr int longestPackage = 30;
    MenuItemSprite* button = SetButton(page, "ui_buy_btn.png", buyPackageProduct,
                                       {.name = "BuyButton", .x = place.x, .y = place.y, .z = 1, .tag = productId});
    // Leaves 10 on either side, and longer texts are scaled down to fit.
    float room = button->width() - 20;
    if (!stock.soldOut) {
        _putTextScale(button, center, button->height() * 5 / 8, getPackageProductPrice(productRow(productId)),
                      onButton.sized(35), room);
        _putTextScale(button, center, button->height() * 2 / 8, localizable("Event_Pop_012"), onButton, room);
        return button;
    }
    // A sold-out button stays in place, greyed and without response, and tells why in place of the
    // price.
    button->setEnabled(false);
    button->normalImage()->setColor({96, 96, 96});
    // Only 1 to 30 days are shown as a number. With 12 days left the text contains 12; with 0 or
    // 31 the other text appears.
    bool isRunning = stock.daysLeft >= 1 && stock.daysLeft <= longestPackage;
    _putTextScale(
        button, center, center,
        isRunning ? formatted(localizable("SHOPDAT_052"), stock.daysLeft) : localizable("kelMorStoreLayer_040"),
        onButton.sized(isRunning ? 22 : 25), room);
    return button;
}

void PackagePopup::build() {
    // Since disabled entries are left out, an index counts the rows of the column, not those of
    // the table: if the second of three entries is disabled, index 2 is the third.
    for (const Value& entry : tables().getPackageInfo().items())
        if (entry["enable"].toBool()) packages_.push_back({entry["imageID"].toInt(), entry["dataID"].toInt()});

    Node* layer = drawPopupLayer(this, 0, usualDim);
    drawSprite(layer, "bm_bg.png", {.x = 668, .y = 372});
    _putStrShadow(layer, 310, 642, localizable("Event_Pop_009"),
                  {.size = 38, .outline = {61, 55, 32}, .kerning = 4, .align = Align::Left});
    SetButton(layer, "ui_popup_close.png", {this, &PackagePopup::close},
              {.name = "CloseButton", .x = 1227, .y = 588, .z = 1, .tag = 1});
    drawColumn(layer);
    page_ = Layer::create();
    layer->addChild(page_);
}

void PackagePopup::drawColumn(Node* layer) {
    RefPtr<BmPackageTableView> column = BmPackageTableView::create();
    for (const Package& package : packages_) column->pictures.push_back(buttonOf(package.imageId));
    // One picture's size serves for all cells, so bm_btn_1.png has to exist even when no enabled
    // package uses it.
    column->setTableView({187, 537}, {113, 75}, Pictures::fileSize(buttonOf(1)), static_cast<int>(packages_.size()), 1,
                         ScrollDirection::Vertical);
    // The list counts from 0 and the host from 1. Going through the host keeps packageIndex in
    // step with the choice.
    column->setSelectCallback([](BmPackageTableView* list) {
        game().PlayEffect(Effect::Button);
        game().popViewLayer->initPackagePopup(list->selectedIndex + 1);
    });
    layer->addChild(column, 2);
}

void PackagePopup::showPackagePopupImage(int index) {
    // Checked before the page is emptied, so an index out of range, or an empty list, leaves the
    // page as it is.
    if (index < 1 || index > std::ssize(packages_)) return;
    auto [imageId, firstProduct] = packages_[index - 1];
    page_->removeAllChildren();
    drawSprite(page_, pictureOf(imageId), {.x = 297, .y = 152, .anchor = Anchor::bottomLeft});
    drawSmallPrint(page_, firstProduct);

    const Layout layout = layoutOf(imageId);
    bool isSingle = layout.products == 1;
    Vec2 place = layout.first;
    // Id and place advance together, so the order of the ids is the order on the picture.
    for (int id = firstProduct; id < firstProduct + layout.products; ++id, place = place + layout.step) {
        Shop::Stock stock = Shop::stockOf(productRow(id));
        drawCount(page_, stock, place, isSingle ? Align::Left : Align::Center, index);
        // A lone product has its button at a fixed place, away from its count; otherwise each
        // button hangs below its own count.
        drawBuyButton(page_, id, stock, isSingle ? singleButtonPlace : place - Vec2{0, layout.buttonBelow})
            ->setScale(layout.buttonScale);
    }
}

void PackagePopup::closing() {
    Pictures::removeTexture("bm_bg.png");
    // Goes through all packages, because the column has shown each button and the player may have
    // opened any of the pictures.
    for (const Package& package : packages_) {
        Pictures::removeTexture(pictureOf(package.imageId));
        Pictures::removeTexture(buttonOf(package.imageId));
    }
}

}  // namespace

void CPopViewLayer::initPackagePopup(int package) {
    // The roulette has the same back-key code, so a late purchase takes it for this pop-up.
    if (opened<RoulettePopup>()) return;
    // Kept for the redraw that follows an unfinished purchase.
    packageIndex = package;
    // An open pop-up only changes its page, so the column isn't rebuilt when the player chooses
    // from it.
    PackagePopup* popup = opened<PackagePopup>();
    (popup ? popup : open<PackagePopup>())->showPackagePopupImage(package);
}
void CPopViewLayer::closePackagePopup() { close<PackagePopup>(); }
