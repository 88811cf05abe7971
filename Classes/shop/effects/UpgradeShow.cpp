/*
 * Shows an item and its material being merged, and then whether the upgrade succeeded. play() lays
 * out the whole merging at once as delayed actions, with times counted from its start, and both a
 * timer and the skip button lead on to showItemUpgradeResult(). That empties the stage, draws
 * success or failure and offers the button that ends the show. The outcome is decided before
 * play() is called and is only displayed here.
 */
#include "Classes/shop/effects/UpgradeShow.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "engine/data/Format.h"

using namespace act;

namespace {

constexpr Vec2 middle{640, 333};
/// The pictures around an item's box are that much smaller than it.
constexpr float boxScale = 1.61f;
// The carriers meet after 0.15 + 1 + 0.15 = 1.3 seconds and set off a shake of 3.3, which ends at
// this time.
constexpr float resultTime = 4.6f;
constexpr float wordY = 600;

Sprite* drawItemBox(Node* parent, const CEquipItem* item, Vec2 place, int z) {
    Sprite* box = drawSprite(parent, "ui_hero_list_box.png", {.name = "ItemBox", .x = place.x, .y = place.y, .z = z});
    drawItemIcon(box, item, ItemSlot::Large);
    // Brings any box picture to a width of 240. Without a frame there may be no width to divide
    // by, so the scale is left alone.
    if (box->frame()) box->setScale(240 / box->width());
    return box;
}

/// A spark of light along the edge of a box.
void drawEdgeFlash(Node* parent, float scale, float delay) {
    runAfter(delay, drawLight(parent, "gang_card_e01.png", {.z = 2, .scale = scale}),
             {act::setOpacity(255), getAnimate("gang_card_e", 1, 5, 0.035f), removeSelf()});
}

void drawStarAround(Node* box) {
    // The star circles the box clockwise from the top left corner, in the box's own unscaled
    // coordinates. It fades in along the top and out along the left side, 1.2 seconds in all.
    float right = box->width(), top = box->height();
    Sprite* star = drawLight(box, "gang_star.png", {.at = {0, top}, .z = 2});
    star->run(doRotationRepeat(5, Spin::CounterClockwise));
    runAfter(1.5f, star,
             {together({fadeIn(0.2f), moveTo(0.2f, {right, top})}), moveTo(0.4f, {right, 0}), moveTo(0.2f, {0, 0}),
              together({fadeOut(0.4f), moveTo(0.4f, {0, top})}), removeSelf()});
}

// One letter of the result word. The character completes the name of its picture, and x is its
// place on the line at wordY.
struct Letter {
    char letter;
    float x;
};

}  // namespace

UpgradeShow::UpgradeShow() = default;
UpgradeShow::~UpgradeShow() = default;

void UpgradeShow::play(bool success, CEquipItem* item, const CEquipItem* material) {
    success_ = success;
    // Kept for the result, which draws the item again, so it must still be valid then.
    item_ = item;
    playSound(ShowSound::Merging);
    sheets_.load({"ItemLevelUp.plist", "itemUp_imgs.plist", "compound_imgs.plist", "UI_ItemEnchant.plist"});
    initWithColor({0, 0, 0, 192}, {1310, 750});

    // The item already carries its new level. After a success to +5, the copy shows +4 on the left
    // while the result shows +5. The copy keeps the real item untouched.
    auto before = make<CEquipItem>(*item);
    if (success) --before->level;
    drawCarrier(Side::Left, before);
    drawCarrier(Side::Right, material);
    drawBurst();
    callAfter(resultTime, this, &UpgradeShow::showItemUpgradeResult);

    // Beside the stage, so that it stands still.
    auto buttons = Layer::create();
    scene().addChild(buttons, INT_MAX, "btnLayer");
    drawYesButton(buttons, "SkipButton", {this, &UpgradeShow::showItemUpgradeResult});
}

void UpgradeShow::drawCarrier(Side side, const CEquipItem* item) {
    // Mirrors one path for both sides. The left carrier goes from x = -300 to 405 and then to 640,
    // the right one from 1580 to 875 and then to 640. Each is clipped to its half, so they vanish
    // into the seam.
    Vec2 outwards{side == Side::Left ? -1.0f : 1.0f, 0};
    Sprite* carrier = drawLight(drawHalfPanel(this, side, 13), "gang_card_line.png", {.at = middle + outwards * 940});
    // Both carriers call for the shake at the same moment. shakeScene() replaces a running shake,
    // so the two do not add up. The carriers go at 2.3 seconds, just when drawBurst() shows the
    // white card in their place.
    carrier->run(
        sequence({moveTo(0.15f, middle + outwards * 235), wait(1), ease(Ease::Out, moveTo(0.15f, middle), 0.2f),
                  call(this, [this] { shakeScene(this, 10, 3.3f); }), wait(1), removeSelf()}));
    drawItemBox(carrier, item, carrier->contentSize().middle(), 0);
    drawEdgeFlash(carrier, boxScale, 0.2f);
    // Starts as the carrier sets off for the middle, after 0.15 seconds of arriving and 1 of
    // waiting.
    runAfter(1.15f, drawLight(carrier, "gang_card_white.png", {.scale = boxScale}), {fadeIn(0.075f)});
}

// All lights are created now and stay unseen until their delay has passed. The later ones overlap
// on purpose, so moving one time usually means moving its neighbours.
void UpgradeShow::drawBurst() {
    auto light = [this](std::string_view picture, float scale = 0.5f, Vec2 place = middle) {
        return drawLight(this, picture, {.at = place, .scale = scale});
    };
    auto star = [&] { return light("gang_ef02.png", 0.5f, {675, 333}); };
    auto swell = [](float fading, TimedPtr growth) { return together({fadeIn(fading), std::move(growth)}); };
    auto twist = [](float seconds, float scale, float angle) {
        return together({scaleTo(seconds, scale), rotateBy(seconds, angle)});
    };
    // The turning runs as an action of its own from the start of the show and has to last as long
    // as the ring. For the first ring that is 1.5 + 0.2 + 0.5 + 0.3 = 2.5 seconds, for the second
    // 2.5 + 0.2 + 0.1 + 0.3 = 3.1.
    auto drawRing = [&](float start, float rest, float turning) {
        Sprite* ring = light("gang_circle01.png");
        runAfter(start, ring, {swell(0.1f, scaleTo(0.2f, 1)), wait(rest), scaleTo(0.3f, 6), removeSelf()});
        ring->run(rotateBy(turning, 180));
    };
    // `fades` counts from the start of the show, like `start`, and not from the end of the
    // swelling. In the later call the bursting begins at 2.9 + 0.3 = 3.2, and the fading with it.
    auto drawSparks = [&](float start, float swelling, float bursting, float fades) {
        Sprite* sparks = light("gang_circle_particle.png");
        runAfter(start, sparks, {swell(0.1f, scaleTo(swelling, 3)), twist(bursting, 6, 50), removeSelf()});
        runAfter(fades, sparks, {fadeOut(0.1f)});
    };

    runAfter(1.15f, light("gang_ef01.png", 5), {swell(0.1f, scaleTo(0.2f, 0.8f)), removeSelf()});
    runAfter(1.25f, light("gang_circle02.png", 1),
             {swell(0.1f, ease(Ease::Out, scaleTo(0.2f, 6), 0.2f)), together({fadeOut(0.1f), scaleTo(0.1f, 8)}),
              removeSelf()});
    runAfter(1.5f, star(),
             {swell(0.2f, ease(Ease::In, scaleTo(0.2f, 2), 0.2f)), ease(Ease::Out, scaleTo(0.2f, 0.5f), 0.2f),
              removeSelf()});
    drawSparks(1.4f, 0.15f, 0.3f, 1.9f);
    drawRing(1.5f, 0.5f, 2.5f);

    Sprite* slowStar = star();
    runAfter(2.3f, slowStar, {swell(0.1f, scaleTo(0.1f, 1)), wait(0.5f), fadeOut(0.2f), removeSelf()});
    slowStar->run(rotateBy(3.2f, 90));
    Sprite* lastStar = star();
    runAfter(2.5f, lastStar,
             {swell(0.2f, scaleTo(0.2f, 1)), twist(0.1f, 0.8f, 15), wait(0.1f), twist(0.4f, 5, 120), removeSelf()});
    // A separate action, so that the star fades while it is still growing. Both finish at 3.3
    // seconds.
    runAfter(3.1f, lastStar, {fadeOut(0.2f)});
    drawRing(2.5f, 0.1f, 3.1f);
    drawSparks(2.9f, 0.3f, 0.1f, 3.2f);

    // Two half turns of 0.25 seconds and four of 0.125 make one second, so the spinning ends at
    // 3.3, when the white disc below swells over it. Neither removes itself, and they stay until
    // the result clears the stage.
    runAfter(2.3f, light("gang_card_white.png", boxScale),
             {act::setOpacity(255), repeat(2, turnBy(0.25f, {0, 180})), repeat(4, turnBy(0.125f, {0, 180}))});
    runAfter(3.3f, light("gang_round_white.png"), {swell(0.2f, ease(Ease::Out, scaleTo(0.2f, 10), 0.2f))});
}

// ---- The result

void UpgradeShow::showItemUpgradeResult() {
    // The merging sound may still be playing, above all after a skip.
    game().StopAllEffect();
    playSound(ShowSound::Result);
    // From here on the back key may end the show.
    upgradeResultShown_ = true;
    clear();
    // This layer belongs to the scene, so clearing the stage does not reach it.
    if (Node* buttons = scene().childByName("btnLayer")) buttons->removeFromParent();

    drawYesButton(this, "OKButton", {this, &UpgradeShow::endItemUpgradeEffect});
    auto flash = ColorLayer::create(white, contentSize());
    // Above everything else, so that the change of pictures happens behind white.
    addChild(flash, INT_MAX);
    flash->run(sequence({fadeOut(0.5f), removeSelf()}));
    success_ ? drawSuccess() : drawFailure();
}

void UpgradeShow::drawFailure() {
    drawLight(this, "gang_ef01.png", {.at = {740, 333}, .scale = 3, .opacity = 255, .color = {72, 105, 151}})
        ->run(doScaleRepeat(2.5f, 3, 1.5f));

    auto band = GradientLayer::create({85, 22, 2, 0}, {85, 22, 2, 255}, {0, -1}, {Width, 197});
    // The band starts high up and sinks for three seconds, its lower edge opaque and its upper
    // edge clear.
    band->setPosition(0, 735);
    addChild(band);
    band->run(moveTo(3, {0, -182}));

    // The letters appear one by one at 0.5, 1.1, 1.7 and 2.3 seconds.
    float delay = 0.5f;
    for (auto [letter, x] : {Letter{'f', 530}, {'a', 610}, {'i', 694}, {'l', 782}}) {
        runAfter(delay, drawLight(this, formatted("itemUp_txt_f_%c.png", letter), {.at = {x, wordY}, .z = 4}),
                 {act::setOpacity(255)});
        delay += 0.6f;
    }
    drawItemBox(this, item_, middle, 3);
}

void UpgradeShow::drawSuccess() {
    drawLight(this, "gang_line.png", {.at = middle, .z = 2, .scale = 0, .opacity = 255, .color = {255, 222, 0}})
        ->run(sequence({together({scaleTo(0.1f, 1.3f), rotateBy(0.1f, 11.966667f)}), doRotationRepeat(6)}));

    float delay = 0.3f;
    for (auto [letter, x] :
         {Letter{'s', 378}, {'u', 476}, {'c', 568}, {'c', 657}, {'e', 746}, {'s', 837}, {'s', 929}}) {
        Sprite* stamp =
            drawLight(this, formatted("itemUp_txt_s_%c.png", letter), {.at = {x, wordY}, .z = 6, .scale = 1.8f});
        // Each letter drops from 1.8 to 0.8 and settles at 1. With 0.15 seconds between them, the
        // seventh starts at 1.2.
        runAfter(delay, stamp, {act::setOpacity(255), scaleTo(0.1f, 0.8f), scaleTo(0.05f, 1)});
        delay += 0.15f;
    }

    Sprite* box = drawItemBox(this, item_, middle, 3);
    // Children take on the scale of the box, so it is divided out. A box picture 160 wide is
    // scaled by 1.5, and 1.61 / 1.5 gives about 1.07.
    float ownSize = boxScale / box->scale().x;
    Sprite* frame = drawSprite(box, "gang_card_line.png", {.z = -1, .scale = ownSize});
    drawStarAround(box);
    // Two rounds of the same light: flashes at 0.7 and 1.7 seconds, sparks at 0.9 and 1.8. The
    // second sparks are turned by 100 degrees so that they do not look alike.
    for (float k : {0.0f, 1.0f}) {
        drawEdgeFlash(box, ownSize, 0.7f + k);
        Sprite* sparks = drawLight(frame, "gang_circle_particle.png",
                                   {.at = frame->contentSize().middle() + Vec2{15, 0},
                                    .z = -1,
                                    .scale = 0,
                                    .rotation = 100 * k,
                                    .opacity = 255});
        runAfter(0.9f + 0.9f * k, sparks,
                 {together({ease(Ease::In, scaleTo(0.7f, 1), 0.8f), fadeOut(0.7f)}), removeSelf()});
    }
}

void UpgradeShow::doBackKey() {
    // During the merging the key does nothing. Only the skip button shortens that part.
    if (upgradeResultShown_) endItemUpgradeEffect();
}

void UpgradeShow::endItemUpgradeEffect() {
    // The show leaves first, and only then does the office carry on. The button and the back key
    // share this way out.
    leave();
    Office::endItemUpgradeEffect();
}
