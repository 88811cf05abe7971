/*
 * Plays through the village's work on the SecondAge sample: upgrades, buildings, rituals,
 * production and the treasure box. The helpers pack each command as the game sends it, and the
 * tests read balances at byte offsets in the answer or look into the account itself. Time passes
 * only when a test adds to `now`, so each deadline can be met to the second.
 */
#include "localserver/world/Construction.h"
#include "localserver/world/World.h"
#include "tests/localserver/ServerTest.h"

#include "engine/data/Format.h"

namespace {

class ServerVillage : public ServerTest {
protected:
    enum Key { wonder = 1, heroHall = 2, mine = 5, farm = 7, stoneCircle = 12, anna = 101, ben = 102 };
    // The order is part of the protocol: `complete` sends the value as a byte, 0, 1 or 2.
    // `endRitual` sends two flags instead.
    enum Completion { timeUp, cancelled, paid };

    ServerVillage() { play("SecondAge"); }

    Reply upgrade(Key key, int level, int villager = anna) {
        return ask("EnchantObject", Packed().u8(1).i64(key).i16(0).u8(level).i64(villager).i32(0));
    }
    Reply complete(Key key, Completion how) {
        return ask("CompleteEnchantObject", Packed().u8(1).i64(key).i64(anna).u8(how));
    }
    Reply build(int id, int cost, int villager) {
        return ask("BuildObject", formatted(R"("cost":%d,"costType":0,"direction":1,"id":%d,"layerIndex":0,)"
                                            R"("needTime":0,"objectType":8,"workerID":%d,"x_coordinate":30,)"
                                            R"("y_coordinate":31)",
                                            cost, id, villager));
    }
    Reply beginRitual(int64_t key, int villager) { return ask("MisteryRitual", Packed().i64(key).i64(villager)); }
    Reply endRitual(Completion how) {
        return ask("CompleteMisteryRitual", Packed().u8(how == cancelled).u8(how == paid).i64(stoneCircle));
    }
};

TEST(ServerPrices, FinishingCostsMoreForMoreTime) {
    // The last three seconds are free. The price isn't strictly rising: just past an hour it falls
    // from 151 to 150, and 86'515 seconds cost less than 86'400.
    const std::pair<int, int> prices[] = {{-5, 0},     {3, 0},      {4, 10},        {60, 10},      {85, 11},
                                          {3600, 151}, {3601, 150}, {86'400, 1806}, {86'515, 1801}};
    for (auto [seconds, price] : prices) EXPECT_EQ(finishPrice(seconds), price) << seconds;
}

TEST_F(ServerVillage, AnUpgradeTakesItsPriceAndTimeAndMayBeginAnAge) {
    EXPECT_EQ(upgrade(wonder, 5).at<int32_t>(24), 50'000);
    EXPECT_EQ(number("buildings.key=1.worker"), anna);
    const int64_t experience = number("experience");

    // Five seconds before the end is too early, but four are let through, so a client whose clock
    // runs slightly ahead isn't turned away.
    now = now + number("buildings.key=1.seconds") - 5;
    EXPECT_EQ(complete(wonder, timeUp).result, Result::NotAllowed);
    now = now + 1;
    EXPECT_EQ(complete(wonder, timeUp).at<int64_t>(0), 50'000);
    EXPECT_EQ(number("age"), 3);
    EXPECT_EQ(number("experience"), experience + 20);
    EXPECT_EQ(number("buildings.key=1.worker"), 0);
    EXPECT_EQ(complete(wonder, timeUp).result, Result::NotFound);
}

TEST_F(ServerVillage, AnUpgradeIsCancelledForHalfOrFinishedForCash) {
    upgrade(wonder, 5);
    // The upgrade took 40'000 of 90'000. Half of it comes back: 50'000 + 20'000 = 70'000.
    EXPECT_EQ(complete(wonder, cancelled).at<int64_t>(0), 70'000);
    EXPECT_EQ(number("buildings.key=1.level"), 4);
    EXPECT_EQ(number("age"), 2);

    upgrade(heroHall, 5);
    // With 85 seconds left the price is 11, as in the table of `ServerPrices`.
    now = now + number("buildings.key=2.seconds") - 85;
    EXPECT_EQ(complete(heroHall, paid).at<int64_t>(8), 20'000 - 11);
    EXPECT_EQ(number("buildings.key=2.level"), 5);
}

TEST_F(ServerVillage, WorkNeedsAFreeBuildingAFreeVillagerAndItsPrice) {
    // The first upgrade occupies the wonder and Anna and leaves 50'000. Each request below breaks
    // a rule of its own: a busy building, a busy villager, an unknown one, a level that can't be
    // had yet, or a price one above what is left.
    ASSERT_EQ(upgrade(wonder, 5).result, Result::Fine);
    const AccountData before = server.accountData();
    EXPECT_EQ(upgrade(wonder, 6, ben).result, Result::NotAllowed);
    EXPECT_EQ(upgrade(mine, 7, anna).result, Result::NotAllowed);
    EXPECT_EQ(upgrade(mine, 7, 999).result, Result::NotAllowed);
    EXPECT_EQ(upgrade(mine, 8, ben).result, Result::NotAllowed);
    EXPECT_EQ(beginRitual(stoneCircle, anna).result, Result::NotAllowed);
    EXPECT_EQ(beginRitual(mine, ben).result, Result::NotFound);
    EXPECT_EQ(build(2006, 50'001, ben).result, Result::TooPoor);
    EXPECT_EQ(ask("SellObject", R"("objectType":8,"sellValue":50000,"seqID":12)").result, Result::NotAllowed);
    // Comparing the whole account shows that a refused command leaves nothing half done.
    EXPECT_TRUE(server.accountData() == before);
}

TEST_F(ServerVillage, AMysteryIsFinishedByTheClockOrByTheNextUseOfIt) {
    const int64_t experience = number("experience");
    build(2006, 100, anna);
    int64_t second = build(2001, 100, ben).document["objectKey"].toInt64();
    // The clock hasn't moved since the building was begun. Using it for a ritual finishes it and
    // frees Ben, which brings the first 100 experience; building 2006 is still being worked on.
    EXPECT_EQ(beginRitual(second, ben).result, Result::Fine);
    EXPECT_EQ(number("experience"), experience + 100);

    now = now + 12 * minute;
    // Any command will do here: the server catches up on finished work when it is next asked
    // something.
    ask("GetServerTime");
    EXPECT_EQ(number("buildings.id=2006.worker"), 0);
    EXPECT_EQ(number("experience"), experience + 100 + 240);
}

TEST_F(ServerVillage, ProducersGiveWholeMinutesAsFarAsThereIsRoom) {
    ask("ProductionStart", R"("objectKey":7,"productionType":0,"runTime":60)");
    // 179 seconds are two whole minutes; the other 59 seconds give nothing.
    now = now + 179;
    const int speed = atLevel(Tables::sample().building(1002)["MakeProduceSpeed"], 6);
    EXPECT_EQ(ask("ProductionComplete", Packed().i64(farm)).at<int32_t>(0), 2 * speed);
    EXPECT_EQ(number("food"), 20'000 + 2 * speed);

    server.changeAccount([](World& world) { world.account.gold = world.account.capacity(Currency::Gold) - 300; });
    // Only 300 fit below the capacity. Once the upgrade has been paid there is room again, but the
    // clock stands still and the second collection gives 0, so what didn't fit isn't kept for
    // later.
    EXPECT_EQ(ask("ProductionComplete", Packed().i64(mine)).at<int32_t>(0), 300);
    upgrade(heroHall, 5);
    EXPECT_EQ(ask("ProductionComplete", Packed().i64(mine)).at<int32_t>(0), 0);
}

TEST_F(ServerVillage, ARitualRewardsOnlyWhenItIsOver) {
    const int64_t experience = number("experience");
    beginRitual(stoneCircle, anna);
    EXPECT_EQ(endRitual(timeUp).result, Result::NotAllowed);
    Reply cancel = endRitual(cancelled);
    EXPECT_EQ(cancel.at<int32_t>(0), experience);
    EXPECT_EQ(cancel.at<int64_t>(6), 90'000 - 150);
    EXPECT_EQ(cancel.at<int32_t>(36), 0);

    // Cancelling must have freed both the circle and Anna, or this second ritual couldn't begin.
    beginRitual(stoneCircle, anna);
    now = now + hour;
    Reply claim = endRitual(timeUp);
    EXPECT_EQ(claim.at<int32_t>(0), experience + 25);
    EXPECT_EQ(claim.at<int32_t>(36), 1) << "as the ceremony promises";
    EXPECT_EQ(endRitual(timeUp).result, Result::NotFound);
}

TEST_F(ServerVillage, TheBoxOpensOnceWhileItIsCarried) {
    auto open = [this] { return ask("OpenTreasureBox", Packed().u8(0)).result; };
    const int64_t mails = number("mails.count");
    EXPECT_EQ(open(), Result::NotAllowed);
    now = now + 3 * hour;
    EXPECT_EQ(open(), Result::Fine);
    // The second attempt comes at the same moment and is refused, so just one mail is added.
    EXPECT_EQ(open(), Result::NotAllowed);
    EXPECT_EQ(number("mails.count"), mails + 1);
}

}  // namespace
