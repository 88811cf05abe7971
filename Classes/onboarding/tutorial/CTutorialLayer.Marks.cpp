/*
 * Draws a tutorial mark: a dark layer with a round hole, an arrow, and a pulsing ring that is the
 * button to press. drawForceMoveMark keeps the handler and draws the parts, and a touch on the
 * ring comes back through didTouchRing, which runs that handler. With a target building,
 * revisionArrowPosition goes on moving the parts listed in atMark_ onto it. The rest finds
 * buildings on the map for those marks, or shows an arrow or a picture that asks for no touch.
 */
#include "Classes/onboarding/tutorial/CTutorialLayer.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

namespace {

constexpr std::string_view ringPicture = "ui_tutorial_ring.png";
constexpr float ringScale = 1.2f;
constexpr float secondsToAppear = 0.3f;
// A half turn on one axis alone flips the picture left to right, so the arrow points down and to
// the left.
constexpr Vec2 mirrored{0, 180};

Skeleton* drawPointer(Node* parent, std::string_view figure, Vec2 place) {
    auto pointer = Skeleton::create(figure);
    drawSprite(parent, pointer, {.name = "TutorialArrow", .x = place.x, .y = place.y, .z = frontZ});
    pointer->play(0, "animation", true);
    return pointer;
}

Vec2 topOf(const CObjectManager& building) {
    const Rect box = building.worldBox();
    return {box.middle().x, box.maxY() - 10};
}

/// Where a finger doesn't meet its neighbours.
Vec2 footOf(const CObjectManager& building) {
    const Rect box = building.worldBox();
    return {box.middle().x, box.y + box.height * 0.3f};
}

}  // namespace

// ---- The mark

void CTutorialLayer::drawForceMoveMark(Vec2 place, Handler handler, Mark mark) {
    handler_ = std::move(handler);
    swallows_ = mark == Mark::Masked;
    // The mask comes before the ring, because drawMask assigns atMark_ anew and drawRing appends
    // to it.
    if (mark == Mark::Masked) drawMask(place);
    drawArrow(place, mark);
    drawRing(place);
    // A negative index means no building, and the mark stays at the given place.
    if (targetBuilding_ < 0) return;
    schedule("arrow", 0, {this, &CTutorialLayer::revisionArrowPosition});
    // Called once directly, so the parts don't wait at the old place for the first scheduled run.
    revisionArrowPosition();
}

void CTutorialLayer::drawMask(Vec2 place) {
    auto hole = Sprite::withFrame(GetPicture("ui_tutorial_ring_mask.png"));
    auto mask = ClippingNode::create(hole);
    // Inverted, the hole's picture is cut out of the dark layer instead of being the one spot
    // where it shows.
    mask->setInverted(true);
    mask->setAlphaThreshold(0.5f);
    mask->addChild(ColorLayer::create({0, 0, 0, 100}));
    Node* rim = drawSprite(mask, ringPicture, {.x = place.x, .y = place.y, .scale = ringScale});
    rim->setOpacity(128);
    atMark_ = {rim, hole.get()};
    addChild(mask);
    mask_ = mask.get();
    if (!hole) return;
    hole->setPosition(place);
    // It starts at ten times its size and closes in on the place within 0.3 seconds.
    hole->setScale(10);
    hole->run(act::ease(Ease::Out, act::scaleTo(secondsToAppear, ringScale), 0.3f));
}

/// As it is drawn, it points down and to the right.
void CTutorialLayer::drawArrow(Vec2 place, Mark mark) {
    const bool isLeft = mark == Mark::Masked ? place.x < MidX : place.x <= MidX;
    const bool isHigh = mark == Mark::Masked && place.y >= MidY;
    const Vec2 away = mark == Mark::Masked ? Vec2{80, 80} : Vec2{50, 60};
    // The arrow stands on the side nearer the middle of the screen. A masked mark low on the left
    // gets it at +80, +80 and mirrored; one high on the right gets it at -80, -80 and turned by
    // -95, so it points up and to the right.
    arrow_ = drawPointer(this, "tuto_arrow2", place + Vec2{isLeft ? away.x : -away.x, isHigh ? -away.y : away.y});
    if (isHigh)
        arrow_->setRotation(isLeft ? 180 : -95);
    else if (isLeft)
        arrow_->setSkew(mirrored);
}

void CTutorialLayer::drawRing(Vec2 place) {
    ring_ = SetButton(this, ringPicture, {this, &CTutorialLayer::didTouchRing},
                      {.name = "TutorialRing", .x = place.x, .y = place.y});
    // Moving this parent is what takes the ring along with a building.
    atMark_.emplace_back(ring_->parent());
    ring_->setOpacity(250);
    ring_->setScale(ringScale);
    // One round lasts a second: the ring appears, grows to 1.4, fades out and shrinks back to 1
    // while it can't be seen.
    ring_->run(act::forever(act::sequence({act::fadeTo(0.1f, 255), act::scaleTo(0.3f, 1.4f), act::fadeTo(0.1f, 0),
                                           act::wait(0.1f), act::scaleTo(0.1f, 1), act::wait(0.3f)})));
    auto* menu = dynamic_cast<Menu*>(ring_->parent());
    if (!menu) return;
    // A touch does nothing until the hole has closed in.
    menu->setEnabled(false);
    callAfter(secondsToAppear, this, {menu, [menu] { menu->setEnabled(true); }});
}

void CTutorialLayer::didTouchRing() {
    if (isLeaving_) return;
    // The view is hidden before the handler runs, so a handler that doesn't start the layer's
    // leaving gets the same mark shown again. Without a handler the tutorial just moves on with no
    // delay.
    hideView();
    handler_ ? handler_(*this) : translateTutorialStep(0);
    if (!isLeaving_) showView();  // it isn't time for that yet
}

// ---- Buildings

void CTutorialLayer::revisionArrowPosition() {
    const CObjectManager* target = game().GetSelectedObject(targetBuilding_);
    if (!target) return;
    // The player may have moved it, and the map's edge may keep it from the middle.
    for (Node* part : atMark_)
        if (part) part->setPosition(fromWorld(footOf(*target)));
    const Vec2 top = fromWorld(topOf(*target));
    const bool isLeft = top.x < MidX;
    arrow_->setPosition(top + Vec2{isLeft ? 50.0f : -50.0f, 0});
    // drawArrow may have turned it for a high place. Here it stands beside the building's top, so
    // the turn is cleared and the skew alone picks the side.
    arrow_->setRotation(0);
    arrow_->setSkew(isLeft ? mirrored : Vec2{});
}

// If several buildings share the id, the last one in the list counts, while findTargetBuildIndex
// takes the first.
Vec2 CTutorialLayer::getObjectScreenPosition(int objectId) const {
    Vec2 top;
    for (const CObjectManager* building : game().buildings)
        if (building->objectId() == objectId) top = fromWorld(topOf(*building));
    return top;
}

// Also brings the building to the middle of the map, so it is more than a lookup. When none is
// found it returns -1 and leaves the map alone.
int CTutorialLayer::findTargetBuildIndex(int objectId) {
    const auto target = std::ranges::find(game().buildings, objectId, &CObjectManager::objectId);
    if (target == game().buildings.end()) return -1;
    game().worldLayer->setZoom(kelMorWorldLayer::usualZoom);
    game().worldLayer->MoveFouces((*target)->mapCell, kelMorWorldLayer::Zoom::Keep, 1);
    return static_cast<int>(target - game().buildings.begin());
}

// ---- What is only shown

void CTutorialLayer::drawUnlockEffect(Vec2 place) {
    constexpr int guideAfterGold = 903;
    drawPointer(this, "tuto_arrow", place)->setRotation(180);
    // step_ is read when the two seconds are over, not when the effect starts.
    callAfter(2, this, [this] {
        hideView();
        ETutorial{step_} == ETutorial::GoldProduction ? translateTutorialState(0, guideAfterGold) : closeSoon();
    });
}

void CTutorialLayer::drawGuideOn(std::string_view picture) {
    Sprite* guide = drawSprite(this, picture, {.x = MidX, .y = MidY});
    guide->setOpacity(0);
    guide->run(act::fadeIn(0.15f));
}
