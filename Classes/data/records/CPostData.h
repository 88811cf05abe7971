#pragma once

#include "Classes/data/records/GameTime.h"
#include "Classes/data/records/Record.h"

#include <string>

class ByteReader;
class Value;

/// What a mail or another reward holds. Tables name rewards by the same numbers.
enum class MAIL_GIFT_TYPE : int {
    Gold = 1,
    Cash = 2,
    ActionPoints = 3,
    Army = 4,
    Equipment = 5,
    ResourceItem = 6,
    ArmyDraw = 7,
    EquipmentDraw = 8,
    ResourceItems = 9,
    NobleArmy1 = 10,
    NobleArmy2 = 11,
    GuildCoins = 12,
    WorkerHouse = 13,
    Medal0 = 19,
    Medal1 = 20,
    Medal2 = 21,
    Medal3 = 22,
    MileagePoints = 23,
    CashItem = 25,
    SweepTickets = 26,
};

/// One mail of the mail box.
class CPostData : public Record {
public:
    CPostData() = default;
    /// From the server's JSON. What is missing or of another kind stays empty.
    explicit CPostData(const Value& json);
    /// From its packed record.
    explicit CPostData(ByteReader& reader);
    static constexpr size_t packedSize = 351;

    int64_t mailKey = 0;
    int64_t fromId = 0;
    std::string fromName;
    std::string title;
    std::string message;
    _GAME_TIME recvTime;
    MAIL_GIFT_TYPE giftType{};
    int subType = 0;
    int itemId = 0;
    int value = 0;  // how many
    int status = 0;
    int cashFlag = 0;
};
