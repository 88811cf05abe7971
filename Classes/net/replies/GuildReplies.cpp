/*
 * Unpacks the records about guilds, hired armies and the guild war. Most are a few fixed fields or
 * one list, read front to back. The lent armies are the exception: their hires lie behind all the
 * army records, so two readers are used to bring them together.
 */
#include "Classes/net/replies/GuildReplies.h"

#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/net/replies/PackedLists.h"

void GuildRankingReply::read(ByteReader& reader) { guilds = readList<CGuildData>(reader); }

void LentArmiesReply::read(ByteReader& reader) {
    constexpr size_t armySize = 27;
    int armyCount = reader.read<uint8_t>();
    int hiresOfFirst = reader.read<uint8_t>();
    int hiresOfOthers = reader.read<uint8_t>();
    // Cuts the army records out and moves the main reader past them to the hires, so this must
    // come before both lists are read. With counts 3, 2 and 4, it takes 81 bytes, then 2 hires go
    // to army 0, and armies 1 and 2 are both given the same list of 4.
    ByteReader armyRecords(reader.bytes(armyCount * armySize));
    auto first = readRecords<STRegisterInfo>(reader, hiresOfFirst);
    auto others = readRecords<STRegisterInfo>(reader, hiresOfOthers);
    for (int army = 0; army < armyCount; ++army)
        armies.push_back(make<CArmyRegisterData>(armyRecords, army == 0 ? first : others));
}

void WithdrawnArmyReply::read(ByteReader& reader) {
    reader.skip(1);
    guildCoins = reader.read<int32_t>();
}

void MercenaryListReply::read(ByteReader& reader) { mercenaries = readList<CGuildArmyData>(reader); }

void CNetRetGetUseAllianceArmyInfo::read(ByteReader& reader) {
    ownerId = reader.read<int64_t>();
    slot = reader.read<uint8_t>();
    army = readRecord<CArmyData>(reader);
    items = readList<_stItemDat>(reader);
    // Unlike those of an opponent's items, these options all have the first index.
    for (_stItemDat& item : items)
        for (_stItem_option& option : item.options) option.index = 0;
}

void GuildWarStartReply::read(ByteReader& reader) {
    reader.skip(1);
    cash = reader.read<int64_t>();
    siegePoint = reader.read<uint8_t>();
    siegePlayCount = reader.read<uint8_t>();
}

void GuildWarRewardReply::read(ByteReader& reader) {
    stageNumber = reader.read<uint8_t>();
    // Braces evaluate their initialisers from left to right, so the flag is read before the value.
    // Each place takes 9 bytes, the player's first.
    for (Place* place : {&player, &guild}) *place = {.isPercent = reader.read<bool>(), .value = reader.read<int64_t>()};
}
