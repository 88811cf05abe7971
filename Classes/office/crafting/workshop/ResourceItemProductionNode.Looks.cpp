/*
 * Draws a production machine and moves its parts. drawMachine() builds the body once, with
 * buttons, gauge, a clipped window and the parts that move behind it. Those parts are gathered in
 * `animated_`, and setState() starts or stops them together. The two doors hang in the window for
 * the machine's whole life: drawLock() and drawBolts() dress them anew, and
 * showRewardDoorAnimation() slides them apart and ends by calling onReward().
 */
#include "Classes/office/crafting/workshop/ResourceItemProductionNode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/effects/ActionSprite.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/crafting/CraftingRules.h"
#include "Classes/office/crafting/workshop/ResourceItemProductionTimer.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

#include <climits>

using namespace Office;
using namespace act;

namespace {

// In the body's coordinates. The doors are placed inside this box, and behindWindow() adds its
// corner to the places of the moving parts.
constexpr Rect windowBox{18, 25, 274, 437};
constexpr float doorHeight = 334;
constexpr int bodyZ = 5, windowZ = 2, buttonY = 81;

// Indexed by age - 1, for the gauge's caption and the product amounts.
constexpr Color4 ageColors[] = {{198, 177, 151}, {145, 202, 255}, {224, 171, 255}};
constexpr TextStyle durationStyle{.size = 19,
                                  .color = {212, 211, 211},
                                  .outline = {13, 12, 12},
                                  .outlineWidth = 1,
                                  .kerning = 2,
                                  .align = Align::Right};
constexpr TextStyle productStyle{.size = 17, .outline = {40, 25, 4}, .kerning = 3, .align = Align::Left};
constexpr TextStyle amountStyle{.size = 17, .outline = {25, 29, 40}, .kerning = 3, .align = Align::Left};

/// Those of the first machine are called otherwise.
std::string pictureOf(std::string_view part, int age) {
    return formatted(age == 1 ? "ui_resourceItem_manager_%s0%d.png" : "ui_resourceItem_%s0%d.png", part, age);
}

std::string works(std::string_view part) { return formatted("ui_resourceItem_subtitle03_deco%s.png", part); }

/// What moves lies on the body, at places of the window: that is hidden while the machine works.
Place behindWindow(float x, float y) { return {.x = windowBox.x + x, .y = windowBox.y + y, .z = windowZ - 1}; }

TimedPtr blinking() { return sequence({fadeIn(0.3f), fadeOut(0.3f)}); }

}  // namespace

// ---- The machine

void ResourceItemProductionNode::drawMachine() {
    using Self = ResourceItemProductionNode;
    // The helpers below hang their nodes on `body_`, so it has to exist before them.
    body_ = drawSprite(this, pictureOf("bg", age_), {.x = 0, .y = 0, .z = bodyZ});
    drawSprite(body_, pictureOf("subtitle", age_), {.y = body_->height() - 47, .z = 10, .anchor = Anchor::bottom});
    drawProductInfo();
    drawWindow();
    drawLamps();
    if (age_ == 3) drawWorks();

    float x = body_->width() / 2 - 1;
    startButton_ = SetButton(body_, pictureOf("start_btn", age_), {this, &Self::onProductionCurrentTime},
                             {.name = formatted("StartButton%d", age_), .x = x, .y = buttonY, .z = OfficeZ::Panel});
    finishButton_ =
        SetButton(body_, {"ui_buy_btn02.png", "ui_resourceItem_finish_btn.png"}, {this, &Self::showRewardDoorAnimation},
                  {.name = formatted("FinishButton%d", age_), .y = buttonY, .z = OfficeZ::Panel});
    // The gauge takes the place of the start button. Both can lie there because setState() shows
    // the button when idle and the gauge when producing.
    timer_ = ResourceItemProductionTimer::create(leadTime_, ageColors[age_ - 1], age_);
    drawSprite(body_, timer_, {.name = formatted("Gauge%d", age_), .x = x, .y = buttonY, .z = windowZ});
}

void ResourceItemProductionNode::drawProductInfo() {
    const Value& recipe = tables().getMakeResourceData(age_);
    _putTextScale(body_, 276, 430, productionTimeText(recipe["maketime"].toInt()), durationStyle, 250);

    constexpr int iconX = 76;
    int y = 368;
    for (const Value& product : recipe["item"].items()) {
        const Value& item = tables().getResourceData(productIdOf(product, game().civil));
        // A product without a table row is skipped before `y` moves, so the list has no gap: the
        // rows drawn lie at 368, 303, 238 and so on.
        if (item.empty()) continue;
        drawSprite(body_, item["img"].text(), {.x = iconX, .y = y, .scale = 0.55f});
        _putTextScale(body_, iconX + 41, y + 11, localizable(item["name"].text()), productStyle, 165);
        _putTextScale(body_, iconX + 41, y - 14,
                      formatted(localizable("ResourceItemProductionNode_004"), product["itemCount"].toText()),
                      amountStyle.colored(ageColors[age_ - 1]), 165);
        y -= 65;
    }
}

void ResourceItemProductionNode::drawWindow() {
    // The layer is the stencil: the covers and doors are cut off at the window's edge, also while
    // the doors slide outwards.
    window_ = ClippingNode::create(ColorLayer::create(white, windowBox.size()));
    window_->setContentSize(windowBox.size());
    window_->setPosition(windowBox.origin());
    body_->addChild(window_, windowZ);

    auto hangCover = [this](float width) {
        Node* cover = drawPanel(window_, formatted("ui_resourceItem_cover_%d.png", age_), {5, 4, 134, 1},
                                {width, doorHeight}, {-1, windowBox.height});
        cover->setAnchor(Anchor::topLeft);
        return cover;
    };
    hangCover(windowBox.width);
    drawPanel(window_, "ui_resourceItem_cover_inside.png", {10, 40, 1, 1}, {200, 300}, {137, 260});
    rightDoor_ = hangCover(0);
    // Mirrored around its top left corner, the right door reaches leftwards from the window's
    // right edge, where placeDoors() puts it.
    rightDoor_->setScale(-1, 1);
    leftDoor_ = hangCover(0);
}

// ---- What moves while it works

Node* ResourceItemProductionNode::drawAnimated(Node* parent, std::string_view picture, const Place& place,
                                               TimedAction* loop, Action* stop) {
    // `loop` is what the part does while the machine works, and `stop` brings it back to rest. If
    // no part can be made, the caller gets a plain sprite without a parent. It isn't added to
    // `animated_`, so setState() never touches it.
    RefPtr<ActionSprite> part = ActionSprite::createWithSpriteFrameName(picture, loop, stop);
    if (!part) return drawSprite(nullptr, picture);
    drawSprite(parent, part, place);
    animated_.push_back(part);
    return part;
}

void ResourceItemProductionNode::drawLamps() {
    // Clear of the gauge's caption.
    constexpr float y = 135;
    // One for each age. The first machine's lamp lies at 137 + 2 and 135 - 6.5 in the window,
    // which behindWindow() turns into 157 and 153.5 on the body.
    constexpr Vec2 offsets[] = {{2, -6.5f}, {0, -10}, {1, -2}};
    auto drawLamp = [this](std::string_view picture, Vec2 place) {
        Node* lamp = drawAnimated(body_, picture, behindWindow(place.x, place.y), blinking(), fadeOut(0));
        lamp->setOpacity(0);
        return lamp;
    };
    drawLamp(formatted("ui_resourceItem_lamp0%d.png", age_), Vec2{137, y} + offsets[age_ - 1]);
    if (age_ != 2) return;
    // The side lamps of the second machine lie 64.5 to either side of the window's middle at 137,
    // the left one mirrored.
    drawLamp("ui_resourceItem_lamp02_right.png", {72.5f, y - 10})->setScale(-1, 1);
    drawLamp("ui_resourceItem_lamp02_right.png", {201.5f, y - 10});
}

void ResourceItemProductionNode::drawWorks() {
    // The stop action turns the wheel back to 0 at once, so each production starts from the same
    // angle.
    auto drawWheel = [this](Node* parent, std::string_view part, const Place& place, float seconds, float degrees) {
        drawAnimated(parent, works(part), place, rotateBy(seconds, degrees), rotateTo(0, 0));
    };
    // One stroke out and back takes two seconds. The moves are relative, so a piston stopped
    // midway has to return to `place`, or the next run would start from the wrong height. A
    // negative stroke goes down first, which sets the two pistons against each other.
    auto drawPiston = [this](Vec2 place, float stroke) {
        drawAnimated(body_, works("01"), {.x = place.x, .y = place.y, .z = -1, .anchor = Anchor::bottom},
                     sequence({moveBy(1, {0, stroke}), moveBy(1, {0, -stroke})}), moveTo(0.1f, place));
    };
    // Makes a new action at each call, since two sequences use it. One part is squeezed while the
    // other returns to its size.
    auto squeezed = [] { return scaleTo(0.3f, 1.15f, 0.85f); };

    // Hangs on the machine itself, one layer below the body, and carries its own moving parts.
    Node* roof = drawSprite(this, works("05_01"), {.x = 0, .y = 280, .z = bodyZ - 1});
    drawAnimated(roof, works("05_02"), {}, blinking(), fadeOut(0))->setOpacity(0);
    drawWheel(roof, "09", {.x = -16, .y = -14}, 1, -10);
    drawWheel(roof, "02_2", {.x = 39, .y = 19}, 0.75f, 15);
    drawSprite(roof, works("01_2"), {.x = 50, .y = 20});
    drawAnimated(roof, works("07"), {.x = 194, .y = 13}, sequence({squeezed(), scaleTo(0.3f, 1)}), scaleTo(0.1f, 1));
    drawAnimated(roof, works("06"), {.x = 164, .y = 24}, sequence({scaleTo(0.3f, 1), squeezed()}), scaleTo(0.1f, 1));

    drawPiston({298, 315}, 30);
    drawPiston({288, 350}, -30);
    drawSprite(body_, works("02"), {.x = 276, .y = 485, .z = -1});
    drawWheel(body_, "03", behindWindow(247, 135), 0.75f, 50);
    drawWheel(body_, "04", behindWindow(215, 153), 0.75f, -50);
}

// ---- The doors

void ResourceItemProductionNode::placeDoors(float height) {
    // Shuts the doors again after showRewardDoorAnimation() has moved them. Their actions are
    // stopped too, as a slide still under way would push them on from here.
    leftDoor_->setPosition(-1, windowBox.height);
    rightDoor_->setPosition(windowBox.width, windowBox.height);
    for (Node* door : {leftDoor_, rightDoor_}) {
        door->stopAllActions();
        door->setContentSize({door->width(), height});
    }
}

void ResourceItemProductionNode::drawBolts() {
    placeDoors(340);
    // The doors meet at the left door's right edge, so the seam, the bolts and the finish picture
    // all hang on that door. setState() removes its children and must therefore run before this.
    auto [edge, top] = leftDoor_->contentSize();
    Node* seam =
        drawPanel(leftDoor_, "ui_resourceItem_bg_white_line.png", {1, 1, 1, 1}, {0, doorHeight}, {edge - 2, top});
    seam->setAnchor(Anchor::top);
    seam->setColor({0, 0, 0});
    seam->setOpacity(200);
    float side = 12;
    // The bolts alternate, 12 to the right of the seam's middle and 12 to the left. The gap
    // between 102 and 212 leaves room for the finish picture, which lies at 340 - 184 = 156 on the
    // door.
    for (int y : {30, 54, 78, 102, 212, 236, 260, 284}) {
        drawSprite(seam, formatted("ui_resourceItem_bolt0%d.png", age_), {.x = seam->width() / 2 + side, .y = y});
        side = -side;
    }
    drawSprite(leftDoor_, formatted("ui_resourceItem_finish0%d.png", age_), {.x = edge, .y = top - 184});
}

void ResourceItemProductionNode::drawLock() {
    placeDoors(450);
    // Darkens what is drawn so far. The lock and its text come afterwards and keep their own
    // colours.
    SetAllChildrenColor({50, 50, 50}, this);
    auto [edge, top] = leftDoor_->contentSize();
    drawSprite(leftDoor_, "ui_resourceItem_lock.png", {.x = edge, .y = top - 197});
    // A machine opens with the age after its own, so the first one names age 2.
    _putStrRect(leftDoor_, edge, top - 284, formatted(localizable("ResourceItemProductionNode_005"), age_ + 1),
                {.size = 24, .color = {255, 252, 244}}, {258, 100});
}

void ResourceItemProductionNode::showRewardDoorAnimation() {
    // A second tap while the doors open would start another run and collect twice. The block lasts
    // until onReward() or cleanup().
    if (block_) return;
    block_.emplace(this);
    leftDoor_->removeAllChildren();
    for (Node* door : {leftDoor_, rightDoor_}) {
        Node* shine = drawPanel(door, "ui_resourceItem_cover_outside.png", {0, 10, 123, 1}, {0, doorHeight},
                                {door->width(), door->height()});
        shine->setAnchor(Anchor::topRight);
        shine->setOpacity(100);
        shine->run(fadeIn(1));
        door->run(moveBy(1, {door == leftDoor_.get() ? -30.0f : 30.0f, 0}));
    }

    // Three timelines end together after one second: the doors take 1 s, the flash 0.35 + 0.65 and
    // the glow 0.2 + 0.8. The glow then calls onReward() and removes itself, so the products are
    // collected when the doors have opened.
    auto flash = ColorLayer::create({255, 255, 255, 100});
    flash->setVisible(false);
    flash->run(sequence({wait(0.35f), show(), fadeIn(0.65f), removeSelf()}));
    Director::runningScene()->addChild(flash, INT_MAX);

    Node* glow = drawSprite(this, "gacha_light_rot2.png", {.x = 0, .y = 50, .z = INT_MAX});
    glow->setOpacity(150);
    glow->setVisible(false);
    glow->run(sequence({wait(0.2f), show(), together({fadeIn(0.8f), rotateBy(0.8f, 96), scaleTo(0.8f, 3)}),
                        call(this, &ResourceItemProductionNode::onReward), removeSelf()}));
}
