#pragma once

#include "Classes/data/quests/QuestTypes.h"
#include "Classes/data/records/CArmyData.h"
#include "Classes/data/records/CEquipItem.h"
#include "Classes/data/records/CPostData.h"
#include "Classes/net/replies/CrestInfo.h"
#include "Classes/net/wire/Command.h"

#include <array>
#include <optional>
#include <vector>

// Packed replies about quests, the day's presents, events and mail.

// ---- Quests

struct CQuestInfo {
    int questId = 0;  // mostly with the step in its last three digits
    PERIOD_TYPE periodType = PERIOD_TYPE::Permanent;
    int status = 0;
    int progress = 0;
    void read(ByteReader& reader);
};

/// "GetQuest"
struct QuestListReply {
    std::vector<CQuestInfo> quests;
    void read(ByteReader& reader);
};

/// "GetQuestReward"
struct QuestRewardReply {
    std::optional<CQuestInfo> next;
    void read(ByteReader& reader);
};

/// "GetLevelupPackageInfo": as `MarkBits` takes them.
struct CNetRetGetLevelupPackageInfo {
    std::array<std::array<uint8_t, 8>, 2> claims{};
    void read(ByteReader& reader);
};

/// "SelectLevelupRewardAr": likewise.
struct CNetRetSelectLevelupRewardAr {
    std::array<uint8_t, 8> claims{};
    void read(ByteReader& reader);
};

// ---- Each day

/// "PackageReward"
struct PackageRewardReply {
    static constexpr Command commands[] = {Command::PackageReward};
    bool isGiven = false;
    void read(ByteReader& reader);
};

/// "AttendanceReward"
struct AttendanceRewardReply {
    static constexpr Command commands[] = {Command::AttendanceReward};
    bool loginReward = false;
    bool attendanceReward = false;
    void read(ByteReader& reader);
};

/// "GetHotTimeEventList"
struct BurningTimesReply {
    struct Event {
        int kind = 0;  // an `EBurningTimeType`, if the game knows it
        int percent = 0;
        _GAME_TIME start;
        _GAME_TIME end;
        void read(ByteReader& reader);
    };
    std::vector<Event> events;
    void read(ByteReader& reader);
};

// ---- Mail

/// "GetMailList"
struct MailListReply {
    std::vector<RefPtr<CPostData>> mails;
    void read(ByteReader& reader);
};

/// "ReceiveMailItem". The mail box books the gift; its type says which of the fields hold it.
struct MailGiftReply {
    int64_t mailKey = 0;
    MAIL_GIFT_TYPE giftType{};
    std::vector<RefPtr<CArmyData>> armies;
    std::vector<RefPtr<CEquipItem>> items;
    std::vector<CCrestInfo> resources;  // gains
    int64_t total = 0;                  // of medals, mileage or tickets
    void read(ByteReader& reader);
};

/// "ReceivePostItemCollective": totals, and 0 or less for what has not changed.
struct MailWealthReply {
    int actingPoints = 0;
    int guildCoins = 0;
    int64_t cash = 0;
    int64_t gold = 0;
    void read(ByteReader& reader);
};
