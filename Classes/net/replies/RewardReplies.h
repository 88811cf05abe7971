#pragma once

#include "Classes/data/quests/QuestTypes.h"
#include "Classes/data/records/CPostData.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/net/ServerReply.h"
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

struct QuestListReply : ListReply {
    static constexpr Command commands[] = {Command::GetQuest, Command::GetAchievementQuest, Command::GetLordQuest};
    std::vector<CQuestInfo> quests;
    void read(ByteReader& reader);
};

struct QuestRewardReply {
    static constexpr Command commands[] = {Command::GetQuestReward};
    std::optional<CQuestInfo> next;
    void read(ByteReader& reader);
};

/// As `MarkBits` takes them.
struct CNetRetGetLevelupPackageInfo {
    static constexpr Command commands[] = {Command::GetLevelupPackageInfo};
    std::array<std::array<uint8_t, 8>, 2> claims{};
    void read(ByteReader& reader);
};

/// As `MarkBits` takes them.
struct CNetRetSelectLevelupRewardAr {
    static constexpr Command commands[] = {Command::SelectLevelupRewardAr};
    std::array<uint8_t, 8> claims{};
    void read(ByteReader& reader);
};

// ---- Each day

struct PackageRewardReply {
    static constexpr Command commands[] = {Command::PackageReward};
    bool isGiven = false;
    void read(ByteReader& reader);
};

struct AttendanceRewardReply {
    static constexpr Command commands[] = {Command::AttendanceReward};
    bool loginReward = false;
    bool attendanceReward = false;
    void read(ByteReader& reader);
};

struct BurningTimesReply : ListReply {
    static constexpr Command commands[] = {Command::GetHotTimeEventList};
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

struct MailListReply : ListReply {
    static constexpr Command commands[] = {Command::GetMailList};
    std::vector<RefPtr<CPostData>> mails;
    void read(ByteReader& reader);
};

/// The mail box books the gift; its type says which of the fields hold it.
struct MailGiftReply {
    static constexpr Command commands[] = {Command::ReceiveMailItem};
    int64_t mailKey = 0;
    MAIL_GIFT_TYPE giftType{};
    std::vector<RefPtr<CArmyData>> armies;
    std::vector<RefPtr<CEquipItem>> items;
    std::vector<CCrestInfo> resources;  // gains
    int64_t total = 0;                  // of medals, mileage or tickets
    void read(ByteReader& reader);
};

/// Totals, and 0 or less for what has not changed.
struct MailWealthReply {
    static constexpr Command commands[] = {Command::ReceivePostItemCollective};
    int actingPoints = 0;
    int guildCoins = 0;
    int64_t cash = 0;
    int64_t gold = 0;
    void read(ByteReader& reader);
};
