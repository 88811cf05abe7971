/*
 * Sends the commands that sell, improve, merge and take apart cards and items to a server playing
 * the Marshal sample, then looks at the replies and at what is left in the account. One test
 * gathers requests that must all be refused; another follows a rank-up from its payment to the
 * choice between two cards, where each step depends on the one before.
 */
#include "localserver/world/Tables.h"
#include "tests/localserver/ServerTest.h"

namespace {

class ArmyCareTest : public ServerTest {
protected:
    ArmyCareTest() { play("Marshal"); }

    Reply rankUp(int64_t target, int64_t material, int civil = 0, int type = 0) {
        return ask("ArmyGradeUp", Packed().u8(civil).u8(type).i64(target).i64(material));
    }
};

TEST_F(ArmyCareTest, ARefusalKeepsEveryCardAndCoin) {
    int64_t cards = number("armies.count");
    // All requests are sent before anything is compared, so the counts below cover the ten
    // together. Among them are one card sold twice in a request, a price of 99999, and cards
    // offered as their own material.
    const Reply replies[] = {
        ask("SellArmy", R"("sellArmyInfo":[{"key":701,"gold":1},{"key":701,"gold":1}])"),
        ask("SellArmy", R"("sellArmyInfo":[{"key":701,"gold":99999}])"),
        ask("SellArmy", R"("sellArmyInfo":[{"key":804,"gold":1}])"),
        ask("ArmyLevelUp", Packed().i64(701).i64(701).at(88)),
        ask("ArmyTranscendence", R"("amryKey":519,"maks":[520])"),
        ask("ArmyTranscendence", R"("amryKey":519,"maks":[510,511,512,513,514])"),
        rankUp(757, 757),
        rankUp(757, 755),
        ask("MakeNoblesseArmy",
            R"("mailReward":0,"mailKey":0,"armyKeys":[510,511,520],"makeGrade":7,"selectArmyID":504)"),
        ask("ArmyAwardOfTitle", Packed().i64(521).i64(521).i64(510).i64(511).at(48)),
    };
    for (const Reply& reply : replies) EXPECT_NE(reply.result, Result::Fine) << "case " << &reply - replies;
    EXPECT_EQ(number("armies.count"), cards);
    EXPECT_EQ(number("gold"), 2'400'000);
}

TEST_F(ArmyCareTest, ARankUpGivesOneCardOfThePaidKind) {
    int64_t cards = number("armies.count");
    ASSERT_EQ(rankUp(753, 752, 3, 2).result, Result::Fine);
    EXPECT_NE(rankUp(757, 756).result, Result::Fine) << "one waits for its choice";
    EXPECT_NE(ask("ChooseArmyGradeUpRetryInfo", Packed().u8(1)).result, Result::Fine) << "the second isn't paid for";
    // The retry is what unlocks the second card. The reply starts with what remains of 20,000:
    // 19,040.
    EXPECT_EQ(ask("ArmyGradeUpRetry", Packed().u8(0)).at<int64_t>(0), 20'000 - 600 - (60 + 300));

    int second = ask("GetArmyGradeUpRetryInfo", Packed().u8(0)).at<int32_t>(42);
    EXPECT_EQ(Tables::sample().army(second)["ActiveCivil"].toInt(), 3);
    EXPECT_EQ(Tables::sample().army(second)["SoldierType"].toInt(), 2);
    // The choice must hand over the very card that was shown, and it ends the waiting, so a
    // further choice is refused.
    EXPECT_EQ(ask("ChooseArmyGradeUpRetryInfo", Packed().u8(1)).at<int32_t>(9), second);
    EXPECT_NE(ask("ChooseArmyGradeUpRetryInfo", Packed().u8(0)).result, Result::Fine);
    // Two cards went in and one came out.
    EXPECT_EQ(number("armies.count"), cards - 1);
}

TEST_F(ArmyCareTest, FreeItemsAreTakenApartForCrests) {
    EXPECT_NE(ask("Disassemble", Packed().u8(1).u8(1).i64(409)).result, Result::Fine) << "a card wears it";
    Reply reply = ask("Disassemble", Packed().u8(1).u8(1).i64(number("items.id=11001.key")));
    ASSERT_EQ(reply.result, Result::Fine);
    // The reply names the crest, so the test doesn't depend on which one it is.
    EXPECT_EQ(number("crests.id=" + std::to_string(reply.at<int32_t>(2)) + ".count"), 101);
}

}  // namespace
