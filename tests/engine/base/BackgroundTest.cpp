/*
 * Sends 200 tasks through Background and checks that the work runs off the engine thread, while
 * the results are handed over on it during Director::settle.
 */
#include "engine/base/Background.h"

#include "engine/scene/Director.h"

#include <gtest/gtest.h>
#include <atomic>
#include <thread>

TEST(BackgroundTest, ResultsArriveOnTheEngineThread) {
    constexpr int tasks = 200;
    int sum = 0;
    // Several workers may count at once, hence atomic; sum is touched only on the engine thread.
    std::atomic<int> workedElsewhere = 0;
    auto engineThread = std::this_thread::get_id();
    for (int i = 0; i < tasks; ++i)
        Background::run(
            [&workedElsewhere, engineThread, i] {
                if (std::this_thread::get_id() != engineThread) ++workedElsewhere;
                return i;
            },
            [&sum, engineThread](int result) {
                EXPECT_EQ(std::this_thread::get_id(), engineThread);
                sum += result;
            });
    EXPECT_TRUE(Director::settle());
    // The numbers 0 to 199 add up to 19900, so a lost or doubled result shows.
    EXPECT_EQ(sum, tasks * (tasks - 1) / 2);
    EXPECT_EQ(workedElsewhere, tasks);
    EXPECT_FALSE(Background::anythingPending());
}
