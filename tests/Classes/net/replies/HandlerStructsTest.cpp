/*
 * Decodes packed replies straight into their structs, without sending them through the game, and
 * compares the fields with the numbers written at each offset. read() is the usual way: it also
 * proves that the struct uses the whole record, so a wrong field width shows up as a wrong length.
 * canRead() serves the records that are expected to fail and limits that are tried from both
 * sides. Neighbouring fields get different values, so that mixed-up fields can't go unnoticed.
 */
#include "Classes/net/replies/CardReplies.h"
#include "Classes/net/replies/GuildReplies.h"
#include "Classes/net/replies/ItemReplies.h"
#include "Classes/net/replies/RankingReplies.h"
#include "Classes/net/replies/RewardReplies.h"
#include "Classes/net/replies/ShopReplies.h"
#include "Classes/net/replies/VillageReplies.h"
#include "tests/Classes/net/replies/ReplyTest.h"

// Packed replies that only the waiting screen reads.

using HandlerStructsTest = GameStateTest;

// Drops the decoded content; what counts is whether the reader is still in order afterwards.
template <class Content>
static bool canRead(std::string_view bytes) {
    ByteReader reader(bytes);
    Content().read(reader);
    return reader.ok();
}

/// It must need the record to its last byte.
template <class Content>
static Content read(const Packed& record) {
    // Cuts off one byte and expects failure. The record can't be empty, since size() - 1 would
    // wrap round and cut nothing. EXPECT is used because ASSERT can't leave a function that
    // returns a value.
    EXPECT_FALSE(canRead<Content>(record.bytes.substr(0, record.bytes.size() - 1)));
    ByteReader reader(record.bytes);
    Content content;
    content.read(reader);
    EXPECT_TRUE(reader.ok());
    return content;
}

TEST_F(HandlerStructsTest, OfTheVillage) {
    EXPECT_EQ(read<UpgradeReply>(Packed(28).i32(24, 700)).gold, 700);
    auto totals = read<CompletionReply>(Packed(16).i64(0, bigKey).i64(8, 9));
    EXPECT_EQ(words(totals.gold, totals.cash), "5000000000 9");
    // The gift comes first as a whole mail, followed by twelve bytes with two dates of six bytes
    // each.
    auto box = read<TreasureBoxReply>(packedMail(8).append(Packed(12).date(0, 5).date(6, 6)));
    EXPECT_EQ(words(box.gift->mailKey, box.next.start.day, box.next.end.day), "8 5 6");
    // A negative count must give an empty list and leave the reader in order.
    EXPECT_TRUE(read<TileListReply>(Packed(2).i16(0, -3)).tiles.empty());
}

TEST_F(HandlerStructsTest, OfCardsAndItems) {
    auto hero = read<HeroLevelUpReply>(Packed(25).u8(8, 12).i32(9, 4).i32(13, 30).i64(17, 500));
    EXPECT_EQ(words(hero.level, hero.crestsLeft.resourceId, hero.crestsLeft.count, hero.gold), "12 4 30 500");
    auto army = read<ArmyLevelUpReply>(Packed(8).i32(0, 12).i32(4, 340));
    EXPECT_EQ(words(army.level, army.exp), "12 340");
    auto cards = read<ArmyInventoryReply>(Packed(9).i64(0, 50).u8(8, 205));
    auto items = read<ItemInventoryReply>(Packed(10).i64(1, 40).u8(9, 210));
    EXPECT_EQ(words(cards.cash, cards.slots, items.cash, items.slots), "50 205 40 210");
    // The type is a signed byte, so 255 reads as -1.
    auto open = read<CNetRetGetArmyGradeUpRetryInfo>(Packed(78).u8(0, 255).u8(1, 2));
    EXPECT_EQ(words(open.soldierType, open.civil), "-1 2");
    EXPECT_EQ(read<EssenceExchangeReply>(Packed(25)).totals.size(), 2u);

    // Both limits are signed 16-bit numbers: one is negative, and the other, 300, is too large for
    // a byte.
    Packed rolled = Packed(14).u8(8, 2).u8(9, 7).i16(10, -5).i16(12, 300);
    _stItem_option option = read<ItemOptionReply>(rolled).option;
    EXPECT_EQ(words(option.index, option.optionType, option.minValue, option.maxValue), "2 7 -5 300");
    // Index 2 was accepted above and 3 is refused. The call changes the record itself, so it has
    // to come after the full read.
    EXPECT_FALSE(canRead<ItemOptionReply>(rolled.u8(8, 3).bytes));
    // The limit at offset 1 lies between 10 and 11 for a record of the same length.
    EXPECT_TRUE(canRead<DisassemblyReply>(Packed(90).u8(1, 10).bytes));
    EXPECT_FALSE(canRead<DisassemblyReply>(Packed(90).u8(1, 11).bytes));
}

// Puts the four numbers in the order of the packed standing, so that 1 2 3 4 written in a row must
// come back in a row.
static std::string describe(const Standing& own) {
    return words(own.score, own.rankedTotal, own.rank, own.percentOffset);
}

TEST_F(HandlerStructsTest, OfRankings) {
    auto plunder = read<CNetRetGetRangeRankList>(packedList(
        {Packed(60).i64(0, 3).i64(8, bigKey).text(16, "Ada").u8(52, 2).i16(53, 40).u8(55, 1).i32(56, 1500)}));
    const CPVPRankingData& row = *plunder.rows.at(0);
    EXPECT_EQ(words(row.rank, row.player->accountId, row.player->nickName, row.player->profileId, row.player->userLevel,
                    row.civil, row.score),
              "3 5000000000 Ada 2 40 1 1500");
    EXPECT_EQ(read<CNetRetMyRank>(Packed(12).i32(8, 17)).rank, 17);

    // One 16-byte block shared by the replies below, which hold it at the start or behind three
    // other bytes.
    Packed standing = Packed(16).i32(0, 1).i32(4, 2).i32(8, 3).i32(12, 4);
    // The record values follow the standing, four bytes each: the first at 16 and the fourth at 16
    // + 3 * 4 = 28.
    auto season = read<CNetRetGetRankReward>(
        Packed(45).put(0, standing).i32(16, 5).i32(28, 8).i64(32, 900).u8(40, 2).i32(41, 60));
    EXPECT_EQ(words(describe(season.standing), season.recordValues[0], season.recordValues[3], season.cash,
                    season.medalKind, season.medals),
              "1 2 3 4 5 8 900 2 60");

    auto crevice =
        read<CNetRetGetCrackOfTimeRankingList>(Packed(3).append(packedList({Packed(57).i32(0, 2).i32(53, 7000)})));
    EXPECT_EQ(words(crevice.rows.at(0)->rank, crevice.rows[0]->creviceScore), "2 7000");
    EXPECT_EQ(describe(read<CNetRetGetMyCrackOfTimeRanking>(Packed(3).append(standing)).standing), "1 2 3 4");
    auto day = read<CNetRetGetCrackOfTimeRankReward>(Packed(23).put(0, standing).u8(18, 1).i32(19, 30));
    EXPECT_EQ(words(day.standing.rank, day.medalKind, day.medals), "3 1 30");
    // The army in bytes 65 to 80, at the end of the record, belongs to index 9 of the list.
    LoggedArmy last = read<CreviceArmiesReply>(Packed(81).i32(65, 7).u8(69, 30).u8(70, 5).u8(80, 1)).armies.at(9);
    EXPECT_EQ(words(last.armyId, last.level, last.grade, last.titleAwarded), "7 30 5 1");
}

TEST_F(HandlerStructsTest, OfMail) {
    // Builds a mail of the given kind, checks its key and kind, and returns how many armies, items
    // and resources it held and its total. The kind at offset 8 decides how the payload is read.
    auto gift = [](int kind, const Packed& payload) {
        auto reply = read<MailGiftReply>(Packed(9).i64(0, bigKey).u8(8, kind).append(payload));
        EXPECT_EQ(words(reply.mailKey, reply.giftType), words(bigKey, kind));
        return words(reply.armies.size(), reply.items.size(), reply.resources.size(), reply.total);
    };
    EXPECT_EQ(gift(1, Packed()), "0 0 0 0");
    EXPECT_EQ(gift(4, packedArmy(1)), "1 0 0 0");
    EXPECT_EQ(gift(5, packedItem(1)), "0 1 0 0");
    EXPECT_EQ(gift(6, packedCrest(4, 1)), "0 0 1 0");
    // Bundles begin with their count at byte 0. Two armies of 86 bytes and three items of 36
    // follow a two-byte head; resources of 8 bytes follow a head of just one.
    EXPECT_EQ(gift(7, Packed(2 + 2 * 86).u8(0, 2)), "2 0 0 0");
    EXPECT_EQ(gift(8, Packed(2 + 3 * 36).u8(0, 3)), "0 3 0 0");
    EXPECT_EQ(gift(9, Packed(1 + 2 * 8).u8(0, 2)), "0 0 2 0");
    // These kinds carry a single eight-byte amount instead of a list.
    for (int kind : {19, 22, 23, 26}) EXPECT_EQ(gift(kind, Packed(8).i64(0, 70)), "0 0 0 70");
    // An empty reply is accepted, although a record that is one byte short isn't.
    EXPECT_TRUE(canRead<MailGiftReply>(""));

    auto wealth = read<MailWealthReply>(Packed(72).i32(0, 1).i32(4, 2).i64(8, 3).i64(16, 4));
    EXPECT_EQ(words(wealth.actingPoints, wealth.guildCoins, wealth.cash, wealth.gold), "1 2 3 4");
}

TEST_F(HandlerStructsTest, OfShopsAndTheGuildWar) {
    // Cash fills the last eight bytes, 362 to 369, so the struct has to step over all that lies
    // between it and the spin count.
    auto spin = read<RouletteReply>(Packed(370).u8(0, 16).u8(1, 1).i16(8, 300).u8(10, 2).i64(362, 80));
    EXPECT_EQ(words(spin.prize, spin.rouletteUsed, spin.mileage, spin.spinCount, spin.cash), "16 1 300 2 80");
    auto pending = read<PendingPurchasesReply>(packedList({Packed(264).i64(0, bigKey).text(8, "ruby")}));
    EXPECT_EQ(words(pending.purchases.at(0).purchaseKey, pending.purchases[0].productId), "5000000000 ruby");
    auto delivered = read<DeliveredProductReply>(Packed(21).i64(8, 600).u8(16, 3).i32(17, 2));
    EXPECT_EQ(words(delivered.cash, delivered.product.primaryKey, delivered.product.count), "600 3 2");

    auto start = read<GuildWarStartReply>(Packed(11).i64(1, 90).u8(9, 2).u8(10, 1));
    EXPECT_EQ(words(start.cash, start.siegePoint, start.siegePlayCount), "90 2 1");
    // Each reward is a flag byte and an eight-byte value: the player's at 1 and 2, the guild's at
    // 10 and 11. The guild's flag is left unset, so its 2 is an amount and not a percentage.
    auto war = read<GuildWarRewardReply>(Packed(19).u8(0, 4).u8(1, 1).i64(2, 30).i64(11, 2));
    EXPECT_EQ(words(war.stageNumber, war.player.isPercent, war.player.value, war.guild.isPercent, war.guild.value),
              "4 1 30 0 2");
}
