/*
 * Builds a mail either from JSON, where fields are found by name, or from a packed record, where
 * they are found by position alone.
 */
#include "Classes/data/records/CPostData.h"

#include "Classes/common/texts/GameClockText.h"
#include "engine/data/Bytes.h"
#include "engine/data/Value.h"

CPostData::CPostData(const Value& json)
    : mailKey(json["MailKey"].toInt64()),
      fromId(json["FromID"].toInt64()),
      fromName(json["FromName"].text()),
      title(json["Title"].text()),
      message(json["Message"].text()),
      recvTime(timeOf(json["RecvTime"])),
      giftType(static_cast<MAIL_GIFT_TYPE>(json["GiftType"].toInt())),
      subType(json["subType"].toInt()),
      itemId(json["ItemID"].toInt()),
      value(json["Value"].toInt()),
      status(json["Status"].toInt()),
      cashFlag(json["cashFlag"].toInt()) {}

// The order and widths of the reads are the format itself. At two bytes a character the three
// texts take 316 bytes, the numbers and the skipped byte 29, which leaves 6 of the 351 for the
// date.
CPostData::CPostData(ByteReader& reader) {
    reader.skip(1);
    giftType = static_cast<MAIL_GIFT_TYPE>(reader.read<uint8_t>());
    subType = reader.read<uint8_t>();
    itemId = reader.read<int32_t>();
    value = reader.read<int32_t>();
    mailKey = reader.read<int64_t>();
    fromId = reader.read<int64_t>();
    fromName = reader.text16(18);
    title = reader.text16(40);
    message = reader.text16(100);
    recvTime = readDateTime(reader);
    status = reader.read<uint8_t>();
    cashFlag = reader.read<uint8_t>();
}
