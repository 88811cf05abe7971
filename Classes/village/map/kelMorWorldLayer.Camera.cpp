/*
 * Moves and zooms the map by changing the position and scale of its node. The player's drags and
 * pinches act at once and may leave the map beyond its limits; RevisionBackGround then glides it
 * back, carrying on the last drag. MoveFouces and doActMoveEndWar are glides of the map's own.
 * zoom_ is the zoom the map settles at, while the node's scale may still be on its way there.
 */
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/common/drawing/Place.h"
#include "Classes/village/map/BuildingPlacement.h"
#include "Classes/village/map/CWorldMap.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Menu.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr Vec2 screenMiddle{MidX, MidY};
constexpr float nearestZoom = 1.2f;
constexpr float wideZoom = 0.7f;

Size mapSize() {
    const CWorldMap& grid = *CWorldMap::getInstance();
    return {static_cast<float>(grid.mapWidth()), static_cast<float>(grid.mapHeight())};
}

/// By how much the map is larger than the screen; negative where it is smaller.
Vec2 scrollLimits(float zoom) {
    return {std::trunc(zoom * mapSize().width - Width), std::trunc(zoom * mapSize().height - Height)};
}

Vec2 withinLimits(Vec2 position, float zoom) {
    auto within = [](float value, float limit) {
        // A map 300 points larger than the screen may stand from -300 to 0; one 100 points smaller
        // may stand from 0 to 100.
        return std::clamp(value, std::min(-limit, 0.f), std::max(-limit, 0.f));
    };
    Vec2 limits = scrollLimits(zoom);
    return {within(position.x, limits.x), within(position.y, limits.y)};
}

act::TimedPtr gliding(TimedAction* action) { return act::ease(Ease::ExponentialOut, action); }

}  // namespace

void kelMorWorldLayer::setZoom(float zoom) {
    zoom_ = zoom;
    // The inverse scale cancels the zoom: at 0.5 the menu gets 2.
    if (Menu* menu = placement_->menu()) menu->setScale(1 / zoom);
}

// Uses the scale of the node and not zoom_, so the result is right in the middle of a glide too.
// With position -100 and scale 0.5, screen point 400 is map point 1000.
Vec2 kelMorWorldLayer::screenToMap(Vec2 point) const { return (point - position()) / scale().x; }
Vec2 kelMorWorldLayer::mapToScreen(Vec2 place) const { return place * scale().x + position(); }

Vec2 kelMorWorldLayer::middleOfLimits() const {
    Vec2 limits = scrollLimits(zoom_);
    return {-std::trunc(limits.x / 2), -std::trunc(limits.y / 2)};
}

// ---- Movements of its own

void kelMorWorldLayer::MoveFouces(Vec2 cell, Zoom zoom, float seconds) {
    float scale = zoom == Zoom::Keep ? zoom_ : wideZoom;
    Vec2 target = screenMiddle - CWorldMap::getInstance()->GetMapToPOS(cell) * scale + fling();
    stopAllActions();
    run(gliding(act::scaleTo(seconds, scale)));
    run(gliding(act::moveTo(seconds, withinLimits(target, scale))));
}

void kelMorWorldLayer::doActMoveEndWar() {
    constexpr float firstScale = 2;
    constexpr float seconds = 2;
    stopAllActions();
    // Set before the glide is made, because middleOfLimits reckons with zoom_.
    setZoom(usualZoom);
    setScale(firstScale);
    setPosition(-std::trunc(scrollLimits(firstScale).x / 4), -2.5f * mapSize().height);
    run(gliding(act::scaleTo(seconds, usualZoom)));
    run(gliding(act::moveTo(seconds, middleOfLimits())));
}

// ---- Under the player's fingers

void kelMorWorldLayer::dragBy(Vec2 step) {
    stopAllActions();
    Vec2 wanted = position() + step;
    // Downwards y has no limit here; RevisionBackGround brings it back.
    setPosition(withinLimits(wanted, zoom_).x, std::min(wanted.y, 0.0f));
    lastDragStep_ = step;
    sinceDrag_ = 0;
}

void kelMorWorldLayer::scrollBy(Vec2 step) { setPosition(withinLimits(position() + step, zoom_)); }

void kelMorWorldLayer::ZoomBackGround(float distance, float previousDistance) {
    constexpr float pointsForAllZoom = 500;
    constexpr float largestStep = 0.3f;
    // Spreading the fingers by 100 points adds 0.2; 500 points would add 1 and are cut to 0.3.
    float step = std::clamp((distance - previousDistance) / pointsForAllZoom, -largestStep, largestStep);
    float zoom = step < 0 ? zoom_ + step : std::min(zoom_ + step, nearestZoom);
    float leastOverhang = placement_->isPlacing() ? 50 : 20;
    // A step that would leave the map hardly wider than the screen is dropped whole, not
    // shortened.
    if (step < 0 && scrollLimits(zoom).x < leastOverhang) return;

    // Taken before the scale changes, so that the same place of the map stays in the middle of the
    // screen.
    Vec2 focus = screenToMap(screenMiddle);
    setZoom(zoom);
    setScale(zoom);
    setPosition(screenMiddle - focus * zoom);
}

/// How far the map flies on when the finger left it in motion.
Vec2 kelMorWorldLayer::fling() const {
    // A finger that rested for a tenth of a second gives no swing. Otherwise the last step is
    // multiplied by the whole number of screens the map measures: 2.7 screens and a step of 10
    // give 20.
    if (sinceDrag_ >= 0.1f) return {};
    return {std::trunc(std::trunc(mapSize().width / Width) * lastDragStep_.x),
            std::trunc(std::trunc(mapSize().height / Height) * lastDragStep_.y)};
}

void kelMorWorldLayer::RevisionBackGround() {
    Vec2 target = withinLimits(position() + fling(), zoom_);
    stopAllActions();
    setScale(zoom_);
    // The time grows with the way: 80 points take 0.8 seconds, and 1000 points take no more than
    // 1.5.
    run(gliding(act::moveTo(std::clamp(target.distance(position()) / 100, 0.5f, 1.5f), target)));
}
