/*
 * Turns touches into what happens on the map: dragging, zooming, taps, and carrying villagers or
 * buildings. The listener's events keep fingers_ up to date and hand over to press, drag, pinch
 * and release; a timer started in press calls doTouchPressed for a long press. A finger that stays
 * in its first cell ends as a tap in checkTouch. lastPoint_ and pinchDistance_ hold the values of
 * the previous event, from which the next steps are reckoned, so they are set anew whenever the
 * number of fingers changes.
 */
#include "Classes/village/map/MapGestures.h"

#include "Classes/common/drawing/Touching.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/map/BuildingPlacement.h"
#include "Classes/village/map/VillagerCarrier.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/panels/kelMorInfoLayer.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/data/Format.h"
#include "engine/draw/Window.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Events.h"

#include <algorithm>

// A third finger is remembered but moves nothing, as drag wants exactly one and pinch exactly two.
static constexpr size_t mostFingers = 3;
static constexpr std::string_view longPress = "doTouchPressed";
static constexpr float secondsToLiftBuilding = 0.5f;
static constexpr float secondsToLiftVillager = 0.2f;
static constexpr int gateSound = 5;

// Transparent parts of a picture let the touch through.
static bool isPictureAt(const Sprite& sprite, Vec2 finger) { return sprite.alphaAt(sprite.fromWorld(finger)) > 0; }
static Vec2 cellAt(Vec2 point) { return CWorldMap::getInstance()->GetPosToMAP(point); }

MapGestures::MapGestures(kelMorWorldLayer* map) : map_(map), listener_(map->addAllTouchesListener()) {
    listener_->began = {this, &MapGestures::began};
    listener_->moved = {this, &MapGestures::moved};
    listener_->ended = {this, &MapGestures::ended};
    listener_->cancelled = {this, &MapGestures::cancel};
    Events::listen(Window::wheelTurned, this, &MapGestures::turnWheel);
}

MapGestures::~MapGestures() = default;

void MapGestures::restart() {
    // The carrier comes first, because cancel calls letGo on it.
    carrier_ = make<VillagerCarrier>(map_);
    cancel();
}

bool MapGestures::isEnabled() const { return listener_ && listener_->enabled; }

void MapGestures::setEnabled(bool enabled) {
    if (listener_) listener_->enabled = enabled;
    if (!enabled) cancel();  // nobody will tell when these fingers leave
}

// Forgets all fingers without treating them as lifted: no tap follows, and later events of these
// fingers are passed over because fingerOf no longer finds them.
void MapGestures::cancel() {
    map_->unschedule(longPress);
    unpress();
    carrier_->letGo();
    fingers_.clear();
    moved_ = dragsBuilding_ = false;
}

CUnitManager* MapGestures::heldVillager() const { return carrier_->held(); }

// ---- Fingers

bool MapGestures::isHeard() {
    // While the tutorial runs the map takes no gestures. cancel also ends one that had begun
    // before.
    if (!map_->game().tutorialInfo->isRunning) return true;
    cancel();
    return false;
}

// Points into fingers_, so the result holds only until a finger is added or erased.
MapGestures::Finger* MapGestures::fingerOf(const Touch& touch) {
    auto found = std::ranges::find(fingers_, touch.id(), &Finger::id);
    return found == fingers_.end() ? nullptr : &*found;
}

void MapGestures::began(const Touches& touches) {
    if (!isHeard()) return;
    map_->setZoom(map_->scale().x);  // the camera may be on its way
    for (const Touch* touch : touches) {
        if (fingerOf(*touch)) cancel();  // it was lifted while another scene covered the village
        if (fingers_.size() == mostFingers) return;
        fingers_.push_back({touch->id(), touch->position()});
    }
    // Two fingers that arrive in the same event skip press and begin as a pinch.
    if (fingers_.size() == 1) press(fingers_[0].place);
    if (fingers_.size() != 2) return;
    // The second finger ends whatever the first was about to do. Middle and distance are measured
    // now, so the first pinch step starts from zero.
    map_->unschedule(longPress);
    unpress();
    lastPoint_ = fingers_[0].place.lerp(fingers_[1].place, 0.5f);
    pinchDistance_ = fingers_[0].place.distance(fingers_[1].place);
    // Keeps the last finger of a pinch from counting as a tap when it is lifted.
    moved_ = true;
}

void MapGestures::moved(const Touches& touches) {
    if (!isHeard()) return;
    for (const Touch* touch : touches) {
        Finger* finger = fingerOf(*touch);
        // A finger beyond the third, or one from before a cancel, isn't in the list.
        if (!finger) continue;
        finger->place = touch->position();
        if (fingers_.size() == 1) drag(finger->place);
        if (fingers_.size() == 2) pinch();
    }
}

void MapGestures::ended(const Touches& touches) {
    if (!isHeard()) return;
    map_->unschedule(longPress);
    for (const Touch* touch : touches) {
        if (!fingerOf(*touch)) continue;
        std::erase_if(fingers_, [&](const Finger& finger) { return finger.id == touch->id(); });
        // Only the last finger to leave releases the gesture. If a villager is held while others
        // remain, he is set down at lastPoint_.
        if (fingers_.empty())
            release(touch->position());
        else if (carrier_->held())
            carrier_->SetMoveEndUNIT(lastPoint_);
        else
            map_->RevisionBackGround();
    }
    dragsBuilding_ = false;
    if (fingers_.empty()) return;
    // With one finger left, front and back are the same and the middle is that finger itself.
    // Without this the map would jump by the way from the old middle to it.
    lastPoint_ = fingers_.front().place.lerp(fingers_.back().place, 0.5f);
    pinchDistance_ = fingers_.front().place.distance(fingers_.back().place);
}

// ---- Gestures

void MapGestures::press(Vec2 finger) {
    lastPoint_ = finger;
    firstCell_ = cellAt(finger);
    moved_ = false;
    // On a visit or in a burnt village nothing is selected and no long press starts; only dragging
    // and zooming remain.
    if (map_->game().isVisiting || map_->isBurnt()) return;
    // While a building is being placed a finger can only drag it or the map, so nothing else gets
    // selected.
    if (map_->placement().isPlacing()) {
        dragsBuilding_ = isTouchPoint(map_->placement().building(), map_->screenToMap(finger));
        return;
    }

    // A villager goes before a building, and a building before the gate.
    CUnitManager* villager = isTouchUnit(finger);
    if (villager)
        carrier_->take(villager);
    else if ((pressed_ = selectBuildingAt(finger)))
        pressed_->SetColor(pressedGray);
    else
        isTouchWall(finger);
    // Started even when nothing was hit, since doTouchPressed looks again when the time is up.
    map_->scheduleOnce(longPress, villager ? secondsToLiftVillager : secondsToLiftBuilding,
                       {this, &MapGestures::doTouchPressed});
}

void MapGestures::unpress() {
    if (pressed_) pressed_->SetColor({});
    pressed_ = nullptr;
}

void MapGestures::drag(Vec2 finger) {
    Vec2 step = finger - std::exchange(lastPoint_, finger);
    // Movement within the first cell still counts as a tap, which forgives an unsteady finger.
    if (!moved_ && cellAt(finger) != firstCell_) {
        moved_ = true;
        map_->unschedule(longPress);
        // The finger has left the pressed building, so its selection is dropped along with the
        // grey.
        if (pressed_) map_->game().selectedObject = -1;
        unpress();
    }
    if (carrier_->held()) {
        if (moved_) carrier_->carryTo(finger);
    } else if (dragsBuilding_) {
        if (moved_) map_->placement().SetMoveBuilding(finger);
    } else {
        map_->dragBy(step);
    }
}

void MapGestures::pinch() {
    Vec2 middle = fingers_[0].place.lerp(fingers_[1].place, 0.5f);
    float distance = fingers_[0].place.distance(fingers_[1].place);
    // The map follows the middle between the fingers and is then zoomed by their distance. Both
    // old values are replaced in the same step, so the next event continues from here.
    map_->dragBy(middle - std::exchange(lastPoint_, middle));
    map_->ZoomBackGround(distance, std::exchange(pinchDistance_, distance));
}

/// A mouse has no second finger.
void MapGestures::turnWheel(const Value& notches) {
    constexpr float pinchOfANotch = 25;
    // The wheel is ignored while a finger is down, as zooming would disturb its gesture.
    if (!isEnabled() || !map_->isRunning() || !map_->isVisible() || !fingers_.empty() || !isHeard()) return;
    map_->setZoom(map_->scale().x);  // the camera may be on its way
    // Passes the wheel off as a pinch: two notches arrive as a new distance of 50 against an old
    // one of 0.
    map_->ZoomBackGround(pinchOfANotch * notches.toFloat(), 0);
    map_->scrollBy({});  // no ground is missing at the edges meanwhile
    map_->RevisionBackGround();
}

void MapGestures::doTouchPressed() {
    unpress();
    // A villager may have walked under the finger since press looked.
    if (!carrier_->held())
        if (CUnitManager* passer = isTouchUnit(lastPoint_)) carrier_->take(passer);
    if (carrier_->held()) return carrier_->pickUp();
    if (!selectBuildingAt(lastPoint_)) return;
    // SetMoveBuild lifts whatever is selected, which selectBuildingAt has just set.
    dragsBuilding_ = map_->placement().SetMoveBuild();
    // When the building can't be lifted, the finger is forgotten, so letting go doesn't open a
    // panel as a tap would.
    if (!dragsBuilding_) cancel();
}

void MapGestures::release(Vec2 finger) {
    unpress();
    if (carrier_->held()) return carrier_->SetMoveEndUNIT(finger);
    // Asked before anything else happens: as long as a building is in hand, a lifted finger drops
    // it and never taps another.
    bool isPlacing = map_->placement().isPlacing();
    if (moved_ || isPlacing) map_->RevisionBackGround();
    if (isPlacing)
        map_->placement().SetMoveBuildingEnd(finger);
    else if (!moved_ && !map_->game().isVisiting && !map_->isBurnt())
        checkTouch(finger);
}

// ---- Taps

void MapGestures::checkTouch(Vec2 finger) {
    if (CObjectManager* building = selectBuildingAt(finger)) return tapBuilding(building, finger);
    kelMorInfoLayer* info = map_->game().infoLayer;
    // A tap beside all buildings closes an open panel, and may still hit the gate.
    if (info->shownBuilding() >= 0) info->closeAction();
    tapGate(finger);
}

/// The player's level that a building waits for before it can be used.
static int levelToOpen(const CObjectManager& building) {
    // Buildings that don't refuse taps give 0, which the comparison in tapBuilding lets pass.
    bool waits = building.type().beforeItsLevel == BeforeItsLevel::RefusesTaps;
    return waits ? building.staticData["ActiveLevel"].toInt() : 0;
}

void MapGestures::tapBuilding(CObjectManager* building, Vec2 finger) {
    CGlobalData& game = map_->game();
    // The order of the cases matters: a locked building ignores everything, a rising one shows
    // only its progress, and one waiting for a level refuses before guide, harvest or panel get a
    // turn.
    if (building->isTapLocked) return;
    if (building->isRising()) return tapRisingBuilding(*building);
    if (int level = levelToOpen(*building); level > game.GetLevel()) {
        game.PlayEffect(Effect::Refused);
        return game.NoticeMessage(formatted(localizable("CGlobalData_030"), level));
    }
    if (map_->startGuide(building)) return;

    if (building->product < 1) return tapOrnament(building);
    if (building->objState == ObjectState::ReadyToStart) {
        building->CompleteEND();
        game.selectedObject = -1;
    } else if (togglePanel()) {
        tapGate(finger);
    }
}

void MapGestures::tapRisingBuilding(const CObjectManager& building) {
    if (building.record.runTime < 1) return;
    kelMorInfoLayer* info = map_->game().infoLayer;
    // A second tap closes the work bar that the first one opened.
    if (info->openingKind == InfoKind::WorkBar && info->shownBuilding() >= 0) {
        info->openingKind = InfoKind::None;
        return info->closeAction();
    }
    map_->game().PushStatus(VillageStatus::BuildingWorkBar);
    setEnabled(false);
}

/// A building that produces nothing.
void MapGestures::tapOrnament(CObjectManager* building) {
    CGlobalData& game = map_->game();
    // A waiting reward comes before everything else. A mystery with a worker plays its sound and
    // then shows the panel, while one with a helpKey returns before it.
    if (building->isMystery) {
        if (building->hasRitualReward()) return building->RewardEvent();
        if (building->workerIndex >= 0)
            game.PlayEffectEvent(building->objectId());
        else if (building->record.helpKey != 0)
            return building->record.helpStarted ? game.PushStatus(VillageStatus::BuildingBar) : building->doMYSHelped();
    }
    togglePanel();
}

/// True when it opens.
bool MapGestures::togglePanel() {
    CGlobalData& game = map_->game();
    // Relies on selectedObject being the building just tapped, so selectBuildingAt must have run
    // before.
    if (game.infoLayer->shownBuilding() == game.selectedObject) {
        game.infoLayer->closeAction();
        return false;
    }
    game.PushStatus(VillageStatus::BuildingBar);
    setEnabled(false);
    return true;
}

void MapGestures::tapGate(Vec2 finger) {
    if (!isTouchWall(finger)) return;
    map_->game().PlayEffect(gateSound);
    map_->game().PushStatus(VillageStatus::CastleGate);
}

// ---- What lies under a finger

CObjectManager* MapGestures::selectBuildingAt(Vec2 finger) {
    CObjectManager* building = map_->isTouchBuilding(finger);
    // Written whether or not a building was hit, so an earlier selection doesn't outlast the
    // touch.
    map_->game().selectedObject = map_->game().buildings.positionOf(building);
    return building;
}

/// A building before him takes the touch where its picture does. His own outline doesn't matter: he is small.
CUnitManager* MapGestures::isTouchUnit(Vec2 finger) {
    CGlobalData& game = map_->game();
    // Asks the map directly instead of selectBuildingAt, which would change the selected building
    // as a side effect.
    const CObjectManager* building = map_->isTouchBuilding(finger);
    auto touched = std::ranges::find_if(game.villagers, [&](const CUnitManager* villager) {
        // The villager in flight is passed over. A building hides one only if it is drawn above
        // him and its picture isn't transparent at the finger. Among several, the first in the
        // list wins.
        return villager->isVisible() && villager != carrier_->flying() &&
               isTouchPoint(villager, map_->screenToMap(finger)) &&
               !(building && building->zOrder() > villager->zOrder() && isPictureAt(*building, finger));
    });
    game.selectedUnit = touched == game.villagers.end() ? -1 : static_cast<int>(touched - game.villagers.begin());
    return game.GetSelectedUnit();
}

/// The gate flashes when it is hit.
bool MapGestures::isTouchWall(Vec2 finger) {
    Sprite* gate = map_->gate;
    if (!gate || !isPictureAt(*gate, finger)) return false;
    // A second hit during the flash starts it afresh instead of mixing two tints; the last step
    // restores the plain colour. press calls this for the flash alone, tapGate for the answer.
    gate->stopAllActions();
    gate->setColor(pressedGray);
    gate->run(act::sequence({act::tintTo(0.15f, {}), act::tintTo(0.1f, {128, 128, 128}), act::tintTo(0, {})}));
    return true;
}
