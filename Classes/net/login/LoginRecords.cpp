/*
 * Unpacks the login, new account and option replies straight from the bytes, so the order and
 * width of each read and skip is the format itself: changing one shifts all that follow it.
 */
#include "Classes/net/login/LoginRecords.h"

#include "engine/data/Bytes.h"

void CNetRetAuthLogin::read(ByteReader& reader) {
    reader.skip(1);
    accountId = reader.read<int64_t>();
    loginKey = reader.read<int32_t>();
    headerByte = reader.read<uint8_t>();
    hasLoginReward = reader.read<bool>();
    loginCount = reader.read<uint8_t>();
    reader.skip(3);
    // Braces evaluate their reads from left to right, which keeps the three values in packet
    // order; constructor parentheses wouldn't promise that.
    for (DailyPackage& package : dailyPackages)
        package = {reader.read<bool>(), reader.read<int32_t>(), reader.read<int32_t>()};
    firstPackageBought = reader.read<bool>();
    cryptoKey = reader.text16(34);
    for (bool& bought : levelUpPackageBought) bought = reader.read<bool>();
    warClosedEndHour = reader.read<uint8_t>();
    warClosedStartHour = reader.read<uint8_t>();
    reader.skip(2);  // another span of hours, which no rule looks at
    rankingResetEndHour = reader.read<uint8_t>();
    rankingResetStartHour = reader.read<uint8_t>();
    resetHour = reader.read<uint8_t>();
}

void NewAccountRecord::read(ByteReader& reader) {
    reader.skip(1);
    loginCount = reader.read<uint8_t>();
}

void OptionRecord::read(ByteReader& reader) {
    reader.skip(1);
    // The position decides the meaning: SetOption() pairs each one with switchOrder.
    for (bool& isOn : switches) isOn = reader.read<bool>();
    reader.skip(1);
    pushToken = reader.text16(tokenUnits);
}
