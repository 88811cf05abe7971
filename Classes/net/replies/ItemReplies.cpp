/*
 * Unpacks the records about equipment, crests and essences, each in one pass from front to back.
 * Two of them also check what they read and call `fail` on the reader when a value is out of
 * range. The fields are already filled by then, so they must not be used after a failure.
 */
#include "Classes/net/replies/ItemReplies.h"

#include "Classes/net/replies/PackedLists.h"

void ItemListReply::read(ByteReader& reader) {
    reader.skip(1);
    items = readList<CEquipItem>(reader);
}

void ItemUpgradeReply::read(ByteReader& reader) {
    reader.skip(16);
    level = reader.read<uint8_t>();
    gold = reader.read<int64_t>();
}

void ComposedItemReply::read(ByteReader& reader) {
    gold = reader.read<int64_t>();
    reader.skip(16);
    item = readRecord<CEquipItem>(reader);
}

void ItemOptionReply::read(ByteReader& reader) {
    constexpr int optionsOfAnItem = 3;
    reader.skip(8);
    option.index = reader.read<uint8_t>();
    option.optionType = reader.read<uint8_t>();
    option.minValue = reader.read<int16_t>();
    option.maxValue = reader.read<int16_t>();
    // The byte is unsigned, so only the upper bound needs a check: 2 passes and 3 fails.
    if (option.index >= optionsOfAnItem) reader.fail();
}

void UnequipReply::read(ByteReader& reader) {
    reader.skip(9);
    cash = reader.read<int64_t>();
}

void ItemInventoryReply::read(ByteReader& reader) {
    reader.skip(1);
    cash = reader.read<int64_t>();
    slots = reader.read<uint8_t>();
}

void ItemCollectionReply::read(ByteReader& reader) { readBytes(reader, owned); }

void CrestListReply::read(ByteReader& reader) { totals = readList<CCrestInfo>(reader); }

void DisassemblyReply::read(ByteReader& reader) {
    constexpr size_t mostGains = 10;
    reader.skip(1);
    gains = readList<CCrestInfo>(reader);
    // Exactly ten gains pass; the eleventh makes the whole record fail.
    if (gains.size() > mostGains) reader.fail();
}

void ComposedCrestReply::read(ByteReader& reader) {
    reader.skip(1);
    gold = reader.read<int64_t>();
}

void CrestExchangeReply::read(ByteReader& reader) {
    // Always two, with no count in the record, so the gold starts at byte 16.
    totals = readRecords<CCrestInfo>(reader, 2);
    gold = reader.read<int64_t>();
}

void EssenceExchangeReply::read(ByteReader& reader) {
    totals = {readRecord<CCrestInfo>(reader)};
    gold = reader.read<int64_t>();
    // The flag is read once, when the loop starts. Set, it brings three more totals and makes four
    // in all; clear, one more and two in all.
    for (int left = reader.read<bool>() ? 3 : 1; left > 0; --left) totals.push_back(readRecord<CCrestInfo>(reader));
}
