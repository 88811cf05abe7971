/*
 * Forms the base of a building on the map: it takes in a record, joins it with the static data and
 * draws the picture with all that hangs on it. SetOBJECT has to succeed first, since levels,
 * timers, pictures and moving parts read staticData; SetOBJECT_STATUS then picks the look for the
 * state. While the game runs, objState and level_ are the current values, and record catches up
 * through currentRecord. What is drawn is remembered in shown_, which clearLook empties together
 * with the nodes.
 */
#include "Classes/village/buildings/CObjectManager.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/drawing/PictureNumbers.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/buildings/BuildingPictures.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/map/BuildingPlacement.h"
#include "Classes/village/map/CWorldMap.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/base/Log.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"

#include <algorithm>
#include <limits>

namespace {

/// A building made on this device has this key until it gets one of its own.
constexpr int64_t withoutKey = -1;
constexpr uint8_t mysteryRecord = 8;
// clearLook spares children with this tag, so no other child should use it.
constexpr int areaTag = 2116;

constexpr TextStyle lockText{.size = 20, .color = {216, 188, 125}};

}  // namespace

// isServerData is taken from the parameter, because the body replaces the missing key in record
// and the difference would be gone.
CObjectManager::CObjectManager(const OBJECT_INFO& from)
    : record(from),
      objState(from.state),
      isServerData(from.objectKey != withoutKey),
      mapCell{static_cast<float>(from.x), static_cast<float>(from.y)},
      level_(from.level) {
    if (!isServerData) record.objectKey = game().GetMakeObjectKey();
    // Repairs values that later sums could not bear: a negative store becomes 0, and a run time
    // outside the range of an int becomes 0 as well.
    record.itemCount = std::max(record.itemCount, 0);
    bool possible = record.runTime >= 0 && record.runTime <= std::numeric_limits<int>::max();
    if (!possible) record.runTime = 0;
}

const BuildingType& CObjectManager::type() const { return buildingType(objectId()); }

// Use this copy rather than record when the state of the moment is needed. The level is narrowed
// to a byte, so it has to stay within 0 to 255.
OBJECT_INFO CObjectManager::currentRecord() const {
    OBJECT_INFO current = record;
    current.state = objState;
    current.level = static_cast<uint8_t>(level_);
    return current;
}

bool CObjectManager::SetOBJECT() {
    staticData = tables().GameDataByName(objectId());
    // Nothing is drawn or set without static data, and the caller learns of it by false.
    if (staticData.empty()) {
        logLine("ERROR ID:%d", objectId());
        return false;
    }
    // An unknown type is only reported; the building is still set up.
    if (type().id == 0) reportMissing("building type", std::to_string(objectId()));
    setName(formatted("Building%d", objectId()));
    isMystery = staticData["Event"].toInt() > 0;
    product = staticData["MakeProduce"].toInt();
    footprint = staticData["type"].toInt();
    drawLayer = staticData["layer"].toInt();
    record.layerIndex = static_cast<uint8_t>(drawLayer);
    record.objectType = static_cast<uint8_t>(staticData["Object_Type"].toInt());
    // A kind that came with the record is kept; just a 0 is filled in.
    if (record.recordType == 0) record.recordType = isMystery ? mysteryRecord : OBJECT_INFO::tileRecord;
    if (objectId() == Building::ArmyOffice) kindValue = getOBJ_ArmyCost(getOBJ_Level());
    mapCell = {static_cast<float>(record.x), static_cast<float>(record.y)};

    Pictures::addSheet("Temp_Texture_01.plist");
    setAnchor(Anchor::bottomLeft);
    // The picture comes first, since the parts that clearLook adds take their place and flip from
    // it. The lock comes last, because clearLook would remove it.
    showPicture(isMirrored());
    clearLook();
    if (isLocked() && !game().isVisiting) drawLock();
    return true;
}

void CObjectManager::SetOBJECT_STATUS() {
    switch (objState) {
        case ObjectState::Idle:
            return checkProduct();
        case ObjectState::Constructing:
        case ObjectState::Upgrading:
            return drawConstructing();
        case ObjectState::Producing:
            return drawProductsing();
        case ObjectState::ReadyToStart:
            return drawBuildComplete();
        // Nothing to draw: the server's answer will set the state back to Producing and redraw.
        case ObjectState::Collecting:
            return;
    }
}

// ---- Levels and timers

int CObjectManager::getOBJ_Level() const { return std::max(isRising() ? level_ - 1 : level_, 0); }

void CObjectManager::setOBJ_Level(int level) { level_ = level; }

int CObjectManager::atShownLevel(std::string_view list) const {
    // Lists start with level 1 at index 0. Level 0 uses that entry too, instead of reaching before
    // the list.
    return staticData[list][std::max(getOBJ_Level() - 1, 0)].toInt();
}

int CObjectManager::getOBJ_ArmyCost(int level) const {
    return nearestEntry(staticData["CostLevel"], level - 1, 50).toInt();
}

int CObjectManager::getOBJ_HeroLeaderShip(int level) const {
    return nearestEntry(staticData["Leadership"], level - 1, 10).toInt();
}

int CObjectManager::getNeedRes() const { return staticData["NeedRes"].toInt(); }

bool CObjectManager::isLocked() const {
    // Relies on the order of the BeforeItsLevel values. With an ActiveLevel of 5, a player of
    // level 4 finds it locked and one of level 5 does not.
    return type().beforeItsLevel >= BeforeItsLevel::IsLocked && game().GetLevel() < staticData["ActiveLevel"].toInt();
}

bool CObjectManager::isActiveNow(int playerLevel) const {
    // True at the very level that opens the building and not after it: at 5, but no longer at 6.
    return type().beforeItsLevel >= BeforeItsLevel::IsAnnounced && playerLevel == staticData["ActiveLevel"].toInt();
}

// Can be negative when the start lies ahead of the clock; callers such as produce and updateGauge
// allow for that.
int CObjectManager::secondsPassed() const { return game().GetCurrentGTime(record.startTime); }

// ---- Its villager

void CObjectManager::setOBJ_WORKERID(int villagerIndex) { workerIndex = villagerIndex; }

void CObjectManager::SetOBJINFO_DeliveryID(int64_t villagerKey) { record.workerKey = villagerKey; }

CUnitManager* CObjectManager::worker() const {
    // An index of -1 means no villager, and one past the end of the list also yields null, so
    // callers have to test the result.
    return workerIndex >= 0 && workerIndex < std::ssize(game().villagers) ? game().villagers[workerIndex] : nullptr;
}

void CObjectManager::releaseWorker() {
    if (CUnitManager* villager = worker()) game().SetObjToWorker(this, villager, CGlobalData::Work::NothingToDo);
}

// ---- The picture and its moving parts

int CObjectManager::pictureIndex(std::string_view list) const {
    // Goes by level_ and not by getOBJ_Level, so a rising building is already looked up under its
    // coming level.
    return nearestEntry(staticData[list], level_ - 1, level_).toInt();
}

/// Some decorations have a picture of their own for the other direction.
bool CObjectManager::showPicture(bool mirrored) {
    // Above 0 only for a mirrored building with its own picture for that side. Such a picture is
    // drawn as it is, while the others are flipped below.
    int otherSide = mirrored ? std::max(staticData["reverse"].toInt(), 0) : 0;
    SpriteFrame* picture =
        loadFrame(game().GetObjectName(objectId(), pictureIndex(), static_cast<CGlobalData::MirroredLook>(otherSide)));
    // The old picture stays when the new one can't be loaded.
    if (!picture) return false;
    setFrame(picture);
    setFlipX(mirrored && otherSide == 0);
    return true;
}

void CObjectManager::SetFlipX(bool mirrored) {
    // The direction is recorded only once the picture is there, so record and look don't part.
    if (!showPicture(mirrored)) return;
    record.direction = mirrored;
    // Parts follow the sprite's actual flip, which stays off when the mirrored side has its own
    // picture.
    withMovingParts([this](Sprite& part) { part.setFlipX(isFlippedX()); });
    if (shown_.ritual) shown_.ritual->setFlipX(isFlippedX());
    if (shown_.workshopFigure) shown_.workshopFigure->setSkew({0, mirrored ? 180.0f : 0.0f});
}

void CObjectManager::clearLook() {
    stopAllActions();
    // The diamond from setAreaZone outlives the clearing; plate, badge, gauge, lock and top button
    // all go.
    for (const auto& child : children())
        if (child->tag() != areaTag) child->removeFromParent();
    // Its pointers would now lead to removed nodes. Emptied, it also tells later checks that
    // plate, badge and balloon have to be drawn again.
    shown_ = {};
    // The moving parts were children as well, so they are made anew.
    SetANI();
}

const Value& CObjectManager::framesOf(std::string_view animations) const {
    // Frames are filed under the picture's number written as text, such as "3".
    return staticData[animations][std::to_string(pictureIndex())];
}

void CObjectManager::SetANI() {
    int z = product > 0 ? 2 : 0;
    shown_.addOn = addMovingPart(framesOf("AddonAni"), z);
    shown_.farm = addMovingPart(framesOf("FarmANI"), z);
}

Sprite* CObjectManager::addMovingPart(const Value& frames, int z) {
    SpriteFrame* first = frames.empty() ? nullptr : loadFrame(frames[0].text());
    // No frames, or a first frame that can't be loaded, means no part; shown_ then holds null, and
    // the users of the parts test for it.
    if (!first) return nullptr;
    RefPtr<Sprite> part = Sprite::withFrame(first);
    drawSprite(this, part, {.x = width() / 2, .y = 0, .z = z, .anchor = Anchor::bottom});
    part->setFlipX(isFlippedX());
    playFrames(part, frames);
    return part;
}

void CObjectManager::restartMovingParts() {
    if (shown_.addOn) playFrames(shown_.addOn, framesOf("AddonAni"));
    if (shown_.farm) playFrames(shown_.farm, framesOf("FarmANI"));
}

// The building itself comes first, then its two parts. The ritual's figure and the workshop's
// figure are not reached, which is why SetFlipX turns them separately.
void CObjectManager::withMovingParts(const std::function<void(Sprite&)>& change) {
    change(*this);
    for (Sprite* part : {shown_.addOn.get(), shown_.farm.get()})
        if (part) change(*part);
}

void CObjectManager::SetOpacity(uint8_t opacity) {
    // Besides the opacity, this writes the present map cell into the record, cut to whole 16-bit
    // numbers. A caller that changes only the look moves the recorded place too.
    record.x = static_cast<int16_t>(mapCell.x);
    record.y = static_cast<int16_t>(mapCell.y);
    withMovingParts([opacity](Sprite& part) { part.setOpacity(opacity); });
}

void CObjectManager::SetColor(Color3 color) {
    withMovingParts([color](Sprite& part) { part.setColor(color); });
}

void CObjectManager::StopAllActions() { withMovingParts(&Sprite::stopAllActions); }

// ---- What hangs on it

void CObjectManager::setAreaZone(Color4 border, Node* on) {
    constexpr Color4 faintYellow{255, 255, 0, 25};
    // The old diamond goes first, so a node carries one at a time. A null node stands for the
    // building itself.
    delAreaZone(on);
    Size size = CWorldMap::getInstance()->GetBuildSize(footprint);
    // With a width of 180 and a size of 200 by 100, the middle is 90 and the corners are (90, 0),
    // (-10, 50), (90, 100) and (190, 50). The middle comes from this building even when another
    // node carries the diamond.
    float middle = std::trunc(width() / 2), across = std::trunc(size.width / 2), up = std::trunc(size.height / 2);
    auto diamond = Shapes::create();
    diamond->polygon({{middle, 0}, {middle - across, up}, {middle, 2 * up}, {middle + across, up}}, faintYellow, 1.5f,
                     border);
    (on ? on : this)->addChild(diamond, aboveBuilding, areaTag);
}

void CObjectManager::delAreaZone(Node* on) { (on ? on : this)->removeChildByTag(areaTag); }

void CObjectManager::drawLock() {
    // Sets the state to Idle and halts the moving parts, so a locked building stands still.
    StopProduct();
    std::string name = formatted("Lock%d", objectId());
    shown_.lock = drawSprite(this, "ui_object_lock.png", {.name = name, .z = aboveBuilding, .tag = 2111});
    // Lets the text fade together with the lock when doCheckUpgrade takes it away.
    shown_.lock->setPassesOpacity(true);
    _putStr(shown_.lock, center, 65, formatted(localizable("CObjectManager_000"), staticData["ActiveLevel"].toInt()),
            lockText);
}

MenuItemSprite* CObjectManager::showTop(Top top, MenuItem::Function action) {
    struct Look {
        const char* name;
        const char* picture;
        float above;
        int tag;
        bool bounces = false;
    };
    // Rows are picked by the number of the Top value, so a new value needs its row at the same
    // position. None has no row and must not be passed.
    static constexpr Look looks[] = {
        {"StartButton", "ui_main_btn_upgradeb_bg.png", 35, 2110, true},
        {"UpgradeOffer", "ui_main_btn_upgradeb_bg.png", 42, 2110, true},
        {"FullBalloon", "ui_balloon.png", 55, 2113},
        {"RitualBalloon", "ui_balloon_small.png", 13, 2110},
        {"RewardBalloon", "ui_balloon.png", 45, 2115},
    };
    const Look& look = looks[static_cast<int>(top)];
    // One thing at a time stands on top, so the former one goes before the new one is made.
    removeTop();
    MenuItemSprite* button = SetButton(this, look.picture, std::move(action),
                                       {.name = formatted("%s%d", look.name, objectId()),
                                        .x = whole(width() / 2),
                                        .y = whole(height() + look.above),
                                        .z = aboveBuilding,
                                        .tag = look.tag});
    // Like those that were there when the player took a building into his hand.
    if (game().worldLayer && game().worldLayer->placement().isPlacing()) button->setEnabled(false);
    // Up and down by the same 10, so the button does not wander however long it bounces.
    if (look.bounces)
        button->run(act::forever(act::sequence({act::moveBy(0.5f, {0, 10}), act::moveBy(0.3f, {0, -10})})));
    shown_.top = top;
    shown_.topButton = button;
    return button;
}

void CObjectManager::removeTop() {
    // The button sits in a parent of its own, and that parent is taken off the building; removing
    // just the button would leave it behind.
    if (shown_.topButton) shown_.topButton->parent()->removeFromParent();
    shown_.topButton = nullptr;
    shown_.top = Top::None;
}

void CObjectManager::openPopup(VillageStatus popup) {
    game().worldLayer->setTouch(false);
    game().worldLayer->initWorldTouch();
    // The popup is told of the building by its position in the list, so this has to be set before
    // the status is pushed.
    game().selectedObject = game().buildings.positionOf(this);
    game().PushStatus(popup);
}

void CObjectManager::drawGauge(float y) {
    constexpr int gaugeTag = 1000;
    std::string name = formatted("Gauge%d", objectId());
    shown_.gauge = drawSprite(this, "ui_build_gage_bg.png", {.name = name, .y = y, .z = gaugeTag, .tag = gaugeTag});
    shown_.gaugeBar =
        drawSprite(shown_.gauge, "ui_build_gage_bar_b.png", {.x = 1, .z = gaugeTag, .anchor = Anchor::left});
    cutGauge(shown_.gaugeBar, 0);
}

// Needs the gauge to be drawn already, which drawEventTime checks before it calls.
void CObjectManager::updateGauge(int total, int passed) {
    constexpr int timeTag = 1001;
    // Stays between 0 and the total: of 300 seconds, 320 passed leave 0 and -5 passed leave 300.
    // The inner max keeps the upper bound from falling below the lower, which std::clamp does not
    // allow.
    int left = total - std::clamp(passed, 0, std::max(total, 0));
    // Called more often than once a second, it redraws only when the remaining seconds change.
    if (std::exchange(shown_.gaugeSeconds, left) == left) return;
    shown_.gaugeBar->stopAllActions();
    // With nothing left the bar is simply full, which also avoids a percentage of a total of 0.
    cutGauge(shown_.gaugeBar, left > 0 ? static_cast<float>(_percent(total, passed)) : 100);

    std::string time = getTimeToImgStr(left, 0);
    // Different seconds can give the same text, and then the digits stay as they are.
    if (std::exchange(shown_.gaugeText, time) == time) return;
    // The old digits carry the same tag and would otherwise remain under the new ones.
    shown_.gauge->removeChildByTag(timeTag);
    _putStrImg(shown_.gauge, whole(shown_.gauge->width() / 2), 20, Align::Center, time, "_num_t_", timeTag, 1, -1);
}
