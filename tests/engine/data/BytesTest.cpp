/*
 * Writes numbers, flags and fixed-size text fields into bytes and reads them back in the same
 * order. The reader moves forward with each read and remembers a failure, so a caller can read a
 * whole record and ask ok once at the end. Sizes of text16 fields count 16-bit units, not bytes.
 */
#include "engine/data/Bytes.h"

#include <gtest/gtest.h>

namespace {

TEST(BytesTest, ReadsWhatWasWritten) {
    ByteWriter writer;
    writer.write<uint8_t>(2);
    writer.write<int64_t>(-5'000'000'000);
    writer.write<float>(0.5f);
    writer.text("name", 8);
    writer.text16("\uAC00\U0001F600", 6);
    writer.write<bool>(true);
    EXPECT_EQ(writer.size(), 1u + 8 + 4 + 8 + 12 + 1);
    EXPECT_EQ(writer.data()[1], 0x00);
    // The number fills bytes 1 to 8, lowest first; being negative, it ends in 0xFF.
    EXPECT_EQ(writer.data()[8], 0xFF) << "little-endian";

    ByteReader reader(writer.data());
    // 34 bytes were written, which is room for 17 items of two bytes but not for 18.
    EXPECT_TRUE(reader.canHold(17, 2));
    EXPECT_FALSE(reader.canHold(18, 2));
    EXPECT_FALSE(reader.canHold(~0ull, 8));
    EXPECT_EQ(reader.read<uint8_t>(), 2);
    EXPECT_EQ(reader.read<int64_t>(), -5'000'000'000);
    EXPECT_EQ(reader.read<float>(), 0.5f);
    EXPECT_EQ(reader.text(8), "name");
    EXPECT_EQ(reader.text16(6), "\uAC00\U0001F600");
    EXPECT_TRUE(reader.read<bool>());
    EXPECT_TRUE(reader.ok());
    EXPECT_EQ(reader.remaining(), 0u);
}

TEST(BytesTest, AShortRecordGivesZerosAndFails) {
    uint8_t bytes[] = {1, 2, 3, 4, 5};
    ByteReader reader(bytes);
    EXPECT_EQ(reader.read<uint16_t>(), 0x0201);
    // Three bytes are left where four are needed. The failure sticks, so the single byte asked for
    // next is refused too.
    EXPECT_EQ(reader.read<uint32_t>(), 0u);
    EXPECT_FALSE(reader.ok());
    EXPECT_EQ(reader.read<uint8_t>(), 0) << "what follows would be read at a wrong place";

    // Six is one more than there is. Doubling 1 << 63 for 16-bit units overflows to 0, so a check
    // of the byte count alone would let it pass.
    for (size_t count : {size_t{6}, ~size_t{0}, size_t{1} << 63}) {
        EXPECT_FALSE([&] {
            ByteReader r(bytes);
            return r.text(count).empty() ? r.ok() : true;
        }());
        EXPECT_FALSE([&] {
            ByteReader r(bytes);
            return r.text16(count).empty() ? r.ok() : true;
        }());
        EXPECT_FALSE([&] {
            ByteReader r(bytes);
            r.skip(count);
            return r.ok();
        }());
    }
    ByteReader nothing(std::string_view{});
    EXPECT_TRUE(nothing.text(0).empty() && nothing.text16(0).empty() && nothing.ok());
}

TEST(BytesTest, TextsFillTheirFieldsOrAreCutBetweenCharacters) {
    ByteWriter writer;
    writer.text("ab\uAC00", 5);  // the third character has no room beside the closing zero
    // The second character takes two units, which with the first would fill all three and leave no
    // closing zero, so only the a is written.
    writer.text16("a\U0001F600", 3);
    writer.text("lost", 0);
    writer.text16("lost", 0);
    EXPECT_EQ(writer.data(), (std::vector<uint8_t>{'a', 'b', 0, 0, 0, 'a', 0, 0, 0, 0, 0}));

    // A field may also be full to its last unit, or end inside a character.
    const uint8_t full[] = {'a', 'b', 0xEA, 'a', 0, 0x3D, 0xD8};
    ByteReader reader(full);
    EXPECT_EQ(reader.text(3), "ab\xEA");
    // The last unit is 0xD83D, the first half of a surrogate pair without its second.
    EXPECT_EQ(reader.text16(2), "a\uFFFD");
    EXPECT_TRUE(reader.ok());
    ByteReader odd(std::string_view("\7"));
    // The byte 7 counts as true, like other values than 0.
    EXPECT_TRUE(odd.read<bool>());
}

}  // namespace
