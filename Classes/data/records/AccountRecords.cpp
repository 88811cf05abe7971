#include "Classes/data/records/AccountRecords.h"

#include "device/ActivityCalls.h"
#include "engine/data/Value.h"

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
