/*
 * Checks that a second request for the client replaces the waiting handler, and that one answer
 * then ends the wait.
 */
#include "Classes/common/popups/CPlatform.h"
#include "tests/support/GameStateTest.h"

using RequestHandlersTest = GameStateTest;

TEST_F(RequestHandlersTest, AReplacedHandlerLeavesNoBusyIndicatorBehind) {
    std::string heard;
    CWebClient::ask([&] { heard += "first"; });
    CWebClient::ask([&] { heard += "second"; });
    // Two calls hold the indicator once. With a count of 2, the single answer would leave it
    // showing.
    EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 1);
    CWebClient::getInstance()->answer(0);
    EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 0);
    EXPECT_EQ(heard, "second");
}
