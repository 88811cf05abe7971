/*
 * Unpacks the ranking replies into plain structs, taking the fields in the order in which the
 * bytes come. Three of the replies share the block of four 32-bit numbers that `Standing` reads,
 * and the two row lists go through `readList`, whose one-byte count limits a reply to 255 rows.
 */
#include "Classes/net/replies/RankingReplies.h"

#include "Classes/net/replies/PackedLists.h"

void Standing::read(ByteReader& reader) {
    score = reader.read<int32_t>();
    rankedTotal = reader.read<int32_t>();
    rank = reader.read<int32_t>();
    percentOffset = reader.read<int32_t>();
}

void CNetRetGetRangeRankList::read(ByteReader& reader) { rows = readList<CPVPRankingData>(reader); }

void CNetRetMyRank::read(ByteReader& reader) {
    reader.skip(8);
    rank = reader.read<int32_t>();
}

void CNetRetGetRankReward::read(ByteReader& reader) {
    standing.read(reader);
    for (int& value : recordValues) value = reader.read<int32_t>();
    cash = reader.read<int64_t>();
    medalKind = reader.read<uint8_t>();
    medals = reader.read<int32_t>();
}

void CNetRetGetCrackOfTimeRankingList::read(ByteReader& reader) {
    reader.skip(3);
    rows = readList<CCreviceRankingData>(reader);
}

void CNetRetGetMyCrackOfTimeRanking::read(ByteReader& reader) {
    reader.skip(3);
    standing.read(reader);
}

void CNetRetGetCrackOfTimeRankReward::read(ByteReader& reader) {
    standing.read(reader);
    // Two bytes lie here between the standing and the medals, where the reward for plunder has its
    // four record values and the cash.
    reader.skip(2);
    medalKind = reader.read<uint8_t>();
    medals = reader.read<int32_t>();
}

void CreviceArmiesReply::read(ByteReader& reader) {
    reader.skip(11);
    armies = readLoggedTeam(reader);
}
