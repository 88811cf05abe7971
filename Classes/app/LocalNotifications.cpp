/*
 * Works out how long upgrades, the gold mine, made items and acting points still need, and has the
 * device notify the player at that time. Each handler builds a list of entries from the game's
 * current data and gives it to `plan`, which either plans or cancels them. The ids are the same at
 * each call, so planning again replaces the earlier notification, and a call with `enabled` false
 * finds it to cancel it.
 */
#include "Classes/app/LocalNotifications.h"

#include "Classes/app/CPlatformMessageSender.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/records/cards/CMakeItemData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/state/PointRefill.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/data/Documents.h"
#include "engine/data/Format.h"

#include <string>
#include <vector>

namespace {

struct Notification {
    std::string id;
    std::string title;
    std::string message;
    int64_t seconds = 0;  // from now on
};

/// Everything that is planned goes in one message, and so does everything that is cancelled.
void plan(const std::vector<Notification>& notifications, bool enabled) {
    auto* device = Utility::CPlatformMessageSender::getInstance();
    Value planned = Value::list();
    Value cancelled = Value::list();
    for (const Notification& each : notifications) {
        // An entry with less than a second left is neither planned nor put in the common list. It
        // is cancelled on its own, so that an older notification with its id doesn't go off.
        if (!enabled)
            cancelled.add(each.id);
        else if (each.seconds < 1)
            device->requestRemoveBannerNotification(each.id);
        else
            planned.add(Value::list({each.id, each.title, each.message, std::to_string(each.seconds)}));
    }
    // With `enabled` false nothing can be planned, so the list of cancelled ids is sent.
    if (planned.empty())
        device->requestRemoveBannerNotificationList(writeJson(cancelled));
    else
        device->requestAddBannerNotificationList(writeJson(planned));
}

/// The mine fills by whole minutes, counted from its start time, and not at all while it is worked on.
int64_t secondsUntilFull(const CObjectManager& mine) {
    int64_t perMinute = mine.productionSpeed();
    int64_t room = static_cast<int64_t>(mine.storeCapacity()) - mine.record.itemCount;
    // Zero makes `plan` cancel the notification: there is no production, the mine is full, or it
    // is being worked on. The first test also keeps the division below from a zero.
    if (perMinute < 1 || room < 1 || mine.isRising()) return 0;
    // Rounds up to whole minutes. With room for 100 and 30 a minute, 129 / 30 gives 4 minutes, or
    // 240 seconds. If 70 have passed since the start time, 170 remain.
    int64_t minutes = (room + perMinute - 1) / perMinute;
    return minutes * 60 - game().GetCurrentGTime(mine.record.startTime);
}

}  // namespace

void handleEnchantNotificationEvent(bool enabled) {
    std::vector<Notification> upgrades;
    for (const auto& building : game().buildings) {
        if (building->objState != ObjectState::Upgrading) continue;
        std::string name = localizable(building->staticData["name"].text());
        // The id comes from the building, so several upgrades can wait side by side. The time left
        // is the whole run time less what has passed: 3600 less 600 leaves 3000 seconds.
        upgrades.push_back({.id = formatted("Enc_%d", building->objectId()),
                            .title = localizable("CGameUtil_053"),
                            .message = formatted(localizable("CGameUtil_052"), name),
                            .seconds = static_cast<int64_t>(building->record.runTime) -
                                       game().GetCurrentGTime(building->record.startTime)});
    }
    plan(upgrades, enabled);
}

void handleProduceNotificationEvent(bool enabled) {
    std::vector<Notification> mines;
    for (const auto& building : game().buildings)
        if (building->objectId() == Building::GoldProduction)
            mines.push_back({.id = "Prod_10010",
                             .title = localizable("CGameUtil_054"),
                             .message = localizable("CGameUtil_059"),
                             .seconds = secondsUntilFull(*building)});
    plan(mines, enabled);
}

void handleMakeNotificationEvent(bool enabled) {
    std::vector<Notification> items;
    // Slots count from 1, and the slot number becomes part of the id. A slot without an item, or
    // with a count below 1, adds no entry.
    for (int slot = 1; slot <= 3; ++slot) {
        const CMakeItemData* item = game().getMakeItem(slot);
        if (!item || item->count < 1) continue;
        items.push_back({.id = formatted("Make_%d", slot),
                         .title = localizable("CGameUtil_056"),
                         .message = localizable("CGameUtil_055"),
                         .seconds = tables().getMakeSeconds(slot) - game().GetCurrentGTime(item->startTime)});
    }
    plan(items, enabled);
}

void handleActingNotificationEvent(bool enabled) {
    const CHeroData* hero = game().currentHero;
    // Without a hero nothing is missing, which leads to a cancellation below, under the id
    // "Act_1".
    int missing = hero ? hero->maxActingPoints - game().getValidActingCount() : 0;
    // Counts the time until all the points are back, not just the next one. When none is missing,
    // the last argument turns the call into a cancellation, even if notifications are enabled.
    plan({{.id = formatted("Act_%d", hero ? hero->heroId : 1),
           .title = localizable("CGameUtil_058"),
           .message = localizable("CGameUtil_057"),
           .seconds = static_cast<int64_t>(missing) * PointRefill::secondsPerPoint}},
         enabled && missing > 0);
}
