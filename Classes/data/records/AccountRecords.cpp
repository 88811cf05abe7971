/*
 * Keeps a due flag for each tutorial guide in the device's settings and takes over the option
 * switches from a server reply. Starting a guide clears its flag before the step changes, so
 * startIfDue answers true once until the flag is set again. The due flags carry no account,
 * whereas saveStep stores the step under the account's id.
 */
#include "Classes/data/records/AccountRecords.h"

#include "Classes/net/CWebClient.h"
#include "device/ActivityCalls.h"
#include "engine/data/Format.h"
#include "engine/data/Value.h"
#include "engine/services/Settings.h"

static std::string dueSetting(int guide) { return formatted("Tutorial_%02d", guide); }

bool CTutorialInfo::isDue(int guide) { return Settings::getBool(dueSetting(guide)); }
void CTutorialInfo::setDue(int guide, bool isDue) { Settings::save(dueSetting(guide), isDue); }

// Both ends count: from the default 501 it sets 408 flags, then flushes once for them all.
void CTutorialInfo::setAllDue(bool areDue, int first) {
    constexpr int last = 908;
    for (int guide = first; guide <= last; ++guide) Settings::set(dueSetting(guide), areDue);
    Settings::flush();
}

void CTutorialInfo::start(int guide) {
    setDue(guide, false);
    isRunning = true;
    goTo(guide);
}

bool CTutorialInfo::startIfDue(int guide) {
    const bool wasDue = isDue(guide);
    if (wasDue) start(guide);
    return wasDue;
}

void CTutorialInfo::saveStep() const {
    Settings::save(formatted("tutorial_step%d", CWebClient::getInstance()->accountId), step);
}

void CSettingInfo::setOptions(const Value& options) {
    attackPush = options["AttackPush"].toBool();
    noticePush = options["NoticePush"].toBool();
    enchantPush = options["EnchantPush"].toBool();
    produceCompletePush = options["ProduceCompletePush"].toBool();
    makeCompletePush = options["MakeCompletePush"].toBool();
    actionPointPush = options["ActionPointPush"].toBool();
    vibration = options["vib"].toBool();
    deviceType = 2;
    // Comes after the switches are read, so that push follows the notice switch of this same
    // reply.
    noticePush ? adbrix_pushOn() : adbrix_pushOff();
}
