#pragma once

#include "engine/data/Bytes.h"
#include "engine/data/Value.h"
#include "localserver/account/AccountData.h"

namespace Server {

/// The "rc" of an answer.
enum class Result {
    Fine = 0,
    // The game has no words of its own for these three.
    NotAllowed = 1,
    TooPoor = 2,
    NotFound = 3,
    WrongLogin = 4,
    WrongCryptoKey = 10,
    NewAccount = 101,
    AlreadyMember = 103,
    NicknameTaken = 105,
    Leaving = 108,
    WrongTransferCode = 113,
    TransferCodeExpired = 114,
    AlreadyFriends = 202,
    NoSuchPlayer = 206,
    TooManyFriends = 207,
    NoOpponent = 259,
    UpgradeFailed = 353,
    NoSuchGuild = 700,
    InAGuildAlready = 701,
    GuildIsFull = 702,
    NotInAGuild = 705,
    OnlyForTheMaster = 706,
    OnlyForOfficers = 707,
    TooLittleGuildScore = 708,
    NothingToCollect = 709,
    HighestGuildLevel = 710,
    MasterCannotLeave = 712,
    PlayerIsGone = 717,
    AskedAlready = 718,
    WarIsOver = 723,
    CollectedToday = 724,
    NoHallOfFame = 729,
    BossHasLeft = 731,
    NoPlaysLeft = 734,
    AnotherFights = 735,
    TooManyOfficers = 736,
    MercenaryChanged = 739,
    WarRewardWaits = 746,
    NoReward = 800,
    NotPaid = 902,
    RankingCounted = 1000,
    RewardWaits = 1003,
    ReceiptUsed = 60000,
    ReceiptForged = 60001,
    CouponUsed = 60100,
    NoSuchCoupon = 60102,
};

/// A packed record of an answer, written field by field: `Packed().i64(account.gold).at(16).time(now)`.
class Packed {
public:
    Packed& u8(int64_t number) { return write<uint8_t>(number); }
    Packed& i16(int64_t number) { return write<int16_t>(number); }
    Packed& i32(int64_t number) { return write<int32_t>(number); }
    Packed& i64(int64_t number) { return write<int64_t>(number); }
    /// In so many 16-bit units.
    Packed& text(std::string_view words, size_t units);
    Packed& time(Time moment);
    /// So many bytes in which the bits of these numbers are set.
    Packed& bits(const std::vector<int>& numbers, size_t bytes);
    /// Zeros, where the game reads nothing: so many, or up to an offset.
    Packed& skip(size_t bytes);
    Packed& at(size_t offset);

    Packed& put(const Stored::Army& army);
    Packed& put(const Stored::Item& item);
    Packed& put(const Stored::Hero& hero);
    Packed& put(const Stored::Mail& mail);
    /// Of a crest.
    Packed& put(const Stored::Count& crests) { return i32(crests.id).i32(crests.count); }
    Packed& put(const Stored::GateSkill& skill) { return u8(skill.id).u8(skill.level).u8(skill.count).u8(skill.used); }
    Packed& put(const Stored::Defence& defence);
    Packed& put(const Packed& record);

    /// Records back to back.
    Packed& all(const auto& records) {
        for (const auto& record : records) put(record);
        return *this;
    }
    /// The same behind a byte that counts them, so at most 255.
    template <class Record>
    Packed& counted(const std::vector<Record>& records) {
        size_t count = std::min<size_t>(records.size(), 255);
        return u8(static_cast<int64_t>(count)).all(std::span(records).first(count));
    }

    const std::vector<uint8_t>& bytes() const { return writer_.data(); }

private:
    template <class Number>
    Packed& write(int64_t number) {
        writer_.write(static_cast<Number>(number));
        return *this;
    }

    ByteWriter writer_;
};

struct Answer {
    /// A command just returns its record.
    Answer(const Packed& packed, Result code = Result::Fine) : result(code), record(packed.bytes()) {}
    Answer() = default;

    Result result = Result::Fine;
    /// Nothing that the command has changed is kept. Other answers keep it, whatever their result.
    bool isRefusal = false;
    /// One of the two, or neither.
    Value document;
    std::optional<std::vector<uint8_t>> record;
};

Answer document(std::initializer_list<std::pair<std::string_view, Value>> entries = {});
Answer refused(Result result = Result::NotAllowed);

}  // namespace Server
