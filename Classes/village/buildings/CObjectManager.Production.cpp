/*
 * Runs the store of a production building, from the passing of time to the collected goods.
 * CompProductItem turns the seconds since record.startTime into record.itemCount and raises the
 * full balloon; checkProduct and drawProductsing lead into it. A tap on the balloon goes through
 * FullIconButton and askToEmpty to MoveProduct, which books the goods and asks the server. Until
 * didCollect gets the answer, objState is Collecting, and that holds back both production and a
 * second request.
 */
#include "Classes/village/buildings/CObjectManager.h"

#include "Classes/app/LocalNotifications.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/buildings/BuildingPictures.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "engine/scene/Actions.h"
#include "engine/services/Settings.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

namespace {

// Times here are in seconds, so a day is 86400.
constexpr int minute = 60;
constexpr int day = 24 * 60 * minute;
constexpr Color3 noRoomTint{192, 0, 0};

void SetRandStar(Node* sparkle) {
    // Scatters around the parent's middle, from 35 below it upwards. With below(65) giving 0 to
    // 64, a parent 100 wide puts the star between 15 and 79.
    auto around = [](float size) { return std::trunc(size / 2 - 35 + static_cast<float>(Random::below(65))); };
    sparkle->setPosition(around(sparkle->parent()->width()), around(sparkle->parent()->height()));
}

/// Half of them fade while the others come.
void drawSparkles(Node* balloon, Size area) {
    constexpr int sparkles = 8;
    for (int i = 0; i < sparkles; ++i) {
        Sprite* sparkle =
            drawSprite(balloon, "ui_main_img_shop_tk01.png",
                       {.x = Random::below(whole(area.width)), .y = Random::below(whole(area.height)), .scale = 2.5f});
        sparkle->setColor({255, 255, 0});
        sparkle->setBlend(Blend::additive());
        // The first four go to 0 and back to 255, the other four the other way round. The cast
        // below is needed because ~ turns the byte into an int: ~0 becomes 255 again only as
        // uint8_t.
        uint8_t first = i < sparkles / 2 ? 0 : 255;
        sparkle->run(act::forever(act::sequence({act::fadeTo(0.3f, first), act::call(unowned(SetRandStar)),
                                                 act::wait(0.1f), act::fadeTo(0.3f, static_cast<uint8_t>(~first))})));
    }
}

// Kept in the running game and in the device's settings, so both must be written together.
void rememberCollection(CGlobalData& game) {
    game.userPoint->goldProductionTime = game.GetGameTime();
    Settings::save("PRODUCT_GOLD_TIME", GAME_TIMEToString(game.userPoint->goldProductionTime));
}

// Multiplied as double and then cut, not rounded: an age value of 1.5 makes 37 out of 25.
int forAge(int value) { return static_cast<int>(double{getAgeValue(game().age)} * value); }

}  // namespace

// ---- The store

int CObjectManager::productionSpeed() const { return forAge(atShownLevel("MakeProduceSpeed")); }
int CObjectManager::storeCapacity() const { return forAge(atShownLevel("MaxProduceSave")); }

int64_t CObjectManager::roomForProduct() const { return productOf(product).room(game()); }

void CObjectManager::checkProduct() {
    // Comes before the product check, because a mystery building that makes nothing must still
    // resume its ritual.
    if (isMystery && isRitualRunning() && !hasRitualReward()) setOBJ_EVENT_ANI();
    if (product < 1) return;
    // Still Idle here, so this call fills the store only after more than a day and otherwise just
    // refreshes the balloon. The minutes are counted by the second call, inside drawProductsing,
    // once the state is Producing.
    CompProductItem();
    if (record.itemCount >= storeCapacity()) return StopProduct();
    objState = ObjectState::Producing;
    drawProductsing();
}

void CObjectManager::CompProductItem() {
    constexpr int worthCollecting = 10;  // percent
    // Collecting is left out on purpose: didCollect will overwrite count and start time, so
    // anything produced meanwhile would be lost.
    bool isAtWork = objState == ObjectState::Idle || objState == ObjectState::Producing;
    if (type().kind != BuildingKind::Producer || !isAtWork || game().isVisiting || isLocked()) return;
    const int capacity = storeCapacity();
    // Without a capacity there is no percentage to work out below.
    if (capacity < 1) return;

    // After more than a day the store is simply full, whatever the speed, and this holds for an
    // Idle building too. Shorter spans count only while it is Producing.
    if (int passed = secondsPassed(); passed > day)
        record.itemCount = capacity;
    else if (objState == ObjectState::Producing && record.itemCount < capacity)
        produce(passed);

    // The balloon takes the place of whatever else is on top, an upgrade offer included. At a
    // capacity of 500, a store of 50 shows none and one of 60 does.
    if (shown_.top != Top::FullBalloon && _percent(capacity, record.itemCount) > worthCollecting) drawFullButton();
    if (shown_.top != Top::FullBalloon) return;
    Node* balloon = shown_.topButton->normalImage();
    // Looked at on every call, since the player's room changes without the building; red means
    // that nothing more fits.
    if (Color3 tint = roomForProduct() > 0 ? Color3{} : noRoomTint; tint != balloon->color()) balloon->setColor(tint);
}

/// By whole minutes; the seconds that are left over count for the next.
void CObjectManager::produce(int passed) {
    // Negative when the start lies ahead of the clock. An empty store then starts afresh from now,
    // while one with goods keeps its start and waits.
    if (passed < 0 && record.itemCount == 0) record.startTime = game().GetGameTime();
    const int minutes = passed / minute;
    if (minutes < 1) return;
    // Moves by the counted minutes and not to the present: after 150 seconds the start goes
    // forward by 120, and 30 stay for the next call.
    record.startTime = game().AddGameTimeSec(record.startTime, minutes * minute);
    // Reckoned in 64 bits and cut to the capacity before it goes back into an int. With 90 in
    // store, a speed of 20, two minutes and a capacity of 120, the sum of 130 becomes 120 and
    // production stops.
    int64_t store = record.itemCount + int64_t{minutes} * productionSpeed();
    record.itemCount = static_cast<int>(std::min<int64_t>(store, storeCapacity()));
    if (store >= storeCapacity()) StopProduct();
}

// Ends the work but leaves the goods and the balloon, so a full store can still be collected.
void CObjectManager::StopProduct() {
    objState = ObjectState::Idle;
    StopAllActions();
}

void CObjectManager::drawProductsing() {
    if (isLocked()) return;
    // Parts are set moving before the catch-up, because CompProductItem may find the store full
    // and halt them again through StopProduct.
    if (objState == ObjectState::Producing) restartMovingParts();
    CompProductItem();
}

// ---- The start

void CObjectManager::drawBuildComplete() {
    // Comes before the return, so a building that makes nothing, or one that is being visited,
    // ends up Idle.
    StopProduct();
    if (product < 1 || game().isVisiting) return;
    objState = ObjectState::ReadyToStart;
    record.itemCount = 0;
    Node* button = showTop(Top::StartButton, {this, &CObjectManager::CompleteEND});
    drawSprite(button, "Images/Temp/00_main_playbtn_on02.png", {.y = whole(button->height() / 2 + 5)});
}

void CObjectManager::CompleteEND() {
    constexpr int productionType = 0;
    // Removes the start button and restarts the moving parts; the state is set afterwards without
    // waiting for the server.
    clearLook();
    objState = record.state = ObjectState::Producing;
    record.runTime = 0;
    record.startTime = game().GetGameTime();
    CWebClient::getInstance()->ReqProductionStart(record.objectKey, productionType, minute);
}

// ---- Collecting

void CObjectManager::drawFullButton() {
    Node* balloon = showTop(Top::FullBalloon, {this, &CObjectManager::FullIconButton});
    Sprite* icon = drawSprite(balloon, productOf(product).balloonIcon,
                              {.y = balloon->height() / 2 + 8, .z = aboveBuilding, .tag = 2114});
    pulse(icon);
    drawSparkles(balloon, icon->contentSize());
}

void CObjectManager::FullIconButton() {
    // Room for a part of the goods is enough to go on; only when nothing fits does the popup about
    // full storage come.
    if (roomForProduct() > 0) return askToEmpty({this, &CObjectManager::MoveProduct});
    game().drawNeedBuyPopup({}, {this, &CObjectManager::doCheckUpgrade}, productOf(product).fullStorage, 0);
}

// Asks the player first when goods would be lost, and otherwise goes on at once. With 300 in store
// and room for 200 it asks, with room for 300 it does not.
void CObjectManager::askToEmpty(Callback<void(Node*)> goOn) {
    const bool isEmptied = product < 1 || objState == ObjectState::Collecting;
    if (isEmptied || record.itemCount <= roomForProduct()) return goOn(this);
    // Food is the only product told apart here; any other counts as gold.
    RESOURCE_TYPE type = product == Resource::Food ? RESOURCE_TYPE::Food : RESOURCE_TYPE::Gold;
    game().checkAddOverResource(type, record.itemCount, std::move(goOn), this);
}

int CObjectManager::MoveProduct() {
    constexpr int collectSound = 57;
    // Adds the last full minutes now, since CompProductItem does nothing once the state is
    // Collecting.
    CompProductItem();
    // Answers 0 when nothing can be taken, which also stops a second tap from sending a second
    // request.
    if (objState == ObjectState::Collecting || isRising() || roomForProduct() <= 0) return 0;
    const auto amount = static_cast<int>(std::min<int64_t>(record.itemCount, roomForProduct()));
    if (shown_.top == Top::FullBalloon) clearLook();

    if (amount > 0) {
        // The record is copied into the callback before the amount is taken off, so that a refusal
        // can bring back the old count and start time.
        CWebClient::askQuietly(this, [this, before = currentRecord()](int result) {
            didCollect(result, before);
        })->ReqProductionComplete(record.objectKey);
        objState = ObjectState::Collecting;
        record.itemCount -= amount;
        record.startTime = game().GetGameTime();
        game().PlayEffect(collectSound);
        rememberCollection(game());
    }
    handleProduceNotificationEvent(game().settingInfo->produceCompletePush);
    return amount;
}

// Runs the work after the goods are collected, or at once when there is nothing to wait for. If a
// collection is already under way, askToEmpty goes straight on, MoveProduct answers 0, and the
// work waits for that earlier answer.
void CObjectManager::collectBefore(Callback<void()> work) {
    auto collect = [this, work] {
        if (product > 0) MoveProduct();
        if (objState != ObjectState::Collecting) return work();
        CPlatform::getInstance()->viewIndicate();
        // Called by didCollect. The indicator is hidden either way, but after a failure the work
        // is dropped.
        afterCollection_ = {this, [work](int result) {
                                CPlatform::getInstance()->hideIndicate();
                                if (result == 0) work();
                            }};
    };
    askToEmpty({this, collect});
}

/// The client has booked the amount already.
void CObjectManager::didCollect(int result, const OBJECT_INFO& before) {
    const CProductReward& reward = *game().productReward;
    // Success empties the store completely, including what had no room, and takes the server's
    // time as the new start. Failure puts back the record from before the tap.
    record.itemCount = result == 0 ? 0 : before.itemCount;
    record.startTime = result == 0 ? reward.time : before.startTime;
    objState = ObjectState::Producing;
    drawProductsing();
    // Emptied before it is called, so the callback runs once; by then the building is already
    // Producing again and the work finds a settled state.
    std::exchange(afterCollection_, {})(result);

    if (result != 0) return notice("kelMorInfoLayer_082");
    doActionMoveProduct(this, product);
    doActionProductNum(this, reward.count);
}

// ---- Storages

void CObjectManager::SetSaveAni(int step) {
    constexpr int fillTag = 2118, lastLowLevel = 10;
    // The same step is not drawn twice. clearLook resets fillStep, so the picture comes back with
    // the next call after it.
    if (step == 0 || step == shown_.fillStep || isRising() || isLocked()) return;
    shown_.fillStep = step;
    std::string picture = game().GetObjectName(objectId(), pictureIndex("ImageAnimation"));
    loadFrame(withEnding(picture, "_1.png"));  // its sheet has the other steps too
    removeChildByTag(fillTag);
    drawSprite(this, withEnding(picture, formatted("_%d.png", step)),
               {.y = getOBJ_Level() <= lastLowLevel ? -8 : 0, .tag = fillTag, .anchor = Anchor::bottom});
}

void CObjectManager::doActionSaveing() {
    // Run when the fill animation is done: the figure fades for 0.3 seconds and then removes
    // itself.
    auto fadeAway = [](Node* figure) { figure->run(act::sequence({act::fadeOut(0.3f), act::removeSelf()})); };
    drawSkeletonAction(this, {center, 44},
                       {.figure = productOf(type().stores).fillEffect,
                        .animation = "fill",
                        .z = aboveBuilding,
                        .tag = 1,
                        .done = fadeAway});
}
