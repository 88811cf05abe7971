#pragma once

#include "desktop/session/GameSession.h"
#include "tests/support/TestFolder.h"

#include <gtest/gtest.h>

#include <cstdlib>

/// A test of the whole game, off screen, with the sample pack and the local servers: lines of a script between steps in
/// C++. Like a script, it fails on every fault that no line has allowed.
///
///     launch({.account = "Veteran"});
///     ASSERT_TRUE(play("include ToTheTitle.play"));
///     CWebClient::getInstance()->SendKeepAlive();
///     EXPECT_TRUE(play("asked KeepAlive 1"));
class PlayedTest : public testing::Test {
protected:
    /// Pictures are only kept when the options name a folder for them, or the environment's KEEP_PICTURES does.
    void launch(PlayOptions options = {}) {
        if (options.out == PlayOptions().out) options.out = pictureFolder();
        session.emplace(std::move(options));
        session->launch();
    }
    [[nodiscard]] testing::AssertionResult play(std::string_view lines) {
        if (session->play(lines)) return testing::AssertionSuccess();
        return testing::AssertionFailure() << session->script().failure();
    }
    void TearDown() override {
        if (!session) return;
        for (const std::string& complaint : session->complaints()) ADD_FAILURE() << complaint;
    }

    std::optional<GameSession> session;

private:
    std::string pictureFolder() const {
        const char* kept = std::getenv("KEEP_PICTURES");
        if (!kept) return pictures_.path();
        return std::string(kept) + "/" + testing::UnitTest::GetInstance()->current_test_info()->test_suite_name();
    }

    TestFolder pictures_;
};
