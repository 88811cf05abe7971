/*
 * Builds the same mail record from JSON and from the packed binary form, then compares the fields
 * read back. The binary test writes the bytes in the order in which the constructor takes them, so
 * a change to the layout must be made in both places. It ends with a record cut short, which the
 * reader has to report.
 */
#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/records/CPostData.h"
#include "engine/data/Bytes.h"
#include "engine/data/Documents.h"

#include <gtest/gtest.h>

TEST(MailTest, ComesAsJson) {
    // The key is larger than 32 bits can hold, and Message is an object instead of a string, which
    // leaves the text empty.
    CPostData mail(readJson(R"({"MailKey": 5000000000, "FromID": 9, "FromName": "Ada", "Title": "Thanks",
        "Message": {"a": 1}, "RecvTime": "2024-05-04 12:00:00", "GiftType": 6, "subType": 1, "ItemID": 7, "Value": 30,
        "Status": 1, "cashFlag": 1})"));
    EXPECT_EQ(mail.mailKey, 5000000000);
    EXPECT_EQ(mail.fromName, "Ada");
    EXPECT_EQ(mail.title, "Thanks");
    EXPECT_EQ(mail.message, "") << "of another kind";
    EXPECT_EQ(GAME_TIMEToString(mail.recvTime), "2024-05-04 12:00:00");
    EXPECT_EQ(mail.giftType, MAIL_GIFT_TYPE::ResourceItem);
    EXPECT_EQ(mail.itemId, 7);
    EXPECT_EQ(mail.value, 30);
    EXPECT_EQ(mail.cashFlag, 1);
}

TEST(MailTest, ComesAsAPackedRecord) {
    ByteWriter record;
    for (uint8_t byte : {0xEE, 5, 2}) record.write(byte);  // not to be read, equipment, its kind
    record.write<int32_t>(21);
    record.write<int32_t>(1);
    record.write<int64_t>(5000000000);
    record.write<int64_t>(9);
    for (int unit = 0; unit < 18; ++unit) record.write<uint16_t>('x');  // fills its field, without an end
    record.text16("Thanks", 40);
    record.text16("Grüße", 100);
    // The year is written as an offset from 2000, so 24, 5, 4, 12, 0, 0 reads back as 2024-05-04
    // 12:00:00.
    for (uint8_t part : {24, 5, 4, 12, 0, 0}) record.write(part);
    record.write<uint8_t>(1);
    record.write<uint8_t>(0);
    ASSERT_EQ(record.size(), CPostData::packedSize);

    ByteReader reader(record.data());
    CPostData mail(reader);
    EXPECT_TRUE(reader.ok());
    EXPECT_EQ(mail.giftType, MAIL_GIFT_TYPE::Equipment);
    EXPECT_EQ(mail.subType, 2);
    EXPECT_EQ(mail.itemId, 21);
    EXPECT_EQ(mail.mailKey, 5000000000);
    EXPECT_EQ(mail.fromId, 9);
    EXPECT_EQ(mail.fromName, std::string(18, 'x'));
    EXPECT_EQ(mail.title, "Thanks");
    EXPECT_EQ(mail.message, "Grüße");
    EXPECT_EQ(GAME_TIMEToString(mail.recvTime), "2024-05-04 12:00:00");
    EXPECT_EQ(mail.status, 1);

    // The constructor still returns when the bytes run out, so a caller learns of the failure from
    // the reader's ok().
    ByteReader cut(std::span(record.data()).first(350));
    CPostData half(cut);
    EXPECT_FALSE(cut.ok());
}
