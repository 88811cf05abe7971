#pragma once

#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"

class ByteReader;

constexpr size_t nicknameUnits = 18;
/// What the server calls this kind of device.
constexpr int deviceType = 2;

/// The reply to "AuthLogin" and "GuestLogin", which refusals may carry too.
struct CNetRetAuthLogin {
    void read(ByteReader& reader);

    int64_t accountId = 0;
    int loginKey = 0;
    int headerByte = 0;
    bool hasLoginReward = false;
    int loginCount = 0;
    std::array<DailyPackage, 3> dailyPackages;
    bool firstPackageBought = false;
    std::string cryptoKey;
    std::array<bool, 2> levelUpPackageBought{};
    int warClosedEndHour = 0;
    int warClosedStartHour = 0;
    int rankingResetEndHour = 0;
    int rankingResetStartHour = 0;
    int resetHour = 0;
};

/// The reply to "CreateCivil".
struct NewAccountRecord {
    void read(ByteReader& reader);

    int loginCount = 0;
};

/// The reply to "GetOptionInfo". "UpdateOptionInfo" sends the same.
struct OptionRecord {
    static constexpr std::array switchOrder{
        &CSettingInfo::attackPush,          &CSettingInfo::noticePush,       &CSettingInfo::enchantPush,
        &CSettingInfo::produceCompletePush, &CSettingInfo::makeCompletePush, &CSettingInfo::actionPointPush,
        &CSettingInfo::vibration,
    };
    static constexpr size_t tokenUnits = 512;
    void read(ByteReader& reader);

    std::array<bool, switchOrder.size()> switches{};
    std::string pushToken;
};
