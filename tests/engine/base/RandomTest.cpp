/*
 * Checks that a seed fixes the sequence of draws, that a fraction never reaches one and that
 * picking reaches the whole list. The generator is shared state behind static calls, so a test
 * that needs known numbers seeds it first.
 */
#include "engine/base/Random.h"

#include <gtest/gtest.h>

#include <vector>

namespace {

TEST(RandomTest, ASeedFixesTheDraws) {
    auto draws = [] {
        Random::seed(42);
        std::vector<int32_t> numbers{Random::next(), Random::below(100), Random::next()};
        // An empty range must not use up a draw, or the fourth number would differ from first[3]
        // below.
        EXPECT_EQ(Random::below(0), 0) << "no draw";
        EXPECT_EQ(Random::below(-3), 0) << "no draw";
        numbers.push_back(Random::next());
        return numbers;
    };
    std::vector<int32_t> first = draws();
    EXPECT_EQ(draws(), first);
    Random::seed(42);
    EXPECT_EQ(Random::next(), first[0]);
    EXPECT_EQ(Random::next() % 100, first[1]);
    EXPECT_EQ(Random::next(), first[2]);
    EXPECT_EQ(Random::next(), first[3]);
}

TEST(RandomTest, AFractionStaysBelowOne) {
    // As a float, 2147483647 rounds up to 2^31, so dividing by 2^31 in floats would give exactly
    // 1.
    constexpr int64_t seedOfTheHighestDraw = 2259780714;
    Random::seed(seedOfTheHighestDraw);
    ASSERT_EQ(Random::next(), 2147483647);
    Random::seed(seedOfTheHighestDraw);
    EXPECT_LT(Random::fraction(), 1);
}

TEST(RandomTest, PicksEveryElement) {
    std::vector<int> counts(3), list{0, 1, 2};
    for (int i = 0; i < 300; ++i) ++counts[static_cast<size_t>(Random::pick(list))];
    // The average is 100 per element, so 50 leaves ample room for chance.
    for (int count : counts) EXPECT_GT(count, 50);
}

}  // namespace
