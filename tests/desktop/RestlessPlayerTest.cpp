/*
 * Tests the script command random, which plays a village on its own and checks it on the way. One
 * test spoils a fresh village in five ways and expects a failure that names the fault and the
 * steps leading to it. The other plays at random, then replays the recorded lines in a new session
 * and compares what the server has seen.
 */
#include "Classes/common/popups/CPlatform.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "engine/scene/Director.h"
#include "engine/scene/Node.h"
#include "engine/services/Files.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/game/PlayedTest.h"

namespace {

class RestlessPlayerTest : public PlayedTest {
protected:
    /// Why he fails in a village that something has spoilt.
    std::string failureAfter(void (*spoil)()) {
        launch({.account = "Beginner"});
        EXPECT_TRUE(play("include ToTheVillage.play"));
        spoil();
        // The command itself must fail; its message is fetched before the reset destroys the
        // script that holds it.
        EXPECT_FALSE(play("random 1 2"));
        const std::string failure = session->script().failure();
        session.reset();
        return failure;
    }

    CaughtLog log;
};

TEST_F(RestlessPlayerTest, HeFindsWhatIsWrongAndTellsHowToRepeatIt) {
    // The lambdas capture nothing, so they turn into the plain function pointers that
    // failureAfter() takes.
    const std::pair<void (*)(), std::string_view> cases[] = {
        {[] { CPlatform::getInstance()->viewIndicate(); }, "the busy indicator stays"},
        {[] { game().SetCash(123'456); }, "cash: the game has 123456"},
        {[] { expect(false, "a promise"); }, "broken promise: a promise"},
        {[] { game().networkErrorFlag = true; }, "lost its session"},
        {[] { Director::runningScene()->pauseAll(); }, "neither the back key nor a button"},
    };
    for (const auto& [spoil, words] : cases) {
        const std::string failure = failureAfter(spoil);
        EXPECT_NE(failure.find(words), std::string::npos) << failure;
        // The steps of the included script must be listed too, not only the random line.
        EXPECT_NE(failure.find("press LoginButton\n"), std::string::npos) << failure;
        EXPECT_NE(failure.find("random 1 2\n"), std::string::npos) << failure;
    }
}

TEST_F(RestlessPlayerTest, TheLinesThatHeLeavesPlayTheSame) {
    TestFolder folder;
    launch({.account = "Veteran", .out = folder.path()});
    ASSERT_TRUE(play("include ToTheVillage.play\nrandom 5 150"));
    // Both values are noted now, because the server goes with the session.
    const std::string account = writeJson(session->servers().game.account());
    const int requests = session->servers().game.web.timesAsked("*");
    session.reset();

    launch({.account = "Veteran"});
    ASSERT_TRUE(play(Files::read(folder / "random.play")));
    // Stricter than equal accounts alone: it also notices a request that has changed nothing.
    EXPECT_EQ(session->servers().game.web.timesAsked("*"), requests);
    EXPECT_EQ(writeJson(session->servers().game.account()), account);
}

}  // namespace
