/*
 * Takes a building in hand, lets the player carry and turn it, and writes it into the village grid
 * or gives it up. SetReadyBuilding starts a new one and SetMoveBuild lifts one that stands; both
 * go through BuildingSTART, and the handling ends in BuildingEND. A filled home_ marks a move, an
 * empty one a new building. The finger and button handlers pass canBeHandled first, so nothing
 * reacts while waiting_ is set. Only putDown marks the grid: until then the carried building's
 * cell is just a proposal that isFree judges. A new building goes on to askToBuild, and the
 * server's answer arrives in didBuild.
 */
#include "Classes/village/map/BuildingPlacement.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/map/CWorldMap.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/base/Random.h"
#include "engine/scene/Actions.h"

#include <algorithm>

namespace {

constexpr Color4 freeOutline{0, 255, 0, 217};
constexpr Color4 blockedOutline{255, 0, 0, 217};
constexpr Color3 blockedTint{255, 0, 0};
constexpr int menuSound = 5;
constexpr int liftSound = 7;
constexpr int popTag = 1;

CWorldMap& grid() { return *CWorldMap::getInstance(); }

// Searches for the first villager whose isWorking is false and returns his index in
// game.villagers, or -1 when all are busy or there are none.
int firstIdleVillager(const CGlobalData& game) {
    auto idle = std::ranges::find(game.villagers, false, &CUnitManager::isWorking);
    return idle == game.villagers.end() ? -1 : static_cast<int>(idle - game.villagers.begin());
}

// A building under construction stays where it is, whatever its id. Ids from 1000 up can otherwise
// be lifted at any time, while lower ones must neither be ReadyToStart nor have a worker.
bool canBeLifted(const CObjectManager& building) {
    if (building.objState == ObjectState::Constructing) return false;
    return building.objectId() >= 1000 || (building.objState != ObjectState::ReadyToStart && building.workerIndex < 0);
}

// Stopping the action halfway would leave the building at some scale up to 1.2, so the scale is
// set back by hand.
void endPop(Node* building) {
    building->stopActionsByTag(popTag);
    building->setScale(1);
}

// Three quick jolts of random width. Each step is followed by its opposite, so the map ends
// exactly where it began.
void shake(Node* map) {
    std::vector<act::ActionPtr> steps;
    for (int i = 0; i < 3; ++i) {
        auto distance = static_cast<float>(Random::below(10) - 5);
        steps.push_back(act::moveBy(0.05f, {distance, 0}));
        steps.push_back(act::moveBy(0.05f, {-distance, 0}));
    }
    map->run(act::sequence(std::move(steps)));
}

/// How many cells a piece of a row stands from the last one.
float rowStep(const CObjectManager& piece) {
    // Indexed by footprint; a code outside the table counts as one cell. The long footprint 2
    // takes 4 cells in a row, but 2 when it is mirrored.
    static constexpr float byFootprint[] = {1, 2, 4, 4, 4, 5};
    if (piece.footprint == 2 && piece.isMirrored()) return 2;
    return piece.footprint >= 0 && piece.footprint < std::ssize(byFootprint) ? byFootprint[piece.footprint] : 1;
}

// Gives -1, 0 or 1, so a step of any length becomes a pure direction.
float sign(float number) { return static_cast<float>((number > 0) - (number < 0)); }

}  // namespace

BuildingPlacement::BuildingPlacement(kelMorWorldLayer* map) : map_(map) { initBuildMenu(); }

void BuildingPlacement::initBuildMenu() {
    auto turn = GetButtonImage("build_rot.png", {this, &BuildingPlacement::Building_FLIP}, "PlaceTurnButton");
    auto ok = GetButtonImage("build_ok.png", {this, &BuildingPlacement::Building_OK}, "PlaceOKButton");
    auto cancel = GetButtonImage("build_cancel.png", {this, &BuildingPlacement::Building_CANCEL}, "PlaceCancelButton");
    ok->setDisabledImage(GetSprite("build_ok.png"));
    ok->disabledImage()->setColor({128, 128, 128});
    auto menu = Menu::create({turn, ok, cancel});
    menu->alignHorizontally();
    // Has to follow alignHorizontally, which places all three buttons; OK then hangs 30 points
    // lower than the other two.
    ok->setPosition(0, -30);
    menu->setVisible(false);
    map_->addChild(menu, MapZ::Menu);
    menu_ = menu;
    okButton_ = ok;

    // Anchored at its bottom left because snappedPosition gives that corner of a building, so the
    // ghost can use the same position unchanged.
    ghost_ = drawSprite(map_, "guide_line.png", {.name = "Ghost", .z = MapZ::InHand, .anchor = Anchor::bottomLeft});
    ghost_->setOpacity(128);
    ghost_->setVisible(false);
}

// ---- Taking a building up

void BuildingPlacement::SetReadyBuilding(int objectId) {
    if (placing_) Building_CANCEL();
    // While a piece of a row waits for the server, placing_ is still set and Building_CANCEL does
    // nothing. The test of waiting_ then keeps building_ from being replaced before didBuild has
    // dealt with it.
    if (waiting_ || !ADD_OBJECT(objectId)) return map_->game().PushStatus(VillageStatus::BackToVillage);
    BuildingSTART();
    // Must come after BuildingSTART, since canBeHandled refuses the drop as long as placing_ is
    // false.
    SetMoveBuildingEnd({MidX, MidY});
}

// Makes the building and hangs it into the map, but enters it in no list and on no grid cell. The
// key stays -1 for want of one from the server. When SetOBJECT fails, map and building_ are left
// as they were.
bool BuildingPlacement::ADD_OBJECT(int objectId) {
    const CGlobalData& game = map_->game();
    // New buildings begin at level 1, except a WorkerHouse, which takes the level of the temple if
    // there is one.
    int level = objectId == Building::WorkerHouse && game.temple ? game.temple->getOBJ_Level() : 1;
    auto building = make<CObjectManager>(OBJECT_INFO{
        .objectId = objectId, .objectKey = -1, .level = static_cast<uint8_t>(level), .startTime = game.GetGameTime()});
    if (!building->SetOBJECT()) return false;
    map_->addChild(building, MapZ::InHand);
    building_ = building;
    return true;
}

bool BuildingPlacement::SetMoveBuild() {
    CGlobalData& game = map_->game();
    CObjectManager* building = game.GetSelectedObject(game.selectedObject);
    if (placing_ || waiting_ || !building || !canBeLifted(*building)) return false;
    building_ = building;
    // Remembered before carrying overwrites mapCell and the mirroring; Building_CANCEL goes back
    // to these values.
    home_ = {building->mapCell, building->isMirrored()};
    // Its own cells are freed first. Otherwise a building shifted by one cell would collide with
    // the marks of its old place.
    grid().DelMapAtt(building->mapCell, building->footprint, building->isMirrored());
    BuildingSTART();
    game.PlayEffect(liftSound);

    placeMenu(50);
    // No need to ask the grid: it still stands on the cells that have just been freed.
    showWhetherFree(true, building);
    building->setZOrder(MapZ::InHand);
    // The tag lets endPop stop this action alone when the building is dropped before the pop is
    // over.
    building->run(act::sequence({act::scaleTo(0.1f, 1.2f), act::scaleTo(0.1f, 1)}))->setTag(popTag);
    return true;
}

// Expects building_ to be set already. A new building isn't in game.buildings yet, so it gets its
// outline later, from showWhetherFree.
void BuildingPlacement::BuildingSTART() {
    CGlobalData& game = map_->game();
    game.PushStatus(VillageStatus::StartPlacement, CGlobalData::InQueue::First);
    game.SetObjectButtonsVisble(false);
    for (const auto& building : game.buildings) building->setAreaZone(freeOutline);
    placing_ = true;
    menu_->setVisible(true);
    building_->SetOpacity(200);
}

// Clears home_ and lastPiece_, so callers have to read them before. building_ is kept on purpose:
// Building_OK still sends it to the server after this call.
void BuildingPlacement::BuildingEND() {
    CGlobalData& game = map_->game();
    placing_ = false;
    home_.reset();
    lastPiece_.reset();
    menu_->setVisible(false);
    ghost_->setVisible(false);
    for (const auto& building : game.buildings) building->delAreaZone();
    game.PushStatus(VillageStatus::BackToVillage);
    game.SetObjectButtonsVisble(true);
    // Empty when a new building was cancelled or refused, as those paths clear building_ before
    // they come here.
    if (!building_) return;
    building_->delAreaZone();
    endPop(building_);
    building_->SetOpacity(255);
    building_->SetColor({});
}

// ---- Carrying it

bool BuildingPlacement::isFree() const {
    // Buildings with a drawLayer other than 0 only have to lie within the village and may cover
    // what is there. The others need every one of their cells free.
    const CObjectManager& building = *building_.get();
    return building.drawLayer != 0 ? grid().GetTileAtt(building.mapCell, building.footprint, building.isMirrored())
                                   : grid().GetMapAtt(building.mapCell, building.footprint, building.isMirrored());
}

void BuildingPlacement::showWhetherFree(bool free, Node* outlined) {
    building_->SetColor(free ? Color3{} : blockedTint);
    // The old outline goes first, because its colour may change and so may the node it is drawn
    // around: the ghost during a drag, the building itself at rest.
    building_->delAreaZone();
    building_->setAreaZone(free ? freeOutline : blockedOutline, outlined);
    okButton_->setEnabled(free);
    okButton_->setColor(free ? Color3{} : blockedTint);
    okButton_->setOpacity(free ? 255 : 128);
}

// Centres the menu under the building and lowers it by the given points. With footprint 3 and 60
// the menu sits 26 - 60 = -34, that is 34 points under the building's corner.
void BuildingPlacement::placeMenu(float below) {
    Vec2 corner = kelMorWorldLayer::snappedPosition(*building_.get(), building_->mapCell);
    menu_->setPosition(corner + Vec2{building_->width() / 2, grid().GetBuildYPos(building_->footprint) - below});
}

void BuildingPlacement::SetMoveBuilding(Vec2 finger) {
    if (!canBeHandled()) return;
    Vec2 place = map_->screenToMap(finger);
    // The picture follows the finger point by point, while mapCell jumps from cell to cell. The
    // ghost shows where the jump would end.
    building_->setPosition(place - Vec2{building_->width() / 2, grid().GetBuildYPos(building_->footprint)});
    Vec2 cell = grid().GetPosToMAP(place);
    // Stores the new cell and compares it with the old one in a single step. Grid, menu and ghost
    // need work only when the cell changes, not with every movement of the finger.
    if (std::exchange(building_->mapCell, cell) == cell) return;

    showWhetherFree(isFree(), ghost_);
    placeMenu(60);
    // Frame and mirroring are copied anew each time, since another building may be in hand by now
    // or this one may have been turned.
    ghost_->setFrame(building_->frame());
    ghost_->setFlipX(building_->isFlippedX());
    ghost_->setPosition(kelMorWorldLayer::snappedPosition(*building_.get(), cell));
    ghost_->setVisible(true);
    building_->bringToFront();
}

void BuildingPlacement::SetMoveBuildingEnd(Vec2 finger) {
    if (canBeHandled()) dropOn(grid().GetPosToMAP(map_->screenToMap(finger)));
}

// Snaps the building to a cell and shows whether it fits. A blocked cell is accepted too: it turns
// red and OK is disabled, so the player can drag on.
void BuildingPlacement::dropOn(Vec2 cell) {
    endPop(building_);
    ghost_->setVisible(false);
    building_->mapCell = cell;
    building_->setPosition(kelMorWorldLayer::snappedPosition(*building_.get(), cell));
    showWhetherFree(isFree(), building_);
    placeMenu(60);
}

// Turns the building without asking the grid; Building_OK therefore calls isFree once more.
void BuildingPlacement::Building_FLIP() {
    if (!canBeHandled()) return;
    map_->game().PlayEffect(menuSound);
    building_->SetFlipX(!building_->isMirrored());
}

// ---- Putting it down

void BuildingPlacement::putDown() {
    // Writes the cell to the record and marks it without any check. Cell and mirroring must be
    // final by now, as position, depth and grid marks are all derived from them.
    CObjectManager& building = *building_.get();
    building.record.x = static_cast<int16_t>(building.mapCell.x);
    building.record.y = static_cast<int16_t>(building.mapCell.y);
    building.setPosition(kelMorWorldLayer::snappedPosition(building, building.mapCell));
    building.setZOrder(kelMorWorldLayer::depthOf(building));
    if (building.drawLayer == 0) grid().SetMapAtt(building.mapCell, building.footprint, building.isMirrored());
}

void BuildingPlacement::Building_CANCEL() {
    if (!canBeHandled()) return;
    map_->game().PlayEffect(menuSound);
    if (home_) {
        building_->SetFlipX(home_->mirrored);
        building_->mapCell = home_->cell;
        putDown();
    } else {
        // building_ is emptied before the node leaves the map, so BuildingEND doesn't touch a
        // building that is gone.
        std::exchange(building_, nullptr)->removeFromParent();
    }
    BuildingEND();
}

void BuildingPlacement::Building_OK() {
    if (!canBeHandled()) return;
    CGlobalData& game = map_->game();
    // Kept in a constant because BuildingEND resets home_ before the last line needs the answer.
    const bool isNew = !home_;
    okButton_->setEnabled(false);
    game.selectedUnit = firstIdleVillager(game);
    if (isNew && game.selectedUnit < 0) {
        notice("kelMorWorldLayer_000");
        return Building_CANCEL();
    }
    if (!isFree()) return dropOn(building_->mapCell);  // it has been turned into something

    game.PlayEffect(Effect::Button);
    putDown();
    // A new piece of a row leaves the placement open, so that didBuild can offer the next one.
    // Meanwhile waiting_ keeps the player's hands off it.
    if (!isNew || !isRowPiece()) BuildingEND();
    shake(map_);
    isNew ? askToBuild() : CWebClient::getInstance()->UpdateObject(building_);
}

// ---- A new one

/// Fences and other small things, but no ground tiles.
bool BuildingPlacement::isRowPiece() const {
    constexpr int groundPage = 24;
    return building_->type().kind == BuildingKind::Decoration &&
           building_->staticData["storetype"].toInt() != groundPage;
}

void BuildingPlacement::askToBuild() {
    CGlobalData& game = map_->game();
    (building_->drawLayer != 0 ? game.decorations : game.buildings).push_back(building_);
    map_->sortIn(building_);
    // Set before the request goes out, because didBuild clears it.
    waiting_ = true;
    // The villager is captured by value: touches on the map change game.selectedUnit before the
    // answer comes.
    CWebClient::ask(this, [this, villager = game.selectedUnit](int result) {
        didBuild(result, villager);
    })->BuildObject(building_);

    // The gold mine's guide needs the left of the screen for its words.
    const CTutorialInfo& tutorial = *game.tutorialInfo;
    bool makesRoom =
        tutorial.isRunning && tutorial.step == static_cast<int>(ETutorial::GoldProduction) && tutorial.stepPhase == 5;
    // Seven cells less in x move the focus to the upper left, so the building itself appears
    // further to the lower right.
    map_->MoveFouces(building_->mapCell - Vec2{makesRoom ? 7.0f : 0.0f, 0}, kelMorWorldLayer::Zoom::Keep, 1);
}

void BuildingPlacement::didBuild(int result, int villager) {
    CGlobalData& game = map_->game();
    waiting_ = false;
    // The pointer is weak, so the building may have vanished while the server was thinking.
    if (!building_) return;
    if (result != 0) {
        notice("kelMorWorldLayer_001");
        // Emptied first, as in Building_CANCEL, so that BuildingEND passes over the removed
        // building.
        removeFromVillage(std::exchange(building_, nullptr));
        return BuildingEND();
    }
    game.selectedUnit = villager;  // the one whom the server has been told of
    building_->StartBuild();
    // For everything else Building_OK has already called BuildingEND.
    if (!isRowPiece()) return;
    // The row goes on only with more than twice the price of a piece: at a price of 100, 201 gold
    // is enough and 200 ends the row. The 64 bits keep the doubling from overflowing.
    2 * int64_t{building_->getNeedRes()} < game.GetGold() ? offerNextPiece() : BuildingEND();
}

/// A row goes on in the direction of its last step, and begins to the right.
void BuildingPlacement::offerNextPiece() {
    // For the first piece lastPiece_ is empty, the step is zero and the row starts along x. After
    // pieces at {20, 25} and {20, 23} the direction is {0, -1}, and with footprint 1 the next one
    // is offered at {20, 21}.
    const Vec2 cell = building_->mapCell, step = cell - lastPiece_.value_or(cell);
    Vec2 direction = step == Vec2{} ? Vec2{1, 0} : Vec2{sign(step.x), sign(step.y)};
    Vec2 next = cell + direction * rowStep(*building_.get());
    lastPiece_ = cell;
    // The finished piece gets its full opacity now, because ADD_OBJECT is about to put the new one
    // into building_.
    building_->SetOpacity(255);
    ADD_OBJECT(building_->objectId());
    BuildingSTART();
    dropOn(next);
}

void BuildingPlacement::removeFromVillage(CObjectManager* building) {
    CGlobalData& game = map_->game();
    // Only buildings of drawLayer 0 are marked by putDown. Freeing the cells of another kind could
    // wipe out the marks of what it lies on.
    if (building->drawLayer == 0) grid().DelMapAtt(building->mapCell, building->footprint, building->isMirrored());
    building->releaseWorker();
    building->removeFromParent();
    // The selection is an index into the list, and would point to a different building once this
    // one is taken out.
    game.selectedObject = -1;
    game.decorations.remove(building);
    game.buildings.remove(building);
    for (auto* kind : {&game.eventBuildings, &game.productionBuildings, &game.storageBuildings})
        std::erase(*kind, building);
}
