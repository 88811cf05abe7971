/*
 * Unpacks the replies about quests, the day's presents, events and mail. Each read moves the
 * reader on, so the order of the lines is the layout of the reply, and a read left out or swapped
 * would shift the fields behind it. Plain lists go through `readList`, while a mail gift first
 * reads its type and then the one kind of content that belongs to it.
 */
#include "Classes/net/replies/RewardReplies.h"

#include "Classes/common/texts/GameClockText.h"
#include "Classes/net/replies/PackedLists.h"

// ---- Quests

void CQuestInfo::read(ByteReader& reader) {
    questId = reader.read<int32_t>();
    reader.skip(1);
    periodType = static_cast<PERIOD_TYPE>(reader.read<uint8_t>());
    status = reader.read<uint8_t>();
    progress = reader.read<int32_t>();
}

void QuestListReply::read(ByteReader& reader) {
    reader.skip(1);
    quests = readList<CQuestInfo>(reader);
}

void QuestRewardReply::read(ByteReader& reader) {
    reader.skip(4);
    // The flag says whether a follow-up quest comes. If so, its record takes 4 + 1 + 1 + 1 + 4 =
    // 11 bytes; otherwise `next` stays empty.
    if (reader.read<bool>()) next = readRecord<CQuestInfo>(reader);
}

void CNetRetGetLevelupPackageInfo::read(ByteReader& reader) {
    for (auto& package : claims) readBytes(reader, package);
}

void CNetRetSelectLevelupRewardAr::read(ByteReader& reader) { readBytes(reader, claims); }

// ---- Each day

void PackageRewardReply::read(ByteReader& reader) { isGiven = reader.read<bool>(); }

void AttendanceRewardReply::read(ByteReader& reader) {
    loginReward = reader.read<bool>();
    attendanceReward = reader.read<bool>();
}

void BurningTimesReply::Event::read(ByteReader& reader) {
    kind = reader.read<uint8_t>();
    percent = reader.read<int32_t>();
    start = readDateTime(reader);
    end = readDateTime(reader);
}

void BurningTimesReply::read(ByteReader& reader) { events = readList<Event>(reader); }

// ---- Mail

void MailListReply::read(ByteReader& reader) { mails = readList<CPostData>(reader); }

template <class Card>
static auto readDrawn(ByteReader& reader) {
    // `readList` doesn't fit here, as one more byte stands between the count and the first card.
    int count = reader.read<uint8_t>();
    reader.skip(1);
    return readRecords<Card>(reader, count);
}

void MailGiftReply::read(ByteReader& reader) {
    if (reader.remaining() == 0) return;  // the server has found nothing to give
    mailKey = reader.read<int64_t>();
    giftType = static_cast<MAIL_GIFT_TYPE>(reader.read<uint8_t>());
    switch (giftType) {
        using enum MAIL_GIFT_TYPE;
        case Army:
            // A single gift comes without a count. Reading it as a list of one puts it into the
            // same vector that a draw fills, so whoever books the gift needs only one way for
            // both.
            armies = readRecords<CArmyData>(reader, 1);
            break;
        case ArmyDraw:
            armies = readDrawn<CArmyData>(reader);
            break;
        case Equipment:
            items = readRecords<CEquipItem>(reader, 1);
            break;
        case EquipmentDraw:
            items = readDrawn<CEquipItem>(reader);
            break;
        case ResourceItem:
            resources = readRecords<CCrestInfo>(reader, 1);
            break;
        case ResourceItems:
            resources = readList<CCrestInfo>(reader);
            break;
        case Medal0:
        case Medal1:
        case Medal2:
        case Medal3:
        case MileagePoints:
        case SweepTickets:
            total = reader.read<int64_t>();
            break;
        // A type without a case leaves the lists empty and the total at 0, but the mail's key and
        // the type are already set.
        default:
            break;
    }
}

void MailWealthReply::read(ByteReader& reader) {
    actingPoints = reader.read<int32_t>();
    guildCoins = reader.read<int32_t>();
    cash = reader.read<int64_t>();
    gold = reader.read<int64_t>();
    // The four totals take 4 + 4 + 8 + 8 = 24 bytes; the 48 behind them fill no field.
    reader.skip(48);
}
