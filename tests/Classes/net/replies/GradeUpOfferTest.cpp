/*
 * Launches the game, plays it to the title by script and applies an unset grade-up record to it,
 * so that the real popup appears and pressing OK leaves 2 pending.
 */
#include "Classes/net/replies/ReplyCase.h"
#include "tests/Classes/net/replies/Packed.h"
#include "tests/support/game/PlayedTest.h"

using GradeUpOfferTest = PlayedTest;

TEST_F(GradeUpOfferTest, ShowsItsQuestionWithTheSamplePack) {
    launch();
    ASSERT_TRUE(play("include ToTheTitle.play"));
    ServerReply reply{Command::GetArmyGradeUpRetryInfo, 0, game(), {}, Packed(78).bytes};
    ASSERT_TRUE(findReplyCase(reply.command)->apply(reply));
    ASSERT_TRUE(play("expect Your last rank-up is still open.\nwait 1\nshot offer.png\npress OKButton\ngone OKButton"));
    EXPECT_EQ(reply.game.pendingArmyCompound, 2);
}
