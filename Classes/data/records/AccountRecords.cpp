#include "Classes/data/records/AccountRecords.h"

#include "device/ActivityCalls.h"
#include "engine/data/Format.h"
#include "engine/data/Value.h"
#include "engine/services/Settings.h"

void CTutorialInfo::start(int guide) {
    Settings::save(formatted("Tutorial_%02d", guide), false);
    isRunning = true;
    goTo(guide);
}

bool CTutorialInfo::startIfDue(int guide) {
    const bool isDue = Settings::getBool(formatted("Tutorial_%02d", guide));
    if (isDue) start(guide);
    return isDue;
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
    noticePush ? adbrix_pushOn() : adbrix_pushOff();
}
