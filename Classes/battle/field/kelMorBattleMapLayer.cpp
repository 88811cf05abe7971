/*
 * Builds the battlefield from the pictures of one map and scrolls, zooms, tints and shakes it. The
 * x of `fieldNode` is the scroll: 0 at the left end and negative further on. Scrolling first sets
 * that x within the limits of `clampScroll`; `setMapLayer` then derives the other layers' places
 * from it and lets the strips repeat their pictures. Until `setMapWidth` has given a width, the
 * limits hold the scroll at 0. Pictures that take part in colour changes are gathered in
 * `tintSprites_` while they are drawn.
 */
#include "Classes/battle/field/kelMorBattleMapLayer.h"

#include "Classes/Shake/Shake.h"
#include "Classes/battle/BattleTypes.h"
#include "Classes/battle/field/MapLooks.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/effects/CParticleEffectGenerator.h"
#include "engine/base/Log.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr std::array sheetPatterns{"WarMap%02d.plist", "WarMap%02d-2.plist", "WarMap%02d-3.plist"};
/// The strongest shake moves the map by so much, and must not show where the sky ends.
constexpr int shakeMargin = 25;
// The margin counts twice in the width, for left and right, but once in the height, because only
// the top edge of the sky could show.
constexpr Size skySize{Width + 2 * shakeMargin, 490 + shakeMargin};
constexpr float smallestZoom = 0.9f;
constexpr float largestZoom = 2;
constexpr std::string_view followKey = "updateMap";

RefPtr<Node> addLayer(Node* parent, int z, Vec2 anchor) {
    auto layer = Layer::create();
    layer->setAnchor(anchor);
    parent->addChild(layer, z);
    return layer;
}

void setX(Node* node, float x) { node->setPosition(x, node->position().y); }

}  // namespace

// ---- Building it

RefPtr<kelMorBattleMapLayer> kelMorBattleMapLayer::create() {
    return makeWith<kelMorBattleMapLayer>(&kelMorBattleMapLayer::initBattleMap);
}

kelMorBattleMapLayer::kelMorBattleMapLayer() = default;
kelMorBattleMapLayer::~kelMorBattleMapLayer() = default;

bool kelMorBattleMapLayer::initBattleMap() {
    setAnchor({0.5f, 0.1f});
    mapNo = battleMapNumber();
    logLine("MAP load num = %d", mapNo);
    // All maps call their pictures alike, and the sheet that was loaded last wins.
    for (const char* pattern : sheetPatterns) {
        Pictures::removeSheet(formatted(pattern, mapNo));
        addPlistCache(formatted(pattern, mapNo));
    }

    const MapLook& look = mapLookOf(mapNo);
    drawSky(look);
    drawSprite(this, "ui_black_floor.png", {.x = MidX, .y = 44, .z = 2});
    // Anchored at its left edge, the field keeps its left end in place when it is scaled. So a
    // field x appears at x * zoom plus the scroll, on which the camera arithmetic depends.
    fieldNode = addLayer(this, 1, {0, 0.5f});
    fieldNode->setScale(zoom);
    frontLayer = addLayer(this, 2, {0.5f, 0});
    thirdLayer = addLayer(this, 0, {0.5f, 0});
    secondLayer = addLayer(this, 0, {0.5f, 0});
    drawBackLayer(look);
    drawBattleMap(look);
    return true;
}

void kelMorBattleMapLayer::releaseMap() {
    for (const char* pattern : sheetPatterns) removePlistCache(formatted(pattern, mapNo));
    logLine("MAP release num = %d", mapNo);
}

void kelMorBattleMapLayer::drawSky(const MapLook& look) {
    auto sky = GradientLayer::create(Color4(look.skyTop), Color4(look.skyBottom), {0, -1}, skySize);
    sky->setPosition(-shakeMargin, Height + shakeMargin - skySize.height);
    addChild(sky, 0, "Sky");
    if (!look.skyPicture.empty()) {
        Sprite* picture = drawSprite(sky, look.skyPicture);
        // Only the width is stretched. The lower limit of 1 avoids a division by zero for a
        // picture without width.
        picture->setScale(skySize.width / std::max(picture->width(), 1.0f), 1);
    }
    // The cover lies above the sky picture and stays hidden until a flash or a colour needs it.
    skyCover_ = ColorLayer::create(black, skySize);
    skyCover_->setVisible(false);
    sky->addChild(skyCover_, 1);
}

// Each picture starts where the last one ended, less the overlap that closes the seam. Three
// pictures of width 100 with an overlap of 1 stand at 0, 99 and 198, and the strip is 297 wide.
// That width is also the distance by which `follow` moves a picture.
kelMorBattleMapLayer::Strip kelMorBattleMapLayer::drawStrip(Node* layer, const std::vector<std::string>& pictures,
                                                            float y, float overlap) {
    Strip strip;
    for (const std::string& name : pictures) {
        Sprite* picture = drawSprite(layer, name, {.x = strip.width, .y = y, .anchor = {0, 0}});
        strip.width += std::max(picture->width() - overlap, 0.0f);
        strip.pictures.emplace_back(picture);
        tintSprites_.emplace_back(picture);
    }
    return strip;
}

void kelMorBattleMapLayer::drawBackLayer(const MapLook& look) {
    front_ = drawStrip(frontLayer, std::vector<std::string>(3, "s_front.png"), 0, 1);
    thirdWidth_ = drawStrip(thirdLayer, {"s_third_01.png", "s_third_02.png"}, 260, 0).width;
    second_ = drawStrip(secondLayer, {"s_second_01.png", "s_second_02.png", "s_second_03.png"}, 280, 1);

    if (!look.light.empty())
        tintSprites_.emplace_back(drawSprite(thirdLayer, look.light, {.x = 900, .y = 570, .z = -2}));
    for (int i = 0; const std::string& name : look.landmarks)
        tintSprites_.emplace_back(drawSprite(secondLayer, name, {.x = 520 + 1100 * i++, .y = 440}));
    for (int i = 0; const std::string& name : look.clouds) {
        Sprite* cloud = drawSprite(thirdLayer, name, {.x = 260 + 520 * i, .y = 590 - 45 * (i % 2), .z = -1});
        constexpr Vec2 drift{900, 0};
        bool isQuick = ++i == 3;
        // The start position is read now, before the cloud drifts, so each round begins at the
        // same place. `i` has already been raised, so the third cloud is the quick one.
        cloud->run(
            act::forever(act::sequence({act::moveBy(isQuick ? 50 : 120, drift), act::place(cloud->position())})));
        tintSprites_.emplace_back(cloud);
    }
}

void kelMorBattleMapLayer::drawBattleMap(const MapLook& look) {
    near_ = drawStrip(addLayer(fieldNode, 0, {0, 0.5f}), look.near, 256, 0);
    ground_ = drawStrip(addLayer(fieldNode, 0, {0, 0.5f}), std::vector<std::string>(8, "w_tile.png"), 0, 0);
}

void kelMorBattleMapLayer::setMapWidth(int width) {
    mapWidth = width;
    // An empty drag moves nothing by itself, but it brings the scroll within the new limits and
    // puts the layers in their places.
    doMoveMapLayer({});
}

// ---- Camera

void kelMorBattleMapLayer::Strip::follow(float scroll) {
    // An empty strip would otherwise divide by zero.
    if (width <= 0) return;
    for (Sprite* picture : pictures) {
        float x = picture->position().x;
        // Finds the first repetition whose right edge isn't left of the scroll. In a strip 300
        // wide, a picture 100 wide at 0 goes to 300 once the scroll is 150, since 50 / 300 rounds
        // up to 1. Back at scroll 50, -350 / 300 rounds up to -1 and it returns to 0. Large jumps
        // are covered too, as several rounds are made at once.
        float rounds = std::ceil((scroll - x - picture->width()) / width);
        if (rounds != 0) setX(picture, x + rounds * width);
    }
}

void kelMorBattleMapLayer::setMapLayer() {
    float x = fieldNode->position().x;
    // How many times slower than the field the farthest layer moves, in whole numbers. On a map of
    // 2560, a strip 600 wider than the screen gives 4, a quarter of the speed. A strip that is no
    // wider than the screen gives 0, and the layer then stays where it is.
    int thirdRatio = thirdWidth_ > Width ? mapWidth / static_cast<int>(thirdWidth_ - Width + 0.5f) : 0;
    if (thirdRatio > 0) setX(thirdLayer, x / static_cast<float>(thirdRatio));
    setX(secondLayer, x / 2);
    setX(frontLayer, x * 2);
    // A strip needs the screen's left edge in its own layer's coordinates, which is the layer's
    // offset with the sign turned round.
    second_.follow(-x / 2);
    front_.follow(-x * 2);
    // These two strips are children of the scaled field, so the scroll has to be turned back into
    // field units.
    ground_.follow(-x / zoom);
    near_.follow(-x / zoom);
}

float kelMorBattleMapLayer::clampScroll(float x) const {
    float farthest = std::trunc(static_cast<float>(mapWidth) * zoom - Width);
    // The outer minimum comes last, so a map narrower than the screen stays at 0 instead of being
    // pushed to the right.
    return std::min(std::max(x, -farthest), 0.0f);
}

void kelMorBattleMapLayer::doMoveMap(Vec2 target, int slowness) {
    if (fieldNode->isActing()) return;
    // The scroll, as a positive number of screen units, at which the target would be in the
    // middle.
    auto wanted = static_cast<int>((std::abs(target.x) - std::trunc(MidX / zoom)) * zoom);
    auto scroll = static_cast<int>(std::abs(fieldNode->position().x));
    int way = wanted - scroll;
    // With a slowness of 16, a way of 160 moves 10. A way of 10 would be rounded to 0 and the
    // camera would never arrive, so short ways are covered one unit at a time.
    scroll += std::abs(way) > slowness ? way / slowness : std::clamp(way, -1, 1);
    setX(fieldNode, clampScroll(static_cast<float>(-scroll)));
    setMapLayer();
}

void kelMorBattleMapLayer::doMoveMapLayer(Vec2 delta) {
    setX(fieldNode, clampScroll(fieldNode->position().x - delta.x));
    setMapLayer();
}

void kelMorBattleMapLayer::setMapFocus(Vec2 position, float seconds) {
    fieldNode->stopAllActions();
    // The glide moves `fieldNode` alone; the other layers are brought along by this until
    // `stopMapLayer` ends it.
    schedule(followKey, 0, {this, &kelMorBattleMapLayer::setMapLayer});
    fieldNode->run(
        act::sequence({act::ease(Ease::ExponentialOut, act::moveTo(seconds, {clampScroll(position.x), position.y})),
                       act::call(this, &kelMorBattleMapLayer::stopMapLayer)}));
}

// Also the last step of a glide that runs to its end. The layers are placed once more, to match
// where the field came to rest.
void kelMorBattleMapLayer::stopMapLayer() {
    fieldNode->stopAllActions();
    unschedule(followKey);
    setMapLayer();
}

void kelMorBattleMapLayer::doZoomMap(float before, float now) {
    // One call changes the zoom by 0.1 at most, which a difference of 50 already reaches.
    zoom = std::clamp(zoom + std::clamp((before - now) / 500, -0.1f, 0.1f), smallestZoom, largestZoom);
    fieldNode->setScale(zoom);
}

// ---- Flashes and shakes

void kelMorBattleMapLayer::setBGMapWhite() {
    // An earlier `setBGMapColor` may have left another colour on the cover.
    skyCover_->setColor({0, 0, 0});
    skyCover_->setVisible(true);
    auto flash = ColorLayer::create(white, skySize);
    skyCover_->addChild(flash);
    flash->run(act::sequence({act::fadeOut(0.1f), act::removeSelf()}));
}

void kelMorBattleMapLayer::setBGMapColor(Color3 color) {
    for (Sprite* picture : tintSprites_) picture->setColor(color);
    // The sky isn't among the tinted pictures, so the cover shows the colour in its stead. The
    // default colour hides the cover again.
    skyCover_->setColor(color);
    skyCover_->setVisible(color != Color3{});
}

void kelMorBattleMapLayer::setAfterWave(int strengthX, int strengthY, float seconds, float delay) {
    // A shake goes back to where it began, which may have been in the middle of another one.
    run(act::sequence({act::wait(delay),
                       Shake::actionWithDuration(seconds, static_cast<float>(strengthX), static_cast<float>(strengthY)),
                       act::place({})}));
}

void kelMorBattleMapLayer::setActBomb(Vec2 point) {
    RefPtr<Node> bang = CParticleEffectGenerator::getBigBangEffectEmitter();
    bang->setPosition(point + Vec2{0, 30});
    // As a child of the field, the explosion scrolls and zooms with the ground.
    fieldNode->addChild(bang, BattleZ::Front);
    bang->run(act::sequence({act::wait(5), act::removeSelf()}));
}
