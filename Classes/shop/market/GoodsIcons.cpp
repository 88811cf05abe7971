/*
 * Draws the goods of the market's row, one place per index, from table rows and the player's
 * state. The ADD functions share a path: make the place, draw picture and texts, then end either
 * in a refusal or sold-out plate or in a buy button with its price. The z orders hold a card
 * together: its panels lie at the bottom, pictures at 1, badges at 2, and the dark cover of a
 * refused card far above them. Prices and stock come from the functions for goods, so a place
 * shows the state at the moment it was drawn; the button of a draw alone is handed back to be
 * refreshed.
 */
#include "Classes/shop/market/GoodsIcons.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/shop/ShopParts.h"
#include "Classes/shop/market/DrawButton.h"
#include "Classes/shop/market/Draws.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

namespace Shop {

namespace {

constexpr int pictureY = -59, infoY = -182, buttonY = -254;
constexpr int coverZ = 10'000;
constexpr TextStyle priceStyle{.size = 32, .outline = {76, 38, 24}, .kerning = 4};

// The scales are absolute and end at 1, so a badge has to be drawn at its natural size. With
// narrowest at 1 the width stays and just the height is squashed.
void pulse(Node* badge, float narrowest = 0.8f) {
    auto beat = act::sequence({act::scaleTo(0.12f, narrowest, 0.8f), act::scaleTo(0.12f, 1)});
    // A round takes 1.28 seconds: 0.8 of rest, then two beats of 0.24.
    badge->run(act::forever(act::sequence({act::wait(0.8f), act::repeat(2, beat)})));
}

// ---- The card that objects and supplies stand on

Node* drawCardShape(Node* place, int z) {
    // The card and the cover of drawRefusal share this shape, so the cover hides exactly the card
    // and nothing beside it.
    return drawPanel(place, "ui_shop_sell-bg.png", {148, 50, 1, 1}, {313, 472}, {0, -104}, z);
}

void drawCard(Node* place, const Value& row) {
    drawCardShape(place, -1);
    drawPanel(place, "ui_shop_iconbox.png", {24, 24, 2, 2}, {248, 198}, {0, pictureY});
    _putTextScale(place, center, 84, localizable(row["name"].text()),
                  {.size = 34, .color = {255, 250, 235}, .outline = {70, 47, 13}, .kerning = 4}, 280);
}

Node* drawInfoBox(Node* place) {
    return drawPanel(place, "ShopUI_item_infobox3.png", {20, 20, 1, 1}, {247, 44}, {0, infoY}, 1);
}

/// In place of the button.
void drawRefusal(Node* place, std::string_view reason) {
    // The plate lies under the cover and is darkened with the card, while the reason stands one
    // above the cover and stays bright.
    drawPanel(place, "ShopUI_item_infobox3.png", {14, 14, 2, 2}, {248, 78}, {0, buttonY}, 2);
    _putTextScale(place, center, buttonY, reason, {.size = 24, .color = {255, 40, 11}, .outline = black, .kerning = 3},
                  230, coverZ + 1);
    Node* cover = drawCardShape(place, coverZ);
    cover->setColor({0, 0, 0});
    // 128 of 255 is about half, so the goods still show through.
    cover->setOpacity(128);
}

// ---- Objects

void drawProduction(Node* place, const Value& row, bool isBuilt) {
    // One row of the box: the text keys of its label and its value, and the column that holds the
    // number.
    struct Line {
        const char *label, *value, *amounts;
    };
    static constexpr Line made{"kelMorStoreLayer_046", "kelMorStoreLayer_047", "MakeProduceSpeed"};
    static constexpr Line kept{"kelMorStoreLayer_050", "kelMorStoreLayer_051", "MaxProduceSave"};
    static constexpr Line villagers{"kelMorStoreLayer_054", "kelMorInfoLayer_022", ""};
    Sprite* box = drawSprite(place, "ShopUI_item_infobox.png", {.y = infoY, .z = 1});
    if (isBuilt) setGray(box);
    const BuildingType& type = buildingType(row["ID"].toInt());
    // The kind is tested before the id, so the worker house gets its line just because it is
    // neither producer nor storage.
    const Line* line = type.kind == BuildingKind::Producer  ? &made
                       : type.kind == BuildingKind::Storage ? &kept
                       : type.id == Building::WorkerHouse   ? &villagers
                                                            : nullptr;
    // Other buildings keep the box without a text.
    if (!line) return;
    _putTextScale(box, 42, center, localizable(line->label), {.size = 16, .color = {254, 232, 151}}, 76);
    _putStrRect(box, 88, center, formatted(localizable(line->value), row[line->amounts][0].toInt()),
                {.size = 16, .align = Align::Left}, {.width = 150, .height = 42})
        ->setShrinksToFit(true);
}

void drawRitual(Node* place, const Value& row) {
    Sprite* box = drawSprite(place, "ShopUI_item_infobox2.png", {.y = infoY, .z = 1});
    drawSprite(box, GetItemIcon(Icon::Experience), {.x = 20, .scale = 0.6f});
    // The sheet is loaded before the next sprite asks for its picture by name.
    addPlistCache("UI_Hunt_Common.plist");
    drawSprite(box, "hunt_time_icon.png", {.x = 142, .scale = 0.8f});
    _putStr(box, 42, center, CommaNumber(row["PlayRewardXP"].toInt()), {.size = 16, .align = Align::Left});
    // The table counts minutes and the text wants seconds: 90 becomes 5,400.
    _putStr(box, box->width() - 16, center, getTimeToString(row["PlayTime"].toInt() * 60),
            {.size = 16, .align = Align::Right});
}

void drawExperience(Node* place, const Value& row) {
    Node* box = drawInfoBox(place);
    // The number is written first because the icon stands 22 left of its real edge, which moves
    // with the count of digits.
    Label* amount = _putStr(box, center, center, CommaNumber(row["Exp"].toInt()), {.size = 24});
    drawSprite(box, GetItemIcon(Icon::Experience), {.x = amount->boundingBox().x - 22, .scale = 0.6f});
}

void loadObjectPicture(Node* place, int objectId, bool isGrey) {
    std::string file = objectIconName(objectId);
    game().addSpriteCache(file);
    // The file name is captured by value, as the callback may run after this function has
    // returned. Without a texture the card just stays without its picture.
    auto AsyncLoadingCallback = [place, file, isGrey](Texture* texture) {
        if (!texture) return logLine("ERROR falseT IMAGE = %s", file);
        // The z of 1 keeps the picture above the panels however late it is added.
        Sprite* picture = drawSprite(place, file, {.y = pictureY + 4, .z = 1, .scale = 1.15f});
        if (isGrey) setGray(picture);
    };
    Pictures::loadLater(file, {place, AsyncLoadingCallback});
}

// ---- Cash packs

void drawPackBadges(Node* place, const Value& row) {
    constexpr int firstWithBonus = 3, bonuses[] = {50, 300, 600, 1500};
    int product = row["primary_key"].toInt();
    // Products 3 to 6 have a bonus: product 4 has rank 1 and so the badge of 300. Others fall
    // outside the range and get none.
    if (int rank = product - firstWithBonus; rank >= 0 && rank < std::ssize(bonuses))
        pulse(drawSprite(place, formatted("shop_bonus_%d.png", bonuses[rank]), {.x = 89, .y = -4, .z = 2}));
    if (const std::string& picture = row["eventImage"].text(); !picture.empty())
        pulse(drawSprite(place, picture, {.x = 89, .y = -124, .z = 2}));
    // This badge is for products never bought so far, so it is gone when the row is drawn after
    // the first purchase.
    if (const std::string& picture = row["firstbuyimage"].text();
        !picture.empty() && game().getCashItemCount(product) == 0)
        pulse(drawSprite(place, picture, {.x = -89, .y = -4, .z = 2}));
}

void drawSoldOut(Node* place, int daysLeft) {
    constexpr int longestPackage = 30;
    Sprite* plate = drawSprite(place, "ui_buy_btn.png", {.y = tallButtonY, .z = 1});
    setGray(plate);
    plate->setColor({183, 156, 129});
    plate->setOpacity(212);
    // From 1 to 30 days left the plate counts them down in smaller letters; any other number, such
    // as the 0 of a package without days, gives the fixed text.
    bool isRunning = daysLeft >= 1 && daysLeft <= longestPackage;
    _putTextScale(plate, center, center,
                  isRunning ? formatted(localizable("SHOPDAT_052"), daysLeft) : localizable("kelMorStoreLayer_107"),
                  priceStyle.sized(isRunning ? 29 : 32), plate->width() - 20);
}

}  // namespace

std::string objectIconName(int objectId) {
    std::string name = game().GetObjectName(objectId, 1);
    // The first matching prefix is exchanged and the rest of the name kept: "obj_x" becomes
    // "icon_x". A name with none of them is returned as it is.
    for (std::string_view kind : {"obj_", "mys_", "sta_", "dec_"})
        if (name.starts_with(kind)) return name.replace(0, kind.size(), "icon_");
    return name;
}

void ADD_ICON(Node* list, int page, int index, int objectId, MenuItem::Function buy) {
    const Value& row = rowOf(objectId);
    // Decorations start further right than the other objects: index 2 stands at 969 there and at
    // 829 on the first pages.
    Node* place = addPlace(list, cardStep * index + (page >= Page::Decorations ? 325 : 185));
    int level = row["ActiveLevel"].toInt();
    bool isTooEarly = level > game().GetLevel();
    // An object without Multi can stand in the village once, so a single one is enough to refuse
    // another.
    bool isBuilt = !row["Multi"].toBool() && game().GetObjectCount(objectId) > 0;
    drawCard(place, row);
    loadObjectPicture(place, objectId, isTooEarly);
    if (page == Page::Buildings) drawProduction(place, row, isBuilt);
    if (page == Page::Mysteries) drawRitual(place, row);
    if (page >= Page::Decorations) drawExperience(place, row);

    // Both refusals return before a button is made, so a refused card can't be pressed. Having
    // built it comes first and hides the reason of the level.
    if (isBuilt) return drawRefusal(place, localizable("kelMorStoreLayer_058"));
    // On the other pages a level that is too low greys the picture but leaves the button in place.
    if (isTooEarly && page == Page::Mysteries)
        return drawRefusal(place, formatted(localizable("kelMorStoreLayer_056"), level));
    objectPrice(row).drawOn(drawBuyButton(place, index, buttonY, std::move(buy), Press::Grow));
}

void ADD_CASH_ICON(Node* list, int index, const Value& row, MenuItem::Function buy) {
    Node* place = addPlace(list, cardStep * index + 325);
    Sprite* picture = drawSprite(place, row["Image"].text(), {.y = pictureY, .z = 1});
    // The picture is tried before the card, so a missing one leaves an empty place and not a card
    // without goods. The panels added later still lie below it by their z.
    if (!picture->frame()) return logLine("ERROR falseT IMAGE = %s", row["Image"].text());
    drawCard(place, row);

    Supply supply = supplyOf(row);
    // Gold's amount depends on the player's storage and is written from the supply; the other
    // goods have a fixed text in their row.
    std::string about = row["itemType"].toInt() == Resource::Gold
                            ? formatted(localizable("kelMorStoreLayer_060"), CommaNumber(supply.amount))
                            : localizable(row["Contents"].text());
    _putStrRect(drawInfoBox(place), center, center, about, Style::plain, {.width = 237, .height = 44})
        ->setShrinksToFit(true);
    if (!supply.canBuy) {
        setGray(picture);
        return drawRefusal(place, localizable("kelMorStoreLayer_058"));
    }
    MenuItemSprite* button = drawBuyButton(place, index, buttonY, std::move(buy));
    // For real money the price in the supply doesn't count; the store's price is drawn in its
    // place.
    if (!costsRealMoney(row)) return supply.price.drawOn(button);
    drawPackBadges(place, row);
    drawStorePrice(button, row);
}

void ADD_EVENT_ICON(Node* list, int index, const Value& row, MenuItem::Function buy) {
    Node* place = addPlace(list, tallStep * index + firstTallX);
    Sprite* picture = drawTallPicture(place, row["Image"].text());
    if (!picture) return;
    Stock stock = stockOf(row);
    bool isKorean = CLocalizable::getInstance()->language() == Language::Korean;
    // In Korean the count ends at x 119, in other languages it is centred on the place.
    _putStr(place, isKorean ? 119 : 0, 32,
            formatted("%s (%d/%d)", localizable("Event_Pop_010"), stock.bought, stock.limit),
            {.size = 18, .align = isKorean ? Align::Right : Align::Center}, 1);
    if (stock.soldOut) {
        picture->setColor({128, 128, 128});
        // The plate takes the place of the button, so buy is dropped here.
        return drawSoldOut(place, stock.daysLeft);
    }
    MenuItemSprite* button = drawBuyButton(place, index, tallButtonY, std::move(buy));
    if (costsRealMoney(row)) drawStorePrice(button, row);
}

// The kind serves as the index too, so the draws stand in the order of their numbers. The caller
// keeps the returned button to refresh it with the clock, and has to expect null.
DrawButton* ADD_ITEM_ICON(Node* list, int kind, const Value& row, MenuItem::Function buy) {
    Node* place = addPlace(list, tallStep * kind + firstTallX);
    if (!drawTallPicture(place, row["Image"].text())) return nullptr;
    if (cardsOf(kind) > 1) {
        const char* promise = drawsArmies(kind) ? "shop_draw_ss_text.png" : "shop_draw_ss_item_text.png";
        pulse(drawSprite(place, promise, {.y = 29, .z = 2}), 1);
    }
    auto button = make<DrawButton>(kind, std::move(buy));
    place->addChild(button, 3);
    // Gives the button its face at once, without waiting for the caller's next refresh.
    button->refresh();
    return button;
}

void drawStorePrice(MenuItemSprite* button, const Value& row) {
    std::string price = storePrice(row);
    // Until the store has answered, the table's price stands in, with a picture at the left that
    // the store's own text does without.
    if (price.empty()) {
        drawSprite(button, "ShopUI_pay_doll.png", {.x = 45});
        price = tablePrice(row);
    }
    // The text ends 24 from the right edge and is at most 48 narrower than the button, which
    // leaves 24 on the left as well.
    _putTextScale(button, button->width() - 24, center, price, priceStyle.aligned(Align::Right), button->width() - 48);
}

}  // namespace Shop
