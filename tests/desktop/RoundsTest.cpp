/*
 * Plays three rounds in one village and checks that the third leaves as many nodes and textures
 * behind as the second. The first may still load things that later rounds reuse, so it isn't
 * compared.
 */
#include "desktop/session/Round.h"
#include "tests/support/game/PlayedTest.h"

namespace {

using RoundsTest = PlayedTest;

// bench/Rounds.cpp plays fifty.
TEST_F(RoundsTest, NoNodesOrTexturesPileUp) {
    launch({.account = "Regular"});
    ASSERT_TRUE(play("include ToTheVillage.play"));
    std::vector<Census> after;
    while (after.size() < 3) {
        const std::optional<Census> counted = playRound(*session);
        ASSERT_TRUE(counted) << session->script().failure();
        after.push_back(*counted);
    }
    EXPECT_EQ(after[2].nodes, after[1].nodes);
    EXPECT_EQ(after[2].textures, after[1].textures);
}

}  // namespace
