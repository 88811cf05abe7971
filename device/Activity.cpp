/*
 * Holds the activity and the reports that the game talks to. current() makes the default one when
 * there is none, and use() puts another in its place; after an empty pointer the next current()
 * makes a new default. A reference from current() lasts only until the next use().
 */
#include "device/Activity.h"

#include "device/ActivityReports.h"
#include "device/DesktopActivity.h"

#include <mutex>

namespace {

// Never destroyed: Java may have gone before the process ends.
std::unique_ptr<Activity>& activityInUse() {
    static auto* activity = new std::unique_ptr<Activity>();
    return *activity;
}

std::unique_ptr<ActivityReports>& reportsInUse() {
    static std::unique_ptr<ActivityReports> reports;
    return reports;
}

// Apart from the reports, so the key survives their replacement. The lock covers both writing and
// the copy that getKey() returns.
struct StoreKey {
    std::mutex mutex;
    std::string text;
} storeKey;

}  // namespace

Activity& Activity::current() {
    auto& activity = activityInUse();
    if (!activity) activity = std::make_unique<DesktopActivity>();
    return *activity;
}

void Activity::use(std::unique_ptr<Activity> activity) { activityInUse() = std::move(activity); }

ActivityReports& ActivityReports::current() {
    auto& reports = reportsInUse();
    if (!reports) reports = std::make_unique<ActivityReports>();
    return *reports;
}

void ActivityReports::use(std::unique_ptr<ActivityReports> reports) { reportsInUse() = std::move(reports); }

void ActivityReports::setKey(std::string key) {
    std::lock_guard lock(storeKey.mutex);
    storeKey.text = std::move(key);
}

std::string ActivityReports::getKey() {
    std::lock_guard lock(storeKey.mutex);
    return storeKey.text;
}
