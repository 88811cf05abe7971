/*
 * Unpacks the replies about the village, field by field in the order of the bytes. Gifts and
 * crests read themselves through their own records, and times go through `readDateTime`.
 */
#include "Classes/net/replies/VillageReplies.h"

#include "Classes/common/texts/GameClockText.h"
#include "Classes/net/replies/PackedLists.h"

void CTileInfo::read(ByteReader& reader) {
    // The type is not among the packed bytes, so it is set here to mark the object as a tile.
    object.recordType = OBJECT_INFO::tileRecord;
    object.objectKey = reader.read<int64_t>();
    object.objectId = reader.read<int16_t>();
    object.direction = reader.read<uint8_t>();
    object.x = reader.read<int16_t>();
    object.y = reader.read<int16_t>();
    object.layerIndex = reader.read<uint8_t>();
}

// The count has 16 bits here, unlike the byte of `readList`, so a village may have more than 255
// tiles. A negative count gives none.
void TileListReply::read(ByteReader& reader) { tiles = readRecords<CTileInfo>(reader, reader.read<int16_t>()); }

void UpgradeReply::read(ByteReader& reader) {
    reader.skip(24);
    // This total comes with 32 bits, while the other village replies send gold with 64; the field
    // is wide enough for both.
    gold = reader.read<int32_t>();
}

void CompletionReply::read(ByteReader& reader) {
    gold = reader.read<int64_t>();
    cash = reader.read<int64_t>();
}

void ProductionReply::read(ByteReader& reader) {
    amount = reader.read<int32_t>();
    reader.skip(4);
    gold = reader.read<int64_t>();
    startTime = readDateTime(reader);
}

void RitualReply::read(ByteReader& reader) {
    exp = reader.read<int32_t>();
    reader.skip(2);
    gold = reader.read<int64_t>();
    cash = reader.read<int64_t>();
    reader.skip(10);
    gained.read(reader);
}

void TreasureBoxTimeReply::read(ByteReader& reader) {
    start = readDateTime(reader);
    end = readDateTime(reader);
}

void TreasureBoxReply::read(ByteReader& reader) {
    gift = readRecord<CPostData>(reader);
    next.read(reader);
}
