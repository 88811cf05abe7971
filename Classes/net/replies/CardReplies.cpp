/*
 * Unpacks the records about heroes and army cards. Each `read` walks the record once from the
 * front, skipping bytes the game doesn't use, so a wrong width or skip shifts every field after
 * it. Lists and whole cards are left to the helpers readList and readRecord.
 */
#include "Classes/net/replies/CardReplies.h"

#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/net/replies/PackedLists.h"

void HeroListReply::read(ByteReader& reader) { heroes = readList<CHeroData>(reader); }

void HeroLevelUpReply::read(ByteReader& reader) {
    // The level is at byte 8, the crests take 9 to 16 and the gold 17 to 24, 25 bytes in all.
    reader.skip(8);
    level = reader.read<uint8_t>();
    crestsLeft.read(reader);
    gold = reader.read<int64_t>();
}

void ArmyListReply::read(ByteReader& reader) { armies = readList<CArmyData>(reader); }

void ArmyLevelUpReply::read(ByteReader& reader) {
    level = reader.read<int32_t>();
    exp = reader.read<int32_t>();
}

void CNetRetArmyGradeUp::read(ByteReader& reader) {
    // Gold starts at byte 18, cash at 26 and the two cards at 34; the skips of 4 keep these
    // places.
    reader.skip(18);
    gold = reader.read<int32_t>();
    reader.skip(4);
    cash = reader.read<int32_t>();
    reader.skip(4);
    for (auto& army : results) army = readRecord<CArmyData>(reader);
    crestsLeft.read(reader);
}

void CNetRetGetArmyGradeUpRetryInfo::read(ByteReader& reader) {
    soldierType = reader.read<int8_t>();
    civil = reader.read<int8_t>();
    reader.skip(1);
    for (Preview& preview : previews) {
        // The gap lies only between the previews. Each takes 36 bytes, so the first covers bytes 3
        // to 38 and the second 42 to 77.
        if (&preview != &previews.front()) reader.skip(3);
        preview.armyId = reader.read<int32_t>();
        preview.grade = reader.read<uint8_t>();
        reader.skip(30);
        preview.isMarked = reader.read<uint8_t>() == 1;
    }
}

void GradeUpRetryReply::read(ByteReader& reader) { cash = reader.read<int64_t>(); }

void GradeUpChoiceReply::read(ByteReader& reader) {
    reader.skip(1);
    kept = readRecord<CArmyData>(reader);
}

void TitleReply::read(ByteReader& reader) {
    armyKey = reader.read<int64_t>();
    // Puts the gold at byte 48, after the 8 bytes of the key.
    reader.skip(40);
    gold = reader.read<int64_t>();
}

void ArmyInventoryReply::read(ByteReader& reader) {
    cash = reader.read<int64_t>();
    slots = reader.read<uint8_t>();
}

void ArmyCollectionReply::read(ByteReader& reader) {
    // No count precedes the marks: the array sizes alone divide the record, 101 bytes and then 21.
    readBytes(reader, owned);
    readBytes(reader, rewarded);
}
