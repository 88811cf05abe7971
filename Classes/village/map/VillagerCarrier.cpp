/*
 * Carries a villager under the finger and decides what becomes of him when he is dropped. take
 * remembers him, carryTo picks him up and moves him, and SetMoveEndUNIT or letGo ends the holding
 * through endHolding. A drop far outside the village starts a chain of timed calls instead:
 * SetDropUNIT, FlyFinished, UFOReachEnd, UFOFinished. held_ and flying_ are separate, so one
 * villager can be carried while another is in the air, but there is only one UFO and therefore one
 * flight at a time.
 */
#include "Classes/village/map/VillagerCarrier.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/base/Random.h"
#include "engine/scene/Actions.h"

#include <algorithm>

namespace {

constexpr std::string_view edgeScrolling = "doMoveUnit";
constexpr float flightSeconds = 2;

namespace Sound {
enum : int { ManLifted = 49, WomanLifted = 50, Ufo = 54, Landing = 55 };
}

CWorldMap& grid() { return *CWorldMap::getInstance(); }

/// The nearest cell that lies at most so many cells around the village.
Vec2 nearVillage(Vec2 cell, int margin) {
    auto first = static_cast<float>(grid().origin() - margin);
    auto last = static_cast<float>(grid().origin() + grid().mapSize() + margin);
    return {std::clamp(cell.x, first, last), std::clamp(cell.y, first, last)};
}

bool waitsForRitual(const CObjectManager& building) {
    return building.isMystery && building.workerIndex < 0 && building.record.helpKey == 0;
}

Vec2 randomPoint(int width, int height) {
    return {static_cast<float>(Random::below(width)), static_cast<float>(Random::below(height))};
}

// The height of the map is added to y, so the point lies 0 to 499 points beyond its upper edge.
Vec2 aboveTheMap() { return randomPoint(grid().mapWidth(), 500) + Vec2{0, static_cast<float>(grid().mapHeight())}; }

act::TimedPtr flightTo(Vec2 place) {
    Vec2 firstBend = randomPoint(Width, Height);
    return act::curveTo(flightSeconds, firstBend, randomPoint(Width, Height), place);
}

}  // namespace

VillagerCarrier::VillagerCarrier(kelMorWorldLayer* map) : map_(map) {
    ufo_ = drawSprite(map, "ufo_ani_01.png", {.name = "Ufo", .z = MapZ::Menu, .anchor = Anchor::bottom});
    ufo_->setVisible(false);
}

// ---- In the player's hand

void VillagerCarrier::take(CUnitManager* villager) {
    held_ = villager;
    isPickedUp_ = false;
}

void VillagerCarrier::pickUp() {
    // carryTo comes here with every movement of the finger; the exchange lets the sound, the
    // animation and the larger scale happen once for each holding.
    if (std::exchange(isPickedUp_, true)) return;
    map_->game().PlayEffect(held_->record.kind != 0 ? Sound::WomanLifted : Sound::ManLifted);
    held_->changeAni(CUnitManager::Ani::Struggle);
    held_->setScale(1.5f);
}

void VillagerCarrier::carryTo(Vec2 finger) {
    finger_ = finger;
    pickUp();
    SetMoveUNIT();
    isUnitMove();
}

void VillagerCarrier::SetMoveUNIT() {
    if (!held_) return;
    held_->setPosition(map_->screenToMap(finger_));
    // A villager who has a workplace is offered no building, so nothing lights up under him.
    CObjectManager* below = held_->workplace() ? nullptr : map_->isTouchBuilding(finger_);
    bool invites = below && below->objState != ObjectState::Constructing &&
                   (below->objState == ObjectState::Upgrading || waitsForRitual(*below));
    highlight(invites ? below : nullptr);
}

void VillagerCarrier::highlight(CObjectManager* building) {
    if (building == dropTarget_) return;
    if (dropTarget_) dropTarget_->SetColor({});
    dropTarget_ = building;
    if (building) building->SetColor(pressedGray);
}

void VillagerCarrier::isUnitMove() {
    // The map moves against the finger: at x = 50 the step is +16, which slides the map to the
    // right and uncovers what lies to the left. Between the margins the step is 0, and with both
    // steps 0 the scrolling stops.
    auto stepAt = [](float place, float first, float last) {
        return place < first ? 16.f : place > last ? -16.f : 0.f;
    };
    scrollStep_ = {stepAt(finger_.x, 100, Width - 80), stepAt(finger_.y, 80, Height - 100)};
    if (scrollStep_ == Vec2{})
        map_->unschedule(edgeScrolling);
    else
        map_->schedule(edgeScrolling, 0, {this, &VillagerCarrier::doMoveUnit});
}

void VillagerCarrier::doMoveUnit() {
    map_->scrollBy(scrollStep_);
    // The finger rests while the map slides beneath it, so the villager needs a new place on the
    // map, and another building may now be under him.
    SetMoveUNIT();
}

// Every way of ending a hold passes through here, so that neither the scrolling nor the highlight
// outlives it. Answers null when nobody was held.
CUnitManager* VillagerCarrier::endHolding() {
    map_->unschedule(edgeScrolling);
    highlight(nullptr);
    CUnitManager* villager = std::exchange(held_, nullptr);
    if (villager) villager->setScale(1);
    return villager;
}

void VillagerCarrier::letGo() {
    CUnitManager* villager = endHolding();
    if (!villager || !isPickedUp_) return;
    // With a margin of 0 he lands on the nearest cell of the village, however far outside he was;
    // letting go never throws him out.
    villager->standOn(nearVillage(grid().GetPosToMAP(villager->position()), 0));
    villager->changeAni(CUnitManager::Ani::Walk);
}

void VillagerCarrier::SetMoveEndUNIT(Vec2 finger) {
    constexpr int cellsToThrowOut = 3;
    CUnitManager* villager = endHolding();
    if (!villager || !isPickedUp_) return;  // he has only been touched, and walks on
    CObjectManager* building = map_->isTouchBuilding(finger);
    Vec2 cell = building ? grid().GetBuildingPos(building->mapCell, building->isMirrored(), building->footprint)
                         : grid().GetPosToMAP(map_->screenToMap(finger));
    // Clamping changes only cells that lie more than three cells outside: four cells before the
    // origin becomes three, the two differ, and he is thrown out. While another villager is
    // flying, he is put on the nearest village cell instead.
    if (cell != nearVillage(cell, cellsToThrowOut) && !flying_) return SetDropUNIT(villager);

    villager->standOn(nearVillage(cell, 0));
    if (!building || villager->isWorking() || !waitsForRitual(*building))
        return villager->changeAni(CUnitManager::Ani::Walk);
    CGlobalData& game = map_->game();
    // The ritual status follows the selection, so that the selected building is already the one he
    // was dropped on.
    game.selectedObject = game.buildings.positionOf(building);
    game.PushStatus(VillageStatus::Ritual);
    villager->changeAni(CUnitManager::Ani::WalkStruggling);
}

// ---- The flight. The UFO keeps its time, for the villager may be called to work on the way.

void VillagerCarrier::SetDropUNIT(CUnitManager* villager) {
    flying_ = villager;
    villager->SetTailVisible(false);
    villager->changeAni(CUnitManager::Ani::Struggle);
    // He shrinks to nothing while he rises; FlyFinished gives him his size back.
    villager->run(act::together({act::scaleTo(flightSeconds, 0), act::moveBy(flightSeconds, {0, 10})}));
    callAfter(flightSeconds, ufo_, {this, &VillagerCarrier::FlyFinished});
}

void VillagerCarrier::FlyFinished() {
    if (!flying_) return;
    Vec2 start = aboveTheMap();
    // The bends of the curve are random, so the flight is made once and copied; two calls of
    // flightTo would send the villager and the UFO along different ways.
    act::TimedPtr flight = flightTo(grid().GetMapToPOS(grid().GetRandomMapPos()));
    flying_->stopAllActions();
    flying_->setScale(1);
    flying_->setPosition(start);
    flying_->run(flight->copy());

    map_->game().PlayEffect(Sound::Ufo);
    // Ends the picture loop of an earlier flight, which runs forever and is not stopped when the
    // UFO hides.
    ufo_->stopAllActions();
    ufo_->setVisible(true);
    ufo_->setOpacity(255);
    ufo_->setPosition(start);
    ufo_->run(act::forever(getAnimate("ufo_ani_", 1, 17, 0.1f)));
    // The wait of 0.5 seconds is as long as the villager's jump in UFOReachEnd, so he has landed
    // before UFOFinished lets him walk.
    ufo_->run(act::sequence({flight, act::call(this, &VillagerCarrier::UFOReachEnd), act::wait(0.5f),
                             act::call(this, &VillagerCarrier::UFOFinished)}));
}

void VillagerCarrier::UFOReachEnd() {
    if (!flying_) return;
    map_->game().PlayEffect(Sound::Landing);
    flying_->stopAllActions();
    flying_->setPosition(ufo_->position());
    flying_->run(act::jumpBy(0.5f, {0, -150}, 100, 1));
    // Half of the landings drop a coin; of 1000 coins about 996 are gold and 4 are cash.
    if (Random::below(100) < 50) dropCoin(ufo_->position());
}

void VillagerCarrier::dropCoin(Vec2 place) {
    bool isGold = Random::below(1000) < 996;
    if (isGold)
        map_->game().AddGold(1, Report::ToServer);
    else
        map_->game().AddCash(1, Report::ToServer);
    // The coin has been credited by now, so a missing icon costs only the picture.
    RefPtr<Sprite> coin = GetItemIcon(isGold ? Icon::Gold : Icon::Cash);
    if (!coin) return;
    drawSprite(map_, coin, {.x = place.x, .y = place.y, .z = MapZ::Titles});
    coin->run(act::sequence({act::moveBy(0.5f, {0, 30}), act::fadeOut(0.5f), act::removeSelf()}));
}

void VillagerCarrier::UFOFinished() {
    ufo_->run(act::sequence({flightTo(aboveTheMap()), act::fadeOut(0.5f), act::hide()}));
    // Emptying flying_ makes room for the next throw. The UFO leaves even if the villager no
    // longer exists.
    CUnitManager* villager = std::exchange(flying_, nullptr);
    if (!villager) return;
    villager->changeAni(CUnitManager::Ani::Walk);
    villager->SetTailVisible(true);
}
