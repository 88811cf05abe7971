/*
 * Writes prices, sales and timers onto buttons and plates as child pictures and texts. Both price
 * buttons first take the sale off the price, compare what is left with the player's stock, choose
 * colours from that, and draw the number last, fitted into the room it has. The stock is read from
 * the global game data at the moment of drawing, so later changes to it aren't followed here. The
 * helpers in the unnamed namespace hold what the two buttons share: the shortage test, the sale
 * tag and the struck-out old price.
 */
#include "Classes/common/drawing/PriceTags.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

#include <algorithm>

// The pictures are numbered from 1 with three digits, so kind 0 gives "medal_main_icon_001.png".
std::string medalPicture(int kind) { return formatted("medal_main_icon_%03d.png", kind + 1); }

// A percentage of 0 or less means no sale and returns the price untouched. With a sale the result
// stops at 0, so a cut larger than the price can't turn it negative.
int64_t afterSale(int64_t price, int salePercent) {
    return salePercent > 0 ? std::max<int64_t>(price - _sectioni64(price, salePercent), 0) : price;
}

RefPtr<Sprite> GetBuyIcon(Currency currency) {
    switch (currency) {
        case Currency::Food:
            return Sprite::fromFrame("ui_buy_icon_food.png");
        case Currency::Cash:
            return Sprite::fromFrame("ui_buy_icon_ruby.png");
        case Currency::WeaponPoints:
            return Sprite::fromFrame("ui_icon_FriendsPoint.png");
        case Currency::Medal1:
        case Currency::Medal2:
        case Currency::Medal3:
        case Currency::Medal4:
            // Relies on the four medal currencies having consecutive numbers: Medal3 is 29, less
            // 27 gives kind 2, the picture numbered 003.
            return Sprite::fromFrame(medalPicture(static_cast<int>(currency) - static_cast<int>(Currency::Medal1)));
        default:
            return Sprite::fromFrame("ui_buy_icon_gold.png");
    }
}

namespace {

/// How the amount is written.
struct PriceLook {
    Color4 text;
    Color4 outline;
};
constexpr PriceLook saleLook{{252, 255, 1}, {175, 56, 0}};
constexpr Color4 shortOf{244, 54, 16};

/// False for currencies that the button doesn't look after.
bool isShort(Currency currency, int64_t price) {
    // The comparison is strict, so a player who owns exactly the price isn't short. Medals end up
    // in the default branch, so for them the caller has to decide and pass `CanBuy::No`.
    switch (currency) {
        case Currency::Gold:
            return game().GetGold() < price;
        case Currency::Food:
            return game().GetFood() < price;
        case Currency::Cash:
            return game().GetCash() < price;
        case Currency::WeaponPoints:
            return game().GetWeaponPoint() < price;
        default:
            return false;
    }
}

/// More than the player's storages can hold, however long he saves.
bool isOutOfReach(Currency currency, int64_t price) {
    // Only gold and food are measured against a maximum; any other currency counts as reachable.
    return (currency == Currency::Gold && game().getMaxGold() < price) ||
           (currency == Currency::Food && game().getMaxFood() < price);
}

/// The tag that says how much cheaper it is. Its first line stands `rise` points above the tag's middle.
void drawSaleTag(Node* button, int x, int y, int z, int salePercent, int fontSize, int rise, int lineStep) {
    // Exactly 30 percent still gets the small tag; the large one, with black text, starts at 31.
    bool isLarge = salePercent > 30;
    Sprite* tag = drawSprite(button, isLarge ? "ui_sail_02.png" : "ui_sail_01.png", {.x = x, .y = y, .z = z});
    Color4 color = isLarge ? Color4{0, 0, 0} : white;
    int line = whole(tag->height() / 2 + static_cast<float>(rise));
    _putStr(tag, center, line, formatted("%d%%", salePercent), {.size = fontSize, .color = color});
    _putStr(tag, center, line - lineStep, localizable("CGameUtil_029"), {.size = fontSize, .color = color});
}

/// What it costs without the sale, struck out.
void drawOldPrice(Node* button, int x, int y, int64_t price, int fontSize, const PriceLook& look,
                  std::string_view line) {
    Node* amount = _putStrShadow(button, x, y, CommaNumber(price),
                                 {.size = fontSize, .color = look.text, .outline = look.outline, .kerning = 2});
    // The line is a child of the number, so it moves and scales with it. It is made 6 points wider
    // than the text and keeps its own height.
    Sprite* strike = drawSprite(amount, line);
    stretchTo(strike, amount->width() + 6, strike->height());
}

}  // namespace

void drawBuyBtnIMG(MenuItemSprite* button, Currency currency, int64_t price, CanBuy canBuy, int salePercent) {
    if (!button) return;
    constexpr PriceLook usual{white, {76, 38, 24}}, tooLittle{shortOf, {32, 32, 32}},
        outOfReach{{176, 95, 95}, {74, 48, 41}};
    // Every test below uses this reduced price, so a sale can make something affordable that its
    // full price isn't.
    int64_t toPay = afterSale(price, salePercent);
    int x = whole(button->width() - 24), y = whole(button->height() / 2);
    RefPtr<Sprite> icon = GetBuyIcon(currency);
    // An empty sprite stands in for a missing picture, because the icon is moved, tinted and
    // measured further down.
    if (!icon) icon = Sprite::create();
    drawSprite(button, icon, {.x = 45, .y = y, .tag = PricePart::Icon});

    // Being out of reach only counts while the player is short as well.
    bool lacks = isShort(currency, toPay), neverFits = lacks && isOutOfReach(currency, toPay);
    if (salePercent > 0) {
        // With whole-number division the tag sits at about three quarters of the height: a button
        // 80 high has y = 40 and the tag at 60.
        drawSaleTag(button, 0, y + y / 2, 5004, salePercent, 18, 9, 18);
        Sprite* box = drawSprite(button, "ui_sail_box.png", {.y = y, .z = frontZ});
        // The box is stretched to 5 points more than the button in both directions. Its own size
        // is the divisor, hence the check for a frame.
        if (box->frame()) box->setScale((button->width() + 5) / box->width(), (button->height() + 5) / box->height());
        // Above the icon: the right corner is for the time that the sale lasts. Who can never pay is told that instead.
        if (!neverFits) drawOldPrice(button, 62, y + 24, price, 20, usual, "ui_sail_line.png");
        // Makes room for the old price above. The icon was placed before the sale was looked at,
        // so it has to be moved down as well.
        y -= 6;
        icon->setPosition(icon->position().x, static_cast<float>(y));
    }

    PriceLook look = usual;
    if (lacks) {
        look = tooLittle;
        if (neverFits) {
            look = outOfReach;
            _putText(button, center, whole(button->height() / 2) + 16, localizable("CGameUtil_030"),
                     {.size = 18, .color = {56, 23, 23}},
                     {.width = button->width(), .height = button->height(), .shrink = 2});
            setGray(icon);
            icon->setOpacity(128);
            x -= 4;
            y -= 10;
        }
        // A shortage of weapon points overrules the caller and disables the button. Other
        // shortages only change the look and leave `canBuy` as it was passed.
        if (currency == Currency::WeaponPoints) {
            canBuy = CanBuy::No;
            x -= 20;
        }
    }
    if (canBuy == CanBuy::No) {
        icon->setColor({166, 166, 166});
        drawDisableBtn(button);
    }
    // Comes after the shortage colours and replaces them; during a sale a gray icon and the
    // out-of-reach text still show.
    if (salePercent > 0) look = saleLook;
    Label* amount = _putStrShadow(button, x + 5, y, CommaNumber(toPay),
                                  {.size = salePercent > 0 ? 30 : 32,
                                   .color = look.text,
                                   .outline = look.outline,
                                   .kerning = 4,
                                   .align = Align::Right});
    amount->setTag(PricePart::Amount);
    // The room runs from the number's place back to the icon's right edge. With the number at 181
    // and an icon 40 wide at 45, that is 181 - 45 - 20 = 116. It must be worked out after both
    // have their final places.
    scaleToFont(amount, amount->position().x - icon->position().x - icon->width() / 2);
}

void drawNowBtnIMG(Node* button, Currency currency, int64_t price, CanBuy canBuy, int salePercent) {
    if (!button) return;
    constexpr PriceLook usual{white, {174, 55, 0}}, tooLittle{shortOf, white};
    int64_t toPay = afterSale(price, salePercent);
    PriceLook look = isShort(currency, toPay) ? tooLittle : usual;
    if (canBuy == CanBuy::No) {
        // Halves the three colour channels and keeps the alpha: white becomes 127, 127, 127. It
        // works on the look already chosen, so a shortage stays recognisable.
        auto darker = [](Color4 c) { return Color4(c.r / 2, c.g / 2, c.b / 2, c.a); };
        look = {darker(look.text), darker(look.outline)};
    }
    int x = 78;
    if (salePercent > 0) {
        drawSaleTag(button, whole(button->width() - 15), whole(button->height() - 15), frontZ, salePercent, 14, -1, 14);
        drawOldPrice(button, 38, 96, price, 22, usual, "ui_sail_line2.png");
        look = saleLook;
        x = 82;
    }

    std::string amount = CommaNumber(toPay);
    bool isLong = amount.size() > 4;
    // Counts characters, separators included: up to 4 are written at 34, 5 at 28, and 6 or more at
    // 24. From 5 on the number also starts 4 points further left and its letters stand closer.
    int fontSize = amount.size() > 5 ? 24 : isLong ? 28 : 34;
    constexpr float roomBesideIcon = 72;
    scaleToFont(
        _putStrShadow(button, isLong ? x - 4 : x, 66, amount,
                      {.size = fontSize, .color = look.text, .outline = look.outline, .kerning = isLong ? 5 : 4}),
        roomBesideIcon);
}

void drawTimerIMG(Node* plate, int seconds) {
    if (!plate) return;
    int y = whole(plate->height() / 2 + 3);
    _putTextShadow(
        plate, 72, y, localizable("CGameUtil_033"),
        {.size = 24, .color = {255, 237, 34}, .outline = {255, 237, 34, 64}, .outlineWidth = 1, .kerning = 2},
        {.width = 92, .shrink = 3, .lift = -2});
    // Only exactly 0 gives the finished text; any other value, a negative one too, goes through
    // the time formatter.
    std::string time = seconds == 0 ? localizable("CGameUtil_034") : getTimeToString(seconds);
    // Only this text gets a tag, since the caption beside it doesn't change. Centred at 186 and
    // 120 wide it begins at 126, clear of the caption, which ends at 72 + 46 = 118.
    _putTextShadow(
        plate, 186, y, time,
        {.size = 24, .color = {244, 239, 239}, .outline = {244, 239, 239, 64}, .outlineWidth = 1, .kerning = 2},
        {.width = 120, .shrink = 3, .lift = -2}, PricePart::Time);
}
