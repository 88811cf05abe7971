/*
 * Builds the village map and keeps it up to date. initWorldData prepares the gestures, the ground
 * and the first view; loadGetData puts buildings and decorations in their places and marks the
 * cells that buildings occupy. initGetData sorts the buildings into lists, sends the villagers
 * back to work and shows a lost defence. After that sortWorld renews depths and storage pictures,
 * and updateWorld runs the checks of the buildings. They all work on the state in CGlobalData, and
 * updateStorage and updateWorld see only the buildings that initGetData has put into its lists.
 */
#include "Classes/village/map/kelMorWorldLayer.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/buildings/NamePlate.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/map/BuildingPlacement.h"
#include "Classes/village/map/Landscape.h"
#include "Classes/village/map/MapGestures.h"
#include "Classes/village/people/CSecretUnit.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/base/Log.h"
#include "engine/services/Settings.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

static CWorldMap& grid() { return *CWorldMap::getInstance(); }

/// What stands lower on the map hides what stands higher.
static int depthAt(float y) { return static_cast<int>(y / -13 + 2000); }

RefPtr<kelMorWorldLayer> kelMorWorldLayer::create(CGlobalData* game) {
    return makeWith<kelMorWorldLayer>(&kelMorWorldLayer::initWorldData, game);
}

kelMorWorldLayer::kelMorWorldLayer() = default;
kelMorWorldLayer::~kelMorWorldLayer() = default;

bool kelMorWorldLayer::initWorldData(CGlobalData* game) {
    game_ = game ? game : CGlobalData::getInstance();
    setName("VillageMap");
    setAnchor(Anchor::bottomLeft);
    // Must exist before initGameData, which restarts it.
    gestures_ = make<MapGestures>(this);
    initGameData();
    return true;
}

// ---- The ground

void kelMorWorldLayer::initGameData() {
    game_->SetNextExp(game_->GetLevel());
    burnt_ = false;
    initBackGround();
    // Must exist before setZoom below, which asks it for its menu.
    placement_ = make<BuildingPlacement>(this);
    gestures_->restart();

    constexpr float widestZoom = 0.65f;
    setZoom(widestZoom);
    setScale(widestZoom);
    // Comes after setZoom, since the middle depends on zoom_.
    setPosition(middleOfLimits());
}

void kelMorWorldLayer::initBackGround() {
    grid().SetMapSize(CWorldMap::villageSize);
    Landscape land(*game_);
    float scale = grid().sizeScale();
    auto fromCorner = [scale](int z, int tag) {
        return Place{.x = 0, .y = 0, .z = z, .scale = scale, .tag = tag, .anchor = Anchor::bottomLeft};
    };
    Sprite* ground = drawEffSprite(this, land.ground(), fromCorner(0, groundTag));
    auto life = Skeleton::create(land.life());
    life->play(0, "animation", true);
    // As a child of the ground it shares its place and scale.
    ground->addChild(life);

    drawSprite(this, land.wall(), fromCorner(MapZ::Wall, 502));
    gate = drawSprite(this, land.gate(),
                      {.name = "CastleGate",
                       .x = 324 * scale,
                       .y = 120 * scale,
                       .z = MapZ::Gate,
                       .scale = scale,
                       .anchor = Anchor::bottom});
    drawGateTitle();

    auto merchant = make<CSecretUnit>();
    merchant->setName("Merchant");
    merchant->SetUNIT();
    // Below the first level the merchant is only hidden; he is made all the same, and
    // game_->merchant is set.
    merchant->setVisible(game_->GetLevel() >= CSecretUnit::firstLevel);
    addChild(merchant, MapZ::HeldVillager);
    if (merchant->isVisible()) merchant->SetTalk();
    game_->merchant = merchant;
}

void kelMorWorldLayer::drawGateTitle() {
    if (game_->isVisiting || !gate) return;
    // The old plate goes first, so this can be called again whenever the wall has a new level.
    gate->removeAllChildren();
    NamePlate::draw(gate, Building::CastleGate, game_->GetWallLevel(), {.y = 280, .height = 28});
}

// ---- Buildings

Vec2 kelMorWorldLayer::snappedPosition(const CObjectManager& building, Vec2 cell) {
    // The picture is centred on its cell and lowered: with a width of 100 and the cell at x = 500
    // it starts at 450. Footprints of 2 and more sit another 26 points lower.
    float lowering = grid().GetBuildYPos(building.footprint) + (building.footprint >= 2 ? 26.0f : 0.0f);
    return grid().GetMapToPOS(cell) - Vec2{building.width() / 2, lowering};
}

int kelMorWorldLayer::depthOf(const CObjectManager& building) {
    // A fixed layer takes precedence over the place on the map.
    if (building.drawLayer != 0) return building.drawLayer;
    // Adding the lowering back gives a height near the cell itself, not the bottom edge of the
    // picture, so buildings and villagers can be compared. A height of 1300 gives depth 1900 and
    // 650 gives 1950, which is drawn in front.
    return depthAt(grid().GetBuildYPos(building.footprint) + building.position().y);
}

void kelMorWorldLayer::loadGetData() {
    logLine("tile_cnt[%d] obj_cnt[%d]", game_->decorations.size(), game_->buildings.size());
    for (KeyedList<CObjectManager>* objects : {&game_->decorations, &game_->buildings}) {
        // Objects that cannot be set up leave the list for good, before anything is placed.
        objects->removeIf([](CObjectManager* object) { return !object->SetOBJECT(); });
        for (const auto& object : *objects) {
            object->removeFromParent();  // from the map that the village had before
            // The position has to be set before addChild, because depthOf reads it.
            object->setPosition(snappedPosition(*object, object->mapCell));
            addChild(object, depthOf(*object));
        }
    }
    restoreMapData();
}

void kelMorWorldLayer::restoreMapData() {
    grid().SetMapSize(CWorldMap::villageSize);
    // Only buildings occupy cells; decorations are left out.
    for (const auto& building : game_->buildings)
        grid().SetMapAtt(building->mapCell, building->footprint, building->isMirrored());
}

// A building can land in several places, such as the event list and the field for a type that
// exists once. The lists only grow here, so initGetData empties them beforehand.
void kelMorWorldLayer::sortIn(CObjectManager* building) {
    const BuildingType& type = building->type();
    if (building->isMystery) game_->eventBuildings.push_back(building);
    if (type.kind == BuildingKind::Producer) game_->productionBuildings.push_back(building);
    if (type.kind == BuildingKind::Storage) game_->storageBuildings.push_back(building);
    if (type.single) game().*type.single = building;
}

bool kelMorWorldLayer::startGuide(CObjectManager* building) {
    // Answers true only when a guide has really begun: for a gold mine or gold storage at level 1
    // whose guide is still due.
    bool isMine = building->objectId() == Building::GoldProduction;
    if ((!isMine && building->objectId() != Building::GoldStorage) || building->getOBJ_Level() != 1) return false;
    ETutorial guide = isMine ? ETutorial::GoldProduction : ETutorial::GoldStorage;
    if (!CTutorialInfo::isDue(static_cast<int>(guide))) return false;

    if (building->objState == ObjectState::ReadyToStart) building->CompleteEND();
    // Zoom::Keep glides to zoom_, so the usual zoom has to be set first.
    setZoom(usualZoom);
    MoveFouces(building->mapCell, Zoom::Keep, 1);
    CTutorialManager::getInstance()->addTutorialOnce(guide);
    return true;
}

// ---- Villagers, and the state of the village

void kelMorWorldLayer::initGetData() {
    CGlobalData& village = game();
    logLine("unit count=%d", village.villagers.size());
    village.productionBuildings.clear();
    village.storageBuildings.clear();
    village.eventBuildings.clear();
    for (const auto& building : village.buildings) sortIn(building);
    // Must run before the states are checked below: sendBackToWork enters the workerIndex, and
    // without it a building known only from its villager's record would be taken for one where
    // nobody works.
    for (const auto& villager : village.villagers) {
        Add_UNIT(villager);
        sendBackToWork(villager);
    }

    for (const auto& building : village.buildings) {
        bool nobodyWorks = building->record.workerKey == 0 && building->workerIndex < 0;
        // A rising building without a worker falls back to idle. In a visited village the state
        // stays as it is.
        if (building->isRising() && nobodyWorks && !village.isVisiting) building->objState = ObjectState::Idle;
        building->SetOBJECT_STATUS();
    }
    if (village.temple) {
        // openArmySlots reads the slot levels from activeObject, so that is set first.
        village.activeObject = village.GetActiveData(village.temple->getOBJ_Level());
        openArmySlots();
    }
    if (village.uiLayer) village.uiLayer->drawFrame();
    checkAttack();
    QuestDataManager::getInstance()->checkEnchantObject();
}

void kelMorWorldLayer::Add_UNIT(CUnitManager* villager) {
    villager->removeFromParent();
    villager->SetUNIT();
    addChild(villager, depthAt(villager->position().y));
}

void kelMorWorldLayer::sendBackToWork(CUnitManager* villager) {
    // A villager who is out exploring leaves the village, whatever building his record names.
    if (std::ranges::count(game_->exploreData, villager->listKey(), &CExploreData::workerKey))
        return villager->leaveVillage();
    if (villager->record.buildingKey == 0) return;
    CObjectManager* building = game_->GetFindObjectToKey(villager->record.buildingKey);
    // The building is gone or has another worker: he stays free, and the first one keeps the
    // place.
    if (!building || building->workerIndex >= 0) return;
    building->workerIndex = game_->villagers.positionOf(villager);
    // A mystery building keeps its state, for work there is no upgrade.
    if (!building->isMystery) building->objState = building->record.state = ObjectState::Upgrading;
    villager->standOn(grid().GetBuildingPos(building->mapCell, building->isMirrored(), building->footprint));
    villager->SetWork(building);
}

std::vector<int> kelMorWorldLayer::openArmySlots() {
    // The first three slots are not touched here; the first entry of unitSlots belongs to slot 3,
    // the next to slot 4.
    constexpr int openFromTheStart = 3;
    CObjectManager* office = game_->armyOffice;
    if (!office) return {};
    office->kindValue = office->getOBJ_ArmyCost(office->getOBJ_Level());

    std::vector<int> opened;
    int slot = openFromTheStart;
    for (int level : game_->activeObject->unitSlots) {
        if (slot >= std::ssize(game_->attackSlotOpen)) break;
        // The office must be above the level named, not equal to it. With levels 2, 4 and 6 and an
        // office of level 5, slots 3 and 4 open. The exchange reports a slot only the first time,
        // so a second call answers with an empty list.
        if (level < office->getOBJ_Level() && !std::exchange(game_->attackSlotOpen[slot], true)) opened.push_back(slot);
        ++slot;
    }
    return opened;
}

/// A lost defence burns the village once. The setting has room for only the lower half of its key.
void kelMorWorldLayer::checkAttack() {
    constexpr std::string_view lastShown = "RVX_BATTLE_LOG";
    if (game_->battleLogs.empty()) return;
    const CBattleLogData& newest = *game_->battleLogs.front();
    // Both sides of the comparison are shortened alike: a key of 4294967301 is kept and compared
    // as 5.
    auto shortKey = static_cast<int32_t>(newest.logKey);
    if (newest.state != 0 || shortKey == Settings::getInt(lastShown)) return;
    game_->newsInfo->newBattleLogs = {newest.logKey};
    // Saved before the fire is shown, so the same battle does not burn the village again at the
    // next start.
    Settings::save(lastShown, shortKey);
    SetFireEffect(true);
}

// ---- Every frame

void kelMorWorldLayer::sortWorld(float seconds) {
    // Measures the time since the last drag, by which fling tells a swing from a finger at rest.
    sinceDrag_ += seconds;
    const CUnitManager* held = gestures_->heldVillager();
    int idle = 0;
    for (const auto& villager : game_->villagers) {
        // Walking changes the height on the map, so the depth is renewed each time; the villager
        // in the player's hand stays above the others.
        villager->setZOrder(villager == held ? MapZ::HeldVillager : depthAt(villager->position().y));
        if (!villager->isWorking()) ++idle;
    }
    game_->idleVillagers = idle;
    if (Node* merchant = game_->merchant) merchant->setZOrder(depthAt(merchant->position().y));
    updateStorage();
}

/// Storages fill one after the other.
void kelMorWorldLayer::updateStorage() {
    constexpr int usualCapacity = 1000;
    // Copies that are used up storage by storage; the village's own amounts do not change. With
    // 2500 gold and capacities of 1000 and 2000, the first storage is full, the second gets the
    // remaining 1500, and a third would be empty.
    int64_t gold = game_->GetGold();
    int64_t food = game_->GetFood();
    for (const auto& storage : game_->storageBuildings) {
        int level = storage->getOBJ_Level();
        const Value* capacities = storage->staticData.find("MaxProduceSave");
        if (level < 1 || !capacities) continue;
        // Capacities are listed from level 1, hence the index one lower; an empty list means the
        // usual capacity.
        int capacity = capacities->empty() ? usualCapacity : (*capacities)[level - 1].toInt();
        int64_t& left = storage->type().stores == Resource::Gold ? gold : food;
        // Four pictures from 0 to 3, one for each quarter: 60 percent gives 2, and a full storage
        // would give 4 and is held at 3.
        storage->SetSaveAni(std::min(_percenti64(capacity, left) / 25, 3));
        left = std::max<int64_t>(left - capacity, 0);
    }
}

void kelMorWorldLayer::updateWorld() {
    CGlobalData& village = game();
    // Neither a burnt village nor somebody else's goes on working here.
    if (burnt_ || village.isVisiting) return;
    village.isWorkerEventTime();
    for (const BuildingType& type : buildingTypes())
        if (type.single && village.*type.single) doCheckObject(village.*type.single);
    for (const auto* buildings : {&village.productionBuildings, &village.storageBuildings, &village.eventBuildings})
        for (const auto& building : *buildings) doCheckObject(building);
}

void kelMorWorldLayer::doCheckObject(CObjectManager* building) {
    // The order matters: a rising building only counts its time, even if it is a mystery building,
    // and a mystery building never reaches the checks for upgrades and products.
    if (building->isRising()) return building->doActConstructTimer();
    if (building->isMystery) return building->isRitualRunning() ? building->drawEventTime() : building->doCheckMYS();
    building->doCheckUpgrade();
    if (building->product > 0) building->CompProductItem();
}

// ---- Touches

bool kelMorWorldLayer::getTouch() const { return gestures_->isEnabled(); }
void kelMorWorldLayer::setTouch(bool enabled) { gestures_->setEnabled(enabled); }
void kelMorWorldLayer::initWorldTouch() { gestures_->cancel(); }

/// Where pictures overlap, the cell under the finger decides.
CObjectManager* kelMorWorldLayer::isTouchBuilding(Vec2 finger) const {
    // A finger on just one picture means that building, even beside its cells, so tall buildings
    // can be touched at the top. With several pictures the one whose cells hold the finger wins;
    // if none does, or no picture was hit, the answer is null.
    Vec2 place = screenToMap(finger);
    Vec2 cell = grid().GetPosToMAP(place);
    int touched = 0;
    CObjectManager* last = nullptr;
    CObjectManager* standingThere = nullptr;
    for (const auto& building : game_->buildings) {
        if (!building->boundingBox().contains(place)) continue;
        ++touched;
        last = building;
        if (grid().CheckObjectMapPos(building->mapCell, cell, building->footprint, building->isMirrored()))
            standingThere = building;
    }
    return touched == 1 ? last : standingThere;
}
