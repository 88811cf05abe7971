/*
 * Builds the pieces that several effects share: sounds, a stage shake, buttons, a clipped half of
 * the screen, item cards and the stamping of a rank. Most functions hang new nodes on the parent
 * they are given and hand back the one to work with, keeping no state of their own. The rank is
 * the one longer sequence: showArmyClass() hides the emblem, drawStamps() lets stamps land in its
 * place, and drawGleam() sends light across once the emblem is back. These three keep step through
 * shared times.
 */
#include "Classes/shop/effects/ShowParts.h"

#include "Classes/Shake/Shake.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/effects/Lights.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Format.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Shapes.h"

#include <cmath>

constexpr int buttonZ = 5003;
constexpr float buttonY = 64;

void playSound(int effect) { game().PlayEffect(effect); }

void shakeScene(Node* stage, float strength, float seconds) {
    constexpr int shakeTag = 7001;
    // The tag finds the earlier shake. It is stopped before the stage goes back to the origin, so
    // that the new shake starts from home and not from a displaced position.
    stage->stopActionsByTag(shakeTag);
    stage->setPosition(0, 0);
    stage->run(Shake::actionWithDuration(seconds, strength))->setTag(shakeTag);
}

// The arguments are x before y, which measures from the vertical axis. A point 10 to the right of
// the target gives atan2(10, 0), 90 degrees, and one straight above gives 0.
float getAngleToTarget(Vec2 from, Vec2 to) { return degrees(std::atan2(from.x - to.x, from.y - to.y)); }

MenuItemSprite* drawYesButton(Node* parent, std::string_view name, MenuItem::Function function, float x, float scale) {
    MenuItemSprite* button = SetButton(parent, {"ui_btn_common_pop_bg04.png", "popup-txt-yes.png"}, std::move(function),
                                       {.name = name, .x = x, .y = buttonY, .z = buttonZ});
    button->setScale(scale);
    return button;
}

MenuItemSprite* drawRetryButton(Node* parent, std::string_view name, MenuItem::Function function, float x, int price,
                                Currency currency, int salePercent) {
    MenuItemSprite* button =
        SetButton(parent, "ui_buy_btn.png", std::move(function), {.name = name, .x = x, .y = buttonY, .z = buttonZ});
    // The price is always drawn as affordable. Whether the player can pay is not checked here.
    drawBuyBtnIMG(button, currency, price, CanBuy::Yes, salePercent);
    drawSprite(button, "ui_gacha_retry.png", {.x = 46, .y = 20, .z = buttonZ});
    return button;
}

Node* drawHalfPanel(Node* stage, Side side, float bottom) {
    auto window = ColorLayer::create(white, {MidX, 558});
    // Only the window is moved, not the panel, so whatever is added to the panel keeps the
    // coordinates of the stage.
    window->setPosition(side == Side::Left ? 0 : MidX, bottom);
    auto panel = ClippingNode::create(window);
    stage->addChild(panel, 2);
    return panel;
}

Sprite* drawItemCard(Node* parent, std::string_view frame, const CEquipItem* item) {
    Sprite* card = drawSprite(parent, frame);
    // Without an item the bare frame is returned, so a caller gets a card either way.
    if (!item) return card;
    Color3 color = itemGradeColor(item->grade);
    drawSprite(card, "ui_hero_list_box_light.png", {.y = 265, .scale = 1.5f})->setColor(color);
    drawSprite(card, formatted("item_icon_%04d.png", item->itemId), {.y = 265, .z = 1, .scale = 1.5f});
    drawSprite(card, formatted("ui_item_rank_%02d.png", item->grade), {.y = 124, .z = 1, .scale = 1.5f});

    // The colours of the highest grades are too light for the plate that they stand on.
    TextStyle nameStyle{.size = 25, .color = {color.r, color.g, color.b}};
    if (item->grade >= 5) nameStyle.outline = {70, 39, 13}, nameStyle.kerning = 4;
    _putStrRect(card, center, 58, localizable(item->itemName), nameStyle, {.width = 215, .height = 74});
    if (item->level > 0)
        _putStr(card, card->width() - 20, card->height() - 30, formatted("+%d", item->level),
                Style::outlined.aligned(Align::Right), 1);
    return card;
}

// ---- The rank

namespace {

// Seconds from the call of showArmyClass(). Three stamps start at 1, 1.5 and 2 and have landed by
// 2.1, before all go at 2.25. A fourth would start too late.
constexpr float firstStamp = 1, stampPause = 0.5f, stampsGo = 2.25f;

/// The emblems of grades 4 and 5 are two and three of grade 3.
void drawStamps(Node* emblem, const CArmyData& army) {
    // Grade 4 gives two pictures of grade 3 and grade 5 gives three. Other grades get one picture
    // of their own, and only these can use the variant for an awarded title.
    bool isRepeated = army.grade == 4 || army.grade == 5;
    int count = isRepeated ? army.grade - 2 : 1;
    std::string picture =
        formatted(army.titleAwarded && !isRepeated ? "ui_unit_big_rank_%02d_a.png" : "ui_unit_big_rank_%02d.png",
                  isRepeated ? 3 : army.grade);
    for (int i = 0; i < count; ++i) {
        Sprite* stamp = drawSprite(emblem, picture, {.name = "RankStamp", .z = 10, .scale = 3.5f});
        // Runs from 0 at the left edge to 1 at the right. With an emblem 300 wide and stamps of
        // 100, three stamps are centred at 50, 150 and 250. A single stamp stays at the left, and
        // the check avoids dividing by zero.
        float part = count > 1 ? static_cast<float>(i) / static_cast<float>(count - 1) : 0;
        stamp->setPosition(stamp->width() / 2 + part * (emblem->width() - stamp->width()), emblem->height() / 2);
        stamp->setVisible(false);
        // The particles go onto the emblem beside the stamp, one layer below it, and do not take
        // on the stamp's scale.
        auto burst = [](Node* landed) {
            runAfter(0.1f, drawParticles(landed->parent(), "pangpang.plist", landed->position(), 9),
                     {act::removeSelf()});
        };
        runAfter(firstStamp + stampPause * static_cast<float>(i), stamp,
                 {act::show(), act::scaleTo(0.1f, 1), act::call(burst)});
        runAfter(stampsGo, stamp, {act::removeSelf()});
    }
}

void drawGleam(Sprite* emblem) {
    // A second sprite of the same frame serves as the stencil, so the light shows only inside the
    // emblem's outline.
    RefPtr<Sprite> shape = Sprite::withFrame(emblem->frame());
    if (!shape) return;
    shape->setPosition(emblem->contentSize().middle());
    auto gleam = ClippingNode::create(shape);
    gleam->setAlphaThreshold(0.5f);
    gleam->setContentSize(emblem->contentSize());
    gleam->setAnchor(emblem->anchor());
    gleam->setPosition(emblem->position());
    emblem->parent()->addChild(gleam, 10);
    // The strips start 200 and 400 to the left and travel twice that in one second, so they pass
    // zero together at different speeds. With the delay they finish at 1.2 seconds, when the gleam
    // is removed.
    for (float distance : {200.0f, 400.0f})
        runAfter(0.2f,
                 drawLight(gleam, "ui_resourceItem_cover_inside.png",
                           {.at = {-distance, -30}, .rotation = 30, .opacity = 200}),
                 {act::moveBy(1, {2 * distance, 0})});
    // Clipping costs in every frame.
    runAfter(1.2f, gleam, {act::removeSelf()});
}

}  // namespace

void showArmyClass(Node* card, const CArmyData* army) {
    constexpr int emblemTag = 10000;
    Sprite* emblem = card->child<Sprite>(emblemTag);
    // A card without an emblem under this tag is left as it is.
    if (!emblem) return;
    emblem->stopAllActions();
    // Transparent and not invisible, because hiding the emblem would hide the stamps and the ring
    // that are its children.
    emblem->setOpacity(0);
    drawStamps(emblem, *army);

    Sprite* ring = drawLight(emblem, "Images/EffectLayer/light_ring2.png", {.z = -1, .scale = 0.4f});
    ring->run(act::fadeIn(2));
    ring->run(act::forever(act::rotateBy(2, 360)));

    // The emblem returns at the moment the stamps go, so the exchange is not noticed. The ring
    // stays and keeps turning.
    runAfter(stampsGo, emblem,
             {act::setOpacity(255), act::call(emblem, [emblem] { drawGleam(emblem); }), act::scaleTo(0.1f, 1.2f),
              act::scaleTo(0.1f, 1)});
}
