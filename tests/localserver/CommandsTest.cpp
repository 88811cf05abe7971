/*
 * Checks how records and documents are read against their shapes, then sends commands the way the
 * game does and compares the replies with the account they leave behind. The fixture's helpers
 * build the addresses and keep the session that a login returns. Most tests load a sample with
 * play, bend it with changeAccount where the sample doesn't fit the case, and move `now` by hand
 * to reach a new day or an expiry.
 */
#include "localserver/wire/Shape.h"
#include "localserver/world/World.h"
#include "tests/localserver/ServerTest.h"

namespace {

using enum Result;

class CommandsTest : public ServerTest {
protected:
    // Logs in as the game does and takes the session from the reply, where play would load a
    // sample.
    Reply logIn() {
        Reply reply = postRecord("/Login/kelmoor/GuestLogin", Packed().at(1159));
        ByteReader record(reply.record);
        record.skip(1);
        // Braces evaluate their contents from left to right, so the three reads follow the order
        // of the record. They end at byte 1 + 8 + 4 + 1 = 14, and skipping 33 more leads to the
        // key at byte 47.
        session = {record.read<int64_t>(), record.read<int32_t>(), record.read<uint8_t>()};
        record.skip(33);
        session.cryptoKey = record.text16(34);
        EXPECT_EQ(reply.record.size(), 124u);
        return reply;
    }
    // For account commands under /Login, whose document is sent as it stands, without a login key.
    Reply account(std::string_view command, std::string_view document) {
        return postDocument(formatted("/Login/kelmoor/%s", command), document);
    }
    // Puts the login key first, because documents must have their keys in order. `fields` can't be
    // empty, or the comma before it would break the JSON.
    Reply withKey(std::string_view command, std::string_view fields) {
        return postDocument(formatted("/Game/kelmoor/%s", command),
                            formatted(R"({"LoginKey":%d,%s})", session.loginKey, fields));
    }

    const Packed zero = Packed().u8(0);
};

TEST(ShapeTest, DocumentsHaveTheirKeysInOrderAndNoOthers) {
    std::string complaint;
    auto fits = [&](std::string_view json) {
        // A bare name in the shape stands for a whole number, braces for an object, [] for a list
        // of numbers and [h] for a list of objects with those keys.
        return readDocument(json, "a b:text c{d e:time} f[] g[h]", complaint).has_value();
    };
    // The large number is 2^53 + 1, which a double can't hold exactly. The time has a month 00 and
    // must still be accepted.
    const std::string good =
        R"({"a":9007199254740993,"b":"","c":{"d":-1,"e":"2016-00-01 00:01:00"},"f":[1,2],"g":[{"h":1}]})";
    EXPECT_TRUE(fits(good)) << complaint;
    // Each pair spoils one place of the good document: order, kind of number, type, a missing key,
    // an extra key, and at last the closing brace.
    const std::pair<std::string, std::string> changes[] = {{R"("a":9007199254740993,"b":"")", R"("b":"","a":1)"},
                                                           {"9007199254740993", "1.5"},
                                                           {"9007199254740993", "\"1\""},
                                                           {R"("b":"")", R"("b":1)"},
                                                           {R"("d":-1,)", ""},
                                                           {"2016-00-01 00:01:00", "String"},
                                                           {"[1,2]", "[1,true]"},
                                                           {"[1,2]", "1"},
                                                           {R"("h":1)", R"("h":1,"i":1)"},
                                                           {"]}", "]"}};
    // `from` must occur in the good document; otherwise find gives npos and replace throws.
    for (const auto& [from, to] : changes)
        EXPECT_FALSE(fits(std::string(good).replace(good.find(from), from.size(), to))) << to;
}

TEST(ShapeTest, RecordsAreReadToTheirEnd) {
    using namespace std::literals;
    std::string complaint;
    auto read = [&](std::string_view bytes) {
        // A first byte that must be 0, a count, that many 16-bit numbers, and a text of two 16-bit
        // units.
        return readRecord(bytes, "0 count:u8 xs:i16*count name:text2", complaint);
    };
    // Numbers have their low byte first: fd ff is -3. The sv suffix is needed because a plain C
    // string would end at the first zero byte.
    EXPECT_EQ(read("\0\2\xfd\xff\7\0A\0\0\0"sv),
              Value::map({{"count", 2}, {"xs", Value::list({-3, 7})}, {"name", "A"}}));
    // One byte too few, one too many, a wrong first byte, and nothing at all.
    for (std::string_view bytes : {"\0\1\7\0A\0\0"sv, "\0\1\7\0A\0\0\0\0"sv, "\1\1\7\0A\0\0\0"sv, ""sv})
        EXPECT_FALSE(read(bytes));
}

TEST_F(CommandsTest, WhatCannotBeAnsweredIsAFault) {
    play("Veteran");
    // An unknown command gives 404. A known one with the wrong kind or length of question gives
    // 400: KeepAlive wants one byte, and GetServerTime takes no record.
    EXPECT_EQ(ask("Dance").status, 404);
    EXPECT_EQ(ask("KeepAlive", Packed()).status, 400);
    EXPECT_EQ(ask("GetServerTime", zero).status, 400);
    EXPECT_EQ(takeFaults().size(), 3u);
}

TEST_F(CommandsTest, OnlyTheLastLoginCounts) {
    // Before any login the session matches nothing.
    EXPECT_EQ(ask("GetServerTime").result, WrongLogin);
    play("Veteran");
    // The kept copy lets each wrong field be tried alone, with everything else still right.
    const Stored::Session good = session;
    EXPECT_EQ(ask("GetServerTime").document["ServerTime"], Value("2026-03-04 12:00:00"));
    session.cryptoKey = "other";
    EXPECT_EQ(ask("GetServerTime").result, WrongCryptoKey);
    session = good;
    ++session.accountId;
    EXPECT_EQ(ask("KeepAlive", zero).result, WrongLogin);
    session = good;
    // A newer login makes the old session worthless for records and documents alike, though
    // nothing in it has changed.
    server.logIn();
    EXPECT_EQ(ask("KeepAlive", zero).result, WrongLogin);
    EXPECT_EQ(ask("GetServerTime").result, WrongLogin);
}

TEST_F(CommandsTest, AnAccountIsMadeLeftAndTakenBack) {
    auto named = [](std::string_view name) { return Packed().text(name, 18); };
    auto create = [&] { return postRecord("/Login/kelmoor/CreateCivil", header(named("Ann").i16(0))).result; };
    EXPECT_EQ(logIn().result, NewAccount);
    EXPECT_EQ(postRecord("/Login/kelmoor/DuplicationNickName", named("Taken")).result, NicknameTaken);
    EXPECT_EQ(postRecord("/Login/kelmoor/DuplicationNickName", named("Ann")).result, Fine);
    EXPECT_EQ(create(), Fine);
    // The account exists by now, so the same request is refused the second time.
    EXPECT_EQ(create(), NotAllowed);
    EXPECT_EQ(ask("GetUserInfo", Packed()).at<int16_t>(60), 501);
    EXPECT_EQ(ask("SelectCivil", Packed().u8(1).u8(3)).at<uint8_t>(8), 3);
    // A refused choice doesn't block a later one: the next line still chooses hero 2.
    EXPECT_EQ(ask("SelectCivil", Packed().u8(4).u8(2)).result, NotAllowed);
    EXPECT_EQ(ask("SelectCivil", Packed().u8(2).u8(2)).at<uint8_t>(8), 2);
    EXPECT_EQ(logIn().result, Fine);

    // Only the account's own id, 700001, may leave. Until the request is retracted, each login
    // answers Leaving.
    EXPECT_EQ(account("Leave", R"({"accountID":1})").result, NotAllowed);
    EXPECT_EQ(account("Leave", R"({"accountID":700001})").result, Fine);
    EXPECT_EQ(logIn().result, Leaving);
    EXPECT_EQ(account("Retract", R"({"accountID":700001})").result, Fine);
    EXPECT_EQ(logIn().result, Fine);
}

TEST_F(CommandsTest, WhoHadNoLessonsChoosesAtHisSecondAgeAndKeepsHisHero) {
    play("Beginner");
    // The choice may be made again: both heroes are accepted one after the other, whereas Veteran
    // is refused at once.
    for (int hero : {2, 3}) EXPECT_EQ(ask("SelectCivil", Packed().u8(2).u8(hero)).result, Fine);
    EXPECT_EQ(number("civil"), 2);
    EXPECT_EQ(number("heroes.count"), 2);
    play("Veteran");
    EXPECT_EQ(ask("SelectCivil", Packed().u8(2).u8(2)).result, NotAllowed);
}

TEST_F(CommandsTest, AnOpponentStaysUntilHeIsAttackedOrAnotherIsSearchedFor) {
    play("Veteran");
    auto find = [this](bool skipsWait, bool searchesAgain) {
        // The opponent's id stands at byte 15 of the reply, and BattleStart below takes the same
        // id.
        return ask("GetMatch", Packed().u8(skipsWait).u8(searchesAgain)).at<int64_t>(15);
    };
    const int64_t first = find(false, false);
    // Asking without either flag repeats the opponent; either flag alone brings another one, who
    // then stays in turn.
    EXPECT_EQ(find(false, false), first);
    const int64_t second = find(false, true);
    EXPECT_NE(second, first);
    const int64_t third = find(true, false);
    EXPECT_NE(third, second);
    EXPECT_EQ(find(false, false), third);
    EXPECT_EQ(ask("BattleStart", Packed().i64(third).u8(false)).result, Fine);
    // The started battle has used up the third opponent, so even a plain request finds someone
    // else.
    EXPECT_NE(find(false, false), third);
}

TEST_F(CommandsTest, AGuestIsLinkedOnceAndATransferCodeLastsFiveMinutes) {
    play("Veteran");
    // The same request is sent twice: the first links the guest, the second finds him linked.
    for (Result result : {Fine, AlreadyMember})
        EXPECT_EQ(account("ChangeGuest2RegularMember", R"({"ApplicateionID":"d","KakaoID":"k"})").result, result);
    auto newCode = [&] { return account("RequestAuthInterLock", "{}").document["InterlockCode"].text(); };
    auto enter = [&](const std::string& code) {
        return account("AuthInterLockLogin",
                       formatted(R"({"InterlockCode":"%s","ApplicateionID":"d","KakaoID":"k","deviceType":1})", code))
            .result;
    };
    EXPECT_EQ(enter(""), WrongTransferCode);
    std::string code = newCode();
    // A code lasts 300 seconds; this is one second more.
    now = now + 301;
    EXPECT_EQ(enter(code), TransferCodeExpired);
    code = newCode();
    EXPECT_EQ(code.size(), 16u);
    EXPECT_EQ(enter(code), Fine);
    // A code that has been used is forgotten, so it is now wrong and not expired.
    EXPECT_EQ(enter(code), WrongTransferCode);
}

TEST_F(CommandsTest, RecordsHaveTheirLengths) {
    play("GuildMaster");
    // Lists are written as their head plus entries times the length of an entry: three mails take
    // 1 + 3 * 351 = 1054 bytes. The table has to be built after play, because the lengths for
    // buildings and armies are counted in the loaded account.
    const std::tuple<const char*, Packed, size_t> cases[] = {
        {"GetUserInfo", Packed(), 148},
        {"GetUserPointInfo", zero, 98},
        {"GetOptionInfo", zero, 1033},
        {"GetTile", zero, 2 + 16 * (number("buildings.count") - 12)},
        {"GetHero", zero, 1 + 2 * 54},
        {"GetArmyCard", zero, 1 + 86 * number("armies.count")},
        {"GetItemList", Packed().u8(3), 2 + 10 * 36},
        {"GetCrestInfoList", zero, 1 + 12 * 8},
        {"GetDefenseInfo", zero, 24},
        {"GetBattleLog", Packed().i64(0), 1 + 4 * 151},
        {"GetRevengeRequestMessage", Packed().i64(0), 1 + 174},
        {"GetQuest", Packed().u8(4), 2 + 11},
        {"ReqArmyCollection", zero, 122},
        {"ReqItemCollection", zero, 76},
        {"GetUserBattleRecord", zero, 45},
        {"GetCrackOfTimeInfo", zero, 8},
        {"GetUserLotteryDiscountInfo", zero, 24},
        {"GetSecretShopGoodsList", zero, 25 + 8 * 8},
        {"GetHotTimeEventList", zero, 1 + 17},
        {"GetTreasureBoxInfo", zero, 12},
        {"GetMailList", zero, 1 + 3 * 351},
        {"GetLevelupPackageInfo", Packed().i16(1), 16},
        {"SelectLevelupRewardAr", zero, 8},
        {"GetBuyCashItemList", zero, 1 + 5},
        {"GetOtherAllianceArmyInfoList", zero, 1 + 11 * 62},
        {"GetAllianceRanking", Packed().i64(0), 1 + 50 * 863},
    };
    for (const auto& [command, question, length] : cases)
        EXPECT_EQ(ask(command, question).record.size(), length) << command;
}

TEST_F(CommandsTest, ARefusalChangesNothing) {
    play("Veteran");
    // 60 pays for one charge of 50 and leaves 10, too little for a second.
    server.changeAccount([](World& world) { world.account.cash = 60; });
    constexpr auto buy = R"("chargeCount":1,"cost":50,"costType":1,"seqID":202)";
    EXPECT_EQ(ask("ChargeCardAP", buy).document["ap"], Value(70));
    // The command has counted the purchase before it finds the purse empty.
    const Value before = server.account();
    EXPECT_EQ(ask("ChargeCardAP", buy).result, TooPoor);
    // Comparing the whole account, and not just the cash, shows that the count of purchases was
    // taken back as well.
    EXPECT_EQ(server.account(), before);
    EXPECT_EQ(number("cash"), 10);
}

TEST_F(CommandsTest, AClosedHuntIsRefusedUnlessItWasWonBefore) {
    play("Veteran");
    auto start = [this](int won, int hunt) {
        // Sets the highest hunt won so far. Having won hunt 5 doesn't open hunt 6, but having won
        // 6 does, even though its stage isn't won.
        server.changeAccount([won](World& world) { world.account.stages.hunt = won; });
        return ask("DefenseBattleStart", Packed().u8(3).u8(1).u8(hunt)).result;
    };
    EXPECT_EQ(start(0, 5), Result::Fine) << "stage 3-5 is won";
    EXPECT_EQ(start(5, 6), Result::NotAllowed) << "stage 3-15 isn't";
    EXPECT_EQ(start(6, 6), Result::Fine);
}

TEST_F(CommandsTest, TheGameReportsWhatItHasBookedItself) {
    play("Beginner");
    // Flag 0 adds and flag 1 takes away. Of the 5000 gold only as much is booked as the account
    // can hold, 3000; the maxValue of 9 sent along plays no part.
    EXPECT_EQ(ask("UpdateResource", R"("flag":0,"resourceType":0,"value":5000,"maxValue":9)").result, Fine);
    EXPECT_EQ(ask("UpdateResource", R"("flag":1,"resourceType":2,"value":120,"maxValue":9)").result, Fine);
    // 120 of the 500 cash are gone, so 381 is one more than there is.
    EXPECT_EQ(ask("UpdateResource", R"("flag":1,"resourceType":2,"value":381,"maxValue":9)").result, TooPoor);
    EXPECT_EQ(std::pair(number("gold"), number("cash")), std::pair(3000L, 380L));
    // The count sent is the new total, not a gain: after 9 and then 4 there are 4, not 13.
    for (int count : {9, 4}) ask("UpdateUserItem", formatted(R"("count":%d,"itemKey":5)", count));
    EXPECT_EQ(number("crests.id=5.count"), 4);

    Reply item = ask(
        "UpdateTutorialEquipmentItem",
        R"("stage":{"chapter":0,"score":0,"stageID":1,"stageType":0},"step":600,)"
        R"("item":{"ik":-1,"ID":11001,"it":0,"Grade":0,"Value":70,"ec":1,"efv":0,"Opt":[{"index":2,"Type":7,"minValue":4,"maxValue":4}]})");
    // The item is sent with the key -1 and gets its real key from the server, which the reply
    // tells. Its option lands in place 2 because it carries index 2.
    EXPECT_EQ(number(formatted("items.key=%d.options.2.value", item.document["item"]["ik"].toInt())), 4);
    EXPECT_EQ(number("tutorialStep"), 600);

    // The record must come back byte for byte. Its length is 7 + 1 + 1 + 512 * 2 = 1033, the one
    // expected for GetOptionInfo above.
    Packed options = Packed().u8(0).u8(1).at(7).u8(1).u8(0).text("token", 512);
    ask("UpdateOptionInfo", options);
    EXPECT_TRUE(std::ranges::equal(ask("GetOptionInfo", zero).record, options.bytes()));
}

TEST_F(CommandsTest, ADayBringsItsPresentAndItsPackagesOnce) {
    play("Veteran");
    server.changeAccount([](World& world) {
        // Day 28 is the last of the round, so the next day has to count as 1 again. The packages
        // stand just before and at their end.
        world.account.loginDays = 28;
        world.account.purchases = {{11, 1}, {12, 1}};
        world.account.packageDays = {29, 30, 0};
    });
    auto given = [&] {
        return std::pair(ask("PackageReward", zero).at<uint8_t>(0), ask("AttendanceReward", zero).at<uint8_t>(0));
    };
    using Given = decltype(given());
    EXPECT_EQ(given(), Given(0, 0));
    now = now + day;
    EXPECT_EQ(given(), Given(1, 1));
    EXPECT_EQ(given(), Given(0, 0));
    EXPECT_EQ(number("loginDays"), 1);
    // Three mails were in the sample and two came with the new day. The two days after it bring
    // two more between them, although PackageReward still answers 1 on the first of them.
    EXPECT_EQ(number("mails.count"), 3 + 2);
    // The game also counts the day after the last one, which brings nothing.
    now = now + day;
    EXPECT_EQ(given(), Given(1, 1));
    now = now + day;
    EXPECT_EQ(given(), Given(0, 1));
    EXPECT_EQ(number("mails.count"), 3 + 2 + 2);
}

TEST_F(CommandsTest, ExpiredMailMakesRoomForWhatWasBought) {
    play("Veteran");
    server.changeAccount([](World& world) {
        using Stored::Mail;
        // Mail that is exactly seven days old has expired; one second younger, it stays. Bought
        // mail stays even after 97 days.
        const Time lastWeek = world.now - 7 * day;
        world.account.mails.assign(300, Mail{.gift = Mail::Gold, .time = lastWeek});
        world.account.mails.push_back({.gift = Mail::Gold, .time = lastWeek + 1});
        world.account.mails.push_back({.gift = Mail::Cash, .time = lastWeek - 90 * day, .bought = true});
    });
    // The number of mails is a single byte in the reply, which couldn't hold the 302 that were
    // there before.
    EXPECT_EQ(ask("GetMailList", zero).at<uint8_t>(0), 2);
    EXPECT_EQ(number("mails.1.gift"), Stored::Mail::Cash);
}

TEST_F(CommandsTest, WhatIsBoughtWithRealMoneyComesAtOnceAndStaysInTheMail) {
    play("Veteran");
    // The package's name also serves as transaction and order number, so each purchase has a proof
    // of its own.
    auto buy = [&](std::string_view package) {
        ask("GetCCPlayPurchaseVerify",
            formatted(R"("inAppItemID":"%s","price":"","verify":{"transactionNo":"%s"},"marketOrderID":"%s")", package,
                      package, package));
    };
    auto paysForToday = [&] { return ask("PackageReward", zero).at<uint8_t>(0); };
    server.changeAccount([](World& world) { world.account.mails.clear(); });
    buy("Pkg_005");
    EXPECT_EQ(number("mails.count"), 1);
    // The purchase has already delivered today's share, so the daily request must not pay it
    // again.
    EXPECT_FALSE(paysForToday());

    // The game is about to ask for the new day's packages.
    now = now + day;
    buy("Pkg_006");
    // Bought before the day's packages are asked for, this one waits for that request. It then
    // brings two mails, one for each package, and 1 + 2 makes 3.
    EXPECT_EQ(number("mails.count"), 1);
    EXPECT_TRUE(paysForToday());
    EXPECT_EQ(number("mails.count"), 3);

    for (const char* package : {"Pkg_002", "Pkg_003"}) buy(package);
    ask("GetLevelupPackageReward", Packed().u8(0).u8(1));
    EXPECT_EQ(number("mails.count"), 3 + 2 + 1);
    const Value mails = server.account()["mails"];
    for (const Value& mail : mails.items()) EXPECT_TRUE(mail["bought"].toBool()) << mail["title"].text();
}

TEST_F(CommandsTest, TheCreviceIsClosedForTheHourBeforeTheDay) {
    play("Raider");
    // Asks for the reward and for a start at the same moment, since both must be closed together.
    // The closed hour runs from 00:00:00 to 00:59:59, and at 01:00:00 the new day opens both.
    auto results = [&](const char* time) {
        now = *Time::read(time);
        return std::pair{ask("GetCrackOfTimeRankReward", zero).result, ask("StartCrackOfTime", zero).result};
    };
    EXPECT_EQ(results("2026-03-05 00:00:00"), std::pair(RankingCounted, RankingCounted));
    EXPECT_EQ(results("2026-03-05 00:59:59"), std::pair(RankingCounted, RankingCounted));
    EXPECT_EQ(results("2026-03-05 01:00:00"), std::pair(Fine, Fine));
}

TEST_F(CommandsTest, AQuestIsClaimedOnceAndLeadsToTheNext) {
    play("Veteran");
    auto claim = [&](int id) { return ask("GetQuestReward", Packed().i32(id)); };
    // Progress is kept under 17000, while claims name the single steps 17001 to 17003.
    server.changeAccount([](World& world) { world.account.quest(17000).progress = 130; });
    EXPECT_EQ(claim(17001).result, NotAllowed);
    Reply next = claim(17002);
    EXPECT_EQ(std::pair(next.at<int32_t>(5), next.at<int32_t>(12)), std::pair(17003, 30));
    EXPECT_EQ(number("mails.0.amount"), 150);
    // A 0 at byte 4 says that no further step follows; the claim itself has succeeded.
    EXPECT_EQ(claim(17003).at<uint8_t>(4), 0);
    EXPECT_EQ(claim(17003).result, NotAllowed);
    // Lord quests go strictly in order: 1000016 is refused until 1000015 has been claimed. The
    // claim of 1000017 leads on to 1001000.
    EXPECT_EQ(claim(1000016).result, NotAllowed);
    for (int id : {1000015, 1000016}) claim(id);
    EXPECT_EQ(claim(1000017).at<int32_t>(5), 1001000);
    claim(90000);
    // Five claims succeeded with one mail each, 90000 brought three, and the refused ones brought
    // none.
    EXPECT_EQ(number("mails.count"), 3 + 5 + 3);
}

TEST_F(CommandsTest, TheLordsQuestCountsWhatStandsAlready) {
    constexpr int mystery = 1000006, guild = 1000016;
    auto progressOf = [&](int quest) {
        server.changeAccount([&](World& world) { world.account.lordQuest = quest; });
        // The reply has 2 + 11 = 13 bytes, and the progress is the last four, from byte 9.
        return ask("GetQuest", Packed().u8(4)).at<int32_t>(9);
    };
    play("GuildMember");
    EXPECT_EQ(progressOf(mystery), 1);
    EXPECT_EQ(progressOf(guild), 1);
    ask("WithDrawAlliance", R"("allianceID":7001)");
    EXPECT_EQ(number("guild.id"), 0);
    // Leaving the guild must not take back the quest, although guild.id is 0 by now.
    EXPECT_EQ(progressOf(guild), 1) << "he was in one";
}

TEST_F(CommandsTest, APurchaseIsListedOncePaidAndCreditedOnce) {
    play("Veteran");
    // Opens an order and returns its number, which the payment and the delivery both refer to.
    auto begin = [&] {
        return withKey("BeforeGetOneStorePurchaseVerify", R"("primaryKey":1,"inAppItemID":"qdrv_gold_1")")
            .document["tid"];
    };
    auto deliver = [&](const Value& order) { return ask("GetDasQuinPurchaseVerify", Packed().i64(order.toInt64())); };
    EXPECT_EQ(deliver(begin()).result, NotPaid);
    Value order = begin();
    // An order that isn't paid for doesn't appear: the record is only its count byte.
    EXPECT_EQ(ask("GetDasQuinPurchaseInfoList", zero).record.size(), 1u);
    server.confirmPayment(order.text());
    // A further unpaid order must not slip into the list, which holds just the paid one: 1 + 264 =
    // 265 bytes.
    begin();
    Reply list = ask("GetDasQuinPurchaseInfoList", zero);
    EXPECT_EQ(std::pair(list.record.size(), list.at<int64_t>(1)), std::pair(265uL, order.toInt64()));
    Reply delivery = deliver(order);
    EXPECT_EQ(std::tuple(delivery.at<int64_t>(8), delivery.at<uint8_t>(16), delivery.at<int32_t>(17)),
              std::tuple(20300, 1, 3));
    // Delivering again finds nothing to credit, so the cash stays at 20,000 + 300.
    EXPECT_EQ(deliver(order).result, NotPaid);
    EXPECT_EQ(number("cash"), 20300);
}

TEST_F(CommandsTest, ReceiptsAndCouponsCountOnce) {
    play("Veteran");
    // The proof is used as transaction and as order number, so showing the same proof again means
    // showing the same receipt.
    auto show = [&](std::string_view product, std::string_view proof) {
        return ask("GetCCPlayPurchaseVerify",
                   formatted(R"("inAppItemID":"%s","price":"","verify":{"transactionNo":"%s"},"marketOrderID":"%s")",
                             product, proof, proof));
    };
    const std::pair<const char*, int> names[] = {{"qdrv_gold_0", 99}, {"qdrv_gold_24", 12}, {"Ruby_500", 2},
                                                 {"Ruby_3000", 4},    {"Pkg_002", 8},       {"0900000003", 3}};
    for (auto [name, product] : names) EXPECT_EQ(show(name, name).document["primaryKey"], Value(product)) << name;
    EXPECT_EQ(number("cash"), 20000 + 100 + 500 + 3300 + 1050);
    // The same proof was accepted in the loop above, so it is known and refused. An unknown
    // product such as Ruby_501 is refused even with a new proof.
    EXPECT_EQ(show("Ruby_500", "Ruby_500").result, ReceiptUsed);
    EXPECT_EQ(show("Ruby_500", "").result, ReceiptForged);
    EXPECT_EQ(show("Ruby_501", "new").result, ReceiptForged);

    EXPECT_EQ(withKey("RewardCoupon", R"("couponNumber":"HELLO")").result, NoSuchCoupon);
    // The first use of the coupon succeeds and the second is refused.
    for (Result result : {Fine, CouponUsed})
        EXPECT_EQ(withKey("RewardCoupon", R"("couponNumber":"WELCOME")").result, result);
    EXPECT_EQ(number("mails.count"), 3 + 3 + 1);
}

TEST_F(CommandsTest, OnlyFriendsAreVisited) {
    play("Veteran");
    Value listed = ask("GetFriendList").document["friendList"]["friendInfo"][0]["Value"];
    Value host = ask("GetFriendUserInfo", R"("friendID":2001)").document["userInfo"];
    // The friend's name and level must be the same in the list and on the visit.
    EXPECT_EQ(std::pair(host["NickName"], host["Level"]), std::pair(listed["NickName"], listed["userLevel"]));
    EXPECT_EQ(withKey("GetFriendObject", R"("friendID":2001)").document["friendObject"]["objectList"]["dicList"].size(),
              7);
    // 2100 isn't a friend, and the answer is that there is no such player.
    EXPECT_EQ(ask("GetFriendUserInfo", R"("friendID":2100)").result, NoSuchPlayer);
}

}  // namespace
