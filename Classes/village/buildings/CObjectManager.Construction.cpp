/*
 * Takes a building through its timed work, from payment over scaffold and gauge to the finished
 * level. `StartBuild` and `doUpgrade` set state, start and run time, `drawConstructing` shows
 * them, and timers or the bar's end lead to `EndBuild`. That asks the server where needed, and
 * `CompleteBuild` then settles level, worker, experience and follow-ups. `level_` is raised when
 * an upgrade begins, not when it ends, so a cancelled or refused one must put the old level back.
 * `isEnding_` and `checkPending_` keep the repeated timer from sending a request twice.
 */
#include "Classes/village/buildings/CObjectManager.h"

#include "Classes/Shake/ClipTo.h"
#include "Classes/app/CPlatformMessageSender.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/LocalNotifications.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/replies/Dispatch.h"
#include "Classes/net/replies/VillageReplies.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/BuildingPictures.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/base/Log.h"
#include "engine/services/Settings.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

namespace {

constexpr uint8_t faded = 55;
constexpr int completionSound = 11;
constexpr std::string_view ownTimer = "work";
constexpr std::string_view watchdog = "watchdog";

/// The first lessons are played in a village that the server doesn't know.
bool isInStarterVillage(const CTutorialInfo& tutorial) {
    // Step 520 itself still counts, so the hero office held at that step is inside the starter
    // village, and the gold storage held at 616 is not.
    constexpr int lastStep = 520;
    return tutorial.isRunning && tutorial.step <= lastStep;
}

void pay(CGlobalData& game, int resource, int price) {
    if (resource == Resource::Cash) return game.UseCash(price);
    // Whatever is neither cash nor gold is paid in food.
    resource == Resource::Gold ? game.UseGold(price) : game.UseFood(price);
}

void drawScaffold(Node* building, int footprint) {
    Sprite* wood = drawSprite(building, "ui_build_wood.png", {.y = 0, .anchor = Anchor::bottom});
    // The wood covers 80% of the building's width: 200 over a picture of 100 gives a scale of 1.6.
    // The check keeps an empty picture from dividing by zero.
    if (wood->width() > 0) wood->setScale(0.8f * building->width() / wood->width());

    auto tools = Skeleton::create("sk_building");
    float scale = footprint == 0 ? 0.3f : footprint == 1 ? 0.5f : 1;
    drawSprite(building, tools, {.y = building->height() / 4, .scale = scale});
    tools->play(0, "animation", true);
}

}  // namespace

// ---- Construction

int CObjectManager::getFinishPrice() const {
    // Outside construction and upgrades, the price is reckoned from the ritual's length instead.
    return calTimeToSSEN(isRising() ? static_cast<int>(record.runTime) : ritualSeconds(), secondsPassed());
}

void CObjectManager::StartBuild() {
    pay(game(), staticData["upgradeResID"].toInt(), getNeedRes());
    objState = record.state = ObjectState::Constructing;
    record.startTime = game().GetGameTime();
    record.runTime = staticData["build_time"].toInt() * 60.0;
    QuestDataManager::getInstance()->buildObject(objectId());
    // The extra 0.3 keeps a build time of 0 above zero. `drawConstructing` then runs the bar for
    // 0.3 seconds, where a plain 0 would be stretched to a full second.
    if (!isBuiltByVillager(objectId())) return drawConstructing(static_cast<float>(record.runTime) + 0.3f, 0);

    drawBuildReady();
    if (CUnitManager* villager = game().GetSelectedUnit())
        game().SetObjToWorker(this, villager, CGlobalData::Work::Assign);
}

/// Until its villager has arrived.
void CObjectManager::drawBuildReady() {
    clearLook();
    SetOpacity(faded);
}

void CObjectManager::drawConstructing() {
    int total = static_cast<int>(record.runTime), passed = secondsPassed();
    // Widened before subtracting, because a start far in the future makes `passed` strongly
    // negative, and the difference could overflow an `int`.
    drawConstructing(static_cast<float>(int64_t{total} - passed), _percent(total, passed));
}

void CObjectManager::drawConstructing(float remaining, int percent) {
    // Overdue work gets one more second from an empty bar, and the end of that bar leads to
    // `ActBuildEND`.
    if (remaining <= 0) std::tie(remaining, percent) = std::pair(1.0f, 0);
    clearLook();
    withMovingParts([&](Sprite& part) {
        // Opacity starts at the progress made so far and reaches 255 when the time is up, so a
        // redraw halfway doesn't begin at the faintest look again.
        part.setOpacity(static_cast<uint8_t>(faded + _section(255 - faded, percent)));
        part.run(act::fadeTo(remaining, 255));
    });
    drawScaffold(this, footprint);
    drawGauge(height());

    // Only the last second is animated. Longer work has its gauge moved by `doActConstructTimer`,
    // which also looks for the end.
    if (Sprite* bar = shown_.gaugeBar; remaining <= 1 && bar->frame()) {
        Rect full = bar->frame()->rect();
        cutGauge(bar, static_cast<float>(percent));
        bar->run(act::sequence(
            {ClipTo::create(remaining, full.width, full.height), act::call(this, &CObjectManager::ActBuildEND)}));
    }
    // The map has no list of statues and decorations, and so doesn't look at their timers.
    if (type().kind == BuildingKind::Statue || type().kind == BuildingKind::Decoration)
        schedule(ownTimer, 0.5f, [this] {
            if (!areTimersResting()) doActConstructTimer();
        });
}

bool CObjectManager::areTimersResting() {
    return game().isVisiting || (game().worldLayer && game().worldLayer->isBurnt());
}

/// The lessons finish these themselves.
bool CObjectManager::isHeldByTutorial() const {
    // Building and step must both match: the temple is held at 513, but ends by its timer at 514.
    static constexpr std::pair<int, int> heldAtStep[] = {{Building::GoldStorage, 616},
                                                         {Building::Temple, 513},
                                                         {Building::HeroOffice, 520},
                                                         {Building::ArmyOffice, 510}};
    const CTutorialInfo& tutorial = *game().tutorialInfo;
    return tutorial.isRunning && std::ranges::count(heldAtStep, std::pair(objectId(), tutorial.step)) > 0;
}

void CObjectManager::doActConstructTimer() {
    // No gauge is shown while the villager is still on his way, and until then the timer can't end
    // the work.
    if (!shown_.gauge) return;
    int total = static_cast<int>(record.runTime), passed = secondsPassed();
    updateGauge(total, passed);
    // The gauge is updated before these checks, so it keeps moving while an answer is awaited. A
    // run time of 0 still needs one second to pass.
    if (passed < std::max(total, 1) || checkPending_ || isEnding_ || isHeldByTutorial()) return;

    // The device's clock may have been put forward.
    checkPending_ = true;
    CWebClient::ask(this, [this] {
        checkPending_ = false;
        // Looked at again after the answer, as the work may have ended meanwhile or the corrected
        // time may show that some is left. In that case nothing happens, and a later tick asks
        // again.
        if (isRising() && secondsPassed() >= static_cast<int>(record.runTime)) EndBuild(Completion::TimeUp);
    })->GetServerTime();
}

void CObjectManager::ActBuildEND() {
    if (areTimersResting()) return;
    // A start ahead of the clock counts as 0 seconds passed, so a build time of 0 still ends at
    // once. If time is left, the site is redrawn with what remains.
    if (std::max(secondsPassed(), 0) >= staticData["build_time"].toInt() * 60) return EndBuild(Completion::TimeUp);
    drawConstructing();
}

// ---- Completion

bool CObjectManager::needsConfirmation() const {
    // The villager's key goes into the request, so without a worker there is nothing to report and
    // the work is completed locally.
    bool isReported = type().belongsToVillage() && !type().endsUnreported;
    return worker() && isReported && !isInStarterVillage(*game().tutorialInfo);
}

void CObjectManager::EndBuild(Completion how) {
    constexpr float patience = 30;
    if (isEnding_) return;
    if (!needsConfirmation()) return CompleteBuild(how);

    isEnding_ = true;
    // Without an answer within 30 seconds, the waiting display goes and the failure is shown. An
    // answer, good or bad, stops this timer.
    scheduleOnce(watchdog, patience, [] {
        CPlatform::getInstance()->hideForAll();
        drawFailRecvPopup();
    });
    CWebClient::ask(this, [this, how](int result, const CompletionReply& totals) { didComplete(how, result, totals); })
        .whenAnswered({this, [this] { unschedule(watchdog); }})
        ->CompleteEnchantObject(this, how, worker()->record.villagerKey);
}

void CObjectManager::didComplete(Completion how, int result, const CompletionReply& totals) {
    if (result != 0) return drawFailRecvPopup();
    isEnding_ = false;
    CompleteBuild(how);
    // This costs and brings nothing, and a price that was just paid here may not have reached the server yet.
    if (how == Completion::TimeUp) return;
    QuestDataManager* quests = QuestDataManager::getInstance();
    // The quests count differences, so they must be told before the totals are booked below. With
    // 500 cash here and 470 in the reply, 30 were spent.
    if (how == Completion::Paid) quests->addProgressValue(QUEST_TYPE::CashSpent, game().GetCash() - totals.cash);
    if (how == Completion::Cancelled) quests->addProgressValue(QUEST_TYPE::GoldGained, totals.gold - game().GetGold());
    game().SetGold(totals.gold);
    game().SetCash(totals.cash);
}

void CObjectManager::CompleteBuild(Completion how) {
    if (game().isVisiting) return;
    Utility::CPlatformMessageSender::getInstance()->requestRemoveBannerNotification(formatted("Enc_%d", objectId()));
    if (objectId() == Building::GoldProduction)
        scheduleOnce("CompleteBuild", 1,
                     [] { handleProduceNotificationEvent(game().settingInfo->produceCompletePush); });

    // The half-second timer of statues and decorations would otherwise go on after the work is
    // over.
    unschedule(ownTimer);
    // `level_` already holds the new level, or the old one after a cancellation, so only the state
    // changes here, and everything below can use the level as final.
    showLevel(level_, ObjectState::Idle);
    if (how != Completion::Cancelled) {
        drawSkeletonAction(this, {center, center},
                           {.figure = "sp_build_complete", .animation = "animation", .z = aboveBuilding, .tag = 1});
        game().PlayEffect(completionSound);
    }
    QuestDataManager::getInstance()->setObjectLevel(objectId(), level_);
    releaseWorker();
    if (int experience = staticData["Exp"].toInt(); experience > 0) {
        game().AddExpPoint(experience);
        doActionXp(this, experience);
    }

    if (objectId() == Building::Temple) didRaiseWonder(how);
    if (objectId() == Building::ArmyOffice) didRaiseArmyOffice();
    if (objectId() == Building::WorkerHouse) GameStatus = G_STATUS_ADD_VILLAGER;
    if (product > 0) drawBuildComplete();
}

void CObjectManager::didRaiseWonder(Completion how) {
    // Replaced before `evolution` is read below, which must be that of the level just reached. A
    // cancelled upgrade comes here too, with its old level.
    game().activeObject = game().GetActiveData(level_);
    Settings::save("RVX_SHOP_NEWITEM", true);
    if (how != Completion::Cancelled && level_ > 1 && game().activeObject->evolution)
        game().PushStatus(VillageStatus::AgeUp);
}

void CObjectManager::didRaiseArmyOffice() {
    if (!game().worldLayer || !game().uiLayer) return;
    std::vector<int> opened = game().worldLayer->openArmySlots();
    game().uiLayer->drawFrame();
    for (int slot : opened) game().uiLayer->doSlotOpenAction(slot);
}

// ---- Upgrades

int CObjectManager::upgradePrice() const { return staticData["UpgradeResCost"][getOBJ_Level() - 1].toInt(); }

// Level and state are each kept twice, in the object and in its record, and are set together here
// so that they can't drift apart. The opacity comes last and depends on the new state.
void CObjectManager::showLevel(int level, ObjectState state) {
    level_ = level;
    record.level = static_cast<uint8_t>(level);
    objState = record.state = state;
    showPicture(isMirrored());
    clearLook();
    SetOpacity(isRising() ? faded : 255);
}

void CObjectManager::doUpgrade(int cost) {
    const int level = getOBJ_Level();
    const Value* minutes = staticData.find("Upgrade_time");
    if (level >= staticData["MaxUpgradeLv"].toInt() || !staticData["bUpgrade"].toBool() || !minutes) return;

    // Copied before anything changes, as `takeBackUpgrade` needs the old times, level and state if
    // the server refuses.
    const OBJECT_INFO before = currentRecord();
    record.startTime = game().GetGameTime();
    // Level 1 reads entry 0. An entry of 0 minutes still runs for 60 seconds.
    record.runTime = std::max((*minutes)[level - 1].toInt(), 1) * 60.0;
    showLevel(level + 1, ObjectState::Upgrading);
    if (worker() && !worker()->isVisible()) drawConstructing();  // he is inside already

    if (objectId() == Building::WorkerHouse) return askForVillager(before);
    if (!isInStarterVillage(*game().tutorialInfo) && !game().networkErrorFlag) askForUpgrade(cost, before);
}

void CObjectManager::askForUpgrade(int cost, const OBJECT_INFO& before) {
    CWebClient::ask(this, [this, cost, before](int result, const UpgradeReply& reply) {
        if (result != 0) {
            takeBackUpgrade(before);
            return drawFailRecvPopup();
        }
        if (cost > 0) {
            // Gold follows the server: 1000 here and 700 in the reply use up 300. Another resource
            // is then paid by the given cost, and a cost of 0 books nothing.
            game().UseGold(game().GetGold() - reply.gold);
            if (int resource = staticData["upgradeResID"].toInt(); resource != Resource::Gold)
                pay(game(), resource, cost);
        }
        handleEnchantNotificationEvent(game().settingInfo->enchantPush);
        handleProduceNotificationEvent(game().settingInfo->produceCompletePush);
    })->EnchantObject(this);
}

/// The house's next level is bought for cash, and is there at once.
void CObjectManager::askForVillager(const OBJECT_INFO& before) {
    // Picture indexes up to 2 read the first price, 3 reads the second.
    int price = staticData["UpgradeResCost"][std::max(pictureIndex() - 2, 0)].toInt();
    CWebClient::ask(this, [this, price, before](int result) {
        if (result != 0) {
            takeBackUpgrade(before);
            return notice("CObjectManager_003");
        }
        game().UseCash(price);
        // The worker house is marked `endsUnreported`, so this completes it directly, without a
        // second request.
        EndBuild(Completion::TimeUp);
    })->BuyWorkerHouse(price, 0);
}

/// For one that the server has never begun.
void CObjectManager::takeBackUpgrade(const OBJECT_INFO& before) {
    releaseWorker();
    // The times go back before `showLevel` draws the old state, so that nothing is shown with the
    // refused upgrade's timer.
    record.startTime = before.startTime;
    record.runTime = before.runTime;
    showLevel(before.level, before.state);
    SetOBJECT_STATUS();
}

void CObjectManager::cancelUpgrade() {
    // A level below 1 means a first construction, which can't be cancelled this way.
    if (isEnding_ || !isRising() || getOBJ_Level() < 1 || !staticData["bUpgrade"].toBool()) return;
    // Must come before `EndBuild`, since completion reports whatever `level_` holds. On the way
    // from 4 to 5, this puts it back to 4.
    showLevel(getOBJ_Level(), ObjectState::Idle);
    EndBuild(Completion::Cancelled);
}
